/*
 * Draws the lobby page from the local squadron data and raises events for what the player clicks,
 * leaving the requests to whoever listens. Refresh is the way to the screen: it takes over the
 * invitations, picks the tab when a lobby has come or gone, then redraws seats, button and the
 * list of the selected tab. Changes in the squadron only mark the page as stale, and OnUpdate
 * redraws it once. Rows report a player's id, which is looked up again in the lists kept here.
 */
#include "game/menu/squadrons/lobby_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/tooltip.h"
#include "game/app/common_popups.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/avatar.h"
#include "game/menu/base/hear.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"
#include "game/visuals/widgets/flag.h"
#include "game/visuals/widgets/notification_counter.h"

#include <algorithm>

namespace game {

// --- a seat

void UIElement_SquadronLobby_Member::Visit(Fields& v) {
    v("switch", m_Switch);
    v("avatar", m_Avatar);
    v("flag", m_Flag);
    v("name", m_Name);
    v("role", m_Role);
    v("said", m_Said);
    v("edge", m_Edge);
    v("kickButton", m_KickButton);
}
void UIElement_SquadronLobby_Member::SetData(const Data& i_Data) {
    const PlayerInfo& player = i_Data.member.player;
    // An id of 0 is what the empty member from MemberOf carries, so a seat without a player comes
    // out as free.
    const bool bFree = player.playerId == 0;
    // The order of the cases matters: a player who is ready but still away shows as "away".
    if (m_Switch)
        m_Switch->SetState(bFree                                                      ? "free"
                           : i_Data.bAway                                             ? "away"
                           : i_Data.status == SquadronLobbyPlayerState::Status::Ready ? "ready"
                                                                                      : "waiting");
    // Button and edge are set before the early return, because a free seat must lose them too. The
    // fields after it keep the last player's values, which the "free" state has to cover.
    BindActive(m_KickButton, i_Data.bCanBeSentAway && !bFree);
    BindActive(m_Edge, i_Data.bHighlighted);
    if (bFree) return;
    if (m_Avatar) m_Avatar->Set(player.avatarId);
    if (m_Flag) m_Flag->Set(player.countryCode);
    Bind(m_Name, player.playerName);
    Bind(m_Role, SquadronsUtility::GetRoleName(i_Data.member.role));
    Bind(m_Said, i_Data.said);
}

// --- the page

void UIContent_Squadrons_Lobby::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("badge", m_Badge);
    v("host", m_Host);
    v("guest", m_Guest);
    v("seats", m_Seats);
    v("waiting", m_Waiting);
    v("mode", m_Mode);
    v("modeInfoButton", m_ModeInfoButton);
    v("status", m_Status);
    v("goButton", m_GoButton);
    v("goLabel", m_GoLabel);
    v("inviteAllButton", m_InviteAllButton);
    v("tabs", m_Tabs);
    v("count", m_Count);
    v("list", m_List);
    v("empty", m_Empty);
}

using LobbyUtility::DescribeMode;
using LobbyUtility::Me;

static const std::optional<SquadronLobbyInfo>& Lobby() {
    return LobbyUtility::Squadron().lobby();
}
// Gives an empty member if the seat is empty, the squadron has no member list, or the player is
// not in it. Callers can therefore use the result without a check, but may get an empty name or
// country.
static SquadronMemberInfo MemberOf(const std::optional<SquadronLobbyPlayerState>& i_Seat) {
    const auto& members = ApplicationContext::userMain()->squadron().info().members;
    if (i_Seat && members)
        for (const SquadronMemberInfo& member : *members)
            if (member.player.playerId == i_Seat->id) return member;
    return {};
}
static std::string MyCountry() {
    // MemberOf looks only at the id; the status is there just to fill the seat.
    return MemberOf(SquadronLobbyPlayerState{Me(), SquadronLobbyPlayerState::Status::Ready}).player.countryCode;
}

