/*
 * Ties a menu state to one screen: Enter loads it, listens for going back and shows it, and Exit
 * undoes this. Both states share these two templates and keep their listeners in m_WhileHere.
 */
#include "game/menu/settings/main_menu_screens.h"

#include "framework/ui/screens/ui_manager.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/home/game_mode_screen.h"
#include "game/menu/settings/settings_screen.h"
#include "game/startup/benchmark.h"

namespace game {

template <class T>
static T* Enter(ZoFsmState& io_State, Listening& io_WhileHere) {
    T* screen = UIManager::GetOrLoadContentByTypeMain<T>();
    // Without its screen the state returns at once, or the player would be stuck in an empty one.
    if (!screen) {
        io_State.Return();
        return nullptr;
    }
    io_WhileHere.To(screen->onBackEvent(), [&io_State] { io_State.Return(); });
    screen->ShowImmediate();
    return screen;
}
template <class T>
static void Exit(Listening& io_WhileHere) {
    // Listening ends before the screen is hidden, so nothing raised while hiding can call Return
    // again.
    io_WhileHere.Stop();
    if (T* screen = UIManager::GetContentMain<T>(true)) screen->HideImmediate();
}

void MainMenu_GameModeSelection::OnEnterState() {
    if (auto* screen = Enter<UIContent_GameModeSelection>(*this, m_WhileHere))
        m_WhileHere.To(screen->onChosenEvent(), [this] { Return(); });
}
void MainMenu_GameModeSelection::OnExitState() {
    Exit<UIContent_GameModeSelection>(m_WhileHere);
}

void MainMenu_Settings::OnEnterState() {
    if (std::exchange(Benchmark::s_bForSettings, false)) // the menu begins here then, without a hangar that shows it
        if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
            bar->SetState({});
            bar->ShowImmediate();
        }
    // The tab is asked for before Enter shows the screen, because the screen reads the wish while
    // it appears. The flag is used up here, so the next visit begins without it.
    if (auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Settings>())
        screen->AskForTab(std::exchange(m_bAccount, false) ? "account" : "");
    Enter<UIContent_Settings>(*this, m_WhileHere);
}
void MainMenu_Settings::OnExitState() {
    Exit<UIContent_Settings>(m_WhileHere);
}

} // namespace game
