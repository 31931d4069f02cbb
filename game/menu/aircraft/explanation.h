// An explanation tells what a page is about. It opens by itself at the first visit, and later from the info button.
#pragma once

#include "game/app/common_popups.h"
#include "game/player/account_preferences.h"

namespace game {

struct Explanation {
    const char *titleKey, *textKey;

    void Show() const { CommonPopups::ShowInformationPopupKeysProceed(titleKey, textKey, {}); }
    void ShowOnce() const {
        static constexpr const char* c_Told = "told_explanations";
        if (AccountPreferences::IsMarked(c_Told, textKey)) return;
        AccountPreferences::Mark(c_Told, textKey);
        Show();
    }
};

} // namespace game
