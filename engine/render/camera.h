// A view into the world, or onto the widgets. The renderer draws every enabled camera, lowest depth first; after its
// world it raises onAfterCamera, where the widgets on its layers are drawn.
#pragma once

#include "engine/math/matrix.h"
#include "engine/math/shapes.h"
#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "engine/text/enum.h"

#include <array>

namespace engine {

class RenderTexture;
class Transform;

enum class ClearMode : int32_t { Sky, Color, Depth, Nothing };
ENUM_NAMES(ClearMode)

class Camera : public Component {
public:
    float fieldOfView = 60; // vertical, degrees
    float nearPlane = 0.3f, farPlane = 1000;
    bool bOrthographic = false;
    float orthographicSize = 5; // half the height
    Rect viewport{0, 0, 1, 1};  // part of the screen
    float depth = 0;
    uint32_t layerMask = ~0u;
    ClearMode clear = ClearMode::Sky;
    Color background{0, 0, 0, 1};
    std::array<float, 32> cullDistances{}; // a layer ends there; 0 = the far plane
    bool bSphericalCull = false;
    Ref<RenderTexture> target; // none: the screen
    float blackout = 0;        // how dark its edges get, on top of the air's own shade
    float fringes = 0;         // of colour, towards the edges

    // What the eye sits in, and where in it: whoever moves the camera along with something says so, and the cockpit stands
    // still.
    Ref<const Transform> seat;
    Vector3 placeInSeat;

    int pixelWidth() const;
    int pixelHeight() const;
    float aspect() const;
    Matrix4 view() const;
    Matrix4 projection() const;

    // x and y from the bottom left, z the distance ahead. Behind the camera z is negative and x, y come out mirrored:
    // markers at the edge of the screen rely on it.
    Vector3 WorldToViewport(const Vector3& i_Point) const;
    Vector3 WorldToScreen(const Vector3& i_Point) const;
    Vector3 ScreenToWorld(const Vector3& i_Point) const;
    void ScreenRay(Vector2 i_Point, Vector3& o_Origin, Vector3& o_Direction) const;

    static Camera* main();                    // the first enabled one tagged "MainCamera"
    static const std::vector<Camera*>& all(); // enabled ones, in drawing order

    static EventPort<Camera&>& onAfterCamera();

    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    int outputWidth() const;
    int outputHeight() const;
};

} // namespace engine
