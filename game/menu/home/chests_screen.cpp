/*
 * Runs the row of chest slots, the popup above it and the shortcut to the market. A click on a
 * slot opens a claimable chest or toggles the popup, and the choice made there comes back through
 * OnAction, which starts a film or a request. Results show up through RefreshSlots, which runs
 * when the player's chests change and every half second while visible. m_Page ties purchases to
 * the time the screen is shown, and m_Shown tells whether rewards are still being looked at,
 * during which Open and ShortenWait do nothing.
 */
#include "game/menu/home/chests_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/formats.h"
#include "game/economy/features.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/store/shops.h"
#include "game/menu/base/market_utility.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/base/top_bar.h"
#include "game/meta/store/chests.h"
#include "game/meta/store/vip.h"
#include "game/publisher/ads.h"
#include "game/publisher/tamblor.h"
#include "game/requests/functions/store.h"
#include "game/requests/request_builder.h"
#include "game/requests/scheduler.h"
#include "game/results/store/chest_results.h"
#include "game/userdata/store/chests.h"
#include "game/visuals/widgets/feature_button.h"
#include "game/visuals/widgets/suggestion_mark.h"

#include <cmath>

namespace game {

void UIElement_Chests_Slot::Visit(Fields& v) {
    v("button", m_Button);
    v("name", m_Name);
    v("line", m_Line);
    v("icon", m_Icon);
    v("tier", m_Tier);
    v("price", m_Price);
    v("priceRow", m_PriceRow);
    v("dot", m_Dot);
    v("switch", m_Switch);
}
void UIElement_Chests_Slot::OnEnabled() {
    // The slot number is read at the click, not captured here, so SetSlot may change it
    // afterwards.
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClickEvent.Raise(m_Slot); });
}
// A time that runs keeps its two units, or it would jump; one that stands says no more than it has to.
static std::string Wait(float i_Seconds, bool i_bRuns) {
    using Pretty = AppUtils::PrettyTimeFormat;
    // Rounding up keeps a wait from reading 0 before it is over: 0.3 seconds become 1.
    return AppUtils::FormatPrettyTime(int64_t(std::ceil(i_Seconds)),
                                      i_bRuns ? Pretty::Two_Major : Pretty::Days_Hours_Minutes_Seconds_NoZero);
}
void UIElement_Chests_Slot::Refresh() {
    const PUD_ChestsSlot* slot = ChestsUtility::GetPlayerChestsSlotById(m_Slot);
    // A slot record can exist without a chest, so an empty id counts like a missing record.
    const bool bEmpty = !slot || slot->chestId.empty();
    if (m_Button) m_Button->SetIsEnabled(!bEmpty);
    Bind(m_Name, bEmpty ? QLocalization::Get("chest_slot_empty") : ChestsUtility::GetChestLocalizedName(slot->chestId));
    if (m_Icon) m_Icon->SetShape(ChestsUtility::GetChestSign(bEmpty ? "" : slot->chestId));
    // Tier and price are cleared first, and only the branch that needs them sets them again.
    // Otherwise a chest that becomes ready would keep the price from its time of unlocking.
    Bind(m_Tier, "");
    BindActive(m_PriceRow, false);
    BindActive(m_Dot, !bEmpty && WaitsFilmForChest(m_Slot));
    if (bEmpty) {
        Bind(m_Switch, "default", "empty");
        const bool bHasWon = LivePlayer().Statistic("TotalWonMatches") > 0; // until then defeats bring chests, too
        return Bind(m_Line, QLocalization::Get(bHasWon ? "chest_slot_how" : "chest_slot_how_first"));
    }
    const bool bReady = ChestsUtility::IsSlotClaimable(m_Slot);
    // Readiness is asked before the started flag, so a chest for which both hold shows as ready.
    Bind(m_Switch, "default", bReady ? "ready" : slot->bIsUnlockStarted ? "unlocking" : "waiting");
    int other = 0;
    const bool bStarted = slot->bIsUnlockStarted;
    const std::string wait = Wait(bStarted ? ChestsUtility::GetChestUnlockRemainingTimeBySlot(m_Slot)
                                           : float(ChestsUtility::GetChestUnlockTime(slot->chestId)),
                                  bStarted);
    // While none is being unlocked, this one waits for a click, not for its time.
    const bool bWaitsForClick = !bStarted && !ChestsUtility::TryGetUnlockingSlot(other);
    // The price belongs to the chest being unlocked and the tier to one still waiting; a ready
    // chest shows neither.
    if (!bReady && bStarted) {
        BindActive(m_PriceRow, true); // for which it opens now
        Bind(m_Price, AppUtils::PrettyPrintValue(ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(m_Slot)));
    } else if (!bReady) { // a chest of a higher tier holds more
        Bind(m_Tier, QLocalization::Format("chests_chest_content_title_tier",
                                           AircraftTierUtility::GetTierRomanNumber(slot->playerTierWhenReceived)));
    }
    // A bare time stands for two cases: the time left of the running chest, and the full time of
    // one that has to wait for another. With slot 2 unlocking, slot 3 shows its full time; once
    // none is, it offers to start.
    Bind(m_Line, bReady           ? QLocalization::Get("chest_open")
                 : bWaitsForClick ? QLocalization::Format("chest_start", wait)
                                  : wait);
}

