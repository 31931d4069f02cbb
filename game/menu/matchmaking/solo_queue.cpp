/*
 * Finds a match for one player, either online through a matchmaking ticket or at home with a
 * prepared offline match, which also steps in when the online search takes too long. Begin picks
 * the way, after a question about the input mode if that is still needed. From then on OnStepState
 * drives both ways: it polls the ticket until m_Search.bReady is set, waits out a minimum time and
 * proceeds. The callbacks only change m_Search or end the search, and leaving the state cancels
 * the requests made through Ask.
 */
#include "game/menu/matchmaking/solo_queue.h"

#include "engine/random/random.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/common_popups.h"
#include "game/app/match_modules.h"
#include "game/common/analytics.h"
#include "game/common/game_time.h"
#include "game/match/network/network.h"
#include "game/match/session/offline_preparation.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/matchmaking/input_mode_screen.h"
#include "game/menu/matchmaking/luggage.h"
#include "game/meta/events/event_words.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/player/application_context.h"
#include "game/player/session_data.h"
#include "game/player/statistics.h"
#include "game/publisher/game_services.h"
#include "game/publisher/notifications.h"
#include "game/results/match/matchmaking_results.h"
#include "game/titledata/match/training_battles.h"

namespace game {

// The first matches that a player wins are fixed.
static std::string ChooseMode() {
    // Missing statistics count as no wins.
    const auto* statistics = ZoGamePlayFabManager::statisticsMain();
    const auto battle =
        GamePlayFab::Get<PTD_TrainingBattles>()->GetEntryByBattles(statistics ? statistics->TotalWonMatches() : 0);
    // A training battle counts only if its mode is in the table of game modes; otherwise the
    // player's own selection holds.
    const bool bKnown = battle && GamePlayFab::Get<PTD_GameModes>()->GetEntryById(battle->gameModeId);
    return bKnown ? battle->gameModeId : GameModesUtility::GetSelectedGameModeId();
}
static std::string BucketOf(float i_Seconds) { // how long somebody waited before he gave up
    // Each name is an upper bound that is itself excluded: 4.9 s gives "5", 5 s gives "10" and 60
    // s gives "60plus".
    for (int end : {5, 10, 15, 20, 30, 40, 50, 60})
        if (i_Seconds < float(end)) return std::to_string(end);
    return "60plus";
}
static constexpr const char* c_NoAnswer = "NoAnswer"; // another mode would not help
static void Report(const char* i_Function, const std::string& i_Outcome, const std::string& i_Code = "") {
    GA::NewDesignEventMain({"MM", i_Function, i_Outcome, i_Code});
}

std::string Matchmaking_SoloQueue::EventRoot() const {
    return GAUtility::GetGameModeEventRoot(m_Search.gameModeId);
}
void Matchmaking_SoloQueue::ShowControls(bool i_bVisible) {
    if (!m_Screen) return;
    m_Screen->SetMatchmakingTimerVisible(i_bVisible);
    m_Screen->SetMatchmakingStopButtonVisible(i_bVisible);
}

Matchmaking_SoloQueue::Limits Matchmaking_SoloQueue::ReadLimits() const {
    const MatchmakingUtility::Settings settings = MatchmakingUtility::GetMatchmakingSettings();
    // The defaults serve only a match at home, since WhyOffline refuses to go online without these
    // settings.
    if (!settings) return {};
    Limits limits;
    limits.longest = settings.tier->maxMatchmakingTime;
    limits.betweenPolls = settings.tier->describeMatchmakingInterval;
    limits.bPlacingFallback = settings.shared->bPlacingFallbackEnabled;
    limits.longestPlacing = settings.shared->placingFallbackTime;
    limits.bByClock = settings.shared->bUseRealTicketTime;
    // Drawn once for each search, so the minimum wait differs between searches but stays fixed
    // within one.
    limits.shortest =
        Random::Shared().Range(settings.tier->matchmakingMinDuration, settings.tier->matchmakingMaxDuration);
    return limits;
}

void Matchmaking_SoloQueue::OnEnterState() {
    // Cleared before the question is asked: steps that run while it is open find no ticket and
    // nothing ready.
    m_Search = {};
    if (!UIContent_InputModeSelector::IsNeeded()) return Begin();
    UIContent_InputModeSelector::Ask(
        [self = Ref<Matchmaking_SoloQueue>(this)] {
            if (self) self->Begin();
        },
        [self = Ref<Matchmaking_SoloQueue>(this)] {
            if (self) self->Return();
        });
}
// Who is sent home for a while (SafeMatchUtility) would wonder else why he meets nobody.
static std::string ExplainWhyAlone(ForceOfflineReason i_Reason) {
    if (i_Reason == ForceOfflineReason::SafeMatch) return QLocalization::Get("matchmaking_page_after_defeats");
    if (i_Reason == ForceOfflineReason::BackendForcedOffline)
        return QLocalization::Get("matchmaking_page_after_absence");
    return "";
}
void Matchmaking_SoloQueue::Begin() {
    m_Limits = ReadLimits();
    m_Search = {.gameModeId = ChooseMode()};
    if (auto* module = ZoGameModulesManager::GetOrAddModuleMain<OfflineMatchGameModeModule>())
        module->gameModeId = m_Search.gameModeId;
    // The mode must be chosen by now, since the answer depends on it.
    const ForceOfflineReason reason = MatchmakingUtility::WhyOfflineAlone(m_Search.gameModeId);
    const bool bOnline = reason == ForceOfflineReason::None;
    MatchmakingUtility::CountPermission(m_Search.gameModeId, reason);

    if (auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true)) bar->HideImmediate();
    m_Screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Matchmaking>();
    if (m_Screen) {
        m_WhileHere.To(m_Screen->onStopButtonClicked(), this, &Matchmaking_SoloQueue::Cancel);
        m_Screen->ShowImmediate();
        m_Screen->OpenForMatchmaking(m_Search.gameModeId);
        m_Screen->SetNote(ExplainWhyAlone(reason));
    }
    // This comes after the page is opened, because OpenForMatchmaking would hide the controls
    // again. The null tells PlayAtHome that no online search was given up, so no fallback is
    // counted.
    if (bOnline)
        RequestTicket();
    else
        PlayAtHome(nullptr);
}
void Matchmaking_SoloQueue::OnExitState() {
    // The callbacks hold a plain pointer to this state, so no request may answer after it is left.
    // The -1 keeps an old handle from being cancelled twice.
    for (int32_t& request : m_Requests) CloudScriptExecutionLayer::CancelRequestMain(std::exchange(request, -1));
    // Its callbacks point here as well.
    m_Preparation = nullptr;
    m_WhileHere.Stop();
    if (m_Screen) m_Screen->HideImmediate();
}

