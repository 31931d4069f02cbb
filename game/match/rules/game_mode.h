// A running match, as every machine knows it and computes alike: who plays, how long it lasts, what was achieved, how it
// ended. Each mode of the game is one class that derives from it and reads from top to bottom: its rules, what of it travels,
// where it is played, when it is over, how that is told. The networked object "game_mode" carries it, with two companions:
//
//   GameModeMaster   where the match is decided: launches aircraft, asks the mode when it is over
//   GameModeClient   where a player looks: cameras, pages, wishes
//
// Alone both are there; a server has no client, a guest no master.
//
//   class DogfightGameMode final : public GameMode { ... };       // modes/dogfight.h: a small one to begin with
#pragma once

#include "framework/runtime/physics_manager.h"
#include "game/match/combat/physics_clock.h"
#include "game/match/network/match_commands.h"
#include "game/match/network/network_object.h"
#include "game/match/rules/match_statistics.h"
#include "game/match/rules/player_instance.h"
#include "game/records/match_results.h"
#include "game/titledata/match/game_mode_maps.h"

#include <optional>

namespace game {

class GameModeClient;
class GameModeMaster;
class SyncFields;

struct GameEnd {
    std::string winnerTeamName; // empty: nobody won
    int32_t reason = 0;         // a number of the mode's own EndReason: 0 is Unknown, 1 is TimeExpired in all of them
};
struct EndText {
    std::string title, description;
};

class GameMode : public NetworkObserverComponent, public INetworkAwake, public IZoPhysicsObject {
public:
    static constexpr int32_t c_TimeExpired = 1;
    // Of aircraft, when they are instantiated: those of players, and those that come in waves.
    static constexpr const char *c_AircraftTag = "aircraft", *c_WaveAircraftTag = "wave_aircraft";

    // --- what a mode is; none of it is called before the configuration is there, but for the names

    virtual const char* modeKey() const = 0; // of its parameters: "gm-dogfight"
    virtual std::string NameOfEnd(int32_t i_Reason) const = 0;

    // On every machine.
    virtual float ReadConfig(const MatchParameters& i_Parameters) = 0; // how long the match lasts, in seconds
    virtual void OnStarted(bool /*i_bSynchronised*/) {}                // false: from the beginning, with empty counts
    virtual void Step(float /*i_DeltaTime*/) {}                        // a physics step of the running match
    virtual void Sync(SyncFields&) {}                                  // for who joins late; one list writes and reads
    virtual void OnSynchronised(float /*i_Delay*/) {} // what Sync has just read is this many seconds old
    virtual void State(Fields&) {}                    // ten times a second; into fields of its own, see OnState
    virtual void OnState(float /*i_Delay*/) {}        // what State just read is this many seconds old, and news
    virtual void FillResults(GameModeResults& io_Results) const; // overrides begin with the base
    virtual void Bundles(std::vector<std::string>&) const {}     // that the match needs

    // Asked by the master.
    virtual Routine Prepare(); // places what the mode is played with, once all clients are there
    virtual std::optional<GameEnd> CheckEnd() { return {}; }
    virtual std::string WinnerAtTimeExpired() const = 0;                       // empty: the first team has to do
    virtual float RankAircraft(const PlayerInstance&, int) const { return 0; } // a slot; of equal ones by role and tier

    // Asked by the client.
    virtual bool bAimAssist() const { return true; }
    virtual bool IsWinning(const Team& i_Team) const;
    virtual std::string DescribeScore(const Team& i_Team) const;  // beside the clock: its kills
    virtual float Progress(const Team&) const { return -1; }      // 0..1 on its way to victory; below 0: who can tell
    virtual int Lead(const Team&) const { return 0; }             // how many places more than the others it holds
    virtual float TimeToVictory(const Team&) const { return -1; } // s, if nobody stops it; below 0: it is not that far
    virtual int CountObjectives(const CombatCounts&) const { return 0; } // what counts beside aircraft shot down
    virtual EndText DescribeEnd(const GameEnd& i_End, bool i_bWon) const = 0;

    // --- the match

    const std::string& gameModeId() const { return m_GameModeId; }
    const std::string& mapId() const { return m_MapId; }
    int mapTier() const { return m_MapTier; }
    int mapVariant() const { return m_MapVariant; }
    GameModeMaster* master() const;
    GameModeClient* client() const;

    using ConfigPtr = std::shared_ptr<const NC_MatchConfig>;
    using StartPtr = std::shared_ptr<const NC_MatchStart>;
    using EndPtr = std::shared_ptr<const NC_MatchEnd>;
    void Config(ConfigPtr i_Command);                                 // once; GameModeMaster and GameModeClient call it
    void StartGame(StartPtr i_Command, bool i_bSynchronised = false); // once
    void AbortGame();                                                 // for who leaves early
    const ConfigPtr& matchConfigCmd() const { return m_MatchConfigCmd; }
    const StartPtr& matchStartCmd() const { return m_MatchStartCmd; }
    const EndPtr& matchEndCmd() const { return m_MatchEndCmd; }
    bool bConfigInProgress() const { return m_bConfigInProgress; }
    bool bConfigCompleted() const { return m_bConfigCompleted; }
    bool bGameStarted() const { return m_MatchStartCmd != nullptr; }
    bool bGameEnded() const { return m_MatchEndCmd != nullptr; }
    bool bGameAborted() const { return m_bGameAborted; }
    bool IsGameReallyStarted(float i_Tolerance = 0) const; // the moment that was announced has come
    bool IsGameRunning() const { return IsGameReallyStarted() && !bGameEnded() && !bGameAborted(); }
    GameEnd end() const; // without one: nobody, for no reason

