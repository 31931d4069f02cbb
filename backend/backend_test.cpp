// The shipped backend through the game's own client classes.
#include "backend/content/tables.h"
#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/objects/scenes.h"
#include "engine/services/device.h"
#include "engine/web/web.h"
#include "framework/backend/balances.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/faulty_transport.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/static_configuration.h"
#include "game/app/match_modules.h"
#include "game/economy/hangar/equipment_utility.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/session/game_fsm_client.h"
#include "game/match/session/game_fsm_master.h"
#include "game/match/session/offline_preparation.h"
#include "game/meta/events/milestone_events.h"
#include "game/player/application_context.h"
#include "game/player/notifications.h"
#include "game/requests/request_builder.h"
#include "game/results/profile/player_results.h"
#include "game/startup/services.h"
#include "game/titledata/client_patches.h"
#include "game/titledata/client_settings.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/match/auto_aim.h"
#include "game/titledata/match/maps.h"
#include "game/titledata/server_settings.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/match/matches.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>

#include <sys/wait.h>
#include <unistd.h>

namespace backend {
namespace {

using namespace framework;
using namespace game;

// Runs the embedded backend under the game's client classes, with a database file in a folder of
// its own. Start makes the backend and sets it as the transport of PlayFabClient; Login, Ask,
// LoadTitleData and LoadPlayer then go the way of the game and leave their results in its caches.
// Some tests put another transport or a second backend in between, or open the file directly, to
// compare what the client believes with what was stored. The caches show a change in the backend
// once LoadPlayer has fetched it.
class Embedded : public testing::Test {
protected:
    Embedded() {
        folder = (std::filesystem::temp_directory_path() / ("backend_test_" + std::to_string(getpid()))).string();
        // Process ids come round again, and a run that was killed may have left its folder.
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        Files::SetPersistentData(folder);
        Start();
    }
    ~Embedded() override {
        Files::SetPersistentData("");
        std::filesystem::remove_all(folder);
    }
    void Start() {
        server = std::make_shared<EmbeddedBackend>(File(), "content/documents");
        server->ServeContent();
        PlayFabClient::SetTransport(server);
        ZoPlayFabData::InitializeMain();
        ZoPlayFabEconomy::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        ApplicationContext::InitializeMain();
    }
    std::string File() const { return folder + "/player.db"; }
    // Gives the player's id, or "error" and the code, so that one comparison tells both. It runs
    // no frames, and so relies on the answer coming within the call.
    std::string Login(const std::string& i_Device, bool i_bCreate = true) {
        std::string id;
        ZoPlayFabManager::LoginWithDeviceIdMain(
            i_Device, i_bCreate, [&](const Json& r) { id = r["PlayFabId"].AsText(); },
            [&](PlayFabErrorPtr e) { id = "error " + std::to_string(int(e->Error)); });
        return id;
    }
    // The answer may take some frames; after ten without one the test fails. A refusal counts as
    // an answer, with its message in the response, but one that can't be parsed doesn't. The
    // function's own result code isn't judged here, as some tests want a refusal.
    CloudScriptGenericResponse Ask(const char* i_Function, Json i_Parameters = Json::Object()) {
        CloudScriptGenericResponse response;
        bool bAnswered = false;
        ZoGamePlayFabManager::ExecuteCloudScriptMain(
            i_Function, i_Parameters, false,
            [&](const Json& r) { bAnswered = CloudScriptGenericResponse::TryParse(r, response); },
            [&](PlayFabErrorPtr e) {
                response.error = e ? e->ErrorMessage : "-";
                bAnswered = true;
            },
            "test");
        for (int i = 0; i < 10 && !bAnswered; ++i) world.Run(1);
        EXPECT_TRUE(bAnswered) << i_Function;
        return response;
    }
    // Asks for everything anew and puts it over the cached data. The tests call it again to see
    // what the backend has really kept.
    void LoadPlayer() {
        auto result = CloudScriptResult::Build<InitPlayerResult>(Ask("InitPlayer").resObject);
        ASSERT_TRUE(result);
        ApplicationContext::userMain()->InitPlayerDataAndStatistics(result->playerData, result->playerStatistics);
    }
    void LoadTitleData() {
        bool bDone = false;
        // No callback is given for a failure, so that shows as bDone still being false after the
        // ten frames.
        ApplicationContext::datasetsMain()->InitData([&] { bDone = true; }, nullptr);
        for (int i = 0; i < 10 && !bDone; ++i) world.Run(1);
        ASSERT_TRUE(bDone);
        ApplicationContext::datasetsMain()->InitLocalData();
    }
    TestWorld world;
    std::string folder;
    std::shared_ptr<EmbeddedBackend> server;
};

TEST_F(Embedded, TheFirstMatchLeadsToResultsThatWaitToBePaid) {
    StartServices(Program::Client);
    Login("device-1");
    LoadTitleData();
    LoadPlayer();
    OfflineMatchPreparation::PrepareFirstMatch();
    Scenes::Load("Client_Game");
    world.Run(2);
    const Ref<GameFsmClient> client = FindComponent<GameFsmClient>();
    const Ref<GameFsmMaster> master = FindComponent<GameFsmMaster>();
    ASSERT_TRUE(client && master);
    auto waitFor = [&](auto i_IsDone) {
        // The greeting goes through the system, and the start waits by its clock; bots wait by that of the game, which a
        // busy machine slows down.
        const double since = Clock::suspendedAware();
        // Gives up when both limits are passed: a fast machine gets its full 60 seconds though
        // 1000 frames are soon over, and a slow one gets its 1000 frames though the time has run
        // out.
        for (int frame = 0; !i_IsDone() && (frame < 1000 || Clock::suspendedAware() - since < 60); ++frame) {
            if (client && client->gameMode())
                client->gameMode()->ConfirmLesson(); // the match stands still until it was read
            world.Run(1);
            usleep(1000);
        }
        return i_IsDone();
    };
    ASSERT_TRUE(waitFor([&] { return client->fsmState() == ClientGameState::Match; })) << NameOf(client->fsmState());
    const GameMode& mode = client->gameMode()->mode();
    EXPECT_EQ(mode.gameModeId(), "gm_dogfight");
    EXPECT_EQ(mode.playerInstanceCount(), 10);
    ASSERT_TRUE(waitFor([&] { return mode.IsGameRunning(); }));
    const PlayerInstance* bot = nullptr; // whichever flies first
    ASSERT_TRUE(waitFor([&] {
        for (int i = 0; !bot && i < mode.playerInstanceCount(); ++i) {
            const PlayerInstance* player = mode.GetPlayerInstanceByIndex(i);
            if (player->competitor().bIsAI && player->HasAircraft()) bot = player;
        }
        return bot != nullptr;
    }));
    EXPECT_TRUE(waitFor([&] {
        // The aircraft is fetched anew in each frame, as the bot may have none at the moment.
        const SceneObject* aircraft = bot->currentAircraftGo();
        return aircraft && aircraft->GetComponent<AircraftAI>()->aiMode() == AiMode::TeamAgent;
    })) << "it fights";
    // Ends the match at once instead of waiting for its time to run out. The team named here is
    // the one that the results must give as the winner.
    master->gameMode()->TriggerEndGame({"Fleet_1", GameMode::c_TimeExpired});
    ASSERT_TRUE(waitFor([&] {
        if (client && client->gameMode()) client->gameMode()->ConfirmEnd();
        // The client may go away together with its scene, before anybody has seen it in its last
        // state; that counts as having left.
        return !client || client->fsmState() == ClientGameState::LoadMenu;
    }));
    const auto* results = ZoGameModulesManager::GetModuleMain<GameResultsModule>();
    ASSERT_TRUE(results && results->results);
    EXPECT_EQ(results->results->winnerTeamName, "Fleet_1");
    ASSERT_EQ(GamePlayFab::Get<PUD_Matches>()->count(), 1);
    // The start time ties the two together: the results on the screen belong to the match that the
    // backend has noted.
    EXPECT_EQ(GamePlayFab::Get<PUD_Matches>()->GetByIndex(0)->matchStartTS, results->playFabStartTime);
}

TEST_F(Embedded, ANewPlayerGetsAHangarAndFindsItAgain) {
    // A login that may not create an account has to fail for an unknown device, and must leave
    // none behind for the next line to find.
    EXPECT_EQ(Login("device-1", false), "error 1001");
    std::string id = Login("device-1");
    EXPECT_EQ(id.size(), 16u);
    LoadTitleData();
    LoadPlayer();
    EXPECT_EQ(GamePlayFab::Get<PUD_Hangar>()->GetSlotById(1)->aircraft, "i16t24");
    PUD_AircraftEquip* equip = User::GetAircraftEquip("fumk2");
    ASSERT_TRUE(equip);
    EXPECT_EQ(equip->guns.at(0).ToString(), "g1 mg77x8 1");
    EXPECT_EQ(equip->engine.id, "fumk2_engine_1");
    EXPECT_EQ(ZoGamePlayFabManager::statisticsMain()->Exp(), 0);

    // A choice rides on a call; the same one again changes nothing, a wrong one leaves everything.
    Json swap = Json::Parse(
        R"({"entries":[{"id":7,"type":"HangarChanged","body":{"changes":[{"slotIndex":0,"aircraftId":"i16t24"},{"slotIndex":1,"aircraftId":"fumk2"}]}},
                                           {"id":8,"type":"HangarChanged","body":{"changes":[{"slotIndex":0,"aircraftId":"p51d"}]}}]})");
    // The second round sends the same ids again, as a game does that missed the answer. It must
    // get the same two answers, and not a refusal for the choice that is already in effect.
    for (int time = 0; time < 2; ++time) {
        auto response = Ask("Handlers.forceProcessNotifications", Json::Object({{"notifications", swap}}));
        ASSERT_EQ(response.notificationResults.size(), 2u);
        EXPECT_EQ(response.notificationResults[0].notificationStatus, BeNotificationStatus::Ack);
        EXPECT_EQ(response.notificationResults[1].notificationStatus, BeNotificationStatus::Rejected);
    }
    // Later choices join a change that is not confirmed yet, under its id.
    swap = Json::Parse(
        R"({"entries":[{"id":7,"type":"HangarChanged","body":{"changes":[{"slotIndex":1,"aircraftId":""}]}}]})");
    EXPECT_EQ(Ask("Handlers.forceProcessNotifications", Json::Object({{"notifications", swap}}))
                  .notificationResults.at(0)
                  .notificationStatus,
              BeNotificationStatus::Ack);
    // An Ack alone doesn't show that the new body of entry 7 was used. Slot 1 being empty does,
    // since the first body had put fumk2 there.
    LoadPlayer();
    EXPECT_EQ(GamePlayFab::Get<PUD_Hangar>()->GetSlotById(1)->aircraft, "");

