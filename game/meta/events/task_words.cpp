/*
 * Keeps the fixed table of task words and answers questions about it: which icon a task gets,
 * which values a condition may take, and whether a task could be counted as written. FindFault
 * leads through the rest: it looks the type up with Find, compares the conditions with that row,
 * and has ValuesOf list what a condition accepts. Game modes and wheel events come from the title
 * data of the given player state, while classes, kinds of units and the other values stand in this
 * code.
 */
#include "game/meta/events/task_words.h"

#include "engine/text/text.h"
#include "game/titledata/events/wheel.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/match/game_modes.h"

#include <algorithm>

namespace game {

// The table is built at the first call and lives until the program ends, so the span, and the
// pointers that Find takes from it, stay valid.
std::span<const TaskWord> TaskWords::All() {
    static const std::vector<TaskWord> s_Words = {
        {"PlayBattle", "icon plane", {"GameMode", "AircraftClass", "Place", "Comrade", "Unhurt"}},
        {"WinBattle", "icon cup", {"GameMode", "AircraftClass", "Place", "Comrade", "Unhurt"}},
        {"DestroyAircraft", "icon skull", {"GameMode", "AircraftClass", "Target", "Comrade", "Unhurt", "OneMatch"}},
        {"DestroyUnit", "icon turret", {"GameMode", "AircraftClass", "Target", "Comrade", "OneMatch"}},
        {"DealDamage", "icon gun", {"GameMode", "AircraftClass", "Comrade", "OneMatch"}},
        {"UseArmament", "icon bomb", {"GameMode", "AircraftClass", "Armament", "OneMatch"}},
        {"CapturePoint", "icon flag", {"GameMode", "AircraftClass", "Comrade", "OneMatch"}},
        {"FlyLow", "icon agile", {"GameMode", "AircraftClass", "OneMatch"}},
        {"ClearWave", "icon shield", {"GameMode", "Comrade", "OneMatch"}},
        {"UpgradeItem", "icon gear", {}},
        {"BuyItem", "icon coin", {}},
        {"BuildAircraft", "icon plane", {}},
        {"OpenChest", "icon chest", {}},
        {"SpinWheel", "icon propeller", {"WheelEventId"}}};
    return s_Words;
}
const TaskWord* TaskWords::Find(std::string_view i_Word) {
    for (const TaskWord& word : All())
        if (word.word == i_Word) return &word;
    return nullptr;
}
const char* TaskWords::IconOf(const PlayerTask& i_Task) {
    // The rocket is looked for before the word, so UseArmament with "rocket" gets its own icon,
    // while bombs and torpedoes keep that of their word. An unknown type falls back to the star.
    const auto* armament = i_Task.GetConditionByType("Armament");
    if (armament && armament->value == "rocket") return "icon rocket";
    const TaskWord* word = Find(i_Task.type);
    return word ? word->icon : "icon star";
}

// By the letters that the documents of the aircraft use.
static constexpr std::pair<const char*, const char*> c_Classes[] = {
    {"lf", "light_fighter"}, {"f", "fighter"}, {"m", "multirole"}, {"a", "attacker"}, {"b", "bomber"}};
static constexpr std::pair<const char*, const char*> c_Units[] = {
    {"truck", "vehicle"},  {"aa_light", "flak"},   {"flak", "flak"},       {"radio", "building"},
    {"fuel", "building"},  {"bunker", "building"}, {"hangar", "building"}, {"landing_craft", "ship"},
    {"freighter", "ship"}, {"coaster", "ship"},    {"destroyer", "ship"},  {"escort", "ship"}};

std::string TaskWords::ClassOfAircraft(const std::string& i_AircraftId, PlayerState& p) {
    const auto aircraft = p.Title<PTD_AircraftsMatch>().GetEntryById(i_AircraftId);
    // An unknown aircraft and a tag outside the table both run through the loop without a match
    // and give an empty string.
    for (const auto& [tag, name] : c_Classes)
        if (aircraft && aircraft->tag == tag) return name;
    return "";
}
std::string TaskWords::KindOfUnit(const std::string& i_UnitId) {
    for (const auto& [id, kind] : c_Units)
        if (i_UnitId == id) return kind;
    return "";
}

std::vector<std::string> TaskWords::ValuesOf(std::string_view i_Word, std::string_view i_Condition, PlayerState& p) {
    std::vector<std::string> values;
    // Several ids lead to one name, so repeats are dropped while the order of the table stays: the
    // twelve units give vehicle, flak, building and ship.
    auto take = [&values](const auto& i_Pairs) {
        for (const auto& [id, name] : i_Pairs)
            if (std::find(values.begin(), values.end(), name) == values.end()) values.push_back(name);
    };
    // "Target" means a class of aircraft for DestroyAircraft and a kind of unit for other words.
    // An unknown condition matches no branch and leaves the list empty, so FindFault refuses
    // whatever value it has.
    if (i_Condition == "GameMode")
        for (const auto& mode : p.Title<PTD_GameModes>()) values.push_back(mode->id);
    else if (i_Condition == "AircraftClass" || (i_Condition == "Target" && i_Word == "DestroyAircraft"))
        take(c_Classes);
    else if (i_Condition == "Target")
        take(c_Units);
    else if (i_Condition == "Armament")
        values = {"bomb", "rocket", "torpedo"};
    else if (i_Condition == "Place")
        values = {"1", "2", "3"}; // in the team, or better
    else if (i_Condition == "WheelEventId")
        for (const auto& wheel : p.Title<PTD_WheelEvents>()) values.push_back(wheel->id);
    else if (i_Condition == "Comrade" || i_Condition == "Unhurt" || i_Condition == "OneMatch")
        values = {"true"};
    return values;
}
std::string TaskWords::FindFault(const PlayerTask& i_Task, PlayerState& p) {
    const TaskWord* word = Find(i_Task.type);
    if (!word) return "nobody counts '" + i_Task.type + "'";
    for (const PlayerTask::Condition& condition : i_Task.conditions) {
        // A condition may be known and still not fit the word: BuyItem with OneMatch is refused
        // here, although "true" would be a valid value for it.
        if (std::find(word->conditions.begin(), word->conditions.end(), condition.type) == word->conditions.end())
            return i_Task.type + " has no condition '" + condition.type + "'";
        // WinBattle with a Place of "4" passes the test above and fails here, because the list
        // holds 1 to 3. The first fault found ends the search.
        const std::vector<std::string> values = ValuesOf(i_Task.type, condition.type, p);
        if (std::find(values.begin(), values.end(), condition.value) == values.end())
            return condition.type + " cannot be '" + condition.value + "'";
    }
    return "";
}

} // namespace game
