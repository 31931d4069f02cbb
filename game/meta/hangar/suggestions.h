// The next step of a beginner: to improve a gun, to build an aircraft, to buy a place for it ... Whatever he has done once is never
// suggested again. SuggestionMark (game/visuals/widgets) points at the buttons that lead there.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::TutorialSuggestions {

struct Suggestion {
    // "battle" while nothing else can be done, "achievements" when there is something to take for what he has done; empty for
    // who has done all, or is no beginner.
    std::string step;
    std::string aircraftId;       // with which it is done; empty: with none
    std::string socketId, itemId; // the gun to improve or to buy
    std::string achievementId;
    bool IsAbout(const std::string& i_AircraftId) const { return !aircraftId.empty() && aircraftId == i_AircraftId; }
};
const Suggestion& GetCurrent(); // worked out once for each change of the player's documents

} // namespace game::TutorialSuggestions
