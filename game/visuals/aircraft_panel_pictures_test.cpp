/*
 * Checks that the artificial horizon in the cockpit agrees with the world outside: it loads an
 * aircraft, holds a camera before that dial and reads pixels back while the whole aircraft is
 * turned. The camera is a child of the aircraft and turns along with it, so the dial keeps its
 * place in the picture and only what it shows changes.
 */
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/drawn_tests.h"
#include "engine/render/environment.h"
#include "engine/render/render_texture.h"
#include "game/visuals/aircraft_builder.h"

using namespace engine;
using namespace game;

TEST(AircraftPanel, TheHorizonLiesAsTheRealOneDoes) {
    if (!DrawnTests::OpenWindow()) GTEST_SKIP() << "nothing here can draw";
    TestWorld world;
    SceneObject::Make("Sky")->AddComponent<Environment>();
    auto* model = InstantiateInactive(*SceneObject::Make("Aircraft"))->AddComponent<AircraftModel>();
    model->shape = Assets::Load<AircraftShape>("aircraft/fumk2/shape");
    model->object().SetActive(true);
    model->part("Cockpit")->SetActive(true);
    const auto& gauges = model->shape->gauges;
    const auto gauge = std::ranges::find(gauges, GaugePart::c_Horizon, &GaugePart::face);
    ASSERT_NE(gauge, gauges.end());
    auto* camera = SceneObject::Make("Camera", &model->object())->AddComponent<Camera>();
    camera->transform().SetLocalPosition(gauge->center - Vector3(0, 0, 0.1f));
    camera->nearPlane = 0.05f;
    // This angle makes the dial just fill the picture from 0.1 m away, so a point 22 of 32 pixels
    // from the middle lies at about 0.69 of its radius.
    camera->fieldOfView = 2 * std::atan(gauge->radius / 0.1f) * c_RadToDeg;

    auto skyAt = [&](const Vector3& i_Turn) { // above, right, below and left of the middle
        model->transform().SetLocalRotation(Quaternion::Euler(i_Turn.x, i_Turn.y, i_Turn.z));
        constexpr int c_Size = 64, c_Off = 22;
        RenderTexture picture(c_Size, c_Size);
        camera->target = &picture;
        Picture::Draw(*camera);
        const std::vector<uint8_t> pixels = picture.Read();
        std::string seen;
        for (const auto& [x, y] : {std::pair(0, c_Off), {c_Off, 0}, {0, -c_Off}, {-c_Off, 0}}) {
            const size_t at = size_t((c_Size / 2 + y) * c_Size + c_Size / 2 + x) * 4;
            seen += pixels[at + 2] > pixels[at] ? 's' : 'g';
        }
        return seen;
    };
    // At 80 degrees, not 90, the points above and below keep 22 * cos 80, about 4 pixels, from the
    // horizon line.
    EXPECT_EQ(skyAt({0, 40, -80}), "sggs") << "the right wing is down";
    EXPECT_EQ(skyAt({0, 40, 80}), "ssgg") << "the left wing is down";
    // Right and left lie on the line itself here, so only the point above is compared.
    EXPECT_EQ(skyAt({0, 40, 180}).substr(0, 1), "g") << "on the back";
    EXPECT_EQ(skyAt({-60, 40, 0}), "ssss") << "a climb";
    EXPECT_EQ(skyAt({60, 40, 0}), "gggg") << "a dive";
}
