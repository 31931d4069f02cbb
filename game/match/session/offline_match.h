// A whole match for one, started with  client --mode gm_dogfight : makes up the teams, configures the mode, and begins anew
// when it is over.
#pragma once

#include "game/match/rules/game_mode.h"

namespace game {

class OfflineMatch : public Component {
public:
    std::shared_ptr<NC_MatchConfig> MatchPreSetup_GenerateMatchConfig(const std::string& i_GameModeId) const;
    static SceneObject* MatchPreSetup_SpawnMatchController(const NC_MatchConfig& i_Command);
    void Visit(Fields& v) override;

protected:
    void OnStart() override;

private:
    Routine Run();
    void OnLeaveRequested() { m_bLeave = true; }
    std::string m_GameModeId = "gm_dogfight";
    int32_t m_TeamSize = 5;
    std::vector<std::string> m_Hangar; // of those who have none of their own
    bool m_bLeave = false;
};

} // namespace game
