/*
 * Names the stored switches for reminders; the outer Visit hands over each nested struct as a
 * field, and each struct has a Visit of its own.
 */
#include "game/titledata/profile/local_notifications.h"

namespace game {

void LocalNotificationsConfig::ComeBack::Visit(Fields& v) {
    v("day1", bDay1);
    v("day3", bDay3);
    v("day7", bDay7);
    v("day15", bDay15);
}
void LocalNotificationsConfig::BattleChests::Visit(Fields& v) {
    v("readyToOpen", bReadyToOpen);
}
void LocalNotificationsConfig::Vips::Visit(Fields& v) {
    v("ending", bEnding);
    v("ended", bEnded);
}
void LocalNotificationsConfig::RetentionCalendar::Visit(Fields& v) {
    v("nextReward", bNextReward);
}
void LocalNotificationsConfig::Visit(Fields& v) {
    v("comeBack", comeBack);
    v("battleChests", battleChests);
    v("vips", vips);
    v("retentionCalendar", retentionCalendar);
}

} // namespace game

// An explicit instantiation has to stand outside game, since the template belongs to framework.
template struct framework::Document<game::PTD_LocalNotificationsConfig>;
