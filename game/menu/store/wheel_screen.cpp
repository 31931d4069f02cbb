/*
 * Runs the page where the wheel is turned, from the click to the taking of the prizes, with its
 * menu state and home button. Paid, free and film spins meet in Spin, which starts the disc and
 * asks the backend; Land saves the answer and gives the disc its stops, OnStopped moves one entry
 * at a time from m_ToLand to m_Won, and Take hands them over. Refresh redraws the page from
 * m_Shown, m_Counted and IsBusy, so state has to change before it is called. Prizes not taken lie
 * in the account preferences until the decorator makes them pending rewards.
 */
#include "game/menu/store/wheel_screen.h"

#include "engine/audio/audio_clip.h"
#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/audio/sfx_player.h"
#include "framework/backend/data_version.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/provide.h"
#include "game/app/common_popups.h"
#include "game/common/formats.h"
#include "game/economy/store/reward_worth.h"
#include "game/economy/store/rewards.h"
#include "game/menu/base/currency_info.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/price_sign.h"
#include "game/menu/base/reward_cards.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/store/wheel_toggle.h"
#include "game/meta/store/reward_display.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/pending_rewards.h"
#include "game/publisher/ads.h"
#include "game/requests/functions/store.h"

namespace game {

// --- a spin that is paid ---

void UIElement_SpinOffer::Visit(Fields& v) {
    v("title", m_Title);
    v("price", m_Price);
    v("currency", m_Currency);
    v("button", m_Button);
}
void UIElement_SpinOffer::OnEnabled() {
    // Passes itself along, so that one handler, Buy, can serve the whole row and still read the
    // cost of the button that was clicked.
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClickEvent.Raise(*this); });
}
Price UIElement_SpinOffer::price() const {
    // The price on the button, the check for missing currency and the flag sent by Buy rest on
    // this same choice; change it in one place and the player may be charged something other than
    // he saw.
    return WheelOfFortune::TakesAlternative(m_Cost) ? m_Cost.alternativePrice : m_Cost.price;
}
void UIElement_SpinOffer::SetData(const PTD_WheelRewardsEntry::SpinCost& i_Cost, bool i_bEnabled) {
    // Kept first, because price() below reads m_Cost and not the argument.
    m_Cost = i_Cost;
    std::string title = i_Cost.spinsAmount == 1 ? QLocalization::Get("wheel_spin_one")
                                                : QLocalization::Format("wheel_spin_many", i_Cost.spinsAmount);
    // The discount belongs to the normal price: a cost with 20 percent off shows it in the title,
    // but not while the alternative price is taken.
    if (i_Cost.discountPercentage > 0 && !WheelOfFortune::TakesAlternative(i_Cost))
        title += "  \u00B7  " + QLocalization::Format("offers_ribbon_discount", i_Cost.discountPercentage);
    Bind(m_Title, title);
    Bind(m_Price, AppUtils::PrintAmount(price().amount));
    PriceSign::Put(m_Currency.get(), CurrencyInfo::SignOf(price().currency));
    if (m_Button) m_Button->SetIsEnabled(i_bEnabled);
}

// --- what was won and not taken yet: also when the game ends before it was seen ---

static constexpr const char *c_WonThere = "wheel_won", *c_SeenWheels = "wheels_seen";
// Replaces what was saved before, so callers pass the whole sum and not just what is new. An empty
// list deletes the key, and then the hangar finds nothing to show.
static void RememberWon(const std::vector<Reward>& i_Won) {
    Json won = Json::Array();
    for (const Reward& reward : i_Won) won.Append(reward.ToJson());
    if (i_Won.empty())
        AccountPreferences::Delete(c_WonThere);
    else
        AccountPreferences::Set(c_WonThere, won.Write());
}
void FsmStateDecorator_UnseenSpins::OnStateEnter() {
    ZoFsmStateDecorator::OnStateEnter();
    Json won;
    // Text that cannot be parsed ends it here too, before anything is added or deleted.
    if (!AccountPreferences::Has(c_WonThere) || !Json::TryParse(AccountPreferences::Get(c_WonThere), won)) return;
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    for (const Json& json : won.elements()) {
        Reward reward;
        reward.Parse(json);
        // Set after Parse, so that the wheel counts as the source whatever the saved text says.
        reward.source.type = Reward::SourceType::WheelOfFortune;
        pending.AddPendingReward(reward, false);
    }
    // Once handed over the saved copy has to go, or the next entry into this state would add the
    // same rewards again. Listeners are told after that, once for the whole list.
    AccountPreferences::Delete(c_WonThere);
    pending.NotifyChanges();
}

