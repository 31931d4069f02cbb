/*
 * Fills the bar from the player's data and from the State a screen sets, and counts experience up
 * after a match. SetState, appearing, data events and the end of a hold all lead to UpdateUI,
 * which reads the figures anew but does nothing while the bar is held. Experience has a path of
 * its own: CheckLevelUp hands the earlier total to HandleExpModified, OnUpdate moves the shown
 * figure on, and ShowExp draws it. Clicks on profile, settings and trophies are only raised as
 * events, so a button without subscribers is disabled. CheckLevelUp also notes who may be asked
 * for a name, which s_Name reads later.
 */
#include "game/menu/base/top_bar.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/backend/balances.h"
#include "framework/backend/data_version.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/formats.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/menu/base/avatar.h"
#include "game/menu/base/change_name_popup.h"
#include "game/menu/base/home_buttons.h"
#include "game/menu/base/top_bar_currency.h"
#include "game/menu/base/unasked.h"
#include "game/meta/profile/socials.h"
#include "game/meta/store/chests.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/titledata/configs.h"
#include "game/titledata/datasets.h"
#include "game/titledata/profile/progress.h"
#include "game/userdata/match/results.h"
#include "game/userdata/profile/player.h"
#include "game/userdata/store/currencies.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

// The keys do not always match the members: "soft" is m_VcsCurrency, "premium" is m_VcpCurrency,
// and "other" is the template that ShowOthers copies.
void UIContent_TopBar::Visit(Fields& v) {
    UIContent::Visit(v);
    v("profile", m_PlayerProfile);
    v("avatar", m_Avatar);
    v("profileButton", m_ProfileButton);
    v("profileBadge", m_ProfileBadge);
    v("playerName", m_PlayerName);
    v("playerLevel", m_PlayerLevel);
    v("expBar", m_ExpBar);
    v("expTip", m_ExpTip);
    v("levelUpSound", m_LevelUpSound);
    v("soft", m_VcsCurrency);
    v("premium", m_VcpCurrency);
    v("other", m_OtherCurrency);
    v("trophies", m_TrophiesInfo);
    v("trophiesButton", m_TrophiesButton);
    v("cards", m_Cards);
    v("tokens", m_Tokens);
    v("vouchers", m_Vouchers);
    v("vouchersLabel", m_VouchersLabel);
    v("settingsButton", m_SettingsButton);
    v("settingsBadge", m_SettingsBadge);
    v("table", m_Table);
}

void UIContent_TopBar::SetState(const State& i_State) {
    m_CurrentState = i_State;
    // A state set while the bar is not shown is only kept, as ContentWillAppear draws it later.
    if (currentTargetState() == TargetState::Visible) UpdateUI();
}

