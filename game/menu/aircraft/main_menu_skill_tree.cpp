/*
 * Runs the menu state for the skill trees and defines the home button that leads to it. On entry
 * the screen's events are connected to methods that unlock a skill, draw values for it or claim
 * battle rewards. These start purchases on m_Page, and the results of unlocking and drawing go
 * back to the screen. The subscriptions last from OnEnterState to OnExitState. The button's badge
 * and texts are worked out from the player's data, without this state being entered.
 */
#include "game/menu/aircraft/main_menu_skill_tree.h"

#include "engine/audio/audio_clip.h"
#include "engine/objects/asset.h"
#include "framework/audio/sfx_player.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/analytics.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/aircraft/daily_battles.h"
#include "game/menu/aircraft/drawables.h"
#include "game/menu/aircraft/skill_tree_screen.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/top_bar.h"
#include "game/meta/events/event_words.h"
#include "game/meta/match/skill_battles.h"
#include "game/meta/store/reward_display.h"
#include "game/publisher/ads.h"
#include "game/requests/functions/hangar.h"
#include "game/results/hangar/draw_results.h"

#include <algorithm>

namespace game {

// Has to be called before the state is entered, because OnEnterState hands the choice to the
// screen. A negative tier stands for the highest one that has a tree.
void MainMenu_SkillTree::Choose(int i_Tier, std::string i_SkillId) {
    m_Tier = i_Tier;
    m_SkillId = std::move(i_SkillId);
}
static int HighestTier() {
    const std::vector<int> tiers = UIContent_SkillTree_Tree::TiersWithTree();
    // The test for an empty list is needed, as std::ranges::max must not be given an empty range.
    return tiers.empty() ? 0 : std::ranges::max(tiers);
}
static void ShowVouchers(int i_Tier) { // each tree may take others
    const auto tree = SkillTreeUtility::GetTree(i_Tier);
    // A tier without a tree passes an empty list, so the vouchers of the tier seen before are not
    // kept.
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>())
        bar->SetState({.others = tree ? Drawables::Vouchers(tree->rerollPrices) : std::vector<Currency>()});
}
void MainMenu_SkillTree::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_SkillTree_Tree>();
    // Leaves before the page is opened or anything is subscribed, so there is nothing to undo.
    if (!screen) return Return();
    m_Page.Open();
    m_WhileHere.To(screen->onBackEvent(), [this] { Return(); });
    m_WhileHere.To(screen->onUnlockEvent(), this, &MainMenu_SkillTree::Unlock);
    m_WhileHere.To(screen->onDrawEvent(), this, &MainMenu_SkillTree::Draw);
    m_WhileHere.To(screen->onClaimEvent(), this, &MainMenu_SkillTree::Claim);
    m_WhileHere.To(screen->onBonusEvent(), this, &MainMenu_SkillTree::ClaimBonus);
    screen->Choose(m_Tier < 0 ? HighestTier() : m_Tier, m_SkillId);
    // Subscribed after the choice above, which therefore does not reach this lambda; the vouchers
    // for the first tier are shown by the direct call below.
    m_WhileHere.To(screen->onTierSelectedEvent(), [screen] { ShowVouchers(screen->tier()); });
    screen->ShowImmediate();
    ShowVouchers(screen->tier());
    if (auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true)) bar->ShowImmediate();
}
void MainMenu_SkillTree::OnExitState() {
    // Listening ends first, so that closing the page and hiding the screen cannot call back into
    // this state.
    m_WhileHere.Stop();
    m_Page.Close();
    // Drops the choice, so that it holds for one visit only.
    Choose();
    if (auto* screen = UIManager::GetContentMain<UIContent_SkillTree_Tree>(true)) screen->HideImmediate();
}

