// Decides one match from its first player to its end. On a server it waits for players, forms teams, fills them with bots and
// quits when all is over; in the player's own program it takes what the menu has prepared (match_modules.h) and waits for him
// alone. Stands beside the NetworkServer and its ClientAdmission, which says who may take part.
#pragma once

#include "game/match/network/match_commands.h"
#include "game/match/network/session_commands.h"
#include "game/match/rules/game_mode_master.h"
#include "game/match/session/client_admission.h"
#include "game/match/session/session_machine.h"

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
ENUM_NAMES(MasterState, {MasterState::None, "None"}, {MasterState::PreInitialization, "PreInitialization"},
           {MasterState::ServerBootstrapping, "ServerBootstrapping"},
           {MasterState::StartingGameSession, "StartingGameSession"}, {MasterState::PlayFabLogin, "PlayFabLogin"},
           {MasterState::PlayFabLoggedIn, "PlayFabLoggedIn"}, {MasterState::Initialization, "Initialization"},
           {MasterState::ActivatingGameSession, "ActivatingGameSession"},
           {MasterState::ListeningForClients, "ListeningForClients"}, {MasterState::MatchPreSetup, "MatchPreSetup"},
           {MasterState::MatchSetup, "MatchSetup"}, {MasterState::Match, "Match"}, {MasterState::MatchEnd, "MatchEnd"})

class GameFsmMaster final : public SessionMachine<MasterState, GameFsmMaster> {
public:
    static constexpr const char* c_Name = "GameFsmMaster";
    static inline std::string s_GameModeId = "gm_koth", s_DefaultMap = "map_02"; // where nothing else says

    GameModeMaster* gameMode() const { return m_GameMode.get(); }
    EventPort<>& onMatchStartedEvent() { return m_OnMatchStartedEvent.port(); }
    EventPort<>& onMatchEndedEvent() { return m_OnMatchEndedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    MasterState startingState() const override { return MasterState::PreInitialization; }
    Routine WorkOf(MasterState i_State) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Routine GoOn(MasterState i_Next); // a state without work here
    Routine ServerBootstrapping();
    Routine PlayFabLogin();
    Routine Initialization();
    Routine ListeningForClients();
    Routine MatchPreSetup();
    Routine MatchSetup();
    Routine Match();
    Routine MatchEnd();
    void EndSession(const std::string& i_Why);

    // match_pre_setup.cpp
    Routine MatchPreSetup_GenerateMatchConfig();
    void FormTeams(int i_TeamCount);
    Routine CompleteTeams(int i_TeamSize);
    bool AreAllReady() const;
    Routine WaitUntilAllAreReady();

    std::shared_ptr<NC_FullSync> GenerateFullSync() const;
    void OnClientReady(const NetworkCommandPtr& i_Command, int i_ClientId, bool);
    void OnCanStartMatch(const NetworkCommandPtr&, int, bool) { m_bCanStartMatch = true; }
    void OnConnectionChanged(const ClientAdmission::ClientInfo& i_Client);
    ClientAdmission& admission() const;

    float m_MaxConnectionTime = 30, m_MaxWaitingForMatchPreSetupTime = 60; // s
    int32_t m_Port = 0;                                   // the first of a few that it tries; 0: any free one
    int32_t m_Local_MaxClients = 4, m_ForcedTeamSize = 0; // 0: as the mode says
    std::string m_GameModeId;                             // of a server; empty: the default one
    bool m_bCanStartMatch = false;
    std::shared_ptr<NC_MatchConfig> m_MatchConfigCmd;
    std::shared_ptr<NC_MatchStart> m_MatchStartCmd;
    Ref<GameModeMaster> m_GameMode;
    Event<> m_OnMatchStartedEvent, m_OnMatchEndedEvent;
};

} // namespace game
