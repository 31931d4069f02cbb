/*
 * Works out squadrons of pilots from the pilots' numbers and trophies, and stores one when it is
 * needed. Drawn puts a pilot into a group; groups below c_Count become squadrons, the others stay
 * free. Collect makes the empty squadrons, seats the pilots, drops what the database already holds
 * and lets Complete add what depends on the members. Find, Of and All are views of Collect. After
 * Write the stored row takes over, and Collect no longer returns that squadron.
 */
#include "backend/squadrons/pilot_squadrons.h"

#include "backend/squadrons/step.h"
#include "game/records/pilot_names.h"
#include "game/titledata/squadrons/squadrons.h"

#include <algorithm>
#include <set>

namespace backend {

using namespace game;

// What they call themselves. Players do not translate their names either.
static constexpr const char* c_Colours[] = {"Red",  "Grey", "Silver", "Northern", "Old",    "Lucky",  "Wild", "Quiet",
                                            "Blue", "Iron", "Golden", "Western",  "Little", "Stormy", "Early"};
// Fifteen colours and ten birds make 150 names, just enough for c_Count squadrons without a
// repetition. Other lists, or another order, would rename squadrons that are not written yet.
static constexpr const char* c_Birds[] = {"Herons", "Swifts", "Lapwings", "Rooks", "Terns",
                                          "Cranes", "Gulls",  "Martins",  "Owls",  "Petrels"};
// That is 300 groups, of which 150 to 299 have no squadron.
static constexpr int c_Groups = 2 * PilotSquadrons::c_Count; // half of all pilots are in one

// Mixes in the manner of SplitMix64. Unsigned arithmetic wraps, so overflow is harmless and the
// result is the same on each machine. i_For keeps uses apart: 1 draws the group, 2 the looks, 3
// the trophies wanted. A change here would move pilots to other squadrons.
uint64_t PilotSquadrons::Drawn(int64_t i_Of, int64_t i_For) {
    uint64_t number = uint64_t(i_Of) * 0x9e3779b97f4a7c15 + uint64_t(i_For);
    number = (number ^ (number >> 30)) * 0xbf58476d1ce4e5b9;
    number = (number ^ (number >> 27)) * 0x94d049bb133111eb;
    return number ^ (number >> 31);
}
// Numbers that differ by a multiple of c_Places give the same group, so a successor inherits the
// squadron.
static int GroupOf(int64_t i_Pilot) { // whoever takes the place of one who has ended his career takes it here, too
    return int(PilotSquadrons::Drawn(i_Pilot % Population::c_Places, 1) % c_Groups);
}

// By squadron, those with the most trophies first. Kept until pilots have flown on.
static const std::vector<PilotRow>& Seats(Call& call) {
    // The row's time field carries the group number as ticks, and Collect reads it back from
    // there. Pilots of groups without a squadron are left out.
    return call.pilotTables.Get("squadrons", call.now, [&] {
        std::vector<PilotRow> rows;
        for (const PilotFigures& pilot : call.population.Living(call.now))
            if (const int group = GroupOf(pilot.number); group < PilotSquadrons::c_Count)
                rows.push_back({pilot.number, pilot.trophies, DateTime(group)});
        return rows;
    });
}

// Gives what follows from the group number alone; members, trophies and country come later. One
// drawn number serves three times: its remainder by 300 is the day of founding, the quotient picks
// the badge, and one in five is closed.
static Squadron Make(int i_Group, Call& call) {
    const uint64_t drawn = PilotSquadrons::Drawn(i_Group, 2);
    constexpr int64_t c_Begun = 1'735'700'000; // the first of them, in the year before
    Squadron squadron{.id = PilotSquadrons::c_FirstId + i_Group, .stepped = call.now};
    squadron.founded = DateTime::Epoch() + TimeSpan::FromSeconds(c_Begun + int64_t(drawn % 300) * 86400);
    // The colour changes fastest: group 16 takes colour 1 and bird 1, "Grey Swifts".
    squadron.config.name = std::string(c_Colours[size_t(i_Group) % std::size(c_Colours)]) + " " +
                           c_Birds[size_t(i_Group) / std::size(c_Colours) % std::size(c_Birds)];
    const auto& badges = call.content.Get<PTD_SquadronsBadges>();
    // Without badges the remainder below would divide by zero, so the id keeps its default.
    if (badges.entriesCount())
        squadron.config.badgeId = badges.GetEntryByIndex(int(drawn / 300 % uint64_t(badges.entriesCount())))->id;
    squadron.config.type = drawn % 5 == 0 ? SquadronAccessType::Closed : SquadronAccessType::Open;
    return squadron;
}
static void Complete(Squadron& io_Squadron) { // once its people are known
    // The average and the leader below need at least one member.
    if (io_Squadron.members.empty()) return;
    auto& members = io_Squadron.members;
    // Roles go by position, so members must arrive with the most trophies first. Seven members
    // give a leader, two co-leaders and four pilots; six give a leader and five pilots.
    for (size_t i = 0; i < members.size(); ++i)
        members[i].role = i == 0                        ? SquadronRole::Leader
                          : i < 3 && members.size() > 6 ? SquadronRole::CoLeader
                                                        : SquadronRole::Pilot;
    constexpr int c_Step = 50, c_Kinds = 3; // a third of them takes everybody, a third wants some experience
    const int kind = int(PilotSquadrons::Drawn(io_Squadron.id, 3) % c_Kinds);
    // Part of the average, rounded down to steps of 50. With an average of 1000, kind 0 asks for
    // 0, kind 1 for 166, so 150, and kind 2 for 333, so 300.
    io_Squadron.config.requiredTrophies =
        io_Squadron.trophies / int(members.size()) * kind / (2 * c_Kinds) / c_Step * c_Step;
    // The squadron flies the flag of its leader, whose player id is turned back into a pilot's
    // number first.
    const int64_t leader = members.front().player - Population::c_FirstPublisherId;
    io_Squadron.config.countryCode = PilotNames::Shared().CountryOf(int(leader % Population::c_Places)).code;
}
// Write leaves the account of pilots empty, which tells them from people here. The result holds
// player ids, not pilot numbers.
static std::set<int64_t> WrittenPilots(Database& io_Database) { // in squadrons that have had a person
    std::set<int64_t> players;
    io_Database.Each("SELECT player FROM member WHERE account IS NULL",
                     [&](const Database::Row& i_Row) { players.insert(i_Row.Int(0)); });
    return players;
}
// Builds groups i_From up to but not including i_To. A group is found at its number less i_From,
// so nothing may be erased before the seats are filled.
static std::vector<Squadron> Collect(int i_From, int i_To, Call& call) {
    constexpr size_t c_Seats = 18; // a person finds a place in each
    std::vector<Squadron> squadrons;
    for (int group = i_From; group < i_To; ++group) squadrons.push_back(Make(group, call));
    Database& database = call.player.database();
    const std::set<int64_t> elsewhere = WrittenPilots(database);
    for (const PilotRow& row : Seats(call)) {
        const int group = int(row.reached.ticks());
        if (group < i_From || group >= i_To) continue;
        Squadron& squadron = squadrons[size_t(group - i_From)];
        const int64_t player = Population::c_FirstPublisherId + row.number;
        // Rows come with the best first, so the weakest are turned away when 18 seats are taken. A
        // pilot who already sits in a written squadron is not seated twice.
        if (squadron.members.size() >= c_Seats || elsewhere.count(player)) continue;
        squadron.members.push_back({.player = player, .squadron = squadron.id, .joined = squadron.founded});
        squadron.trophies += row.score;
    }
    // Drops squadrons without members and those that the database holds by now, which would
    // otherwise appear twice.
    std::erase_if(squadrons, [&](const Squadron& s) {
        return s.members.empty() || database.Int("SELECT 1 FROM squadron WHERE id = ?", s.id).has_value();
    });
    for (Squadron& squadron : squadrons) Complete(squadron);
    return squadrons;
}
std::optional<Squadron> PilotSquadrons::Find(int32_t i_Id, Call& call) {
    const int group = i_Id - c_FirstId;
    // Ids of squadrons that people founded fall outside this range and end here.
    if (group < 0 || group >= c_Count) return {};
    const auto found = Collect(group, group + 1, call);
    return found.empty() ? std::nullopt : std::optional(found.front());
}
std::optional<Squadron> PilotSquadrons::Of(int64_t i_Pilot, Call& call) {
    auto squadron = Find(c_FirstId + GroupOf(i_Pilot), call); // beyond the last group there is none
    // A pilot of the right group may still have found no seat, or sit in a written squadron, so
    // membership is looked up.
    return squadron && squadron->Find(Population::c_FirstPublisherId + i_Pilot) ? squadron : std::nullopt;
}
std::vector<Squadron> PilotSquadrons::All(Call& call) {
    return Collect(0, c_Count, call);
}

// Stores squadron and members, then lets Step catch up on the two days before now. The squadron is
// read back for that, so its rows must be written first.
void PilotSquadrons::Write(const Squadron& i_Squadron, Call& call) {
    Database& database = call.player.database();
    const SquadronConfig& config = i_Squadron.config;
    constexpr double c_HeardOf = 2 * 86400; // s: whoever joins reads what the others have said lately
    database.Run(
        "INSERT INTO squadron (id, name, description, country, badge, required_trophies, closed, trophies, founded, "
        "stepped) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
        i_Squadron.id, config.name, config.description, config.countryCode, config.badgeId, config.requiredTrophies,
        int(config.type), i_Squadron.trophies, i_Squadron.founded.unixSeconds(),
        call.now.AddSeconds(-c_HeardOf).unixSeconds());
    for (const Member& member : i_Squadron.members)
        database.Run("INSERT INTO member (player, squadron, role, joined) VALUES (?, ?, ?, ?)", member.player,
                     i_Squadron.id, int(member.role), member.joined.unixSeconds());
    Squadrons::Step(*Squadrons::Find(database, i_Squadron.id), call);
}

// Takes pilots whose group has no squadron. Those who found no seat in a full one are not offered.
std::vector<PilotFigures> PilotSquadrons::FreePilots(int i_Level, int32_t i_RequiredTrophies, Call& call) {
    std::vector<PilotFigures> free;
    const std::set<int64_t> elsewhere = WrittenPilots(call.player.database());
    constexpr double c_Keen = 5; // matches a week: who looks for company flies
    for (const PilotFigures& pilot : call.population.Living(call.now))
        if (GroupOf(pilot.number) >= c_Count && pilot.trophies >= i_RequiredTrophies &&
            call.population.MatchesPerWeek(pilot.number) >= c_Keen &&
            !elsewhere.count(Population::c_FirstPublisherId + pilot.number))
            free.push_back(pilot);
    // Levels 9 and 11 are equally near to 10; such ties keep the order of the population.
    std::stable_sort(free.begin(), free.end(), [&](const PilotFigures& a, const PilotFigures& b) {
        return std::abs(a.level - i_Level) < std::abs(b.level - i_Level);
    });
    return free;
}

} // namespace backend
