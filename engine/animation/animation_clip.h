// Curves over time that move things of one object and the objects below it. content/animations/page_open.xml:
//
//   <AnimationClip length="0.3">
//     <tracks>
//       <track target="Content" property="position.y" curve="0 -200, 0.3 0"/>
//       <track target="Content" property="alpha" curve="0 0, 0.3 1"/>
//       <track target="Glow" property="active" curve="0 0, 0.1 1"/>
//       <track target="Bar" property="Gauge.value" curve="0 0, 0.3 1"/>     a number or flag of a component
//     </tracks>
//   </AnimationClip>
//
// Properties without a component: position, rotation (degrees), scale with .x, .y or .z, all relative to the parent;
// alpha of a widget or pane; active.
#pragma once

#include "engine/math/curve.h"
#include "engine/objects/asset.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

class SceneObject;

class AnimationClip : public SettingsAsset {
public:
    struct Track {
        std::string target, property; // an empty target is the animated object itself
        Curve curve;
        void Visit(Fields& v);
    };
    float length = 0; // 0: up to the last key
    bool bLoop = false;
    std::vector<Track> tracks;

    void Visit(Fields& v) override;
    void OnLoaded() override;
};

// One property of one object, found once and then written every frame.
class AnimatedValue {
public:
    virtual ~AnimatedValue() = default;
    virtual float Get() = 0;
    virtual void Set(float i_Value) = 0;
    // None, and a logged error, when there is no such thing below i_Root.
    static std::unique_ptr<AnimatedValue> Find(SceneObject& i_Root, const std::string& i_Target,
                                               const std::string& i_Property);
};

} // namespace engine
