/*
 * Draws the state of the followed aircraft and the direction of its last hit. Three of the pages
 * read the aircraft's components anew in each tick and bind the result to their widgets; the gauge
 * also remembers the last numbers it printed, to spare making texts. The damage arrow waits for an
 * event of the aircraft's health instead, which it hears only while it is open, and its tick
 * merely fades what the event has shown. A missing aircraft or component is a normal case here,
 * not an error.
 */
#include "game/match/hud/state_pages.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "engine/time/clock.h"
#include "game/common/game_options.h"
#include "game/common/measures.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/aircraft_animator.h"
#include "game/match/hud/threats.h"

namespace game {

void UIPage_Gauge::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("speed", m_SpeedLabel);
    v("altitude", m_AltimetryLabel);
    v("altitudeColors", m_AltimetryLabelGradient);
    v("throttle", m_Throttle);
}
void UIPage_Gauge::OnOpen() {
    // Refresh clamps the speed at 0, so -1 matches no speed and its text is made again even if the
    // number stayed the same.
    m_ShownSpeed = m_ShownAltitude = -1;
    Refresh();
}
void UIPage_Gauge::Refresh() {
    const auto* aircraft = referenceGo() ? referenceGo()->GetComponent<Aircraft>() : nullptr;
    const AircraftReadings r = referenceGo() ? AircraftReadings::Of(*referenceGo()) : AircraftReadings();
    const float speed = std::max(r.speed, 0.f);
    // Finer than what is read, so that it is right, and texts are still made only now and then.
    if (const int now = int(speed * 10); std::exchange(m_ShownSpeed, now) != now)
        Bind(m_SpeedLabel, UnitConversionUtils::GetSpeedKmHString(speed, true));
    if (const int now = int(r.altitude * 10); std::exchange(m_ShownAltitude, now) != now)
        Bind(m_AltimetryLabel, UnitConversionUtils::GetLengthString(r.altitude, true));
    // The texts above need only the readings. Colour and throttle need the aircraft itself, and
    // keep their last state without it.
    if (!aircraft) return;
    const float best = aircraft->settings().maxAltitude;
    // The colour follows the height above the sea, not the one in the text: 500 with a best of
    // 2000 takes the gradient at 0.25, and anything over 2000 stays at its end. A best of 0 must
    // not be divided by, and takes the start.
    if (m_AltimetryLabel && !m_AltimetryLabelGradient.keys.empty())
        Bind(m_AltimetryLabel,
             m_AltimetryLabelGradient.Evaluate(best > 0 ? Clamp01(r.altitudeFromSeaLevel / best) : 0));
    if (m_Throttle && aircraft->aircraftPhysics())
        Bind(m_Throttle, aircraft->aircraftPhysics()->aircraftState().simulation.actualThrottle);
}

void UIPage_Healthbar::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("bar", m_Healthbar);
    v("colors", m_Colors);
}
void UIPage_Healthbar::OnTick() {
    auto* health = referenceGo() ? referenceGo()->GetComponent<EntityHealth>() : nullptr;
    const float part = health ? health->currentHealthPercentage() : 0;
    BindActive(m_Healthbar, health != nullptr);
    Bind(m_Healthbar, part);
    if (m_Healthbar && !m_Colors.keys.empty()) Bind(m_Healthbar->foreground, m_Colors.Evaluate(part));
}

