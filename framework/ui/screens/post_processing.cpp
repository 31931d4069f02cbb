/*
 * Keeps a stack of the contents that asked for a blur and moves them between two layers: the
 * newest lies on LayerUINoBlur, the others on LayerUI. Asking and giving back change the stack,
 * the layers and a flag at once. OnUpdate then moves the strengths in Picture towards what the
 * flags want, frame by frame.
 */
#include "framework/ui/screens/post_processing.h"

#include "engine/render/renderer.h"
#include "framework/core/scene_helpers.h"
#include "framework/ui/screens/ui_content.h"

#include <algorithm>

namespace framework {

void UIPostProcessing::MoveTop(int i_Layer) {
    std::erase_if(m_BlurStack, [](const auto& content) { return !content; });
    if (!m_BlurStack.empty()) ZoGameObjectFunctionLibrary::SetLayer(&m_BlurStack.back()->object(), i_Layer, true);
}

void UIPostProcessing::ActivateUIBlur(UIContent* i_Content) {
    if (!i_Content) return;
    // One that asks again moves to the top instead of standing in the stack twice.
    std::erase(m_BlurStack, i_Content);
    MoveTop(LayerUI);
    m_BlurStack.push_back(i_Content);
    MoveTop(LayerUINoBlur);
    m_bIsUIBlurActive = true;
    m_OnBlurDidAppearEvent.Raise(LayerUINoBlur);
}
void UIPostProcessing::DeactivateUIBlur(UIContent* i_Content) {
    if (!i_Content) return;
    std::erase(m_BlurStack, i_Content);
    // It has left the stack, so MoveTop no longer reaches it.
    ZoGameObjectFunctionLibrary::SetLayer(&i_Content->object(), LayerUI, true);
    PassOn();
}
void UIPostProcessing::PassOn() {
    MoveTop(LayerUINoBlur);
    if (!m_BlurStack.empty()) return;
    m_bIsUIBlurActive = false;
    m_OnBlurDidDisappearEvent.Raise(LayerUI);
}

void UIPostProcessing::OnUpdate() { // they come and go softly, in real time
    // A popup that is destroyed while it fades away never gives its blur back.
    if (std::any_of(m_BlurStack.begin(), m_BlurStack.end(), [](const auto& content) { return !content; })) PassOn();
    constexpr float c_Strength = 0.7f, c_Seconds = 0.2f;
    auto approach = [](float& io_Blur, bool i_bActive) {
        // The full strength takes 0.2 s: a frame of 0.02 s gives a step of 0.07, and ten of them
        // reach 0.7.
        const float step = Clock::unscaledDeltaTime * c_Strength / c_Seconds;
        io_Blur += Clamp((i_bActive ? c_Strength : 0) - io_Blur, -step, step);
    };
    approach(Picture::blur, m_bIsUIBlurActive);
    approach(Picture::sceneBlur, m_bIsBlurActive && !m_bIsUIBlurActive);
    Picture::bDepthOfField = m_bIsDOFActive && !m_bIsUIBlurActive;
}
void UIPostProcessing::OnDestroyed() {
    Picture::blur = Picture::sceneBlur = 0;
    QSingleton::OnDestroyed();
}

} // namespace framework

template struct engine::Class<framework::UIPostProcessing>;
