/*
 * Checks the cameras in a small world of their own, mostly by comparing the eye's position with
 * numbers worked out by hand. Stage3 sets up an aircraft and a camera aimed at it; a test changes
 * the tunables, builds styles from them with Style or Add, selects one and runs frames of a chosen
 * length. The later tests cover the manager's list, its background camera and the authored camera
 * sets.
 */
#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/cameras/camera_behaviors.h"
#include "game/match/cameras/vehicle_camera.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// The bound is on the distance between the points, not on each coordinate, and the values printed
// on failure are those of the first point.
void ExpectNear(const Vector3& a, const Vector3& b, float i_Within = 1e-3f) {
    EXPECT_LT(Distance(a, b), i_Within) << a.x << " " << a.y << " " << a.z;
}

// The data blocks are members because the behaviours are given their addresses: they have to live
// as long as the styles are used, and a test may still change them.
struct Stage3 : TestWorld { // an aircraft at (10, 100, 0) that looks along +z, and a camera
    SceneObject* plane = SceneObject::Make("Plane");
    VehicleCameraComponent* camera;
    ThirdPersonCameraBehaviorData follow;
    FirstPersonCameraBehaviorData head;
    CameraArmBehaviorData arm;
    ArcadeFlyCameraBehaviorData arcade;
    DeathCameraBehaviorData death;
    Stage3() {
        // This has to come before any camera is enabled, since the manager ignores registrations
        // until then.
        CameraManager::InitializeMain();
        plane->AddComponent<Body>();
        // At 1 the pull towards the horizon is zero, so the third-person view depends on nose and
        // velocity alone.
        plane->AddComponent<AircraftPhysics>()->aircraftState().simulation.aeroFactor = 1;
        plane->transform().SetPosition({10, 100, 0});
        SceneObject* object = SceneObject::Make("Camera");
        object->AddComponent<Camera>();
        camera = object->AddComponent<VehicleCameraComponent>();
        camera->SetTargetVehicleGo(plane);
    }
    // Behaviour and data are separate parameters, so a test can also pair two that do not belong
    // together. The reference is taken before the move and stays good, because only the pointer
    // changes hands.
    template <class B, class D>
    VehicleCameraStyle& Style(ZoName i_Id, D& i_Data) {
        auto style = std::make_unique<VehicleCameraStyle>(i_Id);
        Add<B>(*style, i_Data);
        VehicleCameraStyle& made = *style;
        camera->AddCameraStyle(std::move(style));
        return made;
    }
    // By default each behaviour opens a layer of its own; with false it works on the layer before
    // it.
    template <class B, class D>
    void Add(VehicleCameraStyle& io_Style, D& i_Data, bool i_bNewLayer = true) {
        auto behavior = std::make_unique<B>();
        behavior->bNewTransformLayer = i_bNewLayer;
        behavior->SetData(&i_Data);
        io_Style.AddBehavior(std::move(behavior));
        io_Style.Init();
    }
    Vector3 eye() { return camera->transform().position(); }
};

TEST(VehicleCamera, StandsBehindAndLooksWhereTheAircraftFlies) {
    Stage3 stage;
    EXPECT_EQ(stage.eye(), Vector3(10, 100, 0)); // without a style: the pivot itself
    EXPECT_EQ(stage.camera->GetCameraFov(), 60);
    stage.Style<ThirdPersonCameraBehavior>("EXTERNAL", stage.follow);
    stage.camera->SelectCameraById("EXTERNAL", 5); // the first one is a cut
    // 100 + 0.8 * 3.5 = 102.8 for the height, and the whole arm of 15 m behind.
    ExpectNear(stage.eye(), {10, 102.8f, -15});
    ExpectNear(stage.camera->transform().forward(), Vector3::Forward());
    // In a stall the gaze stays closer to the horizon than the nose.
    stage.plane->GetComponent<AircraftPhysics>()->aircraftState().simulation.aeroFactor = 0;
    // The nose points 60 degrees down, so forward is (0, -0.866, 0.5). The level part adds 0.3 *
    // 0.5 = 0.15 to z, and the gaze drops by atan(0.866 / 0.65), about 53 degrees, which lies
    // between the bounds below.
    stage.plane->transform().SetRotation(Quaternion::Euler(60, 0, 0));
    // Those 53 degrees need a first application, which takes the new direction over at once; a
    // blended one would still lag behind.
    stage.camera->SetEnabled(false);
    stage.camera->SetEnabled(true);
    stage.camera->AlignToTarget();
    float down = std::asin(-stage.camera->transform().forward().y) * c_RadToDeg;
    EXPECT_GT(down, 45);
    EXPECT_LT(down, 58);
}