void UIElement_ChestsShortcut::Visit(Fields& v) {
    v("button", m_Button);
    v("switch", m_Switch);
}
void UIElement_ChestsShortcut::OnEnabled() {
    m_WhileEnabled.To(m_Button, &UIElement_FeatureButton::onSelectedUnlockedEvent,
                      [this](const auto&) { m_OnSelectedEvent.Raise(); });
}
// One for VIPs goes before one for everybody.
static const char* FindFreeChest() {
    const char* found = "none";
    for (const auto& chest : Shops::Chests(LivePlayer(), VipUtility::IsVipActive())) {
        const AdsPlacementType films = Shops::FilmsFor(*chest);
        // Passes over what costs something or cannot be had now. A chest with ads needs a film
        // that is available; one without needs only a placement that is not capped, so no ad has
        // to be ready for it.
        if (chest->vcpCost > 0 ||
            (chest->ads > 0 ? !Ads::IsAvailable(films) : Ads::GetPlacementState(films).IsCapped()))
            continue;
        // Only this find may end the search. A plain free chest is just remembered, because one
        // for VIPs may still follow.
        if (chest->bVipOnly) return "vip";
        found = "free";
    }
    return found;
}
void UIElement_ChestsShortcut::Refresh() {
    const FeatureState state = FeaturesFlagsUtility::ComputeState(Feature::ChestsShop);
    // The shortcut needs both the visible feature and its own condition from the title data. A
    // shop that is visible but locked keeps the button, locked and without a sign.
    const bool bThere =
        state.IsVisible() &&
        FeaturesFlagsUtility::Check(GamePlayFab::Get<PTD_ChestsShopConfig>()->shortcutVisibility).Check();
    BindActive(this, bThere);
    if (!bThere) return;
    if (m_Button) m_Button->SetLocked(!state.IsUnlocked());
    Bind(m_Switch, "default", state.IsUnlocked() ? FindFreeChest() : "none");
}

