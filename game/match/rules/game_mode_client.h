// GameModeClient is the match for the player who looks at it, beside its GameMode: he chooses an aircraft, flies it,
// sees who shot it down, takes the next one, watches the others when none is left, and learns how it ended. It decides
// nothing: it asks the master for aircraft, and follows what happens with camera and pages.
//
// Pages read from here and from GameMode, and call the commands; they say themselves in which states they are seen (see
// MatchPage). The session calls Config, StartGame or FullSync_Apply and StartGame, and AbortGame; it leaves when
// bGameEndCompleted, or when onLeaveRequestedEvent tells that the player wants to.
#pragma once

#include "engine/objects/template.h"
#include "framework/runtime/time_scale_manager.h"
#include "framework/ui/screens/dialog.h"
#include "game/match/cameras/vehicle_camera.h"
#include "game/match/network/session_commands.h"
#include "game/match/rules/game_mode.h"

namespace game {

class GameResultsModule;
class MatchPage;
class MatchState;
class NetworkConnectionStatusTracker;

enum class GameState : int32_t { None, AircraftSelection, WaitingForAircraft, Fly, AircraftDestroyed, Spectator, End };
ENUM_NAMES(GameState)

// What the player sees and wishes. The states keep it, and pages read it.
struct MatchView {
    int selectedAircraftIndex = -1;
    Ref<SceneObject> aircraft;          // his own, while he flies it
    EntityHealthDamageSource destroyer; // of his last one; nobody: he crashed
    std::shared_ptr<const NC_AircraftRequestReject> refusal;
    bool bOutOfBounds = false, bInPause = false, bLeaving = false; // the last: he is asked whether he really wants to
    bool bExplains = false, bExplained = false; // before his very first flight: how it is flown, while the match waits
    bool bSafeToLeave = false;                  // no aircraft of his is left
    bool bEndSeen = false;                      // he has read how it ended
    bool bVictory = false;
    EndText endText;
    struct Overlays { // numbers for developers
        bool bApplication = false, bAircraft = false, bWeapons = false;
    } overlays;
    struct Wishes { // each for one frame
        bool bPause = false, bResume = false, bPrev = false, bNext = false, bZoom = false;
        bool bLeave = false, bLeaveConfirmed = false, bLeaveCanceled = false, bLessonRead = false;
    } wishes;
};

class GameModeClient final : public Component, public IZoTimeScaleProvider {
public:
    GameModeClient();
    ~GameModeClient() override;
    GameMode& mode() const;
    void Visit(Fields& v) override;

    // --- the session

    void SetConnectionStatusTracker(NetworkConnectionStatusTracker* i_Tracker); // before all others
    void Config(GameMode::ConfigPtr i_Command);
    bool bConfigCompleted() const;
    std::vector<std::string> BuildBundleList() const;
    void FullSync_Apply(const NC_FullSync& i_Command); // before StartGame, for who comes late
    void StartGame(GameMode::StartPtr i_Command, bool i_bRejoiningGame = false);
    void AbortGame(); // and nothing moves any more
    bool bGameEndCompleted() const { return m_View.bEndSeen; }
    bool bSafeToLeave() const { return m_View.bSafeToLeave; }
    void NotifyApplicationUnpause(float i_PausedTime); // alone: the match catches up on what it has missed
    bool IsLocalPlayerWinning() const;
    void FillResultsModule(GameResultsModule& o_Module) const; // at the end, for the menu
    void SetUiAlpha(float i_Alpha);                            // of all that lies over the flight
    EventPort<>& onLeaveRequestedEvent() { return m_OnLeaveRequestedEvent.port(); }

    // --- for pages

    GameState gameState() const { return m_GameState; }
    const MatchView& view() const { return m_View; }
    PlayerInstance* referencePlayerInstance() const; // the player's own
    Team* referenceTeam() const;
    bool CanChoose(
        int i_SlotIndex) const; // it has lives left, and this game has its model: a host may know more aircraft
    SceneObject* GetAircraftTarget() const; // whom the camera follows
    VehicleCameraComponent* aircraftCamera() const { return m_Camera.get(); }
    NetworkConnectionStatusTracker* connectionStatusTracker() const; // none: nobody watches the line
    float GetTimeToMatchStart() const;                               // s; below 0 it has begun
    float GetTimeToLaunch() const; // s until an aircraft is launched for who takes none; 0: no hurry

    // Commands: they take effect in the next frame.
    void AircraftSelection_SelectAircraft(int i_SlotIndex); // one that he can't choose is ignored
    void Fly_RequestPause() { m_View.wishes.bPause = true; }
    void Fly_RequestZoom() { m_View.wishes.bZoom = true; }
    void Spectator_RequestPause() { m_View.wishes.bPause = true; }
    // In flight too, for developers; one's own aircraft flies on.
    void Spectator_RequestPrev() { m_View.wishes.bPrev = true; }
    void Spectator_RequestNext() { m_View.wishes.bNext = true; }
    void CancelPause() { m_View.wishes.bResume = true; }
    void RequestLeave() { m_View.wishes.bLeave = true; } // asked back first
    void ConfirmLesson() { m_View.wishes.bLessonRead = true; }
    void ConfirmEnd() { m_bEndConfirmed = true; } // the page of the end has told all it had to tell

    void SetOverlay(bool MatchView::Overlays::*i_Which, bool i_bShow) { m_View.overlays.*i_Which = i_bShow; }

    // --- for its states

    void SetCameraTarget(SceneObject* i_Aircraft, ZoName i_StyleId); // none: the map is seen from where it looks best
    // An aircraft whose set of cameras lacks the view is seen from outside, instead of from where the last one was.
    void SelectCamera(ZoName i_StyleId, float i_TransitionTime);
    void SendAircraftRequest(int i_AircraftIndex);
    void PlayAlarm() const;                                    // from its beginning
    void Halt(bool i_bHalt) { SetTimeScale(i_bHalt ? 0 : 1); } // the whole match; only who is alone may
    void RaiseLeaveRequestedEvent() { m_OnLeaveRequestedEvent.Raise(); }
    void AskWhetherToLeave(const std::string& i_Texts); // "dialog_leave": the beginning of their keys
    void CloseCommonDialog();
    bool bEndConfirmed() const { return m_bEndConfirmed; }

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void CreateUi();
    void UpdatePages();
    void OnRefusal(const NetworkCommandPtr& i_Command, int, bool);
    void OnAircraftLost(PlayerInstance& i_Player, const EntityHealthDamageSource& i_Source);

    NetworkMachine* m_Machine = nullptr;
    Ref<Template> m_CameraTemplate, m_HudTemplate;
    Ref<SceneObject> m_Hud;
    Ref<UIDialogManager> m_Dialogs;
    std::vector<Ref<MatchPage>> m_Pages;
    Ref<VehicleCameraComponent> m_Camera;
    Ref<NetworkConnectionStatusTracker> m_ConnectionStatusTracker;
    MatchView m_View;
    GameState m_GameState = GameState::None, m_NextGameState = GameState::None;
    std::unique_ptr<MatchState> m_State;
    bool m_bEndConfirmed = false, m_bGameStarted = false;
    Event<> m_OnLeaveRequestedEvent;
};

} // namespace game
