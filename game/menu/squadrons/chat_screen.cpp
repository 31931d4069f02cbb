/*
 * Shows the squadron's talk and, beside it, cards for the chest, the war and flying together.
 * Refresh draws all of it from the squadron's current data. After that, ShowWar runs again every
 * second for its countdown, and ShowFlying whenever the invitations change. What the player does
 * here mostly leaves as an event for a listener outside; only a click on the chest is handled
 * here, by a change of tab.
 */
#include "game/menu/squadrons/chat_screen.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/squadrons/chest_screen.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/menu/squadrons/talk.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"

namespace game {

void UIContent_Squadrons_Chat::Visit(Fields& v) {
    SquadronPage::Visit(v);
    v("talk", m_Talk);
    v("chest", m_Chest);
    v("side", m_Side);
    v("war", m_War);
    v("warText", m_WarText);
    v("warTime", m_WarTime);
    v("warSides", m_WarSides);
    v("ownBadge", m_OwnBadge);
    v("opponentBadge", m_OpponentBadge);
    v("warButton", m_WarButton);
    v("fly", m_Fly);
    v("flyText", m_FlyText);
    v("flyButton", m_FlyButton);
    // The line is a plain member and no element of its own, so its fields are visited along with
    // those of the screen.
    m_Line.Visit(v);
}
void UIContent_Squadrons_Chat::ContentWillAppear() {
    SquadronPage::ContentWillAppear();
    m_Line.Appear(QLocalization::Get("squadrons_chat_input_placeholder"),
                  GamePlayFab::Get<PTD_SquadronsConfig>()->chatMessageMaxLength);
}
void UIContent_Squadrons_Chat::ContentDidAppear() {
    SquadronPage::ContentDidAppear();
    m_Line.Listen(m_WhileShown, [this](const std::string& i_Text) { m_OnSendEvent.Raise(i_Text); });
    m_WhileShown.To(m_Chest, &UIElement_SquadronChest::onClickEvent, [this] {
        // Asked at the click and not when the listener is set, since info() may have changed in
        // between.
        if (IsTabVisible(Tab::Chest, info())) OpenTab(Tab::Chest);
    });
    m_WhileShown.To(m_WarButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnWarEvent.Raise(); });
    m_WhileShown.To(m_FlyButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnLobbyEvent.Raise(); });
    m_WhileShown.To(ApplicationContext::userMain()->squadron().onInvitationsUpdatedEvent(), [this] { ShowFlying(); });
    m_WhileShown.To(m_Talk, &UIElement_SquadronTalk::onActionEvent, [this](const SquadronChatMessage& i_Message) {
        // A player's message can be reported, and the action on a message of another type counts
        // as an invitation. Both events have the same type, which lets the choice yield a
        // reference to the event itself.
        const bool bSaid = i_Message.type == SquadronChatMessageType::PlayerMessage;
        (bSaid ? m_OnReportEvent : m_OnInvitationEvent).Raise(i_Message);
    });
    Refresh(); // the talk needs its room, which it has only now
}
void UIContent_Squadrons_Chat::Refresh() {
    if (m_Talk) m_Talk->Show(ApplicationContext::userMain()->squadron().chat());
    // Every refresh marks the chat as read, so messages that are drawn while the screen is open do
    // not stay unread.
    SquadronsUtility::MarkChatRead();
    // Both the chest info and its basic part may be absent. The card hides then, as it does for a
    // chest in the state Missing.
    const auto chest = info().chestInfo ? info().chestInfo->basicInfo : std::nullopt;
    UIBinder::BindActive(m_Chest, chest && chest->state != SquadronChestState::Missing);
    if (m_Chest && chest) m_Chest->SetData(*chest);
    ShowWar();
    ShowFlying();
}

// Only when another person is there: pilots of the game never come, and a button without an answer is none.
void UIContent_Squadrons_Chat::ShowFlying() {
    const int invitations = int(LobbyUtility::GetInvitations().size());
    UIBinder::BindActive(m_Fly, LobbyUtility::IsEnabled() && !LobbyUtility::GetComrades().empty());
    UIBinder::Bind(m_FlyText, invitations > 0 ? QLocalization::Format("lobby_invites", invitations)
                                              : QLocalization::Get("lobby_nobody_waits"));
    // The card may have come or gone, so the column closes or opens the gap.
    if (m_Side) m_Side->Reposition();
}

// The war that runs, or else when the next one begins.
void UIContent_Squadrons_Chat::ShowWar() {
    const DateTime now = GameTime::utcNowMain();
    const auto war = SquadronWarsUtility::GetRunningWar();
    const auto next = SquadronWarsUtility::AreEnabled() ? info().nextWar : std::nullopt;
    // A start that has passed does not count as coming. With no war running, the card then hides
    // until info() brings a later one.
    const bool bComes = !war && next && *next > now;
    const bool bThere = war || bComes;
    constexpr int c_Low = 104, c_High = 164; // the badges and the score need room
    auto* card = m_War ? m_War->GetComponent<Visual>() : nullptr;
    const int height = war ? c_High : c_Low;
    // ShowWar runs every second, so the layout is touched only on a change. A war that begins
    // while its countdown shows keeps the card active but takes it from 104 to 164, which is why
    // the height is compared too.
    if (card && (m_War->activeSelf() != bThere || card->height() != height)) {
        m_War->SetActive(bThere);
        card->SetHeight(height);
        engine::UpdateHierarchyAnchors(&card->transform(), false); // what stands in it moves along
        if (m_Side) m_Side->Reposition();
    }
    if (m_WarButton) m_WarButton->SetIsEnabled(war != nullptr);
    UIBinder::BindActive(m_WarSides, war != nullptr);
    if (!bThere) return;
    // Without a war, bThere can only come from bComes, and that needs next to hold a value. So
    // *next may be read here.
    UIBinder::Bind(m_WarTime,
                   QLocalization::Format(war ? "events_ends_in" : "events_available_in",
                                         TimeUtility::GetToFutureFormattedDifference(war ? war->endDate : *next)));
    if (!war) return;
    UIBinder::Bind(m_WarText, SquadronWarsUtility::GetScoreText(*war));
    const auto &own = war->squadronWar.mySquadron, &opponent = war->squadronWar.opponentSquadron;
    if (m_OwnBadge) m_OwnBadge->Set(own ? own->badgeId : "");
    if (m_OpponentBadge) m_OpponentBadge->Set(opponent ? opponent->badgeId : "");
}
void UIContent_Squadrons_Chat::OnUpdate() {
    SquadronPage::OnUpdate();
    // At most once a second and only while visible: a pass at 12.3 sets the next one to 13.3.
    // m_NextTime starts at 0, so the first visible update does not wait.
    if (currentTargetState() != TargetState::Visible || Clock::realtime() < m_NextTime) return;
    m_NextTime = Clock::realtime() + 1;
    ShowWar();
}

} // namespace game

template struct engine::Class<game::UIContent_Squadrons_Chat>;
