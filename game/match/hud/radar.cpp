/*
 * Each tick takes the heading of the reference aircraft first, then sets the blips of aircraft,
 * ground objectives and coming waves relative to it. Put turns a world place into an offset, Place
 * turns that into a spot on the disc, and the two curves make the blip's scale and alpha from how
 * far outside it lies. The heading is kept in m_Heading, which Put reads, so it must be fresh
 * before any blip is placed.
 */
#include "game/match/hud/radar.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "game/common/game_input.h"
#include "game/common/measures.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/places/group_objective.h"
#include "game/match/hud/waves_page.h"
#include "game/match/modes/waves.h"

namespace game {

void UIElement_RadarObject::Visit(Fields& v) {
    v("friend", m_Friend);
    v("enemy", m_Enemy);
    v("pin", m_Pin);
}
void UIElement_RadarObject::SetSide(Side i_Side, const Color& i_Color) {
    // Whatever is not an enemy gets the friend's shape. Both shapes take the color, but just one
    // is active.
    BindActive(m_Friend, i_Side != Side::Enemy);
    BindActive(m_Enemy, i_Side == Side::Enemy);
    Bind(m_Friend, i_Color);
    Bind(m_Enemy, i_Color);
}
void UIElement_RadarObject::SetHeading(float i_Degrees) {
    transform().SetLocalRotation(Quaternion::Euler(0, 0, i_Degrees));
}
void UIElement_RadarObject::SetLook(float i_Scale, float i_Alpha) {
    transform().SetLocalScale(Vector3::One() * i_Scale);
    if (auto* widget = GetComponent<Visual>()) widget->SetAlpha(i_Alpha);
}

void UIPage_Radar::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("radiuses", m_RadarRadiuses);
    v("radiusIndex", m_RadarRadiusIndex);
    v("defaultRadius", m_RadarDefaultRadius);
    v("maxFactor", m_RadarRadiusMaxDistanceFactor);
    v("available", m_AvailableRadarSizeFactor);
    v("button", m_RadarButton);
    v("aircraft", m_AircraftTemplate);
    v("ground", m_GroundTemplate);
    v("signal", m_SignalTemplate);
    v("aircrafts", m_NumAircrafts);
    v("grounds", m_NumGround);
    v("outsideScale", m_OutOfRadarScaleCurve);
    v("outsideAlpha", m_OutOfRadarAlphaCurve);
    v("back", m_RadarBack);
    v("blips", m_RadarObjectivesRoot);
    v("range", m_Range);
    v("bossColor", m_BossColor);
}
void UIPage_Radar::OnAwakeCallback() {
    m_Aircrafts.Make(m_AircraftTemplate, m_NumAircrafts);
    m_Ground.Make(m_GroundTemplate, m_NumGround);
    m_Signals.Make(m_SignalTemplate, m_NumSignals);
}
void UIPage_Radar::OnEnableCallback() {
    // The button and the zoom key in OnTick end in the same method; OnDisableCallback stops this
    // listening.
    m_WhileEnabled.To(m_RadarButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIPage_Radar::ChangeRadarRadius);
}

float UIPage_Radar::HeadingOf(const SceneObject* i_Object) {
    const Vector3 ahead = i_Object ? i_Object->transform().forward() : Vector3(0, 0, 1);
    // atan2 of x over z grows clockwise from +z, so the minus makes it counter-clockwise: facing
    // -x gives 90. Without an object the heading is 0.
    return Repeat(-std::atan2(ahead.x, ahead.z) * c_RadToDeg, 360);
}
UIPage_Radar::Spot UIPage_Radar::Place(Vector2 i_Offset, float i_Heading, float i_Radius, float i_MaxFactor,
                                       float i_HalfWidth) {
    const float distance = i_Offset.magnitude(), band = i_Radius * (i_MaxFactor - 1);
    // In the very middle there is no direction, and the division below would fail.
    if (distance <= 0) return {};
    const float turn = -i_Heading * c_DegToRad, c = std::cos(turn), s = std::sin(turn);
    // The length becomes a share of the half width, at most the whole. With heading 270, radius
    // 3500 and half width 100, an offset of (1750, 0) shrinks to (50, 0) and turns to (0, 50):
    // straight ahead.
    const Vector2 out = i_Offset * (std::min(distance / i_Radius, 1.f) * i_HalfWidth / distance);
    // With a factor of 1.5 the band outside is 1750 wide, so a distance of 4375 gives 0.5. Without
    // a band nothing counts as beyond.
    return {{out.x * c - out.y * s, out.x * s + out.y * c}, band > 0 ? Clamp01((distance - i_Radius) / band) : 0};
}

