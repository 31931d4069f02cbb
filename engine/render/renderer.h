// Everything that is drawn in the world is a renderer; Picture draws them for each camera.
#pragma once

#include "engine/math/matrix.h"
#include "engine/math/shapes.h"
#include "engine/objects/component.h"

#include <cmath>
#include <memory>
#include <vector>

namespace engine {

class Camera;
class Material;
class Mesh;
class Renderer;
class Transform;
namespace gl {
class Program;
}

struct View { // what one camera sees
    const Camera* camera;
    Vector3 eye;
    Matrix4 projectionFromEye; // of what is told relative to the eye: far out on the map only that is exact
    Vector4 planes[6];
    int64_t number;
    float zoom = 1; // how much larger things look than to the naked eye
    bool Sees(const Bounds& i_Bounds) const;
    bool IsForThisDistance(const Renderer& i_Renderer) const;
    Matrix4 FromEye(const Transform& i_Place) const;
};

class Renderer : public Component {
public:
    int32_t sortingOrder = 0;
    bool bCastsShadow = true;
    // One of several for the same thing: drawn while the eye is so far from its middle, as seen without zoom.
    Ref<const Transform> middle;
    float nearest = 0, farthest = INFINITY;
    virtual Bounds bounds() const = 0; // in the world
    virtual bool IsTransparent() const { return false; }
    virtual void Draw(const View& i_View) = 0;
    virtual void DrawShadow(gl::Program&) {}

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

class MeshRenderer : public Renderer {
public:
    void SetMesh(std::shared_ptr<Mesh> i_Mesh) { m_Mesh = std::move(i_Mesh); }
    const std::shared_ptr<Mesh>& mesh() const { return m_Mesh; }
    void SetMaterial(std::shared_ptr<Material> i_Material) { m_Material = std::move(i_Material); }
    const std::shared_ptr<Material>& sharedMaterial() const { return m_Material; }
    Material& material(); // its own instance from now on

    Bounds bounds() const override;
    Bounds localBounds() const;
    bool IsTransparent() const override;
    void Draw(const View& i_View) override;
    void DrawShadow(gl::Program& i_Program) override;

private:
    std::shared_ptr<Mesh> m_Mesh;
    std::shared_ptr<Material> m_Material;
    bool m_bOwnMaterial = false;
};

// Quality and effects of the whole picture.
class Picture {
public:
    static void Draw();                                                     // all cameras; the frame loop calls it
    static void Draw(Camera& i_Camera);                                     // now, for one that is switched off as well
    static bool PrepareProgram(gl::Program* i_Program, const View& i_View); // common values; false when it cannot draw
    static const std::vector<Renderer*>& renderers();
    static unsigned noise();                  // the shared noise texture
    static void PrepareAhead();               // computes it on another thread, while the driver gets ready
    static inline float blur = 0;             // 0..1: all but the layer "UINoBlur" is blurred behind a popup
    static inline float sceneBlur = 0;        // 0..1: the world alone, behind a page that is drawn over it
    static inline bool bDepthOfField = false; // what lies beyond Environment::softFrom is soft
    static inline float renderScale = 1;
    static inline int covers = 0; // pages that hide the whole world: while there are any, only widgets are drawn
    static inline bool bShadows = true, bBloom = true, bSamples = true; // samples: four a pixel, for smooth edges
    static inline int drawCalls = 0;
    static inline bool bSeen = true; // a match server has nobody who looks: smoke, sparks and ribbons rest

    // For debugging: lines that last one frame.
    static void Line(const Vector3& a, const Vector3& b, const Color& i_Color = {});
    static void Box(const Bounds& i_Bounds, const Color& i_Color = {});
    static void Sphere(const Vector3& i_Center, float i_Radius, const Color& i_Color = {});
};

} // namespace engine
