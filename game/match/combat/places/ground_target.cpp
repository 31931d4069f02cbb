/*
 * Wakes a ground target from its spawn record and turns what happens to its units into events of
 * the target. Damage and destruction arrive through the callbacks that the base class subscribes
 * to the group's units. The FullSync pair carries only the group and the team, as the target has
 * no other state to send.
 */
#include "game/match/combat/places/ground_target.h"

#include "engine/objects/fields.h"

#include <algorithm>

namespace game {

void GroundTarget::NetworkAwake(const NetworkValues& i_Params) {
    if (bAwake()) return;
    if (auto data = i_Params.empty() ? nullptr : i_Params[0].GetIf<std::shared_ptr<GroundTargetSpawnData>>()) {
        Awake(data->groundTargetId, data->groundTargetName, data->referenceUnitGroupId);
        m_ReferenceTeam = TeamManager::GetTeamByNameMain(data->referenceTeamName);
        // SetTeamOfUnits does nothing without a group, so Awake has to come first.
        if (m_ReferenceTeam) SetTeamOfUnits(data->referenceTeamName);
    }
    EndAwake();
}
void GroundTarget::Register(bool i_bRegister) {
    i_bRegister ? GroundTargetManager::RegisterGroundTargetMain(this)
                : GroundTargetManager::UnregisterGroundTargetMain(this);
}

void GroundTarget::OnUnitDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                                 const EntityDamagedEventParams& i_Params) {
    if (referenceUnitGroup()) m_OnGroundTargetDamagedEvent.Raise(*this, i_Source, i_Params);
}
void GroundTarget::OnUnitDestroyed(EntityHealth&, const EntityHealthDamageSource& i_Source,
                                   const EntityDamagedEventParams&) {
    // The loss of one unit is passed on only when the group has nothing alive any more.
    if (referenceUnitGroup() && !bIsAlive()) m_OnGroundTargetDestroyedEvent.Raise(*this, i_Source);
}
bool GroundTarget::WillBeDestroyedBy(const std::vector<PredictDamageInput>& i_Inputs) const {
    if (!referenceUnitGroup()) return false;
    // Damage from the target's own team is left out. With no unit that has a health the list is
    // empty, and none_of then answers true.
    const std::vector<Prediction> units =
        Predict(i_Inputs, [this](const Team* source) { return source != referenceTeam(); });
    return std::none_of(units.begin(), units.end(), [](const Prediction& unit) { return unit.left > c_Tiny; });
}

void GroundTarget::FullSync_ExtractData(ResyncableDataWriter& w) const {
    ExtractReferences(w);
}
void GroundTarget::FullSync_ApplyData(ResyncableDataReader& r) {
    ApplyReferences(r);
    m_OnGroundTargetDamagedEvent.Raise(*this, {}, {}); // who shows it looks again
}

} // namespace game

template struct engine::Class<game::GroundTarget>;
template struct engine::Class<game::GroundTargetManager>;
template struct engine::NetworkRecordType<game::GroundTargetSpawnData>;
