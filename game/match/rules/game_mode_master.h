// Decides a match, beside its GameMode: on the server, and in the player's own program when he plays alone. Whoever asks for
// an aircraft gets it here or hears why not; who asks for none gets one all the same when his time in the hangar is over.
// Aircraft that leave the battlefield are lost. When the mode says that it is over, everybody is told.
//
// The session calls, in this order:
//
//   master->Config(command);            // until bConfigCompleted: map, teams, statistics
//   master->Setup();                    // until bSetupCompleted: places to begin at, what is fought over
//   master->StartGame(command);         // aircraft from its start time on
//   master->mode().results();           // once mode().bGameEnded()
#pragma once

#include "engine/random/random.h"
#include "game/match/network/session_commands.h"
#include "game/match/rules/aircraft_order.h"
#include "game/match/rules/game_mode.h"

#include <deque>

namespace game {

class GameModeMaster final : public Component {
public:
    GameMode& mode() const;

    void Config(GameMode::ConfigPtr i_Command);
    bool bConfigCompleted() const;
    void Setup(); // once
    bool bSetupCompleted() const { return m_bSetupCompleted; }
    void StartGame(GameMode::StartPtr i_Command);
    // Who comes only now tells his client, too: his next aircraft is his own, those before were a bot's.
    void NotifyPlayerConnectionState(const std::string& i_PlayerId, bool i_bConnected,
                                     int i_ClientId = Network::INVALID_CLIENT_ID);
    // Nobody's hands are on the stick while a player is away: a bot flies for him, and gives the aircraft back.
    void NotifyPlayerAway(const std::string& i_PlayerId, bool i_bAway);
    void FullSync_Extract(NC_FullSync& io_Command) const; // for a client that comes late
    void TriggerEndGame(const GameEnd& i_End);            // once; the mode's own end is seen to

    void RequestAircraft(PlayerInstance& i_Player, int i_AircraftIndex); // served in the next step, the first one first

    // The game mode's part of each phase.
    void PreparePhysics();
    void PostPhysicsStep(float i_DeltaTime);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    using Reason = NC_AircraftRequestReject::RejectionReason;
    struct AircraftRequest {
        Ref<PlayerInstance> player;
        int aircraftIndex;
    };
    Routine RunSetup();
    void ArrangeSpawnPoints() const;
    void OnAircraftRequest(const NetworkObjectEvent& i_Event);
    void ChoosePilot(const PlayerInstance& i_Player, SceneObject& i_Aircraft) const;
    void ProcessAircraftRequest(PlayerInstance& i_Player, int i_AircraftIndex);
    void Refuse(const PlayerInstance& i_Player, int i_AircraftIndex, const std::string& i_AircraftId, Reason i_Reason);
    void LaunchWhoWaitsTooLong();
    void ReplaceWhoIsSilent(float i_DeltaTime);
    void CheckCombatArea();
    void CheckEnd();

    bool m_bSetupInProgress = false, m_bSetupCompleted = false, m_bGameStarted = false, m_bGameEndTriggered = false;
    std::deque<AircraftRequest> m_AircraftRequests;
    std::vector<std::pair<Ref<PlayerInstance>, AircraftOrder>> m_Bots;
};

} // namespace game
