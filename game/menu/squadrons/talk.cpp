/*
 * Keeps a scrolling list of chat rows in step with the squadron's record. Show compares the rows
 * with the record's messages, puts away those that no longer match, and has Add lay out the new
 * ones from m_End downwards. A row's Set fills it and returns its height, which decides where the
 * next row goes. A click in a row raises the row's event, and the list passes it on with that
 * row's message. Between calls to Show, OnUpdate refreshes the ages.
 */
#include "game/menu/squadrons/talk.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/common/sentences.h"
#include "game/menu/base/avatar.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"

namespace game {

using Type = SquadronChatMessageType;
// With five people in playerIds, three are named and the rest become "2 others".
static constexpr size_t c_Named = 3; // of many who have come or gone

// --- a message

void UIElement_Squadrons_ChatMessage::Visit(Fields& v) {
    v("switch", m_Switch);
    v("avatar", m_Avatar);
    v("name", m_Name);
    v("text", m_Text);
    v("notice", m_Notice);
    v("allNames", m_AllNames);
    v("time", m_Time);
    v("reportButton", m_ReportButton);
    v("joinButton", m_JoinButton);
}
// Both buttons raise the same event with this row, so a listener tells a report from a join by the
// type of the message. The subscriptions belong to m_WhileEnabled, which OnDisabled stops; a row
// that is put away and used again therefore does not answer twice.
void UIElement_Squadrons_ChatMessage::OnEnabled() {
    for (const auto& button : {m_ReportButton, m_JoinButton})
        m_WhileEnabled.To(button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnActionEvent.Raise(*this); });
}

// Falls back to a general word when the chat does not know the player or knows him without a name,
// so a sentence never has a gap where a name belongs.
static std::string NameOfPlayer(int64_t i_Player, const SquadronChat& i_Chat) {
    const SquadronMemberInfo* member = i_Chat.FindMember(i_Player);
    return member && !member->player.playerName.empty() ? member->player.playerName
                                                        : QLocalization::Get("squadrons_somebody");
}
static std::string NamesOf(const SquadronChatMessage& i_Message, const SquadronChat& i_Chat, size_t i_Most) {
    std::vector<std::string> named;
    for (size_t i = 0; i < std::min(i_Message.playerIds.size(), i_Most); ++i)
        named.push_back(NameOfPlayer(i_Message.playerIds[i], i_Chat));
    return ListOf(named);
}
static std::string DescribeInvitation(const std::string& i_Name, const std::string& i_LobbyId) {
    std::string text = QLocalization::Format("squadrons_chat_invites", i_Name);
    // The message itself carries just the id of the lobby. Its mode is added when the player's own
    // invitations still hold that lobby with its data; otherwise the text ends after the name.
    for (const SquadronLobbyInvitation& invitation : LobbyUtility::GetInvitations())
        if (invitation.lobbyId == i_LobbyId && invitation.lobbyData)
            text += " · " + LobbyUtility::DescribeMode(*invitation.lobbyData);
    return text;
}
std::string UIElement_Squadrons_ChatMessage::DescribeNotice(const SquadronChatMessage& i_Message,
                                                            const SquadronChat& i_Chat) {
    std::string names = NamesOf(i_Message, i_Chat, c_Named);
    // Both sides are made int before the subtraction: with one person the result is -2 and the
    // branch below is skipped, whereas unsigned sizes would wrap round to a huge number of others.
    const auto more = int(i_Message.playerIds.size()) - int(c_Named);
    if (more > 0) names = QLocalization::Format("squadrons_chat_and_others", names, more);
    // A playerId of 0 means that nobody is named as the one who acted, so the lookup and its
    // fallback word are skipped.
    const std::string name = i_Message.playerId ? NameOfPlayer(i_Message.playerId, i_Chat) : "";
    switch (i_Message.type) {
        case Type::CreateNotification:
            return QLocalization::Format("squadrons_chat_created", name);
        case Type::JoinNotification:
            return QLocalization::Format("squadrons_chat_joined", names);
        case Type::LeaveNotification:
            return QLocalization::Format("squadrons_chat_left", names);
        // Needs both kinds of name: first the one in playerId, then the list from playerIds. The
        // translated text has to keep to that order of arguments.
        case Type::KickNotification:
            return QLocalization::Format("squadrons_chat_kicked", name, names);
        case Type::PromoteNotification:
            return QLocalization::Format("squadrons_chat_promoted", name,
                                         SquadronsUtility::GetRoleName(i_Message.newRole));
        case Type::InviteAllNotification:
            return DescribeInvitation(name, i_Message.lobbyId);
        default:
            return "";
    }
}

