/*
 * Turns the backend's answer about activities into records and back into JSON.
 * ActivitiesRefreshResult hands the entries of its two lists to Activity and ActivityAction, which
 * first reset themselves and then read their own keys. Optional dates and null data are left out
 * when writing, so that reading the JSON again finds them absent too.
 */
#include "game/results/events/activities.h"

#include "game/records/stored_forms.h"

namespace game {

// The value starts as the enumerator 0, which is None for a state and Unknown for an action.
template <class E>
static E ReadName(const Json& i_Json) {
    E value{};
    FromExactName(i_Json.AsText(), value);
    return value;
}
// DateTime::Min stands for a date that is not there and becomes an empty optional.
static std::optional<DateTime> ReadMoment(const Json& i_Json) {
    const DateTime date = ReadBackendDate(i_Json.AsText());
    return date.IsMin() ? std::nullopt : std::optional(date.As(DateTime::Kind::Utc));
}

void Activity::Parse(const Json& i_Json) {
    *this = {};
    id = i_Json["id"].AsText();
    type = ReadName<ActivityType>(i_Json["type"]);
    state = ReadName<ActivityState>(i_Json["state"]);
    bAfterShow = state == ActivityState::AfterShow;
    // The one backend state is split in two: "AfterShow" gives Ended with bAfterShow set, and
    // ToJson joins them to "AfterShow" again. Code that asks for Ended thus finds both kinds.
    if (bAfterShow) state = ActivityState::Ended;
    currentStateStart = ReadMoment(i_Json["startDate"]).value_or(DateTime::Min());
    currentStateEnd = ReadMoment(i_Json["nextStateDate"]);
    if (i_Json["data"].IsObject()) data = i_Json["data"];
}
Json Activity::ToJson() const {
    Json json = Json::Object({{"id", id},
                              {"type", NameOf(type)},
                              {"state", NameOf(bAfterShow ? ActivityState::AfterShow : state)},
                              {"startDate", WriteBackendDate(currentStateStart)}});
    if (currentStateEnd) json.Set("nextStateDate", WriteBackendDate(*currentStateEnd));
    if (!data.IsNull()) json.Set("data", data);
    return json;
}

void ActivityAction::Parse(const Json& i_Json) {
    *this = {};
    id = i_Json["id"].AsText();
    type = ReadName<ActivityType>(i_Json["type"]);
    action = ReadName<ActivityActionType>(i_Json["action"]);
    if (i_Json["data"].IsObject()) data = i_Json["data"];
}
Json ActivityAction::ToJson() const {
    Json json = Json::Object({{"id", id}, {"type", NameOf(type)}, {"action", NameOf(action)}});
    if (!data.IsNull()) json.Set("data", data);
    return json;
}

void ActivitiesRefreshResult::Parse(const Json& i_Json) {
    // Appends without clearing, so the result has to be a fresh one, as it is in Build. Entries
    // that are not objects are skipped.
    for (const Json& status : i_Json["statuses"].elements())
        if (status.IsObject()) statuses.emplace_back().Parse(status);
    for (const Json& action : i_Json["actionResults"].elements())
        if (action.IsObject()) actionResults.emplace_back().Parse(action);
    nextRefreshDate = ReadMoment(i_Json["nextRefreshDate"]);
}
Json ActivitiesRefreshResult::ToJson() const {
    Json list = Json::Array(), actions = Json::Array();
    for (const Activity& status : statuses) list.Append(status.ToJson());
    for (const ActivityAction& action : actionResults) actions.Append(action.ToJson());
    Json json = Json::Object({{"statuses", list}, {"actionResults", actions}});
    if (nextRefreshDate) json.Set("nextRefreshDate", WriteBackendDate(*nextRefreshDate));
    return json;
}

} // namespace game