void UIContent_Squadrons_Lobby::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    m_bInLobby = !Lobby(); // so that the tab is chosen anew
    const auto& squadron = ApplicationContext::userMain()->squadron().info().basicInfo;
    SetTitle(squadron ? QLocalization::Get("lobby_title") + " · " + squadron->name : QLocalization::Get("lobby_title"));
    if (m_Badge) m_Badge->Set(squadron ? squadron->badgeId : "");
    Refresh();
}
void UIContent_Squadrons_Lobby::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // The tabs share one list, so a switch fills it anew and goes back to the top. Show(0) is held
    // back while the list has no row to show.
    m_WhileShown.To(m_Tabs, &UIElement_Tabs::onSelectedEvent, [this](int) {
        Refresh();
        if (m_List && m_List->count()) m_List->Show(0);
    });
    if (m_List && m_List->count()) m_List->Show(0);
    m_WhileShown.To(m_GoButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnGoEvent.Raise(); });
    m_WhileShown.To(m_ModeInfoButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_Squadrons_Lobby::ExplainMode);
    // Collects the ids at the click from the comrades of the last refresh. With nobody left no
    // event is raised, so listeners can count on at least one id.
    m_WhileShown.To(m_InviteAllButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        std::vector<int64_t> all;
        for (const Comrade& comrade : m_Comrades)
            if (comrade.CanBeInvited()) all.push_back(comrade.member.player.playerId);
        if (!all.empty()) m_OnInviteAllEvent.Raise(all);
    });
    // The button is fetched through m_Guest, which therefore has to be there.
    if (m_Guest)
        m_WhileShown.To(m_Guest->kickButton(), &ZoNGUIButtonHandle::onClickEvent, this,
                        &UIContent_Squadrons_Lobby::Kick);
    SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    // A poll, for example, can update people, invitations and lobby in a row; that sets the mark
    // up to three times and costs one Refresh.
    auto stale = [this] { m_bStale = true; }; // one answer may change several things
    m_WhileShown.To(squadron.onLobbyUpdatedEvent(), stale);
    m_WhileShown.To(squadron.onInvitationsUpdatedEvent(), stale);
    m_WhileShown.To(squadron.onInfoUpdatedEvent(), stale);
}
void UIContent_Squadrons_Lobby::OnUpdate() {
    UIContent_Screen::OnUpdate();
    constexpr double c_Often = 20; // s: how long ago something was goes on
    // The mark goes before the clock: with m_NextAge at 115 s, a change at 100 s redraws at once
    // and moves the next turn to 120 s. While the page is not meant to be visible, the mark just
    // stays set.
    if (currentTargetState() != TargetState::Visible || (!m_bStale && Clock::realtime() < m_NextAge)) return;
    m_NextAge = Clock::realtime() + c_Often;
    Refresh();
}