// Fills the row for a message and returns its height. The order matters: the width is set first
// and handed down to the children, then the text is bound, and then its printed size is read,
// because the height of a wrapped text depends on the width it has.
int UIElement_Squadrons_ChatMessage::Set(const SquadronChatMessage& i_Message, const SquadronChat& i_Chat,
                                         int i_Width) {
    m_Message = i_Message;
    const bool bSaid = m_Message.type == Type::PlayerMessage;
    const bool bMine = m_Message.playerId == ApplicationContext::userMain()->userId();
    // One's own invitation is shown as a plain notice, so the "invitation" layer is kept for those
    // that came from somebody else.
    Bind(m_Switch, "type",
         bSaid                                                     ? (bMine ? "own" : "message")
         : m_Message.type == Type::InviteAllNotification && !bMine ? "invitation"
                                                                   : "notice");
    auto* box = GetComponent<Visual>();
    if (box && box->width() != i_Width) {
        box->SetWidth(i_Width);
        UpdateHierarchyAnchors(&transform(), false);
    }
    // A notice is 44 high whatever it says. A said message takes 38 + 18 = 56 plus its text: a
    // text 40.6 high is rounded to 41 and gives 97.
    constexpr int c_Notice = 44, c_Above = 38, c_Below = 18; // beside the text of a message
    int height = c_Notice;
    ShowPeople(i_Chat);
    if (bSaid) {
        Bind(m_Text, SquadronsUtility::GetMessageText(m_Message));
        height = c_Above + c_Below + (m_Text ? int(m_Text->printedSize().y + 0.5f) : 0);
    }
    if (box) box->SetHeight(height);
    // Runs a second time because the height has changed since the anchors were last brought up to
    // date.
    UpdateHierarchyAnchors(&transform(), false);
    ShowAge(GameTime::utcNowMain());
    return height;
}
// Works on the message that Set has stored, and can be called again alone when names or roles
// change. It does not touch the height, so rows further down need not move.
void UIElement_Squadrons_ChatMessage::ShowPeople(const SquadronChat& i_Chat) {
    if (m_Message.type != Type::PlayerMessage) {
        Bind(m_Notice, DescribeNotice(m_Message, i_Chat));
        const bool bMore = m_Message.playerIds.size() > c_Named;
        // The tip lists everybody when the notice had to shorten the names. Otherwise it is
        // emptied, since a row that is used again may still hold the names of its earlier message.
        if (m_AllNames) m_AllNames->SetText(bMore ? NamesOf(m_Message, i_Chat, m_Message.playerIds.size()) : "");
        return;
    }
    const SquadronMemberInfo* author = i_Chat.FindMember(m_Message.playerId);
    std::string name = NameOfPlayer(m_Message.playerId, i_Chat);
    if (author && author->IsLeading()) name += " · " + SquadronsUtility::GetRoleName(author->role);
    // An author who is no longer among the members gets an empty avatar id instead of the picture
    // left from the row's earlier message.
    if (m_Avatar) m_Avatar->Set(author ? author->player.avatarId : "");
    Bind(m_Name, name);
}
void UIElement_Squadrons_ChatMessage::ShowAge(DateTime i_Now) {
    const int64_t age = i_Now.unixSeconds() - m_Message.timestamp.unixSeconds();
    // Under a minute nothing is shown. That also covers a negative age, when the message is
    // stamped later than the time passed in.
    Bind(m_Time, age < 60 ? "" : AppUtils::FormatPrettyTime(age, AppUtils::PrettyTimeFormat::One_Major));
}

// --- all of them

