/*
 * Checks the lines that LayOut draws and the faults that FindFault reports, on small trees written
 * as text. Tree turns the text into JSON and reads it as a tree.
 */
#include "game/menu/aircraft/skill_layout.h"

#include "engine/json/json_fields.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// "b a 2 2" is skill b after a, in row 2 and column 2; "-" means no parent. Each skill costs 1, so
// no case fails on its price.
PTD_SkillTree Tree(const std::string& i_Nodes) { // id after row column
    Json nodes = Json::Array();
    for (const std::string& one : Split(i_Nodes, ',')) {
        const std::vector<std::string> words = Split(one, ' ', true);
        Json parents = Json::Array();
        if (words[1] != "-") parents.Append(words[1]);
        nodes.Append(Json::Object({{"id", words[0]},
                                   {"parentNodes", parents},
                                   {"priceAmount", 1},
                                   {"coordinates", Json::Object({{"rowIndex", std::stoi(words[2])},
                                                                 {"columnIndex", std::stoi(words[3])}})}}));
    }
    // Only parentNodes is written above. The places in parents, which LayOut follows, have to come
    // from reading the JSON.
    return engine::FromJson<PTD_SkillTree>(Json::Object({{"id", "t"}, {"nodes", nodes}}));
}

// The line to b bends into row 2 at once and so crosses (2,1); c stands in the next column and
// crosses nothing.
TEST(SkillLayout, LinesRunAtTheHeightOfWhatTheyLeadTo) {
    const SkillLayout layout = LayOut(Tree("a - 0 0, b a 2 2, c a 0 1"));
    EXPECT_EQ(layout.rows, 3);
    EXPECT_EQ(layout.columns, 3);
    ASSERT_EQ(layout.lines.size(), 2u);
    EXPECT_EQ(layout.lines[0], (SkillLayout::Line{0, 1, {{2, 1}}}));
    EXPECT_EQ(layout.lines[1], (SkillLayout::Line{0, 2, {}}));
}

// In the last tree the line from a to c runs through (0,1), where b stands.
TEST(SkillLayout, FindsWhatCanNeverBeFinished) {
    const std::pair<const char*, bool> trees[] = {
        {"a - 0 0, b a 0 1", true},           {"a - 0 0, b a 1 0", false}, // not right of its parent
        {"a b 0 0, b a 0 1", false},                                       // a circle
        {"a - 0 0, a - 1 0", false},                                       // one id twice
        {"a - 0 0, b - 0 0", false},                                       // one cell for two
        {"a - 0 0, b unknown 0 1", false},                                 // opens never
        {"a - 0 0, b a 0 1, c a 0 2", false},                              // a line through another
    };
    for (const auto& [nodes, bSound] : trees) EXPECT_EQ(FindFault(Tree(nodes)).empty(), bSound) << nodes;
}

} // namespace
} // namespace game
