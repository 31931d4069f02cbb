/*
 * Ties an objective to one group of units: it follows the group's place, subscribes to its units'
 * damage and destruction, and registers with its manager. Awake stores the identity and sets the
 * group, and EndAwake then allows registration. Enabling and disabling switch both registration
 * and subscriptions, each guarded by a flag so that repeated calls change nothing. Derived classes
 * receive the unit events and use Predict to ask what damage on its way would leave.
 */
#include "game/match/combat/places/group_objective.h"

#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/unit.h"
#include "game/titledata/match/units.h"

namespace game {

void GroupObjective::OnCreated() {
    m_NetworkObject = GetComponent<NetworkObject>();
}
// The name has to be stored before the group is set, because NameUnits writes it into the names of
// the units.
void GroupObjective::Awake(int i_Id, const std::string& i_Name, int i_UnitGroupId) {
    m_Id = i_Id;
    m_DisplayName = i_Name;
    SetReferenceUnitGroup(UnitManager::GetUnitGroupByIdMain(i_UnitGroupId));
}
void GroupObjective::EndAwake() {
    m_bAwake = true;
    if (IsActiveAndEnabled()) RegisterIfAwake(true);
}
// EndAwake and OnEnabled both come here, in either order, and whichever finds the objective awake
// and enabled registers it. The flag matters because the manager's Register appends without
// looking for duplicates.
void GroupObjective::RegisterIfAwake(bool i_bRegister) {
    if (!m_bAwake || m_bRegistered == i_bRegister) return;
    m_bRegistered = i_bRegister;
    Register(i_bRegister);
}
void GroupObjective::OnEnabled() {
    RegisterIfAwake(true);
    Listen(true);
}
void GroupObjective::OnDisabled() {
    Listen(false);
    RegisterIfAwake(false);
}

void GroupObjective::SetReferenceUnitGroup(UnitGroup* i_Group) {
    if (m_ReferenceUnitGroup == i_Group) return;
    // Listen and NameUnits work on the current group, so the old one must be unsubscribed and get
    // its plain names back before the pointer changes.
    Listen(false);
    NameUnits(false);
    m_ReferenceUnitGroup = i_Group;
    NameUnits(true);
    if (IsActiveAndEnabled()) Listen(true);
    UpdateTransform();
}
void GroupObjective::NameUnits(bool i_bAfterThis) { // for the logs
    if (!m_ReferenceUnitGroup) return;
    m_ReferenceUnitGroup->ForAll([&](Unit& unit) {
        if (unit.tdUnit())
            unit.object().SetName(i_bAfterThis ? unit.tdUnit()->id + " (" + m_DisplayName + ")" : unit.tdUnit()->id);
    });
}
// Also called by the manager after each physics step, so the position is written only when it
// differs. Without a group the objective goes to the origin.
void GroupObjective::UpdateTransform() {
    const Vector3 place = m_ReferenceUnitGroup ? m_ReferenceUnitGroup->transform().position() : Vector3();
    if (place != transform().position()) transform().SetPosition(place);
}

void GroupObjective::Listen(bool i_bListen) {
    if (m_bListening == i_bListen) return;
    // The flag is set even when there is no group. If one comes later, SetReferenceUnitGroup first
    // calls Listen(false), which clears the flag, and so its Listen(true) gets past the check
    // above and subscribes.
    m_bListening = i_bListen;
    UnitGroup* group = m_ReferenceUnitGroup.get();
    if (!group) return;
    if (i_bListen) {
        group->onUnitRegisteredEvent().Subscribe(this, &GroupObjective::OnUnitJoined);
        group->onUnitUnregisteredEvent().Subscribe(this, &GroupObjective::OnUnitLeft);
    } else {
        group->onUnitRegisteredEvent().Unsubscribe(this, &GroupObjective::OnUnitJoined);
        group->onUnitUnregisteredEvent().Unsubscribe(this, &GroupObjective::OnUnitLeft);
    }
    // Units already in the group raise no joining event for this listener, so they are subscribed
    // here; later ones come through OnUnitJoined.
    group->ForAll([&](Unit& unit) { ListenTo(unit, i_bListen); });
}
void GroupObjective::ListenTo(Unit& i_Unit, bool i_bListen) {
    EntityHealth* health = i_Unit.entityHealth();
    if (!health) return;
    if (i_bListen) {
        health->onEntityPostDamagedEvent().Subscribe(this, &GroupObjective::OnUnitDamaged);
        health->onEntityPostDestroyedEvent().Subscribe(this, &GroupObjective::OnUnitDestroyed);
    } else {
        health->onEntityPostDamagedEvent().Unsubscribe(this, &GroupObjective::OnUnitDamaged);
        health->onEntityPostDestroyedEvent().Unsubscribe(this, &GroupObjective::OnUnitDestroyed);
    }
}
void GroupObjective::OnUnitJoined(UnitGroup&, Unit& i_Unit) {
    ListenTo(i_Unit, true);
    UpdateTransform();
}
void GroupObjective::OnUnitLeft(UnitGroup&, Unit& i_Unit) {
    // Without this, damage to a unit that has left the group would still reach the objective.
    ListenTo(i_Unit, false);
    UpdateTransform();
}

void GroupObjective::SetTeamOfUnits(const std::string& i_TeamName) {
    if (!m_ReferenceUnitGroup) return;
    m_ReferenceUnitGroup->ForAll([&](Unit& unit) {
        if (unit.teamComponent()) unit.teamComponent()->SetTeam(i_TeamName);
    });
}
void GroupObjective::ComputeTotalAndCurrentHealth(float& o_Total, float& o_Current) const {
    o_Total = o_Current = 0;
    if (!m_ReferenceUnitGroup) return;
    m_ReferenceUnitGroup->ForAll([&](const Unit& unit) {
        if (!unit.entityHealth()) return;
        o_Total += unit.entityHealth()->totalHealth();
        o_Current += unit.entityHealth()->currentHealth();
    });
}
// Gives one entry for each unit that has a health, whether it is hit or not. All counting inputs
// for a unit are combined first and simulated once, rather than one after the other.
std::vector<GroupObjective::Prediction> GroupObjective::Predict(const std::vector<PredictDamageInput>& i_Inputs,
                                                                const SourceFilter& i_Counts) const {
    std::vector<Prediction> predictions;
    if (!m_ReferenceUnitGroup) return predictions;
    m_ReferenceUnitGroup->ForAll([&](const Unit& unit) {
        const EntityHealth* health = unit.entityHealth();
        if (!health) return;
        EntityHealthDamage damage; // a sum of its own: the caller asks again with the same records
        for (const PredictDamageInput& input : i_Inputs)
            if (input.damagedEntityHealth == health && i_Counts(input.entityHealthDamageSource.GetTeam()))
                damage.Combine(input.entityHealthDamage);
        Prediction& prediction = predictions.emplace_back(Prediction{health->currentHealth(), health->currentHealth()});
        // A unit without counting damage keeps left equal to now: at 80 health it gives 80 and 80.
        if (damage.entries.empty()) return;
        EntityStateSnapshot state;
        health->SimulateDamage(0, {}, damage, state);
        prediction.left = state.currentHealth;
    });
    return predictions;
}

void GroupObjective::ExtractReferences(ResyncableDataWriter& w) const {
    w.WriteParam(bool(m_ReferenceUnitGroup));
    if (m_ReferenceUnitGroup) w.WriteParam(int32_t(m_ReferenceUnitGroup->groupId()));
    w.WriteParam(bool(m_ReferenceTeam));
    if (m_ReferenceTeam) w.WriteParam(m_ReferenceTeam->teamName());
}
void GroupObjective::ApplyReferences(ResyncableDataReader& r) {
    // Reads in the order in which ExtractReferences writes: a flag, then a value only if the flag
    // was true. A change to one side alone would shift everything read after it. The group comes
    // before the team because SetTeamOfUnits works on the group.
    SetReferenceUnitGroup(r.ReadNextParam<bool>() ? UnitManager::GetUnitGroupByIdMain(r.ReadNextParam<int32_t>(-1))
                                                  : nullptr);
    m_ReferenceTeam =
        r.ReadNextParam<bool>() ? TeamManager::GetTeamByNameMain(r.ReadNextParam<std::string>()) : nullptr;
    // Who joins has units as they were made: those of a point that was taken since are of no team yet.
    if (m_ReferenceTeam) SetTeamOfUnits(m_ReferenceTeam->teamName());
}

} // namespace game