TEST(VehicleCamera, GlidesFromOneStyleToTheNextAndTravelsAlong) {
    Stage3 stage;
    // With no arm the cockpit's eye is the pivot itself, so the glide starts at zero.
    stage.head.arm = {};
    stage.arm.arm = {0, 0, -20};
    stage.Style<FirstPersonCameraBehavior>("COCKPIT", stage.head);
    stage.Style<CameraArmBehavior>("EXTERNAL", stage.arm);
    stage.camera->SelectFirst(0);
    stage.camera->SelectCameraByIndex(-1, 0.5f); // the last
    EXPECT_EQ(stage.camera->currentCameraStyleId(), ZoName("EXTERNAL"));
    ExpectNear(stage.eye(), {10, 100, 0});
    // Each frame of 0.125 s is a quarter of the 0.5 s, and so a quarter of the 20 m.
    float expected[] = {-5, -10, -15, -20};
    for (float z : expected) {
        // The aircraft moves 7 m aside before every frame. The check is made relative to it, and
        // would fail if the glide were between points fixed in the world.
        stage.plane->transform().SetPosition(stage.plane->transform().position() + Vector3(7, 0, 0));
        stage.Run(1, 0.125);
        ExpectNear(stage.eye() - stage.plane->transform().position(), {0, 0, z});
    }
    // A list that is built anew goes on with the style at the same place, and tells nobody.
    stage.camera->ClearCameraStyles();
    // With no style left the view falls back to the pivot.
    stage.Run();
    ExpectNear(stage.eye(), stage.plane->transform().position());
}

TEST(VehicleCamera, LayersBuildOnEachOtherAndABehaviourBeforeTheFirstIsSkipped) {
    Stage3 stage;
    auto style = std::make_unique<VehicleCameraStyle>("DEATH");
    CameraArmBehaviorData lost;
    // If this arm were applied, the eye would be 1000 m to the side.
    lost.arm = {1000, 0, 0};
    stage.arm.arm = {0, 0, -30};
    // The aircraft is at 100 m with no land below, so the lowest allowed height lifts the pivot to
    // 120.
    stage.death.minAltitude = 120;
    stage.Add<CameraArmBehavior>(*style, lost, false);
    stage.Add<DeathCameraBehavior>(*style, stage.death);
    stage.Add<CameraArmBehavior>(*style, stage.arm);
    stage.camera->AddCameraStyle(std::move(style));
    stage.plane->transform().SetPose({10, 100, 0},
                                     Quaternion::Euler(20, 130, 50)); // the wreck's attitude does not matter
    stage.camera->SelectFirst(0);
    // A pitch of 15 degrees turns the arm of 30 m into 7.8 m up and 29 m back, so the eye is at
    // about (10, 127.8, -29).
    ExpectNear(stage.eye(), Vector3(10, 120, 0) + Quaternion::Euler(15, 0, 0) * Vector3(0, 0, -30), 0.01f);
    // 50 frames of 0.02 s make one second, in which the view turns by 5 degrees about the
    // vertical.
    for (int i = 0; i < 50; ++i) stage.Run(1, 0.02);
    ExpectNear(stage.eye(), Vector3(10, 120, 0) + Quaternion::Euler(15, 5, 0) * Vector3(0, 0, -30), 0.05f);
}

