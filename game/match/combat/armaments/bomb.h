// A bomb that has been dropped. It falls on the path of its release, so that it comes down where its owner aimed, on every
// peer: a copy that left the wing somewhere else drifts over to that path until it lands.
#pragma once

#include "game/match/combat/armaments/projectile.h"

namespace game {

struct PTD_BombMatch;

class Bomb : public FlyingProjectile {
public:
    Kind kind() const override { return Kind::Bomb; }
    void SetBombData(std::shared_ptr<const PTD_BombMatch> i_Data) { m_TdBombMatch = std::move(i_Data); }
    void Launch(const Vector3& i_StartVelocity, const Vector3& i_CorrectionVelocity);
    Vector3 velocity() const { return VelocityAt(lifetime()); }

    // For the AI, which asks what the bombs in the air will do.
    Vector3 PredictImpactPoint() const;
    bool PredictDamage(EntityHealthDamageSource& o_Source, EntityHealthNetworkHelper::Damages& o_Damages) const;

protected:
    Figures figures() const override;
    void Fly(float i_DeltaTime) override;

private:
    Vector3 VelocityAt(float i_Time) const;
    std::shared_ptr<const PTD_BombMatch> m_TdBombMatch;
    Vector3 m_StartPosition, m_StartVelocity, m_CorrectionVelocity;
    Quaternion m_StartRotation;
};

} // namespace game
