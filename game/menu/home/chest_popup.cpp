/*
 * Shows what the chest in a slot may hold and which ways there are to shorten its wait, and raises
 * a ChestAction for a clicked button without acting on it. Show sets the slot, builds the rewards
 * once and ends in Refresh. Refresh may then be called again and again: it reads the chest's state
 * anew, redraws times, prices and buttons, and hides the popup when the chest is claimable or
 * gone. While enabled, the popup also holds a pause of the request scheduler.
 */
#include "game/menu/home/chest_popup.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/economy/features.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/base/rewards_screen.h"
#include "game/meta/store/chests.h"
#include "game/meta/store/reward_display.h"
#include "game/publisher/ads.h"
#include "game/requests/scheduler.h"
#include "game/userdata/store/chests.h"

#include <cmath>

namespace game {

// 0 stands for no film to offer, be it that no ad is available or that the slot's own film time is
// 0. Callers test for more than 0.
static int GetFilmTime(int i_Slot) {
    return Ads::IsAvailable(AdsPlacementType::Chests) ? ChestsUtility::GetFilmTime(i_Slot) : 0;
}
bool WaitsFilmForChest(int i_Slot) {
    return FeaturesFlagsUtility::IsEnabled(Feature::RedDots) &&
           FeaturesFlagsUtility::IsEnabled(Feature::RedDots_Chests) && GetFilmTime(i_Slot) > 0;
}

void UIElement_Chests_Slot_Popup::Button::Visit(Fields& v) {
    v("button", handle);
    v("label", label);
}
void UIElement_Chests_Slot_Popup::Visit(Fields& v) {
    v("title", m_Title);
    v("tier", m_Tier);
    v("note", m_Note);
    v("faster", m_Faster);
    v("sign", m_Sign);
    v("filmDot", m_FilmDot);
    v("start", m_Start);
    v("openNow", m_OpenNow);
    v("voucher", m_Voucher);
    v("vouchers", m_Vouchers);
    v("film", m_Film);
    v("table", m_Table);
    v("frame", m_Frame);
    v("reward", m_Template);
}
void UIElement_Chests_Slot_Popup::OnEnabled() {
    // The action is captured by value, since the handler runs long after this lambda has returned.
    auto hear = [this](const Button& i_Button, ChestAction i_Action) {
        m_WhileEnabled.To(i_Button.handle, &ZoNGUIButtonHandle::onClickEvent,
                          [this, i_Action] { m_OnActionEvent.Raise(i_Action); });
    };
    hear(m_Start, ChestAction::StartUnlock);
    hear(m_OpenNow, ChestAction::OpenNow);
    hear(m_Voucher, ChestAction::UseVoucher);
    hear(m_Vouchers, ChestAction::UseVouchers);
    hear(m_Film, ChestAction::WatchFilm);
    m_Pause = RequestsScheduler::PauseMain(); // nothing opens over it meanwhile
}
void UIElement_Chests_Slot_Popup::OnDisabled() {
    m_WhileEnabled.Stop();
    // Dropping the pointer gives up this widget's hold on the pause; kept, it would outlast the
    // time the popup is open.
    m_Pause = {};
}

void UIElement_Chests_Slot_Popup::Show(int i_Slot, const Component& i_Over) {
    m_Slot = i_Slot;
    // An empty string never equals the flags that Refresh joins, so the Refresh below lays
    // everything out even if the new chest has the same buttons as the last. Its rewards may need
    // another amount of room.
    m_LookedAt.clear();
    // Activation comes before Refresh, which may hide the popup again at once. In the other order
    // a claimable chest would leave it open.
    object().SetActive(true);
    const auto *self = GetComponent<Visual>(), *over = i_Over.GetComponent<Visual>(); // their left edges are in line
    Vector3 place = transform().localPosition();
    // Taking both origins as centres in the same space, a popup 300 wide over a slot 200 wide at x
    // = 100 goes to 100 + 50 = 150, and both begin at 0.
    place.x = i_Over.transform().localPosition().x + (self->size().x - over->size().x) / 2;
    transform().SetLocalPosition(place);
    ShowContent();
    Refresh();
}

void UIElement_Chests_Slot_Popup::ShowContent() {
    for (const auto& shown : m_Rewards) {
        shown->SetActive(false); // it goes at the end of the frame, and must take no room until then
        Destroy(shown.get());
    }
    m_Rewards.clear();
    const PUD_ChestsSlot* slot = ChestsUtility::GetPlayerChestsSlotById(m_Slot);
    const auto chest = ChestsUtility::GetChestBySlot(m_Slot);
    // The old rewards are removed before this test, so a missing chest does not show those of the
    // one before.
    if (!slot || !chest) return;
    UIBinder::Bind(m_Title, ChestsUtility::GetChestLocalizedName(slot->chestId));
    if (m_Sign) m_Sign->SetShape(ChestsUtility::GetChestSign(slot->chestId));
    UIBinder::Bind(m_Tier,
                   QLocalization::Format("chests_chest_content_title_tier",
                                         AircraftTierUtility::GetTierRomanNumber(slot->playerTierWhenReceived)));
    // The tier is the one stored with the slot, not the player's present one, so the content does
    // not change when the player advances.
    const auto content = GamePlayFab::Get<PTD_ChestsContents>()->GetChestContentByIdAndTier(
        chest->contentId, slot->playerTierWhenReceived);
    std::vector<UIReward> rewards;
    // The four lists run in parallel: entry i of each describes one reward. Only the types bound
    // the loop, so the other three must be at least as long. Without content for this tier the
    // loop does not run.
    for (size_t i = 0; content && i < content->rewardTypes.size(); ++i) {
        UIReward reward;
        if (!FromName(content->rewardTypes[i], reward.type)) continue;
        if (reward.type == Reward::Type::RandomSkillTokens && !SkillTreeUtility::IsAccessible()) continue; // none come
        reward.id = content->rewardIds[i];
        reward.minAmount = content->rewardMinAmounts[i];
        reward.maxAmount = content->rewardMaxAmounts[i];
        RewardDisplay::Add(RewardDisplay::AsGiven(reward), rewards);
    }
    for (size_t i = 0; m_Template && m_Table && i < rewards.size(); ++i) {
        SceneObject* made = CopyBelow(m_Template->object(), &m_Table->transform());
        // Copies follow the template in the order of the rewards: with the template at 2 they go
        // to 3, 4 and 5.
        made->transform().SetSiblingIndex(m_Template->transform().GetSiblingIndex() + int(i) + 1); // above the buttons
        made->SetActive(true);
        made->GetComponent<UIElement_Reward>()->SetPossibleReward(rewards[i]);
        m_Rewards.emplace_back(made);
    }
}

void UIElement_Chests_Slot_Popup::Bind(const Button& i_Button, const std::string& i_Text) {
    UIBinder::BindActive(i_Button.handle, !i_Text.empty());
    UIBinder::Bind(i_Button.label, i_Text);
}
void UIElement_Chests_Slot_Popup::Refresh() {
    using Pretty = AppUtils::PrettyTimeFormat;
    const auto chest = ChestsUtility::GetChestBySlot(m_Slot);
    if (!chest || ChestsUtility::IsSlotClaimable(m_Slot)) return Hide();
    // Rounded up, so that 0.2 seconds are shown as 1 and not as 0.
    const int left = int(std::ceil(ChestsUtility::GetChestUnlockRemainingTimeBySlot(m_Slot)));
    auto exactly = [](int i_Seconds) {
        return AppUtils::FormatPrettyTime(i_Seconds, Pretty::Days_Hours_Minutes_Seconds_NoZero);
    };
    // A film worth 3600 seconds with 900 left promises 900.
    auto less = [&](int i_Seconds) { return exactly(std::min(i_Seconds, left)); }; // no more than is left
    int unlocking = 0;
    // The slot is filled in before bThis compares it. While another chest is being unlocked, bAny
    // holds without bThis: the start button goes, opening now stays, and vouchers count as 0.
    const bool bAny = ChestsUtility::TryGetUnlockingSlot(unlocking), bThis = bAny && unlocking == m_Slot;
    const int price = ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(m_Slot);
    const int vouchers = bThis ? ChestsUtility::GetMaxUsableVouchers(m_Slot) : 0;

    const std::string start =
        bAny ? "" : QLocalization::Format("chest_start", exactly(ChestsUtility::GetChestUnlockTime(chest->id)));
    const std::string note =
        bThis  ? QLocalization::Format("chest_time_left", AppUtils::FormatPrettyTime(left, Pretty::Two_Major))
        : bAny ? QLocalization::Get("chest_unlock_in_progress")
               : "";
    UIBinder::BindActive(m_Note, !note.empty());
    UIBinder::Bind(m_Note, note);
    Bind(m_Start, start);
    Bind(m_OpenNow, bAny ? QLocalization::Format("chest_open_now", AppUtils::PrettyPrintValue(price)) : "");
    Bind(m_Voucher, vouchers > 0 ? QLocalization::Format("chests_reduce_time_single_voucher_button_text",
                                                         less(ChestsUtility::GetVoucherToTime()))
                                 : "");
    // This button needs at least two usable vouchers, as one has its own button. Three of 600
    // seconds with 1500 left offer 3 and promise 1500, not 1800.
    Bind(m_Vouchers, vouchers > 1 ? QLocalization::Format("chests_reduce_time_multiple_vouchers_button_text", vouchers,
                                                          less(vouchers * ChestsUtility::GetVoucherToTime()))
                                  : "");
    const int film = GetFilmTime(m_Slot);
    Bind(m_Film, film > 0 ? QLocalization::Format("chest_film", less(film)) : "");
    UIBinder::BindActive(m_FilmDot, WaitsFilmForChest(m_Slot));
    const int faster = ChestsUtility::GetSpeedUp(m_Slot);
    UIBinder::BindActive(m_Faster, faster > 0);
    UIBinder::Bind(m_Faster, QLocalization::Format("vip_benefit_cheststime", faster));
    // Holds which parts are visible, not their texts, so a running time or a changed price does
    // not lay out the popup twice a second. A second voucher flips the fourth flag and does so
    // once.
    const std::string looked =
        Format("{0}{1}{2}{3}{4}{5}", bAny, bThis, vouchers > 0, vouchers > 1, film > 0, faster > 0);
    if (std::exchange(m_LookedAt, looked) == looked) return;
    // The table places its rows first, so that the frame is fitted to them as they now stand.
    if (m_Table) m_Table->Reposition();
    if (m_Frame) m_Frame->Execute();
}

} // namespace game

template struct engine::Class<game::UIElement_Chests_Slot_Popup>;