float UIPage_Radar::ComputeRadarRadius() const {
    const bool bZoom = m_RadarRadiusIndex >= 0 && m_RadarRadiusIndex < int(m_RadarRadiuses.size());
    // An index outside the list falls back to the default radius. The floor keeps Place from
    // dividing by zero.
    return std::max(bZoom ? m_RadarRadiuses[size_t(m_RadarRadiusIndex)] : m_RadarDefaultRadius, 0.01f);
}
void UIPage_Radar::ChangeRadarRadius() {
    const int last = int(m_RadarRadiuses.size()) - 1;
    // Three ranges go 0, 1, 2, 0. With an empty list the index stays 0, and ComputeRadarRadius
    // takes the default.
    m_RadarRadiusIndex = m_RadarRadiusIndex < 0 || m_RadarRadiusIndex >= last ? 0 : m_RadarRadiusIndex + 1;
}
void UIPage_Radar::OnTick() {
    if (GameInput::GetButtonDown(GameInput::Action::RadarZoom)) ChangeRadarRadius();
    UpdateRadar();
}
void UIPage_Radar::Put(UIElement_RadarObject& o_Blip, const Vector3& i_Place) const {
    // There are no checks for null here: the callers make sure of the reference aircraft, and
    // UpdateRadar of the root.
    const Vector3 offset = i_Place - referenceGo()->transform().position();
    const float half = float(m_RadarObjectivesRoot->width()) / 2 * m_AvailableRadarSizeFactor;
    // World z becomes up on the radar; the height is left out.
    const Spot spot =
        Place({offset.x, offset.z}, m_Heading, ComputeRadarRadius(), m_RadarRadiusMaxDistanceFactor, half);
    o_Blip.transform().SetLocalPosition({spot.place.x, spot.place.y, 0});
    o_Blip.SetLook(m_OutOfRadarScaleCurve.Evaluate(spot.beyond), m_OutOfRadarAlphaCurve.Evaluate(spot.beyond));
}
void UIPage_Radar::UpdateRadar() {
    m_Heading = HeadingOf(referenceGo());
    if (m_RadarBack) m_RadarBack->SetLocalRotation(Quaternion::Euler(0, 0, -m_Heading));
    if (!m_RadarObjectivesRoot) return;
    // The label is written only when the radius changes; OnOpen sets -1 to force it.
    if (const float radius = ComputeRadarRadius(); std::exchange(m_ShownRadius, radius) != radius)
        Bind(m_Range, UnitConversionUtils::GetNauticalLengthString(radius, true, "F1"));
    m_Aircrafts.Begin();
    m_Ground.Begin();
    if (referenceGo()) {
        ForEachAircraft([&](Aircraft& i_Aircraft) {
            UIElement_RadarObject* blip = m_Aircrafts.Show(&i_Aircraft);
            if (!blip) return;
            const Side side = SideOf(i_Aircraft.object());
            Put(*blip, i_Aircraft.transform().position());
            blip->SetSide(side, i_Aircraft.settings().bIsWaveBoss ? m_BossColor : ColorOf(side));
            // Relative to the own nose, which points up: 90 against an own heading of 270 gives
            // -180, an aircraft flying the opposite way.
            blip->SetHeading(HeadingOf(&i_Aircraft.object()) - m_Heading);
        });
        ForEachObjective([&](const Seen& i_Seen) {
            UIElement_RadarObject* blip = m_Ground.Show(i_Seen.objective);
            if (!blip) return;
            Put(*blip, i_Seen.objective->transform().position());
            if (blip->pin()) Show(*blip->pin(), i_Seen);
        });
    }
    m_Aircrafts.End();
    m_Ground.End();
    UpdateSignals();
}
void UIPage_Radar::UpdateSignals() {
    m_Signals.Begin();
    const IncomingWaves next = IncomingWaves::Find(gameMode(), m_DisplayNextWaveSignalThreshold);
    if (next.group && referenceGo()) {
        // The address of the wave is the key of its signal, and its spawn point is the place.
        for (const Wave& wave : next.group->waves)
            if (UIElement_RadarObject* signal = m_Signals.Show(&wave)) Put(*signal, wave.spawnPoint);
    }
    m_Signals.End();
}

} // namespace game

template struct engine::Class<game::UIElement_RadarObject>;
template struct engine::Class<game::UIPage_Radar>;
