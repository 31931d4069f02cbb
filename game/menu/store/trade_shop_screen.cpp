/*
 * Runs the page of the current trade shop event and its ways in from the menu, the home button and
 * the event cards. TradeShopUtility::GetCurrent() fills m_Shop, Goods() turns it into goods with
 * their buy actions, and Refresh() hands these to the widgets. A press goes through Open(), which
 * checks the coins before it starts the purchase. OnUpdate() looks twice a second whether the
 * event is over or the data has changed. Widgets in m_Goods and ids in m_ChestIds share one index,
 * so both must follow the order in Goods().
 */
#include "game/menu/store/trade_shop_screen.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/backend/data_version.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/provide.h"
#include "game/app/common_popups.h"
#include "game/common/formats.h"
#include "game/common/theme.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/currency_info.h"
#include "game/menu/base/event_cards.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/store/market.h"
#include "game/menu/store/store_purchases.h"
#include "game/menu/store/trade_shop_panels.h"
#include "game/meta/events/events.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/store/reward_display.h"
#include "game/player/account_preferences.h"
#include "game/requests/functions/store.h"
#include "game/results/store/trade_shop_results.h"
#include "game/userdata/store/currencies.h"

namespace game {

// The id of a shop is marked under this key when its page appears; the home badge and the event
// cards read it to tell whether the shop is new to the player.
static constexpr const char* c_SeenShops = "trade_shops_seen";
// The key comes from the theme of the shop, not from its translationsKey as the description does:
// a theme "winter" would give "tradeshop_winter_tab".
static std::string TitleOf(const std::string& i_ShopId) {
    return QLocalization::Get("tradeshop_" + std::string(ThemeOf(i_ShopId)) + "_tab");
}

void UIContent_TradeShop::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("timer", m_Timer);
    v("coins", m_Coins);
    v("coinIcon", m_CoinIcon);
    v("limit", m_Limit);
    v("description", m_Description);
    v("grid", m_Grid);
    v("goods", m_Goods);
    v("details", m_Details);
    v("coinStore", m_CoinStore);
    v("coinStoreButton", m_CoinStoreButton);
    v("gain", m_Gain);
}
// The order matters: m_Shop must be set before Goods() can count anything, and the widgets must be
// there before Refresh() fills them and ContentDidAppear() listens to them.
void UIContent_TradeShop::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    m_Page.Open();
    // Below zero means that no amount was shown yet, so the first ShowCoins() of a visit doesn't
    // present the whole balance as a gain.
    m_ShownCoins = -1;
    m_Shop = TradeShopUtility::GetCurrent();
    if (m_Shop) AccountPreferences::Mark(c_SeenShops, m_Shop->event->id);
    // Goods() is called here for its count alone. Refresh() later fills or hides the widgets in
    // m_Goods but adds none.
    Provide(m_Goods, Goods().size());
    Refresh();
}
void UIContent_TradeShop::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    for (const auto& good : m_Goods)
        m_WhileShown.To(good, &UIElement_MarketGood::onBuyEvent, this, &UIContent_TradeShop::Open);
    // The index is captured rather than the chest, since each Refresh() rebuilds m_ChestIds and
    // ShowDetails() looks the id up at the time of the press.
    for (size_t i = 0; i < m_Goods.size(); ++i)
        if (SceneObject* details = m_Goods[i]->object().Find("Details"))
            m_WhileShown.To(details->GetComponent<ZoNGUIButtonHandle>()->onClickEvent(), [this, i] { ShowDetails(i); });
    m_WhileShown.To(m_CoinStoreButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_TradeShop::ShowCoinStore);
    // A second press while a purchase runs is dropped here, not queued.
    m_WhileShown.To(m_CoinStore, &UIContent_TradeShop_CurrencyStore::onItemSelectedEvent,
                    [this](const std::string& i_Product) {
                        if (!Purchase::IsRunning()) StorePurchases::Buy(m_Page, i_Product);
                    });
    for (ZoNGUISubPanel* panel : Panels())
        if (panel) m_WhileShown.To(panel->onCloseSelectedEvent(), [this] { ClosePanel(); });
}
// Counterpart of ContentWillAppear(): the panels that lie over the shop are closed with it, and
// the page opened there for purchases is closed too.
void UIContent_TradeShop::ContentWillDisappear() {
    UIContent_Screen::ContentWillDisappear();
    ClosePanel();
    m_Page.Close();
}
// Either pointer can be null, so callers test it before they use the panel.
std::array<ZoNGUISubPanel*, 2> UIContent_TradeShop::Panels() const {
    return {m_Details.get(), m_CoinStore.get()};
}
// Tells whether at least one panel was open, which lets the back handler of the menu state choose
// between closing a panel and leaving the shop. isOpened() is read before the close, as it is the
// earlier state that counts.
bool UIContent_TradeShop::ClosePanel() {
    bool bClosed = false;
    for (ZoNGUISubPanel* panel : Panels()) {
        bClosed |= panel && panel->isOpened();
        ZoNGUISubPanel::CloseMain(panel);
    }
    return bClosed;
}
// The index is that of the widget. It is checked against m_ChestIds because that list is empty
// once Goods() has run without a shop. Event and chest are set before the panel opens.
void UIContent_TradeShop::ShowDetails(size_t i_Good) {
    if (!m_Shop || !m_Details || i_Good >= m_ChestIds.size()) return;
    m_Details->SetEvent(m_Shop->event);
    m_Details->SetChestId(m_ChestIds[i_Good]);
    m_Details->Open();
}
// Reached from the button on the page and from the popup that Open() shows when coins are missing.
void UIContent_TradeShop::ShowCoinStore() {
    if (!m_Shop || !m_CoinStore) return;
    m_CoinStore->SetEvent(m_Shop->event, m_CoinIcon ? m_CoinIcon->shape() : "");
    m_CoinStore->Open();
}

