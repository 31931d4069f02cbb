/*
 * Finds out who aims at the followed aircraft and keeps a marker turned towards each of them while
 * markers last. In every tick the page marks its known threats as past, lets aircraft and units
 * that aim at it renew theirs, and then turns and steps the markers; those not renewed fade out
 * before they leave the list. Hits come in between through the health's event and light up a
 * marker with the attacker's name. The markers are made once and lent to threats, so a marker
 * belongs to one threat at a time.
 */
#include "game/match/hud/threats.h"

#include "engine/objects/fields.h"
#include "engine/render/camera.h"
#include "engine/time/clock.h"
#include "game/common/game_options.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/prediction.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/places/unit.h"

namespace game {

void UIElement_ThreatMarker::Visit(Fields& v) {
    v("root", m_Root);
    v("arc", m_Arc);
    v("aircraft", m_AircraftIcon);
    v("unit", m_UnitIcon);
    v("flak", m_FlakIcon);
    v("name", m_Name);
    v("nameRadius", m_NameRadius);
    v("fadeIn", m_FadeInTime);
    v("fadeOut", m_FadeOutTime);
    v("highlight", m_HighlightDuration);
    v("blendTime", m_ColorBlendTime);
    v("color", m_DefaultColor);
    v("firingColor", m_FiringColor);
}
void UIElement_ThreatMarker::Highlight(const std::string& i_Name) {
    // Only sets the time and the name. The next Step raises the marker to full alpha and firing
    // colour, whatever state it was in.
    m_HighlightTimer = m_HighlightDuration;
    Bind(m_Name, i_Name);
}
void UIElement_ThreatMarker::SetAngle(float i_Radians) {
    m_Angle = i_Radians;
    const float degrees = i_Radians * c_RadToDeg;
    if (m_Root) m_Root->transform().SetLocalRotation(Quaternion::Euler(0, 0, -degrees));
    // The icons turn back by what the root has turned: at 45 degrees the root has -45 and an icon
    // 45, which cancel out.
    for (const auto& icon : {m_AircraftIcon, m_UnitIcon, m_FlakIcon})
        if (icon) icon->transform().SetLocalRotation(Quaternion::Euler(0, 0, degrees)); // they stand upright
}
void UIElement_ThreatMarker::SetThreatType(ThreatType i_Type) {
    BindActive(m_AircraftIcon, i_Type == ThreatType::Aircraft);
    BindActive(m_UnitIcon, i_Type == ThreatType::Unit);
    BindActive(m_FlakIcon, i_Type == ThreatType::Flak);
}
// Ends at once, without a fade, so that the marker carries nothing of its last threat over to the
// next.
void UIElement_ThreatMarker::Clear() {
    m_bVisible = false;
    m_HighlightTimer = m_CurrentAlpha = m_CurrentColorBlendFactor = 0;
    SetAngle(0);
    SetThreatType(ThreatType::None);
    Show();
}
void UIElement_ThreatMarker::Step(float i_DeltaTime) {
    if (m_HighlightTimer > 0) {
        // While the highlight lasts it overrules the fade, even for a marker that is no longer
        // wanted. The timer is lowered only afterwards, so even a very short highlight is seen for
        // one step.
        m_CurrentAlpha = m_CurrentColorBlendFactor = 1;
    } else {
        // With a fade of 0.5 s, a step of 0.1 s changes alpha by 0.2. The lower limit keeps a time
        // of 0 from dividing by 0 and makes it practically instant.
        const float fade = i_DeltaTime / std::max(m_bVisible ? m_FadeInTime : m_FadeOutTime, 0.01f);
        m_CurrentAlpha = Clamp01(m_CurrentAlpha + (m_bVisible ? fade : -fade));
        m_CurrentColorBlendFactor =
            Clamp01(m_CurrentColorBlendFactor - i_DeltaTime / std::max(m_ColorBlendTime, 0.01f));
    }
    m_HighlightTimer = std::max(m_HighlightTimer - i_DeltaTime, 0.f);
    Show();
}
void UIElement_ThreatMarker::ShowName() {
    BindActive(m_Name, m_CurrentColorBlendFactor > 0 && m_CurrentAlpha > 0);
    if (!m_Name || !m_Name->object().activeSelf()) return;
    const Vector2 out(std::sin(m_Angle), std::cos(m_Angle)), half = m_Name->printedSize() / 2;
    // Moves the name outwards by as much of its box as lies in that direction, so that it does not
    // reach into the circle. With a radius of 100 and a name of 80 by 20, its middle is at 140 to
    // the right but at 110 at the top.
    m_Name->transform().SetLocalPosition(out * (m_NameRadius + std::abs(out.x) * half.x + std::abs(out.y) * half.y));
    m_Name->SetAlpha(m_CurrentColorBlendFactor);
}
// First come, first served: a name that overlaps one already in the list is hidden, and takes no
// room from those after it. It is not lost, as ShowName switches it on again with the next Step;
// so this has to be called after Step, not before.
void UIElement_ThreatMarker::KeepNameOff(std::vector<Rect>& io_Taken) {
    if (!m_Name || !m_Name->object().activeSelf()) return;
    const Vector3 place = m_Name->transform().localPosition();
    const Vector2 size = m_Name->printedSize();
    const Rect box{place.x - size.x / 2, place.y - size.y / 2, size.x, size.y};
    const bool bFree = std::ranges::none_of(io_Taken, [&](const Rect& i_Other) { return i_Other.Overlaps(box); });
    BindActive(m_Name, bFree);
    if (bFree) io_Taken.push_back(box);
}
void UIElement_ThreatMarker::Show() {
    BindActive(m_Root, m_CurrentAlpha > 0);
    ShowName();
    // The root is off by now, so colours would not be seen.
    if (m_CurrentAlpha <= 0) return;
    m_Root->SetAlpha(m_CurrentAlpha);
    const Color color = Lerp(m_DefaultColor, m_FiringColor, m_CurrentColorBlendFactor);
    for (const auto& part : {m_Arc, m_AircraftIcon, m_UnitIcon, m_FlakIcon}) Bind(part, color);
}

void UIPage_ThreatMarkers::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("marker", m_MarkerTemplate);
}
void UIPage_ThreatMarkers::OnAwakeCallback() {
    if (!m_MarkerTemplate) return;
    // The template itself is never used as a marker. It is switched off before it is copied, and
    // each copy is switched on by itself.
    m_MarkerTemplate->object().SetActive(false);
    for (int i = 0; i < c_NumMakers; ++i) {
        SceneObject* made = Instantiate(m_MarkerTemplate->object(), m_MarkerTemplate->object().parent());
        made->SetActive(true);
        m_Markers.emplace_back(made->GetComponent<UIElement_ThreatMarker>())->Clear();
        for (const auto& sign : m_Markers.back()->signs()) WordSpace::Reserve(sign);
    }
}
int UIPage_ThreatMarkers::shownCount() const {
    return int(std::count_if(m_Markers.begin(), m_Markers.end(),
                             [](const auto& i_Marker) { return i_Marker && i_Marker->bIsVisible(); }));
}
void UIPage_ThreatMarkers::Clear() {
    m_Threats.clear();
    for (const auto& marker : m_Markers)
        if (marker) marker->Clear();
}
void UIPage_ThreatMarkers::OnReferencesChanged() {
    // The threats were aimed at the former aircraft, so they vanish instead of fading.
    Clear();
    Listen();
}
void UIPage_ThreatMarkers::OnOpen() {
    m_bOpened = true;
    Listen();
}
void UIPage_ThreatMarkers::OnClose() {
    m_bOpened = false;
    Listen();
    Clear();
}
// Has to run again whenever the aircraft or m_bOpened changes. It drops the old connection first,
// so that one hit is not heard twice and hits on a former aircraft are not heard at all.
void UIPage_ThreatMarkers::Listen() {
    m_WhileOpen.Stop();
    auto* health = m_bOpened && referenceGo() ? referenceGo()->GetComponent<EntityHealth>() : nullptr;
    if (health) m_WhileOpen.To(health->onEntityDamagedEvent(), this, &UIPage_ThreatMarkers::OnEntityDamaged);
}

