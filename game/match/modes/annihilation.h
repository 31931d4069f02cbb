// Both teams have targets on the ground, and each tries to destroy the other's. A team loses when none of its own is left, or
// none of its aircraft; when the time is over, the team wins whose targets are in the better state.
#pragma once

#include "game/match/rules/damage_scores.h"
#include "game/match/rules/game_mode.h"

namespace game {

class GroundTarget;

class AnnihilationGameMode final : public GameMode {
public:
    enum class EndReason : int32_t { Unknown, TimeExpired, DestroyFleet, GroundTargets };
    ENUM_NAMES_FRIEND(EndReason)

    const char* modeKey() const override { return "gm-annihilation"; }
    std::string NameOfEnd(int32_t i_Reason) const override { return NameOf(EndReason(i_Reason)); }
    const DamageScores& scores() const { return m_Scores; }

    float ReadConfig(const MatchParameters& i_Parameters) override;
    void Bundles(std::vector<std::string>& io_Bundles) const override;
    Routine Prepare() override;
    void OnStarted(bool i_bSynchronised) override;
    void Sync(SyncFields& v) override;
    void FillResults(GameModeResults& io_Results) const override;

    std::optional<GameEnd> CheckEnd() override;
    std::string WinnerAtTimeExpired() const override;
    struct HiddenLeader {
        std::string teamName;
        bool bByTargets; // their state, else what its pilots did to aircraft, since all targets are in the same
    };
    // Who would win if the time were over, while the number of targets that stand does not say so. None: it does, or all are equal.
    std::optional<HiddenLeader> FindHiddenLeader() const;

    std::string DescribeScore(const Team& i_Team) const override; // how many of its targets stand
    float Progress(const Team& i_Team) const override;            // what is left of them
    int CountObjectives(const CombatCounts& i_Counts) const override { return i_Counts.groundTargetsDestroyed; }
    EndText DescribeEnd(const GameEnd& i_End, bool i_bWon) const override;

private:
    bool HasTieBeenDecided() const; // by what the pilots did to aircraft, when the time was over
    void SetupScores();
    void Follow(GroundTarget& i_Target);
    void OnGroundTargetDestroyed(GroundTarget& i_Target, const EntityHealthDamageSource& i_Source);
    std::vector<const Team*> FindHealthiestTeams() const; // of their targets; several when they are equal
    std::string FindHardestFighters(const std::vector<const Team*>& i_Teams) const;

    DamageScores m_Scores;
};

} // namespace game