void UIContent_TopBar::Hold(bool i_bHold) {
    // A repeated call changes nothing. The release draws everything, since each UpdateUI during
    // the hold returned early and a state set meanwhile was only stored.
    if (std::exchange(m_bHeld, i_bHold) == i_bHold) return;
    if (!i_bHold) return UpdateUI();
    // Nobody buys on the way while the figures stand still.
    for (const auto& currency : {m_VcsCurrency, m_VcpCurrency, m_Cards, m_Tokens})
        if (currency) currency->Rest();
    // The pages cleared here come back with the next Show, ShowCards or ShowTokens, which UpdateUI
    // calls after the release.
    for (const auto& currency : m_Others) currency->Rest();
}
void UIContent_TopBar::UpdateUI() {
    if (m_bHeld) return;
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    const int vouchers = GamePlayFab::Get<PUD_CustomCurrencies>()->GetAmount(ChestsUtility::c_VoucherCurrency);
    auto show = [](const Ref<SceneObject>& i_Place, bool i_bShown, const Ref<TextLabel>& i_Label, int i_Amount) {
        UIBinder::BindActive(i_Place, i_bShown);
        UIBinder::Bind(i_Label, AppUtils::PrintAmount(i_Amount));
    };
    UIBinder::BindActive(m_PlayerProfile, m_CurrentState.bPlayerProfile);
    UIBinder::Bind(m_PlayerName, user->PlayerName());
    if (m_Avatar) m_Avatar->Set(GamePlayFab::Get<PUD_Avatars>()->current);
    UIBinder::BindActive(m_VcsCurrency, m_CurrentState.bSoftCurrency);
    UIBinder::BindActive(m_VcpCurrency, m_CurrentState.bPremiumCurrency);
    if (m_VcsCurrency) m_VcsCurrency->Show(Currency::Silver);
    if (m_VcpCurrency) m_VcpCurrency->Show(Currency::Gold);
    ShowOthers();
    if (m_TrophiesButton) { // before the leagues open they are a number
        m_TrophiesButton->Refresh();
        // The button works only while Refresh has left it active and somebody listens for the
        // feature. Refresh therefore has to come first.
        const bool bLeadsOn = m_TrophiesButton->object().activeSelf() && m_OnFeatureSelectedEvent.HasSubscribers();
        if (auto* button = m_TrophiesButton->GetComponent<ZoNGUIButtonHandle>()) button->SetIsEnabled(bLeadsOn);
    }
    UIBinder::BindActive(m_TrophiesInfo, m_CurrentState.bTrophies);
    UIBinder::BindActive(m_Cards, !m_CurrentState.aircraftId.empty());
    if (m_Cards && !m_CurrentState.aircraftId.empty())
        m_Cards->ShowCards(AircraftCurrencyUtility::GetAircraftCards(m_CurrentState.aircraftId));
    // Tokens need both an aircraft on show and title data in which something costs them, so they
    // may stay hidden while the cards are shown.
    const bool bTokens = !m_CurrentState.aircraftId.empty() && ApplicationContext::datasetsMain()->CostsTokens();
    UIBinder::BindActive(m_Tokens, bTokens);
    if (m_Tokens && bTokens) m_Tokens->ShowTokens(AircraftCurrencyUtility::GetTokens());
    // Vouchers the state asks for stay hidden at zero, unlike the currencies, which are shown with
    // whatever amount there is.
    show(m_Vouchers, m_CurrentState.bVouchers && vouchers > 0, m_VouchersLabel, vouchers);
    UIBinder::BindActive(m_SettingsButton, m_CurrentState.bSettings && m_OnSettingsSelectedEvent.HasSubscribers());
    if (m_SettingsBadge) m_SettingsBadge->SetCounters(SocialsUtility::HasNews(), 0);
    const HomeButton* profile = HomeButton::Find("profile");
    const bool bHasPage = profile && profile->IsOpen();
    if (m_ProfileButton) m_ProfileButton->SetIsEnabled(bHasPage && m_OnPlayerProfileSelectedEvent.HasSubscribers());
    if (m_ProfileBadge) m_ProfileBadge->SetCounters(0, bHasPage ? profile->options().badge().toTake : 0);
    // While a count is running, m_ShownExp is zero or more and OnUpdate draws the bar. Drawing the
    // full total here would make it jump to the end at the next data event.
    if (m_ShownExp < 0) ShowExp(user->statistics().Exp());
    // Comes last, when each part of the bar has been switched on or off and the copies for other
    // currencies exist.
    if (m_Table) m_Table->Reposition();
}

// Copies are made when a state needs more than there are, and are never removed: after a state
// with three currencies, one with a single currency shows the first copy and hides two. Without
// the template or the table nothing is copied.
void UIContent_TopBar::ShowOthers() {
    const std::vector<Currency>& shown = m_CurrentState.others;
    while (m_OtherCurrency && m_Table && m_Others.size() < shown.size()) {
        SceneObject* made = CopyBelow(m_OtherCurrency->object(), &m_Table->transform());
        // The template's index is read anew for each copy, as putting one in its place may move
        // the template.
        made->transform().SetSiblingIndex(m_OtherCurrency->transform().GetSiblingIndex());
        m_Others.emplace_back(made->GetComponent<UIElement_TopBarCurrency>());
    }
    for (size_t i = 0; i < m_Others.size(); ++i) {
        UIBinder::BindActive(m_Others[i], i < shown.size());
        if (i < shown.size()) m_Others[i]->Show(shown[i]);
    }
}