// --- the screen ---

void UIContent_WheelOfFortune::Flight::Visit(Fields& v) {
    v("animator", animator);
    v("flying", flying);
    v("way", way);
}
void UIContent_WheelOfFortune::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("wheel", m_Wheel);
    v("toggles", m_Toggles);
    v("toggleGrid", m_ToggleGrid);
    v("background", m_Background);
    v("timer", m_Timer);
    v("spinsLeft", m_SpinsLeft);
    v("chances", m_Chances);
    v("special", m_SpecialRoot);
    v("specialLabel", m_SpecialLabel);
    v("specialCount", m_SpecialCount);
    v("specialBar", m_SpecialBar);
    v("won", m_WonRoot);
    v("wonHint", m_WonHint);
    v("wonCards", m_WonCards);
    v("takeButton", m_TakeButton);
    v("freeButton", m_FreeButton);
    v("freeLabel", m_FreeLabel);
    v("filmButton", m_FilmButton);
    v("hurryButton", m_HurryButton);
    v("offers", m_Offers);
    v("buttons", m_Buttons);
    v("flight", m_Flight);
    v("specialFlight", m_SpecialFlight);
    v("specialReward", m_Special);
    v("wonTitle", m_WonTitle);
    v("jackpotSparks", m_JackpotSparks);
}

// What the wheel will bring is the player's already, and is told when it stops.
static void HoldTopBar(bool i_bHold) {
    // Spin holds the bar, and Refresh lets go as soon as nothing is busy. ContentWillDisappear
    // lets go in any case, so that leaving in the middle of a spin does not keep the bar held on
    // other screens.
    if (auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true)) bar->Hold(i_bHold);
}
static std::optional<Wheel> FindWheel(const std::string& i_EventId) { // while it turns
    // Looks among the wheels offered at this moment. An empty result for a known id therefore
    // means that its event is gone, which OnUpdate takes as the end of it.
    for (Wheel& wheel : WheelOfFortune::GetAll())
        if (wheel.event->id == i_EventId) return std::move(wheel);
    return {};
}
void UIContent_WheelOfFortune::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    const std::vector<Wheel> wheels = WheelOfFortune::GetAll();
    // ContentDidAppear listens to the toggles and offers that exist by then, so they are provided
    // here, and with every wheel in mind: the player may switch to one with more offers than the
    // first.
    Provide(m_Toggles, wheels.size());
    for (const Wheel& each : wheels) Provide(m_Offers, each.content->spinCosts.size());
    m_Page.Open();
    m_Won.clear();
    m_WonSpins = 0;
    m_bFreeShown = false;
    m_ToLand.clear();
    m_bTaking = false;
    if (m_Wheel) m_Wheel->Reset();
    // The wish is used up by this appearance; the next one without BeginWith starts with the
    // current wheel. The same happens if the wanted event has ended in the meantime.
    auto wheel = FindWheel(std::exchange(m_Wanted, ""));
    if (!wheel) wheel = WheelOfFortune::GetCurrent();
    if (wheel) Show(*wheel);
}
void UIContent_WheelOfFortune::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_Wheel, &UIElement_WheelOfFortune::onStoppedEvent, this, &UIContent_WheelOfFortune::OnStopped);
    // OnStopped refreshes as well, but if the disc still counts as spinning during its last stop,
    // the buttons stay disabled there. This later refresh is the one that finds it at rest.
    m_WhileShown.To(m_Wheel, &UIElement_WheelOfFortune::onAllStoppedEvent, this, &UIContent_WheelOfFortune::Refresh);
    m_WhileShown.To(m_TakeButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_WheelOfFortune::Take);
    m_WhileShown.To(m_HurryButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_Wheel->Hurry(); });
    // Free spins need no look at the player's currency, and Spin itself adds the id of the wheel.
    m_WhileShown.To(m_FreeButton, &ZoNGUIButtonHandle::onClickEvent,
                    [this] { Spin(PlayFabHandlers::Main::SpinWheelFree, Json::Object()); });
    m_WhileShown.To(m_FilmButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_WheelOfFortune::WatchFilm);
    for (const auto& toggle : m_Toggles)
        m_WhileShown.To(toggle, &UIElement_WheelOfFortune_EventToggle::onButtonClick, this,
                        &UIContent_WheelOfFortune::Choose);
    for (const auto& offer : m_Offers)
        m_WhileShown.To(offer, &UIElement_SpinOffer::onClickEvent, this, &UIContent_WheelOfFortune::Buy);
}
void UIContent_WheelOfFortune::ContentWillDisappear() {
    UIContent_Screen::ContentWillDisappear();
    m_Page.Close();
    HoldTopBar(false);
    for (const Flight& flight : {m_Flight, m_SpecialFlight})
        if (flight.animator) flight.animator->StopAnimation();
}

