/*
 * Maps what matches brought to its stored fields and keeps the running totals. Log moves the
 * streaks, and Apply carries the changes of one match into the account's and the aircraft's
 * trophies. Fight figures and payments are histories, cut back to their newest entries after an
 * addition.
 */
#include "game/userdata/match/results.h"

namespace game {

void MatchesSummary::Visit(Fields& v) {
    v("winStreak", winStreak);
    v("loseStreak", loseStreak);
}
void MatchesSummary::Log(bool i_bWon) {
    int32_t& grows = i_bWon ? winStreak : loseStreak;
    int32_t& ends = i_bWon ? loseStreak : winStreak;
    // A streak at INT32_MAX starts again at 0, since one more would overflow. After 3 wins, a loss
    // makes loseStreak 1 and winStreak 0.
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
    items.insert(items.end(), i_Newer.begin(), i_Newer.end());
    // With 98 held and 5 added, the first 3 of 103 go. The size check also keeps the subtraction
    // from reaching before the start.
    if (items.size() > c_Kept) items.erase(items.begin(), items.end() - c_Kept);
}
void FightStats::Parse(const Json& i_Array) {
    items.clear();
    // Elements that are not objects are skipped, so the list may be shorter than the array.
    for (const Json& item : i_Array.elements())
        if (item.IsObject()) items.push_back(FromJson<PUD_FightStatsItem>(item));
}
Json FightStats::ToJson() const {
    return engine::ToJson(items);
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
const PUD_AircraftTrophies* Trophies::GetAircraftTrophiesByAircraftId(std::string_view i_AircraftId) const {
    for (const PUD_AircraftTrophies& aircraft : aircraftTrophies)
        if (aircraft.id == i_AircraftId) return &aircraft;
    return nullptr;
}
void Trophies::Apply(const PUD_TrophiesDelta& i_Delta) {
    trophies = std::max(trophies + i_Delta.trophiesDelta, 0);
    // Must come after the new value is set: 90 trophies with a highest of 100 and a delta of 25
    // give 115 for both.
    highestStored = highestTrophies();
    for (const auto& delta : i_Delta.aircrafts) {
        if (delta.aircraftId.empty()) continue;
        // Looked up afresh in each round, because emplace_back may move the vector and leave older
        // pointers dangling.
        auto* aircraft = const_cast<PUD_AircraftTrophies*>(GetAircraftTrophiesByAircraftId(delta.aircraftId));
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
    v("ads", bAdsBonusApplied);
    v("squadronChestPointsDelta", squadronChestPointDelta);
    v("chestReward", chestReward);
    v("deltaTrophies", trophiesDelta);
    v("battleRewards", battleRewards);
}

void PUD_Redeems::AddNewest(const PUD_Redeem& i_Redeem) {
    Add(i_Redeem);
    if (count() <= c_Kept) return;
    PUD_Redeems kept;
    // Copies the newest entries in their order: with 101 payments i starts at 1, and the one at 0
    // is left behind.
    for (int i = count() - c_Kept; i < count(); ++i) kept.m_List.Add(GetByIndex(i)->GUID, GetByIndex(i));
    CopyFrom(kept);
}

} // namespace game
