// Makes the pictures under content/ that are computed: build/pictures [PATH], as in build/pictures skies/malta_day. They
// are in the repository, so this runs only after a sky or a land was changed.
//
//   build/pictures --sheets out/lands [LAND...]     all lands beside each other, to look at; these are kept nowhere
//   build/pictures --tours out/lands [LAND:WEATHER...]  low over all that a land has, and out to its border
//   build/pictures --view out/fort.jpg desert:noon -300,200,60 0,450,10   from one place towards another: x,z,height over the ground
//   build/pictures --aircraft out/all.png [ID...]   and all aircraft
//   build/pictures --effects out/effects.jpg [NAME...]   what bursts, hits and splashes, moment by moment; skies/NAME: under that sky
//   build/pictures --films out/films [NAME...]      the films of the hints, each with a sheet of its frames; what is liked goes to
//                                                   content/films. --sketches in its place draws only the sheets, and quickly
#include "apps/pictures/pictures.h"
#include "engine/objects/template.h"
#include "engine/objects/twins.h"
#include "engine/render/window.h"

#include <stb_image_write.h>

#include <cstdio>
#include <filesystem>
#include <stdexcept>

using namespace engine;

static void OpenWindow(int i_Width = 1600, int i_Height = 900) {
    if (!Window::Open({.width = i_Width, .height = i_Height, .bOffscreen = true}))
        throw std::runtime_error("Nothing here can draw.");
}

// What is only looked at, and kept nowhere. False: it is something else.
static bool DrawToLookAt(const std::string& i_What, const std::string& i_To, const std::vector<std::string>& i_Which) {
    const bool bFilms = i_What == "--films" || i_What == "--sketches";
    if (bFilms || i_What == "--sheets" || i_What == "--tours") std::filesystem::create_directories(i_To);
    if (bFilms) {
        OpenWindow(960, 540);
        pictures::RecordFilms(i_To, i_Which, i_What == "--sketches");
    } else if (i_What == "--effects") {
        OpenWindow(960, 540);
        pictures::DrawEffectSheet(i_To, i_Which);
    } else if (i_What == "--sheets") {
        OpenWindow();
        pictures::DrawSheets(i_To, i_Which);
    } else if (i_What == "--tours") {
        OpenWindow();
        pictures::DrawTours(i_To, i_Which);
    } else if (i_What == "--view" && !i_Which.empty()) {
        OpenWindow();
        pictures::DrawView(i_To, i_Which.front(), {i_Which.begin() + 1, i_Which.end()});
    } else if (i_What == "--aircraft") {
        OpenWindow();
        pictures::DrawAircraftSheet(i_To, i_Which);
    } else
        return false;
    return true;
}

static void DrawContent(const std::string& i_Only) { // a path below content/; empty: all
    auto target = [&](const std::string& path, const char* ending) {
        std::string file = Assets::root() + "/" + path + ending;
        std::printf("%s\n", file.c_str());
        return file;
    };
    auto wanted = [&](const std::string& path) { return i_Only.empty() || path == i_Only; };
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
    OpenWindow();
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

int main(int argc, char** argv) {
    try {
        if (argc > 2 && DrawToLookAt(argv[1], argv[2], {argv + 3, argv + argc})) return 0;
        if (argc > 1 && argv[1][0] == '-')
            throw std::runtime_error("The beginning of apps/pictures/main.cpp says what can be drawn.");
        DrawContent(argc > 1 ? argv[1] : "");
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
