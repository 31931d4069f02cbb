// The base of what a player sees over a match. Pages read the match and call its commands; nobody fills them, and nobody
// needs to know them: a mode's template "ui/match/<mode>" lists them, and each says in its template when it is seen.
//
//   <UIPage_Radar seenIn="Fly Spectator"/>
//   <UIPage_InGameOptions seenIn="Fly Spectator" menu="true"/>       only while the match's menu is open; all others are not
//   <UIPage_Target seenIn="Fly" notInCameras="BOMBER"/>              and onlyInCameras: names of the camera's styles
//
// Those that steer an aircraft act on the player's own alone: see IsOwnAircraft.
#pragma once

#include "framework/ui/screens/page.h"
#include "game/match/rules/game_mode_client.h"

namespace game {

// A set of states of a match. As text: "Fly Spectator".
struct GameStates {
    uint32_t bits = 0;
    bool Contains(GameState i_State) const { return bits >> int(i_State) & 1; }
    friend std::string ToText(const GameStates& i_States);
    friend bool FromText(std::string_view i_Text, GameStates& o_States);
};

// A set of cameras. As text: "BOMBER COCKPIT".
struct CameraNames {
    std::string text;
    std::vector<ZoName> names;
    bool Contains(ZoName i_Name) const { return std::ranges::find(names, i_Name) != names.end(); }
    friend std::string ToText(const CameraNames& i_Names) { return i_Names.text; }
    friend bool FromText(std::string_view i_Text, CameraNames& o_Names);
};

class MatchPage : public ZoNGUIPage {
public:
    void SetGameMode(GameMode* i_GameMode);       // none: the match is over
    void SetReferenceGo(SceneObject* i_Aircraft); // whom the camera follows
    void SetReferenceTeam(Team* i_Team);          // the player's
    void SetReferenceCamera(VehicleCameraComponent* i_Camera);
    bool IsSeen(GameState i_State, bool i_bInPause) const;
    bool IsForChoosing() const;  // an aircraft or an option: the player cannot do without it
    bool IsSeenInCamera() const; // in the style that the reference camera has now
    void Visit(Fields& v) override;

protected:
    GameMode* gameMode() const { return m_GameMode.get(); }
    GameModeClient* client() const { return m_GameMode ? m_GameMode->client() : nullptr; }
    SceneObject* referenceGo() const { return m_ReferenceGo.get(); }
    Team* referenceTeam() const { return m_ReferenceTeam.get(); }
    VehicleCameraComponent* referenceCamera() const { return m_ReferenceCamera.get(); }
    bool IsOwnAircraft() const; // is it the player's, and does he fly it?
    static int playedBattles(); // what is for beginners goes by it

    // One of the four is another one now. They are set before the page opens, and again whenever they change.
    virtual void OnReferencesChanged() {}

private:
    template <class T>
    void Set(Ref<T>& o_Reference, T* i_Value);
    Ref<GameMode> m_GameMode;
    Ref<SceneObject> m_ReferenceGo;
    Ref<Team> m_ReferenceTeam;
    Ref<VehicleCameraComponent> m_ReferenceCamera;
    GameStates m_SeenIn;
    bool m_bMenu = false;
    CameraNames m_OnlyInCameras, m_NotInCameras;
};

} // namespace game
