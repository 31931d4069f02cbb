/*
 * Each frame this turns the state of the MatchGuest beside it into one of three notices: none, a
 * waiting indicator or a popup with a question. OnUpdate() chooses the notice from the state and
 * the time waited, and Show() swaps the widgets only when the choice changes. Retrying resets both
 * and hands control back to the guest.
 */
#include "game/match/session/connection_notice.h"

#include "engine/objects/loop.h"
#include "framework/runtime/localization.h"
#include "framework/ui/popups.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/waiting.h"
#include "game/match/session/match_guest.h"

namespace game {

constexpr float c_Soon = 0.5f, c_TooLong = 10; // seconds: shorter waits need no word, longer ones a question

static std::string Text(const std::string& i_Key) {
    return QLocalization::Get("match_connection_" + i_Key);
}

std::string ConnectionNotice::WhyRefused(const MatchGuest& i_Guest) const {
    const std::string& refusal = i_Guest.refusal();
    // "refused: too late" yields "too late" as it stands. A refusal without a colon, such as
    // "full", is looked up as match_connection_refused_full and falls back to the general text.
    size_t colon = refusal.find(": ");
    if (colon != refusal.npos) return refusal.substr(colon + 2); // the host's own words
    std::string text;
    if (!QLocalization::TryGet("match_connection_refused_" + refusal, text)) text = Text("refused");
    return SafeFormat(text, i_Guest.host());
}

void ConnectionNotice::OnUpdate() {
    using State = MatchGuest::State;
    auto* guest = GetComponent<MatchGuest>();
    State state = guest ? guest->state() : State::Idle;
    if (state == State::Idle || state == State::Playing) {
        // Written only in these two states, so while a broken line is being restored it still
        // tells "lost" from "silent".
        m_bWasThere = state == State::Playing;
        m_Waiting = 0;
        return Show(Notice::None);
    }
    if (state == State::Refused) return Show(Notice::Question, WhyRefused(*guest));
    // Unscaled, so that a stopped game clock does not stop the wait.
    m_Waiting += Clock::unscaledDeltaTime;
    if (m_Waiting > c_TooLong)
        Show(Notice::Question, SafeFormat(Text(m_bWasThere ? "lost" : "silent"), guest->host()));
    else if (m_Waiting > c_Soon)
        Show(Notice::Waiting, SafeFormat(Text(m_bWasThere ? "again" : "connecting"), guest->host()));
}

void ConnectionNotice::Show(Notice i_Notice, const std::string& i_Text) {
    Notice last = std::exchange(m_Shown, i_Notice);
    // OnUpdate() calls this every frame; without the early return the popup would be set up again
    // each time. A notice already on screen keeps its first text.
    if (last == i_Notice) return;
    if (last == Notice::Waiting)
        if (auto* waiting = UIManager::GetContentMain<UIContent_ActivityIndicator>(true)) waiting->HideImmediate();
    if (last == Notice::Question)
        if (auto* popup = UIManager::GetContentMain<UIContent_Popup_Common>(true)) popup->HideImmediate();
    if (i_Notice == Notice::Waiting) {
        auto* waiting = UIManager::GetOrLoadContentByTypeMain<UIContent_ActivityIndicator>();
        if (!waiting) return;
        waiting->SetInteractionLock(true);
        waiting->SetLabel(i_Text);
        waiting->Show();
    }
    if (i_Notice == Notice::Question) {
        auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_Common>();
        if (!popup) return;
        // The popup may outlive this component, hence the checked Ref. Resetting m_Shown lets a
        // second failure open the popup again.
        auto retry = [self = Ref<ConnectionNotice>(this)] {
            if (!self) return;
            self->m_Shown = Notice::None;
            self->m_Waiting = 0;
            self->GetComponent<MatchGuest>()->Retry();
        };
        popup->Init(
            Text("title"), i_Text, QLocalization::Get("popup_ui_generic_error_retry"), "",
            QLocalization::Get("popup_ui_generic_quit"), retry, {}, [] { Loop::RequestQuit(); }, false);
        popup->Show();
    }
}

} // namespace game

template struct engine::Class<game::ConnectionNotice>;
