/*
 * Builds the turning nodes of a gun socket, picks the gun that suits a number of barrels and turns
 * it within its limits. A socket is made from its descriptor as a chain of nodes below the root,
 * and Turn writes to these nodes. SocketsController looks at the health of the bound parts before
 * each physics step and sets each mounted gun's socket working or not, a flag that Turn obeys.
 */
#include "game/match/combat/gun_sockets.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "framework/core/math_library.h"
#include "game/match/combat/entity_health.h"
#include "game/match/combat/guns.h"

template struct engine::Class<game::SocketsController>;
template struct engine::Class<game::SocketsControllerParams>;

namespace game {

void GunSocketDescriptor::Entry::Visit(Fields& v) {
    v("barrels", numBarrels);
    v("gun", gun);
}
void GunSocketDescriptor::Visit(Fields& v) {
    v("id", id);
    v("root", socketRoot);
    v("yaw", bYawMovement);
    v("pitch", bPitchMovement);
    v("guns", guns);
}
// Visit isn't virtual in the descriptors, so the shared fields come in by naming the base.
// bFireFromCenter is a field of the base but is visited here alone, so the data can't set it for a
// turret.
void MachineGunSocketDescriptor::Visit(Fields& v) {
    GunSocketDescriptor::Visit(v);
    v("fireFromCenter", bFireFromCenter);
}
void TurretSocketDescriptor::Visit(Fields& v) {
    GunSocketDescriptor::Visit(v);
    v("maxElevation", maxElevation);
    v("maxDepression", maxDepression);
    v("leftLimit", leftLimit);
    v("rightLimit", rightLimit);
    v("yawSpeed", yawRotSpeed);
    v("pitchSpeed", pitchRotSpeed);
}

// socketRoot is dereferenced at once, so the descriptor must have passed IsValid. Pitch hangs
// below Yaw where there is one, so the barrel rises in the direction it has been turned to;
// otherwise it hangs below the pivot.
GunSocket::GunSocket(const GunSocketDescriptor& i_Descriptor) : m_Descriptor(i_Descriptor) {
    auto add = [](const char* i_Name, Transform& i_Parent) {
        return &SceneObject::Make(i_Name, &i_Parent.object())->transform();
    };
    m_Pivot = add("Pivot", *m_Descriptor.socketRoot);
    if (m_Descriptor.bYawMovement) m_AttachYaw = add("Yaw", *m_Pivot);
    if (m_Descriptor.bPitchMovement) m_AttachPitch = add("Pitch", m_AttachYaw ? *m_AttachYaw : *m_Pivot);
}
GunSocket::GunSocket(const TurretSocketDescriptor& i_Descriptor)
    : GunSocket(static_cast<const GunSocketDescriptor&>(i_Descriptor)) {
    // Turn reads its speeds and limits from here. The constructor for machine guns leaves the
    // defaults of TurretSocketDescriptor in place.
    m_Limits = i_Descriptor;
}

Gun* GunSocket::SetActualNumBarrels(int i_NumBarrels) const {
    // An exact match beats an entry for any number, and the first of a kind wins. With entries for
    // 1, 2 and 0 barrels, asking for 2 gives the second and asking for 4 the third.
    const GunSocketDescriptor::Entry *exact = nullptr, *any = nullptr;
    for (const auto& entry : m_Descriptor.guns) {
        if (!exact && entry.numBarrels == i_NumBarrels) exact = &entry;
        if (!any && entry.numBarrels == 0 && i_NumBarrels >= 1) any = &entry;
    }
    Gun* chosen = exact ? exact->gun.get() : any ? any->gun.get() : nullptr;
    // Guns are compared, not entries, so a gun that is listed twice gets the same answer both
    // times.
    for (const auto& entry : m_Descriptor.guns)
        if (entry.gun) entry.gun->object().SetActive(entry.gun.get() == chosen);
    return chosen;
}
void GunSocket::Turn(float i_Horizontal, float i_Vertical, float i_DeltaTime) {
    if (!m_bOperating) return;
    auto turned = [](const Transform& i_Node, const Vector3& i_Axis, float i_Degrees) {
        return (Quaternion::AngleAxis(i_Degrees, i_Axis) * i_Node.localRotation()).euler();
    };
    // Left is negative, so the angle must be wrapped before it is clamped: 350 taken as it stands
    // would jump to the right limit. At 90 degrees a second, full input for 0.1 s turns by 9; from
    // 115 that ends at a limit of 120.
    if (m_AttachYaw && i_Horizontal != 0) {
        float yaw =
            ZoMath::WrapAngle(turned(*m_AttachYaw, Vector3::Up(), m_Limits.yawRotSpeed * i_Horizontal * i_DeltaTime).y);
        m_AttachYaw->SetLocalRotation(Quaternion::Euler(0, Clamp(yaw, -m_Limits.leftLimit, m_Limits.rightLimit), 0));
    }
    if (m_AttachPitch && i_Vertical != 0) { // a negative angle raises the barrel
        float pitch = ZoMath::WrapAngle(
            turned(*m_AttachPitch, Vector3::Right(), -m_Limits.pitchRotSpeed * i_Vertical * i_DeltaTime).x);
        m_AttachPitch->SetLocalRotation(
            Quaternion::Euler(Clamp(pitch, -m_Limits.maxElevation, m_Limits.maxDepression), 0, 0));
    }
}
// The nodes are scene objects of their own and don't go away with this class, so this has to be
// called first. Afterwards CanRotate is false.
void GunSocket::BeforeDestroy() {
    if (m_Pivot) Destroy(&m_Pivot->object()); // with all below it
    m_Pivot = m_AttachYaw = m_AttachPitch = nullptr;
}

void SocketsControllerParams::SocketBinding::Visit(Fields& v) {
    v("socket", socketId);
    v("part", entityHealthPartId);
}
void SocketsControllerParams::Visit(Fields& v) {
    v("entityHealthLogic", m_bEntityHealthLogicEnabled);
    v("stopThreshold", m_StopOperativityHealthThreshold);
    v("startThreshold", m_StartOperativityHealthThreshold);
    v("bindings", m_SocketBindings);
}
void SocketsController::Visit(Fields& v) {
    v("params", m_Params);
}
void SocketsController::Inject(EntityContainer& i_Container) {
    m_EntityHealth = i_Container.GetComponent<EntityHealth>();
    m_GunsComp = i_Container.GetComponent<Guns>();
}
// Two thresholds keep a socket from flickering. With 0 and 0.2 a working one stops at 0 health,
// and a stopped one stays so at 0.15 and works again above 0.2. A socket without a binding, or
// whose part isn't found, works.
bool SocketsController::ShouldOperate(const GunSocket& i_Socket) const {
    if (!m_Params || !m_Params->m_bEntityHealthLogicEnabled || !m_EntityHealth) return true;
    for (const auto& binding : m_Params->m_SocketBindings)
        if (binding.socketId == i_Socket.id()) {
            auto* part = m_EntityHealth->GetEntityPartById(binding.entityHealthPartId);
            return !part || part->currentHealthPercentage() > (i_Socket.bOperating()
                                                                   ? m_Params->m_StopOperativityHealthThreshold
                                                                   : m_Params->m_StartOperativityHealthThreshold);
        }
    return true;
}
void SocketsController::OnPrePhysicsStep(float) {
    if (!m_GunsComp) return;
    for (auto* guns : {&m_GunsComp->machineGuns(), &m_GunsComp->turrets()})
        for (const auto& mounted : *guns)
            if (GunSocket* socket = mounted.gun->socket())
                m_GunsComp->SetSocketOperating(socket->id(), ShouldOperate(*socket));
}

} // namespace game
