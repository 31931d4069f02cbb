// Wars and their seasons, as the game asks for them.
#include "backend/rewards/draw.h"
#include "backend/squadrons/contributions.h"
#include "backend/squadrons/ladder.h"
#include "backend/squadrons/pilot_squadrons.h"
#include "backend/squadrons/show.h"
#include "backend/squadrons/war.h"
#include "backend/standings/people.h"
#include "engine/json/json_fields.h"
#include "game/results/squadrons/squadron_results.h"

#include <algorithm>

namespace backend {

using namespace game;

static const CalendarRows s_WarSeasons(
    "WarSeasons", "war_season",
    [](const Occasion& i_Season, Json o_Row) {
        o_Row.Set("id", i_Season.id);
        o_Row.Set("activeRange", i_Season.Range());
        return o_Row;
    },
    2);

// --- who has done what in a war, on both sides

static SquadronWarLeaderboardEntry MakeEntry(int64_t i_Player, int32_t i_Points, int32_t i_Squadron, bool i_bMember,
                                             Call& call) {
    using State = SquadronWarLeaderboardEntry::State;
    SquadronWarLeaderboardEntry entry{.squadronId = i_Squadron};
    entry.playerState = !i_bMember     ? State::Discharged
                        : i_Points < 0 ? State::CanNotParticipate
                                       : State::CanParticipate;
    entry.leaderboardEntry.score = std::max(i_Points, 0);
    entry.leaderboardEntry.player = People::ForStrangers(Show::Player(i_Player, call));
    return entry;
}
// Pilots who fight as a whole share what they have done by numbers that stay the same during this war.
static void AddPilots(const SquadronWars::Side& i_Side, int i_War, std::vector<SquadronWarLeaderboardEntry>& o_Entries,
                      Call& call) {
    const auto squadron = PilotSquadrons::Find(i_Side.squadron, call);
    if (!squadron) return;
    auto weight = [&](const Member& member) { return int64_t(1 + PilotSquadrons::Drawn(member.player, i_War) % 9); };
    int64_t sum = 0;
    for (const Member& member : squadron->members) sum += weight(member);
    for (const Member& member : squadron->members)
        o_Entries.push_back(
            MakeEntry(member.player, int32_t(i_Side.points * weight(member) / sum), i_Side.squadron, true, call));
}
static void AddMembers(const Squadron& i_Squadron, const Occasion& i_War,
                       std::vector<SquadronWarLeaderboardEntry>& o_Entries, Call& call) {
    for (const Contributions::Share& share : Contributions::Of(i_Squadron, i_War, call))
        if (share.bMember || share.points > 0)
            o_Entries.push_back(MakeEntry(share.player, share.points, i_Squadron.id, share.bMember, call));
}
static const Function s_Heroes("MilestoneEvents.getHeroRanking", [](Call& call) {
    const Squadron squadron = Squadrons::Mine(call);
    const auto war = call.content.calendar().Find("war", call.parameters["eventId"].AsText());
    constexpr double c_Remembered = 14 * 86400; // s: asking for older ones would pair everybody for them now
    if (!war || war->begin > call.now || war->end.AddSeconds(c_Remembered) < call.now || !SquadronWars::AreWaged(call))
        throw RuleBroken("There is no such war");
    SquadronWars::Refresh(*war, call); // the front goes along with the table
    const SquadronWars::War front = SquadronWars::Of(squadron, *war, call);
    std::vector<SquadronWarLeaderboardEntry> all;
    AddMembers(squadron, *war, all, call);
    const auto other = Squadrons::Find(call.player.database(), front.opponent.squadron);
    if (other)
        AddMembers(*other, *war, all, call);
    else
        AddPilots(front.opponent, war->number, all, call);
    std::stable_sort(all.begin(), all.end(),
                     [](const auto& a, const auto& b) { return a.leaderboardEntry.score > b.leaderboardEntry.score; });
    Json entries = Json::Array(), ranking = Json::Object();
    const int32_t most = std::clamp(call.parameters["placeRange"]["to"].AsInt(100), 1, 100);
    for (size_t i = 0; i < all.size(); ++i) {
        all[i].leaderboardEntry.place = int32_t(i) + 1;
        if (int32_t(i) < most) entries.Append(ToJson(all[i]));
        if (all[i].leaderboardEntry.player.playerId == Squadrons::PlayerId(call))
            ranking.Set("myPlayerEntry", ToJson(all[i]));
    }
    ranking.Set("entries", entries);
    call.result.Set("heroRanking", ranking);
});

// --- seasons

namespace {
struct Asked {
    Occasion season;
    Squadron squadron;
};
} // namespace
static Asked AskedFor(Call& call) {
    const auto season = call.content.calendar().Find("war_season", call.parameters["seasonId"].AsText());
    if (!season || !SquadronWars::AreWaged(call))
        throw RuleBroken("There is no such season", "NotCurrentSeasonException");
    return {*season, Squadrons::Mine(call)};
}
static void TellWarSeasons(Call& call) {
    call.result.Set("seasons", call.state.Get<PUD_SquadronWarSeasons>().ToJson());
}
static const Function s_StartSeason("WarSeasonsUser.startSeason", [](Call& call) {
    const Asked asked = AskedFor(call);
    if (!asked.season.IsAt(call.now)) throw RuleBroken("It does not run now", "NotCurrentSeasonException");
    auto& seasons = call.state.Get<PUD_SquadronWarSeasons>();
    if (!seasons.GetById(asked.season.id)) seasons.Add({.id = asked.season.id});
    call.result.Set("seasonDivision", Ladder::Of(asked.squadron, asked.season, call).divisionId);
    TellWarSeasons(call);
});

static int32_t OwnPoints(const Asked& i_Asked, Call& call) {
    int64_t points = 0;
    for (const Occasion& war : call.content.calendar().Between("war", i_Asked.season.begin, i_Asked.season.end))
        points += call.player.database()
                      .Int("SELECT points FROM contribution WHERE occasion = ? AND player = ? AND squadron = ?", war.id,
                           Squadrons::PlayerId(call), i_Asked.squadron.id)
                      .value_or(0);
    return int32_t(points);
}
static const Function s_EndSeason("WarSeasonsUser.endSeason", [](Call& call) {
    const Asked asked = AskedFor(call);
    constexpr double c_LastWar = 3600; // s: its last reports
    if (call.now < asked.season.end.AddSeconds(c_LastWar))
        throw RuleBroken("It still runs", "WarSeasonStillActiveException");
    auto& seasons = call.state.Get<PUD_SquadronWarSeasons>();
    const auto own = seasons.GetById(asked.season.id);
    if (!own || own->bEnded) throw RuleBroken("It is over for this player", "WarSeasonAlreadyEndedException");
    const Ladder::Outcome outcome = Ladder::Close(asked.squadron, asked.season, call);
    const auto definition = Ladder::Definition(asked.season, call);
    const PTD_Division* division = definition ? definition->GetDivisionById(outcome.before) : nullptr;
    Json granted = Json::Array();
    if (division && outcome.place && OwnPoints(asked, call) >= division->minRewardPoints) {
        const auto* rewards = definition->GetSeasonEndRewardsById(outcome.before);
        if (const auto* range = rewards ? rewards->GetRangeOf(outcome.place) : nullptr)
            granted = GrantAll(range->rewards, call);
    }
    seasons.Change(asked.season.id, [](PUD_SquadronWarSeason& o_Season) { o_Season.bEnded = true; });
    TellWarSeasons(call);
    call.result.Set("squadronParticipated", outcome.place > 0);
    if (!outcome.place) return;
    auto level = [&](const std::string& i_Division) { return definition->GetDivisionById(i_Division); };
    const char* movement = level(outcome.after) > level(outcome.before)   ? "PROMOTE"
                           : level(outcome.after) < level(outcome.before) ? "DEMOTE"
                                                                          : "STAY";
    call.result.Set("result", Json::Object({{"movementState", movement},
                                            {"divisionBeforeMovement", outcome.before},
                                            {"divisionAfterMovement", outcome.after},
                                            {"squadronPlace", outcome.place},
                                            {"grantedRewards", granted}}));
});

} // namespace backend
