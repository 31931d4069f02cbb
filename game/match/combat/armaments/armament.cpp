/*
 * Keeps the state that launchers share: owner, socket, pieces left, timers and damage factors.
 * Pieces are counted twice: m_MagazineAvailability falls when a launch is announced, m_Magazine
 * when the piece leaves. PreLaunch does the first on the master, ConsumeMagazine the second on
 * whichever peer carries the launch out, and OnPostPhysicsStep runs the timers down and refills an
 * empty magazine. Changes of the magazine, the socket or the owner's health lead to
 * UpdateModelVisibility, which decides what is seen.
 */
#include "game/match/combat/armaments/armament.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/body.h"
#include "game/match/combat/armaments/armament_sockets.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/network/network.h"
#include "game/titledata/match/modifiers.h"

// Stands outside namespace game, because a template of engine can't be instantiated from within
// another namespace.
template struct engine::NetworkRecordType<game::Armament::StateLogic>;

namespace game {

void Armament::Visit(Fields& v) {
    v("fireSource", m_FireSource);
    v("hook", m_Hook);
    v("yaw", m_GraphicsYaw);
    v("pitch", m_GraphicsPitch);
}

// --- Whose it is, and what it carries

void Armament::OnEnabled() {
    Listen(true);
}
void Armament::OnDisabled() {
    Listen(false);
}
void Armament::Listen(bool i_bListen) {
    EntityHealth* health = m_OwnerEntityHealth.get();
    // The flag changes even without a health to listen to. An armament that is enabled before it
    // has an owner thus remembers that it wants to listen, and SetOwner subscribes it later.
    if (std::exchange(m_bListening, i_bListen) == i_bListen || !health) return;
    auto listen = [&](auto& io_Port, auto i_Method) {
        i_bListen ? io_Port.Subscribe(this, i_Method) : io_Port.Unsubscribe(this, i_Method);
    };
    listen(health->onEntityPreDestroyedEvent(), &Armament::OnOwnerDestroyed);
    listen(health->onEntityRespawnedEvent(), &Armament::OnOwnerRespawned);
    listen(health->onEntityStateUpdatedEvent(), &Armament::OnOwnerStateUpdated);
}
void Armament::SetOwner(SceneObject* i_Owner) {
    const bool bListened = m_bListening;
    // Must come before the owner changes: Listen works on the current m_OwnerEntityHealth, and the
    // old one would otherwise keep its subscriptions.
    Listen(false);
    m_Owner = i_Owner;
    m_OwnerRigidbody = i_Owner ? i_Owner->GetComponent<Body>() : nullptr;
    m_OwnerAircraft = i_Owner ? i_Owner->GetComponent<IEntityAircraft>() : nullptr;
    m_OwnerEntityHealth = i_Owner ? i_Owner->GetComponent<EntityHealth>() : nullptr;
    Listen(bListened);
}
void Armament::SetSocket(ArmamentSocket* i_Socket) {
    m_Socket = i_Socket;
    UpdateModelVisibility();
}
void Armament::SetArmamentIdAndLevel(const std::string& i_Id, int i_Level) {
    // The same id and level must not refill a magazine that is partly used.
    if (i_Id == m_ArmamentId && i_Level == m_Level) return;
    m_ArmamentId = i_Id;
    m_Level = i_Level;
    // Comes before the count is read, as the kinds look up the record here from which
    // armamentCount answers.
    OnArmamentIdChanged();
    m_MagazineAvailability = m_Magazine = armamentCount();
}
// Leaves the magazine empty with no time to wait, so the next OnPostPhysicsStep fills it if the
// kind has a count above 0.
void Armament::ClearRuntime() {
    m_MagazineAvailability = m_Magazine = 0;
    m_MagazineRechargeTimer = m_CooldownTimer = 0;
}
void Armament::Unmount() {
    ClearRuntime();
    SetOwner(nullptr);
    // The empty id makes the kinds drop their record and their hanging pieces, and the magazine
    // becomes their count without a record, 0.
    SetArmamentIdAndLevel("", 0);
    m_DamageMultiplier = m_DamageModifier = m_CustomDamageModifier = 1;
    m_EntityDamageModifiers.clear();
    SetSocket(nullptr);
    object().SetActive(false);
}
Vector3 Armament::ownerVelocity() const {
    return m_OwnerRigidbody ? m_OwnerRigidbody->state().velocity : Vector3();
}
Transform& Armament::fireSource() const {
    return m_FireSource ? *m_FireSource : transform();
}

void Armament::UpdateModelVisibility() {
    // Without a socket or an owner's health nothing forbids the model; only an empty magazine
    // hides it then.
    const bool bHidden =
        (m_Socket && !m_Socket->bAllowModelVisibility()) || (m_OwnerEntityHealth && !m_OwnerEntityHealth->bIsAlive());
    ShowModel(m_Magazine > 0 && !bHidden);
}
void Armament::ShowModel(bool i_bShow) {
    if (m_Hook) m_Hook->SetActive(i_bShow);
}

// --- Launching

void Armament::PreLaunch() {
    // Taking the piece at the announcement keeps CanLaunch from promising it twice. With 2 pieces,
    // two announcements bring the availability to 0 while m_Magazine stays 2 until the launches
    // happen.
    if (!Network::bIsMaster()) return;
    m_CooldownTimer = armamentCooldown();
    m_MagazineAvailability = std::clamp(m_MagazineAvailability - 1, 0, std::max(armamentCount(), 0));
}
void Armament::ConsumeMagazine(int i_Count) {
    const int full = std::max(armamentCount(), 0);
    // The master has already counted this launch in PreLaunch and would count it twice here.
    if (!Network::bIsMaster()) m_MagazineAvailability = std::clamp(m_MagazineAvailability - i_Count, 0, full);
    m_Magazine = std::clamp(m_Magazine - i_Count, 0, full);
    if (m_Magazine == 0) m_MagazineRechargeTimer = ComputeMagazineRechargeTime();
    UpdateModelVisibility();
}
float Armament::ComputeMagazineRechargeTime() const {
    float time = armamentRechargeTime();
    if (m_OwnerAircraft) {
        const Type type = armamentType();
        const TargetProperty property = type == Type::Bomb      ? TargetProperty::AirplaneBombReload
                                        : type == Type::Rocket  ? TargetProperty::AirplaneRocketReload
                                        : type == Type::Torpedo ? TargetProperty::AirplaneTorpedoReload
                                                                : TargetProperty::None;
        // A modifier of 0.25 turns 20 s into 15 s. One above 1 would give a negative time, which
        // the return raises to 0.
        time *= 1 - m_OwnerAircraft->ComputeTotalModifierValue(property);
    }
    return std::max(time, 0.f);
}
void Armament::OnPostPhysicsStep(float i_DeltaTime) {
    // Follows the socket's aim, so that fireSource points where the socket does when a piece
    // leaves.
    if (m_Socket && m_Socket->CanRotate()) {
        transform().SetLocalRotation(m_Socket->pivot()->localRotation());
        if (m_GraphicsYaw) m_GraphicsYaw->SetLocalRotation(m_Socket->attachYaw()->localRotation());
        if (m_GraphicsPitch) m_GraphicsPitch->SetLocalRotation(m_Socket->attachPitch()->localRotation());
    }
    // Only an empty magazine recharges; a partly used one is not topped up. With 0.05 s left and
    // steps of 0.02 s it is full in the third step. A kind whose count is 0 stays empty.
    if (m_Magazine < 1) {
        m_MagazineRechargeTimer = std::max(0.f, m_MagazineRechargeTimer - i_DeltaTime);
        if (m_MagazineRechargeTimer == 0 && armamentCount() > 0) {
            m_MagazineAvailability = m_Magazine = armamentCount();
            UpdateModelVisibility();
        }
    }
    m_CooldownTimer = std::max(0.f, m_CooldownTimer - i_DeltaTime);
}

Vector3 Armament::ComputeImpactPoint() const {
    float time;
    return ComputeImpactPoint(time);
}
Vector3 Armament::ComputeImpactPoint(float& o_Time) const {
    return ImpactPointComputation(transform().position(), ownerVelocity(), o_Time);
}

// --- Its state

Armament::StateLogic Armament::ExtractStateLogic() const {
    StateLogic state;
    state.damageMultiplier = m_DamageMultiplier;
    state.damageModifier = m_DamageModifier;
    state.customDamageModifier = m_CustomDamageModifier;
    state.cooldownTimer = m_CooldownTimer;
    // The availability doesn't travel; ApplyStateLogic sets it equal to the magazine.
    state.magazine = m_Magazine;
    state.magazineRechargeTimer = m_MagazineRechargeTimer;
    return state;
}
void Armament::ApplyStateLogic(const StateLogic& i_State) {
    m_DamageMultiplier = i_State.damageMultiplier;
    m_DamageModifier = i_State.damageModifier;
    m_CustomDamageModifier = i_State.customDamageModifier;
    constexpr int32_t c_Most = 1'000'000; // seconds, and pieces: what is larger can't be counted with
    m_CooldownTimer = Clamp(i_State.cooldownTimer, 0, c_Most);
    // A count of -3 becomes 0, and 2,000,000 becomes 1,000,000.
    m_MagazineAvailability = m_Magazine = std::clamp(i_State.magazine, 0, c_Most);
    m_MagazineRechargeTimer = Clamp(i_State.magazineRechargeTimer, 0, c_Most);
}
void Armament::Extract(ResyncableDataWriter& w) const {
    // ApplyState reads in this same order, the record and then the flag; change both together.
    // Without a socket the flag is written as true, so there is always a second value.
    w.WriteParam(std::make_shared<StateLogic>(ExtractStateLogic()));
    w.WriteParam(!m_Socket || m_Socket->bOperating());
}
void Armament::ApplyState(ResyncableDataReader& r) {
    if (auto state = r.ReadNextParam<std::shared_ptr<StateLogic>>()) ApplyStateLogic(*state);
    const bool bOperating = r.ReadNextParam<bool>(true);
    if (m_Socket) m_Socket->SetOperating(bOperating);
    UpdateModelVisibility(); // he who joins late sees the empty rack
}

} // namespace game