// --- what is on sale ---

static std::function<void(const PurchasePage&, Transform*)> OpenBy(const CloudScriptFunctionKey& i_Function,
                                                                   Json i_Parameters) {
    // The function key is kept by address, so it has to outlive the good that holds this closure;
    // both callers pass members of PlayFabHandlers::Main. The parameters are owned by the closure
    // and copied for each purchase, so one good can be bought repeatedly.
    return
        [function = &i_Function, parameters = std::move(i_Parameters)](const PurchasePage& i_Page, Transform* i_Icon) {
            Purchase::Begin<TradeShopChestResult>(
                i_Page, {.function = function,
                         .parameters = parameters,
                         .title = "tradeshop_opened",
                         .rewards = [](const auto& i_Result) { return i_Result.grantedRewards; },
                         .chest = i_Icon});
        };
}
// Gives no text where the special reward isn't to be shown. With 3 openings left the text names
// the number and the reward; at 0 it switches to a wording without a number.
static std::string SpecialInWords(const PTD_TradeShopRewardsEntry& i_Contents, int i_Opened) {
    if (!i_Contents.specialReward.bVisible) return "";
    const int left = TradeShopUtility::OpeningsToSpecial(i_Contents, i_Opened);
    const std::string name = RewardDisplay::GetName(UIReward(TradeShopUtility::SpecialOf(i_Contents)));
    return left == 0 ? QLocalization::Format("tradeshop_chest_get_special_reward", name)
                     : QLocalization::Format("tradeshop_chest_special_reward", left, name);
}
std::vector<MarketGood> UIContent_TradeShop::Goods() {
    std::vector<MarketGood> goods;
    // Cleared before the early return, so that no ids of an earlier shop remain when there is none
    // now.
    m_ChestIds.clear();
    if (!m_Shop) return goods;
    const PTD_TradeShopEvent& event = *m_Shop->event;
    constexpr const char* c_Colors[] = {"$bronze", "$silver", "$gold"}; // the dearer, the nobler
    for (size_t i = 0; i < event.chests.size(); ++i) {
        const auto& chest = event.chests[i];
        const auto contents = TradeShopUtility::GetContents(chest);
        // A chest without contents is skipped before either list grows; otherwise the details
        // button of a later chest would open the wrong one.
        if (!contents) continue;
        m_ChestIds.push_back(chest.id);
        // The colour goes by the place in the event's own list, held at the last entry: of five
        // chests the first is bronze, the second silver, and the third to fifth gold. A skipped
        // chest doesn't shift the colours of those after it.
        goods.push_back({.icon = "icon " + chest.assetKey,
                         .title = QLocalization::Get(chest.id + "_name"),
                         .contents = TradeShopUtility::RewardsOf(*contents, false),
                         .price = {Currency::OfItsOwn(event.customCurrencyId), chest.priceAmount},
                         .note = SpecialInWords(*contents, m_Shop->mine.GetOpened(chest.id)),
                         .color = c_Colors[std::min(i, std::size(c_Colors) - 1)],
                         .buy = OpenBy(PlayFabHandlers::Main::BuyTradeShopChest,
                                       Json::Object({{"eventId", event.id}, {"chestId", chest.id}}))});
    }
    // The super chest comes last, and only if the shop has one and its contents are known.
    const auto contents = m_Shop->HasSuperChest() ? TradeShopUtility::GetContents(event.superChest) : nullptr;
    if (!contents) return goods;
    m_ChestIds.push_back(event.superChest.id);
    // For the super chest priceAmount is the progress needed for one chest, not a number of coins.
    // The remainder is what counts towards the next: a progress of 23 with 10 needed reads "3/10".
    const int needed = event.superChest.priceAmount, ready = m_Shop->SuperChestsToOpen();
    const std::string progress = Format("{0}/{1}", m_Shop->mine.superChestProgress % needed, needed);
    std::string note = QLocalization::Format("tradeshop_super_chest_progress", needed);
    if (ready > 0) note += "  \u00B7  " + progress; // else it stands on the button
    // No price is given, so Open() skips the coin check and bAvailable alone decides. The button
    // shows the progress at 0 ready chests, a plain "open" at 1, and the count as well from 2 on.
    goods.push_back(
        {.icon = "icon cup",
         .title = QLocalization::Get(event.superChest.id + "_name"),
         .contents = TradeShopUtility::RewardsOf(*contents, true),
         .action = ready < 1   ? progress
                   : ready > 1 ? QLocalization::Get("tradeshop_open") + Format(" \u00D7 {0}", ready)
                               : QLocalization::Get("tradeshop_open"),
         .note = note,
         .bAvailable = ready > 0,
         .buy = OpenBy(PlayFabHandlers::Main::OpenTradeShopSuperChest, Json::Object({{"eventId", event.id}}))});
    return goods;
}
void UIContent_TradeShop::Open(UIElement_MarketGood& i_Good) {
    const Price& price = i_Good.good().price;
    if (!m_Shop || !i_Good.good().bAvailable) return;
    // CanPay() also fills in how many coins are missing, which both popups name. Goods without a
    // price pass straight on to the purchase.
    if (int32_t missing = 0; price.amount > 0 && !PriceUtility::CanPay(price, &missing)) {
        const std::string title = QLocalization::Get("popup_ui_tradeshop_currency_title");
        // Without coin packs on sale there is nowhere to send the player, so the popup only
        // informs.
        if (UIContent_TradeShop_CurrencyStore::PacksOf(*m_Shop->event).empty())
            return CommonPopups::ShowInformationPopupProceed(
                title, QLocalization::Format("popup_ui_tradeshop_currency_message_no_shop", missing), {});
        // The popup can still be answered after the page has gone or begun to hide, hence the weak
        // hold on the page and the test of its target state.
        auto lead = [self = Ref<UIContent_TradeShop>(this)] {
            if (self && self->currentTargetState() == TargetState::Visible) self->ShowCoinStore();
        };
        return CommonPopups::ShowPopup(title, QLocalization::Format("popup_ui_tradeshop_currency_message", missing),
                                       QLocalization::Get("missing_get_more"),
                                       QLocalization::Get("popup_ui_generic_cancel"), lead, {});
    }
    // The picture of the pressed good becomes the chest icon of the purchase in OpenBy().
    i_Good.good().buy(m_Page, i_Good.picture());
}

