/*
 * Decides whether a hangar slot can be sold, and asks the player about it. Next yields an offer or
 * nothing, and an offer that carries a condition text cannot be bought yet. Ask turns this into
 * silence, a tooltip, the handling of a missing price, or a popup whose positive answer sends the
 * purchase. No offer is kept between calls, so Ask judges the slot anew.
 */
#include "game/menu/hangar/slot_purchase.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/tooltip.h"
#include "game/app/game_ui.h"
#include "game/common/analytics.h"
#include "game/economy/features.h"
#include "game/economy/hangar/workshop.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/need_currency.h"
#include "game/meta/events/event_words.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/publisher/tamblor.h"
#include "game/requests/equipment_calls.h"
#include "game/titledata/hangar/hangar.h"
#include "game/userdata/hangar/slots.h"
#include "game/visuals/widgets/suggestion_mark.h"

namespace game {

std::string SlotPurchase::InWords(const Price& i_Price) {
    return QLocalization::Format(i_Price.currency == Currency::Silver ? "price_silver" : "price_gold", i_Price.amount);
}

// The index counts from 0 and must equal the number of slots owned: with a count of 3 only index 3
// can be offered, while 2 and 4 yield nothing.
std::optional<SlotPurchase::Offer> SlotPurchase::Next(int i_SlotIndex) {
    const auto price = Workshop::GetHangarSlotPrice(i_SlotIndex);
    if (!price || i_SlotIndex != GamePlayFab::Get<PUD_Hangar>()->count()) return {};
    const HangarConfig::NextSlotConfig& next = GamePlayFab::Get<PTD_HangarConfig>()->nextSlotConfig;
    if (!FeaturesFlagsUtility::Check(next.nextSlotVisibility).Check()) return {};
    const FeatureConditionsCheck access = FeaturesFlagsUtility::Check(next.nextSlotAccessibility);
    if (access.Check()) { // silver is better spent elsewhere before
        // Access alone is not enough: without an inactive aircraft the offer still carries a text,
        // and Ask stops at the tooltip.
        const bool bWanted = !ApplicationContext::userMain()->hangar().GetInactiveAircrafts().empty();
        return Offer{*price, bWanted ? "" : QLocalization::Get("slot_needs_aircraft")};
    }
    return Offer{*price, FeaturesFlagsUtility::BuildConditionText(access, QLocalization::Get("slot_for_sale"))};
}

// The popup is that of all questions.
static void PointAtAnswer(bool i_bPoint) {
    // Without a popup the loop runs over an empty list. A mark left set would show up again on the
    // next question.
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_Common>();
    for (auto* mark :
         popup ? popup->object().GetComponentsInChildren<SuggestionMark>(true) : std::vector<SuggestionMark*>())
        mark->SetStep(i_bPoint ? "buy_slot" : "");
}
void SlotPurchase::Ask(int i_SlotIndex, SceneObject* i_Widget) {
    const std::optional<Offer> offer = Next(i_SlotIndex);
    if (!offer) return;
    if (!offer->condition.empty())
        return TooltipUtility::ShowTooltip(i_Widget, offer->condition, TooltipPosition::Top, 0, false);
    if (NeedCurrency::ShowIfMissing(offer->price)) return;
    Tamblor::SendUiClickWindowEvent(UiClickWindow::NewSlot);
    PointAtAnswer(true);
    UIContent_Popup_Common::InitParameters popup{QLocalization::Get("slot_for_sale"),
                                                 QLocalization::Get("slot_for_sale_text")};
    popup.m_PositiveOption = {InWords(offer->price), [i_SlotIndex] {
                                  // The index is copied because the answer comes after Ask has
                                  // returned.
                                  PointAtAnswer(false);
                                  HangarAircraftsPlayfabAPI::BuyHangarSlot(i_SlotIndex, false);
                              }};
    popup.m_NegativeOption = {
        QLocalization::Get("popup_ui_generic_cancel"), [i_SlotIndex] {
            PointAtAnswer(false);
            GA::NewDesignEventMain({"PLANESLOT", "Cancel", std::to_string(i_SlotIndex), GAUtility::GetPlayerLevel()});
        }};
    popup.m_bClickableOnBackground = true;
    UIGameUtility::ShowPopup(popup);
}

} // namespace game
