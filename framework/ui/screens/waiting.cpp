/*
 * Shows that the game is waiting and keeps the back button disabled meanwhile. Both screens
 * disable it when they are about to appear and restore it when they are about to disappear, so the
 * two calls have to stay paired. The activity indicator also listens to the blur from load to
 * unload, and changes its layer with it.
 */
#include "framework/ui/screens/waiting.h"

#include "engine/objects/fields.h"
#include "framework/core/scene_helpers.h"
#include "framework/ui/screens/post_processing.h"
#include "framework/ui/screens/ui_manager.h"

namespace framework {

void UIContent_ActivityIndicator::Visit(Fields& v) {
    UIContent::Visit(v);
    v("lockBackground", m_LockBackground);
    v("labelRoot", m_LabelRoot);
    v("label", m_Label);
}
void UIContent_ActivityIndicator::SetInteractionLock(bool i_bInteractionLocked) {
    if (m_LockBackground) m_LockBackground->SetActive(i_bInteractionLocked);
}
void UIContent_ActivityIndicator::SetLabel(const std::string& i_Text) {
    if (m_Label) m_Label->SetText(i_Text);
    // The root goes off with an empty text, so whatever else hangs below it disappears along with
    // the line.
    if (m_LabelRoot) m_LabelRoot->SetActive(!i_Text.empty());
}
void UIContent_ActivityIndicator::SetLayer(int i_Layer) {
    // The new layer is stored in any case, but the objects are only touched when it differs from
    // the last one.
    if (std::exchange(m_Layer, i_Layer) != i_Layer) ZoGameObjectFunctionLibrary::SetLayer(&object(), i_Layer, true);
}
void UIContent_ActivityIndicator::ContentDidLoad() {
    // Both events lead to the same method: the number they carry is the layer to go to.
    m_WhileLoaded.To(UIPostProcessing::onBlurDidAppearEventMain(), this, &UIContent_ActivityIndicator::SetLayer);
    m_WhileLoaded.To(UIPostProcessing::onBlurDidDisappearEventMain(), this, &UIContent_ActivityIndicator::SetLayer);
    if (UIPostProcessing::bIsUIBlurActiveMain()) SetLayer(LayerUINoBlur); // it was too late to hear of it
}
void UIContent_ActivityIndicator::ContentWillAppear() {
    UIManager::DisableBackButtonInteractionMain();
}
void UIContent_ActivityIndicator::ContentWillDisappear() {
    UIManager::RestoreBackButtonInteractionMain();
}

void UIContent_LockInteraction::ContentWillAppear() {
    UIManager::DisableBackButtonInteractionMain();
}
void UIContent_LockInteraction::ContentWillDisappear() {
    UIManager::RestoreBackButtonInteractionMain();
}

} // namespace framework

template struct engine::Class<framework::UIContent_ActivityIndicator>;
template struct engine::Class<framework::UIContent_LockInteraction>;