// What has come since one looks here rises from the coins.
void UIContent_TradeShop::ShowCoins() {
    // Needs m_Shop; Refresh() returns before this call when it is empty.
    const int32_t held = GamePlayFab::Get<PUD_CustomCurrencies>()->GetAmount(m_Shop->event->customCurrencyId);
    const int32_t before = std::exchange(m_ShownCoins, held);
    UIBinder::Bind(m_Coins, AppUtils::PrintAmount(held));
    // Only a rise seen during this visit is animated: from 120 to 150 a copy of m_Gain shows
    // "+30", while a drop from 150 to 90 after buying just changes the label.
    if (before < 0 || held <= before || !m_Gain) return;
    SceneObject* gain = CopyBelow(*m_Gain, m_Gain->transform().parent());
    UIBinder::Bind(gain->GetComponentInChildren<TextLabel>(true), "+" + AppUtils::PrintAmount(held - before));
    gain->SetActive(true);
}
// Shows everything anew from m_Shop but doesn't fetch it; callers set m_Shop first. The data
// version is noted even without a shop, and OnUpdate() compares against it.
void UIContent_TradeShop::Refresh() {
    m_SeenVersion = DataVersion::Now();
    if (!m_Shop) return;
    SetTitle(TitleOf(m_Shop->event->id));
    UIBinder::Bind(m_Description, QLocalization::Get("tradeshop_" + m_Shop->event->translationsKey + "_description"));
    ShowCoins();
    UIBinder::BindActive(m_CoinStoreButton, !UIContent_TradeShop_CurrencyStore::PacksOf(*m_Shop->event).empty());
    if (m_CoinIcon) m_CoinIcon->SetShape(CurrencyInfo::SignOf(Currency::OfItsOwn(m_Shop->event->customCurrencyId)));
    const std::vector<MarketGood> goods = Goods();
    // Widgets beyond the number of goods are hidden, not removed, and come back if the list grows
    // again.
    for (size_t i = 0; i < m_Goods.size(); ++i) {
        if (i < goods.size()) m_Goods[i]->SetData(goods[i]);
        UIBinder::BindActive(m_Goods[i], i < goods.size());
    }
    Arrange(goods.size());
    ShowTimes();
}
// All in one row, smaller when there are many.
void UIContent_TradeShop::Arrange(size_t i_Goods) {
    if (!m_Grid) return;
    constexpr float c_Margins = 80;
    // With a view 1000 wide and cells of 250, five goods give 920 / 1250, a scale of about 0.74;
    // two would give 1.84 and are held at 1, so the row never grows. Counting at least one good
    // avoids a division by zero.
    const float scale =
        std::min((mainPanelViewWidth() - c_Margins) / (m_Grid->cellWidth * float(std::max<size_t>(i_Goods, 1))), 1.f);
    m_Grid->perLine = int(i_Goods);
    m_Grid->Reposition();
    m_Grid->transform().SetLocalScale({scale, scale, 1});
}
// Needs m_Shop. The limit label is emptied when there is no limit, or the text of an earlier one
// would stay.
void UIContent_TradeShop::ShowTimes() {
    if (m_Timer) m_Timer->SetTimerText(TimeUtility::GetToFutureFormattedDifference(m_Shop->end));
    const auto limit = m_Shop->GetLimit(GameTime::utcNowMain());
    UIBinder::Bind(m_Limit, limit ? QLocalization::Format("tradeshop_battle_rewards_limit", limit->got, limit->limit,
                                                          TimeUtility::GetToFutureFormattedDifference(limit->reset))
                                  : "");
}
void UIContent_TradeShop::OnUpdate() {
    UIContent_Screen::OnUpdate();
    if (currentTargetState() != TargetState::Visible || !m_Shop || Clock::realtime() < m_NextLook) return;
    m_NextLook = Clock::realtime() + 0.5;
    // Done before the checks below, so the countdowns go on while a purchase runs or rewards are
    // shown.
    ShowTimes();
    // A reveal that is open stays until it was taken.
    if (Purchase::IsRunning() || UIManager::GetVisibleContentMain<UIContent_Rewards>(true)) return;
    auto now = TradeShopUtility::GetCurrent();
    if (!now || now->event->id != m_Shop->event->id) {
        // With m_Shop empty the first check of OnUpdate() returns from now on, which keeps this
        // popup from opening again at every look. A different event id counts as over too, even
        // though another shop is running.
        m_Shop.reset();
        ClosePanel(); // the way back is for the page then
        return CommonPopups::ShowInformationPopupKeysProceed("tradeshop_over_title", "tradeshop_over_message",
                                                             [self = Ref<UIContent_TradeShop>(this)] {
                                                                 if (self) self->ContentBackNavigation();
                                                             });
    }
    // During a purchase or a reveal this line isn't reached and m_SeenVersion stays old, so the
    // new amounts and the coin gain appear at the first look afterwards.
    if (m_SeenVersion == DataVersion::Now()) return;
    m_Shop = std::move(now);
    Refresh();
}

