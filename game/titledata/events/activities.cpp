/*
 * Carries activities to and from their stored fields, and finds one by id with a linear search in
 * which the first match wins.
 */
#include "game/titledata/events/activities.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_Activity::Visit(Fields& v) {
    v("id", id);
    v("type", type, ExactName<ActivityType>{});
    v("activeRange", activeRange);
}
PTD_Activities::Record PTD_Activities::GetActivityById(std::string_view i_Id, ActivityType i_Type) const {
    // An empty id finds nothing, even if an entry has an empty id itself. Unknown as the wanted
    // type switches the type test off.
    for (const Record activity : *this)
        if (!i_Id.empty() && activity->id == i_Id && (i_Type == ActivityType::Unknown || activity->type == i_Type))
            return activity;
    return nullptr;
}

} // namespace game

template struct framework::Document<game::PTD_Activities>;
