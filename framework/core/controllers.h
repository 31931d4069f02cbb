// Controllers that drive one number towards a target.
#pragma once

#include "framework/core/namespace.h"

#include <cfloat>

namespace framework {

struct ZoPIDParams {
    float m_KP = 0, m_KD = 0, m_KI = 0;
};

class ZoPID {
public:
    void SetParams(const ZoPIDParams& i_Params) { m_Params = i_Params; }
    void SetParams(float i_KP, float i_KI, float i_KD) {
        m_Params = {i_KP, i_KD, i_KI}; // P, I, D: not the record's order
    }
    void SetBounds(float i_Min, float i_Max) {
        m_Min = i_Min;
        m_Max = i_Max;
    }
    float Calculate(float i_SetPoint, float i_ProcessVariable, float i_DeltaTime);

private:
    ZoPIDParams m_Params;
    float m_Min = -FLT_MAX, m_Max = FLT_MAX, m_PrevError = 0, m_Integral = 0;
};

// A mass on a spring with a damper, moved along the exact solution: any time step gives the same path.
class ZoInertialFloat {
public:
    explicit ZoInertialFloat(float i_Value = 0) : m_Value(i_Value) {}
    void SetParameters(float i_K, float i_Damp);
    float ToVal(float i_Value, float i_Time);
    float PredictAcceleration(float i_Value) const {
        return m_K == 0 ? 0 : -m_K * (m_Value - i_Value) - m_Damp * m_Speed;
    }
    float value() const { return m_Value; }
    void SetValue(float i_Value) { m_Value = i_Value; }
    float speed() const { return m_Speed; }
    void SetSpeed(float i_Speed) { m_Speed = i_Speed; }
    float acceleration() const { return m_Acceleration; } // the mean one of the last step
    float k() const { return m_K; }
    float damp() const { return m_Damp; }

private:
    float m_Value, m_Speed = 0, m_Acceleration = 0, m_K = 9000, m_Damp = 700;
    float m_B = 0, m_C = 0, m_P = 0, m_Q = 0; // of the solution; until SetParameters the critical one applies
};

// Speeds up as hard as it may, then brakes as hard, and arrives at rest.
struct ZoAcceleratedFloat {
    float Value = 0, Speed = 0, Acceleration = 1, AccelerationUsed = 0;
    explicit ZoAcceleratedFloat(float i_Value = 0) : Value(i_Value) {}
    void Reset() { *this = ZoAcceleratedFloat(); }
    float Move(float i_DeltaTime) { return Value += Speed * i_DeltaTime; }
    float TimeToReach(float i_Value, float& o_t0) const; // negative: it begins downwards
    float ToVal(float i_Value, float i_DeltaTime);
};

} // namespace framework
