// Skills from their first token to the match: what rules allow, what a day brings, and what the others see.
#include "backend/simulated_player.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "game/economy/hangar/power_score.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/meta/match/skill_battles.h"
#include "game/results/match/matchmaking_players.h"
#include "game/userdata/hangar/aircraft.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// The database lives in memory, so every test begins with a new player at level 4. The cases below
// count on the two tokens he has at that level.
class Skills : public testing::Test {
protected:
    Skills() {
        backend->AllowDevelopers();
        player.Login("device");
        player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 4}}));
    }
    // Asks the backend who would fly along. It returns the player as others get him and leaves the
    // bots in the member, emptied first so that a second call does not add to the first.
    MmHuman Described() {
        const auto mates =
            player.Do("GetTeammates", Json::Object({{"GameModeId", "gm_dogfight"}, {"NumberOfUser", 5}}));
        bots.clear();
        for (const Json& bot : (*mates)["bots"].elements()) bots.push_back(engine::FromJson<MmBot>(bot));
        return engine::FromJson<MmHuman>((*mates)["human"]);
    }
    void Earn(int i_Tokens) {
        const Json reward = Json::Object({{"type", "SpecificSkillToken"}, {"id", "0"}, {"amount", i_Tokens}});
        player.Do("Rewards.Debug.debugGrantRewards", Json::Object({{"rewards", Json::Array({reward})}}));
    }
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
    std::vector<MmBot> bots;
};

TEST_F(Skills, OpenInTheirOrderAndActInMatchesOfTheRightAircraft) {
    // Two tokens carry the whole test: wep takes one, armor the other, and cool finds none. The
    // refusals in between must cost nothing, or armor would fail.
    EXPECT_EQ(SkillTokensUtility::GetAmount(0), 2);
    EXPECT_FALSE(player.UnlockSkill(0, "height")); // comes after another
    const double before = PowerScoreUtility::GetPowerScore("fumk2");
    EXPECT_TRUE(player.UnlockSkill(0, "wep"));
    EXPECT_FALSE(player.UnlockSkill(0, "wep"));
    EXPECT_FALSE(player.UnlockSkill(1, "wep"));  // of a tier that is closed
    EXPECT_TRUE(player.UnlockSkill(0, "armor")); // not for light fighters
    EXPECT_FALSE(player.UnlockSkill(0, "cool")); // no token is left
    EXPECT_GT(PowerScoreUtility::GetPowerScore("fumk2"), before);

    for (const MmAircraft& aircraft : Described().playerData.aircrafts) {
        // Only fumk2 has both skills, as armor does not count for the others. This has to be an
        // ASSERT, since the lines below read the first element.
        ASSERT_EQ(aircraft.skills.data.size(), aircraft.equip.equip.id == "fumk2" ? 2u : 1u);
        EXPECT_EQ(aircraft.skills.data[0].id, "wep");
        EXPECT_EQ(aircraft.skills.data[0].absValue, SkillTreeUtility::GetUnlockedSkill(0, "wep")->absoluteValue);
        EXPECT_GT(aircraft.skills.progress, 0);
        EXPECT_GT(aircraft.powerScore, 100);
    }
    // Those around him have learned as much.
    for (const MmBot& bot : bots)
        for (const MmAircraft& aircraft : bot.playerData.aircrafts) EXPECT_FALSE(aircraft.skills.data.empty());
}

TEST_F(Skills, AreDrawnToTheirEndAndPaidByTheDraw) {
    player.UnlockSkill(0, "wep");
    player.Do("Currencies.Debug.add", Json::Object({{"currencyId", "vcs"}, {"amount", 100000}}));
    const int32_t silver = LivePlayer().Balance(Currency::Silver);
    int draws = 0;
    // The status is asked before the count goes up, so draws holds the number of paid draws when
    // the skill reaches its end. Should it never do so, draws stops at 200 with 199 made, and the
    // checks below fail.
    while (SkillTreeUtility::GetSkillStatus(0, "wep") == SkillStatus::Unlocked && ++draws < 200) {
        const float held = SkillTreeUtility::GetUnlockedSkill(0, "wep")->absoluteValue;
        ASSERT_TRUE(player.DrawSkill(0, "wep", 0));
        EXPECT_GE(SkillTreeUtility::GetUnlockedSkill(0, "wep")->absoluteValue, held);
    }
    // A draw costs 100: after 30 of them 3000 are gone.
    EXPECT_EQ(LivePlayer().Balance(Currency::Silver), silver - 100 * draws);
    EXPECT_EQ(SkillTreeUtility::GetSkillStatus(0, "wep"), SkillStatus::Maxed);
    EXPECT_FALSE(player.DrawSkill(0, "wep", 0)); // nobody pays for nothing
    EXPECT_EQ(LivePlayer().Balance(Currency::Silver), silver - 100 * draws);
}

