// Requests over a line that breaks, and the queue of background work.
#include "framework/backend/balances.h"
#include "framework/backend/faulty_transport.h"
#include "framework/backend/function_queue.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/screens/waiting.h"
#include "game/app/game_ui.h"
#include "game/common/documents.h"
#include "game/economy/store/price_utility.h"
#include "game/player/application_context.h"
#include "game/records/stored_forms.h"
#include "game/requests/functions/hangar.h"
#include "game/requests/functions/match.h"
#include "game/requests/functions/store.h"
#include "game/requests/request_builder.h"
#include "game/requests/scheduled_requests.h"
#include "game/results/extra_result.h"
#include "game/startup/services.h"
#include "game/titledata/client_settings.h"
#include "game/titledata/configs.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using Fault = FaultyTransport::Fault;

struct CountResult : CloudScriptResult {
    int32_t count = 0;
    void Visit(Fields& v) { v("count", count); }
};
// The field cannot be called continue, a word of the language, so Visit gives the name that stands
// in the answer.
struct PortionResult : CloudScriptResult {
    bool bContinue = false;
    void Visit(Fields& v) { v("continue", bContinue); }
};

// Each envelope carries an error and a count of 3, whatever its outcome. So a test that expects
// "nothing" also proves that the payload of a failed call is not taken for a result.
Json Envelope(const char* i_Outcome) {
    return Json::Object({{"result", i_Outcome}, {"error", "Boom"}, {"resultObj", Json::Object({{"count", 3}})}});
}

// Outside the fixture, so that the clock's lambda can read it without a capture.
int64_t s_Ticks = 0;

// Runs requests against a line whose replies and faults are queued by hand, on a clock that moves
// only when a test moves it. What the callbacks hear is gathered in told, so one string shows both
// what was heard and in which order.
class Requests : public testing::Test {
protected:
    Requests() {
        s_Ticks = DateTime(2026, 1, 1, 10).ticks();
        Clock::utcTicksOverride = [] { return s_Ticks; };
        // Set before the services start, so that whatever they send already meets the test line.
        PlayFabClient::SetTransport(line);
        StartServices(Program::Client);
        // One automatic retry: a call that keeps failing goes out twice before a popup asks.
        GamePlayFab::Get<PTD_ClientSettings>()->Parse(R"({"playFab": {"autoRetryLimit": 1}})");
    }
    ~Requests() override { PlayFabClient::SetTransport(nullptr); }

    // The caller has to hold what this returns. A request that is let go falls silent, and told
    // would stay empty for the wrong reason.
    RequestPtr Ask(const Json& i_Parameters = Json::Object()) {
        auto request = RequestBuilderHelper::BuildStandardRequest<CountResult>(
            PlayFabHandlers::Main::GetOffers, i_Parameters, [this](IRequest& r) {
                auto result = ResponseUtils::GetResult<CountResult>(r);
                told += result ? "count " + std::to_string(result->count) : "nothing";
                told += ". ";
            });
        request->Execute();
        return request;
    }
    // Each frame is a second on the clock, so the usual 60 frames are a minute: enough for retries
    // that wait, and for the limit on sending.
    void Wait(int i_Frames = 60) {
        for (int i = 0; i < i_Frames; ++i) {
            s_Ticks += TimeSpan::c_PerSecond; // the queue sends only so many in a while
            world.Run(1);
        }
    }
    // False when no such popup is visible or it has no button of that name, so a test can also
    // prove that nobody asks.
    template <class Popup = UIContent_Popup_Common>
    bool Press(const char* i_Button) {
        Popup* popup = UIManager::GetVisibleContentMain<Popup>(true);
        if (!popup) return false;
        for (PushButton* button : popup->template GetComponentsInChildren<PushButton>(false))
            if (button->name() == i_Button) {
                button->OnClick();
                Wait();
                // Leaves at once: after the click and the frames of Wait, the popup and its list
                // of buttons may no longer be valid.
                return true;
            }
        return false;
    }
    // What a request holds while it runs must be given back on every way out: the waiting sign,
    // the pause of the scheduler and the place in the execution layer.
    void ExpectAllIsFree() {
        EXPECT_FALSE(UIManager::GetVisibleContentMain<UIContent_ActivityIndicator>(true));
        EXPECT_TRUE(RequestsScheduler::bScheduledRequestsQueueRunningMain());
        EXPECT_EQ(CloudScriptExecutionLayer::instance()->requestCount(), 0);
    }

