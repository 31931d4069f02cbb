// Camera effects change the finished image of a camera, before widgets are drawn onto it: components on the camera's
// object, in their order there.
//
//   camera->object().AddComponent<BlurEffect>()->size = 4;
//   ship->AddComponent<Outlined>();                             // a line around it, where the camera has an OutlineEffect
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/component.h"

#include <vector>

namespace engine {

class Camera;
class Renderer;

class CameraEffect : public Component {
public:
    virtual void Apply(const Camera& i_Camera) = 0;

protected:
    bool IsReady(const char* i_Program); // else it switches itself off, and says so
};

class BlurEffect : public CameraEffect {
public:
    int32_t downSample = 1, iterations = 2; // it works on an image halved so many times
    float size = 3;                         // how far it spreads, in pixels of that image
    void Apply(const Camera& i_Camera) override;
    void Visit(Fields& v) override;
};

class OutlineEffect : public CameraEffect {
public:
    Color lineColor{0, 0, 0, 1};
    float lineThickness = 1; // in thousandths of the image's width
    void Apply(const Camera& i_Camera) override;
    void Visit(Fields& v) override;
};

// On the object of a renderer. An eraser cuts the line away where it stands before what is outlined.
class Outlined : public Component {
public:
    static const std::vector<Outlined*>& all();
    virtual bool IsEraser() const { return false; }

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
class OutlineEraser : public Outlined {
public:
    bool IsEraser() const override { return true; }
};

} // namespace engine