    // Somebody else's process opens the same file while this one lives.
    auto second = std::make_shared<EmbeddedBackend>(File(), "content/documents");
    PlayFabClient::SetTransport(second);
    EXPECT_EQ(Login("device-1"), id);
    EXPECT_NE(Login("device-2"), id);
    // Device 2 has got an account of its own in between, and the first player must still be found
    // by his device.
    EXPECT_EQ(Login("device-1"), id);
    LoadPlayer();
    EXPECT_EQ(GamePlayFab::Get<PUD_Hangar>()->GetSlotById(0)->aircraft, "i16t24");
    std::string all;
    ASSERT_TRUE(Files::Read(File(), all));
    std::string wal;
    // SQLite may hold the latest writes in this file beside the main one, so both are searched. It
    // may also be missing, which is why the result of the read isn't checked.
    Files::Read(File() + "-wal", wal);
    EXPECT_EQ((all + wal).find("device-1"), std::string::npos); // the device id is the key to the account
}

// Takes 10 silver each time it runs and does nothing itself about repeated calls, so the balance
// tells how often it has really run.
static const Function s_Spend("Test.spend", [](Call& call) {
    call.player.ChangeBalance(Currency::Silver, -10);
    call.result.Set("paid", 10);
});

TEST_F(Embedded, ALostAnswerChargesOnce) {
    Login("device-1");
    Ask("InitPlayer");
    CloudScriptExecutionLayer::InitializeMain();
    GamePlayFab::Get<PTD_ClientSettings>()->Parse(R"({"playFab": {"autoRetryLimit": 3}})");
    auto line = std::make_shared<FaultyTransport>(server);
    PlayFabClient::SetTransport(line);
    // Two answers are lost, which stays within the three retries allowed above. The first request
    // is therefore sent three times and the second once, which makes the 4 that are counted at the
    // end.
    line->Break("Test.spend", FaultyTransport::Fault::AnswerLost, 2);
    int paid = 0;
    RequestPtr request = RequestBuilderHelper::BuildSilentRequest<CloudScriptResult>(
        "Test.spend", Json::Object(), [&](IRequest& r) { paid += r.GetResponse().cloudScriptResult["paid"].AsInt(); });
    // Each round must cost 10 once, however often it was sent. The callback adds up what it is
    // told, so an answer that is delivered twice would show as well.
    for (int asked = 1; asked <= 2; ++asked) { // asking again is meant, unlike repeating
        request->Execute();
        world.Run(20);
        EXPECT_EQ(paid, 10 * asked);
        EXPECT_EQ(ApplicationContext::userMain()->currencies().GetCurrencyById("vcs")->amount, 1000 - 10 * asked);
        // A connection of its own reads what was stored, as the client's amount alone could hide a
        // second charge.
        Database file(File());
        EXPECT_EQ(*file.Int("SELECT amount FROM balance WHERE code = 'CS'"), 1000 - 10 * asked);
    }
    EXPECT_EQ(line->CountOf("Test.spend"), 4);
}

