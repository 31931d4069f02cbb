/*
 * Mounts a queued loadout on its sockets, keeps the selection and the damage factors, and leads a
 * launch from the wish to the moment the piece leaves. OnEndPhysics takes the wishes and asks for
 * the launch, DecideLaunch checks and numbers it, and the announcement waits in m_LaunchRequests
 * until OnPreparePhysics finds it due. Peers name an armament by its index in m_Armaments alone,
 * so the same loadout has to be queued in the same order everywhere. Factors are stored here as
 * well as handed on, so they may be set before or after mounting.
 */
#include "game/match/combat/armaments/armaments.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "game/match/combat/armaments/armament_kinds.h"
#include "game/match/combat/armaments/armaments_utility.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/network/network_object.h"
#include "game/titledata/hangar/equipment.h"
#include "game/userdata/hangar/aircraft.h"

template struct engine::Class<game::Armaments>;

namespace game {

using EventId = NetworkObjectEventId;

// Shared by all instances, so pieces of different aircraft differ in number until it comes round.
// ArmamentsNetworkHelper lists no projectile numbered 0 or less, hence the 1.
int Armaments::s_NextArmamentInstanceId = 1;

// --- Loadout

void ArmamentSocketDescriptor::Visit(Fields& v) {
    VisitPlace(v);
    VisitTurning(v);
    v("bomb", bombSpawner);
    v("rocket", rocketSpawner);
    v("flak", flakSpawner);
    v("showModel", bAllowModelVisibility);
}
// The casts are needed because a conditional expression cannot join three sibling pointer types. A
// kind without a branch gives null, on which Equip gives up.
Armament* ArmamentSocket::GetSpawner(ArmamentType i_Type) const {
    return i_Type == ArmamentType::Bomb     ? static_cast<Armament*>(m_Descriptor.bombSpawner.get())
           : i_Type == ArmamentType::Rocket ? static_cast<Armament*>(m_Descriptor.rocketSpawner.get())
           : i_Type == ArmamentType::Flak   ? static_cast<Armament*>(m_Descriptor.flakSpawner.get())
                                            : nullptr;
}
void Armaments::Visit(Fields& v) {
    v("launchInterval", m_LaunchRequestsMinInterval);
    v("ground", m_GroundLayerMask, LayerNames{});
    v("sockets", m_SocketDescriptors);
}

void Armaments::AddArmament(const std::string& i_SocketId, const std::string& i_ArmamentId, int i_Level) {
    // The list is closed once mounted: to change the loadout, call Uninitialize, change the queue
    // and call Initialize again.
    if (!m_bInitialized) m_Queue.push_back({i_SocketId, i_ArmamentId, i_Level});
}
void Armaments::ClearArmaments() {
    if (!m_bInitialized) m_Queue.clear();
}
void Armaments::Inject(EntityContainer& i_Container) {
    // Drops the registrations at the former network object while it can still be reached; on the
    // first injection there is none.
    Listen(false);
    m_NetworkObject = i_Container.GetComponent<NetworkObject>();
    if (IsActiveAndEnabled()) Listen(true); // it was enabled before it knew its network object
}
void Armaments::Initialize() {
    if (m_bInitialized) return;
    for (const auto& descriptor : m_SocketDescriptors)
        if (descriptor.IsValid()) m_Sockets.push_back(std::make_unique<ArmamentSocket>(descriptor));
    for (const Queued& armament : m_Queue) Equip(armament);
    // Takes the selection from -1 to 0 and so raises the first selection event, while
    // bInitialized() still says false. With nothing mounted it stays at -1.
    SelectArmamentIndex(0);
    m_bInitialized = true;
}
void Armaments::Equip(const Queued& i_Armament) {
    ArmamentSocket* socket = GetSocketById(i_Armament.socketId);
    const FoundArmament found = GetArmamentMatch(i_Armament.armamentId, i_Armament.level);
    // An entry that fails here or below takes no index, and those after it move up: if the second
    // of three has an unknown socket, the third becomes number 1.
    if (!socket || !found) return;
    Armament* armament = socket->GetSpawner(found.type);
    if (!armament) {
        const char* kind = found.type == Type::Bomb     ? "bomb"
                           : found.type == Type::Rocket ? "rocket"
                           : found.type == Type::Flak   ? "flak"
                                                        : "torpedo";
        return Log::Warning("[Armaments] Trying to equip a {} without a {} spawner specified!", kind, kind);
    }
    armament->object().SetActive(true);
    armament->SetOwner(&object());
    armament->SetDamageMultiplier(m_DamageMultiplier);
    armament->SetDamageModifier(m_DamageModifier);
    armament->SetCustomDamageModifier(CustomDamageModifier(found.type));
    for (const auto& modifier : m_EntityDamageModifiers) armament->AddEntityDamageModifier(modifier);
    if (auto* bomb = dynamic_cast<ArmamentBomb*>(armament)) bomb->SetBombRadiusModifier(m_BombRadiusModifier);
    armament->SetSocket(socket);
    armament->SetArmamentIdAndLevel(i_Armament.armamentId, i_Armament.level);
    armament->UpdateModelVisibility();
    armament->onArmamentLaunchedEvent().Subscribe(this, &Armaments::OnArmamentLaunched);
    m_Armaments.push_back({armament, {}, {}});
}
void Armaments::Uninitialize() {
    if (!m_bInitialized) return;
    // Set directly, so no event tells of the lost selection. Being -1, it lets the next Initialize
    // raise the event for index 0 again.
    m_SelectedArmamentIndex = -1;
    for (Equipped& equipped : m_Armaments) {
        if (!equipped.armament) continue;
        equipped.armament->onArmamentLaunchedEvent().Unsubscribe(this, &Armaments::OnArmamentLaunched);
        equipped.armament->Unmount();
    }
    // Armaments go before the sockets, because each was given a plain pointer to a socket that
    // m_Sockets owns.
    m_Armaments.clear();
    for (const auto& socket : m_Sockets) socket->BeforeDestroy();
    m_Sockets.clear();
    m_bInitialized = false;
}
ArmamentSocket* Armaments::GetSocketById(std::string_view i_Id) const {
    for (const auto& socket : m_Sockets)
        if (socket->id() == i_Id) return socket.get();
    return nullptr;
}

// --- What makes the damage larger

template <class F>
static void ForAll(const auto& i_Armaments, F i_Call) {
    // An empty reference is passed over but its entry stays in the list, so that the others keep
    // their index.
    for (const auto& equipped : i_Armaments)
        if (equipped.armament) i_Call(*equipped.armament);
}
float Armaments::CustomDamageModifier(Type i_Type) const {
    auto found = m_CustomDamageModifiers.find(i_Type);
    return found == m_CustomDamageModifiers.end() ? 1 : found->second;
}
void Armaments::SetDamageMultiplier(float i_Factor) {
    m_DamageMultiplier = i_Factor;
    ForAll(m_Armaments, [=](Armament& a) { a.SetDamageMultiplier(i_Factor); });
}
void Armaments::SetDamageModifier(float i_Factor) {
    m_DamageModifier = i_Factor;
    ForAll(m_Armaments, [=](Armament& a) { a.SetDamageModifier(i_Factor); });
}
void Armaments::SetCustomDamageModifier(Type i_Type, float i_Factor) {
    if (i_Type == Type::None) return;
    m_CustomDamageModifiers[i_Type] = i_Factor;
    ForAll(m_Armaments, [=](Armament& a) {
        if (a.armamentType() == i_Type) a.SetCustomDamageModifier(i_Factor);
    });
}
void Armaments::AddEntityDamageModifier(std::shared_ptr<const EntityDamageModifier> i_Modifier) {
    if (!i_Modifier) return;
    m_EntityDamageModifiers.push_back(i_Modifier);
    ForAll(m_Armaments, [&](Armament& a) { a.AddEntityDamageModifier(i_Modifier); });
}
void Armaments::SetBombRadiusModifier(float i_Factor) {
    m_BombRadiusModifier = i_Factor;
    ForAll(m_Armaments, [=](Armament& a) {
        if (auto* bomb = dynamic_cast<ArmamentBomb*>(&a)) bomb->SetBombRadiusModifier(i_Factor);
    });
}

// --- Selection and wishes

bool Armaments::HasArmamentsOfType(Type i_Type, bool i_bConsiderSelected) const {
    for (int i = 0; i < armamentCount(); ++i) {
        const Armament* armament = GetArmament(i);
        if (armament && armament->armamentType() == i_Type && (i_bConsiderSelected || i != m_SelectedArmamentIndex))
            return true;
    }
    return false;
}
void Armaments::SelectArmamentIndex(int i_Index) {
    const int count = armamentCount();
    if (count < 1) return;
    // The remainder of a negative number is negative in C++, hence the second step: with three
    // armaments -1 gives (-1 + 3) % 3 = 2, the last, and 3 gives 0, the first.
    const int index = (i_Index % count + count) % count;
    // Stores the index before the event goes out, so a listener that reads selectedArmamentIndex()
    // sees the new one; picking the same again raises nothing.
    if (std::exchange(m_SelectedArmamentIndex, index) == index) return;
    m_OnSelectedArmamentChangedEvent.Raise(*this, index, GetArmament(index));
}
void Armaments::Select(int i_Direction, Type i_Type, bool i_bOfType) {
    const int count = armamentCount();
    // Starts beside the selected one and comes to it last: going back from 0 among three, it tries
    // 2, 1, 0.
    for (int step = 1; step <= count; ++step) {
        const int index = ((m_SelectedArmamentIndex + step * i_Direction) % count + count) % count;
        const Armament* armament = GetArmament(index);
        // Type::None lets everything through. Otherwise i_bOfType true drops the other types, and
        // false drops this one.
        if (!armament || (i_Type != Type::None && (armament->armamentType() == i_Type) != i_bOfType)) continue;
        return SelectArmamentIndex(index);
    }
}
void Armaments::SetHorizontalArmamentAction(int i_Index, float i_Value) {
    // Holds until it is set again, while a launch wish is used up once.
    if (IsIndex(i_Index)) At(i_Index).raw.horizontal = Clamp(i_Value, -1, 1);
}
void Armaments::SetVerticalArmamentAction(int i_Index, float i_Value) {
    if (IsIndex(i_Index)) At(i_Index).raw.vertical = Clamp(i_Value, -1, 1);
}
void Armaments::SetLaunchArmamentAction(int i_Index) {
    // A flag, not a count: several calls before the next OnEndPhysics ask for one launch.
    if (IsIndex(i_Index)) At(i_Index).raw.bLaunch = true;
}
void Armaments::SetCustomDataArmamentAction(int i_Index, Boxed i_Data) {
    if (IsIndex(i_Index)) At(i_Index).raw.customData = std::move(i_Data);
}
Vector3 Armaments::ComputeGenericDropPoint(float* o_Time) const {
    const auto* body = GetComponent<Body>();
    float time = 0;
    const Vector3 point = ArmamentsUtility::ComputeBombImpactPoint(
        transform().position(), body ? body->state().velocity : Vector3(), m_GroundLayerMask, time);
    if (o_Time) *o_Time = time;
    return point;
}

// --- Launching

bool Armaments::IsOwners() const {
    return !m_NetworkObject || m_NetworkObject->bIsMine();
}
void Armaments::Listen(bool i_bListen) {
    if (!m_NetworkObject) return;
    auto listen = [&](auto i_Method, uint8_t i_EventId) {
        i_bListen ? m_NetworkObject->RegisterOnEvent(this, i_Method, i_EventId)
                  : m_NetworkObject->UnregisterFromEvent(this, i_Method, i_EventId);
    };
    listen(&Armaments::OnSocketFlag, EventId::ARMAMENT_SOCKET_SET_OPERATING_FLAG);
    listen(&Armaments::OnLaunchRequested, EventId::REQUEST_LAUNCH_ARMAMENT);
    listen(&Armaments::OnLaunchAnnounced, EventId::LAUNCH_ARMAMENT);
}
void Armaments::SetSocketOperating(const std::string& i_SocketId, bool i_bOperating) {
    ArmamentSocket* socket = GetSocketById(i_SocketId);
    // Only a real change is sent. With a network object the master's own socket too is switched in
    // OnSocketFlag, not here.
    if (!socket || socket->bOperating() == i_bOperating || !Network::bIsMaster()) return;
    if (m_NetworkObject)
        m_NetworkObject->FireEvent(EventId::ARMAMENT_SOCKET_SET_OPERATING_FLAG, {i_SocketId, i_bOperating});
    else
        socket->SetOperating(i_bOperating);
}
void Armaments::OnSocketFlag(const NetworkObjectEvent& i_Event) {
    if (ArmamentSocket* socket = GetSocketById(i_Event.Get<std::string>(0)))
        socket->SetOperating(i_Event.Get<bool>(1, true));
}

void Armaments::TakeWishes() {
    for (Equipped& equipped : m_Armaments) {
        const ArmamentSocket* socket = equipped.armament ? equipped.armament->socket() : nullptr;
        // The wish is used up even if the socket is out of operation, so it does not go off later
        // when the socket works again.
        equipped.input.bLaunch = std::exchange(equipped.raw.bLaunch, false) && (!socket || socket->bOperating());
        equipped.input.customData = std::exchange(equipped.raw.customData, {});
        // Without a launch in the same step the data is thrown away, so it cannot stick to a later
        // one.
        if (!equipped.input.bLaunch) equipped.input.customData = {};
    }
}
void Armaments::RequestLaunch(int i_Index) {
    const Armament* armament = GetArmament(i_Index);
    // The timer is common to all armaments: with an interval of 0.2 s and two wishes in one step,
    // both ready, the lower index is asked for and the other wish is lost.
    if (!armament || m_LaunchRequestsIntervalTimer > 0 || !armament->CanLaunch()) return;
    m_LaunchRequestsIntervalTimer = std::max(0.f, m_LaunchRequestsMinInterval);
    const Transform& place = armament->transform();
    const ArmamentLaunch launch{
        0, 0, place.position(), place.rotation(), armament->ownerVelocity(), At(i_Index).input.customData};
    if (!m_NetworkObject) return DecideLaunch(i_Index, Network::serverTime(), launch);
    // OnLaunchRequested reads these by position. The custom data must stay last, as number 5,
    // because it is left out when empty.
    NetworkValues values{Network::serverTime(), int32_t(i_Index), launch.position, launch.rotation, launch.velocity};
    if (!launch.customData.IsEmpty()) values.push_back(launch.customData);
    m_NetworkObject->FireEventForMaster(EventId::REQUEST_LAUNCH_ARMAMENT, values);
}

void Armaments::OnLaunchRequested(const NetworkObjectEvent& i_Event) {
    if (!Network::bIsMaster()) return;
    DecideLaunch(i_Event.Get<int32_t>(1, -1), i_Event.Get<float>(0),
                 {0, 0, i_Event.Get<Vector3>(2), i_Event.Get<Quaternion>(3), i_Event.Get<Vector3>(4),
                  i_Event.Get<std::shared_ptr<ArmamentFlakCustomData>>(5)}); // nothing else is passed on
}
static bool IsFinite(const Vector3& v) {
    return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z);
}
// An owner says where he was. He can be no farther from where he is known to be than he can have flown since.
bool Armaments::IsPossible(const Armament& i_Armament, const ArmamentLaunch& i_Launch, float i_Age) const {
    constexpr float c_Tolerance = 100; // metres, and metres a second
    const Quaternion& turn = i_Launch.rotation;
    // The squared length, 1 for a proper rotation. The test below is a negated less-than, so that
    // NaN fails it as well.
    const float length = turn.x * turn.x + turn.y * turn.y + turn.z * turn.z + turn.w * turn.w;
    if (!IsFinite(i_Launch.position) || !IsFinite(i_Launch.velocity) || !(std::abs(length - 1) < 0.01f)) return false;
    if (auto flak = i_Launch.customData.GetIf<std::shared_ptr<ArmamentFlakCustomData>>();
        flak && !IsFinite(flak->targetPosition))
        return false;
    const Vector3 velocity = i_Armament.ownerVelocity();
    // At 150 m/s and an age of 0.4 s the place may be off by 150 * 0.4 + 100 = 160 m. The velocity
    // is compared as a vector, so direction counts too.
    return Distance(i_Launch.position, i_Armament.transform().position()) <=
               velocity.magnitude() * i_Age + c_Tolerance &&
           Distance(i_Launch.velocity, velocity) <= c_Tolerance;
}
void Armaments::DecideLaunch(int i_Index, float i_RequestTime, ArmamentLaunch i_Launch) {
    constexpr float c_OldestRequest = 1; // s
    auto refuse = [&](const char* i_Why) {
        Log::Warning("[Armaments] OnArmamentLaunchRequested() called with index {} but {}.", i_Index, i_Why);
    };
    const Armament* armament = GetArmament(i_Index);
    if (!armament) return refuse("there is no valid armament at this index");
    if (!armament->CanLaunch()) return refuse("the armament is recharging or in cooldown");
    if (!EntityHealth::IsAlive(&object())) return; // his request and the news of his end have crossed
    const float now = Network::serverTime();
    // A time in the future counts as 0, one 3 s back as 1, NaN as 0. This bounds both the distance
    // IsPossible grants and the delay set below.
    const float age = std::isfinite(i_RequestTime) ? Clamp(now - i_RequestTime, 0, c_OldestRequest) : 0;
    if (!IsPossible(*armament, i_Launch, age)) return refuse("nobody can have launched it there");

    // Taken after all checks, so a refused request uses up no number.
    i_Launch.instanceId = s_NextArmamentInstanceId;
    // Runs from 1 to 32767 and then back to 1: 32767 % 32767 + 1 = 1.
    s_NextArmamentInstanceId = s_NextArmamentInstanceId % 32767 + 1;
    // Asked at 10.0 and decided at 10.2, it leaves at 10.4.
    i_Launch.timestamp = now + age; // as far ahead as the request was old: it may take as long to the others
    if (!m_NetworkObject) return AnnounceLaunch(i_Index, i_Launch);
    // Not the order of the request: the number at 2 moves place, rotation and velocity to 3, 4 and
    // 5. OnLaunchAnnounced has to match.
    NetworkValues values{i_Launch.timestamp, int32_t(i_Index),  int32_t(i_Launch.instanceId),
                         i_Launch.position,  i_Launch.rotation, i_Launch.velocity};
    if (!i_Launch.customData.IsEmpty()) values.push_back(i_Launch.customData);
    m_NetworkObject->FireEvent(EventId::LAUNCH_ARMAMENT, values);
}

