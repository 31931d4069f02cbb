// The game. Without a display it plays by itself and leaves pictures, and what was to be heard, in out/.
#include "apps/client/backend.h"
#include "engine/audio/audio.h"
#include "engine/files/files.h"
#include "engine/input/input.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/scenes.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/services/device.h"
#include "engine/services/services.h"
#include "engine/text/log.h"
#include "game/common/game_definitions.h"
#include "game/match/network/network_machine.h"
#include "game/startup/initialization.h"

#include <chrono>
#include <cstring>
#include <string>
#include <thread>

using namespace engine;
using game::GameScene, game::GameSceneUtility, game::Initialization;

int main(int argc, char** argv) {
    Device::SetCommandLine(argc, argv);
    WindowSettings settings{.title = "Airgame"};
    std::string scene, prefix = "out/scene";
    int pictures = 0, every = 900; // frames from one picture to the next; without a number of them a whole match
    std::string host;              // whose backend it plays with; empty: its own
    bool bBeginAnew = false;
    for (int i = 1; i < argc; ++i) {
        auto value = [&] { return i + 1 < argc ? argv[++i] : ""; };
        if (!std::strcmp(argv[i], "--offscreen"))
            settings.bOffscreen = true;
        else if (!std::strcmp(argv[i], "--scene"))
            scene = value();
        else if (!std::strcmp(argv[i], "--pictures"))
            pictures = std::atoi(value());
        else if (!std::strcmp(argv[i], "--join"))
            host = value();
        else if (!std::strcmp(argv[i], "--mode") || !std::strcmp(argv[i], "--server") ||
                 !std::strcmp(argv[i], "--aircraft")) {
            value();
            scene = "match"; // which reads them
        } else if (!std::strcmp(argv[i], "--begin-anew"))
            bBeginAnew = true;
        else if (!std::strcmp(argv[i], "--developer"))
            continue; // shows what bots think; matches read it
        else if (!std::strcmp(argv[i], "--end"))
            value(); // and how they are to end
        else if (!std::strcmp(argv[i], "--every"))
            every = std::max(1, std::atoi(value()));
        else if (!std::strcmp(argv[i], "--size"))
            std::sscanf(value(), "%dx%d", &settings.width, &settings.height);
        else {
            Log::Error(
                "Unknown option {}. Known: --join ADDRESS, --server ADDRESS, --mode MODE, --aircraft ID, --offscreen, "
                "--scene NAME, "
                "--pictures N, --every FRAMES, --size WxH, --begin-anew, --developer, --end [lost:]REASON",
                argv[i]);
            return 2;
        }
    }
    if (!host.empty()) JoinHost(host);
    struct : Tracked { // after a crash the last lines of the log lie beside the player's data
        void Keep(const LogLine& i_Line) { Services::Get<CrashReports>().Note(i_Line.text); }
    } lastLines;
    Log::onLine().Subscribe(&lastLines, &decltype(lastLines)::Keep);
    Services::Get<CrashReports>().WriteWhenDying(Files::Join(Files::persistentData(), "crash.txt"));
    Window::Open(settings);
    const bool bWholeMatch = Window::IsOffscreen() && !pictures;
    Input::Connect();
    Window::IsOffscreen() ? Audio::StartRecording() : Audio::Open();
    static bool s_bDraws = true; // without a display only what is kept is worth the time
    Loop::On(FrameSlot::Draw).Subscribe([] {
        if (s_bDraws) Picture::Draw();
    });
    if (host.empty() && !StartBackend(bBeginAnew)) return 1;
    // The menu waits for somebody to press its buttons. Where nobody can, a match begins by itself.
    const std::string menu = GameSceneUtility::GetSceneName(GameScene::Client_Menu);
    if (scene.empty()) scene = Window::IsOffscreen() ? "match" : menu;
    if (!Scenes::Exists(scene)) {
        Log::Error("There is no scene '{}'.", scene);
        return 1;
    }
    Initialization::s_SceneToLoad = scene;
    Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Startup));

    const bool bOwnTime = Window::IsOffscreen() && host.empty() && !Device::HasCommandLine("--server");
    if (bOwnTime) game::NetworkMachine::Current().bByHand = true; // its clock moves with the frames, too
    using Clock_ = std::chrono::steady_clock;
    auto last = Clock_::now();
    constexpr int c_Summary = 300; // frames from the match's end until its summary has told everything
    int inMenu = 0, kept = 0;
    for (int frame = 0, waited = 0; !Loop::IsQuitRequested();) {
        Window::PollEvents();
        if (Device::HasSlept()) { // nobody says so before: the pause is told when it is over
            Loop::SetAppPaused(true);
            Loop::SetAppPaused(false);
        }
        if (Window::IsOffscreen() && !bOwnTime) // nothing holds it up, and others play on the same machine
            std::this_thread::sleep_until(last + std::chrono::milliseconds(33));
        auto now = Clock_::now();
        double seconds = std::chrono::duration<double>(now - last).count();
        last = now;
        const bool bKept = frame % every == every - 1 || inMenu == c_Summary;
        s_bDraws = !Window::IsOffscreen() || bKept;
        // Offscreen it has its own time, as fast as it can; among others everybody's.
        Loop::Frame(bOwnTime ? 1.0 / 30 : seconds);
        if (!Window::IsOffscreen()) continue;
        if (!frame && !Scenes::IsLoaded(scene)) {
            if (++waited < 5000) continue;
            Log::Error("The start waits for somebody: see the lines above.");
            return 1;
        }
        if (bKept) Window::SavePicture(prefix + std::to_string(++kept) + ".png");
        ++frame;
        if (bWholeMatch ? inMenu == c_Summary : kept >= pictures) break;
        if (bWholeMatch && Scenes::IsLoaded(menu)) ++inMenu;
    }
    if (Window::IsOffscreen()) {
        std::vector<uint8_t> sound = Audio::TakeRecording()->ToWav();
        Files::Write(prefix + ".wav", {reinterpret_cast<const char*>(sound.data()), sound.size()});
    }
    Audio::Close();
    Window::Close();
}