void UIContent_Chests::Visit(Fields& v) {
    UIContent::Visit(v);
    v("slots", m_UiChestsSlots);
    v("popup", m_Popup);
    v("background", m_Background);
    v("shortcut", m_Shortcut);
}
// The next chest that a beginner should care for: one that is ready, or the first that can be begun.
int UIContent_Chests::SlotToPointAt() const {
    int unlocking = 0;
    int first = 0;
    // Counting down leaves the lowest filled slot in first. With chests in 2 and 4 and neither
    // ready, the result is 2; if 4 is ready, it is returned at once. While one is being unlocked
    // and none is ready, nothing is pointed at.
    for (int slot = int(m_UiChestsSlots.size()); slot >= 1; --slot) {
        if (ChestsUtility::IsSlotClaimable(slot)) return slot;
        if (ChestsUtility::GetChestBySlot(slot)) first = slot;
    }
    return ChestsUtility::TryGetUnlockingSlot(unlocking) ? 0 : first;
}
void UIContent_Chests::RefreshSlots() {
    const bool bPopup = m_Popup && m_Popup->object().activeSelf();
    // An open popup takes the mark off all slots.
    const int pointedAt = bPopup ? 0 : SlotToPointAt();
    for (size_t i = 0; i < m_UiChestsSlots.size(); ++i) {
        const int slot = int(i + 1); // one that was taken away goes when its chest is open
        m_UiChestsSlots[i]->object().SetActive(slot <= ChestsUtility::CountSlots() ||
                                               ChestsUtility::GetChestBySlot(slot));
        // The number must be set before Refresh, which looks up the chest by it.
        m_UiChestsSlots[i]->SetSlot(slot);
        m_UiChestsSlots[i]->Refresh();
        SuggestionMark::Mean(m_UiChestsSlots[i]->object(), slot == pointedAt);
    }
    if (m_Shortcut) m_Shortcut->Refresh();
    if (!m_Popup || !m_Popup->object().activeSelf()) return;
    m_Popup->Refresh();
    // The popup has just hidden itself because its chest is ready or gone. It knows nothing of the
    // background and the vouchers in the top bar, so this call puts them back too.
    if (!m_Popup->object().activeSelf()) OpenPopup(0);
}
void UIContent_Chests::ContentWillAppear() {
    UIContent::ContentWillAppear();
    // Closing comes first, so that RefreshSlots finds no open popup and can mark a slot.
    OpenPopup(0);
    RefreshSlots();
}
void UIContent_Chests::ContentDidAppear() {
    UIContent::ContentDidAppear();
    // The page is opened before any click is heard, since the handlers below hand it to Purchase.
    m_Page.Open();
    RefreshSlots();
    for (const auto& slot : m_UiChestsSlots)
        m_WhileShown.To(slot, &UIElement_Chests_Slot::onClickEvent, this, &UIContent_Chests::OnSlotClick);
    m_WhileShown.To(m_Popup, &UIElement_Chests_Slot_Popup::onActionEvent, this, &UIContent_Chests::OnAction);
    m_WhileShown.To(m_Shortcut, &UIElement_ChestsShortcut::onSelectedEvent,
                    [] { MarketUtility::Show("chests", UiClickWindow::StoreFromChests); });
    m_WhileShown.To(m_Background, &ZoNGUIButtonHandle::onClickEvent, [this] { OpenPopup(0); });
    // A change in the player's chests is drawn at once, without waiting for the next half second
    // in OnUpdate.
    m_WhileShown.To(GamePlayFab::Get<PUD_Chests>()->onChangedEvent(), [this](const auto&...) { RefreshSlots(); });
}
void UIContent_Chests::ContentWillDisappear() {
    UIContent::ContentWillDisappear();
    m_Page.Close();
    // The top bar is a content of its own and would go on showing vouchers after this screen has
    // left.
    OpenPopup(0);
}
bool UIContent_Chests::ContentBackNavigation() {
    // Must be read before OpenPopup(0), which changes the answer. The result tells whether there
    // was a popup to close.
    const bool bOpen = m_Popup && m_Popup->object().activeSelf();
    if (bOpen) OpenPopup(0);
    return bOpen;
}
void UIContent_Chests::OnUpdate() {
    UIContent::OnUpdate();
    if (currentTargetState() != TargetState::Visible || Clock::realtime() < m_NextRefresh) return;
    // Counted from now and not from the last due time, so a long gap is followed by one refresh
    // and not by a burst of them.
    m_NextRefresh = Clock::realtime() + 0.5; // times are shown in seconds
    RefreshSlots();
}

