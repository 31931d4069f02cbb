/*
 * Draws the two cards, the list of ready messages and the line of news, and turns clicks into
 * events without talking to the server itself. Data, messages and news are handed in from outside;
 * cards are kept until the screen appears, while message texts and news go to their labels at
 * once. On each frame while it is visible, the screen checks the age of both messages and advances
 * the cooldown. Cards have to be set before the news, which may borrow the right card's name.
 */
#include "game/menu/squadrons/formation_screen.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/screen.h"
#include "game/common/aircraft_picture.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/avatar.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/titledata/squadrons/lobby.h"
#include "game/visuals/widgets/flag.h"

#include <cmath>

namespace game {

void UIElement_SummaryFormation_Player::Visit(Fields& v) {
    v("avatar", m_Avatar);
    v("name", m_Name);
    v("flag", m_Flag);
    v("line", m_Line);
    v("aircraft", m_Aircraft);
    v("picture", m_Picture);
    v("bubble", m_Bubble);
    v("message", m_Message);
}
// Each part may be absent from the layout and is then skipped. No role gives an empty line;
// otherwise the role's name in lower case completes the text key.
void UIElement_SummaryFormation_Player::SetData(const Data& i_Data) {
    const std::string role = i_Data.role == SquadronRole::None
                                 ? ""
                                 : QLocalization::Get("squadrons_member_role_" + ToLower(NameOf(i_Data.role)));
    // An empty aircraft id means that none is known from the match, so no name is looked up for
    // it.
    const bool bFlown = !i_Data.aircraftId.empty();
    if (m_Avatar) m_Avatar->Set(i_Data.avatarId);
    Bind(m_Name, i_Data.name);
    if (m_Flag) m_Flag->Set(i_Data.countryCode);
    Bind(m_Line, role);
    Bind(m_Aircraft, bFlown ? AircraftTexts::Name(i_Data.aircraftId) : "");
    if (m_Picture) m_Picture->SetTexture(AircraftPicture::Load(i_Data.aircraftId, i_Data.skinId).get());
}

void UIContent_SummaryFormation::Visit(Fields& v) {
    UIContent::Visit(v);
    v("left", m_Players[Left]);
    v("right", m_Players[Right]);
    v("messagesRoot", m_MessagesRoot);
    v("messages", m_Messages);
    v("blockingPanel", m_BlockingPanel);
    v("blockingTimer", m_BlockingTimer);
    v("messagesButton", m_MessagesButton);
    v("leaveButton", m_LeaveButton);
    v("playAgainButton", m_PlayAgainButton);
    v("news", m_News);
}

// Before the screen is visible the data is just kept, and ContentWillAppear draws it.
void UIContent_SummaryFormation::SetData(Data i_Data) {
    m_Data = std::move(i_Data);
    if (currentTargetState() == TargetState::Visible) UpdateUI();
}
// This sets the text alone; whether the bubble is seen is decided by ShowMessages from the time of
// receipt.
void UIContent_SummaryFormation::SetMessageData(Side i_Side, LobbyMessageData i_Message) {
    m_MessageData[i_Side] = std::move(i_Message);
    if (m_Players[i_Side]) m_Players[i_Side]->SetMessage(LobbyUtility::GetMessageText(m_MessageData[i_Side].messageId));
}
void UIContent_SummaryFormation::SetOther(Other i_Other, const std::string& i_Name) {
    const char* text = i_Other == Other::Waits ? "formation_waits" : "formation_left";
    UIBinder::Bind(m_News, i_Other == Other::Away
                               ? ""
                               : QLocalization::Format(text, i_Name.empty() ? m_Data[Right].name : i_Name));
}
// Zero starts the count, and drawing it at once shows the panel without waiting for the next
// frame.
void UIContent_SummaryFormation::SetInputMessagesCooldown() {
    m_Blocked = 0;
    ShowCooldown();
}

void UIContent_SummaryFormation::UpdateUI() {
    for (Side side : {Left, Right})
        if (m_Players[side]) m_Players[side]->SetData(m_Data[side]);
}
// All is drawn anew here, since data may have come while the screen was hidden. A cooldown still
// running goes on from where it stood, because OnUpdate does not count while hidden.
void UIContent_SummaryFormation::ContentWillAppear() {
    UIContent::ContentWillAppear();
    const auto* messages = GamePlayFab::Get<PTD_LobbyTemplateMessages>();
    UIBinder::BindActive(m_MessagesButton, messages->entriesCount() > 0);
    // Rows follow the order of the entries, and the click handler relies on it when it turns a row
    // back into a message.
    if (m_Messages)
        m_Messages->Fill<UIElement_ListRow>(messages->entriesCount(), [messages](UIElement_ListRow& row, int i) {
            row.Set(LobbyUtility::GetMessageText(messages->GetEntryByIndex(i)->id), "");
        });
    UIBinder::BindActive(m_MessagesRoot, false);
    UpdateUI();
    ShowMessages();
    ShowCooldown();
}
void UIContent_SummaryFormation::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_LeaveButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnLeaveSelectedEvent.Raise(); });
    m_WhileShown.To(m_PlayAgainButton, &ZoNGUIButtonHandle::onClickEvent,
                    [this] { m_OnPlayAgainSelectedEvent.Raise(); });
    m_WhileShown.To(m_MessagesButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (m_MessagesRoot) m_MessagesRoot->SetActive(!m_MessagesRoot->activeSelf());
    });
    m_WhileShown.To(m_Messages, &ListView::onRowClick, [this](int i_Row) {
        const auto message = GamePlayFab::Get<PTD_LobbyTemplateMessages>()->GetEntryByIndex(i_Row);
        // A count of zero or more means that the last message still blocks the next; the click is
        // dropped and the list stays open.
        if (!message || m_Blocked >= 0) return;
        UIBinder::BindActive(m_MessagesRoot, false); // what he says is seen above his card
        m_OnTemplateMessageSelectedEvent.Raise(message->id);
    });
}

