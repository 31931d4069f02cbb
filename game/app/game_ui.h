// UIGameUtility has what all screens share: the waiting sign, the lock on the player's hands, and the two plain popups.
//
//   m_Waiting = UIGameUtility::KeepActivityIndicator();      // shown as long as anybody keeps one
//   m_Waiting = {};
#pragma once

#include "framework/ui/screens/popups.h"
#include "game/common/namespace.h"

namespace game {

using ScreenHold = std::shared_ptr<const void>;

struct UIGameUtility {
    using Action = std::function<void()>;

    [[nodiscard]] static ScreenHold KeepActivityIndicator();
    [[nodiscard]] static ScreenHold KeepLockInteraction();
    static void SetActivityIndicatorLabel(const std::string& i_Label); // gone with the sign

    // Each waits until the one before it has been answered. Where none can be shown, the negative action comes at once.
    static void ShowPopup(const UIContent_Popup_Common::InitParameters& i_Parameters);
    static void ShowPopupCritical(const UIContent_Popup_Common::InitParameters& i_Parameters); // above all others
    static void Restart(); // those that still wait are not shown to the next player
    // What the menu asked is answered with "no" when a match begins, and what nobody has seen yet waits for the menu.
    static void LeaveMenu();
    static void EnterMenu();
};

} // namespace game
