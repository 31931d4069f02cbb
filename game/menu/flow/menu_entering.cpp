#include "game/menu/flow/menu_entering.h"

#include "game/menu/flow/refresh_activities.h"
#include "game/startup/hangar_music.h"

namespace game {

// The loading page stays: it goes when there are buttons, in the picture that shows them for the first time.
Routine Menu_EnteringMainMenu::Run() {
    if (music) {
        if (Ref<AudioClip> ofToday = GetHangarMusic()) music->clip = ofToday;
        music->Play();
    }
    Routine activities = FetchActivities();
    co_await std::move(activities);
}

} // namespace game
