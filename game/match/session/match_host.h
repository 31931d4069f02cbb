// A match without a mode: whoever comes joins the smaller team and gets an aircraft at the team's end of the map, and a new
// one after a crash. Stands in the scene of the server, beside its NetworkServer and its ClientAdmission.
#pragma once

#include "engine/objects/component.h"
#include "game/match/network/network_command.h"

#include <map>

namespace game {

class Competitor;

class MatchHost : public Component {
public:
    void Visit(Fields& v) override;
    std::string m_AircraftId = "fumk2";
    std::string m_Prefab;                  // of the aircraft, as all peers find it
    float m_StartSpeed = 100, m_Pause = 4; // m/s; s between an aircraft's end and the next one
    std::vector<std::string> m_Teams;
    std::string m_Formation; // of a team that starts; without one as the map has it

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    struct Pilot {
        bool bReady = false;
        double lastSeen = -1e9; // its aircraft, in seconds
        Ref<SceneObject> aircraft;
    };
    void OnReady(const NetworkCommandPtr& i_Command, int i_ClientId, bool);
    Competitor* Enlist(int i_ClientId, const std::string& i_PlayerId); // once; null without teams
    void Launch(int i_ClientId, Pilot& io_Pilot);
    NetworkMachine* m_Machine = nullptr;
    std::map<int, Pilot> m_Pilots; // by client id
};

} // namespace game
