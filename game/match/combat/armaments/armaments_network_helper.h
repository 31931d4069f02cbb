// Keeps everything that armaments have launched, and tells all peers when one of them goes off. The deciding side says so;
// everybody, that side included, hears it, and the piece goes off in the next step. Word may come before the piece has been
// launched here: then it waits for it.
//
// It also answers what is in the air: the AI counts what friendly bombs will do already.
#pragma once

#include "game/match/combat/armaments/projectile.h"

#include <array>

namespace game {

class Bomb;
class NetworkObject;
struct NetworkObjectEvent;

class ArmamentsNetworkHelper : public ZoSingletonSingleScene<ArmamentsNetworkHelper>, public IZoPhysicsObject {
public:
    void Register(Projectile* i_Projectile); // only one with a number
    void Unregister(Projectile* i_Projectile);
    Projectile* GetByInstanceId(Projectile::Kind i_Kind, int i_InstanceId) const;

    int bombCount() const { return int(ListOf(Projectile::Kind::Bomb).size()); }
    Bomb* Bomb_GetByIndex(int i_Index) const; // in the order in which they were dropped

    void Explode(Projectile* i_Projectile, float i_Factor, bool i_bWater); // on the deciding side

    void PrePhysicsStep(float i_DeltaTime) override;

    static constexpr Main<&ArmamentsNetworkHelper::Register> RegisterMain{};
    static constexpr Main<&ArmamentsNetworkHelper::Unregister> UnregisterMain{};
    static constexpr Main<&ArmamentsNetworkHelper::bombCount> bombCountMain{};
    static constexpr Main<&ArmamentsNetworkHelper::Bomb_GetByIndex> Bomb_GetByIndexMain{};
    static constexpr Main<&ArmamentsNetworkHelper::Explode> ExplodeMain{};

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    using Projectiles = std::vector<Ref<Projectile>>;
    struct Pending {
        Projectile::Kind kind;
        int instanceId;
        Projectile::Explosion explosion;
        float waited = 0;
    };
    Projectiles& ListOf(Projectile::Kind i_Kind) { return m_Projectiles[size_t(i_Kind)]; }
    const Projectiles& ListOf(Projectile::Kind i_Kind) const { return m_Projectiles[size_t(i_Kind)]; }
    void Listen(bool i_bListen);
    void OnExplosion(const NetworkObjectEvent& i_Event);

    Ref<NetworkObject> m_NetworkObject;
    std::array<Projectiles, 3> m_Projectiles;
    std::vector<Pending> m_Pending;
};

} // namespace game
