/*
 * Keeps one row of points per player and occasion and works out from these rows who gave what for
 * which squadron. Add writes a player's deeds into his row after SquadronAt has said for whom they
 * count. Of joins the rows with the members who have none, and for pilots of the game it derives
 * the points from their flights. Keep must run before a member leaves, as it writes down what
 * would otherwise follow from his membership alone.
 */
#include "backend/squadrons/contributions.h"

#include "game/common/theme.h"
#include "game/common/wrong_clock.h"

#include <algorithm>
#include <set>

namespace backend {

using namespace game;

// Counts from his joining or the beginning, whichever is later, up to now or the end. Whole
// matches only: 4.7 flown give 4 times 9, 36 points for a chest.
static int32_t PointsOfPilot(int64_t i_Player, DateTime i_Joined, const Occasion& i_Occasion, Call& call) {
    constexpr double c_ForChest = 9, c_ForWar = 12.5; // of a match, as people get them
    const DateTime from = std::max(i_Joined, i_Occasion.begin), to = std::min(call.now, i_Occasion.end);
    if (from >= to) return 0;
    const double matches = call.population.Flown(i_Player - Population::c_FirstPublisherId, from, to);
    return int32_t(matches) * int32_t(ThemeOf(i_Occasion.id) == "war" ? c_ForWar : c_ForChest);
}

std::vector<Contributions::Share> Contributions::Of(const Squadron& i_Squadron, const Occasion& i_Occasion,
                                                    Call& call) {
    std::vector<Share> shares;
    std::set<int64_t> written;
    // Two kinds of rows come back: those written for this squadron, even by people who have left,
    // and those of present members who count for another one. The latter become -1.
    call.player.database().Each(
        "SELECT c.player, c.points, c.squadron FROM contribution AS c WHERE c.occasion = ?1 AND (c.squadron = ?2 OR "
        "c.player IN (SELECT player FROM member WHERE squadron = ?2))",
        [&](const Database::Row& i_Row) {
            const bool bHere = i_Row.Int(2) == i_Squadron.id;
            const int64_t player = i_Row.Int(0);
            written.insert(player);
            shares.push_back({player, bHere ? int32_t(i_Row.Int(1)) : -1, i_Squadron.Find(player) != nullptr});
        },
        i_Occasion.id, i_Squadron.id);
    for (const Member& member : i_Squadron.members)
        if (!written.count(member.player))
            shares.push_back(
                {member.player, member.IsPerson() ? 0 : PointsOfPilot(member.player, member.joined, i_Occasion, call)});
    std::stable_sort(shares.begin(), shares.end(), [](const Share& a, const Share& b) { return a.points > b.points; });
    return shares;
}
int32_t Contributions::Sum(const std::vector<Share>& i_Shares) {
    int32_t sum = 0;
    // -1 is a sign and not a loss, so 12, 0 and -1 make 12.
    for (const Share& share : i_Shares) sum += std::max(share.points, 0);
    return sum;
}

// A second note adds points but leaves the squadron as first written, so a player counts for one
// squadron per occasion.
static void Note(const std::string& i_Occasion, int64_t i_Player, int32_t i_Squadron, int32_t i_Points, Call& call) {
    call.player.database().Run(
        "INSERT INTO contribution (occasion, player, squadron, points) VALUES (?, ?, ?, ?) "
        "ON CONFLICT (occasion, player) DO UPDATE SET points = points + excluded.points",
        i_Occasion, i_Player, i_Squadron, i_Points);
}
std::optional<int32_t> Contributions::SquadronAt(DateTime i_When, const Occasion& i_Occasion, Call& call) {
    Database& database = call.player.database();
    std::optional<int32_t> counted;
    int64_t until = 0;
    database.Each(
        "SELECT squadron, until FROM contribution WHERE occasion = ? AND player = ?",
        [&](const Database::Row& i_Row) {
            counted = int32_t(i_Row.Int(0));
            until = i_Row.Int(1);
        },
        i_Occasion.id, Squadrons::PlayerId(call));
    const auto member = Squadrons::MemberOf(database, call.player.id());
    // A member counts if he had joined by the time of the deed and has no row for another squadron
    // this time.
    if (member && (member->joined <= i_When || WrongClock::Wrote(member->joined, call.now)))
        return !counted || *counted == member->squadron ? std::optional(member->squadron) : std::nullopt;
    // until is when he left: with 1000 there, a match at 900 still counts and one at 1100 does
    // not.
    return i_When.unixSeconds() <= until ? counted : std::nullopt; // he has left since then
}
int32_t Contributions::Own(const Occasion& i_Occasion, Call& call) {
    return int32_t(call.player.database()
                       .Int("SELECT points FROM contribution WHERE occasion = ? AND player = ?", i_Occasion.id,
                            Squadrons::PlayerId(call))
                       .value_or(0));
}
bool Contributions::Add(const Occasion& i_Occasion, int32_t i_Points, DateTime i_When, Call& call) {
    if (!i_Occasion.IsAt(i_When) || i_Points <= 0) return false;
    const auto squadron = SquadronAt(i_When, i_Occasion, call);
    if (!squadron) return false;
    Note(i_Occasion.id, Squadrons::PlayerId(call), *squadron, i_Points, call);
    Squadrons::Touch(call.player.database(), *squadron);
    return true;
}
void Contributions::Keep(const Member& i_Member, Call& call) {
    // Also what is over and not yet claimed: afterwards nobody knows that he was here.
    constexpr double c_Back = 7 * 86400;
    for (const char* rhythm : {"chest", "war"})
        for (const Occasion& occasion :
             call.content.calendar().Between(rhythm, call.now.AddSeconds(-c_Back), call.now)) {
            Database& database = call.player.database();
            // Only without a row, as Note would add a pilot's derived points to those already
            // there.
            if (!database.Int("SELECT 1 FROM contribution WHERE occasion = ? AND player = ?", occasion.id,
                              i_Member.player))
                Note(occasion.id, i_Member.player, i_Member.squadron,
                     i_Member.IsPerson() ? 0 : PointsOfPilot(i_Member.player, i_Member.joined, occasion, call), call);
            // The squadron in the condition leaves alone a row that he has for another one.
            database.Run("UPDATE contribution SET until = ? WHERE occasion = ? AND player = ? AND squadron = ?",
                         call.now.unixSeconds(), occasion.id, i_Member.player, i_Member.squadron);
        }
}

} // namespace backend
