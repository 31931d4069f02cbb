#include "game/menu/squadrons/chat_screen.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/squadrons/chest_screen.h"
#include "game/menu/squadrons/talk.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"
#include "game/records/squadron_texts.h"

namespace game {

void UIContent_Squadrons_Chat::Visit(Fields& v) {
    SquadronPage::Visit(v);
    v("talk", m_Talk);
    v("chest", m_Chest);
    v("side", m_Side);
    v("war", m_War);
    v("warText", m_WarText);
    v("warButton", m_WarButton);
    v("fly", m_Fly);
    v("flyText", m_FlyText);
    v("flyButton", m_FlyButton);
    v("input", m_Input);
    v("sendButton", m_SendButton);
    v("status", m_Status);
}
void UIContent_Squadrons_Chat::ContentDidLoad() {
    if (TextField* input = m_Input ? m_Input->handledInput() : nullptr)
        input->placeholder = QLocalization::Get("squadrons_chat_input_placeholder");
}
void UIContent_Squadrons_Chat::ContentWillAppear() {
    SquadronPage::ContentWillAppear();
    SetStatus("");
    if (TextField* input = m_Input ? m_Input->handledInput() : nullptr) {
        input->limit = GamePlayFab::Get<PTD_SquadronsConfig>()->chatMessageMaxLength;
        input->SetText("");
    }
}
void UIContent_Squadrons_Chat::ContentDidAppear() {
    SquadronPage::ContentDidAppear();
    m_WhileShown.To(m_Input, &ZoNGUIInputFieldHandle::onSubmitEvent, this, &UIContent_Squadrons_Chat::Submit);
    m_WhileShown.To(m_SendButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_Squadrons_Chat::Submit);
    m_WhileShown.To(m_Chest, &UIElement_SquadronChest::onClickEvent, [this] {
        if (IsTabVisible(Tab::Chest, info())) OpenTab(Tab::Chest);
    });
    m_WhileShown.To(m_WarButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnWarEvent.Raise(); });
    m_WhileShown.To(m_FlyButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnLobbyEvent.Raise(); });
    m_WhileShown.To(ApplicationContext::userMain()->squadron().onInvitationsUpdatedEvent(), [this] { ShowFlying(); });
    m_WhileShown.To(m_Talk, &UIElement_SquadronTalk::onActionEvent, [this](const SquadronChatMessage& i_Message) {
        const bool bSaid = i_Message.type == SquadronChatMessageType::PlayerMessage;
        (bSaid ? m_OnReportEvent : m_OnInvitationEvent).Raise(i_Message);
    });
    Refresh(); // the talk needs its room, which it has only now
}
void UIContent_Squadrons_Chat::Refresh() {
    if (m_Talk) m_Talk->Show(ApplicationContext::userMain()->squadron().chat());
    SquadronsUtility::MarkChatRead();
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
    if (m_Side) m_Side->Reposition();
}

void UIContent_Squadrons_Chat::ShowWar() {
    const auto war = SquadronWarsUtility::GetRunningWar();
    const double left = war ? (war->endDate - GameTime::utcNowMain()).totalSeconds() : 0;
    UIBinder::BindActive(m_War, war != nullptr);
    if (war)
        UIBinder::Bind(m_WarText, SquadronWarsUtility::GetScoreText(*war) + " · " +
                                      AppUtils::FormatPrettyTime(int64_t(left), AppUtils::PrettyTimeFormat::One_Major));
}

void UIContent_Squadrons_Chat::Submit() {
    TextField* input = m_Input ? m_Input->handledInput() : nullptr;
    if (!input) return;
    const std::string text = SquadronTexts::CleanMessage(input->text());
    input->SetText("");
    if (!text.empty()) m_OnSendEvent.Raise(text);
    input->Focus(true);
}
void UIContent_Squadrons_Chat::SetStatus(const std::string& i_Text) {
    UIBinder::Bind(m_Status, i_Text);
}
void UIContent_Squadrons_Chat::SetSending(bool i_bSending) {
    SetStatus(i_bSending ? QLocalization::Get("squadrons_chat_sending") : "");
}
void UIContent_Squadrons_Chat::GiveBack(const std::string& i_Text, const std::string& i_Why) {
    SetStatus(QLocalization::Get(i_Why));
    TextField* input = m_Input ? m_Input->handledInput() : nullptr;
    if (input && input->text().empty()) input->SetText(i_Text);
}

} // namespace game

template struct engine::Class<game::UIContent_Squadrons_Chat>;
