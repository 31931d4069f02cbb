// Values that follow a target smoothly, stepped by their owner. Needles, camera sway and control surfaces.
#pragma once

#include "engine/math/smoothing.h"
#include "framework/core/namespace.h"

namespace framework {

// The part of the gap that closes in a time step when half of it closes in i_HalfLife seconds: the same at any frame rate.
inline float HalfLifeFactor(float i_DeltaTime, float i_HalfLife) {
    return i_HalfLife > 0 ? 1 - std::exp2(-i_DeltaTime / i_HalfLife) : 1;
}

// Follows a target; it rises and falls with half-lives of their own.
class ZoFilteredFloat {
public:
    explicit ZoFilteredFloat(float i_RaiseStepFactor = 0, float i_LowerStepFactor = 0)
        : m_RaiseStepFactor(i_RaiseStepFactor > 0 ? i_RaiseStepFactor : 0),
          m_LowerStepFactor(i_LowerStepFactor > 0 ? i_LowerStepFactor : 0) {}
    float Step(float i_Target, float i_FrameTime) {
        return m_Position += (i_Target - m_Position) *
                             HalfLifeFactor(i_FrameTime, i_Target < m_Position ? m_LowerStepFactor : m_RaiseStepFactor);
    }
    void Reset(float i_Position = 0) { m_Position = i_Position; }
    float position() const { return m_Position; }

private:
    float m_RaiseStepFactor, m_LowerStepFactor, m_Position = 0;
};

class ZoFilteredVector {
public:
    explicit ZoFilteredVector(float i_StepFactor = 0) : m_StepFactor(i_StepFactor) {}
    ZoFilteredVector(const Vector3& i_StartPosition, float i_StepFactor = 0)
        : m_StepFactor(i_StepFactor), m_Position(i_StartPosition) {}
    Vector3 Step(const Vector3& i_Target, float i_FrameTime) {
        return m_Position += (i_Target - m_Position) * HalfLifeFactor(i_FrameTime, m_StepFactor);
    }
    void Reset(const Vector3& i_Position = {}) { m_Position = i_Position; }
    const Vector3& position() const { return m_Position; }
    float stepFactor() const { return m_StepFactor; }
    void SetStepFactor(float i_StepFactor) { m_StepFactor = i_StepFactor; }

private:
    float m_StepFactor;
    Vector3 m_Position;
};

class ZoFilteredQuaternion {
public:
    explicit ZoFilteredQuaternion(float i_StepFactor = 0) : m_StepFactor(i_StepFactor > 0 ? i_StepFactor : 0) {}
    Quaternion Step(const Quaternion& i_Target, float i_FrameTime) {
        Quaternion left = m_Position.inverse() * i_Target; // what is left to turn, in the current frame
        return m_Position =
                   m_Position * Lerp(Quaternion(), left, HalfLifeFactor(i_FrameTime, m_StepFactor)).normalized();
    }
    void Reset(const Quaternion& i_Position = {}) { m_Position = i_Position; }
    const Quaternion& position() const { return m_Position; }

private:
    float m_StepFactor;
    Quaternion m_Position;
};

// A damped spring that also follows how fast its target moves. V is float or Vector3.
template <class V>
class SpringFilter {
public:
    SpringFilter(float i_NaturalFrquency, float i_ViscousFactor, float i_CorrectionFactor)
        : m_PiNaturalFrequency(i_NaturalFrquency * c_Pi),
          m_ViscousFriction(i_ViscousFactor),
          m_Correction(i_CorrectionFactor) {}

    V Step(const V& i_Target, float i_FrameTime) {
        if (i_FrameTime >= c_Tiny) Step(i_Target, (i_Target - m_PrevTarget) / i_FrameTime, i_FrameTime);
        return m_Position;
    }
    V Step(const V& i_Target, const V& i_TargetVelocity, float i_FrameTime) {
        m_Position += m_Velocity * i_FrameTime + m_Acceleration * (0.5f * i_FrameTime * i_FrameTime);
        V next = ComputeAcceleration(i_Target, i_TargetVelocity);
        m_Velocity += (m_Acceleration + next) * (0.5f * i_FrameTime);
        m_Acceleration = next;
        m_PrevTarget = i_Target;
        return m_Position;
    }
    void Reset(const V& i_Position, const V& i_Velocity) {
        m_Position = m_PrevTarget = i_Position;
        m_Velocity = i_Velocity;
        m_Acceleration = ComputeAcceleration(i_Position, i_Velocity);
    }
    const V& position() const { return m_Position; }
    const V& velocity() const { return m_Velocity; }
    const V& acceleration() const { return m_Acceleration; }

private:
    V ComputeAcceleration(const V& i_Target, const V& i_TargetVelocity) const {
        return ((m_Position - i_Target) * m_PiNaturalFrequency + m_Velocity * m_ViscousFriction +
                (m_Velocity - i_TargetVelocity) * m_Correction) *
               (-4 * m_PiNaturalFrequency);
    }
    V m_Position{}, m_Velocity{}, m_Acceleration{}, m_PrevTarget{};
    float m_PiNaturalFrequency, m_ViscousFriction, m_Correction;
};
using ZoFilteredFloat2 = SpringFilter<float>;
using ZoFilteredVector2 = SpringFilter<Vector3>;

// Follows a stick: away from zero with one rate, back towards it with another.
struct ZoInputRate {
    float m_RiseRate = 1, m_FallRate = 1; // units per second
    float InterpInputValue(float i_CurrentValue, float i_TargetValue, float i_DeltaTime) const {
        float d = i_TargetValue - i_CurrentValue;
        bool bBack =
            (d > c_Tiny) != (i_CurrentValue > c_Tiny) && (std::abs(d) < c_Tiny || std::abs(i_CurrentValue) >= c_Tiny);
        float step = (bBack ? m_FallRate : m_RiseRate) * i_DeltaTime;
        return i_CurrentValue + Clamp(d, -step, step);
    }
    template <class F>
    void Visit(F& v) {
        v("riseRate", m_RiseRate);
        v("fallRate", m_FallRate);
    }
};

} // namespace framework