    TestWorld world;
    std::shared_ptr<FaultyTransport> line = std::make_shared<FaultyTransport>();
    std::string told;
};

// The numbers assume one automatic retry. NOTCR twice uses up the first sending and the retry;
// Positive then sends the third, which gets the OK. NOTCNOTR is sent once only, and its Positive
// just closes the popup. With no line three times, sendings 1 and 2 fail, Positive sends 3, which
// fails too, and 4 arrives without a second popup: the player's yes grants a new automatic retry.
TEST_F(Requests, WhatCanBeRepeatedIsRepeatedThenThePlayerIsAsked) {
    struct Case {
        const char* outcome; // none: nobody answers
        int times;
        const char* button;
        int sent;
        const char* told;
    };
    for (const Case& c : {Case{"OK", 0, "", 1, "count 3. "}, Case{"EX", 1, "", 2, "count 3. "},
                          Case{"NOTCR", 2, "Positive", 3, "count 3. "}, Case{"NOTCR", 2, "Negative", 2, "nothing. "},
                          Case{"CR", 2, "Positive", 3, "count 3. "}, Case{"NOTCNOTR", 1, "Positive", 1, "nothing. "},
                          Case{nullptr, 1, "", 2, "count 3. "}, Case{nullptr, 3, "Positive", 4, "count 3. "},
                          Case{nullptr, 2, "Negative", 2, "nothing. "}}) {
        SCOPED_TRACE(std::string(c.outcome ? c.outcome : "no line") + " " + c.button);
        told.clear();
        line->calls.clear();
        if (c.outcome)
            line->Reply("GetOffers", Envelope(c.outcome), c.times);
        else
            line->Break("GetOffers", Fault::NoLine, c.times);
        // Waits behind the faults: it answers the first sending after them.
        line->Reply("GetOffers", Envelope("OK"));
        RequestPtr request = Ask();
        // Checked before any frame has run: the sign and the pause come with Execute itself.
        EXPECT_TRUE(UIManager::GetVisibleContentMain<UIContent_ActivityIndicator>(true));
        EXPECT_FALSE(RequestsScheduler::bScheduledRequestsQueueRunningMain());
        Wait();
        if (*c.button) {
            // While the popup is open the request is not over, so the callback must not have been
            // called.
            EXPECT_EQ(told, "");
            EXPECT_TRUE(Press(c.button));
        }
        EXPECT_EQ(told, c.told);
        EXPECT_EQ(line->CountOf("GetOffers"), c.sent);
        for (const auto& call : line->calls) // the backend can tell that it is the same question
            EXPECT_TRUE(call.name != "GetOffers" || call.request["callId"] == line->calls.front().request["callId"]);
        EXPECT_FALSE(request->bIsRunning());
        ExpectAllIsFree();
        // A fresh line for each case. After Negative the queued OK is left over and would answer
        // the next case.
        line = std::make_shared<FaultyTransport>();
        PlayFabClient::SetTransport(line);
    }
}

TEST_F(Requests, TwoThatFailAreAskedAboutOneAfterTheOther) {
    line->Break("GetOffers", Fault::NoLine, 4); // both, each tried twice
    line->Reply("GetOffers", Envelope("OK"));
    RequestPtr first = Ask(), second = Ask();
    Wait();
    // Answers the first popup only. The second request still waits for its own, which the next
    // Press finds; the last Press shows that no third one follows.
    EXPECT_TRUE(Press("Negative"));
    EXPECT_EQ(told, "nothing. ");
    EXPECT_TRUE(Press("Positive"));
    EXPECT_EQ(told, "nothing. count 3. ");
    EXPECT_FALSE(Press("Positive"));
    ExpectAllIsFree();
}

