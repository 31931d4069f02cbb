/*
 * Shows a popup whose two buttons store the answer through Publisher::SetConsent, clear up after a
 * no and then call back.
 */
#include "game/publisher/consent.h"

#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/publisher/outbox.h"
#include "game/publisher/publisher.h"
#include "game/publisher/recording.h"

namespace game {

void AskForConsent(std::function<void()> i_OnAnswer) {
    auto answer = [i_OnAnswer](bool i_bYes) {
        // The popup may call this after AskForConsent has returned, so the answer and the callback
        // are captured by value.
        return [=] {
            Publisher::SetConsent(i_bYes);
            if (!i_bYes) {
                Outbox::ForgetAll();
                Recording::End();
            }
            // Comes last, so that the caller finds the new consent already set.
            if (i_OnAnswer) i_OnAnswer();
        };
    };
    CommonPopups::ShowPopup(QLocalization::Get("publisher_consent_title"),
                            QLocalization::Format("publisher_consent_message", Publisher::Hosts()),
                            QLocalization::Get("publisher_consent_yes"), QLocalization::Get("publisher_consent_no"),
                            answer(true), answer(false));
}

} // namespace game
