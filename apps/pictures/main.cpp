// Makes the pictures under content/ that are computed: build/pictures [PATH], as in build/pictures skies/malta_day. They
// are in the repository, so this runs only after a sky or a land was changed.
#include "apps/pictures/pictures.h"
#include "engine/objects/template.h"
#include "engine/render/window.h"

#include <stb_image_write.h>

#include <cstdio>
#include <filesystem>

using namespace engine;

int main(int argc, char** argv) {
    auto target = [&](const std::string& path, const char* ending) {
        std::string file = Assets::root() + "/" + path + ending;
        std::printf("%s\n", file.c_str());
        return file;
    };
    auto wanted = [&](const std::string& path) { return argc < 2 || path == argv[1]; };
    for (const std::string& path : Assets::List("skies", ".xml")) {
        std::string clouds =
            Assets::root() + "/" + path + "_clouds.jpg"; // a new sky names the picture that it has not yet
        if (const uint8_t none[3]{}; wanted(path) && !std::filesystem::exists(clouds))
            stbi_write_jpg(clouds.c_str(), 1, 1, 3, none, 90);
        auto sky = wanted(path) ? Assets::Load<Template>(path) : nullptr;
        if (auto* environment = sky ? sky->root().GetComponent<Environment>() : nullptr)
            pictures::DrawClouds(*environment, target(path, "_clouds.jpg"));
    }
    for (const std::string& path : Assets::List("maps", ".xml"))
        if (wanted(path) && path.ends_with("/land"))
            if (auto land = Assets::Load<LandShape>(path)) pictures::DrawGround(*land, target(path, "_colors.jpg"));
    if (wanted("ui/flags")) pictures::DrawFlags(target("ui/flags", ""));
    if (!Window::Open({.width = 1600, .height = 900, .bOffscreen = true})) return 1;
    for (const std::string& path : Assets::List("maps", ".xml"))
        if (wanted(path) && path.ends_with("/world"))
            pictures::DrawMap(path, target(path.substr(0, path.size() - 5) + "picture", ".jpg"));
    if (wanted("ui/layouts")) pictures::DrawLayouts(target("ui/layouts", ""));
    for (const std::string& path : Assets::List("aircraft", ".xml"))
        if (wanted(path) && path.ends_with("/shape")) {
            const std::string folder = path.substr(0, path.size() - 5);
            pictures::DrawAircraft(path, "", target(folder + "picture", ".png"));
            pictures::DrawAircraftParts(folder, target(folder + "parts", ".png"));
        }
    const std::string packs = "packs/aircrafts/", skin = "_skin_";
    for (const std::string& path : Assets::List(packs, ".xml")) { // .../fumk2/arf_fumk2_skin_desert/fumk2_skin_desert
        const std::string id = path.substr(packs.size(), path.find('/', packs.size()) - packs.size());
        const size_t name = path.rfind('/') + 1;
        if (wanted(path) && id != "$id" && path.compare(name, id.size() + skin.size(), id + skin) == 0)
            pictures::DrawAircraft("aircraft/" + id + "/shape", path, target(path.substr(0, name) + "picture", ".png"));
    }
}
