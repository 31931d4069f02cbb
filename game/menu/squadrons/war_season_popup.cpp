/*
 * Shows one popup for both ends of a season. TellBeginning and TellEnd turn the season into a Page
 * of finished texts, divisions and rewards; Tell shows the popup, fills it and then waits for it.
 * Dismiss hides it from outside.
 */
#include "game/menu/squadrons/war_season_popup.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/meta/squadrons/squadron_wars.h"

namespace game {

void UIContent_Squadrons_WarSeason::Visit(Fields& v) {
    UIContent_EventPopup::Visit(v);
    v("message", m_Message);
    v("divisions", m_Divisions);
    v("arrow", m_Arrow);
    v("from", m_From);
    v("to", m_To);
}
void UIContent_Squadrons_WarSeason::Fill(const Page& i_Page) {
    UIBinder::Bind(m_Title, i_Page.title);
    UIBinder::Bind(m_Message, i_Page.message);
    // An empty origin means that the squadron has not moved: the old division and the arrow vanish
    // and the current division stands alone. Both are set on each call, because the popup is
    // reused.
    const bool bMoves = !i_Page.from.empty();
    UIBinder::BindActive(m_From, bMoves);
    UIBinder::BindActive(m_Arrow, bMoves);
    if (m_From && bMoves) m_From->SetData(i_Page.from, false);
    if (m_To) m_To->SetData(i_Page.to, true);
    if (m_Divisions) m_Divisions->Reposition();
    SetRewards(i_Page.rewards);
}
// The page is taken by value, so the coroutine owns its copy even if the caller's temporary is
// gone before it runs.
Routine UIContent_Squadrons_WarSeason::Tell(Page i_Page) {
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Squadrons_WarSeason>();
    if (!popup) co_return;
    popup->ShowImmediate();
    popup->Fill(i_Page);
    co_await WaitFor(popup);
}
void UIContent_Squadrons_WarSeason::Dismiss() {
    if (auto* popup = UIManager::GetContentMain<UIContent_Squadrons_WarSeason>(true)) popup->HideImmediate();
}

// No origin is given, so Fill shows a single division without an arrow.
Routine UIContent_Squadrons_WarSeason::TellBeginning(Season i_Season) {
    return Tell({.title = QLocalization::Get("squadron_war_season_begins"),
                 .message = QLocalization::Format("squadron_war_season_begins_text",
                                                  SquadronWarsUtility::GetDivisionName(i_Season->divisionId)),
                 .to = i_Season->divisionId});
}
Routine UIContent_Squadrons_WarSeason::TellEnd(Season i_Season) {
    using Movement = PUD_SquadronWarSeason::End::Movement;
    const PUD_SquadronWarSeason::End end = i_Season->end.value_or(PUD_SquadronWarSeason::End());
    // Whatever is neither promotion nor demotion is told as having stayed.
    const char* text = end.movement == Movement::Promote  ? "squadron_war_season_promoted"
                       : end.movement == Movement::Demote ? "squadron_war_season_demoted"
                                                          : "squadron_war_season_stayed";
    std::string message =
        QLocalization::Format(text, end.squadronPlace, SquadronWarsUtility::GetDivisionName(end.currentDivisionId));
    // The points needed are not stored but added up: 30 own and 20 missing give "30 of 50". With
    // none missing the message has no second line.
    if (end.missingPoints > 0)
        message += "\n" + QLocalization::Format("squadron_war_season_no_rewards", end.ownPoints,
                                                end.ownPoints + end.missingPoints);
    return Tell({.title = QLocalization::Get("squadrons_ladder_season_ended"),
                 .message = message,
                 .from = end.previousDivisionId == end.currentDivisionId ? "" : end.previousDivisionId,
                 .to = end.currentDivisionId,
                 .rewards = end.grantedRewards});
}

} // namespace game

template struct engine::Class<game::UIContent_Squadrons_WarSeason>;
