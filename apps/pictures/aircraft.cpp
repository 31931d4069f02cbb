/*
 * Draws aircraft into image files in two ways: a tilted view from a distance that just holds the
 * whole model, and a strip of tiles with the outline of each part seen from above. Both build a
 * temporary model and camera, render into a local texture over a transparent background, then
 * destroy the objects and run one frame. The strip gets its outline from the rendered picture but
 * its division into parts from the box colliders of the aircraft's template.
 */
#include "apps/pictures/pictures.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/mesh.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"
#include "game/visuals/aircraft_builder.h"

#include <stb_image_write.h>

#include <array>

using namespace engine;

namespace {

// Each tile is worked out at four times its size, 512 by 512, so each final pixel averages 16
// samples.
constexpr int c_Tile = 128, c_Fine = 4, c_Wide = c_Tile * c_Fine;

// Zero within the box, else the distance to its edge; height is ignored. For a box 4 wide and 2
// deep, a place 5 off its centre both ways is 3 and 4 outside, so 5 away. The part's rotation and
// scale are not used, so boxes count as square to the axes. Without a box the part is out of
// reach.
float Outside(const Vector3& i_Place, const SceneObject& i_Part) { // how far, as seen from above
    const auto* box = i_Part.GetComponent<BoxCollider>();
    if (!box) return 1e9f;
    const Vector3 away = i_Place - i_Part.transform().localPosition() - box->center;
    const float x = std::max(0.f, std::fabs(away.x) - box->size.x / 2),
                z = std::max(0.f, std::fabs(away.z) - box->size.z / 2);
    return std::hypot(x, z);
}

} // namespace

void pictures::DrawAircraft(const std::string& i_ShapePath, const std::string& i_SkinPath, const std::string& i_Path) {
    SceneObject* sky = Instantiate("skies/malta_day");
    auto* light = sky->GetComponent<Environment>();
    light->sunHeight = 52;
    light->sunHeading = 350;
    light->haze = 0; // from beside the eye
    SceneObject* object = SceneObject::Make("Aircraft");
    // Inactive until the shape is set, so that the model does not become active without one.
    object->SetActive(false);
    auto* model = object->AddComponent<game::AircraftModel>();
    model->shape = Assets::Load<game::AircraftShape>(i_ShapePath);
    object->SetActive(true);
    if (!i_SkinPath.empty()) model->SetSkin(Assets::Load<game::AircraftSkin>(i_SkinPath).get());
    // The tilt has to come before the bounds and vertices are measured below.
    object->transform().SetRotation(Quaternion::Euler(-4, 0, -9));

    auto* camera = SceneObject::Make("Camera")->AddComponent<Camera>();
    RenderTexture picture(768, 432);
    camera->target = &picture;
    camera->clear = ClearMode::Color;
    camera->background = {0, 0, 0, 0};
    camera->fieldOfView = 20;
    // As near as the whole of it allows.
    Quaternion turn = Quaternion::Euler(17, 214, 0);
    Bounds box;
    for (auto* renderer : object->GetComponentsInChildren<Renderer>()) box.Encapsulate(renderer->bounds());
    auto place = [&](float distance) {
        camera->transform().SetPose(box.center - turn * Vector3(0, 0, distance), turn);
    };
    // The distance only grows, by 2 percent a try: 8, 8.16, 8.32. A model that fits at 8 at once
    // is not brought nearer.
    float distance = 8;
    // Moves the camera as well as testing, so the last try leaves it where the picture is taken
    // from.
    auto fits = [&] {
        place(distance);
        for (auto* renderer : object->GetComponentsInChildren<MeshRenderer>())
            for (const Vertex& vertex : renderer->mesh()->vertices) {
                Vector3 p = camera->WorldToViewport(renderer->transform().TransformPoint(vertex.position));
                // Leaves a margin of 3 percent at the sides and 4 percent above and below, about
                // 23 and 17 pixels here. Testing vertices fits tighter than the corners of the
                // bounds would.
                if (p.x < 0.03f || p.x > 0.97f || p.y < 0.04f || p.y > 0.96f) return false;
            }
        return true;
    };
    while (!fits()) distance *= 1.02f;
    Picture::Draw(*camera);
    picture.Save(i_Path);
    // The camera points at the local picture, so it must not outlive this function.
    for (SceneObject* o : {sky, object, &camera->object()}) Destroy(o);
    Loop::Frame(0.02);
}

