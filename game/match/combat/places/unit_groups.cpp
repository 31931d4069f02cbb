/*
 * Keeps units in groups by group id, holds each group's transform at the mean position of its
 * units, and hands the physics phases on to each unit's container. A registration runs from the
 * manager into the group, which raises its own event first; then the manager recounts and raises
 * its own. The manager finds a unit's group by the id the unit carries at that moment, so a unit
 * must be unregistered before its id changes. Groups are made on demand and stay when their last
 * unit goes, so indexes into the list keep their meaning.
 */
#include "game/match/combat/places/unit_groups.h"

#include "game/match/combat/places/unit.h"

#include <algorithm>

namespace game {

bool UnitGroup::bIsAlive() const {
    return std::any_of(m_Units.begin(), m_Units.end(), [](const Ref<Unit>& unit) { return unit && unit->bIsAlive(); });
}
Team* UnitGroup::team() const {
    return !m_Units.empty() && m_Units.front() ? m_Units.front()->team() : nullptr;
}
void UnitGroup::RegisterUnit(Unit* i_Unit) {
    if (!i_Unit) return;
    m_Units.push_back(i_Unit);
    UpdateTransform();
    m_OnUnitRegisteredEvent.Raise(*this, *i_Unit);
}
void UnitGroup::UnregisterUnit(Unit* i_Unit) {
    if (!i_Unit || m_Units.empty()) return;
    if (auto found = std::find(m_Units.begin(), m_Units.end(), i_Unit); found != m_Units.end()) m_Units.erase(found);
    UpdateTransform();
    m_OnUnitUnregisteredEvent.Raise(*this, *i_Unit);
}
// Empty references are left out of both sum and count: units at x 0 and 10 give 5. Without units
// the group goes to the origin.
void UnitGroup::UpdateTransform() {
    Vector3 sum;
    int count = 0;
    ForAll([&](const Unit& unit) {
        sum += unit.transform().position();
        ++count;
    });
    const Vector3 middle = count > 0 ? sum / float(count) : Vector3();
    if (middle != transform().position()) transform().SetPosition(middle); // most units never move
}

void UnitManager::RegisterUnit(Unit* i_Unit) {
    if (!i_Unit) return;
    // For an unknown id operator[] makes an empty entry, and the reference lets the new group be
    // stored right into the map.
    Ref<UnitGroup>& group = m_UnitGroupsById[i_Unit->unitGroupId()];
    if (!group) {
        group = SceneObject::Make("UnitGroup_" + std::to_string(i_Unit->unitGroupId()))->AddComponent<UnitGroup>();
        group->SetGroupId(i_Unit->unitGroupId());
        m_UnitGroups.push_back(group);
    }
    group->RegisterUnit(i_Unit);
    // Listeners of the group's event still saw the old total; those of the manager's event below
    // read the new one.
    CountUnits();
    m_OnUnitRegisteredEvent.Raise(*i_Unit);
}
void UnitManager::UnregisterUnit(Unit* i_Unit) {
    UnitGroup* group = GetUnitGroupByUnit(i_Unit);
    if (!group) return;
    group->UnregisterUnit(i_Unit);
    CountUnits();
    m_OnUnitUnregisteredEvent.Raise(*i_Unit);
}
void UnitManager::CountUnits() {
    m_UnitCount = 0;
    for (const Ref<UnitGroup>& group : m_UnitGroups) m_UnitCount += group ? group->unitCount() : 0;
}
UnitGroup* UnitManager::GetUnitGroupById(int i_Id) const {
    auto found = m_UnitGroupsById.find(i_Id);
    return found == m_UnitGroupsById.end() ? nullptr : found->second.get();
}
UnitGroup* UnitManager::GetUnitGroupByUnit(const Unit* i_Unit) const {
    return i_Unit ? GetUnitGroupById(i_Unit->unitGroupId()) : nullptr;
}
Vector3 UnitManager::ComputeUnitGroupsMiddlePosition() const {
    Vector3 sum;
    for (const Ref<UnitGroup>& group : m_UnitGroups)
        if (group) sum += group->transform().position();
    return m_UnitGroups.empty() ? Vector3() : sum / float(m_UnitGroups.size());
}

// Goes by index because a call may add a group and move the vector's storage. Such a group waits
// for the next round, as count is taken first.
template <class F>
void UnitManager::ForAllUnits(F i_Call) const {
    for (size_t i = 0, count = m_UnitGroups.size(); i < count; ++i)
        if (const UnitGroup* group = m_UnitGroups[i].get())
            group->ForAll([&](Unit& unit) { i_Call(unit.container()); });
}
void UnitManager::PreparePhysics() {
    ForAllUnits([](EntityContainer& unit) { unit.OnPreparePhysics(); });
}
void UnitManager::BeginPhysics(int, float) {
    ForAllUnits([](EntityContainer& unit) { unit.OnBeginPhysics(); });
}
void UnitManager::PrePhysicsStep(float dt) {
    ForAllUnits([=](EntityContainer& unit) { unit.OnPrePhysicsStep(dt); });
}
void UnitManager::PhysicsStep(float dt) {
    ForAllUnits([=](EntityContainer& unit) { unit.OnPhysicsStep(dt); });
}
void UnitManager::PostPhysicsStep(float dt) {
    ForAllUnits([=](EntityContainer& unit) { unit.OnPostPhysicsStep(dt); });
    // The units have finished the step by now, so the middles follow where they ended up.
    for (const Ref<UnitGroup>& group : m_UnitGroups)
        if (group) group->UpdateTransform();
}
void UnitManager::EndPhysics(int, float) {
    ForAllUnits([](EntityContainer& unit) { unit.OnEndPhysics(); });
}

} // namespace game

template struct engine::Class<game::UnitGroup>;
template struct engine::Class<game::UnitManager>;
