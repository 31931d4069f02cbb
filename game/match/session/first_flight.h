// A flight for one, as soon as the player's data is there: an aircraft over the islands, its camera and its controls; after a
// crash a new one. Without a display it is flown by itself. With  client --join ADDRESS  it is a flight among others.
#pragma once

#include "game/common/game_definitions.h"
#include "game/match/hud/input_page.h"
#include "game/visuals/effects/effect.h"

namespace game {

class Aircraft;
class MatchGuest;

class FirstFlight : public Component {
public:
    Aircraft* aircraft() const { return m_Aircraft.get(); }
    void Visit(Fields& v) override;

protected:
    void OnStart() override;

private:
    Routine Run();
    void Begin();
    void Fly(SceneObject& i_Aircraft); // one that is launched
    void Join(const std::string& i_Address);
    void End();
    void OnZoomToggled();
    void Bind(SceneObject* i_Aircraft);

    std::string m_AircraftId = "fumk2";
    std::string m_Team; // none: everybody may hit it
    Ref<Transform> m_Start;
    float m_StartSpeed = 100, m_Pause = 4; // m/s; s between a crash and the next flight
    Ref<VehicleCameraComponent> m_Camera;
    ZoName m_View = GameData::AssetId::CameraSetEntryId::EXTERNAL; // stays for the next flight
    Ref<SceneObject> m_Hud; // the pages below it are open while there is something to fly
    Ref<MatchGuest> m_Guest;
    Ref<Aircraft> m_Aircraft;
    bool m_bEnded = false;
};

} // namespace game
