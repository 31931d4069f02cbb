// This table lists what a state can change about a widget, by kind. An object without the component that a kind needs
// is left alone.
#include "engine/math/smoothing.h"
#include "engine/math/text_forms.h"
#include "engine/objects/constants.h"
#include "engine/objects/fields.h"
#include "engine/text/log.h"
#include "engine/ui/controls.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/pane.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/rect_extension.h"
#include "framework/ui/widgets/ui_element.h"
#include "framework/ui/widgets/ui_switch.h"
#include "framework/ui/widgets/widget_materials.h"

#include <algorithm>

namespace framework {

// How a value is written, and how one becomes another: numbers and colours blend, all else changes past the middle.
enum class ValueForm { Flag, Integer, Number, Vector, Color, Text, Sprite };

// The form decides how authored text is read, how two values blend and so which member of
// SwitchValue is filled; apply must read that same member. An entry whose form and function
// disagree would compile and still apply the wrong data.
struct SwitchKind::Entry {
    std::string_view name;
    ValueForm form;
    void (*apply)(SceneObject& i_Target, const SwitchValue& v);
};

namespace {

// Looks the component up on each call and skips the setter if there is none, so table entries need
// no null checks of their own.
template <class T, class F>
void With(SceneObject& i_Target, F i_Set) {
    if (T* component = i_Target.GetComponent<T>()) i_Set(*component);
}
// Side and Relative are template arguments so that each combination is a plain function whose
// address fits the table. Only the number changes; the target of the edge stays.
template <UIRectAnchor Side, bool Relative>
void SetAnchor(SceneObject& o, const SwitchValue& v) {
    With<Box>(o, [&](Box& box) {
        if (Relative)
            UIRectExtension::SetUIAnchorRelative(&box, Side, v.numbers.x);
        else
            UIRectExtension::SetUIAnchorAbsolute(&box, Side, int(v.numbers.x));
        UIRectExtension::UpdateHierarchyAnchors(&box, true);
    });
}
// Relies on Read storing red, green, blue and alpha in x, y, z and w.
Color ColorOf(const SwitchValue& v) {
    return {v.numbers.x, v.numbers.y, v.numbers.z, v.numbers.w};
}
Vector3 VectorOf(const SwitchValue& v) {
    return {v.numbers.x, v.numbers.y, v.numbers.z};
}
bool IsOn(const SwitchValue& v) {
    return v.numbers.x != 0;
}

using V = const SwitchValue&;
using O = SceneObject&;
// The names are what FromText matches against authored data, so renaming one breaks the data that
// uses it. The search goes through the whole table, so the order of entries is free. To add a
// kind, add one line with a form that fits its function.
constexpr SwitchKind::Entry c_Kinds[] = {
    {"AnchorAbsoluteBottom", ValueForm::Integer, SetAnchor<UIRectAnchor::BottomAnchor, false>},
    {"AnchorAbsoluteLeft", ValueForm::Integer, SetAnchor<UIRectAnchor::LeftAnchor, false>},
    {"AnchorAbsoluteRight", ValueForm::Integer, SetAnchor<UIRectAnchor::RightAnchor, false>},
    {"AnchorAbsoluteTop", ValueForm::Integer, SetAnchor<UIRectAnchor::TopAnchor, false>},
    {"AnchorRelativeBottom", ValueForm::Number, SetAnchor<UIRectAnchor::BottomAnchor, true>},
    {"AnchorRelativeLeft", ValueForm::Number, SetAnchor<UIRectAnchor::LeftAnchor, true>},
    {"AnchorRelativeRight", ValueForm::Number, SetAnchor<UIRectAnchor::RightAnchor, true>},
    {"AnchorRelativeTop", ValueForm::Number, SetAnchor<UIRectAnchor::TopAnchor, true>},
    {"ButtonEnable", ValueForm::Flag, [](O o, V v) { With<PushButton>(o, [&](auto& c) { c.SetUsable(IsOn(v)); }); }},
    {"ColliderEnable", ValueForm::Flag, [](O o, V v) { With<TouchArea>(o, [&](auto& c) { c.SetEnabled(IsOn(v)); }); }},
    {"GameObjectActive", ValueForm::Flag, [](O o, V v) { o.SetActive(IsOn(v)); }},
    {"GroupGray", ValueForm::Number,
     [](O o, V v) {
         With<UIShaderParameterController>(
             o, [&](auto& c) { c.SetFloatParameter(UIShaderParameterController::c_Gray, v.numbers.x); });
     }},
    {"LabelGradientActive", ValueForm::Flag,
     [](O o, V v) { With<TextLabel>(o, [&](auto& c) { c.SetApplyGradient(IsOn(v)); }); }},
    {"LabelGradientBottom", ValueForm::Color,
     [](O o, V v) { With<TextLabel>(o, [&](auto& c) { c.SetGradientBottom(ColorOf(v)); }); }},
    {"LabelGradientTop", ValueForm::Color,
     [](O o, V v) { With<TextLabel>(o, [&](auto& c) { c.SetGradientTop(ColorOf(v)); }); }},
    {"LabelLocalizedText", ValueForm::Text,
     [](O o, V v) { With<TextLabel>(o, [&](auto& c) { c.SetText(QLocalization::Get(v.text)); }); }},
    {"LabelText", ValueForm::Text, [](O o, V v) { With<TextLabel>(o, [&](auto& c) { c.SetText(v.text); }); }},
    {"LocalPosition", ValueForm::Vector, [](O o, V v) { o.transform().SetLocalPosition(VectorOf(v)); }},
    {"LocalRotation", ValueForm::Number,
     [](O o, V v) {
         // Turns about z alone; any rotation about x or y is replaced by 0.
         o.transform().SetLocalRotation(Quaternion::Euler({0, 0, v.numbers.x}));
     }},
    {"LocalScale", ValueForm::Vector, [](O o, V v) { o.transform().SetLocalScale(VectorOf(v)); }},
    {"PaletteState", ValueForm::Text,
     [](O o, V v) {
         With<UIElement_Button>(o, [&](auto& c) {
             // A state with no authored value arrives here as an empty text, and the button then
             // keeps the state it has.
             if (!v.text.empty()) c.SetEnabledState(v.text);
         });
     }},
    {"PanelAlpha", ValueForm::Number, [](O o, V v) { With<Pane>(o, [&](auto& c) { c.SetAlpha(v.numbers.x); }); }},
    {"PanelDepth", ValueForm::Integer, [](O o, V v) { With<Pane>(o, [&](auto& c) { c.depth = int(v.numbers.x); }); }},
    {"SpriteApplyShadow", ValueForm::Flag,
     [](O o, V v) { With<UIBasicSprite>(o, [&](auto& c) { c.SetApplyShadow(IsOn(v)); }); }},
    {"SpriteFill", ValueForm::Number,
     [](O o, V v) { With<UIBasicSprite>(o, [&](auto& c) { c.SetFillAmount(v.numbers.x); }); }},
    {"SpriteGradientActive", ValueForm::Flag,
     [](O o, V v) { With<UIBasicSprite>(o, [&](auto& c) { c.SetApplyGradient(IsOn(v)); }); }},
    {"SpriteGradientBottom", ValueForm::Color,
     [](O o, V v) { With<UIBasicSprite>(o, [&](auto& c) { c.SetGradientBottom(ColorOf(v)); }); }},
    {"SpriteGradientTop", ValueForm::Color,
     [](O o, V v) { With<UIBasicSprite>(o, [&](auto& c) { c.SetGradientTop(ColorOf(v)); }); }},
    {"SpriteImage", ValueForm::Sprite,
     [](O o, V v) { With<SpriteImage>(o, [&](auto& c) { c.SetSprite(dynamic_cast<Sprite*>(v.asset.get())); }); }},
    {"SpriteShape", ValueForm::Text, [](O o, V v) { With<AtlasImage>(o, [&](auto& c) { c.SetShape(v.text); }); }},
    {"SpriteShadowColor", ValueForm::Color,
     [](O o, V v) { With<UIBasicSprite>(o, [&](auto& c) { c.SetShadowColor(ColorOf(v)); }); }},
    {"SwitchState", ValueForm::Text, [](O o, V v) { With<UISwitch>(o, [&](auto& c) { c.SetState(v.text); }); }},
    {"SwitchStateInstant", ValueForm::Text,
     [](O o, V v) { With<UISwitch>(o, [&](auto& c) { c.SetState(v.text, true); }); }},
    {"TweenerActive", ValueForm::Flag,
     [](O o, V v) {
         // Each call with an on value starts the tween again from its beginning, even if it is
         // already running.
         With<Tween>(o, [&](auto& c) { IsOn(v) ? (c.ResetToBeginning(), c.PlayForward()) : c.Finish(); });
     }},
    {"WidgetAlpha", ValueForm::Number, [](O o, V v) { With<Visual>(o, [&](auto& c) { c.SetAlpha(v.numbers.x); }); }},
    {"WidgetColor", ValueForm::Color, [](O o, V v) { With<Visual>(o, [&](auto& c) { c.SetColor(ColorOf(v)); }); }},
    {"WidgetColorNoAlpha", ValueForm::Color,
     [](O o, V v) { With<Visual>(o, [&](auto& c) { c.SetColor(ColorOf(v).WithAlpha(c.color().a)); }); }},
    {"WidgetDepth", ValueForm::Integer,
     [](O o, V v) { With<Visual>(o, [&](auto& c) { c.SetDepth(int(v.numbers.x)); }); }},
};

// Fills only the member that the form uses and returns false if the text does not fit. The caller
// may still use o_Value after that.
bool Read(ValueForm i_Form, const std::string& i_Text, SwitchValue& o_Value) {
    // Treats x, y, z and w as four floats in a row, so the numbers must keep that order in memory.
    float* n = &o_Value.numbers.x;
    Color color;
    switch (i_Form) {
        case ValueForm::Flag:
            // Exact words only: "True" is neither on nor off, so it counts as off and is reported
            // as unreadable.
            n[0] = i_Text == "true" || i_Text == "1";
            return n[0] || i_Text == "false" || i_Text == "0";
        // Integers are read like other numbers, fraction included; Blend does the rounding later,
        // so 2.7 is stored as it is and applied as 3.
        case ValueForm::Integer:
        case ValueForm::Number:
            return ReadNumbers(i_Text, n, 1) == 1;
        case ValueForm::Vector:
            return ReadNumbers(i_Text, n, 3) == 3;
        case ValueForm::Color:
            if (!FromText(i_Text, color)) return false;
            o_Value.numbers = {color.r, color.g, color.b, color.a};
            return true;
        case ValueForm::Sprite:
            o_Value.asset = Assets::Load<Sprite>(i_Text);
            // An empty text is a valid way to ask for no sprite; only a name that fails to load is
            // an error.
            return i_Text.empty() || o_Value.asset;
        default:
            o_Value.text = i_Text;
            return true;
    }
}

// An Integer from 0 to 10 at 0.25 gives 2.5 and is rounded to the even 2, while a Number stays
// 2.5. The blended result carries numbers only, with no text or asset.
SwitchValue Blend(ValueForm i_Form, const SwitchValue& i_From, const SwitchValue& i_To, float i_Part) {
    // The comparison depends on the order of ValueForm: Text and all after it switch over whole. A
    // new form that blends must therefore stand before Text. At exactly 0.5 the old value still
    // holds.
    if (i_Form == ValueForm::Flag || i_Form >= ValueForm::Text) return i_Part > 0.5f ? i_To : i_From;
    // A part outside 0 to 1 is cut off, so an animation that overshoots does not carry values past
    // their ends.
    float part = Clamp01(i_Part);
    SwitchValue value;
    for (int i = 0; i < 4; ++i) (&value.numbers.x)[i] = Lerp((&i_From.numbers.x)[i], (&i_To.numbers.x)[i], part);
    if (i_Form == ValueForm::Integer) value.numbers.x = RoundHalfEven(value.numbers.x);
    return value;
}

} // namespace

// Writes pairs such as "on: 1; off: 0", the form that FromText reads back. Nothing is escaped, so
// a semicolon inside a value would split it on the way in.
std::string ToText(const SwitchValues& v) {
    std::string text;
    for (const auto& [state, value] : v.authored) text += (text.empty() ? "" : "; ") + state + ": " + value;
    return text;
}
// Splits at semicolons, then at the first colon of each piece, so "a: x:y" gives state "a" the
// value "x:y". Blank pieces are skipped, which allows a semicolon at the end. A piece without a
// colon stops the reading with false, and the pairs before it stay in o_Values.
bool FromText(std::string_view i_Text, SwitchValues& o_Values) {
    // Removes spaces and line feeds only; tabs and carriage returns stay part of the name or
    // value.
    auto trim = [](std::string_view s) {
        while (!s.empty() && (s.front() == ' ' || s.front() == '\n')) s.remove_prefix(1);
        while (!s.empty() && (s.back() == ' ' || s.back() == '\n')) s.remove_suffix(1);
        return std::string(s);
    };
    o_Values.authored.clear();
    while (!i_Text.empty()) {
        std::string_view part = i_Text.substr(0, i_Text.find(';'));
        // The extra 1 takes the semicolon away, and the minimum covers the last piece, which has
        // none: "a:1;b:2" loses 4 characters, then the remaining 3.
        i_Text.remove_prefix(std::min(i_Text.size(), part.size() + 1));
        if (trim(part).empty()) continue;
        size_t colon = part.find(':');
        if (colon == part.npos) return false;
        o_Values.authored.emplace_back(trim(part.substr(0, colon)), trim(part.substr(colon + 1)));
    }
    return true;
}

void UISwitchParameter::Visit(Fields& v) {
    v("target", m_Target);
    v("kind", m_Kind);
    v("values", m_Values);
    v("animations", m_Animations);
}

std::string ToText(const SwitchKind& k) {
    return k.entry ? std::string(k.entry->name) : "";
}
// Keeps a pointer into the constant table, which lives as long as the program. An unknown name
// returns false and leaves o_Kind as it was.
bool FromText(std::string_view i_Text, SwitchKind& o_Kind) {
    for (const SwitchKind::Entry& entry : c_Kinds)
        if (entry.name == i_Text) {
            o_Kind.entry = &entry;
            return true;
        }
    return false;
}

// Reads the authored texts at first use and keeps the results, so applying a state on each frame
// parses nothing. A filled m_Read is the sign that this is done; after a change of kind or values
// it must be emptied, or the old results stay in use.
void UISwitchParameter::Prepare() {
    if (!m_Read.empty() || !m_Kind.entry) return;
    for (const auto& [state, text] : m_Values.authored) {
        SwitchValue value;
        if (!Read(m_Kind.entry->form, text, value))
            Log::Error("A switch's {} cannot be '{}'", m_Kind.entry->name, text);
        // Stored even when the reading failed. The state can then still be found, and the error is
        // not logged again on each call.
        m_Read.emplace_back(state, value);
    }
}
// A state that is not listed gets a default SwitchValue, which is then applied like any other. If
// a state is listed twice, the first entry counts.
SwitchValue UISwitchParameter::GetStateValue(const UISwitchState& i_State) {
    Prepare();
    for (const auto& [state, value] : m_Read)
        if (state == i_State) return value;
    return {};
}
// Called with a growing factor, it moves the target from one state's value to the other's. Shape
// first turns the common factor into this parameter's own part, then Blend mixes the two values,
// and the table's function sets the result. Without a target or a known kind nothing happens, and
// that check must stay ahead of the uses of entry.
void UISwitchParameter::ApplyTo(const UISwitchState& i_From, const UISwitchState& i_To, float i_AnimFactor) {
    if (!m_Target || !m_Kind.entry) return;
    float part = UISwitchAnimation::Shape(m_Animations, i_From, i_To, i_AnimFactor);
    m_Kind.entry->apply(*m_Target, Blend(m_Kind.entry->form, GetStateValue(i_From), GetStateValue(i_To), part));
}

} // namespace framework
