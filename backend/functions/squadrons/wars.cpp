// Wars and their seasons, as the game asks for them.
#include "backend/rewards/draw.h"
#include "backend/squadrons/contributions.h"
#include "backend/squadrons/ladder.h"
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
        // The row comes by value, so it has to be returned with what was added.
        o_Row.Set("id", i_Season.id);
        o_Row.Set("activeRange", i_Season.Range());
        return o_Row;
    },
    2);

// --- who has done what in a war, on both sides

static SquadronWarLeaderboardEntry MakeEntry(const SquadronWars::Hero& i_Hero, int i_Place, Call& call) {
    using State = SquadronWarLeaderboardEntry::State;
    // Negative points are no score but a mark for one who cannot take part, so they are shown as
    // 0. Having left goes first: 30 points and no longer a member gives Discharged with a score of
    // 30, while a member with -1 gives CanNotParticipate with 0.
    SquadronWarLeaderboardEntry entry{.squadronId = i_Hero.squadron};
    entry.playerState = !i_Hero.bMember     ? State::Discharged
                        : i_Hero.points < 0 ? State::CanNotParticipate
                                            : State::CanParticipate;
    entry.leaderboardEntry.place = i_Place;
    entry.leaderboardEntry.score = std::max(i_Hero.points, 0);
    // The table holds both sides, so each player is shown as strangers may see him.
    entry.leaderboardEntry.player = People::ForStrangers(Show::Player(i_Hero.player, call));
    return entry;
}
static const Function s_Heroes("MilestoneEvents.getHeroRanking", [](Call& call) {
    const Squadron squadron = Squadrons::Mine(call);
    const auto war = call.content.calendar().Find("war", call.parameters["eventId"].AsText());
    constexpr double c_Remembered = 14 * 86400; // s: asking for older ones would pair everybody for them now
    // A war can be asked for from its beginning until 14 days after its end. Before, after, or
    // with no wars waged, the answer is the same.
    if (!war || war->begin > call.now || war->end.AddSeconds(c_Remembered) < call.now || !SquadronWars::AreWaged(call))
        throw RuleBroken("There is no such war");
    SquadronWars::Refresh(*war, call); // the front goes along with the table
    Json entries = Json::Array(), ranking = Json::Object();
    // Without a range it is 100, and what the client sends is held between 1 and 100.
    const int32_t most = std::clamp(call.parameters["placeRange"]["to"].AsInt(100), 1, 100);
    int place = 0;
    // The place is simply the position in this list, so equal points do not share one. The loop
    // goes on past `most` to find the caller: with a range up to 10 and him at 37, `entries` has
    // ten and `myPlayerEntry` has place 37. If he is not in the list, that field is missing.
    for (const SquadronWars::Hero& hero : SquadronWars::Heroes(squadron, *war, call)) {
        ++place;
        const bool bMine = hero.player == Squadrons::PlayerId(call);
        if (place > most && !bMine) continue;
        const Json entry = ToJson(MakeEntry(hero, place, call));
        if (place <= most) entries.Append(entry);
        if (bMine) ranking.Set("myPlayerEntry", entry);
    }
    ranking.Set("entries", entries);
    call.result.Set("heroRanking", ranking);
});

// --- seasons

static Occasion AskedFor(Call& call) {
    // Says only that the season exists and wars are waged, not that it runs now. Starting and
    // ending each check the time themselves.
    const auto season = call.content.calendar().Find("war_season", call.parameters["seasonId"].AsText());
    if (!season || !SquadronWars::AreWaged(call))
        throw RuleBroken("There is no such season", "NotCurrentSeasonException");
    return *season;
}
static void TellWarSeasons(Call& call) {
    call.result.Set("seasons", call.state.Get<PUD_SquadronWarSeasons>().ToJson());
}
// Those that lie ahead were begun by a clock that was wrong, and this one may have been ended by it.
static void ForgetWrongClock(const Occasion& i_Running, PUD_SquadronWarSeasons& io_Seasons, Call& call) {
    // The running season must already be in the list, for the result is used without a test. Only
    // `bEnded` is taken back; `bPaid` stays, so ending it again does not pay twice.
    if (io_Seasons.GetById(i_Running.id)->bEnded)
        io_Seasons.Change(i_Running.id, [](PUD_SquadronWarSeason& o_Season) { o_Season.bEnded = false; });
    PUD_SquadronWarSeasons kept;
    for (const auto& season : io_Seasons) {
        const auto dates = call.content.calendar().Find("war_season", season->id);
        // Dropped are only those not ended that the calendar knows and that begin later than now.
        // One the calendar no longer knows is kept.
        if (season->bEnded || !dates || dates->begin <= call.now) kept.Add(*season);
    }
    // The player's state is written only if something was dropped.
    if (kept.count() < io_Seasons.count()) io_Seasons.CopyFrom(kept);
}
static const Function s_StartSeason("WarSeasonsUser.startSeason", [](Call& call) {
    const Occasion season = AskedFor(call);
    const Squadron squadron = Squadrons::Mine(call);
    if (!season.IsAt(call.now)) throw RuleBroken("It does not run now", "NotCurrentSeasonException");
    const std::string division = Ladder::Of(squadron, season, call).divisionId;
    auto& seasons = call.state.Get<PUD_SquadronWarSeasons>();
    // The division is stored with the first start alone. A repeated call adds no second entry,
    // though it still answers with the division the ladder gives now.
    if (!seasons.GetById(season.id)) seasons.Add({.id = season.id, .divisionId = division});
    ForgetWrongClock(season, seasons, call);
    call.result.Set("seasonDivision", division);
    TellWarSeasons(call);
});