static UIContent_SkillTree_Tree* Screen() {
    return UIManager::GetContentMain<UIContent_SkillTree_Tree>(true);
}
static void Tell(const char* i_What, int i_Tier, const std::string& i_SkillId) {
    GA::NewDesignEventMain({"SKILLTREE", i_What, std::to_string(i_Tier), i_SkillId, GAUtility::GetPlayerLevel()});
}
void MainMenu_SkillTree::Unlock(const std::string& i_SkillId) {
    const int tier = Screen()->tier();
    const auto tree = SkillTreeUtility::GetTree(tier);
    const auto* skill = tree ? tree->GetNodeById(i_SkillId) : nullptr;
    // An id that is not in this tier's tree ends here without a message. The skill is tested first
    // because its price is read next. If tokens are missing, no request is sent.
    if (!skill || NeedCurrency::ShowIfMissing({Currency::SkillTokensOf(tier), skill->priceAmount})) return;
    // Tier and id are captured as copies. The player may have turned to another tier when the
    // answer comes, and the screen is told which one was meant.
    Purchase::Begin<CloudScriptResult>(m_Page, {.function = &PlayFabHandlers::SkillTree::UnlockSkill,
                                                .parameters = Json::Object({{"tier", tier}, {"skill", i_SkillId}}),
                                                .onDone = [tier, i_SkillId](const auto&) {
                                                    Tell("Unlock", tier, i_SkillId);
                                                    ZoSFXPlayer::PlayMain(
                                                        Assets::Load<AudioClip>("sounds/ui_skill").get(), 0.8f);
                                                    Screen()->ShowUnlocked(tier, i_SkillId);
                                                }});
}
void MainMenu_SkillTree::Draw(const std::string& i_SkillId, const UIElement_Drawable::Offer& i_Offer) {
    const int tier = Screen()->tier();
    // A draw during a running purchase is refused before the widget starts to spin, and so is one
    // that the player cannot pay for.
    if (Purchase::IsRunning() || NeedCurrency::ShowIfMissing(i_Offer.price)) return;
    // The widget is tested again when the purchase ends, some time after the spin began. Stopping
    // it belongs to onEnded, apart from onDone, which only handles the result.
    Ref<UIElement_Drawable> widget = Screen()->Find(i_SkillId);
    if (widget) widget->Spin();
    Purchase::Begin<DrawResult>(m_Page, {.function = &PlayFabHandlers::SkillTree::DrawSkill,
                                         .parameters = Json::Object({{"tier", tier},
                                                                     {"skill", i_SkillId},
                                                                     {"drawPriceIndex", i_Offer.index},
                                                                     {"isAlternativePrice", i_Offer.bAlternative}}),
                                         .onDone =
                                             [tier, i_SkillId, offer = i_Offer](const DrawResult& i_Result) {
                                                 Tell("Draw", tier, i_SkillId);
                                                 Screen()->ShowDraw(tier, i_SkillId, i_Result.values,
                                                                    offer.KeptAfter(i_Result));
                                             },
                                         .onEnded =
                                             [widget] {
                                                 if (widget) widget->StopSpinning();
                                             }});
}
// Shared by both claims, which differ in the function that is called. The address of i_Function is
// handed on, so it has to be a lasting object such as the handlers passed below, not a temporary.
// The rewards lambda picks out of the answer what was granted.
static void Take(const PurchasePage& i_Page, const CloudScriptFunctionKey& i_Function, int32_t i_Step) {
    Purchase::Begin<SkillBattleRewardResult>(
        i_Page, {.function = &i_Function,
                 .parameters = Json::Object({{"step", i_Step}}),
                 .title = "skill_battle_rewards_popup_title",
                 .rewards = [](const SkillBattleRewardResult& i_Result) { return i_Result.grantedRewards; }});
}
void MainMenu_SkillTree::Claim(int32_t i_Step) {
    Take(m_Page, PlayFabHandlers::SkillTree::ClaimSkillBattleReward, i_Step);
}
void MainMenu_SkillTree::ClaimBonus(int32_t i_Step) { // it is due also when the page is left before the film ends
    // The callback runs later, when this state may be gone, so it goes through self and not
    // through this. An empty PurchasePage then takes the place of m_Page, and the claim is still
    // sent. If the film was not watched, nothing is claimed.
    Ads::Watch(AdsPlacementType::SkillBattleRewards, [self = Ref<MainMenu_SkillTree>(this), i_Step](bool i_bWatched) {
        if (i_bWatched)
            Take(self ? self->m_Page : PurchasePage(), PlayFabHandlers::SkillTree::ClaimSkillBattleRewardBonus, i_Step);
    });
}

