/*
 * Renders one JPEG for each theme: a land from its own viewpoint with a single aircraft posed in
 * front of the camera. World, aircraft and camera are built anew for each theme and destroyed at
 * the end of its turn. The land has to be instantiated first, because its viewpoint places both
 * the aircraft and the camera.
 */
#include "apps/pictures/pictures.h"
#include "apps/pictures/sheet.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/render/camera.h"
#include "engine/render/land.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"
#include "game/visuals/aircraft_builder.h"

#include <stb_image_write.h>

using namespace engine;

namespace {

// The name becomes the file name; the other two go into asset paths as they stand, so they must
// match the folders.
struct PassTheme {
    const char *name, *land, *aircraft;
};
constexpr PassTheme c_Themes[] = {{"channel", "normandy", "spmk5b"},
                                  {"desert", "desert", "bf109f4"},
                                  {"arctic", "artic", "i16t24"},
                                  {"pacific", "pacific", "p51d"}};

} // namespace

// An aircraft on its way, at the lower left, where no reward and no button lies over it.
void pictures::DrawPasses(const std::string& i_Folder) {
    constexpr int c_Width = 1120, c_Height = 630;
    for (const PassTheme& theme : c_Themes) {
        SceneObject* world = Instantiate("maps/" + std::string(theme.land) + "/world");
        for (int i = 0; i < 5; ++i) Loop::Frame(0.02);
        const LandShape& land = *Land::Current()->shape;
        const Vector3 eye = land.seenFrom;
        // Camera and aircraft share this rotation, which keeps the aircraft at the same spot of
        // the picture whatever way the land is seen.
        const Quaternion turn = Quaternion::LookRotation(land.seenTowards - eye);
        SceneObject* aircraft = SceneObject::Make("Aircraft");
        // Stays inactive until shape and pose are set, so it is first switched on complete.
        aircraft->SetActive(false);
        aircraft->AddComponent<game::AircraftModel>()->shape =
            Assets::Load<game::AircraftShape>("aircraft/" + std::string(theme.aircraft) + "/shape");
        // The offset is in the axes of the view: 7 to the left, 5.8 down, 24 ahead. The second
        // rotation is relative to the view too; 118 degrees is more than a right angle, so the
        // nose points partly back towards the eye.
        aircraft->transform().SetPose(eye + turn * Vector3(-7, -5.8f, 24), turn * Quaternion::Euler(-8, 118, -14));
        aircraft->SetActive(true);
        for (int i = 0; i < 5; ++i) Loop::Frame(0.02);

        auto* camera = SceneObject::Make("Camera")->AddComponent<Camera>();
        RenderTexture picture(c_Width, c_Height);
        camera->target = &picture;
        camera->fieldOfView = 42;
        camera->farPlane = 60000;
        camera->transform().SetPose(eye, turn);
        Picture::Draw(*camera);
        const std::vector<uint8_t> pixels = pictures::FromAbove(picture.Read(), c_Width, c_Height);
        stbi_write_jpg((i_Folder + "/" + theme.name + ".jpg").c_str(), c_Width, c_Height, 3, pixels.data(), 80);
        // All three go before the next theme, whose world then provides the current land.
        for (SceneObject* o : {world, aircraft, &camera->object()}) Destroy(o);
        Loop::Frame(0.02);
    }
}