// Four rounds: the expired session first, then the three outcomes in the order they were queued.
// Each must end in the critical popup, and the callback must not hear of it, not even as a
// failure.
TEST_F(Requests, WhatEndsTheSessionNeverComesBack) {
    line->Break("GetOffers", Fault::SessionExpired);
    for (const char* outcome : {"CNOTR", "NTUCV", "NTUTD"}) line->Reply("GetOffers", Envelope(outcome));
    for (int i = 0; i < 4; ++i) {
        RequestPtr request = Ask();
        Wait();
        auto* popup = UIManager::GetVisibleContentMain<UIContent_Popup_CommonCritical>(true);
        ASSERT_TRUE(popup) << i;
        // Closed without a button, so that the next round finds its own popup and not this one.
        popup->HideImmediate();
        EXPECT_EQ(told, "");
    }
}

TEST_F(Requests, WhoCancelsOrLetsGoHearsNothing) {
    line->Break("GetOffers", Fault::Late, 2);
    RequestPtr cancelled = Ask(), other = Ask();
    Wait(5);
    cancelled->Cancel();
    cancelled->Cancel(); // a second time takes nothing from the other one
    // The other request still runs, so the sign and the pause must stay. They belong to each
    // request, and the second Cancel must not give back a share that is not its own.
    EXPECT_TRUE(UIManager::GetVisibleContentMain<UIContent_ActivityIndicator>(true));
    EXPECT_FALSE(RequestsScheduler::bScheduledRequestsQueueRunningMain());
    line->DeliverLate();
    Wait(5);
    // Lets go of a running request without Cancel. The layer's callbacks hold it weakly, so the
    // late answer finds nobody.
    other = nullptr;
    line->DeliverLate();
    Wait(5);
    EXPECT_EQ(told, "");
    ExpectAllIsFree();

    // Two failures, for the first sending and the automatic retry, bring up the popup.
    line->Reply("GetOffers", Envelope("EX"), 2); // and while a popup asks, nothing is sent any more
    RequestPtr asked = Ask();
    Wait();
    asked->Cancel();
    // Emptied after Cancel, so that the count below holds only what the button sends.
    line->calls.clear();
    // The popup outlives the cancelled request and can still be pressed, but its Positive must not
    // start the call again.
    EXPECT_TRUE(Press("Positive"));
    EXPECT_EQ(line->calls.size(), 0u);
    ExpectAllIsFree();
}

