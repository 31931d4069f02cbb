/*
 * Runs a match of one team, index 0, against waves of bots that have a team of their own.
 * ReadConfig builds the waves and their pilots, on which the other steps rest. During the match
 * Step decides on the master when a wave is due and fires an event; the handlers change the
 * schedule, and the master launches the bots. Times are seconds left in the match, so later means
 * smaller. CheckEnd looks at the targets, the hangars and the bots alive.
 */
#include "game/match/modes/total_defense.h"

#include "game/common/bundle_names.h"
#include "game/match/ai/aim_assist.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/tasks/aircraft_action.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/modes/ground_targets.h"
#include "game/match/modes/map_objects.h"
#include "game/match/modes/wave_pilots.h"
#include "game/match/network/network.h"
#include "game/match/network/resyncable_fields.h"
#include "game/match/rules/aircraft_launch.h"
#include "game/match/rules/aircraft_order.h"
#include "game/match/rules/game_mode_maps_utility.h"
#include "game/match/rules/parameter_fields.h"

#include <algorithm>

namespace game {

using EventId = NetworkObjectEventId;

// Who joins a running match gets its schedule from here, as OnStarted plans no wave for it; a
// field left out would keep its default there.
void TotalDefenseGameMode::Schedule::Visit(Fields& v) {
    v("current", current);
    v("next", next);
    v("nextRequestTime", nextRequestTime);
}
void TotalDefenseGameMode::OnEnabled() {
    GameMode::OnEnabled();
    onAircraftTakenEvent().Subscribe(this, &TotalDefenseGameMode::SetUpAircraft);
    if (auto* network = GetComponent<NetworkObject>()) {
        network->RegisterOnEvent(this, &TotalDefenseGameMode::OnNextWaveTimerReached,
                                 EventId::TOTALDEFENSE_NEXT_WAVE_TIMER_REACHED);
        network->RegisterOnEvent(this, &TotalDefenseGameMode::OnNextWaveTimeUpdated,
                                 EventId::TOTALDEFENSE_NEXT_WAVE_TIME_UPDATED);
    }
}
void TotalDefenseGameMode::OnDisabled() {
    if (auto* network = GetComponent<NetworkObject>()) {
        network->UnregisterFromEvent(this, &TotalDefenseGameMode::OnNextWaveTimeUpdated,
                                     EventId::TOTALDEFENSE_NEXT_WAVE_TIME_UPDATED);
        network->UnregisterFromEvent(this, &TotalDefenseGameMode::OnNextWaveTimerReached,
                                     EventId::TOTALDEFENSE_NEXT_WAVE_TIMER_REACHED);
    }
    onAircraftTakenEvent().Unsubscribe(this, &TotalDefenseGameMode::SetUpAircraft);
    GameMode::OnDisabled();
}

// --- the match ---

float TotalDefenseGameMode::ReadConfig(const MatchParameters& i_Parameters) {
    TotalDefenseRules rules;
    ReadRules(i_Parameters, rules);
    m_ToNextWaveDestroyPercentage = rules.toNextWaveDestroyPercentage;
    for (const std::string& id : rules.playerModifiers) {
        // Modifiers go to the players present now. The bots are added further down; if they were
        // here already, they would get them too. An unknown id is passed over.
        if (!GamePlayFab::Get<PTD_Modifiers>()->GetEntryById(id)) continue;
        for (const auto& player : players()) player->competitor().data.activeModifiers.push_back({.modifierId = id});
    }
    // The rules give the points relative to the map's centre, so they are turned, then moved,
    // before Setup gets them. Without a turn, a centre at x 1000 and a point at x 200 make 1200.
    for (Vector3& point : rules.waveSpawnPoints)
        point = MapReferences::mapCenterMain() + MapReferences::mapCenterRotationMain() * point;
    // The wave events carry just an index, so the sides have to build the same waves from the
    // match's seed.
    const int32_t seed = matchConfigCmd() ? matchConfigCmd()->m_GameSeed : 0;
    m_WaveDirector.Setup(rules.waveDirectorId, mapTier(), seed, rules.waveSpawnPoints);
    m_WavesTeam = WavePilots::CreateTeam(m_WaveDirector);
    for (int i = 0; i < m_WavesTeam->competitorCount(); ++i) AddPlayerInstance(*m_WavesTeam->GetCompetitorByIndex(i));
    m_WaveDirector.ForAllAircrafts([](const WaveAircraft& aircraft, int, int, int) { // loaded before they are needed
        Network::Pool(BuildAircraftPrefabName(aircraft.aircraft.aircraftId));
    });
    return rules.gameDuration;
}
void TotalDefenseGameMode::Bundles(std::vector<std::string>& io_Bundles) const {
    const auto map = GameModeMapsUtility::GetMapOf<PTD_TotalDefenseGameModeMap>(*this);
    if (map) MapObjects::ListBundles(map->groundTargets, io_Bundles);
    // Reads what ReadConfig has set up, so that has to run first.
    m_WaveDirector.ForAllAircrafts([&](const WaveAircraft& aircraft, int, int, int) {
        const std::string& id = aircraft.aircraft.aircraftId;
        MapObjects::AddBundle(AssetBundleUtility::BuildAircraftMainBundleName(id), io_Bundles);
        if (client()) MapObjects::AddBundle(AssetBundleUtility::BuildAircraftSkinBundleName(id, "default"), io_Bundles);
    });
}
Routine TotalDefenseGameMode::Prepare() {
    const auto map = GameModeMapsUtility::GetMapOf<PTD_TotalDefenseGameModeMap>(*this);
    if (!map) co_return;
    std::vector<std::vector<PlacedUnitGroup>> targets(1, map->groundTargets);
    co_await GroundTargets::Place(std::move(targets));
}
void TotalDefenseGameMode::OnStarted(bool i_bSynchronised) {
    // Brings next from -1 to 0. With 600 s to play and an offset of 5, the first wave is due at
    // 595 s left.
    if (!i_bSynchronised) ScheduleNextWave(gameDuration()); // who comes back knows it already
    combat().aircrafts.onDamagedEvent().Subscribe(this, &TotalDefenseGameMode::OnAircraftDamaged);
    combat().aircrafts.onDestroyedEvent().Subscribe(this, &TotalDefenseGameMode::OnAircraftDestroyed);
}

// --- waves ---

int TotalDefenseGameMode::GetNumWavePlayerInstancesAlive() const {
    return int(std::ranges::count_if(players(), [](const auto& player) {
        // A negative wave index marks those who are no wave bots. A bot without an aircraft does
        // not count as alive.
        return player->competitor().waveGroupIndex >= 0 && player->currentAircraftGo() &&
               EntityHealth::IsAlive(player->currentAircraftGo());
    }));
}
int TotalDefenseGameMode::CountToDestroyForNextWave() const {
    const auto progress =
        m_WaveDirector.GetWaveAircraftToDestroyCount(m_Schedule.current, m_ToNextWaveDestroyPercentage);
    // released - toDestroy is how many may still fly. With 10 released and 7 to destroy that is 3:
    // if 5 are alive, 2 more must fall, and with 3 or fewer the result is 0.
    return std::max(GetNumWavePlayerInstancesAlive() - (progress.released - progress.toDestroy), 0);
}
void TotalDefenseGameMode::ScheduleNextWave(float i_RemainingTime) {
    ++m_Schedule.next;
    m_Schedule.nextRequestTime = i_RemainingTime;
    // The offset counts from the wave before, not from the start: 300 s left and an offset of 60
    // make 240. Past the last group the time stays as it is, and Step returns before reading it.
    if (const WaveGroup* group = m_WaveDirector.GetWaveGroupByIndex(m_Schedule.next))
        m_Schedule.nextRequestTime -= group->spawnTimeOffset;
}
void TotalDefenseGameMode::Step(float) {
    const auto* network = GetComponent<NetworkObject>();
    if (!Network::bIsMaster() || !network || bAllWaveGroupsRequested()) return;
    if (!m_WaveDirector.GetWaveGroupByIndex(m_Schedule.next) || CountToDestroyForNextWave() > 0) return;
    constexpr float c_Pause = 10; // s under a clear sky
    const float remaining = remainingGameTime(), early = std::max(remaining - c_Pause, 0.f);
    // A wave is due when the time left has sunk below the planned one. Otherwise an empty sky
    // brings it forward: at 200 s left, one planned for 150 is moved to 190. Once that is applied
    // the plan is no longer below early, so the event does not repeat with every step. The test of
    // current keeps the first wave from being hurried, as nobody flies before it. The handlers
    // read the values by position, so their order must stay.
    if (m_Schedule.nextRequestTime > remaining)
        network->FireEvent(EventId::TOTALDEFENSE_NEXT_WAVE_TIMER_REACHED,
                           {Network::serverTime(), remaining, m_Schedule.next});
    else if (m_Schedule.current >= 0 && m_Schedule.nextRequestTime < early && GetNumWavePlayerInstancesAlive() == 0)
        network->FireEvent(EventId::TOTALDEFENSE_NEXT_WAVE_TIME_UPDATED,
                           {Network::serverTime(), remaining, m_Schedule.nextRequestTime, early});
}
void TotalDefenseGameMode::OnNextWaveTimerReached(const NetworkObjectEvent& i_Event) {
    // current has to be set before bAllWaveGroupsRequested, which reads it. The time left comes
    // from the event and not from this side's clock, so a late arrival still leads to the same
    // schedule.
    m_Schedule.current = i_Event.Get<int32_t>(2);
    const WaveGroup* group = m_WaveDirector.GetWaveGroupByIndex(m_Schedule.current);
    if (!bAllWaveGroupsRequested()) ScheduleNextWave(i_Event.Get<float>(1));
    // The schedule is kept on every side that gets the event, but the master alone launches, or
    // the bots would come more than once.
    if (!group || !Network::bIsMaster()) return;
    Vector3 goal;
    GroundTargets::ForAll([&](const GroundTarget& target) {
        // Adds up to the mean: two targets at x 100 and 300 give 50 + 150 = 200.
        goal += target.transform().position() / float(GroundTargetManager::groundTargetCountMain());
    });
    WavePilots::Launch(*group, *m_WavesTeam, goal);
}
std::string TotalDefenseGameMode::WaveMessage() const {
    const WaveGroup* group = m_WaveDirector.GetWaveGroupByIndex(m_Schedule.current);
    if (!group) return "";
    // Tested before the wave's own words and the boss, so the last wave is told as the final one
    // whatever it holds.
    if (bAllWaveGroupsRequested()) return "hud_message_final_wave_incoming";
    const auto entry = GamePlayFab::Get<PTD_WaveGroups>()->GetEntryById(group->id);
    if (entry && !entry->translationKey.empty()) return entry->translationKey; // one that has words of its own
    return group->HasBoss() ? "hud_message_boss_wave_incoming" : "hud_message_wave_incoming";
}
void TotalDefenseGameMode::OnNextWaveTimeUpdated(const NetworkObjectEvent& i_Event) {
    m_Schedule.nextRequestTime = i_Event.Get<float>(3);
}
void TotalDefenseGameMode::SetUpAircraft(PlayerInstance& i_Player) {
    // Needs an aircraft in place, which Sync checks before it calls. Turning off evasion is for
    // any aircraft with such an AI; what follows the wave test is for wave bots.
    SceneObject& aircraft = *i_Player.currentAircraftGo();
    auto* ai = aircraft.GetComponent<AircraftAI>();
    auto* mode = ai ? ai->GetAiModeEntryByAiMode(AiMode::TeamAgent) : nullptr;
    if (mode && mode->behaviorTree()) // nobody turns away from what is to be attacked or protected
        mode->behaviorTree()->SetVariable(AiVariable::ShouldEvade, false);
    if (i_Player.competitor().waveGroupIndex < 0) return;
    if (auto* team = aircraft.GetComponent<TeamComponent>()) team->SetCustomTeam(m_WavesTeam.get());
    AircraftAimAssistUtility::ApplyOptions(i_Player.currentAircraft(), 0, false);
}

// --- what is counted ---

void TotalDefenseGameMode::OnAircraftDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                                             const EntityDamagedEventParams& i_Params) {
    const auto* victim = i_Health.GetComponent<Aircraft>();
    if (!victim || !victim->settings().bIsWaveBoss) return;
    statistics().Credit(i_Source,
                        [damage = i_Params.clampedDamage()](CombatCounts& c) { c.damageDealtToBosses += damage; });
}
void TotalDefenseGameMode::OnAircraftDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                                               const EntityDamagedEventParams&) {
    const auto* victim = i_Health.GetComponent<Aircraft>();
    if (!victim) return;
    if (victim->settings().bIsWaveBoss) {
        statistics().Credit(i_Source, [](CombatCounts& c) { ++c.destroyedBosses; });
        Announce("hud_message_wave_boss_destroyed");
    }
    const int group = victim->settings().waveGroupIndex;
    // A wave is noted when none of its aircraft lives any more. The search keeps an index from
    // being entered twice, since the results take the length of the list as the number of waves
    // destroyed. A negative index belongs to no wave and is left out.
    if (group >= 0 && !IsWaveGroupAlive(group) && std::ranges::count(m_DestroyedWaveIndices, group) == 0)
        m_DestroyedWaveIndices.push_back(group);
}
bool TotalDefenseGameMode::IsWaveGroupAlive(int i_GroupIndex) {
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        const Aircraft* aircraft = AircraftManager::GetAircraftMain(i);
        if (aircraft && aircraft->settings().waveGroupIndex == i_GroupIndex &&
            EntityHealth::IsAlive(&aircraft->object()))
            return true;
    }
    return false;
}

