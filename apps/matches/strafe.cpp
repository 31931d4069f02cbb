/*
 * Plays one aircraft against one group of ground units and prints how it goes. Strafe builds the
 * world, the group, a control point bound to it and the aircraft, then steps the simulation until
 * the aircraft is lost, the point changes hands or the time runs out. In each step the Pilot picks
 * a point to fly to, the autopilot turns it into stick, throttle and trigger, and only then does
 * the frame run. The Pilot holds references to the aircraft and the group, so both must outlive
 * him.
 */
#include "apps/matches/strafe.h"

#include "apps/matches/duel.h"
#include "engine/time/clock.h"
#include "game/common/asset_refs.h"
#include "game/match/ai/autopilot.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/combat/places/terrain.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_group_spawner.h"
#include "game/match/network/network_object_manager.h"
#include "game/records/spawn_data.h"

#include <algorithm>
#include <cstdio>
#include <limits>

using namespace engine;
using namespace game;

namespace {

// Climbs, dives on the nearest living unit, shoots until it is close, flies on, and turns back.
class Pilot {
public:
    Pilot(Aircraft& i_Aircraft, const UnitGroup& i_Prey, float i_Height)
        : m_Aircraft(i_Aircraft), m_Prey(i_Prey), m_Height(i_Height) {
        m_AutoPilot.Init(&i_Aircraft.object(), Assets::Load<AircraftAutoPilotParams>("ai/autopilot"));
    }
    int passes() const { return m_Passes; }
    void Fly(float i_DeltaTime) {
        AircraftAutoPilotInput input;
        input.targetType = AircraftAutoPilotTargetType::Static;
        input.idealSpeed = std::numeric_limits<float>::max();
        Choose(input, i_DeltaTime);
        AircraftAutoPilotOutput output;
        m_AutoPilot.Run(i_DeltaTime, input, output);
        InputActions& stick = m_Aircraft.aircraftPhysics()->rawActions();
        stick.SetControl(output.axes);
        stick.SetThrottle(output.throttle());
        m_Aircraft.gunsComponent()->rawActions().SetMachineGunsFire(output.fire);
    }

private:
    // Sets the point to steer for and whether to shoot. It starts with flying straight on, which
    // stands if there is no target or he is still moving away; otherwise the approach and then the
    // dive overwrite it.
    void Choose(AircraftAutoPilotInput& o_Input, float i_DeltaTime) {
        const Transform& plane = m_Aircraft.transform();
        const Vector3& place = plane.position();
        const Vector3 ahead = Vector3(plane.forward().x, 0, plane.forward().z).normalized();
        // He keeps his target until it dies, even if another unit comes nearer. If it dies during
        // a dive, the dive goes on against the next one, unless that one fails the tests below.
        if (!m_Target || !m_Target->bIsAlive()) {
            m_Target = nullptr;
            m_Prey.ForAll([&](Unit& unit) {
                auto farness = [&](const Unit& i_Unit) { return Distance(i_Unit.transform().position(), place); };
                if (unit.bIsAlive() && (!m_Target || farness(unit) < farness(*m_Target))) m_Target = &unit;
            });
        }
        // A point 600 m ahead, with the change of height limited: for a height of 250 he aims 50 m
        // lower from 300, but only 100 m lower from 500.
        o_Input.targetPosition = place + ahead * 600 + Vector3::Up() * std::clamp(m_Height - place.y, -100.f, 200.f);
        m_Away -= i_DeltaTime;
        if (!m_Target || m_Away > 0) return;
        const Vector3 target = m_Target->bounds().center, way = target - place, flat(way.x, 0, way.z);
        // The cosine of the angle to the target, seen from above: 1 is dead ahead, 0.97 about 14
        // degrees off, 0.5 is 60 degrees.
        const float facing = Dot(flat.normalized(), ahead);
        // A dive ends when he is too near, too low or no longer facing the target. The 7 s of
        // flying on give him room to turn, and the end of the dive is what counts as a pass. A new
        // dive needs a distance from 600 m up to 600 plus twice the height: 1100 m for a height of
        // 250, 2400 m for 900.
        if (m_bDiving && (flat.magnitude() < 200 || place.y < target.y + 50 || facing < 0.5f)) {
            m_bDiving = false;
            m_Away = 7;
            ++m_Passes;
        } else if (!m_bDiving && facing > 0.97f && flat.magnitude() > 600 && flat.magnitude() < 600 + 2 * m_Height)
            m_bDiving = true;
        else if (!m_bDiving && flat.magnitude() < 500)
            m_Away = 5; // too near to dive
        // Outside a dive he heads for a point above the target, not for the target itself, so he
        // arrives with height to dive from.
        o_Input.targetPosition = target + Vector3::Up() * m_Height;
        if (!m_bDiving) return;
        const auto& guns = m_Aircraft.gunsComponent()->machineGuns();
        // How far the first gun's bullets would be from the target at the target's distance.
        // Without guns it is zero and he aims at the target itself.
        const Vector3 miss =
            guns.empty() ? Vector3() : guns[0].gun->ComputeBulletPositionAtDistance(way.magnitude()) - target;
        // Aims off to the opposite side by the same amount, up to 30 m: bullets passing 12 m to
        // the left move the aim 12 m to the right.
        o_Input.targetPosition = target - miss.normalized() * std::min(miss.magnitude(), 30.f); // leads his tracers in
        o_Input.shouldFire = way.magnitude() < 700 && miss.magnitude() < 8;
    }
    Aircraft& m_Aircraft;
    const UnitGroup& m_Prey;
    float m_Height;
    AircraftAutoPilot m_AutoPilot;
    Ref<Unit> m_Target;
    bool m_bDiving = false;
    float m_Away = 0;
    int m_Passes = 0;
};

} // namespace