TEST_F(Skills, VictoriesOfADayBringTokensAndNoneAreLost) {
    const int tokens = SkillTokensUtility::GetAmount(0);
    for (int i = 0; i < 3; ++i) player.Fly(true);
    player.Fly(false);
    // Three victories reach the steps at 1 and 3, not the one at 5. Claiming 3 first leaves the
    // step at 1 open, and that is the one that the next day pays out.
    EXPECT_EQ(SkillBattlesUtility::CountClaimableSteps(), 2);
    EXPECT_FALSE(player.ClaimSkillBattles(5));
    EXPECT_TRUE(player.ClaimSkillBattles(3)); // in any order
    EXPECT_FALSE(player.ClaimSkillBattles(3));
    EXPECT_EQ(SkillTokensUtility::GetAmount(0), tokens + 1);
    player.now = player.now.AddSeconds(24 * 3600);
    // The refresh after the clock has moved is what lets the backend settle the old day and tell
    // the game.
    player.Do("Activities.refresh");
    EXPECT_EQ(SkillTokensUtility::GetAmount(0), tokens + 2); // what waited came with the new day
    EXPECT_EQ(GamePlayFab::Get<PUD_SkillBattleRewards>()->progress, 0);
    player.Fly(true);
    EXPECT_EQ(SkillBattlesUtility::CountClaimableSteps(), 1);
}

TEST_F(Skills, ATreeThatNeedsNoTokensPaysSilver) {
    Earn(50);
    const int tokens = SkillTokensUtility::GetAmount(0);
    EXPECT_FALSE(SkillTokensUtility::CanEarnSkillTokens());
    player.Fly(true);
    // Read after the flight, which may pay silver itself, so that the difference comes from the
    // claim alone.
    const int32_t silver = LivePlayer().Balance(Currency::Silver);
    EXPECT_TRUE(player.ClaimSkillBattles(1));
    EXPECT_EQ(SkillTokensUtility::GetAmount(0), tokens);
    EXPECT_GT(LivePlayer().Balance(Currency::Silver), silver);
}

// Whatever he does, allowed or not: his game knows afterwards what the backend knows.
TEST_F(Skills, AreTheSameOnBothSides) {
    player.Do("Currencies.Debug.add", Json::Object({{"currencyId", "vcs"}, {"amount", 100000}}));
    // A fixed seed gives the same choices in every run, so a failing step can be found again.
    Random random(5);
    std::map<std::string, int> done;
    auto act = [&]() -> std::pair<const char*, bool> {
        const auto tree = SkillTreeUtility::GetTree(random.Range(0, 2));
        // The tier is the last digit of the tree's id, which holds for tiers 0 to 9.
        const int tier = tree->id.back() - '0';
        const std::string skill = tree->nodes[size_t(random.Range(0, int(tree->nodes.size())))].id;
        // The upper bound is excluded, so this gives 0 to 5: a draw comes up twice as often as
        // each of the others.
        switch (random.Range(0, 6)) {
            case 0:
                return {"unlock", player.UnlockSkill(tier, skill)};
            case 1:
                return {"claim", player.ClaimSkillBattles(random.Range(0, 4))};
            case 2:
                player.Fly(random.Range(0, 3) > 0);
                return {"fly", true};
            case 3:
                return {"trait", player.UnlockTrait("fumk2", random.Range(0, 3))};
            default:
                return {"draw", player.DrawSkill(tier, skill, random.Range(0, 3))};
        }
    };
    auto held = [] {
        PlayerState& p = LivePlayer();
        std::string all = std::to_string(p.Balance(Currency::Silver));
        for (const ZoGamePlayFabPlayerDataEntry* document : std::initializer_list<const ZoGamePlayFabPlayerDataEntry*>{
                 &p.Get<PUD_SkillTokens>(), &p.Get<PUD_SkillTrees>(), &p.Get<PUD_SkillBattleRewards>(),
                 &p.Get<PUD_AircraftsTraits>()})
            all += "\n" + document->ToJson().Write();
        return all;
    };
    for (int step = 0; step < 300; ++step) {
        const auto [action, bDone] = act();
        ++done[std::string(action) + (bDone ? "" : ", refused")];
        // Taken before the load, which replaces what the game worked out for itself with what the
        // backend holds. A step that the two count differently shows at once.
        const std::string here = held();
        player.Load();
        ASSERT_EQ(here, held()) << "step " << step << ": " << action;
    }
    // Equality proves little if nothing happened, so each of these must have come up, done and
    // refused alike.
    for (const char* action : {"unlock", "unlock, refused", "draw", "draw, refused", "claim", "claim, refused"})
        EXPECT_GT(done[action], 0) << action;
}

} // namespace
} // namespace backend
