// Seasons and events, in companies of 50.
#include "backend/standings/rows.h"
#include "backend/standings/standings.h"
#include "engine/random/random.h"
#include "engine/text/text.h"
#include "game/economy/features.h"

#include <algorithm>

namespace backend {

using namespace game;

namespace {

// One row of the table company. Join counts the numbers up per board; the revision tells
// ReadCompany whether a table written earlier still holds.
struct Company {
    int64_t number = 0, revision = 0;
    DateTime began, ends;
    std::string pilots; // their numbers; the last of them make way first
};
DateTime AtSecond(int64_t i_Seconds) {
    return DateTime::Epoch() + TimeSpan::FromSeconds(i_Seconds);
}
std::vector<int64_t> ReadPilots(const std::string& i_Text) {
    std::vector<int64_t> numbers;
    for (const std::string& number : Split(i_Text, ',', true)) ReadNumber(number, numbers.emplace_back());
    return numbers;
}
std::optional<Company> FindCompany(const std::string& i_Board, Call& call) { // the player's
    std::optional<Company> found;
    call.player.database().Each(
        "SELECT c.number, c.revision, c.began, c.ends, c.pilots "
        "FROM standing AS s JOIN company AS c ON c.board = s.board AND c.number = s.company "
        "WHERE s.board = ? AND s.account = ?",
        [&](const Database::Row& i_Row) {
            found = Company{i_Row.Int(0), i_Row.Int(1), AtSecond(i_Row.Int(2)), AtSecond(i_Row.Int(3)), i_Row.Text(4)};
        },
        i_Board, call.player.id());
    return found;
}

std::vector<PilotRow> ScorePilots(const std::string& i_Board, const Company& i_Company, Call& call) {
    const Population& population = call.population;
    std::vector<PilotRow> rows;
    for (int64_t pilot : ReadPilots(i_Company.pilots)) {
        const auto rate = i_Board.starts_with("season_") ? population.SeasonRate(pilot) : population.EventRate(pilot);
        // Pilots stop scoring when the company ends: with an end at second 1000 and now at 1500,
        // the score is that of second 1000.
        const int32_t score = population.Score(pilot, rate, i_Company.began, std::min(call.now, i_Company.ends));
        rows.push_back({pilot, score, population.WhenReached(pilot, rate, i_Company.began, score)});
    }
    return rows;
}

// Whose account is deleted leaves his place to a pilot: nobody else moves up or down, least of all when the places are final. The
// last pilots of a company are the first to make way for people, so they are free.
std::vector<PilotRow> ReadDeparted(const std::string& i_Board, const Company& i_Company,
                                   const std::vector<int64_t>& i_Pilots, Call& call) {
    std::vector<PilotRow> rows;
    call.player.database().Each(
        "SELECT score, reached FROM departed WHERE board = ? AND company = ? ORDER BY number",
        [&](const Database::Row& i_Row) {
            // The list is used from its back: with pilots 4, 9, 7 the first departed gets 7 and
            // the second 9. Departed beyond the number of pilots are passed over, so the result is
            // never longer than i_Pilots, which ReadCompany's subtractions rely on.
            if (rows.size() < i_Pilots.size())
                rows.push_back(
                    {i_Pilots[i_Pilots.size() - 1 - rows.size()], int32_t(i_Row.Int(0)), AtSecond(i_Row.Int(1))});
        },
        i_Board, i_Company.number);
    return rows;
}

} // namespace

// Draws pilots near the given level, mixed by how often they fly. For 50 places that is 25 with
// fewer than 7 matches a week, 23 with 7 to below 40, and 2 with 40 or more. A group that runs
// short is not filled from the others, so the result can be shorter.
std::vector<int64_t> Standings::ChoosePilots(const Population& i_Population, int i_Level, DateTime i_Now) {
    struct Habit {
        double matches; // fewer than so many a week
        size_t pilots;
    };
    constexpr Habit c_Habits[] = {{7, c_CompanySize / 2}, {40, c_CompanySize / 2 - 2}, {1e9, 2}};
    std::vector<PilotFigures> living = i_Population.Living(i_Now);
    // The stable sort keeps this random order among pilots equally far from the level; otherwise
    // they would stay in the order of Living.
    Random::Shared().Shuffle(living);
    std::stable_sort(living.begin(), living.end(), [&](const auto& a, const auto& b) {
        return std::abs(a.level - i_Level) < std::abs(b.level - i_Level);
    });
    std::vector<int64_t> chosen;
    double fewer = 0;
    for (const Habit& habit : c_Habits) {
        std::vector<int64_t> alike; // twice as many as are needed: two companies share only some
        for (const PilotFigures& pilot : living) {
            const double matches = i_Population.MatchesPerWeek(pilot.number);
            if (matches >= fewer && matches < habit.matches) alike.push_back(pilot.number);
            if (alike.size() == 2 * habit.pilots) break;
        }
        Random::Shared().Shuffle(alike);
        chosen.insert(chosen.end(), alike.begin(), alike.begin() + long(std::min(habit.pilots, alike.size())));
        // The upper bound becomes the next lower one, so the groups do not overlap and share no
        // pilot.
        fewer = habit.matches;
    }
    Random::Shared().Shuffle(chosen); // who makes way for people is no question of habits
    return chosen;
}

// Can be called again: who already stands on the board keeps his company and score. Closed
// companies are opened even then, and their random new revision makes ReadCompany write their
// tables anew.
void Standings::Join(const std::string& i_Board, const Occasion& i_Occasion, Call& call) {
    Database& database = call.player.database();
    // It runs now, so whoever has closed it did so by a clock that was ahead.
    database.Run("UPDATE company SET closed = 0, revision = ABS(RANDOM()) WHERE board = ? AND closed = 1", i_Board);
    if (database.Int("SELECT 1 FROM standing WHERE board = ? AND account = ?", i_Board, call.player.id())) return;
    // Takes the lowest-numbered company with room. The departed still count: 48 standing and 1
    // departed leave one place, 48 and 2 leave none. Pilots do not count.
    auto company = database.Int(
        "SELECT c.number FROM company AS c WHERE c.board = ?1 "
        "AND (SELECT COUNT(*) FROM standing AS s WHERE s.board = ?1 AND s.company = c.number) + "
        "(SELECT COUNT(*) FROM departed AS d WHERE d.board = ?1 AND d.company = c.number) < ?2 "
        "ORDER BY c.number LIMIT 1",
        i_Board, c_CompanySize);
    if (!company) {
        std::vector<std::string> pilots;
        const int level = FeaturesFlagsUtility::ComputeUserState(call.state).level;
        for (int64_t pilot : ChoosePilots(call.population, level, call.now)) pilots.push_back(std::to_string(pilot));
        // Numbers start at 1, apart from the standings with company 0 that ShowAll lists.
        company = database.Int("SELECT MAX(number) FROM company WHERE board = ?", i_Board).value_or(0) + 1;
        database.Run("INSERT INTO company (board, number, began, ends, pilots) VALUES (?, ?, ?, ?, ?)", i_Board,
                     *company, call.now.unixSeconds(), i_Occasion.end.unixSeconds(), engine::Join(pilots, ","));
    }
    database.Run("INSERT INTO standing (board, account, company, reached) VALUES (?, ?, ?, ?)", i_Board,
                 call.player.id(), *company, call.now.unixSeconds());
}
// False means that nothing changed: the player has no standing here, or his company is closed. A
// match without points is counted but leaves reached alone, so it costs him no place among equal
// scores.
bool Standings::Add(const std::string& i_Board, Points i_Points, Call& call) {
    return call.player.database().Run(
               "UPDATE standing SET score = score + ?1, matches = matches + ?3, "
               "reached = CASE WHEN ?1 != 0 THEN ?2 ELSE reached END WHERE board = ?4 AND account = ?5 "
               "AND NOT EXISTS (SELECT 1 FROM company AS c "
               "WHERE c.board = ?4 AND c.number = standing.company AND c.closed = 1)",
               i_Points.score, call.now.unixSeconds(), i_Points.matches, i_Board, call.player.id()) > 0;
}
Standings::Points Standings::Of(const std::string& i_Board, Call& call) {
    Points points;
    call.player.database().Each(
        "SELECT score, matches FROM standing WHERE board = ? AND account = ?",
        [&](const Database::Row& i_Row) {
            points = {int32_t(i_Row.Int(0)), int32_t(i_Row.Int(1))};
        },
        i_Board, call.player.id());
    return points;
}

// Writes the whole company once per revision and keeps the result in call.pilotTables, where Show
// and Close read it. The reference leads to that kept table, not to a copy.
static const PilotTables::Whole& ReadCompany(const std::string& i_Board, const Company& i_Company, Call& call) {
    const std::string name = i_Board + "#" + std::to_string(i_Company.number);
    PilotTables::Whole& whole = call.pilotTables.GetWhole(name, call.now);
    if (whole.revision == i_Company.revision) return whole;
    Rows rows;
    // The order must match the merge in Rows::Write: higher score first, then the earlier time.
    call.player.database().Each(
        "SELECT s.score, s.reached, " PEOPLE_COLUMNS
        " FROM standing AS s JOIN person AS p ON p.account = s.account "
        "JOIN account AS a ON a.id = s.account WHERE s.board = ? AND s.company = ? "
        "ORDER BY s.score DESC, s.reached, s.account",
        [&](const Database::Row& i_Row) {
            rows.people.push_back({int32_t(i_Row.Int(0)), AtSecond(i_Row.Int(1)), People::Read(i_Row, 2)});
        },
        i_Board, i_Company.number);
    const std::vector<int64_t> pilots = ReadPilots(i_Company.pilots);
    const std::vector<PilotRow> departed = ReadDeparted(i_Board, i_Company, pilots, call);
    // A copy, because the departed are written over some of its rows and the kept table must not
    // change.
    std::vector<PilotRow> flying =
        call.pilotTables.Get(name, call.now, [&] { return ScorePilots(i_Board, i_Company, call); });
    // The search has to hit: the departed bear numbers from the company's own list, and
    // ScorePilots makes a row for each of these.
    for (const PilotRow& row : departed) *std::ranges::find(flying, row.number, &PilotRow::number) = row;
    if (!departed.empty()) std::ranges::sort(flying, &PilotTables::ComesBefore);
    rows.pilots = flying;
    // Of 50 pilots with 3 people and 1 departed, present is 4 and places is min(46, 49) = 46.
    // Absent are the 3 pilots at indexes 46 to 48; index 49 belongs to the departed and stays. The
    // cap keeps the next unsigned subtraction from wrapping below zero.
    const size_t present = std::min(size_t(Standings::c_CompanySize), rows.people.size() + departed.size());
    const size_t places = std::min(size_t(Standings::c_CompanySize) - present, pilots.size() - departed.size());
    rows.absent = std::span(pilots).subspan(places, pilots.size() - departed.size() - places);
    // Write adds to the map and removes nothing, so somebody who has left would otherwise remain.
    whole.people.clear();
    // An empty request means places 1 to 100, which covers all 50. Show and Close count on this to
    // find the player in whole.people.
    whole.entries = rows.Write(PlaceRange(Json()), whole.people, call.pilotTables, call.now);
    // Set last: if something above throws, the old revision stays and the next call starts over.
    whole.revision = i_Company.revision;
    return whole;
}
Json Standings::Show(const std::string& i_Board, const Json& i_PlaceRange, Call& call) {
    const auto company = FindCompany(i_Board, call);
    if (!company) { // he sees himself alone, in no place
        PersonRow me;
        if (auto entry = People::Find(call.player.database(), call.player.id())) me.entry = *entry;
        return Json::Object({{"entries", Json::Array()}, {"myPlayerEntry", WriteEntry(0, me)}});
    }
    const PilotTables::Whole& whole = ReadCompany(i_Board, *company, call);
    const PlaceRange range(i_PlaceRange);
    Json entries = whole.entries;
    // Places count from 1 and indexes from 0: places 11 to 20 are entries 10 to 19.
    if (range.from > 1 || range.to < int(entries.size())) {
        entries = Json::Array();
        for (int place = range.from; place <= std::min(range.to, int(whole.entries.size())); ++place)
            entries.Append(whole.entries[place - 1]);
    }
    return Json::Object({{"entries", entries}, {"myPlayerEntry", whole.people.at(call.player.id())}});
}
// Gives the player's place, or 0 without a company. Closing comes before reading, since from then
// on Add refuses points and nobody can overtake him by them.
int Standings::Close(const std::string& i_Board, Call& call) {
    const auto company = FindCompany(i_Board, call);
    if (!company) return 0;
    call.player.database().Run("UPDATE company SET closed = 1 WHERE board = ? AND number = ?", i_Board,
                               company->number);
    return ReadCompany(i_Board, *company, call).people.at(call.player.id())["place"].AsInt();
}
// Covers each board where the player's company has not ended. Pilots who have made way are
// included, and a pilot in two companies appears twice.
std::vector<std::string> Standings::RivalsOf(Call& call) {
    std::vector<std::string> rivals;
    call.player.database().Each(
        "SELECT c.pilots FROM standing AS s JOIN company AS c ON c.board = s.board AND c.number = s.company "
        "WHERE s.account = ? AND c.ends > ?",
        [&](const Database::Row& i_Row) {
            for (int64_t number : ReadPilots(i_Row.Text(0))) rivals.push_back(Population::IdOf(number));
        },
        call.player.id(), call.now.unixSeconds());
    return rivals;
}

} // namespace backend
