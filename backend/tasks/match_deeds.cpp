/*
 * Turns one finished match into a list of deeds, each a word, an amount and the facts that were
 * true of it. DeedsOfMatch first gathers the facts of the match and those of the battle as a
 * whole; a Writer then appends the deeds, splitting the counters by aircraft and booking the
 * remainder under the match's facts alone. The Writer holds references only, so what it is given
 * must outlive it.
 */
#include "backend/tasks/match_deeds.h"

#include "game/meta/events/task_words.h"

#include <algorithm>
#include <cmath>

namespace backend {

using namespace game;

namespace {

using Facts = std::vector<PlayerTask::Condition>;

// An empty value adds nothing: a fact is either there or absent, never "false", and a task that
// asks for an absent one does not match.
Facts With(Facts i_Facts, const char* i_Type, const std::string& i_Value) {
    if (!i_Value.empty()) i_Facts.push_back({i_Type, i_Value});
    return i_Facts;
}

struct Writer {
    const FlownMatch& flown;
    const Facts& match;
    PlayerState& p;
    Deeds& deeds;

    void Add(const char* i_Word, double i_Amount, Facts i_Facts) {
        // The cast drops fractions, so 0.7 brings no deed at all. The clamp comes first to keep
        // the cast within range.
        const auto amount = int64_t(std::clamp(i_Amount, 0., 1e9));
        if (amount > 0) deeds.list.push_back({i_Word, amount, std::move(i_Facts)});
    }
    Facts FactsOf(const AircraftResults& i_Aircraft) {
        Facts facts = With(match, "AircraftClass", TaskWords::ClassOfAircraft(i_Aircraft.aircraftId, p));
        return With(std::move(facts), "Unhurt", i_Aircraft.counts.damageTaken < 1 ? "true" : "");
    }
    // A bomber's share counts for bombers. What no aircraft accounts for counts for tasks that name none, and together they
    // never bring more than the player's own count.
    template <class F>
    void Count(const char* i_Word, F i_CountOf, const char* i_Type = "", const char* i_Value = "") {
        // With 5000 in all and shares of 4000 and 700, the last 300 go out without a class. With 5
        // in all and shares of 4 and 3, the second is cut to 1.
        double left = i_CountOf(flown.counts);
        for (const AircraftResults& aircraft : flown.aircrafts) {
            const double own = std::clamp(double(i_CountOf(aircraft.counts)), 0., std::max(left, 0.));
            left -= own;
            Add(i_Word, own, With(FactsOf(aircraft), i_Type, i_Value));
        }
        Add(i_Word, left, With(match, i_Type, i_Value));
    }
    // The same for what was destroyed, of which the ids say the kind.
    template <class Kind>
    void CountVictims(const char* i_Word, int32_t CombatCounts::*i_Number,
                      std::vector<std::string> CombatCounts::*i_Ids, Kind i_KindOf) {
        // Each victim becomes a deed of its own, since each may have another Target. Victims
        // beyond the end of the id list still count, but without a Target.
        int32_t left = flown.counts.*i_Number;
        auto take = [&](const CombatCounts& i_Counts, const Facts& i_Facts) {
            const int32_t own = std::clamp(i_Counts.*i_Number, 0, std::max(left, 0));
            const std::vector<std::string>& ids = i_Counts.*i_Ids;
            for (int32_t i = 0; i < own; ++i)
                Add(i_Word, 1, With(i_Facts, "Target", size_t(i) < ids.size() ? i_KindOf(ids[size_t(i)]) : ""));
            left -= own;
        };
        for (const AircraftResults& aircraft : flown.aircrafts) take(aircraft.counts, FactsOf(aircraft));
        Add(i_Word, left, match);
    }
};

} // namespace

Deeds DeedsOfMatch(const FlownMatch& i_Flown, PlayerState& p) {
    Deeds deeds{.when = DateTime::Epoch().AddSeconds(double(i_Flown.ended)), .bMatch = true};
    Facts match = With({}, "GameMode", i_Flown.gameModeId);
    if (i_Flown.bComrade) match = With(std::move(match), "Comrade", "true");

    Facts whole = With(match, "Unhurt", i_Flown.counts.damageTaken < 1 ? "true" : "");
    // Place 1 yields the facts "2" and "3"; from place 3 on there are none.
    for (int place = i_Flown.place + 1; place <= 3; ++place)
        whole = With(std::move(whole), "Place", std::to_string(place)); // the best one is among the best three
    // One deed carries the classes of all aircraft flown, so a battle counts for a task of either
    // class, yet just once.
    for (const AircraftResults& aircraft : i_Flown.aircrafts)
        whole = With(std::move(whole), "AircraftClass", TaskWords::ClassOfAircraft(aircraft.aircraftId, p));

    Writer writer{i_Flown, match, p, deeds};
    writer.Add("PlayBattle", 1, whole);
    // A lost match gives the amount 0, and Add then writes no deed.
    writer.Add("WinBattle", i_Flown.bWon, whole);
    writer.CountVictims("DestroyAircraft", &CombatCounts::destroyedAircrafts, &CombatCounts::destroyedAircraftIds,
                        [&](const std::string& i_Id) { return TaskWords::ClassOfAircraft(i_Id, p); });
    writer.CountVictims("DestroyUnit", &CombatCounts::destroyedUnits, &CombatCounts::destroyedUnitIds,
                        &TaskWords::KindOfUnit);
    writer.Count("DealDamage", [](const CombatCounts& c) { return c.damageDealt; });
    writer.Count(
        "UseArmament", [](const CombatCounts& c) { return c.numBombs; }, "Armament", "bomb");
    writer.Count(
        "UseArmament", [](const CombatCounts& c) { return c.numRockets; }, "Armament", "rocket");
    writer.Count(
        "UseArmament", [](const CombatCounts& c) { return c.numTorpedos; }, "Armament", "torpedo");
    writer.Count("CapturePoint", [](const CombatCounts& c) { return c.controlPointsConquered; });
    writer.Count("FlyLow", [](const CombatCounts& c) { return c.metresLow; });
    writer.Add("ClearWave", i_Flown.wavesCleared, whole);
    return deeds;
}

} // namespace backend
