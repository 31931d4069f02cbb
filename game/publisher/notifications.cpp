/*
 * Keeps a player's schedule of reminders and handles each one when it comes due, on the desktop or
 * later in the hangar. Begin ties the manager to the current player, reads his stored schedule and
 * works off what came due while the game was closed. After that OnUpdate looks once a second, and
 * Plan rebuilds the waiting list when the player's documents are taken in. Looking, planning and
 * taking the missed ones save after a change, so the stored copy keeps up. Invitations go their
 * own way: they are told at once and remembered by lobby, but not stored.
 */
#include "game/publisher/notifications.h"

#include "engine/files/preferences.h"
#include "engine/json/json_fields.h"
#include "engine/services/services.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/common/game_definitions.h"
#include "game/common/game_time.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/squadron_local.h"
#include "game/player/user.h"

#include <algorithm>

namespace game {

void NotificationContent::Visit(Fields& v) {
    v("title", title);
    v("text", text);
}
void Reminder::Visit(Fields& v) {
    v("id", id);
    v("due", due);
    v("content", content);
}
void NotificationManager::Kept::Visit(Fields& v) {
    v("waiting", waiting);
    v("missed", missed);
}

static constexpr const char *c_Schedule = "notifications", *c_Invited = "comrade_invites";

bool NotificationUtility::AreOn() {
    return Preferences::GetInt(OptionKey::remindersOff) == 0;
}
void NotificationUtility::SetOn(bool i_bOn) {
    // The switch is stored the other way round: 0 is on, 1 is off.
    Preferences::SetInt(OptionKey::remindersOff, !i_bOn);
    Preferences::Save();
}
NotificationContent NotificationUtility::BuildNotificationContent(const std::string& i_Id, const std::string& i_What) {
    const std::string key = "local_notification_" + i_Id;
    return {QLocalization::Get(key + "_title"), QLocalization::Format(key + "_text", i_What)};
}
void NotificationUtility::Tell(const std::string& i_Id) {
    Tell(i_Id, BuildNotificationContent(i_Id));
}
void NotificationUtility::Tell(const std::string& i_Id, const NotificationContent& i_Content) {
    auto& desktop = Services::Get<LocalNotifications>();
    // The desktop's answer is ignored: unlike a reminder from the schedule, this is not kept for
    // the hangar.
    if (AreOn() && desktop.IsPlayerElsewhere()) desktop.Show(i_Id, i_Content.title, i_Content.text, [](bool) {});
}

void NotificationUtility::LogInfo() {
    const auto* manager = NotificationManager::existing();
    Log::Info("[Notifications] {}, {} to come", AreOn() ? "On" : "Off", manager ? manager->waitingCount() : 0);
}

void NotificationManager::Begin() {
    User& user = *ApplicationContext::userMain();
    // Begin runs with each entry into the menu; without this the same events would be heard twice.
    m_WhileHere.Stop();
    m_WhileHere.To(user.onDocumentsTakenEvent(), this, &NotificationManager::Plan);
    m_WhileHere.To(user.squadron().onInvitationsUpdatedEvent(), this, &NotificationManager::TellInvitations);
    if (m_Player != user.playerPlayFabId()) {
        m_Player = user.playerPlayFabId();
        Json kept;
        // Emptied first, so that a player without a readable schedule does not inherit the former
        // one's.
        m_Kept = {};
        if (Json::TryParse(AccountPreferences::Get(c_Schedule), kept)) m_Kept = FromJson<Kept>(kept);
        // Plan looks too, but as if the game had been running all along, and would not keep these
        // for the hangar.
        Look(true);
    }
    Plan();
    NotificationUtility::LogInfo();
}
void NotificationManager::OnUpdate() {
    // Unscaled time goes on at its own pace even when the game's time is slowed or halted.
    if (!IsPlayerHere() || Clock::unscaledTime < m_NextLook) return;
    m_NextLook = Clock::unscaledTime + 1;
    Look(false);
}

// While another one logs in, his own schedule still lies on disk, and must not be written over.
bool NotificationManager::IsPlayerHere() const {
    // False before the first Begin, and from a change of player until the next Begin.
    return m_Player && *m_Player == ApplicationContext::userMain()->playerPlayFabId();
}
// Who comes back after days reads how things are now: not that his VIP days will end, once they have, nor that he is missed.
static void KeepWhatHolds(std::vector<Reminder>& io_Missed) {
    const bool bEnded = std::ranges::count(io_Missed, "vip_expired", &Reminder::id) > 0;
    std::erase_if(io_Missed, [bEnded](const Reminder& i_One) {
        return i_One.id.starts_with("come_back") || (bEnded && i_One.id == "vip_expiring");
    });
}
void NotificationManager::Look(bool i_bWasClosed) {
    const int64_t now = GameTime::utcNowMain().unixSeconds();
    // Those still to come stay in front in their order; the due ones gather behind them, from here
    // to the end.
    const auto due = std::stable_partition(m_Kept.waiting.begin(), m_Kept.waiting.end(),
                                           [&](const Reminder& one) { return one.due > now; });
    if (due == m_Kept.waiting.end()) return;
    std::vector<Reminder> all(due, m_Kept.waiting.end());
    // Taken off before anything is told, so a due reminder leaves the schedule even if
    // notifications are off or the player is looking at the game.
    m_Kept.waiting.erase(due, m_Kept.waiting.end());
    if (i_bWasClosed) KeepWhatHolds(all);
    auto& desktop = Services::Get<LocalNotifications>();
    for (const Reminder& one : all) {
        if (!NotificationUtility::AreOn()) break;
        if (i_bWasClosed)
            m_Kept.missed.push_back(one.content);
        else if (desktop.IsPlayerElsewhere())
            desktop.Show(one.id, one.content.title, one.content.text,
                         [self = Ref<NotificationManager>(this), content = one.content](bool i_bShown) {
                             // The answer may come later, so manager and player are checked again;
                             // otherwise the content could land in another player's schedule.
                             if (i_bShown || !self || !self->IsPlayerHere()) return;
                             self->m_Kept.missed.push_back(content);
                             self->Save();
                         });
    }
    Save();
}
// What has come due goes first, or the plan would lack it already.
void NotificationManager::Plan() {
    if (!IsPlayerHere()) return;
    Look(false);
    std::vector<Reminder> planned = PlanReminders(LivePlayer(), GameTime::utcNowMain());
    // Spares a write when times differ only by rounding: due at 1000 and 1001 counts as the same,
    // 1002 does not.
    if (std::ranges::equal(planned, m_Kept.waiting, &Reminder::IsLike)) return;
    m_Kept.waiting = std::move(planned);
    Save();
}
void NotificationManager::Save() {
    AccountPreferences::Set(c_Schedule, ToJson(m_Kept).Write());
}
NotificationContent NotificationManager::TakeMissed() {
    const std::vector<NotificationContent> missed = std::exchange(m_Kept.missed, {});
    Save();
    if (missed.size() == 1) return missed.front();
    // Several become one text of their titles, such as "A · B"; with none kept, the text stays
    // empty.
    NotificationContent all{QLocalization::Get("local_notification_missed"), ""};
    for (const NotificationContent& one : missed) all.text += (all.text.empty() ? "" : " · ") + one.title;
    return all;
}

static NotificationContent DescribeInvitation(const SquadronLobbyInvitation& i_Invitation) {
    std::string host;
    // A host who is not among the comrades leaves the name empty.
    for (const SquadronMemberInfo& comrade : LobbyUtility::GetComrades())
        if (comrade.player.playerId == i_Invitation.hostPlayerId) host = comrade.player.playerName;
    return NotificationUtility::BuildNotificationContent(c_Invited, host);
}
void NotificationManager::TellInvitations() {
    std::vector<std::string> lobbies;
    for (const SquadronLobbyInvitation& invitation : LobbyUtility::GetInvitations()) {
        lobbies.push_back(invitation.lobbyId);
        if (std::ranges::count(m_ToldLobbies, invitation.lobbyId)) continue;
        if (invitation.bWithNotice) NotificationUtility::Tell(c_Invited, DescribeInvitation(invitation));
        // Set without a notice, too, so the hangar can still tell it; of several new lobbies the
        // last one counts.
        m_NewLobby = invitation.lobbyId;
    }
    // Only lobbies that still invite are remembered, so one that goes and comes back is told
    // again.
    m_ToldLobbies = std::move(lobbies);
}
std::optional<NotificationContent> NotificationManager::TakeInvitation() {
    const std::string lobby = std::exchange(m_NewLobby, "");
    // Looked up anew, since the invitation may have been withdrawn before the hangar asks.
    for (const SquadronLobbyInvitation& invitation : LobbyUtility::GetInvitations())
        if (invitation.lobbyId == lobby) return DescribeInvitation(invitation);
    return {};
}

} // namespace game

template struct engine::Class<game::NotificationManager>;
