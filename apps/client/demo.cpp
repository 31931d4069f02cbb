#include "apps/client/demo.h"

#include "engine/files/preferences.h"
#include "engine/objects/loop.h"
#include "engine/objects/scenes.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/services/device.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "engine/ui/controls.h"
#include "framework/ui/screens/dialog.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/match/network/network_machine.h"
#include "game/match/rules/game_mode_client.h"
#include "game/match/session/demo_pilot.h"
#include "game/menu/home/main_menu_screen.h"
#include "game/menu/home/scoreboard_screen.h"
#include "game/menu/home/summary_screen.h"

#include <chrono>
#include <thread>

using namespace engine;
using namespace game;

namespace {

class DemoHands {
public:
    void Step();                                           // once a frame
    bool bSummaryShown() const { return m_Summary > 1.5; } // and all in it has been counted up
    bool bClaimed() const { return m_bClaimed; }

private:
    double m_Summary = 0; // s that it has been looked at
    bool m_bClaimed = false;
};

template <class Screen>
Screen* Shown() {
    auto* screen = framework::UIManager::GetVisibleContentMain<Screen>(true);
    return screen && !screen->IsInTransition() ? screen : nullptr;
}
bool PressIn(Component* i_Screen, const char* i_Button) {
    if (!i_Screen) return false;
    for (PushButton* button : i_Screen->GetComponentsInChildren<PushButton>(false))
        if (button->name().starts_with(i_Button)) {
            button->OnClick();
            return true;
        }
    return false;
}
template <class Screen>
bool Press(const char* i_Button) {
    return PressIn(Shown<Screen>(), i_Button);
}

void DemoHands::Step() {
    if (auto* question = FindComponent<framework::UIPage_Dialog>(); question && question->isOpen())
        PressIn(question, "Primary"); // a broken line: back into the match
    if (m_bClaimed || Press<UIContent_Scoreboard>("Next")) return;
    if (!Shown<UIContent_Summary>()) {
        Press<UIContent_MainMenu>("Battle");
        return;
    }
    constexpr double c_Look = 3; // s
    m_Summary += Clock::unscaledDeltaTime;
    if (m_Summary > c_Look) m_bClaimed = Press<UIContent_Summary>("Next");
}

// Its own time goes as fast as it can; among others it is everybody's.
class DemoTime {
public:
    explicit DemoTime(bool i_bReal) : m_bReal(i_bReal) {
        if (i_bReal) return;
        NetworkMachine::Current().bByHand = true; // the match's clock moves with the frames, too
        // And so does the date: a match of a minute is paid as one.
        static const int64_t s_Start = Clock::UtcTicks();
        Clock::utcTicksOverride = [] { return s_Start + int64_t(Clock::unscaledTime * 1e7); };
    }
    void Frame() {
        Window::PollEvents(); // Ctrl+C and kill come as one
        if (!m_bReal) return Loop::Frame(1.0 / 30);
        std::this_thread::sleep_until(m_Last + std::chrono::milliseconds(33));
        const auto now = std::chrono::steady_clock::now();
        Loop::Frame(std::chrono::duration<double>(now - std::exchange(m_Last, now)).count());
    }

private:
    bool m_bReal;
    std::chrono::steady_clock::time_point m_Last = std::chrono::steady_clock::now();
};

bool s_bDraws = false; // only what is kept is worth the time

// A flight along a route: its pictures are all there is to see.
bool FlyRoute(DemoTime& io_Time, int i_Pictures, int i_Pause, const std::string& i_To) {
    constexpr int c_LongestStart = 30 * 60 * 3; // frames
    DemoHands hands;
    auto isFlying = [] {
        const auto* pilot = FindComponent<DemoPilot>();
        return pilot && pilot->Flies();
    };
    for (int waited = 0; !isFlying(); ++waited) {
        if (waited == c_LongestStart || Loop::IsQuitRequested()) {
            Log::Error("Nobody has taken off to fly the route.");
            return false;
        }
        io_Time.Frame();
        hands.Step();
    }
    for (int frame = 1; frame <= i_Pictures * i_Pause && !Loop::IsQuitRequested(); ++frame) {
        s_bDraws = frame % i_Pause == 0;
        io_Time.Frame();
        if (s_bDraws) Window::SavePicture(i_To + std::to_string(frame / i_Pause) + ".png");
        hands.Step();
    }
    return true;
}

} // namespace

bool Demo::Run() const {
    const bool bWholeMatch = scene.empty();
    const int most = pictures ? pictures : bWholeMatch ? 9 : 4, pause = every ? every : bWholeMatch ? 900 : 90;
    Loop::On(FrameSlot::Draw).Subscribe([] {
        if (s_bDraws) Picture::Draw();
    });
    DemoTime time(bAmongOthers);
    if (bAmongOthers) Preferences::SetInt("first_battle_already_done", 1); // it would be one without them
    for (int waited = 0; !bWholeMatch && !Scenes::IsLoaded(scene); ++waited) {
        if (waited == 5000 || Loop::IsQuitRequested()) {
            Log::Error("The start waits for somebody: see the lines above.");
            return false;
        }
        time.Frame();
    }

    if (Device::HasCommandLine("--route")) return FlyRoute(time, most, pause, to);

    DemoHands hands;
    bool bSummarySeen = false, bPlaying = false, bMatchSeen = false;
    const bool bOneMatch = Device::HasCommandLine("--mode") || Device::HasCommandLine("--server");
    constexpr int c_LongestWay = 30 * 60 * 15; // frames from the start to the reward
    for (int frame = 1; frame <= (bWholeMatch ? c_LongestWay : most * pause) && !Loop::IsQuitRequested(); ++frame) {
        const bool bSummary = hands.bSummaryShown() && !std::exchange(bSummarySeen, hands.bSummaryShown());
        s_bDraws = bSummary || (frame % pause == 0 && frame / pause <= most);
        time.Frame();
        if (s_bDraws) Window::SavePicture(to + (bSummary ? "_summary" : std::to_string(frame / pause)) + ".png");
        if (bWholeMatch) hands.Step();
        if (hands.bClaimed()) return true;
        // Whoever asked for one mode or one server gets no reward: its match is all there is to see.
        const bool bWasPlaying = std::exchange(bPlaying, Scenes::IsLoaded("Client_Game"));
        bMatchSeen |= FindComponent<GameModeClient>() != nullptr;
        if (bOneMatch && bWasPlaying && !bPlaying) {
            if (!bMatchSeen) Log::Error("There was no match to take part in.");
            return bMatchSeen;
        }
    }
    if (bWholeMatch && !Loop::IsQuitRequested()) Log::Error("No match was played to its end.");
    return !bWholeMatch;
}
