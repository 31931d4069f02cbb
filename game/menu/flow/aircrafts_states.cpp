/*
 * Runs the pages of the aircraft feature as states: each loads its screen or goes back if there is
 * none, connects the screen's events, and on exit disconnects and hides it. What the player picked
 * travels in feature().choice, which one state writes before it pushes the next, and which the
 * next reads on entry. Purchases are begun on a page that is opened on entry and closed on exit.
 * Changes to the hangar first fetch the aircraft in a routine, which stops when its state is left,
 * and only then alter the slots.
 */
#include "game/menu/flow/aircrafts_states.h"

#include "engine/audio/audio_clip.h"
#include "engine/objects/asset.h"
#include "framework/audio/sfx_player.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/popups.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/game_ui.h"
#include "game/common/analytics.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/salvage.h"
#include "game/menu/aircraft/aircraft_screen.h"
#include "game/menu/aircraft/drawables.h"
#include "game/menu/aircraft/equipment_screen.h"
#include "game/menu/aircraft/hangar_setup_screen.h"
#include "game/menu/aircraft/main_menu_skill_tree.h"
#include "game/menu/aircraft/paints_screen.h"
#include "game/menu/aircraft/tech_tree_screen.h"
#include "game/menu/aircraft/traits_screen.h"
#include "game/menu/aircraft/trophies_widget.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/events/main_menu_leagues.h"
#include "game/menu/events/mastery_road.h"
#include "game/menu/hangar/aircraft_download.h"
#include "game/menu/hangar/aircraft_stage.h"
#include "game/menu/home/new_aircraft_decorators.h"
#include "game/menu/home/pending_rewards.h"
#include "game/menu/store/market.h"
#include "game/meta/events/event_words.h"
#include "game/meta/hangar/tech_tree.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/requests/functions/hangar.h"
#include "game/requests/functions/store.h"
#include "game/requests/scheduled_requests.h"
#include "game/results/events/task_results.h"
#include "game/results/hangar/draw_results.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

// An aircraft that is not owned is passed on as an empty id, so the bar is not asked to show its
// cards.
static void ShowCardsOf(const std::string& i_AircraftId) { // beside silver and gold; they pay its upgrades
    const bool bOwned = ApplicationContext::userMain()->IsOwnedAircraft(i_AircraftId);
    if (auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true))
        bar->SetState({.aircraftId = bOwned ? i_AircraftId : ""});
}

// It may become the player's while he looks at it, or in the market over its page, which puts back the bar that it found.
void AircraftsState::FollowCards() {
    m_WhileHere.To(GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->onChangedEvent(), [this](const auto&...) {
        // While the market is visible the bar is left to it; the handler below catches up once the
        // market goes. The id is read from the choice at that moment, so a switch to another slot
        // in the meantime is respected.
        if (!UIManager::GetVisibleContentMain<UIContent_Market>(true)) ShowCardsOf(feature().choice.aircraftId);
    });
    // The event reports pages of all kinds, and the cast picks out the market.
    m_WhileHere.To(UIManager::instance()->onContentDidDisappearEvent(), [this](UIContent* i_Page) {
        if (dynamic_cast<UIContent_Market*>(i_Page)) ShowCardsOf(feature().choice.aircraftId);
    });
}

// --- one aircraft ---

static void TellThatItIsLookedAt(const char* i_How, const std::string& i_AircraftId) {
    GA::NewDesignEventMain({"PLANEDETAIL", i_How, GAUtility::GetPlayerLevel(), i_AircraftId});
}

