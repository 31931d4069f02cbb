// 4 x 4 matrices in column order: m[column][row], a point is a column on the right.
#pragma once

#include "engine/math/quaternion.h"

namespace engine {

struct Matrix4 {
    float m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    bool operator==(const Matrix4&) const = default;
    const float* data() const { return &m[0][0]; }
    Vector4 column(int i) const { return {m[i][0], m[i][1], m[i][2], m[i][3]}; }
    Matrix4 operator*(const Matrix4& o) const;
    Vector4 operator*(const Vector4& v) const;
    Vector3 MultiplyPoint3x4(const Vector3& p) const; // an affine matrix: no division
    Vector3 MultiplyVector(const Vector3& v) const;   // without the translation
    Matrix4 inverse() const;                          // of a singular matrix: all zeros
    Quaternion rotation() const { return Quaternion::FromAxes(column(0).xyz(), column(1).xyz(), column(2).xyz()); }

    static Matrix4 TRS(const Vector3& i_Position, const Quaternion& i_Rotation, const Vector3& i_Scale);
    static Matrix4 Translate(const Vector3& v) { return TRS(v, {}, Vector3::One()); }
    static Matrix4 Scale(const Vector3& v) { return TRS({}, {}, v); }
    static Matrix4 Rotate(const Quaternion& q) { return TRS({}, q, Vector3::One()); }
    // Camera space looks along +z; depth comes out in -1..1 as OpenGL wants it.
    static Matrix4 Perspective(float i_VerticalFovDegrees, float i_Aspect, float i_Near, float i_Far);
    static Matrix4 Orthographic(float i_Left, float i_Right, float i_Bottom, float i_Top, float i_Near, float i_Far);
};

} // namespace engine
