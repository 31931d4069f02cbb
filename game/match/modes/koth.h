// Teams take points on the ground from each other, which earn as long as they are held. Whoever has earned enough wins, or
// holds all points for a while, or is the last with aircraft; when the time is over, the highest score.
//
// The aces' variant is the same with other values: nobody is helped with the aim.
#pragma once

#include "game/match/modes/koth_scores.h"
#include "game/match/rules/game_mode.h"

namespace game {

class ControlPoint;

class KothGameMode final : public GameMode {
public:
    enum class EndReason : int32_t { Unknown, TimeExpired, Annihilation, Score, Supremacy };
    ENUM_NAMES_FRIEND(EndReason)

    const char* modeKey() const override { return "gm-koth"; }
    std::string NameOfEnd(int32_t i_Reason) const override { return NameOf(EndReason(i_Reason)); }
    bool bAimAssist() const override { return m_bAimAssist; }
    const KothScores& scores() const { return m_Scores; }
    std::string FindTeamWithMostPoints(int* o_Count = nullptr) const; // empty: several have as many

    // Of the team that holds every point; none while there is no such team, or too little time.
    const std::string& winningForControlPointsTeamName() const { return m_WinTimer.teamName; }
    bool bWinningForControlPoints() const { return m_WinTimer.remaining >= 0; }
    float winningForControlPointsRemainingTime() const { return m_WinTimer.remaining; } // s; -1: none

    float ReadConfig(const MatchParameters& i_Parameters) override;
    void Bundles(std::vector<std::string>& io_Bundles) const override;
    Routine Prepare() override;
    void OnStarted(bool i_bSynchronised) override;
    void Step(float i_DeltaTime) override;
    void Sync(SyncFields& v) override;
    void State(Fields& v) override;
    void OnState(float i_Delay) override;
    void OnSynchronised(float i_Delay) override;
    void FillResults(GameModeResults& io_Results) const override;

    std::optional<GameEnd> CheckEnd() override;
    std::string WinnerAtTimeExpired() const override;

    bool IsWinning(const Team& i_Team) const override;
    float Progress(const Team& i_Team) const override; // half of it is a draw: the two bars push against each other
    int Lead(const Team& i_Team) const override;
    float TimeToVictory(const Team& i_Team) const override;
    int CountObjectives(const CombatCounts& i_Counts) const override { return i_Counts.controlPointsConquered; }
    std::string DescribeScore(const Team& i_Team) const override;
    EndText DescribeEnd(const GameEnd& i_End, bool i_bWon) const override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Follow(ControlPoint& i_Point);
    void OnControlChanged(ControlPoint&, float, const EntityHealthDamageSource& i_Source, Team*, Team* i_Holder);
    void UpdateWinTimer();
    void OnWinTimerStarted(const NetworkObjectEvent& i_Event);
    void OnWinTimerStopped(const NetworkObjectEvent&) { m_WinTimer = {}; }

    std::string m_Texts = "koth"; // in the keys of how it ended
    bool m_bAimAssist = true;
    float m_WinForControlPointsTime = 0;
    struct WinTimer {
        float remaining = -1;
        std::string teamName;
        void Visit(Fields& v);
    } m_WinTimer;
    KothScores m_Scores;
    struct ReceivedScore {
        float score = 0, rate = 0; // a second
        void Visit(Fields& v);
    };
    std::vector<ReceivedScore> m_Received;
};

} // namespace game
