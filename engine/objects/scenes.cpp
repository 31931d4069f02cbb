/*
 * Loads scenes in two stages: Load only queues a request and returns its SceneLoad, and
 * FinishSceneLoads works off the queue in order, builds each scene, clears the old ones unless the
 * load is additive, and wakes the new roots together. The maps and names here say what is loaded
 * under which number, and the World is given the number of the active one.
 */
#include "engine/objects/scenes.h"

#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/text/log.h"

#include <algorithm>
#include <filesystem>
#include <map>

namespace engine {

namespace {
struct Pending {
    std::string name;
    bool bAdditive;
    std::shared_ptr<SceneLoad> load;
};
std::vector<Pending> s_Pending;
std::map<std::string, int, std::less<>> s_Loaded; // name to number
std::string s_Active;
int s_LastSceneNumber = 1;
} // namespace

SceneObject* BuildScene(const std::string& i_Name); // template.cpp: a silent object that holds the scene's roots

std::shared_ptr<SceneLoad> Scenes::Load(std::string i_Name, bool i_bAdditive) {
    auto load = std::make_shared<SceneLoad>();
    s_Pending.push_back({std::move(i_Name), i_bAdditive, load});
    return load;
}

const std::string& Scenes::active() {
    return s_Active;
}

bool Scenes::SetActive(std::string_view i_Name) {
    auto it = s_Loaded.find(i_Name);
    if (it == s_Loaded.end()) return false;
    s_Active = it->first;
    World::Get().activeScene = it->second;
    return true;
}

bool Scenes::IsLoaded(std::string_view i_Name) {
    return s_Loaded.contains(i_Name);
}

bool Scenes::Exists(std::string_view i_Name) {
    return i_Name.find("..") == i_Name.npos &&
           std::filesystem::exists(Assets::root() + "/scenes/" + std::string(i_Name) + ".xml");
}

// Between two frames: the old scene goes, then the whole new one wakes together.
void FinishSceneLoads() {
    World& world = World::Get();
    while (!s_Pending.empty()) {
        // Taken out of the queue before the work: a hook run by Wake may call Load, which changes
        // the vector, and the loop then serves that request too.
        Pending next = std::move(s_Pending.front());
        s_Pending.erase(s_Pending.begin());
        // Built before anything is cleared, so a scene that fails leaves the old one running.
        SceneObject* holder = BuildScene(next.name);
        if (!holder) {
            next.load->bFailed = next.load->bDone = true;
            continue;
        }
        if (!next.bAdditive) {
            for (SceneObject* root : std::vector(world.roots))
                if (world.IsOfScene(*root)) Destroy(root);
            world.DestroyQueued();
            s_Loaded.clear();
        }
        int number = s_Loaded[next.name] = ++s_LastSceneNumber;
        // An additive load also becomes the active scene when there is none yet.
        if (!next.bAdditive || s_Active.empty()) {
            s_Active = next.name;
            world.activeScene = number;
            Clock::sceneLoadTime = Clock::time;
        }
        // While the hooks of the new roots run, their own scene is the active one; the former
        // number returns afterwards.
        int activeScene = std::exchange(world.activeScene, number);
        std::vector<SceneObject*> roots;
        for (SceneObject* root : holder->children()) roots.push_back(root);
        world.ReleaseChildren(*holder);
        world.Wake(roots);
        world.activeScene = activeScene;
        next.load->progress = 1;
        next.load->bDone = true;
    }
}

void ForgetScenes() {
    s_Pending.clear();
    s_Loaded.clear();
    s_Active.clear();
}

} // namespace engine
