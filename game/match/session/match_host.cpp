/*
 * Gives each client that has reported ready an aircraft, watches it from frame to frame, and
 * replaces it some time after it is lost. OnReady only marks the client in m_Pilots; OnUpdate
 * works from that map and alone decides when to destroy and when to launch. Launch goes through
 * Enlist, which puts a newcomer into the team with the fewest ready members and finds a returning
 * one where he was. The teams come from OnStart; without any, an aircraft is still created, but
 * without a team name and at the default position.
 */
#include "game/match/session/match_host.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/runtime/physics_manager.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/map_references.h"
#include "game/match/combat/teams.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object.h"
#include "game/match/network/network_server.h"
#include "game/match/session/client_admission.h"
#include "game/records/spawn_data.h"
#include "game/titledata/match/maps.h"

namespace game {

void MatchHost::Visit(Fields& v) {
    v("aircraft", m_AircraftId);
    v("prefab", m_Prefab);
    v("startSpeed", m_StartSpeed);
    v("pause", m_Pause);
    v("teams", m_Teams);
    v("formation", m_Formation);
}
void MatchHost::OnCreated() {
    m_Machine = &NetworkMachine::Current();
}
void MatchHost::OnEnabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Network::SubscribeForCommand(NetworkCommandCallback(this, &MatchHost::OnReady), NetworkCommandId::CLIENT_READY);
}
void MatchHost::OnDisabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Network::UnsubscribeFromCommand(NetworkCommandCallback(this, &MatchHost::OnReady), NetworkCommandId::CLIENT_READY);
}
void MatchHost::OnStart() {
    if (auto* teams = TeamManager::instance())
        for (const std::string& name : m_Teams) teams->AddTeam(std::make_unique<Team>(name));
    NetworkMachine::Turn turn(*m_Machine);
    Network::StartObjectStateUpdateLogic();
    auto* admission = GetComponent<ClientAdmission>();
    if (!admission) return;
    admission->SetPhase(ClientAdmission::Phase::Match); // it has always begun
    admission->placeKeptFor = 60;
    // Runs when it is called, not here, so the snapshots show the objects as they are at that
    // moment. Objects already being destroyed are left out, or a newcomer would be told of
    // something about to vanish.
    admission->generateFullSync = [] {
        auto sync = std::make_shared<NC_FullSync>();
        sync->m_Timestamp = Network::serverTime();
        for (int i = 0; i < NetworkObject::networkObjectCount(); ++i)
            if (NetworkObject* object = NetworkObject::Get(i); object && !object->object().IsBeingDestroyed())
                sync->m_CustomGameSnapshots.push_back(object->CreateSnapshot());
        return sync;
    };
}

void MatchHost::OnReady(const NetworkCommandPtr&, int i_ClientId, bool) {
    // The first report creates the entry. A client who returns under the same id finds his old
    // one, with the aircraft if it still exists.
    m_Pilots[i_ClientId].bReady = true;
}

// An object without an Aircraft component or without physics counts as not lost, so it is not
// destroyed for lacking them.
static bool IsLost(const SceneObject& i_Object) {
    auto* aircraft = i_Object.GetComponent<Aircraft>();
    return aircraft && aircraft->aircraftPhysics() &&
           aircraft->aircraftPhysics()->aircraftState().inputExtra.damages.IsLost();
}

