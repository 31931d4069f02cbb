// This function chooses the land over which a match at home takes place. Beginners fly where their first battles say;
// after that the same land never comes twice in a row.
#pragma once

#include "game/app/match_modules.h"

namespace game::LandChoice {

// "gibraltar", or as it is called in the documents, perhaps with a kind of weather behind it: "gibraltar:sunset". None where
// the mode is not played there, or the weather is unknown. It is as players of this tier find it, or the first who get there.
std::optional<OfflineMatchMap> Find(const std::string& i_GameModeId, const std::string& i_Wanted, int i_Tier = 0);
std::string ListAll(); // as they can be asked for

// The next one for a player of this tier, and remembers it.
OfflineMatchMap DrawNext(const std::string& i_GameModeId, int i_Tier);
void Remember(const std::string& i_MapId); // one that somebody else has chosen

} // namespace game::LandChoice
