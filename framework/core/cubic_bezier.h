// Bends between two points, pulled towards two others: ways that something flies or is drawn along.
//
//   CubicBezier way;
//   CubicBezierFunctionLibrary::BuildFromPointsAndTangents(from, up * 200, to, right * 200, way);
//   transform().SetPosition(way.GetValue(0.5f));
#pragma once

#include "engine/objects/event.h"
#include "engine/objects/scene_object.h"
#include "framework/core/namespace.h"

namespace framework {

class CubicBezier { // asked by a part of the way, 0 to 1; what lies outside counts as its end
public:
    static constexpr int s_NumSteps = 100; // for the length
    CubicBezier() = default;
    CubicBezier(const Vector3& i_P0, const Vector3& i_P1, const Vector3& i_P2, const Vector3& i_P3);

    const Vector3& p0() const { return m_P0; }
    const Vector3& p1() const { return m_P1; }
    const Vector3& p2() const { return m_P2; }
    const Vector3& p3() const { return m_P3; }
    float length() const { return m_Length; }

    Vector3 GetValue(float i_T) const;
    Vector3 GetDerivative(float i_T) const;
    Vector3 GetSecondDerivative(float i_T) const;
    Vector3 GetSide(float i_T, const Vector3& i_Up = Vector3::Up()) const; // to the right of who moves along it
    float GetPartAtLength(float i_Length) const; // from the start on: steps of one length are steps of one width
    void Translate(const Vector3& i_Offset);

    // The part of the way that comes nearest: found by samples, and then between the best two of them.
    float GetNearestPoint(const Vector3& i_FromPosition, int i_Iterations, int i_IterationSteps) const;
    float GetNearestPoint(const Vector3& i_FromPosition, int i_Iterations, int i_IterationSteps,
                          float i_StartPercentage) const;
    void Visit(Fields& v);

private:
    void Measure();
    Vector3 m_P0, m_P1, m_P2, m_P3;
    float m_Length = 0;
};

// A bend that lies in a scene.
class CubicBezierComponent : public Component {
public:
    const CubicBezier& cubicBezier() const { return m_CubicBezier; }
    void SetCubicBezier(const CubicBezier& i_CubicBezier);
    EventPort<>& onCurveChanged() { return m_OnCurveChanged.port(); }
    void Visit(Fields& v) override;

private:
    CubicBezier m_CubicBezier;
    Event<> m_OnCurveChanged;
};

// False: there is no such curve, and what is given back is empty, or as it came.
namespace CubicBezierFunctionLibrary {
bool BuildFromPoints(const Vector3& i_P0, const Vector3& i_P1, const Vector3& i_P2, const Vector3& i_P3,
                     CubicBezier& o_CubicBezier);
bool BuildFromPointsAndTangents(const Vector3& i_StartPos, const Vector3& i_StartTangent, const Vector3& i_EndPos,
                                const Vector3& i_EndTangent, CubicBezier& o_CubicBezier);
// A part of a circle that lies level; a positive angle turns left.
bool TryBuildFromXZCircleArc(const Vector3& i_Position, const Vector3& i_Direction, float i_ArcLength, float i_AngleRad,
                             CubicBezier& o_CubicBezier);
bool TryBuildFromXZCircleArc(float i_ArcLength, float i_AngleRad, CubicBezier& o_CubicBezier);
bool LocalToWorldBezier(const CubicBezier& i_Bezier, const Transform* i_Transform, CubicBezier& o_Bezier);
bool WorldToLocalBezier(const CubicBezier& i_Bezier, const Transform* i_Transform, CubicBezier& o_Bezier);
} // namespace CubicBezierFunctionLibrary

} // namespace framework
