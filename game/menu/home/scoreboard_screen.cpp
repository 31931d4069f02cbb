/*
 * Draws how a match ended: the title and reason, the pilots of two teams, and the control points
 * or ground targets. SetData keeps a copy of the results and ContentWillAppear draws from it, so
 * the data and the flags for the two buttons have to be set before the screen appears. The own
 * team, the first other team and the player's id are then handed to the tables and the objectives,
 * which hide themselves when they have nothing to show. The buttons just raise events; what
 * follows is up to the listeners.
 */
#include "game/menu/home/scoreboard_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/backend/account.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/match/hud/objective_mark.h"
#include "game/menu/base/avatar.h"
#include "game/menu/base/opens_profiles.h"
#include "game/menu/home/summary_widgets.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/meta/match/summary.h"
#include "game/titledata/match/koth_scores.h"

#include <cfloat>

namespace game {

// --- a pilot

void UIElement_Summary_Table_Row::Visit(Fields& v) {
    v("avatar", m_Avatar);
    v("name", m_Name);
    v("damage", m_Damage);
    v("destroyed", m_Destroyed);
    v("targets", m_Targets);
    v("group", m_Group);
    v("table", m_Table);
    v("consumables", m_Consumables);
    v("switch", m_Switch);
    v("button", m_Button);
}
void UIElement_Summary_Table_Row::OnEnabled() {
    // The id is read at the click and not when the listener is set, so a row that was filled again
    // leads to the pilot it shows now.
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] {
        PlayerInfo player{.playFabPlayerId = m_PlayerId};
        player.bIsProfilePublic = true; // his page says whether it is
        OpensProfiles::Of(player, ProfileSource::Scoreboard, this);
    });
}
void UIElement_Summary_Table_Row::SetData(const std::string& i_GameModeId, const PlayerResults& i_Player,
                                          bool i_bSelected, bool i_bGroup) {
    m_PlayerId = i_Player.playerId;
    if (m_Button) m_Button->SetIsEnabled(OpensProfiles::HasPage(m_PlayerId));
    if (m_Avatar) m_Avatar->Set(i_Player.avatarId);
    Bind(m_Name, i_Player.playerName);
    Bind(m_Damage, AppUtils::PrettyPrintValue(SummaryUtility::GetDamageDealt(i_Player.counts)));
    Bind(m_Destroyed, std::to_string(i_Player.counts.destroyedAircrafts));
    Bind(m_Targets, std::to_string(SummaryUtility::GetDestroyedTargets(i_GameModeId, i_Player.counts)));
    BindActive(m_Targets, SummaryUtility::HasTargets(i_GameModeId));
    BindActive(m_Group, i_bGroup);
    // Widgets and kinds are matched by their index, as far as the shorter list goes. A kind
    // without a widget is left out, and a widget beyond the kinds keeps its state.
    for (size_t i = 0; i < std::min(m_Consumables.size(), ConsumableKind::All().size()); ++i)
        BindActive(m_Consumables[i],
                   i_Player.consumables[ConsumableKind::All()[i].type] && SummaryUtility::ShouldShowConsumables());
    // Comes after the switching above, so that the layout fits what is shown now.
    Reposition(m_Table);
    Bind(m_Switch, "default", i_bSelected ? "highlighted" : "default");
}

// --- a team

void UIElement_Summary_Table::Visit(Fields& v) {
    v("rows", m_Rows);
    v("targetsTitle", m_TargetsTitle);
}
void UIElement_Summary_Table::SetData(const GameModeResults& i_Results, const TeamResults* i_Team,
                                      const std::string& i_PlayerId) {
    BindActive(&object(), i_Team != nullptr);
    if (!i_Team || !m_Rows) return;
    BindActive(m_TargetsTitle, SummaryUtility::HasTargets(i_Results.gameModeId));
    std::vector<PlayerResults> players = i_Team->players;
    const PlayerResults* self = i_Results.GetPlayer(i_PlayerId);
    // Groups are marked in the player's own team alone; elsewhere host stays empty and matches
    // nobody. Teams are compared by address, so i_Team must point into i_Results itself, not to a
    // copy of the team.
    const std::string host = self && i_Results.GetTeamByPlayerId(i_PlayerId) == i_Team ? self->hostId : "";
    // The player counts himself, so one who came alone gives 1, and the rows below ask for more
    // than 1. With hosts h, h, k and the player at h, together is 2 and the first two rows are
    // marked.
    const auto together = std::count_if(players.begin(), players.end(), [&](const PlayerResults& i_Player) {
        return !host.empty() && i_Player.hostId == host;
    });
    // The callback owns copies of what it needs, so it does not depend on how long i_Results
    // lives.
    m_Rows->Fill<UIElement_Summary_Table_Row>(
        int(players.size()),
        [players, host, together, i_PlayerId, mode = i_Results.gameModeId](UIElement_Summary_Table_Row& row, int i) {
            const PlayerResults& player = players[size_t(i)];
            row.SetData(mode, player, player.playerId == i_PlayerId, together > 1 && player.hostId == host);
        });
    constexpr int c_Around = 94, c_Most = 720;
    FitToRows(GetComponent<Frame>(), *m_Rows, c_Around, c_Most);
}

