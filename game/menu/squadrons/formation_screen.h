// This screen comes after a match of two who came from the same lobby, and shows both side by side with what they flew.
// They can play again, part, or tell each other one of a few things; what somebody said last stands over him for a
// while.
//
//   screen->SetData({{.name = "I", .aircraftId = "fumk2"}, {.name = "You", .aircraftId = "i16t24"}});
//   screen->SetMessageData(UIContent_SummaryFormation::Right, {"thanks", sent, GameTime::utcNowMain()});
#pragma once

#include "engine/text/date_time.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/records/squadron_lobby.h"
#include "game/records/squadron_role.h"

#include <array>

namespace game {

class UIElement_Avatar;
class UIElement_Flag;

class UIElement_SummaryFormation_Player : public UIElementBase {
public:
    struct Data {
        std::string avatarId, name, countryCode;
        SquadronRole role = SquadronRole::None;
        std::string aircraftId, skinId;
    };
    void SetData(const Data& i_Data);
    void SetMessage(const std::string& i_Text) { Bind(m_Message, i_Text); }
    void SetMessageVisible(bool i_bVisible) { BindActive(m_Bubble, i_bVisible); }
    void Visit(Fields& v) override;

private:
    Ref<UIElement_Avatar> m_Avatar;
    Ref<UIElement_Flag> m_Flag;
    Ref<TextLabel> m_Name, m_Line, m_Aircraft, m_Message;
    Ref<TextureImage> m_Picture;
    Ref<SceneObject> m_Bubble;
};

class UIContent_SummaryFormation : public UIContent {
public:
    enum Side { Left, Right }; // the player himself, and who came with him
    using Data = std::array<UIElement_SummaryFormation_Player::Data, 2>;

    void SetData(Data i_Data);
    void SetMessageData(Side i_Side, LobbyMessageData i_Message);
    enum class Other { Away, Waits, Left }; // still at his results, in the lobby to fly again, out of it for good
    void SetOther(Other i_Other, const std::string& i_Name = ""); // no name: that of the comrade of this match
    void SetInputMessagesCooldown();                              // one was sent: the next has to wait
    EventPort<>& onLeaveSelectedEvent() { return m_OnLeaveSelectedEvent.port(); }
    EventPort<>& onPlayAgainSelectedEvent() { return m_OnPlayAgainSelectedEvent.port(); }
    EventPort<const std::string&>& onTemplateMessageSelectedEvent() { return m_OnTemplateMessageSelectedEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void UpdateUI();
    void ShowMessages();
    void ShowCooldown();
    std::array<Ref<UIElement_SummaryFormation_Player>, 2> m_Players;
    Ref<SceneObject> m_MessagesRoot, m_BlockingPanel;
    Ref<ListView> m_Messages;
    Ref<TextLabel> m_BlockingTimer, m_News;
    Ref<ZoNGUIButtonHandle> m_MessagesButton, m_LeaveButton, m_PlayAgainButton;
    Data m_Data;
    std::array<LobbyMessageData, 2> m_MessageData;
    float m_Blocked = -1; // s since the last one was sent; negative: one may be sent
    Event<> m_OnLeaveSelectedEvent, m_OnPlayAgainSelectedEvent;
    Event<const std::string&> m_OnTemplateMessageSelectedEvent;
};

} // namespace game
