// This document says of what the game reminds a player who has another window in front, or has left.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct LocalNotificationsConfig {
    struct ComeBack { // so long after the last visit
        bool bDay1 = false, bDay3 = false, bDay7 = false, bDay15 = false;
        void Visit(Fields& v);
    } comeBack;
    struct BattleChests {
        bool bReadyToOpen = false;
        void Visit(Fields& v);
    } battleChests;
    struct Vips {
        bool bEnding = false, bEnded = false; // a day before, and at the end
        void Visit(Fields& v);
    } vips;
    struct RetentionCalendar {
        bool bNextReward = false;
        void Visit(Fields& v);
    } retentionCalendar;
    void Visit(Fields& v);
};
struct PTD_LocalNotificationsConfig final : TitleSettings<LocalNotificationsConfig> {
    static constexpr const char* c_Key = "LocalNotificationsConfig";
};

} // namespace game
