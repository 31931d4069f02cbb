// Any match without the menu and without the backend's help: teams of standard bots, made up here. The scene "match" plays one
// with  client --mode gm_dogfight --aircraft ju87d1 , or goes to a server with  client --server ADDRESS ; tools take only the configuration.
#pragma once

#include "engine/objects/component.h"
#include "game/match/network/match_commands.h"

namespace game {

struct OfflineMatchSettings {
    std::string gameModeId = "gm_dogfight";
    int32_t teamSize = 5;
    std::vector<std::string> hangar; // of those who have none of their own; empty: what suits the mode
    float skill[2] = {0.5f, 0.5f};   // of the bots in each team
    std::string ownAircraft;         // the player's only one; empty: what his hangar holds
    std::string map;                 // "gibraltar:sunset"; empty: any
    int tier = 0;                    // of those who fly: waves are of the same
    bool bWithPlayer = true;         // in place of the first team's first bot
};
std::shared_ptr<NC_MatchConfig> MatchPreSetup_GenerateMatchConfig(const OfflineMatchSettings& i_Settings);

class OfflineMatch : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnStart() override;

private:
    Routine Run();
    static void GiveUp(const char* i_Why, const std::string& i_Name); // says so, and leads to the menu
    void JoinServer(const std::string& i_Server); // by name or address, with a port or the usual one
    OfflineMatchSettings m_Settings;
};

} // namespace game