void UIContent_Squadrons_Lobby::Refresh() {
    m_bStale = false;
    // Taken first, since the counter and the rows below are made from this copy.
    m_Invitations = LobbyUtility::GetInvitations();
    // Selects a tab only when the lobby has come or gone, so the player's own choice outlasts
    // other refreshes. On opening without a lobby, ContentWillAppear has set m_bInLobby to true;
    // it differs from the real false, is flipped, and tab 1 with the invitations is selected.
    if (m_bInLobby != Lobby().has_value()) {
        // Flipped before Select, as the selection may raise the event that calls Refresh again;
        // that inner call then finds no difference and does not select once more.
        m_bInLobby = !m_bInLobby;
        if (m_Tabs) m_Tabs->Select(m_bInLobby ? 0 : 1);
    }
    if (m_Count) m_Count->SetCounters(0, int(m_Invitations.size()));
    ShowSeats();
    ShowButton();
    // Only one of the two may run, for both write to the same list, the same empty text and the
    // invite-all button.
    bShowsInvitations() ? ShowInvitations() : ShowComrades();
}
// Shows either the two seats or, without a lobby, what stands in their place. The host alone gets
// the means to send the guest away.
void UIContent_Squadrons_Lobby::ShowSeats() {
    const auto& lobby = Lobby();
    UIBinder::BindActive(m_Seats, lobby.has_value());
    UIBinder::BindActive(m_Waiting, !lobby.has_value());
    UIBinder::Bind(m_Mode, lobby && lobby->data ? DescribeMode(*lobby->data) : "");
    UIBinder::BindActive(m_ModeInfoButton, lobby && lobby->data);
    if (!lobby) return;
    const bool bHost = lobby->IsHost(Me());
    // Who looks at this page is here, also before the backend has heard of it.
    auto describe = [](const std::optional<SquadronLobbyPlayerState>& i_Seat,
                       const std::optional<LobbyMessageData>& i_Said) {
        // An empty seat becomes a default state, so that the fields below can be read without
        // further checks.
        const SquadronLobbyPlayerState seat = i_Seat.value_or(SquadronLobbyPlayerState());
        const bool bMe = seat.id == Me();
        return UIElement_SquadronLobby_Member::Data{
            .member = MemberOf(i_Seat),
            .status = seat.status,
            .bAway = seat.bAway && !bMe,
            .bHighlighted = bMe,
            .said = i_Said ? LobbyUtility::GetMessageText(i_Said->messageId) : ""};
    };
    auto host = describe(lobby->host, lobby->hostMessage), guest = describe(lobby->guest, lobby->guestMessage);
    // On the host's own page he counts as ready whatever the lobby says of him; the guest sees the
    // status as it came.
    if (bHost) host.status = SquadronLobbyPlayerState::Status::Ready;
    // Set even if there is no guest, since SetData hides the button on a free seat.
    guest.bCanBeSentAway = bHost;
    if (m_Host) m_Host->SetData(host);
    if (m_Guest) m_Guest->SetData(guest);
}
// Tells the one who waits what he waits for: with the other seat empty, whether anybody has been
// invited yet, otherwise the name of the player in it.
static std::string DescribeWait(const SquadronLobbyInfo& i_Lobby, bool i_bHost) {
    const auto& other = i_bHost ? i_Lobby.guest : i_Lobby.host;
    if (!other)
        return QLocalization::Get(i_Lobby.invitedPlayers.empty() ? "lobbymain_status_empty"
                                                                 : "lobbymain_status_invited");
    return QLocalization::Format("lobbymain_status_waiting_for_player", MemberOf(other).player.playerName);
}
void UIContent_Squadrons_Lobby::ShowButton() {
    const auto& lobby = Lobby();
    const bool bHost = lobby && lobby->IsHost(Me()), bReady = lobby && lobby->IsGuestReady();
    const bool bTooFar = !lobby && !LobbyDistance::MayOpen(MyCountry());
    // Without a lobby the button opens one, unless his country rules that out. The host needs
    // CanStart, and the guest has the button only until he is ready.
    const bool bGo = lobby ? (bHost ? lobby->CanStart() : !bReady) : !bTooFar;
    UIBinder::BindActive(m_GoButton, bGo);
    UIBinder::Bind(m_GoLabel, QLocalization::Get(!lobby  ? "lobby_create_button"
                                                 : bHost ? "lobby_battle_button"
                                                         : "lobby_ready_button"));
    // The status speaks only while the button is hidden. The last case may read *lobby: without a
    // lobby, a hidden button means bTooFar, which is caught before it.
    UIBinder::Bind(m_Status, bGo       ? ""
                             : bTooFar ? QLocalization::Get("create_lobby_region_not_available")
                                       : DescribeWait(*lobby, bHost));
}

