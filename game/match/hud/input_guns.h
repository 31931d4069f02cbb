// The page with which a player fires. It also teaches beginners two things: to hold the trigger while a target is in reach,
// and that there is another camera than the one in the cockpit.
#pragma once

#include "game/match/hud/gun_widgets.h"
#include "game/match/hud/input_page.h"

namespace game {

class AircraftAimAssist;

// Asks to press the trigger; once it was held long enough it has been learnt, until the target is lost. Who lets go earlier is
// asked to hold on, and that is told once for each time.
class FirePrompt {
public:
    enum class Look { Hidden, Press, Hold };
    float threshold = 2; // s
    Look Update(bool i_bWanted, bool i_bFiring, float i_DeltaTime, bool& o_bReleasedTooEarly);
    void Reset() { *this = {.threshold = threshold}; }

    float shootingTime = 0;
    bool bPassed = true, bLastPassed = true, bTold = false;
};
// Tells of the other camera. It appears after a while, and goes after another, or for good when the player does what it
// says.
struct CameraPrompt {
    float delay = 0, duration = 0; // s; no duration: it stays
    float delayTimer = 0, timer = 0;
    bool bDone = false;
    bool Update(bool i_bWanted, float i_DeltaTime);
    void Reset() {
        delayTimer = timer = 0;
        bDone = false;
    }
};

class UIPage_InputGuns : public UIPage_Input, protected UIBinder {
public:
    void SetGunsVisible(bool i_bVisible) {
        if (m_Guns) m_Guns->SetVisible(i_bVisible);
    }
    void SetTurretsVisible(bool i_bVisible) {
        if (m_Turrets) m_Turrets->SetVisible(i_bVisible);
    }
    void SetZoomToggleVisible(bool i_bVisible) {
        if (m_CameraGuns) m_CameraGuns->SetVisible(i_bVisible);
    }
    void SetZoomToggleValue(bool i_bZoomIn) {
        if (m_CameraGuns) m_CameraGuns->SetFocusIn(i_bZoomIn);
    }
    auto& onZoomToggledEvent() { return m_OnZoomToggledEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override;
    void PreReferenceGoSet() override;
    void PostReferenceGoSet() override;
    void OnTakeControl() override;
    void OnReleaseControl() override;
    void OnControl() override;

private:
    void OnToggleCamera();
    void ClearGunsActions();
    void ShowWhatTheCameraAllows();
    void ResetPrompts();
    void UpdatePrompts();
    Ref<UIElement_Guns> m_Guns;
    Ref<UIElement_Turrets> m_Turrets;
    Ref<UIElement_CameraZoom> m_CameraGuns;
    Ref<SceneObject> m_HighlightGuns_Root, m_HighlightGuns_Pressed, m_HighlightGuns_Released, m_HighlightCamera_Root;
    Ref<SceneObject> m_FireGlow; // around the trigger for a thumb, as long as it is asked for
    FirePrompt m_FirePrompt;
    CameraPrompt m_CameraPrompt;
    bool m_HighlightGuns_bShow = false, m_HighlightCamera_bCanShow = false; // to beginners alone
    Ref<AircraftAimAssist> m_AimAssist;
    Event<> m_OnZoomToggledEvent;
};

} // namespace game
