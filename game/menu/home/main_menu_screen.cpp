/*
 * Keeps the home screen in step with the player's data and turns clicks into events for whoever
 * shows it. Refresh renews the mode button, the consumables, the cards and the mark on the battle
 * button. OnUpdate calls it when the data version moves on, and renews what depends on time about
 * once a second. ContentDidAppear connects the buttons and the outside signals, after the contents
 * have been filled in.
 */
#include "game/menu/home/main_menu_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "engine/ui/tween.h"
#include "framework/backend/data_version.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/app/common_popups.h"
#include "game/common/analytics.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/base/home_buttons.h"
#include "game/menu/home/consumables_bar.h"
#include "game/menu/home/events_preview.h"
#include "game/menu/home/game_mode_sign.h"
#include "game/menu/home/offer_preview.h"
#include "game/menu/home/vip_preview.h"
#include "game/meta/events/event_words.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/meta/store/chests.h"
#include "game/player/account_preferences.h"
#include "game/player/activities.h"
#include "game/player/application_context.h"
#include "game/player/game_mode_local.h"
#include "game/visuals/widgets/suggestion_mark.h"

namespace game {

void UIContent_MainMenu::Visit(Fields& v) {
    UIContent::Visit(v);
    v("way", m_Way);
    v("battleButton", m_BattleButton);
    v("gameModeButton", m_GameModeButton);
    v("gameModeLabel", m_GameModeLabel);
    v("gameModeSign", m_GameModeSign);
    v("gameModeBonus", m_GameModeBonus);
    v("gameModeTip", m_GameModeTip);
    v("features", m_Features);
    v("consumables", m_Consumables);
    v("events", m_Events);
    v("offer", m_Offer);
    v("vip", m_Vip);
    v("cards", m_Cards);
}

void UIContent_MainMenu::Refresh() {
    // The button needs both a choice to offer and somebody who listens, or a click on it would
    // lead nowhere. Whoever subscribes later makes it appear at the next Refresh.
    UIBinder::BindActive(m_GameModeButton, GameModesUtility::IsGameModeSelectionAvailable() &&
                                               m_OnGameModeSelectedEvent.HasSubscribers());
    if (m_Consumables) m_Consumables->Refresh();
    // Comes after the mode button and the consumables, because their changes can alter what has to
    // be laid out.
    if (m_Way) m_Way->Reposition();
    ShowCards();
    PointAtBattle();
    ShowGameMode();
}
// The next battle brings a beginner on, unless a chest waits for his click.
void UIContent_MainMenu::PointAtBattle() {
    int slot = 0;
    // Chests that are not accessible never hold the mark back. Unlockable ones are looked for only
    // when none can be claimed; the slot number itself is not used.
    const bool bChest = ChestsUtility::AreChestsAccessible() && (ChestsUtility::TryGetFirstClaimableSlot(slot) ||
                                                                 ChestsUtility::TryGetFirstUnlockableSlot(slot));
    if (m_BattleButton) SuggestionMark::Mean(m_BattleButton->object(), !bChest);
}

// The name of the next battle, and for how long it is there when it is not there for ever.
void UIContent_MainMenu::ShowGameMode() {
    const std::string mode = GameModesUtility::GetSelectedGameModeId();
    const auto featured = GameModesUtility::GetActiveFeaturedGameMode();
    const auto limit = GameModesUtility::GetTimeLimit(mode);
    // A featured mode may be running while the player has picked another one; its time and bonuses
    // are shown only when it is the picked one.
    const bool bFeatured = featured && featured->gameModeId == mode;
    // The featured time goes before the mode's own limit. With neither, the text is empty, and
    // that also stops the renewal below.
    const std::string left = bFeatured ? GameModesUtility::GetTimeLeftText(featured)
                             : limit   ? GameModesUtility::GetTimeLeftText(limit)
                                       : "";
    const std::string bonuses = bFeatured ? GameModesUtility::GetBonusesText(featured) : "";
    UIBinder::BindActive(m_GameModeBonus, !bonuses.empty());
    if (m_GameModeTip) m_GameModeTip->SetText(bonuses);
    // OnUpdate calls this method again once the clock reaches the value: shown at 50.0, the text
    // is renewed from 51.0 on. With -1 it is left alone until the next Refresh.
    m_NextGameMode = left.empty() ? -1 : Clock::realtime() + 1;
    if (m_GameModeSign) m_GameModeSign->Show(mode);
    UIBinder::Bind(m_GameModeLabel, GameModesUtility::GetGameModeName(mode) + (left.empty() ? "" : " · " + left));
}
// Another one than last time catches the eye, once. After the column was laid out: a larger button would move it.
void UIContent_MainMenu::PointAtNewGameMode() {
    static constexpr const char* c_Seen = "pp_gamemode_seen";
    const std::string mode = GameModesUtility::GetSelectedGameModeId();
    // The mode itself is the default, so a player with nothing stored yet sees no animation for a
    // mode that is not new to him.
    const std::string seen = AccountPreferences::Get(c_Seen, mode);
    if (seen != mode && m_GameModeButton) {
        // Starts 12 percent larger and shrinks to its usual size within half a second.
        m_GameModeButton->transform().SetLocalScale({1.12f, 1.12f, 1});
        ScaleTween::Begin(m_GameModeButton->object(), 0.5f, {1, 1, 1});
    }
    // Equal modes may also come from the default above, hence the question whether the key exists.
    // If that first mode were not stored, the next change would again be compared with itself and
    // go unnoticed.
    if (seen == mode && AccountPreferences::Has(c_Seen)) return;
    AccountPreferences::Set(c_Seen, mode);
}
void UIContent_MainMenu::ShowCards() {
    if (m_Offer) m_Offer->Refresh();
    if (m_Vip) m_Vip->Refresh(); // it gives way to an offer
    constexpr int c_Cards = 3;   // there is room for in narrow windows
    if (m_Events) {
        // Read after both refreshes, which settle whether these cards are there. An active offer
        // or VIP card takes one of the three places and leaves two for events; with neither,
        // events get all three.
        const bool bOffered = (m_Offer && m_Offer->object().activeSelf()) || (m_Vip && m_Vip->object().activeSelf());
        m_Events->SetRoom(c_Cards - int(bOffered));
        m_Events->Refresh();
    }
    // Last, since the refreshes above may have switched cards on or off.
    if (m_Cards) m_Cards->Reposition();
}
void UIContent_MainMenu::OnUpdate() {
    UIContent::OnUpdate();
    // The exchange runs only while the screen is visible. A change that happens before that is not
    // used up, and leads to a Refresh in the first visible update.
    if (currentTargetState() == TargetState::Visible &&
        std::exchange(m_SeenVersion, DataVersion::Now()) != DataVersion::Now())
        Refresh(); // a level may have opened more than cards
    // Limits this block to one run a second, however many frames are drawn.
    if (m_Events && Clock::realtime() >= m_NextCards) {
        m_NextCards = Clock::realtime() + 1;
        PointAtBattle(); // a chest's wait ends without a word
        m_Events->RefreshRuntime();
        // When the offer reports that it has no time left to show, the cards are worked out again,
        // because its place may now belong to an event.
        if (m_Offer && !m_Offer->ShowTimeLeft()) ShowCards();
    }
    if (m_NextGameMode >= 0 && Clock::realtime() >= m_NextGameMode) ShowGameMode();
}
bool UIContent_MainMenu::ContentBackNavigation() {
    GA::NewDesignEventMain({"MAINMENU", "QuitPopup"});
    CommonPopups::ShowPopupQuitOrProceed("popup_ui_quit_title", "popup_ui_quit_message");
    return true;
}

void UIContent_MainMenu::ContentWillAppear() {
    UIContent::ContentWillAppear();
    // Fills the screen before it is seen. ContentDidAppear does it again, so that what changed in
    // between is included, such as a new subscriber to the mode event.
    Refresh();
}
void UIContent_MainMenu::ContentDidAppear() {
    UIContent::ContentDidAppear();
    Refresh();
    PointAtNewGameMode();
    // The screen starts no battle itself: it counts the click with the player's level and raises
    // its own event.
    m_WhileShown.To(m_BattleButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        GA::NewDesignEventMain({"MAINMENU", "Battle", GAUtility::GetPlayerLevel()});
        m_OnBattleSelectedEvent.Raise();
    });
    m_WhileShown.To(m_GameModeButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnGameModeSelectedEvent.Raise(); });
    // The columns all lead into the same event; the button that is passed along tells the listener
    // what was picked.
    for (const auto& column : m_Features)
        m_WhileShown.To(column, &UIElement_HomeButtons::onSelectedEvent,
                        [this](const HomeButton& i_Button) { m_OnFeatureSelectedEvent.Raise(i_Button); });
    m_WhileShown.To(m_Events, &UIElement_EventsPreview::onPreviewSelectedEvent,
                    [this](ActivityType i_Type, const std::string& i_Id) {
                        GA::NewDesignEventMain({"MAINMENU", "EventPreview", GAUtility::GetPlayerLevel()});
                        m_OnPreviewSelectedEvent.Raise(i_Type, i_Id);
                    });
    // The name that is counted comes from the button's options, so different offers are told
    // apart. It then goes the same way as a click in a column.
    m_WhileShown.To(m_Offer, &UIElement_OfferPreview::onSelectedEvent, [this](const HomeButton& i_Button) {
        GA::NewDesignEventMain({"MAINMENU", i_Button.options().event, GAUtility::GetPlayerLevel()});
        m_OnFeatureSelectedEvent.Raise(i_Button);
    });
    m_WhileShown.To(m_Vip, &UIElement_VipPreview::onSelectedEvent,
                    [this](const HomeButton& i_Button) { m_OnFeatureSelectedEvent.Raise(i_Button); });
    // Activities concern the cards alone, so the rest is left as it is. A new mode or tier can
    // change more, and the next two connections call the full Refresh.
    m_WhileShown.To(ApplicationContext::userMain()->activities().onChangedEvent(), this,
                    &UIContent_MainMenu::ShowCards);
    m_WhileShown.To(ApplicationContext::userMain()->gameModeLocal().onSelectedGameModeUpdatedEvent(), this,
                    &UIContent_MainMenu::Refresh);
    m_WhileShown.To(AircraftTierUtility::onHighestUnlockedTierChangedEvent(), // it opens battles
                    [this](const auto&...) { Refresh(); });
}

} // namespace game

template struct engine::Class<game::UIContent_MainMenu>;