TEST_F(Embedded, AChoiceOutlivesAKilledGame) {
    const std::string id = Login("device-1");
    auto user = ApplicationContext::userMain();
    // Stands for a new start of the game: the caches are filled from the backend. Notes that were
    // kept on the device have no effect until beNotifications().Load() is called, and the test
    // uses the time between to see both states.
    auto begin = [&] {
        user->Restart();
        user->InitProfileId(id);
        LoadTitleData();
        LoadPlayer();
        CloudScriptExecutionLayer::InitializeMain();
    };
    begin();
    BeNotificationUtility::HangarChanged(0, "i16t24");
    BeNotificationUtility::HangarChanged(1, "fumk2");
    BeNotificationUtility::HangarChanged(1, "p51d"); // not the player's
    EXPECT_EQ(user->beNotifications().count(), 1);   // one kind, one note

    begin(); // nothing was said at the end: it is all in the file
    // The backend hasn't heard of the change yet, so its own order is back until the notes are
    // loaded.
    EXPECT_EQ(GamePlayFab::Get<PUD_Hangar>()->GetSlotById(0)->aircraft, "fumk2");
    user->beNotifications().Load();
    EXPECT_EQ(GamePlayFab::Get<PUD_Hangar>()->GetSlotById(0)->aircraft, "i16t24");
    BeNotificationUtility::HangarChanged(1, "i16t24"); // joins no note that may be under way
    EXPECT_EQ(user->beNotifications().count(), 2);

    auto call = [&] {
        CloudScriptExecutionLayer::ExecuteCloudScriptSilentMain("Handlers.forceProcessNotifications", {}, {}, {});
        world.Run(300); // after a failure the queue holds back for a while
    };
    auto line = std::make_shared<FaultyTransport>(server);
    PlayFabClient::SetTransport(line);
    line->Break("Handlers.forceProcessNotifications", FaultyTransport::Fault::AnswerLost);
    call(); // the game asks again by itself
    // The first call was carried out and its answer lost; the second one brings the confirmation
    // that clears the notes and their files.
    EXPECT_EQ(line->CountOf("Handlers.forceProcessNotifications"), 2);
    EXPECT_EQ(user->beNotifications().count(), 0);
    EXPECT_EQ(Files::ListTree(BeNotifications::Folder()).size(), 0u);

    // Two calls carried one choice: the second answer confirms no choice that was made since the first.
    BeNotificationUtility::ProfileVisibilityChanged(true);
    const BeNotificationResult answer{user->beNotifications()[0].notificationId, BeNotificationStatus::Ack};
    user->beNotifications().Process(answer);
    // This note must not take over the id that was just confirmed, or the late answer in the next
    // line would remove a choice that the backend has never seen.
    BeNotificationUtility::ProfileVisibilityChanged(false);
    user->beNotifications().Process(answer);
    EXPECT_EQ(user->beNotifications().count(), 1);
    call();
    EXPECT_EQ(user->beNotifications().count(), 0);
    // The slots began as fumk2 and i16t24. The first note exchanged them, the one with p51d was
    // refused, and the second note put i16t24 back into slot 1, which brings the beginning back.
    begin();
    EXPECT_EQ(GamePlayFab::Get<PUD_Hangar>()->GetSlotById(0)->aircraft, "fumk2"); // the two have changed places again
    EXPECT_EQ(GamePlayFab::Get<PUD_Hangar>()->GetSlotById(1)->aircraft, "i16t24");
}

