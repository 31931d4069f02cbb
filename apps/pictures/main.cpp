// Makes the pictures under content/ that are computed: build/pictures [PATH], as in build/pictures skies/malta_day. They
// are in the repository, so this runs only after a sky or a land was changed.
#include "apps/pictures/pictures.h"
#include "engine/objects/template.h"
#include "engine/render/window.h"

#include <stb_image_write.h>

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <thread>
#include <vector>

using namespace engine;

void pictures::InParallel(int i_Count, const std::function<void(int)>& i_Row) {
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        threads.emplace_back([&] {
            for (int row; (row = next++) < i_Count;) i_Row(row);
        });
}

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
    if (!Window::Open({.width = 64, .height = 64, .bOffscreen = true})) return 1;
    for (const std::string& path : Assets::List("aircraft", ".xml"))
        if (wanted(path) && path.ends_with("/shape"))
            pictures::DrawAircraft(path, target(path.substr(0, path.size() - 5) + "picture", ".png"));
}
