/*
 * Turns configured sites into ground targets: it adds the teams, spawns a unit group at each
 * site's spawner, then ties a networked ground target to each group that is alive. A site's index
 * links these steps, because the group id is the index plus one. The work runs as a routine, since
 * it has to wait for the unit data and spread over several frames.
 */
#include "apps/matches/shooting_range.h"

#include "engine/objects/fields.h"
#include "game/match/combat/places/altimetry.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/combat/places/terrain.h"
#include "game/match/combat/places/unit_group_spawner.h"
#include "game/titledata/match/units.h"

namespace game {

void ShootingRange::Site::Visit(Fields& v) {
    v("spawner", spawner);
    v("unitGroup", unitGroup);
    v("heldBy", heldBy);
}
void ShootingRange::Visit(Fields& v) {
    v("teams", m_Teams);
    v("sites", m_Sites);
}
void ShootingRange::OnStart() {
    if (auto* teams = TeamManager::instance())
        for (const std::string& name : m_Teams) teams->AddTeam(std::make_unique<Team>(name));
    StartRoutine(Run());
}
Routine ShootingRange::Run() {
    while (!GamePlayFab::Get<PTD_Units>()->entriesCount()) co_await NextFrame{};
    AltimetryManager::TakeFromMapMain();
    co_await NextFrame{};
    for (size_t i = 0; i < m_Sites.size(); ++i)
        if (UnitGroupSpawner* spawner = MapReferences::GetUnitGroupSpawnerMain(m_Sites[i].spawner)) {
            spawner->SetUnitGroupId(m_Sites[i].unitGroup);
            TransformUtility::SnapToTerrain(&spawner->transform());
            spawner->SpawnUnits({.unitGroupId = int(i) + 1});
        }
    co_await NextFrame{};
    // A missing or dead group is passed over and the letters do not close up: if the second of
    // three sites fails, targets A and C remain.
    for (size_t i = 0; i < m_Sites.size(); ++i)
        if (UnitGroup* group = UnitManager::GetUnitGroupByIdMain(int(i) + 1); group && group->bIsAlive())
            SetUp(m_Sites[i], int(i), *group);
}
void ShootingRange::SetUp(const Site& i_Site, int i_Index, const UnitGroup& i_Group) {
    // Index 0 gives A and 25 gives Z, so the letters last for 26 sites.
    const std::string name(1, char('A' + i_Index));
    const Vector3 place = i_Group.transform().position();
    // The middle is taken over the unit groups, so they are all spawned in an earlier loop before
    // the first target is turned.
    const Quaternion rotation =
        Quaternion::LookRotation(UnitManager::ComputeUnitGroupsMiddlePositionMain() - place, Vector3::Up());
    auto data = std::make_shared<GroundTargetSpawnData>();
    data->groundTargetId = i_Index;
    data->groundTargetName = name;
    data->referenceUnitGroupId = i_Group.groupId();
    data->referenceTeamName = i_Site.heldBy;
    Network::InstantiateObjectWithTag("ground_target", "|network|p_GroundTarget|", place, rotation, {data});
}

} // namespace game

template struct engine::Class<game::ShootingRange>;