bool UIContent_WheelOfFortune::IsBusy() const {
    // The phases of a spin overlap: the request may have ended while the disc is still turning,
    // and after that the rewards may be on show. Spin, Take, Choose and the reload in OnUpdate
    // wait for all three, since each of them would disturb what is still being shown.
    return m_bTaking || Purchase::IsRunning() || (m_Wheel && m_Wheel->IsSpinning());
}

static bool IsNew(const Wheel& i_Wheel) {
    // Show sets this mark, so a wheel stays new until it has been opened once.
    return !AccountPreferences::IsMarked(c_SeenWheels, i_Wheel.event->id);
}
static bool DoesFilmWait(const Wheel& i_Wheel) {
    // For the red dot alone, hence the two flags. The film button in Refresh asks just for films
    // left and an available ad, and so works with the dots switched off.
    return FeaturesFlagsUtility::IsEnabled(Feature::RedDots) &&
           FeaturesFlagsUtility::IsEnabled(Feature::RedDots_WheelOfFortuneSpin) && i_Wheel.HasFilmsLeft() &&
           Ads::IsAvailable(AdsPlacementType::WheelOfFortuneSpin);
}
static std::string TitleOf(const Wheel& i_Wheel) {
    // A translationKey of "spring" gives the text key "wheel_spring_name".
    return QLocalization::Get("wheel_" + i_Wheel.event->translationKey + "_name");
}
void UIContent_WheelOfFortune::ShowToggles() {
    const std::vector<Wheel> wheels = WheelOfFortune::GetAll();
    m_ToggleEvents.clear();
    // Entry i belongs to toggle i. Choose goes back from the widget to its event by this index, so
    // both lists must keep the same order.
    for (const Wheel& wheel : wheels) m_ToggleEvents.push_back(wheel.event->id);
    UIBinder::BindActive(m_ToggleGrid, wheels.size() > 1);
    for (size_t i = 0; i < m_Toggles.size(); ++i) {
        UIBinder::BindActive(m_Toggles[i], i < wheels.size());
        // Spare toggles have been hidden by the line above and get no data.
        if (!m_Toggles[i] || i >= wheels.size()) continue;
        m_Toggles[i]->SetData({TitleOf(wheels[i]), wheels[i].event->dateRange.toDate});
        m_Toggles[i]->SetSelected(wheels[i].event->id == m_Shown->event->id);
        // Show marks its wheel as seen before it refreshes, so opening a wheel takes this sign off
        // its own toggle.
        m_Toggles[i]->SetNewWidgetVisible(IsNew(wheels[i]));
        m_Toggles[i]->SetAdsNotificationCounterVisible(DoesFilmWait(wheels[i]));
    }
    if (m_ToggleGrid) m_ToggleGrid->Reposition();
}
void UIContent_WheelOfFortune::Choose(UIElement_WheelOfFortune_EventToggle& i_Toggle) {
    if (IsBusy()) return; // it turns, and what it stops at is not told yet
    // The toggle is found by its address, and its wheel is looked up afresh, because the event may
    // have ended since the row was drawn. Then the click does nothing.
    for (size_t i = 0; i < m_Toggles.size() && i < m_ToggleEvents.size(); ++i)
        if (m_Toggles[i].get() == &i_Toggle)
            if (const auto wheel = FindWheel(m_ToggleEvents[i])) return Show(*wheel);
}
void UIContent_WheelOfFortune::Show(const Wheel& i_Wheel) {
    // New content under the same event counts as another wheel too, since its slices may differ.
    const bool bOther = !m_Shown || m_Shown->event->id != i_Wheel.event->id || m_Shown->content != i_Wheel.content;
    m_Shown = i_Wheel;
    m_Counted = i_Wheel.mine;
    // The slices are set again when the wheel is another one or at rest; the same wheel keeps its
    // slices while it turns towards them.
    if (bOther || (m_Wheel && !m_Wheel->IsSpinning())) m_Wheel->SetSlices(i_Wheel.content->slices);
    SetTitle(TitleOf(i_Wheel));
    if (m_Background) m_Background->Set(i_Wheel.GetPictureUrl());
    AccountPreferences::Mark(c_SeenWheels, i_Wheel.event->id);
    ShowTopBar();
    Refresh();
}
// With the currencies of their own that this wheel takes.
void UIContent_WheelOfFortune::ShowTopBar() {
    auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true);
    if (!bar) return;
    UIContent_TopBar::State state;
    // Both prices of each offer are looked at, but a currency enters once: three offers that cost
    // the same custom currency add one entry. Currencies of other kinds are left out.
    for (const auto& cost : m_Shown->content->spinCosts)
        for (const Currency& currency : {cost.price.currency, cost.alternativePrice.currency})
            if (currency.kind() == Currency::Custom &&
                std::find(state.others.begin(), state.others.end(), currency) == state.others.end())
                state.others.push_back(currency);
    // Show comes here after each change of data, so an equal state is not set again.
    if (!(bar->currentState() == state)) bar->SetState(state);
}

