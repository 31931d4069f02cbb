#include "game/menu/flow/menu_entering.h"

#include "engine/text/log.h"
#include "game/menu/home/summary_screen.h"
#include "game/startup/loading_pages.h"

namespace game {

Routine Menu_EnteringMainMenu::Run() {
    LoadingPages::CloseAll();
    co_await ShowLastMatch();
    Log::Info("[Menu] Ready {} ms after the start", int(Clock::realtime() * 1000));
    co_return;
}

} // namespace game