void Aircrafts_Aircraft::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Aircraft>();
    if (!screen) return feature().GoBack();
    // Opened after the check for the screen; the claims and salvages of this state are begun on
    // this page.
    m_Page.Open();
    m_WhileHere.To(screen->onBackEvent(), [this] { feature().GoBack(); });
    m_WhileHere.To(screen->onItemSelectedEvent(), [this](const ItemLine& i_Place) {
        // The place is stored before the push, because the equipment state reads it as it is
        // entered. The trait below follows the same order.
        feature().choice.place = i_Place;
        feature().PushState(MainMenu_Aircrafts::s_State_Equipment);
    });
    m_WhileHere.To(screen->onTraitsSelectedEvent(), [this](const std::string& i_TraitId) {
        feature().choice.traitId = i_TraitId;
        feature().PushState(MainMenu_Aircrafts::s_State_Traits);
    });
    m_WhileHere.To(screen->onPaintsSelectedEvent(),
                   [this] { feature().PushState(MainMenu_Aircrafts::s_State_Paints); });
    m_WhileHere.To(screen->onSalvageSelectedEvent(), this, &Aircrafts_Aircraft::OfferSalvage);
    m_WhileHere.To(screen->onTrophiesSelectedEvent(), this, &Aircrafts_Aircraft::OnTrophiesSelected);
    m_WhileHere.To(screen->onHangarSetupSelectedEvent(),
                   [this] { feature().PushState(MainMenu_Aircrafts::s_State_HangarSetup); });
    m_WhileHere.To(screen->onSlotSelectedEvent(), this, &Aircrafts_Aircraft::OnSlotSelected);
    m_WhileHere.To(screen->onMoveToHangarSelectedEvent(), [this] {
        // Slot and aircraft are taken as they stand at the click; what is selected later does not
        // redirect a move under way.
        StartRoutine(MoveToHangar(feature().choice.slotIndex, feature().choice.aircraftId), m_Move);
    });
    FollowCards();
    // The screen still holds the aircraft it showed last, so this has to be asked before
    // ShowChoice replaces it. Coming back from the equipment of the same aircraft is therefore not
    // reported as another view.
    if (screen->aircraftId() != feature().choice.aircraftId) TellThatItIsLookedAt("View", feature().choice.aircraftId);
    ShowChoice();
    screen->ShowImmediate();
}
// Brings screen and top bar in line with the choice, so whoever changes the choice on this page
// calls this afterwards.
void Aircrafts_Aircraft::ShowChoice() {
    const MainMenu_Aircrafts::Choice& choice = feature().choice;
    if (auto* screen = UIManager::GetContentMain<UIContent_Aircraft>(true))
        screen->ShowAircraft(choice.aircraftId, choice.slotIndex);
    ShowCardsOf(choice.aircraftId);
}
void Aircrafts_Aircraft::OnExitState() {
    // A move that still waits for its download ends here, and the slot stays as it was.
    m_Move.Stop();
    m_WhileHere.Stop();
    m_Page.Close();
    Hide<UIContent_Aircraft>();
}

// For one in reserve a click says where it would go; otherwise it shows who stands there.
void Aircrafts_Aircraft::OnSlotSelected(int i_SlotIndex) {
    auto* screen = UIManager::GetContentMain<UIContent_Aircraft>(true);
    const auto slot = ApplicationContext::userMain()->hangar().GetHangarSlotData(i_SlotIndex);
    MainMenu_Aircrafts::Choice& choice = feature().choice;
    // Stored before the kinds are told apart, since all ways need it: the hangar setup opens with
    // this slot selected, and a move from reserve goes into it. With a reserve aircraft on the
    // page, a click on slot 3 changes slotIndex to 3 and keeps aircraftId.
    choice.slotIndex = i_SlotIndex;
    if (screen->kind() == UIContent_Aircraft::Kind::Active) {
        // A slot without an aircraft has nobody to show, so the player is sent to fill it.
        if (!slot || slot->IsFree()) return feature().PushState(MainMenu_Aircrafts::s_State_HangarSetup);
        TellThatItIsLookedAt("SwitchPlaneSlot", slot->aircraftId);
        choice.aircraftId = slot->aircraftId;
    }
    ShowChoice();
}
// The id is taken by value because the routine outlives the call that starts it; a reference could
// point to a changed choice after the wait. The slot is altered only when the fetch is through.
Routine Aircrafts_Aircraft::MoveToHangar(int i_SlotIndex, std::string i_AircraftId) {
    co_await FetchAircraft(i_AircraftId);
    ApplicationContext::userMain()->hangar().ModifyHangarSlot(i_SlotIndex, i_AircraftId); // travels with the next call
}