// toTake is a real count, while unseen is only 0 or 1: three steps to claim and five skills within
// reach give 3 and 1.
static HomeBadge CountWhatWaits() {
    HomeBadge badge{.toTake = SkillBattlesUtility::CountClaimableSteps()};
    if (UIElement_SkillTree_DailyBattles::TellsOfFilm()) badge.unseen = 1;
    for (int tier : UIContent_SkillTree_Tree::TiersWithTree()) {
        // Used below without a test, which relies on TiersWithTree naming only tiers that GetTree
        // has a tree for.
        const auto tree = SkillTreeUtility::GetTree(tier);
        // Enough tokens alone do not count: the status must also be ToBeUnlocked, which leaves out
        // skills in any other state.
        for (const auto& skill : tree->nodes)
            if (skill.priceAmount <= SkillTokensUtility::GetAmount(tier) &&
                SkillTreeUtility::GetSkillStatus(tier, *tree, skill) == SkillStatus::ToBeUnlocked)
                badge.unseen = 1; // one dot, however many there are
    }
    return badge;
}
// The battles of the day: what waits, or what the next victories bring.
static std::string DescribeBattles() {
    // A step that can be claimed goes before the next one to be won. If there is neither, the tip
    // is empty.
    const auto* waiting = SkillBattlesUtility::GetFirstClaimableStep();
    const auto* step = waiting ? waiting : SkillBattlesUtility::GetNextStep();
    if (!step) return "";
    const SkillBattles& battles = *GamePlayFab::Get<PUD_SkillBattleRewards>();
    // The victories are held at the step's goal: 7 of them for a step that needs 5 read as 5 of 5.
    const std::string progress = QLocalization::Format(
        "skill_battle_rewards_progress", std::min(battles.progress, step->battlesToWin), step->battlesToWin);
    const std::string heading =
        QLocalization::Format("name_and_value", QLocalization::Get("skill_battle_rewards_title"), progress);
    if (battles.IsStepClaimed(step->battlesToWin)) return heading; // all of them were
    return heading + "\n" + RewardDisplay::GetNameAndAmount(UIReward(SkillBattlesUtility::GetReward(*step)));
}
// A static object is built at program start, before there is any player data. What depends on that
// data is therefore given as functions, which read it when they are called.
static const HomeButton s_SkillTree({.name = "skill_tree",
                                     .icon = "icon skill",
                                     .place = HomePlace::Own,
                                     .features = {Feature::SkillTrees},
                                     .badge = &CountWhatWaits,
                                     .detail =
                                         [] { // the battles of the day, on the way to the next step
                                             // Unlike the tip, this passes over steps that wait to
                                             // be claimed. With 4 victories and a next step at 6
                                             // it gives "4/6"; without a next step the text is
                                             // empty.
                                             const auto* next = SkillBattlesUtility::GetNextStep();
                                             const int won = GamePlayFab::Get<PUD_SkillBattleRewards>()->progress;
                                             return next ? Format("{0}/{1}", std::min(won, next->battlesToWin),
                                                                  next->battlesToWin)
                                                         : std::string();
                                         },
                                     .tip = &DescribeBattles,
                                     .event = "SkillTree",
                                     .open = [](Menu_MainMenu& io_Menu) { io_Menu.Open<MainMenu_SkillTree>(); }});

} // namespace game

template struct engine::Class<game::MainMenu_SkillTree>;