// --- the ground

void UIElement_Summary_Objectives::Visit(Fields& v) {
    v("score", m_Score);
    v("scoreRoot", m_ScoreRoot);
    v("text", m_Text);
    v("table", m_Table);
    v("mark", m_Template);
    v("ownColor", m_OwnColor);
    v("enemyColor", m_EnemyColor);
}
// Turns the lead into a position on the gauge, where 0.5 is even. With a duration of 600 and a
// multiplier of 0.5, whole is 300: scores of 200 and 50 give 0.5 + (150 / 300) / 2 = 0.75. A lead
// of 300 or more is clamped to 1, and to 0 for the other side. Without an entry for this number of
// points whole is 0, and the gauge stays in the middle instead of dividing by zero.
float UIElement_Summary_Objectives::ScoreShare(const GameModeResults& i_Results, float i_Own, float i_Enemy) {
    // Results without a duration are reckoned with 600.
    const float duration = i_Results.gameDuration > FLT_MIN ? i_Results.gameDuration : 600;
    auto total = GamePlayFab::Get<PTD_KothTotalScoreConfig>()->GetEntryByNumObjectives(i_Results.numControlPoints);
    const float whole = total ? duration * total->multiplier : 0; // a lead of this much wins
    return whole > FLT_MIN ? 0.5f + Clamp((i_Own - i_Enemy) / whole, -1, 1) / 2 : 0.5f;
}
// A point that nobody holds shows how far each side has got. A held one shows its holder and what
// the other side has left him: with a total of 200 and an enemy value of 50, an own point has 1 -
// 0.25 = 0.75 left.
static ObjectiveLook LookOf(const ControlPointResults& i_Point, const std::string& i_Own) {
    ObjectiveLook look{.name = i_Point.name};
    float own = 0, enemy = 0;
    // Teams without a name are passed over, and so is a point without total health, which could
    // not be divided by. Both parts then stay 0, and a held point counts as whole.
    for (const ControlPointResults::TeamData& team : i_Point.teams)
        if (!team.teamName.empty() && i_Point.totalHealth > FLT_MIN)
            (team.teamName == i_Own ? own : enemy) = Clamp01(team.value / i_Point.totalHealth);
    if (i_Point.teamName.empty()) {
        look.ownPart = own;
        look.enemyPart = enemy;
    } else {
        look.side = i_Point.teamName == i_Own ? Side::Own : Side::Enemy;
        look.left = 1 - (look.side == Side::Own ? enemy : own);
    }
    return look;
}
// Targets are drawn as the player's own. 30 of 120 health gives 0.25, and a total of 0 gives 0
// without a division. Whether one is destroyed comes from bIsAlive and not from its health.
static ObjectiveLook LookOf(const GroundTargetResults& i_Target) {
    return {.name = i_Target.name,
            .side = Side::Own,
            .left = i_Target.totalHealth > FLT_MIN ? i_Target.currentHealth / i_Target.totalHealth : 0,
            .bDestroyed = !i_Target.bIsAlive};
}
void UIElement_Summary_Objectives::SetData(const GameModeResults& i_Results, const TeamResults* i_Own,
                                           const TeamResults* i_Enemy) {
    using namespace GameModesUtility;
    const bool bKoth = IsKoth(i_Results.gameModeId) || IsKothAce(i_Results.gameModeId);
    const bool bDefense = IsTotalDefense(i_Results.gameModeId);
    BindActive(&object(), bKoth || bDefense);
    // The old marks go before the early return, so a mode without objectives does not keep those
    // of the last match.
    for (const auto& shown : m_Shown) Destroy(shown.get());
    m_Shown.clear();
    if (!bKoth && !bDefense) return;

    BindActive(m_ScoreRoot.get(), bKoth);
    // A missing team counts as a score of 0. In total defense the value is set too, but its root
    // was hidden just above.
    Bind(m_Score, ScoreShare(i_Results, i_Own ? i_Own->score : 0, i_Enemy ? i_Enemy->score : 0));
    const TeamResults::Waves waves = i_Own ? i_Own->waves : TeamResults::Waves();
    Bind(m_Text, bKoth ? QLocalization::Get("scoreboard_koth_title")
                       : QLocalization::Format("scoreboard_totaldefense_title", waves.savedGroundTargets,
                                               waves.destroyed, waves.total));
    // Both modes are first brought into the same form, so that one loop can make the marks.
    // Without an own team the name handed over is empty, and held points are then drawn as the
    // enemy's.
    std::vector<ObjectiveLook> looks;
    if (bKoth)
        for (const ControlPointResults& point : i_Results.controlPoints)
            looks.push_back(LookOf(point, i_Own ? i_Own->teamName : ""));
    else
        for (const GroundTargetResults& target : i_Results.groundTargets) looks.push_back(LookOf(target));
    for (const ObjectiveLook& look : looks) {
        if (!m_Template || !m_Table) break;
        SceneObject* made = CopyBelow(m_Template->object(), &m_Table->transform());
        made->SetActive(true);
        made->GetComponent<UIElement_ObjectiveBase>()->SetLook(look, m_OwnColor, m_EnemyColor);
        m_Shown.emplace_back(made);
    }
    Reposition(m_Table);
}

