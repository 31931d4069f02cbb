// Gold is not sold for money. This page says what gives some, how much, and leads there.
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/analytics.h"
#include "game/common/formats.h"
#include "game/economy/events/daily_task_rules.h"
#include "game/economy/store/products.h"
#include "game/economy/store/shops.h"
#include "game/menu/base/home_button.h"
#include "game/menu/store/gift_codes_popup.h"
#include "game/menu/store/market.h"
#include "game/menu/store/store_purchases.h"
#include "game/meta/events/battle_pass.h"
#include "game/meta/events/event_words.h"
#include "game/meta/events/trophies.h"
#include "game/publisher/ads.h"
#include "game/publisher/platform_store.h"
#include "game/titledata/store/gift_codes.h"
#include "game/titledata/store/products.h"
#include "game/userdata/profile/daily_tasks.h"

namespace game {

// Other rewards count as zero, so the sums below can run over mixed lists without testing each
// one.
static int32_t GoldIn(const Reward& i_Reward) {
    return i_Reward.currency() == Currency::Gold ? i_Reward.amount : 0;
}

// Counts chests without a price in vcpCost, each with the films left at its own placement. A chest
// with 50 gold and 3 films left adds 150, and a capped one adds nothing. Without a limit there is
// no number to multiply by, so it counts once.
static int32_t GoldOfFilmChests() { // that are left today
    if (!FeaturesFlagsUtility::IsEnabled(Feature::ChestsShop)) return 0;
    int32_t gold = 0;
    for (const auto& chest : Shops::Chests()) {
        const AdPlacementState films = Ads::GetPlacementState(Shops::FilmsFor(*chest));
        for (const Reward& reward : chest->rewards)
            if (chest->vcpCost < 1) gold += GoldIn(reward) * (films.IsLimited() ? films.Left() : 1);
    }
    return gold;
}
// Adds up all the tasks the player has at present, without asking here whether they are done.
static int32_t GoldOfTasks() {
    int32_t gold = 0;
    for (const PUD_DailyTask& task : GamePlayFab::Get<PUD_DailyTasks>()->tasks)
        gold += DailyTasksUtility::GetGold(task.id);
    return gold;
}
static int32_t GoldOfLeagues() { // that he has not taken yet
    const auto season = GamePlayFab::Get<PTD_LeaguesSeasons>()->GetSeasonAt(GameTime::utcNowMain());
    const std::string id = season ? season->id : "";
    const auto mine = GamePlayFab::Get<PUD_LeaguesSeasons>()->GetById(id);
    int32_t gold = 0;
    // Stations without a reward are passed over. Those not reached yet count as well, because only
    // claimed ones are left out: the sum is what the season can still give.
    for (const TrophiesReward& station : TrophiesUtility::BuildTrophiesRewardsList(id))
        if (station.reward &&
            LeaguesUtility::GetRewardState(*station.reward, mine.get()) != LeaguesUtility::RewardState::Claimed)
            gold += GoldIn(*station.reward->reward);
    return gold;
}
static int32_t GoldOfPass() { // the same
    const auto* segment = BattlePassUtility::GetSegment();
    int32_t gold = 0;
    // Without a segment the loop runs over an empty list and the sum is 0. Only the free rewards
    // are read, so the figure promises nothing from the paid ones.
    for (const auto& step : segment ? segment->rewards : std::vector<PTD_BattlePass::Step>())
        if (step.freeReward && !GamePlayFab::Get<PUD_BattlePass>()->IsClaimed(step.id, false))
            gold += GoldIn(*step.freeReward);
    return gold;
}

// Builds an entry that leads somewhere instead of selling. The name makes both keys: "tasks" needs
// the texts "market_gold_tasks" and "market_gold_tasks_text", the second of which receives the
// amount.
static MarketGood Lead(const char* i_Name, const char* i_Icon, int32_t i_Gold, std::function<void()> i_Go) {
    const std::string key = std::string("market_gold_") + i_Name;
    MarketGood good{.icon = i_Icon,
                    .title = QLocalization::Get(key),
                    .text = QLocalization::Format(key + "_text", AppUtils::PrintAmount(i_Gold)),
                    .action = QLocalization::Get("market_go_there")};
    // Page and transform are ignored, since pressing this entry buys nothing.
    good.buy = [go = std::move(i_Go)](const PurchasePage&, Transform*) { go(); };
    return good;
}
// What the platform's store does not know is not shown: the one that ships knows nothing.
static void AddProducts(std::vector<MarketGood>& o_Goods) {
    for (const auto& pack : *GamePlayFab::Get<PTD_GoldShop>()) {
        const auto* product = PlatformStore::Get().Find(pack->productId);
        if (!product) continue;
        std::string tag;
        // The tag is optional: a pack without a key keeps an empty note.
        if (!pack->tagTranslationKey.empty()) QLocalization::TryGet(pack->tagTranslationKey, tag);
        o_Goods.push_back({.icon = "icon gold",
                           .title = QLocalization::Get("market_" + pack->productId),
                           .contents = Products::RewardsOf(pack->productId),
                           .action = product->priceText,
                           .note = tag,
                           .buy = [id = pack->productId](const PurchasePage& i_Page, Transform*) {
                               // The id is captured as a copy, because the entry is used after
                               // this loop has ended.
                               StorePurchases::Buy(i_Page, id);
                           }});
    }
}
// The order here is the order of the entries: products, film chests, the features, and the gift
// code last.
static std::vector<MarketGood> WhatGivesGold() {
    std::vector<MarketGood> ways;
    AddProducts(ways);
    // Zero gold counts as false, so the chests are not mentioned when their films are used up or
    // the shop is disabled.
    if (const int32_t gold = GoldOfFilmChests())
        ways.push_back(Lead("chests", "icon chest", gold, [] { MarketUtility::Show("chests"); }));
    struct Way {
        const char* name;
        int32_t (*gold)();
    };
    // Each name serves twice, to find the home button and to build the translation keys in Lead. A
    // new way therefore needs a button of that name and both texts.
    constexpr Way c_Features[] = {{"tasks", &GoldOfTasks}, {"leagues", &GoldOfLeagues}, {"battle_pass", &GoldOfPass}};
    for (const Way& way : c_Features) {
        const HomeButton* button = HomeButton::Find(way.name);
        auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true);
        // An entry appears only if it can be followed now: its button must be visible and open,
        // and the top bar able to lead. This is tested before the gold is summed.
        if (!button || !button->IsVisible() || !button->IsOpen() || !bar || !bar->CanLead()) continue;
        const int32_t gold = way.gold();
        if (gold < 1) continue;
        ways.push_back(Lead(way.name, button->options().icon, gold, [button] {
            MarketUtility::Close();
            // The bar is looked up again because it may have gone since the list was built. The
            // button is kept as a pointer, so home buttons must outlive the page, as static ones
            // do.
            if (auto* lead = UIManager::GetContentMain<UIContent_TopBar>(true)) lead->LeadTo(*button);
        }));
    }
    // What a code brings is not known beforehand, so this entry passes 0 and skips the test for
    // gold that the others undergo.
    if (GiftCodesUtility::AreGiftCodesActiveForCurrentClientVersion())
        ways.push_back(Lead("code", "icon letter", 0, &UIContent_GiftCodes_Popup::Ask));
    return ways;
}

// The goods are given as a function, so the amounts are worked out when the list is asked for and
// not when this static object is built.
static const MarketPage s_Gold({.name = "gold", .feature = Feature::Unknown, .goods = &WhatGivesGold, .onShown = [] {
                                    GA::NewDesignEventMain({"MONEYSHOP", "View", GAUtility::GetPlayerLevel()});
                                }});

} // namespace game
