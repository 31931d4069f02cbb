/*
 * Ties the fields of both suggestion records to their document keys, and instantiates the two list
 * documents.
 */
#include "game/titledata/events/suggestions.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_TutorialSuggestion::Visit(Fields& v) {
    v("id", id);
    v("priority", priority);
    v("refAchievementId", refAchievementId);
    // The key says tier, the member says step; both are the same number.
    v("refAchievementTier", refAchievementStep);
    v("enable", bEnabled, FlagAsText{});
}
void PTD_TutorialSuggestionsSession::Visit(Fields& v) {
    v("id", id);
    v("minLevel", minLevel);
    v("maxLevel", maxLevel);
}

} // namespace game

template struct framework::Document<game::PTD_TutorialSuggestions>;
template struct framework::Document<game::PTD_TutorialSuggestionsSessions>;
