/*
 * Runs the thinking of one team, a step at a time. A step takes in the match, settles which
 * missions run, releases bots that can't go on, gives free ones to the missions and lets the
 * executor work on the squads. Lasting squads are filled first; temporary ones take in bots left
 * over, and these can be drawn off again later. Squads point to their mission, so a squad has to
 * go before its mission is recycled.
 */
#include "game/match/team/match_team_ai.h"

#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/rules/game_mode.h"
#include "game/match/team/mission_ai.h"

namespace game {

MatchTeamAi::MatchTeamAi(const GameMode& i_GameMode, const Team& i_Team, const StrategyTreeConfig& i_Plan)
    : m_Plan(i_Plan) {
    m_Match.gameMode = &i_GameMode;
    m_Match.referenceTeam = &i_Team;
}
void MatchTeamAi::Step(float i_DeltaTime, bool i_bCanComputeMissions) {
    LookAround();
    if (i_bCanComputeMissions) m_Plan.Execute(m_Match, m_Assignment, m_PlannedMissions);
    PlanMissions();
    ReleaseBots();
    FillMissions();
    for (const auto& squad : m_Squads) m_Executor.Execute(*squad, i_DeltaTime);
    for (const auto& squad : m_TemporarySquads) m_Executor.Execute(*squad, i_DeltaTime);
    // Comes after the squads, so a helper's new target isn't overwritten by their orders in the
    // same step.
    m_Cover.Look(m_Match, i_DeltaTime);
    for (BotAi& bot : m_AllBots) m_Cover.Order(bot);
}

void MatchTeamAi::LookAround() {
    m_Match.players.clear();
    m_Match.opponentPlayers.clear();
    // Whoever isn't on this team goes to the opponents, even without a team; the ground targets
    // below are split the same way.
    for (const auto& player : m_Match.gameMode->players())
        (player->team() == m_Match.referenceTeam ? m_Match.players : m_Match.opponentPlayers)
            .push_back({player.get(), player->currentAircraft()});
    m_Match.controlPoints.clear();
    for (int i = 0; i < ControlPointManager::controlPointCountMain(); ++i)
        if (ControlPoint* point = ControlPointManager::GetControlPointByIndexMain(i))
            m_Match.controlPoints.push_back(point);
    m_Match.allyGroundTargets.clear();
    m_Match.opponentGroundTargets.clear();
    for (int i = 0; i < GroundTargetManager::groundTargetCountMain(); ++i)
        if (GroundTarget* target = GroundTargetManager::GetGroundTargetByIndexMain(i))
            (target->referenceTeam() == m_Match.referenceTeam ? m_Match.allyGroundTargets
                                                              : m_Match.opponentGroundTargets)
                .push_back(target);
    const AircraftSpawnPoints* spawnPoints = MapReferences::aircraftSpawnPointsMain();
    const TeamManager* teams = TeamManager::instance();
    const Transform* root = spawnPoints && teams ? spawnPoints->GetRoot(teams->GetTeamIndex(&refTeam())) : nullptr;
    m_Match.teamSpawnPosition = root ? root->position() : Vector3();
}

// --- missions and squads that stay, and those that are over ---

template <class F>
void MatchTeamAi::DissolveSquads(F i_IsOver) {
    for (SquadList* squads : {&m_Squads, &m_TemporarySquads}) {
        // Recycling leaves a null in the list, swept out after the loop, so the list keeps its
        // length while it is walked.
        for (auto& squad : *squads)
            if (i_IsOver(*squad)) m_SpareSquads.Recycle(std::move(squad));
        std::erase(*squads, nullptr);
    }
}
void MatchTeamAi::PlanMissions() {
    for (auto& planned : m_PlannedMissions) // a target may have gone since the plan saw it
        if (!planned->IsMissionValid()) m_SpareMissions.Recycle(std::move(planned));
    std::erase(m_PlannedMissions, nullptr);
    for (auto& planned : m_PlannedMissions) {
        // Missions matched before are null by now and passed over, so two equal plans can't claim
        // the same one.
        auto same = std::ranges::find_if(
            m_Missions, [&](const auto& i_Mission) { return i_Mission && i_Mission->IsEqualTo(*planned); });
        if (same == m_Missions.end()) continue;
        // A mission that goes on keeps its old object, because its squads point to it. With A and
        // D running and A and B planned, the old A takes its double's place in the plan; after the
        // swap below A and B run, and D is left among the planned ones as over.
        std::swap(planned, *same);
        m_SpareMissions.Recycle(std::move(*same));
    }
    std::swap(m_Missions, m_PlannedMissions);
    std::erase(m_PlannedMissions, nullptr);
    // Squads are matched by the address of their mission, so this happens before the ended
    // missions are recycled.
    DissolveSquads([&](const SquadAi& i_Squad) {
        return std::ranges::any_of(m_PlannedMissions,
                                   [&](const auto& i_Over) { return i_Over.get() == i_Squad.mission(); });
    });
    for (auto& over : m_PlannedMissions) m_SpareMissions.Recycle(std::move(over));
    m_PlannedMissions.clear();
}
void MatchTeamAi::ReleaseBots() {
    for (BotAi& bot : m_AllBots) {
        SquadAi* squad = bot.squad();
        if (!squad) continue;
        const Aircraft* aircraft = bot.aircraft();
        const MissionAi& mission = *squad->mission();
        // The rules can call a bot off a lasting mission; from a temporary squad it is released
        // here just for want of an aircraft.
        if (!aircraft || (!squad->bIsTemporary() && mission.rules->MustLeave(mission.target, *aircraft)))
            squad->RemoveBot(bot);
    }
    DissolveSquads([](const SquadAi& i_Squad) { return i_Squad.botCount() == 0; });
}

// --- who does what ---

SquadAi* MatchTeamAi::Find(const SquadList& i_Squads, const MissionAi& i_Mission) {
    auto found = std::ranges::find(i_Squads, &i_Mission, &SquadAi::mission);
    return found == i_Squads.end() ? nullptr : found->get();
}
SquadAi& MatchTeamAi::NewSquad(SquadList& io_Squads, const MissionAi& i_Mission) {
    SquadAi& squad = *io_Squads.emplace_back(m_SpareSquads.New());
    squad.Begin(i_Mission, &io_Squads == &m_TemporarySquads);
    return squad;
}
void MatchTeamAi::FillMissions() {
    m_FreeBots.clear();
    // Bots in temporary squads count as free, so a mission short of bots can take them.
    for (BotAi& bot : m_AllBots)
        if (bot.aircraft() && (!bot.squad() || bot.squad()->bIsTemporary())) m_FreeBots.push_back(&bot);
    // Missions are served in the order of their list, so earlier ones pick first.
    for (const auto& mission : m_Missions) {
        if (m_FreeBots.empty()) break;
        SquadAi* squad = Find(m_Squads, *mission);
        if (squad && squad->IsReadyForMission()) continue;
        FillSquad(squad ? *squad : NewSquad(m_Squads, *mission));
    }
    for (BotAi* bot : m_FreeBots)
        if (!bot->squad()) FindCompany(*bot);
    // A squad just made may have found no bot that its mission accepts, and temporary ones may
    // have lost their last.
    DissolveSquads([](const SquadAi& i_Squad) { return i_Squad.botCount() == 0; });
}
void MatchTeamAi::FillSquad(SquadAi& io_Squad) {
    const MissionAi& mission = *io_Squad.mission();
    m_Candidates.clear();
    for (BotAi* bot : m_FreeBots)
        if (mission.rules->Accepts(mission.target, *bot->aircraft()))
            m_Candidates.emplace_back(mission.rules->Rank(mission.target, *bot->aircraft()), bot);
    SortInPlace(m_Candidates, [](const auto& a, const auto& b) { return a.first > b.first; });
    for (auto [rank, bot] : m_Candidates) {
        if (io_Squad.IsReadyForMission()) return;
        // It leaves its temporary squad first, so it isn't in two at once. Candidates are a list
        // of their own, which lets the free list shrink inside this loop.
        if (bot->squad()) bot->squad()->RemoveBot(*bot);
        io_Squad.AddBot(*bot);
        std::erase(m_FreeBots, bot);
    }
}
void MatchTeamAi::FindCompany(BotAi& io_Bot) {
    constexpr float c_LeastAffinity = 0.5f;
    const MissionAi* best = nullptr;
    float bestAffinity = c_LeastAffinity;
    int fewest = 0;
    for (const auto& mission : m_Missions) {
        const float affinity = mission->rules->EvaluateAffinity(*io_Bot.aircraft());
        const SquadAi* squad = Find(m_TemporarySquads, *mission);
        const int count = squad ? squad->botCount() : 0;
        // An affinity of 0.5 is just enough, and a tie goes to the mission with fewer temporary
        // bots. With 0.6, 0.8 and 0.8 and 0, 2 and 1 bots, the third wins.
        if (affinity < bestAffinity || (best && affinity == bestAffinity && count >= fewest)) continue;
        best = mission.get();
        bestAffinity = affinity;
        fewest = count;
    }
    // If no mission reaches that affinity, the bot stays without a squad in this step.
    if (!best) return;
    SquadAi* squad = Find(m_TemporarySquads, *best);
    (squad ? *squad : NewSquad(m_TemporarySquads, *best)).AddBot(io_Bot);
}

} // namespace game
