#include "game/match/hud/bomb_sight.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "game/match/aircraft/aircraft_animator.h"
#include "game/match/combat/armaments/armaments.h"

namespace game {

void UIPage_BombCameraLayout::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("compass", m_Compass);
    v("bar", m_Bar);
    v("barStep", m_BarStep);
    v("barStepSize", m_BarStepSize);
    v("target", m_Target);
    v("alarm", m_Alarm);
    v("smoothing", m_TargetSmoothing);
}
void UIPage_BombCameraLayout::OnOpen() {
    m_bFresh = true;
    UpdateDropPoint();
}
void UIPage_BombCameraLayout::UpdateDropPoint() {
    if (!referenceGo()) return;
    const AircraftReadings readings = AircraftReadings::Of(*referenceGo());
    if (m_Compass) m_Compass->SetLocalRotation(Quaternion::Euler(0, 0, readings.rollAngle));
    if (m_Bar) m_Bar->SetLocalPosition({0, m_BarStepSize * readings.pitchAngle / m_BarStep, 0});
    auto* armaments = referenceGo()->GetComponent<Armaments>();
    const Vector3 drop = armaments ? armaments->ComputeGenericDropPoint() : Vector3();
    const bool bKnown = drop != Vector3(); // the bomb comes down somewhere
    BindActive(m_Target, bKnown);
    BindActive(m_Alarm, false);
    if (!m_Target || !bKnown) return;
    Vector3 place = PlaceOnScreen(drop).place;
    const Vector3 before = m_Target->transform().localPosition();
    if (!std::exchange(m_bFresh, false) && m_TargetSmoothing > 0)
        place = before + (place - before) * (1 - std::exp2(-Clock::deltaTime / m_TargetSmoothing));
    m_Target->transform().SetLocalPosition(place);
    BindActive(m_Alarm, place.magnitude() > 0.2f * float(m_Target->width()));
}

} // namespace game

template struct engine::Class<game::UIPage_BombCameraLayout>;
