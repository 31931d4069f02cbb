#include "game/menu/home/chests_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/backend/balances.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/common/formats.h"
#include "game/economy/rewards.h"
#include "game/menu/home/rewards_screen.h"
#include "game/meta/chests.h"
#include "game/requests/execution_layer.h"
#include "game/requests/functions.h"
#include "game/results/store/chest_results.h"

#include <cmath>

namespace game {

void UIElement_Chests_Slot::Visit(Fields& v) {
    v("button", m_Button);
    v("name", m_Name);
    v("line", m_Line);
    v("switch", m_Switch);
}
void UIElement_Chests_Slot::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClickEvent.Raise(m_Slot); });
}
static std::string Wait(float i_Seconds) {
    return AppUtils::FormatPrettyTime(int64_t(std::ceil(i_Seconds)), AppUtils::PrettyTimeFormat::Two_Major);
}
void UIElement_Chests_Slot::Refresh() {
    const PUD_ChestsSlot* slot = ChestsUtility::GetPlayerChestsSlotById(m_Slot);
    const bool bEmpty = !slot || slot->chestId.empty();
    if (m_Button) m_Button->SetIsEnabled(!bEmpty);
    Bind(m_Name, bEmpty ? QLocalization::Get("chest_slot_empty") : ChestsUtility::GetChestLocalizedName(slot->chestId));
    if (bEmpty) {
        Bind(m_Switch, "default", "empty");
        return Bind(m_Line, "");
    }
    const bool bReady = ChestsUtility::IsSlotClaimable(m_Slot);
    Bind(m_Switch, "default", bReady ? "ready" : slot->bIsUnlockStarted ? "unlocking" : "waiting");
    Bind(m_Line, bReady                   ? QLocalization::Get("chest_open")
                 : slot->bIsUnlockStarted ? Wait(ChestsUtility::GetChestUnlockRemainingTimeBySlot(m_Slot))
                                          : Format(QLocalization::Get("chest_takes"),
                                                   Wait(float(ChestsUtility::GetChestUnlockTime(slot->chestId)))));
}

void UIContent_Chests::Visit(Fields& v) {
    UIContent::Visit(v);
    v("slots", m_UiChestsSlots);
}
void UIContent_Chests::RefreshSlots() {
    for (size_t i = 0; i < m_UiChestsSlots.size(); ++i) {
        m_UiChestsSlots[i]->SetSlot(int(i + 1));
        m_UiChestsSlots[i]->Refresh();
    }
}
void UIContent_Chests::ContentWillAppear() {
    UIContent::ContentWillAppear();
    RefreshSlots();
}
void UIContent_Chests::ContentDidAppear() {
    UIContent::ContentDidAppear();
    RefreshSlots();
    for (const auto& slot : m_UiChestsSlots)
        m_WhileShown.To(slot, &UIElement_Chests_Slot::onClickEvent, this, &UIContent_Chests::OnSlotClick);
    m_WhileShown.To(ChestsUtility::onChestsUpdatedEvent(), this, &UIContent_Chests::RefreshSlots);
}
void UIContent_Chests::OnUpdate() {
    UIContent::OnUpdate();
    if (currentTargetState() != TargetState::Visible || Clock::realtime() < m_NextRefresh) return;
    m_NextRefresh = Clock::realtime() + 0.5; // times are shown in seconds
    RefreshSlots();
}

void UIContent_Chests::OnSlotClick(int i_Slot) {
    if (!m_Busy.expired()) return;
    int unlocking = 0;
    if (ChestsUtility::IsSlotClaimable(i_Slot)) return Open(i_Slot, 0);
    ChestsUtility::TryGetUnlockingSlot(unlocking) ? AskToOpenNow(i_Slot) : StartUnlock(i_Slot);
}

void UIContent_Chests::StartUnlock(int i_Slot) {
    auto busy = std::make_shared<const char>();
    m_Busy = busy;
    CloudScriptExecutionLayer::ExecuteCloudScriptMain(
        PlayFabHandlers::Main::ChestsStartUnlock, Json::Object({{"slot", i_Slot}}),
        [busy](const Json& i_Result) {
            if (auto result = CloudScriptResult::Build<ChestsResult>(i_Result))
                ChestsUtility::UpdateChests(result->chests);
        },
        [busy](const CloudScriptError&) {});
}

void UIContent_Chests::AskToOpenNow(int i_Slot) {
    const int price = ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(i_Slot);
    const int missing = price - ZoPlayFabEconomy::instance()->GetCurrency("CP");
    if (missing > 0)
        return CommonPopups::ShowInformationPopupProceed(
            QLocalization::Get("chest_wait_title"), Format(QLocalization::Get("chest_wait_text"), price, missing), {});
    CommonPopups::ShowPopup(
        QLocalization::Get("chest_open_now_title"), Format(QLocalization::Get("chest_open_now_text"), price),
        Format(QLocalization::Get("chest_open_now_button"), price), QLocalization::Get("popup_ui_generic_cancel"),
        [self = Ref<UIContent_Chests>(this), i_Slot, price] {
            if (self) self->Open(i_Slot, price);
        },
        {});
}

Ref<Transform> UIContent_Chests::PlaceOf(int i_Slot) const {
    const size_t index = size_t(i_Slot - 1);
    return index < m_UiChestsSlots.size() ? &m_UiChestsSlots[index]->transform() : nullptr;
}
void UIContent_Chests::Open(int i_Slot, int i_Price) {
    if (!m_Busy.expired()) return;
    auto busy = std::make_shared<const char>();
    m_Busy = busy;
    const PUD_ChestsSlot* slot = ChestsUtility::GetPlayerChestsSlotById(i_Slot);
    const std::string name = slot ? ChestsUtility::GetChestLocalizedName(slot->chestId) : "";
    CloudScriptExecutionLayer::ExecuteCloudScriptMain(
        PlayFabHandlers::Main::ChestsOpen,
        Json::Object({{"slot", i_Slot}, {"openNow", i_Price > 0}, {"estimatedOpenNowPriceAmount", i_Price}}),
        [busy, name, i_Price, place = PlaceOf(i_Slot)](const Json& i_Result) {
            auto result = CloudScriptResult::Build<ChestsOpenResult>(i_Result);
            if (!result) return;
            if (i_Price > 0) ZoPlayFabEconomy::ChangeLocalCurrencyMain("CP", -i_Price);
            ChestsUtility::UpdateChests(result->chests);
            auto grant = [rewards = result->chestRewards] {
                for (const Reward& reward : rewards) RewardUtility::GrantRewardToUser(reward);
            };
            UIContent_Rewards::ShowRewards(name, result->chestRewards, grant, {.chest = place});
        },
        [busy](const CloudScriptError&) {});
}

} // namespace game

template struct engine::Class<game::UIElement_Chests_Slot>;
template struct engine::Class<game::UIContent_Chests>;
