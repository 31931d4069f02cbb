/*
 * Gives widgets the look of a named state. A palette holds texts by id, which are parsed when
 * asked for, and a library pairs states with palettes. The handler gathers the appliers below it
 * when created, picks a palette by state and passes it to each of them. An applier looks up its
 * own ids and changes its target only for those that are found and can be read, so a palette may
 * leave out what should stay as it is.
 */
#include "framework/ui/widgets/palette.h"

#include "engine/math/smoothing.h"
#include "engine/math/text_forms.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/basic_sprite.h"
#include "framework/ui/widgets/rect_extension.h"

namespace framework {

// --- the values ---

void PaletteSo::Entry::Visit(Fields& v) {
    v("id", id);
    v("value", value);
}
void PaletteSo::Visit(Fields& v) {
    v("values", m_Values);
}
const std::string* PaletteSo::Find(const std::string& i_Id) const {
    // An empty id matches nothing, even an entry whose id is empty, so an applier's unset id has
    // no effect. Of several entries with the same id the first counts. The pointer leads into
    // m_Values and holds only as long as that is unchanged.
    for (const Entry& entry : m_Values)
        if (entry.id == i_Id && !i_Id.empty()) return &entry.value;
    return nullptr;
}
bool PaletteSo::TryGetColor(const std::string& i_Id, Color& o_Value) const {
    const std::string* text = Find(i_Id);
    // The output is set before parsing, so an unknown id gives a fully transparent colour along
    // with false.
    o_Value = {0, 0, 0, 0};
    return text && FromText(*text, o_Value);
}
bool PaletteSo::TryGetString(const std::string& i_Id, std::string& o_Value) const {
    const std::string* text = Find(i_Id);
    o_Value = text ? *text : "";
    return text;
}
bool PaletteSo::TryGetFloat(const std::string& i_Id, float& o_Value) const {
    const std::string* text = Find(i_Id);
    o_Value = 0;
    return text && ReadNumbers(*text, &o_Value, 1) == 1;
}
bool PaletteSo::TryGetBool(const std::string& i_Id, bool& o_Value) const {
    const std::string* text = Find(i_Id);
    o_Value = text && (*text == "true" || *text == "1");
    // The result tells whether the text could be read, not what it says: "0" gives true with
    // o_Value false, while "yes" gives false.
    return o_Value || (text && (*text == "false" || *text == "0"));
}
bool PaletteSo::TryGetVector(const std::string& i_Id, Vector3& o_Value) const {
    const std::string* text = Find(i_Id);
    o_Value = {};
    return text && FromText(*text, o_Value);
}

void PaletteLibrary::State::Visit(Fields& v) {
    v("state", state);
    v("palette", palette);
}
void PaletteLibrary::Visit(Fields& v) {
    v("states", m_States);
}
std::vector<std::string> PaletteLibrary::states() const {
    std::vector<std::string> names;
    for (const State& state : m_States) names.push_back(state.state);
    return names;
}
int PaletteLibrary::GetIndexByState(const std::string& i_State) const {
    for (int i = 0; i < stateCount(); ++i)
        if (m_States[size_t(i)].state == i_State) return i;
    // GetPaletteByIndex answers this -1 with null, so the two can be chained without a check
    // between them.
    return -1;
}
std::string PaletteLibrary::GetStateByIndex(int i_Index) const {
    return i_Index >= 0 && i_Index < stateCount() ? m_States[size_t(i_Index)].state : std::string();
}
PaletteSo* PaletteLibrary::GetPaletteByIndex(int i_Index) const {
    return i_Index >= 0 && i_Index < stateCount() ? m_States[size_t(i_Index)].palette.get() : nullptr;
}

// --- the handler ---

void UIElement_PaletteHandler::Visit(Fields& v) {
    v("library", m_PaletteLibrary);
    v("initialState", m_InitialState);
}
void UIElement_PaletteHandler::OnCreated() {
    // The appliers have to be gathered before the first state is set, or none of them would
    // receive its palette.
    for (auto* applier : GetComponentsInChildren<UIElement_Palette_Base>()) m_Targets.push_back(applier);
    // An initial state that is not in the library gives -1, which is raised to 0, the first state.
    SetCurrentStateIndex(m_PaletteLibrary ? std::max(0, m_PaletteLibrary->GetIndexByState(m_InitialState)) : 0);
}
void UIElement_PaletteHandler::SetCurrentState(const std::string& i_State) {
    int index = m_PaletteLibrary ? m_PaletteLibrary->GetIndexByState(i_State) : -1;
    // An unknown name changes neither the index nor the widgets.
    if (index >= 0) SetCurrentStateIndex(index);
}
void UIElement_PaletteHandler::SetCurrentStateIndex(int i_Index) {
    if (!m_PaletteLibrary) return;
    // An index outside the library is stored too, but yields no palette, and the widgets keep
    // their look.
    m_CurrentStateIndex = i_Index;
    UpdatePalette(m_PaletteLibrary->GetPaletteByIndex(i_Index));
}
void UIElement_PaletteHandler::UpdateParameters(const std::string& i_State) {
    // Shows the palette of a state without making it the current one: m_CurrentStateIndex stays as
    // it was.
    if (m_PaletteLibrary) UpdatePalette(m_PaletteLibrary->GetPaletteByState(i_State));
}
void UIElement_PaletteHandler::UpdatePalette(const PaletteSo* i_Palette) {
    // The references are tested each time, as an applier may be gone since it was gathered.
    for (const auto& target : m_Targets)
        if (target && i_Palette) target->ApplyPalette(*i_Palette);
}

// --- the appliers ---

void UIElement_Palette_WidgetColor::Visit(Fields& v) {
    v("target", m_Target);
    v("id", m_Id);
}
void UIElement_Palette_WidgetColor::ApplyPalette(const PaletteSo& i_Palette) {
    Color color;
    // Without a target set, the Visual on the applier's own object is used.
    Visual* target = m_Target ? m_Target.get() : GetComponent<Visual>();
    if (target && i_Palette.TryGetColor(m_Id, color)) target->SetColor(color);
}

void UIElement_Palette_Gradient::Visit(Fields& v) {
    v("target", m_Target);
    v("enabledId", m_GradientEnabledId);
    v("topId", m_GradientTopId);
    v("bottomId", m_GradientBottomId);
}
void UIElement_Palette_Gradient::ApplyPalette(const PaletteSo& i_Palette) {
    // Generic, because labels and sprites are both given these setters but are reached through
    // separate casts. A cast that does not fit gives null and is passed over, as is an absent
    // target.
    auto apply = [&](auto* i_Target) {
        if (!i_Target) return;
        bool bOn = false;
        Color color;
        // Each of the three ids stands alone: a palette may change only the top colour and leave
        // the switch and the bottom as they are.
        if (i_Palette.TryGetBool(m_GradientEnabledId, bOn)) i_Target->SetApplyGradient(bOn);
        if (i_Palette.TryGetColor(m_GradientTopId, color)) i_Target->SetGradientTop(color);
        if (i_Palette.TryGetColor(m_GradientBottomId, color)) i_Target->SetGradientBottom(color);
    };
    Visual* target = m_Target ? m_Target.get() : GetComponent<Visual>();
    apply(dynamic_cast<TextLabel*>(target));
    apply(dynamic_cast<UIBasicSprite*>(target));
}

void UIElement_Palette_Enabled::Visit(Fields& v) {
    v("component", m_Component);
    v("id", m_Id);
}
void UIElement_Palette_Enabled::ApplyPalette(const PaletteSo& i_Palette) {
    bool bOn = false;
    // The component is named by its class in text, so a name that is not registered ends the call
    // without any change.
    const ClassInfo* wanted = Classes::Find(m_Component);
    if (!wanted || !i_Palette.TryGetBool(m_Id, bOn)) return;
    for (Component* c : object().components())
        if (const ClassInfo* info = Classes::Find(typeid(*c)); info && info->DerivesFrom(*wanted->type))
            c->SetEnabled(bOn);
}

void UIElement_Palette_GameObjectActive::Visit(Fields& v) {
    v("target", m_Target);
    v("id", m_Id);
}
void UIElement_Palette_GameObjectActive::ApplyPalette(const PaletteSo& i_Palette) {
    bool bOn = false;
    // An applier that turns off its own object can still turn it on again, since the handler calls
    // it directly and does not ask whether it is active.
    if (i_Palette.TryGetBool(m_Id, bOn)) (m_Target ? *m_Target : object()).SetActive(bOn);
}

void UIElement_Palette_Anchor::Visit(Fields& v) {
    v("target", m_Target);
    v("id", m_Id);
}
void UIElement_Palette_Anchor::ApplyPalette(const PaletteSo& i_Palette) {
    Box* target = m_Target ? m_Target.get() : GetComponent<Box>();
    // The order has to match the values of UIRectAnchor, as the index is cast to it below.
    static const char* const s_Sides[] = {"Left", "Right", "Bottom", "Top"};
    bool bChanged = false;
    for (int side = 0; side < 4; ++side) {
        float value = 0;
        // The ids are put together from prefix, side and kind: with m_Id "Panel" the first one is
        // "PanelLeftRelative". Each of the eight may be absent.
        if (i_Palette.TryGetFloat(m_Id + s_Sides[side] + "Relative", value)) {
            UIRectExtension::SetUIAnchorRelative(target, UIRectAnchor(side), value);
            bChanged = true;
        }
        if (i_Palette.TryGetFloat(m_Id + s_Sides[side] + "Absolute", value)) {
            // Absolute offsets are whole units, and halves go to the even neighbour: 2.5 becomes 2
            // and 3.5 becomes 4.
            UIRectExtension::SetUIAnchorAbsolute(target, UIRectAnchor(side), int(RoundHalfEven(value)));
            bChanged = true;
        }
    }
    // One update after all sides are set, and none if the palette had no value for this box.
    if (bChanged) UIRectExtension::UpdateHierarchyAnchors(target, false);
}

} // namespace framework

// Explicit instantiations, which have the members of Class compiled for these types here. Entry
// and State, being parts of the first two, have none.
template struct engine::Class<framework::PaletteSo>;
template struct engine::Class<framework::PaletteLibrary>;
template struct engine::Class<framework::UIElement_PaletteHandler>;
template struct engine::Class<framework::UIElement_Palette_WidgetColor>;
template struct engine::Class<framework::UIElement_Palette_Gradient>;
template struct engine::Class<framework::UIElement_Palette_Enabled>;
template struct engine::Class<framework::UIElement_Palette_GameObjectActive>;
template struct engine::Class<framework::UIElement_Palette_Anchor>;
