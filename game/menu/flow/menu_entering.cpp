#include "game/menu/flow/menu_entering.h"

#include "game/app/game_gc.h"
#include "game/menu/flow/refresh_activities.h"
#include "game/player/application_context.h"
#include "game/player/user.h"
#include "game/publisher/consent.h"
#include "game/publisher/notifications.h"
#include "game/publisher/publisher.h"
#include "game/publisher/tamblor.h"
#include "game/startup/hangar_music.h"

namespace game {

// Who plays is known now, so what waits for a publisher's service may leave. The player is asked first, and once.
static void BeginTracking() {
    if (!Publisher::HasAddress()) return;
    const User& user = *ApplicationContext::userMain();
    Tamblor::SetPlayer(user.userId(), user.playerPlayFabId());
    if (Publisher::MustAsk()) AskForConsent();
}

// The loading page stays: it goes when there are buttons, in the picture that shows them for the first time.
Routine Menu_EnteringMainMenu::Run() {
    if (music) {
        if (Ref<AudioClip> ofToday = GetHangarMusic()) music->clip = ofToday;
        music->Play();
    }
    Routine activities = FetchActivities();
    co_await std::move(activities);
    GameGC::Run("the menu opens", GamePlayFab::Get<PTD_ClientSettings>()->gcSettings.enteringMainMenu);
    BeginTracking();
    if (auto* notifications = NotificationManager::instance()) notifications->Begin();
}

} // namespace game
