// A whole match for one, started with  client --mode gm_dogfight : makes up the teams, configures the mode, and begins anew
// when it is over. The two functions serve whoever wants a match without a server.
#pragma once

#include "game/match/rules/game_mode.h"

namespace game {

struct OfflineMatchSettings {
    std::string gameModeId = "gm_dogfight";
    int32_t teamSize = 5;
    std::vector<std::string> hangar; // of those who have none of their own
    float skill[2] = {0.5f, 0.5f};   // of the bots in each team
    bool bWithPlayer = true;         // in place of the first team's first bot
};
std::shared_ptr<NC_MatchConfig> MatchPreSetup_GenerateMatchConfig(const OfflineMatchSettings& i_Settings);
SceneObject* MatchPreSetup_SpawnMatchController(const NC_MatchConfig& i_Command);

class OfflineMatch : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnStart() override;

private:
    Routine Run();
    void OnLeaveRequested() { m_bLeave = true; }
    OfflineMatchSettings m_Settings;
    bool m_bLeave = false;
};

} // namespace game
