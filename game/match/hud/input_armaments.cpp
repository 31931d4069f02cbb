/*
 * Shows the armament selected on the flown aircraft and turns presses into launch requests. The
 * page hands the aircraft's Armaments component to the chip whenever the reference object changes,
 * and in each control pass it sets the bomb mode, redraws, ticks and then teaches. A click only
 * sets a flag, which the next tick consumes together with the launch key, so launches are
 * requested in one place. The selection itself lives in Armaments and is read anew for each
 * redraw.
 */
#include "game/match/hud/input_armaments.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/localized_label.h"
#include "game/common/game_input.h"
#include "game/common/measures.h"
#include "game/match/cameras/vehicle_camera.h"
#include "game/match/combat/armaments/armament_kinds.h"
#include "game/match/hud/hud_page.h"
#include "game/match/rules/camera_styles.h"

namespace game {

using Action = GameInput::Action;

void UIElement_Armaments::Visit(Fields& v) {
    v("content", m_Content);
    v("details", m_Details);
    v("bomb", m_BombIcon);
    v("rocket", m_RocketIcon);
    v("button", m_MainButton);
    v("left", m_LeftArrowButton);
    v("right", m_RightArrowButton);
    v("out", m_SlotOut);
    v("count", m_ContentLabel);
    v("weight", m_MainLabel);
    v("level", m_DetailsLabel);
    v("socket", m_SocketLabel);
    v("color", m_DefaultColor);
    v("colorRecharging", m_RechargeColor);
    v("detailsTime", m_DetailsTime);
}
void UIElement_Armaments::OnEnabled() {
    // These listeners last until OnDisabled stops them, so a disabled chip collects no clicks.
    m_WhileEnabled.To(m_MainButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIElement_Armaments::OnMainClicked);
    m_WhileEnabled.To(m_LeftArrowButton, &ZoNGUIButtonHandle::onClickEvent, [this] { Select(-1); });
    m_WhileEnabled.To(m_RightArrowButton, &ZoNGUIButtonHandle::onClickEvent, [this] { Select(1); });
}
void UIElement_Armaments::SetReferenceGo(SceneObject* i_Aircraft) {
    // Without an aircraft the count below becomes 0 and the content is hidden, and UpdateContent
    // returns before it touches a label.
    m_Armaments = i_Aircraft ? i_Aircraft->GetComponent<Armaments>() : nullptr;
    UpdateVisibility();
    UpdateContent();
}
void UIElement_Armaments::SetVisible(bool i_bVisible) {
    m_bVisible = i_bVisible;
    UpdateVisibility();
    UpdateContent();
}
void UIElement_Armaments::SetBombMode(bool i_bBombs) {
    // The page calls this in every control pass; leaving early when nothing changed limits the
    // switch below to the moment the sight opens.
    if (m_bBombAllowedOnly == i_bBombs) return;
    const Armament* selected = m_Armaments ? m_Armaments->selectedArmament() : nullptr;
    // With a rocket selected, opening the sight moves on to a bomb. A bomb that is already
    // selected stays, since stepping on would replace the player's choice. Leaving the sight does
    // not bring the rocket back.
    if (i_bBombs && selected && selected->armamentType() != ArmamentType::Bomb) {
        m_Armaments->SelectNextArmament(ArmamentType::Bomb);
        UpdateContent();
    }
    m_bBombAllowedOnly = i_bBombs;
}
void UIElement_Armaments::ClearActions() {
    // A click that no tick has consumed yet goes too, or it would launch later, perhaps from
    // another aircraft.
    m_bMainButtonClicked = false;
    if (m_Armaments) m_Armaments->ClearLaunchActions();
}
void UIElement_Armaments::Select(int i_Direction) {
    if (!m_Armaments) return;
    const ArmamentType type = m_bBombAllowedOnly ? ArmamentType::Bomb : ArmamentType::None;
    // Only the sign counts: 1 steps forward, anything else back.
    i_Direction > 0 ? m_Armaments->SelectNextArmament(type) : m_Armaments->SelectPrevArmament(type);
    UpdateContent();
}
void UIElement_Armaments::UpdateVisibility() {
    // Hidden counts as having none. A count of 0 turns everything off, 1 shows the content without
    // arrows, and from 2 on there is something to step to.
    const int count = m_Armaments && m_bVisible ? m_Armaments->armamentCount() : 0;
    BindActive(m_Content, count > 0);
    BindActive(m_LeftArrowButton, count > 1);
    BindActive(m_RightArrowButton, count > 1);
}
void UIElement_Armaments::UpdateContent() {
    const Armament* selected = m_Armaments && m_bVisible ? m_Armaments->selectedArmament() : nullptr;
    if (!selected) return;
    // Starts the countdown that UpdateHUD runs down; with the default of 3 the details stay for
    // three seconds after each change.
    m_DetailsTimer = m_DetailsTime;
    Bind(m_SocketLabel, selected->socket()
                            ? UILocalizationUtils::GetLocalizedArmamentSocketName(selected->socket()->id())
                            : std::string());
    auto* bomb = dynamic_cast<const ArmamentBomb*>(selected);
    auto* rocket = dynamic_cast<const ArmamentRocket*>(selected);
    BindActive(m_BombIcon, bomb != nullptr);
    BindActive(m_RocketIcon, rocket != nullptr);
    // The weight comes from the data record of whichever kind the armament is; a missing record
    // gives 0. Anything below 1 is shown as a dash, so 0.5 reads "-" while 250 is formatted as a
    // weight.
    const float weight = bomb && bomb->tdBombMatch()         ? bomb->tdBombMatch()->weight
                         : rocket && rocket->tdRocketMatch() ? rocket->tdRocketMatch()->weight
                                                             : 0;
    Bind(m_MainLabel, weight < 1 ? "-" : UnitConversionUtils::GetWeightString(weight, true));
    Bind(m_DetailsLabel, QLocalization::Get("hud_input_level_short") + " " + std::to_string(selected->level()));
}
void UIElement_Armaments::UpdateHUD() {
    // Counted before the early return, so the details also run out while nothing is selected. It
    // stops at 0 and does not go negative.
    m_DetailsTimer = std::max(m_DetailsTimer - Clock::deltaTime, 0.f);
    BindActive(m_Details, m_DetailsTimer > 0);
    const Armament* selected = m_Armaments ? m_Armaments->selectedArmament() : nullptr;
    if (!selected) return;
    const bool bLoads = selected->bIsMagazineRecharging();
    if (m_MainButton) m_MainButton->SetIsEnabled(!selected->bIsInCooldown() && !bLoads);
    Bind(m_SlotOut, bLoads ? m_RechargeColor : m_DefaultColor);
    if (m_SlotOut) {
        const float whole = selected->ComputeMagazineRechargeTime();
        // The ring fills as the timer runs down: with 10 s in whole and 4 s left it stands at 1 -
        // 4 / 10 = 0.6. A whole of 0 skips the division and shows it full, as it is outside
        // recharging.
        m_SlotOut->SetFillAmount(bLoads && whole > 0 ? 1 - selected->magazineRechargeTimer() / whole : 1);
    }
    // The cast cuts off the fraction: 4.9 s left reads "4 s", and the last second reads "0 s".
    Bind(m_ContentLabel,
         bLoads ? std::to_string(int(selected->magazineRechargeTimer())) + " s" : std::to_string(selected->magazine()));
}
bool UIElement_Armaments::HasBombReady() const {
    // A hidden chip has no bomb ready, in line with Tick, which launches nothing then. The two
    // states tested are the ones that disable the main button.
    const Armament* selected = m_Armaments && m_bVisible ? m_Armaments->selectedArmament() : nullptr;
    return selected && selected->armamentType() == ArmamentType::Bomb && !selected->bIsInCooldown() &&
           !selected->bIsMagazineRecharging();
}
void UIElement_Armaments::Tick() {
    if (!m_Armaments || !m_bVisible) return;
    // The exchange stands first so that the click is used up even when the key goes down in the
    // same frame. The other way round, the key would skip it and the click would launch once more
    // in the next tick.
    if (std::exchange(m_bMainButtonClicked, false) || GameInput::GetButtonDown(Action::ArmamentLaunch)) {
        // Asked before the launch is requested, while the bomb still counts as ready. Rockets do
        // not set the flag, and it is never cleared, so one drop ends the lesson for good.
        m_bHasLaunched |= HasBombReady();
        m_Armaments->SetLaunchSelectedArmamentAction();
    }
    if (GameInput::GetButtonDown(Action::ArmamentPrev))
        Select(-1);
    else if (GameInput::GetButtonDown(Action::ArmamentNext))
        Select(1);
}

void UIPage_InputArmaments::Visit(Fields& v) {
    UIPage_Input::Visit(v);
    v("armaments", m_Armaments);
    v("sight", m_CameraBomb);
    v("sightGlow", m_SightGlow);
    v("sightHint", m_SightHint);
    v("dropGlow", m_DropGlow);
    v("lessonBattles", m_LessonBattles);
    v("sightReach", m_SightReach);
    v("dropReach", m_DropReach);
}
void UIPage_InputArmaments::PreReferenceGoSet() {
    if (!m_Armaments) return;
    // Has to come before the reference is taken away, since ClearActions reaches the old
    // aircraft's launch actions through it.
    m_Armaments->ClearActions();
    m_Armaments->SetReferenceGo(nullptr);
}
void UIPage_InputArmaments::PostReferenceGoSet() {
    if (m_Armaments) m_Armaments->SetReferenceGo(refGo());
}
void UIPage_InputArmaments::OnTakeControl() {
    // Stopping first keeps a second take from adding another listener, with which one press would
    // request the zoom twice.
    m_WhileControlling.Stop();
    m_WhileControlling.To(m_CameraBomb, &UIElement_CameraZoom::onToggleCameraRequestedEvent, [this] {
        if (client()) client()->Fly_RequestZoom();
    });
}
void UIPage_InputArmaments::OnReleaseControl() {
    m_WhileControlling.Stop();
    if (m_Armaments) m_Armaments->ClearActions();
}
void UIPage_InputArmaments::OnControl() {
    using GameData::AssetId::CameraSetEntryId::BOMBER;
    // Read from the camera and not from the button, so the sight is also noticed when something
    // else switched to it.
    const bool bSight = referenceCamera() && referenceCamera()->currentCameraStyleId() == BOMBER;
    if (m_CameraBomb) {
        m_CameraBomb->SetVisible(client() && referenceCamera() && CameraStyles::IsBomber(refGo()) &&
                                 CameraStyles::Zoom(*referenceCamera(), refGo()) == BOMBER);
        m_CameraBomb->SetFocusIn(bSight);
    }
    if (!m_Armaments) return;
    // The mode comes first so that UpdateHUD already draws the bomb it may have switched to. Teach
    // comes last to see a launch made in this tick.
    m_Armaments->SetBombMode(bSight);
    m_Armaments->UpdateHUD();
    m_Armaments->Tick();
    Teach(bSight);
}
void UIPage_InputArmaments::Teach(bool i_bInSight) {
    // Having been in the sight once is enough: from then on bombers are taught the drop, as other
    // aircraft are from the start.
    m_bKnowsSight |= i_bInSight;
    const bool bSightFirst = !m_bKnowsSight && CameraStyles::IsBomber(refGo());
    // The default of 0 lesson battles teaches nothing; 3 would teach with 0, 1 or 2 battles
    // played. The test of refGo has to stand before the target search, which dereferences it.
    const bool bTeaches = client() && refGo() && playedBattles() < m_LessonBattles && !m_Armaments->bHasLaunched() &&
                          m_Armaments->HasBombReady() &&
                          HudPage::HasTargetAhead(*refGo(), bSightFirst ? m_SightReach : m_DropReach);
    BindActive(m_SightGlow, bTeaches && bSightFirst);
    BindActive(m_SightHint, bTeaches && bSightFirst);
    BindActive(m_DropGlow, bTeaches && !bSightFirst);
}

} // namespace game

template struct engine::Class<game::UIElement_Armaments>;
template struct engine::Class<game::UIPage_InputArmaments>;
