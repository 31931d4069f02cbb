/*
 * Runs the outbox against a web server on this machine and checks what arrives, in which order and
 * how often. The fixture writes settings whose three services all point to that server, then
 * builds a world with an outbox in it. The receiver's status function picks each answer, while
 * RunUntil works the server and the world in turn until a condition holds. Start plays a killed
 * and restarted game: the world is new, but the folder with the messages stays.
 */
#include "game/publisher/outbox.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/text/text.h"
#include "engine/web/web_server.h"
#include "game/publisher/acquisition.h"
#include "game/publisher/public_events.h"
#include "game/publisher/publisher.h"
#include "game/publisher/tamblor.h"

#include <gtest/gtest.h>

#include <set>

using namespace game;

namespace {
class Receiver { // remembers what it has taken; answers as it is told
public:
    std::vector<std::string> taken, told;
    // An id that is already here is not added to taken again, though the request still counts in
    // questions and told.
    std::set<std::string> ids;
    // Called once for each request, after questions has gone up, so a test may write questions ==
    // 1 to mean the first request.
    std::function<int()> status = [] { return 200; };
    int questions = 0;
    // Replies that were not given. The sender's request stays open as long as nobody calls them.
    std::vector<WebServer::Reply> late;
    Json last;

    // Port 0 lets the system choose a free one, which port() then tells. The server is the last
    // member, so it is destroyed before the lists that its handler writes to.
    WebServer server{0, [this](const WebServer::Question& i_Question, WebServer::Reply i_Reply) {
                         ++questions;
                         told.push_back(i_Question.body);
                         const int answer = status();
                         const Json message = Json::Parse(i_Question.body);
                         const Json& params = message["params"];
                         // 299: it was taken, but the answer is lost. 298: it comes late.
                         if (answer < 300 && ids.insert(message["id"].AsText()).second) {
                             // Shared events name their table under params, those of Tamblor in
                             // the second row of their event. Whichever is missing adds nothing,
                             // so the sum is the one table name.
                             taken.push_back(params["table"].AsText() + params["event"][1]["tbl"].AsText());
                             last = message;
                         }
                         if (answer == 298)
                             late.push_back(std::move(i_Reply));
                         else
                             i_Reply({answer == 299 ? 503 : answer, "{}"});
                     }};
};

class OutboxTest : public testing::Test {
protected:
    // The folder must be set before the preferences are read again, or they would come from
    // elsewhere. The receiver is a member and already listens here, so its port can go into the
    // settings.
    OutboxTest() {
        Files::SetPersistentData(folder);
        Preferences::Reload();
        Files::Write(
            folder + "/publisher.xml",
            Format("<PublisherSettings><environments><environment id=\"tracking\" appName=\"air\" "
                   "url=\"http://127.0.0.1:{0}/\" auth=\"word\"/><environment id=\"analytics\" appName=\"air\" "
                   "url=\"http://127.0.0.1:{0}/\" auth=\"word\"/><environment id=\"attribution\" appName=\"air\" "
                   "url=\"http://127.0.0.1:{0}/\" auth=\"word\"/></environments></PublisherSettings>",
                   receiver.port()));
        Publisher::UseSettings(folder + "/publisher.xml");
        Start();
    }
    // The world goes before the folder is deleted, so that no outbox is left at work on files that
    // vanish.
    ~OutboxTest() override {
        Outbox::ForgetAll();
        world.reset();
        Files::DeleteTree(folder);
        Files::SetPersistentData("");
        Preferences::Reload();
    }
    void Start() { // a new process
        world.reset();
        world.emplace();
        auto* outbox = engine::SceneObject::Make("Outbox")->AddComponent<Outbox>();
        // Without pauses a repeat comes at once, and the limited rounds of RunUntil are enough.
        outbox->secondsAfterMessage = outbox->secondsAfterFailure = 0;
    }
    // It gives up after 2000 rounds without a failure, so each test must check afterwards what it
    // waited for.
    template <class F>
    void RunUntil(F i_Done) {
        for (int i = 0; i < 2000 && !i_Done(); ++i) {
            receiver.server.Work(1);
            world->Run(1);
        }
    }
    std::string folder = testing::TempDir() + "/outbox";
    struct : Receiver {
        int port() const { return server.port(); }
    } receiver;
    std::optional<TestWorld> world;
};
} // namespace

// The first event comes before any answer, the second after a no, and neither is kept. A no is an
// answer too, so MustAsk turns false.
TEST_F(OutboxTest, NothingIsKeptBeforeThePlayerSaysYes) {
    EXPECT_TRUE(Publisher::MustAsk());
    Tamblor::SendQualitySettingsEvent(true, 2);
    Publisher::SetConsent(false);
    Tamblor::SendQualitySettingsEvent(true, 2);
    EXPECT_EQ(Outbox::pendingCount(), 0);
    EXPECT_FALSE(Publisher::MustAsk());
}

