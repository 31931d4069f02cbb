/*
 * Angle, comparison, rotation and matrix helpers that build on one another. Plane angles all
 * derive from GetAngle, comparisons pass from quaternion to Vector3 to Vector2 and end in ZoMath,
 * and LookAt builds its rotation through the quaternion and matrix FromDirections. The functions
 * share no state. Units differ: the plane angles are in degrees, while GetAngleBetween,
 * ComputeRotationDelta and Integrate use radians.
 */
#include "framework/core/vector_libraries.h"

#include "engine/objects/transform.h"

namespace framework {

namespace ZoVector2FunctionLibrary {

// Turns counter-clockwise with y pointing up: (1, 0) by 90 degrees gives (0, 1).
Vector2 Rotate(Vector2 v, float degrees) {
    float radians = degrees * 0.017453292f, c = std::cos(radians), s = std::sin(radians);
    return {v.x * c - v.y * s, v.x * s + v.y * c};
}
float GetAngle(Vector2 v) {
    float length = v.magnitude();
    if (length < 1e-15f) return 0;
    // Measured from straight up, positive to the left: (-1, 0) gives 90, (1, 0) gives -90 and (0,
    // -1) gives 180. Rounding can push the quotient just past 1, where acos has no answer, hence
    // the clamp.
    float angle = std::acos(engine::Clamp(v.y / length, -1, 1)) * 57.29578f;
    return v.x > 0 ? -angle : angle;
}
float GetAngleCounterClockwise(Vector2 v) {
    float angle = GetAngle(v);
    return angle < 0 ? angle + 360 : angle;
}
float GetAngleClockwise(Vector2 v) {
    float angle = GetAngle(v);
    // Mirrors the sign: (1, 0) has -90 and gives 90, (-1, 0) has 90 and gives 270. The c_Tiny test
    // keeps straight up at about 0 instead of 360.
    return angle < 0 ? -angle : angle > c_Tiny ? 360 - angle : angle;
}
static float Positive(float i_Angle) {
    // Both angles lie within one turn, so adding 360 once is enough. Counter-clockwise from (1, 0)
    // to (0, 1) is 0 - 270 = -270, which becomes 90.
    return i_Angle < 0 ? i_Angle + 360 : i_Angle;
}
float GetAngleCounterClockwiseBetween(Vector2 i_From, Vector2 i_To) {
    return Positive(GetAngleCounterClockwise(i_To) - GetAngleCounterClockwise(i_From));
}
float GetAngleClockwiseBetween(Vector2 i_From, Vector2 i_To) {
    return Positive(GetAngleClockwise(i_To) - GetAngleClockwise(i_From));
}

bool ApproximatelyEqualWithFixedTolerance(Vector2 a, Vector2 b, float i_X, float i_Y) {
    return ZoMath::ApproximatelyEqualWithFixedTolerance(a.x, b.x, i_X) &&
           ZoMath::ApproximatelyEqualWithFixedTolerance(a.y, b.y, i_Y);
}
bool ApproximatelyEqualWithPercentageTolerance(Vector2 a, Vector2 b, float i_X, float i_Y) {
    return ZoMath::ApproximatelyEqualWithPercentageTolerance(a.x, b.x, i_X) &&
           ZoMath::ApproximatelyEqualWithPercentageTolerance(a.y, b.y, i_Y);
}

} // namespace ZoVector2FunctionLibrary

namespace ZoVector3FunctionLibrary {

bool ApproximatelyEqualWithFixedTolerance(const Vector3& a, const Vector3& b, float i_X, float i_Y, float i_Z) {
    return ZoVector2FunctionLibrary::ApproximatelyEqualWithFixedTolerance(a.xy(), b.xy(), i_X, i_Y) &&
           ZoMath::ApproximatelyEqualWithFixedTolerance(a.z, b.z, i_Z);
}
bool ApproximatelyEqualWithPercentageTolerance(const Vector3& a, const Vector3& b, float i_X, float i_Y, float i_Z) {
    return ZoVector2FunctionLibrary::ApproximatelyEqualWithPercentageTolerance(a.xy(), b.xy(), i_X, i_Y) &&
           ZoMath::ApproximatelyEqualWithPercentageTolerance(a.z, b.z, i_Z);
}
float GetAngleBetween(Vector3 i_From, Vector3 i_To, const Vector3& i_Normal) {
    // Takes out the part along the normal, so that only the angle within the plane counts.
    // Dividing by the squared length lets this step work for a normal of any length.
    if (float length = i_Normal.sqrMagnitude(); length >= c_Tiny) {
        i_From -= i_Normal * (Dot(i_From, i_Normal) / length);
        i_To -= i_Normal * (Dot(i_To, i_Normal) / length);
    }
    i_From = i_From.normalized();
    i_To = i_To.normalized();
    // This is the sine of the angle only if i_Normal has unit length. Its sign tells the
    // direction, so swapping the two vectors flips the result.
    float angle = std::asin(engine::Clamp(Dot(i_Normal, Cross(i_From, i_To)), -1, 1));
    // asin reaches only a quarter turn either way, so wider angles are unfolded: 150 degrees has
    // sine 0.5, asin gives 30, and 180 - 30 is 150. Exactly opposite vectors give -c_Pi.
    if (Dot(i_From, i_To) < 0) return angle > 0 ? c_Pi - angle : -c_Pi - angle;
    return angle;
}

} // namespace ZoVector3FunctionLibrary

namespace ZoQuaternionFunctionLibrary {

// Compares components, not rotations: a quaternion and its negative turn things alike but can
// differ here.
bool ApproximatelyEqualWithFixedTolerance(const Quaternion& a, const Quaternion& b, float i_X, float i_Y, float i_Z,
                                          float i_W) {
    return ZoVector3FunctionLibrary::ApproximatelyEqualWithFixedTolerance({a.x, a.y, a.z}, {b.x, b.y, b.z}, i_X, i_Y,
                                                                          i_Z) &&
           ZoMath::ApproximatelyEqualWithFixedTolerance(a.w, b.w, i_W);
}
bool ApproximatelyEqualWithPercentageTolerance(const Quaternion& a, const Quaternion& b, float i_X, float i_Y,
                                               float i_Z, float i_W) {
    return ZoVector3FunctionLibrary::ApproximatelyEqualWithPercentageTolerance({a.x, a.y, a.z}, {b.x, b.y, b.z}, i_X,
                                                                               i_Y, i_Z) &&
           ZoMath::ApproximatelyEqualWithPercentageTolerance(a.w, b.w, i_W);
}
Vector3 ComputeRotationDelta(const Quaternion& i_Quaternion, const Quaternion& i_TargetRotation,
                             bool i_bUseShortestArc) {
    float degrees;
    Vector3 axis;
    const Quaternion target =
        i_bUseShortestArc ? EnforceShortestArcWith(i_TargetRotation, i_Quaternion) : i_TargetRotation;
    // The delta stands on the left: applied after i_Quaternion it gives the target. Integrate
    // multiplies on the same side, so this result divided by a time fits it as a velocity.
    ToAngleAxis(target * i_Quaternion.inverse(), degrees, axis);
    return axis * (degrees * 0.017453292f);
}
Quaternion FromDirections(const Vector3& i_Right, const Vector3& i_Up, const Vector3& i_Forward, bool i_bNormalize) {
    return ZoMatrix4x4FunctionLibrary::FromDirections(i_Right, i_Up, i_Forward, i_bNormalize).rotation();
}
// Works on the Euler angles, so the outcome depends on how euler() splits the rotation among the
// three.
Quaternion RemovePitch(const Quaternion& q) {
    Vector3 angles = q.euler();
    return Quaternion::Euler(0, angles.y, angles.z);
}
Quaternion RemoveYaw(const Quaternion& q) {
    Vector3 angles = q.euler();
    return Quaternion::Euler(angles.x, 0, angles.z);
}
Quaternion RemoveRoll(const Quaternion& q) {
    Vector3 angles = q.euler();
    return Quaternion::Euler(angles.x, angles.y, 0);
}
Quaternion Integrate(const Quaternion& i_Rotation, const Vector3& i_RadAngularVelocity, float i_DeltaTime) {
    // Also keeps the division by speed below away from zero.
    if (i_RadAngularVelocity.sqrMagnitude() <= c_Tiny) return i_Rotation;
    // A quaternion holds half the angle: c_Pi radians a second for 0.5 seconds is a quarter turn,
    // so half is c_Pi / 4.
    float speed = i_RadAngularVelocity.magnitude(), half = speed * i_DeltaTime / 2;
    Vector3 axis = i_RadAngularVelocity / speed * std::sin(half);
    // Normalizing keeps rounding errors from building up over many steps.
    return (Quaternion(axis.x, axis.y, axis.z, std::cos(half)) * i_Rotation).normalized();
}

} // namespace ZoQuaternionFunctionLibrary

namespace ZoMatrix4x4FunctionLibrary {

Matrix4 FromDirections(const Vector3& i_Right, const Vector3& i_Up, const Vector3& i_Forward, bool i_bNormalize) {
    auto axis = [&](const Vector3& v, const Vector3& i_Default) {
        // When normalizing, a vector too short to have a direction is replaced by its default
        // axis. The vectors are not made perpendicular to each other; that is up to the caller.
        return !i_bNormalize ? v : v.sqrMagnitude() > c_Tiny ? v.normalized() : i_Default;
    };
    Vector3 axes[3] = {axis(i_Right, Vector3::Right()), axis(i_Up, Vector3::Up()), axis(i_Forward, Vector3::Forward())};
    Matrix4 mat;
    for (int i = 0; i < 3; ++i) {
        mat.m[i][0] = axes[i].x;
        mat.m[i][1] = axes[i].y;
        mat.m[i][2] = axes[i].z;
    }
    return mat;
}
void SetTranslation(Matrix4& mat, const Vector3& v) {
    mat.m[3][0] = v.x;
    mat.m[3][1] = v.y;
    mat.m[3][2] = v.z;
    mat.m[3][3] = 1;
}
Matrix4 LookAt(const Matrix4& i_From, const Vector3& i_To) {
    Vector3 place = GetTranslation(i_From), forward = i_To - place;
    // A target at the same place gives no direction, so the present one is kept.
    forward = forward.sqrMagnitude() > c_Tiny ? forward.normalized() : GetForward(i_From);
    // Built from the world's up, so any roll in i_From is lost. Forward (0, 0, 1) gives right (1,
    // 0, 0) and then up (0, 1, 0).
    Vector3 right = Cross(Vector3::Up(), forward);
    return Matrix4::TRS(place, ZoQuaternionFunctionLibrary::FromDirections(right, Cross(forward, right), forward),
                        GetScale(i_From));
}
Matrix4 LookAt(const Matrix4& i_From, const Transform* i_To) {
    return LookAt(i_From, i_To ? i_To->position() : Vector3());
}
// Blends place, rotation and scale apart, since averaging raw elements would squash the axes:
// halfway through a half turn they would cancel out. A t outside 0 to 1 goes beyond the ends.
Matrix4 LerpUnclamped(const Matrix4& a, const Matrix4& b, float t) {
    return Matrix4::TRS(engine::LerpUnclamped(GetTranslation(a), GetTranslation(b), t),
                        SlerpUnclamped(GetRotation(a), GetRotation(b), t),
                        engine::LerpUnclamped(GetScale(a), GetScale(b), t));
}

} // namespace ZoMatrix4x4FunctionLibrary

} // namespace framework