TEST_F(Requests, PortionsBecomeOneResult) {
    // One answer of CollectBattle: a reward, the silver balance, and whether more is to follow.
    auto portion = [](bool i_bContinue, const char* i_Reward, int i_Silver) {
        Json extra = Json::Object({{"GrantedRewards", Json::Array({i_Reward})},
                                   {"currencies", Json::Array({Json::Object({{"id", "vcs"}, {"amount", i_Silver}})})}});
        return Json::Object(
            {{"result", "OK"}, {"resultObj", Json::Object({{"continue", i_bContinue}, {"extraResult", extra}})}});
    };
    // With both portions the rewards are joined to a and b, but silver is 20, not 30: an amount is
    // the new balance, not an addition. In the second round only the first portion arrives, and
    // the balance goes from 20 back to 10.
    for (bool bSecondArrives : {true, false}) {
        line->Reply("CollectBattle", portion(true, "a", 10));
        if (bSecondArrives)
            line->Reply("CollectBattle", portion(false, "b", 20));
        else
            line->Break("CollectBattle", Fault::NoLine, 2); // also when it is asked again
        Json rewards;
        auto collect =
            std::make_shared<ScheduledCloudScriptRequest<PortionResult>>(PlayFabHandlers::Main::CollectBattle);
        collect->successCallback = [&](const PortionResult& i_Result) {
            // Assigns and does not append: were each portion reported alone, only the last reward
            // would be left here. It also has to be called when the second portion is lost, with
            // what came before.
            rewards = i_Result.extraResult["GrantedRewards"];
        };
        RequestsScheduler::ExecuteImmediateMain(collect);
        Wait();
        EXPECT_EQ(rewards.Write(), bSecondArrives ? R"(["a","b"])" : R"(["a"])");
        EXPECT_EQ(ZoPlayFabEconomy::GetCurrencyMain("CS"), bSecondArrives ? 20 : 10);
        ExpectAllIsFree();
    }

    // A portion whose answer is lost is asked for again as the same one, the next portion as another.
    line->calls.clear();
    line->Break("CollectBattle", Fault::NoLine);
    line->Reply("CollectBattle", portion(true, "a", 10));
    line->Reply("CollectBattle", portion(false, "b", 20));
    RequestsScheduler::ExecuteImmediateMain(
        std::make_shared<ScheduledCloudScriptRequest<PortionResult>>(PlayFabHandlers::Main::CollectBattle));
    Wait();
    // The first sending is lost, the second brings a, the third brings b. The first two ask for
    // the same portion and share a callId; the third asks for the next one and must have another,
    // or it could pass for a repetition.
    ASSERT_EQ(line->calls.size(), 3u);
    EXPECT_EQ(line->calls[0].request["callId"], line->calls[1].request["callId"]);
    EXPECT_NE(line->calls[1].request["callId"].AsText(), line->calls[2].request["callId"].AsText());
}

TEST_F(Requests, WhatALaterAnswerDoesNotTellStays) {
    // Null and an empty list count as no news and leave the old value. A list with something in it
    // replaces the old flags, it is not joined to them as the granted rewards are.
    Json block = Json::Parse(R"({"currencies":[{"id":"vcs"}],"FERROW_ACTIONS":[{}],"featureFlags":["old"]})");
    ExtraResult::CombineTo(block, Json::Parse(R"({"currencies":null,"FERROW_ACTIONS":[],"featureFlags":["new"]})"));
    EXPECT_EQ(block.Write(), R"({"currencies":[{"id":"vcs"}],"FERROW_ACTIONS":[{}],"featureFlags":["new"]})");
}

struct ListResult : CloudScriptResult {
    std::vector<int32_t> places;
    // The list comes as one text with bars between the numbers: "1|2" gives 1 and 2.
    void Visit(Fields& v) { v("places", places, Piped{}); }
};
// One unreadable entry spoils the whole result: "1|x" must not arrive as a list with only the 1 in
// it.
TEST_F(Requests, AnAnswerWithADamagedListIsAFailedCall) {
    LogCapture log;
    for (const char* places : {"1|2", "1|x"}) {
        line->Reply("BuySlot", Json::Object({{"result", "OK"}, {"resultObj", Json::Object({{"places", places}})}}));
        // A start value that neither case expects, so a callback that never came would show.
        size_t count = 99;
        RequestPtr request = RequestBuilderHelper::BuildStandardRequest<ListResult>(
            PlayFabHandlers::Main::BuySlot, Json::Object(), [&](IRequest& i_Request) {
                auto result = ResponseUtils::GetResult<ListResult>(i_Request);
                count = result ? result->places.size() : 0;
            });
        request->Execute();
        Wait();
        // The std::string makes this compare the texts, not the two pointers.
        EXPECT_EQ(count, places == std::string("1|2") ? 2u : 0u);
        EXPECT_FALSE(request->bIsRunning());
    }
}

