/*
 * Reads the announced events, finds them by type and id, and can move their dates. Wars and
 * returning events are folded into milestone events while they are read, so later searches have to
 * ask for Milestone.
 */
#include "game/titledata/events/events.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_Event::Window::Visit(Fields& v) {
    v("start", start, Milliseconds{});
    v("end", end, Milliseconds{});
}
void PTD_Event::Parse(const Json& i_Json) {
    *this = {};
    FromExactName(i_Json["type"].AsText(), type);
    id = i_Json["id"].AsText();
    // Both flags have to be taken before the type is overwritten, or nothing would tell a war from
    // a plain milestone event.
    bRevent = type == GameEventType::MilestoneRvent;
    bSquadronWar = type == GameEventType::SquadronWar;
    if (bRevent || bSquadronWar) type = GameEventType::Milestone;
    if (type == GameEventType::Milestone) return;
    shown = FromJson<Window>(i_Json["showRangeDate"]);
    active = FromJson<Window>(i_Json["activeRangeDate"]);
}
void PTD_Event::Delay(int64_t i_Seconds) {
    // The minimum date stands for no date and stays as it is; moved by an hour, it would no longer
    // pass for a missing one.
    for (DateTime* date : {&shown.start, &shown.end, &active.start, &active.end})
        if (!date->IsMin()) *date = date->AddSaturated(TimeSpan::FromSeconds(i_Seconds));
}
PTD_Events::Record PTD_Events::GetEventById(GameEventType i_Type, std::string_view i_Id) const {
    for (const Record event : *this)
        if (event->type == i_Type && event->id == i_Id) return event;
    return nullptr;
}
void PTD_Events::DelayAll(int64_t i_Seconds) {
    ChangeAll([i_Seconds](PTD_Event& event) { event.Delay(i_Seconds); });
}

void FameSettings::Visit(Fields& v) {
    v("planeCount", planeCount);
    v("trophiesRequired", trophiesRequired);
    v("trophiesLostDivisor", trophiesLostDivisor);
}

} // namespace game

template struct framework::Document<game::PTD_Events>;
template struct framework::Document<game::PTD_FameSettings>;
