/*
 * Reads and writes a milestone event and looks things up in it. A caller goes from the player's
 * tier to a segment, and from there by id to stages, tasks and milestones, or by place to a
 * leaderboard reward. The pointers handed out lead into the event's own vectors, so they are lost
 * when it is parsed anew. Some numbers are stored as texts: the percentages of a war are converted
 * while reading, the value of a lock each time it is asked for. The key of the document comes from
 * the theme of the event's id.
 */
#include "game/titledata/events/milestone_event.h"

#include "framework/backend/document_family.h"
#include "game/common/find_by_id.h"
#include "game/common/theme.h"
#include "game/records/stored_forms.h"

namespace game {

const PlayerTask* MilestoneEvent::Stage::GetTaskById(std::string_view i_Id) const {
    return FindById(tasks, i_Id);
}
void MilestoneEvent::Stage::Visit(Fields& v) {
    v("id", id);
    v("tasks", tasks);
}
int32_t MilestoneEvent::StageLock::Condition::GetValue() const {
    int32_t number = 0;
    // A text that is no number counts as 0, not as an error, so a caller cannot tell a broken
    // value from a real zero. "3,600" gives 3600.
    return ReadNumber(value, number, true) ? number : 0;
}
void MilestoneEvent::StageLock::Condition::Visit(Fields& v) {
    v("type", type, ExactName<StageLockType>{});
    v("value", value);
}
void MilestoneEvent::StageLock::Visit(Fields& v) {
    v("stageId", stageId);
    v("lock", lock);
}
void MilestoneEvent::Milestone::Visit(Fields& v) {
    v("id", id);
    v("points", points);
    v("rewards", rewards);
}
void MilestoneEvent::LeaderboardReward::Visit(Fields& v) {
    v("placeRange", places);
    v("rewards", rewards);
}

const MilestoneEvent::Stage* MilestoneEvent::Segment::GetStageById(std::string_view i_Id) const {
    return FindById(stages, i_Id);
}
const MilestoneEvent::Milestone* MilestoneEvent::Segment::GetMilestoneById(std::string_view i_Id) const {
    return FindById(milestones, i_Id);
}
const MilestoneEvent::LeaderboardReward* MilestoneEvent::Segment::GetLeaderboardRewardByPlace(int32_t i_Place) const {
    // Places count from 1, so 0 or less earns nothing whatever the ranges say. With ranges 1 to 1
    // and 2 to 10, place 5 gets the second reward.
    for (const LeaderboardReward& reward : leaderboardRewards)
        if (i_Place > 0 && reward.places.IsCompatibleWith(i_Place)) return &reward;
    return nullptr;
}
void MilestoneEvent::Segment::Visit(Fields& v) {
    v("id", id);
    v("activeTierRange", tiers);
    v("minLeaderboardPoints", minLeaderboardPoints);
    v("stages", stages);
    v("stageLocks", stageLocks);
    v("milestones", milestones);
    v("leaderboardRewards", leaderboardRewards);
}

struct PercentText { // "60%"
    float In(const std::string& i_Text) const {
        float percent = 0;
        const bool bPercent = i_Text.ends_with('%');
        // The sign is required: "60%" is cut to "60" and gives 60, while "75" gives 0. The test
        // for it comes first, which also keeps an empty text from being cut at size minus one.
        return bPercent && ReadNumber(std::string_view(i_Text).substr(0, i_Text.size() - 1), percent, true) ? percent
                                                                                                            : 0;
    }
    // Puts the sign back, without which In would read the value as 0.
    std::string Out(float i_Percent) const { return FormatValue(i_Percent).text + "%"; }
};
void MilestoneEvent::SquadronWarTarget::Visit(Fields& v) {
    v("minPercentageToCapture", minPercentageToCapture, PercentText{});
    v("rewards", rewards);
}
void MilestoneEvent::SquadronWar::Visit(Fields& v) {
    v("minWarPoints", minWarPoints);
    // Fixes the size before the loop, which writes to each of the three places. Index 0 is left, 1
    // main and 2 right, whatever the document holds.
    targets.resize(3); // one that the document lacks can be captured by nobody, but has its place
    const char* const ids[] = {"left", "main", "right"};
    for (size_t i = 0; i < 3; ++i) {
        // The id is not among the stored fields of a target, so it is set here, and the field's
        // name is built from it, as in "leftTarget".
        targets[i].id = ids[i];
        v((targets[i].id + "Target").c_str(), targets[i]);
    }
}

const MilestoneEvent::Segment* MilestoneEvent::GetSegmentByTier(int32_t i_Tier) const {
    // Tier 0 can match a segment that came without a range, so only negative tiers are turned
    // away. Where ranges meet, the earlier segment wins: with 1 to 3 and 3 to 5, tier 3 gets the
    // first.
    for (const Segment& segment : segments)
        if (i_Tier >= 0 && segment.tiers.IsCompatibleWith(i_Tier)) return &segment;
    return nullptr;
}
bool MilestoneEvent::IsMilestoneLess() const {
    // Also true for an event without segments; a single segment with milestones makes it false.
    return std::all_of(segments.begin(), segments.end(), [](const Segment& s) { return s.milestones.empty(); });
}
void MilestoneEvent::Visit(Fields& v) {
    v("id", id);
    v("leaderboardEnabled", bLeaderboardEnabled);
    v("segments", segments);
    v("squadronWar", squadronWar);
}

std::string PTD_MilestoneEvent::KeyOf(std::string_view i_EventId) {
    // The theme is the id without its number, so "ships_12" and "ships_13" share the document for
    // "ships". An empty id gives an empty key and not the bare beginning.
    return i_EventId.empty() ? "" : c_KeyBegin + std::string(ThemeOf(i_EventId));
}

} // namespace game

template struct framework::DocumentFamily<game::PTD_MilestoneEvent>;
