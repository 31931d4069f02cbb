#include "game/match/hud/state_pages.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/text/text.h"
#include "engine/ui/pointer.h"
#include "framework/ui/ui_element.h"
#include "game/common/measures.h"
#include "game/match/aircraft/aircraft_animator.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/teams.h"

namespace game {

void UIPage_Gauge::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("speed", m_SpeedLabel);
    v("altitude", m_AltimetryLabel);
    v("heading", m_HeadingLabel);
    v("sight", m_Sight);
    v("sightDistance", m_SightDistance);
}
void UIPage_Gauge::Refresh() {
    AircraftReadings r = referenceGo() ? AircraftReadings::Of(*referenceGo()) : AircraftReadings();
    UIBinder::Bind(m_SpeedLabel, UnitConversionUtils::GetSpeedKmHString(std::max(r.speed, 0.f), true));
    UIBinder::Bind(m_AltimetryLabel, UnitConversionUtils::GetLengthString(r.altitude, true));
    UIBinder::Bind(m_HeadingLabel, Format("{0:000}°", int(r.heading + 0.5f) % 360));
}
void UIPage_Gauge::OnLateTick() { // the camera stands where it will be drawn from
    Camera* camera = Camera::main();
    if (!m_Sight || !referenceGo() || !camera) return;
    const Transform& plane = referenceGo()->transform();
    Vector3 seen = camera->WorldToScreen(plane.position() + plane.forward() * m_SightDistance);
    m_Sight->object().SetActive(seen.z > 0);
    if (seen.z > 0) m_Sight->transform().SetPosition(Pointer::WorldAt({seen.x, seen.y}));
}

void UIPage_AircraftMarkers::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("marker", m_Template);
    v("allyMarker", m_AllyTemplate);
    v("range", m_Range);
}
SceneObject* UIPage_AircraftMarkers::MarkerAt(bool i_bAlly, size_t i_Index) {
    auto& markers = m_Markers[i_bAlly];
    const Ref<SceneObject>& original = i_bAlly && m_AllyTemplate ? m_AllyTemplate : m_Template;
    while (markers.size() <= i_Index) markers.push_back(Instantiate(*original, original->parent()));
    return markers[i_Index].get();
}
static std::string TeamOf(const SceneObject& i_Object) {
    auto* team = i_Object.GetComponent<TeamComponent>();
    return team ? team->teamName() : "";
}
void UIPage_AircraftMarkers::OnLateTick() {
    Camera* camera = Camera::main();
    size_t shown[2] = {};
    for (int i = 0; camera && m_Template && referenceGo() && i < AircraftManager::aircraftCountMain(); ++i) {
        Aircraft* other = AircraftManager::GetAircraftMain(i);
        if (!other || referenceGo() == &other->object() || !EntityHealth::IsAlive(&other->object())) continue;
        const Vector3& place = other->transform().position();
        const float distance = Distance(place, referenceGo()->transform().position());
        const Vector3 seen = camera->WorldToScreen(place);
        if (distance > m_Range || seen.z <= 0) continue;
        const std::string team = TeamOf(*referenceGo());
        const bool bAlly = !team.empty() && team == TeamOf(other->object());
        SceneObject* marker = MarkerAt(bAlly, shown[bAlly]++);
        marker->SetActive(true);
        marker->transform().SetPosition(Pointer::WorldAt({seen.x, seen.y}));
        if (SceneObject* label = marker->Find("Distance"))
            UIBinder::Bind(label->GetComponent<TextLabel>(),
                           UnitConversionUtils::GetNauticalLengthString(distance, true, "F1"));
    }
    for (int kind : {0, 1})
        for (size_t i = shown[kind]; i < m_Markers[kind].size(); ++i) UIBinder::BindActive(m_Markers[kind][i], false);
}

void UIPage_Healthbar::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("bar", m_Healthbar);
}
void UIPage_Healthbar::OnTick() {
    auto* health = referenceGo() ? referenceGo()->GetComponent<EntityHealth>() : nullptr;
    UIBinder::BindActive(m_Healthbar, health != nullptr);
    UIBinder::Bind(m_Healthbar, health ? health->currentHealthPercentage() : 0);
}

} // namespace game

template struct engine::Class<game::UIPage_Gauge>;
template struct engine::Class<game::UIPage_Healthbar>;
template struct engine::Class<game::UIPage_AircraftMarkers>;
