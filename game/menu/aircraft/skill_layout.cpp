/*
 * Turns the coordinates of a skill tree into a grid with lines, and checks a tree against that
 * same layout. LayOut leaves out a link that does not run to the right, and FindFault notices it
 * because fewer lines than links remain.
 */
#include "game/menu/aircraft/skill_layout.h"

namespace game {

static SkillLayout::Cell CellOf(const PTD_SkillTree::Node& i_Skill) {
    return {i_Skill.coordinates.rowIndex, i_Skill.coordinates.columnIndex};
}
// The numbers in parents are used directly as places in nodes, so they have to be valid ones.
SkillLayout LayOut(const PTD_SkillTree& i_Tree) {
    SkillLayout layout;
    for (size_t i = 0; i < i_Tree.nodes.size(); ++i) {
        const SkillLayout::Cell to = layout.cells.emplace_back(CellOf(i_Tree.nodes[i]));
        // Indices start at 0: a skill in row 2 makes 3 rows.
        layout.rows = std::max(layout.rows, to.row + 1);
        layout.columns = std::max(layout.columns, to.column + 1);
        for (int parent : i_Tree.nodes[i].parents) {
            const SkillLayout::Cell from = CellOf(i_Tree.nodes[size_t(parent)]);
            if (from.column >= to.column) continue;
            SkillLayout::Line& line = layout.lines.emplace_back(SkillLayout::Line{parent, int(i), {}});
            // From column 0 to a skill in row 2, column 3, the cells are (2,1) and (2,2).
            // Neighbouring columns give none.
            for (int column = from.column + 1; column < to.column; ++column) line.between.push_back({to.row, column});
        }
    }
    return layout;
}

std::string FindFault(const PTD_SkillTree& i_Tree) {
    const SkillLayout layout = LayOut(i_Tree);
    size_t links = 0;
    for (size_t i = 0; i < i_Tree.nodes.size(); ++i) {
        const PTD_SkillTree::Node& skill = i_Tree.nodes[i];
        // These are the parents as named by id; one that is not in the tree counts here but gets
        // no line.
        links += skill.parentNodes.size();
        for (size_t other = 0; other < i; ++other) {
            if (i_Tree.nodes[other].id == skill.id) return skill.id + " is there twice";
            if (layout.cells[other] == layout.cells[i]) return skill.id + " has no cell of its own";
        }
        if (skill.id.empty() || skill.priceAmount <= 0) return "a skill without an id or a price: " + skill.id;
    }
    // Whoever stands right of all its parents can't stand in a circle with them.
    if (links != layout.lines.size())
        return "a skill does not stand right of what it comes after, or that is not there";
    for (const SkillLayout::Line& line : layout.lines)
        for (const SkillLayout::Cell& cell : line.between)
            if (std::find(layout.cells.begin(), layout.cells.end(), cell) != layout.cells.end())
                return "a line to " + i_Tree.nodes[size_t(line.to)].id + " runs over another skill";
    return "";
}

} // namespace game
