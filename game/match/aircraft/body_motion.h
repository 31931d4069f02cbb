// BodyMotion is the motion of an aircraft as it travels between peers, and Reconciliation leads a body back to where it
// should be. Everything that comes from afar is late: a motion is carried on to the present first, then the body
// follows it.
#pragma once

#include "engine/udp/wire.h"
#include "game/match/aircraft/rigidbody.h"

namespace game {

struct BodyMotion {
    Vector3 position; // of the origin, in the world like all of it
    Quaternion rotation;
    Vector3 velocity, angularVelocity; // metres and radians a second

    static BodyMotion Of(const IRigidbody& i_Body) {
        return {i_Body.position(), i_Body.rotation(), i_Body.velocity(), i_Body.angularVelocity()};
    }
    BodyMotion After(float i_Time) const; // with the controls held all the while: it goes on along its screw
    void ApplyTo(IRigidbody& o_Body) const { o_Body.SetPose(position, rotation, velocity, angularVelocity); }
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.position, s.rotation, s.velocity, s.angularVelocity);
        if constexpr (!std::is_const_v<Self>) s.OnArrived();
    }
    void OnArrived() const; // throws WireError for what no aircraft can do
    bool operator==(const BodyMotion&) const = default;
};

// Carries a motion on as if the controls were held: an aircraft that turns goes on turning.
class AircraftKinematicState {
public:
    AircraftKinematicState() = default;
    explicit AircraftKinematicState(const BodyMotion& i_Motion);
    const BodyMotion& motion() const { return m_Motion; }
    float simulatedTime() const { return m_SimulatedTime; }
    void Step(float i_DeltaTime);
    float Evolve(float i_Time, float i_Step); // in whole steps; the time that is left

private:
    BodyMotion m_Motion;
    Vector3 m_LocalLinearVelocity, m_LocalAngularVelocity; // in the body's frame, where they stay as they are
    float m_SimulatedTime = 0;
};

// A body that is somewhere else than it should be: it takes the velocity that brings it there within a time, or a part of
// the way at once. Works on a BodyMotion as on a BodyState.
struct Reconciliation {
    bool bLinearWithVelocity = true, bAngularWithVelocity = true;
    bool bAngularUseShortestArc = true;              // else it may turn the long way round
    float linearTime = 1, angularTime = 1;           // seconds; none counts as one
    float linearFactor = 0.1f, angularFactor = 0.1f; // of the way in each step; none is all of it

    void Visit(Fields& v);
    template <class Motion>
    void Steer(Motion& io_Applied, const Motion& i_Target) const;
};

} // namespace game
