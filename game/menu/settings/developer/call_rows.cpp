// These rows choose what the backend answers next, in place of what it would: each popup that a broken call can bring is seen
// so.
#include "engine/text/log.h"
#include "framework/backend/account.h"
#include "framework/backend/faulty_transport.h"
#include "framework/backend/function_queue.h"
#include "game/menu/settings/developer/developer_screen.h"
#include "game/menu/settings/developer/own_answers.h"
#include "game/records/broken_rules.h"
#include "game/requests/functions/events.h"
#include "game/requests/functions/hangar.h"
#include "game/requests/functions/match.h"
#include "game/requests/functions/player.h"
#include "game/requests/functions/profile.h"
#include "game/requests/functions/squadrons.h"
#include "game/requests/functions/store.h"
#include "game/titledata/client_settings.h"

#include <algorithm>
#include <iterator>

namespace game::CallRows {

using framework::FaultyTransport;
static constexpr const char* c_Tab = "developer_calls";

// What the menu asks by itself, in the background: such a call has no popup to show.
static bool IsMeant(const std::string& i_Function) {
    using namespace PlayFabHandlers;
    // The list names what to pass over, so each function that is not in it counts as meant. A new
    // poll of the menu has to be added here, or it may take the planned answer before the call the
    // developer wants to test.
    static constexpr CloudScriptFunctionKey c_Polls[] = {Squadron::GetCurrentSquadronInfo,
                                                         Squadron::GetChat,
                                                         Main::ActivitiesRefresh,
                                                         Main::GetOffers,
                                                         Main::CollectBattle,
                                                         VipChat::GetMessages};
    return std::ranges::none_of(c_Polls,
                                [&](const CloudScriptFunctionKey& i_Poll) { return i_Function == i_Poll.name; });
}

// All made-up answers have this shape. The error text is there even beside "OK"; what differs is
// the outcome and, where one is given, the result object.
static Json Envelope(const char* i_Outcome, const Json& i_Result = {}) {
    return Json::Object({{"result", i_Outcome}, {"error", "TEST_ERROR"}, {"resultObj", i_Result}});
}
// A refusal travels with the outcome "OK" and an empty result; only the exception beside them
// tells that a rule was broken, and its type names the rule. Code that looks at the outcome alone
// would take it for success.
static Json Refusal(const char* i_Rule) {
    Json answer = Envelope("OK", Json::Object());
    answer.Set("exception", Json::Object({{"type", i_Rule}, {"message", "A developer wanted it"}}));
    return answer;
}
// The beginning lies a minute back, so that the closure is already under way when the answer is
// read. With 3600 seconds at time 1000000 it runs from 999940 to 1003600.
static Json Maintenance(int i_Seconds) {
    const int64_t now = DateTime::UtcNow().unixSeconds();
    return Envelope("SRVMNT", Json::Object({{"startMaintenance", now - 60}, {"endMaintenance", now + i_Seconds}}));
}

// The plan is a bare function pointer, which lets the whole table be constexpr. Lambdas in it
// can't capture; what a row needs besides goes in as a template argument of Reply or Break.
struct PlannedAnswer {
    const char* name;
    void (*plan)(FaultyTransport& o_Line);
};
// One planned answer has to last for the first attempt and each automatic retry. With a limit of 2
// that makes 3; with fewer, a retry would get through to the real backend and the popup would
// never come up.
static int AttemptsUntilTheGameAsks() {
    return 1 + GamePlayFab::Get<PTD_ClientSettings>()->playFabSettings.autoRetryLimit;
}
// Make is called here, when the row is chosen, and the finished answer is handed over. The hour of
// a maintenance therefore counts from the choice and not from the call that receives it.
template <auto Make>
static void Reply(FaultyTransport& o_Line) {
    o_Line.ReplyNext(Make(), &IsMeant, AttemptsUntilTheGameAsks());
}
// The same filter and the same number of attempts as for Reply, but the call meets a fault on the
// line instead of a ready answer.
template <FaultyTransport::Fault Fault>
static void Break(FaultyTransport& o_Line) {
    o_Line.BreakNext(Fault, &IsMeant, AttemptsUntilTheGameAsks());
}
using Fault = FaultyTransport::Fault;
// The place in this table is the id of the entry in the dropdown. "As it is" must stay first,
// because s_Next shows entry 0 whenever nothing is planned. Other rows may be moved or added
// freely, as the ids are made from the table each time.
static constexpr PlannedAnswer c_Answers[] = {
    {"As it is", [](FaultyTransport& o_Line) { o_Line.ForgetNext(); }},
    {"All is well, and nothing done", &Reply<[] { return Envelope("OK", Json::Object()); }>},
    {"The game answers itself",
     [](FaultyTransport& o_Line) {
         // Here the function itself is passed, not an answer made beforehand, and
         // OwnAnswers::Knows takes the place of IsMeant: only calls for which the game has an
         // answer of its own are picked.
         o_Line.ReplyNext(&OwnAnswers::Make, &OwnAnswers::Knows, AttemptsUntilTheGameAsks());
     }},
    {"EX: an error", &Reply<[] { return Envelope("EX"); }>},
    {"NOTCR: may be tried again", &Reply<[] { return Envelope("NOTCR"); }>},
    {"CR: must be tried again", &Reply<[] { return Envelope("CR"); }>},
    {"CNOTR: the game must end", &Reply<[] { return Envelope("CNOTR"); }>},
    {"NOTCNOTR: is not possible", &Reply<[] { return Envelope("NOTCNOTR"); }>},
    {"NTUCV: the game is too old", &Reply<[] { return Envelope("NTUCV"); }>},
    {"NTUTD: other title data", &Reply<[] { return Envelope("NTUTD"); }>},
    {"SRVMNT: closed for an hour", &Reply<[] { return Maintenance(3600); }>},
    {"SRVMNT: closed, nobody knows", &Reply<[] { return Envelope("SRVMNT"); }>},
    {"A rule refuses", &Reply<[] { return Refusal(BrokenRules::Unknown); }>},
    {"In use on another device", &Reply<[] { return Refusal(BrokenRules::MultipleDevicesDetected); }>},
    {"Squadrons are closed", &Reply<[] {
         // The call itself succeeds. That squadrons are closed is told on the side, under
         // extraResult, servicesStatuses, squadrons, where isLive is false.
         return Envelope(
             "OK",
             Json::Object({{"extraResult",
                            Json::Object({{"servicesStatuses",
                                           Json::Object({{"squadrons", Json::Object({{"isLive", false}})}})}})}}));
     }>},
    {"Nobody answers", &Break<Fault::NoLine>},
    {"Done, but the answer is lost", &Break<Fault::AnswerLost>},
    {"Nonsense", &Break<Fault::Nonsense>},
    {"The session has run out", &Break<Fault::SessionExpired>}};

// The line can say whether something is planned, but is not asked what; so the index is remembered
// here. It is not reset when the answer has been used up, and means something only together with
// IsNextPlanned().
static int s_Chosen = 0;
static void Choose(const std::string& i_Index) {
    // The text is one of the ids that s_Next writes with std::to_string, from 0 to the last index
    // of the table. std::stoi throws on anything that is no number, so don't call this with other
    // text.
    s_Chosen = std::stoi(i_Index);
    if (const auto line = FaultyTransport::OfDeveloper()) c_Answers[s_Chosen].plan(*line);
    SettingsRow::TellChanged();
}
// The rows that plan or fetch an answer have no use without a developer's line, and hide when
// there is none.
static bool HasLine() {
    return FaultyTransport::OfDeveloper() != nullptr;
}
static const SettingsRow s_Next(c_Tab,
                                {.name = "Next answer",
                                 .entries =
                                     [] {
                                         std::vector<ButtonDropdownEntry> entries;
                                         for (size_t i = 0; i < std::size(c_Answers); ++i)
                                             entries.push_back({std::to_string(i), c_Answers[i].name, {}});
                                         return entries;
                                     },
                                 .selected =
                                     [] {
                                         const auto line = FaultyTransport::OfDeveloper();
                                         // The row falls back by itself once the plan is spent.
                                         // After choosing "EX: an error", which is entry 3, it
                                         // shows 3 while that answer is waiting and 0 when calls
                                         // have used it up, although s_Chosen is still 3.
                                         return std::to_string(line && line->IsNextPlanned() ? s_Chosen : 0);
                                     },
                                 .choose = &Choose,
                                 .isShown = &HasLine},
                                0);
// Harmless: it only takes along what waits to be told. Other pages can be asked as well, and use the answer up.
static const SettingsRow s_Ask(
    c_Tab,
    {.name = "A call that gets it",
     .selected = [] { return std::string("Ask now"); },
     .choose = [](const std::string&) { DeveloperPages::Ask(PlayFabHandlers::BeNotifications::ForceProcess); },
     .isShown = &HasLine},
    1);

// This works on the client's own tokens, not through the faulty line, and so needs no HasLine: it
// is shown even where no answers can be planned.
static const SettingsRow s_Invalidate(c_Tab,
                                      {.name = "Login",
                                       .selected = [] { return std::string("Invalidate"); },
                                       .choose =
                                           [](const std::string&) {
                                               PlayFabClient::InvalidateTokens();
                                               Log::Info("The login token is invalid from now on");
                                           }},
                                      4);

} // namespace game::CallRows