void Matchmaking_SoloQueue::Ask(Part i_Part, const char* i_Function, const Json& i_Parameters,
                                OnScriptSuccess i_OnAnswer, std::function<void(const std::string& i_Code)> i_OnFailed) {
    // One handle is kept for each part, so a part must not be asked again while its request runs;
    // bPolls and bCancels see to that for polls and cancels.
    m_Requests[int(i_Part)] = CloudScriptExecutionLayer::ExecuteCloudScriptMain(
        i_Function, i_Parameters, std::move(i_OnAnswer),
        [i_Function, i_OnFailed](const CloudScriptError& i_Error) {
            const std::string code = i_Error.GetErrorCode();
            Log::Error("[FSM] {} failed with error: {}", i_Function, code);
            Report(i_Function, "InvalidResponse", code);
            // An HTTP code of 0 means that no reply came. The caller then gets c_NoAnswer instead
            // of the code, which Quit turns into a popup text of its own.
            const bool bAnybody = !i_Error.playFabError || i_Error.playFabError->HttpCode != 0;
            i_OnFailed(bAnybody ? code : c_NoAnswer);
        },
        false, i_Part == Part::Ticket);
}

// --- online

void Matchmaking_SoloQueue::RequestTicket() {
    const Json request = Json::Object({{"gameModeId", m_Search.gameModeId},
                                       {"pvp", !GameModesUtility::IsPve(m_Search.gameModeId)},
                                       {"consumables", Luggage::Consumables()},
                                       {"latencies", Luggage::Latencies()}});
    auto take = [this](const Json& i_Answer) {
        const auto result = CloudScriptResult::Build<AwsTicketResult>(i_Answer);
        const bool bTicket = result && !result->ticketId.empty();
        Report("AwsStartMatchmaking", bTicket ? "TicketReceived" : result ? result->error : "InvalidResponse");
        // Both an unreadable answer and one without a ticket end the search; there is no fallback
        // to a match at home here.
        if (!bTicket) return Quit(result ? result->error : "");
        Log::Info("[FSM] Ticket received: '{}'.", result->ticketId);
        // From here on OnStepState counts time and polls. The start is taken from the server's
        // clock until a poll brings the ticket's own.
        m_Search.ticketId = result->ticketId;
        m_Search.ticketStart = GameTime::playFabUtcNowMain().unixSeconds();
        ShowControls(true);
    };
    Ask(Part::Ticket, "AwsStartMatchmaking", request, take, [this](const std::string& i_Code) { Quit(i_Code); });
}