TEST(VehicleCamera, BehindAWreckItStopsBeforeTheLand) {
    Stage3 stage;
    SceneObject* wall = SceneObject::Make("Wall");
    // Both casts of the death camera see this layer only; on another one the wall would not stop
    // the eye.
    wall->SetLayer(LayerGround);
    wall->transform().SetPosition({10, 150, -20});
    // A depth of 10 m around z = -20 puts the near face at -15. The sphere of 2 m touches it with
    // its centre at -13, while the full 34 m would end behind the wall.
    wall->transform().SetLocalScale({200, 300, 10});
    wall->AddComponent<BoxCollider>();
    // Without pitch the way back runs straight along -z, and the expected point needs no
    // trigonometry.
    stage.death.pitchAngle = 0;
    stage.death.distance = 34;
    stage.Style<DeathCameraBehavior>("DEATH", stage.death);
    stage.camera->SelectFirst(0);
    ExpectNear(stage.eye(), {10, 100, -13}, 0.1f);
}

TEST(VehicleCamera, ABehaviourWithoutItsDataSaysSo) {
    Stage3 stage;
    LogCapture log;
    // The data is of the first-person kind on purpose; the mismatch compiles, and is only noticed
    // when the behaviour runs.
    stage.Style<CameraArmBehavior>("EXTERNAL", stage.head);
    stage.camera->SelectFirst(0);
    EXPECT_TRUE(
        log.Contains("[CameraArmBehavior] Trying to execute camera behavior on 'Plane' but data is not an instance of "
                     "type 'CameraArmBehaviorData'."));
    // 1 - exp(-5 * 0.1) = 0.3935, so about 35.4 of the 90 degrees are covered.
    EXPECT_NEAR(Angle(ArcadeFlyCameraBehavior::Damp({}, Quaternion::Euler(0, 90, 0), 5, 0.1f), {}), 90 * 0.3935f, 0.1f);
}

TEST(CameraManager, DrivesWhoCameAfterItsStartAndKeepsOneBackground) {
    LogCapture log;
    TestWorld world;
    // It counts late ticks only. It can return no camera because the manager's passes do not ask
    // for one.
    struct Counting : CameraComponent {
        int late = 0;
        Camera* targetCamera() const override { return nullptr; }
        void LateTick(float) override { ++late; }
    };
    // Enabled before the manager is initialised, it is not taken into the list, and two frames
    // leave its count at 0.
    auto* counting = SceneObject::Make("Early")->AddComponent<Counting>();
    CameraManager::InitializeMain();
    world.Run(2);
    EXPECT_EQ(counting->late, 0);
    counting->SetEnabled(false);
    counting->SetEnabled(true);
    world.Run(2);
    EXPECT_EQ(counting->late, 2);
    // Only one camera is in the list, so index 1 is the first one out of range.
    EXPECT_EQ(CameraManager::GetCameraComponentByIndexMain(1), nullptr);

    auto* first = SceneObject::Make("Sky")->AddComponent<CameraComponentBackground>();
    SceneObject::Make("Other")->AddComponent<CameraComponentBackground>();
    // The second one is refused as background, and the first stays.
    EXPECT_EQ(CameraManager::backgroundCameraComponentMain(), first);
    EXPECT_TRUE(log.Contains(
        "Trying to register a background camera when 'Sky' is already registered. Cannot register 'Other'. Skipped."));
}

TEST(VehicleCamera, EveryAuthoredCameraSetHasItsStyles) {
    TestWorld world;
    auto* camera = SceneObject::Make("Camera")->AddComponent<VehicleCameraComponent>();
    for (const char* aircraft : {"fumk2", "p38l", "b25c"}) { // a fighter, a large one, a bomber
        auto* set = GameDataManager::Get<CameraSetDataAsset>("CameraSets", aircraft);
        // ASSERT ends the test here, since the set is dereferenced below; the EXPECTs further down
        // go on and report every gap.
        ASSERT_TRUE(set) << aircraft;
        camera->SetCameraStyles(*set);
        for (const char* id : {"EXTERNAL", "EXTERNAL_EXP", "EXTERNAL_ZOOM", "COCKPIT", "DEATH"})
            EXPECT_TRUE(camera->HasCameraStyle(id)) << aircraft << " " << id;
        // A style without behaviours would pass the check by name above, and yet place no camera.
        for (int i = 0; i < camera->cameraStyleCount(); ++i)
            EXPECT_GT(camera->GetCameraStyleByIndex(i)->behaviorCount(), 0) << aircraft;
    }
}

} // namespace
} // namespace game
