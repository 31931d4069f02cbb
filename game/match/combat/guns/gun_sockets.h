// Guns sit in these sockets. A template describes its sockets; each carries one gun for every number of barrels that
// fits there, and the one that is wanted is switched on. A socket can break: it then neither turns nor fires.
#pragma once

#include "engine/objects/asset.h"
#include "game/match/combat/entity_container.h"
#include "game/match/combat/guns/sockets.h"

#include <vector>

namespace game {

class Armaments;
class EntityHealth;
class Gun;
class Guns;

struct GunSocketDescriptor : SocketDescriptor {
    struct Entry {
        int32_t numBarrels = 1; // 0: for any number
        Ref<Gun> gun;
        void Visit(Fields& v);
    };
    bool bFireFromCenter = false; // its bullets leave from the middle of the aircraft
    std::vector<Entry> guns;

protected:
    void VisitGuns(Fields& v);
};
struct MachineGunSocketDescriptor : GunSocketDescriptor {
    void Visit(Fields& v);
};
struct TurretSocketDescriptor : GunSocketDescriptor {
    void Visit(Fields& v);
};

class GunSocket : public WeaponSocket {
public:
    explicit GunSocket(const GunSocketDescriptor& i_Descriptor)
        : WeaponSocket(i_Descriptor), m_Descriptor(i_Descriptor) {}
    bool bFireFromCenter() const { return m_Descriptor.bFireFromCenter; }
    bool CanRotate() const { return attachYaw() || attachPitch(); }
    Gun* SetActualNumBarrels(int i_NumBarrels) const; // none when no gun fits

private:
    GunSocketDescriptor m_Descriptor;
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
    bool ShouldOperate(const WeaponSocket& i_Socket) const;
    Ref<SocketsControllerParams> m_Params;
    Ref<EntityHealth> m_EntityHealth;
    Ref<Guns> m_GunsComp;
    Ref<Armaments> m_ArmamentsComp;
};

} // namespace game
