#include "game/app/game_ui.h"

#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/screens/waiting.h"

#include <deque>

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

// One popup of each kind, and a row of those who wait until the one before them is gone. None takes the place of another, or
// whoever asked there would never hear an answer.
template <class T>
struct PopupRow {
    using Parameters = UIContent_Popup_Common::InitParameters;
    static inline std::deque<Parameters> s_Waiting;
    static inline Ref<T> s_Popup;

    static void Add(const Parameters& p) {
        T* popup = UIManager::GetOrLoadContentByTypeMain<T>();
        if (!popup) return AnswerUnseen(p);
        if (s_Popup != popup) {
            s_Popup = popup;
            s_Waiting.clear(); // nobody is left of those who asked an earlier one
            popup->onHideCompletedEvent().Subscribe(Callback<UIContent*>([](UIContent*) { ShowNext(); }));
        }
        s_Waiting.push_back(p);
        ShowNext();
    }
    static void ShowNext() {
        const bool bBusy =
            !s_Popup || s_Popup->currentTargetState() == UIContent::TargetState::Visible || s_Popup->IsInTransition();
        if (bBusy || s_Waiting.empty()) return;
        const Parameters p = std::move(s_Waiting.front());
        s_Waiting.pop_front();
        s_Popup->Init(p);
        s_Popup->Show();
    }
};
void UIGameUtility::Restart() {
    PopupRow<UIContent_Popup_Common>::s_Waiting.clear();
    PopupRow<UIContent_Popup_CommonCritical>::s_Waiting.clear();
}
void UIGameUtility::ShowPopup(const UIContent_Popup_Common::InitParameters& p) {
    PopupRow<UIContent_Popup_Common>::Add(p);
}
void UIGameUtility::ShowPopupCritical(const UIContent_Popup_Common::InitParameters& p) {
    PopupRow<UIContent_Popup_CommonCritical>::Add(p);
}
void UIGameUtility::HideAllContents(const std::vector<UIContent*>& i_ToSkip) {
    UIManager::HideAllContentsMain(i_ToSkip);
}

} // namespace game