// --- who wins ---

std::optional<GameEnd> TotalDefenseGameMode::CheckEnd() {
    // Losses are tested before the victory: if the last target and the last bot fall in the same
    // step, the match is lost. The empty name says that nobody has won.
    if (const Team* team = TeamManager::GetTeamByIndexMain(0)) {
        if (GroundTargets::CountAlive(*team) == 0) return GameEnd{"", int32_t(EndReason::GroundTargetsDestroyed)};
        // Compared by team because players() holds the bots too, whose aircraft must not keep the
        // defenders in the match.
        const bool bHasAircraft = std::ranges::any_of(
            players(), [&](const auto& player) { return player->team() == team && !player->bIsHangarEmpty(); });
        if (!bHasAircraft) return GameEnd{"", int32_t(EndReason::TeamFleetDestroyed)};
    }
    // An empty sky between two waves is no victory, so the last wave must have been requested.
    if (bAllWaveGroupsRequested() && GetNumWavePlayerInstancesAlive() == 0)
        return GameEnd{WinnerAtTimeExpired(), int32_t(EndReason::AllWavesDestroyed)};
    return {};
}
std::string TotalDefenseGameMode::WinnerAtTimeExpired() const {
    // Holding out is winning, however few targets are left. CheckEnd takes the same name when the
    // last wave has fallen.
    const Team* team = TeamManager::GetTeamByIndexMain(0);
    return team ? team->teamName() : "";
}

