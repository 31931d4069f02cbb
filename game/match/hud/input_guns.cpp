/*
 * Connects the gun and turret widgets with the guns of the flown aircraft and prompts newer
 * players to fire or to change the camera. A control pass first shows or hides the widgets by
 * camera style, then updates them, and then the prompts, which read the visibility and fire state
 * just settled. The two prompts keep their own timers between passes and are reset when the
 * aircraft changes or control is taken.
 */
#include "game/match/hud/input_guns.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"
#include "game/common/analytics.h"
#include "game/common/game_definitions.h"
#include "game/match/ai/aim_assist.h"
#include "game/match/rules/camera_styles.h"
#include "game/titledata/client_settings.h"
#include "game/titledata/hangar/equipment.h"

namespace game {

// With a threshold of 1 s, firing for 0.6 s and letting go keeps the look at Hold and reports a
// release that came too early. Firing for 1.2 s hides the prompt from the first second on, and
// after letting go it asks for a Press.
FirePrompt::Look FirePrompt::Update(bool i_bWanted, bool i_bFiring, float i_DeltaTime, bool& o_bReleasedTooEarly) {
    o_bReleasedTooEarly = false;
    if (!i_bWanted) {
        Reset();
        return Look::Hidden;
    }
    if (!i_bFiring) {
        shootingTime = 0;
        // The exchange lets only the first idle frame report; firing again re-arms it. After a
        // long enough burst nothing is reported.
        o_bReleasedTooEarly = !bPassed && !std::exchange(bTold, true);
        bLastPassed = bPassed;
        return bPassed ? Look::Press : Look::Hold;
    }
    bTold = false;
    shootingTime += i_DeltaTime;
    bPassed = shootingTime >= threshold;
    // A new burst starts with bPassed false again, so bLastPassed keeps the look of the pause
    // before it and the prompt does not flip from Press to Hold under the player's finger.
    return bPassed ? Look::Hidden : bLastPassed ? Look::Press : Look::Hold;
}
bool CameraPrompt::Update(bool i_bWanted, float i_DeltaTime) {
    // While not wanted, both timers stand still and are not reset, so waiting and showing add up
    // over several stretches.
    if (!i_bWanted || bDone) return false;
    if (delay > 0) {
        delayTimer += i_DeltaTime;
        if (delayTimer <= delay) return false;
        // Held at the delay so that it does not grow: with a delay of 5, the next frame of 0.02 s
        // makes 5.02 and passes again without a new wait.
        delayTimer = delay;
    }
    // No duration means no limit to the showing.
    if (duration <= 0) return true;
    // The cap lies above the duration, so the prompt stays off once its time is over: with 10 s it
    // hides past 10 and the timer rests at 11.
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
    v("fireGlow", m_FireGlow);
}
void UIPage_InputGuns::OnAwakeCallback() {
    const auto& cockpit = GamePlayFab::Get<PTD_ClientSettings>()->gameSettings.cockpit;
    const int battles = cockpit.changeCameraSuggestionBattles;
    m_FirePrompt.threshold = GamePlayFab::Get<PTD_GunsHighlights>()->firingTimeThreshold;
    // Negative settings become 0, which CameraPrompt takes as no wait here and as no time limit
    // below.
    m_CameraPrompt.delay = std::max(cockpit.changeCameraSuggestionDelay, 0.f);
    m_CameraPrompt.duration = std::max(cockpit.changeCameraSuggestionMaxDuration, 0.f);
    // 0 allows the prompt in every battle and a negative number in none; 3 allows it with 0, 1 or
    // 2 battles played.
    m_HighlightCamera_bCanShow = battles == 0 || (battles > 0 && playedBattles() < battles);
}
void UIPage_InputGuns::ClearGunsActions() {
    if (m_Guns) m_Guns->ClearActions();
    if (m_Turrets) m_Turrets->ClearActions();
}
void UIPage_InputGuns::PreReferenceGoSet() { // nothing goes on firing when the page lets go of it
    // Comes first, while the widgets still have the old guns.
    ClearGunsActions();
    if (m_Guns) m_Guns->SetGuns(nullptr);
    if (m_Turrets) m_Turrets->SetGuns(nullptr);
}
void UIPage_InputGuns::PostReferenceGoSet() {
    Guns* guns = refGo() ? refGo()->GetComponent<Guns>() : nullptr;
    auto* assists = refGo() ? refGo()->GetComponent<AircraftAssists>() : nullptr;
    m_AimAssist = assists ? assists->GetAssistByType<AircraftAimAssist>() : nullptr;
    // The highest level is included: with a maximum of 10, a player of level 10 still gets the
    // prompt.
    m_HighlightGuns_bShow =
        refGo() && client() && GetPilot().level <= GamePlayFab::Get<PTD_GunsHighlights>()->maxUserLevel;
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
    // Whoever has found the button needs no hint, and bDone keeps the camera prompt off from here
    // on. The event is raised even without a client.
    m_CameraPrompt.bDone = true;
    m_OnZoomToggledEvent.Raise();
    if (client()) client()->Fly_RequestZoom();
}
void UIPage_InputGuns::ShowWhatTheCameraAllows() {
    using namespace GameData::AssetId::CameraSetEntryId;
    if (!client() || !referenceCamera()) return; // a free flight goes through all cameras by itself
    const ZoName style = referenceCamera()->currentCameraStyleId();
    const bool bBomber = CameraStyles::IsBomber(refGo()), bZoomed = style == COCKPIT || style == EXTERNAL_ZOOM;
    // The bomb sight takes the guns away and a zoomed view the turrets. Bombers get no toggle
    // here, since the armaments page has its own button for their sight.
    SetGunsVisible(style != BOMBER);
    SetTurretsVisible(!bZoomed);
    SetZoomToggleVisible(!bBomber && CameraStyles::Zoom(*referenceCamera(), refGo()) != ZoName());
    SetZoomToggleValue(bZoomed);
}
void UIPage_InputGuns::OnControl() {
    // Has to precede UpdatePrompts, which asks whether the guns are visible.
    ShowWhatTheCameraAllows();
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
    for (auto& part :
         {m_HighlightGuns_Root, m_HighlightGuns_Pressed, m_HighlightGuns_Released, m_HighlightCamera_Root, m_FireGlow})
        BindActive(part, false);
}
void UIPage_InputGuns::UpdatePrompts() {
    const Guns* guns = refGo() ? refGo()->GetComponent<Guns>() : nullptr;
    const auto ready = guns ? guns->CanMachineGunsFireAtDistance(0) : Guns::Readiness();
    // Hot or empty: to fire is the last that he should do now. What he has learnt stays learnt.
    if (ready.inRange > 0 && !ready.bAny) {
        // Neither prompt is updated on this path, so their timers pause and go on from the same
        // point when a gun can fire again.
        for (const auto& prompt : {m_HighlightGuns_Root, m_HighlightCamera_Root, m_FireGlow}) BindActive(prompt, false);
        return;
    }
    // Needs no value here, as Update writes it before anything else on every path.
    bool bReleased;
    const bool bTarget = m_AimAssist && m_AimAssist->bAssistEnabled() && m_AimAssist->bHasValidTarget();
    const auto look = m_FirePrompt.Update(m_HighlightGuns_bShow && bTarget && m_Guns && m_Guns->bVisible(),
                                          m_Guns && m_Guns->GetFireAllRequested(), Clock::deltaTime, bReleased);
    BindActive(m_HighlightGuns_Root, look != FirePrompt::Look::Hidden);
    BindActive(m_FireGlow, look != FirePrompt::Look::Hidden);
    BindActive(m_HighlightGuns_Pressed, look == FirePrompt::Look::Press);
    BindActive(m_HighlightGuns_Released, look == FirePrompt::Look::Hold);
    // Sent once for each early release, not for each frame without fire.
    if (bReleased) GA::NewDesignEventMain({"CONTROL", "FireButtonAlert", "Battle", std::to_string(GetPilot().level)});
    const bool bCockpit = client() && referenceCamera() &&
                          referenceCamera()->currentCameraStyleId() == GameData::AssetId::CameraSetEntryId::COCKPIT;
    // Waits for the fire prompt to be hidden, so the two do not compete, and its delay counts only
    // in such frames.
    BindActive(m_HighlightCamera_Root, m_CameraPrompt.Update(m_HighlightCamera_bCanShow && bCockpit && m_Guns &&
                                                                 m_CameraGuns && look == FirePrompt::Look::Hidden,
                                                             Clock::deltaTime));
}

} // namespace game

template struct engine::Class<game::UIPage_InputGuns>;
