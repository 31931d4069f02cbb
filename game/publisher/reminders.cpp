/*
 * Turns the player's present state into a list of local notifications, each with an id, a due time
 * in Unix seconds and its text. The configuration decides which kinds are wanted. Chest, VIP and
 * calendar reminders pass through one filter that drops what is already due, while the come-back
 * reminders depend on the clock alone. The list stands in the order of the checks, not by time.
 */
#include "engine/text/text.h"
#include "game/meta/events/retention_calendar.h"
#include "game/meta/store/chests.h"
#include "game/meta/store/vip.h"
#include "game/publisher/notifications.h"
#include "game/titledata/profile/local_notifications.h"

namespace game {

std::vector<Reminder> PlanReminders(PlayerState& p, DateTime i_Now) {
    constexpr int64_t c_Day = 86400;
    const auto& wanted = p.Title<PTD_LocalNotificationsConfig>();
    const int64_t now = i_Now.unixSeconds();
    std::vector<Reminder> planned;
    auto add = [&](bool i_bWanted, const char* i_Id, int64_t i_Due, const std::string& i_What = "") {
        if (i_bWanted && i_Due > now)
            planned.push_back({i_Id, i_Due, NotificationUtility::BuildNotificationContent(i_Id, i_What)});
    };
    if (int slot = 0; ChestsUtility::TryGetUnlockingSlot(slot, p, i_Now)) {
        const PUD_ChestsSlot& chest = *ChestsUtility::GetPlayerChestsSlotById(slot, p);
        add(wanted.battleChests.bReadyToOpen, "open_chest", chest.endTimestamp,
            ChestsUtility::GetChestLocalizedName(chest.chestId));
    }
    // What the backend has just granted begins with its clock, which may be a moment ahead.
    const DateTime soon = i_Now.AddSeconds(30);
    // With 100000 seconds left at soon, the warning is due 13600 seconds after soon and the end
    // 100000 after it. With 86370 or fewer the warning would not lie after now, so add drops it.
    if (const int64_t vip = VipUtility::GetActiveVipDuration(p, soon); vip > 0) {
        add(wanted.vips.bEnding, "vip_expiring", soon.unixSeconds() + vip - c_Day);
        add(wanted.vips.bEnded, "vip_expired", soon.unixSeconds() + vip);
    }
    if (RetentionCalendarUtility::IsAccessible(p) && !RetentionCalendarUtility::IsMaxedOut(p))
        add(wanted.retentionCalendar.bNextReward, "retention_calendar_next_reward",
            RetentionCalendarUtility::GetNextClaimTime(i_Now, p).unixSeconds());
    const auto& back = wanted.comeBack;
    // These need no check against now, being at least a day ahead. Day 3 gives the id
    // come_back_3_days, due at now + 259200.
    for (const auto& [bWanted, days] : {std::pair(back.bDay1, 1), {back.bDay3, 3}, {back.bDay7, 7}, {back.bDay15, 15}})
        if (bWanted)
            planned.push_back({Format("come_back_{0}_days", days), now + days * c_Day,
                               NotificationUtility::BuildNotificationContent("come_back")});
    return planned;
}

} // namespace game
