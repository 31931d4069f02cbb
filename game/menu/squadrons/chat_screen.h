// On this screen the squadron talks. Beside the talk stands what it does together: its chest, its war, who wants to
// fly.
#pragma once

#include "game/menu/squadrons/squadron_page.h"
#include "game/menu/squadrons/talk_line.h"

namespace game {

class UIElement_SquadronChest;
class UIElement_SquadronTalk;

class UIContent_Squadrons_Chat : public SquadronPage {
public:
    auto& onSendEvent() { return m_OnSendEvent.port(); }
    auto& onReportEvent() { return m_OnReportEvent.port(); }         // a message of somebody else
    auto& onInvitationEvent() { return m_OnInvitationEvent.port(); } // into the lobby of this message
    auto& onWarEvent() { return m_OnWarEvent.port(); }
    auto& onLobbyEvent() { return m_OnLobbyEvent.port(); } // he wants to fly with somebody
    TalkLine& line() { return m_Line; }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    Tab tab() const override { return Tab::Chat; }
    void Refresh() override;
    void OnUpdate() override; // times run on, and wars begin and end

private:
    void ShowFlying();
    void ShowWar();
    Ref<UIElement_SquadronTalk> m_Talk;
    Ref<UIElement_SquadronChest> m_Chest;
    TalkLine m_Line;
    Ref<FlowTable> m_Side;
    Ref<SceneObject> m_War, m_WarSides;
    Ref<TextLabel> m_WarText, m_WarTime;
    Ref<UIElement_SquadronBadge> m_OwnBadge, m_OpponentBadge;
    double m_NextTime = 0;
    Ref<ZoNGUIButtonHandle> m_WarButton;
    Ref<SceneObject> m_Fly;
    Ref<TextLabel> m_FlyText;
    Ref<ZoNGUIButtonHandle> m_FlyButton;
    Event<> m_OnLobbyEvent, m_OnWarEvent;
    Event<const std::string&> m_OnSendEvent;
    Event<const SquadronChatMessage&> m_OnReportEvent, m_OnInvitationEvent;
};

} // namespace game
