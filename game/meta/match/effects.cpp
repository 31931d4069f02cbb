/*
 * Turns the effects of traits and skills into a flat list of changes, each a property and a value.
 * ComputeLearned gathers what the player's aircraft has unlocked and passes it to ComputeChanges,
 * which drops bonuses whose conditions the hangar does not meet. Changes of the same property are
 * not merged; who reads the list adds them up.
 */
#include "game/meta/match/effects.h"

#include "game/economy/hangar/skill_trees.h"
#include "game/economy/hangar/tiers.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

namespace game {

bool EffectsUtility::HasSynergy(const InGameHangar& i_Hangar) {
    std::optional<int32_t> tier;
    for (const InGameAircraft& aircraft : i_Hangar.aircrafts) {
        auto known = GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(aircraft.aircraftId);
        // For the first known aircraft value_or gives its own tier, so it never fails. Unknown
        // aircraft are passed over: tiers 3, unknown, 3 have synergy, 3 and 4 do not, and an empty
        // hangar has it.
        if (known && tier.value_or(known->tier) != known->tier) return false;
        if (known) tier = known->tier;
    }
    return true;
}

static bool AreMet(const std::vector<Effect::Condition>& i_Conditions, const InGameHangar& i_Hangar) {
    return std::all_of(i_Conditions.begin(), i_Conditions.end(), [&](const Effect::Condition& i_Condition) {
        // Only the synergy is checked; a condition of another type counts as met.
        return i_Condition.type != "HangarSynergy" || EffectsUtility::HasSynergy(i_Hangar);
    });
}
std::vector<EffectsUtility::Change> EffectsUtility::ComputeChanges(const std::vector<Effect>& i_Effects, float i_Value,
                                                                   float i_Intensity, const InGameHangar& i_Hangar) {
    std::vector<Change> changes;
    auto add = [&](TargetProperty i_Target, float i_Change) {
        if (i_Target != TargetProperty::None) changes.push_back({i_Target, i_Change});
    };
    for (const Effect& effect : i_Effects) {
        // The effect's own modifier does not depend on conditions; those belong to the bonuses.
        add(effect.modifier, i_Value);
        for (const Effect::Bonus& bonus : effect.bonuses) {
            if (bonus.type != "Aircraft" || !AreMet(bonus.conditions, i_Hangar)) continue;
            // A property with its own values takes its change from the intensity, one without them
            // takes the plain value.
            for (const Effect::Property& property : bonus.properties)
                add(property.target, property.values ? property.ComputeValue(i_Intensity) : i_Value);
        }
    }
    return changes;
}

std::vector<EffectsUtility::Change> EffectsUtility::ComputeLearned(const std::string& i_AircraftId, PlayerState& p) {
    std::vector<Change> changes;
    InGameHangar hangar;
    // Only the ids are filled in, which is all that the synergy check reads.
    for (const auto& slot : p.Get<PUD_Hangar>()) hangar.aircrafts.emplace_back().aircraftId = slot->aircraft;
    auto add = [&](const std::vector<Effect>& i_Effects, float i_Value, float i_Intensity) {
        const auto more = ComputeChanges(i_Effects, i_Value, i_Intensity, hangar);
        changes.insert(changes.end(), more.begin(), more.end());
    };
    if (const auto held = p.Get<PUD_AircraftsTraits>().GetById(i_AircraftId))
        for (const auto& unlocked : held->traits)
            if (const auto trait = p.Title<PTD_AircraftTraits>().GetEntryById(unlocked.id))
                add(trait->effects, unlocked.absoluteValue, trait->ladder.IntensityOf(unlocked.absoluteValue));
    const int tier = AircraftTierUtility::GetAircraftTier(i_AircraftId, p);
    // Skills hold percent where traits hold parts: 15 becomes a change of 0.15. The ladder gets
    // the undivided number.
    for (const auto* skill : SkillTreeUtility::GetSkillsFor(i_AircraftId, p))
        if (const auto* unlocked = SkillTreeUtility::GetUnlockedSkill(tier, skill->id, p))
            add(skill->effects, unlocked->absoluteValue / 100, skill->ladder.IntensityOf(unlocked->absoluteValue));
    return changes;
}

} // namespace game
