/*
 * Times a shell to its target and lets it go off there in a series of bursts. Launch sets the
 * countdown, PostPhysicsStep runs it down and triggers the explosion, Explode draws the series and
 * begins it, and later steps go on with it.
 */
#include "game/match/combat/armaments/flak.h"

#include "engine/objects/scene_object.h"
#include "engine/random/random.h"
#include "game/match/network/network.h"
#include "game/titledata/hangar/equipment.h"

template struct engine::Class<game::Flak>;

namespace game {

std::vector<Flak::Burst> Flak::DrawBursts(int i_InstanceId, int i_Min, int i_Max) {
    std::vector<Burst> bursts(size_t(std::max(Random(i_InstanceId).Range(i_Min, std::max(i_Min, i_Max)), 0)));
    for (size_t i = 0; i < bursts.size(); ++i) {
        // Seeded by the number of the shell, so peers draw alike: shell 5 uses 5, 1005 and 2005.
        // The order of the two draws is part of the result.
        Random random(int32_t(i) * 1000 + i_InstanceId);
        if (i > 0) bursts[i].interval = random.Value();
        bursts[i].offset = random.InsideUnitSphere();
    }
    return bursts;
}

void Flak::Launch(const Vector3& i_LaunchPosition, const Vector3& i_Target) {
    if (!MarkLaunched()) return;
    if (m_TdFlakMatch) m_TimeToExplode = Distance(i_Target, i_LaunchPosition) / std::max(m_TdFlakMatch->speedMS, 0.1f);
    RaiseLaunched(); // still at the barrel: that is where it is heard
    transform().SetPosition(i_Target);
}
void Flak::PostPhysicsStep(float i_DeltaTime) {
    if (!bLaunched()) return;
    m_Lifetime += i_DeltaTime;
    if (bExploded()) return UpdateBursts(i_DeltaTime);
    // Triggered, but the word to explode is still to come.
    if (bExplodeTriggered()) return;
    m_TimeToExplode = std::max(m_TimeToExplode - i_DeltaTime, 0.f);
    if (m_TimeToExplode == 0) TriggerExplode(1, false);
}
void Flak::Explode(const Explosion&) {
    if (!MarkExploded()) return;
    if (m_TdFlakMatch) m_Bursts = DrawBursts(instanceId(), m_TdFlakMatch->minExplosions, m_TdFlakMatch->maxExplosions);
    UpdateBursts(0);
}
void Flak::UpdateBursts(float i_DeltaTime) {
    // Bursts are drawn only where there is data, so from here on it can be used.
    if (m_NextBurst >= m_Bursts.size()) return;
    m_BurstTimer = std::max(m_BurstTimer - i_DeltaTime, 0.f);
    if (m_BurstTimer > 0) return;
    BurstAt(transform().position() + m_Bursts[m_NextBurst].offset * m_TdFlakMatch->radius);
    // With limits of 0.1 and 0.3 s, an interval of 0.5 means a pause of 0.2 s.
    if (++m_NextBurst < m_Bursts.size())
        m_BurstTimer = Lerp(m_TdFlakMatch->minExplosionInterval, m_TdFlakMatch->maxExplosionInterval,
                            m_Bursts[m_NextBurst].interval);
}
void Flak::BurstAt(const Vector3& i_Position) {
    // Only the master deals damage; the burst itself is announced on each peer.
    if (Network::bIsMaster()) {
        Blast blast = NewBlast(DamageType::Flak, m_TdFlakMatch->baseDamage, m_TdFlakMatch->maxDamageRadius,
                               m_TdFlakMatch->minDamageRadius);
        blast.bEachColliderCounts = true;
        blast.maxColliders = 32;
        EntityHealthNetworkHelper::Damages damages;
        blast.Strike(i_Position, damages);
        if (damages.damageCount() > 0) EntityHealthNetworkHelper::AddDamagesMain(source(), damages);
    }
    RaiseExploded(i_Position, m_TdFlakMatch->minDamageRadius, false);
}
void Flak::EndPhysics(int, float) {
    constexpr float c_LongestLife = 30; // s: the word to burst may never come
    const bool bEnded = bExploded() && m_NextBurst >= m_Bursts.size();
    if (bEnded || m_Lifetime > c_LongestLife) Destroy(&object());
}

} // namespace game