TEST_F(OutboxTest, AYesHoldsForTheHostsThatHeWasTold) {
    Publisher::SetConsent(true);
    EXPECT_TRUE(Publisher::Get("tracking"));
    Files::Write(folder + "/other.xml",
                 "<PublisherSettings><environments><environment id=\"tracking\" appName=\"air\" "
                 "url=\"https://other.example/events\" auth=\"word\"/></environments></PublisherSettings>");
    Publisher::UseSettings(folder + "/other.xml");
    EXPECT_EQ(Publisher::Hosts(), "other.example");
    EXPECT_TRUE(Publisher::MustAsk());
    EXPECT_FALSE(Publisher::Get("tracking"));
}

TEST_F(OutboxTest, EachEventArrivesOnceAndInOrderWhateverBreaks) {
    Publisher::SetConsent(true);
    Tamblor::SetPlayer(0, "");
    Tamblor::SendLoadingInitStepEvent(-1, 0.0625);
    Tamblor::SendQualitySettingsEvent(true, 2);
    Start(); // killed before the login
    EXPECT_EQ(Outbox::pendingCount(), 2);
    Tamblor::SendLanguageChangedEvent("German", "English");

    int n = 0;
    // The first event meets 500, then 299: taken, but the sender sees 503. After the restart it
    // comes again with the same id and gets 200. The second event meets 429, 299 and 503, and then
    // 200 as does the third, so each is taken once.
    const int answers[] = {500, 299, 200, 429, 299, 503};
    receiver.status = [&] { return n < 6 ? answers[n++] : 200; };
    Tamblor::SetPlayer(77, "ABC");
    RunUntil([&] { return receiver.questions == 2; }); // the second attempt was taken, and nobody heard of it
    Start();
    Tamblor::SetPlayer(77, "ABC");
    RunUntil([&] { return Outbox::pendingCount() == 0; });
    EXPECT_EQ(receiver.taken, (std::vector<std::string>{"loading_init_step_event", "quality_settings_event",
                                                        "language_changed_event"}));
    const Json& event = receiver.last["params"]["event"];
    // This event was made before the login, yet it carries the player who came after.
    EXPECT_EQ(event[0]["col"][0]["v"].AsInt(), 77);
    EXPECT_EQ(event[0]["col"][1]["v"].AsText(), "ABC");
    EXPECT_EQ(event[1]["col"][0]["v"].AsInt(), 77);
}

TEST_F(OutboxTest, ALateAnswerHoldsBackItsOwnServiceAlone) {
    Publisher::SetConsent(true);
    Tamblor::SetPlayer(77, "ABC");
    // Only the first request is left without an answer. The language event must queue behind it,
    // while the tracking status goes to another service and passes, which leaves two pending.
    receiver.status = [&] { return receiver.questions == 1 ? 298 : 200; };
    Tamblor::SendQualitySettingsEvent(true, 2);
    RunUntil([&] { return receiver.late.size() == 1; });
    Tamblor::SendLanguageChangedEvent("German", "English");
    PublicEvents::SendTrackingStatus();
    RunUntil([&] { return Outbox::pendingCount() == 2; });
    const std::vector<std::string> before{"quality_settings_event", "tracking_status_event"};
    EXPECT_EQ(receiver.taken, before);
    EXPECT_EQ(receiver.last["params"]["columns"]["player_id"].AsInt(), 77);
    Start(); // killed while it waits for the answer
    Tamblor::SetPlayer(77, "ABC");
    // The first event is sent once more after the restart, but its id is known, so taken grows
    // only by the language event.
    RunUntil([&] { return Outbox::pendingCount() == 0; });
    EXPECT_EQ(receiver.taken.size(), 3u);
    EXPECT_EQ(receiver.taken.back(), "language_changed_event");
    for (const auto& reply : receiver.late) reply({200, "{}"}); // to nobody
}

TEST_F(OutboxTest, WhatIsRefusedForGoodHoldsBackNothing) {
    Publisher::SetConsent(true);
    Tamblor::SetPlayer(77, "ABC");
    Tamblor::SendQualitySettingsEvent(true, 2);
    Tamblor::SendLanguageChangedEvent("German", "English");
    // A 400 is final: the first event is dropped without a repeat and the second one passes.
    receiver.status = [&] { return receiver.questions == 1 ? 400 : 200; };
    RunUntil([&] { return Outbox::pendingCount() == 0; });
    EXPECT_EQ(receiver.taken, std::vector<std::string>{"language_changed_event"});
}

TEST_F(OutboxTest, WhatHappensBetweenTwoPlayersIsOfTheNext) {
    Publisher::SetConsent(true);
    Tamblor::SetPlayer(77, "ABC");
    Tamblor::SetPlayer(0, ""); // he leaves
    Tamblor::SendQualitySettingsEvent(true, 2);
    UserAcquisition::ReportLogin();
    // A fixed number of rounds, since there is no event to wait for: the test shows that nothing
    // is sent.
    for (int i = 0; i < 20; ++i) {
        receiver.server.Work(1);
        world->Run(1);
    }
    EXPECT_EQ(receiver.questions, 0);
    Tamblor::SetPlayer(7800078, "DEF");
    RunUntil([&] { return Outbox::pendingCount() == 0; });
    ASSERT_EQ(receiver.told.size(), 2u);
    // The id is sought in the raw text, where so long a number hardly turns up by chance.
    for (const std::string& message : receiver.told) EXPECT_NE(message.find("7800078"), std::string::npos) << message;
}
