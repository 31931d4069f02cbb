// The events that the game announces, and what a season's end pays in fame.
#pragma once

#include "engine/text/date_time.h"
#include "engine/text/enum.h"
#include "game/titledata/entry.h"

namespace game {

namespace BrokenRules { // a war has a table, stages and rewards of its own
inline constexpr const char* NotSupportedForSquadronWar = "NotSupportedForSquadronWarException";
}

enum class GameEventType : int32_t { None, TradeShop, Milestone, MilestoneRvent, SquadronWar };
ENUM_NAMES(GameEventType)

struct PTD_Event {
    struct Window {
        DateTime start, end;
        void Visit(Fields& v);
    };
    GameEventType type = GameEventType::None; // wars and events that come again are milestone events with a flag
    bool bRevent = false, bSquadronWar = false;
    std::string id;
    Window shown, active; // none for milestone events: their dates are those of the player's activities
    bool IsKept() const { return !id.empty() && type != GameEventType::None; }
    void Delay(int64_t i_Seconds);
    void Parse(const Json& i_Json);
};
struct PTD_Events final : TitleList<PTD_Event> {
    static constexpr const char* c_Key = "Events";
    Record GetEventById(GameEventType i_Type, std::string_view i_Id) const; // a war is found as a milestone event
    void DelayAll(int64_t i_Seconds);
};

struct FameSettings {
    int32_t planeCount = 0, trophiesRequired = 0; // so many of the best aircraft count, from so many trophies on
    float trophiesLostDivisor = 0;                // what part of their trophies becomes fame
    void Visit(Fields& v);
};
struct PTD_FameSettings final : TitleSettings<FameSettings> {
    static constexpr const char* c_Key = "FameSettings";
};

} // namespace game
