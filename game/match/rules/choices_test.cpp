// What players may choose around a match: the mode, and the options inside it.
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/common/game_options.h"
#include "game/common/game_time.h"
#include "game/match/rules/match_options.h"
#include "game/match/rules/match_world.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/player/application_context.h"
#include "game/player/game_mode_local.h"
#include "game/userdata/hangar/tiers.h"

namespace game {
namespace {

// Separates what a player sees from what he may play: a visibility entry decides the first by tier
// and date, the mode's own minTier the second.
TEST(GameModes, AreOfferedByTimeAndTier) {
    TestWorld world;
    ZoPlayFabData::InitializeMain();
    ZoGamePlayFabManager::InitializeMain();
    ApplicationContext::InitializeMain();
    GameTimeSettings settings;
    GameTime::InitializeMain(&settings);
    // Only the first two modes get a visibility entry below, so gm_new must not turn up at any
    // tier.
    GamePlayFab::Get<PTD_GameModes>()->Parse(R"([{"id":"gm_dogfight","assetKey":"GM_DOGFIGHT"},
        {"id":"gm_koth","assetKey":"GM_KOTH","minTier":2}, {"id":"gm_new","assetKey":"GM_NOT_YET"}])");
    const auto visible = [](const char* i_Mode, int i_FromTier, int i_ToYear) {
        return R"({"gameModeId":")" + std::string(i_Mode) + R"(","tierRange":{"from":)" + std::to_string(i_FromTier) +
               R"(,"to":9},"visibleFor":{"from":"01/01/2000 0:00","to":"01/01/)" + std::to_string(i_ToYear) +
               R"( 0:00"}})";
    };
    // The first gm_dogfight window has run out and the second is open: one open window is enough,
    // and the mode is listed just once.
    GamePlayFab::Get<PTD_GameModeVisibilities>()->Parse("[" + visible("gm_dogfight", 0, 2020) + "," +
                                                        visible("gm_dogfight", 0, 2900) + "," +
                                                        visible("gm_koth", 1, 2900) + "]");
    auto offered = [] {
        std::string ids;
        for (const auto& mode : GameModesUtility::GetVisibleGameModes()) ids += mode->id + " ";
        return ids + "of which " + std::to_string(GameModesUtility::GetAvailableGameModes().size());
    };
    // The index is the highest unlocked tier. At 1, gm_koth is visible since its range starts
    // there, but its minTier of 2 keeps the available count at 1; at 2 both count.
    const char* expected[] = {"gm_dogfight of which 1", "gm_dogfight gm_koth of which 1",
                              "gm_dogfight gm_koth of which 2"};
    for (int tier : {0, 1, 2}) {
        GamePlayFab::Get<PUD_UnlockedTiers>()->SetHighestUnlockedTier(tier);
        EXPECT_EQ(offered(), expected[tier]);
    }
    // The selection is read three times: with no choice made, with gm_koth featured, and after the
    // user's own choice, which outweighs the featured mode.
    EXPECT_EQ(GameModesUtility::GetSelectedGameModeId(), "gm_dogfight");
    EXPECT_FALSE(GameModesUtility::GetTimeLimit("gm_dogfight")); // open since for ever
    GamePlayFab::Get<PTD_FeaturedGameModes>()->Parse(
        R"([{"gameModeId":"gm_koth","tierRange":{"from":0,"to":9},"activeFor":{"from":"01/01/2001 0:00","to":"01/01/2900 0:00"}}])");
    EXPECT_EQ(GameModesUtility::GetSelectedGameModeId(), "gm_koth");
    ApplicationContext::userMain()->gameModeLocal().UpdateSelectedGameMode("gm_dogfight");
    EXPECT_EQ(GameModesUtility::GetSelectedGameModeId(), "gm_dogfight");
}

// Changes options through the client of a running match with an aircraft launched, as a player
// would from the menu in flight.
TEST(MatchOptions, AreStoredAndFeltAtOnce) {
    MatchWorld world("Dogfight", {});
    GameOptions::InitializeMain();
    world.Start();
    world.Launch(0);
    // The 2 is accepted but reads back as 1, so a caller must not take the value it passed for the
    // one that is stored.
    ASSERT_TRUE(MatchOptions::Change(*world.mode->client(), "VolumeMusic", 2));
    EXPECT_EQ(MatchOptions::Find("VolumeMusic")->Get(), 1);
    // Change leaves nothing unsaved behind; no separate call follows it here.
    EXPECT_FALSE(GameOptions::bDirtyMain());
    EXPECT_FALSE(MatchOptions::Change(*world.mode->client(), "Gravity", 0));
    // Each option must accept its own present value; the name is printed to tell which one
    // refused.
    for (const MatchOption& option : MatchOptions::All())
        EXPECT_TRUE(MatchOptions::Change(*world.mode->client(), option.name, option.Get())) << option.name;
}

} // namespace
} // namespace game