// --- the end of one

static std::vector<Occasion> WarsOf(const Occasion& i_Season, Call& call) {
    return call.content.calendar().Between("war", i_Season.begin, i_Season.end);
}
// For whom he flew last in this season, though he may have left them since; else where he is.
static int32_t SquadronOf(const Occasion& i_Season, Call& call) {
    Database& database = call.player.database();
    const std::vector<Occasion> wars = WarsOf(i_Season, call);
    // From the last war back, so the first hit is the latest. Rows without points do not count. If
    // he scored for squadron 12 in the first war and 40 in the second, and is now in 55, the
    // result is 40.
    for (auto war = wars.rbegin(); war != wars.rend(); ++war)
        if (const auto flownFor =
                database.Int("SELECT squadron FROM contribution WHERE occasion = ? AND player = ? AND points > 0",
                             war->id, Squadrons::PlayerId(call)))
            return int32_t(*flownFor);
    const auto member = Squadrons::MemberOf(database, call.player.id());
    return member ? member->squadron : SquadronId::invalidId;
}
static std::optional<PUD_SquadronWarSeason::End> Settle(const Occasion& i_Season, bool i_bPaid, Call& call) {
    const int32_t id = SquadronOf(i_Season, call);
    if (!SquadronId::IsValid(id)) return {};
    const auto squadron = Squadrons::Find(call.player.database(), id);
    // The squadron may have been dissolved since; then one with nothing but the id takes its
    // place, so that the season can still be closed for it.
    const Ladder::Outcome outcome = Ladder::Close(squadron.value_or(Squadron{.id = id}), i_Season, call);
    const auto definition = Ladder::Definition(i_Season, call);
    const PTD_Division* before = definition ? definition->GetDivisionById(outcome.before) : nullptr;
    if (!before || !outcome.place) return {};

    using Movement = PUD_SquadronWarSeason::End::Movement;
    // Comparing the two pointers gives their rank, but only because both point into the same
    // definition's list.
    const PTD_Division* after = definition->GetDivisionById(outcome.after); // the list begins with the lowest
    PUD_SquadronWarSeason::End end{.movement = after > before   ? Movement::Promote
                                               : after < before ? Movement::Demote
                                                                : Movement::Stay,
                                   .previousDivisionId = outcome.before,
                                   .currentDivisionId = outcome.after,
                                   .squadronPlace = outcome.place};
    // The rewards are those of the division he flew the season in, not of the one the squadron
    // moves to.
    const auto* rewards = definition->GetSeasonEndRewardsById(outcome.before);
    const auto* range = rewards ? rewards->GetRangeOf(outcome.place) : nullptr;
    end.ownPoints = Ladder::OwnPoints(i_Season, id, call);
    // With 100 points needed and 70 of his own, `missingPoints` is 30 and nothing is granted. With
    // enough points and already paid, the end is told without rewards. A place outside all ranges
    // gives neither.
    if (range && end.ownPoints < before->minRewardPoints)
        end.missingPoints = before->minRewardPoints - end.ownPoints;
    else if (range && !i_bPaid)
        end.grantedRewards = FromJson<std::vector<Reward>>(GrantAll(range->rewards, call));
    return end;
}
// Several may end at once for who was away, and each is told. Those before them he has seen.
static void ForgetOldEnds(PUD_SquadronWarSeasons& io_Seasons) {
    constexpr int c_Kept = 3;
    std::vector<std::string> ended;
    for (const auto& season : io_Seasons)
        if (season->end) ended.push_back(season->id);
    // The size becomes an int before the subtraction, since an unsigned 2 - 3 would wrap round to
    // a huge number. With five ends the first two are cleared. Only the `end` goes; the season
    // itself stays marked as ended and, where it was, as paid.
    for (int i = 0; i < int(ended.size()) - c_Kept; ++i)
        io_Seasons.Change(ended[size_t(i)], [](PUD_SquadronWarSeason& o_Season) { o_Season.end.reset(); });
}
static const Function s_EndSeason("WarSeasonsUser.endSeason", [](Call& call) {
    const Occasion season = AskedFor(call);
    // Ending has to wait a while beyond the season's last moment, so that late reports still
    // count.
    if (call.now < season.end.AddSeconds(SquadronWars::c_LastReports))
        throw RuleBroken("It still runs", "WarSeasonStillActiveException");
    auto& seasons = call.state.Get<PUD_SquadronWarSeasons>();
    const auto own = seasons.GetById(season.id);
    // Only a season he has started can be ended, and only once.
    if (!own || own->bEnded) throw RuleBroken("It is over for this player", "WarSeasonAlreadyEndedException");
    const auto end = Settle(season, own->bPaid, call);
    // Marked as ended even if `Settle` brought nothing, so he is not asked about it again. `bPaid`
    // is only ever added to, and only when something was granted: whoever lacked points is not
    // marked as paid.
    seasons.Change(season.id, [&](PUD_SquadronWarSeason& o_Season) {
        o_Season.bEnded = true;
        o_Season.end = end;
        o_Season.bPaid |= end && !end->grantedRewards.empty();
    });
    ForgetOldEnds(seasons);
    TellWarSeasons(call);
    // False means there was no squadron, division or place to settle for, and then `result` is
    // missing.
    call.result.Set("squadronParticipated", end.has_value());
    if (end) call.result.Set("result", ToJson(*end));
});

} // namespace backend