// What waits is taken here; otherwise the road shows what comes, for who is in the leagues.
void Aircrafts_Aircraft::OnTrophiesSelected() {
    const std::string id = feature().choice.aircraftId;
    const MasteriesUtility::Progress progress = MasteriesUtility::GetProgress(id);
    // Both are needed: something to claim, and the mastery whose id the claim names. A claim ends
    // the click here, without a change of page.
    if (progress.claimable > 0 && progress.next) return MasteryClaims::Claim(m_Page, id, progress.next->id);
    auto* menu = dynamic_cast<Menu_MainMenu*>(feature().ownerFsm());
    // The leagues can be opened only from the main menu's state machine; under another owner, or
    // without a table, the click does nothing.
    if (!menu || !UIElement_AircraftTrophiesInfo::HasTable()) return;
    // The aircraft is handed over before the switch, so the leagues feature has it when it is
    // opened.
    menu->GetFeature<MainMenu_Leagues>().Open(id);
    menu->OpenFromHere<MainMenu_Leagues>();
}

// The cards of this aircraft, or of all that have some.
void Aircrafts_Aircraft::OfferSalvage() {
    const std::string id = feature().choice.aircraftId;
    const int32_t own = SalvageCoinsUtility::GetExtraCards(id), all = SalvageCoinsUtility::GetAllExtraCards();
    // Without extra cards on any aircraft there is nothing to ask, and no popup comes up.
    if (all <= 0) return;
    // The answer comes after this function has returned, so the option holds a Ref and tests it
    // before it calls Salvage.
    Ref<Aircrafts_Aircraft> self(this);
    auto offer = [self](const char* i_Label, const std::string& i_Id) {
        // This is the expected amount, for the label only; the rewards shown afterwards come from
        // the result of the request.
        const int32_t coins = SalvageCoinsUtility::ComputeExpectedSalvageCoins(i_Id);
        return UIContent_Popup_Common::Option(QLocalization::Format(i_Label, AppUtils::PrintAmount(coins)),
                                              [self, i_Id] {
                                                  if (self) self->Salvage(i_Id);
                                              });
    };
    UIContent_Popup_Common::InitParameters popup{QLocalization::Get("feature_name_salvage")};
    popup.m_NegativeOption = {QLocalization::Get("popup_ui_generic_cancel"), {}};
    // With 20 extra cards here and 50 in all, the question is about the 20 and a second option
    // offers all. With 20 here and 20 in all the second option is left out, as it would do the
    // same. With none here and 50 in all, only the question about all remains.
    if (own > 0) {
        popup.m_Message =
            QLocalization::Format("salvage_question", AircraftTexts::ShortName(id), AppUtils::PrintAmount(own));
        popup.m_PositiveOption = offer("salvage_one", id);
        if (all > own) popup.m_PositiveAltOption = offer("salvage_all", "");
    } else {
        popup.m_Message = QLocalization::Format("salvage_question_all", AppUtils::PrintAmount(all));
        popup.m_PositiveOption = offer("salvage_all", "");
    }
    UIGameUtility::ShowPopup(popup);
}
void Aircrafts_Aircraft::Salvage(const std::string& i_AircraftId) {
    // One flag picks both the function and its parameters, so they cannot drift apart: the call
    // for all carries no aircraftId.
    const bool bAll = i_AircraftId.empty();
    Purchase::Begin<GrantedRewardsResult>(
        m_Page,
        {.function = bAll ? &PlayFabHandlers::Main::ConvertAllExtraCards : &PlayFabHandlers::Main::ConvertExtraCards,
         .parameters = bAll ? Json::Object() : Json::Object({{"aircraftId", i_AircraftId}}),
         .title = "feature_name_salvage",
         .rewards = [](const auto& i_Result) { return i_Result.grantedRewards; }});
}

// --- its equipment ---

void Aircrafts_Equipment::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_AircraftEquipment>();
    if (!screen) return feature().GoBack();
    m_WhileHere.To(screen->onBackEvent(), [this] { feature().GoBack(); });
    // FollowCards only reacts to later changes, so the present state has to be set once by hand.
    ShowCardsOf(feature().choice.aircraftId);
    FollowCards();
    // The place was chosen on the aircraft page, which wrote it before it pushed this state.
    screen->SetData(feature().choice.aircraftId, feature().choice.place);
    screen->ShowImmediate();
}
void Aircrafts_Equipment::OnExitState() {
    m_WhileHere.Stop();
    Hide<UIContent_AircraftEquipment>();
}

