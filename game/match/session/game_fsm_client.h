// The player's way through one match, from the moment the scene of the game is there until the menu's is loaded again: finds
// who decides the match, shows who the player is, loads, says that he is ready, lets him play, tells the backend how it went.
// A line that breaks leads to a question, and from there back into the match or to the menu.
//
// Offline the master (GameFsmMaster) stands in the same scene, and is spoken to in the same way. What the menu wants played,
// and what it hears afterwards, are the modules of match_modules.h.
#pragma once

#include "engine/audio/audio_mixer.h"
#include "engine/udp/udp.h"
#include "framework/ui/screens/dialog.h"
#include "game/match/network/connection_status_tracker.h"
#include "game/match/network/match_commands.h"
#include "game/match/network/session_commands.h"
#include "game/match/rules/game_mode_client.h"
#include "game/match/session/session_machine.h"

namespace game {

class GameFsmMaster;

enum class ClientGameState : int32_t {
    None,
    Setup,
    WaitingForServer,
    Connecting,
    Authenticating,
    WaitingForFullSync,
    FullSync,
    WaitingForPlayers,
    CommonResourcesAcquisition,
    MatchConfig,
    MatchResourcesAcquisition,
    MatchSetup,
    MatchReady,
    WaitingForStart,
    Match,
    MatchEnded,
    BadConnection,
    Disconnected,
    LoadMenu,
    ReloadGame
};
ENUM_NAMES(ClientGameState)

class GameFsmClient final : public SessionMachine<ClientGameState, GameFsmClient> {
public:
    static constexpr const char* c_Name = "GameFsmClient";
    GameModeClient* gameMode() const { return m_GameMode.get(); }
    const std::shared_ptr<const NC_MatchConfig>& matchConfigCmd() const { return m_MatchConfigCmd; }
    void LeaveMatch(); // the player wants to
    void ReloadGame(); // and comes back into the match that goes on
    void Visit(Fields& v) override;

protected:
    ClientGameState startingState() const override { return ClientGameState::Setup; }
    Routine WorkOf(ClientGameState i_State) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Routine GoOn(ClientGameState i_Next); // a state without work here
    Routine Setup();
    Routine WaitingForServer();
    Routine Connecting();
    Routine Authenticating();
    Routine WaitingForFullSync();
    Routine FullSync();
    Routine WaitingForPlayers();
    Routine CommonResourcesAcquisition();
    Routine MatchConfig();
    Routine MatchResourcesAcquisition();
    Routine MatchSetup();
    Routine MatchReady();
    Routine WaitingForStart();
    Routine Match();
    Routine MatchEnded();
    Routine BadConnection();
    Routine Disconnected();
    Routine LoadMenu();
    Routine ReloadScene();

    RoutineFor<bool> TryToConnect();
    struct Stage {
        const char *text, *failure; // what the loading page says, and what is counted when it fails
        float from, to;             // marks of the progress bar
    };
    // Those that are not here. False: the player gives up, and is on his way to the menu.
    RoutineFor<bool> Fetch(std::vector<std::string> bundles, Stage i_Stage);
    std::string ExpectedMode() const;
    void LoadEffects();
    void CountConsumables() const;
    void CountOutcome(const GameModeResults& i_Results) const;
    void ExpectReward() const;
    void CountLastDeath() const;
    RoutineFor<bool> AskAboutLine(std::string i_Texts, std::string i_EventName); // true: once more
    Routine StartBattle();
    Routine EndBattle();
    // Whether to try once more. The texts' keys begin alike; the answer that gives up ends in "return" or "cancel".
    RoutineFor<bool> Ask(std::string i_Texts, std::string i_No, bool i_bMayRetry, std::string i_Message = "_message");
    void AbortGame();
    void LeaveNetwork();

    template <class Command, std::shared_ptr<const Command> GameFsmClient::*Member>
    void Hold(const NetworkCommandPtr& i_Command, int, bool);
    void OnFullSync(const NetworkCommandPtr& i_Command, int, bool);
    void OnGameModeMade(const std::string& i_Tag, SceneObject& i_Object);
    void OnClientDisconnected(NetworkClient& i_Client, const DisconnectInfo& i_Info);
    void OnConnected(bool i_bSucceeded) { m_Connected = i_bSucceeded; }
    void OnUnpaused(float i_PausedTime, double);
    void OnLeaveRequested() { m_bLeaveRequested = true; }
    void OnGameEnded(const GameEnd& i_End);
    void OnBadConnection() { m_bBadConnection = true; }

    float m_MaxAuthResponseTime = 10, m_MaxFullSyncResponseTime = 90; // s; 0: no limit
    Ref<UIDialogManager> m_Dialogs;
    Ref<NetworkConnectionStatusTracker> m_ConnectionStatusTracker;
    Ref<AudioMixerSnapshot> m_GameAudioSnapshot, m_EndGameAudioSnapshot, m_SilenceAudioSnapshot;
    bool m_bRejoining = false, m_bLeaveRequested = false, m_bBadConnection = false, m_bSleptTooLong = false,
         m_bGameEnded = false,
         m_bSafeToLeave = false;     // no aircraft of his is left
    int64_t m_LatestEnd = 0;         // of the match, if nobody wins before; s since 1970
    std::optional<bool> m_Connected; // what the latest attempt came to
    std::string m_PlayerSession;
    Ref<GameModeClient> m_GameMode;
    std::shared_ptr<const NC_ClientAccept> m_ClientAcceptCmd;
    std::shared_ptr<const NC_FullSync> m_FullSyncCmd;
    std::shared_ptr<const NC_MatchConfig> m_MatchConfigCmd;
    std::shared_ptr<const NC_AllClientsReady> m_AllClientsReadyCmd;
    std::shared_ptr<const NC_MatchStart> m_MatchStartCmd;
};

} // namespace game
