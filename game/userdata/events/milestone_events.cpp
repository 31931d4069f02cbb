/*
 * Reads and writes the player's event records and finds stages, tasks and milestones in them by
 * id. Most types bind their fields in Visit, but the war has its own Parse and ToJson, since its
 * stored shape differs from the held one: each target stands under a key of its own, and both
 * squadrons stand inside "matching".
 */
#include "game/userdata/events/milestone_events.h"

#include "game/common/find_by_id.h"
#include "game/records/stored_forms.h"

namespace game {

// --- a war ---

void SquadronWarProgress::Target::Visit(Fields& v) {
    v("minPointsToCapture", minPointsToCapture); // the id is the key that it stands under
}
void SquadronWarProgress::Squadron::Visit(Fields& v) {
    v("points", points);
    v("squadronId", id);
    v("name", name);
    v("badgeId", badgeId);
}
const SquadronWarProgress::Target* SquadronWarProgress::GetTargetById(std::string_view i_Id) const {
    return FindById(targets, i_Id);
}
// Parse fills the targets in this order. KeyOfTarget makes the stored key of each id, so "left"
// stands under "leftTarget".
static constexpr const char* c_Targets[] = {"left", "main", "right"};
static std::string KeyOfTarget(const char* i_Id) {
    return std::string(i_Id) + "Target";
}
// Everything is reset first, so nothing of an earlier parse survives, and what is no object leaves
// the defaults.
void SquadronWarProgress::Parse(const Json& i_Json) {
    *this = {};
    if (!i_Json.IsObject()) return;
    // One stored target is enough to get all three: with "mainTarget" alone the list still holds
    // left, main and right. With none it stays empty.
    const bool bTargets = std::any_of(std::begin(c_Targets), std::end(c_Targets),
                                      [&](const char* i_Id) { return i_Json[KeyOfTarget(i_Id)].IsObject(); });
    for (const char* id : c_Targets)
        if (bTargets) { // screens show them by their place, so one that is missing has it all the same
            targets.push_back(FromJson<Target>(i_Json[KeyOfTarget(id)]));
            // Target::Visit does not bind the id, so it is set here; ToJson needs it to build the
            // key again.
            targets.back().id = id;
        }
    const Json& matching = i_Json["matching"];
    // A squadron that is no object leaves its optional empty, and ToJson then leaves out the key.
    auto read = [&](const char* i_Key, std::optional<Squadron>& o_Squadron) {
        if (matching[i_Key].IsObject()) o_Squadron = FromJson<Squadron>(matching[i_Key]);
    };
    read("mySquadron", mySquadron);
    read("opponentSquadron", opponentSquadron);
    targetDrawWinner = matching["targetDrawWinner"].AsInt(c_NoSquadron);
    squadronWhenStarted = i_Json["squadronWhenStarted"].AsInt();
    bCanParticipate = i_Json["canParticipate"].AsBool();
}
Json SquadronWarProgress::ToJson() const {
    Json matching = Json::Object(), json = Json::Object();
    if (mySquadron) matching.Set("mySquadron", engine::ToJson(*mySquadron));
    if (opponentSquadron) matching.Set("opponentSquadron", engine::ToJson(*opponentSquadron));
    matching.Set("targetDrawWinner", targetDrawWinner);
    for (const Target& target : targets) json.Set(KeyOfTarget(target.id.c_str()), engine::ToJson(target));
    json.Set("matching", matching);
    json.Set("squadronWhenStarted", squadronWhenStarted);
    json.Set("canParticipate", bCanParticipate);
    return json;
}

// --- an event ---

const PlayerTaskState* PUD_MilestoneEvent::Stage::GetTaskById(std::string_view i_Id) const {
    return FindById(tasks, i_Id);
}
void PUD_MilestoneEvent::Stage::Visit(Fields& v) {
    v("id", id);
    v("tasks", tasks);
}
void PUD_MilestoneEvent::Milestone::Visit(Fields& v) {
    v("id", id);
    v("rewardsGranted", bRewardsGranted);
    v("granted", granted);
}
const PUD_MilestoneEvent::Stage* PUD_MilestoneEvent::GetStageById(std::string_view i_Id) const {
    return FindById(stages, i_Id);
}
const PUD_MilestoneEvent::Milestone* PUD_MilestoneEvent::GetMilestoneById(std::string_view i_Id) const {
    return FindById(milestones, i_Id);
}
// The task is looked for in the named stage only, so the same task id in another stage is not
// found. An unknown stage gives null.
const PlayerTaskState* PUD_MilestoneEvent::GetTask(std::string_view i_StageId, std::string_view i_TaskId) const {
    const Stage* stage = GetStageById(i_StageId);
    return stage ? stage->GetTaskById(i_TaskId) : nullptr;
}

struct KindOfEvent { // one that is not named is an event like most
    MilestoneEventType In(const std::string& i_Name) const {
        MilestoneEventType type = MilestoneEventType::None;
        FromExactName(i_Name, type);
        // A stored "None" and a name that leaves the type at None both end as Normal, so reading
        // never yields None.
        return type == MilestoneEventType::None ? MilestoneEventType::Normal : type;
    }
    std::string Out(MilestoneEventType i_Type) const { return NameOf(i_Type); }
};
void PUD_MilestoneEvent::Visit(Fields& v) {
    v("id", id);
    v("type", type, KindOfEvent{});
    v("startDate", startDate, Milliseconds{});
    v("endDate", endDate, Milliseconds{});
    v("ended", bEnded);
    v("settled", settled, Milliseconds{});
    v("finalLeaderboardPlace", finalLeaderboardPlace);
    v("granted", granted);
    v("tierWhenActivated", tierWhenActivated);
    v("currentPoints", currentPoints);
    v("squadronWar", squadronWar);
    v("stages", stages);
    v("milestones", milestones);
}

} // namespace game

template struct framework::Document<game::PUD_MilestoneEvents>;
