/*
 * Draws aircraft from four sides each, one tile per aircraft, and saves the tiles as one PNG. A
 * first pass loads the models and measures them to find a scale for the whole sheet. A second pass
 * shows them one at a time, points a single camera at each from the four sides and copies the
 * pixels into the sheet. The passes can't be merged, since the largest aircraft sets the field of
 * view for all.
 */
#include "apps/pictures/pictures.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/render/camera.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"
#include "engine/text/text.h"
#include "game/visuals/aircraft_builder.h"

#include <stb_image_write.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <stdexcept>

using namespace engine;

namespace {

struct Side {
    float pitch, heading;    // of the camera
    int x, y, width, height; // on the tile
};
// The four rectangles fill a tile without a gap: 320 + 320 across, 240 + 180 down. Their sizes are
// in pixels before the factor "fine" is applied.
constexpr int c_TileWidth = 640, c_TileHeight = 420;
constexpr Side c_Sides[] = {{17, 214, 0, 0, 320, 240},     // as a card shows it
                            {90, 0, 320, 0, 320, 240},     // from above
                            {0, 90, 0, 240, 320, 180},     // from its left
                            {0, 180, 320, 240, 320, 180}}; // in front

// Takes the first word of each row as an id. A row without a space is taken whole; rows that are
// empty, begin with a space, or have exactly "#" or "id" as their first word are left out.
std::vector<std::string> AsInTheTechTree() { // a tier is a line
    std::string table;
    Assets::ReadFile("documents/tables/aircraft.txt", table);
    std::vector<std::string> ids;
    for (const std::string& row : Split(table, '\n'))
        if (const std::string id = row.substr(0, row.find(' ')); !id.empty() && id != "#" && id != "id")
            ids.push_back(id);
    return ids;
}

} // namespace

void pictures::DrawAircraftSheet(const std::string& i_Path, std::vector<std::string> i_Ids) {
    if (i_Ids.empty()) i_Ids = AsInTheTechTree();
    SceneObject* sky = Instantiate("skies/malta_day");
    auto* light = sky->GetComponent<Environment>();
    light->sunHeight = 52;
    light->sunHeading = 350;
    light->haze = 0;
    std::vector<SceneObject*> aircraft;
    float half = 1; // metres from the middle of a view to its border: the same for all, so that one sees who is larger
    for (const std::string& id : i_Ids) {
        SceneObject* object = aircraft.emplace_back(SceneObject::Make(id));
        object->SetActive(false);
        auto* model = object->AddComponent<game::AircraftModel>();
        model->shape = Assets::Load<game::AircraftShape>("aircraft/" + id + "/shape");
        if (!model->shape) throw std::runtime_error("There is no aircraft " + id + ".");
        object->SetActive(true);
        Bounds box;
        for (auto* renderer : object->GetComponentsInChildren<Renderer>()) box.Encapsulate(renderer->bounds());
        // Seen from above, the length runs along the short side of a 4:3 picture, so it needs 4/3
        // as much room: an aircraft 12 m long asks for 6 * 4 / 3 = 8.
        half = std::max({half, box.size().x / 2, box.size().z / 2 * 4 / 3});
        object->SetActive(false);
    }
    // Up to four aircraft stand in at most two columns at double size, more of them in five. Rows
    // are rounded up: 7 aircraft give (7 + 4) / 5 = 2 rows and a width of 3200.
    const int columns = std::min(int(i_Ids.size()), i_Ids.size() > 4 ? 5 : 2),
              rows = (int(i_Ids.size()) + columns - 1) / columns, fine = i_Ids.size() > 4 ? 1 : 2,
              width = columns * c_TileWidth * fine;
    // Three bytes per pixel, all zero at first, so places left over in the last row stay black.
    std::vector<uint8_t> sheet(size_t(width) * size_t(rows * c_TileHeight * fine) * 3);
    auto* camera = SceneObject::Make("Camera")->AddComponent<Camera>();
    camera->clear = ClearMode::Color;
    camera->background = {0.42f, 0.5f, 0.58f, 1};
    for (size_t i = 0; i < aircraft.size(); ++i) {
        aircraft[i]->SetActive(true);
        Bounds box;
        for (auto* renderer : aircraft[i]->GetComponentsInChildren<Renderer>()) box.Encapsulate(renderer->bounds());
        const int left = int(i) % columns * c_TileWidth * fine, top = int(i) / columns * c_TileHeight * fine;
        std::printf("%s %.2f x %.2f x %.2f m\n", i_Ids[i].c_str(), double(box.size().x), double(box.size().y),
                    double(box.size().z));
        // The view is a copy, so scaling it by "fine" leaves the table as it was for the next
        // aircraft.
        for (Side view : c_Sides) {
            for (int* size : {&view.x, &view.y, &view.width, &view.height}) *size *= fine;
            RenderTexture picture(view.width, view.height);
            camera->target = &picture;
            constexpr float c_Away = 150;
            // From 150 m away the perspective is almost flat. The angle is that of the picture's
            // height, with 4% to spare: half = 8 in a 320 x 240 view gives 2 * atan(6.24 / 150),
            // about 4.8 degrees.
            camera->fieldOfView =
                2 * std::atan(half * 1.04f * float(view.height) / float(view.width) / c_Away) * c_RadToDeg;
            const Quaternion turn = Quaternion::Euler(view.pitch, view.heading, 0);
            // Steps back from the middle of the aircraft along the camera's own line of sight, so
            // the aircraft is centred whichever way the camera is turned.
            camera->transform().SetPose(box.center - turn * Vector3(0, 0, c_Away), turn);
            Picture::Draw(*camera);
            const std::vector<uint8_t> pixels = picture.Read();
            for (int y = 0; y < view.height; ++y)
                for (int x = 0; x < view.width; ++x) {
                    // The picture is read with its lowest row first and four bytes per pixel; the
                    // sheet runs from the top with three. For a height of 240, y = 0 takes row
                    // 239.
                    const uint8_t* from = &pixels[(size_t(view.height - 1 - y) * size_t(view.width) + size_t(x)) * 4];
                    std::copy_n(from, 3,
                                &sheet[(size_t(top + view.y + y) * size_t(width) + size_t(left + view.x + x)) * 3]);
                }
            // The picture ends with this turn of the loop, so the camera must let go of it first.
            camera->target = nullptr;
        }
        aircraft[i]->SetActive(false);
    }
    stbi_write_png(i_Path.c_str(), width, rows * c_TileHeight * fine, 3, sheet.data(), width * 3);
    for (SceneObject* object : aircraft) Destroy(object);
    Destroy(sky);
    Destroy(&camera->object());
    Loop::Frame(0.02);
}
