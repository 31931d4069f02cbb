// Films that one watches for a reward: whoever shows them, and whatever breaks, the page that asked hears once, and the backend
// pays no more of them than it said.
#include "backend/player/function.h"
#include "backend/simulated_player.h"
#include "engine/text/log.h"
#include "game/publisher/ads.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

using namespace game;
using Place = AdsPlacementType;
using Kind = AdEvent::Kind;

// Tests films from both ends: the game's Ads, fed by a source that speaks only when a test lets
// it, and the backend's count of films watched at a place. The function registered here counts one
// film for ShopChests and does nothing else; it is for developers, so the last test allows them
// first. The other tests send events through the source and let time pass, then look at what the
// asking page heard or when loading was tried again.
const Function s_Watch(
    "Test.watch", [](Call& call) { AdsUtility::CountWatch(Place::ShopChests, call.state, call.now); },
    Function::Caller::Developer);

class OutsideSource final : public AdsSource { // says only what a test lets it say
public:
    bool IsReady(const std::string&) override { return bReady; }
    void Load(const std::string&) override { loads.push_back(Clock::unscaledTime); }
    void Show(const std::string& i_AdUnit) override { shown = i_AdUnit; }
    void Say(Kind i_Kind) { m_OnAdEvent.Raise({i_Kind, shown, "outside"}); }
    bool bReady = true;
    // Goes along with each event. It has a value from the start because a failed load is reported
    // before anything was shown.
    std::string shown = "shopChests";
    std::vector<double> loads;
};

struct Films : testing::Test {
    Films() {
        player.Login("viewer");
        player.Load();
        auto made = std::make_unique<OutsideSource>();
        // Ads owns the source from here on; the bare pointer holds only as long as no other source
        // is set.
        source = made.get();
        Ads::SetSource(std::move(made));
    }
    // The cut-off fraction is made up by one more step, so the wait is never too short, and a wait
    // of 0 still runs a step.
    void Wait(float i_Seconds) { player.Run(int(i_Seconds / Clock::deltaTime) + 1); }
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
    OutsideSource* source;
};

TEST_F(Films, WhoAsksForOneHearsOnceHoweverItEnds) {
    struct Case {
        const char* name;
        std::vector<std::pair<float, Kind>> told; // after so many seconds
        bool bWatched;
        // At 0 the answer has to be there with the last event. The 11 seconds leave room for a
        // reward that comes 8 seconds after closing, as in the second case.
        float until; // seconds after the last word, at most
    };
    const Case cases[] = {
        {"to its end", {{1, Kind::Displayed}, {20, Kind::RewardReceived}, {1, Kind::Hidden}}, true, 0},
        {"the reward comes late", {{1, Kind::Displayed}, {20, Kind::Hidden}, {8, Kind::RewardReceived}}, true, 0},
        {"left", {{1, Kind::Displayed}, {2, Kind::GivenUp}, {0, Kind::Hidden}}, false, 0},
        {"no reward comes", {{1, Kind::Displayed}, {20, Kind::Hidden}}, false, 11},
        {"it cannot be shown", {{1, Kind::DisplayFailed}}, false, 0},
        {"it never opens", {}, false, 11},
        {"it never closes", {{1, Kind::Displayed}, {20, Kind::RewardReceived}}, true, 200},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        std::vector<bool> heard;
        Ads::Watch(Place::ShopChests, [&](bool i_bWatched) { heard.push_back(i_bWatched); });
        // Starts as true, so a second request that is never answered fails as well.
        bool bOther = true;
        Ads::Watch(Place::Chests, [&](bool i_bWatched) { bOther = i_bWatched; });
        EXPECT_FALSE(bOther) << "one at a time";
        for (const auto& [seconds, kind] : c.told) {
            // Nothing may be heard while events of the case are still to come.
            EXPECT_TRUE(heard.empty());
            Wait(seconds);
            source->Say(kind);
        }
        if (c.until > 0) Wait(c.until);
        // Events after the answer must not bring a second one.
        for (Kind late : {Kind::RewardReceived, Kind::DisplayFailed, Kind::Hidden}) source->Say(late);
        EXPECT_EQ(heard, std::vector<bool>{c.bWatched});
    }
}

TEST_F(Films, OneThatCannotBeLoadedIsTriedAgainWithGrowingPauses) {
    source->bReady = false;
    EXPECT_FALSE(Ads::IsAvailable(Place::ShopChests));
    std::vector<int> pauses;
    for (int i = 0; i < 6; ++i) {
        const double failed = Clock::unscaledTime;
        source->Say(Kind::LoadFailed);
        // Longer than the longest pause of 32 seconds, so each round sees its new attempt.
        Wait(33);
        Ads::IsAvailable(Place::ShopChests); // asking again changes nothing
        // One load from before the loop and one for each failure so far: two in round 0, seven in
        // round 5.
        ASSERT_EQ(source->loads.size(), size_t(i + 2));
        pauses.push_back(int(source->loads.back() - failed + 0.5));
    }
    // Doubles from 2 seconds and stays at 32.
    EXPECT_EQ(pauses, (std::vector<int>{2, 4, 8, 16, 32, 32}));
}

TEST_F(Films, TheBackendPaysNoMoreThanItSaysAndAgainADayAfterTheFirst) {
    backend->AllowDevelopers();
    const DateTime first = player.now;
    // Ads reads the game's clock, which is set to the player's day below. These settings have to
    // live until UninitializeMain.
    GameTimeSettings settings;
    GameTime::InitializeMain(&settings);
    GameTime::EnableOverrideMain((player.now - DateTime::UtcNow()).totalMilliseconds());
    // Four films are asked for, the last with none left. Load comes first in each round, so that
    // the client knows of the film before.
    for (int left : {3, 2, 1, 0}) {
        player.Load();
        EXPECT_EQ(Ads::GetPlacementState(Place::ShopChests).Left(), left);
        EXPECT_EQ(Ads::IsAvailable(Place::ShopChests), left > 0);
        player.Ask("Test.watch");
    }
    player.Load();
    EXPECT_EQ(Ads::GetPlacementState(Place::ShopChests).current, 3) << "the fourth was refused";
    EXPECT_TRUE(Ads::IsAvailable(Place::Chests)) << "each place has its own";
    // A day has 86400 seconds: 400 before its end nothing is left, 100 after it all three are
    // back.
    EXPECT_EQ(
        AdsUtility::GetPlacementState(Place::ShopChests, LivePlayer(), first + TimeSpan::FromSeconds(86000)).Left(), 0);
    EXPECT_EQ(
        AdsUtility::GetPlacementState(Place::ShopChests, LivePlayer(), first + TimeSpan::FromSeconds(86500)).Left(), 3);
    GameTime::UninitializeMain();
}

} // namespace
} // namespace backend
