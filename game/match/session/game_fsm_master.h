// Decides one match from its first player to its end. Stands beside the NetworkServer and its ClientAdmission, which says who may
// take part. There are three ways to play:
//
//   hosted     MatchHosting brings the players and their teams; nobody else is let in
//   by hand    server --lan: whoever comes within a while plays, teams are formed here
//   offline    in the player's own program: the menu has prepared everything (match_modules.h), and he alone is waited for
//
// A server fills its teams with bots, reports to the backend how the match went, and quits.
#pragma once

#include "engine/services/match_hosting.h"
#include "game/match/network/match_commands.h"
#include "game/match/network/session_commands.h"
#include "game/match/rules/game_mode_master.h"
#include "game/match/session/client_admission.h"
#include "game/match/session/server_backend.h"
#include "game/match/session/session_machine.h"
#include "game/results/match/matchmaker_data.h"

#include <set>

namespace game {

enum class MasterState : int32_t {
    None,
    PreInitialization,
    ServerBootstrapping,
    StartingGameSession,
    PlayFabLogin,
    PlayFabLoggedIn,
    Initialization,
    ActivatingGameSession,
    ListeningForClients,
    MatchPreSetup,
    MatchSetup,
    Match,
    MatchEnd
};
ENUM_NAMES(MasterState)

int NumberOption(const char* i_Name, int i_Default); // of the command line; 0 for what is no number

class GameFsmMaster final : public SessionMachine<MasterState, GameFsmMaster> {
public:
    static constexpr const char* c_Name = "GameFsmMaster";
    static inline std::string s_GameModeId = "gm_koth", s_DefaultMap = "map_02"; // where nothing else says
    static inline bool s_bOnlyReports = false; // nobody is there any more, and the backend does not answer yet
    static inline bool s_bFailed = false; // it ended before it could lead a match: whoever starts servers has to know

    GameModeMaster* gameMode() const { return m_GameMode.get(); }
    EventPort<>& onMatchStartedEvent() { return m_OnMatchStartedEvent.port(); }
    EventPort<>& onMatchEndedEvent() { return m_OnMatchEndedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    MasterState startingState() const override { return MasterState::PreInitialization; }
    Routine WorkOf(MasterState i_State) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Routine GoOn(MasterState i_Next); // a state without work here
    void CompleteTimes();
    void ExpectBackend();
    Routine Initialization();
    Routine ListeningForClients();
    Routine MatchPreSetup();
    Routine MatchSetup();
    Routine Match();
    Routine MatchEnd();
    Routine ReportResult(Json i_Report);
    void EndSession(const std::string& i_Why); // and the program with it
    void Fail(const std::string& i_Why);       // the same, for what should not have happened

    // master_hosting.cpp: where it runs, for whom, and under which account
    Routine PreInitialization();
    Routine ServerBootstrapping();
    Routine StartingGameSession();
    Routine PlayFabLogin();
    Routine PlayFabLoggedIn();
    Routine ActivatingGameSession();
    Routine WatchPlayerSessions();
    ClientAdmission::Reason AskHost(const NC_Auth& i_Auth) const;
    void EndHosting();

    // match_pre_setup.cpp
    Routine PatchTitleData();
    Routine MatchPreSetup_GenerateMatchConfig();
    Routine FormTeams(int i_TeamCount);
    void TakeTeamsFromHost();
    Routine CompleteTeams();
    Routine TellBackendOfStart();
    bool AreAllReady() const;
    Routine WaitUntilAllAreReady();

    std::shared_ptr<NC_FullSync> GenerateFullSync() const;
    void OnClientReady(const NetworkCommandPtr& i_Command, int i_ClientId, bool);
    void OnCanStartMatch(const NetworkCommandPtr&, int, bool) { m_bCanStartMatch = true; }
    void OnConnectionChanged(const ClientAdmission::ClientInfo& i_Client);
    ClientAdmission& admission() const;

    // Seconds; 0: as the backend says, else a value of its own.
    float m_MaxConnectionTime = 30, m_MaxWaitingForFirstPlayerTime = 180, m_MaxWaitingForMatchPreSetupTime = 60,
          m_CheckPlayerSessionInterval = 10;
    bool m_bMapSelectionConsiderAiPlayers = true;
    bool m_bIgnoreHosting = false;                        // for one's own network: anybody may come
    std::string m_BackendLogin;                           // of a server whose host has told it no secret
    int32_t m_Port = 0, m_PortCount = 4;                  // the first of those that it tries; 0: any free one
    int32_t m_Local_MaxClients = 4, m_ForcedTeamSize = 0; // 0: as the mode says
    std::string m_GameModeId;                             // of a server by hand; empty: the default one

    bool m_bHosted = false, m_bEndingTold = false, m_bCanStartMatch = false, m_bReported = false;
    std::optional<MatchHosting::GameSession> m_GameSession;
    AwsMatchmakerData m_MatchmakerData;
    ServerBackend m_Backend;
    std::set<std::string> m_Accounts; // players whom the backend knows
    RoutineHandle m_PlayerSessions;   // lives longer than the state that starts it
    RoutineHandle m_Reporting;
    std::shared_ptr<NC_MatchConfig> m_MatchConfigCmd;
    std::shared_ptr<NC_MatchStart> m_MatchStartCmd;
    Ref<GameModeMaster> m_GameMode;
    Event<> m_OnMatchStartedEvent, m_OnMatchEndedEvent;
};

} // namespace game
