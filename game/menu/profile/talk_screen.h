// The player's talk with whoever runs the host. The host opens it; the player accepts, and then both write.
#pragma once

#include "framework/ui/screens/sub_panel.h"
#include "game/menu/profile/profile_page.h"
#include "game/menu/squadrons/talk_line.h"
#include "game/records/squadron_chat.h"
#include "game/results/squadrons/lobby_results.h"

namespace game {

class UIElement_SquadronTalk;
class UIElement_VipChat_TermsAndConditions;

class UIContent_Inbox_VipChat : public ProfilePage {
public:
    EventPort<>& onAcceptEvent() { return m_OnAcceptEvent.port(); }
    EventPort<const std::string&>& onSendEvent() { return m_OnSendEvent.port(); }
    void SetMessages(const std::vector<VipChatMessage>& i_Messages);
    TalkLine& line() { return m_Line; }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    bool ContentBackNavigation() override; // closes what he reads first
    void Visit(Fields& v) override;

protected:
    Tab tab() const override { return Tab::Talk; }
    void Refresh() override;

private:
    Ref<UISwitchController> m_Switch; // layer "status": "requested", "accepted"
    Ref<UIElement_SquadronTalk> m_Talk;
    SquadronChat m_Chat;
    TalkLine m_Line;
    Ref<UIElement_VipChat_TermsAndConditions> m_Terms;
    Ref<ZoNGUISubPanel> m_TermsText;
    Event<> m_OnAcceptEvent;
    Event<const std::string&> m_OnSendEvent;
};

} // namespace game
