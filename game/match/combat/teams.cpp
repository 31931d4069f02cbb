/*
 * Keeps who plays in which team and which scene objects belong to it. The manager owns the teams,
 * a team owns its competitors, and for each team name the manager lists the objects, with aircraft
 * and units also listed apart. A TeamComponent enters its object when it is enabled, or later,
 * when AddTeam announces a team of its name. Searches run through the lists in order and give null
 * or -1 when nothing fits.
 */
#include "game/match/combat/teams.h"

#include "engine/objects/fields.h"
#include "game/records/spawn_data.h"

#include <algorithm>

namespace game {

Competitor::Competitor(const CompetitorDescriptor& i_Descriptor) : CompetitorDescriptor(i_Descriptor) {
    Bound();
    // Copied after Bound(), so the originals hold the values as it leaves them.
    originalAiAggressivity = aiAggressivity;
    originalAiSkill = aiSkill;
    originalAiPerformance = aiPerformance;
}
// An aircraft counts as often as it is available: entries with 2 and 3 make 5.
int Competitor::CalculateNumAircrafts() const {
    int sum = 0;
    for (const InGameAircraft& aircraft : data.hangar.aircrafts) sum += aircraft.availability;
    return sum;
}

std::unique_ptr<Team> Team::Build(const TeamDescriptor& i_Descriptor) {
    auto team = std::make_unique<Team>(i_Descriptor.teamName);
    for (const CompetitorDescriptor& competitor : i_Descriptor.competitors)
        team->AddCompetitor(std::make_unique<Competitor>(competitor));
    return team;
}
// The competitor points back at this team, so the team must keep its address; Build and AddTeam
// move only the pointer that owns it. The returned reference outlives growth of the vector, since
// competitors are held by pointer. Null isn't allowed.
Competitor& Team::AddCompetitor(std::unique_ptr<Competitor> i_Competitor) {
    i_Competitor->m_Team = this;
    return *m_Competitors.emplace_back(std::move(i_Competitor));
}
template <class F>
Competitor* Team::Find(F i_Is, int* o_Index) const {
    auto found = std::find_if(m_Competitors.begin(), m_Competitors.end(), [&](const auto& c) { return i_Is(*c); });
    bool bFound = found != m_Competitors.end();
    if (o_Index) *o_Index = bFound ? int(found - m_Competitors.begin()) : -1;
    return bFound ? found->get() : nullptr;
}
Competitor* Team::GetCompetitorByPlayerId(std::string_view i_PlayerId, int* o_Index) const {
    return Find([&](const Competitor& c) { return c.playerId == i_PlayerId; }, o_Index);
}
Competitor* Team::GetCompetitorByNetworkClientId(int i_ClientId, int* o_Index) const {
    // A negative id finds nobody, even where a competitor carries the same negative value.
    return Find([&](const Competitor& c) { return i_ClientId >= 0 && c.networkClientId == i_ClientId; }, o_Index);
}
Competitor* Team::GetCompetitor(int i_WaveGroupIndex, int i_WaveIndex, int i_WaveAircraftIndex) const {
    return Find(
        [&](const Competitor& c) {
            // Competitors with a negative group index are in no wave and never match.
            return c.waveGroupIndex >= 0 && c.waveGroupIndex == i_WaveGroupIndex && c.waveIndex == i_WaveIndex &&
                   c.waveAircraftIndex == i_WaveAircraftIndex;
        },
        nullptr);
}

bool TeamManager::AddTeam(std::unique_ptr<Team> i_Team) {
    if (!i_Team || i_Team->teamName().empty() || GetTeamByName(i_Team->teamName())) return false;
    // Copied now, because i_Team is empty after the move.
    const std::string name = i_Team->teamName();
    m_Teams.push_back(std::move(i_Team));
    // The lists must exist before the event, since components register in them while it is raised.
    m_Members[name] = {};
    m_OnTeamAddedEvent.Raise(name);
    return true;
}
// Raises no event. Components still believe they are registered until a team of their name is
// added again, and pointers to teams or competitors end here.
void TeamManager::Clear() {
    m_Teams.clear();
    m_Members.clear();
}
int TeamManager::GetTeamIndexByName(std::string_view i_TeamName) const {
    for (size_t i = 0; i < m_Teams.size(); ++i)
        if (m_Teams[i]->teamName() == i_TeamName) return int(i);
    return -1;
}
int TeamManager::GetTeamIndex(const Team* i_Team) const {
    for (size_t i = 0; i < m_Teams.size(); ++i)
        if (m_Teams[i].get() == i_Team) return int(i);
    return -1;
}
Competitor* TeamManager::GetCompetitorByPlayerId(std::string_view i_PlayerId) const {
    for (const auto& team : m_Teams)
        if (Competitor* found = team->GetCompetitorByPlayerId(i_PlayerId)) return found;
    return nullptr;
}
Competitor* TeamManager::GetCompetitorByNetworkClientId(int i_ClientId) const {
    for (const auto& team : m_Teams)
        if (Competitor* found = team->GetCompetitorByNetworkClientId(i_ClientId)) return found;
    return nullptr;
}

// Doesn't look for duplicates: an object registered twice is listed twice. TeamComponent prevents
// that with m_bRegistered.
bool TeamManager::RegisterTeamGameObject(const std::string& i_TeamName, SceneObject* i_Object) {
    auto members = m_Members.find(i_TeamName);
    if (!i_Object || members == m_Members.end()) return false;
    members->second.objects.push_back(i_Object);
    if (auto* aircraft = i_Object->GetComponent<IEntityAircraft>()) members->second.aircrafts.push_back(aircraft);
    if (auto* unit = i_Object->GetComponent<IEntityUnit>()) members->second.units.push_back(unit);
    m_OnGameObjectRegisteredEvent.Raise(i_TeamName, *i_Object);
    return true;
}
template <class T>
static void EraseFirst(std::vector<Ref<T>>& io_List, T* i_Entry) {
    // The check of i_Entry matters for objects that are no aircraft or no unit: a null must not
    // match an empty reference in the list.
    if (auto found = std::find(io_List.begin(), io_List.end(), i_Entry); i_Entry && found != io_List.end())
        io_List.erase(found);
}
bool TeamManager::UnregisterTeamGameObject(const std::string& i_TeamName, SceneObject* i_Object) {
    auto members = m_Members.find(i_TeamName);
    if (!i_Object || members == m_Members.end()) return false;
    EraseFirst(members->second.objects, i_Object);
    EraseFirst(members->second.aircrafts, i_Object->GetComponent<IEntityAircraft>());
    EraseFirst(members->second.units, i_Object->GetComponent<IEntityUnit>());
    m_OnGameObjectUnregisteredEvent.Raise(i_TeamName, *i_Object);
    return true;
}
const TeamManager::Members& TeamManager::GetMembers(const std::string& i_TeamName) const {
    // Lets callers go through the lists of an unknown team without a null check.
    static const Members s_Nobody;
    auto members = m_Members.find(i_TeamName);
    return members == m_Members.end() ? s_Nobody : members->second;
}

void TeamComponent::Visit(Fields& v) {
    v("teamName", m_TeamName);
}
// A custom team comes first and needs no manager. Otherwise a name alone isn't enough: while the
// component is unregistered, there is no team.
Team* TeamComponent::team() const {
    if (m_CustomTeam) return m_CustomTeam.get();
    return m_bRegistered ? TeamManager::GetTeamByNameMain(m_TeamName) : nullptr;
}
void TeamComponent::NetworkAwake(const NetworkValues& i_Params) {
    if (i_Params.empty()) return;
    // Only an aircraft's spawn data sets the team here; other objects keep the name they have.
    if (auto data = i_Params[0].GetIf<std::shared_ptr<AircraftSpawnData>>()) SetTeam(data->teamName);
}
void TeamComponent::SetTeam(const std::string& i_TeamName) {
    // Has to come before the name changes, because the old name leads to the lists that hold the
    // object.
    Unregister();
    m_TeamName = i_TeamName;
    m_CustomTeam = nullptr;
    // A disabled component only keeps the name and registers in OnEnabled.
    if (IsActiveAndEnabled()) Register();
}
// The object leaves the manager's lists and joins none, as Register refuses while a custom team is
// set. Null leaves it with neither team nor name.
void TeamComponent::SetCustomTeam(Team* i_Team) {
    Unregister();
    m_TeamName = i_Team ? i_Team->teamName() : "";
    m_CustomTeam = i_Team;
}
// Fails while the team is unknown; m_bRegistered then stays false and OnTeamAdded tries again.
void TeamComponent::Register() {
    auto* manager = TeamManager::instance();
    if (!m_bRegistered && !m_CustomTeam && manager)
        m_bRegistered = manager->RegisterTeamGameObject(m_TeamName, &object());
}
void TeamComponent::Unregister() {
    if (auto* manager = TeamManager::instance(); m_bRegistered && manager)
        manager->UnregisterTeamGameObject(m_TeamName, &object());
    m_bRegistered = false;
}
void TeamComponent::OnEnabled() {
    Register();
    if (auto* manager = TeamManager::instance())
        manager->onTeamAddedEvent().Subscribe(this, &TeamComponent::OnTeamAdded);
}
void TeamComponent::OnDisabled() {
    if (auto* manager = TeamManager::instance())
        manager->onTeamAddedEvent().Unsubscribe(this, &TeamComponent::OnTeamAdded);
    Unregister();
}
void TeamComponent::OnTeamAdded(const std::string& i_TeamName) {
    if (i_TeamName != m_TeamName) return;
    // Without this, Register would return at once and the object would be missing from the new
    // team's lists.
    m_bRegistered = false; // if it was, then in a team of that name before this one
    Register();
}

} // namespace game

template struct engine::Class<game::TeamManager>;
template struct engine::Class<game::TeamComponent>;