void UIContent_Chests::OpenPopup(int i_Slot) {
    // Slots count from 1 and widgets from 0: slot 3 is element 2. Zero, or a number beyond the
    // widgets, closes.
    const bool bOpen = i_Slot > 0 && i_Slot <= int(m_UiChestsSlots.size());
    UIBinder::BindActive(m_Background, bOpen);
    if (auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true); bar && bar->currentState().bVouchers != bOpen) {
        // The state is copied and one flag changed, so the rest of the bar stays as another screen
        // set it.
        UIContent_TopBar::State state = bar->currentState();
        state.bVouchers = bOpen;
        bar->SetState(state);
    }
    if (!m_Popup) return;
    bOpen ? m_Popup->Show(i_Slot, *m_UiChestsSlots[size_t(i_Slot - 1)]) : m_Popup->Hide();
}
void UIContent_Chests::OnSlotClick(int i_Slot) {
    const bool bOpen = m_Popup && m_Popup->object().activeSelf();
    // With the popup open, a click on a ready chest only closes it; the next click opens the
    // chest, at a price of 0.
    if (ChestsUtility::IsSlotClaimable(i_Slot)) return bOpen ? OpenPopup(0) : Open(i_Slot, 0);
    // A click on the slot whose popup is open closes it, and one on another slot moves the popup
    // there.
    OpenPopup(bOpen && m_Popup->slot() == i_Slot ? 0 : i_Slot);
    m_UiChestsSlots[size_t(i_Slot - 1)]->Rest(); // the next click on it takes that back
}

void UIContent_Chests::ShortenWait(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters) {
    // Only the address of the key is passed on, so it must outlive this call; both callers name a
    // static key.
    if (!ShowsRewards()) Purchase::Begin<ChestsResult>(m_Page, {.function = &i_Function, .parameters = i_Parameters});
}

void UIContent_Chests::OnAction(ChestAction i_Action) {
    const int slot = m_Popup->slot();
    if (ChestsUtility::IsSlotClaimable(slot)) // the wait ended after the popup was last drawn: nothing costs any more
        return i_Action == ChestAction::OpenNow ? Open(slot, 0) : OpenPopup(0);
    if (i_Action == ChestAction::OpenNow) {
        // Read anew at the click, because the price falls behind the label between two refreshes.
        // The same amount goes into the request as the estimate.
        const Price price{Currency::Gold, ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(slot)};
        if (!NeedCurrency::ShowIfMissing(price)) Open(slot, price.amount);
    } else if (i_Action == ChestAction::StartUnlock) {
        ShortenWait(PlayFabHandlers::Main::ChestsStartUnlock, Json::Object({{"slot", slot}}));
        // Beginning closes the popup, while vouchers leave it open, and RefreshSlots draws the new
        // time.
        OpenPopup(0);
    } else if (i_Action == ChestAction::WatchFilm) {
        WatchFilm(slot);
    } else {
        // The count is taken now, not from the button's text: with 3 usable vouchers the request
        // carries 3, and the single button sends 1.
        const int vouchers = i_Action == ChestAction::UseVoucher ? 1 : ChestsUtility::GetMaxUsableVouchers(slot);
        ShortenWait(PlayFabHandlers::Main::ChestsReduceTimeVouchers,
                    Json::Object({{"slot", slot}, {"amount", vouchers}}));
    }
}

// More of what was in the chest. Who leaves the film early may begin it again; who saw it and lost the line need not see another.
// By then the player may look at other rewards.
using ShownChest = std::weak_ptr<const void>;
// i_OnFilm is the step to go on with: WatchForMore after a film left early, AskForMore after a
// lost answer. Once the rewards are gone the pointer has expired and no offer is made.
static void OfferFilm(const ShownChest& i_Chest, void (*i_OnFilm)(const ShownChest&)) {
    if (!i_Chest.expired()) UIContent_Rewards::OfferFilm([i_Chest, i_OnFilm] { i_OnFilm(i_Chest); });
}
static void AskForMore(const ShownChest& i_Chest) {
    using Result = ApplyChestAdsRewardsBonusResult;
    ExecuteAndKeep(RequestBuilderHelper::BuildStandardRequest<Result>(
        PlayFabHandlers::Main::ApplyChestAdsRewardsBonus, Json::Object(), [i_Chest](IRequest& i_Request) {
            // Three ends: a result adds its rewards, an exception counts as refused and offers
            // nothing, and neither of the two is taken as a lost line.
            if (const auto result = ResponseUtils::GetResult<Result>(i_Request))
                UIContent_Rewards::AddRewards(result->chestsRewards);
            else if (!ResponseUtils::GetException(i_Request)) // one that is refused stays so
                OfferFilm(i_Chest, &AskForMore);
        }));
}
static void WatchForMore(const ShownChest& i_Chest) {
    Ads::Watch(AdsPlacementType::BattleChestsBonuses,
               [i_Chest](bool i_bWatched) { i_bWatched ? AskForMore(i_Chest) : OfferFilm(i_Chest, &WatchForMore); });
}
void UIContent_Chests::WatchFilm(int i_Slot) {
    // Only the page's handle and the number are captured, not this, because the screen may be gone
    // when the film ends. Leaving the film early sends nothing.
    Ads::Watch(AdsPlacementType::Chests, [page = m_Page.here(), i_Slot](bool i_bWatched) {
        if (!i_bWatched) return;
        Purchase::Start<ChestsResult>( // also when the page is gone by now
            page,
            {.function = &PlayFabHandlers::Main::ChestsReduceTimeAds, .parameters = Json::Object({{"slot", i_Slot}})});
    });
}

