/*
 * Runs a match about control points: Prepare spawns them, OnStarted sets up the scores and follows
 * each point's change of holder, and Step moves the scores and the win timer on until CheckEnd
 * finds a winner. KothScores does the earning. The master alone decides about the win timer, and
 * m_WinTimer changes through its network events, so that master and clients run the same handlers.
 * Sync carries the whole state for somebody who joins, while State carries scores and rates for
 * the running correction.
 */
#include "game/match/modes/koth.h"

#include "engine/random/random.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/modes/map_objects.h"
#include "game/match/network/resyncable_fields.h"
#include "game/match/rules/game_mode_client.h"
#include "game/match/rules/game_mode_maps_utility.h"
#include "game/match/rules/match_reports.h"
#include "game/match/rules/parameter_fields.h"

#include <climits>

namespace game {

using EventId = NetworkObjectEventId;

void KothGameMode::Visit(Fields& v) {
    v("texts", m_Texts);
    v("aimAssist", m_bAimAssist);
}
void KothGameMode::WinTimer::Visit(Fields& v) {
    v("remaining", remaining);
    v("teamName", teamName);
}
void KothGameMode::ReceivedScore::Visit(Fields& v) {
    v("score", score);
    v("rate", rate);
}
void KothGameMode::OnEnabled() {
    GameMode::OnEnabled();
    if (auto* network = GetComponent<NetworkObject>()) {
        network->RegisterOnEvent(this, &KothGameMode::OnWinTimerStarted, EventId::KOTH_WIN_TIMER_STARTED);
        network->RegisterOnEvent(this, &KothGameMode::OnWinTimerStopped, EventId::KOTH_WIN_TIMER_STOPPED);
    }
}
void KothGameMode::OnDisabled() {
    if (auto* network = GetComponent<NetworkObject>()) {
        // Undone in the reverse order of OnEnabled, the base class last, so that no timer event
        // reaches a mode that is disabled.
        network->UnregisterFromEvent(this, &KothGameMode::OnWinTimerStopped, EventId::KOTH_WIN_TIMER_STOPPED);
        network->UnregisterFromEvent(this, &KothGameMode::OnWinTimerStarted, EventId::KOTH_WIN_TIMER_STARTED);
    }
    GameMode::OnDisabled();
}

// --- the match ---

float KothGameMode::ReadConfig(const MatchParameters& i_Parameters) {
    KothRules rules;
    ReadRules(i_Parameters, rules);
    m_WinForControlPointsTime = rules.winForControlPointsTime;
    return rules.gameDuration;
}
void KothGameMode::Bundles(std::vector<std::string>& io_Bundles) const {
    const auto map = GameModeMapsUtility::GetMapOf<PTD_KothBaseGameModeMap>(*this);
    if (map) MapObjects::ListBundles(map->controlPoints, io_Bundles);
}
Routine KothGameMode::Prepare() {
    const auto map = GameModeMapsUtility::GetMapOf<PTD_KothBaseGameModeMap>(*this);
    const auto groups = map ? map->controlPoints : std::vector<PlacedUnitGroup>();
    co_await MapObjects::PlaceUnitGroups(groups, 1);
    constexpr int c_MaxPoints = 7;
    int32_t id = 0;
    // The limit applies to points spawned, not to groups looked at. Of nine groups with the second
    // gone, groups 1 and 3 to 8 become the points 0 to 6, without a gap in ids or names.
    for (int i = 0; i < int(groups.size()) && id < c_MaxPoints; ++i) {
        const UnitGroup* group = MapObjects::GetLiving(i + 1);
        if (!group) continue;
        auto data = std::make_shared<ControlPointSpawnData>();
        data->controlPointId = id;
        data->controlPointName = MapObjects::NameOf(id++);
        data->referenceUnitGroupId = group->groupId();
        MapObjects::SpawnObjective<ControlPoint>("control_point", "|network|p_ControlPoint|", *group, data);
    }
    co_await NextFrame{};
}
void KothGameMode::OnStarted(bool i_bSynchronised) {
    // Sync has already brought everything that Setup computes, and Setup would put the scores back
    // to their starting shares. The subscriptions below don't travel, so they are made in both
    // cases.
    if (!i_bSynchronised) m_Scores.Setup(gameDuration(), ControlPointManager::controlPointCountMain());
    m_Scores.Start(combat(), statistics());
    for (int i = 0; i < ControlPointManager::controlPointCountMain(); ++i)
        Follow(*ControlPointManager::GetControlPointByIndexMain(i));
    if (auto* points = ControlPointManager::instance())
        points->onRegisteredEvent().Subscribe(this, &KothGameMode::Follow); // one that arrives late
}
void KothGameMode::Follow(ControlPoint& i_Point) {
    i_Point.onControlChangedEvent().Subscribe(this, &KothGameMode::OnControlChanged);
}
void KothGameMode::Step(float i_DeltaTime) {
    // Stops at exactly 0, which CheckEnd takes for a victory. The idle value -1 is left alone, or
    // it would become 0 and end the match.
    if (m_WinTimer.remaining > 0) m_WinTimer.remaining = std::max(m_WinTimer.remaining - i_DeltaTime, 0.f);
    m_Scores.Update(i_DeltaTime);
}

// --- points ---

std::string KothGameMode::FindTeamWithMostPoints(int* o_Count) const {
    const TeamManager* teams = TeamManager::instance();
    std::string name;
    int best = 0;
    for (int t = 0; teams && t < teams->teamCount(); ++t) {
        int held = 0;
        for (int i = 0; i < ControlPointManager::controlPointCountMain(); ++i)
            held += ControlPointManager::GetControlPointByIndexMain(i)->referenceTeam() == teams->GetTeamByIndex(t);
        // An equal count takes the name away again, and only a higher one sets a new name. With 3,
        // 1 and 3 points held the result is empty and o_Count is 3; with 2, 2 and 3 it is the
        // third team.
        if (held == best) name.clear();
        if (held <= best) continue;
        name = teams->GetTeamByIndex(t)->teamName();
        best = held;
    }
    if (o_Count) *o_Count = best;
    return name;
}
void KothGameMode::OnControlChanged(ControlPoint&, float, const EntityHealthDamageSource& i_Source, Team*,
                                    Team* i_Holder) {
    if (!bGameStarted() || bGameEnded()) return;
    const PlayerInstance* player =
        i_Source.bValidSourcePlayerId ? GetPlayerInstanceByPlayerId(i_Source.sourcePlayerId) : nullptr;
    // The new holder must be the player's own team: whoever merely makes a point neutral has not
    // conquered it.
    if (player && i_Holder && player->team() == i_Holder) {
        statistics().Credit(i_Source, [](CombatCounts& c) { ++c.controlPointsConquered; });
        if (client()) MatchReports::Did(*client(), "KilledObjective", i_Source);
    }
    // The others learn of the timer by the event that the master fires.
    if (Network::bIsMaster()) UpdateWinTimer();
}
// Every change counts anew. Who takes the last point too late wins by score, if at all.
void KothGameMode::UpdateWinTimer() {
    int held = 0;
    const std::string holder = FindTeamWithMostPoints(&held);
    // Without control points 0 >= 0 would hold, but then nobody has the most, and the empty name
    // prevents a victory.
    const bool bHoldsAll = !holder.empty() && held >= ControlPointManager::controlPointCountMain();
    const auto* network = GetComponent<NetworkObject>();
    if (!network) return;
    // With 30 seconds to hold and 25 left in the match no timer starts, and a running one is
    // stopped. If it does start, it starts from the full time again.
    if (bHoldsAll && m_WinForControlPointsTime < remainingGameTime())
        network->FireEvent(EventId::KOTH_WIN_TIMER_STARTED, {holder, m_WinForControlPointsTime});
    else
        network->FireEvent(EventId::KOTH_WIN_TIMER_STOPPED);
}
void KothGameMode::OnWinTimerStarted(const NetworkObjectEvent& i_Event) {
    // The order of the values is that of FireEvent in UpdateWinTimer: name, then time. A negative
    // time would mean that there is no timer, so it becomes 0 and wins at the next CheckEnd.
    m_WinTimer = {std::max(i_Event.Get<float>(1), 0.f), i_Event.Get<std::string>(0)};
    if (client()) client()->PlayAlarm();
}

// --- who wins ---

std::optional<GameEnd> KothGameMode::CheckEnd() {
    // The order decides when several ends fall into the same step: score comes before supremacy,
    // and supremacy before annihilation.
    if (const std::string winner = m_Scores.FindWinner(); !winner.empty())
        return GameEnd{winner, int32_t(EndReason::Score)};
    if (m_WinTimer.remaining == 0) return GameEnd{m_WinTimer.teamName, int32_t(EndReason::Supremacy)};
    const Fleets fleets = CountFleets();
    if (fleets.count == 1 && !fleets.lastTeamName.empty())
        return GameEnd{fleets.lastTeamName, int32_t(EndReason::Annihilation)};
    // Nobody has aircraft left, so the points held decide. If several teams hold as many, the
    // winner's name stays empty.
    if (fleets.count == 0) return GameEnd{FindTeamWithMostPoints(), int32_t(EndReason::Annihilation)};
    return {};
}
std::string KothGameMode::WinnerAtTimeExpired() const { // equals draw lots
    std::vector<std::string> best;
    if (ControlPointManager::controlPointCountMain() > 0) {
        best = m_Scores.FindLeaders();
    } else {
        const TeamManager* teams = TeamManager::instance();
        // Without points the fewest lost aircraft win. Losses of 3, 1 and 1 drop the first team
        // from the list and leave the other two to the lot.
        for (int i = 0, fewest = INT_MAX; teams && i < teams->teamCount(); ++i) {
            const int lost = ComputeLostAircrafts(*teams->GetTeamByIndex(i));
            if (lost > fewest) continue;
            if (lost < fewest) best.clear();
            best.push_back(teams->GetTeamByIndex(i)->teamName());
            fewest = lost;
        }
    }
    return best.empty() ? "" : best[size_t(Random::Shared().Range(0, int(best.size())))];
}
bool KothGameMode::IsWinning(const Team& i_Team) const {
    const auto leaders = m_Scores.FindLeaders();
    return !leaders.empty() && leaders.front() == i_Team.teamName();
}

float KothGameMode::Progress(const Team& i_Team) const {
    float own = 0, others = 0;
    for (const KothTeamScore& team : m_Scores.teams()) {
        if (team.teamName == i_Team.teamName())
            own = team.current;
        else
            others = std::max(others, team.current);
    }
    // Only the strongest rival counts. With 600 against 400 of 1000 the lead is 0.2, half of that
    // is added, and the bar stands at 0.6.
    return m_Scores.maxScore() > 0 ? Clamp01(0.5f + (own - others) / m_Scores.maxScore() / 2) : 0.5f;
}
int KothGameMode::Lead(const Team& i_Team) const {
    int lead = 0;
    for (int i = 0; i < ControlPointManager::controlPointCountMain(); ++i) {
        const ControlPoint* point = ControlPointManager::GetControlPointByIndexMain(i);
        // Neutral points count for nobody: three own, one enemy and one neutral point make a lead
        // of 2.
        if (point && point->referenceTeam()) lead += point->referenceTeam() == &i_Team ? 1 : -1;
    }
    return lead;
}
float KothGameMode::TimeToVictory(const Team& i_Team) const {
    return bWinningForControlPoints() && m_WinTimer.teamName == i_Team.teamName()
               ? std::min(m_WinTimer.remaining, remainingGameTime())
               : -1;
}
std::string KothGameMode::DescribeScore(const Team& i_Team) const {
    std::string text;
    for (const KothTeamScore& team : m_Scores.teams()) {
        if (team.teamName == i_Team.teamName()) text = std::to_string(int(team.current));
    }
    return text;
}

// --- what travels, and what is told ---

void KothGameMode::Sync(SyncFields& v) {
    m_Scores.Visit(v);
    const int count = v.Count(ControlPointManager::controlPointCountMain());
    for (int i = 0; i < count; ++i) {
        const ControlPoint* written = ControlPointManager::GetControlPointByIndexMain(i);
        // While reading, this is only a starting value that the received id replaces. The point is
        // then looked up by id, because the index may belong to another point on this side.
        int32_t id = written ? written->controlPointId() : 0;
        v("id", id);
        ControlPoint* point = ControlPointManager::GetControlPointByIdMain(id);
        ControlPoint::State state; // of one we don't know it is read all the same, or everything behind it would shift
        if (point) state = point->ExtractState();
        v.Travelling(state);
        if (point && v.IsReading()) point->ApplyState(state);
    }
    m_WinTimer.Visit(v);
}
void KothGameMode::State(Fields& v) {
    // Only the writer fills the list. For the reader it is what v puts into it, and OnState uses
    // it afterwards.
    if (!v.IsReading()) {
        m_Received.resize(m_Scores.teams().size());
        for (size_t i = 0; i < m_Received.size(); ++i)
            m_Received[i] = {m_Scores.teams()[i].current, m_Scores.GetRate(int(i))};
    }
    v("scores", m_Received);
}
void KothGameMode::OnState(float i_Delay) {
    // The score was true when it was sent, so the time on the way is added: 200 with a rate of 4
    // and a delay of 0.25 gives 201. It only sets the target, and Update draws the shown score
    // towards it.
    for (size_t i = 0; i < m_Received.size(); ++i)
        m_Scores.SetTarget(int(i), m_Received[i].score + m_Received[i].rate * i_Delay);
}
void KothGameMode::OnSynchronised(float i_Delay) {
    // Timer and scores both make up for the time that the state was under way, as Step would have
    // done it.
    if (m_WinTimer.remaining > 0) m_WinTimer.remaining = std::max(m_WinTimer.remaining - i_Delay, 0.f);
    m_Scores.Update(i_Delay);
}
void KothGameMode::FillResults(GameModeResults& o_Results) const {
    GameMode::FillResults(o_Results);
    o_Results.numControlPoints = ControlPointManager::controlPointCountMain();
    for (int i = 0; i < o_Results.numControlPoints; ++i) {
        const ControlPoint& point = *ControlPointManager::GetControlPointByIndexMain(i);
        ControlPointResults& results = o_Results.controlPoints.emplace_back();
        results.name = point.controlPointName();
        if (point.referenceTeam()) results.teamName = point.referenceTeam()->teamName();
        float current = 0;
        point.ComputeTotalAndCurrentHealth(results.totalHealth, current);
        for (int t = 0; t < point.teamDataCount(); ++t) {
            const auto& team = *point.GetTeamDataByIndex(t);
            results.teams.push_back({team.teamName(), team.teamValue(), team.numConquests()});
        }
    }
    m_Scores.FillResults(o_Results);
    o_Results.modeKeys = {{"nTCP", "cpA"}, {"rMS", "s"}, {"tg", "dp"}};
}
EndText KothGameMode::DescribeEnd(const GameEnd& i_End, bool i_bWon) const {
    // GameEnd doesn't tell whether lots were drawn, so the leaders are counted again: more than
    // one means a tie.
    const bool bByLot = i_End.reason == c_TimeExpired && m_Scores.FindLeaders().size() > 1;
    return MakeEndText(bByLot ? "hud_endbattle_{0}_koth_tie_" : "hud_endbattle_{0}_" + m_Texts + "_", i_End, i_bWon);
}

} // namespace game

// Instantiated explicitly, so that the template's members for this mode are emitted here, though
// nothing above uses them.
template struct engine::Class<game::KothGameMode>;