// --- its traits ---

void Aircrafts_Traits::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Aircraft_TraitsLine>();
    if (!screen) return feature().GoBack();
    m_Page.Open();
    m_WhileHere.To(screen->onBackEvent(), [this] { feature().GoBack(); });
    m_WhileHere.To(screen->onUnlockEvent(), this, &Aircrafts_Traits::Unlock);
    m_WhileHere.To(screen->onDrawEvent(), this, &Aircrafts_Traits::Draw);
    // The traits fill the page without the aircraft on its stage.
    AircraftStage::Hide();
    const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(feature().choice.aircraftId);
    // The bar gets the vouchers that a draw can cost; without a traits line the list is empty.
    // FollowCards is not used here, as its handlers would set the bar to the cards instead.
    if (auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true))
        bar->SetState({.others = line ? Drawables::Vouchers(line->rerollPrices) : std::vector<Currency>()});
    // The trait picked on the aircraft page goes along with the aircraft, and both are set before
    // the screen is shown.
    screen->SetAircraftId(feature().choice.aircraftId, feature().choice.traitId);
    screen->ShowImmediate();
}
void Aircrafts_Traits::OnExitState() {
    m_WhileHere.Stop();
    m_Page.Close();
    Hide<UIContent_Aircraft_TraitsLine>();
}
// The index is sent together with the chosen aircraft, since it says nothing without it. The sound
// belongs to onDone, so it is not played at the click.
void Aircrafts_Traits::Unlock(int i_Index) {
    Purchase::Begin<CloudScriptResult>(
        m_Page,
        {.function = &PlayFabHandlers::Main::UnlockTrait,
         .parameters = Json::Object({{"aircraftId", feature().choice.aircraftId}, {"index", i_Index}}),
         .onDone = [](const auto&) { ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>("sounds/ui_skill").get(), 0.8f); }});
}
void Aircrafts_Traits::Draw(int i_Index, const UIElement_Drawable::Offer& i_Offer) {
    // Checked before anything spins, so a click during another purchase or without the means
    // starts no animation. An offer with a negative index skips the look at the currency and is
    // sent at once; one with index 1 and too little currency shows what is missing and sends
    // nothing.
    if (Purchase::IsRunning() || (i_Offer.index >= 0 && NeedCurrency::ShowIfMissing(i_Offer.price))) return;
    Ref<UIElement_Drawable> widget = UIManager::GetContentMain<UIContent_Aircraft_TraitsLine>(true)->panel();
    // Spins from the click on, to cover the wait for the answer.
    if (widget) widget->Spin();
    Purchase::Begin<DrawResult>(m_Page,
                                {.function = &PlayFabHandlers::Main::AircraftTraitsReroll,
                                 .parameters = Json::Object({{"aircraftId", feature().choice.aircraftId},
                                                             {"traitIndex", i_Index},
                                                             {"rerollPriceIndex", i_Offer.index}}),
                                 .onDone =
                                     [i_Index, offer = i_Offer](const DrawResult& i_Result) {
                                         // The offer is captured by copy because the result
                                         // arrives after the call has returned, when the reference
                                         // may be gone. KeptAfter combines that offer with the
                                         // result for the display.
                                         UIManager::GetContentMain<UIContent_Aircraft_TraitsLine>(true)->ShowDraw(
                                             i_Index, i_Result.values, offer.KeptAfter(i_Result));
                                     },
                                 .onEnded =
                                     [widget] {
                                         // The widget is tested again, because the wait lies
                                         // between the start of the spinning and this point.
                                         if (widget) widget->StopSpinning();
                                     }});
}

// --- its paints ---

