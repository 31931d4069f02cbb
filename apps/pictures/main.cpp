// Makes the pictures under content/ that are computed: build/pictures [PATH], as in build/pictures skies/malta_day. They
// are in the repository, so this runs only after a sky or a land was changed.
//
//   build/pictures --sheets out/lands [LAND...]     all lands beside each other, to look at; these are kept nowhere
//   build/pictures --tours out/lands [LAND:WEATHER...]  low over all that a land has, and out to its border
//   build/pictures --view out/fort.jpg desert:noon -300,200,60 0,450,10   from one place towards another: x,z,height over the ground
//   build/pictures --aircraft out/all.png [ID...]   and all aircraft
//   build/pictures --effects out/effects.jpg [NAME...]   what bursts, hits and splashes, moment by moment
//   build/pictures --films out/films [NAME...]      the films of the hints, each with a sheet of its frames; what is liked goes to
//                                                   content/films. --sketches in its place draws only the sheets, and quickly
#include "apps/pictures/pictures.h"
#include "engine/objects/template.h"
#include "engine/objects/twins.h"
#include "engine/render/window.h"

#include <stb_image_write.h>

#include <cstdio>
#include <cstring>
#include <filesystem>

using namespace engine;

int main(int argc, char** argv) {
    if (argc > 2 && (!std::strcmp(argv[1], "--sheets") || !std::strcmp(argv[1], "--tours"))) {
        std::filesystem::create_directories(argv[2]);
        if (!Window::Open({.width = 1600, .height = 900, .bOffscreen = true})) return 1;
        (!std::strcmp(argv[1], "--sheets") ? pictures::DrawSheets : pictures::DrawTours)(argv[2],
                                                                                         {argv + 3, argv + argc});
        return 0;
    }
    if (argc > 5 && !std::strcmp(argv[1], "--view")) {
        if (!Window::Open({.width = 1600, .height = 900, .bOffscreen = true})) return 1;
        pictures::DrawView(argv[2], argv[3], {argv + 4, argv + argc});
        return 0;
    }
    if (argc > 2 && !std::strcmp(argv[1], "--aircraft")) {
        if (!Window::Open({.width = 1600, .height = 900, .bOffscreen = true})) return 1;
        pictures::DrawAircraftSheet(argv[2], {argv + 3, argv + argc});
        return 0;
    }
    if (argc > 2 && !std::strcmp(argv[1], "--effects")) {
        if (!Window::Open({.width = 960, .height = 540, .bOffscreen = true})) return 1;
        pictures::DrawEffectSheet(argv[2], {argv + 3, argv + argc});
        return 0;
    }
    if (argc > 2 && (!std::strcmp(argv[1], "--films") || !std::strcmp(argv[1], "--sketches"))) {
        std::filesystem::create_directories(argv[2]);
        if (!Window::Open({.width = 960, .height = 540, .bOffscreen = true})) return 1;
        pictures::RecordFilms(argv[2], {argv + 3, argv + argc}, !std::strcmp(argv[1], "--sketches"));
        return 0;
    }
    auto target = [&](const std::string& path, const char* ending) {
        std::string file = Assets::root() + "/" + path + ending;
        std::printf("%s\n", file.c_str());
        return file;
    };
    auto wanted = [&](const std::string& path) { return argc < 2 || path == argv[1]; };
    for (const std::string& path : Assets::List("skies", ".xml")) {
        std::string text;
        Assets::ReadFile(path + ".xml", text);
        if (!wanted(path) || text.find(path + "_clouds") == std::string::npos) continue; // it has those of another sky
        std::string clouds = target(path, "_clouds.jpg"); // a new sky names the picture that it has not yet
        if (const uint8_t none[3]{}; !std::filesystem::exists(clouds))
            stbi_write_jpg(clouds.c_str(), 1, 1, 3, none, 90);
        auto sky = Assets::Load<Template>(path);
        if (auto* environment = sky ? sky->root().GetComponent<Environment>() : nullptr)
            pictures::DrawClouds(*environment, clouds);
    }
    for (const std::string& path : Assets::List("maps", ".xml"))
        if (wanted(path) && path.ends_with("/land"))
            if (auto land = Assets::Load<LandShape>(path); land && land->colors)
                pictures::DrawGround(*land, target(path, "_colors.jpg"));
    if (wanted("ui/flags")) pictures::DrawFlags(target("ui/flags", ""));
    if (!Window::Open({.width = 1600, .height = 900, .bOffscreen = true})) return 1;
    for (const std::string& path : Assets::List("maps", ".xml"))
        if (wanted(path) && path.ends_with("/world"))
            pictures::DrawMap(path, target(path.substr(0, path.size() - 5) + "picture", ".jpg"));
    if (wanted("events")) pictures::DrawEvents(target("remote/assets/events/milestone", ""));
    if (wanted("ui/layouts")) pictures::DrawLayouts(target("ui/layouts", ""));
    if (wanted("ui/passes")) pictures::DrawPasses(target("ui/passes", ""));
    for (const std::string& path : Assets::List("aircraft", ".xml"))
        if (wanted(path) && path.ends_with("/shape")) {
            const std::string folder = path.substr(0, path.size() - 5);
            pictures::DrawAircraft(path, "", target(folder + "picture", ".png"));
            pictures::DrawAircraftParts(folder, target(folder + "parts", ".png"));
        }
    // There are many of these and they are shown small, so half the size and 64 colours are enough. Afterwards:
    // mogrify -resize 384x216 +dither -colors 64 -define png:compression-level=9 -format png content/aircraft/*/paint_*.png
    // mogrify +dither -colors 160 -define png:compression-level=9 -format png content/aircraft/*/picture.png
    for (const auto& [path, twin] : AllTwins()) { // .../fumk2/arf_fumk2_skin_desert/fumk2_skin_desert
        const std::string id = twin.id, own = "aircraft/" + id + "/", skin = id + "_skin_";
        const size_t name = path.rfind('/') + 1;
        if (!wanted("paints") || path.compare(name, skin.size(), skin) != 0 || path.ends_with("_default")) continue;
        const std::string paint = path.substr(name + skin.size());
        pictures::DrawAircraft(own + "shape", path, target(own + "paint_" + paint, ".png"));
    }
}
