// GroupObjective is the base of all that teams fight over on the ground. A control point changes hands, a ground target
// falls; what both have in common is here: each is about one group of units, stands in their midst, hears what happens
// to them, and lends them its name.
//
// Each kind has a manager that lists its live ones by id, the same way on every peer:
//
//   for (int i = 0; i < ControlPointManager::controlPointCountMain(); ++i)
//       if (ControlPoint* point = ControlPointManager::GetControlPointByIndexMain(i)) ...
#pragma once

#include "framework/runtime/physics_manager.h"
#include "game/match/combat/damage/damage.h"
#include "game/match/combat/places/unit_groups.h"
#include "game/match/combat/teams.h"
#include "game/match/network/network_object.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace game {

class GroupObjective : public Component, public INetworkAwake {
public:
    struct PredictDamageInput { // a bomb on its way, say
        Ref<EntityHealth> damagedEntityHealth;
        EntityHealthDamageSource entityHealthDamageSource;
        EntityHealthDamage entityHealthDamage;
    };

    int id() const { return m_Id; }
    const std::string& displayName() const { return m_DisplayName; } // "A"
    UnitGroup* referenceUnitGroup() const { return m_ReferenceUnitGroup.get(); }
    void SetReferenceUnitGroup(UnitGroup* i_Group);
    Team* referenceTeam() const { return m_ReferenceTeam.get(); }
    NetworkObject* networkObject() const { return m_NetworkObject.get(); }
    void ComputeTotalAndCurrentHealth(float& o_Total, float& o_Current) const; // of all its units
    void UpdateTransform();                                                    // to where its group is

protected:
    void Awake(int i_Id, const std::string& i_Name, int i_UnitGroupId); // with what the network says of it
    void EndAwake();                                                    // from now on others may find it
    bool bAwake() const { return m_bAwake; }
    void SetTeamOfUnits(const std::string& i_TeamName);
    void ExtractReferences(ResyncableDataWriter& io_Writer) const; // its group and team, for who joins
    void ApplyReferences(ResyncableDataReader& io_Reader);

    virtual void Register(bool i_bRegister) = 0; // with its manager
    virtual void OnUnitDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                               const EntityDamagedEventParams& i_Params) = 0;
    virtual void OnUnitDestroyed(EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams&) {}

    // What each unit with a health has now, and would have left after the damage of those teams that count.
    struct Prediction {
        float now, left;
    };
    using SourceFilter = std::function<bool(const Team* i_SourceTeam)>;
    std::vector<Prediction> Predict(const std::vector<PredictDamageInput>& i_Inputs,
                                    const SourceFilter& i_Counts) const;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    Ref<Team> m_ReferenceTeam;

private:
    void RegisterIfAwake(bool i_bRegister);
    void Listen(bool i_bListen);
    void ListenTo(Unit& i_Unit, bool i_bListen);
    void OnUnitJoined(UnitGroup&, Unit& i_Unit);
    void OnUnitLeft(UnitGroup&, Unit& i_Unit);
    void NameUnits(bool i_bAfterThis);

    int m_Id = 0;
    std::string m_DisplayName;
    bool m_bAwake = false, m_bRegistered = false, m_bListening = false;
    Ref<UnitGroup> m_ReferenceUnitGroup;
    Ref<NetworkObject> m_NetworkObject;
};

template <class Self, class T>
class GroupObjectiveManager : public ZoSingletonSingleScene<Self>, public IZoPhysicsObject {
public:
    int count() const { return int(m_List.size()); }
    void Register(T* i_Entry) {
        if (!i_Entry) return;
        m_List.push_back(i_Entry);
        Reorder();
        m_OnRegisteredEvent.Raise(*i_Entry);
    }
    void Unregister(T* i_Entry) {
        if (!i_Entry) return;
        if (auto found = std::find(m_List.begin(), m_List.end(), i_Entry); found != m_List.end()) m_List.erase(found);
        Reorder();
        m_OnUnregisteredEvent.Raise(*i_Entry);
    }
    T* GetByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= count() ? nullptr : m_List[size_t(i_Index)].get();
    }
    T* GetById(int i_Id) const { return GetByIndex(FindIndexById(i_Id)); }
    T* GetByUnitGroup(const UnitGroup* i_Group) const { return GetByIndex(FindIndexByUnitGroup(i_Group)); }
    T* GetByUnitGroupId(int i_GroupId) const { return GetByIndex(FindIndexByUnitGroupId(i_GroupId)); }
    int FindIndex(const T* i_Entry) const { return i_Entry ? FindIndexById(i_Entry->id()) : -1; }
    int FindIndexById(int i_Id) const {
        return FindIndexOf([=](const T& i_Entry) { return i_Entry.id() == i_Id; });
    }
    int FindIndexByUnitGroup(const UnitGroup* i_Group) const {
        return i_Group ? FindIndexByUnitGroupId(i_Group->groupId()) : -1;
    }
    int FindIndexByUnitGroupId(int i_GroupId) const {
        return FindIndexOf([=](const T& i_Entry) {
            const UnitGroup* group = i_Entry.referenceUnitGroup();
            return group && group->groupId() == i_GroupId;
        });
    }
    auto& onRegisteredEvent() { return m_OnRegisteredEvent.port(); }
    auto& onUnregisteredEvent() { return m_OnUnregisteredEvent.port(); }

    void PostPhysicsStep(float) override {
        for (const Ref<T>& entry : m_List)
            if (entry) entry->UpdateTransform();
    }

protected:
    void OnEnabled() override { ZoPhysicsManager::RegisterObjectMain(this); }
    void OnDisabled() override { ZoPhysicsManager::UnregisterObjectMain(this); }

private:
    template <class F>
    int FindIndexOf(F i_Is) const {
        for (size_t i = 0; i < m_List.size(); ++i)
            if (const T* entry = m_List[i].get(); entry && i_Is(*entry)) return int(i);
        return -1;
    }
    // Two teams may each have a target with the same id: where equal ones end up must be the same for all peers.
    void Reorder() {
        for (size_t i = 0; i + 1 < m_List.size(); ++i)
            for (size_t j = i + 1; j < m_List.size(); ++j) {
                const T *first = m_List[i].get(), *second = m_List[j].get();
                if (second && (!first || second->id() < first->id())) std::swap(m_List[i], m_List[j]);
            }
    }
    std::vector<Ref<T>> m_List;
    Event<T&> m_OnRegisteredEvent, m_OnUnregisteredEvent;
};

} // namespace game
