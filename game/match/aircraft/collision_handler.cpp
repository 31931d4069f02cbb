/*
 * Turns the contacts of an aircraft into one crash or one sinking. A contact that counts is fired
 * as a network event, or handled at once where there is no network object, and both ways end in
 * OnGroundCollision or OnSeaCollision. These deal the damage and mark the aircraft's state, each
 * behind a flag that is not reset here. The colliders gathered in OnCreated also serve to measure
 * the aircraft.
 */
#include "game/match/aircraft/collision_handler.h"

#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/physics.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/altimetry.h"
#include "game/match/network/network.h"

#include <algorithm>
#include <optional>

namespace game {

static constexpr float c_Deadly = 2147483648.f; // more than any part and any aircraft holds

void AircraftCollisionHandler::OnCreated() {
    m_NetworkObject = GetComponent<NetworkObject>();
    m_Health = GetComponent<EntityHealth>();
    m_Physics = GetComponent<AircraftPhysics>();
    // Triggers are left out, since they would make the measured size larger than the solid body.
    // The list is made once; whether a collider is active is asked at each measuring.
    for (Collider* collider : GetComponentsInChildren<Collider>(true))
        if (!collider->bTrigger) m_Colliders.push_back(collider);
}

// Extents of zero mean that nothing has been measured yet. The first box with a size is kept, so
// colliders that are switched on or off later do not change it.
const Bounds& AircraftCollisionHandler::localSpaceBounds() const {
    if (m_LocalBounds.extents == Vector3()) m_LocalBounds = BoundsOf(&transform());
    return m_LocalBounds;
}
Bounds AircraftCollisionHandler::worldSpaceBounds() const {
    return BoundsOf(nullptr);
}
// The first active collider starts the box. Starting from an empty one would pull in the origin: a
// box from 10 to 12 would become one from 0 to 12. With no active collider the result is a default
// Bounds.
Bounds AircraftCollisionHandler::BoundsOf(const Transform* i_Frame) const {
    std::optional<Bounds> all;
    for (const auto& collider : m_Colliders) {
        if (!collider || !collider->IsActiveAndEnabled()) continue;
        const Bounds bounds = i_Frame ? collider->BoundsIn(*i_Frame) : collider->worldBounds();
        if (all)
            all->Encapsulate(bounds);
        else
            all = bounds;
    }
    return all.value_or(Bounds());
}
// Without colliders the box would tell nothing of where the aircraft is, so its own position is
// used.
Vector3 AircraftCollisionHandler::boundingSphereCenter() const {
    return m_Colliders.empty() ? transform().position() : worldSpaceBounds().center;
}
float AircraftCollisionHandler::boundingSphereRadius() const {
    const Vector3 half = worldSpaceBounds().extents;
    // Half sizes of 5, 1 and 4 give a radius of 5.5: the longest one and a tenth more, not the
    // diagonal. The lower bound keeps the radius above zero when there is nothing to measure.
    return std::max(1.1f * std::max({half.x, half.y, half.z}), 0.05f);
}
void AircraftCollisionHandler::OnEnabled() {
    if (!m_NetworkObject) return;
    m_NetworkObject->RegisterOnEvent(this, &AircraftCollisionHandler::On_Network_GroundCollision,
                                     NetworkObjectEventId::AIRCRAFT_GROUND_COLLISION);
    m_NetworkObject->RegisterOnEvent(this, &AircraftCollisionHandler::On_Network_SeaCollision,
                                     NetworkObjectEventId::AIRCRAFT_SEA_COLLISION);
}
// Has to mirror OnEnabled, pair by pair, or a disabled handler would stay registered.
void AircraftCollisionHandler::OnDisabled() {
    if (!m_NetworkObject) return;
    m_NetworkObject->UnregisterFromEvent(this, &AircraftCollisionHandler::On_Network_GroundCollision,
                                         NetworkObjectEventId::AIRCRAFT_GROUND_COLLISION);
    m_NetworkObject->UnregisterFromEvent(this, &AircraftCollisionHandler::On_Network_SeaCollision,
                                         NetworkObjectEventId::AIRCRAFT_SEA_COLLISION);
}
// The owner and the master may both decide on the same touch, so an event can come twice. The
// flags in OnGroundCollision and OnSeaCollision let just the first one act.
bool AircraftCollisionHandler::MayDecide() const {
    return !m_NetworkObject || m_NetworkObject->bIsMine() || Network::bIsMaster();
}

void AircraftCollisionHandler::OnCollisionEnter(const engine::Contact& i_Contact) {
    // A contact without a collider gets -1, which is none of the hard layers, and is ignored.
    int layer = i_Contact.other ? i_Contact.other->object().layer() : -1;
    bool bHard = layer == LayerGround || layer == LayerProps || layer == LayerUnits;
    if (!bHard || i_Contact.points.empty() || !MayDecide()) return;
    HitGround(i_Contact.points[0].point, i_Contact.points[0].normal);
}
void AircraftCollisionHandler::HitGround(const Vector3& i_Point, const Vector3& i_Normal) {
    // Once the crash has been carried out, further contacts send no more events. The flag is not
    // set here but when the crash is handled.
    if (m_bGroundCollisionExecuted) return;
    if (m_NetworkObject)
        m_NetworkObject->FireEvent(NetworkObjectEventId::AIRCRAFT_GROUND_COLLISION, {i_Point, i_Normal});
    else
        OnGroundCollision(i_Point, i_Normal);
}
void AircraftCollisionHandler::OnTriggerEnter(Collider& i_Other) {
    if (i_Other.object().layer() != LayerSea || m_bSeaCollisionExecuted || !MayDecide()) return;
    // The sea goes on below the land. A flight that is reckoned anew may come out there, between two looks at the ground.
    const Vector3 place = transform().position();
    constexpr float c_Shore = 5; // m
    // Ground at 12 m makes this a crash at the aircraft's own position with a normal straight up,
    // while ground at 3 m still lets it sink.
    if (AltimetryManager::GetAltitudeMain(place.x, place.z) > c_Shore) return HitGround(place, Vector3::Up());
    if (m_NetworkObject)
        m_NetworkObject->FireEvent(NetworkObjectEventId::AIRCRAFT_SEA_COLLISION);
    else
        OnSeaCollision();
}
void AircraftCollisionHandler::On_Network_GroundCollision(const NetworkObjectEvent& i_Event) {
    // Point first, then normal: the same order in which HitGround packs them.
    OnGroundCollision(i_Event.Get<Vector3>(0), i_Event.Get<Vector3>(1));
}
void AircraftCollisionHandler::On_Network_SeaCollision(const NetworkObjectEvent&) {
    OnSeaCollision();
}

void AircraftCollisionHandler::OnGroundCollision(const Vector3& i_ContactPoint, const Vector3& i_ContactNormal) {
    // The flag is set before any damage is dealt, so a second call, even one from within the
    // damage, ends here.
    if (std::exchange(m_bGroundCollisionExecuted, true)) return;
    ExplodeAgainst(i_ContactPoint, i_ContactNormal);
    if (m_Physics) m_Physics->aircraftState().SetCrashed(true);
}
void AircraftCollisionHandler::OnSeaCollision() {
    if (std::exchange(m_bSeaCollisionExecuted, true)) return;
    SunkAgainst();
    if (m_Physics) m_Physics->aircraftState().SetSunk(true);
}
// Deals deadly damage to each part whose id contains "Engine", in just this spelling, with the
// contact worked out anew for each such part. Other parts get nothing from here, and without
// health the loop does not start. The aircraft is marked as crashed even if no part matched.
void AircraftCollisionHandler::ExplodeAgainst(const Vector3& i_ContactPoint, const Vector3& i_ContactNormal) {
    for (int i = 0; m_Health && i < m_Health->partCount(); ++i) {
        const std::string id = m_Health->GetEntityPartByIndex(i)->id();
        if (id.find("Engine") == std::string::npos) continue;
        Vector3 point, normal;
        m_Health->ComputeLocalHit(id, i_ContactPoint, i_ContactNormal, point, normal);
        m_Health->AddDamage(EntityHealthUtils::BuildDamage(id, c_Deadly, DamageType::Collision, point, normal));
    }
}
// Deals a single damage where a crash deals one for each engine. Water gives no point of contact,
// so that stays at zero and the normal points up.
void AircraftCollisionHandler::SunkAgainst() {
    if (m_Health)
        m_Health->AddDamage(EntityHealthUtils::BuildDamage("", c_Deadly, DamageType::Water, {}, Vector3::Up()));
}

} // namespace game

template struct engine::Class<game::AircraftCollisionHandler>;