void Aircrafts_Paints::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Aircraft_Skins>();
    if (!screen) return feature().GoBack();
    m_Page.Open();
    m_WhileHere.To(screen->onBackEvent(), [this] { feature().GoBack(); });
    m_WhileHere.To(screen->onBuyEvent(), this, &Aircrafts_Paints::Buy);
    screen->SetAircraft(feature().choice.aircraftId);
    // As with the traits, the bar shows the currencies that can be spent on this page in place of
    // the cards.
    if (auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true))
        bar->SetState({.others = UIContent_Aircraft_Skins::Currencies(feature().choice.aircraftId)});
    screen->ShowImmediate();
}
void Aircrafts_Paints::OnExitState() {
    m_WhileHere.Stop();
    m_Page.Close();
    Hide<UIContent_Aircraft_Skins>();
}
void Aircrafts_Paints::Buy(const std::string& i_SkinId) {
    const std::string& aircraft = feature().choice.aircraftId;
    const PTD_AircraftsSkin::Skin* skin = SkinsUtility::Find(aircraft, i_SkinId);
    // A skin that is unknown or has no price is not for sale, and the click ends here. A price of
    // 0 is something else: it skips the look at the currency and goes on to the purchase.
    if (!skin || !skin->price || (skin->price->amount > 0 && NeedCurrency::ShowIfMissing(*skin->price))) return;
    Purchase::Begin<BuyAircraftSkinResult>(
        m_Page, {.function = &PlayFabHandlers::AircraftSkins::BuySkin,
                 .parameters = Json::Object({{"aircraftId", aircraft}, {"skinId", i_SkinId}}),
                 .onDone = [](const BuyAircraftSkinResult& i_Result) { // what was bought is what one wants to see
                     ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>("sounds/ui_skill").get(), 0.8f);
                     // The skin to put on is read from the granted reward and not from the click,
                     // so the screen wears what was really given.
                     UIManager::GetContentMain<UIContent_Aircraft_Skins>(true)->PutOn(
                         SkinsUtility::Parse(i_Result.grantedReward.id).skinId);
                 }});
}

// --- the tree ---

void Aircrafts_TechTree::OnInitializeState() {
    // The decorators are added at initialization and not in OnEnterState, which runs again at
    // every visit and would add them anew.
    AddDecorator<FsmStateDecorator_TierUnlocked>();
    AddDecorator<FsmStateDecorator_UnlockedAircraft>();
    AddDecorator<FsmStateDecorator_PendingRewards>();
}
void Aircrafts_TechTree::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_TechTree>();
    if (!screen) return feature().GoBack();
    AircraftStage::Hide();
    // The tree is about no single aircraft, so the bar gets none.
    ShowCardsOf("");
    m_WhileHere.To(screen->onBackEvent(), [this] { feature().GoBack(); });
    m_WhileHere.To(screen->onAircraftSelectedEvent(), [this](const std::string& i_Id) {
        // The player comes back to this tree from the aircraft. With the flag cleared, the entry
        // below leaves the scroll position alone and he finds the place he left.
        feature().choice.bFromTop = false;
        feature().ShowAircraft(i_Id);
    });
    m_WhileHere.To(screen->onSkillTreeSelectedEvent(), [this](int i_Tier) {
        auto* menu = dynamic_cast<Menu_MainMenu*>(feature().ownerFsm());
        // Without the main menu as owner there is no skill tree to go to, and the choice stays
        // untouched.
        if (!menu) return;
        feature().choice.bFromTop = false;
        // The tier is chosen before the feature is opened, so that it opens on the right one.
        menu->GetFeature<MainMenu_SkillTree>().Choose(i_Tier);
        menu->OpenFromHere<MainMenu_SkillTree>();
    });
    screen->ShowImmediate();
    if (feature().choice.bFromTop) screen->ResetScroll();
    ScheduleRefresh();
}
void Aircrafts_TechTree::OnExitState() {
    // The pending request holds a plain pointer to this state, so it must not be left waiting when
    // the state is left.
    m_RequestHandle.Cancel();
    m_WhileHere.Stop();
    Hide<UIContent_TechTree>();
}
// Keeps at most one request waiting and renews it: when it runs, it updates the screen and asks
// for the next time. If the first aircraft comes at 12:00 and the one after it at 15:00, the run
// at 12:00 sets up the one for 15:00.
void Aircrafts_TechTree::ScheduleRefresh() {
    m_RequestHandle.Cancel();
    const DateTime next = TechTreeUtility::GetFirstAircraftComingSoonTimer();
    // A time that is not in the future ends the chain; a request for it would be due at once and
    // could repeat without pause.
    if (next <= GameTime::utcNowMain()) return;
    auto request = std::make_shared<ScheduledCustomActionRequest>([this] {
        if (auto* screen = UIManager::GetContentMain<UIContent_TechTree>(true)) screen->UpdateUI();
        ScheduleRefresh();
    });
    request->requestName = "RefreshTechTree";
    request->timestamp = next;
    m_RequestHandle = RequestsScheduler::PushRequestMain(request);
}