void Matchmaking_SoloQueue::OnStepState(float i_DeltaTime) {
    ZoFsmState::OnStepState(i_DeltaTime);
    // The wait for the ticket itself is not counted, neither on the display nor against the
    // minimum time.
    if (!m_Search.ticketId.empty() || m_Search.bOffline) {
        m_Search.time += i_DeltaTime;
        if (m_Screen) m_Screen->SetMatchmakingTimer(m_Search.time);
    }
    // The clock above runs on behind the error popup, but nothing is polled or begun any more.
    if (m_Search.bFailed) return;
    // A ready match waits until the minimum time has passed, whether it came from a ticket or from
    // home.
    if (!m_Search.ticketId.empty() && !m_Search.bReady)
        StepTicket();
    else if (m_Search.bReady && m_Search.time > m_Limits.shortest)
        Proceed();
}
float Matchmaking_SoloQueue::TicketAge() const {
    // The two ages can differ: m_Search.time adds up step times, while the clock measures from the
    // ticket's start.
    if (!m_Limits.bByClock) return m_Search.time;
    return float(GameTime::playFabUtcNowMain().unixSeconds() - m_Search.ticketStart);
}
void Matchmaking_SoloQueue::StepTicket() {
    const Search& s = m_Search;
    // Once placing has begun the overall limit no longer applies. With longest 60 and
    // longestPlacing 20, a placing that began at 55 s falls back after 75 s, not after 60; with
    // the fallback switched off it may last without limit.
    if (s.placingSince >= 0) {
        if (m_Limits.bPlacingFallback && s.time - s.placingSince > m_Limits.longestPlacing)
            return PlayAtHome("PlacingFailed");
    } else if (TicketAge() > m_Limits.longest)
        return PlayAtHome("MaxTimeExceeded");
    if (s.time - s.lastPoll > m_Limits.betweenPolls) Poll();
}

void Matchmaking_SoloQueue::Poll() {
    if (m_Search.bPolls || m_Search.bCancels) return;
    m_Search.bPolls = true;
    // Noted when sending, so the interval includes the time that the answer takes.
    m_Search.lastPoll = m_Search.time;
    // Both callbacks must call this first, as it also clears bPolls; without that no further poll
    // would start. An answer is dropped while a cancel is under way or after the change to a match
    // at home.
    auto isOver = [this] { // nobody cares any more
        m_Search.bPolls = false;
        return m_Search.bCancels || m_Search.bOffline;
    };
    Ask(
        Part::Poll, "AwsDescribeMatchmaking", Json::Object({{"ticketId", m_Search.ticketId}}),
        [this, isOver](const Json& i_Answer) {
            if (isOver()) return;
            const auto result = CloudScriptResult::Build<AwsDescribeMatchmakingResult>(i_Answer);
            TakePoll(result ? &*result : nullptr);
        },
        [this, isOver](const std::string& i_Code) {
            if (!isOver()) CountFailedPoll(i_Code);
        });
}
void Matchmaking_SoloQueue::TakePoll(const AwsDescribeMatchmakingResult* i_Result) {
    // A null i_Result stands for an answer that could not be read.
    const auto* ticket = i_Result ? i_Result->ticket0() : nullptr;
    if (!ticket) {
        const std::string error = i_Result && !i_Result->error.empty() ? i_Result->error : "InvalidResponse";
        Log::Error("[FSM] Ticket status failed to retrieve: {}", error);
        Report("AwsDescribeMatchmaking", error);
        // An invalid ticket cannot recover and ends the search at once; other errors are only
        // counted.
        return error == "INVALID_TICKET" ? Quit(error) : CountFailedPoll(error);
    }
    const std::string& status = ticket->status;
    Log::Info("[FSM] Ticket status: {}.", status);
    Report("AwsDescribeMatchmaking", status);
    // The backend's own start replaces the time noted when the ticket arrived, which matters for
    // TicketAge when it goes by the clock.
    if (ticket->startTime > 0) m_Search.ticketStart = ticket->startTime;
    if (status == "COMPLETED") {
        const auto& connection = ticket->connection;
        const auto& sessions = connection.matchedPlayerSessions;
        // The first session is taken without comparing player ids. Server and network mode are set
        // before bReady, since the next step may already proceed.
        if (auto* server = ZoGameModulesManager::GetOrAddModuleMain<GameServerInfoModule>())
            static_cast<GameServerInfo&>(*server) = {connection.ipAddress, connection.port,
                                                     sessions.empty() ? "" : sessions.front().playerSessionId};
        Network::SetOfflineMode(false);
        m_Search.bReady = true;
    } else if (status == "PLACING") {
        // Only the first sight of placing is noted; noting each one would push the fallback
        // further off with every poll.
        if (m_Search.placingSince < 0) m_Search.placingSince = m_Search.time;
    } else if (i_Result->matchmakingStatus == "FAIL" || status == "TIMED_OUT" || status == "CANCELLED" ||
               status == "FAILED")
        return Quit(status);
    else
        return ShowControls(true);
    // Reached only for a completed or placing ticket, since the other branches have returned.
    if (!m_Screen) return;
    m_Screen->SetMatchmakingStopButtonVisible(false); // a match is there, or nearly: who pressed it too late reads why
    m_Screen->SetNote(QLocalization::Get("lobby_matchmaking_cannot_cancel_ticket_popup_message"));
}
void Matchmaking_SoloQueue::CountFailedPoll(const std::string& i_Why) {
    constexpr int c_Most = 4; // in all, not in a row
    // The fourth failure quits; the three before it just wait for the next poll, and a good answer
    // in between does not reset the count.
    if (++m_Search.failedPolls >= c_Most) Quit(i_Why);
}

