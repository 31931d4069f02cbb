/*
 * Opens and closes a part of a page by switching its root object and a flag, then calls the hook
 * of the derived class. Repeated calls do nothing, so OnOpen and OnClose run once for each change.
 */
#include "framework/ui/screens/sub_panel.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace framework {

void ZoNGUISubPanel::Visit(Fields& v) {
    v("root", m_Root);
    v("closeButton", m_CloseButton);
}

void ZoNGUISubPanel::Show(bool i_bOpen) {
    if (m_Root) m_Root->SetActive(i_bOpen);
    m_IsOpen = i_bOpen;
}
void ZoNGUISubPanel::Open() {
    if (m_IsOpen) return;
    Show(true);
    OnOpen();
}
void ZoNGUISubPanel::Close() {
    if (!m_IsOpen) return;
    Show(false);
    OnClose();
}
void ZoNGUISubPanel::OpenMain(ZoNGUISubPanel* i_Panel) {
    if (i_Panel) i_Panel->Open();
}
void ZoNGUISubPanel::CloseMain(ZoNGUISubPanel* i_Panel) {
    if (i_Panel) i_Panel->Close();
}
void ZoNGUISubPanel::ToggleMain(ZoNGUISubPanel* i_Panel) {
    if (!i_Panel) return;
    i_Panel->isOpened() ? i_Panel->Close() : i_Panel->Open();
}

void ZoNGUISubPanel::OnCreated() {
    // Close would return at once here, since the flag begins as false. Show hides the root
    // whatever the template says, and calls no hook.
    Show(false);
}
void ZoNGUISubPanel::OnEnabled() {
    m_WhileEnabled.To(m_CloseButton, &ZoNGUIButtonHandle::onClickEvent, this, &ZoNGUISubPanel::RaiseCloseSelectedEvent);
}
void ZoNGUISubPanel::OnUpdate() {
    if (m_IsOpen) OnStep();
}
void ZoNGUISubPanel::OnDisabled() {
    m_WhileEnabled.Stop();
    Close();
}

} // namespace framework

template struct engine::Class<framework::ZoNGUISubPanel>;
