/*
 * Checks the hub's delivery rules with two kinds of message, and the services' timing against a
 * line that only writes down what it is told. Weather derives from News, so one published Weather
 * must reach the listeners of both. The services run frame by frame in a test world, and the text
 * gathered by the line is compared after each stretch. The stretches build on one another: the
 * seconds already run and the line's state carry over into the next expectation.
 */
#include "game/publisher/game_services.h"

#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "game/records/cloudscript_response.h"

#include <gtest/gtest.h>

using namespace game;

namespace {
struct News {};
struct Weather : News {
    using Parents = HubParents<News>;
};
struct Listener : engine::Tracked {};

TEST(MessageHub, DeliversByKindThenByPriorityThenByAge) {
    MessageHub hub;
    std::string heard;
    Listener listeners[5];
    auto listen = [&](int i, char i_Name, int i_Priority) {
        hub.Subscribe<Weather>(
            &listeners[i],
            [&heard, i_Name](const Weather&, bool) {
                heard += i_Name;
                return HubAction::Ignored;
            },
            i_Priority);
    };
    listen(0, 'A', 0);
    listen(1, 'B', 5);
    listen(2, 'C', 0);
    listen(3, 'D', 3);
    hub.Subscribe<News>(&listeners[4], [&](const News&, bool) {
        heard += 'n';
        return HubAction::Ignored;
    });
    hub.Publish(Weather());
    listen(0, 'A', 0); // keeps its place
    listen(2, 'C', 9); // moves
    hub.Unsubscribe<Weather>(&listeners[3]);
    hub.Publish(Weather());
    // The first Weather goes by priority 5, 3, 0, 0 and then to News, giving BDACn; with C raised
    // to 9 and D taken out, the second gives CBAn.
    EXPECT_EQ(heard,
              "BDACn"
              "CBAn");
}

TEST(MessageHub, TellsWhatWasConsumedAndStopsWhatIsBlocked) {
    MessageHub hub;
    std::string heard;
    auto first = std::make_unique<Listener>(), second = std::make_unique<Listener>(),
         third = std::make_unique<Listener>();
    HubAction answer = HubAction::Consumed;
    hub.Subscribe<Weather>(first.get(), [&](const Weather&, bool) { return answer; });
    hub.Subscribe<Weather>(second.get(), [&](const Weather&, bool i_bConsumed) {
        heard += i_bConsumed ? "consumed " : "fresh ";
        // It listens to News, which has its turn after Weather, so it must be skipped although it
        // was there when the message set out.
        third = nullptr; // goes while the message is on its way
        return HubAction::Ignored;
    });
    hub.Subscribe<News>(third.get(), [&](const News&, bool) {
        heard += "gone ";
        return HubAction::Ignored;
    });
    hub.Publish(Weather());
    answer = HubAction::Blocked;
    hub.Publish(Weather());
    // One word only: the second message is blocked by the first listener and reaches neither the
    // other one nor News.
    EXPECT_EQ(heard, "consumed ");
}

struct ScriptedLine : ServicesLine {
    bool IsConnected() const override { return bConnected; }
    void Connect(const std::string& i_Player) override { said += "connect " + i_Player + "; "; }
    void Notify(const std::string& i_Kind, const engine::Json& i_Value) override {
        said += i_Kind + " " + i_Value.Write() + "; ";
    }
    void Ping(std::function<void(bool)> i_Done) override {
        said += "ping; ";
        i_Done(true);
    }
    // Empties the record, so each expectation sees only what was said since the last one.
    std::string Said() { return std::exchange(said, ""); }
    bool bConnected = false;
    std::string said;
};

TEST(GameServices, ConnectAskAndTakeOffers) {
    engine::TestWorld world;
    GameServices& services = *GameServices::instance();
    auto owned = std::make_unique<ScriptedLine>();
    // Stays valid after the move, since the services then own this same object.
    ScriptedLine& line = *owned;
    services.SetLine(std::move(owned));
    services.Begin("ABCD");
    world.Run(5, 1);
    EXPECT_EQ(line.Said(), "") << "the title data keeps it off";

    services.Begin("ABCD", true);
    auto pass = [&](int i_Seconds) { world.Run(i_Seconds * 4, 0.25); };
    pass(60);
    EXPECT_EQ(line.Said(), "connect ABCD; ");
    // 60 and 15 seconds make 75, which is past the 70 for a second attempt.
    pass(15);
    EXPECT_EQ(line.Said(), "connect ABCD; ") << "again after 70 s";
    line.bConnected = true;
    pass(11);
    EXPECT_EQ(line.Said(), "ping; ");
    GameServices::Tell(PlayerAction::EnterGame);
    GameServices::Tell(PlayerAction::None);
    services.hub().Publish(UpdateRevision{7});
    EXPECT_EQ(line.Said(), "AlnOpsChangeStatus 4; SetSpecificRevision 7; ");

    // Three ways to fail: no text, text that is not JSON, and a refusal that has offers in it all
    // the same.
    for (const char* refused : {"", "no json", R"({"result": "CR", "resObject": {"offers": [1]}})"})
        line.onOffers.Raise(refused);
    EXPECT_TRUE(services.TakeOffers().IsNull());
    game::CloudScriptGenericResponse good;
    good.resObject = engine::Json::Object({{"offers", 3}});
    line.onOffers.Raise(good.ToJson().Write());
    EXPECT_EQ(services.TakeOffers()["offers"].AsInt(), 3);

    line.bConnected = false;
    line.onLost.Raise();
    world.Run(1);
    EXPECT_EQ(line.Said(), "connect ABCD; ") << "at once after a loss";
    services.Restart();
    // Longer than the 70 seconds between attempts, so a line that was still wanted would have been
    // tried again.
    pass(80);
    EXPECT_EQ(line.Said(), "");
    EXPECT_EQ(services.status(), PlayerStatus::Unknown);
}
} // namespace
