/*
 * Lets the player type a new name and sends it to the backend. Ask loads the popup, hands it a
 * callback through Init and shows it; OnTyped then keeps m_Name and the positive button in step
 * with the input field. A click on that button only notes the callback, which ContentDidDisappear
 * runs with m_Name. If the backend refuses the name as not available or profane, the callback
 * leads back to Ask, which opens the popup again with an error text.
 */
#include "game/menu/base/change_name_popup.h"

#include "engine/objects/fields.h"
#include "engine/text/characters.h"
#include "framework/backend/account.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/app/common_popups.h"
#include "game/app/game_ui.h"
#include "game/player/application_context.h"
#include "game/records/player_name.h"

namespace game {

void UIContent_Popup_ChangeName::Visit(Fields& v) {
    UIContent_Popup::Visit(v);
    v("input", m_InputField);
    v("error", m_ErrorLabel);
    v("hint", m_Hint);
    v("negativeButton", m_NegativeButton);
    v("positiveButton", m_PositiveButton);
}

void UIContent_Popup_ChangeName::Init(OnName i_OnName, const std::string& i_Error) {
    m_OnName = std::move(i_OnName);
    m_Selected = nullptr;
    m_Name.clear();
    ShowError(i_Error);
    if (TextField* input = m_InputField ? m_InputField->handledInput() : nullptr) {
        input->placeholder = QLocalization::Get("popup_ui_change_name_default_msg");
        input->SetText("");
    }
    if (m_PositiveButton) m_PositiveButton->SetIsEnabled(false);
    SetBackgroundClickable(true, [this] { HideImmediate(); });
}
void UIContent_Popup_ChangeName::ContentDidAppear() {
    UIContent_Popup::ContentDidAppear();
    m_WhileShown.To(m_NegativeButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
    m_WhileShown.To(m_PositiveButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        // ContentWillDisappear empties m_OnName, so the callback is copied before hiding, for
        // ContentDidDisappear to find. The negative button and the background leave m_Selected
        // null, and then nothing is sent.
        m_Selected = m_OnName;
        HideImmediate();
    });
    m_WhileShown.To(m_InputField, &ZoNGUIInputFieldHandle::onChangeEvent, this, &UIContent_Popup_ChangeName::OnTyped);
    if (m_InputField && m_InputField->handledInput()) m_InputField->handledInput()->Focus(true);
}
void UIContent_Popup_ChangeName::OnTyped() {
    TextField* input = m_InputField->handledInput();
    const std::string name = PlayerNameRule::Clean(input->text());
    // A text that cleaning alters is judged in the nested call, once the field holds the cleaned
    // form, and this call ends here.
    if (name != input->text()) return input->SetText(name); // comes back here
    // The present name is cut to the limit before it is compared, so one longer than c_MaxLength
    // still counts as unchanged when its shortened form is typed.
    const bool bGood = PlayerNameRule::IsGood(name) &&
                       name != CutUtf16(ApplicationContext::userMain()->PlayerName(), PlayerNameRule::c_MaxLength);
    if (bGood) m_Name = name;
    if (m_PositiveButton) m_PositiveButton->SetIsEnabled(bGood);
    ShowError(bGood ? "" : QLocalization::Get("popup_ui_change_inserted_name_too_short"));
}
void UIContent_Popup_ChangeName::ShowError(const std::string& i_Error) {
    UIBinder::Bind(m_ErrorLabel, i_Error);
    UIBinder::BindActive(m_Hint, i_Error.empty());
}
void UIContent_Popup_ChangeName::ContentWillDisappear() {
    UIContent_Popup::ContentWillDisappear();
    m_OnName = nullptr;
}
void UIContent_Popup_ChangeName::ContentDidDisappear() {
    UIContent_Popup::ContentDidDisappear();
    // std::exchange empties m_Selected before the call, so a choice is handed over once, and
    // closing later without a choice calls nothing.
    if (OnName selected = std::exchange(m_Selected, nullptr)) selected(m_Name);
}

void UIContent_Popup_ChangeName::AskForName() {
    Ask("");
}
void UIContent_Popup_ChangeName::Ask(const std::string& i_Error) {
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_ChangeName>();
    if (!popup) return;
    auto rename = [](const std::string& i_Name) {
        // Both callbacks hold a copy of this, so it lives on after the lambda returns, for as long
        // as one of them is kept.
        const ScreenHold waiting = UIGameUtility::KeepActivityIndicator();
        ZoPlayFabManager::UpdateUserTitleDisplayNameMain(
            i_Name,
            [waiting](const Json& i_Result) {
                ApplicationContext::userMain()->SetPlayerName(i_Result["DisplayName"].AsText());
            },
            [waiting](const PlayFabErrorPtr& i_ErrorOfCall) {
                constexpr int c_NameNotAvailable = 1058, c_ProfaneName = 1234;
                // Without an error object the code is 0, matches neither constant and ends in the
                // general popup as UnknownError.
                const int code = i_ErrorOfCall ? int(i_ErrorOfCall->Error) : 0;
                if (code == c_NameNotAvailable || code == c_ProfaneName)
                    return Ask(QLocalization::Get("popup_error_name_not_available"));
                CommonPopups::ShowErrorPopupCancel(
                    "ERR_USER", i_ErrorOfCall ? NameOf(i_ErrorOfCall->Error) : "UnknownError", "", {});
            });
    };
    popup->Init(rename, i_Error);
    popup->Show();
}

} // namespace game

template struct engine::Class<game::UIContent_Popup_ChangeName>;
