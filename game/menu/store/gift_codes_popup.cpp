/*
 * Takes a gift code from the player and redeems it in two requests: the first submits the code,
 * the second claims what it brings. Ask empties the popup before showing it, OnTyped keeps the
 * text clean and the button in step with it, and Redeem starts the requests. The page is open
 * while the popup is shown, and the answers use a weak hold on it to learn whether the popup is
 * still there.
 */
#include "game/menu/store/gift_codes_popup.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/analytics.h"
#include "game/meta/events/event_words.h"
#include "game/records/gift_code.h"
#include "game/requests/functions/store.h"
#include "game/results/store/shop_results.h"

namespace game {

void UIContent_GiftCodes_Popup::Visit(Fields& v) {
    UIContent_Popup::Visit(v);
    v("input", m_InputField);
    v("error", m_ErrorLabel);
    v("negativeButton", m_CancelButton);
    v("positiveButton", m_RedeemButton);
}
void UIContent_GiftCodes_Popup::Ask() {
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_GiftCodes_Popup>();
    if (!popup) return;
    popup->Clear();
    popup->Show();
}
void UIContent_GiftCodes_Popup::Clear() {
    UIBinder::Bind(m_ErrorLabel, "");
    if (TextField* input = m_InputField ? m_InputField->handledInput() : nullptr) {
        input->placeholder = QLocalization::Get("popup_gift_codes_inputfield_default");
        input->SetText("");
    }
    // The field has just been emptied, so there is nothing to redeem; OnTyped enables the button
    // with the first valid character.
    if (m_RedeemButton) m_RedeemButton->SetIsEnabled(false);
    SetBackgroundClickable(true, [this] { HideImmediate(); });
}
void UIContent_GiftCodes_Popup::ContentDidAppear() {
    UIContent_Popup::ContentDidAppear();
    // The page is opened before the redeem button is connected, since Redeem begins its purchase
    // on it.
    m_Page.Open();
    m_WhileShown.To(m_CancelButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
    m_WhileShown.To(m_RedeemButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_GiftCodes_Popup::Redeem);
    m_WhileShown.To(m_InputField, &ZoNGUIInputFieldHandle::onChangeEvent, this, &UIContent_GiftCodes_Popup::OnTyped);
    if (m_InputField && m_InputField->handledInput()) m_InputField->handledInput()->Focus(true);
}
void UIContent_GiftCodes_Popup::ContentWillDisappear() {
    UIContent_Popup::ContentWillDisappear();
    m_Page.Close();
}
bool UIContent_GiftCodes_Popup::ContentBackNavigation() {
    HideImmediate();
    return true;
}

void UIContent_GiftCodes_Popup::OnTyped() {
    TextField* input = m_InputField->handledInput();
    const std::string code = GiftCode::Clean(input->text());
    // Setting the text raises the change event, and the second pass does the rest with clean text.
    // This ends because cleaning must leave clean text as it is: with "AB-12" the first pass drops
    // the hyphen, and the second finds nothing to change.
    if (code != input->text()) return input->SetText(code); // comes back here
    // A refusal belongs to the code that was sent, so it goes as soon as the text changes.
    UIBinder::Bind(m_ErrorLabel, "");
    if (m_RedeemButton) m_RedeemButton->SetIsEnabled(!code.empty());
}
void UIContent_GiftCodes_Popup::Redeem() {
    UIBinder::Bind(m_ErrorLabel, "");
    GA::NewDesignEventMain({"GIFTCODES", "ClaimGiftCode", GAUtility::GetPlayerLevel()});
    const Json code = Json::Object({{"code", m_InputField->handledInput()->text()}});
    // A good code is claimed also when the popup was closed meanwhile. Should that fail, the next login does it.
    auto onAnswer = [this](const GiftCodesRedeemResult& i_Result, std::weak_ptr<const void> i_Page) {
        // An empty refusal means that the code was accepted. The claim then goes ahead without
        // asking whether the page has expired.
        if (i_Result.refused.empty()) return Claim(this, std::move(i_Page));
        // The reason for the refusal becomes part of the translation key, so each reason needs a
        // text: "used" would look up "gift_code_used". With the popup closed there is no label to
        // write to, and the refusal is dropped.
        if (!i_Page.expired()) UIBinder::Bind(m_ErrorLabel, QLocalization::Get("gift_code_" + i_Result.refused));
    };
    Purchase::Begin<GiftCodesRedeemResult>(
        m_Page, {.function = &PlayFabHandlers::Main::GiftCodesRedeem, .parameters = code, .then = onAnswer});
}
// Takes the weak page instead of using m_Page, as the popup may have closed between the two
// answers. The popup itself is touched only in onDone, to hide it.
void UIContent_GiftCodes_Popup::Claim(UIContent_GiftCodes_Popup* i_Popup, std::weak_ptr<const void> i_Page) {
    Purchase::Start<GiftCodesClaimResult>(std::move(i_Page),
                                          {.function = &PlayFabHandlers::Main::GiftCodesClaim,
                                           .parameters = Json::Object({{"code", ""}}),
                                           .title = "redeemed_gift_codes_title",
                                           .rewards = [](const auto& r) { return r.rewards; },
                                           .onDone = [i_Popup](const auto&) { i_Popup->HideImmediate(); },
                                           .source = Reward::SourceType::GiftCode});
}

} // namespace game

template struct engine::Class<game::UIContent_GiftCodes_Popup>;
