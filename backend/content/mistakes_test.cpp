/*
 * Runs FindMistakes over documents from disk: once over the shipped folder, where not one finding
 * is allowed, and once over a copy in which slips have been planted. The second test changes two
 * tables of the copy and puts a host's folder beside it, then looks for a message for each slip.
 * Both read content/documents by a relative path, so they have to start in the folder that holds
 * it.
 */
#include "backend/content/mistakes.h"
#include "engine/files/files.h"
#include "engine/text/text.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

namespace backend {
namespace {

// A misspelt name would read as 0 or as no document at all, and nobody would notice.
TEST(Documents, SayNothingThatNobodyReads) {
    EXPECT_THAT(FindMistakes(Content("content/documents"), {"content/documents"}), testing::IsEmpty());
}
TEST(Documents, OfAHostAreLookedThrough) {
    const std::string own = testing::TempDir() + "/own_documents", shipped = testing::TempDir() + "/shipped_documents";
    // Copied because two tables are changed below. A plain recursive copy throws when a file is
    // already there, so both trees are deleted again at the end.
    std::filesystem::copy("content/documents", shipped, std::filesystem::copy_options::recursive);
    const std::pair<const char*, const char*> written[] = {
        {"Chests", R"([{"id": "chest_small", "translationKey": "small",
                        "unlokTime": 5, "openNowVcpCost": "5", "assetKey": "chest_hug"}])"},
        {"RewardChests", R"([{"id": "own", "translationKey": "mine", "rewards": [
                              {"type": "Currency", "id": "vcs", "minAmount": 1, "maxAmount": 2},
                              {"type": "Chest", "id": "huge", "minAmount": 1, "maxAmount": 2}]}])"},
        {"Chest", "[]"},
        {"MilestoneEvents_low", R"({"id": "lwo", "segments": [{"stages": [{"tasks": [
                              {"type": "Dance", "progressToComplete": 1}]}]}]})"},
        {"chest_cycles", R"({"tutorial": ["chest_small"],
                              "standard": ["chest_smal"]})"},
        {"letters", R"([{"id": "level_3", "for": "level", "at": 3,
                         "rewards": [{"type": "Avatar", "id": "dog", "amount": 1}]}])"},
        {"new_account", R"({"aircraft": ["fumk3"], "slots": 2000000000, "documents": {}})"},
        {"LocalizationOfHost", R"([{"id": "reward_chest_other_name", "en": "Other chest"}])"},
    };
    for (const auto& [name, text] : written) Files::Write(own + "/" + name + ".json", text);
    // The text to replace has to match the shipped table to the space, or no slip is planted and
    // the message expected for it is missing.
    const std::tuple<const char*, const char*, const char*> changed[] = {
        {"aircraft", "Fulmar_Mk_II     m ", "Fulmar_Mk_II     x "},
        {"calendar", "shop       2026-01-01T06:00  7    0     -    duels",
         "shop       2026-01-01T06:00  7    0     -    duel"}};
    for (const auto& [name, from, to] : changed) {
        std::string table;
        const std::string file = shipped + "/tables/" + name + ".txt";
        Files::Read(file, table);
        Files::Write(file, Replace(table, from, to));
    }
    // The findings are strings of their own, so the folders can go before they are checked.
    const auto found = FindMistakes(Content(shipped, own), {shipped, own});
    Files::DeleteTree(own);
    Files::DeleteTree(shipped);
    // Only a part of some line has to match, in whatever order, so one slip may bring further
    // findings without failing the test.
    for (const char* expected :
         {"Chests.json, line 2: nobody reads \"unlokTime\"", "RewardChests.json, line 3: there is no Chest 'huge'",
          "Chests.json, line 2: nobody reads \"5\" as \"openNowVcpCost\"", "there is no sign 'chest_hug'",
          "aircraft.txt, line 9: 'x' is no class of aircraft", "TradeShopEvents.json has no row for the shop 'duel'",
          "reward_chest_mine_name", "chest_cycles.json, line 2: there is no chest 'chest_smal'",
          "letters.json, line 2: there is no Avatar 'dog'", "Chest.json: the game knows no document 'Chest'",
          "there is no aircraft 'fumk3'", "there are only 5 places in the hangar",
          "MilestoneEvents_low.json, line 1: the id of this event has to be 'low'",
          "MilestoneEvents_low.json, line 2: nobody counts 'Dance'"})
        EXPECT_THAT(found, testing::Contains(testing::HasSubstr(expected)));
}

} // namespace
} // namespace backend
