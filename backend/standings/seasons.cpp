/*
 * Counts a player's matches for the league season in which they ended, and opens, closes and pays
 * his seasons. Two places hold a season's state: his record in PUD_LeaguesSeasons, with the score,
 * the most trophies held and the flags, and the Standings board, with the points and matches that
 * decide his place. Counting a match may start the running season, and starting one ends those
 * that are over. The end closes the board first, then grants, melts trophies into fame and marks
 * the record.
 */
#include "backend/standings/seasons.h"

#include "backend/rewards/draw.h"
#include "backend/standings/standings.h"
#include "game/meta/events/trophies.h"
#include "game/titledata/events/events.h"
#include "game/userdata/store/fame.h"

#include <algorithm>

namespace backend {

using namespace game;

// A defeat gives 0, and so does a victory whose trophies went down, so a season's score cannot
// sink.
static int32_t GainOf(const PUD_Redeem& i_Redeem) {
    return i_Redeem.bIsWin ? std::max(i_Redeem.trophiesDelta.trophiesDelta, 0) : 0;
}

// The end of the match picks the season, while call.now decides whether that season may still be
// begun. A match paid after its season is over counts only if a record is there and still open.
void Seasons::CountMatch(const PUD_Redeem& i_Redeem, DateTime i_Ended, Call& call) {
    Standings::NoteTrophies(call);
    const auto season = call.content.calendar().At("league", i_Ended);
    if (!season) return;
    auto& records = call.state.Get<PUD_LeaguesSeasons>();
    // A match over the change of seasons is paid before the game has asked for the new one.
    if (season->IsAt(call.now) && LeaguesUtility::AreLeagueAccessible(call.state)) Start(season->id, call);
    // Looked up only now, since Start may just have added it.
    const auto record = records.GetById(season->id);
    if (!record || record->bEnded) return;
    // The trophies held include this match already: a victory of 10 on top of 110 adds 10 to the
    // score and lifts highestScore to at least 120.
    const int32_t gain = GainOf(i_Redeem), held = call.state.Get<PUD_Trophies>().trophies;
    Standings::Add(Standings::SeasonBoard(season->id), {gain, 1}, call);
    records.Change(season->id, [&](PUD_LeaguesSeason& o_Season) {
        o_Season.score += gain;
        o_Season.highestScore = std::max(o_Season.highestScore, held);
    });
}

// A season the calendar does not know counts as over, so that its record can still be closed. At
// the very moment of its end a season is over, too.
static bool StillRuns(const std::string& i_SeasonId, Call& call) { // or has not begun
    const auto season = call.content.calendar().Find("league", i_SeasonId);
    return season && call.now < season->end;
}
void Seasons::Start(const std::string& i_SeasonId, Call& call) {
    const auto season = call.content.calendar().Find("league", i_SeasonId);
    if (!season || !season->IsAt(call.now)) throw RuleBroken("The season " + i_SeasonId + " does not run now");
    if (!LeaguesUtility::AreLeagueAccessible(call.state)) throw RuleBroken("The leagues open at a higher level");
    auto& records = call.state.Get<PUD_LeaguesSeasons>();
    const auto own = records.GetById(i_SeasonId);
    if (own && !own->bEnded) return;

    // One that is not over yet was begun by a clock that was ahead, or before a host has changed the calendar. It waits.
    std::vector<std::string> over;
    // Only ids are gathered here, because End changes the very records this loop walks through.
    for (const auto& record : records)
        if (!record->bEnded && !StillRuns(record->id, call)) over.push_back(record->id);
    for (const std::string& id : over) End(id, call); // its record tells the game what it brought

    // bSettled stays set, so the next End does not melt the trophies a second time.
    if (own) // it was ended by such a clock, and goes on
        records.Change(i_SeasonId, [](PUD_LeaguesSeason& o_Season) { o_Season.bEnded = false; });
    else
        records.Add({.id = i_SeasonId}); // the road opens with the first match, not with the trophies of before
    Standings::Join(Standings::SeasonBoard(i_SeasonId), *season, call);
}

// --- the end

static std::vector<const PTD_LeaguesReward*> FindUnclaimed(const PUD_LeaguesSeason& i_Season, Call& call) {
    std::vector<const PTD_LeaguesReward*> unclaimed;
    if (const auto* line = LeaguesUtility::GetRewardsLine(i_Season.id, call.state))
        for (const PTD_LeaguesReward& reward : line->rewards)
            if (reward.bSeasonal && reward.reward &&
                LeaguesUtility::GetRewardState(reward, &i_Season, call.state) == LeaguesUtility::RewardState::Reached)
                unclaimed.push_back(&reward);
    return unclaimed;
}
// Null if the season has no rewards for places or this place has none. End also asks it whether a
// place was paid before.
static const std::vector<Reward>* FindRewardsOfPlace(const std::string& i_SeasonId, int i_Place, Call& call) {
    const auto places = LeaguesUtility::GetSeasonPlaceRewards(i_SeasonId, call.state);
    const auto* ofPlace = places ? places->GetEntryValueByPlace(i_Place) : nullptr;
    return ofPlace ? &ofPlace->rewards : nullptr;
}
static std::vector<Reward> RewardsAtEnd(const PUD_LeaguesSeason& i_Season, int i_Place,
                                        const std::vector<const PTD_LeaguesReward*>& i_Unclaimed, Call& call) {
    std::vector<Reward> rewards;
    // Works on a copy of each reward, so the source can be set without touching the title data.
    auto add = [&](Reward i_Reward, Reward::SourceType i_Source) {
        i_Reward.source.type = i_Source;
        rewards.push_back(std::move(i_Reward));
    };
    if (const auto* ofPlace = FindRewardsOfPlace(i_Season.id, i_Place, call))
        for (const Reward& reward : *ofPlace) add(reward, Reward::SourceType::LeagueSeasonLeaderboard);
    // What was reached and not claimed is not lost.
    for (const PTD_LeaguesReward* reward : i_Unclaimed) add(*reward->reward, Reward::SourceType::Leagues);
    return rewards;
}

static void TurnTrophiesIntoFame(Trophies& io_Trophies, const FameSettings& i_Settings, PUD_LeaguesSeason::End& o_End) {
    constexpr int32_t c_Kept = 200, c_MostOfAircraft = 30;
    // The half that stays is rounded up: 301 become 200 + 102 / 2 = 251, while 200 or fewer are
    // left alone.
    if (io_Trophies.trophies > c_Kept) {
        io_Trophies.highestStored = io_Trophies.highestTrophies();
        io_Trophies.trophies = c_Kept + (io_Trophies.trophies - c_Kept + 1) / 2;
    }
    std::vector<PUD_AircraftTrophies*> best;
    for (PUD_AircraftTrophies& aircraft : io_Trophies.aircraftTrophies)
        if (aircraft.value >= i_Settings.trophiesRequired) best.push_back(&aircraft);
    std::stable_sort(best.begin(), best.end(), [](const auto* a, const auto* b) { return a->value > b->value; });
    // Keeps the strongest, as the list is sorted by now. A negative planeCount leaves none instead
    // of turning into a huge size.
    best.resize(std::min(best.size(), size_t(std::max(i_Settings.planeCount, 0))));
    for (PUD_AircraftTrophies* aircraft : best) {
        // With a divisor of 10, 116 lose 11, and 450 would lose 45 but are held to 30. A divisor
        // below 1 counts as 1, which keeps zero out of the division.
        const auto lost = int32_t(float(aircraft->value) / std::max(i_Settings.trophiesLostDivisor, 1.f));
        const int32_t before = aircraft->value;
        aircraft->highestValue = std::max(aircraft->highestValue, before);
        aircraft->value -= std::min(lost, c_MostOfAircraft);
        o_End.aircrafts.push_back({aircraft->id, before, aircraft->value});
        o_End.fame += o_End.aircrafts.back().fame();
    }
}

Json Seasons::End(const std::string& i_SeasonId, Call& call) {
    auto& records = call.state.Get<PUD_LeaguesSeasons>();
    const auto record = records.GetById(i_SeasonId);
    if (!record || record->bEnded) throw RuleBroken("The season " + i_SeasonId + " is not open");
    if (StillRuns(i_SeasonId, call)) throw RuleBroken("The season " + i_SeasonId + " still runs");

    constexpr int c_MatchesForPlace = 5;
    const std::string board = Standings::SeasonBoard(i_SeasonId);
    // The board is closed in any case; with fewer than five matches on it he only goes without a
    // place, which is then 0.
    const int reached = Standings::Close(board, call);
    int place = Standings::Of(board, call).matches >= c_MatchesForPlace ? reached : 0;
    // In a season that was reopened and ends again, a place already paid stands, and RewardsAtEnd
    // gets 0 so that it is not paid twice.
    const bool bPaid = FindRewardsOfPlace(i_SeasonId, record->finalLeaderboardPlace, call); // by a clock that was ahead
    if (bPaid) place = record->finalLeaderboardPlace;
    // Read before the trophies melt below.
    PUD_LeaguesSeason::End end{.rankTrophies = TrophiesUtility::GetRankTrophies(call.state)};
    const std::vector<const PTD_LeaguesReward*> unclaimed = FindUnclaimed(*record, call);
    const Json granted = GrantAll(RewardsAtEnd(*record, bPaid ? 0 : place, unclaimed, call), call);
    end.rewards = FromJson<std::vector<Reward>>(granted);
    if (!record->bSettled)
        call.state.Get<PUD_Trophies>().Change(
            [&](Trophies& o_Trophies) { TurnTrophiesIntoFame(o_Trophies, call.content.Get<PTD_FameSettings>(), end); });
    call.state.Get<PUD_Fame>().Change([&](Fame& o_Fame) { o_Fame.value += end.fame; });
    std::vector<std::string> told; // whoever ends another season has seen the end of the one before
    for (const auto& season : records)
        if (season->end) told.push_back(season->id);
    // Has to come before this season's own end is stored, or that would be wiped with the others.
    for (const std::string& id : told) records.Change(id, [](PUD_LeaguesSeason& o_Season) { o_Season.end.reset(); });
    // The record closes only now, as the steps above needed it as it stood. The unclaimed rewards
    // just granted are entered in it, too.
    records.Change(i_SeasonId, [&](PUD_LeaguesSeason& o_Season) {
        o_Season.bEnded = o_Season.bSettled = true;
        for (const PTD_LeaguesReward* reward : unclaimed) o_Season.rewards.push_back({reward->id, true});
        o_Season.finalLeaderboardPlace = place;
        o_Season.end = end;
    });
    Standings::NoteTrophies(call);
    return granted;
}

} // namespace backend
