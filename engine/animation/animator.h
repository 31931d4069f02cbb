// Plays clips on its object: one after another as a machine of states says, with parameters that the game sets.
// content/animations/page.xml:
//
//   <AnimatorController>
//     <parameters><p name="Open" kind="Bool"/></parameters>
//     <layers><layer>
//       <states><s name="Closed" clip="animations/page_closed"/><s name="Opened" clip="animations/page_open"/></states>
//       <transitions>
//         <t from="Closed" to="Opened" when="Open" fade="0.1"/>       conditions: "Open", "!Open", "Speed > 0.5, Count = 2"
//         <t from="Opened" to="Closed" when="!Open"/>                 without one: when the clip has ended
//       </transitions>
//     </layer></layers>
//   </AnimatorController>
//
// The first state of a layer is where it begins. A trigger is a flag that the transition it causes takes back.
#pragma once

#include "engine/animation/animation_clip.h"
#include "engine/objects/component.h"
#include "engine/text/enum.h"

#include <cmath>
#include <cstdint>
#include <string_view>

namespace engine {

enum class AnimatorParameterKind : int32_t { Float = 1, Int = 3, Bool = 4, Trigger = 9 };
ENUM_NAMES(AnimatorParameterKind)

class AnimatorController : public SettingsAsset {
public:
    struct Parameter {
        std::string name;
        AnimatorParameterKind kind = AnimatorParameterKind::Bool;
        float value = 0;
        void Visit(Fields& v);
    };
    struct State {
        std::string name;
        Ref<AnimationClip> clip;
        float speed = 1;
        void Visit(Fields& v);
    };
    struct Condition {
        int32_t parameter;
        char sign; // > < = !
        float value;
    };
    struct Transition {
        std::string from, to, when; // without "from": out of every state
        float fade = 0;
        int fromIndex = -1, toIndex = -1;
        std::vector<Condition> conditions;
        void Visit(Fields& v);
    };
    struct Layer {
        std::vector<State> states;
        std::vector<Transition> transitions;
        void Visit(Fields& v);
    };
    std::vector<Parameter> parameters;
    std::vector<Layer> layers;

    void Visit(Fields& v) override;
    void OnLoaded() override; // throws FormatError for a name that does not exist
};

class Animator : public Component {
public:
    static constexpr int32_t Hash(std::string_view i_Name) { // of states and parameters
        uint32_t hash = 2166136261u;
        for (char c : i_Name) hash = (hash ^ uint8_t(c)) * 16777619u;
        return int32_t(hash);
    }

    const Ref<AnimatorController>& controller() const { return m_Controller; }
    void SetController(const Ref<AnimatorController>& i_Controller);
    float speed = 1;
    bool bUnscaledTime = true; // menus move while the game's time stands still

    // An unknown parameter, or one of another kind, is left alone: false.
    bool SetFloat(int32_t i_Name, float i_Value) { return Set(i_Name, AnimatorParameterKind::Float, i_Value); }
    bool SetInt(int32_t i_Name, int i_Value) { return Set(i_Name, AnimatorParameterKind::Int, float(i_Value)); }
    bool SetBool(int32_t i_Name, bool i_Value) { return Set(i_Name, AnimatorParameterKind::Bool, i_Value); }
    bool SetTrigger(int32_t i_Name) { return Set(i_Name, AnimatorParameterKind::Trigger, 1); }
    float GetParameter(int32_t i_Name) const; // 0 for an unknown one
    bool HasParameter(int32_t i_Name) const;
    bool HasParameter(int32_t i_Name, AnimatorParameterKind i_Kind) const;

    // With a fade of 0 everything has its new place when this returns. An unknown state is ignored.
    void CrossFade(int32_t i_State, float i_FadeSeconds = 0, int i_Layer = 0);

    int layerCount() const { return int(m_Layers.size()); }
    bool IsInTransition(int i_Layer = 0) const; // from the moment it begins, the state it leads to is the current one
    bool IsInState(int32_t i_State, int i_Layer = 0) const;
    float stateTime(int i_Layer = 0) const;  // 1 at the end of its clip, and on beyond
    float clipLength(int i_Layer = 0) const; // 0 without a clip

    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnUpdate() override;

private:
    struct Play {
        int state = -1;
        float time = 0;
    };
    struct Layer {
        Play now, before;
        float fade = 0, faded = 0;
    };
    struct Channel {
        std::string target, property;
        std::unique_ptr<AnimatedValue> value;
        float authored = 0; // where no clip says anything
        float last = NAN;   // what was written; only changes are, so that the game may move what stands still
        float sum = 0, weight = 0;
    };
    bool Set(int32_t i_Name, AnimatorParameterKind i_Kind, float i_Value);
    const AnimatorController::State* StateOf(int i_Layer) const;
    void Enter(size_t i_Layer, int i_State, float i_Fade);
    void Decide(size_t i_Layer);
    void Add(const AnimatorController::State& i_State, float i_Time, float i_Weight);
    void Apply();

    Ref<AnimatorController> m_Controller;
    std::vector<AnimatorController::Parameter> m_Parameters;
    std::vector<int32_t> m_Hashes;
    std::vector<Layer> m_Layers;
    std::vector<Channel> m_Channels;
};

} // namespace engine
