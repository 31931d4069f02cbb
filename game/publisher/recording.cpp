/*
 * Records the player's session if the client settings want it, the publisher has a recording
 * service, a recorder is there and the account has agreed. BeginIfWanted checks this and asks once
 * if there is no answer yet; Start then takes its options from Plan and begins.
 */
#include "game/publisher/recording.h"

#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/user.h"
#include "game/publisher/publisher.h"
#include "game/userdata/profile/account.h"

namespace game {

// Keeps a second Start from beginning again, and End from stopping what never began.
static bool s_bRecords = false;

std::optional<SessionRecorder::Options> Recording::Plan(const std::string& i_Key, const std::string& i_User,
                                                        int i_FramesPerSecond) {
    constexpr int c_Most = 10;
    if (i_Key.empty()) return {};
    return SessionRecorder::Options{
        .key = i_Key, .user = i_User, .framesPerSecond = std::clamp(i_FramesPerSecond, 0, c_Most)};
}
static void Start() {
    // Looked up again, since the popup may be answered much later. If the service is gone by then,
    // the key is empty and Plan gives none.
    const auto* service = Publisher::Get("recording");
    const auto options =
        Recording::Plan(service ? service->auth : "", ApplicationContext::userMain()->playerPlayFabId(),
                        GamePlayFab::Get<PUD_ClientSettings>()->smartlook.fps);
    if (!options || s_bRecords) return;
    Services::Get<SessionRecorder>().Start(*options);
    s_bRecords = true;
}
void Recording::BeginIfWanted() {
    static constexpr const char* c_Consent = "recording_consent"; // "yes" or "no"; empty: he was never asked
    const bool bWanted = GamePlayFab::Get<PUD_ClientSettings>()->smartlook.bRecordUser && Publisher::Get("recording") &&
                         Services::Get<SessionRecorder>().IsThere();
    const std::string consent = AccountPreferences::Get(c_Consent);
    // This comes before the popup, so whoever said no is not asked again.
    if (!bWanted || consent == "no") return;
    if (consent == "yes") return Start();
    CommonPopups::ShowPopup(
        QLocalization::Get("recording_consent_title"), QLocalization::Get("recording_consent_message"),
        QLocalization::Get("publisher_consent_yes"), QLocalization::Get("publisher_consent_no"),
        [] {
            // Stored with the account, so the next BeginIfWanted starts without asking.
            AccountPreferences::Set(c_Consent, "yes");
            Start();
        },
        [] { AccountPreferences::Set(c_Consent, "no"); });
}
void Recording::End() {
    if (std::exchange(s_bRecords, false)) Services::Get<SessionRecorder>().Stop();
}

} // namespace game
