#include "game/titledata/match/match_extras.h"

#include "game/records/stored_forms.h"

namespace game {

void ConsumableConfig::Visit(Fields& v) {
    v("modifiers", modifierIds, Piped{});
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
