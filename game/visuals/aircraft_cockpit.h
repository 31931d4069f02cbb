// The needles of a cockpit. They are seen for moments and out of the corner of an eye: each wanders about the middle of its
// range, as on a steady flight.
#pragma once

#include "engine/objects/component.h"
#include "framework/core/filters.h"
#include "game/common/namespace.h"

#include <vector>

namespace game {

// Moves the needles, which it finds by name. It stands on the object that is shown with the cockpit.
class AircraftCockpit : public Component {
public:
    float m_MinAngle = -140, m_MaxAngle = 140; // degrees
    float m_StdIntervalFactor = 0.015f;        // how far they tremble, as a part of the range
    float m_FilterRaiseStepFactor = 0.25f, m_FilterLowerStepFactor = 0.15f; // half-lives, seconds
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnLateUpdate() override;

private:
    struct Indicator {
        Ref<Transform> needle;
        ZoFilteredFloat filter;
    };
    std::vector<Indicator> m_Indicators;
};

} // namespace game
