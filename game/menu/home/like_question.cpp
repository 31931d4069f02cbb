// Asks once, after a victory, whether the player likes the game. Nobody is sent anywhere: the answer is counted, and thanked.
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/app/game_ui.h"
#include "game/common/analytics.h"
#include "game/common/game_time.h"
#include "game/menu/base/purchase.h"
#include "game/menu/base/unasked.h"
#include "game/meta/profile/rate_us.h"
#include "game/meta/store/reward_display.h"
#include "game/player/account_preferences.h"
#include "game/requests/functions/profile.h"
#include "game/results/events/task_results.h"
#include "game/titledata/profile/rate_us.h"
#include "game/userdata/match/results.h"

namespace game {

static constexpr const char* c_Unanswered = "like_question_unanswered"; // since then

// All three must hold: the question is still allowed, the player is on a winning streak, and the
// interval since it was last put has passed. Put at second 1000 with an interval of 600, it is due
// again from second 1600.
static bool IsDue() {
    const int64_t unanswered = AccountPreferences::GetInt(c_Unanswered);
    return RateUsUtility::MayBeAsked() && GamePlayFab::Get<PUD_MatchesSummary>()->winStreak > 0 &&
           GameTime::utcNowMain().unixSeconds() >= unanswered + GamePlayFab::Get<PTD_RateUsConfig>()->popupIntervalTime;
}
static Routine AskWhetherHeLikesIt(Menu_MainMenu&) {
    const auto answer = std::make_shared<std::string>(); // as it is counted
    // Written before the popup opens, so the interval runs from the asking and not from the
    // answer.
    AccountPreferences::SetInt(c_Unanswered,
                               GameTime::utcNowMain().unixSeconds()); // should the game end before he answers
    UIContent_Popup_Common::InitParameters popup;
    popup.m_Title = QLocalization::Get("like_question_title");
    popup.m_Message = QLocalization::Get("like_question_about");
    std::vector<std::string> thanks;
    for (const Reward& reward : GamePlayFab::Get<PTD_RateUsConfig>()->GetRewards())
        thanks.push_back(RewardDisplay::GetNameAndAmount(UIReward(reward)));
    // Without rewards in the config the message stays as it is, and no thanks are promised.
    if (!thanks.empty()) popup.m_Message += "\n" + QLocalization::Format("like_question_thanks", Join(thanks, " · "));
    // Both options write a text that is not empty, which is what ends the wait below. The string
    // is shared because the popup holds these callbacks apart from the routine.
    popup.m_PositiveOption = {QLocalization::Get("like_question_yes"), [answer] { *answer = "Rate"; }};
    popup.m_NegativeOption = {QLocalization::Get("like_question_no"), [answer] { *answer = "NoThanks"; }};
    UIGameUtility::ShowPopup(popup);
    while (answer->empty()) co_await NextFrame{};

    // Counted before the reward is asked for, so the answer is kept whatever comes of that
    // request.
    GA::NewDesignEventMain({"MAINMENU", "RATEUS", *answer});
    while (Purchase::IsRunning()) co_await NextFrame{};
    // Begins only after a running purchase has ended. The answer plays no part here: a no is
    // thanked just like a yes.
    Purchase::Begin<GrantedRewardsResult>(PurchasePage(), // none: the hangar shows what it has brought
                                          {.function = &PlayFabHandlers::Main::RateUsGrantReward,
                                           .rewards = [](const GrantedRewardsResult& r) { return r.grantedRewards; }});
}
// Joins the condition and the routine under one kind of unasked popup. It is a static object, so
// nothing in this file has to call either of them.
static const OpensByItself s_Question({.what = Unasked::Question, .bWaits = &IsDue, .show = &AskWhetherHeLikesIt});

} // namespace game