void Strafe(const StrafeSettings& i_Settings) {
    DuelSettings world;
    world.map = i_Settings.map;
    Duels scene(world);
    Network::Init();
    SceneObject::Make("Network")->AddComponent<NetworkObjectManager>();
    for (const char* name : {"west", "east"}) TeamManager::instance()->AddTeam(std::make_unique<Team>(name));
    UnitGroupSpawner* spawner = MapReferences::GetUnitGroupSpawnerMain(i_Settings.spawner);
    if (!spawner) return;
    spawner->SetUnitGroupId(i_Settings.unitGroup);
    TransformUtility::SnapToTerrain(&spawner->transform());
    // This id ties the units, the control point and the lookup of the group below together; all
    // three have to use the same one.
    spawner->SpawnUnits({.unitGroupId = 1});
    auto pointData = std::make_shared<ControlPointSpawnData>();
    pointData->referenceUnitGroupId = 1;
    SceneObject* made = Network::InstantiateObject("|network|p_ControlPoint|", {}, {}, {pointData});
    auto data = Aircraft::StandardSpawnData(i_Settings.aircraft);
    data->teamName = "west";
    data->startSpeed = 100;
    const Vector3 place = spawner->transform().position();
    SceneObject* object =
        Network::InstantiateObject(AssetRefUtility::GetBaseAircraftPrefabRef(i_Settings.aircraft).ToString(),
                                   place + Vector3(0, i_Settings.height, -2500), {}, {data});
    UnitGroup* group = UnitManager::GetUnitGroupByIdMain(1);
    if (!made || !object || !group) return;
    ControlPoint& point = *made->GetComponent<ControlPoint>();
    Aircraft& aircraft = *object->GetComponent<Aircraft>();
    const EntityHealth& health = *aircraft.entityHealthComponent();
    if (i_Settings.bHeld) point.ChangeControl("east");
    // Read after ChangeControl, or handing the point to the east would itself count as taking it.
    // Any later change of team ends the run.
    const Team* before = point.referenceTeam();
    Pilot pilot(aircraft, *group, i_Settings.height);
    const float step = Clock::fixedDeltaTime;
    int told = 0;
    // Time is counted in simulated steps, not by the clock on the wall. If it runs out, the run
    // ends without a verdict.
    for (float now = 0; now < i_Settings.seconds; now += step) {
        pilot.Fly(step);
        Loop::Frame(double(step));
        const bool bLost = aircraft.aircraftPhysics()->aircraftState().inputExtra.damages.IsLost();
        const bool bTaken = point.referenceTeam() != before;
        // A line is printed only when a pass has ended or the run is decided. If loss and capture
        // fall into the same step, the loss is reported.
        if (pilot.passes() == told && !bLost && !bTaken) continue;
        told = pilot.passes();
        std::printf("%5.1f s  %d passes  health %3.0f %%  taken from the point %4.0f\n", double(now), told,
                    double(health.currentHealthPercentage() * 100),
                    double(point.GetTeamDataByTeamName("west")->teamValue()));
        if (bLost) return void(std::puts("lost"));
        if (bTaken) return void(std::puts("the point is taken"));
    }
}
