// A pilot brings these modifiers into a match to make one aircraft better: each modifier changes one property by a part
// of it.
#pragma once

#include "game/records/spawn_data.h"

namespace game {

using InGameModifier = AircraftSpawnData::Modifier;
using InGameTrait = AircraftSpawnData::Trait;
using InGameTierSkill = AircraftSpawnData::TierSkill;

class InGameModifierCollection {
public:
    void Add(const InGameModifier& i_Modifier) { m_Modifiers.push_back(i_Modifier); }
    void Clear() { m_Modifiers.clear(); }
    int modifierCount() const { return int(m_Modifiers.size()); }
    const InGameModifier* GetModifierByIndex(int i_Index) const {
        return i_Index >= 0 && i_Index < modifierCount() ? &m_Modifiers[size_t(i_Index)] : nullptr;
    }
    int ComputeTotalModifierValue(TargetProperty i_Property, float& o_Total) const { // how many there are
        int count = 0;
        o_Total = 0;
        for (const InGameModifier& modifier : m_Modifiers) {
            if (modifier.targetProperty != i_Property) continue;
            o_Total += modifier.modifierValue;
            ++count;
        }
        return count;
    }
    float ComputeTotalModifierValue(TargetProperty i_Property) const {
        float total;
        ComputeTotalModifierValue(i_Property, total);
        return total;
    }

private:
    std::vector<InGameModifier> m_Modifiers;
};

} // namespace game