// Asks in two steps for each weapon: where it would have to aim to hit the target, and whether it
// points close enough to that place. The flag governs only the fixed machine guns; turrets are
// tried in either case, and one that fits is enough.
static bool IsAimedAt(const Guns* i_Guns, const SceneObject& i_Target, bool i_bMachineGuns) {
    using namespace AircraftPredictionUtils;
    constexpr float angle = UIPage_ThreatMarkers::c_Angle, tolerance = UIPage_ThreatMarkers::c_Tolerance;
    Vector3 place, ahead;
    if (!i_Guns) return false;
    if (i_bMachineGuns && ComputeMachineGunsAttackPosition(i_Guns, &i_Target, 0, place, ahead) &&
        IsInMachineGunsFiringRange(i_Guns, place, angle, tolerance))
        return true;
    for (int i = 0; i < int(i_Guns->turrets().size()); ++i) {
        if (ComputeTurretAttackPosition(i_Guns, i, &i_Target, 0, place, ahead) &&
            IsInTurretFiringRange(i_Guns, i, place, angle, tolerance))
            return true;
    }
    return false;
}
bool UIPage_ThreatMarkers::IsThreat(const Aircraft& i_Aircraft) const {
    return IsAgainstFollowed(i_Aircraft.object()) && IsAimedAt(i_Aircraft.gunsComponent(), *referenceGo(), true);
}
bool UIPage_ThreatMarkers::IsThreat(const Unit& i_Unit) const {
    if (!IsAgainstFollowed(i_Unit.object())) return false;
    if (IsAimedAt(i_Unit.gunsComponent(), *referenceGo(), false)) return true;
    using namespace AircraftPredictionUtils;
    // A unit can threaten with flak alone, without any guns, so this is asked apart from them.
    const Armaments* flak = i_Unit.armamentsComponent();
    Vector3 place, ahead;
    for (int i = 0; flak && i < flak->armamentCount(); ++i) {
        if (ComputeFlakCannonAttackPosition(flak, i, referenceGo(), 0, place, ahead) &&
            IsInFlakCannonFiringRange(flak, i, place, c_Angle, c_Tolerance))
            return true;
    }
    return false;
}
float UIPage_ThreatMarkers::AngleTo(const Vector3& i_Ahead, const Vector3& i_Offset) {
    const float angle = std::atan2(i_Offset.x, i_Offset.z) - std::atan2(i_Ahead.x, i_Ahead.z);
    // Brings the difference back to the short way round: 170 degrees ahead and -170 to the target
    // differ by -340, which becomes 20 to the right. Heights play no part, as only x and z are
    // used.
    return std::remainder(angle, 2 * c_Pi);
}
static UIElement_ThreatMarker::ThreatType TypeOf(const SceneObject& i_Object) {
    using Type = UIElement_ThreatMarker::ThreatType;
    if (i_Object.GetComponent<Aircraft>()) return Type::Aircraft;
    // Whatever is neither an aircraft nor a unit gets a marker without an icon.
    if (!i_Object.GetComponent<Unit>()) return Type::None;
    auto* armaments = i_Object.GetComponent<Armaments>();
    return armaments && armaments->HasArmamentsOfType(ArmamentType::Flak) ? Type::Flak : Type::Unit;
}
UIElement_ThreatMarker* UIPage_ThreatMarkers::ShowMarkerFor(SceneObject& i_Object) {
    auto known = std::find_if(m_Threats.begin(), m_Threats.end(),
                              [&](const Threat& i_Threat) { return i_Threat.object.get() == &i_Object; });
    if (known == m_Threats.end()) {
        // A marker is free if no threat in the list holds it. One that is still fading out is
        // held, and so is not taken away from its threat.
        auto free = std::find_if(m_Markers.begin(), m_Markers.end(), [&](const auto& i_Marker) {
            return i_Marker && std::none_of(m_Threats.begin(), m_Threats.end(),
                                            [&](const Threat& i_Threat) { return i_Threat.marker == i_Marker.get(); });
        });
        if (free == m_Markers.end()) return nullptr; // it tries again with the next tick
        (*free)->Clear();
        // The insertion may move the list, so the place is taken from its result; earlier
        // iterators and references into it no longer hold.
        known = m_Threats.insert(m_Threats.end(), {&i_Object, free->get(), false});
    }
    known->bCurrent = true;
    known->marker->SetVisible(true);
    // Set on each call, so that it also holds for a marker that was just cleared.
    known->marker->SetThreatType(TypeOf(i_Object));
    return known->marker;
}
void UIPage_ThreatMarkers::OnTick() {
    for (Threat& threat : m_Threats) threat.bCurrent = false;
    // With the option off nobody renews a threat, so markers that are still shown fade out by
    // themselves.
    if (referenceGo() && GameOptions::option_ShowThreatMarkersMain()) {
        ForEachAircraft([&](Aircraft& i_Aircraft) {
            if (IsThreat(i_Aircraft)) ShowMarkerFor(i_Aircraft.object());
        });
        ForEachUnit([&](Unit& i_Unit) {
            if (IsThreat(i_Unit)) ShowMarkerFor(i_Unit.object());
        });
    }
    // Directions are counted from where the camera looks, not from the aircraft's nose, so that a
    // marker at the top means straight ahead on the screen.
    const Vector3 ahead = camera() ? camera()->transform().forward() : Vector3(0, 0, 1);
    std::vector<Rect> names;
    for (Threat& threat : m_Threats) {
        if (!threat.bCurrent) threat.marker->SetVisible(false);
        // Once its object is gone a marker keeps its last direction while it fades.
        if (threat.object && referenceGo())
            threat.marker->SetAngle(
                AngleTo(ahead, threat.object->transform().position() - referenceGo()->transform().position()));
        threat.marker->Step(Clock::deltaTime);
        // The list is new in each tick, and threats found earlier come first, so the name of an
        // older threat wins over that of a newer one.
        threat.marker->KeepNameOff(names);
    }
    // Taking a threat out is what frees its marker. It waits for the fade, since only markers of
    // listed threats are stepped.
    std::erase_if(m_Threats,
                  [](const Threat& i_Threat) { return !i_Threat.bCurrent && !i_Threat.marker->bIsVisible(); });
}
void UIPage_ThreatMarkers::OnEntityDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                                           const EntityDamagedEventParams& i_Params) {
    if (!GameOptions::option_ShowThreatMarkersMain()) return; // an arrow tells it in their place
    if (i_Params.damageType == DamageType::Collision || i_Params.damageType == DamageType::Water) return;
    SceneObject* source = i_Source.GetSourceGo();
    // Damage the aircraft does to itself has no direction.
    if (!source || source == referenceGo()) return;
    // A hit brings up its source even if it was not found to aim, for instance after it has
    // already turned away. If no marker is free, the hit goes unmarked.
    UIElement_ThreatMarker* marker = ShowMarkerFor(*source);
    if (!marker) return;
    const bool bUnit = i_Source.sourceEntityCategory == IEntity::Category::Unit;
    // Units are named by their entity; any other source by the player behind it.
    marker->Highlight(bUnit ? NameOfUnit(i_Source.sourceEntityId) : NameOfPilot(i_Source.sourcePlayerId));
}

} // namespace game

template struct engine::Class<game::UIElement_ThreatMarker>;
template struct engine::Class<game::UIPage_ThreatMarkers>;
