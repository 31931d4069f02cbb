/*
 * Reads and writes one modifier under its short keys and decides whether it is usable: it needs
 * both an id and a target property.
 */
#include "game/titledata/match/modifiers.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_Modifier::Visit(Fields& v) {
    v("id", id);
    v("tP", targetProperty);
    v("a", amount, WholeHundredths{});
}
bool PTD_Modifier::IsKept() const {
    // The warning is for entries with a name but no property; one without an id is refused
    // silently, as there is nothing to call it by.
    if (!id.empty() && targetProperty == TargetProperty::None)
        Log::Warning("[PTD_Modifiers] Modifier '{}' has an invalid target property.", id);
    return !id.empty() && targetProperty != TargetProperty::None;
}

} // namespace game
