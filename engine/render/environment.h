// The light and the air of a scene: one sun, one sky. Everything that is drawn takes its colours from here.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/component.h"
#include "engine/render/texture.h"

namespace engine {

class Environment : public Component {
public:
    float sunHeight = 34, sunHeading = 215; // degrees above the horizon, and clockwise from north (+z)
    Color sun{1.f, 0.93f, 0.80f}, zenith{0.17f, 0.39f, 0.66f}, horizon{0.72f, 0.82f, 0.87f};
    Color glow{1.f, 0.80f, 0.55f}, ambient{0.46f, 0.58f, 0.72f};
    Color landTint, seaTint; // what this light makes of them
    float sunPower = 3.4f, haze = 0.00006f, exposure = 0.72f, vignette = 0.35f;
    float rain = 0, snow = 0;    // how densely it falls: 0 none .. 1 a downpour
    float wind = 1;              // how rough the sea is, and how slanted rain falls
    float softFrom = 0;          // m: where a lens begins to lose what stands behind its subject; 0: nowhere
    bool bAlwaysShadows = false; // at the lowest quality, too: where things stand, and nothing has to be fast
    Ref<Texture> clouds;         // computed for this sun by build/pictures, from:
    float cloudTurn = 0;         // degrees clockwise: those of another sky serve this one, with the sun on its side
    float cloudCover = 0.5f;
    int32_t cloudSeed = 1;

    Vector3 toSun() const;
    static Environment* Current(); // the last enabled one
    void PrepareAhead() const;     // reads the clouds on another thread; whoever knows of it earlier calls it then
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
