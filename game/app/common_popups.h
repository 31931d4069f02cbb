// The popups that every part of the game shows: errors with what the player can do about them, the end of a session, and
// plain questions. Texts are found by their keys where the name of a function says so, and shown as given otherwise.
//
//   CommonPopups::ShowErrorPopupRetryCancel("ERR_SQUADRON", "Timeout", "", [this] { Load(); }, [this] { Close(); });
//
// A callback comes once, after the popup has gone. Where no popup can be shown, that of the negative button comes at once.
#pragma once

#include "framework/ui/screens/popups.h"
#include "game/common/namespace.h"

namespace game {

struct CommonPopups {
    using Action = std::function<void()>;

    // The category and the code choose the text; both stand below it too, for those who report the error.
    static void ShowErrorPopupRetryQuit(const std::string& i_Category, const std::string& i_Code,
                                        const std::string& i_Message, Action i_OnRetry);
    static void ShowErrorPopupRetryCancel(const std::string& i_Category, const std::string& i_Code,
                                          const std::string& i_Message, Action i_OnRetry, Action i_OnCancel);
    static void ShowErrorPopupQuit(const std::string& i_Category, const std::string& i_Code,
                                   const std::string& i_Message);
    static void ShowErrorPopupCancel(const std::string& i_Category, const std::string& i_Code,
                                     const std::string& i_Message, Action i_OnCancel);
    // A rule of the game did not allow it, mostly because things have changed since the player looked. The rule's name finds
    // a text of its own ("refused_" + name), if there is one.
    static void ShowRefusal(const std::string& i_Rule, Action i_OnClose);
    static std::string BuildErrorMessage(const std::string& i_Category, const std::string& i_Code,
                                         const std::string& i_Message);

    static void ShowPopupQuitOrProceed(const std::string& i_TitleKey, const std::string& i_MessageKey);
    static void ShowPopupRestart(const std::string& i_Title, const std::string& i_Message);
    static void ShowOtherMachinePlays(); // to go on here throws it out, so he may as well quit
    static void ShowWrongAppVersionPopup();
    static void ShowMaintenancePopup(int64_t i_EndTimestamp, Action i_OnClose); // unix seconds; 0: nobody knows

    static void ShowInformationPopupKeysProceed(const std::string& i_TitleKey, const std::string& i_DescriptionKey,
                                                Action i_OnSuccess);
    static void ShowInformationPopupProceed(const std::string& i_Title, const std::string& i_Description,
                                            Action i_OnSuccess);
    static void ShowLinkAccountPopup(const std::string& i_TitleKey, const std::string& i_MessageKey,
                                     const std::string& i_ProceedKey, const std::string& i_CancelKey,
                                     Action i_OnProceed, Action i_OnCancel);
    static void ShowPopup(const std::string& i_Title, const std::string& i_Message, const std::string& i_Positive,
                          const std::string& i_Negative, Action i_OnPositive, Action i_OnNegative);
    // Before something is lost for good: the loud button, a click beside the popup and Escape keep it.
    static void AskBeforeLoss(const std::string& i_Title, const std::string& i_Message, const std::string& i_Lose,
                              const std::string& i_Keep, Action i_OnLose, Action i_OnKeep = {});

    // What the button of a popup that ends the session does. Whoever can start the game anew says so here.
    static inline Action s_Restart;
};

} // namespace game