// Draws the level, the bar and the tip for any total, be it the real one or a step of the count.
// With a level starting at 1000, the next at 1500 and a total of 1200, gained is 200, span is 500
// and the bar stands at 0.4.
void UIContent_TopBar::ShowExp(int32_t i_Exp) {
    const PTD_Levels& levels = *GamePlayFab::Get<PTD_Levels>();
    const auto now = levels.GetCurrentLevel(i_Exp), next = levels.GetNextLevel(i_Exp);
    const int32_t level = levels.NumberFor(i_Exp), gained = now ? i_Exp - now->exp : 0;
    // Without a next level the span stays 0. That avoids a division by zero below and selects the
    // full bar and the text for the highest level.
    const int32_t span = now && next ? next->exp - now->exp : 0;
    UIBinder::Bind(m_PlayerLevel, QLocalization::Format("player_level", level));
    UIBinder::Bind(m_ExpBar, span > 0 ? Clamp01(float(gained) / float(span)) : 1);
    if (m_ExpTip)
        m_ExpTip->SetText(
            span > 0 ? QLocalization::Format("player_exp", AppUtils::PrintAmount(gained), AppUtils::PrintAmount(span))
                     : QLocalization::Get("profile_rank_max_level"));
    // The sound needs an earlier level to compare with. A shown level of 0 means there is none, so
    // the first drawing is silent.
    if (m_ShownLevel > 0 && level > m_ShownLevel && m_LevelUpSound) m_LevelUpSound->Play();
    m_ShownLevel = level;
}
// Starts the count at the old total. From 100 to 400 the rate is 300 / 1.5 = 200 a second, so
// after half a second the bar shows 200, however large the gain is in other cases.
void UIContent_TopBar::HandleExpModified(int32_t i_OldExp) {
    constexpr float c_CountingTime = 1.5f; // s
    const auto exp = float(ApplicationContext::userMain()->statistics().Exp());
    // Forgetting the level lets the bar go back to the old total in silence. ShowExp below then
    // stores the old level, and each step that passes a new one plays the sound.
    m_ShownLevel = 0;
    m_ShownExp = float(i_OldExp);
    m_ExpPerSecond = (exp - m_ShownExp) / c_CountingTime;
    ShowExp(i_OldExp);
}
void UIContent_TopBar::OnUpdate() {
    UIContent::OnUpdate();
    // A negative figure means no count is running. While the bar is not visible the count stands
    // still and goes on from the same place afterwards.
    if (m_ShownExp < 0 || currentTargetState() != TargetState::Visible) return;
    const int32_t exp = ApplicationContext::userMain()->statistics().Exp();
    m_ShownExp += m_ExpPerSecond * Clock::unscaledDeltaTime;
    // The total is read each frame, so it may rise during the count. A rate of zero or less could
    // never catch up with it and ends the count at once.
    const bool bThere = m_ShownExp >= float(exp) || m_ExpPerSecond <= 0;
    ShowExp(bThere ? exp : int32_t(m_ShownExp));
    // Hands the bar back to UpdateUI, which draws the real total from now on.
    if (bThere) m_ShownExp = -1;
}

