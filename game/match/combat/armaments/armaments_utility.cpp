/*
 * Foretells where a falling bomb lands, and tells whose side a projectile is on. The search
 * follows the free fall as a formula of time: it jumps down to the level of the highest hill, goes
 * on in steps until a point lies below the surface, halves that last step, and lets one short ray
 * settle the point. The questions of side lead from the owner's player id to his team.
 */
#include "game/match/combat/armaments/armaments_utility.h"

#include "engine/objects/scene_object.h"
#include "engine/physics/physics.h"
#include "game/match/combat/armaments/projectile.h"
#include "game/match/combat/places/altimetry.h"
#include "game/match/combat/teams.h"

#include <cmath>

namespace game::ArmamentsUtility {

static constexpr float s_HORIZONTAL_METERS = 100; // of one step of the search
static constexpr int s_MAX_NUM_STEP = 100;

Vector3 ComputeBombImpactPoint(const Vector3& i_StartPosition, const Vector3& i_StartVelocity,
                               uint32_t i_ImpactLayerMask, float& o_ImpactTime) {
    const Vector3 gravity = Physics::gravity;
    const float seaLevel = AltimetryManager::envSeaLevelMain();
    auto placeAt = [&](float time) {
        return i_StartPosition + i_StartVelocity * time + gravity * (0.5f * time * time);
    };
    auto heightAt = [&](float time) { // above ground or sea
        const Vector3 place = placeAt(time);
        return place.y - seaLevel - AltimetryManager::GetAltitudeMain(place.x, place.z);
    };
    o_ImpactTime = 0;
    // Down to the highest hill nothing can be in the way.
    const float above = i_StartPosition.y - seaLevel - AltimetryManager::maxAltitudeMain();
    if (above > 0 && gravity.y < 0) {
        const float up = i_StartVelocity.y;
        // The later root of above + up * t + g * t² / 2 = 0, with g negative. Level flight 500 m
        // above the hills with g = -10 gives sqrt(10000) / 10 = 10 s.
        o_ImpactTime = (up + std::sqrt(up * up - 2 * gravity.y * above)) / -gravity.y;
    }
    const float speed = Vector3(i_StartVelocity.x, 0, i_StartVelocity.z).magnitude();
    // At 100 m/s a step lasts 1 s. The limits hold it between about 0.3 s and 100 s, so a bomb
    // that falls straight down does not divide by zero.
    const float step = s_HORIZONTAL_METERS / Clamp(speed, 1, 331.2f);
    for (int i = 0; i <= s_MAX_NUM_STEP; ++i) {
        const float next = o_ImpactTime + step;
        if (heightAt(next) >= 0) {
            o_ImpactTime = next;
            continue;
        }
        // The surface lies between these two times, and each halving keeps it there. Seven bring 1
        // s below 0.01 s.
        float before = o_ImpactTime, after = next;
        // From absurdly high it falls so long that two floats are never as near as that.
        for (int halvings = 0; after - before > 0.01f && halvings < 20; ++halvings) {
            const float middle = (before + after) / 2;
            (heightAt(middle) >= 0 ? before : after) = middle;
        }
        o_ImpactTime = after;
        // The heights are those of a grid. The colliders, close around that point, say it exactly.
        constexpr float c_Around = 0.15f; // s
        // Never earlier than the release, or the ray would begin behind the bomb.
        const Vector3 from = placeAt(std::max(before - c_Around, 0.f));
        const Vector3 way = placeAt(after + c_Around) - from;
        const float length = way.magnitude();
        RayHit hit;
        if (length <= c_Tiny ||
            !Physics::Raycast(from, way / length, length, std::span(&hit, 1), i_ImpactLayerMask, true))
            return placeAt(after);
        o_ImpactTime = Lerp(std::max(before - c_Around, 0.f), after + c_Around, hit.distance / length);
        return hit.point;
    }
    // No step got below the surface. The time then holds the last one tried, not an impact.
    return {};
}

static Team* TeamOf(const std::string& i_PlayerId) {
    const Competitor* competitor = TeamManager::GetCompetitorByPlayerIdMain(i_PlayerId);
    return competitor ? competitor->team() : nullptr;
}
bool HasOwner(const Projectile* i_Projectile) {
    return i_Projectile && !i_Projectile->ownerPlayerId().empty();
}
Team* GetTeam(const Projectile* i_Projectile) {
    return HasOwner(i_Projectile) ? TeamOf(i_Projectile->ownerPlayerId()) : nullptr;
}
bool CheckOwner(const Projectile* i_Projectile, const std::string& i_PlayerId) {
    return HasOwner(i_Projectile) && i_Projectile->ownerPlayerId() == i_PlayerId;
}
bool IsAlly(const Projectile* i_Projectile, const std::string& i_PlayerId) {
    const Team* team = GetTeam(i_Projectile);
    // An owner without a team has only himself as an ally.
    return team ? TeamOf(i_PlayerId) == team : CheckOwner(i_Projectile, i_PlayerId);
}
bool IsAlly(const Projectile* i_Projectile, const IEntityAircraft* i_Aircraft) {
    return i_Aircraft && IsAlly(i_Projectile, i_Aircraft->ownerPlayerId());
}
bool IsAllyArmament(const SceneObject* i_Object, const std::string& i_PlayerId) {
    return i_Object && IsAlly(i_Object->GetComponent<Projectile>(), i_PlayerId);
}

} // namespace game::ArmamentsUtility
