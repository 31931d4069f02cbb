#include "game/menu/flow/menu_entering.h"

#include "game/app/game_gc.h"
#include "game/common/load_times.h"
#include "game/menu/base/refresh_activities.h"
#include "game/menu/flow/publisher_steps.h"
#include "game/publisher/notifications.h"
#include "game/startup/hangar_music.h"
#include "game/startup/initialization.h"

namespace game {

// The loading page stays: it goes when there are buttons, in the picture that shows them for the first time.
Routine Menu_EnteringMainMenu::Run() {
    if (music) {
        if (Ref<AudioClip> ofToday = GetHangarMusic()) music->clip = ofToday;
        music->Play();
    }
    {
        LoadTimes::Detail time(LoadTimes::c_Activities);
        Routine activities = FetchActivities();
        co_await std::move(activities);
    }
    GameGC::Run("the menu opens", GamePlayFab::Get<PTD_ClientSettings>()->gcSettings.enteringMainMenu);
    static bool s_bFirst = true; // later entries come from a match
    if (std::exchange(s_bFirst, false))
        LoadTimes::Add({false, LoadTimes::c_MainScreen, Clock::realtime() - Initialization::s_EndTime});
    TellPublisherOfLogin();
    if (auto* notifications = NotificationManager::instance()) notifications->Begin();
}

} // namespace game