TEST_F(Embedded, RefusesWhatItMust) {
    Login("device-1");
    EXPECT_EQ(Ask("NoSuchFunction").result, CloudScriptGenericResponse::ExecutionResult::NotPossible);
    EXPECT_EQ(Ask("InitPlayer", Json::Object({{"tdVersion", 99}})).result,
              CloudScriptGenericResponse::ExecutionResult::TitleDataTooOld);
    // A match that has begun ends with the data of its beginning.
    const auto end = [this](const char* i_Match) {
        return Ask("EndBattleClient", Json::Object({{"tdVersion", 99}, {"matchId", i_Match}})).result;
    };
    Ask("StartBattle_Client", Json::Object({{"matchId", "begun"}}));
    EXPECT_EQ(end("begun"), CloudScriptGenericResponse::ExecutionResult::OK);
    EXPECT_EQ(end("never begun"), CloudScriptGenericResponse::ExecutionResult::TitleDataTooOld);
    int errors = 0;
    auto failed = [&](PlayFabErrorPtr) { ++errors; };
    // Four requests that must fail, each for another reason: giving oneself currency, writing the
    // hangar directly, a name with a space in it, and a call without a valid login. The last has
    // to stay last, because without tokens the others would fail for that reason and prove
    // nothing.
    PlayFabClient::Call("AddUserVirtualCurrency", Json::Object({{"VirtualCurrency", "CP"}, {"Amount", 1000}}), nullptr,
                        failed);
    PlayFabClient::Call("UpdateUserData", Json::Parse(R"({"Data":{"Hangar":"[]"}})"), nullptr, failed);
    PlayFabClient::Call("UpdateUserTitleDisplayName", Json::Object({{"DisplayName", "a b"}}), nullptr, failed);
    PlayFabClient::InvalidateTokens();
    PlayFabClient::Call("GetTime", Json::Object(), nullptr, failed);
    EXPECT_EQ(errors, 4);
}