void pictures::DrawAircraftParts(const std::string& i_AircraftPath, const std::string& i_Path) {
    SceneObject* object = SceneObject::Make("Aircraft");
    object->SetActive(false);
    object->AddComponent<game::AircraftModel>()->shape = Assets::Load<game::AircraftShape>(i_AircraftPath + "shape");
    object->SetActive(true);
    Bounds box;
    for (auto* renderer : object->GetComponentsInChildren<Renderer>()) box.Encapsulate(renderer->bounds());
    // The longer of length and span fills the square, with 3 percent to spare.
    const float half = std::max(box.size().x, box.size().z) / 2 * 1.03f, height = 400;
    auto* camera = SceneObject::Make("Camera")->AddComponent<Camera>();
    RenderTexture picture(c_Wide, c_Wide);
    camera->target = &picture;
    camera->clear = ClearMode::Color;
    camera->background = {0, 0, 0, 0};
    // Makes the view exactly half wide to each side at the centre of the box. From so far away the
    // angle is tiny, about 1.7 degrees for a half of 6, so perspective hardly shifts anything and
    // pixels can be mapped to places in a straight line.
    camera->fieldOfView = 2 * std::atan(half / height) * c_RadToDeg;
    camera->transform().SetPose(box.center + Vector3(0, height, 0), Quaternion::Euler(90, 0, 0));
    Picture::Draw(*camera);
    const std::vector<uint8_t> seen = picture.Read();

    // Each pixel belongs to the nearest part; what two parts hold lies with the one that is named first.
    const Ref<Template> aircraft = Assets::Load<Template>(i_AircraftPath + "aircraft");
    const std::array names{"Engine", "Fuselage", "WingLeft", "WingRight", "Tail"};
    std::vector<int> owners(size_t(c_Wide) * c_Wide, -1);
    for (int y = 0; y < c_Wide; ++y)
        for (int x = 0; x < c_Wide; ++x) {
            const size_t i = size_t(y) * c_Wide + size_t(x);
            // Mostly transparent pixels are background and keep the owner -1.
            if (seen[i * 4 + 3] < 128) continue;
            // The middle of the pixel, from -half to half around the centre of the box. Row 0 lies
            // at the lowest z.
            const Vector3 place =
                box.center + Vector3((float(x) + 0.5f) / c_Wide * 2 - 1, 0, (float(y) + 0.5f) / c_Wide * 2 - 1) * half;
            float nearest = 1e9f;
            // The order settles ties, as a later part has to be strictly nearer. Engine and Tail
            // come before Fuselage, so a place inside both the Tail and Fuselage boxes goes to
            // Tail.
            for (int part : {0, 4, 1, 2, 3}) {
                const SceneObject* object = aircraft->root().Find(names[size_t(part)]);
                const float outside = object ? Outside(place, *object) : 1e9f;
                if (outside >= nearest) continue;
                nearest = outside;
                owners[i] = part;
            }
        }
    // A fine line of nothing between the parts, and smooth edges.
    auto belongs = [&](int x, int y, int part) {
        // Looks one final pixel away in eight directions. Both neighbours draw back by 4 samples,
        // which leaves a gap about 2 pixels wide. Background does not count as another part, so
        // the outer edge is not trimmed.
        for (int dy = -c_Fine; dy <= c_Fine; dy += c_Fine)
            for (int dx = -c_Fine; dx <= c_Fine; dx += c_Fine) {
                const int u = std::clamp(x + dx, 0, c_Wide - 1), v = std::clamp(y + dy, 0, c_Wide - 1);
                const int other = owners[size_t(v) * c_Wide + size_t(u)];
                if (other >= 0 && other != part) return false;
            }
        return owners[size_t(y) * c_Wide + size_t(x)] == part;
    };
    const int width = c_Tile * int(names.size());
    // White throughout; only alpha carries the shape.
    std::vector<uint8_t> pixels(size_t(width) * c_Tile * 4, 255);
    for (int part = 0; part < int(names.size()); ++part)
        for (int y = 0; y < c_Tile; ++y)
            for (int x = 0; x < c_Tile; ++x) {
                int count = 0;
                // Walks the 4 by 4 samples of one pixel: i = 6 is column 2, row 1.
                for (int i = 0; i < c_Fine * c_Fine; ++i)
                    count += belongs(x * c_Fine + i % c_Fine, y * c_Fine + i / c_Fine, part);
                // Turns the rows over, since the PNG starts at the top: y = 0 goes to row 127.
                // Tiles stand in the order of names, so Tail starts at column 512.
                const size_t to = size_t(c_Tile - 1 - y) * size_t(width) + size_t(part * c_Tile + x);
                // The share of samples becomes alpha: 8 of 16 give 127, all 16 give 255.
                pixels[to * 4 + 3] = uint8_t(count * 255 / (c_Fine * c_Fine));
            }
    stbi_write_png(i_Path.c_str(), width, c_Tile, 4, pixels.data(), width * 4);
    for (SceneObject* o : {object, &camera->object()}) Destroy(o);
    Loop::Frame(0.02);
}
