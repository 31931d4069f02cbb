/*
 * HyperLinkText has its label show links once it is created, and turns a click into an event with
 * the address under the pointer; OpensLinks on the same object hears that event while enabled and
 * passes the address to the web view.
 */
#include "framework/ui/widgets/hyper_link_text.h"

#include "engine/objects/fields.h"
#include "framework/ui/screens/web_view.h"

namespace framework {

void HyperLinkText::Visit(Fields& v) {
    v("color", m_Color);
}
void HyperLinkText::OnCreated() {
    m_TextComponent = GetComponent<TextLabel>();
    if (m_TextComponent) m_TextComponent->ShowLinks(m_Color);
}
void HyperLinkText::OnClick() {
    // Without a label, or away from a link, link is null and the click does nothing.
    const Vector3 place = Pointer::WorldAt(Pointer::lastPosition(), m_TextComponent.get());
    const TextLink* link = m_TextComponent ? m_TextComponent->LinkAt(place) : nullptr;
    if (link) m_OnHyperLinkSelectedEvent.Raise(std::string(link->address)); // whoever hears it may change the text
}

void OpensLinks::OnEnabled() {
    if (auto* text = GetComponent<HyperLinkText>())
        m_WhileEnabled.To(text->onHyperLinkSelectedEvent(),
                          [](const std::string& address) { UIContent_WebView::Open(address); });
}

} // namespace framework

template struct engine::Class<framework::HyperLinkText>;
template struct engine::Class<framework::OpensLinks>;