void UIPage_AircraftPartDamageIndicator::Part::Visit(Fields& v) {
    v("id", id);
    v("sprite", sprite);
}
void UIPage_AircraftPartDamageIndicator::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("silhouette", m_SilhouetteRoot);
    v("parts", m_Parts);
    v("damage", m_DamageGradient);
}
void UIPage_AircraftPartDamageIndicator::OnReferencesChanged() {
    const auto* aircraft = referenceGo() ? referenceGo()->GetComponent<Aircraft>() : nullptr;
    if (aircraft)
        for (const Part& part : m_Parts)
            if (part.sprite)
                part.sprite->SetTexture(Assets::Load<Texture>("aircraft/" + aircraft->entityId() + "/parts").get());
    Refresh();
}
void UIPage_AircraftPartDamageIndicator::Refresh() {
    auto* health = referenceGo() ? referenceGo()->GetComponent<EntityHealth>() : nullptr;
    bool bHurt = false;
    for (const Part& part : m_Parts) {
        const auto* state = health ? health->GetEntityPartById(part.id) : nullptr;
        // A part with 0.75 of its health left takes the gradient at 0.25. One that the health does
        // not know counts as whole.
        const float damage = state ? 1 - state->currentHealthPercentage() : 0;
        Bind(part.sprite, m_DamageGradient.Evaluate(damage));
        bHurt |= damage > 0;
    }
    BindActive(m_SilhouetteRoot, bHurt); // it says nothing before
}

void UIPage_DamageIndicator::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("pivot", m_Pivot);
    v("time", m_Showtime);
}
// Starts afresh whenever the aircraft changes or the page opens or closes. The old connection goes
// first, so that hits on the former aircraft no longer turn the arrow, and an arrow that is still
// fading goes with it.
void UIPage_DamageIndicator::Listen() {
    m_WhileOpen.Stop();
    m_Shown.Reset();
    BindActive(m_Pivot, false);
    auto* health = m_bOpened && referenceGo() ? referenceGo()->GetComponent<EntityHealth>() : nullptr;
    if (health) m_WhileOpen.To(health->onEntityDamagedEvent(), this, &UIPage_DamageIndicator::OnEntityDamaged);
}
void UIPage_DamageIndicator::OnReferencesChanged() {
    Listen();
}
void UIPage_DamageIndicator::OnOpen() {
    m_bOpened = true;
    Listen();
}
void UIPage_DamageIndicator::OnClose() {
    m_bOpened = false;
    Listen();
}
void UIPage_DamageIndicator::OnTick() {
    if (!m_Shown.bStarted() || m_Shown.bEnded()) return;
    m_Shown.Update(Clock::deltaTime);
    // The step that ends the time also hides the arrow. Until then it fades evenly: after a
    // quarter of the time its alpha is 0.75.
    BindActive(m_Pivot, !m_Shown.bEnded());
    if (m_Pivot) m_Pivot->SetAlpha(1 - m_Shown.timeNormalized());
}
void UIPage_DamageIndicator::OnEntityDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                                             const EntityDamagedEventParams& i_Params) {
    if (GameOptions::option_ShowThreatMarkersMain()) return; // they tell it better
    if (i_Params.damageType == DamageType::Collision || i_Params.damageType == DamageType::Water) return;
    const SceneObject* source = i_Source.GetSourceGo();
    if (!source || !referenceGo() || !m_Pivot) return;
    const Transform& own = referenceGo()->transform();
    const Vector3 offset = source->transform().position() - own.position();
    // Less than 0.01 to the side gives no direction worth showing, so an arrow that is already
    // there stays as it is.
    if (offset.x * offset.x + offset.z * offset.z < 1e-4f) return; // from straight above or below
    m_Shown.SetTimeLimit(m_Showtime).Start();
    BindActive(m_Pivot, true);
    // The angle grows to the right. Flying along +z and hit from +x it is 90 degrees, which turns
    // the pivot by -90.
    const float angle = UIPage_ThreatMarkers::AngleTo(own.forward(), offset);
    m_Pivot->transform().SetLocalRotation(Quaternion::Euler(0, 0, -angle * c_RadToDeg));
}

} // namespace game

template struct engine::Class<game::UIPage_Gauge>;
template struct engine::Class<game::UIPage_Healthbar>;
template struct engine::Class<game::UIPage_AircraftPartDamageIndicator>;
template struct engine::Class<game::UIPage_DamageIndicator>;
