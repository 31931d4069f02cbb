// Named changes of one property of an aircraft or a reward, in parts: 0.15 is 15 % more.
#pragma once

#include "engine/text/enum.h"
#include "game/titledata/entry.h"

namespace game {

// Their order is their number, which travels.
// clang-format off
#define MODIFIER_TARGETS(X) \
    X(None) \
    X(AirplaneSpeed) \
    X(AirplaneRateOfClimb) \
    X(AirplaneMaxAltitude) \
    X(AirplaneRollTime) \
    X(AirplaneTurnTime) \
    X(AirplaneArmor) \
    X(AirplaneAttack) \
    X(AirplaneBombSightAltitude) \
    X(AirplaneGunDamage) \
    X(AirplaneGunRange) \
    X(AirplaneGunReload) \
    X(AirplaneGunCooldown) \
    X(AirplaneGunOverheatTime) \
    X(AirplaneGunOverheatTimeRaise) \
    X(AirplaneGunOverheatTimeLower) \
    X(AirplaneMachineGunDamage) \
    X(AirplaneMachineGunRange) \
    X(AirplaneMachineGunReload) \
    X(AirplaneMachineGunCooldown) \
    X(AirplaneMachineGunOverheatTime) \
    X(AirplaneMachineGunOverheatTimeRaise) \
    X(AirplaneMachineGunOverheatTimeLower) \
    X(AirplaneTurretDamage) \
    X(AirplaneTurretRange) \
    X(AirplaneTurretReload) \
    X(AirplaneTurretCooldown) \
    X(AirplaneTurretOverheatTime) \
    X(AirplaneTurretOverheatTimeRaise) \
    X(AirplaneTurretOverheatTimeLower) \
    X(AirplaneBombReload) \
    X(AirplaneBombDamage) \
    X(AirplaneBombRange) \
    X(AirplaneRocketReload) \
    X(AirplaneRocketDamage) \
    X(AirplaneTorpedoReload) \
    X(AirplaneTorpedoDamage) \
    X(AirplaneSpawnAltitude) \
    X(AirplaneWepBonus) \
    X(AirplaneEvasiveManeuverBonus) \
    X(AirplaneShieldBonus) \
    X(AirplaneTurboBonus) \
    X(AirplaneDexterityBonus) \
    X(AirplaneAmmoBonus) \
    X(AirplaneDamageAgainstUnits) \
    X(AirplaneDamageAgainstFighters) \
    X(AirplaneDamageAgainstLightFighters) \
    X(AirplaneDamageAgainstMultiroles) \
    X(AirplaneDamageAgainstAttackers) \
    X(AirplaneDamageAgainstBombers) \
    X(VCS) \
    X(ChestsVCS) \
    X(ChestsTime)
// clang-format on

enum class TargetProperty : int32_t {
#define X(name) name,
    MODIFIER_TARGETS(X)
#undef X
};
inline std::span<const EnumName> EnumNames(TargetProperty) {
    static constexpr EnumName names[] = {
#define X(name) {TargetProperty::name, #name},
        MODIFIER_TARGETS(X)
#undef X
    };
    return names;
}

struct PTD_Modifier {
    std::string id;
    TargetProperty targetProperty = TargetProperty::None;
    float amount = 0;
    bool IsKept() const; // with an id and something to change
    void Visit(Fields& v);
};
struct PTD_Modifiers final : TitleList<PTD_Modifier> {
    static constexpr const char* c_Key = "Modifiers";
};

} // namespace game
