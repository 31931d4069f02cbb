// This service blurs what lies behind a popup while that is shown. Popups ask for it and give it back; the newest one
// stays sharp.
#pragma once

#include "framework/runtime/singleton.h"

#include <vector>

namespace framework {

class UIContent;

class UIPostProcessing : public QSingleton<UIPostProcessing> {
public:
    void ActivateUIBlur(UIContent* i_Content);
    void DeactivateUIBlur(UIContent* i_Content);
    bool bIsUIBlurActive() const { return m_bIsUIBlurActive; }
    void SetBlurActive(bool i_bActive) { m_bIsBlurActive = i_bActive; } // of the world, behind a page that covers it
    void SetDepthOfFieldActive(bool i_bActive) { m_bIsDOFActive = i_bActive; }

    // The layer that is sharp now: "UINoBlur" with a blur, "UI" when the last one has gone.
    EventPort<int>& onBlurDidAppearEvent() { return m_OnBlurDidAppearEvent.port(); }
    EventPort<int>& onBlurDidDisappearEvent() { return m_OnBlurDidDisappearEvent.port(); }

    static constexpr Main<&UIPostProcessing::ActivateUIBlur> ActivateUIBlurMain{};
    static constexpr Main<&UIPostProcessing::DeactivateUIBlur> DeactivateUIBlurMain{};
    static constexpr Main<&UIPostProcessing::SetBlurActive> SetBlurActiveMain{};
    static constexpr Main<&UIPostProcessing::SetDepthOfFieldActive> SetDepthOfFieldActiveMain{};
    static constexpr Main<&UIPostProcessing::bIsUIBlurActive> bIsUIBlurActiveMain{};
    static constexpr Main<&UIPostProcessing::onBlurDidAppearEvent> onBlurDidAppearEventMain{};
    static constexpr Main<&UIPostProcessing::onBlurDidDisappearEvent> onBlurDidDisappearEventMain{};

protected:
    void OnUpdate() override;
    void OnDestroyed() override;

private:
    void MoveTop(int i_Layer);
    void PassOn(); // to the newest that is left; without one it ends
    bool m_bIsUIBlurActive = false, m_bIsBlurActive = false, m_bIsDOFActive = false;
    std::vector<Ref<UIContent>> m_BlurStack;
    Event<int> m_OnBlurDidAppearEvent, m_OnBlurDidDisappearEvent;
};

} // namespace framework