TEST_F(Embedded, AFailedDownloadNeverLeadsBackToOldTitleData) {
    LoadTitleData(); // and keeps a copy
    const std::string updated = R"([{"TDVersion":99}])";
    // Version 99 exists in memory only, while the copy kept on the device has that of the
    // documents. A fall back to the copy would therefore show in the version at the end.
    GamePlayFab::Get<PTD_ServerConfigs>()->Parse(updated);
    // False is a download that fails, true one that arrives without any documents. The failure is
    // tried again afterwards, since the empty answer in between could have changed what is kept.
    for (const bool bAnswered : {false, true, false}) {
        Web::Route(RemoteStaticConf::TitleDataFileFullUrl(), [bAnswered](const std::string&, std::string& o_Text) {
            o_Text = "{}"; // without a document there is nothing to play with
            return bAnswered;
        });
        std::string told;
        ApplicationContext::datasetsMain()->InitData([&] { told = "loaded"; }, [&] { told = "failed"; });
        for (int i = 0; i < 10 && told.empty(); ++i) world.Run(1);
        EXPECT_EQ(told, "failed");
    }
    EXPECT_EQ(GamePlayFab::Get<PTD_ServerConfigs>()->Version, 99);
}

TEST_F(Embedded, ADamagedFileIsKeptAside) {
    Login("device-1");
    // The transport and the member share the backend, so both have to let go of it before it
    // closes the file that is overwritten next.
    PlayFabClient::SetTransport(nullptr);
    server.reset();
    // Long enough not to pass for a new, empty file, and without the header that SQLite looks for.
    ASSERT_TRUE(Files::Write(File(), std::string(8192, 'x')));
    EXPECT_THROW(EmbeddedBackend(File(), "content/documents"), DatabaseDamaged);
    std::string aside = Database::KeepAside(File());
    EXPECT_TRUE(Files::Exists(aside));
    // The damaged file has left its path, so a backend can begin anew there; an exception would
    // fail the test.
    EmbeddedBackend fresh(File(), "content/documents");
}

