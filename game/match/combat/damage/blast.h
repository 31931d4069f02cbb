// A blast computes whom something that goes off strikes, and what that costs him. Bombs, rockets and flak differ in
// their figures only: full damage near the point, none from the outer radius on, and less and less between the two.
// Distances count to where an entity stands, not to its hull.
#pragma once

#include "game/match/combat/armaments/armament.h"
#include "game/match/combat/damage/damage_batches.h"

namespace game {

struct Blast {
    static constexpr size_t c_MaxColliders = 64;

    DamageType type = DamageType::Bomb;
    float damage = 0;
    float fullRadius = 0, outerRadius = 0;
    float strength = 1;               // of both radii and of the damage: less in water
    bool bEachColliderCounts = false; // else an entity is struck once, and only where it has a part
    size_t maxColliders = c_MaxColliders;
    uint32_t layerMask = 0;
    const SceneObject* spared = nullptr; // whoever fired
    const Armament::DamageModifiers* entityDamageModifiers = nullptr;

    float DamageAt(float i_Distance) const;
    void Strike(const Vector3& i_Point, EntityHealthNetworkHelper::Damages& o_Damages) const;
};

} // namespace game