// --- its state in the menu, and the way there ---

void MainMenu_TradeShop::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_TradeShop>();
    // Leaves again before it has listened to or shown anything, as the event may have ended by the
    // time the state is entered.
    if (!screen || !TradeShopUtility::GetCurrent()) return Return();
    // Back closes an open panel first; only the next back leaves the shop.
    m_WhileHere.To(screen->onBackEvent(), [this, screen] {
        if (!screen->ClosePanel()) Return();
    });
    screen->ShowImmediate();
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
        bar->SetState({}); // its coins stand on the page
        bar->ShowImmediate();
    }
}
void MainMenu_TradeShop::OnExitState() {
    // Listening ends before the screen is hidden, so nothing raised while it hides can call
    // Return() from a state that is being left.
    m_WhileHere.Stop();
    Hide<UIContent_TradeShop>();
}

static HomeBadge CountChests() {
    const auto shop = TradeShopUtility::GetCurrent();
    if (!shop) return {};
    const int32_t coins = GamePlayFab::Get<PUD_CustomCurrencies>()->GetAmount(shop->event->customCurrencyId);
    const auto& chests = shop->event->chests;
    // True only once the coins cover the dearest chest: with prices of 10, 50 and 100, 99 coins
    // give false and 100 give true.
    const bool bDearest = std::all_of(chests.begin(), chests.end(), [&](const auto& i_Chest) {
        return i_Chest.priceAmount <= coins; // who saves for the best one is left alone until then
    });
    // The number is that of super chests ready to open. The flag is also set while the page of
    // this shop was never opened, however few coins there are.
    return {shop->SuperChestsToOpen(), bDearest || !AccountPreferences::IsMarked(c_SeenShops, shop->event->id)};
}
static const HomeButton s_TradeShop({.name = "trade_shop",
                                     .icon = "icon chest",
                                     .place = HomePlace::Runs,
                                     .features = {Feature::TradeShop},
                                     .ends = []() -> std::optional<DateTime> {
                                         const auto shop = TradeShopUtility::GetCurrent();
                                         return shop ? std::optional(shop->end) : std::nullopt;
                                     },
                                     .badge = &CountChests,
                                     .event = "TradeShop",
                                     .open = [](Menu_MainMenu& io_Menu) { io_Menu.Open<MainMenu_TradeShop>(); }});

