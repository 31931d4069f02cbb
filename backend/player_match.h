// For tests: the player's way through a match, from the first scene on, alone or as the guest of a server that says whatever a test
// wants.
#pragma once

#include "backend/simulated_game.h"
#include "engine/services/device.h"
#include "engine/udp/wire_values.h"
#include "engine/web/web.h"
#include "framework/runtime/application.h"
#include "framework/runtime/game_modules.h"
#include "framework/ui/screens/dialog.h"
#include "game/app/match_modules.h"
#include "game/common/game_time.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object_manager.h"
#include "game/match/network/network_server.h"
#include "game/match/session/game_fsm_client.h"
#include "game/match/session/match_setup.h"
#include "game/match/session/offline_match.h"
#include "game/player/application_context.h"
#include "game/player/broken_battle.h"
#include "game/records/mode_assets.h"
#include "game/userdata/store/currencies.h"

#include <chrono>
#include <thread>

namespace backend {

using namespace framework;
using namespace game;

// The seconds that the pause manager sees in these tests. It stands outside the fixture because
// the function put into s_Now captures nothing, and it stands still while frames run: Sleep alone
// moves it on.
inline double s_Clock = 0;

// Fixture for a match played by frames instead of real time: the test runs the world until
// something has happened or its patience is at an end. Reaches also fills session, so a test has
// to call it before it uses the match.
class PlayersMatch : public SimulatedGame {
protected:
    PlayersMatch() : SimulatedGame("match", true) {
        NetworkMachine::Current().bByHand = true; // its clock moves with the frames
        s_Clock = 1000;
        ZoApplicationPauseManager::s_Now = [] { return s_Clock; };
    }
    // s_Now is static and would go on giving the test's clock to whatever runs next.
    ~PlayersMatch() override { ZoApplicationPauseManager::s_Now = &Clock::suspendedAware; }
    // Counts 50 frames as a second, so 60 seconds are at most 3000 frames, however long they
    // really take. The condition is asked before the first frame and once more at the end, so
    // asking must not change anything.
    bool Until(auto i_IsDone, double i_Seconds = 60) {
        for (int i = 0; i < int(i_Seconds * 50) && !i_IsDone(); ++i) world.Run(1);
        return i_IsDone();
    }
    bool Reaches(ClientGameState i_State) {
        // Looks for the session anew each time, as there may be none yet or another one by now. A
        // state that comes and goes within one frame is not noticed.
        auto isThere = [&] {
            session = FindComponent<GameFsmClient>();
            return session && session->fsmState() == i_State;
        };
        for (Patience patience(3000, 30); !isThere() && patience.IsLeft();) world.Run(1); // a land may be painted first
        return isThere();
    }
    std::string Question() { // over the match
        std::string said;
        for (Patience patience(100); said.empty() && patience.IsLeft();) {
            world.Run(1);
            for (UIPage_Dialog* dialog : FindComponents<UIPage_Dialog>())
                for (TextLabel* label : dialog->GetComponentsInChildren<TextLabel>(false)) said += label->text() + "\n";
        }
        return said;
    }
    // The clock jumps between pause and resume, so all of i_Seconds lies within the pause and no
    // frame runs in it. The five frames afterwards let the game deal with it.
    void Sleep(double i_Seconds) {
        Loop::SetAppPaused(true);
        s_Clock += i_Seconds;
        Loop::SetAppPaused(false);
        world.Run(5);
    }
    Ref<GameFsmClient> session;
};

// The other end of the line: says what the test wants, and decides nothing.
struct Script {
    NetworkMachine machine{.bIsServer = true, .bIsClient = false, .bByHand = true};
    std::vector<NC_Auth> questions;
    int ready = 0;
    struct Life : Tracked {
    } life;

