#include "game/app/game_ui.h"

#include "framework/ui/ui_manager.h"
#include "framework/ui/waiting.h"

namespace game {

// Shown by the first who keeps one, hidden by the last who lets go.
template <class T, class Show>
static ScreenHold Keep(std::weak_ptr<const void>& io_Shown, Show i_Show) {
    T* screen = UIManager::GetOrLoadContentByTypeMain<T>();
    if (screen) i_Show(*screen); // again, if a restart has hidden everything meanwhile
    if (ScreenHold shown = io_Shown.lock()) return shown;
    Ref<T> shown(screen);
    ScreenHold hold(&io_Shown, [shown](const void*) {
        if (shown) shown->HideImmediate();
    });
    io_Shown = hold;
    return hold;
}

ScreenHold UIGameUtility::KeepActivityIndicator() {
    static std::weak_ptr<const void> s_Shown;
    return Keep<UIContent_ActivityIndicator>(s_Shown, [](UIContent_ActivityIndicator& i_Sign) {
        i_Sign.SetInteractionLock(true);
        if (s_Shown.expired()) i_Sign.SetLabel("");
        i_Sign.ShowImmediate();
    });
}
ScreenHold UIGameUtility::KeepLockInteraction() {
    static std::weak_ptr<const void> s_Shown;
    return Keep<UIContent_LockInteraction>(s_Shown, [](UIContent_LockInteraction& i_Lock) { i_Lock.ShowImmediate(); });
}
void UIGameUtility::SetActivityIndicatorLabel(const std::string& i_Label) {
    if (auto* sign = UIManager::GetOrLoadContentByTypeMain<UIContent_ActivityIndicator>()) sign->SetLabel(i_Label);
}

static void AnswerUnseen(const UIContent_Popup_Common::InitParameters& p) {
    Log::Warning("Nobody can be shown: {}: {}", p.m_Title, p.m_Message);
    if (p.m_NegativeOption.m_Callback) p.m_NegativeOption.m_Callback();
}
void UIGameUtility::ShowPopup(const UIContent_Popup_Common::InitParameters& p) {
    if (auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_Common>()) {
        popup->Init(p);
        popup->Show();
    } else {
        AnswerUnseen(p);
    }
}
void UIGameUtility::ShowPopupCritical(const UIContent_Popup_Common::InitParameters& p) {
    if (auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_CommonCritical>()) {
        popup->Init(p.m_Title, p.m_Message, p.m_PositiveOption.m_Label, p.m_PositiveAltOption.m_Label,
                    p.m_NegativeOption.m_Label, p.m_PositiveOption.m_Callback, p.m_PositiveAltOption.m_Callback,
                    p.m_NegativeOption.m_Callback, p.m_bClickableOnBackground);
        popup->Show();
    } else {
        AnswerUnseen(p);
    }
}
void UIGameUtility::HideAllContents(const std::vector<UIContent*>& i_ToSkip) {
    UIManager::HideAllContentsMain(i_ToSkip);
}

} // namespace game
