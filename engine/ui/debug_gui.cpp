/*
 * Builds controls that callers ask for anew in each pass out of widgets that last between passes.
 * Pass sets the count, the areas and the pen back, lets the loop run the callers' code, then hides
 * the widgets nobody asked for. Next hands out widgets in the order of the calls, each below the
 * last. A click waits in its widget until the next call that gets this widget takes it. All of it
 * shares one GuiState.
 */
#include "engine/ui/debug_gui.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/controls.h"
#include "engine/ui/pane.h"
#include "engine/ui/stage.h"

namespace engine {

void GuiSkin::Style::Visit(Fields& v) {
    v("fontSize", fontSize);
    v("textColor", textColor);
}
void GuiSkin::Visit(Fields& v) {
    v("button", button);
    v("label", label);
    v("toggle", toggle);
    v("textField", textField);
}

namespace {

struct Control { // an ordinary widget, used again by the next pass for whatever stands at its place
    Ref<AtlasImage> back;
    Ref<TextLabel> label;
    Ref<PushButton> button;
    Ref<engine::TextField> field;
    std::string text;
    bool bClicked = false;
};
struct GuiState {
    Ref<Pane> pane;
    std::vector<std::unique_ptr<Control>> controls;
    size_t next = 0;
    std::vector<Rect> areas;
    Vector2 pen;
    Ref<GuiSkin> skin;
    GuiSkin common;
};
// Made at first use and not deleted, so it stays valid while other statics are destroyed at exit.
GuiState& TheGui() {
    static auto* gui = new GuiState;
    return *gui;
}

// Once a pane exists, this goes on even with bShown off: next then stays 0, and the last line
// hides every control.
void Pass() {
    GuiState& gui = TheGui();
    Stage* stage = Stage::Current();
    if ((!DebugGui::bShown && !gui.pane) || !stage) return;
    if (!gui.pane) {
        gui.controls.clear();
        auto* object = SceneObject::Make("DebugGui", &stage->object());
        object->SetLayer(LayerUI);
        gui.pane = object->AddComponent<Pane>();
        gui.pane->depth = INT32_MAX;
    }
    gui.next = 0;
    gui.areas.clear();
    gui.pen = {};
    if (DebugGui::bShown) Loop::RunGuiPass();
    for (size_t i = gui.next; i < gui.controls.size(); ++i) gui.controls[i]->back->object().SetActive(false);
}

// Gives null until Pass has made a pane, so callers must cope with that. Widgets of all kinds
// share one list, hence size, colours and text style are set again on each call.
Control* Next(const GuiSkin::Style& i_Style, const std::string& i_Text, int i_Width, int i_Height, const Color& i_Back,
              bool i_bField = false) {
    GuiState& gui = TheGui();
    if (!gui.pane) return nullptr;
    if (gui.next == gui.controls.size()) {
        auto control = std::make_unique<Control>();
        auto* object = SceneObject::Make("Control", &gui.pane->object());
        object->SetLayer(LayerUI);
        control->back = object->AddComponent<AtlasImage>();
        control->back->SetPivot(Pivot::TopLeft);
        object->AddComponent<TouchArea>();
        auto* text = SceneObject::Make("Text", object);
        text->SetLayer(LayerUI);
        control->label = text->AddComponent<TextLabel>();
        control->label->SetDepth(1);
        control->label->SetEffect(TextEffect::Shadow, Color(0, 0, 0));
        control->label->SetUseCodes(false);
        control->button = object->AddComponent<PushButton>();
        // The raw pointer holds because the list owns its controls through unique_ptr: they stay
        // in place when the vector grows.
        control->button->onClick.Add([c = control.get()] { c->bClicked = true; });
        gui.controls.push_back(std::move(control));
    }
    Control& control = *gui.controls[gui.next++];
    // Turns screen pixels into units of the pane: at a scale of 2, a width of 200 becomes 100.
    float unit = 1 / Stage::Current()->pixelScale();
    Rect area = gui.areas.empty() ? Rect{0, 0, 0, 0} : gui.areas.back();
    Vector2 screen = gui.pane->windowSize();
    control.back->object().SetActive(true);
    const bool bMereText = i_Back.a <= 0; // what lies under it can still be clicked
    control.back->GetComponent<TouchArea>()->SetEnabled(!bMereText);
    control.back->SetEnabled(!bMereText);
    control.back->SetSize(int(float(i_Width) * unit), int(float(i_Height) * unit));
    // The pane counts from its middle, with y upwards. In a window of 800 by 600 at scale 1, an
    // area at 20, 20 has its first control at -380, 280.
    control.back->transform().SetLocalPosition(
        {(area.x + gui.pen.x) * unit - screen.x / 2, screen.y / 2 - (area.y + gui.pen.y) * unit, 0});
    const Color face = bMereText ? Color(1, 1, 1) : i_Back; // a transparent one would hide its text, too
    control.button->normal = face;
    control.button->hover = control.button->pressed = Lerp(face, Color(1, 1, 1, face.a), 0.2f);
    gui.pen.y += float(i_Height) + 2;
    control.label->SetSize(control.back->width() - 8, control.back->height());
    control.label->transform().SetLocalPosition(
        {float(control.back->width()) / 2, -float(control.back->height()) / 2, 0});
    control.label->SetFontSize(int(float(i_Style.fontSize) * unit));
    control.label->SetColor(i_Style.textColor);
    // A widget that served as a text field may now be a button, so its field is switched off. A
    // field's text is left to TextField, as the user may be typing in it.
    if (control.field) control.field->SetEnabled(i_bField);
    if (!i_bField) control.label->SetText(i_Text);
    return &control;
}
// Clears the click while reading it, so that one click counts once. Null counts as not clicked.
bool TakeClick(Control* i_Control) {
    return i_Control && std::exchange(i_Control->bClicked, false);
}

const Color c_Face(0.15f, 0.2f, 0.26f, 0.9f);

} // namespace

void DebugGui::Connect() {
    static bool s_bOnce = false;
    if (!std::exchange(s_bOnce, true)) Loop::On(FrameSlot::Anchors).Subscribe(&Pass);
}

GuiSkin& DebugGui::skin() {
    return TheGui().skin ? *TheGui().skin : TheGui().common;
}
void DebugGui::SetSkin(GuiSkin* i_Skin) {
    TheGui().skin = i_Skin;
}

// Only the last area counts, so a nested one is also given from the corner of the screen.
void DebugGui::BeginArea(const Rect& i_Area) {
    TheGui().areas.push_back(i_Area);
    TheGui().pen = {};
}
void DebugGui::EndArea() {
    if (!TheGui().areas.empty()) TheGui().areas.pop_back();
}

bool DebugGui::Button(const std::string& i_Label, int i_Width, int i_Height) {
    return TakeClick(Next(skin().button, i_Label, i_Width, i_Height, c_Face));
}
void DebugGui::Label(const std::string& i_Label, int i_Width, int i_Height) {
    Next(skin().label, i_Label, i_Width, i_Height, {0, 0, 0, 0});
}
// A click flips the value: true with a click gives false. The caller must keep the result and pass
// it in next time.
bool DebugGui::Toggle(bool i_bValue, const std::string& i_Label, int i_Width, int i_Height) {
    return i_bValue !=
           TakeClick(Next(skin().toggle, (i_bValue ? "[x] " : "[  ] ") + i_Label, i_Width, i_Height, c_Face));
}
// With the focus, the field's own text wins over i_Value; without it, the caller's value replaces
// the text. The caller must keep what is returned, or the typed text is lost with the focus.
std::string DebugGui::TextField(const std::string& i_Value, int i_Width, int i_Height) {
    Control* control = Next(skin().textField, i_Value, i_Width, i_Height, {0, 0, 0, 0.8f}, true);
    if (!control) return i_Value;
    if (!control->field) {
        control->field = control->back->object().AddComponent<engine::TextField>();
        control->field->label = control->label;
    }
    if (!control->field->IsFocused()) control->field->SetText(i_Value);
    return control->field->text();
}

} // namespace engine

template struct engine::Class<engine::GuiSkin>;
