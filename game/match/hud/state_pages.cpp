#include "game/match/hud/state_pages.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/text/text.h"
#include "engine/ui/pointer.h"
#include "framework/ui/ui_element.h"
#include "game/common/game_options.h"
#include "game/match/aircraft/aircraft_animator.h"

namespace game {

void UIPage_Gauge::Visit(Fields& v) {
    ZoNGUIPage::Visit(v);
    v("speed", m_SpeedLabel), v("altitude", m_AltimetryLabel), v("heading", m_HeadingLabel), v("sight", m_Sight), v("sightDistance", m_SightDistance);
}
void UIPage_Gauge::Refresh() {
    AircraftReadings r = m_Aircraft ? AircraftReadings::Of(*m_Aircraft) : AircraftReadings();
    bool bMetric = GameOptions::option_bUseMetricSystemMain();
    UIBinder::Bind(m_SpeedLabel, Format("{0:F0} {1}", std::max(r.speed, 0.f) * (bMetric ? 1 : 0.539957f), bMetric ? "km/h" : "kn"));
    UIBinder::Bind(m_AltimetryLabel, Format("{0:F0} {1}", r.altitude * (bMetric ? 1 : 3.28084f), bMetric ? "m" : "ft"));
    UIBinder::Bind(m_HeadingLabel, Format("{0:000}°", int(r.heading + 0.5f) % 360));
}
void UIPage_Gauge::OnLateTick() { // the camera stands where it will be drawn from
    Camera* camera = Camera::main();
    if (!m_Sight || !m_Aircraft || !camera) return;
    const Transform& plane = m_Aircraft->transform();
    Vector3 seen = camera->WorldToScreen(plane.position() + plane.forward() * m_SightDistance);
    m_Sight->object().SetActive(seen.z > 0);
    if (seen.z > 0) m_Sight->transform().SetPosition(Pointer::WorldAt({seen.x, seen.y}));
}

void UIPage_Healthbar::Visit(Fields& v) {
    ZoNGUIPage::Visit(v);
    v("bar", m_Healthbar);
}
void UIPage_Healthbar::SetReferenceGo(SceneObject* i_Aircraft) { m_Health = i_Aircraft ? i_Aircraft->GetComponent<EntityHealth>() : nullptr; }
void UIPage_Healthbar::OnTick() {
    UIBinder::BindActive(m_Healthbar, bool(m_Health));
    UIBinder::Bind(m_Healthbar, m_Health ? m_Health->currentHealthPercentage() : 0);
}

} // namespace game

template struct engine::Class<game::UIPage_Gauge>;
template struct engine::Class<game::UIPage_Healthbar>;
