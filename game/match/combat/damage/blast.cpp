/*
 * Turns a sphere around a point into damage entries: Strike gathers the colliders, finds the
 * entity behind each, and adds an amount that DamageAt lowers with the distance.
 */
#include "game/match/combat/damage/blast.h"

#include "engine/objects/scene_object.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/match/combat/damage/entity_health.h"

#include <array>
#include <cmath>

namespace game {

float Blast::DamageAt(float i_Distance) const {
    const float full = fullRadius * strength;
    const float width = outerRadius * strength - full;
    // With damage 100, radii 10 and 30 and strength 1, a distance of 20 loses half and leaves 50.
    // Equal radii would divide by zero, so they give full damage at any distance.
    const float lost = width > c_Tiny ? Clamp01((i_Distance - full) / width) : 0;
    return damage * strength * (1 - lost);
}

void Blast::Strike(const Vector3& i_Point, EntityHealthNetworkHelper::Damages& o_Damages) const {
    std::array<Collider*, c_MaxColliders> found;
    const int count = Physics::OverlapSphere(
        i_Point, outerRadius * strength, std::span(found).first(std::min(maxColliders, found.size())), layerMask, true);
    std::array<const EntityHealth*, c_MaxColliders> struck;
    size_t struckCount = 0;
    for (const Collider* collider : std::span(found).first(size_t(count))) {
        if (spared && (&collider->object() == spared || &collider->object().top() == spared)) continue;
        std::string partId;
        EntityHealth* health = EntityHealthUtils::GetEntityHealth(collider, partId);
        if (!health) continue;
        if (!bEachColliderCounts) {
            // A collider adds at most one entry here, so struck, which is as long as found, can't
            // overflow.
            const auto known = std::span(struck).first(struckCount);
            if (std::find(known.begin(), known.end(), health) != known.end()) continue;
            struck[struckCount++] = health;
            if (partId.empty()) continue;
        }
        float factor = 1;
        if (entityDamageModifiers)
            for (const auto& modifier : *entityDamageModifiers)
                if (modifier->Check(health->entity())) factor *= modifier->damageMultiplier;
        // The distance is the entity's, so all its colliders get the same amount. Beyond the outer
        // radius that is 0, yet an entry is still added.
        const float amount = std::nearbyint(DamageAt(Distance(i_Point, health->transform().position())) * factor);
        Vector3 localPoint, localNormal;
        health->ComputeLocalHit(partId, i_Point, Vector3::Up(), localPoint, localNormal);
        o_Damages.AddDamage(health, EntityHealthUtils::BuildDamage(partId, amount, type, localPoint, localNormal));
    }
}

} // namespace game
