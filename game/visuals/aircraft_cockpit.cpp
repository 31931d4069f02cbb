/*
 * Makes the needles of a cockpit tremble. On enabling it gathers the needles with a filter each,
 * and on every late update it draws a random target for each and turns the needle to the filtered
 * value.
 */
#include "game/visuals/aircraft_cockpit.h"

#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/random/random.h"

namespace game {

void AircraftCockpit::Visit(Fields& v) {
    v("minAngle", m_MinAngle);
    v("maxAngle", m_MaxAngle);
    v("tremble", m_StdIntervalFactor);
    v("raise", m_FilterRaiseStepFactor);
    v("lower", m_FilterLowerStepFactor);
}
void AircraftCockpit::OnEnabled() {
    m_Indicators.clear();
    // The numbers must run without a gap: with Needle0, Needle1 and Needle3 only two are found.
    for (int i = 0; SceneObject* needle = object().Find("Needle" + std::to_string(i)); ++i) {
        m_Indicators.push_back(
            {&needle->transform(), ZoFilteredFloat(m_FilterRaiseStepFactor, m_FilterLowerStepFactor)});
        m_Indicators.back().filter.Reset((m_MinAngle + m_MaxAngle) / 2);
    }
}
void AircraftCockpit::OnLateUpdate() {
    Random& random = Random::Shared();
    for (Indicator& each : m_Indicators) {
        if (!each.needle) continue;
        float first = std::max(random.Value(), 1e-6f); // its logarithm must stay finite, or the needle is lost for good
        // The Box-Muller method: two even random numbers give one that is normally distributed.
        float normal = std::sqrt(-2 * std::log(first)) * std::cos(2 * c_Pi * random.Value());
        // With the default angles the deviation is 0.015 * 280 = 4.2 degrees about 0.
        float target =
            (m_MinAngle + m_MaxAngle) / 2 + m_StdIntervalFactor * std::fabs(m_MaxAngle - m_MinAngle) * normal;
        each.needle->SetLocalRotation(
            Quaternion::AngleAxis(each.filter.Step(target, Clock::deltaTime), Vector3::Forward()));
    }
}

} // namespace game

template struct engine::Class<game::AircraftCockpit>;