// --- the hangar ---

void Aircrafts_HangarSetup::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_AircraftSelection>();
    if (!screen) return feature().GoBack();
    AircraftStage::Hide();
    ShowCardsOf("");
    // The pause lasts as long as m_Pause holds it, that is, for the whole stay on this page;
    // OnExitState releases it by assigning an empty one.
    m_Pause = RequestsScheduler::PauseMain();
    m_WhileHere.To(screen->onBackEvent(), [this] { feature().GoBack(); });
    m_WhileHere.To(screen->onConfirmSelectedEvent(), [this, screen] {
        // The plan is handed to the routine by value, as it stood at the confirmation. A negative
        // selected slot becomes 0, so -1 makes the first slot the choice afterwards.
        StartRoutine(Apply(screen->planned(), std::max(0, screen->selectedSlot())), m_Apply);
    });
    // The plan starts as a list of who stands in the hangar now, so confirming without a change
    // leaves nothing for Apply to do in the slots.
    screen->SetPlan(ApplicationContext::userMain()->hangar().GetHangarAircraftIDs(), feature().choice.slotIndex);
    screen->ShowImmediate();
}
// Reads the hangar anew at each call, so an answer given after a wait is about the present state.
// A slot beyond the end of the list counts as different from the plan.
static bool StandsAt(size_t i_Slot, const std::string& i_AircraftId) {
    const std::vector<std::string> now = ApplicationContext::userMain()->hangar().GetHangarAircraftIDs();
    return i_Slot < now.size() && now[i_Slot] == i_AircraftId;
}
// With A, B, C in the hangar and A, C, B planned, slot 0 is skipped, and C and B are fetched
// before a slot is touched.
Routine Aircrafts_HangarSetup::Apply(std::vector<std::string> i_Planned, int i_Slot) {
    for (size_t i = 0; i < i_Planned.size(); ++i)
        if (!StandsAt(i, i_Planned[i])) co_await FetchAircraft(i_Planned[i]);
    // A second loop of its own: all waiting lies in the first, and nothing here suspends. If the
    // page is left during a download, no slot has been changed yet, so the hangar is never left
    // half rearranged by that.
    for (size_t i = 0; i < i_Planned.size(); ++i)
        if (!StandsAt(i, i_Planned[i])) ApplicationContext::userMain()->hangar().ModifyHangarSlot(int(i), i_Planned[i]);
    feature().choice.slotIndex = i_Slot;
    // The aircraft page should show who stands in the selected slot. If the slot lies beyond the
    // plan or is planned empty, the earlier aircraft stays chosen.
    if (size_t(i_Slot) < i_Planned.size() && !i_Planned[size_t(i_Slot)].empty())
        feature().choice.aircraftId = i_Planned[size_t(i_Slot)];
    // Comes last, because leaving the state stops m_Apply, the handle of this very routine; the
    // choice has to be written by then.
    feature().GoBack();
}
void Aircrafts_HangarSetup::OnExitState() {
    // Stopped on the way out, so that a routine still waiting for a download cannot alter the
    // hangar or go back a second time after the player has left.
    m_Apply.Stop();
    m_WhileHere.Stop();
    m_Pause = {};
    Hide<UIContent_AircraftSelection>();
}

} // namespace game

template struct engine::Class<game::Aircrafts_Aircraft>;
template struct engine::Class<game::Aircrafts_Equipment>;
template struct engine::Class<game::Aircrafts_TechTree>;
template struct engine::Class<game::Aircrafts_HangarSetup>;
