#include "game/match/hud/input_guns.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"
#include "game/common/game_definitions.h"
#include "game/titledata/hangar/equipment.h"

namespace game {

FirePrompt::Look FirePrompt::Update(bool i_bWanted, bool i_bFiring, float i_DeltaTime, bool& o_bReleasedTooEarly) {
    o_bReleasedTooEarly = false;
    if (!i_bWanted) {
        Reset();
        return Look::Hidden;
    }
    if (!i_bFiring) {
        shootingTime = 0;
        o_bReleasedTooEarly = !bPassed && !std::exchange(bTold, true);
        bLastPassed = bPassed;
        return bPassed ? Look::Press : Look::Hold;
    }
    bTold = false;
    shootingTime += i_DeltaTime;
    bPassed = shootingTime >= threshold;
    return bPassed ? Look::Hidden : bLastPassed ? Look::Press : Look::Hold;
}
bool CameraPrompt::Update(bool i_bWanted, float i_DeltaTime) {
    if (!i_bWanted || bDone) return false;
    if (delay > 0) {
        delayTimer += i_DeltaTime;
        if (delayTimer <= delay) return false;
        delayTimer = delay;
    }
    if (duration <= 0) return true;
    timer = std::min(timer + i_DeltaTime, duration + 1);
    return timer <= duration;
}

void UIPage_InputGuns::Visit(Fields& v) {
    UIPage_Input::Visit(v);
    v("guns", m_Guns);
    v("turrets", m_Turrets);
    v("zoom", m_CameraGuns);
    v("firePrompt", m_HighlightGuns_Root);
    v("firePromptPress", m_HighlightGuns_Pressed);
    v("firePromptHold", m_HighlightGuns_Released);
    v("cameraPrompt", m_HighlightCamera_Root);
    v("cameraPromptDelay", m_CameraPrompt.delay);
    v("cameraPromptDuration", m_CameraPrompt.duration);
}
void UIPage_InputGuns::OnAwakeCallback() {
    m_FirePrompt.threshold = GamePlayFab::Get<PTD_GunsHighlights>()->firingTimeThreshold;
}
void UIPage_InputGuns::SetShouldShowCameraHighlight(bool i_bShow) {
    m_HighlightCamera_bShow = i_bShow;
    if (!i_bShow) BindActive(m_HighlightCamera_Root, false);
}
void UIPage_InputGuns::ClearGunsActions() {
    if (m_Guns) m_Guns->ClearActions();
    if (m_Turrets) m_Turrets->ClearActions();
}
void UIPage_InputGuns::PreReferenceGoSet() { // nothing goes on firing when the page lets go of it
    ClearGunsActions();
    if (m_Guns) m_Guns->SetGuns(nullptr);
    if (m_Turrets) m_Turrets->SetGuns(nullptr);
}
void UIPage_InputGuns::PostReferenceGoSet() {
    Guns* guns = refGo() ? refGo()->GetComponent<Guns>() : nullptr;
    m_AimAssist = refGo() ? refGo()->GetComponent<IAimTarget>() : nullptr;
    if (m_Guns) m_Guns->SetGuns(guns);
    if (m_Turrets) m_Turrets->SetGuns(guns);
    ResetPrompts();
}
void UIPage_InputGuns::OnTakeControl() {
    if (m_CameraGuns) m_CameraGuns->onToggleCameraRequestedEvent().Subscribe(this, &UIPage_InputGuns::OnToggleCamera);
    ResetPrompts();
}
void UIPage_InputGuns::OnReleaseControl() {
    if (m_CameraGuns) m_CameraGuns->onToggleCameraRequestedEvent().Unsubscribe(this, &UIPage_InputGuns::OnToggleCamera);
    ClearGunsActions();
}
void UIPage_InputGuns::OnToggleCamera() {
    m_CameraPrompt.bDone = true;
    m_OnZoomToggledEvent.Raise();
    if (client()) client()->Fly_RequestZoom();
}
void UIPage_InputGuns::OnControl() {
    if (client() && referenceCamera()) {
        using namespace GameData::AssetId::CameraSetEntryId; // in what it shows now
        const ZoName style = referenceCamera()->currentCameraStyleId();
        SetZoomToggleValue(style == COCKPIT || style == EXTERNAL_ZOOM);
    }
    if (m_Guns) {
        m_Guns->UpdateHUD();
        m_Guns->Tick();
    }
    if (m_Turrets) m_Turrets->UpdateHUD();
    UpdatePrompts();
}
void UIPage_InputGuns::ResetPrompts() {
    m_FirePrompt.Reset();
    m_CameraPrompt.Reset();
    for (auto& part : {m_HighlightGuns_Root, m_HighlightGuns_Pressed, m_HighlightGuns_Released, m_HighlightCamera_Root})
        BindActive(part, false);
}
void UIPage_InputGuns::UpdatePrompts() {
    bool bReleased, bTarget = m_AimAssist && m_AimAssist->HasAimTarget();
    auto look = m_FirePrompt.Update(m_HighlightGuns_bShow && bTarget, m_Guns && m_Guns->GetFireAllRequested(),
                                    Clock::deltaTime, bReleased);
    BindActive(m_HighlightGuns_Root, look != FirePrompt::Look::Hidden);
    BindActive(m_HighlightGuns_Pressed, look == FirePrompt::Look::Press);
    BindActive(m_HighlightGuns_Released, look == FirePrompt::Look::Hold);
    if (bReleased) m_OnReleasedHighlightShownEvent.Raise();
    BindActive(m_HighlightCamera_Root,
               m_CameraPrompt.Update(m_HighlightCamera_bShow && m_Guns && m_CameraGuns, Clock::deltaTime));
}

} // namespace game

template struct engine::Class<game::UIPage_InputGuns>;