void Matchmaking_SoloQueue::StopSearch() {
    GA::NewDesignEventMain({EventRoot(), "StopMatchmaking",
                            std::to_string(ApplicationContext::userMain()->statistics().Level()),
                            BucketOf(m_Search.time)});
    GoBack();
}
void Matchmaking_SoloQueue::Cancel() {
    if (m_Search.bCancels) return;
    // A match at home has no ticket, so there is nothing to stop at the backend and the state is
    // left at once.
    if (m_Search.ticketId.empty()) return StopSearch();
    // Until the answer comes this holds back new polls and a second cancel, so both callbacks must
    // clear it. When the ticket cannot be stopped the controls stay hidden until a poll finds it
    // still searching.
    m_Search.bCancels = true;
    ShowControls(false);
    Ask(
        Part::Cancel, "AwsStopMatchmaking", Json::Object({{"ticketId", m_Search.ticketId}}),
        [this](const Json& i_Answer) {
            m_Search.bCancels = false;
            const auto result = CloudScriptResult::Build<AwsTicketResult>(i_Answer);
            const bool bStopped = result && result->bSuccess;
            Report("AwsStopMatchmaking", bStopped ? "TicketCanceled" : result ? result->error : "InvalidResponse");
            if (bStopped) return StopSearch();
            Log::Info("[FSM] Ticket is not cancelable anymore."); // the search goes on
        },
        [this](const std::string&) { m_Search.bCancels = false; });
}

// --- at home

void Matchmaking_SoloQueue::PlayAtHome(const char* i_Why) {
    // A reason is given only when an online search is abandoned.
    if (i_Why) GA::NewDesignEventMain({EventRoot(), "FallbackOffline", i_Why});
    // Emptying ticketId ends the polling in OnStepState and makes a later Cancel leave directly.
    if (!m_Search.ticketId.empty()) // nobody waits for the answer
        CloudScriptExecutionLayer::ExecuteCloudScriptSilentMain(
            "AwsStopMatchmaking", Json::Object({{"ticketId", std::exchange(m_Search.ticketId, "")}}), nullptr, nullptr);
    // The clock keeps the time already spent online, so after a long search the minimum wait may
    // be over before the preparation is.
    m_Search.bOffline = true;
    if (m_Limits.shortest > 0) ShowControls(true);
    // Being ready only sets a flag; Proceed follows from a later step. The preparation is kept in
    // a member so that OnExitState can drop it.
    m_Preparation = OfflineMatchPreparation::Populate(
        m_Search.gameModeId, [this] { m_Search.bReady = true; }, [this](const std::string& i_Error) { Quit(i_Error); });
}

// --- ends

void Matchmaking_SoloQueue::Proceed() {
    m_Search.bReady = false; // once
    NotificationUtility::Tell("match_found");
    GameServices::Tell(PlayerAction::EnterGame);
    if (m_Screen) m_Screen->SetMatchmakingStopButtonVisible(false);
    m_OnProceedEvent.Raise();
}
void Matchmaking_SoloQueue::GoBack() {
    // The page is closed here, on the way back only; OnExitState merely hides the screen's
    // content.
    if (m_Screen) m_Screen->Close();
    Return();
}
void Matchmaking_SoloQueue::Quit(const std::string& i_Why) {
    Log::Error("[FSM] No match was found: {}", i_Why);
    // Set before the popup opens, so that steps behind it neither poll nor proceed.
    m_Search.bFailed = true;
    if (ApplicationContext::userMain()->sessionData().IsServerUnderMaintenance(GameTime::utcNowMain()))
        return GoBack(); // he has just been told
    // Apart from c_NoAnswer every reason shows the same text, and the exact one is found only in
    // the log. The state is left when the popup closes, provided that it still exists.
    CommonPopups::ShowErrorPopupCancel("ERR_MM", i_Why == c_NoAnswer ? i_Why : "MatchmakingFailed", "",
                                       [this, self = Ref<Matchmaking_SoloQueue>(this)] {
                                           if (self) GoBack();
                                       });
}

} // namespace game
