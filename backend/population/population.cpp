/*
 * Derives the life of each pilot from his number, the moment and the title data, and stores
 * nothing but the figures of the current step. A number joins a place and the count of careers at
 * that place; CareerOf turns it into dates and habits, Career::Flown turns time into matches, and
 * FiguresAt turns matches into experience, level, tier and trophies. At adds name, country and
 * avatar, and HangarOf the aircraft. Equal input has to give equal results, so a change to the
 * mixing, to the index of a share or to a range changes pilots whom players already know.
 */
#include "backend/population/population.h"

#include "engine/text/text.h"
#include "framework/core/name.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/profile/progress.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace backend {

using namespace game;

static constexpr int64_t c_Day = 86400 * TimeSpan::c_PerSecond, c_Step = 600 * TimeSpan::c_PerSecond;
static constexpr int64_t c_First = 638397720000000000; // 2024-01-02 6:00: the first careers were under way by then

// Numbers that belong to a pilot for ever, each for something else.
static uint64_t Mixed(uint64_t i_Number) {
    // The mixing of SplitMix64: neighbouring numbers come out unrelated. The arithmetic is
    // unsigned, so overflow wraps around as intended.
    i_Number += 0x9e3779b97f4a7c15;
    i_Number = (i_Number ^ (i_Number >> 30)) * 0xbf58476d1ce4e5b9;
    i_Number = (i_Number ^ (i_Number >> 27)) * 0x94d049bb133111eb;
    return i_Number ^ (i_Number >> 31);
}
static double Share(int64_t i_Number, int i_Of) { // 0 to 1
    // Each pilot has 16 slots, so i_Of must lie between 0 and 15 or it would reach into the next
    // one's. The shift leaves the 53 bits that a double holds exactly, and the result stays below
    // 1.
    return double(Mixed(uint64_t(i_Number) * 16 + uint64_t(i_Of)) >> 11) * 0x1p-53;
}
static double LikingOf(int64_t i_Number, const std::string& i_Thing) { // how much he likes it, 0 to 1
    // The shift by 8 leaves 56 bits, so that the multiplication by 16 in Share loses none of them.
    return Share(i_Number ^ int64_t(Mixed(uint64_t(framework::ZoHashFunctionLibrary::Hash(i_Thing, false))) >> 8), 5);
}
static double Between(int64_t i_Number, int i_Of, double i_Least, double i_Most) {
    return i_Least + (i_Most - i_Least) * Share(i_Number, i_Of);
}

// Half of them fly fewer than 7 matches a week, one in twenty more than 40. With these values each level has its pilots, too;
// what they mean for a player's place is in content/population/places.txt.
static double HabitOf(double i_Share) {
    struct Mark {
        double share, matches;
    };
    constexpr Mark c_Habits[] = {{0, 0.05}, {0.1, 0.5}, {0.3, 4}, {0.53, 7}, {0.8, 12}, {0.94, 40}, {1, 80}};
    // Starts at the second mark so that there is one before it, and ends at the last because a
    // share is never above 1.
    const Mark* to = c_Habits + 1;
    while (i_Share > to->share) ++to;
    const Mark& from = to[-1];
    // Interpolates by ratio, not by difference, so no mark may have 0 matches. A share of 0.2 lies
    // halfway between 0.5 and 4 matches: 0.5 * 8^0.5, about 1.4 a week.
    return from.matches * std::pow(to->matches / from.matches, (i_Share - from.share) / (to->share - from.share));
}

// What is his own.
struct Population::Career {
    int64_t number;
    DateTime begin, end;
    double matchesPerDay, winShare, expPerMatch;
    double hoursAhead;

    // Matches since the beginning of all time: only differences mean anything. Most are flown at eight in the evening.
    double Flown(DateTime i_Moment) const {
        // Rounded to the step and held within the career, so before its beginning and after its
        // end nothing more is flown.
        const int64_t ticks = std::clamp(i_Moment.ticks() - i_Moment.ticks() % c_Step, begin.ticks(), end.ticks());
        constexpr double c_Evening = 20, c_Wave = 0.9, c_Turn = 2 * std::numbers::pi;
        const double hour = double(ticks % c_Day) / double(c_Day) * 24 + hoursAhead;
        const double days = double(ticks - begin.ticks()) / double(c_Day);
        // The sine makes the pace swing between 1.9 times the average at 20:00 local time and 0.1
        // times at 8:00. As c_Wave is below 1 the sum never falls, and WhenReached relies on that.
        return matchesPerDay * (days + c_Wave / c_Turn * std::sin(c_Turn * (hour - c_Evening) / 24));
    }
    double Flown(DateTime i_From, DateTime i_To) const { return std::max(Flown(i_To) - Flown(i_From), 0.0); }
};

