/*
 * Multiplies, inverts and builds matrices stored as m[column][row]. Points and directions both go
 * through the Vector4 product and differ only in their w. The builders start from the identity
 * that a new Matrix4 holds and write only the elements that differ, so a change to that default
 * would break them.
 */
#include "engine/math/matrix.h"

namespace engine {

// Column c of the result is this matrix applied to column c of o, so a * b transforms by b first.
Matrix4 Matrix4::operator*(const Matrix4& o) const {
    Matrix4 r;
    for (int c = 0; c < 4; ++c)
        for (int i = 0; i < 4; ++i)
            r.m[c][i] = m[0][i] * o.m[c][0] + m[1][i] * o.m[c][1] + m[2][i] * o.m[c][2] + m[3][i] * o.m[c][3];
    return r;
}

Vector4 Matrix4::operator*(const Vector4& v) const {
    float r[4];
    for (int i = 0; i < 4; ++i) r[i] = m[0][i] * v.x + m[1][i] * v.y + m[2][i] * v.z + m[3][i] * v.w;
    return {r[0], r[1], r[2], r[3]};
}

Vector3 Matrix4::MultiplyPoint3x4(const Vector3& p) const {
    // w = 1 brings in the translation column. The resulting w is dropped, so a projection would
    // come out undivided.
    return (*this * Vector4(p, 1)).xyz();
}

Vector3 Matrix4::MultiplyVector(const Vector3& v) const {
    // w = 0 cancels the translation; rotation and scale still apply.
    return (*this * Vector4(v, 0)).xyz();
}

Matrix4 Matrix4::inverse() const {
    // Cofactors by pairs of rows.
    const auto& a = m;
    // The s values are 2 x 2 determinants from a[0] and a[1], the c values from a[2] and a[3]; det
    // pairs each with its complement. The first index is a column here, but the formula holds
    // either way, because transposing a matrix transposes its inverse.
    float s0 = a[0][0] * a[1][1] - a[1][0] * a[0][1], s1 = a[0][0] * a[1][2] - a[1][0] * a[0][2];
    float s2 = a[0][0] * a[1][3] - a[1][0] * a[0][3], s3 = a[0][1] * a[1][2] - a[1][1] * a[0][2];
    float s4 = a[0][1] * a[1][3] - a[1][1] * a[0][3], s5 = a[0][2] * a[1][3] - a[1][2] * a[0][3];
    float c5 = a[2][2] * a[3][3] - a[3][2] * a[2][3], c4 = a[2][1] * a[3][3] - a[3][1] * a[2][3];
    float c3 = a[2][1] * a[3][2] - a[3][1] * a[2][2], c2 = a[2][0] * a[3][3] - a[3][0] * a[2][3];
    float c1 = a[2][0] * a[3][2] - a[3][0] * a[2][2], c0 = a[2][0] * a[3][1] - a[3][0] * a[2][1];
    float det = s0 * c5 - s1 * c4 + s2 * c3 + s3 * c2 - s4 * c1 + s5 * c0;
    Matrix4 r;
    // Only an exact 0 counts as singular; a nearly singular matrix gives very large elements. r
    // starts as the identity and so must be cleared.
    if (det == 0) {
        for (auto& column : r.m)
            for (float& f : column) f = 0;
        return r;
    }
    // For a scale of 2 on all axes s0 = 4, c5 = 2 and det = 8, so m[0][0] becomes 2 * 2 / 8 = 0.5.
    float d = 1 / det;
    r.m[0][0] = (a[1][1] * c5 - a[1][2] * c4 + a[1][3] * c3) * d;
    r.m[0][1] = (-a[0][1] * c5 + a[0][2] * c4 - a[0][3] * c3) * d;
    r.m[0][2] = (a[3][1] * s5 - a[3][2] * s4 + a[3][3] * s3) * d;
    r.m[0][3] = (-a[2][1] * s5 + a[2][2] * s4 - a[2][3] * s3) * d;
    r.m[1][0] = (-a[1][0] * c5 + a[1][2] * c2 - a[1][3] * c1) * d;
    r.m[1][1] = (a[0][0] * c5 - a[0][2] * c2 + a[0][3] * c1) * d;
    r.m[1][2] = (-a[3][0] * s5 + a[3][2] * s2 - a[3][3] * s1) * d;
    r.m[1][3] = (a[2][0] * s5 - a[2][2] * s2 + a[2][3] * s1) * d;
    r.m[2][0] = (a[1][0] * c4 - a[1][1] * c2 + a[1][3] * c0) * d;
    r.m[2][1] = (-a[0][0] * c4 + a[0][1] * c2 - a[0][3] * c0) * d;
    r.m[2][2] = (a[3][0] * s4 - a[3][1] * s2 + a[3][3] * s0) * d;
    r.m[2][3] = (-a[2][0] * s4 + a[2][1] * s2 - a[2][3] * s0) * d;
    r.m[3][0] = (-a[1][0] * c3 + a[1][1] * c1 - a[1][2] * c0) * d;
    r.m[3][1] = (a[0][0] * c3 - a[0][1] * c1 + a[0][2] * c0) * d;
    r.m[3][2] = (-a[3][0] * s3 + a[3][1] * s1 - a[3][2] * s0) * d;
    r.m[3][3] = (a[2][0] * s3 - a[2][1] * s1 + a[2][2] * s0) * d;
    return r;
}

Matrix4 Matrix4::TRS(const Vector3& i_Position, const Quaternion& i_Rotation, const Vector3& i_Scale) {
    Matrix4 r;
    // Each axis is scaled before it is rotated, so the matrix scales, then rotates, then moves.
    Vector3 axes[3] = {i_Rotation * Vector3(i_Scale.x, 0, 0), i_Rotation * Vector3(0, i_Scale.y, 0),
                       i_Rotation * Vector3(0, 0, i_Scale.z)};
    for (int c = 0; c < 3; ++c) {
        r.m[c][0] = axes[c].x;
        r.m[c][1] = axes[c].y;
        r.m[c][2] = axes[c].z;
    }
    r.m[3][0] = i_Position.x;
    r.m[3][1] = i_Position.y;
    r.m[3][2] = i_Position.z;
    return r;
}

Matrix4 Matrix4::Perspective(float i_VerticalFovDegrees, float i_Aspect, float i_Near, float i_Far) {
    // Cotangent of half the angle: 90 degrees gives 1, and a narrower view a larger factor.
    float f = 1 / std::tan(i_VerticalFovDegrees * c_DegToRad / 2);
    Matrix4 r;
    r.m[0][0] = f / i_Aspect;
    r.m[1][1] = f;
    // Together with m[3][2] this takes i_Near to -1 and i_Far to 1 after the division by w. For 1
    // and 3 the two are 2 and -3: z = 1 gives -1 / 1, z = 3 gives 3 / 3.
    r.m[2][2] = (i_Far + i_Near) / (i_Far - i_Near);
    // w becomes the depth z, so dividing by it shrinks what is far. The identity's 1 in m[3][3]
    // has to go, or w would be z + 1.
    r.m[2][3] = 1;
    r.m[3][2] = -2 * i_Far * i_Near / (i_Far - i_Near);
    r.m[3][3] = 0;
    return r;
}

Matrix4 Matrix4::Orthographic(float i_Left, float i_Right, float i_Bottom, float i_Top, float i_Near, float i_Far) {
    Matrix4 r;
    // Each range maps linearly to -1..1, so its two bounds must differ. From 0 to 800 the factor
    // is 0.0025 and the offset -1: 0 lands on -1, 800 on 1.
    r.m[0][0] = 2 / (i_Right - i_Left);
    r.m[1][1] = 2 / (i_Top - i_Bottom);
    r.m[2][2] = 2 / (i_Far - i_Near);
    r.m[3][0] = -(i_Right + i_Left) / (i_Right - i_Left);
    r.m[3][1] = -(i_Top + i_Bottom) / (i_Top - i_Bottom);
    r.m[3][2] = -(i_Far + i_Near) / (i_Far - i_Near);
    return r;
}

} // namespace engine