Ref<Transform> UIContent_Chests::PlaceOf(int i_Slot) const {
    // For slot 0 the difference of -1 becomes a huge unsigned number, so one comparison turns away
    // both ends and yields null.
    const size_t index = size_t(i_Slot - 1);
    return index < m_UiChestsSlots.size() ? &m_UiChestsSlots[index]->transform() : nullptr;
}
void UIContent_Chests::Open(int i_Slot, int i_Price) {
    if (ShowsRewards()) return;
    const PUD_ChestsSlot* slot = ChestsUtility::GetPlayerChestsSlotById(i_Slot);
    const auto known = ChestsUtility::GetChestBySlot(i_Slot);
    // A copy is taken before the request, as ShowContent needs the name, sign and bonuses
    // afterwards. If the chest is not known, the id from the slot still fills a default one.
    PTD_Chest chest = known ? *known : PTD_Chest(); // by then its place is empty
    if (slot) chest.id = slot->chestId;
    Purchase::Begin<ChestsOpenResult>(
        m_Page,
        {.function = i_Price > 0 ? &PlayFabHandlers::Main::ChestsOpenForGold : &PlayFabHandlers::Main::ChestsOpen,
         .parameters =
             Json::Object({{"slot", i_Slot}, {"openNow", i_Price > 0}, {"estimatedOpenNowPriceAmount", i_Price}}),
         .rewards = [](const ChestsOpenResult& r) { return r.chestRewards; },
         .onDone = [this, chest, i_Slot](const ChestsOpenResult& r) { ShowContent(chest, i_Slot, r.chestRewards); },
         .source = Reward::SourceType::BattleChest,
         .bShownByPage = true});
}
// The chest flies up from its place, and a film brings more of what was in it.
void UIContent_Chests::ShowContent(const PTD_Chest& i_Chest, int i_Slot, const std::vector<Reward>& i_Rewards) {
    OpenPopup(0);
    // This pause also serves as the sign that rewards are being shown. The empty lambda passed to
    // ShowRewards holds it; when that lambda is dropped, the pause ends, m_Shown expires and
    // chests can be opened again.
    const auto untilTaken = std::make_shared<RequestsScheduler::Pause>(RequestsScheduler::PauseMain());
    m_Shown = untilTaken;
    UIContent_Rewards::Options options{.chest = PlaceOf(i_Slot), .chestSign = ChestsUtility::GetChestSign(i_Chest.id)};
    if (!i_Chest.bonusesId.empty() && Ads::IsAvailable(AdsPlacementType::BattleChestsBonuses))
        options.onFilm = [chest = m_Shown] { WatchForMore(chest); };
    options.bFilmDot = FeaturesFlagsUtility::IsEnabled(Feature::RedDots) &&
                       FeaturesFlagsUtility::IsEnabled(Feature::RedDots_BattleChestsBonuses);
    UIContent_Rewards::ShowRewards(
        ChestsUtility::GetChestLocalizedName(i_Chest.id), i_Rewards, [untilTaken] {}, options);
}

} // namespace game

template struct engine::Class<game::UIElement_Chests_Slot>;
template struct engine::Class<game::UIElement_ChestsShortcut>;
template struct engine::Class<game::UIContent_Chests>;
