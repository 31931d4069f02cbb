/*
 * Holds the fixed table of consumable kinds, one row for each, from which the names in texts,
 * documents and results are taken.
 */
#include "game/records/consumables.h"

namespace game {

std::span<const ConsumableKind> ConsumableKind::All() {
    using Type = ConsumableType;
    // Static, so the returned span stays valid after the call. The strings are matched to the
    // fields by position, and the order of the rows is the order in which ForEachConsumable::Visit
    // goes through the values.
    static constexpr ConsumableKind s_All[] = {
        {Type::Wep, "wep", "boost", "wep", "wepActive", "cWep", "wepCount"},
        {Type::EvasiveManeuver, "em", "roll", "evasiveManeuver", "evasiveManeuverActive", "cEm",
         "evasiveManeuverCount"},
        {Type::Shield, "shield", "shield", "shield", "shieldActive", "cShi", "shieldCount"},
        {Type::Turbo, "turbo", "turbo", "turbo", "turboActive", "cTur", "turboCount"},
        {Type::Dexterity, "dexterity", "agile", "dexterity", "dexterityActive", "cDex", "dexterityCount"},
        {Type::Ammo, "ammo", "gun", "ammo", "ammoActive", "cAmm", "ammoCount"},
    };
    return s_All;
}

} // namespace game
