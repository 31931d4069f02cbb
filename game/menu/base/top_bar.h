// The strip above the screens of the menu: who the player is and how far he has come, what he owns, and the way to the
// settings. Each state of the menu says what of it is shown:
//
//   UIContent_TopBar::State state;                  // silver and gold
//   state.bPlayerProfile = state.bSettings = true;
//   state.others = {Currency::Fame, Currency::OfItsOwn("wheelticket"), Currency::SkillTokensOf(2)};
//   topBar->SetState(state);
#pragma once

#include "engine/audio/audio_source.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/hover_tip.h"
#include "game/common/namespace.h"
#include "game/records/currency.h"

namespace game {

class HomeButton;
class UIElement_Avatar;
class UIElement_HomeButton;
class UIElement_NotificationCounter;
class UIElement_TopBarCurrency;

class UIContent_TopBar : public UIContent {
public:
    struct State {
        bool bPlayerProfile = false, bTrophies = false, bSettings = false;
        bool bSoftCurrency = true, bPremiumCurrency = true;
        std::vector<Currency> others; // further currencies, left of silver
        bool bVouchers = false;       // those for chests, if there are any
        std::string aircraftId;       // whose cards are shown, and tokens where something costs them; empty: none
        bool operator==(const State&) const = default;
    };
    void SetState(const State& i_State);
    void Hold(bool i_bHold); // meanwhile it shows what there was before
    const State& currentState() const { return m_CurrentState; }
    EventPort<>& onPlayerProfileSelectedEvent() { return m_OnPlayerProfileSelectedEvent.port(); }
    EventPort<>& onSettingsSelectedEvent() { return m_OnSettingsSelectedEvent.port(); }
    EventPort<const HomeButton&>& onFeatureSelectedEvent() { return m_OnFeatureSelectedEvent.port(); }

    bool CanLead() const {
        return m_OnFeatureSelectedEvent.HasSubscribers();
    } // to the page of a feature: only from the hangar
    void LeadTo(const HomeButton& i_Button) { m_OnFeatureSelectedEvent.Raise(i_Button); }

    void HandleExpModified(int32_t i_OldExp); // counts up from there to what the player has now

    void ContentDidLoad() override;
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void UpdateUI();
    void ShowExp(int32_t i_Exp);
    State m_CurrentState;
    bool m_bHeld = false;
    Ref<SceneObject> m_PlayerProfile, m_TrophiesInfo, m_Vouchers;
    void ShowOthers();
    Ref<UIElement_TopBarCurrency> m_VcsCurrency, m_VcpCurrency, m_Cards, m_Tokens,
        m_OtherCurrency; // the last is copied for others
    std::vector<Ref<UIElement_TopBarCurrency>> m_Others;
    Ref<UIElement_Avatar> m_Avatar;
    Ref<TextLabel> m_PlayerName, m_PlayerLevel, m_VouchersLabel;
    Ref<Gauge> m_ExpBar;
    Ref<HoverTip> m_ExpTip;
    Ref<ZoNGUIButtonHandle> m_ProfileButton, m_SettingsButton;
    Ref<UIElement_NotificationCounter> m_ProfileBadge;  // letters, news, an answer
    Ref<UIElement_NotificationCounter> m_SettingsBadge; // a page of the host that brings something
    Ref<UIElement_HomeButton> m_TrophiesButton;         // the way to what trophies are good for
    Ref<AudioSource> m_LevelUpSound;
    Ref<FlowTable> m_Table;
    float m_ShownExp = -1, m_ExpPerSecond = 0; // -1: what there is
    int32_t m_ShownLevel = 0;
    Event<> m_OnPlayerProfileSelectedEvent, m_OnSettingsSelectedEvent;
    Event<const HomeButton&> m_OnFeatureSelectedEvent;
};

// After a match: the bar counts the new experience, and from a certain level on a player who has no name yet is asked for one.
void CheckLevelUp();
bool CanChangeName();

} // namespace game
