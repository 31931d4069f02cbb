// Armaments hang in these sockets: each has a launcher for every kind, of which the one that is wanted is switched on.
#pragma once

#include "game/match/combat/guns/sockets.h"

namespace game {

class Armament;
class ArmamentBomb;
class ArmamentFlak;
class ArmamentRocket;
enum class ArmamentType : int32_t;

struct ArmamentSocketDescriptor : SocketDescriptor {
    Ref<ArmamentBomb> bombSpawner;
    Ref<ArmamentRocket> rocketSpawner;
    Ref<ArmamentFlak> flakSpawner;
    bool bAllowModelVisibility = true;
    void Visit(Fields& v);
};

class ArmamentSocket : public WeaponSocket {
public:
    explicit ArmamentSocket(const ArmamentSocketDescriptor& i_Descriptor)
        : WeaponSocket(i_Descriptor), m_Descriptor(i_Descriptor) {}
    bool CanRotate() const { return attachYaw() && attachPitch(); } // with one of them it stands still
    bool bAllowModelVisibility() const { return m_Descriptor.bAllowModelVisibility; }
    Armament* GetSpawner(ArmamentType i_Type) const; // none where that kind has no place

private:
    ArmamentSocketDescriptor m_Descriptor;
};

} // namespace game
