// Settings that a host can write into the documents, and what they do to the game.
#include "backend/simulated_player.h"
#include "engine/text/log.h"
#include "game/meta/events/milestone_events.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// Changes documents of the title data and checks how the rules of the game follow. Write parses
// text straight into the loaded entry, which is enough for rules that only read it. Where the
// backend has to act on a change, the test replaces the backend's own document and loads title
// data and player again. The player is raised to level 10 first, which needs developers to be
// allowed.
struct HostSettings : testing::Test {
    HostSettings() {
        backend->AllowDevelopers();
        player.Login("device");
        player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 10}}));
    }
    static void Write(const char* i_Document, const char* i_Text) {
        CurrentTitleData()->GetEntry(ZoName(i_Document))->Parse(std::string(i_Text));
    }
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

TEST_F(HostSettings, TablesAreThereWhenAllOfThemAndThisOneAreOn) {
    EXPECT_TRUE(MilestoneEventsUtility::HasLeaderboard("duels_66"));
    Write("MilestoneEvents_duels", R"({"id": "duels", "leaderboardEnabled": false})");
    EXPECT_FALSE(MilestoneEventsUtility::HasLeaderboard("duels_66"));
    // Switching off one event leaves the others alone; the general switch below then closes the
    // ships' table too, although nothing was changed in its own document.
    EXPECT_TRUE(MilestoneEventsUtility::HasLeaderboard("ships_67"));
    Write("LeaderboardsConfig", R"([{"enabled": false}])");
    EXPECT_FALSE(MilestoneEventsUtility::HasLeaderboard("ships_67"));
}

TEST_F(HostSettings, SayHowManyChestsOneCanKeep) {
    // Zero is accepted, and more than four is cut to four.
    for (const auto& [written, slots] : {std::pair("0", 0), std::pair("2", 2), std::pair("9", 4)}) {
        Write("ChestsConfig",
              (std::string(R"([{"isEnabled": "true", "numSlotsAvailable": )") + written + "}]").c_str());
        EXPECT_EQ(ChestsUtility::CountSlots(), slots);
    }
}

TEST_F(HostSettings, ThatTakeSomethingOutLeaveNobodyWithWhatIsNoUse) {
    // Writes the document back without the rows of the given ids, then reloads title data before
    // the player, so that his belongings are seen against the shorter list.
    auto takeOut = [this](const char* i_Document, const std::vector<std::string>& i_Ids) {
        Json left = Json::Array();
        const Json rows = Json::Parse(backend->content().texts().at(i_Document));
        for (const Json& row : rows.elements())
            if (std::ranges::find(i_Ids, row["id"].AsText()) == i_Ids.end()) left.Append(row);
        backend->ChangeDocument(i_Document, left);
        player.LoadTitleData();
        player.Load();
    };
    const auto& hangar = ApplicationContext::userMain()->hangar();
    player.Do("DebugReceiveChest", Json::Object({{"chestId", "chest_big"}}));
    // The chest is already in his slot when its kind disappears, and it must still be possible to
    // unlock it. Slots are numbered from one, so slot 1 is at index 0.
    takeOut("Chests", {"chest_big"});
    player.Do("ChestsStartUnlock", Json::Object({{"slot", 1}}));
    EXPECT_TRUE(GamePlayFab::Get<PUD_Chests>()->slots[0].bIsUnlockStarted);

    takeOut("Aircrafts_Purchase", {"fumk2"});
    // The place of the removed aircraft stays as an empty text, so the other one keeps its
    // position.
    EXPECT_EQ(hangar.GetHangarAircraftIDs(), (std::vector<std::string>{"", "i16t24"}));
    takeOut("Aircrafts_Purchase", {"i16t24"});
    // With the last aircraft gone he is given hurmk1 in its place, and it is the only one he owns.
    EXPECT_EQ(hangar.GetHangarAircraftIDs(), (std::vector<std::string>{"", "hurmk1"})) << "he has to fly something";
    EXPECT_EQ(ApplicationContext::userMain()->GetOwnedAircraftsCount(), 1);
}

} // namespace
} // namespace backend