static std::string Ago(DateTime i_When) {
    // A time slightly ahead of this clock counts as 0 seconds instead of a negative age.
    const int64_t age = std::max<int64_t>(GameTime::utcNowMain().unixSeconds() - i_When.unixSeconds(), 0);
    return AppUtils::FormatPrettyTime(age, AppUtils::PrettyTimeFormat::One_Major);
}
static DateTime LastSeen(const PlayerInfo& i_Player) {
    // The later of the two counts. If both are missing the result is DateTime(), which
    // DescribePresence takes as nothing known.
    return std::max(i_Player.lastActivity.value_or(DateTime()), i_Player.lastLogin.value_or(DateTime()));
}
static std::string DescribePresence(const PlayerInfo& i_Player) { // when he was last here
    const auto& config = *GamePlayFab::Get<PTD_PlayWithSquadronConfig>();
    const DateTime seen = LastSeen(i_Player);
    if (!config.bShowPlayerState || seen == DateTime()) return "";
    // With a threshold of 300 s and a maximum of 86400 s, an age of 120 s reads as active, 7200 s
    // as how long ago it was, and 100000 s gets the fixed text. A maximum of 0 or less switches
    // that last case off. A time ahead of this clock gives a negative age and so counts as active.
    const int64_t age = GameTime::utcNowMain().unixSeconds() - seen.unixSeconds();
    if (age <= config.playerStateActiveThreshold) return QLocalization::Get("lobbymain_invitations_active");
    if (config.playerStateMaxInactivityTime > 0 && age > config.playerStateMaxInactivityTime)
        return QLocalization::Get("player_state_max_inactivity_time");
    return QLocalization::Format("lobbymain_invitations_lastactivity", Ago(seen));
}

// Rows of both lists get the same two handlers; OnAccept tells by the tab what is meant.
void UIContent_Squadrons_Lobby::Listen(UIElement_SquadronPerson& io_Row) {
    Hear(&UIElement_SquadronPerson::onAcceptEvent, io_Row, this, &UIContent_Squadrons_Lobby::OnAccept);
    Hear(&UIElement_SquadronPerson::onRejectEvent, io_Row, this, &UIContent_Squadrons_Lobby::OnReject);
}
void UIContent_Squadrons_Lobby::ShowComrades() {
    const auto& lobby = Lobby();
    m_Comrades.clear();
    // Who sits in the lobby already has a seat above and is left out of the list.
    for (const SquadronMemberInfo& member : LobbyUtility::GetComrades())
        if (!lobby || !lobby->IsJoined(member.player.playerId))
            m_Comrades.push_back({member, lobby && lobby->IsInvited(member.player.playerId),
                                  LobbyDistance::WhyNotInvite(MyCountry(), member.player.countryCode)});
    // Those who are invited come first, and those who live too far away last.
    std::stable_sort(m_Comrades.begin(), m_Comrades.end(), [](const Comrade& a, const Comrade& b) {
        // Ranks are 0 for invited, 1 for those who can be invited and 2 for the rest; within a
        // rank the one seen last comes first. The stable sort leaves equal ones in the order of
        // the member list.
        const int first = a.Rank(), second = b.Rank();
        return first != second ? first < second : LastSeen(a.member.player) > LastSeen(b.member.player);
    });
    // Only the host may invite, and only while the guest's seat is free.
    const bool bCanInvite = lobby && lobby->IsHost(Me()) && !lobby->guest;
    const bool bAnyLeft =
        std::any_of(m_Comrades.begin(), m_Comrades.end(), [](const Comrade& c) { return c.CanBeInvited(); });
    UIBinder::BindActive(m_InviteAllButton, bCanInvite && !lobby->bHasInvitedAll && bAnyLeft);
    // Asks for all comrades and not for the filtered list: if the only one already sits in the
    // lobby, the text stays empty.
    UIBinder::Bind(m_Empty, LobbyUtility::GetComrades().empty() ? QLocalization::Get("lobby_no_comrades") : "");
    if (!m_List) return;
    m_List->Fill<UIElement_SquadronPerson>(int(m_Comrades.size()), [this, bCanInvite](UIElement_SquadronPerson& row,
                                                                                      int i) {
        // Rows find their comrade by index, so m_Comrades must not be reordered without filling
        // the list again.
        const Comrade& comrade = m_Comrades[size_t(i)];
        row.SetData(
            {.player = comrade.member.player,
             .role = comrade.member.role,
             .detail = comrade.bInvited ? QLocalization::Get("lobby_invited") : DescribePresence(comrade.member.player),
             .end = !bCanInvite || comrade.bInvited ? "none"
                    : comrade.CanBeInvited()        ? "invite"
                                                    : "far",
             .whyNot = comrade.CanBeInvited()
                           ? ""
                           : QLocalization::Get("cannot_invite_tooltip_" + ToLower(NameOf(comrade.whyNot)))});
        Listen(row);
    });
}
void UIContent_Squadrons_Lobby::ShowInvitations() {
    // The button belongs to the other tab, and ShowComrades may have left it on.
    UIBinder::BindActive(m_InviteAllButton, false);
    UIBinder::Bind(m_Empty, m_Invitations.empty() ? QLocalization::Get("lobby_no_invitations") : "");
    if (!m_List) return;
    m_List->Fill<UIElement_SquadronPerson>(int(m_Invitations.size()), [this](UIElement_SquadronPerson& row, int i) {
        const SquadronLobbyInvitation& invitation = m_Invitations[size_t(i)];
        const auto why = LobbyUtility::WhyNotAccept(invitation);
        // The lobbyData is dereferenced only for an invitation that can be accepted, so
        // WhyNotAccept has to give a reason whenever it is absent.
        const bool bCan = why == CannotAcceptLobbyInviteReason::None;
        const SquadronMemberInfo host =
            MemberOf(SquadronLobbyPlayerState{invitation.hostPlayerId, SquadronLobbyPlayerState::Status::Ready});
        row.SetData({.player = host.player,
                     .role = host.role,
                     .detail = bCan ? DescribeMode(*invitation.lobbyData) + " · " +
                                          QLocalization::Format("squadrons_ago", Ago(invitation.dateTime))
                                    : QLocalization::Get("cannot_accept_lobby_invite_tooltip_" + ToLower(NameOf(why))),
                     .end = bCan ? "request" : "refuse"});
        Listen(row);
    });
}

