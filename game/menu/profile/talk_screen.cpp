/*
 * Shows the talk with the host as a page of the profile and counts what the player has not read
 * yet. The page sends nothing itself: it raises events when he accepts or writes, and gets the
 * messages through SetMessages, which turns them into a squadron chat so that the squadron widget
 * can draw them. That chat is kept in the page, because messages may come while the widget cannot
 * draw, and it is handed over once the page has appeared. Refresh stores what has been read in the
 * account preferences, and CountUnread compares the backend's numbers with it.
 */
#include "game/menu/profile/talk_screen.h"

#include "engine/objects/fields.h"
#include "framework/core/strings.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/web_view.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/profile/host_terms.h"
#include "game/menu/squadrons/talk.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/titledata/profile/vip_chat.h"
#include "game/userdata/profile/player.h"

#include <algorithm>

namespace game {

static constexpr const char *c_Read = "host_talk_read", // the newest answer that he has seen
    *c_ReadAnswers = "host_talk_answers";               // and how many there were by then

void UIContent_Inbox_VipChat::Visit(Fields& v) {
    ProfilePage::Visit(v);
    v("switch", m_Switch);
    v("talk", m_Talk);
    m_Line.Visit(v);
    v("terms", m_Terms);
    v("termsText", m_TermsText);
}
void UIContent_Inbox_VipChat::ContentWillAppear() {
    ProfilePage::ContentWillAppear();
    constexpr int32_t c_Limit = 500; // more the backend does not take
    const int32_t limit = GamePlayFab::Get<PTD_VipChatConfig>()->messageInputMaxLength;
    // A limit of 0 or less means that none is set. So 200 gives 200, while 800 and 0 both give
    // 500.
    m_Line.Appear(QLocalization::Get("host_talk_placeholder"), limit > 0 ? std::min(limit, c_Limit) : c_Limit);
}
// The listeners all hang on m_WhileShown and are set up anew each time the page has appeared.
void UIContent_Inbox_VipChat::ContentDidAppear() {
    ProfilePage::ContentDidAppear();
    m_Line.Listen(m_WhileShown, [this](const std::string& i_Text) { m_OnSendEvent.Raise(i_Text); });
    m_WhileShown.To(m_Terms, &UIElement_VipChat_TermsAndConditions::onAcceptConditionsSelectedEvent,
                    [this] { m_OnAcceptEvent.Raise(); });
    m_WhileShown.To(m_Terms, &UIElement_VipChat_TermsAndConditions::onReadConditionsSelectedEvent, [this] {
        const std::string& page = GamePlayFab::Get<PTD_VipChatConfig>()->termsAndConditionsUrl;
        // Without a page on the web, the same button opens and closes the text panel inside this
        // screen.
        if (page.empty()) return ZoNGUISubPanel::ToggleMain(m_TermsText.get());
        UIContent_WebView::Open(page, QLocalization::Get("host_talk_terms_read"));
    });
    m_WhileShown.To(m_TermsText, &ZoNGUISubPanel::onCloseSelectedEvent,
                    [this] { ZoNGUISubPanel::CloseMain(m_TermsText.get()); });
    if (m_Talk) m_Talk->Show(m_Chat); // it needs its room, which it has only now
}
// The first step back closes the open terms and returns true, so that the page itself stays; the
// next one goes to ProfilePage.
bool UIContent_Inbox_VipChat::ContentBackNavigation() {
    if (!m_TermsText || m_TermsText->isClosed()) return ProfilePage::ContentBackNavigation();
    m_TermsText->Close();
    return true;
}
void UIContent_Inbox_VipChat::Refresh() {
    const PUD_VipChat& access = *GamePlayFab::Get<PUD_VipChat>();
    UIBinder::Bind(m_Switch, "status", access.status == VipChatStatus::Accepted ? "accepted" : "requested");
    // Both numbers are stored together, as CountUnread needs the time to see that something is new
    // and the number to say how much.
    AccountPreferences::SetInt(c_Read, access.lastAnswer);
    AccountPreferences::SetInt(c_ReadAnswers, access.answers);
    if (access.status != VipChatStatus::Accepted) SetMessages({}); // another talk than the last one
}
void UIContent_Inbox_VipChat::SetMessages(const std::vector<VipChatMessage>& i_Messages) {
    constexpr int64_t c_Host = INT64_MAX; // no player gets so far
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    const VipChatConfig& config = *GamePlayFab::Get<PTD_VipChatConfig>();
    // 0 or less stands for no limit.
    const int32_t longest = config.displayedMessageMaxLength > 0 ? config.displayedMessageMaxLength : INT32_MAX;
    // The chat has just two members, the player and the host. Each message below gets one of their
    // two ids, which ties it to a name and an avatar.
    SquadronChat chat; // drawn as squadrons do
    chat.members = {{.player = {.playerId = user->userId(),
                                .playerName = user->PlayerName(),
                                .avatarId = GamePlayFab::Get<PUD_Avatars>()->current}},
                    {.player = {.playerId = c_Host,
                                .playerName = QLocalization::Get("profile_tab_talk"),
                                .avatarId = config.agentAvatarId}}};
    for (const VipChatMessage& message : i_Messages)
        chat.messages.push_back({.id = int32_t(message.id),
                                 .type = SquadronChatMessageType::PlayerMessage,
                                 .timestamp = message.date,
                                 .playerId = message.IsMine() ? user->userId() : c_Host,
                                 .message = QStringFunctionLibrary::TruncateWithThreeDots(message.message, longest)});
    m_Chat = std::move(chat);
    // If the page is not visible, the chat only waits in m_Chat, and ContentDidAppear draws it.
    if (m_Talk && currentTargetState() == TargetState::Visible) m_Talk->Show(m_Chat);
}

static int CountUnread() {
    const PUD_VipChat& access = *GamePlayFab::Get<PUD_VipChat>();
    // A request that he has not accepted counts as one, whatever has been read before.
    if (access.status == VipChatStatus::Requested) return 1;
    if (access.lastAnswer <= AccountPreferences::GetInt(c_Read)) return 0;
    const auto read = int32_t(AccountPreferences::GetInt(c_ReadAnswers));
    // With 12 answers and 9 of them read, 3 are new. With 2 answers and 9 read, both belong to a
    // new talk and count. At least 1 comes out, since the newest answer is later than the one he
    // has seen.
    return std::max(1, access.answers > read ? access.answers - read : access.answers); // fewer: another talk
}
static const ProfilePage::Register s_Talk(
    {.tab = ProfilePage::Tab::Talk,
     .bThere = [] { return GamePlayFab::Get<PUD_VipChat>()->status != VipChatStatus::Disabled; },
     .countUnread = &CountUnread});

} // namespace game

// Stands outside namespace game, because an explicit instantiation has to be in a namespace that
// encloses its template.
template struct engine::Class<game::UIContent_Inbox_VipChat>;
