/*
 * Checks the camera behaviours, the fainting effect and the point sequence by the numbers they
 * should yield. The camera tests build a small world with an aircraft and a camera, give its one
 * style the behaviours under test, select that style, then feed input or aircraft state and let
 * frames pass. Angles and fields of view are compared with values worked out from the default
 * settings, so changing those defaults changes what is expected here. The point sequence needs no
 * world and is tested alone.
 */
#include "engine/input/input.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/body.h"
#include "engine/render/window.h"
#include "game/common/game_options.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/cameras/camera_behaviors.h"
#include "game/match/cameras/gloc_effect.h"
#include "game/match/cameras/held_look_behavior.h"
#include "game/match/cameras/look_behaviors.h"
#include "game/match/cameras/point_sequence.h"
#include "game/match/cameras/vehicle_camera.h"
#include "game/match/cameras/view_behaviors.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// Holds the world of one test. The constructor adds the style before looking it up by its id, and
// sets the aircraft as target last, when both objects have their components. Each Gaze starts
// afresh, so no finger or timer is carried from one to the next.
struct Gaze : TestWorld { // an aircraft at the origin, and a camera that a test gives its behaviours
    SceneObject* plane = SceneObject::Make("Plane");
    VehicleCameraComponent* camera;
    VehicleCameraStyle* style;
    Gaze() {
        CameraManager::InitializeMain();
        plane->AddComponent<Body>();
        plane->AddComponent<AircraftPhysics>();
        SceneObject* object = SceneObject::Make("Camera");
        object->AddComponent<Camera>();
        camera = object->AddComponent<VehicleCameraComponent>();
        camera->AddCameraStyle(std::make_unique<VehicleCameraStyle>("LOOK"));
        style = camera->GetCameraStyleById("LOOK");
        camera->SetTargetVehicleGo(plane);
    }
    template <class B, class D>
    void Add(D& i_Data, bool i_bNewLayer = true) {
        auto behavior = std::make_unique<B>();
        behavior->bNewTransformLayer = i_bNewLayer;
        behavior->SetData(&i_Data);
        style->AddBehavior(std::move(behavior));
        // Runs again after each added behaviour, so a test with two of them initialises the style
        // twice before selecting it.
        style->Init();
    }
    float Yaw() { return camera->transform().rotation().euler().y; }
};

TEST(CameraLooks, EmergencyPowerWidensTheViewInItsTime) {
    Gaze gaze;
    BaseFovCameraBehaviorData base;
    WepCameraBehaviorData wep;
    gaze.Add<BaseFovCameraBehavior>(base);
    gaze.Add<WepCameraBehavior>(wep, false);
    GameOptions::Set_WepCameraFovMultiplierMain(1.3f);
    gaze.camera->SelectFirst(0);
    EXPECT_FLOAT_EQ(gaze.camera->GetCameraFov(), 60);
    gaze.plane->GetComponent<AircraftPhysics>()->aircraftState().inputExtra.bWepActive = true;
    gaze.camera->LateTick(0.25f);
    // The multiplier of 1.3 leads from 60 to 78 degrees, and a quarter of a second is expected to
    // bring half of that: 60 + 9 = 69.
    EXPECT_NEAR(gaze.camera->GetCameraFov(), 69, 0.01f);
    gaze.camera->LateTick(1);
    // Far more time than the widening needs, which shows that it stops at 78.
    EXPECT_NEAR(gaze.camera->GetCameraFov(), 78, 0.01f);
}

TEST(CameraLooks, AFingerTurnsTheViewAndLettingGoBringsItBack) {
    Gaze gaze;
    SwipeCameraBehaviorData swipe;
    gaze.Add<SwipeCameraBehavior>(swipe);
    gaze.camera->SelectFirst(0);
    auto touch = [&](float i_X, TouchPhase i_Phase) {
        Input::SetTouches({{.fingerId = 3, .position = {i_X, 300}, .phase = i_Phase}});
        gaze.Run();
    };
    touch(400, TouchPhase::Began);
    touch(500, TouchPhase::Moved);
    // 100 pixels at 0.25 degrees each.
    EXPECT_NEAR(gaze.Yaw(), 25, 0.1f);
    // Moving back to 440 leaves 40 pixels from the start at 400, so 10 degrees; adding up the
    // single moves from the last view would give another angle.
    touch(440, TouchPhase::Moved);
    EXPECT_NEAR(gaze.Yaw(), 10, 0.1f);
    Input::SetTouches({});
    gaze.Run(13);
    // About half of the 0.5 s of realigning has passed, so half of the 10 degrees is left. The
    // tolerance is wide because whole frames need not add up to exactly that half.
    EXPECT_NEAR(gaze.Yaw(), 5, 0.6f);
    gaze.Run(13);
    EXPECT_NEAR(gaze.Yaw(), 0, 0.1f);
    Input::SetAction(GameInput::GetActionName(GameInput::Action::CameraMove), {1, 0});
    gaze.Run();
    EXPECT_NEAR(std::abs(gaze.Yaw()), float(Window::width()) * 0.235f * 0.25f, 0.5f);
    Input::SetAction(GameInput::GetActionName(GameInput::Action::CameraMove), {});
    gaze.Run();
    EXPECT_NEAR(gaze.Yaw(), 0, 0.1f) << "a stick springs back at once";
}

