/*
 * Draws the mark where the selected bomb would land, anew in each late update. ComputeImpact finds
 * the place or refuses, Move smooths it, FindState looks for enemies around the smoothed place,
 * and the state picks the colours that GroundMark shows. When there is no place the mark is hidden
 * and m_bHasPlace is cleared, so that the next mark starts right at its place.
 */
#include "game/match/aircraft/bomb_target.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/render/ground_mark.h"
#include "engine/time/clock.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/armaments/armament_kinds.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/altimetry.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_groups.h"

#include <algorithm>
#include <array>

namespace game {

void AircraftBombTargetController::Visit(Fields& v) {
    v("freeColor", m_FreeColor);
    v("hitColor", m_HitColor);
    v("rechargingColor", m_RechargingColor);
    v("rechargedColor", m_RechargedColor);
    v("fillStrength", m_FillStrength);
}
void AircraftBombTargetController::OnCreated() {
    m_Aircraft = GetComponent<Aircraft>();
}
// The mark is not a part of this object, so it has to be hidden by hand. Forgetting the place
// keeps a later mark from gliding over from the old one.
void AircraftBombTargetController::OnDisabled() {
    GroundMark::Hide();
    m_bHasPlace = false;
}

// i_Nose is the vertical part of the forward direction, negative when the nose is down. With
// limits of 100 and 500 and an angle of 30, a height of 300 needs a nose below -0.5. At exactly
// 100 the dive is already needed, and at exactly 500 nothing is seen.
bool AircraftBombTargetController::IsInSight(float i_Height, float i_Nose, float i_MinHeight, float i_MaxHeight,
                                             float i_MaxAngle) {
    if (i_Height < i_MinHeight) return true;
    return i_Height < i_MaxHeight && i_Nose < std::sin(-i_MaxAngle * c_DegToRad);
}
// o_Place may be written even when the answer is false, so it counts for the caller only after
// true.
bool AircraftBombTargetController::ComputeImpact(Vector3& o_Place) const {
    const Armaments* armaments = m_Aircraft ? m_Aircraft->armamentsComponent() : nullptr;
    const Armament* selected = armaments ? armaments->selectedArmament() : nullptr;
    const EntityHealth* health = m_Aircraft ? m_Aircraft->entityHealthComponent() : nullptr;
    if (!selected || selected->armamentType() != ArmamentType::Bomb || (health && !health->bIsAlive())) return false;
    if (UnitManager::unitCountMain() < 1) return false; // a dogfight: there is nothing to aim at
    o_Place = selected->ComputeImpactPoint();
    if (o_Place == Vector3()) return false; // it would fall nowhere
    const Aircraft::BombTargetData sight = m_Aircraft->GetBombTargetData();
    // The height is taken above the place of impact, not above the sea or the ground right below
    // the aircraft.
    return IsInSight(transform().position().y - o_Place.y, transform().forward().y, sight.minHeight, sight.maxHeight,
                     sight.angle);
}
// The first place is taken as it is, and the speed left from an earlier mark is dropped. After
// that the smoothing time is the length of the frame itself, so the mark loses its jitter but
// stays close behind.
void AircraftBombTargetController::Move(const Vector3& i_Place) {
    const float time = Clock::deltaTime;
    m_Place = m_bHasPlace ? SmoothDamp(m_Place, i_Place, m_Velocity, time, time) : i_Place;
    if (!std::exchange(m_bHasPlace, true)) m_Velocity = {};
}

void AircraftBombTargetController::OnLateUpdate() {
    Vector3 place;
    // ComputeImpact is true only with an aircraft and a selected armament, so neither is tested
    // again here. If the cast fails, the mark is hidden as well.
    const auto* bomb = ComputeImpact(place)
                           ? dynamic_cast<const ArmamentBomb*>(m_Aircraft->armamentsComponent()->selectedArmament())
                           : nullptr;
    if (!bomb) {
        GroundMark::Hide();
        m_bHasPlace = false;
        return;
    }
    Move(place);
    constexpr float c_Below = 7, c_Least = 12; // m: not on the bomber itself, but on the slopes around the place
    // A bomber at 200 m over a place at 50 m gives a ceiling of 193 m. At 60 m it would be 53 m,
    // so the 62 m above the place win.
    GroundMark mark{.place = m_Place, .ceiling = std::max(transform().position().y - c_Below, m_Place.y + c_Least)};
    bomb->ComputeBombRadius(mark.innerRadius, mark.outerRadius);
    // Needs both radii from the line before, and m_Place from Move, so that the colours fit the
    // mark that is drawn.
    m_State = FindState(*bomb, mark.innerRadius, mark.outerRadius);
    if (m_State == BombTargetState::Recharging) {
        mark.outer = mark.inner = m_RechargingColor;
        mark.fill = m_RechargedColor;
        // A timer at 3 of 12 s fills three quarters, and at zero the mark is full. The lower bound
        // keeps a recharge time of zero from dividing by zero.
        mark.filled = Clamp01(1 - bomb->magazineRechargeTimer() / std::max(bomb->ComputeMagazineRechargeTime(), 0.01f));
    } else {
        // An enemy in the inner circle colours both rings, one only in the outer circle leaves the
        // inner ring free.
        const bool bHitsInside = m_State == BombTargetState::InsideInnerCircle;
        const bool bHits = bHitsInside || m_State == BombTargetState::InsideOuterCircle;
        mark.inner = bHitsInside ? m_HitColor : m_FreeColor;
        mark.outer = mark.fill = bHits ? m_HitColor : m_FreeColor;
        mark.filled = 1;
    }
    // Comes after both branches, so it thins each fill alike: with the defaults the hit colour's
    // alpha of 1 becomes 0.14. The rings keep their own.
    mark.fill.a *= m_FillStrength;
    GroundMark::Show(mark);
}
// The order decides: a rack that recharges hides whether enemies are near, and the inner circle is
// asked before the outer one that encloses it.
AircraftBombTargetController::BombTargetState AircraftBombTargetController::FindState(const ArmamentBomb& i_Bomb,
                                                                                      float i_Inner,
                                                                                      float i_Outer) const {
    if (i_Bomb.bIsMagazineRecharging()) return BombTargetState::Recharging;
    if (HasEnemyWithin(i_Inner)) return BombTargetState::InsideInnerCircle;
    return HasEnemyWithin(i_Outer) ? BombTargetState::InsideOuterCircle : BombTargetState::OutOfRange;
}
// Reads m_Aircraft without a test, so it may run only after ComputeImpact has succeeded.
bool AircraftBombTargetController::HasEnemyWithin(float i_Radius) const {
    std::array<Collider*, 64> found;
    const int count = Physics::OverlapSphere(m_Place, i_Radius, found, 1u << LayerUnits, true);
    for (int i = 0; i < count; ++i) {
        const EntityHealth* health = EntityHealthUtils::GetEntityHealth(found[size_t(i)]);
        const Unit* unit = health ? health->GetComponent<Unit>() : nullptr;
        // A living unit without a team counts as an enemy. Colliders that lead to no health or no
        // unit are passed over.
        if (unit && health->bIsAlive() && (!unit->team() || unit->team() != m_Aircraft->team())) return true;
    }
    return false;
}

} // namespace game

template struct engine::Class<game::AircraftBombTargetController>;
