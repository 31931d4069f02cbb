/*
 * The mode places the targets of both teams, follows them, and judges the match by how many stand
 * and how healthy they are. Preparation places the targets, the start sets up the scores and
 * subscribes to each target, and CheckEnd then looks for a ruined side or a lost fleet. Health is
 * read from the targets whenever it is asked for, so the end, the leader and the tie all rest on
 * their present state. Where health is equal, the damage done to aircraft decides.
 */
#include "game/match/modes/annihilation.h"

#include "game/match/modes/ground_targets.h"
#include "game/match/modes/map_objects.h"
#include "game/match/network/resyncable_fields.h"
#include "game/match/rules/game_mode_client.h"
#include "game/match/rules/game_mode_maps_utility.h"
#include "game/match/rules/match_reports.h"
#include "game/match/rules/parameter_fields.h"
#include "game/match/rules/team_strength.h"

namespace game {

template <class F>
static void ForAllTeams(F i_Call) {
    for (int i = 0; i < TeamManager::teamCountMain(); ++i) i_Call(*TeamManager::GetTeamByIndexMain(i));
}

// --- the match ---

float AnnihilationGameMode::ReadConfig(const MatchParameters& i_Parameters) {
    AnnihilationRules rules;
    ReadRules(i_Parameters, rules);
    return rules.gameDuration;
}
// Without a map the loop runs over an empty list, and nothing is added to the bundles.
void AnnihilationGameMode::Bundles(std::vector<std::string>& io_Bundles) const {
    const auto map = GameModeMapsUtility::GetMapOf<PTD_AnnihilationGameModeMap>(*this);
    for (const auto& team : map ? map->groundTargets : std::vector<std::vector<PlacedUnitGroup>>())
        MapObjects::ListBundles(team, io_Bundles);
}
Routine AnnihilationGameMode::Prepare() {
    const auto map = GameModeMapsUtility::GetMapOf<PTD_AnnihilationGameModeMap>(*this);
    if (map) co_await GroundTargets::Place(map->groundTargets);
}
// Scores are set up before they start to listen. A synchronised start skips the setup, since the
// scores come through Sync then, but it still needs the listeners.
void AnnihilationGameMode::OnStarted(bool i_bSynchronised) {
    if (!i_bSynchronised) SetupScores();
    m_Scores.Start(combat(), statistics());
    // Targets that exist already are followed here, those registered afterwards through the event
    // below; both ways are needed, or some destroyed targets would not be credited.
    GroundTargets::ForAll([this](GroundTarget& target) { Follow(target); });
    if (auto* targets = GroundTargetManager::instance())
        targets->onRegisteredEvent().Subscribe(this, &AnnihilationGameMode::Follow); // one that arrives late
}
// All targets of the enemies together are worth as much as all their aircraft.
void AnnihilationGameMode::SetupScores() {
    std::vector<TeamScore> scores;
    ForAllTeams([&](const Team& team) {
        // One score is added for each team in the order of the index, so the size of the list is
        // the index of the team at hand. Skipping a team in this loop would shift the index for
        // those that follow.
        const float aircrafts = TeamStrength::OfOthers(*TeamManager::instance(), int(scores.size())).hp;
        float targets = 0;
        GroundTargets::ForAll([&](const GroundTarget& target) {
            if (target.referenceTeam() == &team) return;
            float total = 0, current = 0;
            target.ComputeTotalAndCurrentHealth(total, current);
            targets += total;
        });
        // The last figure weighs damage to targets. Enemies with 5000 hp of aircraft and 400 of
        // targets give 5000 / 400 = 12.5 a point, and a highest score of 10000. Without enemy
        // targets it is 1, which avoids a division by zero.
        scores.push_back({team.teamName(), 2 * aircrafts, 0, targets > 0 ? aircrafts / targets : 1});
    });
    m_Scores.Setup(std::move(scores));
}
void AnnihilationGameMode::Follow(GroundTarget& i_Target) {
    i_Target.onGroundTargetDestroyedEvent().Subscribe(this, &AnnihilationGameMode::OnGroundTargetDestroyed);
}
void AnnihilationGameMode::OnGroundTargetDestroyed(GroundTarget&, const EntityHealthDamageSource& i_Source) {
    // A target that falls before the start or after the end earns nobody anything.
    if (!bGameStarted() || bGameEnded()) return;
    statistics().Credit(i_Source, [](CombatCounts& c) { ++c.groundTargetsDestroyed; });
    if (client()) MatchReports::Did(*client(), "KilledObjective", i_Source);
}

// --- who wins ---

std::vector<const Team*> AnnihilationGameMode::FindHealthiestTeams() const {
    std::vector<const Team*> teams;
    // A team at zero still equals this start value, so when all targets are gone all teams are
    // returned as equals. Healths of 100, 250 and 250 give the last two: the first is cleared away
    // by the better one, and the third joins it.
    float best = 0;
    ForAllTeams([&](const Team& team) {
        const float health = GroundTargets::SumCurrentHealth(team);
        if (health < best) return;
        if (health > best) teams.clear();
        best = health;
        teams.push_back(&team);
    });
    return teams;
}
std::string AnnihilationGameMode::FindHardestFighters(const std::vector<const Team*>& i_Teams) const {
    const TeamStats* best = nullptr; // of equals the first
    for (const Team* team : i_Teams) {
        const TeamStats* stats = statistics().GetTeam(team->teamName());
        // Teams without statistics are passed over; if none has any, the name stays empty.
        if (stats && (!best || stats->SumDamageToAircrafts() > best->SumDamageToAircrafts())) best = stats;
    }
    return best ? best->teamName : "";
}
std::optional<GameEnd> AnnihilationGameMode::CheckEnd() {
    // Who stands alone at the top; nobody when two are equal, or nothing stands at all.
    auto findHealthiest = [this]() -> std::string {
        const auto best = FindHealthiestTeams();
        return best.size() == 1 && GroundTargets::SumCurrentHealth(*best.front()) > 0 ? best.front()->teamName() : "";
    };
    // Targets are judged before fleets, so a side that loses its last target and its last aircraft
    // between two checks loses by its targets.
    int ruined = 0;
    ForAllTeams([&](const Team& team) { ruined += GroundTargets::CountAlive(team) == 0; });
    if (ruined == 1) return GameEnd{findHealthiest(), int32_t(EndReason::GroundTargets)};
    // Several sides were ruined between two checks, so health no longer tells them apart.
    if (ruined > 1) {
        std::vector<const Team*> teams;
        ForAllTeams([&](const Team& team) { teams.push_back(&team); });
        return GameEnd{FindHardestFighters(teams), int32_t(EndReason::GroundTargets)};
    }
    const Fleets fleets = CountFleets();
    // A last fleet without a team name does not end the match.
    if (fleets.count == 1 && !fleets.lastTeamName.empty())
        return GameEnd{fleets.lastTeamName, int32_t(EndReason::DestroyFleet)};
    // Nobody has aircraft left, but targets stand on each side, so their health decides; with
    // equal health the winner's name is empty.
    if (fleets.count == 0) return GameEnd{findHealthiest(), int32_t(EndReason::DestroyFleet)};
    return {};
}
std::string AnnihilationGameMode::WinnerAtTimeExpired() const {
    const auto best = FindHealthiestTeams();
    // Only the teams that share the best health are compared by damage, not the others.
    return best.size() == 1 ? best.front()->teamName() : FindHardestFighters(best);
}
std::optional<AnnihilationGameMode::HiddenLeader> AnnihilationGameMode::FindHiddenLeader() const {
    const auto best = FindHealthiestTeams();
    // Equal health: the lead can only come from the fight in the air, and while the best has done
    // no damage there is no leader.
    if (best.size() != 1) {
        const TeamStats* fighters = statistics().GetTeam(FindHardestFighters(best));
        if (!fighters || fighters->SumDamageToAircrafts() == 0) return {};
        return HiddenLeader{fighters->teamName, false};
    }
    const int standing = GroundTargets::CountAlive(*best.front());
    bool bHidden = false;
    // An equal number hides the lead as well as a greater one. One target with 200 health leads
    // two with 50 each, though the count says 1 against 2; with 2 against 1 in its favour the
    // count tells the truth, and nothing is returned.
    ForAllTeams(
        [&](const Team& team) { bHidden |= &team != best.front() && GroundTargets::CountAlive(team) >= standing; });
    if (!bHidden) return {};
    return HiddenLeader{best.front()->teamName(), true};
}

// This is not stored but worked out from the reason of the end and the present health, so it is
// false until the match has ended by time.
bool AnnihilationGameMode::HasTieBeenDecided() const {
    return end().reason == c_TimeExpired && FindHealthiestTeams().size() > 1;
}

// --- what travels, and what is told ---

void AnnihilationGameMode::Sync(SyncFields& v) { // a target's team and units are in what it was made with
    m_Scores.Visit(v);
}
void AnnihilationGameMode::FillResults(GameModeResults& o_Results) const {
    GameMode::FillResults(o_Results);
    o_Results.numGroundTargets = GroundTargetManager::groundTargetCountMain();
    ForAllTeams([&](const Team& team) {
        TeamResults& results = o_Results.GetOrAddTeam(team.teamName());
        // Each target is counted once for each team, either as its own or as an enemy's.
        GroundTargets::ForAll([&](const GroundTarget& target) {
            ++(target.referenceTeam() == &team ? results.groundTargets : results.enemyGroundTargets);
        });
    });
    o_Results.bEvenTargets = HasTieBeenDecided();
    m_Scores.FillResults(o_Results);
    o_Results.modeKeys = {{"nTGT", "eTGT"}, {"nGT", "nEGT", "rMS", "s"}, {"gt", "s"}};
}
std::string AnnihilationGameMode::DescribeScore(const Team& i_Team) const {
    return std::to_string(GroundTargets::CountAlive(i_Team));
}
float AnnihilationGameMode::Progress(const Team& i_Team) const {
    return GroundTargets::PartLeft(i_Team);
}
EndText AnnihilationGameMode::DescribeEnd(const GameEnd& i_End, bool i_bWon) const {
    return MakeEndText(HasTieBeenDecided() ? "hud_annihilation_endbattle_{0}_tie_" : "hud_annihilation_endbattle_{0}_",
                       i_End, i_bWon);
}

} // namespace game

template struct engine::Class<game::AnnihilationGameMode>;
