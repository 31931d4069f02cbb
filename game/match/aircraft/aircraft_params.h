// These numbers say how an aircraft flies. Mass, power, turn and roll are computed from what the title data promises
// (top speed, climb, time for a circle); the rest is the character of the type, written in its content.
#pragma once

#include "engine/math/curve.h"
#include "engine/math/vector.h"
#include "engine/objects/asset.h"
#include "engine/objects/component.h"
#include "game/common/namespace.h"

#include <memory>

namespace game {

struct AircraftSimulationParams : Tracked {
    float mass = 1280, drag = 0, angularDrag = 0.05f;
    Vector3 centerOfMass{0, 1.01f, 0.01f};
    Vector3 inertiaTensor{4.905983f, 4.180213f, 2.525976f}; // for each kilogram
    Vector3 inertiaTensorRotation{2.701134f, 0, 0};         // degrees
    float aeroF1 = 0.05f, aeroF2 = 30; // the wings carry from this forward speed on, fully 1 / F1 above it
    float aeroForce = 3.75f, aeroPower = 5.74f, aeroLift = 9.81f, aeroDrag = 0.7072f;
    float aeroAltitude = 2000; // the power curve is over the height divided by this
    Curve aeroPowerPerf = Curve::Constant(1);
    float aeroPitch = 3.2117f, aeroRoll = 6.4235f, aeroYaw = 1.6059f;
    float aeroLevelP = 0.3212f, aeroLevelR = 3.2117f; // back to level by itself
    float aeroResistance = 3, aeroProj = 0.006f, aeroMult = 30, aeroDead = 0.5f;
    Curve thrustPerf, horizontalPerf, verticalPerf; // over the health of engine, wings, tail; none: it does not matter
    float throttleRaiseRate = 1000, throttleFallRate = 1000;
    Curve horizontalShift; // over the imbalance of the wings
    void Visit(Fields& v);
};

struct AircraftPilotParams : Tracked {
    float GMin = 3, GMax = 6, GLocIncreaseRate = 0.5f, GLocDecreaseRate = 0.1f;
    void Visit(Fields& v);
};

// Settings that several aircraft may share, and the components that bring them to one.
template <class Params>
class AircraftParamsData : public SettingsAsset {
public:
    Params params;
    void Visit(Fields& v) override { params.Visit(v); }
};
class AircraftSimulationData final : public AircraftParamsData<AircraftSimulationParams> {};
class AircraftPilotData final : public AircraftParamsData<AircraftPilotParams> {};

class AircraftSimulation : public Component {
public:
    Ref<AircraftSimulationData> m_Defaults;
    std::shared_ptr<AircraftSimulationParams> CreateParameters()
        const; // the aircraft's own: it is retuned during a match
    void Visit(Fields& v) override;
};
class AircraftPilot : public Component {
public:
    Ref<AircraftPilotData> m_Defaults;
    std::shared_ptr<AircraftPilotParams> CreateParameters() const;
    void Visit(Fields& v) override;
};

} // namespace game
