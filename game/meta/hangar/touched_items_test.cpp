/*
 * Checks the table of properties and equipment from both sides: which kinds a property affects,
 * and how changes add up in a bar.
 */
#include "game/meta/hangar/touched_items.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using Kind = TouchedItems::Kind;

TEST(TouchedItems, AreThoseThatAPropertyBelongsTo) {
    // Besides plain rows, the cases cover a property shared by two kinds, the attack that goes to
    // all weapons, and two properties that belong to nothing.
    const struct {
        TargetProperty property;
        std::vector<Kind> kinds;
    } cases[] = {{TargetProperty::AirplaneSpeed, {Kind::Engine}},
                 {TargetProperty::AirplaneArmor, {Kind::Armor}},
                 {TargetProperty::AirplaneGunReload, {Kind::MachineGun, Kind::Turret}},
                 {TargetProperty::AirplaneAttack, {Kind::MachineGun, Kind::Turret, Kind::Bomb, Kind::Rocket}},
                 {TargetProperty::AirplaneTorpedoDamage, {}},
                 {TargetProperty::None, {}}};
    // Goes through every kind from None to Rocket, so a kind that is affected but not listed fails
    // as well.
    for (const auto& one : cases)
        for (int kind = 0; kind <= int(Kind::Rocket); ++kind)
            EXPECT_EQ(TouchedItems::DoesAffect(one.property, Kind(kind)),
                      std::find(one.kinds.begin(), one.kinds.end(), Kind(kind)) != one.kinds.end())
                << int(one.property) << " " << kind;
    const std::vector<EffectsUtility::Change> learned{{TargetProperty::AirplaneSpeed, 0.02f},
                                                      {TargetProperty::AirplaneSpeed, 0.01f},
                                                      {TargetProperty::AirplaneAttack, 0.1f}};
    EXPECT_FLOAT_EQ(TouchedItems::ChangeOf("maxSpeed", Kind::Engine, learned), 0.03f);
    // The bomb gets this through the attack rule alone, for no change names a bomb property.
    EXPECT_FLOAT_EQ(TouchedItems::ChangeOf("damage", Kind::Bomb, learned), 0.1f);
    EXPECT_FLOAT_EQ(TouchedItems::ChangeOf("maxSpeed", Kind::Armor, learned), 0);
}

} // namespace
} // namespace game