TEST_F(Requests, OnePriceAndItsWorth) {
    GamePlayFab::Get<PTD_Configs>()->Parse(R"([{"vcpToVcs": 100}])");
    // 150 silver at 100 for one is 1.5, rounded up to 2, so a part counts as a whole. Below zero
    // the price is 0.
    EXPECT_EQ(CurrencyUtility::ConvertSoftToPremium(150), 2);
    EXPECT_EQ(CurrencyUtility::ConvertSoftToPremium(-5), 0);
    EXPECT_EQ(CurrencyUtility::ConvertPremiumToSoft(3), 300);
    ZoPlayFabEconomy::SetLocalCurrencyMain("CP", 30);
    // No silver price, so the 100 are due in the premium currency; with 30 in hand, 70 are
    // missing. When both prices are given, as in the last check, silver is chosen.
    const Price price = PriceUtility::OnePrice(0, 100);
    int32_t missing = 0;
    EXPECT_FALSE(PriceUtility::CanPay(price, &missing));
    EXPECT_EQ(missing, 70);
    EXPECT_EQ(PriceUtility::OnePrice(10, 100).currency, Currency::Silver);
}

TEST_F(Requests, TheSchedulerRunsOneAfterTheOther) {
    // Each action adds its letter to told when it runs. The return value is the handle by which a
    // waiting request can be cancelled, as is done with x.
    auto push = [this](const char* i_Name, int32_t i_Priority, DateTime i_Due) {
        auto request = std::make_shared<ScheduledCustomActionRequest>([this, i_Name] { told += i_Name; });
        request->priority = i_Priority;
        request->timestamp = i_Due;
        return RequestsScheduler::PushRequestMain(request);
    };
    DateTime now(s_Ticks, DateTime::Kind::Utc);
    // Holds the queue until all are in; otherwise the order of pushing could decide, not due time
    // and priority.
    RequestsScheduler::Pause pause = RequestsScheduler::PauseMain();
    push("d", 0, now + TimeSpan{3 * TimeSpan::c_PerSecond});
    push("b", 0, DateTime());
    push("c", 9, now);
    push("a", 5, DateTime());
    push("x", 7, DateTime()).Cancel();
    world.Run(5);
    EXPECT_EQ(told, "");
    // Giving up the handle ends the pause. Due time goes first: a and b are due before c, despite
    // its priority of 9; between those two, 5 goes before 0. The clock stands still in world.Run,
    // so d, due in three seconds, stays behind.
    pause = {};
    world.Run(2);
    EXPECT_EQ(told, "abc");

    // What is done at once makes the others wait, and a restart forgets it all.
    bool bGoOn = false;
    auto routine = [&]() -> Routine { co_await Until{[&bGoOn] { return bGoOn; }}; };
    RequestsScheduler::ExecuteImmediateMain(std::make_shared<ScheduledCustomRoutineRequest>(routine));
    // Five seconds pass and d is due, but the routine is not finished, so d waits for it.
    Wait(5);
    EXPECT_EQ(told, "abc");
    bGoOn = true;
    Wait(3);
    EXPECT_EQ(told, "abcd");
    pause = RequestsScheduler::PauseMain();
    push("e", 0, now);
    RequestsScheduler::RestartMain();
    // True although the old pause is still held: a restart forgets the pauses along with the
    // queue, and e never runs.
    EXPECT_TRUE(RequestsScheduler::bScheduledRequestsQueueRunningMain());
    Wait(3);
    EXPECT_EQ(told, "abcd");
}

TEST_F(Requests, NoNewsOpenOverAPopup) {
    const UIContent_Popup_Common::InitParameters question{"Title", "Message", {"Yes", {}}, {}, {}};
    // Each of the two popups holds back the queue on its own, so it runs again only after both are
    // closed.
    UIGameUtility::ShowPopup(question);
    UIGameUtility::ShowPopupCritical(question);
    EXPECT_FALSE(RequestsScheduler::bScheduledRequestsQueueRunningMain());
    Wait();
    EXPECT_TRUE(Press<UIContent_Popup_CommonCritical>("Positive"));
    EXPECT_FALSE(RequestsScheduler::bScheduledRequestsQueueRunningMain()) << "the other one is still there";
    EXPECT_TRUE(Press("Positive"));
    ExpectAllIsFree();
}

} // namespace
} // namespace game
