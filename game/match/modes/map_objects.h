// Puts onto the map what a mode is fought over: a group of units at each of its places, and in their midst what they belong
// to. Groups are numbered by their place in the list, from 1, also when one before them is missing.
//
//   co_await MapObjects::PlaceUnitGroups(groups, 1);
//   for (size_t i = 0; i < groups.size(); ++i) {
//       UnitGroup* group = MapObjects::GetLiving(int(i) + 1);
//       if (group) MapObjects::SpawnObjective<ControlPoint>("control_point", "|network|p_ControlPoint|", *group, data);
//   }
#pragma once

#include "game/match/combat/places/unit_groups.h"
#include "game/match/network/network.h"
#include "game/titledata/match/game_mode_maps.h"

namespace game::MapObjects {

void AddBundle(const std::string& i_Name, std::vector<std::string>& io_Bundles); // unless it is there
Routine PlaceUnitGroups(std::vector<PlacedUnitGroup> i_Groups, float i_Healing); // on the deciding side; 0: ruins stay
void ListBundles(const std::vector<PlacedUnitGroup>& i_Groups, std::vector<std::string>& io_Bundles); // each once
UnitGroup* GetLiving(int i_GroupId);
std::string NameOf(int i_Index); // "A", "B"
SceneObject* SpawnObject(const char* i_Tag, const char* i_Prefab, const UnitGroup& i_Group, Boxed i_Data);
template <class T>
T* SpawnObjective(const char* i_Tag, const char* i_Prefab, const UnitGroup& i_Group, Boxed i_Data) {
    SceneObject* object = SpawnObject(i_Tag, i_Prefab, i_Group, std::move(i_Data));
    T* objective = object ? object->GetComponent<T>() : nullptr;
    if (!objective) Log::Warning("[MatchControllerMaster] '{}' is no {}.", i_Prefab, i_Tag);
    return objective;
}

} // namespace game::MapObjects
