/*
 * Checks the text about the next place against small tables of places and scores, with equal
 * scores, a place below the table and cases without a next place.
 */
#include "game/menu/events/leaderboard.h"

#include "framework/runtime/localization.h"

#include <gtest/gtest.h>

using namespace game;

static std::string NextPlace(std::vector<std::pair<int, int>> i_PlacesAndScores, int i_Place, int i_Score) {
    Leaderboard table;
    for (const auto& [place, score] : i_PlacesAndScores) table.entries.push_back({.place = place, .score = score});
    table.myPlayerEntry = {.place = i_Place, .score = i_Score};
    return UIElement_Leaderboard::DescribeNextPlace(table);
}
TEST(Leaderboard, TellsWhatIsMissingToTheNextPlace) {
    const auto missing = [](const char* i_Amount, int i_Place) {
        return QLocalization::Format("leaderboard_next_place", i_Amount, i_Place);
    };
    // Place 2 has 70 points, so 70 - 40 + 1 = 31 are missing.
    EXPECT_EQ(NextPlace({{1, 90}, {2, 70}, {3, 40}}, 3, 40), missing("31", 2));
    EXPECT_EQ(NextPlace({{1, 90}, {2, 40}, {3, 40}}, 3, 40), missing("1", 2)); // of equals the earlier one is ahead
    EXPECT_EQ(NextPlace({{1, 900}, {2, 700}}, 140, 20), missing("681", 2));    // one's own place lies below the table
    EXPECT_EQ(NextPlace({{1, 90}, {2, 70}}, 1, 90), "");
    // A place of -1 is no place, so the rows do not matter.
    EXPECT_EQ(NextPlace({{1, 90}, {2, 70}}, -1, 0), "");
}
