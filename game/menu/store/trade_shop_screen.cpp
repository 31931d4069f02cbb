#include "game/menu/store/trade_shop_screen.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/backend/data_version.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/common_popups.h"
#include "game/common/formats.h"
#include "game/common/theme.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/event_cards.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/price_sign.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/store/market.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/store/reward_display.h"
#include "game/player/account_preferences.h"
#include "game/requests/functions/store.h"
#include "game/results/store/trade_shop_results.h"
#include "game/userdata/store/currencies.h"

namespace game {

static constexpr const char* c_SeenShops = "trade_shops_seen";
static std::string TitleOf(const TradeShop& i_Shop) {
    return QLocalization::Get("tradeshop_" + std::string(ThemeOf(i_Shop.event->id)) + "_tab");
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
}
void UIContent_TradeShop::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    m_Page.Open();
    m_Shop = TradeShopUtility::GetCurrent();
    if (m_Shop) AccountPreferences::Mark(c_SeenShops, m_Shop->event->id);
    Refresh();
}
void UIContent_TradeShop::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    for (const auto& good : m_Goods)
        m_WhileShown.To(good, &UIElement_MarketGood::onBuyEvent, this, &UIContent_TradeShop::Open);
}
void UIContent_TradeShop::ContentWillDisappear() {
    UIContent_Screen::ContentWillDisappear();
    m_Page.Close();
}

// --- what is on sale ---

static std::function<void(const PurchasePage&, Transform*)> OpenBy(const CloudScriptFunctionKey& i_Function,
                                                                   Json i_Parameters) {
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
static std::string SpecialInWords(const PTD_TradeShopRewardsEntry& i_Contents, int i_Opened) {
    if (!i_Contents.specialReward.bVisible) return "";
    const int left = TradeShopUtility::OpeningsToSpecial(i_Contents, i_Opened);
    const std::string name = RewardDisplay::GetName(UIReward(i_Contents.specialReward.reward));
    return left == 0 ? QLocalization::Format("tradeshop_chest_get_special_reward", name)
                     : QLocalization::Format("tradeshop_chest_special_reward", left, name);
}
std::vector<MarketGood> UIContent_TradeShop::Goods() const {
    std::vector<MarketGood> goods;
    if (!m_Shop) return goods;
    const PTD_TradeShopEvent& event = *m_Shop->event;
    for (const auto& chest : event.chests) {
        const auto contents = TradeShopUtility::GetContents(chest);
        if (!contents) continue;
        goods.push_back({.icon = "icon " + chest.assetKey,
                         .title = QLocalization::Get(chest.id + "_name"),
                         .contents = TradeShopUtility::RewardsOf(*contents, false),
                         .price = {Price::Type::Currency, event.customCurrencyId, chest.priceAmount},
                         .note = SpecialInWords(*contents, m_Shop->mine.GetOpened(chest.id)),
                         .buy = OpenBy(PlayFabHandlers::Main::BuyTradeShopChest,
                                       Json::Object({{"eventId", event.id}, {"chestId", chest.id}}))});
    }
    const auto contents = m_Shop->HasSuperChest() ? TradeShopUtility::GetContents(event.superChest) : nullptr;
    if (!contents) return goods;
    const int needed = event.superChest.priceAmount, ready = m_Shop->SuperChestsToOpen();
    goods.push_back(
        {.icon = "icon cup",
         .title = QLocalization::Get(event.superChest.id + "_name"),
         .contents = TradeShopUtility::RewardsOf(*contents, true),
         .action = ready > 0 ? QLocalization::Get("tradeshop_open")
                             : Format("{0}/{1}", m_Shop->mine.superChestProgress % needed, needed),
         .note = QLocalization::Format("tradeshop_super_chest_progress", needed),
         .bAvailable = ready > 0,
         .buy = OpenBy(PlayFabHandlers::Main::OpenTradeShopSuperChest, Json::Object({{"eventId", event.id}}))});
    return goods;
}
void UIContent_TradeShop::Open(UIElement_MarketGood& i_Good) {
    const Price& price = i_Good.good().price;
    if (!m_Shop || !i_Good.good().bAvailable) return;
    if (price.amount > 0 && !PriceUtility::CanPay(price)) {
        const int32_t held = GamePlayFab::Get<PUD_CustomCurrencies>()->GetAmount(price.id);
        return CommonPopups::ShowInformationPopupProceed(
            QLocalization::Get("popup_ui_tradeshop_currency_title"),
            QLocalization::Format("popup_ui_tradeshop_currency_message_no_shop", price.amount - held), {});
    }
    i_Good.good().buy(m_Page, i_Good.picture());
}

void UIContent_TradeShop::Refresh() {
    m_SeenVersion = DataVersion::Now();
    if (!m_Shop) return;
    const Price coin{Price::Type::Currency, m_Shop->event->customCurrencyId, 1};
    SetTitle(TitleOf(*m_Shop));
    UIBinder::Bind(m_Description, QLocalization::Get("tradeshop_" + m_Shop->event->translationsKey + "_description"));
    UIBinder::Bind(m_Coins, AppUtils::PrintAmount(GamePlayFab::Get<PUD_CustomCurrencies>()->GetAmount(coin.id)));
    if (m_CoinIcon) m_CoinIcon->SetShape(PriceSign::IconOf(coin));
    const std::vector<MarketGood> goods = Goods();
    for (size_t i = 0; i < m_Goods.size(); ++i) {
        if (i < goods.size()) m_Goods[i]->SetData(goods[i]);
        UIBinder::BindActive(m_Goods[i], i < goods.size());
    }
    if (m_Grid) m_Grid->Reposition();
    ShowTimes();
}
void UIContent_TradeShop::ShowTimes() {
    UIBinder::Bind(m_Timer, TimeUtility::GetToFutureFormattedDifference(m_Shop->end));
    const auto limit = m_Shop->GetLimit(GameTime::utcNowMain());
    UIBinder::Bind(m_Limit, limit ? QLocalization::Format("tradeshop_battle_rewards_limit", limit->got, limit->limit,
                                                          TimeUtility::GetToFutureFormattedDifference(limit->reset))
                                  : "");
}
void UIContent_TradeShop::OnUpdate() {
    UIContent_Screen::OnUpdate();
    if (currentTargetState() != TargetState::Visible || !m_Shop || Clock::realtime() < m_NextLook) return;
    m_NextLook = Clock::realtime() + 0.5;
    ShowTimes();
    // A reveal that is open stays until it was taken.
    if (Purchase::IsRunning() || UIManager::GetVisibleContentMain<UIContent_Rewards>(true)) return;
    auto now = TradeShopUtility::GetCurrent();
    if (!now || now->event->id != m_Shop->event->id) {
        m_Shop.reset();
        return CommonPopups::ShowInformationPopupKeysProceed("tradeshop_over_title", "tradeshop_over_message",
                                                             [self = Ref<UIContent_TradeShop>(this)] {
                                                                 if (self) self->ContentBackNavigation();
                                                             });
    }
    if (m_SeenVersion == DataVersion::Now()) return;
    m_Shop = std::move(now);
    Refresh();
}

// --- its state in the menu, and the way there ---

void MainMenu_TradeShop::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_TradeShop>();
    if (!screen || !TradeShopUtility::GetCurrent()) return Return();
    m_WhileHere.To(screen->onBackEvent(), [this] { Return(); });
    screen->ShowImmediate();
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
        bar->SetState({.others = {{Price::Type::Currency, TradeShopUtility::GetCurrent()->event->customCurrencyId}}});
        bar->ShowImmediate();
    }
}
void MainMenu_TradeShop::OnExitState() {
    m_WhileHere.Stop();
    Hide<UIContent_TradeShop>();
}

