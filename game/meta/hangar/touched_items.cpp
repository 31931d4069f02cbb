/*
 * Ties each property of an aircraft to the kinds of equipment it belongs to and to the bar that
 * shows it, all in one table. DoesAffect asks only whether a property and a kind meet, while
 * ChangeOf also asks for the bar and adds up the changes that reach it. The attack property stands
 * outside the table, because its bar depends on the weapon; both ways ask IsAttack for it.
 */
#include "game/meta/hangar/touched_items.h"

#include <algorithm>
#include <vector>

namespace game {

using Kind = TouchedItems::Kind;

namespace {
// One property with the equipment it belongs to. A row without a statistic still counts for
// DoesAffect, but ChangeOf passes over it.
struct Row {
    TargetProperty property;
    std::vector<Kind> kinds;
    const char* statistic; // the name of the bar; none: what no bar shows
};
} // namespace

// The table is built at the first call and then shared. Each property has one row: a second one
// with the same kind and statistic would make ChangeOf count a change twice. The same goes for a
// row for AirplaneAttack, which IsAttack already covers.
static const std::vector<Row>& Rows() {
    using enum TargetProperty;
    // Short names for the kinds. A using enum for Kind as well would clash with that of
    // TargetProperty, since both have a None.
    static constexpr auto Engine = Kind::Engine, Fuselage = Kind::Fuselage, Armor = Kind::Armor,
                          MachineGun = Kind::MachineGun, Turret = Kind::Turret, Bomb = Kind::Bomb,
                          Rocket = Kind::Rocket;
    static const std::vector<Row> s_Rows{
        {AirplaneSpeed, {Engine}, "maxSpeed"},
        {AirplaneRateOfClimb, {Engine}, "rateOfClimb"},
        {AirplaneMaxAltitude, {Engine}, "maxAltitude"},
        {AirplaneWepBonus, {Engine}, "wepBoost"},
        {AirplaneTurboBonus, {Engine}, nullptr},
        {AirplaneRollTime, {Fuselage}, "rollTime"},
        {AirplaneTurnTime, {Fuselage}, "turnTime"},
        {AirplaneEvasiveManeuverBonus, {Fuselage}, "evasiveManeuverCooldown"},
        {AirplaneDexterityBonus, {Fuselage}, nullptr},
        {AirplaneArmor, {Armor}, "survivability"},
        {AirplaneShieldBonus, {Armor}, nullptr},
        {AirplaneGunDamage, {MachineGun, Turret}, "dps"},
        {AirplaneGunRange, {MachineGun, Turret}, "range"},
        {AirplaneGunReload, {MachineGun, Turret}, "reloadTime"},
        {AirplaneGunCooldown, {MachineGun, Turret}, "cooldown"},
        {AirplaneGunOverheatTime, {MachineGun, Turret}, "overheatTime"},
        {AirplaneGunOverheatTimeRaise, {MachineGun, Turret}, "overheatTime"},
        {AirplaneGunOverheatTimeLower, {MachineGun, Turret}, nullptr},
        {AirplaneMachineGunDamage, {MachineGun}, "dps"},
        {AirplaneMachineGunRange, {MachineGun}, "range"},
        {AirplaneMachineGunReload, {MachineGun}, "reloadTime"},
        {AirplaneMachineGunCooldown, {MachineGun}, "cooldown"},
        {AirplaneMachineGunOverheatTime, {MachineGun}, "overheatTime"},
        {AirplaneMachineGunOverheatTimeRaise, {MachineGun}, "overheatTime"},
        {AirplaneMachineGunOverheatTimeLower, {MachineGun}, nullptr},
        {AirplaneTurretDamage, {Turret}, "dps"},
        {AirplaneTurretRange, {Turret}, "range"},
        {AirplaneTurretReload, {Turret}, "reloadTime"},
        {AirplaneTurretCooldown, {Turret}, "cooldown"},
        {AirplaneTurretOverheatTime, {Turret}, "overheatTime"},
        {AirplaneTurretOverheatTimeRaise, {Turret}, "overheatTime"},
        {AirplaneTurretOverheatTimeLower, {Turret}, nullptr},
        {AirplaneAmmoBonus, {MachineGun, Turret}, nullptr},
        {AirplaneDamageAgainstFighters, {MachineGun, Turret}, nullptr},
        {AirplaneDamageAgainstLightFighters, {MachineGun, Turret}, nullptr},
        {AirplaneDamageAgainstMultiroles, {MachineGun, Turret}, nullptr},
        {AirplaneDamageAgainstAttackers, {MachineGun, Turret}, nullptr},
        {AirplaneDamageAgainstBombers, {MachineGun, Turret}, nullptr},
        {AirplaneBombReload, {Bomb}, "reloadTime"},
        {AirplaneBombDamage, {Bomb}, "damage"},
        {AirplaneBombRange, {Bomb}, "radius"},
        {AirplaneBombSightAltitude, {Bomb}, nullptr},
        {AirplaneRocketReload, {Rocket}, "reloadTime"},
        {AirplaneRocketDamage, {Rocket}, "damage"},
        {AirplaneDamageAgainstUnits, {MachineGun, Turret, Bomb, Rocket}, nullptr},
    };
    return s_Rows;
}
static bool IsIn(const Row& i_Row, Kind i_Kind) {
    return std::find(i_Row.kinds.begin(), i_Row.kinds.end(), i_Kind) != i_Row.kinds.end();
}
// All weapons get stronger by it: in its bar a gun has its damage a second, and a bomb that of one blow.
static bool IsAttack(TargetProperty i_Property, Kind i_Kind) {
    // Leans on the order of Kind: from MachineGun on, all are weapons. A new kind that is no
    // weapon has to stand before MachineGun.
    return i_Property == TargetProperty::AirplaneAttack && i_Kind >= Kind::MachineGun;
}

// Kind::None stands in no row and comes before the weapons, so no property affects it.
bool TouchedItems::DoesAffect(TargetProperty i_Property, Kind i_Kind) {
    return IsAttack(i_Property, i_Kind) || std::any_of(Rows().begin(), Rows().end(), [&](const Row& i_Row) {
               return i_Row.property == i_Property && IsIn(i_Row, i_Kind);
           });
}
// An effect counts by its own modifier or by a property in one of its aircraft bonuses. The
// conditions of a bonus are not looked at here, so the answer is true even while they are not met.
bool TouchedItems::DoesAffect(const std::vector<Effect>& i_Effects, Kind i_Kind) {
    for (const Effect& effect : i_Effects) {
        if (DoesAffect(effect.modifier, i_Kind)) return true;
        for (const Effect::Bonus& bonus : effect.bonuses)
            for (const Effect::Property& property : bonus.properties)
                if (bonus.type == "Aircraft" && DoesAffect(property.target, i_Kind)) return true;
    }
    return false;
}
// Adds up the changes whose property belongs to this kind and is shown in this bar. For "dps" of a
// machine gun, 0.1 of AirplaneAttack, 0.05 of AirplaneGunDamage and 0.02 of
// AirplaneMachineGunDamage make 0.17; a turret gets 0.15 from the same changes, since the last
// belongs to machine guns alone.
float TouchedItems::ChangeOf(const char* i_Statistic, Kind i_Kind,
                             const std::vector<EffectsUtility::Change>& i_Changes) {
    // Must not be null. As a string_view it is compared by its characters and not by its address.
    const std::string_view statistic = i_Statistic;
    const bool bDamage = statistic == "dps" || statistic == "damage";
    float total = 0;
    for (const EffectsUtility::Change& change : i_Changes) {
        if (bDamage && IsAttack(change.target, i_Kind)) total += change.value;
        // The null check has to come before the comparison, which would otherwise read a string
        // from a null pointer.
        for (const Row& row : Rows())
            if (row.property == change.target && row.statistic && row.statistic == statistic && IsIn(row, i_Kind))
                total += change.value;
    }
    return total;
}

} // namespace game
