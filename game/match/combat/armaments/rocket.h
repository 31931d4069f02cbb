// A rocket in flight. Two motions run side by side: one from where it left the rail here, which is what one sees at first,
// and one from where its owner says that he fired it. The first passes over into the second on the way, so that no rocket
// jumps, and all of them arrive where they were aimed.
#pragma once

#include "game/match/combat/armaments/projectile.h"

namespace game {

struct PTD_RocketMatch;

struct RocketSimulation {
    Vector3 position, velocity;
    Quaternion rotation; // the same all the way
    float acceleration = 0, accelerationTime = 0;
    float timeToSimulate = 0, simulatedTime = 0;
    void Simulate(float i_DeltaTime);
};

class Rocket : public FlyingProjectile {
public:
    Kind kind() const override { return Kind::Rocket; }
    void SetRocketData(std::shared_ptr<const PTD_RocketMatch> i_Data) { m_TdRocketMatch = std::move(i_Data); }
    void Launch(const ArmamentLaunch& i_Launch);
    void Visit(Fields& v) override;

protected:
    Figures figures() const override;
    void Fly(float i_DeltaTime) override;

private:
    float m_Radius = 3;                           // of the sweep, without data
    Vector2 m_RealigningTimeInterval{1.5f, 3.5f}; // s of flight between which the one motion becomes the other
    std::shared_ptr<const PTD_RocketMatch> m_TdRocketMatch;
    RocketSimulation m_LocalRocket, m_RemoteRocket;
};

} // namespace game