static std::string ChancesInWords(const PTD_WheelRewardsEntry& i_Content) {
    std::map<WheelRewardRarity, double> chances;
    const std::vector<double> each = WheelOfFortune::GetChances(i_Content);
    // Relies on chance i belonging to slice i. Slices of one rarity are added up: two of 0.05 give
    // a single entry of 0.1.
    for (size_t i = 0; i < each.size(); ++i) chances[i_Content.slices[i].rarity] += each[i];
    std::string text;
    // Backwards through the map, so the highest rarity value comes first. Percentages keep one
    // decimal: 0.1234 becomes 123 after rounding, then 12.3.
    for (auto kind = chances.rbegin(); kind != chances.rend(); ++kind)
        text += (text.empty() ? "" : "   ") + QLocalization::Get("wheel_rarity_" + ToLower(NameOf(kind->first))) + " " +
                QLocalization::Format("wheel_percent", FormatValue(std::round(kind->second * 1000) / 10).text);
    return text;
}
// While several spins are shown one after the other, how many are still to come.
std::string UIContent_WheelOfFortune::TextBelow() const {
    // The spin now turning counts as one to come. Of ten spins it says 10 until the first stop,
    // then 9 and so on down to 2; for the last one the chances are back. Before the answer
    // m_ToLand is empty, and the chances stay.
    const bool bSeveral = m_Wheel && m_Wheel->IsSpinning() && m_ToLand.size() > 1;
    return bSeveral ? QLocalization::Format("wheel_spins_to_come", int(m_ToLand.size()))
                    : ChancesInWords(*m_Shown->content);
}
void UIContent_WheelOfFortune::Refresh() {
    if (!m_Shown) return;
    // OnUpdate compares with this and reloads the wheel when the data has changed since.
    m_SeenVersion = DataVersion::Now();
    const PTD_WheelRewardsEntry& content = *m_Shown->content;
    const bool bReady = !IsBusy();
    if (bReady) HoldTopBar(false);
    // Read from the documents just while nothing is busy. During a spin they may already hold the
    // whole result, while m_Counted moves on stop by stop; reading them earlier would tell what is
    // still to come.
    if (bReady)
        if (const auto wheel = FindWheel(m_Shown->event->id)) m_Counted = wheel->mine;
    ShowToggles();
    // A copy with the player's own count put in, so that the spins left agree with what the wheel
    // has shown so far and m_Shown stays as it was.
    Wheel now = *m_Shown;
    now.mine = m_Counted;
    const int freeSpins = now.FreeSpinsLeft(), spins = now.SpinsLeft();

    UIBinder::BindActive(m_FreeButton, freeSpins > 0);
    if (m_FreeButton) m_FreeButton->SetIsEnabled(bReady);
    UIBinder::Bind(m_FreeLabel, QLocalization::Format("wheel_spin_free", freeSpins));
    UIBinder::BindActive(
        m_FilmButton, freeSpins == 0 && now.HasFilmsLeft() && Ads::IsAvailable(AdsPlacementType::WheelOfFortuneSpin));
    if (m_FilmButton) m_FilmButton->SetIsEnabled(bReady);
    // The exchange runs first and gives the old value; the second half then reads the new one. So
    // this is true just in the refresh where the free spins run out: from 1 to 0 it is true, at
    // the next refresh with 0 it is false.
    const bool bLastFreeGone = std::exchange(m_bFreeShown, freeSpins > 0) && !m_bFreeShown;
    // Offers stand back as long as there are free spins. An offer for more spins than are left is
    // shown but disabled: ten spins with 4 left cannot be clicked.
    for (size_t i = 0; i < m_Offers.size(); ++i) {
        const bool bThere = freeSpins == 0 && i < content.spinCosts.size();
        if (bThere) m_Offers[i]->SetData(content.spinCosts[i], bReady && content.spinCosts[i].spinsAmount <= spins);
        if (bLastFreeGone) m_Offers[i]->Rest(); // it comes under the same cursor
        UIBinder::BindActive(m_Offers[i], bThere);
    }
    if (m_Buttons) FitIntoPlace(*m_Buttons);
    // INT32_MAX means that there is no limit to tell, so the label stays empty.
    UIBinder::Bind(m_SpinsLeft, spins == INT32_MAX ? "" : QLocalization::Format("wheel_spins_left", spins));
    UIBinder::Bind(m_Chances, TextBelow());
    // Needs the answer as well as the turning: before Land there is no last place to hurry to.
    UIBinder::BindActive(m_HurryButton, m_Wheel && m_Wheel->IsSpinning() && !m_ToLand.empty());
    ShowProgress();
    ShowWon();
}
void UIContent_WheelOfFortune::ShowProgress() {
    const auto& special = m_Shown->content->specialReward;
    UIBinder::BindActive(m_SpecialRoot, special.requiredSpins > 0);
    // Keeps zero and negative numbers away from the clamp and the division below.
    if (special.requiredSpins < 1) return;
    // With 27 spins made, the last special reward at spin 20 and 10 required, 7 are done and 3
    // remain. The clamp keeps the bar between empty and full whatever the two counters say.
    if (m_Special) m_Special->SetPossibleReward(UIReward(special.reward));
    const int done =
        std::clamp(m_Counted.numSpins - m_Counted.lastSpecialRewardClaimedSpinNumber, 0, special.requiredSpins);
    UIBinder::Bind(m_SpecialLabel,
                   QLocalization::Format("wheel_special", RewardDisplay::GetName(UIReward(special.reward)),
                                         special.requiredSpins - done));
    UIBinder::Bind(m_SpecialCount, Format("{0}/{1}", done, special.requiredSpins));
    UIBinder::Bind(m_SpecialBar, float(done) / float(special.requiredSpins));
}
void UIContent_WheelOfFortune::ShowWon() {
    UIBinder::BindActive(m_WonRoot, !m_Won.empty());
    UIBinder::BindActive(m_WonHint, m_Won.empty());
    // With nothing won the cards keep their old content, as their root is hidden anyway.
    if (m_WonCards && !m_Won.empty()) m_WonCards->SetRewards(m_Won);
    // Else the sum beside the wheel reads as what the last spin brought.
    UIBinder::Bind(m_WonTitle, m_WonSpins > 1 ? QLocalization::Format("wheel_won_together", m_WonSpins) : "");
    if (m_TakeButton) m_TakeButton->SetIsEnabled(!IsBusy());
}

