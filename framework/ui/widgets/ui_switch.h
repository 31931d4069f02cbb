// Named looks of a widget. A switch sits on the widget's object, and each of its parameters holds one value for every
// state: a colour, an alpha, a text, whether something is shown. Setting a state changes them all, at once or over time.
//
//   <UISwitch states="normal, selected">
//     <parameters>
//       <p target="Back" kind="WidgetColor" values="normal: $inkRaised; selected: $accent"/>
//       <p target="Tick" kind="GameObjectActive" values="selected: true"/>                   a state without value: nothing
//     </parameters>
//     <animations><a duration="$fast"/><a from="selected" duration="0"/></animations>        without a name: any state
//   </UISwitch>
//
// Screens reach switches by layer, through the controller: controller->SetLayerState("default", "selected").
#pragma once

#include "engine/math/curve.h"
#include "engine/objects/asset.h"
#include "engine/objects/routine.h"
#include "engine/objects/scene_object.h"
#include "framework/core/namespace.h"

#include <string>
#include <vector>

namespace framework {

class UISwitchState {
public:
    UISwitchState() = default;
    UISwitchState(std::string i_Name) : m_Name(std::move(i_Name)) {}
    UISwitchState(const char* i_Name) : m_Name(i_Name ? i_Name : "") {}
    static const UISwitchState& empty();
    const std::string& name() const { return m_Name; }
    const std::string& ToString() const { return m_Name; }
    bool IsEmpty() const { return m_Name.empty(); }
    bool operator==(const UISwitchState&) const = default;
    friend std::string ToText(const UISwitchState& s) { return s.m_Name; }
    friend bool FromText(std::string_view i_Text, UISwitchState& o_State) {
        o_State.m_Name = i_Text;
        return true;
    }

private:
    std::string m_Name;
};

// One value in any of the forms that a parameter may have.
struct SwitchValue {
    Vector4 numbers; // of numbers, yes or no, vectors and colours
    std::string text;
    Ref<Asset> asset;
};
// "normal: 0.5; selected: 1"
struct SwitchValues {
    std::vector<std::pair<std::string, std::string>> authored;
    friend std::string ToText(const SwitchValues& v);
    friend bool FromText(std::string_view i_Text, SwitchValues& o_Values);
};

// How a switch moves from one look to the next; single parameters may follow another curve.
struct UISwitchAnimation {
    UISwitchState fromState, toState; // empty: any
    float duration = 0;
    Curve curve; // empty: straight
    void Visit(Fields& v);
    // The best match for two states: both, then the second one, then the first, then any.
    static const UISwitchAnimation* Find(const std::vector<UISwitchAnimation>& i_All, const UISwitchState& i_From,
                                         const UISwitchState& i_To);
    static float Shape(const std::vector<UISwitchAnimation>& i_All, const UISwitchState& i_From,
                       const UISwitchState& i_To, float i_Part);
};

struct SwitchKind { // what a parameter changes, by name: see switch_parameter.cpp
    struct Entry;
    const Entry* entry = nullptr;
    friend std::string ToText(const SwitchKind& k);
    friend bool FromText(std::string_view i_Text, SwitchKind& o_Kind);
};

class UISwitchParameter {
public:
    void ApplyTo(const UISwitchState& i_From, const UISwitchState& i_To, float i_AnimFactor);
    SwitchValue GetStateValue(const UISwitchState& i_State); // one without a value: zero, nothing
    void Visit(Fields& v);

private:
    void Prepare();
    Ref<SceneObject> m_Target;
    SwitchKind m_Kind;
    SwitchValues m_Values;
    std::vector<UISwitchAnimation> m_Animations;
    std::vector<std::pair<UISwitchState, SwitchValue>> m_Read; // the values, once they are needed
};

class UISwitch : public Component {
public:
    int stateCount() const { return int(m_States.size()); }
    bool HasState(const UISwitchState& i_State) const;
    UISwitchState GetStateByIndex(int i_Index) const {
        return i_Index >= 0 && i_Index < stateCount() ? UISwitchState(m_States[size_t(i_Index)]) : UISwitchState();
    }
    const UISwitchState& currentState() const { return m_CurrentState; }
    bool bInTransition() const { return m_bInTransition; }
    const UISwitchState& transitionFrom() const { return m_TransitionFrom; }
    const UISwitchState& transitionTo() const { return m_TransitionTo; }

    // The state it has already is not applied again. A change meets a running one: it starts from where that was heading.
    void SetState(const UISwitchState& i_State, bool i_bImmediate = false);
    void UpdateParameters(const UISwitchState& i_State) { UpdateParameters({}, i_State, 1); }
    void UpdateParameters(const UISwitchState& i_From, const UISwitchState& i_To, float i_Percentage);
    void EndTransitionIfNeeded();
    void Visit(Fields& v) override;

protected:
    void OnDisabled() override;

private:
    Routine ChangeStateRoutine(UISwitchState i_From, UISwitchState i_To, bool i_bImmediate);
    std::vector<std::string> m_States;
    std::vector<UISwitchParameter> m_Parameters;
    std::vector<UISwitchAnimation> m_Animations;
    UISwitchState m_CurrentState, m_TransitionFrom, m_TransitionTo;
    bool m_bInTransition = false;
    RoutineHandle m_ChangeStateRoutine;
};

class UISwitchController : public Component {
public:
    int layerCount() const { return int(m_Layers.size()); }
    UISwitch* GetLayerById(std::string_view i_Id) const;
    UISwitchState GetLayerCurrentState(std::string_view i_Id) const;
    void SetLayerState(std::string_view i_Id, const UISwitchState& i_State,
                       bool i_bImmediate = false); // an unknown layer is ignored
    bool AddLayer(const std::string& i_Id, UISwitch* i_Switch);
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override; // without layers: "default" is the switch of its own object

private:
    struct Layer {
        std::string id;
        Ref<UISwitch> target;
        void Visit(Fields& v);
    };
    std::vector<Layer> m_Layers;
};

} // namespace framework
