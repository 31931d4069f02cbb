/*
 * Answers what the player holds, may use and has switched on among the consumables, and takes them
 * away when they are spent. One table describes the kinds, and the methods reach the matching flag
 * or count through its member pointers instead of branching per kind. The choice lives in two
 * places: the module holds what is active now, the preferences hold what the player last wanted.
 * SetupConsumablesModule derives the first from the second, so it belongs after anything that
 * changes the counts or the hangar.
 */
#include "game/meta/consumables.h"

#include "engine/files/preferences.h"
#include "framework/runtime/localization.h"
#include "game/economy/features.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/match_extras.h"
#include "game/titledata/match/modifiers.h"

#include <cmath>

namespace game {

// The order of the rows has a meaning: where a pack holds two kinds in equal number, FindInPack
// takes the one that stands first here.
std::span<const ConsumableKind> ConsumablesUtility::All() {
    using Active = ActiveConsumables;
    using Pilot = CompetitorData;
    using Pack = PTD_ConsumablesStoreEntry;
    // Static, so the span and the pointers that Find and FindInPack return stay valid after the
    // call.
    static constexpr ConsumableKind s_All[] = {
        {ConsumableType::Wep, "wep", "wep", "boost", "wep", &Active::bWepActive, &Pilot::bWepActive, &Pack::wepCount},
        {ConsumableType::EvasiveManeuver, "evasive_maneuver", "em", "roll", "evasiveManeuver",
         &Active::bEvasiveManeuverActive, &Pilot::bEvasiveManeuverActive, &Pack::evasiveManeuverCount},
        {ConsumableType::Shield, "shield", "shield", "shield", "shield", &Active::bShieldActive, &Pilot::bShieldActive,
         &Pack::shieldCount},
        {ConsumableType::Turbo, "turbo", "turbo", "turbo", "turbo", &Active::bTurboActive, &Pilot::bTurboActive,
         &Pack::turboCount},
        {ConsumableType::Dexterity, "dexterity", "dexterity", "agile", "dexterity", &Active::bDexterityActive,
         &Pilot::bDexterityActive, &Pack::dexterityCount},
        {ConsumableType::Ammo, "ammo", "ammo", "gun", "ammo", &Active::bAmmoActive, &Pilot::bAmmoActive,
         &Pack::ammoCount},
    };
    return s_All;
}
const ConsumableKind* ConsumablesUtility::Find(ConsumableType i_Type) {
    for (const ConsumableKind& kind : All())
        if (kind.type == i_Type) return &kind;
    return nullptr;
}

bool ConsumablesUtility::AreAccessible() {
    return FeaturesFlagsUtility::IsEnabled(Feature::Consumables);
}
// A kind without a record counts as zero.
int ConsumablesUtility::GetCount(const ConsumableKind& i_Kind) {
    const PUD_Consumable* held = std::as_const(*GamePlayFab::Get<PUD_Consumables>()).Get(i_Kind.type);
    return held ? held->count : 0;
}
float ConsumablesUtility::GetModifiersAvg(const ConsumableKind& i_Kind) {
    // The list for Wep and EvasiveManeuver, which have no modifier ids here. It is static because
    // ids below is a reference and needs something lasting to refer to.
    static const std::vector<std::string> s_None;
    const std::vector<std::string>& ids =
        i_Kind.type == ConsumableType::Shield      ? GamePlayFab::Get<PTD_ShieldConfig>()->modifierIds
        : i_Kind.type == ConsumableType::Turbo     ? GamePlayFab::Get<PTD_TurboConfig>()->modifierIds
        : i_Kind.type == ConsumableType::Dexterity ? GamePlayFab::Get<PTD_DexterityConfig>()->modifierIds
        : i_Kind.type == ConsumableType::Ammo      ? GamePlayFab::Get<PTD_AmmoConfig>()->modifierIds
                                                   : s_None;
    float sum = 0;
    int count = 0;
    // An id without a row is left out of the sum and of the count. With amounts 0.1 and 0.2 and
    // one unknown id the average is 0.15, not 0.1.
    for (const std::string& id : ids)
        if (auto modifier = GamePlayFab::Get<PTD_Modifiers>()->GetEntryById(id)) {
            sum += modifier->amount;
            ++count;
        }
    // The test keeps an empty list from dividing by zero.
    return count > 0 ? sum / float(count) : 0;
}

static std::string TextOf(const ConsumableKind& i_Kind, const char* i_What) {
    // Rounded, since a plain cast would cut off the fraction: an average of 0.157 is shown as 16,
    // not 15.
    const int percent = int(std::nearbyint(ConsumablesUtility::GetModifiersAvg(i_Kind) * 100));
    return QLocalization::Format(i_Kind.key + std::string(i_What), percent);
}
std::string ConsumablesUtility::GetName(const ConsumableKind& i_Kind) {
    return QLocalization::Get("consumable_" + std::string(i_Kind.key));
}
std::string ConsumablesUtility::GetInfo(const ConsumableKind& i_Kind) {
    return TextOf(i_Kind, "_info");
}
std::string ConsumablesUtility::GetActiveInfo(const ConsumableKind& i_Kind) {
    return TextOf(i_Kind, "_active_info");
}
std::string ConsumablesUtility::GetDetails(const ConsumableKind& i_Kind) {
    std::string text;
    // The first lookup just asks whether the text exists; what it puts into text is not used. The
    // empty result matters to GetPackDetails, which passes over such kinds.
    return QLocalization::TryGet(i_Kind.key + std::string("_details"), text) ? TextOf(i_Kind, "_details") : "";
}

// Two kinds depend on equipped parts: Wep on the engine, EvasiveManeuver on the fuselage, and a
// missing part means no. The other kinds need nothing but an aircraft with title info.
bool ConsumablesUtility::CanAircraftActivate(const ConsumableKind& i_Kind, const data::Aircraft& i_Aircraft) {
    if (!i_Aircraft.titleInfo()) return false;
    const auto engine = i_Aircraft.GetEquippedEngine();
    const auto fuselage = i_Aircraft.GetEquippedFuselage();
    if (i_Kind.type == ConsumableType::Wep) return engine && engine->bHasWEP;
    if (i_Kind.type == ConsumableType::EvasiveManeuver) return fuselage && fuselage->bHasEvasiveManeuver;
    return true;
}
// One fitting aircraft among the active ones is enough; with no active aircraft the answer is no.
bool ConsumablesUtility::CanBeActivatedWithCurrentHangar(const ConsumableKind& i_Kind) {
    for (const data::Aircraft* aircraft : ApplicationContext::userMain()->hangar().GetActiveAircrafts())
        if (CanAircraftActivate(i_Kind, *aircraft)) return true;
    return false;
}

// SetActive, ActivateOnceHeld and SetupConsumablesModule must share this key, or a choice would be
// written in one place and looked for in another.
static std::string ChoiceKey(const ConsumableKind& i_Kind) {
    return i_Kind.key + std::string("_was_active");
}
static ConsumablesModule* Module() {
    return ZoGameModulesManager::GetOrAddModuleMain<ConsumablesModule>();
}
bool ConsumablesUtility::IsActive(const ConsumableKind& i_Kind) {
    const ConsumablesModule* module = Module();
    return module && module->*i_Kind.active;
}
// Changes the module and the stored choice together. Without a module neither is touched.
void ConsumablesUtility::SetActive(const ConsumableKind& i_Kind, bool i_bActive) {
    ConsumablesModule* module = Module();
    if (!module) return;
    module->*i_Kind.active = i_bActive;
    Preferences::SetInt(ChoiceKey(i_Kind), i_bActive);
    Preferences::Save();
}
// Stores the wish alone and leaves the module as it is. The consumable becomes active at the next
// SetupConsumablesModule, if its conditions hold by then.
void ConsumablesUtility::ActivateOnceHeld(const ConsumableKind& i_Kind) {
    Preferences::SetInt(ChoiceKey(i_Kind), 1);
    Preferences::Save();
}
// Active means wanted, held, accessible and usable with the current hangar. The stored wish is not
// cleared when another condition fails, so a consumable that ran out is switched on again by a
// later call, once the player holds some.
void ConsumablesUtility::SetupConsumablesModule() {
    ConsumablesModule* module = Module();
    for (const ConsumableKind& kind : All())
        if (module)
            module->*kind.active = GetCount(kind) > 0 && Preferences::GetInt(ChoiceKey(kind)) > 0 && AreAccessible() &&
                                   CanBeActivatedWithCurrentHangar(kind);
}
// Returns a copy: switching a consumable afterwards does not alter what the caller got.
ActiveConsumables ConsumablesUtility::GetActiveConsumables() {
    const ConsumablesModule* module = Module();
    return module ? ActiveConsumables(*module) : ActiveConsumables();
}

// The first of those of which it holds most, and that passes the test.
template <class F>
static const ConsumableKind* FindInPack(const PTD_ConsumablesStoreEntry& i_Pack, F i_Test) {
    // Starts at 1, so a pack that holds none of the kinds matches nothing and gives null instead
    // of the first row.
    int32_t most = 1;
    for (const ConsumableKind& kind : ConsumablesUtility::All()) most = std::max(most, i_Pack.*kind.inPack);
    // Kinds with a smaller count are not considered, even if none of the largest passes the test.
    // With 3 shields, 3 turbos and 1 ammo, a shield that fails leads on to turbo, but not to ammo.
    for (const ConsumableKind& kind : ConsumablesUtility::All())
        if (i_Pack.*kind.inPack == most && i_Test(kind)) return &kind;
    return nullptr;
}
const ConsumableKind* ConsumablesUtility::GetDominantKind(const PTD_ConsumablesStoreEntry& i_Pack) {
    return FindInPack(i_Pack, [](const ConsumableKind&) { return true; });
}
// May describe another kind than GetDominantKind names, when the first of the largest has no
// details.
std::string ConsumablesUtility::GetPackDetails(const PTD_ConsumablesStoreEntry& i_Pack) {
    const auto* kind = FindInPack(i_Pack, [](const ConsumableKind& i_Kind) { return !GetDetails(i_Kind).empty(); });
    return kind ? GetDetails(*kind) : "";
}

// Goes by the flags it is given, not by the module, and takes at most one of each kind. A kind
// that is active but not held is passed over, so no count falls below zero.
void ConsumablesUtility::Consume(const ActiveConsumables& i_Active, PlayerState& io_Player) {
    io_Player.Get<PUD_Consumables>().Change([&](Consumables& o_Held) {
        for (const ConsumableKind& kind : All())
            if (PUD_Consumable* held = o_Held.Get(kind.type); i_Active.*kind.active && held && held->count > 0)
                --held->count;
    });
}

} // namespace game
