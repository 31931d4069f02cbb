#include "game/menu/flow/menu_entering.h"

#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/menu/flow/refresh_activities.h"
#include "game/player/application_context.h"
#include "game/player/user.h"
#include "game/publisher/outbox.h"
#include "game/publisher/publisher.h"
#include "game/publisher/tamblor.h"
#include "game/startup/hangar_music.h"

namespace game {

// Who plays is known now, so what waits for a publisher's service may leave. The player is asked first, and once.
static void BeginTracking() {
    if (!Publisher::HasAddress()) return;
    const User& user = *ApplicationContext::userMain();
    Tamblor::SetPlayer(user.userId(), user.playerPlayFabId());
    if (!Publisher::MustAsk()) return;
    CommonPopups::ShowPopup(
        QLocalization::Get("publisher_consent_title"),
        QLocalization::Format("publisher_consent_message", Publisher::FirstAddress()),
        QLocalization::Get("publisher_consent_yes"), QLocalization::Get("publisher_consent_no"),
        [] { Publisher::SetConsent(true); },
        [] {
            Publisher::SetConsent(false);
            Outbox::ForgetAll();
        });
}

// The loading page stays: it goes when there are buttons, in the picture that shows them for the first time.
Routine Menu_EnteringMainMenu::Run() {
    if (music) {
        if (Ref<AudioClip> ofToday = GetHangarMusic()) music->clip = ofToday;
        music->Play();
    }
    Routine activities = FetchActivities();
    co_await std::move(activities);
    BeginTracking();
}

} // namespace game
