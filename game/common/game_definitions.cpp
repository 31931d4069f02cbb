/*
 * Translates the number of a scene into the name by which it is looked up. GetSceneName casts its
 * GameScene to an int and comes here, so the position in the table is the value of the enumerator.
 * Table and enum therefore have to be changed together and in the same order.
 */
#include "game/common/game_definitions.h"

#include <iterator>

namespace game {

std::string GameSceneUtility::GetSceneNameByIndex(int i_Index) {
    // The names are written out because they do not follow from the enumerators: Map_Malta is
    // "map_malta-small". Client_Hangar has the value 6 and so takes the seventh entry.
    static constexpr const char* s_SceneNames[] = {"Client_PreWarm",
                                                   "Client_Startup",
                                                   "Client_Login",
                                                   "Client_Benchmark",
                                                   "Client_Menu",
                                                   "Client_Game",
                                                   "Client_Hangar",
                                                   "Client_Restarter",
                                                   "Server_Startup",
                                                   "Server_Main",
                                                   "BattleSimulator_Startup",
                                                   "BattleSimulator_Login",
                                                   "BattleSimulator_Configurator",
                                                   "BattleSimulator_Main",
                                                   "MapTool_PreWarm",
                                                   "MapTool_Startup",
                                                   "MapTool_Login",
                                                   "MapTool_Load",
                                                   "Gym_Startup",
                                                   "Gym_Main",
                                                   "map_unitedkingdom",
                                                   "map_malta-small",
                                                   "map_mountains",
                                                   "map_pacific",
                                                   "map_artic",
                                                   "map_desert",
                                                   "map_jungle",
                                                   "map_normandy",
                                                   "map_airport",
                                                   "map_desert2",
                                                   "map_gibraltar"};
    // Map_Gibraltar is the last enumerator with the value 30, so 31 names are required. Only the
    // count is compared: two names in the wrong order still compile. A scene added behind
    // Map_Gibraltar has to take its place in this line.
    static_assert(std::size(s_SceneNames) == size_t(GameScene::Map_Gibraltar) + 1);
    // Both ends are checked, so -1 and 31 give an empty name. The size is cast to int to keep the
    // comparison signed.
    return i_Index >= 0 && i_Index < int(std::size(s_SceneNames)) ? s_SceneNames[i_Index] : "";
}

} // namespace game
