/*
 * Turns presses, drags and typed text into the values and events of the interface's controls, and
 * shows them. A control changes its stored state first, then its visuals, and raises its own event
 * last. For bars the way leads from a pixel through ValueAt and ValueOf to Set, which calls
 * ForceUpdate to redraw. Enabled check boxes share one list, through which a group keeps to one
 * choice at most; text fields share the one mark of a selected text. The button's blend, the caret
 * and the changes of focus are followed in OnUpdate.
 */
#include "engine/ui/controls.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/text.h"
#include "engine/web/browser.h"

#include <algorithm>

namespace engine {

// --- button ---

void PushButton::Visit(Fields& v) {
    v("target", target);
    v("normal", normal);
    v("hover", hover);
    v("pressed", pressed);
    v("disabled", disabled);
    v("blend", blend);
    v("usable", m_bUsable);
    v("words", words);
    v("disabledWords", disabledWords);
    v("sign", sign);
    v("disabledSign", disabledSign);
}
void PushButton::OnTemplateSetup() {
    if (!target) target = GetComponentInChildren<Visual>(true);
    if (!words && disabledWords < 1) words = GetComponentInChildren<TextLabel>(true);
}
void PushButton::OnEnabled() {
    SetLook(m_bUsable ? Look::Normal : Look::Disabled, true);
}

Color PushButton::Wanted() const {
    return m_Look == Look::Hover      ? hover
           : m_Look == Look::Pressed  ? pressed
           : m_Look == Look::Disabled ? disabled
                                      : normal;
}
// Stores the wished look; the target's colour is set here only at once or without a blend,
// otherwise OnUpdate leads it there.
void PushButton::SetLook(Look i_Look, bool i_bAtOnce) {
    m_Look = i_Look;
    if (target && (i_bAtOnce || blend <= 0)) target->SetColor(Wanted());
    if (words && disabledWords < 1) words->SetAlpha(i_Look == Look::Disabled ? disabledWords : 1);
    if (sign && (i_Look == Look::Disabled) != m_bSignGrey) {
        m_bSignGrey = !m_bSignGrey;
        // Saved before the grey goes over it, and only on the turn to grey, so a second Disabled
        // does not save the grey as the sign's own colour.
        if (m_bSignGrey) m_SignColor = sign->color();
        sign->SetColor(m_bSignGrey ? disabledSign : m_SignColor);
    } else if (m_bSignGrey && sign && sign->color() != disabledSign) { // it has changed meanwhile
        m_SignColor = sign->color();
        sign->SetColor(disabledSign);
    }
}
void PushButton::OnUpdate() {
    m_RestLeft = std::max(0.f, m_RestLeft - Clock::unscaledDeltaTime);
    if (!target || target->color() == Wanted()) return;
    Color now = target->color(), wanted = Wanted();
    // The same pace at any frame rate: with blend 0.3 the time constant is 0.1, so 0.1 seconds
    // cover 63 percent of what is left and the whole blend about 95. max keeps a blend of 0 from
    // dividing by zero.
    float part = 1 - std::exp(-Clock::unscaledDeltaTime / std::max(blend / 3, 0.001f));
    Color next = Lerp(now, wanted, part);
    float away = std::fabs(next.r - wanted.r) + std::fabs(next.g - wanted.g) + std::fabs(next.b - wanted.b) +
                 std::fabs(next.a - wanted.a);
    // The approach alone gets ever closer without arriving; the snap lets the test above end the
    // work.
    target->SetColor(away < 0.01f ? wanted : next);
}
void PushButton::SetUsable(bool i_bUsable) {
    m_bUsable = i_bUsable;
    SetLook(!i_bUsable ? Look::Disabled : m_bOver ? Look::Hover : Look::Normal);
}
void PushButton::OnPress(bool i_bDown) {
    if (m_bUsable) SetLook(i_bDown ? Look::Pressed : m_bOver ? Look::Hover : Look::Normal);
}
void PushButton::OnHover(bool i_bOver) {
    m_bOver = i_bOver;
    if (m_bUsable) SetLook(i_bOver ? Look::Hover : Look::Normal);
}
void PushButton::OnClick() {
    if (m_bUsable && m_RestLeft <= 0) onClick.Raise();
}

// --- toggle ---

static std::vector<CheckBox*> s_CheckBoxes;

void CheckBox::Visit(Fields& v) {
    v("group", group);
    v("canBeNone", bCanBeNone);
    v("activeSprite", activeSprite);
    v("value", m_bValue);
}
// Only enabled boxes are listed, so the group rules below pass over disabled ones.
void CheckBox::OnEnabled() {
    s_CheckBoxes.push_back(this);
    Show(true);
}
void CheckBox::OnDisabled() {
    std::erase(s_CheckBoxes, this);
}
void CheckBox::StartUp() {
    if (std::exchange(m_bStarted, true)) return;
    if (m_bValue && group) { // of several that are on from the beginning the first stays
        // Only boxes that have started count: with A and B both on, A starts first and finds no
        // rival, then B finds A and goes off, without an event.
        for (CheckBox* other : s_CheckBoxes)
            if (other != this && other->group == group && other->m_bValue && other->m_bStarted) m_bValue = false;
    }
    Show(true);
}
void CheckBox::Show(bool i_bAtOnce) {
    if (!activeSprite) return;
    if (i_bAtOnce || !IsActiveAndEnabled())
        activeSprite->SetAlpha(m_bValue ? 1.f : 0.f);
    else
        FadeTween::Begin(activeSprite->object(), 0.15f, m_bValue ? 1.f : 0.f);
}
void CheckBox::Set(bool i_bValue, bool i_bNotify) {
    if (i_bValue == m_bValue) return;
    // The choice of a group cannot be switched off by a notifying call unless bCanBeNone is set; a
    // silent Set can still clear it.
    if (!i_bValue && group && !bCanBeNone && i_bNotify && ActiveOf(group) == this) return;
    m_bValue = i_bValue;
    // Walks a copy, because a handler of onChange may enable or disable boxes and so change the
    // list.
    if (i_bValue && group)
        for (CheckBox* other : std::vector(s_CheckBoxes))
            if (other != this && other->group == group && other->m_bValue) {
                // Written directly, since a notifying Set(false) could be refused by the rule
                // above. The others raise onChange even when i_bNotify is false.
                other->m_bValue = false;
                other->Show(false);
                other->onChange.Raise();
            }
    Show(false);
    if (i_bNotify) onChange.Raise();
}
void CheckBox::OnClick() {
    Set(!m_bValue);
}
CheckBox* CheckBox::ActiveOf(int i_Group) {
    for (CheckBox* box : s_CheckBoxes)
        if (box->group == i_Group && box->m_bValue) return box;
    return nullptr;
}

// --- bars ---

void Gauge::Visit(Fields& v) {
    v("direction", direction);
    v("background", background);
    v("foreground", foreground);
    v("thumb", thumb);
    v("steps", steps);
    v("value", m_Value);
}
void Gauge::OnTemplateSetup() {
    if (!background) background = GetComponent<Visual>();
}
void Gauge::Set(float i_Value, bool i_bNotify) {
    float value = Clamp01(i_Value);
    // Five steps leave four gaps: 0.3 * 4 = 1.2 rounds to 1 and gives 0.25. The comparison after
    // it then ignores moves within a step.
    if (steps > 1) value = std::nearbyint(value * float(steps - 1)) / float(steps - 1);
    if (value == m_Value) return;
    m_Value = value;
    ForceUpdate();
    if (i_bNotify) onChange.Raise();
}
void Gauge::SetAlpha(float i_Alpha) {
    m_Alpha = Clamp01(i_Alpha);
    for (const auto& visual : {background, foreground})
        if (visual) visual->SetAlpha(m_Alpha);
    if (auto* box = thumb ? thumb->GetComponent<Box>() : nullptr) box->SetAlpha(m_Alpha);
}
void Gauge::ForceUpdate() {
    bool bBack = direction == Direction::RightToLeft || direction == Direction::TopToBottom;
    bool bAcross = direction == Direction::LeftToRight || direction == Direction::RightToLeft;
    Vector2 part = Filled();
    if (auto* sprite = dynamic_cast<UIBasicSprite*>(foreground.get());
        sprite && sprite->type() == UIBasicSprite::Type::Filled) {
        sprite->SetFillDirection(bAcross ? UIBasicSprite::FillDirection::Horizontal
                                         : UIBasicSprite::FillDirection::Vertical);
        sprite->SetInvert(bBack);
        sprite->SetFillAmount(part.y);
    } else if (foreground) { // its rectangle shrinks, but never so far that its round ends would meet
        float length = float(bAcross ? foreground->width() : foreground->height());
        float least = float(bAcross ? foreground->minWidth() : foreground->minHeight()) / std::max(length, 1.f);
        // Measured before the part is widened; otherwise an empty gauge would show its least
        // length.
        bool bEmpty = part.y - part.x < 0.001f;
        if (part.y - part.x < least) {
            // A part of 0.98..1 with least 0.1 becomes 0.9..1: the start moves back so that the
            // end does not pass 1.
            part.x = std::min(part.x, std::max(0.f, 1 - least));
            part.y = std::min(1.f, part.x + least);
        }
        if (bEmpty) part.y = part.x;
        if (bBack) part = {1 - part.y, 1 - part.x};
        foreground->SetDrawRegion(bAcross ? Vector4(part.x, 0, part.y, 1) : Vector4(0, part.x, 1, part.y));
    }
    Visual* way = foreground ? foreground.get() : background.get();
    if (!thumb || !way) return;
    auto corners = way->worldCorners();
    float t = bBack ? 1 - m_Value : m_Value;
    Vector3 middle = (corners[0] + corners[2]) / 2;
    thumb->SetPosition(bAcross ? Vector3(Lerp(corners[0].x, corners[2].x, t), middle.y, middle.z)
                               : Vector3(middle.x, Lerp(corners[0].y, corners[2].y, t), middle.z));
}
float Gauge::ValueAt(Vector2 i_Pixel) const {
    const Visual* way = foreground ? foreground.get() : background.get();
    if (!way) return m_Value;
    auto corners = way->worldCorners();
    Vector3 p = Pointer::WorldAt(i_Pixel, way);
    // max keeps a flat rectangle from dividing by zero. A pointer beyond the ends can give values
    // outside 0..1, which Set clamps.
    float x = (p.x - corners[0].x) / std::max(corners[2].x - corners[0].x, 1.f),
          y = (p.y - corners[0].y) / std::max(corners[2].y - corners[0].y, 1.f);
    switch (direction) {
        case Direction::LeftToRight:
            return ValueOf(x);
        case Direction::RightToLeft:
            return ValueOf(1 - x);
        case Direction::BottomToTop:
            return ValueOf(y);
        default:
            return ValueOf(1 - y);
    }
}
void SlideBar::OnPress(bool i_bDown) {
    if (i_bDown)
        Set(ValueAt(Pointer::lastPosition()));
    else
        onDragFinished.Raise();
}
void SlideBar::OnDrag(Vector2) {
    Set(ValueAt(Pointer::lastPosition()));
}

void ScrollBar::SetBarSize(float i_Size) {
    if (std::exchange(m_BarSize, Clamp01(i_Size)) != m_BarSize) ForceUpdate();
}
void ScrollBar::SetHidden(bool i_bHidden) { // the object stays active: who owns it may want it so
    for (const Ref<Visual>& part : {background, foreground})
        if (part) part->SetEnabled(!i_bHidden);
    if (auto* area = GetComponent<TouchArea>()) area->SetEnabled(!i_bHidden);
}
float ScrollBar::ValueOf(float i_Place) const { // the bar's middle comes under the finger
    // A bar of 0.2 has 0.8 to travel: place 0.1 gives 0, 0.5 gives 0.5 and 0.9 gives 1. A bar of
    // full size has nowhere to go, so it keeps its value and avoids a division by zero.
    return m_BarSize < 1 ? (i_Place - m_BarSize / 2) / (1 - m_BarSize) : m_Value;
}

// --- text field ---

// The field whose whole text is marked, by Ctrl+A: what comes next replaces it. Only the one that has the focus can be.
static Ref<TextField> s_Marked;
constexpr char32_t c_MarkAll = 1, c_Copy = 3, c_Paste = 22, c_Cut = 24; // as Input spells Ctrl+A, C, V and X

// Whoever copies a code takes the end of its line along, which must not send it off.
static std::string PastedText(bool i_bMultiline) {
    std::string text = CopiedText();
    // c >= 0 spares the bytes of UTF-8 letters, which are negative where char is signed. A '\r'
    // goes here, so "AB\r\nCD\n" ends as "AB CD" in a single line.
    std::erase_if(text, [](char c) { return (c >= 0 && c < ' ' && c != '\n' && c != '\t') || c == 127; });
    while (!text.empty() && (text.back() == '\n' || text.back() == '\t' || text.back() == ' ')) text.pop_back();
    for (char& c : text)
        if (c == '\t' || (c == '\n' && !i_bMultiline)) c = ' ';
    return text;
}

// Bytes of the form 10xxxxxx continue a UTF-8 letter: for "é" (C3 A9) the loop takes A9, then C3
// goes as the first byte.
static void DropLastLetter(std::string& io_Text) {
    while (!io_Text.empty() && (io_Text.back() & 0xc0) == 0x80) io_Text.pop_back();
    if (!io_Text.empty()) io_Text.pop_back();
}

void TextField::Visit(Fields& v) {
    v("label", label);
    v("placeholder", placeholder);
    v("limit", limit);
    v("multiline", bMultiline);
    v("text", m_Text);
}
void TextField::OnTemplateSetup() {
    if (!label) label = GetComponentInChildren<TextLabel>(true);
}
void TextField::Show() {
    if (!label) return;
    label->SetUseCodes(false);
    bool bEmpty = m_Text.empty() && !IsFocused();
    label->SetText(bEmpty ? placeholder : m_Text + (m_bCaret ? "|" : ""));
    label->SetAlpha(bEmpty ? 0.5f : 1.f);
    if (SceneObject* mark = object().Find("Marked")) mark->SetActive(s_Marked == this && !m_Text.empty());
}
void TextField::SetText(std::string i_Text) {
    if (limit > 0) i_Text = CutUtf16(i_Text, size_t(limit));
    if (i_Text == m_Text) return;
    m_Text = std::move(i_Text);
    Show();
    onChange.Raise();
}
void TextField::Focus(bool i_bFocus) {
    if (i_bFocus != IsFocused()) Pointer::Select(i_bFocus ? &object() : nullptr);
}
// Edits a copy and hands it to SetText once, so one input raises at most one onChange.
void TextField::OnText(const std::string& i_Text) {
    std::string text = m_Text;
    bool bMarked = s_Marked == this;
    for (std::string_view rest = i_Text; !rest.empty();) {
        const char32_t c = NextCharacter(rest);
        if (c == '\n' && !bMultiline) {
            s_Marked = nullptr;
            // The text is stored before the focus goes and onSubmit is raised, so a handler reads
            // what was typed; what follows the line's end in the same input is dropped.
            SetText(text);
            Focus(false);
            onSubmit.Raise();
            return;
        }
        if ((c == c_Copy || c == c_Cut) && bMarked) CopyText(text);
        if (c == c_MarkAll) bMarked = true;
        // A marked cut is not skipped: it goes on with nothing to add and clears the text below.
        if (c == c_MarkAll || c == c_Copy || (c == c_Cut && !bMarked)) continue;

        std::string added;
        if (c == c_Paste)
            added = PastedText(bMultiline);
        else if (c != '\b' && c != c_Cut)
            AppendUtf8(added, c);
        // An empty paste must not wipe the marked text.
        if (c == c_Paste && added.empty()) continue;
        if (std::exchange(bMarked, false))
            text.clear();
        else if (c == '\b')
            DropLastLetter(text);
        text += added;
    }
    s_Marked = bMarked ? this : nullptr;
    SetText(text);
    // SetText returns early when the text is the same, but the mark may have changed.
    Show();
}
void TextField::OnUpdate() {
    bool bFocused = IsFocused(), bCaret = bFocused && std::fmod(Clock::unscaledTime, 1.0) < 0.5;
    const bool bAnotherHint =
        label && m_Text.empty() && !bFocused && label->text() != placeholder; // set since it appeared
    if (bFocused == m_bWasFocused && bCaret == m_bCaret && !bAnotherHint) return;
    bool bTurned = std::exchange(m_bWasFocused, bFocused) != bFocused;
    m_bCaret = bCaret;
    if (!bFocused && s_Marked == this) s_Marked = nullptr;
    Show();
    if (bTurned) onFocus.Raise();
}
void TextField::OnDisabled() {
    if (IsFocused()) Focus(false);
    if (s_Marked == this) s_Marked = nullptr;
    // Cleared here so that an OnUpdate after the field is enabled again sees no turn and raises no
    // onFocus for the loss.
    m_bWasFocused = m_bCaret = false;
}

} // namespace engine

template struct engine::Class<engine::PushButton>;
template struct engine::Class<engine::CheckBox>;
template struct engine::Class<engine::Gauge>;
template struct engine::Class<engine::SlideBar>;
template struct engine::Class<engine::ScrollBar>;
template struct engine::Class<engine::TextField>;
