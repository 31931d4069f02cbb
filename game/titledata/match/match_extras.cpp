/*
 * Finds the modifiers that a consumable gives an aircraft, and reads two small settings.
 * ModifiersOf gets the ids from the settings of that kind through ModifierIdsOf, then looks each
 * up in PTD_Modifiers.
 */
#include "game/titledata/match/match_extras.h"

#include "game/records/stored_forms.h"
#include "game/titledata/hangar/equipment.h"

namespace game {

static const std::vector<std::string>* ModifierIdsOf(ConsumableType i_Type) {
    switch (i_Type) {
        case ConsumableType::Shield:
            return &GamePlayFab::Get<PTD_ShieldConfig>()->modifierIds;
        case ConsumableType::Turbo:
            return &GamePlayFab::Get<PTD_TurboConfig>()->modifierIds;
        case ConsumableType::Dexterity:
            return &GamePlayFab::Get<PTD_DexterityConfig>()->modifierIds;
        case ConsumableType::Ammo:
            return &GamePlayFab::Get<PTD_AmmoConfig>()->modifierIds;
        default:
            return nullptr;
    }
}
std::vector<std::shared_ptr<const PTD_Modifier>> ModifiersOf(ConsumableType i_Type) {
    std::vector<std::shared_ptr<const PTD_Modifier>> modifiers;
    // Null stands for a kind without modifiers and gives an empty list. An id that PTD_Modifiers
    // does not know is left out: three ids with one unknown give two modifiers, in the order of
    // the ids.
    if (const auto* ids = ModifierIdsOf(i_Type))
        for (const std::string& id : *ids)
            if (auto modifier = GamePlayFab::Get<PTD_Modifiers>()->GetEntryById(id)) modifiers.push_back(modifier);
    return modifiers;
}

void ScoreboardConfig::Visit(Fields& v) {
    v("showConsumables", bShowConsumables);
}
void InputModeSelection::Visit(Fields& v) {
    v("maxUserLevel", maxUserLevel);
    v("damageThreshold", damageThreshold);
    v("maxViews", maxViews);
}

} // namespace game
