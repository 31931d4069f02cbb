/*
 * Keeps the player's progress and moves it to and from the stored documents. Most types name their
 * fields in a Visit that serves both directions, while the fight statistics and the chest slots
 * have their own Parse and ToJson. The other methods hold the rules by which progress changes:
 * streaks end each other, trophies stop at 0, histories are cut to their newest entries, and newer
 * power scores replace older ones.
 */
#include "game/userdata/profile/progress.h"

#include "game/records/stored_forms.h"

namespace game {

void MatchesSummary::Visit(Fields& v) {
    v("winStreak", winStreak);
    v("loseStreak", loseStreak);
}
// After a call at most one streak differs from 0: three wins and then a loss give winStreak 0 and
// loseStreak 1.
void MatchesSummary::Log(bool i_bWon) {
    int32_t& grows = i_bWon ? winStreak : loseStreak;
    int32_t& ends = i_bWon ? loseStreak : winStreak;
    // Adding 1 to INT32_MAX would be undefined, so the count starts again at 0 there.
    grows = grows == INT32_MAX ? 0 : grows + 1;
    ends = 0;
}

void PUD_FightStatsItem::Visit(Fields& v) {
    v("damageDone", damageCaused);
    v("kills", kills);
    v("groundTargets", groundTargets);
    v("isWin", bIsVictory);
}
void FightStats::Add(const std::vector<PUD_FightStatsItem>& i_Newer) {
    // i_Newer must not be items itself, because insert does not allow a range from the same
    // vector.
    items.insert(items.end(), i_Newer.begin(), i_Newer.end());
    // The oldest stand in front: 98 held and 5 new make 103, so the first 3 go.
    if (items.size() > c_Kept) items.erase(items.begin(), items.end() - c_Kept);
}
// Replaces what was held and skips elements that are no objects. The limit is not applied here: a
// longer stored list stays whole until the next Add.
void FightStats::Parse(const Json& i_Array) {
    items.clear();
    for (const Json& item : i_Array.elements())
        if (item.IsObject()) items.push_back(FromJson<PUD_FightStatsItem>(item));
}
Json FightStats::ToJson() const {
    return engine::ToJson(items);
}
void PUD_FightStats::Parse(const Json& i_Document) {
    // The class name is needed: a bare Parse would find this override and call itself without end.
    FightStats::Parse(ZoPlayFabUtils::ConvertObject(i_Document));
}

void PUD_AircraftTrophies::Visit(Fields& v) {
    v("id", id);
    v("value", value);
    v("highestValue", highestValue);
}
void PUD_TrophiesDelta::AircraftTrophiesDelta::Visit(Fields& v) {
    v("id", aircraftId);
    v("value", deltaValue);
    v("bonusValue", bonusValue);
}
void PUD_TrophiesDelta::Visit(Fields& v) {
    v("accountTrophies", trophiesDelta);
    v("bonusAccountTrophies", bonusTrophiesDelta);
    v("bonusAccountTrophiesPercentage", bonusTrophiesPercentage);
    v("aircrafts", aircrafts);
}
void Trophies::Visit(Fields& v) {
    v("accountTrophies", trophies);
    v("highestAccountTrophies", highestStored);
    v("aircraftTrophies", aircraftTrophies);
}
// Null if the aircraft has no entry yet. Apply relies on that to know when to add one.
const PUD_AircraftTrophies* Trophies::GetAircraftTrophiesByAircraftId(std::string_view i_AircraftId) const {
    for (const PUD_AircraftTrophies& aircraft : aircraftTrophies)
        if (aircraft.id == i_AircraftId) return &aircraft;
    return nullptr;
}
// Adds trophiesDelta and each deltaValue; the bonus fields are not read here. Nothing remembers
// which deltas were applied, so a second call with the same one counts it again.
void Trophies::Apply(const PUD_TrophiesDelta& i_Delta) {
    // 20 trophies and a delta of -30 leave 0, not -10.
    trophies = std::max(trophies + i_Delta.trophiesDelta, 0);
    // Has to follow the new count, which highestTrophies compares with the stored one: 950 stored
    // and 980 now give 980.
    highestStored = highestTrophies();
    for (const auto& delta : i_Delta.aircrafts) {
        if (delta.aircraftId.empty()) continue;
        // The cast is allowed because this method is not const, so the entries found are its own
        // to change.
        auto* aircraft = const_cast<PUD_AircraftTrophies*>(GetAircraftTrophiesByAircraftId(delta.aircraftId));
        // A new entry starts with both values at 0. Growing the vector may move the others, which
        // does no harm as the pointer is looked up anew for each delta.
        if (!aircraft) aircraft = &aircraftTrophies.emplace_back(PUD_AircraftTrophies{delta.aircraftId});
        aircraft->value = std::max(aircraft->value + delta.deltaValue, 0);
        aircraft->highestValue = std::max(aircraft->highestValue, aircraft->value);
    }
}

void PUD_Redeem::ChestReward::Visit(Fields& v) {
    v("chestId", chestId);
    v("discarded", bDiscarded);
}
void PUD_Redeem::Visit(Fields& v) {
    v("gid", GUID);
    v("mts", matchStartTS);
    v("ets", matchEndTS);
    v("ts", redeemTS);
    v("onl", bIsOnline);
    v("isW", bIsWin);
    v("vcs", vcs);
    v("vcp", vcp);
    v("xp", exp);
    v("expvip", expModifiedByVip);
    v("vcsvip", vcsModifiedByVip);
    v("squadronChestPointsDelta", squadronChestPointDelta);
    v("chestReward", chestReward);
    v("deltaTrophies", trophiesDelta);
    v("battleRewards", battleRewards);
}

void PUD_Redeems::AddNewest(const PUD_Redeem& i_Redeem) {
    Add(i_Redeem);
    if (count() <= c_Kept) return;
    PUD_Redeems kept;
    // With 101 entries, i runs from 1 to 100, so the one at index 0 is not carried over.
    for (int i = count() - c_Kept; i < count(); ++i) kept.m_List.Add(GetByIndex(i)->GUID, GetByIndex(i));
    CopyFrom(kept);
}

void RewardedTiers::Visit(Fields& v) {
    v("rewardAfterTier", rewardAfterTier);
    v("rewardedTiers", rewardedTiers);
}

// Resets the whole slot but for its number, so nothing of a former chest remains when the new data
// has none.
void PUD_ChestsSlot::Parse(const Json& i_Json) {
    const Json& data = i_Json["chestData"];
    *this = PUD_ChestsSlot{i_Json["slot"].AsInt()};
    if (!data.IsObject()) return;
    chestId = data["chestId"].AsText();
    playerTierWhenReceived = data["playerTierWhenReceived"].AsInt();
    endTimestamp = data["endTimestamp"].AsInt64();
    // endTimestamp is handed over as the fallback, so it must be read first.
    endTimestampUnscaled = data["endTimestampUnscaled"].AsInt64(endTimestamp);
    // Stored in whole percent: 150 is held as 1.5, and a negative number becomes 0.
    timeScale = std::max(float(data["timeScale"].AsInt()) * 0.01f, 0.f);
    bIsUnlockStarted = data["isUnlockStarted"].AsBool();
}
Json PUD_ChestsSlot::ToJson() const {
    Json json = Json::Object({{"slot", slot}});
    // chestId alone decides whether there is a chest. Without it the other fields are not written,
    // even if they are set.
    if (!chestId.empty())
        json.Set("chestData", Json::Object({{"chestId", chestId},
                                            {"playerTierWhenReceived", playerTierWhenReceived},
                                            {"endTimestamp", endTimestamp},
                                            {"endTimestampUnscaled", endTimestampUnscaled},
                                            {"timeScale", int32_t(std::lround(timeScale * 100))},
                                            {"isUnlockStarted", bIsUnlockStarted}}));
    return json;
}
void Chests::Visit(Fields& v) {
    v("lastCycleId", lastCycleId);
    v("lastCycleIndex", lastCycleIndex);
    v("tutorialCycleCompleted", bTutorialCycleCompleted);
    v("slots", slots);
}
// Goes by the slot's own number, not by its position in the vector; null if there is none. The
// overload that is not const relies on this search too.
const PUD_ChestsSlot* Chests::GetSlotById(int32_t i_Slot) const {
    for (const PUD_ChestsSlot& slot : slots)
        if (slot.slot == i_Slot) return &slot;
    return nullptr;
}

namespace {
// The position of a part is not kept when an earlier piece is left out: "7|x|4" gives 7, 4.
struct Progress { // "5|2"; what is no number is left out
    std::vector<int32_t> In(const std::string& i_Text) const {
        std::vector<int32_t> values;
        for (const std::string& piece : Split(i_Text, '|', true)) {
            int32_t value = 0;
            if (ReadNumber(piece, value))
                values.push_back(value);
            else
                Log::Error("'{}' is no progress of a daily task", piece);
        }
        return values;
    }
    std::string Out(const std::vector<int32_t>& i_Values) const { return Piped{}.Out(i_Values); }
};
// Limits only what is read: -0.2 becomes 0. Whoever sets the factor in the code has to keep to the
// range, as Out does not check it.
struct Fraction {
    float In(float i_Stored) const { return std::clamp(i_Stored, 0.f, 1.f); }
    float Out(float i_Held) const { return i_Held; }
};
} // namespace
void PUD_DailyTask::Visit(Fields& v) {
    v("id", id);
    v("levelFactor", levelFactor, Fraction{});
    v("progress", progress, Progress{});
    v("refreshTS", refreshTimestamp);
}
void DailyTaskList::Visit(Fields& v) {
    v("dailyTaskList", tasks);
}

void PUD_PowerScore::Visit(Fields& v) {
    v("id", aircraftId);
    v("currentScore", currentScore);
    v("maxScore", maxScore);
}
void PowerScores::Visit(Fields& v) {
    v("aircraftScores", aircraftScores);
}
// A newer score replaces the held one even if it is lower. Held A 10 and B 20, merged with B 15
// and C 5, give A 10, B 15 and C 5.
void PowerScores::Merge(const PowerScores& i_Newer) {
    for (const PUD_PowerScore& newer : i_Newer.aircraftScores) {
        if (newer.aircraftId.empty()) continue; // nobody could find it
        // Searches the list as it grows, so an aircraft that comes twice among the newer ones and
        // was not held gets one entry, with the later score.
        auto held = std::find_if(aircraftScores.begin(), aircraftScores.end(),
                                 [&](const PUD_PowerScore& i_One) { return i_One.aircraftId == newer.aircraftId; });
        if (held == aircraftScores.end())
            aircraftScores.push_back(newer);
        else
            *held = newer;
    }
}

void PUD_FeatureFlags::Visit(Fields& v) {
    v("name", id);
    v("enabled", bEnabled);
}

} // namespace game

// These stand outside namespace game because an explicit instantiation must be in a namespace that
// encloses its template.
template struct framework::Document<game::PUD_MatchesSummary>;
template struct framework::Document<game::PUD_FightStats>;
template struct framework::Document<game::PUD_Trophies>;
template struct framework::Document<game::PUD_Redeems>;
template struct framework::Document<game::PUD_RewardedTiers>;
template struct framework::Document<game::PUD_Chests>;
template struct framework::Document<game::PUD_DailyTasks>;
template struct framework::Document<game::PUD_PowerScores>;
template struct framework::Document<game::PUD_FeaturesFlags>;
