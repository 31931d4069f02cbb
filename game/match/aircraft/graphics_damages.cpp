/*
 * Turns bullet hits on the parts of an aircraft into damage levels for its model. While enabled it
 * listens to EntityHealth; each bullet hit raises the level of its part, and the whole list then
 * goes to the model. OnStart sizes that list, and hits before it are dropped.
 */
#include "game/match/aircraft/graphics_damages.h"

#include "engine/objects/scene_object.h"
#include "engine/physics/collider.h"
#include "game/match/combat/damage/entity_health.h"

namespace game {

void AircraftGraphicsDamages::OnEnabled() {
    m_Model = GetComponent<AircraftModel>();
    m_Health = GetComponent<EntityHealth>();
    if (m_Health) m_Health->onPartDamagedEvent().Subscribe(this, &AircraftGraphicsDamages::OnPartDamaged);
}
void AircraftGraphicsDamages::OnDisabled() {
    if (m_Health) m_Health->onPartDamagedEvent().Unsubscribe(this, &AircraftGraphicsDamages::OnPartDamaged);
}
void AircraftGraphicsDamages::OnStart() { // when all colliders have their shapes
    // Without health the list stays empty, and AddToLevel turns every index away.
    m_Levels.resize(m_Health ? size_t(m_Health->partCount()) : 0);
    for (size_t i = 0; i < m_Levels.size(); ++i) {
        const Ref<Transform>& root = m_Health->GetEntityPartByIndex(int(i))->setup->hierarchyRoot;
        const Collider* collider = root ? root->GetComponentInChildren<Collider>(true) : nullptr;
        // A part without a root or a collider keeps its default place, but still has its entry, so
        // that indices go on matching the parts.
        if (collider) m_Levels[i].place = collider->BoundsIn(transform());
    }
}
void AircraftGraphicsDamages::OnPartDamaged(EntityHealth&, const std::string&, int i_Index,
                                            const EntityHealthDamageSource&, const PartDamagedEventParams& i_Params) {
    if (i_Params.damageType == DamageType::Bullet) AddToLevel(i_Index, i_Params.normalizedDamage);
}
void AircraftGraphicsDamages::AddToLevel(int i_Part, float i_Value) {
    if (i_Part < 0 || i_Part >= int(m_Levels.size())) return;
    float& level = m_Levels[size_t(i_Part)].level;
    // A part at 0.75 that takes 0.5 more stops at 1.
    level = Clamp01(level + i_Value);
    if (m_Model) m_Model->SetPartDamages(m_Levels);
}

} // namespace game

template struct engine::Class<game::AircraftGraphicsDamages>;
