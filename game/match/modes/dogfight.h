// Two teams shoot at each other until one has lost as many aircraft as were agreed. When the time is over first, the kills
// decide, and between equals the damage.
#pragma once

#include "game/match/rules/damage_scores.h"
#include "game/match/rules/game_mode.h"

namespace game {

class DogfightGameMode final : public GameMode {
public:
    enum class EndReason : int32_t { Unknown, TimeExpired, Annihilation };
    ENUM_NAMES_FRIEND(EndReason)

    const char* modeKey() const override { return "gm-dogfight"; }
    std::string NameOfEnd(int32_t i_Reason) const override { return NameOf(EndReason(i_Reason)); }
    int killsToWin() const { return m_KillsToWin; } // lives of the enemy
    const DamageScores& scores() const { return m_Scores; }

    float ReadConfig(const MatchParameters& i_Parameters) override;
    void OnStarted(bool i_bSynchronised) override;
    void Sync(SyncFields& v) override;
    void FillResults(GameModeResults& io_Results) const override;

    std::optional<GameEnd> CheckEnd() override;
    std::string WinnerAtTimeExpired() const override;
    struct Leader {
        std::string teamName;
        int kills, otherKills; // equal: it leads by damage
        bool bAgainstScore;    // which counts crashes, too
    };
    std::optional<Leader> FindLeader() const; // who would win if the time were over; none while all are equal
    float RankAircraft(const PlayerInstance& i_Player, int i_Slot) const override;

    bool IsWinning(const Team& i_Team) const override;
    float Progress(const Team& i_Team) const override;
    std::string DescribeScore(const Team& i_Team) const override;
    EndText DescribeEnd(const GameEnd& i_End, bool i_bWon) const override;
    void Visit(Fields& v) override;

private:
    int CountLivesTakenBy(const Team& i_Team) const;
    bool DoCrashesMislead() const;
    float m_DpsWeight = 1, m_HpWeight = 0.1f; // what a bot looks at when it chooses an aircraft
    int m_KillsToWin = 0;
    DamageScores m_Scores;
};

} // namespace game
