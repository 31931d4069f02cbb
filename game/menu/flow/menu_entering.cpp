#include "game/menu/flow/menu_entering.h"

#include "engine/text/log.h"
#include "game/startup/loading_pages.h"

namespace game {

Routine Menu_EnteringMainMenu::Run() {
    LoadingPages::CloseAll();
    Log::Info("[Menu] Ready {} ms after the start", int(Clock::realtime() * 1000));
    co_return;
}

} // namespace game
