// The game. Without a display it plays one match by itself, from the menu to the reward, and leaves pictures, and what was to be
// heard, in out/.
#include "apps/client/backend.h"
#include "apps/client/kept_window.h"
#include "apps/client/options.h"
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
#include "engine/web/line.h"
#include "game/common/game_definitions.h"
#include "game/match/network/network_machine.h"
#include "game/publisher/public_events.h"
#include "game/publisher/publisher.h"
#include "game/startup/initialization.h"
#include "game/startup/login_behaviors.h"
#include "game/startup/scripted_sign_in.h"

#include <chrono>
#include <csignal>
#include <string>
#include <thread>

using namespace engine;
using game::GameScene, game::GameSceneUtility, game::Initialization;

// Runs frames until somebody asks to quit. That is the only way out of the loop, so the result is
// always true; only the demo can report a failure.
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
        // The exchange returns when the last frame began and stores this moment in its place, so
        // the frame gets the seconds between the two, sleeping included.
        Loop::Frame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
    }
    return true;
}

// Exit codes: 2 when the options or the publisher's settings are no good, 1 when the backend, the
// scene or the demo fails, 0 otherwise.
int main(int argc, char** argv) {
    // Comes before the options are read, because their check for contradictions already asks
    // Device which options were given.
    Device::SetCommandLine(argc, argv);
    std::signal(SIGPIPE, SIG_IGN); // whoever reads what it says may stop
    ClientOptions options;
    if (!options.Read(argc, argv)) return 2;
    try {
        if (!options.publisher.empty()) game::Publisher::UseSettings(options.publisher);
    } catch (const std::exception& error) {
        Log::Error("{}", error.what());
        return 2;
    }
    KeptWindow keptWindow;
    keptWindow.Restore(options.window);
    game::IbLoginDeviceCode::s_Code = options.code;
    if (!options.host.empty())
        JoinHost(options.host);
    else if (Device::HasCommandLine("--developer"))
        game::ScriptedSignIn::Use();
    // StartBackend builds the path of player.db from the folder that is current then, so moving
    // first gives a game with a turned clock a database of its own.
    if (options.clock) MoveInto(backend::c_TurnedFolder);
    struct : Tracked { // after a crash the last lines of the log lie beside the player's data
        void Keep(const LogLine& i_Line) { Services::Get<CrashReports>().Note(i_Line.text); }
    } lastLines;
    Log::onLine().Subscribe(&lastLines, &decltype(lastLines)::Keep);
    // The path is put together here, after JoinHost or MoveInto may have changed the folder, so
    // the file lies with the player or host that is really in use.
    Services::Get<CrashReports>().WriteWhenDying(Files::Join(Files::persistentData(), "crash.txt"));
    Window::Open(options.window);
    keptWindow.WatchFullScreen();
    Services::Set<LocalNotifications>(std::make_unique<DesktopNotices>());
    Services::Set<Analytics>(std::make_unique<game::PublisherAnalytics>());
    Input::Connect();
    UseRealLine();
    // The recording started here is what TakeRecording collects at the end, under the same
    // condition.
    Window::IsOffscreen() ? Audio::StartRecording() : Audio::Open();
    // With a host, JoinHost has already chosen the backend, and no database is opened here.
    if (options.host.empty() && !StartBackend(options.bBeginAnew, options.clock)) return 1;
    Demo& demo = options.demo;
    demo.bAmongOthers = !options.host.empty() || Device::HasCommandLine("--server");
    std::string scene = options.scene;
    // For "match" demo.scene stays empty, which Demo::Run takes as a whole match. The name itself
    // still goes on to Initialization below.
    if (scene != "match") demo.scene = scene; // which is one to be played to its end
    if (scene.empty()) scene = GameSceneUtility::GetSceneName(GameScene::Client_Menu);
    if (!Scenes::Exists(scene)) {
        Log::Error("There is no scene '{}'.", scene);
        return 1;
    }
    // Set before the startup scene is loaded: the scene that was asked for is not loaded here,
    // only named.
    Initialization::s_SceneToLoad = scene;
    Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Startup));

    const bool bGood = Window::IsOffscreen() ? demo.Run() : Play();
    if (Window::IsOffscreen()) {
        // The sound is written whether or not the demo came to its end, so a failed run can be
        // listened to as well.
        std::vector<uint8_t> sound = Audio::TakeRecording()->ToWav();
        Files::Write(demo.to + ".wav", {reinterpret_cast<const char*>(sound.data()), sound.size()});
    }
    Audio::Close();
    // Must come before Window::Close, since Keep does nothing once the window is no longer open.
    keptWindow.Keep();
    Window::Close();
    return bGood ? 0 : 1;
}
