// Makes the pictures under content/ that no artist drew: build/pictures [NAME]. They are in the repository, so this
// runs only after a sky was changed: content/skies/NAME.xml gives content/skies/NAME_clouds.jpg.
#include "apps/pictures/pictures.h"
#include "engine/objects/template.h"

#include <atomic>
#include <cstdio>
#include <thread>
#include <vector>

void pictures::InParallel(int i_Count, const std::function<void(int)>& i_Row) {
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        threads.emplace_back([&] {
            for (int row; (row = next++) < i_Count;) i_Row(row);
        });
}

int main(int argc, char** argv) {
    for (const std::string& path : engine::Assets::List("skies", ".xml")) {
        if (argc > 1 && path != std::string("skies/") + argv[1]) continue;
        auto sky = engine::Assets::Load<engine::Template>(path);
        auto* environment = sky ? sky->root().GetComponent<engine::Environment>() : nullptr;
        if (!environment) continue;
        std::string target = engine::Assets::root() + "/" + path + "_clouds.jpg";
        std::printf("%s\n", target.c_str());
        pictures::DrawClouds(*environment, target);
    }
}
