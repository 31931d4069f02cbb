/*
 * Runs the backend classes against a fake transport and a clock that the tests move by hand, so
 * neither a network nor real waiting is needed. The fixture puts both in place and starts the
 * managers. Ask queues a script call and gathers its outcome in told, and world.Run gives the
 * queue time to work. The clock is shared and only moves forward; several tests push it on at
 * their end, so that their calls are long past when the next one begins. The last tests do without
 * the fixture and check texts, the reading of values and the order of a store.
 */
#include "framework/backend/balances.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/document_values.h"
#include "framework/backend/function_queue.h"
#include "framework/backend/server_time.h"
#include "framework/runtime/localization.h"

#include <gtest/gtest.h>

namespace framework {
namespace {

// Not set back between tests, so a test may rely on differences but not on the time itself.
int64_t s_Ticks = DateTime(2026, 1, 1, 10).ticks();

// Records each call and either answers it at once through reply or leaves it open, for the test to
// answer later through calls.
struct FakeBackend : BackendTransport {
    struct Sent {
        std::string call;
        Json request;
        Answer answer;
    };
    std::vector<Sent> calls;
    std::function<Json(const Sent&)> reply; // none: the test answers by hand
    void Send(const std::string& i_Call, const std::string&, const Json& i_Request, Answer i_Answer) override {
        calls.push_back({i_Call, i_Request, i_Answer});
        // The answer is called through the parameter and not through the record, since a call sent
        // from within it may make the list grow and move.
        if (reply) i_Answer(reply(calls.back()), nullptr);
    }
};

class Backend : public testing::Test {
protected:
    Backend() {
        // The clock and the transport come before the managers, so that nothing these do at their
        // start meets the real ones.
        Clock::utcTicksOverride = [] { return s_Ticks; };
        PlayFabClient::SetTransport(backend);
        ZoPlayFabData::InitializeMain();
        ZoPlayFabEconomy::InitializeMain();
        ZoPlayFabTime::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        manager = ZoGamePlayFabManager::instance();
    }
    // i_Context is the label by which CancelCloudScriptRequest finds the call again. An error
    // without an object is told as "-".
    void Ask(const char* i_Function, const char* i_Context = "", Json i_Parameters = {}) {
        ZoGamePlayFabManager::ExecuteCloudScriptMain(
            i_Function, i_Parameters, false, [this](const Json& r) { told += "ok:" + r.Write() + " "; },
            [this](PlayFabErrorPtr e) { told += "failed:" + (e ? e->ErrorMessage : "-") + " "; }, i_Context);
    }
    // Declared first, so it is there before the constructor's body starts the managers and is
    // destroyed after the other members.
    TestWorld world;
    std::shared_ptr<FakeBackend> backend = std::make_shared<FakeBackend>();
    ZoGamePlayFabManager* manager;
    std::string told;
};

Json Good(const FakeBackend::Sent&) {
    return Json::Object({{"FunctionResult", 1}});
}

TEST_F(Backend, ARestartNeedNotWaitForTheCallsBeforeIt) {
    backend->reply = Good;
    manager->titleData()
        ->GetEntry(ZoName("CloudScriptConfig"))
        ->Parse(R"({"common":{"max_time":"10","max_requests":"30"}})");
    for (int i = 0; i < 5; ++i) Ask("F");
    world.Run(40);
    // The clock stands still throughout: five calls are out, and Login makes it six without a
    // second having passed.
    ZoGamePlayFabManager::RestartMain();
    Ask("Login");
    world.Run(3);
    EXPECT_EQ(backend->calls.size(), 6u);
}
TEST_F(Backend, SendsNoMoreThanFiveWithinTenSeconds) {
    backend->reply = Good;
    for (int i = 0; i < 6; ++i) Ask("F");
    world.Run(40);
    EXPECT_EQ(backend->calls.size(), 5u);
    // One tick more than ten seconds, so that the first five are outside the window and the sixth,
    // which had waited, may go.
    s_Ticks += 10 * TimeSpan::c_PerSecond + 1;
    world.Run(3);
    EXPECT_EQ(backend->calls.size(), 6u);
    s_Ticks += 100 * TimeSpan::c_PerSecond;
}

TEST_F(Backend, EveryScriptErrorIsAFailureAndSlowsItsGroupDown) {
    auto* config = manager->titleData()->GetEntry<ZoGameTDCloudScriptConfig>("CloudScriptConfig");
    // Buy belongs to the group "shop" with a backoff of its own, while Look is in no group. The
    // numbers are written as texts, and the config has to read them so.
    config->Parse(R"({"common":{"max_time":"10","backoff":["1","3"]},"groups":[{"group_name":"shop","backoff":["2"]}],
                      "method_details":[{"method_name":"Buy","group":"shop"}]})");
    EXPECT_EQ(config->maxRequests, 5); // missing must not stop everything
    backend->reply = [](const auto& c) {
        bool bBuy = c.request["FunctionName"].AsText() == "Buy";
        return Json::Parse(bBuy ? R"({"Error":{"Error":"SomethingNew","Message":"m"}})" : R"({"FunctionResult":2})");
    };
    Ask("Buy");
    Ask("Look");
    Ask("Buy");
    world.Run(20);
    // The first Buy has failed and Look has come through after it, while the second Buy still
    // waits for its group.
    EXPECT_EQ(told, "failed:SomethingNew ok:2 ");
    world.Run(90);
    // The clock was not moved before this, so the backoff runs on the world's time, unlike the
    // ten-second limit.
    EXPECT_EQ(backend->calls.size(), 3u);
    s_Ticks += 100 * TimeSpan::c_PerSecond;
}

TEST_F(Backend, ACallbackThatThrowsHarmsNobodyElse) {
    LogCapture log;
    backend->reply = Good;
    struct Listener : Tracked {
        void OnAny(const ZoGamePlayFabManager::Request&) { throw ArgumentError("a listener"); }
    } listener;
    manager->onCloudScriptExecutionSucceededEvent().Subscribe(&listener, &Listener::OnAny);
    manager->SetSharedRealtimeParameter(
        "bad", []() -> Json { throw ArgumentError("a parameter"); }, true);
    // Called directly and not through Ask, as the caller's own callback has to throw here.
    manager->ExecuteCloudScript(
        "First", {}, false, [](const Json&) { throw ArgumentError("the caller"); }, {}, "");
    Ask("Second");
    world.Run(5);
    EXPECT_EQ(told, "ok:1 ");
    // "First" logs three errors: the parameter, the caller and the listener. "Second" logs two,
    // the parameter and the listener, as its caller does not throw.
    EXPECT_EQ(log.Count(LogType::Error), 5);
    s_Ticks += 100 * TimeSpan::c_PerSecond;
}

TEST_F(Backend, WhatRidesAlongReplacesWhatTheCallerSaid) {
    backend->reply = Good;
    manager->SetSharedParameter("appVersion", "1", true);
    manager->SetSharedParameter("appVersion", "2", false);
    manager->SetSharedRealtimeParameter(
        "now", [] { return Json(7); }, true);
    manager->SetSharedPersistentParameter("now", 8, true);
    Ask("F", "", Json::Object({{"appVersion", "x"}, {"own", 3}}));
    world.Run(2);
    // The caller's "x" gives way to "1", since the later "2" was set with false and did not
    // replace it. "own" stays, and for "now" the persistent 8 wins over the 7 of the function.
    EXPECT_EQ(backend->calls[0].request["FunctionParameter"].Write(), R"({"appVersion":"1","own":3,"now":8})");
    s_Ticks += 100 * TimeSpan::c_PerSecond;
}

TEST_F(Backend, CancelledCallsAreNeverHeard) {
    Ask("A", "hangar");
    Ask("B", "hangar");
    Ask("C");
    world.Run(2);
    // Without an answer to A the next call is not sent, so B and C are still waiting.
    EXPECT_EQ(backend->calls.size(), 1u);
    // The count takes in both A, which is already sent, and B, which is not.
    EXPECT_EQ(manager->CancelCloudScriptRequest("hangar"), 2);
    // This late answer to A must leave no trace in told. C is then the second call sent, so B
    // never went out.
    backend->calls[0].answer(Good({}), nullptr);
    backend->reply = Good;
    world.Run(5);
    EXPECT_EQ(told, "ok:1 ");
    EXPECT_EQ(backend->calls[1].request["FunctionName"].AsText(), "C");

    backend->reply = nullptr;
    Ask("D");
    world.Run(2);
    manager->Restart();
    // The same for a restart: D was sent, but its answer comes too late to be told.
    backend->calls.back().answer(Good({}), nullptr);
    EXPECT_EQ(told, "ok:1 ");
    s_Ticks += 100 * TimeSpan::c_PerSecond;
}

TEST_F(Backend, ARestartForgetsThePlayer) {
    ZoPlayFabEconomy::SetLocalCurrencyMain("CP", 50);
    manager->statistics()->ParseStatisticData(Json::Parse(R"([{"StatisticName":"Exp","Value":9}])"));
    ZoPlayFabData::ParsePlayerDataMain(Json::Parse(R"({"Hangar":{"Value":"[]"}})"), nullptr);
    // One reply serves both login and link. AccountInfo has to be an object, even an empty one, or
    // Link would have nothing to write the custom id into.
    backend->reply = [](const auto&) {
        return Json::Parse(R"({"PlayFabId":"P1","SessionTicket":"T","InfoResultPayload":{"AccountInfo":{}}})");
    };
    ZoPlayFabManager::LoginWithDeviceIdMain("id", false, nullptr, nullptr);
    ZoPlayFabManager::LinkCustomIdMain("c", false, nullptr, nullptr);
    EXPECT_EQ(ZoPlayFabManager::currentUserAccountInfoMain()["CustomIdInfo"]["CustomId"].AsText(), "c");
    EXPECT_TRUE(ZoPlayFabManager::isClientLoggedInMain());
    manager->Restart();
    EXPECT_FALSE(ZoPlayFabManager::isClientLoggedInMain());
    EXPECT_EQ(ZoPlayFabEconomy::GetCurrencyMain("CP"), 0);
    EXPECT_EQ(manager->statistics()->Exp(), 0);
    EXPECT_TRUE(ZoPlayFabData::GetCachedPlayerDataMain({}).empty());
}

TEST_F(Backend, TimeRunsOnFromTheMiddleOfTheRoundTrip) {
    // Sent at second 0 and answered at second 2, the server's 12:00:00 is taken to belong to
    // second 1. At second 5 four seconds have gone by since, hence 12:00:04.
    ZoPlayFabTime::SyncTimeMain(nullptr, nullptr);
    s_Ticks += 2 * TimeSpan::c_PerSecond;
    backend->calls[0].answer(Json::Object({{"Time", "2030-01-01T12:00:00.000Z"}}), nullptr);
    s_Ticks += 3 * TimeSpan::c_PerSecond;
    EXPECT_EQ(ZoPlayFabTime::GetUTCNowMain(), DateTime(2030, 1, 1, 12, 0, 4));
}

// An entry that fails on whatever it is given.
struct Broken : ZoGamePlayFabTitleDataEntry {
    void Clear() override {}
    void ParseValue(const Json&) override { throw FormatError("no"); }
};
TEST_F(Backend, OneUnreadableDocumentCostsOnlyItself) {
    manager->titleData()->AddEntry<Broken>("First");
    auto* config = manager->titleData()->GetEntry<ZoGameTDCloudScriptConfig>("CloudScriptConfig");
    // A name can be taken only once; the second entry is refused with null.
    EXPECT_EQ(manager->titleData()->AddEntry<Broken>("First"), nullptr);
    LogCapture log;
    // Loading counts as good although "First" throws and no entry was added here for "Other"; the
    // config beside them still gets its 3.
    EXPECT_TRUE(manager->titleData()->LoadDataFrom(
        R"({"First":"{}","CloudScriptConfig":"{\"common\":{\"max_requests\":\"3\"}}","Other":"1"})"));
    EXPECT_EQ(config->maxRequests, 3);
    EXPECT_TRUE(log.Contains("'First' could not be read"));
}

// What a host calls things has to stand on the pages, and a language that he does not speak shows his English.
TEST(TitleData, TextsOfAHostStandAboveTheGamesOwn) {
    TestWorld world;
    LogCapture log;
    QLocalization::InitializeMain();
    ZoGamePlayFabTitleData data;
    // The id is written with capitals but found in small letters below, so case does not matter.
    // "#note" stands among the languages without being one.
    data.ParseLocalizations(std::string(R"([{"id": "Market_Title", "en": "Bazaar", "fr": "Le bazar"},
                                            {"id": "own_event_title", "en": "Our week", "#note": "new"}])"));
    EXPECT_EQ(QLocalization::Get("market_title"), "Bazaar");
    ApplicationLanguage::SetGameLanguage(SystemLanguage::German);
    // Starting again loads the texts of the new language, and those of the host have to outlast
    // it.
    QLocalization::InitializeMain();
    EXPECT_EQ(QLocalization::Get("own_event_title"), "Our week");
    EXPECT_NE(QLocalization::Get("market_title"), "Bazaar") << "the game has a German word for it";
    ApplicationLanguage::SetGameLanguage(SystemLanguage::English);
    QLocalization::ForgetThoseOfHostMain();
    // With the host's texts gone nobody knows this id, and an unknown id is shown as itself.
    EXPECT_EQ(QLocalization::Get("own_event_title"), "own_event_title");
}

TEST(PlayFabUtils, GetReadsKindsAndReadReadsTexts) {
    using namespace ZoPlayFabUtils;
    Json j = Json::Parse(
        R"({"text":"5","half":2.5,"big":2147483648,"yes":true,"TRUE":" True ","date":"31/12/2024 9:05","list":"|1||2|"})");
    // Get goes by the kind of the value, so the text "5" is no number and gives 0, while Read
    // takes the number out of the text.
    EXPECT_EQ(GetInt(j, "text"), 0);
    EXPECT_EQ(ReadInt(j, "text"), 5);
    EXPECT_EQ(GetInt(j, "half"), 2);
    // 2147483648 is one more than an int32_t can hold; it has to throw and not wrap round to a
    // negative number.
    EXPECT_THROW(GetInt(j, "big"), OverflowError);
    EXPECT_EQ(GetLong(j, "big"), 2147483648);
    // Get cuts 2.5 down to 2, but Read does not accept "2.5" as the text of a whole number.
    EXPECT_THROW(ReadInt(j, "half"), CastError);
    EXPECT_TRUE(ReadBool(j, "TRUE"));
    EXPECT_FALSE(GetBool(j, "TRUE"));
    EXPECT_EQ(ReadDateExact(j, "date", "dd/MM/yyyy H:mm", false), DateTime(2024, 12, 31, 9, 5));
    // The empty pieces at both ends and between the double bars are skipped, not read as zeros.
    EXPECT_EQ(ReadList<int32_t>(j, "list"), (std::vector<int32_t>{1, 2}));
    EXPECT_EQ(ConvertObject("{\"a\":1}")["a"].AsInt(), 1);
}

TEST(PlayFabStore, PositionsFirstThenTheRest) {
    ZoPlayFabStore store;
    for (const char* item : {R"({"ItemId":"a","DisplayPosition":3})", R"({"ItemId":"b","DisplayPosition":2})",
                             R"({"ItemId":"c","DisplayPosition":1})", R"({"ItemId":"d"})"})
        store.items.push_back(ZoPlayFabStoreItem::Build(Json::Parse(item)));
    store.ForceReOrder();
    std::string order;
    for (const auto& item : store.items) order += item.itemId;
    // Positions 1, 2 and 3 belong to c, b and a; d has none and comes last, not first as a
    // position of 0 would put it.
    EXPECT_EQ(order, "cbad");
}

} // namespace
} // namespace framework
