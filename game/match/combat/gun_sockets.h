// Where guns sit. A template describes its sockets; each carries one gun for every number of barrels that fits there, and
// the one that is wanted is switched on. A socket can break: it then neither turns nor fires.
#pragma once

#include "engine/objects/asset.h"
#include "engine/objects/component.h"
#include "game/match/combat/entity_container.h"

namespace game {

class Armaments;
class EntityHealth;
class Gun;
class Guns;

struct GunSocketDescriptor {
    struct Entry {
        int32_t numBarrels = 1; // 0: for any number
        Ref<Gun> gun;
        void Visit(Fields& v);
    };
    std::string id;
    Ref<Transform> socketRoot;
    bool bYawMovement = false, bPitchMovement = false;
    bool bFireFromCenter = false; // its bullets leave from the middle of the aircraft
    std::vector<Entry> guns;
    bool IsValid() const { return !id.empty() && socketRoot; }

protected:
    void Visit(Fields& v);
};
struct MachineGunSocketDescriptor : GunSocketDescriptor {
    void Visit(Fields& v);
};
struct TurretSocketDescriptor : GunSocketDescriptor { // degrees, and degrees a second
    float maxElevation = 30, maxDepression = 0, leftLimit = 120, rightLimit = 120, yawRotSpeed = 90, pitchRotSpeed = 90;
    void Visit(Fields& v);
};

class GunSocket {
public:
    explicit GunSocket(const MachineGunSocketDescriptor& i_Descriptor)
        : GunSocket(static_cast<const GunSocketDescriptor&>(i_Descriptor)) {}
    explicit GunSocket(const TurretSocketDescriptor& i_Descriptor);
    GunSocket(const GunSocket&) = delete;

    const std::string& id() const { return m_Descriptor.id; }
    Transform* pivot() const { return m_Pivot.get(); }
    Transform* attachYaw() const { return m_AttachYaw.get(); }
    Transform* attachPitch() const { return m_AttachPitch.get(); }
    bool bFireFromCenter() const { return m_Descriptor.bFireFromCenter; }
    bool CanRotate() const { return m_AttachYaw || m_AttachPitch; }
    bool bOperating() const { return m_bOperating; }
    void SetOperating(bool i_bOperating) { m_bOperating = i_bOperating; }
    Gun* SetActualNumBarrels(int i_NumBarrels) const;                   // none when no gun fits
    void Turn(float i_Horizontal, float i_Vertical, float i_DeltaTime); // -1..1: right, up
    void BeforeDestroy();

private:
    explicit GunSocket(const GunSocketDescriptor& i_Descriptor);
    GunSocketDescriptor m_Descriptor;
    TurretSocketDescriptor m_Limits;
    Ref<Transform> m_Pivot, m_AttachYaw, m_AttachPitch;
    bool m_bOperating = true;
};

class SocketsControllerParams : public SettingsAsset {
public:
    struct SocketBinding {
        std::string socketId, entityHealthPartId;
        void Visit(Fields& v);
    };
    void Visit(Fields& v) override;
    bool m_bEntityHealthLogicEnabled = false;
    float m_StopOperativityHealthThreshold = 0, m_StartOperativityHealthThreshold = 0.2f;
    std::vector<SocketBinding> m_SocketBindings;
};

// A socket stops working when the part that carries it is shot to pieces, and works again when that has healed far enough.
class SocketsController : public Component, public IInjectable, public IPhysicsComponent {
public:
    void Inject(EntityContainer& i_Container) override;
    void OnPrePhysicsStep(float) override;
    void Visit(Fields& v) override;

private:
    bool ShouldOperate(const GunSocket& i_Socket) const;
    Ref<SocketsControllerParams> m_Params;
    Ref<EntityHealth> m_EntityHealth;
    Ref<Guns> m_GunsComp;
};

} // namespace game
