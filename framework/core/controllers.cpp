/*
 * Moves a number towards a target in three ways: a clamped sum of error terms, a damped spring
 * solved in closed form, and a run that accelerates and then brakes. Each object carries its state
 * from one call to the next, so a call stands for one step of time. For the spring, SetParameters
 * prepares the constants, and the sign of m_C it leaves behind selects the formula in ToVal.
 */
#include "framework/core/controllers.h"

#include <cmath>
#include <initializer_list>

namespace framework {

float ZoPID::Calculate(float i_SetPoint, float i_ProcessVariable, float i_DeltaTime) {
    float error = i_SetPoint - i_ProcessVariable;
    m_Integral += error * i_DeltaTime;
    // Without a positive step there is no rate of change, and the division would fail.
    float change = i_DeltaTime > 0 ? (error - m_PrevError) / i_DeltaTime : 0;
    float out = m_Params.m_KP * error + m_Params.m_KI * m_Integral + m_Params.m_KD * change;
    m_PrevError = error;
    if (out > m_Max) out = m_Max;
    return out < m_Min ? m_Min : out;
}

void ZoInertialFloat::SetParameters(float i_K, float i_Damp) {
    m_K = i_K;
    m_Damp = i_Damp;
    if (i_K == 0) return;
    m_B = -i_Damp / 2;
    // The sign tells the cases apart: positive swings, negative creeps, zero is critical. With 100
    // and 10, m_B is -5 and m_C is 75, then 8.66 as the angular frequency, and m_P is 10.
    m_C = i_K - i_Damp * i_Damp / 4;
    if (m_C > 0) {
        m_C = std::sqrt(m_C);
        m_P = std::sqrt(m_B * m_B + m_C * m_C);
        m_Q = std::atan2(m_C, m_B);
    } else if (m_C < 0) {
        float root = std::sqrt(-m_C);
        m_P = m_B + root;
        m_Q = m_B - root;
    }
}

float ZoInertialFloat::ToVal(float i_Value, float i_Time) {
    if (m_K == 0) return m_Value = i_Value;
    if (i_Time == 0) return m_Value;
    float y0 = m_Value - i_Value, s0 = m_Speed, y, v;
    if (m_C > 0) {
        float x = (s0 - y0 * m_B) / m_C, amplitude = std::sqrt(y0 * y0 + x * x) * std::exp(m_B * i_Time);
        float angle = m_C * i_Time + std::atan2(y0, x);
        y = amplitude * std::sin(angle);
        v = amplitude * m_P * std::sin(angle + m_Q);
    } else if (m_C < 0) {
        float a1 = (s0 - y0 * m_Q) / (m_P - m_Q) * std::exp(m_P * i_Time),
              a2 = (y0 * m_P - s0) / (m_P - m_Q) * std::exp(m_Q * i_Time);
        y = a1 + a2;
        v = m_P * a1 + m_Q * a2;
    } else {
        float h = s0 + m_Damp * y0 / 2, decay = std::exp(-m_Damp * i_Time / 2);
        y = decay * (y0 + h * i_Time);
        v = decay * (h - m_Damp / 2 * (y0 + h * i_Time));
    }
    m_Acceleration = (v - s0) / i_Time;
    m_Speed = v;
    return m_Value = i_Value + y;
}

// The shortest plan that first accelerates with i_A (signed) for t0 and then brakes; 1e10 when there is none.
static float ShortestPlan(float i_A, float i_Speed, float i_Distance, float& o_t0) {
    float discriminant = 2 * i_Speed * i_Speed + 4 * i_A * i_Distance, best = 1e10f;
    o_t0 = 0;
    if (discriminant <= -0.0001f) return best;
    float root = discriminant > 0 ? std::sqrt(discriminant) : 0;
    for (float time : {(root - i_Speed) / i_A, (-i_Speed - root) / i_A}) {
        // Braking must end at rest, so i_Speed + i_A * t0 equals i_A * (time - t0). From rest,
        // with acceleration 1 and distance 1, time is 2 and t0 is 1.
        float t0 = (i_A * time - i_Speed) / (2 * i_A);
        if (time >= 0 && t0 >= 0 && t0 <= time && time < best) {
            best = time;
            o_t0 = t0;
        }
    }
    return best;
}
float ZoAcceleratedFloat::TimeToReach(float i_Value, float& o_t0) const {
    float upT0, downT0, distance = i_Value - Value;
    float up = ShortestPlan(Acceleration, Speed, distance, upT0),
          down = ShortestPlan(-Acceleration, Speed, distance, downT0);
    if (up < down) {
        o_t0 = upT0;
        return up;
    }
    // Reached only if up is no shorter, so neither direction has a plan; the 0 makes ToVal leave
    // the value alone.
    if (down == 1e10f) return o_t0 = 0;
    o_t0 = downT0;
    return -down;
}
float ZoAcceleratedFloat::ToVal(float i_Value, float i_DeltaTime) {
    AccelerationUsed = 0;
    float t0, time = i_DeltaTime == 0 ? 0 : TimeToReach(i_Value, t0);
    if (time == 0) return Value;
    float a = time > 0 ? Acceleration : -Acceleration;
    time = std::abs(time);
    if (time < i_DeltaTime) {
        Value = i_Value;
        Speed = 0;
        // The mean over the run: t0 with a, the rest with -a.
        AccelerationUsed = a * (2 * t0 / time - 1);
    } else if (i_DeltaTime < t0) {
        Value += Speed * i_DeltaTime + a * i_DeltaTime * i_DeltaTime / 2;
        Speed += a * i_DeltaTime;
        AccelerationUsed = a;
    } else {
        float left = time - i_DeltaTime;
        // Already braking, so the state is worked out backwards from rest at the target.
        Value = i_Value - a * left * left / 2;
        Speed = a * left;
        AccelerationUsed = a * (2 * t0 / i_DeltaTime - 1);
    }
    return Value;
}

} // namespace framework