Population::Population(const Content& i_Content) : m_Content(i_Content) {}

Population::Career Population::CareerOf(int64_t i_Number) const {
    const int place = int(i_Number % c_Places);
    const int64_t career = i_Number / c_Places;
    // Length and head start come from the place and not from the number, so all careers of a place
    // are equally long and follow each other without a gap. With 500 days, of which 200 had passed
    // at c_First, career 1 begins 300 days after c_First, just when career 0 ends.
    const auto length = int64_t(Between(place, 0, 365, 3 * 365)) * c_Day;
    const auto underWay = int64_t(Share(place, 1) * double(length / c_Day)) * c_Day;
    const DateTime begin(c_First - underWay + career * length, DateTime::Kind::Utc);
    return {.number = i_Number,
            .begin = begin,
            .end = begin + TimeSpan{length},
            .matchesPerDay = HabitOf(Share(i_Number, 2)) / 7,
            .winShare = Between(i_Number, 3, 0.35, 0.65),
            .expPerMatch = Between(i_Number, 4, 30, 70),
            .hoursAhead = double(m_Names.CountryOf(place).hoursAhead)};
}

std::optional<int64_t> Population::NumberOf(std::string_view i_Id) {
    constexpr int64_t c_Careers = 100; // one after the other, at least a year each: whoever asks for more makes it up
    int64_t number = 0;
    // The id is built again from the number and compared, so only the one spelling that IdOf gives
    // is accepted.
    if (!i_Id.starts_with("pilot") || !ReadNumber(i_Id.substr(5), number) || number < 0 ||
        number >= c_Careers * c_Places || IdOf(number) != i_Id)
        return std::nullopt;
    return number;
}
DateTime Population::StepOf(DateTime i_Moment) {
    // Rounds down: 12:37 becomes 12:30.
    return DateTime(i_Moment.ticks() - i_Moment.ticks() % c_Step, DateTime::Kind::Utc);
}

static constexpr double c_TrophiesWon = 10, c_TrophiesLost = 4; // as matches pay them
static double AfterSeason(double i_Trophies) {
    constexpr double c_Kept = 200; // of what lies above them each season takes half
    // 300 becomes 250, while 200 and less stay as they are.
    return i_Trophies > c_Kept ? (i_Trophies + c_Kept) / 2 : i_Trophies;
}

// What is the same for all of them.
struct Population::World {
    std::vector<int32_t> levels; // the experience that each asks for
    int32_t highestTier = 0;
    DateTime season; // the beginning of the one that runs
    int64_t seasonLength = 0;
};
Population::World Population::WorldAt(DateTime i_Moment) const {
    World world{.highestTier = m_Content.Get<PTD_AircraftTiers>().entriesCount() - 1};
    for (const auto& level : m_Content.Get<PTD_Levels>().GetItemsByID("player")) world.levels.push_back(level->exp);
    // Without a running season the length stays 0, and FiguresAt then counts trophies from the
    // beginning of the career without any halving.
    if (const auto season = m_Content.calendar().At("league", i_Moment)) {
        world.season = season->begin;
        world.seasonLength = (season->end - season->begin).ticks;
    }
    return world;
}

