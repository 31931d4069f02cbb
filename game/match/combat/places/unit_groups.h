// Units stand in groups: what one spawner made, and what one control point or ground target is about. The manager files each
// unit under its group and drives them all, group after group.
//
//   if (UnitGroup* group = UnitManager::GetUnitGroupByIdMain(3); group && group->bIsAlive()) ...
//
// Group 0 is there as soon as any unit is, empty and at the origin: units pass through it on their way into their own.
#pragma once

#include "framework/runtime/physics_manager.h"
#include "game/common/namespace.h"

#include <map>
#include <vector>

namespace game {

class Team;
class Unit;

class UnitGroup : public Component {
public:
    int groupId() const { return m_GroupId; }
    void SetGroupId(int i_Id) { m_GroupId = i_Id; }
    int unitCount() const { return int(m_Units.size()); }
    bool IsEmpty() const { return m_Units.empty(); }
    Unit* GetUnit(int i_Index) const {
        return i_Index < 0 || i_Index >= unitCount() ? nullptr : m_Units[size_t(i_Index)].get();
    }
    bool bIsAlive() const; // one of them is
    Team* team() const;    // that of its first unit

    void RegisterUnit(Unit* i_Unit);
    void UnregisterUnit(Unit* i_Unit);
    void UpdateTransform(); // to the middle of its units

    auto& onUnitRegisteredEvent() { return m_OnUnitRegisteredEvent.port(); }
    auto& onUnitUnregisteredEvent() { return m_OnUnitUnregisteredEvent.port(); }

    template <class F>
    void ForAll(F i_Call) const { // units that come or go meanwhile wait for the next time
        for (size_t i = 0, count = m_Units.size(); i < count && i < m_Units.size(); ++i)
            if (Unit* unit = m_Units[i].get()) i_Call(*unit);
    }

private:
    int m_GroupId = 0;
    std::vector<Ref<Unit>> m_Units;
    Event<UnitGroup&, Unit&> m_OnUnitRegisteredEvent, m_OnUnitUnregisteredEvent;
};

class UnitManager : public ZoSingletonSingleScene<UnitManager>, public IZoPhysicsObject {
public:
    int unitCount() const { return m_UnitCount; }
    int unitGroupCount() const { return int(m_UnitGroups.size()); }
    void RegisterUnit(Unit* i_Unit);
    void UnregisterUnit(Unit* i_Unit);
    UnitGroup* GetUnitGroupById(int i_Id) const;
    UnitGroup* GetUnitGroupByUnit(const Unit* i_Unit) const;
    UnitGroup* GetUnitGroupByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= unitGroupCount() ? nullptr : m_UnitGroups[size_t(i_Index)].get();
    }
    Vector3 ComputeUnitGroupsMiddlePosition() const; // empty groups count, too, at the origin

    auto& onUnitRegisteredEvent() { return m_OnUnitRegisteredEvent.port(); }
    auto& onUnitUnregisteredEvent() { return m_OnUnitUnregisteredEvent.port(); }

    static constexpr Main<&UnitManager::unitCount> unitCountMain{};
    static constexpr Main<&UnitManager::unitGroupCount> unitGroupCountMain{};
    static constexpr Main<&UnitManager::RegisterUnit> RegisterUnitMain{};
    static constexpr Main<&UnitManager::UnregisterUnit> UnregisterUnitMain{};
    static constexpr Main<&UnitManager::GetUnitGroupById> GetUnitGroupByIdMain{};
    static constexpr Main<&UnitManager::GetUnitGroupByUnit> GetUnitGroupByUnitMain{};
    static constexpr Main<&UnitManager::GetUnitGroupByIndex> GetUnitGroupByIndexMain{};
    static constexpr Main<&UnitManager::ComputeUnitGroupsMiddlePosition> ComputeUnitGroupsMiddlePositionMain{};

    void PreparePhysics() override;
    void BeginPhysics(int, float) override;
    void PrePhysicsStep(float i_DeltaTime) override;
    void PhysicsStep(float i_DeltaTime) override;
    void PostPhysicsStep(float i_DeltaTime) override;
    void EndPhysics(int, float) override;

protected:
    void OnEnabled() override { ZoPhysicsManager::RegisterObjectMain(this); }
    void OnDisabled() override { ZoPhysicsManager::UnregisterObjectMain(this); }

private:
    template <class F>
    void ForAllUnits(F i_Call) const;
    void CountUnits();
    std::vector<Ref<UnitGroup>> m_UnitGroups; // in the order in which their first unit came
    std::map<int, Ref<UnitGroup>> m_UnitGroupsById;
    int m_UnitCount = 0;
    Event<Unit&> m_OnUnitRegisteredEvent, m_OnUnitUnregisteredEvent;
};

} // namespace game