void UIContent_Squadrons_Lobby::OnAccept(int64_t i_Player) {
    // The same event of a row means "invite him" among the comrades and "accept his invitation" on
    // the other tab.
    if (!bShowsInvitations()) return m_OnInviteEvent.Raise(i_Player);
    // Walks over a copy, because the listener gets a reference to the entry and its answer may
    // lead to m_Invitations being replaced. Of several invitations by one host the first is
    // answered; without a match nothing happens.
    for (const SquadronLobbyInvitation& invitation : std::vector(m_Invitations))
        if (invitation.hostPlayerId == i_Player) return m_OnAnswerEvent.Raise(invitation, true);
}
void UIContent_Squadrons_Lobby::OnReject(int64_t i_Player) {
    for (const SquadronLobbyInvitation& invitation : std::vector(m_Invitations))
        if (invitation.hostPlayerId == i_Player) return m_OnAnswerEvent.Raise(invitation, false);
}
void UIContent_Squadrons_Lobby::ExplainMode() const { // who has chosen it
    // A mode fixed in the configuration goes before the host's choice, just as it does when a
    // lobby is opened.
    const bool bFixed = !GamePlayFab::Get<PTD_PlayWithSquadronConfig>()->fixedGameModeId.empty();
    TooltipUtility::ShowTooltip(
        m_ModeInfoButton.get(),
        QLocalization::Get(bFixed ? "lobby_game_mode_locked_tooltip" : "lobby_game_mode_host_tooltip"),
        TooltipPosition::Bottom, 0, false);
}
void UIContent_Squadrons_Lobby::Kick() {
    const auto& lobby = Lobby();
    // Checked at the click, as the guest may have left since the seats were drawn.
    if (!lobby || !lobby->IsHost(Me()) || !lobby->guest) return;
    // The guest's id is kept from the moment of asking, so that a yes concerns the player named in
    // the question even if another has taken the seat meanwhile. The page may be gone by then too,
    // hence the check on self.
    CommonPopups::AskBeforeLoss(
        QLocalization::Get("lobby_kick_popup_title"),
        QLocalization::Format("lobby_kick_popup_message", MemberOf(lobby->guest).player.playerName),
        QLocalization::Get("lobby_kick_popup_confirm"), QLocalization::Get("popup_ui_generic_cancel"),
        [self = Ref<UIContent_Squadrons_Lobby>(this), guest = lobby->guest->id] {
            if (self) self->m_OnKickEvent.Raise(guest);
        });
}

} // namespace game

template struct engine::Class<game::UIElement_SquadronLobby_Member>;
template struct engine::Class<game::UIContent_Squadrons_Lobby>;
