// Small components around cameras and places in a scene: followers, a fixed picture format, a bounded flat camera,
// backgrounds that drift, and a head that looks where the mouse goes.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/component.h"
#include "engine/objects/scene_object.h"
#include "framework/core/namespace.h"

namespace engine {
class Body;
class Camera;
class Collider;
} // namespace engine

namespace framework {

// Copies place, turn and size of a target every frame, each if wanted, exactly and without delay.
class ZoTransformFollower : public Component {
public:
    Ref<Transform> m_Target;
    bool m_Following = true, m_FollowPosition = true, m_FollowTargetLocalPosition = false, m_FollowRotation = true,
         m_FollowTargetLocalRotation = false;
    bool m_FollowScale = true, m_FollowTargetLocalScale = false;
    void FollowStep();
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override {
        if (m_Following) FollowStep();
    }
    virtual bool canFollowScale() { return true; }
    virtual void OnWritePosition(const Vector3& i_Position) = 0;
    virtual void OnWriteRotation(const Quaternion& i_Rotation) = 0;
    virtual void OnWriteScale(const Vector3& i_Scale) { transform().SetLocalScale(i_Scale); }
};
class ZoSimpleTransformFollower : public ZoTransformFollower {
public:
    bool m_FollowTargetWithLocalPosition = true, m_FollowTargetWithLocalRotation = true;
    void Visit(Fields& v) override;

protected:
    void OnWritePosition(const Vector3& i_Position) override;
    void OnWriteRotation(const Quaternion& i_Rotation) override;
};
// Follows a target by moving its own body, so that what it meets is pushed.
class RigidbodyTransformFollower : public ZoTransformFollower {
public:
    bool hasCollider() const;

protected:
    void OnCreated() override;
    bool canFollowScale() override { return !hasCollider(); }
    void OnWritePosition(const Vector3& i_Position) override;
    void OnWriteRotation(const Quaternion& i_Rotation) override;

private:
    Ref<Body> m_RigidbodyComponent;
};

// Keeps a flat camera inside a rectangle.
class ZoCameraBoundsComponent : public Component {
public:
    Ref<Transform> upperLeft, bottomRight;
    float MinX = -10, MaxX = 10, MinY = -10, MaxY = 10;
    void Visit(Fields& v) override;

protected:
    void OnStart() override;
    void OnLateUpdate() override;
};

// Keeps the format of a camera's picture, with bars where the screen has another one.
class ZoFixedAspectRatio : public Component {
public:
    void SetRatio(float i_Ratio) { m_TargetAspectRatio = i_Ratio; } // from the next change of the screen on
    void Visit(Fields& v) override;

protected:
    void OnStart() override { Refresh(true); }
    void OnLateUpdate() override { Refresh(false); }

private:
    void Refresh(bool i_bForced);
    float m_TargetAspectRatio = 1.7777778f;
    int m_Width = -1, m_Height = -1;
};

class ZoParallaxController : public Component {
public:
    std::vector<Ref<Transform>> backgrounds;
    float minZ = 0, maxZ = 10, parallaxScaleAtMinZ = 0, parallaxScaleAtMaxZ = 1, linearityFactor = 1, smoothing = 8,
          maxDistance = 15;
    float EvaluateParallaxScale(float i_Z) const;
    void Visit(Fields& v) override;

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    Ref<Transform> m_CameraTransform;
    Vector3 m_PreviousCameraPosition;
};

class ZoSmoothMouseLook : public Component {
public:
    Ref<Transform> m_Target;
    float m_SensitivityY = 2, m_SensitivityX = 2, m_MinimumY = -60, m_MaximumY = 60, m_MinimumX = -360,
          m_MaximumX = 360;
    bool m_RandomMovement = false;
    static float ClampAngle(float i_Angle, float i_Min, float i_Max);
    void Visit(Fields& v) override;

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    float m_RandomYFactor = 0, m_RandomXFactor = 0, m_RandomYShift = 0, m_RandomXShift = 0, m_RotationY = 0,
          m_RotationX = 0;
    Quaternion m_OriginalRotation;
};

namespace ZoCameraFunctionLibrary {
bool GetOrtographicBounds(const Camera* i_Camera, Bounds& o_Bounds); // false for a perspective one
}

} // namespace framework
