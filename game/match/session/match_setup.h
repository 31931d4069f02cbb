// These functions put together what a match is made of before it begins: its map, its mode's object, and aircraft for
// those who bring none.
#pragma once

#include "game/app/match_modules.h"
#include "game/match/network/match_commands.h"

namespace engine {
class Json;
class SceneObject;
} // namespace engine

namespace game {

class GameModeDataAsset;

const GameModeDataAsset* GetModeAsset(const std::string& i_GameModeId); // none for an unknown mode

// The map, its variant and its weather, and the rules that go with them. Of several that suit the tier one is drawn, unless
// one is wanted.
void MatchPreSetup_ChooseMap(NC_MatchConfig& io_Command, int i_Tier,
                             const std::optional<OfflineMatchMap>& i_Wanted = {});
SceneObject* MatchPreSetup_SpawnMatchController(const NC_MatchConfig& i_Command);

Json DescribeParticipant(const CompetitorDescriptor& i_Person); // to the backend, when a match begins

InGameAircraft MakeStandardAircraft(const std::string& i_AircraftId); // as it leaves the factory
// Somebody has to do the work on the ground; where there is none, a fight of bombers would never end.
std::vector<std::string> SuggestHangar(const std::string& i_GameModeId);

} // namespace game
