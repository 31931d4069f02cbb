// SkillLayout computes where the skills of a tree stand and how they are joined: a pure function of the tree. It is
// read from left to right. A line leaves the right of a skill, goes up or down in the gap behind it, and on to the
// skill that it opens.
#pragma once

#include "game/titledata/hangar/skill_trees.h"

namespace game {

struct SkillLayout {
    struct Cell {
        int row = 0, column = 0;
        bool operator==(const Cell&) const = default;
    };
    struct Line {
        int from = 0, to = 0;      // places of the two skills in the tree
        std::vector<Cell> between; // cells that it crosses: at the height of the second skill
        bool operator==(const Line&) const = default;
    };
    int rows = 0, columns = 0;
    std::vector<Cell> cells; // of the skills, in their order
    std::vector<Line> lines;
};
SkillLayout LayOut(const PTD_SkillTree& i_Tree); // one that does not stand right of its parent is not joined with it

// What keeps a tree from being finished, or hides a part of it; empty: it is sound. For tests of what was written by hand.
std::string FindFault(const PTD_SkillTree& i_Tree);

} // namespace game
