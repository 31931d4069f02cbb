/*
 * Places the sight on the screen and colours it after what the guns would hit. A change of
 * aircraft looks up its guns and aim assistance and deals the guns out to the heat arcs; after
 * that each late tick projects the point where the bullets meet. Only if that point can be seen
 * does it go on to the colour, the arcs and the precision widget, which rely on the checks made
 * for the position.
 */
#include "game/match/hud/target_page.h"

#include "engine/objects/fields.h"
#include "engine/render/camera.h"
#include "game/match/ai/aim_assist.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/aircraft/prediction.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_groups.h"
#include "game/titledata/hangar/equipment.h"

namespace game {

void UIElement_Target_OverheatFeedback::Visit(Fields& v) {
    v("front", m_Feedback_Front);
    v("range", m_FillRange);
    v("heat", m_Gradient);
}
void UIElement_Target_OverheatFeedback::SetReferenceMachineGun(Gun* i_Gun) {
    m_ReferenceGun = i_Gun;
    object().SetActive(i_Gun != nullptr);
    // Brings the arc up to date at once, so that the heat of the former gun is not seen on the new
    // one.
    UpdateHUD();
}
void UIElement_Target_OverheatFeedback::UpdateHUD() {
    if (!m_Feedback_Front) return;
    const float heat = m_ReferenceGun ? HeatOf(*m_ReferenceGun) : 0;
    // With a range of 0.25 to 0.5, a heat of 0.5 fills the arc to 0.375.
    m_Feedback_Front->SetFillAmount(Lerp(m_FillRange.x, m_FillRange.y, heat));
    if (!m_Gradient.keys.empty())
        m_Feedback_Front->SetColor(m_Gradient.Evaluate(heat).WithAlpha(m_Feedback_Front->color().a));
}

void UIPage_Target::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("content", m_Content);
    v("target", m_TargetSprite);
    v("autoAimColor", m_AutoAimColor);
    v("unitColor", m_UnitColor);
    v("overheat", m_OverheatFeedbacks);
    v("precision", m_GunsPrecision);
    v("fallbackTime", m_FallbackPredictionTime);
    v("colorsWithoutAim", m_bColorCanChangeWithoutAutoAim);
}
void UIPage_Target::OnAwakeCallback() {
    // Has to be read before the first refresh writes its own colour into the sprite; afterwards
    // the colour to go back to would be lost.
    if (m_TargetSprite) m_OriginalColor = m_TargetSprite->color();
    const PTD_GunsConfig& guns = *GamePlayFab::Get<PTD_GunsConfig>();
    m_bGunsPrecisionEnabled = guns.bUnifiedPrecisionLogic && guns.bShowPrecisionWidget;
    if (m_GunsPrecision) m_GunsPrecision->SetMinPrecision(guns.minPrecision);
}
void UIPage_Target::OnReferencesChanged() {
    m_Guns = referenceGo() ? referenceGo()->GetComponent<Guns>() : nullptr;
    auto* assists = referenceGo() ? referenceGo()->GetComponent<AircraftAssists>() : nullptr;
    m_AimAssist = assists ? assists->GetAssistByType<AircraftAimAssist>() : nullptr;
    for (size_t i = 0; i < m_OverheatFeedbacks.size(); ++i) {
        // Arcs are matched to guns by index. With four arcs and two guns the last two get none,
        // and hide themselves.
        const bool bGun = m_Guns && i < m_Guns->machineGuns().size();
        if (m_OverheatFeedbacks[i])
            m_OverheatFeedbacks[i]->SetReferenceMachineGun(bGun ? m_Guns->machineGuns()[i].gun.get() : nullptr);
    }
}
void UIPage_Target::Refresh() {
    const bool bSeen = UpdatePosition();
    BindActive(m_Content, bSeen);
    // The steps below use the guns and the followed object without asking again, so they must not
    // run if the position failed.
    if (!bSeen) return;
    UpdateColor();
    for (const auto& feedback : m_OverheatFeedbacks)
        if (feedback) feedback->UpdateHUD();
    UpdateGunsPrecision();
}
bool UIPage_Target::UpdatePosition() {
    const auto* physics = referenceGo() ? referenceGo()->GetComponent<AircraftPhysics>() : nullptr;
    if (!m_Content || !m_Guns || !camera() || !physics) return false;
    if (physics->aircraftState().settings.simulationMode == AircraftSimulationMode::Disabled) return false;
    const Vector3 seen = camera()->WorldToViewport(m_Guns->convergencePosition());
    // A point behind the camera would still be projected to some place on the screen, where the
    // sight would mislead.
    if (seen.z <= 0) return false;
    const Vector2 place = ViewportPositionToWidgetPosition({seen.x, seen.y});
    m_Content->transform().SetLocalPosition({place.x, place.y, m_Content->transform().localPosition().z});
    return true;
}
void UIPage_Target::UpdateColor() {
    const bool bHelps = !gameMode() || gameMode()->bAimAssist(); // aces see for themselves what they aim at
    Color color = m_OriginalColor;
    // While the assistance is on it alone decides: without a target the sight keeps its original
    // colour, even over an enemy unit. Units count only when it is off, and the search through
    // them comes last since it is the dearest check.
    if (m_AimAssist && m_AimAssist->bAssistEnabled()) {
        if (m_AimAssist->bHasValidTarget()) color = m_AutoAimColor;
    } else if (m_AimAssist && bHelps && m_bColorCanChangeWithoutAutoAim && IsAimingToOpponentUnit()) {
        color = m_UnitColor;
    }
    Bind(m_TargetSprite, color);
}
bool UIPage_Target::IsAimingToOpponentUnit() const {
    for (int i = 0; i < UnitManager::unitGroupCountMain(); ++i) {
        const UnitGroup* group = UnitManager::GetUnitGroupByIndexMain(i);
        for (int k = 0; group && k < group->unitCount(); ++k) {
            const Unit* unit = group->GetUnit(k);
            // Whatever is not on the own side counts, not only declared opponents.
            if (!unit || !unit->bIsAlive() || SideOf(unit->object()) == Side::Own) continue;
            const Vector3 half = unit->bounds().extents;
            // The smallest extent serves as the radius: extents of 4, 2 and 6 are tested as a ball
            // of 2, so a long, flat unit does not light up the sight beside its middle.
            if (AircraftAIUtils::CanHit(m_Guns.get(), unit->bounds().center, std::min({half.x, half.y, half.z})))
                return true;
        }
    }
    return false;
}
void UIPage_Target::UpdateGunsPrecision() {
    if (!m_GunsPrecision) return;
    // What the assistance aims at goes before what it has merely as its target.
    SceneObject* target = !m_AimAssist                 ? nullptr
                          : m_AimAssist->aimTargetGo() ? m_AimAssist->aimTargetGo()
                                                       : m_AimAssist->targetGo();
    float precision = 0;
    bool bShow = m_bGunsPrecisionEnabled && target && !m_Guns->machineGuns().empty();
    if (bShow) {
        // Measured to where the target is expected, not to where it is, as that is the distance
        // the bullets have to fly.
        const Vector3 place = PlaceToAimAt(*referenceGo(), *target, m_FallbackPredictionTime);
        const float distance = Distance(m_Guns->convergenceSource().position(), place);
        // The guns may still have no answer for this distance; the widget is then hidden rather
        // than shown with a precision of 0.
        bShow = m_Guns->ComputeMachineGunsPrecisionAtDistance(distance, false, precision);
    }
    m_GunsPrecision->SetVisible(bShow);
    if (bShow) m_GunsPrecision->SetCurrentPrecision(precision);
}

} // namespace game

template struct engine::Class<game::UIElement_Target_OverheatFeedback>;
template struct engine::Class<game::UIPage_Target>;
