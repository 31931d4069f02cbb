/*
 * Spreads the explosions of projectiles from the master to the peers and keeps lists of the
 * projectiles, one per kind. Explode only sends or queues a word; PrePhysicsStep later finds the
 * projectile by kind and number and sets it off, with or without a network object. A word whose
 * projectile is not there yet waits, since it can arrive before the launch is due.
 */
#include "game/match/combat/armaments/armaments_network_helper.h"

#include "game/match/combat/armaments/bomb.h"
#include "game/match/network/network_object.h"

template struct engine::Class<game::ArmamentsNetworkHelper>;

namespace game {

using EventId = NetworkObjectEventId;
using Kind = Projectile::Kind;

struct KindOnWire {
    uint8_t explodeEvent;
    const char *name, *lowerName;
};
// The rows stand in the order of the values of Kind: Explode uses the kind as an index here, and
// OnExplosion turns the index back into a kind. A new kind needs its row at the matching place.
static constexpr KindOnWire c_Kinds[] = {{EventId::ARMAMENTS_BOMB_EXPLODE, "Bomb", "bomb"},
                                         {EventId::ARMAMENTS_ROCKET_EXPLODE, "Rocket", "rocket"},
                                         {EventId::ARMAMENTS_FLAK_EXPLODE, "Flak", "flak"}};

void ArmamentsNetworkHelper::OnCreated() {
    ZoSingletonSingleScene::OnCreated();
    m_NetworkObject = GetComponent<NetworkObject>();
}
void ArmamentsNetworkHelper::OnEnabled() {
    ZoPhysicsManager::RegisterObjectMain(this);
    Listen(true);
}
void ArmamentsNetworkHelper::OnDisabled() {
    Listen(false);
    ZoPhysicsManager::UnregisterObjectMain(this);
}
void ArmamentsNetworkHelper::Listen(bool i_bListen) {
    if (!m_NetworkObject) return;
    for (const KindOnWire& kind : c_Kinds)
        i_bListen ? m_NetworkObject->RegisterOnEvent(this, &ArmamentsNetworkHelper::OnExplosion, kind.explodeEvent)
                  : m_NetworkObject->UnregisterFromEvent(this, &ArmamentsNetworkHelper::OnExplosion, kind.explodeEvent);
}

void ArmamentsNetworkHelper::Register(Projectile* i_Projectile) {
    // A projectile has to have its number before it is registered; without one it is not listed.
    if (!i_Projectile || i_Projectile->instanceId() <= 0) return;
    Projectiles& list = ListOf(i_Projectile->kind());
    for (auto& known : list)
        if (known && known->instanceId() == i_Projectile->instanceId()) {
            // Numbers come round again, so a newer projectile takes the place of one still listed
            // under the same number.
            known = i_Projectile;
            return;
        }
    list.push_back(i_Projectile);
}
void ArmamentsNetworkHelper::Unregister(Projectile* i_Projectile) {
    // Compared by pointer, so a projectile whose place was taken over does not pull out its
    // successor.
    if (i_Projectile) std::erase(ListOf(i_Projectile->kind()), i_Projectile);
}
Projectile* ArmamentsNetworkHelper::GetByInstanceId(Kind i_Kind, int i_InstanceId) const {
    for (const auto& projectile : ListOf(i_Kind))
        if (projectile && projectile->instanceId() == i_InstanceId) return projectile.get();
    return nullptr;
}
// The index is a place in the list and shifts when an earlier bomb is unregistered; it is not the
// instance id.
Bomb* ArmamentsNetworkHelper::Bomb_GetByIndex(int i_Index) const {
    return i_Index >= 0 && i_Index < bombCount() ? static_cast<Bomb*>(ListOf(Kind::Bomb)[size_t(i_Index)].get())
                                                 : nullptr;
}

void ArmamentsNetworkHelper::Explode(Projectile* i_Projectile, float i_Factor, bool i_bWater) {
    if (!i_Projectile || !Network::bIsMaster()) return;
    const Projectile::Explosion explosion{i_Projectile->position(), i_Projectile->rotation(), i_Factor, i_bWater};
    const Kind kind = i_Projectile->kind();
    if (!m_NetworkObject) {
        // Goes off in the next PrePhysicsStep, like a word from the network.
        m_Pending.push_back({kind, i_Projectile->instanceId(), explosion});
        return;
    }
    NetworkValues values{int32_t(i_Projectile->instanceId())};
    // Flak sends its number alone; OnExplosion then falls back to its defaults, such as a factor
    // of 1.
    if (kind != Kind::Flak)
        values.insert(values.end(), {explosion.position, explosion.rotation, explosion.factor, explosion.bWater});
    m_NetworkObject->FireEvent(c_Kinds[size_t(kind)].explodeEvent, values);
}
void ArmamentsNetworkHelper::OnExplosion(const NetworkObjectEvent& i_Event) {
    for (size_t kind = 0; kind < std::size(c_Kinds); ++kind)
        if (c_Kinds[kind].explodeEvent == i_Event.id)
            m_Pending.push_back({Kind(kind),
                                 i_Event.Get<int32_t>(0),
                                 {i_Event.Get<Vector3>(1), i_Event.Get<Quaternion>(2), i_Event.Get<float>(3, 1),
                                  i_Event.Get<bool>(4)}});
}
void ArmamentsNetworkHelper::PrePhysicsStep(float i_DeltaTime) {
    constexpr float c_LongestWait = 3;                           // s; a launch is announced a second ahead at most
    std::vector<Pending> pending = std::exchange(m_Pending, {}); // one that goes off may set off others
    for (Pending& word : pending) {
        if (Projectile* projectile = GetByInstanceId(word.kind, word.instanceId)) {
            projectile->Explode(word.explosion);
            continue;
        }
        word.waited += i_DeltaTime;
        // In steps of 0.02 s a word is tried for about 150 steps before it is given up.
        if (word.waited <= c_LongestWait)
            m_Pending.push_back(word);
        else
            Log::Warning("[ArmamentsNetworkHelper] {}Explosion: there is no {} with id '{}'.",
                         c_Kinds[size_t(word.kind)].name, c_Kinds[size_t(word.kind)].lowerName, word.instanceId);
    }
}

} // namespace game