void UIContent_WheelOfFortune::Buy(UIElement_SpinOffer& i_Offer) {
    // The order matters: while busy, no popup about missing currency may come up either.
    if (IsBusy() || NeedCurrency::ShowIfMissing(i_Offer.price())) return;
    // The backend is told the step and which of its two prices is meant, not the amount.
    Spin(PlayFabHandlers::Main::SpinWheel,
         Json::Object({{"step", i_Offer.cost().step},
                       {"isAlternativePrice", WheelOfFortune::TakesAlternative(i_Offer.cost())}}));
}
void UIContent_WheelOfFortune::WatchFilm() {
    if (IsBusy()) return;
    // The page may be gone when the film ends, hence the reference that is checked. Spin asks
    // IsBusy once more, since that too may have changed meanwhile. A film not watched to its end
    // starts nothing.
    Ads::Watch(AdsPlacementType::WheelOfFortuneSpin, [self = Ref<UIContent_WheelOfFortune>(this)](bool i_bWatched) {
        if (i_bWatched && self) self->Spin(PlayFabHandlers::Main::SpinWheelAds, Json::Object());
    });
}
void UIContent_WheelOfFortune::Spin(const CloudScriptFunctionKey& i_Function, Json i_Parameters) {
    if (IsBusy() || !m_Shown) return;
    i_Parameters.Set("id", m_Shown->event->id);
    // Before the request, so that a changed balance does not give the prize away in the bar. The
    // disc starts at once as well and turns without a goal until Land names the stops; from then
    // on IsBusy is true and a second click is refused.
    HoldTopBar(true);
    m_Wheel->Spin();
    Purchase::Begin<SpinsResult>(m_Page, {.function = &i_Function,
                                          .parameters = std::move(i_Parameters),
                                          .title = "wheel_won",
                                          .rewards = [](const SpinsResult& r) { return r.AllRewards(); },
                                          .onDone = [this](const SpinsResult& r) { Land(r); },
                                          .onEnded =
                                              [this] {
                                                  // Without entries to land the disc has no place to
                                                  // brake for and would go on turning. After a good
                                                  // answer Land has filled m_ToLand, and the disc is
                                                  // left to finish.
                                                  if (m_ToLand.empty()) m_Wheel->Reset(); // refused, or given up
                                                  Refresh();
                                              },
                                          .source = Reward::SourceType::WheelOfFortune,
                                          .bShownByPage = true});
    Refresh();
}
void UIContent_WheelOfFortune::Land(const SpinsResult& i_Result) {
    // What is saved is the sum of prizes not yet taken and the whole answer, because RememberWon
    // overwrites. It is saved before the first stop, so leaving while the wheel turns loses
    // nothing. m_Won itself is left alone, as OnStopped adds to it one spin at a time.
    std::vector<Reward> all = m_Won;
    const std::vector<Reward> fresh = i_Result.AllRewards();
    all.insert(all.end(), fresh.begin(), fresh.end());
    RewardUtility::MergeRewards(all);
    RememberWon(all);
    m_ToLand.assign(i_Result.entries.begin(), i_Result.entries.end());
    std::vector<int> slices;
    // One stop per entry and in the same order, since OnStopped pairs each stop with the front of
    // m_ToLand. A slice won twice therefore stands here twice.
    for (const SpinResultEntry& entry : m_ToLand) slices.push_back(entry.wheelRewardIndex);
    m_Wheel->StopAt(slices);
}

