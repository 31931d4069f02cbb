/*
 * Helpers that change a label from outside: one wraps text in colour codes, one sets a label's
 * text once at creation, and one lays a widget upright over an area and can refit it every frame.
 */
#include "framework/ui/widgets/label_text.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/characters.h"
#include "framework/core/strings.h"
#include "framework/runtime/text_tables.h"
#include "framework/ui/widgets/rect_extension.h"

#include <cmath>

namespace framework {

std::string ZoNGUILabelFunctionLibrary::GetColoredLabelText(const std::string& i_Text, const Color& i_Color,
                                                            bool i_bOverrideOriginal) {
    // The colour code is closed inside the outer pair, so the two nest properly and text that
    // follows is unaffected.
    const std::string colored = "[" + QColorFunctionLibrary::ToHex(i_Color) + "]" + i_Text + "[-]";
    return i_bOverrideOriginal ? "[c]" + colored + "[/c]" : colored;
}

void ZoNGUITextSetter::Visit(Fields& v) {
    v("current", m_LocalizeCurrentLabel);
    v("text", m_TextId);
    v("case", m_ForcedCase);
}
void ZoNGUITextSetter::OnCreated() {
    TextLabel* label = GetComponent<TextLabel>();
    if (!label) return;
    std::string text = label->text();
    // With m_LocalizeCurrentLabel the lookup is skipped and the label's text goes on as it is. A
    // failed lookup puts the invalid marker in its place, and the forced case then applies to that
    // too.
    if (!m_LocalizeCurrentLabel && !ZoTextManager::TryGetLocalizedTextMain(m_TextId, text))
        text = ZoStringFunctionLibrary::s_INVALID;
    if (m_ForcedCase == ForcedCase::UpperCase) text = ToUpper(text);
    if (m_ForcedCase == ForcedCase::LowerCase) text = ToLower(text);
    label->SetText(std::move(text));
}

void ZoNGUIVerticalText::Visit(Fields& v) {
    v("area", m_ParentArea);
    v("verticalPadding", m_VerticalPaddingPercentage);
    v("horizontalPadding", m_HorizontalPaddingPercentage);
    v("everyFrame", m_UpdateEveryFrame);
}
void ZoNGUIVerticalText::UpdateAnchors() {
    Visual* widget = GetComponent<Visual>();
    if (!m_ParentArea || !widget) return;
    UIRectExtension::ClearAnchors(widget, false);
    transform().SetPosition(m_ParentArea->transform().position());
    transform().SetLocalRotation(Quaternion::Euler(0, 0, 90));
    const Vector2 area = m_ParentArea->size();
    auto within = [](float i_Length, float i_Padding) { return int(i_Length) - 2 * int(i_Padding * i_Length); };
    // Turned by 90 degrees, the widget's width runs along the area's height. An area 100 wide and
    // 400 high with a vertical padding of 0.25 gives a width of 400 - 2 * 100 = 200, and without
    // horizontal padding a height of 100.
    widget->SetSize(within(area.y, m_VerticalPaddingPercentage), within(area.x, m_HorizontalPaddingPercentage));
}

} // namespace framework

template struct engine::Class<framework::ZoNGUITextSetter>;
template struct engine::Class<framework::ZoNGUIVerticalText>;
