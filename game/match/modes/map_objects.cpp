/*
 * Sets up unit groups at the map's spawners and lets modes find them again and put an objective
 * among them. PlaceUnitGroups has to run to its end before GetLiving is asked, since the units are
 * spawned in its second pass. What ties the two together is the group's number, its list position
 * plus one.
 */
#include "game/match/modes/map_objects.h"

#include "game/common/bundle_names.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/combat/places/terrain.h"
#include "game/match/combat/places/unit_group_spawner.h"
#include "game/titledata/match/units.h"

#include <algorithm>

namespace game::MapObjects {

void AddBundle(const std::string& i_Name, std::vector<std::string>& io_Bundles) {
    if (std::ranges::count(io_Bundles, i_Name) == 0) io_Bundles.push_back(i_Name);
}
// Takes the list by value, as it is still read after the waits, when a caller's own list could be
// gone. Groups beyond the number of spawners are dropped: of 5 with 3 spawners, 3 are placed.
Routine PlaceUnitGroups(std::vector<PlacedUnitGroup> i_Groups, float i_Healing) {
    co_await NextFrame{};
    const int count = std::min(int(i_Groups.size()), MapReferences::numUnitGroupSpawnersMain());
    for (int i = 0; i < count; ++i) {
        UnitGroupSpawner* spawner = MapReferences::GetUnitGroupSpawnerMain(i);
        if (!spawner) continue;
        spawner->transform().SetLocalPosition(i_Groups[size_t(i)].position);
        spawner->transform().SetLocalRotation({});
        spawner->SetUnitGroupId(i_Groups[size_t(i)].unitGroupId);
        TransformUtility::SnapToTerrain(&spawner->transform());
    }
    co_await NextFrame{};
    for (int i = 0; i < count; ++i) {
        // Looked up again, as a frame has gone by. The number comes from i, so a missing spawner
        // leaves a gap and renumbers no other group.
        if (UnitGroupSpawner* spawner = MapReferences::GetUnitGroupSpawnerMain(i))
            spawner->SpawnUnits({.unitGroupId = i + 1, .entityHealthRegenMultiplier = i_Healing});
    }
    co_await NextFrame{};
}
void ListBundles(const std::vector<PlacedUnitGroup>& i_Groups, std::vector<std::string>& io_Bundles) {
    for (const PlacedUnitGroup& placed : i_Groups) {
        const auto group = GamePlayFab::Get<PTD_UnitGroups>()->GetEntryById(placed.unitGroupId);
        // An unknown group counts as an empty one.
        for (const std::string& id : group ? group->unitIds : std::vector<std::string>()) {
            const auto unit = GamePlayFab::Get<PTD_Units>()->GetEntryById(id);
            if (unit) AddBundle(AssetBundleUtility::BuildUnitBundleName(unit->dataId), io_Bundles);
        }
    }
}
UnitGroup* GetLiving(int i_GroupId) {
    UnitGroup* group = UnitManager::GetUnitGroupByIdMain(i_GroupId);
    return group && group->bIsAlive() ? group : nullptr;
}
std::string NameOf(int i_Index) {
    // Starts again after Z: 25 gives Z, 26 gives A.
    return std::string(1, char('A' + i_Index % 26));
}
SceneObject* SpawnObject(const char* i_Tag, const char* i_Prefab, const UnitGroup& i_Group, Boxed i_Data) {
    const Vector3 place = i_Group.transform().position();
    const Quaternion rotation =
        Quaternion::LookRotation(UnitManager::ComputeUnitGroupsMiddlePositionMain() - place, Vector3::Up());
    return Network::InstantiateObjectWithTag(i_Tag, i_Prefab, place, rotation, {std::move(i_Data)});
}

} // namespace game::MapObjects