void UIContent_WheelOfFortune::Fly(const Flight& i_Flight, const Reward& i_Reward, Transform* i_From) {
    // The flight is just for show. The prize is in m_Won before it starts, so a missing part skips
    // the picture and nothing else.
    if (!i_Flight.animator || !i_Flight.flying || !m_WonCards || !i_From) return;
    constexpr float c_Time = 0.6f; // s
    // The next stop may come while the last picture is still under way; the animator is stopped
    // before its data is changed.
    i_Flight.animator->StopAnimation();
    i_Flight.flying->SetPossibleReward(UIReward(i_Reward));
    auto& data = i_Flight.animator->animationData;
    data.bAnimateTransform = data.bAnimateAlpha = true;
    data.fromTransform = i_From;
    data.toTransform = &m_WonCards->transform();
    data.way = i_Flight.way;
    if (i_Flight.way) {
        // The way leaves sideways and arrives straight up or down. From (0, 0) to (10, -5) the
        // tangents are (6, 0) and (0, -3).
        const Vector3 from = data.fromTransform->position(), to = data.toTransform->position();
        const Vector3 aside((to.x - from.x) * 0.6f, 0), down(0, (to.y - from.y) * 0.6f);
        CubicBezier way;
        CubicBezierFunctionLibrary::BuildFromPointsAndTangents(from, aside, to, down, way); // it falls into place
        i_Flight.way->SetCubicBezier(way);
    }
    data.toAlpha = 0.2f;
    data.animationTime = c_Time;
    i_Flight.animator->StartAnimation();
}
void UIContent_WheelOfFortune::OnStopped(int i_Slice) {
    if (m_ToLand.empty()) return;
    // A copy and not a reference, because pop_front destroys the entry.
    const SpinResultEntry landed = m_ToLand.front();
    m_ToLand.pop_front();
    // Counted up before the special reward is noted, so that it is noted at this very spin. Going
    // from 29 to 30 with a special reward sets both numbers to 30, and the progress starts again
    // at 0.
    ++m_Counted.numSpins;
    ++m_WonSpins;
    if (!landed.specialGrantedRewards.empty()) m_Counted.lastSpecialRewardClaimedSpinNumber = m_Counted.numSpins;
    for (const auto* rewards : {&landed.grantedRewards, &landed.specialGrantedRewards})
        m_Won.insert(m_Won.end(), rewards->begin(), rewards->end());
    RewardUtility::MergeRewards(m_Won);

    const auto& slices = m_Shown->content->slices;
    // A negative index turns into a huge size_t and fails the comparison, so one check covers both
    // ends.
    const bool bJackpot =
        size_t(i_Slice) < slices.size() && slices[size_t(i_Slice)].rarity == WheelRewardRarity::Jackpot;
    if (bJackpot && m_JackpotSparks) m_JackpotSparks->Play();
    ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>(bJackpot ? "sounds/wheel_jackpot" : "sounds/wheel_stop").get(), 0.8f);
    if (size_t(i_Slice) < slices.size()) Fly(m_Flight, slices[size_t(i_Slice)].reward, m_Wheel->GetPictureOf(i_Slice));
    if (!landed.specialGrantedRewards.empty() && m_Special)
        Fly(m_SpecialFlight, m_Shown->content->specialReward.reward, &m_Special->transform());
    Refresh();
}

