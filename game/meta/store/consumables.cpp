/*
 * Keeps each kind's switch in two places: a preference holds what the player chose, and
 * ConsumablesModule holds what the next match will use. SetActive writes both, ActivateOnceHeld
 * writes the preference alone, and SetupConsumablesModule works the module out again from
 * preference, count, feature flag and hangar. GetActiveConsumables hands the module's flags over
 * as a set, and Consume takes such a set and lowers the counts. The other functions make texts and
 * icons out of kinds and store packs.
 */
#include "game/meta/store/consumables.h"

#include "framework/runtime/localization.h"
#include "game/economy/features.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/titledata/match/match_extras.h"

#include <cmath>

namespace game {

bool ConsumablesUtility::AreAccessible() {
    return FeaturesFlagsUtility::IsEnabled(Feature::Consumables);
}
int ConsumablesUtility::GetCount(const ConsumableKind& i_Kind) {
    return (*GamePlayFab::Get<PUD_Consumables>())[i_Kind.type].count;
}
// The plain mean of the amounts: 0.1 and 0.2 give 0.15. A kind without modifiers gives 0 instead
// of dividing by zero.
float ConsumablesUtility::GetModifiersAvg(const ConsumableKind& i_Kind) {
    const auto modifiers = ModifiersOf(i_Kind.type);
    float sum = 0;
    for (const auto& modifier : modifiers) sum += modifier->amount;
    return modifiers.empty() ? 0 : sum / float(modifiers.size());
}

static std::string TextOf(const ConsumableKind& i_Kind, const char* i_What) {
    // Rounds instead of cutting, because a float product can land just under the whole number:
    // 14.99999 must read 15, not 14.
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

bool ConsumablesUtility::CanAircraftActivate(const ConsumableKind& i_Kind, const data::Aircraft& i_Aircraft) {
    // An aircraft without title data can use no kind at all, not even one that asks nothing of its
    // parts.
    if (!i_Aircraft.titleInfo()) return false;
    const auto engine = i_Aircraft.GetEquippedEngine();
    const auto fuselage = i_Aircraft.GetEquippedFuselage();
    if (i_Kind.type == ConsumableType::Wep) return engine && engine->bHasWEP;
    if (i_Kind.type == ConsumableType::EvasiveManeuver) return fuselage && fuselage->bHasEvasiveManeuver;
    return true;
}
bool ConsumablesUtility::CanBeActivatedWithCurrentHangar(const ConsumableKind& i_Kind) {
    for (const data::Aircraft* aircraft : ApplicationContext::userMain()->hangar().GetActiveAircrafts())
        if (CanAircraftActivate(i_Kind, *aircraft)) return true;
    return false;
}

// The preferences are stored under this name, so another suffix or kind key would lose what
// players have chosen.
static std::string ChoiceKey(const ConsumableKind& i_Kind) {
    return i_Kind.key + std::string("_was_active");
}
static ConsumablesModule* Module() {
    return ZoGameModulesManager::GetOrAddModuleMain<ConsumablesModule>();
}
bool ConsumablesUtility::IsActive(const ConsumableKind& i_Kind) {
    const ConsumablesModule* module = Module();
    return module && (*module)[i_Kind.type];
}
// Without a module nothing is written, not even the preference, so the two cannot drift apart
// here.
void ConsumablesUtility::SetActive(const ConsumableKind& i_Kind, bool i_bActive) {
    ConsumablesModule* module = Module();
    if (!module) return;
    (*module)[i_Kind.type] = i_bActive;
    AccountPreferences::SetInt(ChoiceKey(i_Kind), i_bActive);
}
// The module is left as it is: the choice takes effect at the next SetupConsumablesModule, which
// also checks the count.
void ConsumablesUtility::ActivateOnceHeld(const ConsumableKind& i_Kind) {
    AccountPreferences::SetInt(ChoiceKey(i_Kind), 1);
}
// Every flag is written anew, so one that no longer holds is switched off. The preference is only
// read: a kind that ran out keeps its choice and comes back on once some are held again.
void ConsumablesUtility::SetupConsumablesModule() {
    ConsumablesModule* module = Module();
    for (const ConsumableKind& kind : ConsumableKind::All())
        if (module)
            (*module)[kind.type] = GetCount(kind) > 0 && AccountPreferences::GetInt(ChoiceKey(kind)) > 0 &&
                                   AreAccessible() && CanBeActivatedWithCurrentHangar(kind);
}
ActiveConsumables ConsumablesUtility::GetActiveConsumables() {
    const ConsumablesModule* module = Module();
    return module ? ActiveConsumables(*module) : ActiveConsumables();
}

const ConsumableKind* ConsumablesUtility::GetDominantKind(const PTD_ConsumablesStoreEntry& i_Pack) {
    // Starting at 1 keeps zeros from matching: counts of 0, 0, 0 leave most at 1 and find no kind.
    // With 0, 3, 3 the second kind wins, as the earlier one in All() takes a tie.
    int32_t most = 1;
    for (const ConsumableKind& kind : ConsumableKind::All()) most = std::max(most, i_Pack.counts[kind.type]);
    for (const ConsumableKind& kind : ConsumableKind::All())
        if (i_Pack.counts[kind.type] == most) return &kind;
    return nullptr;
}

std::string ConsumablesUtility::SignOfPack(const std::string& i_Id) {
    const auto pack = GamePlayFab::Get<PTD_ConsumablesStore>()->GetEntryById(i_Id);
    const ConsumableKind* kind = pack ? GetDominantKind(*pack) : nullptr;
    return std::string("icon ") + (kind ? kind->sign : "boost");
}

void ConsumablesUtility::Consume(const ActiveConsumables& i_Active, PlayerState& io_Player) {
    // The count is looked at again here, so a kind that is active but no longer held stays at 0
    // instead of going negative.
    io_Player.Get<PUD_Consumables>().Change([&](Consumables& o_Held) {
        for (const ConsumableKind& kind : ConsumableKind::All())
            if (i_Active[kind.type] && o_Held[kind.type].count > 0) --o_Held[kind.type].count;
    });
}

} // namespace game