static const EventCards s_Cards([] { // beside the event that it belongs to
    std::vector<EventCard> cards;
    // The cards follow the same conditions as the home button, so they can't lead to a shop that
    // the button keeps closed.
    if (!s_TradeShop.IsOpen()) return cards;
    const DateTime now = GameTime::utcNowMain();
    const auto current = TradeShopUtility::GetCurrent();
    for (const auto& dates : EventsUtility::GetVisibleEvents(GameEventType::TradeShop, now)) {
        const auto shop = GamePlayFab::Get<PTD_TradeShopEvents>()->GetEntryById(dates->id);
        if (!shop) continue;
        // The end of the event is the default for the next change; an upcoming one replaces it
        // with its start below.
        EventCard card{.title = TitleOf(shop->id),
                       .description = QLocalization::Get("tradeshop_" + shop->translationsKey + "_description"),
                       .coverUrl = MilestoneEventsUtility::GetPictureUrl(shop->id),
                       .sign = CurrencyInfo::SignOf(Currency::OfItsOwn(shop->customCurrencyId)),
                       .changes = dates->active.end};
        // The running shop is tested first and is the only one whose card gets coins, a "new" mark
        // and an action to open it.
        if (current && current->event->id == shop->id) {
            const int32_t coins = GamePlayFab::Get<PUD_CustomCurrencies>()->GetAmount(shop->customCurrencyId);
            card.value = QLocalization::Format("tradeshop_coins", AppUtils::PrintAmount(coins));
            card.bNew = !AccountPreferences::IsMarked(c_SeenShops, shop->id);
            card.open = [](Menu_MainMenu& io_Menu) { io_Menu.OpenFromHere<MainMenu_TradeShop>(); };
        } else if (EventsUtility::IsEventUpcoming(dates.get(), now)) {
            card.state = EventCard::State::Upcoming;
            card.changes = dates->active.start;
        } else if (EventsUtility::IsEventEnded(dates.get(), now)) {
            card.state = EventCard::State::Ended;
        } else {
            continue; // one is open at a time
        }
        cards.push_back(std::move(card));
    }
    return cards;
});

} // namespace game

template struct engine::Class<game::UIContent_TradeShop>;
template struct engine::Class<game::MainMenu_TradeShop>;
