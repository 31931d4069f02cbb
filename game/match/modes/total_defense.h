// One team protects what it has on the ground against waves of bots. A group of waves comes when its time has come and enough
// of those before it have fallen, or soon after the sky is clear. The team wins when the last wave has fallen or the time is
// over; it loses when its targets or its aircraft are gone, and then nobody has won.
#pragma once

#include "game/match/modes/waves.h"
#include "game/match/rules/game_mode.h"

namespace game {

class TotalDefenseGameMode final : public GameMode {
public:
    enum class EndReason : int32_t {
        Unknown,
        TimeExpired,
        AllWavesDestroyed,
        TeamFleetDestroyed,
        GroundTargetsDestroyed
    };
    ENUM_NAMES_FRIEND(EndReason)

    const char* modeKey() const override { return "gm-totaldefense"; }
    std::string NameOfEnd(int32_t i_Reason) const override { return NameOf(EndReason(i_Reason)); }

    const WaveDirector& waveDirector() const { return m_WaveDirector; }
    const Team* wavesTeam() const { return m_WavesTeam.get(); } // the match's teams do not list it
    int currentWaveIndex() const { return m_Schedule.current; } // the last that came; -1: none yet
    std::string WaveMessage() const; // the key of a text that says which one it is; empty before the first
    int nextWaveIndex() const { return m_Schedule.next; }
    float nextWaveRequestTime() const { return m_Schedule.nextRequestTime; } // when that much of the match is left
    float toNextWaveDestroyPercentage() const { return m_ToNextWaveDestroyPercentage; }
    int CountToDestroyForNextWave() const; // it does not come before the sky is that much clearer
    bool bAllWaveGroupsRequested() const {
        return m_Schedule.current >= 0 && m_WaveDirector.NoMoreWaves(m_Schedule.current);
    }
    int GetNumWavePlayerInstancesAlive() const;
    const std::vector<int32_t>& destroyedWaveIndices() const { return m_DestroyedWaveIndices; } // as they fell

    float ReadConfig(const MatchParameters& i_Parameters) override;
    void Bundles(std::vector<std::string>& io_Bundles) const override;
    Routine Prepare() override;
    void OnStarted(bool i_bSynchronised) override;
    void Step(float i_DeltaTime) override;
    void Sync(SyncFields& v) override;
    void FillResults(GameModeResults& io_Results) const override;
    float RankAircraft(const PlayerInstance& i_Player, int i_Slot) const override;

    std::optional<GameEnd> CheckEnd() override;
    std::string WinnerAtTimeExpired() const override;

    float Progress(const Team& i_Team) const override;            // how many of all that come have fallen
    std::string DescribeScore(const Team& i_Team) const override; // targets left
    int CountObjectives(const CombatCounts&) const override { return int(m_DestroyedWaveIndices.size()); }
    EndText DescribeEnd(const GameEnd& i_End, bool i_bWon) const override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void ScheduleNextWave(float i_RemainingTime);
    void OnNextWaveTimerReached(const NetworkObjectEvent& i_Event);
    void OnNextWaveTimeUpdated(const NetworkObjectEvent& i_Event);
    void SetUpAircraft(PlayerInstance& i_Player);
    void OnAircraftDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                           const EntityDamagedEventParams& i_Params);
    void OnAircraftDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                             const EntityDamagedEventParams&);
    static bool IsWaveGroupAlive(int i_GroupIndex);

    WaveDirector m_WaveDirector;
    std::unique_ptr<Team> m_WavesTeam;
    float m_ToNextWaveDestroyPercentage = 0;
    struct Schedule {
        int32_t current = -1, next = -1;
        float nextRequestTime = 0; // s of the match that are left then
        void Visit(Fields& v);
        bool operator==(const Schedule&) const = default;
    } m_Schedule;
    std::vector<int32_t> m_DestroyedWaveIndices;
};

} // namespace game