void UIContent_TopBar::ContentDidLoad() {
    UIContent::ContentDidLoad();
    const HomeButton* leagues = HomeButton::Find("leagues");
    // Without a "leagues" entry the reference is dropped, so the checks in UpdateUI pass the
    // button over.
    if (!leagues)
        m_TrophiesButton = nullptr;
    else if (m_TrophiesButton)
        m_TrophiesButton->Init(*leagues);
}
void UIContent_TopBar::ContentWillAppear() {
    UIContent::ContentWillAppear();
    UpdateUI();
}
void UIContent_TopBar::ContentDidAppear() {
    UIContent::ContentDidAppear();
    // Catches what changed since ContentWillAppear, as the listening starts only below.
    UpdateUI();
    m_WhileShown.To(m_SettingsButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnSettingsSelectedEvent.Raise(); });
    m_WhileShown.To(m_ProfileButton, &ZoNGUIButtonHandle::onClickEvent,
                    [this] { m_OnPlayerProfileSelectedEvent.Raise(); });
    m_WhileShown.To(m_TrophiesButton, &UIElement_HomeButton::onSelectedEvent,
                    [this](const HomeButton& i_Button) { m_OnFeatureSelectedEvent.Raise(i_Button); });
    // Takes any arguments, so that one handler fits events that pass different things.
    auto update = [this](const auto&...) { UpdateUI(); };
    m_WhileShown.To(ZoPlayFabEconomy::instance()->onCurrencyChangedEvent(), update);
    m_WhileShown.To(GamePlayFab::Get<PUD_AircraftCurrencies>()->onChangedEvent(), update);
    m_WhileShown.To(GamePlayFab::Get<PUD_CustomCurrencies>()->onChangedEvent(), update);
    m_WhileShown.To(GamePlayFab::Get<PUD_Trophies>()->onChangedEvent(), update);
    m_WhileShown.To(ApplicationContext::userMain()->onDocumentsTakenEvent(), update);
    m_WhileShown.To(GamePlayFab::Get<PUD_Avatars>()->onChangedEvent(), update);
    m_WhileShown.To(ApplicationContext::userMain()->onPlayerNameChangedEvent(), this, &UIContent_TopBar::UpdateUI);
}

// The level itself counts: if the configured level is 5, a player at level 5 may change his name.
bool CanChangeName() {
    return ApplicationContext::userMain()->statistics().Level() >=
           GamePlayFab::Get<PTD_Configs>()->usernameChangeableAtLevel;
}
// After a new level he is asked once for a name of his own, when nothing else is shown.
static std::string s_MayBeNamed; // the player
static Routine AskForName(Menu_MainMenu&) {
    // Cleared before the popup opens, so that s_Name no longer waits even if the player closes it
    // without choosing a name. Only a further level up can set it again.
    s_MayBeNamed.clear();
    UIContent_Popup_ChangeName::AskForName();
    while (UIManager::GetVisibleContentMain<UIContent_Popup_ChangeName>(true)) co_await NextFrame{};
}
static const OpensByItself s_Name({.what = Unasked::Name,
                                   .bWaits =
                                       [] {
                                           const std::shared_ptr<User> user = ApplicationContext::userMain();
                                           // Compares the id with the present player, so that a
                                           // change of account in between does not put the
                                           // question to somebody else. A name chosen elsewhere
                                           // meanwhile also ends the waiting.
                                           return !s_MayBeNamed.empty() && s_MayBeNamed == user->playerPlayFabId() &&
                                                  !user->UserChangedName();
                                       },
                                   .show = &AskForName});

// PreviousExp and IsLevelUp are both read before AlignPreviousExp, and this order must stay: the
// bar needs the old total as its start. The popup is not opened here, only noted, so that it waits
// its turn among the things that open by themselves.
void CheckLevelUp() {
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    data::Statistics& statistics = user->statistics();
    if (!statistics.IsExpIncreased()) return;
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>())
        bar->HandleExpModified(statistics.PreviousExp());
    const bool bLevelUp = statistics.IsLevelUp();
    statistics.AlignPreviousExp();
    if (!bLevelUp || user->UserChangedName() || !CanChangeName()) return;
    s_MayBeNamed = user->playerPlayFabId();
    DataVersion::Move(); // whoever looks for what opens by itself looks again
}

} // namespace game

template struct engine::Class<game::UIContent_TopBar>;