void Armaments::OnLaunchAnnounced(const NetworkObjectEvent& i_Event) {
    AnnounceLaunch(i_Event.Get<int32_t>(1, -1),
                   {i_Event.Get<int32_t>(2), i_Event.Get<float>(0), i_Event.Get<Vector3>(3), i_Event.Get<Quaternion>(4),
                    i_Event.Get<Vector3>(5), i_Event.Get<std::shared_ptr<ArmamentFlakCustomData>>(6)});
}
void Armaments::AnnounceLaunch(int i_Index, const ArmamentLaunch& i_Launch) {
    Armament* armament = GetArmament(i_Index);
    if (!armament)
        return Log::Warning("[Armaments] OnArmamentLaunch with index {} but there is no valid armament at this index.",
                            i_Index);
    armament->PreLaunch();
    m_LaunchRequests.push_back({i_Index, i_Launch});
}

// --- The phases of a step

void Armaments::OnPreparePhysics() {
    const float now = m_LaunchRequests.empty() ? 0 : Network::serverTime();
    // Backwards, so that erasing moves only entries already looked at. Of two due in one step, the
    // one announced later leaves first.
    for (size_t i = m_LaunchRequests.size(); i-- > 0;) { // newest first
        if (m_LaunchRequests[i].launch.timestamp > now) continue;
        const Due due = std::move(m_LaunchRequests[i]);
        m_LaunchRequests.erase(m_LaunchRequests.begin() + std::ptrdiff_t(i));
        if (Armament* armament = GetArmament(due.armamentIndex)) {
            // The selection follows what is launched, ahead of the launch itself.
            SelectArmamentIndex(due.armamentIndex);
            armament->Launch(due.launch);
        } else
            Log::Warning("[Armaments] LaunchRequest with index {} but there is no valid armament at this index.",
                         due.armamentIndex);
    }
    ForAll(m_Armaments, [](Armament& a) { a.OnPreparePhysics(); });
}
void Armaments::OnBeginPhysics() {
    ForAll(m_Armaments, [](Armament& a) { a.OnBeginPhysics(); });
}
void Armaments::OnPrePhysicsStep(float i_DeltaTime) {
    ForAll(m_Armaments, [=](Armament& a) { a.OnPrePhysicsStep(i_DeltaTime); });
}
void Armaments::OnPhysicsStep(float i_DeltaTime) {
    // Launch and custom data are not copied here: TakeWishes moves those at the end of physics.
    if (IsOwners())
        for (Equipped& equipped : m_Armaments) {
            equipped.input.horizontal = equipped.raw.horizontal;
            equipped.input.vertical = equipped.raw.vertical;
        }
    ForAll(m_Armaments, [=](Armament& a) { a.OnPhysicsStep(i_DeltaTime); });
}
void Armaments::OnPostPhysicsStep(float i_DeltaTime) {
    m_LaunchRequestsIntervalTimer = std::max(0.f, m_LaunchRequestsIntervalTimer - i_DeltaTime);
    for (const Equipped& equipped : m_Armaments) {
        if (!equipped.armament) continue;
        ArmamentSocket* socket = equipped.armament->socket();
        if (socket && socket->CanRotate())
            socket->Turn(equipped.input.horizontal, equipped.input.vertical, i_DeltaTime);
        equipped.armament->OnPostPhysicsStep(i_DeltaTime);
    }
}
void Armaments::OnEndPhysics() {
    if (IsOwners()) {
        // Has to run before the loop, since RequestLaunch reads the custom data from input, not
        // from raw.
        TakeWishes();
        for (int i = 0; i < armamentCount(); ++i)
            if (At(i).input.bLaunch) RequestLaunch(i);
    }
    ForAll(m_Armaments, [](Armament& a) { a.OnEndPhysics(); });
}

