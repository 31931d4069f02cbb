/*
 * Waits for a host to come up, settles which host and home the player goes on with, and asks him
 * to accept the host's terms. What is known of the host is shared through KnownHosts: here() is
 * read first, Meet() judges the key that the host showed, Remember() and GoTo() take the outcome.
 * Popups are awaited through an engine::Answer that their buttons fill. Complete() lets the login
 * go on; where the outcome is another home, the app restarts instead.
 */
#include "game/startup/host_behavior.h"

#include "engine/files/preferences.h"
#include "engine/web/web.h"
#include "framework/backend/host_proof.h"
#include "framework/backend/hosted_backend.h"
#include "framework/runtime/application.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/static_configuration.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/game_ui.h"
#include "game/common/documents.h"
#include "game/startup/restarter.h"
#include "game/titledata/client_settings.h"

namespace game {

using Who = KnownHosts::Who;

// Polls the host's config file until somebody answers or 5 s are over; without an address the loop
// is not entered. Both loops watch the same deadline, so one request that hangs uses up the whole
// time, while requests that fail at once are repeated every 0.2 s, at most some 25 times.
Routine IbHostIsThere::Run() {
    constexpr double c_Patience = 5, c_Pause = 0.2; // s
    const double since = Clock::realtime();
    const bool bAlone = KnownHosts::here().address.empty();
    while (!bAlone && Clock::realtime() - since < c_Patience) {
        const auto request = Web::Get(RemoteStaticConf::GetPlayFabConfigFileUrl());
        while (!request->bDone && Clock::realtime() - since < c_Patience) co_await NextFrame{};
        // Any status but 0 ends the wait: it matters that there is an answer, not what it says.
        if (request->status) break;
        co_await RealSeconds{c_Pause};
    }
    Complete(); // whoever is not there by now is missed by the next step, which asks the player
}

// Ends with the first answer, whatever key it brings; judging the key is left to KnownHosts::Meet
// in Run.
RoutineFor<std::string> IbKnownHost::AskForProof() {
    while (true) {
        const auto proof = HostProof::Ask(KnownHosts::here().address);
        co_await proof;
        if (proof.value().bAnswered) co_return proof.value().key;
        auto again = Ask(Offer::RetryQuit, "ERR_LOGIN", "NoAnswer");
        co_await again;
    }
}

// One popup serves two questions. Moved: go on as the old player or begin anew; otherwise: ask for
// the proof again or begin anew. Going on joins the address of now with the key, home and folder
// of the meeting: met at A with home H, now at B, gives B with H. The meeting is taken by value,
// as it is still read after the co_await.
RoutineFor<std::optional<KnownHost>> IbKnownHost::AskWhetherToGoOn(KnownHosts::Meeting i_Meeting) {
    const bool bMoved = i_Meeting.who == Who::Moved;
    const auto [name, port] = HostedBackend::SplitAddress(i_Meeting.host.address);
    engine::Answer<bool> answer;
    UIContent_Popup_Common::InitParameters popup{
        QLocalization::Get(bMoved ? "known_host_title" : "unproven_host_title"),
        QLocalization::Format(bMoved ? "known_host_message" : "unproven_host_message", i_Meeting.player, name)};
    popup.m_PositiveOption = {QLocalization::Get(bMoved ? "known_host_go_on" : "popup_ui_generic_error_retry"),
                              [answer] { answer(true); }};
    popup.m_NegativeOption = {QLocalization::Get("known_host_begin_anew"), [answer] { answer(false); }};
    popup.m_bClickableOnBackground = false; // nobody becomes somebody else by a slip
    UIGameUtility::ShowPopupCritical(popup);
    co_await answer;
    const bool bBeginsAnew = !answer.value();
    // Only a moved host's key is handed on to the newcomer; an unproven one has none to be noted.
    if (bBeginsAnew) co_return KnownHosts::Newcomer(bMoved ? i_Meeting.host.key : "");
    if (!bMoved) co_return std::nullopt;
    co_return KnownHost{KnownHosts::here().address, i_Meeting.host.key, i_Meeting.host.home, i_Meeting.host.folder};
}

Routine IbKnownHost::Run() {
    const KnownHost here = KnownHosts::here();
    std::optional<KnownHost> host;
    if (here.address.empty()) host = KnownHost(); // alone at home
    while (!host) {
        const std::string key = co_await AskForProof();
        const KnownHosts::Meeting meeting = KnownHosts::Meet(key);
        host = meeting.host;
        // Here host already holds what Meet found, and that stands. In the two other cases the
        // player's answer replaces it, and an empty one starts the loop again with a new proof.
        if (meeting.who != Who::Moved && meeting.who != Who::Unproven) break;
        RoutineFor<std::optional<KnownHost>> question = AskWhetherToGoOn(meeting);
        host = co_await std::move(question);
    }
    if (host->key != here.key || host->home != here.home) KnownHosts::Remember(*host);
    // Remember has to come first, as the restart ends this run. The answer awaited below is given
    // by nobody, so Complete is not reached and no later state starts with the old home.
    if (host->home != here.home) { // with what this machine remembers there, from the beginning
        KnownHosts::GoTo(*host);
        ApplicationUtils::RestartApp();
        engine::Answer<bool> never;
        co_await never;
    }
    Complete();
}

void UIContent_Popup_Terms::Visit(Fields& v) {
    UIContent_Popup_Message::Visit(v);
    v("view", m_View);
}
// Bounds are dropped before the position is reset, so that the reset does not go by those of an
// earlier text.
void UIContent_Popup_Terms::ContentWillAppear() {
    UIContent_Popup_Message::ContentWillAppear();
    if (!m_View) return;
    m_View->InvalidateBounds();
    m_View->ResetPosition();
}

// Asks if there is a version, a text in the player's language, and another version was accepted
// last. Accepted "3", now "4": he is asked; back to "3" later: asked again. Without a text nothing
// is stored, so the question can still come at a later login.
Routine IbTermsOfHost::Run() {
    const char* accepted = framework::RemoteStaticConf::PlayerPrefsKey::Privacy::ACCEPTED_VERSION;
    const ClientSettings::TermsSettings terms = GamePlayFab::Get<PTD_ClientSettings>()->termsSettings;
    const auto* text = terms.Find(NameOf(ApplicationLanguage::GetCurrentLanguage()));
    if (!terms.version.empty() && text && Preferences::GetText(accepted) != terms.version) {
        engine::Answer<bool> answer;
        UIContent_Popup_Common::InitParameters popup{text->title, text->text};
        popup.m_PositiveOption = {text->accept.empty() ? QLocalization::Get("popup_ui_generic_ok") : text->accept,
                                  [answer] { answer(true); }};
        // Quitting leaves the answer open: the routine stays at its co_await and the version is
        // not stored, so the next start asks again.
        popup.m_NegativeOption = {QLocalization::Get("popup_ui_generic_quit"), &ZoApplicationFunctionLibrary::QuitAsap};
        popup.m_NegativeOption.m_bEndsGame = true;
        popup.m_bClickableOnBackground = false;
        auto* shown = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_Terms>();
        shown->Init(popup);
        shown->Show();
        co_await answer;
        Preferences::SetText(accepted, terms.version);
        Preferences::Save();
    }
    Complete();
}

} // namespace game

template struct engine::Class<game::UIContent_Popup_Terms>;