TEST(CameraLooks, AHeldViewStaysUntilADoubleTap) {
    for (const bool bBySides : {false, true}) {
        Gaze gaze;
        HeldLookCameraBehaviorData look;
        look.bBySides = bBySides;
        gaze.Add<HeldLookCameraBehavior>(look);
        gaze.camera->SelectFirst(0);
        // At 0.9 of the width the finger lies beyond 1 - 0.3 = 0.7, where a look to the right
        // begins.
        const float right = float(Window::width()) * 0.9f;
        auto touch = [&](float i_X, TouchPhase i_Phase, int i_Taps = 1) {
            Input::SetTouches({{.fingerId = 3, .position = {i_X, 700}, .phase = i_Phase, .tapCount = i_Taps}});
            gaze.Run();
        };
        touch(right, TouchPhase::Began);
        touch(right - 40, TouchPhase::Moved);
        // The 40 pixels to the left are -10 degrees, counted from straight ahead or, by sides,
        // from 90. The remainder folds a yaw such as 350 to -10.
        EXPECT_NEAR(std::remainder(gaze.Yaw(), 360), bBySides ? 80 : -10, 0.1f);
        touch(right - 40, TouchPhase::Ended);
        Input::SetTouches({});
        gaze.Run(40);
        EXPECT_NEAR(std::remainder(gaze.Yaw(), 360), bBySides ? 0 : -10, 0.1f);
        touch(right, TouchPhase::Began, 2);
        Input::SetTouches({});
        gaze.Run(40);
        // Both modes end ahead, but for different reasons: the held view is realigned by the
        // double tap, while by sides it is enough that the finger is gone.
        EXPECT_NEAR(std::remainder(gaze.Yaw(), 360), 0, 0.1f);
    }
}

TEST(CameraLooks, AFaintingPilotLosesHisSight) {
    Gaze gaze;
    // The aircraft is already the target here, so the effect has to pick it up when enabled and
    // not from a change of target.
    auto* effect = gaze.camera->object().AddComponent<GLocEffect>();
    gaze.plane->GetComponent<AircraftPhysics>()->aircraftState().pilot.gLocEffect = 0.6f;
    gaze.Run();
    const Camera* lens = gaze.camera->GetComponent<Camera>();
    // The default mappings end at 0.5 and 1, so 0.6 becomes 0.3 and 0.6.
    EXPECT_NEAR(lens->blackout, 0.3f, 1e-5f);
    EXPECT_NEAR(lens->fringes, 0.6f, 1e-5f);
    effect->SetReferenceAircraft(nullptr);
    // No frame runs in between: letting go of the aircraft must clear the sight at once.
    EXPECT_EQ(lens->blackout + lens->fringes, 0);
}

TEST(PointSequence, KnowsWhereItIsAtAnyPartOfTheWay) {
    PointSequence way;
    way.ParsePointSequence({{0, 0, 0}, {3, 0, 0}, {3, 4, 0}});
    EXPECT_FLOAT_EQ(way.length(), 7);
    struct {
        float part;
        Vector3 position, direction;
    } cases[] = {{-1, {0, 0, 0}, {1, 0, 0}}, {0.5f, {3, 0.5f, 0}, {0, 1, 0}}, {2, {3, 4, 0}, {0, 1, 0}}};
    for (const auto& c : cases) {
        Vector3 position, direction;
        way.ComputePositionAndRotationAtPercentage(c.part, position, direction);
        EXPECT_LT(Distance(position, c.position), 1e-4f) << c.part;
        EXPECT_LT(Distance(direction, c.direction), 1e-4f) << c.part;
    }
    way.Clear();
    Vector3 position, direction;
    way.ComputePositionAndRotationAtPercentage(0.5f, position, direction);
    // An empty sequence must still write both results, as zeros.
    EXPECT_EQ(position + direction, Vector3());
}

} // namespace
} // namespace game
