// Bullets leave their marks on the paint, part by part. What burst or burns has effects of its own.
#pragma once

#include "game/match/combat/damage/damageable_parts.h"
#include "game/visuals/aircraft_builder.h"

namespace game {

class AircraftGraphicsDamages : public Component {
public:
    void AddToLevel(int i_Part, float i_Value); // they only grow

protected:
    void OnStart() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnPartDamaged(EntityHealth&, const std::string&, int i_Index, const EntityHealthDamageSource&,
                       const PartDamagedEventParams& i_Params);
    std::vector<AircraftModel::PartDamage> m_Levels; // by the number of the part
    Ref<AircraftModel> m_Model;
    Ref<EntityHealth> m_Health;
};

} // namespace game
