/*
 * Shows at most one flight warning at a time, chosen anew in every tick. Choose tests the dangers
 * in a fixed order and returns at the first that applies, so a later one stays hidden behind an
 * earlier one. GunWarning and PlaceWarning decide from plain values alone, while IsGroundAhead
 * passes the motion of the aircraft to the test of the pilot alarms. OnTick then turns the result
 * into text keys and a colour.
 */
#include "game/match/hud/warnings.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/machine_pilot.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/hud/pilot_alarms.h"
#include "game/titledata/match/match_rules.h"

namespace game {

void UIPage_Warnings::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("threshold", m_Threshold);
    v("groundTime", m_GroundTime);
    v("panel", m_Panel);
    v("title", m_TitleLabel);
    v("message", m_MessageLabel);
    v("color", m_Color);
    v("gunsColor", m_GunsColor);
}
void UIPage_Warnings::OnAwakeCallback() {
    WordSpace::Reserve(m_TitleLabel);
    WordSpace::Reserve(m_MessageLabel);
}
// Silent while bAny is set or no gun is in range. If some guns reload and others cool down, the
// wait that ends first is named: 1.5 s of reloading against 3 s of cooling gives GunReload. Equal
// times give GunOverheat.
FlightWarning UIPage_Warnings::GunWarning(const Guns::Readiness& i_Guns) {
    if (i_Guns.bAny || i_Guns.inRange < 1) return FlightWarning::None;
    const bool bReload = i_Guns.reloading > 0, bCool = i_Guns.coolingDown > 0;
    if (!bReload && !bCool) return FlightWarning::None;
    return bReload && (!bCool || i_Guns.minReloadTime < i_Guns.minCooldownTime) ? FlightWarning::GunReload
                                                                                : FlightWarning::GunOverheat;
}
// Height comes first and counts whatever the heading. To the sides it warns only while the
// aircraft flies away from the centre: 5000 out along x with a limit of 4500 warns when heading to
// +x, but not when heading back to -x.
FlightWarning UIPage_Warnings::PlaceWarning(const Vector3& i_FromCenter, const Vector3& i_Ahead, Bounds i_Bounds) {
    if (i_FromCenter.y > i_Bounds.vertical) return FlightWarning::TooHigh;
    const bool bAway = i_FromCenter.x * i_Ahead.x + i_FromCenter.z * i_Ahead.z > 0;
    return i_FromCenter.xz().magnitude() > i_Bounds.horizontal && bAway ? FlightWarning::OutOfBounds
                                                                        : FlightWarning::None;
}
// Needs a reference object; Choose has checked that before it calls.
bool UIPage_Warnings::IsGroundAhead(const AircraftPhysics& i_Physics) const {
    const auto& motion = i_Physics.aircraftState().kinematics;
    return UIPage_PilotAlarms::IsGroundAhead(referenceGo()->transform().position(), motion.velocity,
                                             motion.acceleration, m_GroundTime);
}
FlightWarning UIPage_Warnings::Choose() const {
    auto* aircraft = referenceGo() ? referenceGo()->GetComponent<Aircraft>() : nullptr;
    if (!aircraft || !EntityHealth::IsAlive(referenceGo())) return FlightWarning::None;
    // Comes before the other tests, so while the machine pilot is in this mode none of their
    // warnings shows.
    if (aircraft->machinePilot() && aircraft->machinePilot()->aiMode() == AiMode::OutOfBounds)
        return FlightWarning::AutoPilot;
    const AircraftPhysics* physics = aircraft->aircraftPhysics();
    // Only one's own aircraft gets the ground warning; those further down can also concern another
    // one that is the reference.
    if (physics && IsOwnAircraft() && IsGroundAhead(*physics)) return FlightWarning::Ground;
    const PTD_GameplaySettings& rules = *GamePlayFab::Get<PTD_GameplaySettings>();
    const Transform& place = referenceGo()->transform();
    // The threshold scales both limits: 0.9 of 10000 warns from 9000 on, before the limit itself
    // is reached.
    const FlightWarning leaving =
        PlaceWarning(place.position() - MapReferences::mapCenterMain(), place.forward(),
                     {rules.maxDistanceFromCombatXZ * m_Threshold, rules.maxDistanceFromCombatY * m_Threshold});
    if (leaving != FlightWarning::None) return leaving;
    // The stall flag is read only while the simulation is enabled.
    if (physics && physics->aircraftState().settings.bSimulationEnabled() &&
        physics->aircraftState().simulation.isStall())
        return FlightWarning::Stall;
    // Asks for distance 0, since no target is involved here.
    return aircraft->gunsComponent() ? GunWarning(aircraft->gunsComponent()->CanMachineGunsFireAtDistance(0))
                                     : FlightWarning::None;
}
void UIPage_Warnings::OnTick() {
    // Indexed by the number of the warning, so this list must keep the order of FlightWarning, and
    // a new value needs its key at the same position. The key "stall" leads to warning_stall_title
    // and warning_stall_message.
    static constexpr const char* c_Keys[] = {"",         "auto_pilot", "ground",     "out_of_bounds",
                                             "too_high", "stall",      "gun_reload", "gun_overheat"};
    const FlightWarning warning = Choose();
    BindActive(m_Panel, warning != FlightWarning::None);
    // The labels keep their last text, which is out of sight with the panel off.
    if (warning == FlightWarning::None) return;
    const std::string key = std::string("warning_") + c_Keys[int(warning)];
    Bind(m_TitleLabel, QLocalization::Get(key + "_title"));
    Bind(m_MessageLabel, QLocalization::Get(key + "_message"));
    // The comparison relies on the gun warnings standing at the end of FlightWarning; one added
    // after them would get their colour as well.
    Bind(m_TitleLabel, warning >= FlightWarning::GunReload ? m_GunsColor : m_Color);
}

} // namespace game

template struct engine::Class<game::UIPage_Warnings>;
