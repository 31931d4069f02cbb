/*
 * Shares screens among callers who know nothing of each other. The waiting sign and the lock stay
 * up while at least one ScreenHold is alive. Popups go through two independent rows, one plain and
 * one critical, each with a single popup object. Add queues a request and ShowNext shows it when
 * the popup is free; the end of hiding calls ShowNext again, which keeps the row moving.
 */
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
    // Everybody after the first gets a share of the same hold, so the screen is hidden once, when
    // the last share goes.
    if (ScreenHold shown = io_Shown.lock()) return shown;
    Ref<T> shown(screen);
    // The address only makes the pointer non-null; the deleter hides the screen and frees nothing.
    // Without a screen the caller still gets a hold, which then does nothing at its end.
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
        // Only the first keeper clears the label. Keep stores the new hold after this call, so
        // expired means that nobody holds the sign yet; later keepers leave the text as it is.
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
    static inline std::deque<Parameters> s_OfMenu; // while a match runs
    static inline Parameters s_Shown;
    static inline Ref<T> s_Popup;
    static inline bool s_bHeld = false;

    static void Add(const Parameters& p) {
        T* popup = UIManager::GetOrLoadContentByTypeMain<T>();
        if (!popup) return AnswerUnseen(p);
        // A different popup object needs its own subscription. Doing this once per object keeps
        // one hide from advancing the row twice.
        if (s_Popup != popup) {
            s_Popup = popup;
            Forget(); // nobody is left of those who asked an earlier one
            popup->onHideCompletedEvent().Subscribe(Callback<UIContent*>([](UIContent*) {
                // If an answer has already put up the next popup, s_Shown belongs to that one and
                // must not be taken away here.
                if (s_Popup->currentTargetState() == UIContent::TargetState::Visible) return; // an answer asked anew
                Parameters gone = std::exchange(s_Shown, {});
                // A popup that must come back goes to the front, ahead of those who have not been
                // shown yet.
                if (s_Popup->MustComeBack()) s_Waiting.push_front(std::move(gone));
                ShowNext();
            }));
        }
        s_Waiting.push_back(p);
        ShowNext();
    }
    // Can be called at any time: it does nothing while the row is held, the popup is visible or
    // moving, or nobody waits.
    static void ShowNext() {
        const bool bBusy =
            !s_Popup || s_Popup->currentTargetState() == UIContent::TargetState::Visible || s_Popup->IsInTransition();
        if (s_bHeld || bBusy || s_Waiting.empty()) return;
        s_Shown = std::move(s_Waiting.front());
        s_Waiting.pop_front();
        s_Popup->Init(s_Shown);
        s_Popup->Show();
    }
    // Drops the requests without calling their callbacks. A popup that is on the screen stays.
    static void Forget() {
        s_Waiting.clear();
        s_OfMenu.clear();
    }
    static void LeaveMenu() {
        // Holds the row while the popup hides, or the next one would appear as the match begins.
        // What an answer asks during this time also ends up in s_OfMenu.
        s_bHeld = true;
        if (s_Popup) s_Popup->HideImmediate();
        s_bHeld = false;
        s_OfMenu.insert(s_OfMenu.end(), s_Waiting.begin(), s_Waiting.end());
        s_Waiting.clear();
    }
    static void EnterMenu() {
        // What was asked during the match and still waits comes first, then the menu's own
        // requests in their old order.
        s_Waiting.insert(s_Waiting.end(), s_OfMenu.begin(), s_OfMenu.end());
        s_OfMenu.clear();
        ShowNext();
    }
};
void UIGameUtility::Restart() {
    PopupRow<UIContent_Popup_Common>::Forget();
    PopupRow<UIContent_Popup_CommonCritical>::Forget();
}
void UIGameUtility::LeaveMenu() {
    PopupRow<UIContent_Popup_Common>::LeaveMenu();
    PopupRow<UIContent_Popup_CommonCritical>::LeaveMenu();
}
void UIGameUtility::EnterMenu() {
    PopupRow<UIContent_Popup_Common>::EnterMenu();
    PopupRow<UIContent_Popup_CommonCritical>::EnterMenu();
}
void UIGameUtility::ShowPopup(const UIContent_Popup_Common::InitParameters& p) {
    PopupRow<UIContent_Popup_Common>::Add(p);
}
void UIGameUtility::ShowPopupCritical(const UIContent_Popup_Common::InitParameters& p) {
    PopupRow<UIContent_Popup_CommonCritical>::Add(p);
}

} // namespace game
