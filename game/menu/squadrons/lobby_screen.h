// In the lobby two of a squadron meet before they fly together. The screen shows who is there and who can be asked, and
// the invitations of others. Without a lobby of his own the player sees only those.
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/toggles.h"
#include "game/meta/squadrons/lobby_distance.h"
#include "game/records/squadron.h"
#include "game/records/squadron_lobby.h"

namespace game {

class UIElement_Avatar;
class UIElement_Flag;
class UIElement_NotificationCounter;
class UIElement_SquadronBadge;
class UIElement_SquadronPerson;

// One of the two seats of a lobby.
class UIElement_SquadronLobby_Member : public UIElementBase {
public:
    struct Data {
        SquadronMemberInfo member; // without a number: the seat is free
        SquadronLobbyPlayerState::Status status = SquadronLobbyPlayerState::Status::NotReady;
        bool bAway = false; // back from neither the match nor its results yet
        bool bHighlighted = false, bCanBeSentAway = false;
        std::string said; // last
    };
    void SetData(const Data& i_Data);
    const Ref<ZoNGUIButtonHandle>& kickButton() const { return m_KickButton; }
    void Visit(Fields& v) override;

private:
    Ref<UISwitch> m_Switch; // "free", "away", "waiting", "ready"
    Ref<UIElement_Avatar> m_Avatar;
    Ref<UIElement_Flag> m_Flag;
    Ref<TextLabel> m_Name, m_Role, m_Said;
    Ref<Visual> m_Edge;
    Ref<ZoNGUIButtonHandle> m_KickButton;
};

class UIContent_Squadrons_Lobby : public UIContent_Screen {
public:
    EventPort<int64_t>& onKickEvent() { return m_OnKickEvent.port(); } // confirmed by the player
    EventPort<int64_t>& onInviteEvent() { return m_OnInviteEvent.port(); }
    EventPort<const std::vector<int64_t>&>& onInviteAllEvent() { return m_OnInviteAllEvent.port(); }
    EventPort<const SquadronLobbyInvitation&, bool>& onAnswerEvent() { return m_OnAnswerEvent.port(); }
    EventPort<>& onGoEvent() {
        return m_OnGoEvent.port();
    } // the host starts, the guest is ready, and who has no lobby opens one

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    struct Comrade {
        SquadronMemberInfo member;
        bool bInvited = false;
        CannotInviteLobbyReason whyNot = CannotInviteLobbyReason::None;
        bool CanBeInvited() const { return !bInvited && whyNot == CannotInviteLobbyReason::None; }
        int Rank() const { return bInvited ? 0 : CanBeInvited() ? 1 : 2; }
    };
    void Refresh();
    void ShowSeats();
    void ShowButton();
    void ShowComrades();
    void ShowInvitations();
    void Kick();
    void ExplainMode() const;
    void OnAccept(int64_t i_Player);
    void OnReject(int64_t i_Player);
    void Listen(UIElement_SquadronPerson& io_Row);
    bool bShowsInvitations() const { return m_Tabs && m_Tabs->selected() == 1; }

    Ref<UIElement_SquadronBadge> m_Badge;
    Ref<UIElement_SquadronLobby_Member> m_Host, m_Guest;
    Ref<SceneObject> m_Seats, m_Waiting;
    Ref<TextLabel> m_Mode, m_Status, m_GoLabel, m_Empty;
    Ref<ZoNGUIButtonHandle> m_GoButton, m_InviteAllButton, m_ModeInfoButton;
    Ref<UIElement_Tabs> m_Tabs;
    Ref<UIElement_NotificationCounter> m_Count;
    Ref<ListView> m_List;
    std::vector<Comrade> m_Comrades;
    std::vector<SquadronLobbyInvitation> m_Invitations;
    bool m_bStale = false, m_bInLobby = false;
    double m_NextAge = 0;
    Event<int64_t> m_OnKickEvent, m_OnInviteEvent;
    Event<const std::vector<int64_t>&> m_OnInviteAllEvent;
    Event<const SquadronLobbyInvitation&, bool> m_OnAnswerEvent;
    Event<> m_OnGoEvent;
};

} // namespace game
