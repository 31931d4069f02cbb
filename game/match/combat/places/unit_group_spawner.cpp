/*
 * Sets down a group of units from the title data around the spawner. SpawnUnits acts on the master
 * only, has the places computed and pairs them by index with the unit ids of the group. SpawnUnit
 * reads the unit's template, before there is an instance, for its sockets and for whether it tilts
 * with the ground. The outcome goes out as UnitSpawnData with the network object, and
 * Unit::NetworkAwake sets the unit up from it.
 */
#include "game/match/combat/places/unit_group_spawner.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/template.h"
#include "game/common/asset_refs.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/combat/places/terrain.h"
#include "game/match/combat/places/unit.h"
#include "game/records/spawn_data.h"
#include "game/titledata/match/units.h"
#include "game/userdata/hangar/aircraft.h"

#include <algorithm>

namespace game {

void UnitGroupSpawner::Visit(Fields& v) {
    v("unitGroup", m_UnitGroupId);
    v("terrain", m_TerrainLayerMask, LayerNames{});
}

std::vector<UnitGroupSpawner::UnitSpawnPoint> UnitGroupSpawner::ComputeUnitSpawnPoints(
    const PTD_UnitGroup* i_Group) const {
    std::vector<UnitSpawnPoint> points;
    const auto layout = i_Group ? GamePlayFab::Get<PTD_UnitLayouts>()->GetEntryById(i_Group->layoutId) : nullptr;
    if (!layout) return points;
    for (const PTD_UnitLayout::UnitTransform& place : layout->transforms) {
        // The layout is relative to the spawner, so moving or turning the spawner carries the
        // whole group along.
        UnitSpawnPoint& point = points.emplace_back(
            UnitSpawnPoint{transform().TransformPoint(place.position),
                           transform().rotation() * Quaternion::AngleAxis(place.rotation, Vector3::Up())});
        constexpr float c_Above = 10000;
        // A mask of 0 means that the map chose no layers, and the usual terrain counts.
        const uint32_t layers = m_TerrainLayerMask ? m_TerrainLayerMask : TransformUtility::TerrainLayers();
        RayHit hit;
        // Searches from 10000 above the place to 10000 below it. Where nothing is found the place
        // keeps its height and stays in the list, or the places after it would go to the wrong
        // units.
        if (!TransformUtility::FindTerrain(point.position + Vector3::Up() * c_Above, Vector3::Up() * -1, 2 * c_Above,
                                           layers, hit))
            continue;
        point.position.y = hit.point.y;
        // Right crossed with the normal gives a forward that lies in the surface: on level ground
        // (1, 0, 0) and (0, 1, 0) give (0, 0, 1). The unit keeps its heading and leans with the
        // slope.
        point.rotation = Quaternion::LookRotation(Cross(point.rotation * Vector3::Right(), hit.normal), hit.normal);
    }
    return points;
}

// The sockets come from the template; each gun socket gets the unit's one gun, each armament
// socket its one armament. A template without Guns or Armaments leaves that list empty.
static std::shared_ptr<UnitSpawnData> Equip(const PTD_Unit& i_Unit, const Unit& i_Template) {
    auto data = std::make_shared<UnitSpawnData>();
    data->unitId = i_Unit.id;
    auto mount = [&](const auto& i_Sockets) {
        for (const auto& socket : i_Sockets) data->guns.push_back({socket.id, i_Unit.gunId, i_Unit.gunLevel});
    };
    if (const Guns* guns = i_Template.GetComponent<Guns>()) {
        mount(guns->machineGunSocketDescriptors());
        mount(guns->turretSocketDescriptors());
    }
    if (const Armaments* armaments = i_Template.GetComponent<Armaments>())
        for (const auto& socket : armaments->armamentSocketDescriptors())
            data->armaments.push_back({socket.id, i_Unit.armamentId, i_Unit.armamentLevel});
    return data;
}
SceneObject* UnitGroupSpawner::SpawnUnit(const PTD_Unit& i_Unit, const SpawnParameters& i_Parameters,
                                         const UnitSpawnPoint& i_Place) {
    const AssetRef ref = AssetRefUtility::GetUnitPrefabRef(i_Unit.dataId);
    const Ref<Template> prefab = AssetUtility::GetAsset<Template>(ref);
    const Unit* original = prefab ? prefab->root().GetComponent<Unit>() : nullptr;
    // A missing template, or one without a Unit on its root, spawns nothing.
    if (!original) return nullptr;
    auto data = Equip(i_Unit, *original);
    data->unitGroupId = i_Parameters.unitGroupId;
    data->entityHealthRegenMultiplier = i_Parameters.entityHealthRegenMultiplier;
    // A unit that does not align keeps only the heading, the turn about the vertical axis, and
    // drops the lean.
    const Quaternion rotation =
        original->bAlignUnitToTerrain() ? i_Place.rotation : Quaternion::Euler(0, i_Place.rotation.euler().y, 0);
    // The data is the first value, which is where Unit::NetworkAwake looks for it.
    return Network::InstantiateObject(ref.ToString(), i_Place.position, rotation, {data});
}
void UnitGroupSpawner::SpawnUnits(const SpawnParameters& i_Parameters) {
    // Off the master the group stays null, so the units are not created once more by each player.
    const auto group = Network::bIsMaster() ? GamePlayFab::Get<PTD_UnitGroups>()->GetEntryById(m_UnitGroupId) : nullptr;
    if (!group) return;
    const std::vector<UnitSpawnPoint> points = ComputeUnitSpawnPoints(group.get());
    // The shorter list decides: 5 places and 3 ids make 3 units. An unknown id leaves its place
    // empty without shifting the others.
    for (size_t i = 0; i < std::min(points.size(), group->unitIds.size()); ++i)
        if (const auto unit = GamePlayFab::Get<PTD_Units>()->GetEntryById(group->unitIds[i]))
            SpawnUnit(*unit, i_Parameters, points[i]);
}

} // namespace game

template struct engine::Class<game::UnitGroupSpawner>;