TEST_F(Embedded, APlayerIsFoundAgainWhenTheDevicesIdWasLost) {
    // Nobody has played here yet, so there is no player to give.
    EXPECT_FALSE(server->GiveOnlyPlayerTo("device-1"));
    const std::string id = Login("device-1");
    EXPECT_TRUE(server->GiveOnlyPlayerTo("device-2"));
    EXPECT_EQ(Login("device-2"), id);
    // This login creates the second account, after which there is no only player any more.
    EXPECT_NE(Login("device-3"), id);
    EXPECT_TRUE(server->GiveOnlyPlayerTo("device-4")); // two play here: who of them it is nobody knows
    EXPECT_NE(Login("device-4"), id);
}

TEST_F(Embedded, AKilledProcessLosesNothingThatItAnswered) {
    std::string id = Login("device-1");
    Ask("InitPlayer");
    int answers[2];
    ASSERT_EQ(pipe(answers), 0);
    pid_t child = fork();
    // The child opens the file itself, as an SQLite connection must not be carried over a fork. It
    // leaves by _exit or by being killed and never returns into the test, whose destructors would
    // delete the folder under the parent.
    if (child == 0) { // spends and tells, until it is killed
        Database own(File());
        for (int32_t spent = 1; spent < 1000; ++spent) { // as long as there is something to spend
            Database::Transaction transaction(own);
            Player(own, id).ChangeBalance(Currency::Silver, -1);
            transaction.Commit();
            // The number is written after the commit, so whatever the parent reads has been stored
            // before. The other way round, a number could be told for a payment that was lost.
            if (write(answers[1], &spent, sizeof spent) != sizeof spent) _exit(1);
        }
        for (;;) pause();
    }
    close(answers[1]); // only the child's end is left: should it die early, nobody waits for it
    int32_t told = 0, last = 0;
    while (last < 200 && read(answers[0], &last, sizeof last) == sizeof last) told = last;
    // Numbers may still lie in the pipe. They are read after the kill, and the reading comes to an
    // end because no process holds the writing end any longer.
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    while (read(answers[0], &last, sizeof last) == sizeof last) told = last;
    close(answers[0]);
    Database after(File());
    int32_t left = Player(after, id).Balance(Currency::Silver);
    EXPECT_GE(told, 200);
    // If 523 was the last number told, 477 must be left, or 476 when the child was killed between
    // its commit and the write. Any other amount means that a told payment was lost or that one
    // was made twice.
    EXPECT_TRUE(1000 - left == told || 1000 - left == told + 1)
        << left << " after " << told; // the last may have been on its way
}