void MatchHost::OnUpdate() {
    NetworkMachine::Turn turn(*m_Machine);
    for (auto& [client, pilot] : m_Pilots) {
        auto* known = Network::server() ? Network::server()->GetClient(client) : nullptr;
        // Entries stay in the map when a client goes; only the flag falls. He must report ready
        // again, and if he does so within the pause he keeps his aircraft.
        if (!known || !known->bIsAdmitted()) pilot.bReady = false;
        // With a pause of 4, an aircraft lost at second 10 stays as a wreck until just after 14
        // and is then destroyed. lastSeen is not touched by that, so the launch follows as soon as
        // the reference is empty. The initial -1e9 lets the first launch go without a pause.
        const bool bLongAgo = Clock::time - pilot.lastSeen > double(m_Pause);
        if (pilot.aircraft && pilot.bReady && !IsLost(*pilot.aircraft)) // who has left loses it, too
            pilot.lastSeen = Clock::time;
        else if (pilot.aircraft && bLongAgo)
            Network::DestroyObject(pilot.aircraft.get());
        else if (!pilot.aircraft && pilot.bReady && bLongAgo)
            Launch(client, pilot);
    }
}
Competitor* MatchHost::Enlist(int i_ClientId, const std::string& i_PlayerId) {
    auto* teams = TeamManager::instance();
    if (!teams || !teams->teamCount()) return nullptr;
    if (Competitor* known = teams->GetCompetitorByNetworkClientId(i_ClientId)) return known; // came back
    auto present = [&](const Team& i_Team) { // those who left keep their place, but fight no more
        int count = 0;
        // The subscript may add an entry for a competitor who has none, while OnUpdate is looping
        // over the same map. That works because inserting into a std::map leaves its iterators and
        // references valid; a vector or a hash map would not do here.
        for (int i = 0; i < i_Team.competitorCount(); ++i)
            count += m_Pilots[i_Team.GetCompetitorByIndex(i)->networkClientId].bReady;
        return count;
    };
    Team* smallest = teams->GetTeamByIndex(0);
    // Strictly less, so a tie goes to the earlier team: with 2, 1 and 1 present the second team is
    // chosen.
    for (int i = 1; i < teams->teamCount(); ++i)
        if (Team* team = teams->GetTeamByIndex(i); present(*team) < present(*smallest)) smallest = team;
    CompetitorDescriptor person;
    person.playerId = i_PlayerId;
    person.networkClientId = i_ClientId;
    return &smallest->AddCompetitor(std::make_unique<Competitor>(person));
}

void MatchHost::Launch(int i_ClientId, Pilot& io_Pilot) {
    auto data = Aircraft::StandardSpawnData(m_AircraftId);
    data->startSpeed = m_StartSpeed;
    data->wepEnabled = data->evasiveManeuverEnabled = true;
    if (auto* admission = GetComponent<ClientAdmission>())
        if (auto* info = admission->GetClientInfoByClientId(i_ClientId)) data->playerId = info->playerId;

    const Transform* start = nullptr;
    AircraftSpawnPoints* points = MapReferences::aircraftSpawnPointsMain();
    if (Competitor* pilot = Enlist(i_ClientId, data->playerId)) {
        data->teamName = pilot->team()->teamName();
        if (auto formation = GamePlayFab::Get<PTD_SpawnPointsLayouts>()->GetEntryById(m_Formation); formation && points)
            for (int t = 0; t < points->teamSpawnPointCount(); ++t)
                points->Arrange(t, points->GetRoot(t)->localPosition(), MapReferences::mapCenterMain(),
                                formation.get());
        const int team = TeamManager::instance()->GetTeamIndex(pilot->team());
        int place = 0;
        // Place 5 with 4 spawn points gives point 1. Without points the start stays null and the
        // default position and rotation are used.
        pilot->team()->GetCompetitorByNetworkClientId(i_ClientId, &place);
        // After many have come and gone, the places are taken anew from the first.
        if (const int count = points ? points->GetTeamSpawnPointCount(team) : 0)
            start = points->GetSpawnPoint(team, place % count);
    }
    io_Pilot.lastSeen = Clock::time; // a failure is tried again after the pause, not in every frame
    io_Pilot.aircraft =
        Network::InstantiateObjectFor(i_ClientId, "aircraft", m_Prefab, start ? start->position() : Vector3(),
                                      start ? start->rotation() : Quaternion(), {data});
}

} // namespace game

template struct engine::Class<game::MatchHost>;
