// What a match is for the player who looks at it, beside its GameMode: he chooses an aircraft, flies it, sees who shot it down,
// takes the next one, watches the others when none is left, and learns how it ended. It decides nothing: it asks the master
// for aircraft, and follows what happens with camera and pages.
//
// Pages read from here and from GameMode, and call the commands; they say themselves in which states they are seen (see
// MatchPage). The session calls Config, StartGame or FullSync_Apply and StartGame, and AbortGame; it leaves when
// bGameEndCompleted, or when onLeaveRequestedEvent tells that the player wants to.
#pragma once

#include "framework/runtime/time_scale_manager.h"
#include "game/match/cameras/vehicle_camera.h"
#include "game/match/network/session_commands.h"
#include "game/match/rules/game_mode.h"

namespace game {

class MatchPage;
class MatchState;

enum class GameState : int32_t { None, AircraftSelection, WaitingForAircraft, Fly, AircraftDestroyed, Spectator, End };
ENUM_NAMES(GameState, {GameState::None, "None"}, {GameState::AircraftSelection, "AircraftSelection"},
           {GameState::WaitingForAircraft, "WaitingForAircraft"}, {GameState::Fly, "Fly"},
           {GameState::AircraftDestroyed, "AircraftDestroyed"}, {GameState::Spectator, "Spectator"},
           {GameState::End, "End"})

class GameModeClient final : public Component, public IZoTimeScaleProvider {
public:
    GameModeClient();
    ~GameModeClient() override;
    GameMode& mode() const;
    void Visit(Fields& v) override;

    // --- the session

    void Config(GameMode::ConfigPtr i_Command) { mode().Config(std::move(i_Command)); }
    bool bConfigCompleted() const { return mode().bConfigCompleted(); }
    std::vector<std::string> BuildBundleList() const;
    void FullSync_Apply(const NC_FullSync& i_Command); // before StartGame, for who comes late
    void StartGame(GameMode::StartPtr i_Command, bool i_bRejoiningGame = false);
    void AbortGame();                                              // and nothing moves any more
    bool bGameEndCompleted() const { return m_bGameEndCompleted; } // the player has seen how it ended
    bool bSafeToLeave() const { return m_bSafeToLeave; }           // no aircraft of his is left
    bool IsLocalPlayerWinning() const;
    void SetUiAlpha(float i_Alpha);
    EventPort<>& onLeaveRequestedEvent() { return m_OnLeaveRequestedEvent.port(); }

    // --- for pages

    GameState gameState() const { return m_GameState; }
    PlayerInstance* referencePlayerInstance() const; // the player's own
    Team* referenceTeam() const;
    SceneObject* GetAircraftGo() const { return m_AircraftGo.get(); }         // his aircraft, while he flies it
    SceneObject* GetAircraftTarget() const { return m_AircraftTarget.get(); } // whom the camera follows
    VehicleCameraComponent* aircraftCamera() const { return m_AircraftCamera.get(); }
    const EntityHealthDamageSource& Fly_GetAircraftDestroyer() const { return m_AircraftDestroyer; }
    bool bOutOfBounds() const { return m_bOutOfBounds; }
    bool bInPause() const { return m_bInPause; } // the menu is open
    // Until the match begins; then until an aircraft is launched for who takes none. 0: no hurry.
    float GetTimeToMatchStart() const;
    float GetTimeToLaunch() const;
    int AircraftSelection_GetSelectedIndex() const { return m_SelectedAircraftIndex; }
    const EndText& endText() const { return m_EndText; }
    bool bVictory() const { return m_bVictory; }

    // Commands: they take effect in the next frame.
    void AircraftSelection_SelectAircraft(int i_SlotIndex); // one without lives is ignored
    void Fly_RequestPause() { m_Wishes.bPause = true; }
    void Fly_RequestPrev() { m_Wishes.bPrev = true; }
    void Fly_RequestNext() { m_Wishes.bNext = true; }
    void Fly_RequestZoom() { m_Wishes.bZoom = true; }
    void Spectator_RequestPrev() { m_Wishes.bPrev = true; }
    void Spectator_RequestNext() { m_Wishes.bNext = true; }
    void CancelPause() { m_Wishes.bCancelPause = true; }
    void RequestLeave() { m_Wishes.bLeave = true; } // asked back first

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    friend class MatchState;
    struct Wishes { // one-shot, of the pages
        bool bPause = false, bCancelPause = false, bLeave = false, bPrev = false, bNext = false, bZoom = false;
    };
    bool m_bGameEndCompleted = false, m_bSafeToLeave = false, m_bInPause = false, m_bOutOfBounds = false,
         m_bVictory = false;
    GameState m_GameState = GameState::None, m_NextGameState = GameState::None;
    int m_SelectedAircraftIndex = -1;
    Wishes m_Wishes;
    Ref<SceneObject> m_AircraftGo, m_AircraftTarget;
    Ref<VehicleCameraComponent> m_AircraftCamera;
    EntityHealthDamageSource m_AircraftDestroyer;
    EndText m_EndText;
    Event<> m_OnLeaveRequestedEvent;
};

} // namespace game
