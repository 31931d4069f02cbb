#include "game/menu/profile/talk_screen.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/profile/host_terms.h"
#include "game/menu/squadrons/talk.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/records/squadron_texts.h"
#include "game/userdata/profile/player.h"

namespace game {

static constexpr const char* c_Read = "host_talk_read"; // the newest answer that he has seen

void UIContent_Inbox_VipChat::Visit(Fields& v) {
    ProfilePage::Visit(v);
    v("switch", m_Switch);
    v("talk", m_Talk);
    v("input", m_Input);
    v("sendButton", m_SendButton);
    v("terms", m_Terms);
    v("termsText", m_TermsText);
}
void UIContent_Inbox_VipChat::ContentWillAppear() {
    ProfilePage::ContentWillAppear();
    if (TextField* input = m_Input ? m_Input->handledInput() : nullptr) {
        input->placeholder = QLocalization::Get("host_talk_placeholder");
        input->limit = 500; // as the backend takes it
        input->SetText("");
    }
}
void UIContent_Inbox_VipChat::ContentDidAppear() {
    ProfilePage::ContentDidAppear();
    m_WhileShown.To(m_Input, &ZoNGUIInputFieldHandle::onSubmitEvent, this, &UIContent_Inbox_VipChat::Submit);
    m_WhileShown.To(m_SendButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_Inbox_VipChat::Submit);
    m_WhileShown.To(m_Terms, &UIElement_VipChat_TermsAndConditions::onAcceptConditionsSelectedEvent,
                    [this] { m_OnAcceptEvent.Raise(); });
    m_WhileShown.To(m_Terms, &UIElement_VipChat_TermsAndConditions::onReadConditionsSelectedEvent,
                    [this] { ZoNGUISubPanel::ToggleMain(m_TermsText.get()); });
    m_WhileShown.To(m_TermsText, &ZoNGUISubPanel::onCloseSelectedEvent,
                    [this] { ZoNGUISubPanel::CloseMain(m_TermsText.get()); });
    if (m_Talk) m_Talk->Show(m_Chat); // it needs its room, which it has only now
}
bool UIContent_Inbox_VipChat::ContentBackNavigation() {
    if (!m_TermsText || m_TermsText->isClosed()) return ProfilePage::ContentBackNavigation();
    m_TermsText->Close();
    return true;
}
void UIContent_Inbox_VipChat::Refresh() {
    const PUD_VipChat& access = *GamePlayFab::Get<PUD_VipChat>();
    UIBinder::Bind(m_Switch, "status", access.status == VipChatStatus::Accepted ? "accepted" : "requested");
    AccountPreferences::SetInt(c_Read, access.lastAnswer);
}
void UIContent_Inbox_VipChat::SetMessages(const std::vector<VipChatMessage>& i_Messages) {
    constexpr int64_t c_Host = INT64_MAX; // no player gets so far
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    SquadronChat chat; // drawn as squadrons do
    chat.members = {{.player = {.playerId = user->userId(),
                                .playerName = user->PlayerName(),
                                .avatarId = GamePlayFab::Get<PUD_Avatars>()->current}},
                    {.player = {.playerId = c_Host, .playerName = QLocalization::Get("profile_tab_talk")}}};
    for (const VipChatMessage& message : i_Messages)
        chat.messages.push_back({.id = int32_t(message.id),
                                 .type = SquadronChatMessageType::PlayerMessage,
                                 .timestamp = message.date,
                                 .playerId = message.IsMine() ? user->userId() : c_Host,
                                 .message = message.message});
    m_Chat = std::move(chat);
    if (m_Talk && currentTargetState() == TargetState::Visible) m_Talk->Show(m_Chat);
}
void UIContent_Inbox_VipChat::Submit() {
    TextField* input = m_Input ? m_Input->handledInput() : nullptr;
    if (!input) return;
    const std::string text = SquadronTexts::CleanMessage(input->text());
    input->SetText("");
    if (!text.empty()) m_OnSendEvent.Raise(text);
    input->Focus(true);
}
void UIContent_Inbox_VipChat::GiveBack(const std::string& i_Text) {
    TextField* input = m_Input ? m_Input->handledInput() : nullptr;
    if (input && input->text().empty()) input->SetText(i_Text);
}

static int CountUnread() {
    const PUD_VipChat& access = *GamePlayFab::Get<PUD_VipChat>();
    return access.status == VipChatStatus::Requested || access.lastAnswer > AccountPreferences::GetInt(c_Read);
}
static const ProfilePage::Register s_Talk(
    {.tab = ProfilePage::Tab::Talk,
     .bThere = [] { return GamePlayFab::Get<PUD_VipChat>()->status != VipChatStatus::Disabled; },
     .countUnread = &CountUnread});

} // namespace game

template struct engine::Class<game::UIContent_Inbox_VipChat>;
