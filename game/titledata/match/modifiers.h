// Named changes of one property of an aircraft or a reward, in parts: 0.15 is 15 % more.
#pragma once

#include "engine/text/enum.h"
#include "game/titledata/entry.h"

namespace game {

// Their order is their number, which travels.
enum class TargetProperty : int32_t {
    // This is number 0 and the value that a modifier starts with, so one whose property was never
    // set is still None and IsKept refuses it.
    None,
    AirplaneSpeed,
    AirplaneRateOfClimb,
    AirplaneMaxAltitude,
    AirplaneRollTime,
    AirplaneTurnTime,
    AirplaneArmor,
    AirplaneAttack,
    AirplaneBombSightAltitude,
    AirplaneGunDamage,
    AirplaneGunRange,
    AirplaneGunReload,
    AirplaneGunCooldown,
    AirplaneGunOverheatTime,
    AirplaneGunOverheatTimeRaise,
    AirplaneGunOverheatTimeLower,
    AirplaneMachineGunDamage,
    AirplaneMachineGunRange,
    AirplaneMachineGunReload,
    AirplaneMachineGunCooldown,
    AirplaneMachineGunOverheatTime,
    AirplaneMachineGunOverheatTimeRaise,
    AirplaneMachineGunOverheatTimeLower,
    AirplaneTurretDamage,
    AirplaneTurretRange,
    AirplaneTurretReload,
    AirplaneTurretCooldown,
    AirplaneTurretOverheatTime,
    AirplaneTurretOverheatTimeRaise,
    AirplaneTurretOverheatTimeLower,
    AirplaneBombReload,
    AirplaneBombDamage,
    AirplaneBombRange,
    AirplaneRocketReload,
    AirplaneRocketDamage,
    AirplaneTorpedoReload,
    AirplaneTorpedoDamage,
    AirplaneSpawnAltitude,
    AirplaneWepBonus,
    AirplaneEvasiveManeuverBonus,
    AirplaneShieldBonus,
    AirplaneTurboBonus,
    AirplaneDexterityBonus,
    AirplaneAmmoBonus,
    AirplaneDamageAgainstUnits,
    AirplaneDamageAgainstFighters,
    AirplaneDamageAgainstLightFighters,
    AirplaneDamageAgainstMultiroles,
    AirplaneDamageAgainstAttackers,
    AirplaneDamageAgainstBombers,
    VCS,
    ChestsVCS,
    // A new property belongs after this one. The numbers count up from None, so one inserted
    // before AirplaneArmor, which is 6, would make that 7 and shift all that follow, and a number
    // sent by a side with the old order would then mean another property.
    ChestsTime,
};
ENUM_NAMES(TargetProperty)

struct PTD_Modifier {
    // Must not be empty, or IsKept returns false whatever the other two fields hold.
    std::string id;
    TargetProperty targetProperty = TargetProperty::None;
    // Not checked by IsKept: a modifier with an amount of 0 is kept as long as it has an id and a
    // property.
    float amount = 0;
    bool IsKept() const; // with an id and something to change
    void Visit(Fields& v);
};
struct PTD_Modifiers final : TitleList<PTD_Modifier> {
    static constexpr const char* c_Key = "Modifiers";
};

} // namespace game