// Both bubbles are judged by the clock. With a visibility of 5 s, a message received at 12:00:00
// is seen until just before 12:00:05; an empty id is never shown.
void UIContent_SummaryFormation::ShowMessages() {
    const DateTime now = GameTime::utcNowMain();
    const int seconds = GamePlayFab::Get<PTD_PlayWithSquadronConfig>()->templateMessageVisibilityTime;
    for (Side side : {Left, Right}) {
        const LobbyMessageData& said = m_MessageData[side];
        if (m_Players[side])
            m_Players[side]->SetMessageVisible(!said.messageId.empty() && now < said.receivedTime.AddSeconds(seconds));
    }
}
// With a blocking time of 10 s and 4.2 s gone, 5.8 s are left and the label gets 6. At 10.1 s the
// rest is negative, so the count falls back to -1 and the panel goes. At -1 the rest comes out
// above the full time, so nothing changes.
void UIContent_SummaryFormation::ShowCooldown() {
    const float left = GamePlayFab::Get<PTD_PlayWithSquadronConfig>()->templateMessageBlockingTime - m_Blocked;
    if (left < 0) m_Blocked = -1;
    UIBinder::BindActive(m_BlockingPanel, m_Blocked >= 0);
    if (m_Blocked >= 0)
        UIBinder::Bind(m_BlockingTimer,
                       AppUtils::FormatPrettyTime(std::llrint(left), AppUtils::PrettyTimeFormat::One_Major));
}
void UIContent_SummaryFormation::OnUpdate() {
    UIContent::OnUpdate();
    if (currentTargetState() != TargetState::Visible) return;
    // Messages run out by time alone, with no event to tell of it, so they are checked on each
    // frame.
    ShowMessages();
    // The idle -1 must not be advanced: after one second it would reach zero and block the
    // messages though none was sent.
    if (m_Blocked < 0) return;
    m_Blocked += Clock::deltaTime;
    ShowCooldown();
}

} // namespace game

// Explicit instantiations stand outside namespace game, because C++ wants them in a namespace that
// encloses the template's own.
template struct engine::Class<game::UIElement_SummaryFormation_Player>;
template struct engine::Class<game::UIContent_SummaryFormation>;
