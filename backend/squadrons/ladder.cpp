/*
 * Ranks the squadrons of one bucket over a war season and moves them between divisions afterwards.
 * Of gets the squadron's seat from Enter, collects the entries of those in the same bucket, fills
 * up with pilots, sorts and marks who moves. Close takes the place from that result and stores it
 * with the next division. The two are entwined: Enter closes the previous season before it reads
 * the division, and Close calls Of, whose Enter then finds the seat at once and goes no deeper.
 * Merely looking at a ladder can therefore write to the database.
 */
#include "backend/squadrons/ladder.h"

#include "backend/squadrons/pilot_squadrons.h"
#include "backend/squadrons/show.h"
#include "backend/squadrons/war.h"
#include "game/titledata/old_rows.h"

#include <algorithm>

namespace backend {

using namespace game;
using Entry = SquadronWarSeasonLadderEntry;

std::shared_ptr<const PTD_SquadronWarSeason> Ladder::Definition(const Occasion& i_Season, Call& call) {
    return FindRowOrAlike(call.content.Get<PTD_SquadronWarSeasons>(), i_Season.id);
}

namespace {

// What the ladder table holds for one squadron in one season. Buckets count from 1 within season
// and division; a place counts from 1 too, and 0 means that none has been settled.
struct Seat {
    std::string division;
    int64_t bucket = 0;
    int place = 0; // once it is over
};
std::optional<Seat> FindSeat(const std::string& i_Season, int32_t i_Squadron, Database& io_Database) {
    std::optional<Seat> seat;
    io_Database.Each(
        "SELECT division, bucket, place FROM ladder WHERE season = ? AND squadron = ?",
        [&](const Database::Row& i_Row) {
            seat = Seat{i_Row.Text(0), i_Row.Int(1), int(i_Row.Int(2))};
        },
        i_Season, i_Squadron);
    return seat;
}

// Gives the squadron its seat for the season, or returns the one it has. The definition must have
// at least one division, which Of checks beforehand.
Seat Enter(const Squadron& i_Squadron, const Occasion& i_Season, const PTD_SquadronWarSeason& i_Definition,
           Call& call) {
    Database& database = call.player.database();
    if (const auto seat = FindSeat(i_Season.id, i_Squadron.id, database)) return *seat;
    // Nobody may have asked for the end of the last season yet. It decides where this one begins.
    if (const auto last = call.content.calendar().At("war_season", i_Season.begin.AddSeconds(-1)))
        Ladder::Close(i_Squadron, *last, call);
    // Read only now, since closing the last season may just have changed it. A squadron without a
    // division, or with one that this season does not know, starts in the first.
    Seat seat{database.Text("SELECT division FROM squadron WHERE id = ?", i_Squadron.id).value_or("")};
    if (!i_Definition.GetDivisionById(seat.division)) seat.division = i_Definition.divisions.front().id;
    const int32_t size = i_Definition.GetDivisionById(seat.division)->bucketSize;
    // Takes the lowest bucket that still has room. With a size of 20, and 20 squadrons in bucket 1
    // and 7 in bucket 2, it is 2. If both are full, nothing is found and the count plus one opens
    // bucket 3.
    const auto open = database.Int(
        "SELECT b.number FROM bucket AS b WHERE b.season = ?1 AND b.division = ?2 AND (SELECT COUNT(*) FROM ladder AS "
        "l WHERE "
        "l.season = b.season AND l.division = b.division AND l.bucket = b.number) < ?3 ORDER BY b.number LIMIT 1",
        i_Season.id, seat.division, size);
    seat.bucket =
        open ? *open
             : database
                   .Int("SELECT COUNT(*) + 1 FROM bucket WHERE season = ? AND division = ?", i_Season.id, seat.division)
                   .value_or(1);
    if (!open)
        database.Run("INSERT INTO bucket (season, division, number, began) VALUES (?, ?, ?, ?)", i_Season.id,
                     seat.division, seat.bucket, call.now.unixSeconds());
    database.Run("INSERT INTO ladder (season, squadron, division, bucket) VALUES (?, ?, ?, ?)", i_Season.id,
                 i_Squadron.id, seat.division, seat.bucket);
    // Keeps the squadron's own row in step with its seat when the first division had to stand in.
    database.Run("UPDATE squadron SET division = ? WHERE id = ?", seat.division, i_Squadron.id);
    return seat;
}

std::vector<Occasion> WarsOf(const Occasion& i_Season, Call& call) { // that are over
    std::vector<Occasion> wars =
        call.content.calendar().Between("war", i_Season.begin, std::min(i_Season.end, call.now));
    // The calendar may also return the war that is being fought now. It counts only once it has
    // ended, so the ranking does not move during a war.
    std::erase_if(wars, [&](const Occasion& war) { return war.end > call.now; });
    return wars;
}
void AddWar(int32_t i_Points, int32_t i_Targets, bool i_bWon, Entry& io_Entry) {
    io_Entry.warWins += i_bWon;
    io_Entry.warTargets += i_Targets;
    io_Entry.warPointsSum += i_Points;
}
Entry EntryOf(const Squadron& i_Squadron, const std::vector<Occasion>& i_Wars, Call& call) {
    Entry entry{.basicInfo = Show::Basic(i_Squadron)};
    for (const Occasion& war : i_Wars) {
        // Whoever was founded after a war had no part in it. A squadron founded while it was going
        // on does get it counted.
        if (i_Squadron.founded >= war.end) continue;
        const SquadronWars::War fought = SquadronWars::Of(i_Squadron, war, call);
        AddWar(fought.own.points, fought.targets, fought.bWon(), entry);
    }
    return entry;
}
// Their wars follow from numbers that are drawn for them: the higher the division, the more they bring together.
Entry EntryOfPilots(const Squadron& i_Squadron, const std::vector<Occasion>& i_Wars, int i_Division) {
    Entry entry{.basicInfo = Show::Basic(i_Squadron)};
    for (const Occasion& war : i_Wars) {
        // One drawn number decides everything. With 1700 in the division of index 2, the points
        // are 350 + 300 + 200 = 850; 1700 / 500 = 3 is odd, so the war is won; 1700 / 1000 = 1 is
        // odd, so there are 3 targets. A winner has 2 or 3 targets, a loser 0 or 1.
        const uint64_t drawn = PilotSquadrons::Drawn(i_Squadron.id, 5000 + war.number);
        const auto points = int32_t(350 + 150 * i_Division + int(drawn % 500));
        const bool bWon = drawn / 500 % 2 != 0;
        AddWar(points, bWon ? 2 + int32_t(drawn / 1000 % 2) : int32_t(drawn / 1000 % 2), bWon, entry);
    }
    return entry;
}

} // namespace

SquadronWarSeasonLadder Ladder::Of(const Squadron& i_Squadron, const Occasion& i_Season, Call& call) {
    const auto definition = Ladder::Definition(i_Season, call);
    if (!definition || definition->divisions.empty()) return {};
    const Seat seat = Enter(i_Squadron, i_Season, *definition, call);
    // This resets the places of the whole season, not just of this squadron, so that each is
    // settled anew when it is really over.
    if (seat.place && i_Season.IsAt(call.now)) // whoever has closed it did so by a clock that was ahead
        call.player.database().Run("UPDATE ladder SET place = 0 WHERE season = ?", i_Season.id);
    // This has to stay a reference into the definition's own list. The level is the distance from
    // its first element, and the test for the highest division below compares addresses; a copy
    // would break both.
    const PTD_Division& division = *definition->GetDivisionById(seat.division);
    const int level = int(&division - definition->divisions.data());
    SquadronWarSeasonLadder ladder{.divisionId = seat.division, .bucketNumber = int32_t(seat.bucket)};
    std::vector<int32_t> people;
    call.player.database().Each(
        "SELECT squadron FROM ladder WHERE season = ? AND division = ? AND bucket = ?",
        [&](const Database::Row& i_Row) { people.push_back(int32_t(i_Row.Int(0))); }, i_Season.id, seat.division,
        seat.bucket);
    const std::vector<Occasion> wars = WarsOf(i_Season, call);
    // A seat whose squadron can no longer be found is passed over, and a pilot squadron can fill
    // the gap.
    for (int32_t id : people)
        if (const auto squadron = Squadrons::Find(call.player.database(), id))
            ladder.entries.push_back(EntryOf(*squadron, wars, call));
    constexpr uint64_t c_Apart = 37; // neighbours have like names
    const uint64_t first = PilotSquadrons::Drawn(seat.bucket * 10 + level, i_Season.number);
    // Steps through the pilots in strides of 37, around the end of their range: from 5 it goes on
    // to 42 and 79. As 37 is prime, nobody comes twice unless c_Count is a multiple of it. The
    // loop also ends after c_Count turns, because Find may give nothing for an id and the bucket
    // would then never fill.
    for (int turn = 0; turn < PilotSquadrons::c_Count && int32_t(ladder.entries.size()) < division.bucketSize; ++turn) {
        const int32_t id =
            PilotSquadrons::c_FirstId + int32_t((first + uint64_t(turn) * c_Apart) % uint64_t(PilotSquadrons::c_Count));
        if (const auto pilots = PilotSquadrons::Find(id, call))
            ladder.entries.push_back(EntryOfPilots(*pilots, wars, level));
    }
    // Wins decide first, then targets, then points, the highest on top. The sort is stable and
    // people were added before pilots, so people stand above pilots in a tie.
    std::stable_sort(ladder.entries.begin(), ladder.entries.end(), [](const Entry& a, const Entry& b) {
        return std::tie(a.warWins, a.warTargets, a.warPointsSum) > std::tie(b.warWins, b.warTargets, b.warPointsSum);
    });
    const int size = int(ladder.entries.size());
    for (int i = 0; i < size; ++i) {
        Entry& entry = ladder.entries[size_t(i)];
        entry.basicInfo.divisionId = seat.division;
        const bool bHighest = &division == &definition->divisions.back();
        // Of 20 entries with 3 promotions and 5 demotions, indices 0 to 2 rise and 15 to 19 fall.
        // The highest division promotes nobody and the first demotes nobody. If both ranges meet
        // in a small bucket, the demotion is set last and stands.
        if (i < division.promotions && !bHighest) entry.movementState = Entry::MovementState::Promote;
        if (i >= size - division.demotions && level > 0) entry.movementState = Entry::MovementState::Demote;
    }
    return ladder;
}

// Unlike the ranking, this asks for wars up to the end of the season, so points from the current
// war count at once. What the player earned for another squadron is left out.
int32_t Ladder::OwnPoints(const Occasion& i_Season, int32_t i_Squadron, Call& call) {
    int64_t points = 0;
    for (const Occasion& war : call.content.calendar().Between("war", i_Season.begin, i_Season.end))
        points += call.player.database()
                      .Int("SELECT points FROM contribution WHERE occasion = ? AND player = ? AND squadron = ?", war.id,
                           Squadrons::PlayerId(call), i_Squadron)
                      .value_or(0);
    return int32_t(points);
}

// Settles place and next division once, and afterwards reports the stored place. Nothing here
// checks that the season is over, so the caller has to choose one that is.
Ladder::Outcome Ladder::Close(const Squadron& i_Squadron, const Occasion& i_Season, Call& call) {
    Database& database = call.player.database();
    const auto definition = Ladder::Definition(i_Season, call);
    const auto seat = FindSeat(i_Season.id, i_Squadron.id, database);
    // Must come before Of, which would give a seat in the old season to a squadron that never had
    // one.
    if (!seat || !definition) return {};
    // The movement's numeric value is added to the division's index, and the clamp keeps the
    // result within the list at both ends.
    auto moved = [&](Entry::MovementState i_Movement) {
        const PTD_Division* division = definition->GetDivisionById(seat->division);
        const auto index = int(division - definition->divisions.data()) + int(i_Movement);
        return definition->divisions[size_t(std::clamp(index, 0, int(definition->divisions.size()) - 1))].id;
    };
    const SquadronWarSeasonLadder ladder = Of(i_Squadron, i_Season, call);
    Outcome outcome{.place = seat->place, .before = seat->division, .after = seat->division};
    for (size_t i = 0; i < ladder.entries.size(); ++i) {
        if (ladder.entries[i].basicInfo.id != i_Squadron.id) continue;
        if (!outcome.place) outcome.place = int(i) + 1;
        const int place = outcome.place - 1;
        // With a stored place, the movement is read at that place and not where the squadron
        // stands now, so a later shift in the order does not change the outcome. The minimum
        // covers a list that has become shorter.
        outcome.after = moved(ladder.entries[size_t(std::min(place, int(ladder.entries.size()) - 1))].movementState);
    }
    // Only the first to ask writes. A later write could overwrite a division that the squadron has
    // received in a newer season.
    if (!seat->place && outcome.place) {
        database.Run("UPDATE ladder SET place = ? WHERE season = ? AND squadron = ?", outcome.place, i_Season.id,
                     i_Squadron.id);
        database.Run("UPDATE squadron SET division = ? WHERE id = ?", outcome.after, i_Squadron.id);
    }
    return outcome;
}

// Without wars or a current season the ladder stays unset. The own points are added here because
// they belong to the player who asks, while Of knows only squadrons.
static const Show::Part s_Ladder([](const Squadron& i_Squadron, SquadronInfo& io_Info, Call& call) {
    if (!SquadronWars::AreWaged(call)) return;
    const auto season = call.content.calendar().At("war_season", call.now);
    if (!season) return;
    io_Info.seasonLadder = Ladder::Of(i_Squadron, *season, call);
    io_Info.seasonLadder->ownPoints = Ladder::OwnPoints(*season, i_Squadron.id, call);
});

} // namespace backend
