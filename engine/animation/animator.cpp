/*
 * Plays the states of a controller on an object and the objects below it. Loading a controller
 * turns the names in its transitions into indices and hashes; SetController then gives the
 * animator its own parameters, layers and one channel for each animated property. Each update
 * advances the times, lets every layer take at most one transition, and blends the clips into the
 * channels. Values are written to the objects at the very end, in Apply.
 */
#include "engine/animation/animator.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"

#include <algorithm>
#include <cmath>

namespace engine {

void AnimatorController::Parameter::Visit(Fields& v) {
    v("name", name);
    v("kind", kind);
    v("value", value);
}
void AnimatorController::State::Visit(Fields& v) {
    v("name", name);
    v("clip", clip);
    v("speed", speed);
}
void AnimatorController::Transition::Visit(Fields& v) {
    v("from", from);
    v("to", to);
    v("when", when);
    v("fade", fade);
}
void AnimatorController::Layer::Visit(Fields& v) {
    v("states", states);
    v("transitions", transitions);
}
void AnimatorController::Visit(Fields& v) {
    v("parameters", parameters);
    v("layers", layers);
}

// Names that do not exist throw here, at loading. Later a lookup of an unknown parameter would
// quietly give 0, and the transition would just behave wrongly.
void AnimatorController::OnLoaded() {
    // "Go" becomes Go > 0.5, "!Go" becomes Go < 0.5, and "Speed > 2" keeps its own sign and
    // number.
    auto condition = [&](std::string_view i_Text) {
        std::string_view name = Trim(i_Text);
        Condition made{0, '>', 0.5f}; // a flag is 1 when set
        if (name.starts_with('!')) {
            made.sign = '<';
            name = Trim(name.substr(1));
        } else if (size_t at = name.find_first_of("<>="); at != name.npos) {
            double value = 0;
            if (!ReadNumber(name.substr(at + 1), value))
                throw FormatError("no number in the condition '" + std::string(i_Text) + "'");
            made.sign = name[at];
            made.value = float(value);
            name = Trim(name.substr(0, at));
        }
        if (std::none_of(parameters.begin(), parameters.end(), [&](const Parameter& p) { return p.name == name; }))
            throw FormatError("there is no parameter '" + std::string(name) + "'");
        made.parameter = Animator::Hash(name);
        return made;
    };
    for (Layer& layer : layers)
        for (Transition& transition : layer.transitions) {
            auto find = [&](const std::string& i_State) {
                for (size_t i = 0; i < layer.states.size(); ++i)
                    if (layer.states[i].name == i_State) return int(i);
                throw FormatError("there is no state '" + i_State + "'");
            };
            // An empty "from" leaves the index as it is; Decide takes a negative one to mean any
            // state.
            if (!transition.from.empty()) transition.fromIndex = find(transition.from);
            transition.toIndex = find(transition.to);
            for (const std::string& part : Split(transition.when, ',', true))
                transition.conditions.push_back(condition(part));
        }
}

// Starts from nothing, also when the same controller is given again. A null controller leaves the
// animator empty.
void Animator::SetController(const Ref<AnimatorController>& i_Controller) {
    m_Controller = i_Controller;
    m_Parameters.clear();
    m_Hashes.clear();
    m_Layers.clear();
    m_Channels.clear();
    if (!m_Controller) return;
    // A copy, so that animators sharing a controller do not share their values. m_Hashes has the
    // same order, and an index found in one is used in the other.
    m_Parameters = m_Controller->parameters;
    for (const auto& parameter : m_Parameters) m_Hashes.push_back(Hash(parameter.name));
    m_Layers.resize(m_Controller->layers.size());
    for (const auto& layer : m_Controller->layers)
        for (const auto& state : layer.states)
            if (state.clip)
                for (const auto& track : state.clip->tracks) {
                    // Several clips may move the same property; they must share a channel, or
                    // their shares could not be blended.
                    bool bKnown = std::any_of(m_Channels.begin(), m_Channels.end(), [&](const Channel& c) {
                        return c.target == track.target && c.property == track.property;
                    });
                    if (bKnown) continue;
                    auto value = AnimatedValue::Find(object(), track.target, track.property);
                    // Read before Apply writes for the first time. This is what the property
                    // returns to when no clip moves it.
                    float authored = value ? value->Get() : 0;
                    // Kept even if nothing was found, so a broken track is looked up and logged
                    // once for this controller. Apply skips such a channel.
                    m_Channels.push_back({track.target, track.property, std::move(value), authored});
                }
    for (size_t i = 0; i < m_Layers.size(); ++i)
        if (!m_Controller->layers[i].states.empty()) m_Layers[i].now.state = 0;
    // Shows the first state at once instead of leaving the authored look for a frame.
    Apply();
}

void Animator::OnEnabled() {
    // Builds a controller that came in through Visit. Layers that exist already are left alone, so
    // enabling again does not restart the states.
    if (m_Layers.empty() && m_Controller) SetController(m_Controller);
}

bool Animator::HasParameter(int32_t i_Name) const {
    return std::find(m_Hashes.begin(), m_Hashes.end(), i_Name) != m_Hashes.end();
}
bool Animator::HasParameter(int32_t i_Name, AnimatorParameterKind i_Kind) const {
    auto it = std::find(m_Hashes.begin(), m_Hashes.end(), i_Name);
    return it != m_Hashes.end() && m_Parameters[size_t(it - m_Hashes.begin())].kind == i_Kind;
}
float Animator::GetParameter(int32_t i_Name) const {
    auto it = std::find(m_Hashes.begin(), m_Hashes.end(), i_Name);
    return it == m_Hashes.end() ? 0 : m_Parameters[size_t(it - m_Hashes.begin())].value;
}
// Refuses an unknown name and a parameter of another kind. Decide relies on the second to take
// back triggers without touching flags and numbers.
bool Animator::Set(int32_t i_Name, AnimatorParameterKind i_Kind, float i_Value) {
    if (!HasParameter(i_Name, i_Kind)) return false;
    m_Parameters[size_t(std::find(m_Hashes.begin(), m_Hashes.end(), i_Name) - m_Hashes.begin())].value = i_Value;
    return true;
}

const AnimatorController::State* Animator::StateOf(int i_Layer) const {
    if (!m_Controller || i_Layer < 0 || i_Layer >= layerCount() || m_Layers[size_t(i_Layer)].now.state < 0)
        return nullptr;
    return &m_Controller->layers[size_t(i_Layer)].states[size_t(m_Layers[size_t(i_Layer)].now.state)];
}
// A fade of 0 is over as soon as it begins, so a hard cut never counts as a transition.
bool Animator::IsInTransition(int i_Layer) const {
    return i_Layer >= 0 && i_Layer < layerCount() && m_Layers[size_t(i_Layer)].faded < m_Layers[size_t(i_Layer)].fade;
}
bool Animator::IsInState(int32_t i_State, int i_Layer) const {
    const auto* state = StateOf(i_Layer);
    return state && Hash(state->name) == i_State;
}
float Animator::clipLength(int i_Layer) const {
    const auto* state = StateOf(i_Layer);
    return state && state->clip ? state->clip->length : 0;
}
float Animator::stateTime(int i_Layer) const {
    float length = clipLength(i_Layer);
    return !StateOf(i_Layer) ? 0 : length > 0 ? m_Layers[size_t(i_Layer)].now.time / length : 1;
}

// An unknown state or layer changes nothing and is not reported.
void Animator::CrossFade(int32_t i_State, float i_FadeSeconds, int i_Layer) {
    if (m_Layers.empty() && m_Controller) SetController(m_Controller); // before it was ever enabled
    if (!m_Controller || i_Layer < 0 || i_Layer >= layerCount()) return;
    const auto& states = m_Controller->layers[size_t(i_Layer)].states;
    for (size_t i = 0; i < states.size(); ++i)
        if (Hash(states[i].name) == i_State) {
            Enter(size_t(i_Layer), int(i), i_FadeSeconds);
            // A hard cut shows at once; a fade starts from what is already on the object, so it
            // can wait for the next update.
            if (i_FadeSeconds <= 0) Apply();
            return;
        }
}

// Just one earlier state is remembered. Entering another during a fade drops the oldest, and the
// blend goes on from the state that was being faded in. Entering the present state again restarts
// it at 0.
void Animator::Enter(size_t i_Layer, int i_State, float i_Fade) {
    Layer& layer = m_Layers[i_Layer];
    layer.before = layer.now;
    layer.now = {i_State, 0};
    layer.fade = std::max(i_Fade, 0.f);
    layer.faded = 0;
}

// Transitions are tried in the order of the controller, and the first that fits is taken.
void Animator::Decide(size_t i_Layer) {
    Layer& layer = m_Layers[i_Layer];
    for (const auto& transition : m_Controller->layers[i_Layer].transitions) {
        // A transition from any state skips its own target; otherwise it would restart that state
        // for as long as its condition holds.
        bool bFrom =
            transition.fromIndex < 0 ? transition.toIndex != layer.now.state : transition.fromIndex == layer.now.state;
        // Without conditions there is nothing to wait for but the end of the clip.
        if (!bFrom || (transition.conditions.empty() && stateTime(int(i_Layer)) < 1)) continue;
        bool bMet = std::all_of(transition.conditions.begin(), transition.conditions.end(), [&](const auto& condition) {
            float value = GetParameter(condition.parameter);
            return condition.sign == '>'   ? value > condition.value
                   : condition.sign == '<' ? value < condition.value
                                           : value == condition.value;
        });
        if (!bMet) continue;
        // Triggers are used up only when the transition is really taken, so one that is set too
        // early waits for the other conditions. Set refuses the other kinds, which therefore stay.
        for (const auto& condition : transition.conditions) Set(condition.parameter, AnimatorParameterKind::Trigger, 0);
        Enter(i_Layer, transition.toIndex, transition.fade);
        return;
    }
}

void Animator::OnUpdate() {
    if (!m_Controller || m_Layers.empty()) return;
    float seconds = (bUnscaledTime ? Clock::unscaledDeltaTime : Clock::deltaTime) * speed;
    for (size_t i = 0; i < m_Layers.size(); ++i) {
        Layer& layer = m_Layers[i];
        if (layer.now.state < 0) continue;
        const auto& states = m_Controller->layers[i].states;
        layer.now.time += seconds * states[size_t(layer.now.state)].speed;
        // The state being left keeps playing while it fades.
        if (layer.before.state >= 0) layer.before.time += seconds * states[size_t(layer.before.state)].speed;
        // Uses the size of the step, so a negative speed that plays clips backwards still finishes
        // its fades. The cap at fade is what ends the transition for IsInTransition.
        layer.faded = std::min(layer.faded + std::fabs(seconds), layer.fade);
        // Comes after the times have moved, so a clip that has just ended can be left in the same
        // frame, and the new state starts at exactly 0.
        Decide(i);
    }
    Apply();
}

void Animator::Add(const AnimatorController::State& i_State, float i_Time, float i_Weight) {
    if (!i_State.clip || i_Weight <= 0) return;
    const AnimationClip& clip = *i_State.clip;
    // At 0.7 s a clip of 0.3 s is at 0.1 if it loops, and otherwise rests on its end.
    float time = clip.bLoop && clip.length > 0 ? std::fmod(i_Time, clip.length) : std::min(i_Time, clip.length);
    for (const auto& track : clip.tracks)
        for (Channel& channel : m_Channels)
            if (channel.property == track.property && channel.target == track.target) {
                channel.sum += track.curve.Evaluate(time) * i_Weight;
                channel.weight += i_Weight;
            }
}

// Works out the final value of each channel over all layers before writing, so the objects never
// see a result that a later layer replaces.
void Animator::Apply() {
    std::vector<float> values;
    for (Channel& channel : m_Channels) values.push_back(channel.authored);
    for (size_t i = 0; i < m_Layers.size(); ++i) { // a later layer has the last word on what it moves
        Layer& layer = m_Layers[i];
        if (layer.now.state < 0) continue;
        for (Channel& channel : m_Channels) channel.sum = channel.weight = 0;
        const auto& states = m_Controller->layers[i].states;
        // 0.04 s into a fade of 0.1 s the new state has 0.4 and the one before 0.6. Without a fade
        // the new state has it all.
        float share = layer.fade > 0 ? layer.faded / layer.fade : 1;
        Add(states[size_t(layer.now.state)], layer.now.time, share);
        if (layer.before.state >= 0) Add(states[size_t(layer.before.state)], layer.before.time, 1 - share);
        // A layer replaces the value of earlier layers where its clips have some weight, and
        // leaves the rest. Weight that is missing goes to the authored value: a property moved by
        // just one of the two blended states slides from or to it.
        for (size_t c = 0; c < m_Channels.size(); ++c)
            if (m_Channels[c].weight > 0)
                values[c] = m_Channels[c].sum + m_Channels[c].authored * (1 - m_Channels[c].weight);
    }
    // Writes when the result differs from the last one written. While a clip stands still, other
    // code can therefore change the property and keep its change.
    for (size_t c = 0; c < m_Channels.size(); ++c)
        if (m_Channels[c].value && std::exchange(m_Channels[c].last, values[c]) != values[c])
            m_Channels[c].value->Set(values[c]);
}

void Animator::Visit(Fields& v) {
    v("controller", m_Controller);
    v("speed", speed);
    v("unscaledTime", bUnscaledTime);
}

} // namespace engine

template struct engine::Class<engine::AnimatorController>;
template struct engine::Class<engine::Animator>;
