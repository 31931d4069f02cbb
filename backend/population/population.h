// The pilots of the game: 3,000 who live at any moment, in matches, in tables and in squadrons. None of them is stored. Who one is
// follows from his number, and how far he has come from the date, so whoever is met again is the same, and has flown meanwhile.
//
//   const Pilot pilot = call.population.At("pilot4711", call.now);     // name, country, level, trophies ...
//   double flown = call.population.Flown("pilot4711", from, to);       // matches
//
// All figures grow with the matches flown, at rates of his own. That is a formula over time and not a sum over days, and moves in
// steps of ten minutes. A career lasts one to three years; then somebody new takes the place, and the old id answers with what it
// was on the last day. Whoever changes the formula moves every table that is running: do it with the beginning of a season.
#pragma once

#include "backend/content/content.h"
#include "engine/text/date_time.h"
#include "game/records/pilot_names.h"

#include <optional>

namespace backend {

// The figures by which tables and matches choose pilots.
struct PilotFigures {
    int64_t number = 0;
    int32_t level = 1, tier = 0; // the highest tier that he flies
    int32_t trophies = 0;
};
struct Pilot : PilotFigures {
    std::string id;
    int64_t publisherId = 0; // as accounts have one; no account gets so far
    std::string name, countryCode, avatarId;
    int32_t exp = 0, matches = 0, wins = 0, highestTrophies = 0;
    DateTime since, lastActivity;
};

struct PilotAircraft {
    std::string id;
    int32_t tier = 0, trophies = 0;
    bool bFighter = false;
};

class Population {
public:
    static constexpr int c_Places = game::PilotNames::c_Places;
    static constexpr int TierOfLevel(int i_Level) { return i_Level / 5; } // as people get on: see tables/pace.txt
    static constexpr int64_t c_FirstPublisherId = 1'000'000'000'000;
    explicit Population(const Content& i_Content);

    static std::optional<int64_t> NumberOf(std::string_view i_Id); // none: not one of ours
    static std::string IdOf(int64_t i_Number) { return "pilot" + std::to_string(i_Number); }
    Pilot At(int64_t i_Number, DateTime i_Moment) const;
    Pilot At(std::string_view i_Id, DateTime i_Moment) const; // the first of all pilots for an id that is none
    double Flown(int64_t i_Number, DateTime i_From, DateTime i_To) const;
    double Flown(std::string_view i_Id, DateTime i_From, DateTime i_To) const;
    double MatchesPerWeek(int64_t i_Number) const; // his habit
    // What a table counts of him: so many in a match on average, each worth so many points.
    struct Rate {
        double perMatch = 0;
        int32_t worth = 1;
    };
    Rate SeasonRate(int64_t i_Number) const; // victories
    Rate EventRate(int64_t i_Number) const;  // tasks that he completes
    int32_t Score(int64_t i_Number, Rate i_Rate, DateTime i_From, DateTime i_To) const;
    DateTime WhenReached(int64_t i_Number, Rate i_Rate, DateTime i_From, int32_t i_Score) const;

    std::vector<PilotAircraft> HangarOf(const PilotFigures& i_Pilot) const; // the newest first, at least two
    static int32_t TrophiesWith(const PilotFigures& i_Pilot, const std::string& i_AircraftId,
                                int i_Tier); // 0: he has none

    const std::vector<PilotFigures>& Living(DateTime i_Moment) const; // until the next step
    bool IsNameTaken(std::string_view i_Name, DateTime i_Moment) const;
    static DateTime StepOf(DateTime i_Moment); // the last at which figures have moved

private:
    struct Career;
    struct World;
    Career CareerOf(int64_t i_Number) const;
    World WorldAt(DateTime i_Moment) const;
    static PilotFigures FiguresAt(const Career& i_Career, const World& i_World, DateTime i_Moment, Pilot* o_Pilot);

    const Content& m_Content;
    const game::PilotNames& m_Names = game::PilotNames::Shared();
    mutable DateTime m_Step; // of the living
    mutable std::vector<PilotFigures> m_Living;
};

} // namespace backend
