/*
 * Draws a set of still scenes over the Malta map, each saved as the background picture of its
 * theme. For each entry of the table the world is built anew, its sun is set, the things are
 * placed and a camera takes one picture; then all of it is destroyed, so no scene can leak into
 * the next. Heights follow one rule for things and for the eye: above 300 they count from sea
 * level, otherwise from the ground or water below.
 */
#include "apps/pictures/pictures.h"
#include "apps/pictures/sheet.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/render/camera.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"
#include "game/visuals/aircraft_builder.h"
#include "game/visuals/solid_shape.h"

#include <stb_image_write.h>

#include <filesystem>

using namespace engine;

namespace {

struct Thing { // an aircraft or a unit, as its path says
    const char* path;
    Vector3 place, turn; // what stands on land stands at its height
};
// The theme also names the folder that the picture goes to. Angles are in degrees: pitch, heading,
// roll.
struct Scene {
    const char* theme;
    Vector3 eye, view; // where one stands, and the angles at which one looks
    float fieldOfView, sunHeading, sunHeight;
    std::vector<Thing> things;
};

// Because of the rule for heights, the 900 of "duels" is taken as it is, while an aircraft at 14
// in "low" flies 14 m over whatever lies beneath it.
const Scene c_Scenes[] = {
    {"duels",
     {0, 900, -1800},
     {4, 20, 0},
     34,
     60,
     24,
     {{"aircraft/spmk5b/shape", {11, 899, -1762}, {-14, 62, -58}},
      {"aircraft/bf109f4/shape", {30, 905, -1730}, {-6, 84, -40}},
      {"aircraft/p51d/shape", {66, 917, -1650}, {8, -60, 35}}}},
    {"bombers",
     {-1500, 700, 300},
     {14, 40, 0},
     36,
     120,
     38,
     {{"aircraft/b25c/shape", {-1474, 692, 336}, {0, 65, 3}},
      {"aircraft/b25c/shape", {-1426, 697, 352}, {0, 65, 0}},
      {"aircraft/b25c/shape", {-1462, 694, 396}, {0, 65, -2}}}},
    {"low",
     {300, 16, -2300},
     {-3, 18, 0},
     40,
     30,
     9,
     {{"aircraft/mosfb6/shape", {309, 14, -2272}, {-1, 40, -8}},
      {"aircraft/ju87d1/shape", {336, 17, -2232}, {-2, 34, -4}}}},
    {"ships",
     {-200, 42, -2400},
     {5, 22, 0},
     40,
     70,
     30,
     {{"units/freighter/shape", {-135, 0, -2280}, {0, 64, 0}},
      {"units/freighter/shape", {-40, 0, -2170}, {0, 64, 0}},
      {"units/destroyer/shape", {-190, 0, -2120}, {0, 64, 0}},
      {"aircraft/ju87d1/shape", {-176, 46, -2360}, {22, 48, -12}}}},
    {"defence",
     {-1960, 9, 1640},
     {-9, 45, 0},
     46,
     130,
     26,
     {{"units/flak/shape", {-1940, 0, 1658}, {0, 40, 0}},
      {"units/aa_light/shape", {-1928, 0, 1680}, {0, 60, 0}},
      {"units/hangar/shape", {-1900, 0, 1740}, {0, 200, 0}},
      {"units/truck/shape", {-1946, 0, 1684}, {0, 100, 0}},
      {"aircraft/b25c/shape", {-1870, 45, 1710}, {0, 236, 0}},
      {"aircraft/b25c/shape", {-1830, 62, 1790}, {0, 236, 0}},
      {"aircraft/b25c/shape", {-1790, 60, 1730}, {0, 236, 0}}}},
};

// Makes the object and places it. The beginning of the path decides which kind of model it gets,
// so a new kind of folder would be treated as a unit.
SceneObject* Put(const Thing& i_Thing, const LandShape& i_Land) {
    const std::string path = i_Thing.path;
    SceneObject* object = SceneObject::Make(path);
    // Inactive until its shape is set.
    object->SetActive(false);
    if (path.starts_with("aircraft/"))
        object->AddComponent<game::AircraftModel>()->shape = Assets::Load<game::AircraftShape>(path);
    else
        object->AddComponent<game::SolidModel>()->shape = Assets::Load<game::SolidShape>(path);
    object->SetActive(true);
    // Over the sea the height of the land is negative; the water at 0 counts instead, so ships
    // float and don't stand on the bottom.
    const float ground = std::max(i_Land.Height(i_Thing.place.x, i_Thing.place.z), 0.f);
    const bool bFliesHigh = i_Thing.place.y > 300; // all others are seen from the ground
    object->transform().SetPose(i_Thing.place + Vector3(0, bFliesHigh ? 0 : ground, 0),
                                Quaternion::Euler(i_Thing.turn.x, i_Thing.turn.y, i_Thing.turn.z));
    // Units have no AircraftModel and are passed over here.
    if (auto* model = object->GetComponent<game::AircraftModel>())
        for (int i = 0; i < model->propellerCount(); ++i) model->SetPropeller(i, 40, 1);
    return object;
}

void Draw(const Scene& i_Scene, const std::string& i_Path) {
    constexpr int c_Width = 1280, c_Height = 720;
    // The land is loaded by itself as well, because heights have to be asked for while the things
    // are placed.
    const auto land = Assets::Load<LandShape>("maps/malta-small/land");
    std::vector<SceneObject*> made{Instantiate("maps/malta-small/world")};
    // Comes before the frames below, so they already run with the sun of this scene.
    for (auto* sky : made.front()->GetComponentsInChildren<Environment>()) {
        sky->sunHeading = i_Scene.sunHeading;
        sky->sunHeight = i_Scene.sunHeight;
    }
    for (const Thing& thing : i_Scene.things) made.push_back(Put(thing, *land));
    // Gives world and models a tenth of a second before the picture is taken.
    for (int i = 0; i < 5; ++i) Loop::Frame(0.02);
    auto* camera = SceneObject::Make("Camera")->AddComponent<Camera>();
    made.push_back(&camera->object());
    RenderTexture picture(c_Width, c_Height);
    camera->target = &picture;
    camera->fieldOfView = i_Scene.fieldOfView;
    camera->farPlane = 60000;
    // The eye uses the ground under itself and each thing the ground under its own place. On a
    // slope they therefore don't keep the differences in height that the table shows.
    const float ground = i_Scene.eye.y > 300 ? 0 : std::max(land->Height(i_Scene.eye.x, i_Scene.eye.z), 0.f);
    camera->transform().SetPose(i_Scene.eye + Vector3(0, ground, 0),
                                Quaternion::Euler(i_Scene.view.x, i_Scene.view.y, i_Scene.view.z));
    Picture::Draw(*camera);
    const std::vector<uint8_t> pixels = pictures::FromAbove(picture.Read(), c_Width, c_Height);
    stbi_write_jpg(i_Path.c_str(), c_Width, c_Height, 3, pixels.data(), 72);
    // The camera is in this list too. It goes, and a frame runs, before the picture it points to
    // ends with the function.
    for (SceneObject* object : made) Destroy(object);
    Loop::Frame(0.02);
}

} // namespace

void pictures::DrawEvents(const std::string& i_Folder) {
    for (const Scene& scene : c_Scenes) {
        const std::string folder = i_Folder + "/" + scene.theme;
        // Makes missing parent folders as well, and is content if the folder is there already.
        std::filesystem::create_directories(folder);
        Draw(scene, folder + "/background.jpg");
    }
}
