// The game. Without a display it plays one match by itself, from the menu to the reward, and leaves pictures, and what was to be
// heard, in out/.
#include "apps/client/backend.h"
#include "apps/client/demo.h"
#include "backend/turned_clock.h"
#include "engine/audio/audio.h"
#include "engine/files/files.h"
#include "engine/input/input.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/scenes.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/services/desktop_notices.h"
#include "engine/services/device.h"
#include "engine/services/services.h"
#include "engine/text/log.h"
#include "game/app/links.h"
#include "game/common/game_definitions.h"
#include "game/match/network/network_machine.h"
#include "game/publisher/public_events.h"
#include "game/publisher/publisher.h"
#include "game/records/device_code.h"
#include "game/startup/initialization.h"
#include "game/startup/login_behaviors.h"
#include "game/startup/scripted_sign_in.h"

#include <chrono>
#include <cstring>
#include <string>
#include <thread>

using namespace engine;
using game::GameScene, game::GameSceneUtility, game::Initialization;

static bool Play() {
    Loop::On(FrameSlot::Draw).Subscribe([] { Picture::Draw(); });
    using Clock_ = std::chrono::steady_clock;
    for (auto last = Clock_::now(); !Loop::IsQuitRequested();) {
        Window::PollEvents();
        if (Device::HasSlept()) { // nobody says so before: the pause is told when it is over
            Loop::SetAppPaused(true);
            Loop::SetAppPaused(false);
        }
        const auto now = Clock_::now();
        Loop::Frame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
    }
    return true;
}

int main(int argc, char** argv) {
    Device::SetCommandLine(argc, argv);
    WindowSettings settings{.title = "Airgame"};
    Demo demo;                    // where there is no display
    std::string scene, host;      // whose backend it plays with; empty: its own
    std::string publisher, today; // another day than today
    std::string code;             // of another machine: its player goes on here
    bool bBeginAnew = false;
    for (int i = 1; i < argc; ++i) {
        auto value = [&] { return i + 1 < argc ? argv[++i] : ""; };
        if (!std::strcmp(argv[i], "--offscreen"))
            settings.bOffscreen = true;
        else if (!std::strcmp(argv[i], "--scene"))
            scene = value();
        else if (!std::strcmp(argv[i], "--pictures"))
            demo.pictures = std::atoi(value());
        else if (!std::strcmp(argv[i], "--join"))
            host = value();
        else if (!std::strcmp(argv[i], "--code"))
            code = value();
        else if (!std::strcmp(argv[i], "--mode") || !std::strcmp(argv[i], "--server") ||
                 !std::strcmp(argv[i], "--aircraft") || !std::strcmp(argv[i], "--map")) {
            value();
            scene = "match"; // which reads them
        } else if (!std::strcmp(argv[i], "--begin-anew"))
            bBeginAnew = true;
        else if (!std::strcmp(argv[i], "--developer") || !std::strcmp(argv[i], "--choose"))
            continue; // what bots think, and pages in the settings; and one of them before the game begins
        else if (!std::strcmp(argv[i], "--publisher"))
            publisher = value();
        else if (!std::strcmp(argv[i], "--link"))
            game::DeepLinks::Receive(value());
        else if (!std::strcmp(argv[i], "--today"))
            today = value();
        else if (!std::strcmp(argv[i], "--end") || !std::strcmp(argv[i], "--route"))
            value(); // how popups are to end, and where the demo pilot flies
        else if (!std::strcmp(argv[i], "--every"))
            demo.every = std::max(1, std::atoi(value()));
        else if (!std::strcmp(argv[i], "--to"))
            demo.to = value();
        else if (!std::strcmp(argv[i], "--size"))
            std::sscanf(value(), "%dx%d", &settings.width, &settings.height);
        else {
            Log::Error(
                "Unknown option {}. Known: --join ADDRESS [--code ABCD-EFGH-JKLM], --server ADDRESS, --mode MODE, "
                "--aircraft ID, "
                "--map LAND[:WEATHER], --offscreen, "
                "--scene NAME, "
                "--pictures N, --every FRAMES, --to PREFIX, --size WxH, --begin-anew, --developer [--choose], --end "
                "[lost:]REASON, --publisher FILE, --link LINK, --route \"X|Z|HEIGHT;...\", "
                "--today \"2027-03-14 5:58\"",
                argv[i]);
            return 2;
        }
    }
    if (!code.empty() && (host.empty() || !game::DeviceCode::IsWhole(code))) {
        Log::Error("--code wants --join ADDRESS, too, and the twelve letters that the player's other machine shows.");
        return 2;
    }
    game::IbLoginDeviceCode::s_Code = code;
    if (Device::HasCommandLine("--choose") && !Device::HasCommandLine("--developer")) {
        Log::Error("--choose wants --developer, too.");
        return 2;
    }
    const std::function<DateTime()> clock = backend::TurnedClock(today);
    if (!today.empty() && (!clock || !host.empty() || !Device::HasCommandLine("--developer"))) {
        Log::Error(
            "--today wants --developer, a moment in UTC such as \"2027-03-14 5:58\", and no --join: a host has "
            "a clock of its own, and the same option.");
        return 2;
    }
    try {
        if (!publisher.empty()) game::Publisher::UseSettings(publisher);
    } catch (const std::exception& error) {
        Log::Error("{}", error.what());
        return 2;
    }
    if (!host.empty())
        JoinHost(host);
    else if (Device::HasCommandLine("--developer"))
        game::ScriptedSignIn::Use();
    if (clock) MoveInto(backend::c_TurnedFolder);
    struct : Tracked { // after a crash the last lines of the log lie beside the player's data
        void Keep(const LogLine& i_Line) { Services::Get<CrashReports>().Note(i_Line.text); }
    } lastLines;
    Log::onLine().Subscribe(&lastLines, &decltype(lastLines)::Keep);
    Services::Get<CrashReports>().WriteWhenDying(Files::Join(Files::persistentData(), "crash.txt"));
    Window::Open(settings);
    Services::Set<LocalNotifications>(std::make_unique<DesktopNotices>());
    Services::Set<Analytics>(std::make_unique<game::PublisherAnalytics>());
    Input::Connect();
    Window::IsOffscreen() ? Audio::StartRecording() : Audio::Open();
    if (host.empty() && !StartBackend(bBeginAnew, clock)) return 1;
    demo.bAmongOthers = !host.empty() || Device::HasCommandLine("--server");
    if (scene != "match") demo.scene = scene; // which is one to be played to its end
    if (scene.empty()) scene = GameSceneUtility::GetSceneName(GameScene::Client_Menu);
    if (!Scenes::Exists(scene)) {
        Log::Error("There is no scene '{}'.", scene);
        return 1;
    }
    Initialization::s_SceneToLoad = scene;
    Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Startup));

    const bool bGood = Window::IsOffscreen() ? demo.Run() : Play();
    if (Window::IsOffscreen()) {
        std::vector<uint8_t> sound = Audio::TakeRecording()->ToWav();
        Files::Write(demo.to + ".wav", {reinterpret_cast<const char*>(sound.data()), sound.size()});
    }
    Audio::Close();
    Window::Close();
    return bGood ? 0 : 1;
}
