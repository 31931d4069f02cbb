/*
 * Gives bombs, rockets and flak their figures and turns a launch into a projectile. A new id or
 * level reaches OnArmamentIdChanged, which looks up the record; without one the figures are 0.
 * Bombs and rockets then hang their models through Hang. OnLaunch makes the projectile at
 * fireSource, hands it the record, the factors and the launch, raises the event and finally
 * consumes one piece, which also moves fireSource on to the next.
 */
#include "game/match/combat/armaments/armament_kinds.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "game/common/asset_refs.h"
#include "game/match/combat/armaments/armament_sockets.h"
#include "game/match/combat/armaments/armaments_utility.h"
#include "game/match/combat/armaments/bomb.h"
#include "game/match/combat/armaments/flak.h"
#include "game/match/combat/armaments/rocket.h"
#include "game/titledata/hangar/equipment.h"

template struct engine::Class<game::ArmamentBomb>;
template struct engine::Class<game::ArmamentRocket>;
template struct engine::Class<game::ArmamentFlak>;
template struct engine::NetworkRecordType<game::ArmamentFlakCustomData>;

namespace game {

// --- What hangs

void HangingArmament::Visit(Fields& v) {
    Armament::Visit(v);
    m_Layers.Visit(v);
}
void HangingArmament::Hang(const AssetRef& i_Model) {
    // The old pieces go before anything can return, so an empty reference is the way to clear the
    // rack.
    for (const auto& piece : m_Pieces)
        if (piece) Destroy(piece.get());
    m_Pieces.clear();
    const Ref<Template> model = AssetUtility::GetAsset<Template>(i_Model);
    // The places are looked up in the owner by the socket's id, so owner and socket have to be set
    // before the id is. Without an owner nothing hangs.
    if (!model || !owner()) return;
    for (int i = 0; i < armamentCount(); ++i) {
        const SceneObject* place = socket() ? owner()->Find(socket()->id() + "_" + std::to_string(i)) : nullptr;
        // With a count of 4 but only "a1_0" and "a1_1" in the owner, two pieces hang. Without any
        // place the first one still hangs, at this armament itself.
        if (!place && i > 0) break; // a model without places shows a single piece
        SceneObject* piece = Instantiate(model, &object());
        if (place) piece->transform().SetPose(place->transform().position(), place->transform().rotation());
        m_Pieces.push_back(piece);
    }
}
// Pieces vanish from the front: with 4 pieces and a magazine of 2, numbers 0 and 1 are hidden, 2
// and 3 shown. A single piece stands for the whole magazine and stays until i_bShow is false.
void HangingArmament::ShowModel(bool i_bShow) {
    Armament::ShowModel(i_bShow);
    for (size_t i = 0; i < m_Pieces.size(); ++i)
        if (m_Pieces[i]) m_Pieces[i]->SetActive(i_bShow && (i >= fallenCount() || m_Pieces.size() == 1));
}
Transform& HangingArmament::fireSource() const {
    // The number of fallen pieces is the index of the next one: count 4 and magazine 3 give piece
    // 1. Past the last piece, as on the second launch of a single-piece model, the common fire
    // source serves.
    const size_t next = fallenCount();
    return next < m_Pieces.size() && m_Pieces[next] ? m_Pieces[next]->transform() : Armament::fireSource();
}
Projectile::Setup HangingArmament::NewSetup(const ArmamentLaunch& i_Launch) const {
    // The three factors multiply: 2, 1.5 and 1 make the damage three times as large.
    return {.instanceId = i_Launch.instanceId,
            .owner = owner(),
            .layers = m_Layers,
            .damageFactor = damageMultiplier() * damageModifier() * customDamageModifier(),
            .entityDamageModifiers = entityDamageModifiers()};
}

// --- Bombs

int ArmamentBomb::armamentCount() const {
    return m_TdBombMatch ? m_TdBombMatch->count : 0;
}
float ArmamentBomb::armamentCooldown() const {
    return m_TdBombMatch ? m_TdBombMatch->cooldown : 0;
}
float ArmamentBomb::armamentRechargeTime() const {
    return m_TdBombMatch ? m_TdBombMatch->rechargeTime : 0;
}
float ArmamentBomb::ComputeBombDamage() const {
    // Leaves out damageMultiplier, which NewSetup does include. A base of 400 with modifiers 1.2
    // and 1 gives 480.
    return m_TdBombMatch ? m_TdBombMatch->baseDamage * damageModifier() * customDamageModifier() : 0;
}
void ArmamentBomb::ComputeBombRadius(float& o_MaxDamageRadius, float& o_MinDamageRadius) const {
    o_MaxDamageRadius = m_TdBombMatch ? m_TdBombMatch->maxDamageRadius * m_BombRadiusModifier : 0;
    o_MinDamageRadius = m_TdBombMatch ? m_TdBombMatch->minDamageRadius * m_BombRadiusModifier : 0;
}
void ArmamentBomb::Unmount() {
    HangingArmament::Unmount();
    // The radius factor belongs to bombs alone, so the base class doesn't reset it.
    m_BombRadiusModifier = 1;
}
void ArmamentBomb::OnArmamentIdChanged() {
    // The record has to be in place before Hang, which asks armamentCount how many pieces to make.
    m_TdBombMatch =
        armamentId().empty() ? nullptr : GamePlayFab::Get<PTD_BombsMatch>()->GetByIdAndLevel(armamentId(), level());
    const std::string id = m_TdBombMatch ? m_TdBombMatch->dataId : "";
    m_Template = id.empty() ? nullptr : AssetUtility::GetAsset<Template>(AssetRefUtility::GetBombPrefabRef(id));
    Hang(id.empty() ? AssetRef() : AssetRefUtility::GetBombModelPrefabRef(id));
}
void ArmamentBomb::OnLaunch(const ArmamentLaunch& i_Launch) {
    // Taken before ConsumeMagazine, after which fireSource would name the next piece.
    const Transform& source = fireSource();
    if (SceneObject* object =
            m_Template ? Instantiate(m_Template->root(), source.position(), source.rotation()) : nullptr)
        if (auto* bomb = object->GetComponent<Bomb>()) {
            Projectile::Setup setup = NewSetup(i_Launch);
            setup.radiusFactor = m_BombRadiusModifier;
            bomb->SetBombData(m_TdBombMatch);
            bomb->SetUp(std::move(setup));
            float time;
            // The bomb starts where the piece hangs on this peer, which may differ from the
            // announced position. The gap is spread over the time of the fall: 6 units aside and 3
            // s give 2 units per second. Without a time there is nothing to divide by, and the
            // bomb gets no such correction.
            ImpactPointComputation(i_Launch.position, i_Launch.velocity, time);
            const Vector3 aside = i_Launch.position - source.position();
            bomb->Launch(i_Launch.velocity, time > c_Tiny ? aside / time : Vector3());
            // Raised before the magazine is consumed, so listeners still see this piece counted in
            // magazine().
            RaiseLaunched();
        }
    // Runs even if no bomb could be made, so that the count doesn't depend on whether a peer has
    // the template.
    ConsumeMagazine(1);
}
Vector3 ArmamentBomb::ImpactPointComputation(const Vector3& i_Position, const Vector3& i_Velocity,
                                             float& o_Time) const {
    // Set first, so that the caller has a valid time even when there is no socket or record.
    o_Time = 0;
    if (!socket() || !m_TdBombMatch) return {};
    return ArmamentsUtility::ComputeBombImpactPoint(i_Position, i_Velocity, layers().ground | layers().sea, o_Time);
}

// --- Rockets

int ArmamentRocket::armamentCount() const {
    return m_TdRocketMatch ? m_TdRocketMatch->count : 0;
}
float ArmamentRocket::armamentCooldown() const {
    return m_TdRocketMatch ? m_TdRocketMatch->cooldown : 0;
}
float ArmamentRocket::armamentRechargeTime() const {
    return m_TdRocketMatch ? m_TdRocketMatch->rechargeTime : 0;
}
float ArmamentRocket::ComputeRocketDamage() const {
    return m_TdRocketMatch ? m_TdRocketMatch->baseDamage * damageModifier() * customDamageModifier() : 0;
}
void ArmamentRocket::OnArmamentIdChanged() {
    m_TdRocketMatch =
        armamentId().empty() ? nullptr : GamePlayFab::Get<PTD_RocketsMatch>()->GetByIdAndLevel(armamentId(), level());
    const std::string id = m_TdRocketMatch ? m_TdRocketMatch->dataId : "";
    m_Template = id.empty() ? nullptr : AssetUtility::GetAsset<Template>(AssetRefUtility::GetRocketPrefabRef(id));
    // Comes after the lookup, as with bombs: the count of rails to fill is read from the record.
    Hang(id.empty() ? AssetRef() : AssetRefUtility::GetRocketModelPrefabRef(id));
}
void ArmamentRocket::OnLaunch(const ArmamentLaunch& i_Launch) {
    const Transform& source = fireSource();
    if (SceneObject* object =
            m_Template ? Instantiate(m_Template->root(), source.position(), source.rotation()) : nullptr)
        if (auto* rocket = object->GetComponent<Rocket>()) {
            rocket->SetRocketData(m_TdRocketMatch);
            rocket->SetUp(NewSetup(i_Launch));
            // Unlike a bomb, the rocket gets the whole launch and no correction is worked out
            // here.
            rocket->Launch(i_Launch);
            RaiseLaunched();
        }
    ConsumeMagazine(1);
}

// --- Flak

void ArmamentFlak::Visit(Fields& v) {
    Armament::Visit(v);
    v("shell", m_FlakPrefab);
    v("harms", m_DamageLayerMask, LayerNames{});
}
int ArmamentFlak::armamentCount() const {
    return m_TdFlakMatch ? m_TdFlakMatch->count : 0;
}
float ArmamentFlak::armamentCooldown() const {
    return m_TdFlakMatch ? m_TdFlakMatch->cooldown : 0;
}
float ArmamentFlak::armamentRechargeTime() const {
    return m_TdFlakMatch ? m_TdFlakMatch->rechargeTime : 0;
}
void ArmamentFlak::OnArmamentIdChanged() {
    // Only the figures depend on the id; the shell comes from the field m_FlakPrefab whatever the
    // level.
    m_TdFlakMatch =
        armamentId().empty() ? nullptr : GamePlayFab::Get<PTD_FlaksMatch>()->GetByIdAndLevel(armamentId(), level());
}
void ArmamentFlak::OnLaunch(const ArmamentLaunch& i_Launch) {
    // Without the target no shell is made, but the round is still consumed below.
    const auto target = i_Launch.customData.GetIf<std::shared_ptr<ArmamentFlakCustomData>>();
    const Transform& source = fireSource();
    if (SceneObject* object =
            target && m_FlakPrefab ? Instantiate(*m_FlakPrefab, source.position(), source.rotation()) : nullptr)
        if (auto* shell = object->GetComponent<Flak>()) {
            shell->SetFlakData(m_TdFlakMatch);
            shell->SetUp({.instanceId = i_Launch.instanceId,
                          .owner = owner(),
                          .layers = {.damage = m_DamageLayerMask},
                          .damageFactor = damageMultiplier() * damageModifier() * customDamageModifier(),
                          .entityDamageModifiers = entityDamageModifiers()});
            // The shell is made at this peer's fire source, yet Launch gets the announced position
            // and target, which are the same for all peers.
            shell->Launch(i_Launch.position, target->targetPosition);
            RaiseLaunched();
        }
    ConsumeMagazine(1);
}

} // namespace game