PilotFigures Population::FiguresAt(const Career& i_Career, const World& i_World, DateTime i_Moment, Pilot* o_Pilot) {
    const double matches = i_Career.Flown(i_Career.begin, i_Moment);
    // Capped before the conversion, since a larger double would not fit into int32_t.
    const auto exp = int32_t(std::min(matches * i_Career.expPerMatch, 1e9));
    PilotFigures figures{.number = i_Career.number};
    // Adds one for each threshold reached. Thresholds of 0 do not count: with 0, 100 and 300 asked
    // for, 150 experience adds one level.
    for (int32_t asked : i_World.levels) figures.level += exp >= asked && asked > 0;
    figures.tier = std::min(TierOfLevel(figures.level), std::max(i_World.highestTier, 0));

    // All seasons of a career are equally long, so each brings the same.
    const double each = i_Career.winShare * (c_TrophiesWon + c_TrophiesLost) - c_TrophiesLost;
    // A win share of 0.5 yields 0.5 * 14 - 4 = 3 trophies a match, and even the lowest, 0.35,
    // yields 0.9. So trophies fall only when a season ends.
    double trophies = 0, highest = 0;
    DateTime from = i_Career.begin;
    if (const int64_t before = (i_World.season - from).ticks, length = i_World.seasonLength; before > 0 && length > 0) {
        // The integer division cuts off whole seasons, and what remains is the part of a season in
        // which the career began. 100 days before a season of 30 make 10 days and three whole
        // seasons.
        trophies = highest = i_Career.Flown(from, i_World.season - TimeSpan{before / length * length}) * each;
        const double ofSeason = i_Career.matchesPerDay * double(length) / double(c_Day) * each;
        for (int64_t season = 0; season < before / length; ++season) {
            // With 260 trophies so far and 90 for each season: 230 + 90 = 320, which is noted as
            // the highest before the next halving brings it to 260.
            trophies = AfterSeason(trophies) + ofSeason;
            highest = std::max(highest, trophies);
        }
        // The halving at the start of the running season, whose own matches are added below.
        trophies = AfterSeason(trophies);
        from = i_World.season;
    }
    trophies += i_Career.Flown(from, i_Moment) * each;
    figures.trophies = int32_t(trophies);
    // Living passes null, as it needs only the figures.
    if (o_Pilot) {
        o_Pilot->exp = exp;
        o_Pilot->matches = int32_t(matches);
        o_Pilot->wins = int32_t(matches * i_Career.winShare);
        o_Pilot->highestTrophies = int32_t(std::max(highest, trophies));
    }
    return figures;
}

Pilot Population::At(int64_t i_Number, DateTime i_Moment) const {
    const Career career = CareerOf(i_Number);
    // The world is taken at this moment too, so a finished career is measured against the season
    // of its last day and no longer changes with later ones.
    const DateTime moment = std::clamp(StepOf(i_Moment), career.begin, career.end); // as he was on his last day
    const int place = int(i_Number % c_Places);
    Pilot pilot;
    // FiguresAt writes the further fields through the pointer, and the assignment then fills only
    // the base part, so neither overwrites the other.
    static_cast<PilotFigures&>(pilot) = FiguresAt(career, WorldAt(moment), moment, &pilot);
    pilot.id = IdOf(i_Number);
    pilot.publisherId = c_FirstPublisherId + i_Number;
    pilot.name = m_Names.NameOf(place, i_Number / c_Places);
    pilot.countryCode = m_Names.CountryOf(place).code;
    pilot.since = career.begin;
    // With one point for each match this finds the step in which his latest whole match was
    // complete.
    pilot.lastActivity = WhenReached(i_Number, {1, 1}, career.begin, pilot.matches);
    double best = -1; // a new avatar is chosen by some, and all others keep theirs
    for (const auto& avatar : m_Content.Get<PTD_Avatars>()) {
        const double liking = LikingOf(i_Number, avatar->id);
        if (liking < best) continue;
        best = liking;
        pilot.avatarId = avatar->id;
    }
    return pilot;
}
Pilot Population::At(std::string_view i_Id, DateTime i_Moment) const {
    // An id that is no pilot's ends up at pilot 0; whoever must tell the difference asks NumberOf
    // first.
    return At(NumberOf(i_Id).value_or(0), i_Moment);
}
double Population::Flown(int64_t i_Number, DateTime i_From, DateTime i_To) const {
    return CareerOf(i_Number).Flown(i_From, i_To);
}
double Population::Flown(std::string_view i_Id, DateTime i_From, DateTime i_To) const {
    return Flown(NumberOf(i_Id).value_or(0), i_From, i_To);
}
double Population::MatchesPerWeek(int64_t i_Number) const {
    // The same share as in CareerOf, there divided by 7; the two have to stay alike.
    return HabitOf(Share(i_Number, 2));
}
Population::Rate Population::SeasonRate(int64_t i_Number) const {
    return {CareerOf(i_Number).winShare, int32_t(c_TrophiesWon)};
}
Population::Rate Population::EventRate(int64_t i_Number) const {
    return {Between(i_Number, 6, 4, 9), 5};
}
int32_t Population::Score(int64_t i_Number, Rate i_Rate, DateTime i_From, DateTime i_To) const {
    // Cut to whole units before the worth is applied, so scores move in steps of it: 21 matches at
    // 0.5 with a worth of 10 give 10 * 10 = 100. WhenReached repeats this formula and must be
    // changed along with it.
    return int32_t(CareerOf(i_Number).Flown(i_From, i_To) * i_Rate.perMatch) * i_Rate.worth;
}
DateTime Population::WhenReached(int64_t i_Number, Rate i_Rate, DateTime i_From, int32_t i_Score) const {
    const Career career = CareerOf(i_Number);
    int64_t early = std::max(i_From, career.begin).ticks() / c_Step, late = career.end.ticks() / c_Step;
    // Halves the range of steps until the first one with the score remains. A score that is never
    // reached gives the end of the career.
    while (early < late) {
        const int64_t middle = (early + late) / 2;
        const bool bReached =
            int32_t(career.Flown(i_From, DateTime(middle * c_Step)) * i_Rate.perMatch) * i_Rate.worth >= i_Score;
        (bReached ? late : early) = middle + !bReached;
    }
    return DateTime(early * c_Step, DateTime::Kind::Utc);
}

