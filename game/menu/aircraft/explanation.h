// What a page is about, told by itself at the first visit, and by its info button whenever one asks.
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