void UIContent_WheelOfFortune::Take() {
    if (IsBusy() || m_Won.empty()) return;
    // Set before the refresh, which then disables the buttons while the rewards are on show.
    m_bTaking = true;
    m_WonSpins = 0;
    // From here the rewards screen shows them. If the saved copy stayed, the hangar would show the
    // same prizes a second time.
    RememberWon({});
    Refresh();
    // m_Won is emptied just now, after the refresh, so the cards beside the wheel stay in place
    // behind the rewards screen. The refresh when it closes hides them.
    UIContent_Rewards::ShowRewards(QLocalization::Get("wheel_won"), std::exchange(m_Won, {}),
                                   [self = Ref<UIContent_WheelOfFortune>(this)] {
                                       if (!self) return;
                                       self->m_bTaking = false;
                                       self->Refresh();
                                   });
}

void UIContent_WheelOfFortune::OnUpdate() {
    UIContent_Screen::OnUpdate();
    // Looks twice a second at most, as it goes through all the wheels.
    if (currentTargetState() != TargetState::Visible || Clock::realtime() < m_NextLook) return;
    m_NextLook = Clock::realtime() + 0.5;
    if (!m_Shown) return;
    // With a toDate of 12:00:00 the countdown runs to 12:00:01.
    const DateTime end = m_Shown->event->dateRange.toDate.AddSeconds(1); // its last second belongs to it
    UIBinder::Bind(m_Timer, TimeUtility::GetToFutureFormattedDifference(end));
    // An event that ends during a spin is not declared over until the wheel has stopped and its
    // prizes can be seen.
    if (IsBusy()) return;
    const auto wheel = FindWheel(m_Shown->event->id);
    if (!wheel) return TellThatItIsOver();
    // A different number of wheels means that one has come or gone, a different version that the
    // data has changed. Show brings both up to date, so this does not repeat by itself.
    if (WheelOfFortune::GetAll().size() != m_ToggleEvents.size() || m_SeenVersion != DataVersion::Now()) Show(*wheel);
}
void UIContent_WheelOfFortune::TellThatItIsOver() {
    // Without a shown wheel OnUpdate stops before its check, so the popup opens once and not every
    // half second. Spin and Refresh do nothing either until Show is called again.
    m_Shown.reset();
    const bool bAnother = WheelOfFortune::GetCurrent().has_value();
    CommonPopups::ShowInformationPopupKeysProceed(
        "wheel_expired_title", bAnother ? "wheel_expired_another" : "wheel_expired_message",
        [self = Ref<UIContent_WheelOfFortune>(this)] {
            if (!self || self->currentTargetState() != TargetState::Visible) return;
            // Asked again instead of trusting bAnother: the popup may have stood open long enough
            // for the other wheel to end or a new one to begin.
            if (const auto next = WheelOfFortune::GetCurrent()) return self->Show(*next);
            self->ContentBackNavigation(); // what was won is shown in the hangar
        });
}