void UIElement_SquadronTalk::Visit(Fields& v) {
    v("scrollView", m_ScrollView);
    v("row", m_Pattern);
    v("holder", m_Holder);
}
// Compares the lower end of the rows with the lower edge of the view, both in the pane's
// coordinates, where y grows upwards. With the holder at y 200, m_End 430 and the view's edge at
// -200, the end lies at -230; that is above -260, so it counts as the end. An empty list counts
// too, which makes the first fill start at the bottom.
bool UIElement_SquadronTalk::IsAtEnd() const {
    constexpr float c_Nearly = 60;
    const Pane* pane = m_ScrollView ? m_ScrollView->pane() : nullptr;
    if (!pane || m_Rows.empty()) return true;
    const Vector4 clip = pane->finalClipRegion();
    return m_Holder->localPosition().y - m_End > clip.y - clip.w / 2 - c_Nearly;
}
// Hides the row and keeps it in m_Idle for Add. The caller still has to take the entry out of
// m_Rows, or the same row would stand in both lists.
void UIElement_SquadronTalk::Drop(Shown& io_Shown) {
    if (!io_Shown.row) return;
    io_Shown.row->object().SetActive(false);
    m_Idle.push_back(io_Shown.row);
}
void UIElement_SquadronTalk::Add(const SquadronChatMessage& i_Message, const SquadronChat& i_Chat) {
    constexpr float c_Gap = 8;
    Ref<Row> row;
    if (!m_Idle.empty()) {
        row = m_Idle.back();
        m_Idle.pop_back();
    } else {
        row = CopyBelow(*m_Pattern, m_Holder.get())->GetComponent<Row>();
        // Subscribed once, when the copy is made. A row from m_Idle still has its subscription,
        // and a second one would report each click twice.
        if (row) row->onActionEvent().Subscribe(this, &UIElement_SquadronTalk::OnAction);
    }
    if (!row) return;
    row->object().SetActive(true);
    const Vector4 clip = m_ScrollView->pane()->finalClipRegion();
    const int height = row->Set(i_Message, i_Chat, int(clip.z));
    // The x is the left edge of the view, made relative to the holder. With the view's centre at
    // 0, a width of 400 and the holder at -150, it is 0 - 200 + 150 = -50.
    row->transform().SetLocalPosition({clip.x - clip.z / 2 - m_Holder->localPosition().x, -m_End, 0});
    // The top is noted before m_End grows, so that Show can set m_End back to it when this row is
    // dropped from the end.
    m_Rows.push_back({row, m_End});
    m_End += float(height) + c_Gap;
}
void UIElement_SquadronTalk::Show(const SquadronChat& i_Chat) {
    if (!m_ScrollView || !m_ScrollView->pane() || !m_Pattern || !m_Holder) return;
    // Has to be asked before any row goes or comes, as both change what IsAtEnd measures.
    const bool bFollow = IsAtEnd();
    const auto& messages = i_Chat.messages;
    // If the record now starts with a message that is in none of the rows, this empties the whole
    // list and it is built anew.
    while (!m_Rows.empty() && (messages.empty() || !(m_Rows.front().row->message() == messages.front()))) {
        Drop(m_Rows.front()); // the oldest have gone; what follows stays where it is
        m_Rows.pop_front();
    }
    // Counts the rows that still match from the front. With rows B C D and messages B C E it stops
    // at 2: D is dropped, m_End returns to the top of D, and E is laid out there.
    size_t same = 0;
    while (same < m_Rows.size() && same < messages.size() && m_Rows[same].row->message() == messages[same]) ++same;
    while (m_Rows.size() > same) {
        Drop(m_Rows.back());
        m_End = m_Rows.back().top;
        m_Rows.pop_back();
    }
    // Dropping from the front leaves m_End as it is, so an emptied list has to start again at 0
    // here.
    if (m_Rows.empty()) m_End = 0;
    for (const Shown& shown : m_Rows) // somebody may have another name since, or another role
        if (shown.row) shown.row->ShowPeople(i_Chat);
    if (same == messages.size()) return;
    for (size_t i = same; i < messages.size(); ++i) Add(messages[i], i_Chat);
    // Comes before the jump to the bottom, which would otherwise go by the extent from before the
    // new rows.
    m_ScrollView->InvalidateBounds();
    if (bFollow) m_ScrollView->ResetPosition(); // its start is at the bottom
    m_ScrollView->UpdateScrollbars();
}
void UIElement_SquadronTalk::OnUpdate() {
    constexpr double c_Often = 20; // s
    // m_NextAge starts at 0, so the first update already goes through the rows; after that it
    // happens every 20 seconds.
    if (Clock::realtime() < m_NextAge) return;
    m_NextAge = Clock::realtime() + c_Often;
    const DateTime now = GameTime::utcNowMain();
    for (const Shown& shown : m_Rows)
        if (shown.row) shown.row->ShowAge(now);
}

} // namespace game

template struct engine::Class<game::UIElement_Squadrons_ChatMessage>;
template struct engine::Class<game::UIElement_SquadronTalk>;
