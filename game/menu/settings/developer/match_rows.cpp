// These rows choose where the next match at home is flown, and who flies along and against. How well they do it is set
// by options of the same tab.
#include "game/common/game_options.h"
#include "game/economy/hangar/tiers.h"
#include "game/match/network/network_machine.h"
#include "game/match/rules/game_mode_maps_utility.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/settings/developer/developer_screen.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/player/debug_data.h"
#include "game/titledata/match/maps.h"

#include <algorithm>

namespace game::MatchRows {

using Entries = std::vector<ButtonDropdownEntry>;
static constexpr const char* c_Tab = "developer_match";

// --- the land

static Entries Modes() {
    // The empty id goes into gameModeId as it stands, so picking this entry takes an ordered mode
    // back.
    Entries entries{{"", "As chosen in the hangar", {}}};
    for (const auto& mode : GameModesUtility::GetCompetitiveGameModes())
        entries.push_back({mode->id, GameModesUtility::GetGameModeName(mode->id), {}});
    return entries;
}
// Puts the land back to nothing ordered: empty ids, tier -1, variant 0. HasLand goes by the empty
// mapId, so this also hides the rows for tier and weather. The mode is left alone, because both
// callers still need it.
static void ForgetLand() {
    DebugData& order = DebugData::Get();
    order.mapId = order.mapCondition = "";
    order.mapTier = -1;
    order.mapVariant = 0;
}
static const SettingsRow s_Mode(c_Tab,
                                {.name = "Mode",
                                 .entries = &Modes,
                                 .selected = [] { return DebugData::Get().gameModeId; },
                                 .choose =
                                     [](const std::string& i_Id) {
                                         // A land belongs to the maps of one mode, so the mode is
                                         // stored first and the old land is dropped with it.
                                         // Otherwise the order could keep a map that the new mode
                                         // does not have. Telling comes last, so that whoever
                                         // reads the order then finds it finished.
                                         DebugData::Get().gameModeId = i_Id;
                                         ForgetLand();
                                         SettingsRow::TellChanged();
                                     }},
                                0);

// Looks the places up by the ordered mode at each call, so the rows follow a change of mode with
// no copy to refresh. The result can be null. Lands and TiersAndVariants use it unasked and rely
// on the rows being hidden then.
static const PTD_GameModeMaps* GetPlaces() {
    return GameModeMapsUtility::GetGameModeMaps(DebugData::Get().gameModeId);
}
// Names each land once, though a map may stand in several places with other tiers or variants.
// Places A 1, A 2 and B 1 give Any, A, B. A place whose map is not in the title data is left out.
static Entries Lands() {
    Entries entries{{"", "Any", {}}};
    for (const auto& place : *GetPlaces()) {
        const auto map = GamePlayFab::Get<PTD_Maps>()->GetEntryById(place->mapId);
        // The search covers the "Any" entry too, so a place with an empty mapId counts as known
        // and adds nothing.
        const bool bKnown = std::ranges::any_of(entries, [&](const auto& e) { return e.id() == place->mapId; });
        if (map && !bKnown) entries.push_back({map->id, map->displayName, {}});
    }
    return entries;
}
// Stays empty when the title data has no map for the ordered id. The weather row then hides
// itself, and ChooseLand leaves mapCondition empty.
static Entries Conditions() {
    Entries entries;
    if (const auto map = GamePlayFab::Get<PTD_Maps>()->GetEntryById(DebugData::Get().mapId))
        for (const std::string& condition : map->conditions)
            if (!condition.empty()) entries.push_back({condition, {}, {}});
    return entries;
}
// Offers just the pairs that the mode has for this land, both numbers in one id: tier 3 with
// variant 1 is "3 | 1". The selected text of s_Tier is built in the same form and
// ChooseTierAndVariant takes it apart, so the three must change together.
static Entries TiersAndVariants() {
    Entries entries;
    for (const auto& place : *GetPlaces())
        if (place->mapId == DebugData::Get().mapId)
            entries.push_back({std::to_string(place->mapTier) + " | " + std::to_string(place->mapVariant), {}, {}});
    return entries;
}
// Reads both numbers into locals before it stores either, so a text that does not parse leaves the
// old pair whole. "3 | 1" splits into "3 " and " 1", hence the trimming.
static void ChooseTierAndVariant(const std::string& i_Id) {
    const std::vector<std::string> parts = Split(i_Id, '|', true);
    int32_t tier = 0, variant = 0;
    if (parts.size() != 2 || !ReadNumber(Trim(parts[0]), tier) || !ReadNumber(Trim(parts[1]), variant)) return;
    DebugData::Get().mapTier = tier;
    DebugData::Get().mapVariant = variant;
}
// The id must be stored before the two lists are made, since both filter by it. The first entry of
// each becomes the default: places "3 | 0" and "5 | 1" give tier 3, variant 0. Where a list is
// empty, the values from ForgetLand stay, which is also how "Any" ends up.
static void ChooseLand(const std::string& i_Id) {
    ForgetLand();
    DebugData::Get().mapId = i_Id;
    const Entries places = TiersAndVariants(), conditions = Conditions();
    if (!places.empty()) ChooseTierAndVariant(places[0].id());
    if (!conditions.empty()) DebugData::Get().mapCondition = conditions[0].id();
    SettingsRow::TellChanged();
}
static bool HasLand() {
    return !DebugData::Get().mapId.empty();
}
static const SettingsRow s_Land(c_Tab,
                                {.name = "Land",
                                 .entries = &Lands,
                                 .selected = [] { return DebugData::Get().mapId; },
                                 .choose = &ChooseLand,
                                 .isShown = [] { return GetPlaces() != nullptr; }},
                                1);
static const SettingsRow s_Tier(c_Tab,
                                {.name = "Tier | variant",
                                 .entries = &TiersAndVariants,
                                 .selected =
                                     [] {
                                         const DebugData& order = DebugData::Get();
                                         return std::to_string(order.mapTier) + " | " +
                                                std::to_string(order.mapVariant);
                                     },
                                 .choose = &ChooseTierAndVariant,
                                 .isShown = &HasLand},
                                2);
static const SettingsRow s_Condition(c_Tab,
                                     {.name = "Weather",
                                      .entries = &Conditions,
                                      .selected = [] { return DebugData::Get().mapCondition; },
                                      .choose = [](const std::string& i_Id) { DebugData::Get().mapCondition = i_Id; },
                                      .isShown = [] { return HasLand() && !Conditions().empty(); }},
                                     3);

// --- what the match's network writes to the log

static const SettingsRow s_Log(
    c_Tab,
    {.name = "Network in the log",
     .entries =
         [] {
             return Entries{{"-1", "Nothing", {}}, {"0", "Errors", {}}, {"2", "Warnings", {}}, {"3", "Everything", {}}};
         },
     .selected =
         [] {
             // Two fields are shown as one choice. The flag that turns the log off wins, whatever
             // level is still stored beside it.
             return std::to_string(NetworkMachine::Current().bDbgDisableLog ? -1
                                                                            : NetworkMachine::Current().dbgLogLevel);
         },
     .choose =
         [](const std::string& i_Id) {
             // "Nothing" sets the flag alone and keeps the stored level, so -1 does not get into
             // dbgLogLevel. "2" clears the flag and stores 2. The ids must stay numbers, because
             // std::stoi throws on other text.
             const int level = std::stoi(i_Id);
             NetworkMachine::Current().bDbgDisableLog = level < 0;
             if (level >= 0) NetworkMachine::Current().dbgLogLevel = level;
         }},
    4);

// --- what lies over a match

static const SettingsRow s_Display(
    c_Tab,
    {.name = "Over the match",
     .entries =
         [] {
             return Entries{{"0", "Developers' pages too", {}}, {"1", "What players see", {}}, {"2", "Nothing", {}}};
         },
     .selected =
         [] {
             // Being invisible is an option of its own and is asked first, so it hides whichever
             // mode is stored. The mode is written as its number, because the ids are cast back to
             // GameUiMode when one is chosen.
             const bool bNothing = GameOptions::option_bGameUiInvisibleMain();
             return std::to_string(int(bNothing ? GameUiMode::Invisible : GameOptions::option_GameUiModeMain()));
         },
     .choose =
         [](const std::string& i_Id) {
             if (i_Id == "2")
                 GameOptions::Set_GameUiModeMain(GameUiMode::Default); // the key that shows it again is theirs
             // This runs for "2" as well, after the default was set, so the chosen mode is the one
             // set last.
             GameOptions::Set_GameUiModeMain(GameUiMode(std::stoi(i_Id)));
         }},
    4);

// --- who flies along and against: five rows for each side, and what an aircraft needs below it

struct Order {
    // A pointer to a member, not to an object: it is a constant, so it fits into a constexpr
    // Order, and it is applied to the current DebugData at each access.
    DebugData::Side DebugData::*side;
    const char* tab;
    // The highest count a row offers: with 4 the list runs from 1 to 4.
    int pilots;
    const char *aircraft[DebugData::c_Rows], *level[DebugData::c_Rows], *count[DebugData::c_Rows];
};
// These serve as template arguments by reference, so they need static storage. Each list has five
// texts, one for each member of OrderedSide. With a larger c_Rows the further texts would be null
// until they are added, and OrderedSide would need more members.
static constexpr Order c_Mates{
    &DebugData::mates,
    "developer_mates",
    DebugData::c_Mates,
    {"Mates, 1", "Mates, 2", "Mates, 3", "Mates, 4", "Mates, 5"},
    {"1: how good", "2: how good", "3: how good", "4: how good", "5: how good"},
    {"1: for how many", "2: for how many", "3: for how many", "4: for how many", "5: for how many"}},
    c_Opponents{
        &DebugData::opponents,
        "developer_opponents",
        DebugData::c_Opponents,
        {"Opponents, 1", "Opponents, 2", "Opponents, 3", "Opponents, 4", "Opponents, 5"},
        {"Theirs 1: how good", "Theirs 2: how good", "Theirs 3: how good", "Theirs 4: how good", "Theirs 5: how good"},
        {"Theirs 1: for how many", "Theirs 2: for how many", "Theirs 3: for how many", "Theirs 4: for how many",
         "Theirs 5: for how many"}};

// Lists the whole purchase table, owned or not. The mix is an id like that of an aircraft, so a
// row that holds it counts as set.
static Entries OrderableAircraft() {
    Entries entries{{"", "None", {}}, {DebugData::c_Mix, "Any of their own", {}}};
    for (const auto& aircraft : *GamePlayFab::Get<PTD_AircraftsPurchase>())
        entries.push_back(
            {aircraft->id,
             AircraftTierUtility::GetTierRomanNumber(aircraft->tier) + "  " + AircraftTexts::Name(aircraft->id),
             {}});
    return entries;
}
// Another aircraft keeps the level and count of the row, while "None" resets all three. A row
// without a level starts at c_Min, so a set row has one. The new row is built in full before it is
// assigned, so o_Row can be read on the right.
static void Choose(DebugData::Row& o_Row, const std::string& i_Aircraft) {
    if (i_Aircraft.empty())
        o_Row = {};
    else
        o_Row = {i_Aircraft, o_Row.level.empty() ? DebugData::c_Min : o_Row.level, o_Row.count};
}

// One line of the order, shown as three settings rows. Side and row number are template arguments,
// so the lambdas need no captures.
template <const Order& Of, int Row>
struct OrderedRow {
    static DebugData::Row& Get() { return (DebugData::Get().*Of.side)[Row]; }
    static bool IsSet() { return !Get().aircraft.empty(); }
    static Entries Counts() {
        Entries entries;
        for (int i = 1; i <= Of.pilots; ++i) entries.push_back({std::to_string(i), {}, {}});
        return entries;
    }
    OrderedRow()
        : aircraft(Of.tab,
                   {Of.aircraft[Row], &OrderableAircraft, [] { return Get().aircraft; },
                    [](const std::string& i_Id) {
                        // The level and count rows are shown by IsSet, which depends on the
                        // aircraft. Choosing one therefore has to tell the rows, while a new level
                        // or count changes nothing that IsSet reads.
                        Choose(Get(), i_Id);
                        SettingsRow::TellChanged();
                    }},
                   3 * Row),
          level(
              Of.tab,
              {Of.level[Row],
               [] {
                   return Entries{{DebugData::c_Min, "As from the factory", {}}, {DebugData::c_Max, "At its best", {}}};
               },
               [] { return Get().level; }, [](const std::string& i_Id) { Get().level = i_Id; }, &IsSet},
              3 * Row + 1),
          count(Of.tab,
                {Of.count[Row], &Counts, [] { return Get().count; },
                 [](const std::string& i_Id) { Get().count = i_Id; }, &IsSet},
                3 * Row + 2) {}
    SettingsRow aircraft, level, count;
};
// The row number has to be a constant, so the five are written out as members instead of being
// made in a loop.
template <const Order& Of>
struct OrderedSide {
    OrderedRow<Of, 0> first;
    OrderedRow<Of, 1> second;
    OrderedRow<Of, 2> third;
    OrderedRow<Of, 3> fourth;
    OrderedRow<Of, 4> fifth;
};
static const OrderedSide<c_Mates> s_Mates;
static const OrderedSide<c_Opponents> s_Opponents;

static const SettingsRow s_MixAll(c_Tab,
                                  {.name = "Mix all",
                                   .selected = [] { return std::string("Order"); },
                                   .choose =
                                       [](const std::string&) {
                                           // Goes through Choose, so rows that are already set
                                           // keep their level and count, and empty ones start at
                                           // c_Min.
                                           for (auto side : {c_Mates.side, c_Opponents.side})
                                               for (DebugData::Row& row : DebugData::Get().*side)
                                                   Choose(row, DebugData::c_Mix);
                                       }},
                                  5);

} // namespace game::MatchRows