// --- its state in the menu, and the way there ---

void MainMenu_WheelOfFortune::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_WheelOfFortune>();
    if (!screen || !WheelOfFortune::GetCurrent()) return Return();
    m_WhileHere.To(screen->onBackEvent(), [this] { Return(); });
    // Before ShowImmediate, because ContentWillAppear reads the wish. The top bar too is brought
    // up first, so that it is there when the page sets its currencies.
    screen->BeginWith(std::exchange(m_Wanted, ""));
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) bar->ShowImmediate();
    screen->ShowImmediate();
}
void MainMenu_WheelOfFortune::OnExitState() {
    // Stops listening before hiding, so that a back event raised on the way out cannot lead to
    // Return again.
    m_WhileHere.Stop();
    Hide<UIContent_WheelOfFortune>();
}

static const HomeButton s_Wheel({.name = "wheel",
                                 .icon = "icon wheel",
                                 .place = HomePlace::Runs,
                                 .features = {Feature::WheelOfFortune},
                                 .ends = []() -> std::optional<DateTime> {
                                     const auto wheel = WheelOfFortune::GetCurrent();
                                     return wheel ? std::optional(wheel->event->dateRange.toDate) : std::nullopt;
                                 },
                                 .badge =
                                     [] {
                                         HomeBadge badge;
                                         for (const Wheel& wheel : WheelOfFortune::GetAll()) {
                                             // Free spins add up over the wheels: 1 and 2 make 3.
                                             // The other value is a yes or no, and two new wheels
                                             // still give 1.
                                             badge.toTake += wheel.FreeSpinsLeft();
                                             badge.unseen |= int(IsNew(wheel) || DoesFilmWait(wheel));
                                         }
                                         return badge;
                                     },
                                 .bTurns = true,
                                 .event = "WheelOfFortune",
                                 .open = [](Menu_MainMenu& io_Menu) { io_Menu.Open<MainMenu_WheelOfFortune>(); }});

} // namespace game

// Explicit instantiations have to stand in a namespace that encloses the template, so they come
// after namespace game is closed.
template struct engine::Class<game::UIElement_SpinOffer>;
template struct engine::Class<game::UIContent_WheelOfFortune>;
template struct engine::Class<game::MainMenu_WheelOfFortune>;
template struct engine::Class<game::FsmStateDecorator_UnseenSpins>;