TEST_F(Embedded, KnowsWhatIsOwnedAndWhatCouldBe) {
    Login("device-1");
    LoadTitleData();
    LoadPlayer();
    const Datasets& data = *ApplicationContext::datasetsMain();
    // A copy, so that taking the guns out further down doesn't touch the player's own record.
    AircraftDepot depot = *User::GetAircraftDepot("fumk2");
    auto gun = data.GetItem(ItemData::ItemType::GUN, depot.guns.at(0).id, 1);
    ASSERT_TRUE(gun);
    int level = 0;
    EXPECT_TRUE(EquipmentUtility::IsItemOwned(depot, *gun, depot.guns.at(0).socket, level));
    // Ownership goes by socket: the same gun at another place isn't owned.
    EXPECT_FALSE(EquipmentUtility::IsItemOwned(depot, *gun, "elsewhere", level));

    const EquipmentUtility::Purse rich{100000, 100000, 100000, 100000}, poor;
    EXPECT_EQ(EquipmentUtility::GetUpgradableGuns(data, depot, rich).size(), 1u);
    EXPECT_TRUE(EquipmentUtility::GetUpgradableGuns(data, depot, poor).empty());
    // Socket g1 takes two guns. The one that is there isn't offered, which leaves one; with the
    // guns cleared below, both are for sale.
    EXPECT_EQ(EquipmentUtility::GetPurchasableGuns(data, depot, rich).at("g1").size(), 1u);
    depot.guns.clear();
    EXPECT_EQ(EquipmentUtility::GetPurchasableGuns(data, depot, rich).at("g1").size(), 2u);

    // A patch holds until the title data is read again.
    auto& settings = *GamePlayFab::Get<PTD_ClientSettings>();
    const int32_t limit = settings.playFabSettings.autoRetryLimit;
    PTD_ClientPatches patches;
    patches.Parse(R"([{"id":"a"},{"id":"b","data":{"ClientSettings":{"playFab":{"autoRetryLimit":7}},
        "AdUnits":[{"id":"a_unit","adPlacementId":"here","iosAdUnit":"x"},{"id":"a_unit","adPlacementId":"there"}]}}])");
    // Patch "a" carries no data and "unknown" isn't in the list; neither may change a setting or
    // stop the game.
    patches.Apply({"a", "unknown"});
    EXPECT_EQ(settings.playFabSettings.autoRetryLimit, limit);
    patches.Apply({"b"});
    EXPECT_EQ(settings.playFabSettings.autoRetryLimit, 7);
    const auto unit = GamePlayFab::Get<PTD_AdUnits>()->GetEntryById("a_unit");
    ASSERT_TRUE(unit);
    // The second entry with the same id names no iosAdUnit, so it replaces the placement and keeps
    // the "x" of the first: "there" and "x" together.
    EXPECT_EQ(unit->adPlacementId + unit->iosAdUnit, "therex");
}

TEST_F(Embedded, AHostAddsAKindOfEvent) {
    Login("device-1");
    LoadTitleData();
    const Content content("content/documents");
    EXPECT_FALSE(MilestoneEventsUtility::GetMilestoneEvent("night_3"));
    // The ships' text is loaded under a new name. No code knows of "night", so finding night_3
    // afterwards shows that the name of the document is enough to add a kind.
    CurrentTitleData()->LoadDataFrom(
        Json::Object({{"MilestoneEvents_night", content.texts().at("MilestoneEvents_ships")}}));
    const auto* event = MilestoneEventsUtility::GetMilestoneEvent("night_3");
    ASSERT_TRUE(event);
    EXPECT_FALSE(event->segments.empty());
}