static HomeBadge CountChests() {
    const auto shop = TradeShopUtility::GetCurrent();
    if (!shop) return {};
    const int32_t coins = GamePlayFab::Get<PUD_CustomCurrencies>()->GetAmount(shop->event->customCurrencyId);
    const auto& chests = shop->event->chests;
    const bool bDearest = std::all_of(chests.begin(), chests.end(), [&](const auto& i_Chest) {
        return i_Chest.priceAmount <= coins; // who saves for the best one is left alone until then
    });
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
    const auto shop = s_TradeShop.IsOpen() ? TradeShopUtility::GetCurrent() : std::nullopt;
    if (!shop) return cards;
    const int32_t coins = GamePlayFab::Get<PUD_CustomCurrencies>()->GetAmount(shop->event->customCurrencyId);
    cards.push_back({.title = TitleOf(*shop),
                     .description = QLocalization::Get("tradeshop_" + shop->event->translationsKey + "_description"),
                     .coverUrl = MilestoneEventsUtility::GetPictureUrl(shop->event->id),
                     .value = QLocalization::Format("tradeshop_coins", AppUtils::PrintAmount(coins)),
                     .changes = shop->end,
                     .bNew = !AccountPreferences::IsMarked(c_SeenShops, shop->event->id),
                     .open = s_TradeShop.options().open});
    return cards;
});

} // namespace game

template struct engine::Class<game::UIContent_TradeShop>;
template struct engine::Class<game::MainMenu_TradeShop>;
