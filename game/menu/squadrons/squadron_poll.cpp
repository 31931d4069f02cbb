/*
 * Decides frame by frame whether the backend is due to be asked, and folds its answers into the
 * player's local squadron. A step checks the shared next time and the running request, then tells
 * of a lost squadron, then asks either for the whole squadron or for the talk, sending the known
 * revision. An answer may set the next time back to zero, so that one question leads straight to
 * another. The pace follows from two shared holds and is stretched by failures.
 */
#include "game/menu/squadrons/squadron_poll.h"

#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"
#include "game/requests/functions/squadrons.h"

#include <algorithm>

namespace game {

// Kept by whoever wants to hear sooner.
static const SquadronPoll::Hold s_Hurry = std::make_shared<char>(), s_Often = std::make_shared<char>();

// Asks at once as well, so that a talk just opened need not wait out a longer interval already
// set. The caller must keep what it gets: the faster pace ends when the last copy is gone.
SquadronPoll::Hold SquadronPoll::Hurry() {
    AskNow();
    return s_Hurry;
}
SquadronPoll::Hold SquadronPoll::OftenEnough() {
    return s_Often;
}
double SquadronPoll::Interval() {
    const auto* config = GamePlayFab::Get<PTD_SquadronsConfig>();
    // Each static holds one reference itself, so a count above 1 means that somebody keeps a copy.
    // When both are kept, hurry wins.
    const int32_t wanted = s_Hurry.use_count() > 1   ? config->chatPollingIntervalMs
                           : s_Often.use_count() > 1 ? config->chatSquadronPollingIntervalMs
                                                     : config->chatMenuPollingIntervalMs;
    // Smaller numbers from the config are raised: 1000 ms gives 3 s, while 10000 ms stays 10 s.
    constexpr int32_t c_Least = 3000;
    return std::max(wanted, c_Least) / 1000.;
}

void SquadronPoll::OnStateExit() {
    if (m_Request) m_Request->Cancel();
    m_Request = nullptr;
}
void SquadronPoll::OnStateStep(float) {
    const double now = Clock::realtime();
    if (now < s_NextAsk || ResponseUtils::IsRunning(m_Request)) return;
    // Set before asking, so that an AskNow in a handler has the last word. The doubling ends at
    // four failures: 10 s becomes 20, 40, 80 and at last 160 s.
    s_NextAsk = now + Interval() * (1 << std::min(m_Failures, 4)); // who does not answer is asked less often
    TellWhoIsOut();
    if (SquadronsUtility::AreSquadronsAccessible()) Ask();
}

static bool HasNewFaces(const SquadronLocal& i_Squadron) {
    const auto& named = i_Squadron.chat().members;
    return std::any_of(named.begin(), named.end(), [&](const SquadronMemberInfo& one) {
        return one.role != SquadronRole::None && i_Squadron.info().RoleOf(one.player.playerId) == SquadronRole::None;
    });
}

// Whoever has joined, or was accepted while he did something else, gets the whole squadron first; and so do the others when
// somebody has come.
void SquadronPoll::Ask() {
    SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    auto onFailed = [this](const IRequest& i_Request) {
        // An exception that came back is an answer too, so it ends the slowing down.
        m_Failures = ResponseUtils::GetException(i_Request) ? 0 : m_Failures + 1;
    };
    // The last argument serves to deduce the type of the result; its value is not used.
    auto ask = [this]<class T>(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters, auto i_OnAnswer, T) {
        m_Request = RequestBuilderHelper::BuildRequest<T>(i_Function, i_Parameters, {}, i_OnAnswer);
        m_Request->Execute();
    };
    const int32_t id = SquadronsUtility::GetMySquadronId();
    if (SquadronId::IsValid(id) && (squadron.info().id() != id || m_bNewFaces))
        return ask(
            PlayFabHandlers::Squadron::GetCurrentSquadronInfo, Json::Object(),
            [this, onFailed](IRequest& r) {
                const auto result = ResponseUtils::GetResult<SquadronResult>(r);
                if (!result || !result->squadronInfo) return onFailed(r);
                ApplicationContext::userMain()->squadron().UpdateInfo(*result->squadronInfo);
                m_bNewFaces = false;
                SquadronsUtility::RememberSquadron();
                // The talk was put off in favour of the list, and follows in the next frame.
                AskNow();
            },
            SquadronResult());
    ask(
        PlayFabHandlers::Squadron::GetChat, Json::Object({{"revision", squadron.revision()}}),
        [this, onFailed](IRequest& r) {
            const auto result = ResponseUtils::GetResult<GetSquadronChatResult>(r);
            if (!result) return onFailed(r);
            m_Failures = 0;
            ApplicationContext::userMain()->squadron().Take(*result);
            if (result->chat) m_bNewFaces = HasNewFaces(ApplicationContext::userMain()->squadron());
            if (m_bNewFaces) AskNow();
        },
        GetSquadronChatResult());
}

// He may have been thrown out while he was away, or in a match: whoever finds it out first tells it, once.
void SquadronPoll::TellWhoIsOut() {
    SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    if (SquadronsUtility::AlreadyInASquadron()) return;
    if (squadron.IsInSquadron()) squadron.Clear();
    // Checked before the name is taken, so that a loss found while the popup is open is left for a
    // later step.
    if (m_bTelling) return;
    const auto name = SquadronsUtility::TakeLostSquadron();
    if (!name) return;
    m_bTelling = true;
    CommonPopups::ShowInformationPopupProceed(QLocalization::Get("squadrons_out_title"),
                                              QLocalization::Format("squadrons_out_message", *name),
                                              [self = Ref<SquadronPoll>(this)] {
                                                  if (self) self->m_bTelling = false;
                                              });
}

} // namespace game

template struct engine::Class<game::SquadronPoll>;