// Who protects something has to catch those who attack it.
float TotalDefenseGameMode::RankAircraft(const PlayerInstance& i_Player, int i_Slot) const {
    const InGameAircraft& aircraft = i_Player.hangar().aircrafts[size_t(i_Slot)];
    // 1 for a fighter, -1 for a bomber, 0 for what is neither.
    return float(AircraftOrder::IsFighter(aircraft)) - float(AircraftOrder::IsBomber(aircraft));
}

// --- what travels, and what is told ---

void TotalDefenseGameMode::Sync(SyncFields& v) {
    m_Schedule.Visit(v);
    v("destroyedWaves", m_DestroyedWaveIndices);
    for (const auto& player : players()) { // those that fly already were never taken here
        if (v.IsReading() && player->currentAircraftGo()) SetUpAircraft(*player);
    }
}
void TotalDefenseGameMode::FillResults(GameModeResults& o_Results) const {
    GameMode::FillResults(o_Results);
    o_Results.modeKeys = {{"nTGT", "gmTDGT"}, {"gmTD"}, {"bd", "db", "s"}};
    if (o_Results.teams.empty()) return;
    TeamResults& team = o_Results.teams.front();
    const bool bLostAll = EndReason(end().reason) == EndReason::TeamFleetDestroyed; // nobody is left to protect them
    GroundTargets::ForAll([&](const GroundTarget& target) {
        GroundTargetResults& results = o_Results.groundTargets.emplace_back();
        results.name = target.groundTargetName();
        results.id = target.groundTargetId();
        target.ComputeTotalAndCurrentHealth(results.totalHealth, results.currentHealth);
        if (bLostAll) results.currentHealth = 0;
        results.bIsAlive = target.bIsAlive() && !bLostAll;
        // Adds 1 for a target that still stands: 3 if one of four has fallen, but 0 if the fleet
        // is lost.
        team.waves.savedGroundTargets += results.bIsAlive;
    });
    o_Results.numGroundTargets = team.waves.groundTargets = int32_t(o_Results.groundTargets.size());
    team.waves.total = m_WaveDirector.waveGroupCount();
    team.waves.destroyed = int32_t(m_DestroyedWaveIndices.size());
    // Turns an index into a number: -1 before the first wave gives 0, and 2 gives 3.
    team.waves.spawned = m_Schedule.current + 1;
    team.waves.aircrafts = m_WaveDirector.waveAircraftCount();
    team.waves.referenceMaxScore = float(m_WaveDirector.GetWavesTeamTotalHp());
    for (PlayerResults& player : team.players) {
        // The score is the damage dealt and nothing else, for the player as for each aircraft; it
        // replaces what stood there.
        player.counts.score = player.counts.damageDealt;
        for (AircraftResults& aircraft : player.aircrafts) aircraft.counts.score = aircraft.counts.damageDealt;
    }
}
float TotalDefenseGameMode::Progress(const Team& i_Team) const { // of the waves their own counter tells
    return GroundTargets::PartLeft(i_Team);
}
std::string TotalDefenseGameMode::DescribeScore(const Team& i_Team) const {
    return std::to_string(GroundTargets::CountAlive(i_Team));
}
EndText TotalDefenseGameMode::DescribeEnd(const GameEnd& i_End, bool i_bWon) const {
    return MakeEndText("hud_totaldefense_endbattle_{0}_", i_End, i_bWon);
}

} // namespace game

// Stands outside namespace game because an explicit instantiation has to be in a namespace that
// encloses the template's own, here engine.
template struct engine::Class<game::TotalDefenseGameMode>;