    // Both ends live in one process, and what is called through Network:: means the machine whose
    // turn it is. The turn ends with this block, so the guest's frames run as the guest again.
    template <class F>
    void Do(F i_Call) {
        NetworkMachine::Turn turn(machine);
        i_Call();
    }
    int Begin() {
        machine.bInit = machine.bGameInit = true;
        Do([this] {
            SceneObject* object = SceneObject::Make("Script");
            object->SurviveSceneLoads();
            object->AddComponent<NetworkCommandManager>();
            // Port 0 leaves the choice to the system; the real one is asked from the server below.
            object->AddComponent<NetworkServer>()->StartServer(0);
            Network::SubscribeForCommand(NetworkCommandCallback(
                &life, [this](const NetworkCommandPtr& i_Command, int, bool) { Hear(i_Command); }));
        });
        return machine.server->serverPort();
    }
    void Hear(const NetworkCommandPtr& i_Command) {
        if (auto auth = std::dynamic_pointer_cast<NC_Auth>(i_Command)) questions.push_back(*auth);
        ready += dynamic_cast<NC_ClientReady*>(i_Command.get()) != nullptr;
    }
    // The client that came last: with two of them it is index 1, the one who has come back. There
    // has to be one, so a test waits for Knocks first.
    int guest() const { return machine.server->GetClientByIndex(machine.server->clientCount() - 1)->clientId(); }
    void LetIn(bool i_bWaitForSync = false) {
        auto answer = std::make_shared<NC_ClientAccept>();
        answer->m_bAccepted = true;
        answer->m_bShouldWaitForSyncCommand = i_bWaitForSync;
        Do([&] {
            Network::server()->Admit(guest());
            Network::SendCommandTo(guest(), answer);
        });
    }
    void Say(const NetworkCommandPtr& i_Command) {
        Do([&] { Network::SendCommandTo(guest(), i_Command); });
    }
    // Writes the message that creates the mode by hand, past the command queue. The fields must
    // stand in the order in which the guest reads them, and i_Match must name a mode that has an
    // asset.
    void MakeMode(const NC_MatchConfig& i_Match) {
        const NetworkValues values{i_Match.m_GameModeId, i_Match.m_MapId, int32_t(0), int32_t(0)};
        NetDataWriter message;
        message(NetworkObjectMessage::INSTANTIATE, std::string("game_mode"),
                GetModeAsset(i_Match.m_GameModeId)->gameModePrefab(), Vector3(), Quaternion(), int32_t(5), true,
                values);
        machine.server->Send(guest(), message, NetworkChannel::NETWORK_OBJECT, DeliveryMethod::ReliableOrdered);
    }
};
struct ScriptFirst { // outlives the world
    Script script;
};
// The order of the bases matters: ScriptFirst is built before the world and destroyed after it, so
// the guest's end never outlives the server it talks to.
class GuestsMatch : ScriptFirst, public PlayersMatch {
protected:
    GuestsMatch() {
        address = "127.0.0.1:" + std::to_string(script.Begin());
        const char* options[] = {"client", "--server", address.c_str()};
        Device::SetCommandLine(3, const_cast<char**>(options));
    }
    ~GuestsMatch() override {
        Loop::ResetForTests(); // while the script is there
        // Without the server option again, so that the next test does not look for this one.
        const char* options[] = {"client"};
        Device::SetCommandLine(1, const_cast<char**>(options));
    }
    // The address is looked up on another thread, which takes time that no frame can shorten.
    bool Knocks() {
        // Gives the lookup at least ten real seconds, 10'000 rounds of a millisecond each, but
        // stops with the first NC_Auth heard.
        for (int i = 0; i < 10'000 && script.questions.empty(); ++i) {
            world.Run(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return !script.questions.empty();
    }
    std::shared_ptr<NC_MatchConfig> MakeConfig(const std::string& i_Id) {
        auto config = MatchPreSetup_GenerateMatchConfig({.gameModeId = "gm_dogfight"});
        config->m_BattleId = i_Id;
        return config;
    }
    std::string address;
    using ScriptFirst::script;
};

} // namespace backend
