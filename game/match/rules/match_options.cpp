/*
 * Describes each option as a row of plain functions that read, store and apply it, so that Change
 * can treat all of them alike. Values travel as float, whatever type the option has. Most stored
 * rows are made by a template from a getter and a setter of GameOptions, while the rows of Tuning
 * work directly on the running match and store nothing. Change finds a row by its name, stores and
 * saves the value if the row has a setter, and then applies it to the client.
 */
#include "game/match/rules/match_options.h"

#include "game/app/audio_system.h"
#include "game/common/game_options.h"
#include "game/match/ai/aim_assist.h"
#include "game/match/ai/height_assist.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/machine_pilot.h"
#include "game/match/rules/camera_styles.h"
#include "game/match/rules/game_mode_client.h"
#include "game/player/debug_data.h"
#include "game/titledata/match/auto_aim.h"

#include <algorithm>

namespace game {

using Client = GameModeClient;

// A row holds a bare function pointer, which cannot carry data along. With the setter as a
// template argument, each volume gets a function of its own.
template <auto Set>
static void SetVolume(Client&, float i_Volume) {
    Set(i_Volume);
}

// The value is ignored, since Change has stored it before this is called. Without an aircraft
// there is nothing to help yet.
static void HelpWithAim(Client& i_Client, float) { // all of them at once: they are few, and one function knows them
    const PlayerInstance* player = i_Client.referencePlayerInstance();
    if (!player || !player->currentAircraft()) return;
    const int level = player->competitor().playerLevel;
    AircraftAimAssistUtility::ApplyOptions(player->currentAircraft(), level, i_Client.mode().bAimAssist());
    AircraftHeightAssist::Help(player->currentAircraft(), level);
}
static void MoveCamera(Client& i_Client, float i_bExperimental) { // when it shows the other one of the two
    namespace Styles = GameData::AssetId::CameraSetEntryId;
    VehicleCameraComponent* camera = i_Client.aircraftCamera();
    // This is the style that has to give way: with the experimental camera switched on, the plain
    // external one. A camera in another style, or already in the right one, is left as it is.
    const ZoName before = i_bExperimental != 0 ? Styles::EXTERNAL : Styles::EXTERNAL_EXP;
    if (camera && camera->currentCameraStyleId() == before) i_Client.SelectCamera(CameraStyles::External(), 0);
}

// Builds a row from a getter and a setter, and takes the number of choices from the type that the
// getter returns: bool gives 2, an enum 3, the rest 0. Both are template arguments, so the lambdas
// capture nothing and can become function pointers.
template <auto Getter, auto Setter>
static MatchOption Row(std::string_view i_Name, void (*i_Apply)(Client&, float)) {
    using T = decltype(Getter());
    return {i_Name,
            std::is_same_v<T, bool> ? 2
            : std::is_enum_v<T>     ? 3
                                    : 0,
            [](const Client*) { return float(Getter()); },
            [](float i_Value) {
                // The conversion depends on the type: for an enum 1.9 becomes method 1, for a bool
                // 0.3 becomes true, and a float stays what it is.
                if constexpr (std::is_enum_v<T>)
                    Setter(T(int(i_Value)));
                else
                    Setter(T(i_Value));
            },
            i_Apply};
}
// One word makes the name and both functions: ROW(VolumeMusic, ...) is found as "VolumeMusic",
// reads option_VolumeMusicMain and writes Set_VolumeMusicMain. Renaming the option in GameOptions
// therefore changes the name that Find knows.
#define ROW(Name, Apply) Row<&GameOptions::option_##Name##Main, &GameOptions::Set_##Name##Main>(#Name, Apply)
// For options whose shown name differs from the stored one. They have nothing to apply to the
// running match.
#define NAMED(Shown, Name) Row<&GameOptions::option_##Name##Main, &GameOptions::Set_##Name##Main>(Shown, nullptr)

// Works on a copy of the row and replaces the range of 0 to 1 that it has otherwise. The bounds
// describe the range to whoever shows the row; Change does not look at them.
static MatchOption Between(float i_Low, float i_High, MatchOption i_Option) {
    i_Option.low = i_Low;
    i_Option.high = i_High;
    return i_Option;
}
std::span<const MatchOption> MatchOptions::All() {
    // Built at the first call and kept until the program ends, so the span, and the pointers that
    // Find gives out, stay valid.
    static const MatchOption s_Options[] = {
        ROW(bUseMetricSystem, nullptr),
        ROW(VolumeMaster, SetVolume<AudioSystem::SetVolumeMasterMain>),
        ROW(VolumeAircrafts, SetVolume<AudioSystem::SetVolumeAircraftsMain>),
        ROW(VolumeSFX, SetVolume<AudioSystem::SetVolumeSFXMain>),
        ROW(VolumeMusic, SetVolume<AudioSystem::SetVolumeMusicMain>),
        ROW(FlightInputMethod, nullptr),
        ROW(bUseAltThrottleLayout, nullptr),
        ROW(bUseAltInputLayout, nullptr),
        ROW(bUseAltWeaponLayout, nullptr),
        ROW(bFlightInputInvertY, nullptr),
        ROW(Sensitivity, nullptr),
        ROW(UseExperimentalCamera, MoveCamera),
        Between(20, 110, ROW(FovOverrideTP, nullptr)),
        Between(20, 110, ROW(FovOverrideFP, nullptr)),
        ROW(AutoAimEnabled, HelpWithAim),
        ROW(AutoAimLockTime, HelpWithAim),
        ROW(AutoAimBlendTime, HelpWithAim),
        ROW(AutoAimHandleFire, HelpWithAim),
        ROW(AutoAimHandleOverheat, HelpWithAim),
        ROW(AutoAimAllowFireWithoutTarget, HelpWithAim),
        ROW(AutoAimReleaseTargetOnReloadAndOverheat, HelpWithAim),
        ROW(AutoAimReleaseTargetOnRoll, HelpWithAim),
        ROW(AutoAimCanAimUnits, HelpWithAim),
        ROW(AutoAimCameraFovMultiplier, nullptr),
        ROW(AutoAimHumanFilterFactor, HelpWithAim),
    };
    return s_Options;
}
std::span<const MatchOption> MatchOptions::NextMatch() {
    // Written out by hand because this switch lives in DebugData, not in GameOptions.
    static const MatchOption s_Options[] = {
        {"OverrideAI", 2, [](const Client*) { return float(DebugData::Get().bOverrideAI); },
         [](float i_bOn) { DebugData::Get().bOverrideAI = i_bOn != 0; }, nullptr},
        NAMED("AllyAISkill", PlayerTeamAiSkill),
        NAMED("AllyAIPerformance", PlayerTeamAiPerformance),
        NAMED("EnemyAISkill", OpponentTeamAiSkill),
        NAMED("EnemyAIPerformance", OpponentTeamAiPerformance),
        NAMED("OverrideAggressivity", bOverrideAIAggressivity),
        Between(-1, 1, NAMED("Aggressivity", AIAggressivity)),
        NAMED("OverrideWinBalance", bOverrideWinBalance),
        Between(-1, 1, NAMED("WinBalance", WinBalance)),
    };
    return s_Options;
}
#undef NAMED
#undef ROW

// --- tuning

static Aircraft* AircraftOf(const Client* i_Client) {
    // Null when there is no client, no reference player, or no aircraft at the moment; the rows
    // below count on this one answer for all three.
    const PlayerInstance* player = i_Client ? i_Client->referencePlayerInstance() : nullptr;
    return player ? player->currentAircraft() : nullptr;
}
// The first word is both the shown name and the end of the setter's name: FLIGHT(MaxSpeed,
// maxSpeed, 100, 1200) reads settings().maxSpeed and calls SetMaxSpeed. Without an aircraft it
// reads 0, and a change does nothing.
#define FLIGHT(Name, field, low, high)                                                                               \
    {                                                                                                                \
#Name, 0,                                                                                                          \
     [](const Client* c) { return AircraftOf(c) ? AircraftOf(c)->settings().field : 0; }, nullptr,                      \
     [](Client& c, float f) { if (AircraftOf(&c)) AircraftOf(&c)->Set##Name(f); }, low, high \
    }
// Like FLIGHT, but the values lie in a block of parameters that an aircraft may lack, so that is
// checked too, for reading as well as for changing. Name and setter are given apart, since they do
// not follow from each other.
#define MANEUVER(Name, choices, params, Setter, field, low, high)                          \
    {                                                                                      \
        Name, choices,                                                                     \
            [](const Client* c) {                                                          \
                const auto* of = AircraftOf(c) ? AircraftOf(c)->params() : nullptr;        \
                return of ? float(of->field) : 0;                                          \
            },                                                                             \
            nullptr,                                                                       \
            [](Client& c, float f) {                                                       \
                if (AircraftOf(&c) && AircraftOf(&c)->params()) AircraftOf(&c)->Setter(f); \
            },                                                                             \
            low, high                                                                      \
    }

template <class F>
static void ForEachBot(const Client& i_Client, bool i_bOwnTeam, F i_Call) {
    for (int i = 0; i < i_Client.mode().playerInstanceCount(); ++i) {
        const PlayerInstance* player = i_Client.mode().GetPlayerInstanceByIndex(i);
        // Comparing the two truth values lets one line serve both sides: with true it picks the
        // bots of the reference team, with false those of all other teams.
        if (player->competitor().bIsAI && (player->team() == i_Client.referenceTeam()) == i_bOwnTeam) i_Call(*player);
    }
}
// One row stands for a whole group of bots. Reading gives their average and changing gives all of
// them the same value: bots with 0.2 and 0.6 show 0.4, and after a change to 0.5 both have 0.5.
template <bool bOwnTeam, auto Value, auto Setter>
static MatchOption Bots(std::string_view i_Name) {
    return {i_Name, 0,
            [](const Client* c) { // what they have in the middle
                float sum = 0;
                int count = 0;
                auto add = [&](const PlayerInstance& i_Bot) {
                    sum += i_Bot.competitor().*Value;
                    ++count;
                };
                if (c) ForEachBot(*c, bOwnTeam, add);
                // Without bots, or without a client, it reads 0 and does not divide by zero.
                return count > 0 ? sum / float(count) : 0;
            },
            nullptr,
            [](Client& c, float i_Value) {
                ForEachBot(c, bOwnTeam, [&](const PlayerInstance& i_Bot) {
                    i_Bot.competitor().*Value = Clamp01(i_Value);
                    // The competitor keeps the value, but a bot that is flying has its own pilot,
                    // which must be told as well. Between two aircraft there is none to tell.
                    MachinePilot* pilot = i_Bot.currentAircraft() ? i_Bot.currentAircraft()->machinePilot() : nullptr;
                    if (pilot) (pilot->*Setter)(i_Value);
                });
            }};
}
// The same pointer to a member reads the flag and names it to SetOverlay, so the two cannot drift
// apart.
template <auto Flag>
static MatchOption Overlay(std::string_view i_Name) {
    return {i_Name, 2, [](const Client* c) { return c ? float(c->view().overlays.*Flag) : 0; }, nullptr,
            [](Client& c, float i_bShow) { c.SetOverlay(Flag, i_bShow != 0); }};
}
std::span<const MatchOption> MatchOptions::Tuning() {
    using Pilot = MachinePilot;
    // These rows need a client to read from: Get() without one gives 0. Since they have no setter
    // for the store, Change never reads them back that way.
    static const MatchOption s_Options[] = {
        FLIGHT(MaxSpeed, maxSpeed, 100, 1200),
        FLIGHT(RateOfClimb, rateOfClimb, 1, 60),
        FLIGHT(MaxAltitude, maxAltitude, 500, 15000),
        FLIGHT(TurnTime, turnTime, 2, 60),
        FLIGHT(RollTime, rollTime, 1, 20),
        FLIGHT(TurnResistance, turnResistance, 0, 4),
        FLIGHT(RollResistance, rollResistance, 0, 4),
        MANEUVER("WepEnabled", 2, aircraftWepParams, SetWepParameterEnabled, bEnabled, 0, 1),
        MANEUVER("WepBoost", 0, aircraftWepParams, SetWepParameterBoost, boost, 0, 4),
        MANEUVER("WepDuration", 0, aircraftWepParams, SetWepParameterDuration, duration, 0, 60),
        MANEUVER("WepCooldownTime", 0, aircraftWepParams, SetWepParameterCooldownTime, cooldownTime, 0, 60),
        MANEUVER("RollManeuverRollAngle", 0, aircraftRollParams, SetRollParameterRollAngle, rollAngle, 0, 360),
        MANEUVER("RollManeuverTurnAngle", 0, aircraftRollParams, SetRollParameterTurnAngle, turnAngle, 0, 360),
        Bots<true, &Competitor::aiPerformance, &Pilot::SetAiPerformance>("TeammatesPerformance"),
        Bots<false, &Competitor::aiPerformance, &Pilot::SetAiPerformance>("OpponentsPerformance"),
        Bots<true, &Competitor::aiSkill, &Pilot::SetAiSkill>("TeammatesSkill"),
        Bots<false, &Competitor::aiSkill, &Pilot::SetAiSkill>("OpponentsSkill"),
        {"AIAggressivity", 0,
         [](const Client* c) {
             const PlayerInstance* player = c ? c->referencePlayerInstance() : nullptr;
             return player ? player->competitor().aiAggressivity : 0;
         },
         nullptr,
         [](Client& c, float f) {
             // The only row here that sets a value of the player's own competitor. It keeps the
             // range of -1 to 1 itself.
             if (c.referencePlayerInstance())
                 c.referencePlayerInstance()->competitor().aiAggressivity = Clamp(f, -1, 1);
         },
         -1, 1},
        Overlay<&MatchView::Overlays::bApplication>("AppStats"),
        Overlay<&MatchView::Overlays::bAircraft>("PhyStats"),
        Overlay<&MatchView::Overlays::bWeapons>("WeaponStats"),
    };
    return s_Options;
}
#undef FLIGHT
#undef MANEUVER

// Names are compared exactly, and the first match wins in the order All, Tuning, NextMatch. A name
// must therefore be unique across all three: "AIAggressivity" belongs to Tuning, "Aggressivity" to
// NextMatch.
const MatchOption* MatchOptions::Find(std::string_view i_Name) {
    for (const auto& options : {All(), Tuning(), NextMatch()})
        for (const MatchOption& option : options)
            if (option.name == i_Name) return &option;
    return nullptr;
}
bool MatchOptions::IsOffered(std::string_view i_Name) {
    // The prefixes cover skill and performance of both sides, so a new option that begins this way
    // depends on the same switch. "AIAggressivity" begins with neither and is always offered.
    if (i_Name.starts_with("AllyAI") || i_Name.starts_with("EnemyAI")) return DebugData::Get().bOverrideAI;
    if (i_Name == "Aggressivity") return GameOptions::option_bOverrideAIAggressivityMain();
    if (i_Name == "WinBalance") return GameOptions::option_bOverrideWinBalanceMain();
    // What was not named above is offered, except the switch for the automatic aim when the title
    // data does not let players toggle it.
    return i_Name != "AutoAimEnabled" || GamePlayFab::Get<PTD_AutoAimConfig>()->settings.bToggleEnabled;
}
bool MatchOptions::Change(GameModeClient& i_Client, std::string_view i_Name, float i_Value) {
    const MatchOption* option = Find(i_Name);
    if (!option) return false;
    if (option->Set) {
        // Store, save, read back, apply: the order matters. HelpWithAim ignores the value that it
        // is handed and relies on the store being up to date. Reading back also tidies the value:
        // 0.3 for a switch is stored as true, and Apply gets 1.
        option->Set(i_Value);
        GameOptions::SaveMain();
        i_Value = option->Get(); // the store may have bounded it
    }
    // A row without a store hands on the value just as it came in, so its own Apply has to bound
    // it where that is needed.
    if (option->Apply) option->Apply(i_Client, i_Value);
    return true;
}

} // namespace game
