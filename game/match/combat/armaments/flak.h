// A flak shell. It does not fly: it waits at the point it was aimed at for as long as the way there takes, and then bursts
// several times around it. All peers draw the same bursts, since their numbers come from the number of the shell.
#pragma once

#include "game/match/combat/armaments/projectile.h"

namespace game {

struct PTD_FlakMatch;

class Flak : public Projectile {
public:
    struct Burst {
        float interval = 0; // 0..1 between the shortest and the longest wait before it
        Vector3 offset;     // inside the unit sphere
    };
    static std::vector<Burst> DrawBursts(int i_InstanceId, int i_Min, int i_Max); // at least the one, below the other

    Kind kind() const override { return Kind::Flak; }
    void SetFlakData(std::shared_ptr<const PTD_FlakMatch> i_Data) { m_TdFlakMatch = std::move(i_Data); }
    void Launch(const Vector3& i_LaunchPosition, const Vector3& i_Target);
    void Explode(const Explosion& i_Explosion) override;
    void PostPhysicsStep(float i_DeltaTime) override;
    void EndPhysics(int, float) override;

private:
    void UpdateBursts(float i_DeltaTime);
    void BurstAt(const Vector3& i_Position);
    std::shared_ptr<const PTD_FlakMatch> m_TdFlakMatch;
    float m_TimeToExplode = 0;
    float m_Lifetime = 0;
    std::vector<Burst> m_Bursts;
    size_t m_NextBurst = 0;
    float m_BurstTimer = 0;
};

} // namespace game
