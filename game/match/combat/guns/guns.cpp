/*
 * Mounts a queued loadout on an entity's sockets, aims the fixed guns at a common point and
 * decides when each gun fires. In a physics step the owner's wishes become requests; the master
 * checks them and sends an order with its own gun state, which SetFire brings up to date before
 * the gun starts or stops. Without a network object the same calls follow each other directly.
 * Guns must be queued before Initialize; Uninitialize takes everything apart but keeps the queue.
 * A gun's index in its list is its id in wishes, requests and orders.
 */
#include "game/match/combat/guns/guns.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/network/network_object.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/match_rules.h"

template struct engine::Class<game::Guns>;

namespace game {

using EventId = NetworkObjectEventId;

// --- Wishes

void Guns::Actions::Entry::BlendTo(const Entry& i_Other, float i_Factor) {
    // A flag cannot be mixed, so it flips only past the middle: at 0.5 the own flag stays, at 0.6
    // the other one is taken.
    if (i_Factor > 0.5f) bFire = i_Other.bFire;
    horizontal = Lerp(horizontal, i_Other.horizontal, i_Factor);
    vertical = Lerp(vertical, i_Other.vertical, i_Factor);
}
// Pairs entries only as far as both lists go, so different loadouts can be combined. With 4 and 2
// machine guns, entries 2 and 3 of the longer list are left alone.
template <class F>
static void ForBoth(Guns::Actions& o_Actions, const Guns::Actions& i_Other, F i_Do) {
    for (size_t i = 0; i < std::min(o_Actions.machineGuns.size(), i_Other.machineGuns.size()); ++i)
        i_Do(o_Actions.machineGuns[i], i_Other.machineGuns[i]);
    for (size_t i = 0; i < std::min(o_Actions.turrets.size(), i_Other.turrets.size()); ++i)
        i_Do(o_Actions.turrets[i], i_Other.turrets[i]);
}
void Guns::Actions::CopyFrom(const Actions& i_Other) {
    // Copying onto itself has to stop here, because Clear would wipe the source before it is read.
    if (&i_Other == this) return;
    Clear();
    ForBoth(*this, i_Other, [](Entry& e, const Entry& o) { e = o; });
}
void Guns::Actions::BlendTo(const Actions& i_Other, float i_Factor) {
    ForBoth(*this, i_Other, [=](Entry& e, const Entry& o) { e.BlendTo(o, i_Factor); });
}

// --- Loadout

void Guns::Visit(Fields& v) {
    v("root", m_Root);
    v("hits", m_RaycastLayerMask, LayerNames{});
    v("convergenceDefault", m_ConvergenceSourceDefault);
    v("convergencePerspective", m_ConvergenceSourcePerspective);
    v("convergenceDistance", m_ConvergenceDistance);
    v("graphicsConvergenceDistance", m_GraphicsConvergenceDistance);
    v("gravityScale", m_GravityScale);
    v("machineGunSockets", m_MachineGunSocketDescriptors);
    v("turretSockets", m_TurretSocketDescriptors);
}
void Guns::AddGun(const std::string& i_SocketId, const std::string& i_GunId, int i_Level, bool i_bAmmo) {
    // Ids are not checked here; MountGun drops what it cannot resolve. Once the guns are mounted
    // the call does nothing.
    if (!m_bInitialized) m_Queue.push_back({i_SocketId, i_GunId, i_Level, i_bAmmo});
}
void Guns::ClearGuns() {
    // The queue outlives Uninitialize, so a new loadout needs this call before the next AddGun, or
    // the old guns are mounted along with the new ones.
    if (!m_bInitialized) m_Queue.clear();
}
void Guns::Inject(EntityContainer& i_Container) {
    m_NetworkObject = i_Container.GetComponent<NetworkObject>();
    m_MinFireTime = std::max(GamePlayFab::Get<PTD_GameplaySettings>()->gunMinimumFireTime, 0.f);
    if (IsActiveAndEnabled()) {
        Listen(false);
        Listen(true); // it was enabled before it knew its network object
    }
}

void Guns::Initialize() {
    if (m_bInitialized) return;
    SetConvergenceSource(m_ConvergenceSourcePerspective, false);
    for (const auto& descriptor : m_MachineGunSocketDescriptors)
        if (descriptor.IsValid()) m_MachineGunSockets.push_back(std::make_unique<GunSocket>(descriptor));
    for (const auto& descriptor : m_TurretSocketDescriptors)
        if (descriptor.IsValid()) m_TurretSockets.push_back(std::make_unique<GunSocket>(descriptor));
    SceneObject& root = m_Root ? m_Root->object() : object();
    // Each machine-gun socket gets an entry, if only a null one, so that a socket and its fire
    // source share one index. MountGun and AdjustSockets rely on that.
    for (const auto& socket : m_MachineGunSockets) {
        std::string number = std::to_string(m_MachineGunFireSources.size());
        m_MachineGunFireSources.push_back(
            socket->bFireFromCenter()
                ? &SceneObject::Make("FireSource_" + number, SceneObject::Make("FireSourcePivot_" + number, &root))
                       ->transform()
                : nullptr);
    }
    // Runs after the fire sources are made, since mounting a machine gun looks its source up. The
    // order of the queue sets the instance ids.
    for (const Queued& gun : m_Queue) MountGun(gun);
    // The lift of the barrels depends on the fastest mounted gun, so this has to follow the
    // mounting.
    AdjustSockets();
    m_RawActions.Init(m_MachineGuns.size(), m_Turrets.size());
    m_bInitialized = true;
}
void Guns::MountGun(const Queued& i_Gun) {
    auto td = GamePlayFab::Get<PTD_GunsMatch>()->GetByIdAndLevel(i_Gun.gunId, i_Gun.level);
    GunSocket* socket = GetGunSocketById(i_Gun.socketId);
    // Without table data, socket or gun the queue entry is skipped and later guns move up: if the
    // second of three machine guns fails, the third gets id 1. These ids travel in events, so all
    // sides must mount the same loadout.
    Gun* gun = td && socket ? socket->SetActualNumBarrels(td->numBarrels) : nullptr;
    if (!gun) return;
    // The place found here tells a machine gun from a turret and picks the fire source. It can
    // differ from the instance id, as sockets may stay empty or be filled in another order.
    auto place = std::find_if(m_MachineGunSockets.begin(), m_MachineGunSockets.end(),
                              [&](const auto& s) { return s.get() == socket; });
    bool bMachineGun = place != m_MachineGunSockets.end();
    std::vector<Mounted>& list = ListOf(bMachineGun);
    gun->Mount({.type = bMachineGun ? Gun::Type::MachineGun : Gun::Type::Turret,
                .instanceId = int(list.size()),
                .bAmmoEnabled = i_Gun.bAmmo,
                .gunId = i_Gun.gunId,
                .level = i_Gun.level,
                .owner = &object(),
                .raycastLayerMask = m_RaycastLayerMask,
                .gravityScale = m_GravityScale,
                .damageMultiplier = m_DamageMultiplier,
                .damageModifier = m_DamageModifier,
                .customDamageModifier = bMachineGun ? m_MachineGunDamageModifier : m_TurretDamageModifier,
                .socket = socket,
                .fireSourceOverride = bMachineGun
                                          ? m_MachineGunFireSources[size_t(place - m_MachineGunSockets.begin())].get()
                                          : nullptr});
    for (const auto& modifier : m_EntityDamageModifiers) gun->AddEntityDamageModifier(modifier);
    list.push_back({gun});
}
void Guns::Uninitialize() {
    if (!m_bInitialized) return;
    SetConvergenceSource(m_ConvergenceSourcePerspective, false);
    m_RawActions.Init(0, 0);
    // Guns are unmounted while their sockets still exist, and the gun lists are cleared before the
    // sockets are, so no entry is left with a gun whose socket is gone.
    ForAllGuns([](Gun& gun) {
        gun.Unmount();
        gun.object().SetActive(false);
    });
    m_MachineGuns.clear();
    m_Turrets.clear();
    for (const auto& source : m_MachineGunFireSources)
        if (source) Destroy(&source->parent()->object());
    for (auto* sockets : {&m_MachineGunSockets, &m_TurretSockets})
        for (auto& socket : *sockets) socket->BeforeDestroy();
    m_MachineGunFireSources.clear();
    m_MachineGunSockets.clear();
    m_TurretSockets.clear();
    m_bInitialized = false;
}
// Searches the machine-gun sockets first, so they win if an id is used twice. The socket stays
// owned by this component and is gone after Uninitialize; null means no match.
GunSocket* Guns::GetGunSocketById(std::string_view i_Id) const {
    for (auto* sockets : {&m_MachineGunSockets, &m_TurretSockets})
        for (const auto& socket : *sockets)
            if (socket->id() == i_Id) return socket.get();
    return nullptr;
}

// The index is not checked: it must lie between 0 and aimCount() - 1.
Vector2 Guns::GetAim(int i_Turret) const {
    return m_Turrets[size_t(i_Turret)].gun->socket()->aim();
}
void Guns::SetAim(int i_Turret, const Vector2& i_Aim) {
    m_Turrets[size_t(i_Turret)].gun->socket()->SetAim(i_Aim);
}

void Guns::SetConvergenceSource(const Ref<Transform>& i_Source, bool i_bAdjustSockets) {
    if (m_ConvergenceSource == i_Source) return;
    m_ConvergenceSource = i_Source;
    if (i_bAdjustSockets) AdjustSockets();
}
float Guns::ComputeConvergenceBulletSpeed() const {
    float speed = 0;
    for (const Mounted& mounted : m_MachineGuns) speed = std::max(speed, mounted.gun->bulletSpeed());
    return speed;
}
// Barrels point at the one convergence point; bullets that leave from the middle fly to the other. Both aim so much higher
// that a bullet of the fastest gun comes down again just there; what lies beyond its reach gets the highest useful angle.
void Guns::AdjustSockets() {
    float speed = ComputeConvergenceBulletSpeed(), gravity = Physics::gravity.y * m_GravityScale;
    auto aim = [=](Transform& o_Barrel, const Vector3& i_Point) {
        o_Barrel.LookAt(i_Point);
        // Over level ground a shot lands at speed squared * sin(2 * angle) / gravity, so this is
        // the sine of twice the angle. Distance 400, speed 400 and gravity -9.81 give -0.0245, and
        // half the arcsine is about -0.70 degrees, where negative means up. Out of reach the sine
        // would pass -1 and asin would return no number; the clamp turns that into 45 degrees.
        float sine = speed * speed > c_Tiny ? Distance(o_Barrel.position(), i_Point) * gravity / (speed * speed) : 0;
        o_Barrel.Turn(Vector3::Right(), 0.5f * std::asin(Clamp(sine, -1, 1)) * c_RadToDeg);
    };
    for (size_t i = 0; i < m_MachineGunSockets.size(); ++i) {
        aim(*m_MachineGunSockets[i]->pivot(), graphicsConvergencePosition());
        const Ref<Transform>& source = m_MachineGunFireSources[i];
        if (!source) continue;
        source->parent()->SetPose(convergenceSource().position(), convergenceSource().rotation());
        aim(*source, convergencePosition());
    }
}

void Guns::SetDamageMultiplier(float i_Factor) {
    m_DamageMultiplier = i_Factor;
    ForAllGuns([=](Gun& gun) { gun.SetDamageMultiplier(i_Factor); });
}
void Guns::SetDamageModifier(float i_Factor) {
    m_DamageModifier = i_Factor;
    ForAllGuns([=](Gun& gun) { gun.SetDamageModifier(i_Factor); });
}
void Guns::SetMachineGunDamageModifier(float i_Factor) {
    m_MachineGunDamageModifier = i_Factor;
    for (Mounted& mounted : m_MachineGuns) mounted.gun->SetCustomDamageModifier(i_Factor);
}
void Guns::SetTurretDamageModifier(float i_Factor) {
    m_TurretDamageModifier = i_Factor;
    for (Mounted& mounted : m_Turrets) mounted.gun->SetCustomDamageModifier(i_Factor);
}
void Guns::AddEntityDamageModifier(std::shared_ptr<const EntityDamageModifier> i_Modifier) {
    if (!i_Modifier) return;
    // The guns get it before it is moved into the list, as the move empties the pointer. The list
    // then serves guns mounted later.
    ForAllGuns([&](Gun& gun) { gun.AddEntityDamageModifier(i_Modifier); });
    m_EntityDamageModifiers.push_back(std::move(i_Modifier));
}

// --- What they can do

const Gun* Guns::ComputeMachineGunMinTimeToReach(float i_Distance, float& o_Time) const {
    // If no gun reaches the distance, the caller gets null and the largest float. A tie goes to
    // the lower index: times of 1.2, 0.9 and 0.9 return the second gun.
    o_Time = std::numeric_limits<float>::max();
    const Gun* first = nullptr;
    for (const Mounted& mounted : m_MachineGuns)
        if (float time; mounted.gun->ComputeTimeToReach(i_Distance, time) && (!first || time < o_Time)) {
            o_Time = time;
            first = mounted.gun.get();
        }
    return first;
}
float Guns::ComputeMachineGunZeroDamageDistance() const {
    float distance = 0;
    for (const Mounted& mounted : m_MachineGuns) distance = std::max(distance, mounted.gun->ComputeRange());
    return distance;
}
float Guns::ComputeMachineGunsDps() const {
    float dps = 0;
    for (const Mounted& mounted : m_MachineGuns) dps += mounted.gun->ComputeDamagePerSecond();
    return dps;
}
bool Guns::ComputeMachineGunsPrecisionAtDistance(float i_Distance, bool i_bZeroOutOfRange, float& o_Precision) const {
    float sum = 0;
    int count = 0;
    for (const Mounted& mounted : m_MachineGuns)
        if (float precision; mounted.gun->ComputePrecisionAtDistance(i_Distance, i_bZeroOutOfRange, precision)) {
            sum += precision;
            ++count;
        }
    // Guns without a value for this distance are left out of the mean instead of counting as 0:
    // 0.8, 0.4 and one without give 0.6. False tells "no value" from a real 0.
    o_Precision = count > 0 ? sum / float(count) : 0;
    return count > 0;
}
Guns::Readiness Guns::CanMachineGunsFireAtDistance(float i_Distance) const {
    Readiness r;
    for (const Mounted& mounted : m_MachineGuns) {
        const Gun& gun = *mounted.gun;
        if (!gun.tdGunMatch() || gun.ComputeRange() <= i_Distance) continue;
        ++r.inRange;
        // The two checks are independent: one gun can be reloading and cooling down at once, so
        // both counts together may exceed inRange. A minimum stays at the largest float if no gun
        // sets it.
        if (gun.bIsMagazineRecharging()) {
            ++r.reloading;
            r.minReloadTime = std::min(r.minReloadTime, gun.magazineRechargeTimer());
        }
        if (gun.bIsInCooldown()) {
            ++r.coolingDown;
            r.minCooldownTime = std::min(r.minCooldownTime, gun.cooldownTimer());
        }
        r.bAny |= !gun.bIsMagazineRecharging() && !gun.bIsInCooldown();
    }
    return r;
}

void Guns::Extract(ResyncableDataWriter& w) {
    w.WriteParam(m_DamageMultiplier);
    // Each list is preceded by its length, machine guns first. ApplyState reads in exactly this
    // order, so the two must be changed together.
    for (auto* list : {&m_MachineGuns, &m_Turrets}) {
        w.WriteParam(int32_t(list->size()));
        for (Mounted& mounted : *list) mounted.gun->Extract(w);
    }
}
void Guns::ApplyState(float i_Timestamp, ResyncableDataReader& r) {
    m_DamageMultiplier = r.ReadNextParam<float>(1);
    // A state goes to the gun with the same index, so the same loadout must be mounted before this
    // runs.
    for (auto* list : {&m_MachineGuns, &m_Turrets})
        for (int32_t i = 0, count = r.ReadNextParam<int32_t>(); i < count && i < int32_t(list->size()); ++i)
            (*list)[size_t(i)].gun->ApplyState(i_Timestamp, r);
}

// --- Fire control

void Guns::Listen(bool i_bListen) {
    if (!m_NetworkObject) return;
    auto listen = [&](auto i_Method, std::initializer_list<uint8_t> i_Events) {
        for (uint8_t id : i_Events)
            i_bListen ? m_NetworkObject->RegisterOnEvent(this, i_Method, id)
                      : m_NetworkObject->UnregisterFromEvent(this, i_Method, id);
    };
    listen(&Guns::OnSocketFlag, {EventId::GUN_SOCKET_SET_OPERATING_FLAG});
    listen(&Guns::OnFireRequest, {EventId::MACHINE_GUN_REQUEST_START_FIRE, EventId::MACHINE_GUN_REQUEST_STOP_FIRE,
                                  EventId::MACHINE_GUNS_REQUEST_START_FIRE, EventId::MACHINE_GUNS_REQUEST_STOP_FIRE,
                                  EventId::TURRET_REQUEST_START_FIRE, EventId::TURRET_REQUEST_STOP_FIRE});
    listen(&Guns::OnFireOrder,
           {EventId::MACHINE_GUN_START_FIRE, EventId::MACHINE_GUN_STOP_FIRE, EventId::MACHINE_GUNS_START_FIRE,
            EventId::MACHINE_GUNS_STOP_FIRE, EventId::TURRET_START_FIRE, EventId::TURRET_STOP_FIRE});
}
void Guns::OnFireRequest(const NetworkObjectEvent& i_Event) {
    int id = i_Event.Get<int32_t>(0, -1);
    switch (i_Event.id) {
        case EventId::MACHINE_GUNS_REQUEST_START_FIRE:
            return MachineGunsRequestFire(true);
        case EventId::MACHINE_GUNS_REQUEST_STOP_FIRE:
            return MachineGunsRequestFire(false);
        case EventId::MACHINE_GUN_REQUEST_START_FIRE:
            return RequestFire(id, true, true);
        case EventId::MACHINE_GUN_REQUEST_STOP_FIRE:
            return RequestFire(id, false, true);
        default:
            return RequestFire(id, i_Event.id == EventId::TURRET_REQUEST_START_FIRE, false);
    }
}
void Guns::OnFireOrder(const NetworkObjectEvent& i_Event) {
    bool bStart = i_Event.id == EventId::MACHINE_GUN_START_FIRE || i_Event.id == EventId::TURRET_START_FIRE ||
                  i_Event.id == EventId::MACHINE_GUNS_START_FIRE;
    bool bTurret = i_Event.id == EventId::TURRET_START_FIRE || i_Event.id == EventId::TURRET_STOP_FIRE;
    using State = std::shared_ptr<Gun::StateLogic>;
    // An order for all machine guns holds the time and then the states, placed by instance id; one
    // for a single gun holds id, time and state. RequestFire and MachineGunsRequestFire build
    // these layouts.
    if (i_Event.id == EventId::MACHINE_GUNS_START_FIRE || i_Event.id == EventId::MACHINE_GUNS_STOP_FIRE) {
        BoxedList states = i_Event.Get<BoxedList>(1);
        for (size_t i = 0; i < std::min(states.elements.size(), m_MachineGuns.size()); ++i)
            if (auto state = states.elements[i].GetIf<State>())
                SetFire(int(i), i_Event.Get<float>(0), *state, bStart, true);
    } else if (auto state = i_Event.Get<State>(2))
        SetFire(i_Event.Get<int32_t>(0, -1), i_Event.Get<float>(1), *state, bStart, !bTurret);
}
void Guns::OnSocketFlag(const NetworkObjectEvent& i_Event) {
    if (GunSocket* socket = GetGunSocketById(i_Event.Get<std::string>(0)))
        socket->SetOperating(i_Event.Get<bool>(1, true));
}
void Guns::SetSocketOperating(const std::string& i_SocketId, bool i_bOperating) {
    GunSocket* socket = GetGunSocketById(i_SocketId);
    // Only the master changes the flag. With a network object the socket itself is switched in
    // OnSocketFlag, when the event arrives.
    if (!socket || socket->bOperating() == i_bOperating || !Network::bIsMaster()) return;
    if (m_NetworkObject)
        m_NetworkObject->FireEvent(EventId::GUN_SOCKET_SET_OPERATING_FLAG, {i_SocketId, i_bOperating});
    else
        socket->SetOperating(i_bOperating);
}

bool Guns::WantsRequest(Mounted& io_Gun, bool& o_bStart) {
    o_bStart = io_Gun.bWantsFire;
    auto request = o_bStart ? MasterRequestType::StartFire : MasterRequestType::StopFire;
    if (io_Gun.gun->bFiring() ==
        o_bStart) { // as wanted: whatever was asked before is settled, or the gun could jam for good
        io_Gun.lastRequest = MasterRequestType::None;
        return false;
    }
    // The same request is not repeated while it is open, and a stop waits for the minimum fire
    // time. If the trigger is released 0.05 seconds after the start with a minimum of 0.2, the
    // stop goes out once the remaining 0.15 have run out.
    if (io_Gun.lastRequest == request || (!o_bStart && io_Gun.fireTimer > c_Tiny)) return false;
    io_Gun.lastRequest = request;
    return true;
}
void Guns::ControlFire() {
    auto wants = [](Mounted& io_Gun, const Actions::Entry& i_Action) {
        // A socket out of operation turns the wish off, so a firing turret on it is asked to stop
        // as if its trigger had been released.
        io_Gun.bWantsFire = i_Action.bFire && io_Gun.gun->socket()->bOperating();
    };
    for (size_t i = 0; i < std::min(m_MachineGuns.size(), m_RawActions.machineGuns.size()); ++i)
        wants(m_MachineGuns[i], m_RawActions.machineGuns[i]);
    for (size_t i = 0; i < std::min(m_Turrets.size(), m_RawActions.turrets.size()); ++i)
        wants(m_Turrets[i], m_RawActions.turrets[i]);

    bool bStart;
    // The first machine gun speaks for the whole list, with its wish, its timer and its last
    // request. The wishes of the others are stored but send nothing.
    if (!m_MachineGuns.empty() && WantsRequest(m_MachineGuns[0], bStart)) { // the fixed guns have one trigger
        if (m_NetworkObject)
            m_NetworkObject->FireEventForMaster(bStart ? EventId::MACHINE_GUNS_REQUEST_START_FIRE
                                                       : EventId::MACHINE_GUNS_REQUEST_STOP_FIRE);
        else
            MachineGunsRequestFire(bStart);
    }
    for (size_t i = 0; i < m_Turrets.size(); ++i)
        if (WantsRequest(m_Turrets[i], bStart)) {
            if (m_NetworkObject)
                m_NetworkObject->FireEventForMaster(
                    bStart ? EventId::TURRET_REQUEST_START_FIRE : EventId::TURRET_REQUEST_STOP_FIRE, {int32_t(i)});
            else
                RequestFire(int(i), bStart, false);
        }
}

void Guns::Send(uint8_t i_EventId, const std::vector<Boxed>& i_Params) {
    // Over the network the order arrives through the handlers set up by Listen; alone it goes
    // straight to OnFireOrder, so both ways end in the same code.
    if (m_NetworkObject) return m_NetworkObject->FireEvent(i_EventId, i_Params);
    OnFireOrder({i_EventId, i_Params, true, -1});
}
bool Guns::MayFire(bool i_bStart) const { // a wreck only stops
    return Network::bIsMaster() && (!i_bStart || EntityHealth::IsAlive(&object()));
}
void Guns::RequestFire(int i_InstanceId, bool i_bStart, bool i_bMachineGun) {
    if (!MayFire(i_bStart)) return;
    std::vector<Mounted>& list = ListOf(i_bMachineGun);
    if (i_InstanceId < 0 || i_InstanceId >= int(list.size()))
        return Log::Warning("[Guns] {}: {}() called with instance id {} but there is no valid gun with this id.",
                            name(), i_bStart ? "RequestStartFire" : "RequestStopFire", i_InstanceId);
    if (list[size_t(i_InstanceId)].gun->bFiring() == i_bStart) return; // everybody knows
    uint8_t id = i_bMachineGun ? (i_bStart ? EventId::MACHINE_GUN_START_FIRE : EventId::MACHINE_GUN_STOP_FIRE)
                               : (i_bStart ? EventId::TURRET_START_FIRE : EventId::TURRET_STOP_FIRE);
    // The state goes as a shared pointer because OnFireOrder asks for that type and ignores an
    // order without it. The time lets each receiver add what has happened since.
    Send(id, {int32_t(i_InstanceId), m_NetworkObject ? Network::serverTime() : 0.f,
              std::make_shared<Gun::StateLogic>(list[size_t(i_InstanceId)].gun->ExtractStateLogic())});
}
void Guns::MachineGunsRequestFire(bool i_bStart) {
    if (!MayFire(i_bStart)) return;
    auto isSettled = [=](const Mounted& mounted) { return mounted.gun->bFiring() == i_bStart; };
    // One gun that differs is enough to send the order; SetFire skips those already there. With no
    // machine guns the test holds as well, and nothing is sent.
    if (std::all_of(m_MachineGuns.begin(), m_MachineGuns.end(), isSettled)) return; // everybody knows
    BoxedList states{Gun::StateLogic::c_TypeName, {}};
    for (const Mounted& mounted : m_MachineGuns)
        states.elements.push_back(std::make_shared<Gun::StateLogic>(mounted.gun->ExtractStateLogic()));
    Send(i_bStart ? EventId::MACHINE_GUNS_START_FIRE : EventId::MACHINE_GUNS_STOP_FIRE,
         {m_NetworkObject ? Network::serverTime() : 0.f, states});
}
// The state is that of the deciding side's gun at its time: what happened since is added.
void Guns::SetFire(int i_InstanceId, float i_Timestamp, Gun::StateLogic i_State, bool i_bStart, bool i_bMachineGun) {
    std::vector<Mounted>& list = ListOf(i_bMachineGun);
    if (i_InstanceId < 0 || i_InstanceId >= int(list.size()))
        return Log::Warning("[Guns] {}: {}() called with instance id {} but there is no valid gun with this id.",
                            name(), i_bStart ? "StartFire" : "StopFire", i_InstanceId);
    Mounted& mounted = list[size_t(i_InstanceId)];
    if (mounted.gun->bFiring() == i_bStart) return; // an order that came twice, or after a full synchronisation
    // A time that seems to lie in the future counts as now, so the state is not run backwards.
    float elapsed = m_NetworkObject ? std::max(0.f, Network::GetTimeFrom(i_Timestamp)) : 0;
    int bullets = i_bStart ? mounted.gun->PredictNewBullets(elapsed) : 0;
    float heat = mounted.gun->ComputeOverheatChange(elapsed, bullets);
    // A starting gun is only heated and a stopping one only cooled, whatever sign the estimate
    // has. With overheat 0.5 and a change of -0.02, a start leaves 0.5 and a stop gives 0.48.
    i_State.overheat += i_bStart ? std::max(0.f, heat) : std::min(0.f, heat);
    // With 0.1 seconds elapsed and 2 bullets predicted, a cooldown of 0.3 becomes 0.2 and a
    // magazine of 50 becomes 48.
    i_State.cooldownTimer -= elapsed;
    i_State.magazineRechargeTimer -= elapsed;
    i_State.magazine -= bullets;
    // The corrected state has to be in place before the gun starts or stops, or it would go on
    // from its own older values.
    mounted.gun->ApplyStateLogic(i_State);
    mounted.fireTimer = i_bStart ? m_MinFireTime : 0;
    i_bStart ? mounted.gun->StartFire() : mounted.gun->StopFire(false);
}

void Guns::OnPhysicsStep(float) {
    // Only the owner's copy turns wishes into requests; the others just follow orders.
    if (!m_NetworkObject || m_NetworkObject->bIsMine()) ControlFire();
}
void Guns::OnPostPhysicsStep(float i_DeltaTime) {
    // Turning needs no request: it follows the wishes held by this copy. A socket out of operation
    // keeps its aim.
    for (size_t i = 0; i < m_Turrets.size() && i < m_RawActions.turrets.size(); ++i) {
        GunSocket& socket = *m_Turrets[i].gun->socket();
        const Actions::Entry& wish = m_RawActions.turrets[i];
        if (socket.bOperating()) socket.Turn(wish.horizontal, wish.vertical, i_DeltaTime);
    }
    ForAllGuns([=](Gun& gun) { gun.OnPostPhysicsStep(i_DeltaTime); });
    for (auto* list : {&m_MachineGuns, &m_Turrets})
        for (Mounted& mounted : *list) mounted.fireTimer = std::max(0.f, mounted.fireTimer - i_DeltaTime);
}

} // namespace game
