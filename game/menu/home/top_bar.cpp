/*
 * Draws the player's name, level and two currencies, and shows or hides parts of the strip by the
 * state it was last given. UpdateUI reads the values afresh from the user and the economy, so the
 * events it listens to serve as mere signals to redraw. Clicks on the settings button are passed
 * on to outside subscribers.
 */
#include "game/menu/home/top_bar.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/backend/balances.h"
#include "framework/runtime/localization.h"
#include "framework/ui/ui_element.h"
#include "game/app/application_context.h"
#include "game/common/formats.h"

namespace game {

void UIContent_TopBar::Visit(Fields& v) {
    UIContent::Visit(v);
    v("profile", m_PlayerProfile);
    v("playerName", m_PlayerName);
    v("playerLevel", m_PlayerLevel);
    v("soft", m_VcsCurrency);
    v("softLabel", m_VcsLabel);
    v("premium", m_VcpCurrency);
    v("premiumLabel", m_VcpLabel);
    v("settingsButton", m_SettingsButton);
    v("table", m_Table);
}

void UIContent_TopBar::SetState(const State& i_State) {
    m_CurrentState = i_State;
    // A state set while the strip is hidden or on its way out is just stored; ContentWillAppear
    // draws it later.
    if (currentTargetState() == TargetState::Visible) UpdateUI();
}

void UIContent_TopBar::UpdateUI() {
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    UIBinder::BindActive(m_PlayerProfile, m_CurrentState.bPlayerProfile);
    UIBinder::Bind(m_PlayerName, user->PlayerName());
    UIBinder::Bind(m_PlayerLevel, Format(QLocalization::Get("player_level"), user->statistics().Level()));
    UIBinder::BindActive(m_VcsCurrency, m_CurrentState.bSoftCurrency);
    UIBinder::BindActive(m_VcpCurrency, m_CurrentState.bPremiumCurrency);
    UIBinder::Bind(m_VcsLabel, Format("{0:N0}", ZoPlayFabEconomy::instance()->GetCurrency("CS")));
    UIBinder::Bind(m_VcpLabel, Format("{0:N0}", ZoPlayFabEconomy::instance()->GetCurrency("CP")));
    // The button needs a subscriber as well as the state. Subscribing redraws nothing by itself,
    // so subscribe before the SetState or the appearance that should show it.
    UIBinder::BindActive(m_SettingsButton, m_CurrentState.bSettings && m_OnSettingsSelectedEvent.HasSubscribers());
    if (m_Table) m_Table->Reposition();
}

void UIContent_TopBar::ContentWillAppear() {
    UIContent::ContentWillAppear();
    UpdateUI();
}
void UIContent_TopBar::ContentDidAppear() {
    UIContent::ContentDidAppear();
    // Drawn a second time because the listeners below start here: a change since ContentWillAppear
    // would otherwise stay unseen until the next event.
    UpdateUI();
    m_WhileShown.To(m_SettingsButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnSettingsSelectedEvent.Raise(); });
    m_WhileShown.To(ZoPlayFabEconomy::instance()->onCurrencyChangedEvent(), [this](const auto&...) { UpdateUI(); });
    m_WhileShown.To(ApplicationContext::userMain()->statistics().onExpIncreasedEvent(), this,
                    &UIContent_TopBar::UpdateUI);
    m_WhileShown.To(ApplicationContext::userMain()->onPlayerNameChangedEvent(), this, &UIContent_TopBar::UpdateUI);
}

} // namespace game

template struct engine::Class<game::UIContent_TopBar>;
