// Asks the player to answer a survey: now, later, or never. Its page opens outside the game, which asks before it does that.
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/screens/web_view.h"
#include "game/app/game_ui.h"
#include "game/common/game_time.h"
#include "game/menu/base/unasked.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/titledata/profile/surveys.h"

namespace game {

// Marks are kept per survey id under this one name, while the time a survey was last shown has a
// key of its own for each id.
static constexpr const char* c_Closed = "surveys_closed"; // answered, or never to be asked again
static std::string SeenKey(const std::string& i_Id) {
    return "survey_seen_" + i_Id;
}

static std::shared_ptr<const PTD_Survey> FindDue() {
    const int64_t now = GameTime::utcNowMain().unixSeconds();
    const int level = ApplicationContext::userMain()->statistics().Level();
    for (const auto& survey : *GamePlayFab::Get<PTD_Surveys>()) {
        if (!survey->IsFor(level, now)) continue;
        // A stored 0 counts as not seen yet. With an interval of 86400, a survey seen at 1000000
        // is due again from 1086400 on.
        const int64_t seen = AccountPreferences::GetInt(SeenKey(survey->id));
        // Without an id, surveys would share one seen key and one mark; without a url there would
        // be no page to open.
        const bool bDue = !survey->id.empty() && !survey->url.empty() &&
                          !AccountPreferences::IsMarked(c_Closed, survey->id) &&
                          (seen == 0 || now - seen >= survey->interval);
        return bDue ? survey : nullptr; // the first one counts, and no other comes instead of it
    }
    return nullptr;
}

enum class SurveyAnswer { None, Now, Later, Never };
// Returns at once, while the popup is still open. The three button callbacks each hold a copy of
// the shared pointer, so the value outlives this function and stays None until one of them runs.
static std::shared_ptr<SurveyAnswer> Ask(const PTD_Survey& i_Survey) { // there when he has clicked
    const auto answer = std::make_shared<SurveyAnswer>(SurveyAnswer::None);
    const auto giving = [answer](SurveyAnswer i_Answer) { return [answer, i_Answer] { *answer = i_Answer; }; };
    UIContent_Popup_Common::InitParameters popup;
    popup.m_Title = i_Survey.title.empty() ? QLocalization::Get("survey_title") : i_Survey.title;
    popup.m_Message = i_Survey.text.empty() ? QLocalization::Get("survey_message") : i_Survey.text;
    popup.m_PositiveOption = {QLocalization::Get("survey_confirm"), giving(SurveyAnswer::Now)};
    popup.m_PositiveAltOption = {QLocalization::Get("survey_dont_ask_again"), giving(SurveyAnswer::Never)};
    popup.m_NegativeOption = {QLocalization::Get("survey_retry_later"), giving(SurveyAnswer::Later)};
    UIGameUtility::ShowPopup(popup);
    return answer;
}
// Having no page at all counts as closed, too.
static bool IsPageOpen() {
    const auto* page = UIManager::GetContentMain<UIContent_WebView>(true);
    return page && page->currentTargetState() == UIContent::TargetState::Visible;
}
static Routine AskForAnswers(Menu_MainMenu&) {
    const auto survey = FindDue();
    if (!survey) co_return;
    // Written before the popup opens, so a game that ends while it is open has still used up this
    // turn. Later stores nothing more: the survey comes back once its interval has passed since
    // this moment.
    AccountPreferences::SetInt(SeenKey(survey->id), GameTime::utcNowMain().unixSeconds());
    const auto answer = Ask(*survey);
    while (*answer == SurveyAnswer::None) co_await NextFrame{};
    // Now closes the survey just as Never does, and before the page opens: whether he finishes it
    // is not looked at.
    if (*answer != SurveyAnswer::Later) AccountPreferences::Mark(c_Closed, survey->id);
    if (*answer == SurveyAnswer::Now) UIContent_WebView::Open(survey->url, survey->title);
    while (IsPageOpen()) co_await NextFrame{};
}
// FindDue runs once for bWaits and again when the routine starts, so a survey that ran out in
// between ends it without a popup.
static const OpensByItself s_Survey({.what = Unasked::Survey,
                                     .bWaits = [] { return FindDue() != nullptr; },
                                     .show = &AskForAnswers});

} // namespace game