// --- the screen

void UIContent_Scoreboard::Visit(Fields& v) {
    UIContent::Visit(v);
    v("title", m_Title);
    v("reason", m_Reason);
    v("winColor", m_WinColor);
    v("loseColor", m_LoseColor);
    v("nextButton", m_NextButton);
    v("backButton", m_BackButton);
    v("head", m_Head);
    v("own", m_Own);
    v("enemy", m_Enemy);
    v("objectives", m_Objectives);
}
void UIContent_Scoreboard::SetData(const GameModeResults* i_Results) {
    // The results are copied, so the pointer has to be valid during this call only; null leaves
    // the screen without data.
    m_Results.reset(); // never the match before
    if (i_Results) m_Results = *i_Results;
}

void UIContent_Scoreboard::ContentWillAppear() {
    UIContent::ContentWillAppear();
    // The setters just store their flags. A change made while the screen is up reaches the buttons
    // the next time it appears.
    UIBinder::BindActive(m_NextButton, m_bNext);
    UIBinder::BindActive(m_BackButton, m_bBack);
    if (m_Head) m_Head->Reposition();

    // own and enemy point into this local copy, and the tables compare addresses within it, so the
    // same object has to be passed to all three below. Without data an empty result takes its
    // place.
    const GameModeResults results = m_Results.value_or(GameModeResults());
    const std::string id = ZoPlayFabManager::currentUserPlayFabIdMain();
    const TeamResults *own = results.GetTeamByPlayerId(id), *enemy = nullptr;
    // The first team that is not the player's own becomes the enemy; further ones are not shown.
    // If he is in no team, own is null and the first team lands here.
    for (const TeamResults& team : results.teams)
        if (&team != own && !enemy) enemy = &team;
    const bool bWon = results.HasPlayerWon(id);
    UIBinder::Bind(m_Title, m_Results ? SummaryUtility::BuildTitle(bWon) : "");
    UIBinder::Bind(m_Title, bWon ? m_WinColor : m_LoseColor);
    UIBinder::Bind(m_Reason, SummaryUtility::BuildEndGameReasonString(results, bWon));
    if (m_Own) m_Own->SetData(results, own, id);
    if (m_Enemy) m_Enemy->SetData(results, enemy, id);
    if (m_Objectives) m_Objectives->SetData(results, own, enemy);
}
void UIContent_Scoreboard::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_NextButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnNextEvent.Raise(); });
    m_WhileShown.To(m_BackButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnBackEvent.Raise(); });
}
bool UIContent_Scoreboard::ContentBackNavigation() {
    // Going back does the same as the back button, and just where that button is offered.
    if (m_bBack) m_OnBackEvent.Raise();
    return true; // there is nothing behind it
}

} // namespace game

template struct engine::Class<game::UIElement_Summary_Table_Row>;
template struct engine::Class<game::UIElement_Summary_Table>;
template struct engine::Class<game::UIElement_Summary_Objectives>;
template struct engine::Class<game::UIContent_Scoreboard>;