    float gameDuration() const { return m_GameDuration; }
    float gameTime() const { return bGameStarted() ? Clamp(m_GameTimer.current, 0, m_GameDuration) : 0; }
    float remainingGameTime() const { return std::max(m_GameDuration - gameTime(), 0.f); }
    float deathCameraTime() const { return m_MatchRules.deathCameraTime; }
    float maxInHangarTime() const { return m_MatchRules.maxInHangarTime; } // with the death camera; 0: no limit

    // --- who plays

    int playerInstanceCount() const { return int(m_Players.size()); }
    PlayerInstance* GetPlayerInstanceByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= playerInstanceCount() ? nullptr : m_Players[size_t(i_Index)].get();
    }
    PlayerInstance* GetPlayerInstanceByPlayerId(std::string_view i_PlayerId) const;
    PlayerInstance* GetPlayerInstanceByClientId(int i_ClientId) const;
    PlayerInstance* GetPlayerInstanceByCompetitor(const Competitor* i_Competitor) const;
    PlayerInstance* GetPlayerInstanceByAircraftGo(const SceneObject* i_Aircraft) const;
    const std::vector<std::unique_ptr<PlayerInstance>>& players() const { return m_Players; }
    PlayerInstance& AddPlayerInstance(Competitor& i_Competitor); // of a wave; those of the teams are there

    int ComputeLostAircrafts(const Team& i_Team) const; // lives, whoever took them
    struct Fleets { // teams that can still send an aircraft up; one that never had a pilot counts, but cannot win
        int count = 0;
        std::string lastTeamName;
    };
    Fleets CountFleets() const;

    CombatWatch& combat() { return m_Combat; }
    MatchStatistics& statistics() { return m_Statistics; }
    const MatchStatistics& statistics() const { return m_Statistics; }
    const GameModeResults& results(); // as they are now; after the end, as they were then

    // What everybody should know now, for a moment over the flight: "hud_message_wave_incoming", 3. Said on each machine.
    void Announce(const std::string& i_TextKey, int i_Number = 0) { m_OnAnnouncedEvent.Raise(i_TextKey, i_Number); }
    EventPort<const std::string&, int>& onAnnouncedEvent() { return m_OnAnnouncedEvent.port(); }

    EventPort<>& onGameStartedEvent() { return m_OnGameStartedEvent.port(); }
    EventPort<const GameEnd&>& onGameEndedEvent() { return m_OnGameEndedEvent.port(); }
    EventPort<PlayerInstance&>& onAircraftTakenEvent() { return m_OnAircraftTakenEvent.port(); }
    EventPort<PlayerInstance&, const EntityHealthDamageSource&>& onAircraftLostEvent() {
        return m_OnAircraftLostEvent.port();
    }

    // --- for its companions

    void TakeAircraft(SceneObject& i_Aircraft); // a new one: its player instance flies it from now on
    std::string endReasonKey() const;
    void ExtractSync(ResyncableData& o_Data);
    void ApplySync(float i_Timestamp, const ResyncableData& i_Data);

    void NetworkAwake(const NetworkValues& i_Params) override;
    void PreparePhysics() override;
    void PhysicsStep(float i_DeltaTime) override;
    void PostPhysicsStep(float i_DeltaTime) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStateSerialize(float i_Time, bool i_bOwnerState, NetDataWriter& io_Writer) override;
    void OnStateDeserialize(float i_PrevTime, float i_CurrentTime, bool i_bOwnerState,
                            NetDataReader& io_Reader) override;
    // "victory" or "defeat" goes into the key's place, the reason's name behind it: "hud_endbattle_{0}_dogfight_".
    EndText MakeEndText(const std::string& i_Key, const GameEnd& i_End, bool i_bWon) const;

private:
    Routine Configure(ConfigPtr i_Command);
    static Routine LoadMap(std::string i_MapId);
    void CreatePlayers(const NC_MatchConfig& i_Command);
    void OnMatchEnd(const NetworkCommandPtr& i_Command, int, bool);
    void OnObjectInstantiated(const std::string& i_Tag, SceneObject& i_Object);
    void OnAircraftDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                             const EntityDamagedEventParams&);
    void FollowAircraft(SceneObject& i_Aircraft);
    void CountLowFlight();
    void LoseAircraft(PlayerInstance& io_Player, const EntityHealthDamageSource& i_Source);
    void SyncAll(SyncFields& v);
    float ComputePlayedTime() const;

    NetworkMachine* m_Machine = nullptr;
    std::string m_GameModeId, m_MapId;
    int32_t m_MapTier = 0, m_MapVariant = 0;
    ConfigPtr m_MatchConfigCmd;
    StartPtr m_MatchStartCmd;
    EndPtr m_MatchEndCmd;
    bool m_bConfigInProgress = false, m_bConfigCompleted = false, m_bGameAborted = false, m_bResultsMade = false;
    MatchRules m_MatchRules;
    float m_GameDuration = 0;
    SmoothTimer m_GameTimer{0.5f}; // on a client drawn towards the master's
    std::vector<std::unique_ptr<PlayerInstance>> m_Players;
    CombatWatch m_Combat;
    MatchStatistics m_Statistics;
    GameModeResults m_Results;
    Event<> m_OnGameStartedEvent;
    Event<const std::string&, int> m_OnAnnouncedEvent;
    Event<const GameEnd&> m_OnGameEndedEvent;
    Event<PlayerInstance&> m_OnAircraftTakenEvent;
    Event<PlayerInstance&, const EntityHealthDamageSource&> m_OnAircraftLostEvent;
};

} // namespace game