TEST_F(Embedded, EveryIdPointsSomewhere) {
    LoadTitleData();
    auto data = ApplicationContext::datasetsMain();
    ASSERT_EQ(data->GetAircrafts()->aircraftCount(), 24);
    for (const auto& aircraft : *data->GetAircrafts()) {
        SCOPED_TRACE(aircraft->id);
        EXPECT_FALSE(aircraft->tag.empty());
        EXPECT_TRUE(GamePlayFab::Get<EXT_Aircrafts>()->GetEntryById(aircraft->id));
        for (const auto& id : aircraft->supportedEngines) EXPECT_EQ(data->GetEngines()->GetMaxLevelValue(id), 5) << id;
        for (const auto& id : aircraft->supportedFuselages)
            EXPECT_EQ(data->GetFuselages()->GetMaxLevelValue(id), 5) << id;
        for (const auto& id : aircraft->supportedArmors) EXPECT_EQ(data->GetArmors()->GetMaxLevelValue(id), 5) << id;
        EXPECT_FALSE(data->GetSupportedGunsByAircraft(aircraft->id).empty());
        for (const auto& [socket, items] : data->GetSupportedGunsByAircraft(aircraft->id))
            EXPECT_GE(items.size(), 1u) << socket;
        for (const auto& [socket, items] : data->GetSupportedArmamentsByAircraft(aircraft->id))
            EXPECT_GE(items.size(), 1u) << socket;
    }
    // Each element that was written comes out of its entry, under the same keys with the same values.
    int checked = 0;
    // Goes through the written keys only, so defaults that the record adds don't matter. Numbers
    // pass through float and may differ by a millionth of their value, 0.00025 for 250, while a
    // written 0 must come back exactly.
    auto comesBack = [&](const char* i_Key, const auto& i_Record, const Json& i_Written) {
        Json back = ToJson(i_Record);
        for (const auto& [key, value] : i_Written.members()) {
            bool bSame = value.IsNumber()
                             ? std::abs(back[key].AsFloat() - value.AsFloat()) <= std::abs(value.AsFloat()) * 1e-6f
                             : back[key] == value;
            EXPECT_TRUE(bSame) << i_Key << " " << key << ": " << back[key].Write() << " for " << value.Write();
        }
        ++checked;
    };
    // A document lists the levels of one id in rising order without numbering them here, so the
    // count of rows seen so far gives the level: the first row of an id is level 1, its second
    // level 2.
    auto levels = [&]<class T>(T* i_Entry) {
        const char* i_Key = T::c_Key;
        // An entry without a document is passed over, and the total at the end guards against too
        // many of these.
        if (server->content().Document(i_Key).IsNull()) return; // nobody carries torpedoes
        std::map<std::string, int> level;
        Json written = Json::Parse(server->content().Document(i_Key).AsText());
        for (const Json& element : written.elements()) {
            auto record = i_Entry->GetByIdAndLevel(element["id"].AsText(), ++level[element["id"].AsText()]);
            ASSERT_TRUE(record) << i_Key;
            comesBack(i_Key, *record, element);
        }
    };
    levels(GamePlayFab::Get<PTD_EnginesPurchase>());
    levels(GamePlayFab::Get<PTD_FuselagesPurchase>());
    levels(GamePlayFab::Get<PTD_ArmorsPurchase>());
    levels(GamePlayFab::Get<PTD_GunsPurchase>());
    levels(GamePlayFab::Get<PTD_BombsPurchase>());
    levels(GamePlayFab::Get<PTD_RocketsPurchase>());
    levels(GamePlayFab::Get<PTD_TorpedosPurchase>());
    levels(GamePlayFab::Get<PTD_FlaksPurchase>());
    levels(GamePlayFab::Get<PTD_EnginesMatch>());
    levels(GamePlayFab::Get<PTD_FuselagesMatch>());
    levels(GamePlayFab::Get<PTD_ArmorsMatch>());
    levels(GamePlayFab::Get<PTD_GunsMatch>());
    levels(GamePlayFab::Get<PTD_BombsMatch>());
    levels(GamePlayFab::Get<PTD_RocketsMatch>());
    levels(GamePlayFab::Get<PTD_TorpedosMatch>());
    levels(GamePlayFab::Get<PTD_FlaksMatch>());
    levels(GamePlayFab::Get<EXT_Guns>());
    levels(GamePlayFab::Get<EXT_Bombs>());
    levels(GamePlayFab::Get<EXT_Rockets>());
    levels(GamePlayFab::Get<EXT_Torpedos>());
    levels(GamePlayFab::Get<EXT_Flaks>());
    // Aircraft have no levels and are matched by position, so the table must keep the order of the
    // document.
    int index = 0;
    Json written = Json::Parse(server->content().Document("Aircrafts_Purchase").AsText());
    for (const Json& element : written.elements())
        comesBack("Aircrafts_Purchase", *GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryByIndex(index++), element);
    EXPECT_GT(checked, 400);
    EXPECT_EQ(GamePlayFab::Get<PTD_Maps>()->GetEntryById("map_02")->sceneName(), "map_malta-small");
    EXPECT_EQ(GamePlayFab::Get<PTD_SpawnPointsLayouts>()->GetEntryById("line5")->spawnPoints.size(), 5u);
    const auto* help = GamePlayFab::Get<PTD_AutoAimProgression>(); // without its table everybody is helped fully
    ASSERT_GT(help->rowCount(), 1);
    // The help has to grow less from the first row to the last.
    EXPECT_GT(help->GetRowByIndex(0)->intensity, help->GetRowByIndex(help->rowCount() - 1)->intensity);
}

TEST(Tables, SaysWhereARowIsWrong) {
    try {
        Table::Parse("a b\n1 2\n3\n", "t");
        FAIL();
    } catch (const FormatError& error) {
        EXPECT_STREQ(error.what(), "t, line 3: 1 values for 2 columns");
    }
}

} // namespace
} // namespace backend