// --- For who joins late

void Armaments::Extract(ResyncableDataWriter& w) {
    // ApplyState reads in exactly this order, so a value added here needs its counterpart at the
    // same place there.
    w.WriteParam(m_DamageMultiplier);
    w.WriteParam(m_DamageModifier);
    w.WriteParam(int32_t(m_CustomDamageModifiers.size()));
    for (const auto& [type, factor] : m_CustomDamageModifiers) {
        w.WriteParam(int32_t(type));
        w.WriteParam(factor);
    }
    w.WriteParam(m_BombRadiusModifier);
    w.WriteParam(int32_t(m_SelectedArmamentIndex));
    w.WriteParam(int32_t(armamentCount()));
    ForAll(m_Armaments, [&](const Armament& a) { a.Extract(w); });
}
void Armaments::ApplyState(float, ResyncableDataReader& r) {
    m_DamageMultiplier = r.ReadNextParam<float>(1);
    m_DamageModifier = r.ReadNextParam<float>(1);
    m_CustomDamageModifiers.clear();
    // The count is capped by the number of values in the state, so a wrong one cannot keep the
    // loop going: 1000000 in a state of 40 values gives 40 rounds at most.
    for (int count = std::min(r.ReadNextParam<int32_t>(), r.data() ? r.data()->paramsCount() : 0); count > 0; --count) {
        const Type type = Type(r.ReadNextParam<int32_t>());
        m_CustomDamageModifiers[type] = r.ReadNextParam<float>(1);
    }
    m_BombRadiusModifier = r.ReadNextParam<float>(1);
    // Read here because of its place in the data, but applied last, so listeners to the change
    // find the armaments already restored.
    const int selected = r.ReadNextParam<int32_t>(-1);
    const int count = r.ReadNextParam<int32_t>();
    for (int i = 0; i < std::min(count, armamentCount()); ++i)
        if (Armament* armament = GetArmament(i)) armament->ApplyState(r);
    SelectArmamentIndex(selected);
}

} // namespace game