static constexpr double c_Dislike = 0.3; // he owns no aircraft that he likes less
static int32_t TrophiesOf(const PilotFigures& i_Pilot, double i_Liking) {
    // His trophies with one aircraft are 0.2 to 0.8 of all he has: 1000 trophies and a liking of
    // 0.5 make 500.
    return int32_t(i_Pilot.trophies * (0.2 + 0.6 * i_Liking));
}
int32_t Population::TrophiesWith(const PilotFigures& i_Pilot, const std::string& i_AircraftId, int i_Tier) {
    // Answers for a single aircraft without building the hangar; one above his tier counts as not
    // liked at all.
    const double liking = i_Tier > i_Pilot.tier ? 0 : LikingOf(i_Pilot.number, i_AircraftId);
    return liking > c_Dislike ? TrophiesOf(i_Pilot, liking) : 0;
}
// What he has not and what he likes follows from him and the aircraft alone: a new one in the tables changes no other choice.
std::vector<PilotAircraft> Population::HangarOf(const PilotFigures& i_Pilot) const {
    struct Wish {
        PilotAircraft aircraft;
        double liking;
    };
    std::vector<Wish> wishes;
    for (const auto& aircraft : m_Content.Get<PTD_AircraftsPurchase>()) {
        if (aircraft->tier > i_Pilot.tier) continue;
        const double liking = LikingOf(i_Pilot.number, aircraft->id);
        const auto match = m_Content.Get<PTD_AircraftsMatch>().GetEntryById(aircraft->id);
        // Without a match entry the tag is empty, so the aircraft does not count as a fighter.
        const std::string tag = match ? match->tag : "";
        wishes.push_back({{.id = aircraft->id,
                           .tier = aircraft->tier,
                           .trophies = TrophiesOf(i_Pilot, liking),
                           .bFighter = tag == "f" || tag == "lf" || tag == "m"},
                          liking});
    }
    // The highest tier first and within it the best liked, so the two kept regardless of liking
    // below come from the top. Likings of 0.2, 0.1, 0.25 and 0.6 in this order keep the first, the
    // second and the fourth.
    std::stable_sort(wishes.begin(), wishes.end(), [](const Wish& a, const Wish& b) {
        return a.aircraft.tier != b.aircraft.tier ? a.aircraft.tier > b.aircraft.tier : a.liking > b.liking;
    });
    std::vector<PilotAircraft> hangar;
    for (Wish& wish : wishes)
        if (wish.liking > c_Dislike || hangar.size() < 2) hangar.push_back(std::move(wish.aircraft));
    return hangar;
}

const std::vector<PilotFigures>& Population::Living(DateTime i_Moment) const {
    const DateTime step = StepOf(i_Moment);
    // The list is refilled in place at the next step, so whoever needs it longer or wants to
    // reorder it has to copy it.
    if (step == m_Step) return m_Living;
    m_Step = step;
    m_Living.clear();
    const World world = WorldAt(step);
    for (int place = 0; place < c_Places; ++place) {
        const Career first = CareerOf(place);
        const int64_t since = std::max<int64_t>((step - first.begin).ticks, 0);
        // Careers of a place are equally long, so a division finds the running one: 1200 days at
        // 500 each give career 2. Thus each place has exactly one living pilot.
        const int64_t career = since / (first.end - first.begin).ticks;
        m_Living.push_back(FiguresAt(CareerOf(place + career * c_Places), world, step, nullptr));
    }
    return m_Living;
}
bool Population::IsNameTaken(std::string_view i_Name, DateTime i_Moment) const {
    // Both sides are compared in their bare form. Only the living count, so the name of a finished
    // career is free again unless another living pilot bears it.
    const std::string bare = PilotNames::Bare(i_Name);
    const auto& living = Living(i_Moment);
    return std::any_of(living.begin(), living.end(), [&](const PilotFigures& i_Pilot) {
        const int place = int(i_Pilot.number % c_Places);
        return PilotNames::Bare(m_Names.NameOf(place, i_Pilot.number / c_Places)) == bare;
    });
}

} // namespace backend
