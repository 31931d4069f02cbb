/*
 * Draws two pages from the player's data: the current war, whose front glides to its new place
 * when points change, and the season's ladder with its divisions. Refresh is the centre of both:
 * it reads the data anew and hands it to the widgets, while OnUpdate redraws the time texts about
 * once a second. Clicks that lead elsewhere are passed on as events, so the listener decides where
 * they go. The ranking of pilots does not come through Refresh: the caller brings it with
 * SetRanking or reports that there is none with TellNoRanking.
 */
#include "game/menu/squadrons/war_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/provide.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/hear.h"
#include "game/menu/base/reward_cards.h"
#include "game/menu/events/place_rewards.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/menu/squadrons/war_heroes.h"
#include "game/menu/squadrons/war_popups.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/events/tasks.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"
#include "game/visuals/widgets/flag.h"

#include <cmath>

namespace game {

using SquadronWarsUtility::Owner;
static constexpr float c_Moving = 3; // s that the front takes to its new place

// --- the front

void UIElement_SquadronWar_Target::Visit(Fields& v) {
    v("owner", m_Owner);
    v("name", m_Name);
    v("points", m_Points);
}
void UIElement_SquadronWar_Target::SetData(const std::string& i_TargetId, Owner i_Owner, int32_t i_PointsToCapture) {
    if (m_Owner)
        m_Owner->SetState(i_Owner == Owner::Mine       ? "mySquadron"
                          : i_Owner == Owner::Opponent ? "opponentSquadron"
                                                       : "neutral");
    Bind(m_Name, SquadronWarsUtility::GetTargetName(i_TargetId));
    Bind(m_Points, AppUtils::PrintAmount(i_PointsToCapture));
}

void UIElement_SquadronWar_Front::Side::Visit(Fields& v) {
    v("badge", badge);
    v("name", name);
    v("points", points);
    v("front", front);
    v("ahead", ahead);
    v("button", button);
}
// The total must be above 0, which SetWar ensures. A missing squadron is drawn from a default one,
// so whatever the side showed before is overwritten.
void UIElement_SquadronWar_Front::Side::Set(const std::optional<SquadronWarProgress::Squadron>& i_Squadron,
                                            float i_Total, bool i_bAhead, bool i_bAtOnce) {
    const SquadronWarProgress::Squadron squadron = i_Squadron.value_or(SquadronWarProgress::Squadron());
    this->squadron = squadron.id;
    if (badge) badge->Set(squadron.badgeId);
    Bind(name, squadron.name);
    BindActive(ahead, i_bAhead);
    // Both values travel in one vector: 300 points of a total of 1200 give {300, 0.25}, the number
    // to print and the part of the line to fill.
    to = {float(squadron.points), float(squadron.points) / i_Total};
    // A movement begins at what is shown now, not at the former goal, so new points that arrive
    // halfway cause no jump.
    from = i_bAtOnce ? to : shown;
    Show(i_bAtOnce ? 1.f : 0.f);
}
// A linear blend from 0 to 1: going from 100 to 300 points, a progress of 0.5 shows 200. The
// number is rounded, as a blend is rarely whole.
void UIElement_SquadronWar_Front::Side::Show(float i_Progress) {
    shown = from + (to - from) * i_Progress;
    Bind(points, AppUtils::PrintAmount(int64_t(std::lround(shown.x))));
    Bind(front, shown.y);
}
void UIElement_SquadronWar_Front::Visit(Fields& v) {
    v("own", m_Own);
    v("opponent", m_Opponent);
    v("aheadText", m_AheadText);
    v("targets", m_Targets);
    v("length", m_Length);
}
void UIElement_SquadronWar_Front::OnEnabled() {
    for (const Side* side : {&m_Own, &m_Opponent})
        m_WhileEnabled.To(side->button, &ZoNGUIButtonHandle::onClickEvent, [this, side] {
            // The squadron is read at the click, not when the listener is set, so one listener
            // serves for whatever war is shown later. A side without a valid squadron ignores the
            // click.
            if (SquadronId::IsValid(side->squadron)) m_OnSquadronEvent.Raise(side->squadron);
        });
}
void UIElement_SquadronWar_Front::OnUpdate() {
    if (m_Moved >= c_Moving) return;
    // The cap makes the last step end exactly at 1: 2.9 s plus a frame of 0.2 s counts as 3 s.
    // After that the check above ends the work until SetWar resets the time.
    m_Moved = std::min(m_Moved + Clock::deltaTime, c_Moving);
    for (Side* side : {&m_Own, &m_Opponent}) side->Show(m_Moved / c_Moving);
}
// May be called as often as data changes; without rules for the war it leaves the front as it was.
// The target widgets are set on each call, the two sides just when the war or its score differs.
void UIElement_SquadronWar_Front::SetWar(const PUD_MilestoneEvent& i_War, bool i_bOver) {
    const MilestoneEvent::SquadronWar* rules = SquadronWarsUtility::GetRules(i_War.id);
    if (!rules) return;
    const SquadronWarProgress& war = i_War.squadronWar;
    const SquadronWarsUtility::Score score = SquadronWarsUtility::ComputeScore(war, *rules);
    // At least 1, because both sides and the targets divide by it, and a war without points has a
    // total of 0.
    const auto total = float(std::max(score.total, 1));
    // The exchange stores the new id and compares the old one in a single step. OnDisabled clears
    // the id, so a front that is enabled again also begins at its final place.
    const bool bAtOnce = std::exchange(m_War, i_War.id) != i_War.id; // he has just come, and has seen nothing older
    // A refresh with the same score must not restart a movement that is under way. The comparison
    // needs the former score, so m_Score is replaced after it.
    if (bAtOnce || score.mine != m_Score.mine || score.opponent != m_Score.opponent) {
        m_Own.Set(war.mySquadron, total, score.mine > score.opponent, bAtOnce);
        m_Opponent.Set(war.opponentSquadron, total, score.opponent > score.mine, bAtOnce);
        // The full time means that nothing is left to move, and OnUpdate returns at once; 0 starts
        // the movement.
        m_Moved = bAtOnce ? c_Moving : 0;
    }
    m_Score = score;
    Bind(m_AheadText, i_bOver ? SquadronWarsUtility::GetResultText(i_War) : "");
    for (size_t i = 0; i < m_Targets.size(); ++i) {
        BindActive(m_Targets[i], i < war.targets.size());
        if (i >= war.targets.size() || !m_Targets[i]) continue;
        const SquadronWarProgress::Target& target = war.targets[i];
        m_Targets[i]->SetData(target.id, SquadronWarsUtility::GetOwner(war, i, *rules), target.minPointsToCapture);
        // The middle of the line is 0. With a length of 1000 and a total of 100, a target at 50
        // stands at 0 and one at 90 at 400. One that needs more than the total is held at the
        // right end, 500.
        const float share = std::clamp(float(target.minPointsToCapture) / total, 0.f, 1.f);
        Transform& place = m_Targets[i]->transform();
        place.SetLocalPosition({m_Length * (share - 0.5f), place.localPosition().y, 0});
    }
}

// --- the war's page

void UIContent_SquadronWar::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("front", m_Front);
    v("timer", m_Timer);
    v("explanation", m_Explanation);
    v("part", m_Part);
    v("tasks", m_Tasks);
    v("targetNames", m_TargetNames);
    v("targetRewards", m_TargetRewards);
    v("heroes", m_Heroes);
    v("placeRewards", m_PlaceRewards);
    v("ladderButton", m_LadderButton);
    v("rewardsButton", m_RewardsButton);
}
// Texts that stay the same during a visit are set here once; whatever depends on the war is left
// to Refresh.
void UIContent_SquadronWar::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    SetTitle(QLocalization::Get("squadron_war_title"));
    UIBinder::Bind(m_Explanation, QLocalization::Get("squadron_war_description"));
    if (m_Timer) m_Timer->SetEndedText(QLocalization::Get("events_ended"));
    Refresh();
}
// What a squadron holds is shared among those who had a part in the war, so the points are the player's own.
void UIContent_SquadronWar::ShowTargetRewards() {
    const auto war = SquadronWarsUtility::GetWar();
    const MilestoneEvent::SquadronWar* rules = war ? SquadronWarsUtility::GetRules(war->id) : nullptr;
    const auto* segment = war ? MilestoneEventsUtility::GetSegment(*war) : nullptr;
    if (rules) UIContent_SquadronWar_Targets_RewardsPopup::Tell(*rules, segment ? segment->minLeaderboardPoints : 0);
}
void UIContent_SquadronWar::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_RewardsButton, &ZoNGUIButtonHandle::onClickEvent, this,
                    &UIContent_SquadronWar::ShowTargetRewards);
    m_WhileShown.To(m_LadderButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnLadderEvent.Raise(); });
    m_WhileShown.To(m_Front, &UIElement_SquadronWar_Front::onSquadronEvent,
                    [this](int32_t i_Squadron) { m_OnSquadronEvent.Raise(i_Squadron); });
    // New event data redraws the whole page while it is shown, and through SetWar this is also
    // what sets the front moving.
    m_WhileShown.To(GamePlayFab::Get<PUD_MilestoneEvents>()->onChangedEvent(), [this](const auto&...) { Refresh(); });
    if (m_Heroes) m_WhileShown.To(m_Heroes->onRetryEvent(), [this] { m_OnRetryEvent.Raise(); });
}
// The table of place rewards is hidden for an event without a leaderboard, and its rewards are
// then not asked for.
void UIContent_SquadronWar::ShowPlaces(const PUD_MilestoneEvent& i_War) {
    const bool bPaid = MilestoneEventsUtility::HasLeaderboard(i_War.id);
    UIBinder::BindActive(m_PlaceRewards, bPaid);
    if (m_PlaceRewards && bPaid) m_PlaceRewards->SetRewards(MilestoneEventsUtility::GetPlaceRewards(i_War.id));
}
void UIContent_SquadronWar::Refresh() {
    const auto war = SquadronWarsUtility::GetWar();
    const MilestoneEvent::SquadronWar* rules = war ? SquadronWarsUtility::GetRules(war->id) : nullptr;
    // The timer and the ladder button come before the early return, so they are right even when
    // there is no war. Past that return the war is certain to exist, since rules are looked up
    // just for an existing one.
    ShowTime();
    UIBinder::BindActive(m_LadderButton, ApplicationContext::userMain()->squadron().info().seasonLadder.has_value());
    if (!rules) return;
    if (m_Front) m_Front->SetWar(*war, war->bEnded); // until then the last matches are counted
    if (m_Heroes) m_Heroes->SetWar(*war);
    ShowPlaces(*war);
    // The rules may list more targets than the page has widgets, or fewer; names and rewards are
    // each bounded on their own.
    for (size_t i = 0; i < rules->targets.size(); ++i) {
        if (i < m_TargetNames.size())
            UIBinder::Bind(m_TargetNames[i], SquadronWarsUtility::GetTargetName(rules->targets[i].id));
        if (i < m_TargetRewards.size() && m_TargetRewards[i]) m_TargetRewards[i]->SetRewards(rules->targets[i].rewards);
    }
    const auto* segment = MilestoneEventsUtility::GetSegment(*war);
    const int32_t needed = segment ? segment->minLeaderboardPoints : 0;
    std::vector<PlayerTask> tasks;
    // The tasks of all stages are joined into one list. Without a segment the loop does not run
    // and the list stays empty.
    for (size_t i = 0; segment && i < segment->stages.size(); ++i)
        tasks.insert(tasks.end(), segment->stages[i].tasks.begin(), segment->stages[i].tasks.end());
    UIBinder::Bind(m_Tasks, TasksUtility::ListWithPoints(tasks));
    // Being shut out of the war comes first, whatever the points. Otherwise, with 50 needed, 30
    // points give the "missing" text and 50 already the "done" text. Without a segment 0 are
    // needed.
    UIBinder::Bind(m_Part, !war->squadronWar.bCanParticipate ? QLocalization::Get("squadron_war_cannot_participate")
                           : war->currentPoints < needed
                               ? QLocalization::Format("squadron_war_part_missing", war->currentPoints, needed)
                               : QLocalization::Format("squadron_war_part_done", war->currentPoints));
}
void UIContent_SquadronWar::BeginVisit() {
    if (m_Heroes) m_Heroes->BeginVisit();
}
void UIContent_SquadronWar::TellNoRanking() {
    if (m_Heroes) m_Heroes->TellFailure();
}
void UIContent_SquadronWar::SetRanking(const GetSquadronWarLeaderboardResult& i_Result) {
    // Place 0 stands for a player who has no entry in the ranking.
    if (m_PlaceRewards)
        m_PlaceRewards->SetOwnPlace(i_Result.myPlayerEntry ? i_Result.myPlayerEntry->leaderboardEntry.place : 0);
    if (m_Heroes) m_Heroes->SetRanking(i_Result.entries);
}
void UIContent_SquadronWar::ShowTime() {
    const auto war = SquadronWarsUtility::GetWar();
    if (!m_Timer) return;
    // A war counts as ended from the very second of its end date, and no war at all looks the
    // same.
    if (!war || war->endDate <= GameTime::utcNowMain()) return m_Timer->SetEndedTimerLayout();
    m_Timer->SetActiveTimerLayout();
    m_Timer->SetTimerText(
        QLocalization::Format("events_ends_in", TimeUtility::GetToFutureFormattedDifference(war->endDate)));
}
void UIContent_SquadronWar::OnUpdate() {
    UIContent_Screen::OnUpdate();
    // The next time starts at 0, so the first visible frame normally draws at once; later ones
    // wait a second. A hidden page does no work here.
    if (currentTargetState() != TargetState::Visible || Clock::realtime() < m_NextTime) return;
    m_NextTime = Clock::realtime() + 1;
    ShowTime();
}

// --- the ladder

void UIElement_Squadrons_LadderEntry::Visit(Fields& v) {
    v("switch", m_Switch);
    v("badge", m_Badge);
    v("flag", m_Flag);
    v("place", m_Place);
    v("name", m_Name);
    v("wins", m_Wins);
    v("targets", m_Targets);
    v("score", m_Score);
}
void UIElement_Squadrons_LadderEntry::SetData(const SquadronWarSeasonLadderEntry& i_Entry, int i_Place, bool i_bMine) {
    using Movement = SquadronWarSeasonLadderEntry::MovementState;
    // Status and highlight are separate layers of one switch, so the player's own squadron can be
    // highlighted and promoted at once. A movement that is neither promotion nor demotion shows as
    // normal.
    Bind(m_Switch, "status",
         i_Entry.movementState == Movement::Promote  ? "promotion"
         : i_Entry.movementState == Movement::Demote ? "demotion"
                                                     : "normal");
    Bind(m_Switch, "highlight", i_bMine ? "highlighted" : "default");
    if (m_Badge) m_Badge->Set(i_Entry.basicInfo.badgeId);
    if (m_Flag) m_Flag->Set(i_Entry.basicInfo.countryCode);
    Bind(m_Place, std::to_string(i_Place));
    Bind(m_Name, i_Entry.basicInfo.name);
    Bind(m_Wins, std::to_string(i_Entry.warWins));
    Bind(m_Targets, std::to_string(i_Entry.warTargets));
    Bind(m_Score, AppUtils::PrintAmount(i_Entry.warPointsSum));
}

void UIContent_Squadrons_Ladder::Visit(Fields& v) {
    SquadronPage::Visit(v);
    v("divisions", m_Divisions);
    v("division", m_Entries);
    v("time", m_Time);
    v("stillChanges", m_StillChanges);
    v("list", m_List);
    v("placeRewards", m_PlaceRewards);
    v("ownPoints", m_OwnPoints);
    v("warButton", m_WarButton);
}
void UIContent_Squadrons_Ladder::ContentWillAppear() {
    // The choice of a division lasts for one visit: each new one begins with the squadron's own
    // division.
    m_ChosenDivision.clear();
    SquadronWarsUtility::MarkSeasonSeen();
    SquadronPage::ContentWillAppear();
}
// The place is the position in the list plus 1, so the entries must come in the order of the
// ladder. The third entry gives 3.
static int OwnPlace(const SquadronWarSeasonLadder& i_Ladder) { // none: 0
    for (size_t i = 0; i < i_Ladder.entries.size(); ++i)
        if (i_Ladder.entries[i].basicInfo.id == SquadronsUtility::GetMySquadronId()) return int(i) + 1;
    return 0;
}
void UIContent_Squadrons_Ladder::ContentDidAppear() {
    SquadronPage::ContentDidAppear();
    // The list counts from 0 and places from 1, hence the 1 taken off.
    if (m_List && info().seasonLadder) m_List->Reveal(OwnPlace(*info().seasonLadder) - 1);
    m_WhileShown.To(m_WarButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnWarEvent.Raise(); });
}

// The button tells just who was clicked, so its scene object is compared with those of the
// entries, and the index found leads to the division. This holds because ShowDivisions fills
// entries and divisions in the same order.
void UIContent_Squadrons_Ladder::ChooseDivision(ZoNGUIButtonHandle& i_Button) {
    const auto season = SquadronWarsUtility::GetSeason();
    for (size_t i = 0; season && i < std::min(m_Entries.size(), season->divisions.size()); ++i)
        if (&m_Entries[i]->object() == &i_Button.object()) m_ChosenDivision = season->divisions[i].id;
    Refresh();
}
// Entries are reused from one refresh to the next: those beyond the count are hidden, and without
// a season that is all of them. The own division and the chosen one are marked apart, and with no
// choice they are the same.
void UIContent_Squadrons_Ladder::ShowDivisions(const PTD_SquadronWarSeason* i_Season, const std::string& i_Own) {
    if (!m_Divisions) return;
    const size_t count = i_Season ? i_Season->divisions.size() : 0;
    Provide(m_Entries, count);
    for (size_t i = 0; i < m_Entries.size(); ++i) {
        UIBinder::BindActive(m_Entries[i], i < count);
        if (i >= count) continue;
        if (auto* button = m_Entries[i]->GetComponent<ZoNGUIButtonHandle>())
            Hear(&ZoNGUIButtonHandle::onClickWithSenderEvent, *button, this,
                 &UIContent_Squadrons_Ladder::ChooseDivision);
        const std::string& id = i_Season->divisions[i].id;
        m_Entries[i]->SetData(id, id == i_Own);
        m_Entries[i]->SetChosen(id == (m_ChosenDivision.empty() ? i_Own : m_ChosenDivision));
    }
    // Up to five divisions are merely laid out in a row; from the sixth on they are fitted into
    // the place there is.
    constexpr size_t c_WithRoom = 5;
    count > c_WithRoom ? FitIntoPlace(*m_Divisions) : m_Divisions->Reposition();
}
void UIContent_Squadrons_Ladder::ShowRewards(const PTD_SquadronWarSeason* i_Season,
                                             const SquadronWarSeasonLadder& i_Ladder) {
    // An empty choice stands for the squadron's own division, the same rule by which ShowDivisions
    // marks an entry.
    const std::string& division = m_ChosenDivision.empty() ? i_Ladder.divisionId : m_ChosenDivision;
    const PTD_SeasonEndRewards* ofDivision = i_Season ? i_Season->GetSeasonEndRewardsById(division) : nullptr;
    // The ranges are turned into the form that the rewards widget takes. A division without
    // rewards yields an empty set, which replaces the one shown before.
    auto rewards = std::make_shared<PTD_PlaceRewardsEntry>();
    if (ofDivision)
        for (const PTD_RewardsRange& range : ofDivision->ranges)
            rewards->values.push_back({range.places, range.rewards});
    // The squadron has a place just in its own division; for another one the widget gets 0.
    const bool bOwn = division == i_Ladder.divisionId;
    if (m_PlaceRewards) {
        m_PlaceRewards->SetRewards(rewards);
        m_PlaceRewards->SetOwnPlace(bOwn ? OwnPlace(i_Ladder) : 0);
    }
    // Who has hardly fought gets nothing, whatever the place.
    const PTD_Division* rules = i_Season && bOwn ? i_Season->GetDivisionById(division) : nullptr;
    // For another division there are no rules here, so 0 points are needed and the text stays
    // empty. In the own one, with 50 needed, 20 points read as missing and 50 as done.
    const int32_t needed = rules ? rules->minRewardPoints : 0, own = i_Ladder.ownPoints;
    UIBinder::Bind(m_OwnPoints, needed <= 0    ? ""
                                : own < needed ? QLocalization::Format("squadrons_ladder_part_missing", own, needed)
                                               : QLocalization::Format("squadrons_ladder_part_done", own));
}
void UIContent_Squadrons_Ladder::ShowTimes() {
    const auto season = SquadronWarsUtility::GetSeason();
    // The season is tested before its range is read, as there may be none; that case shows the
    // same text as a season that has ended.
    const bool bRuns = season && GameTime::utcNowMain() < season->activeRange->toDate;
    UIBinder::Bind(
        m_Time, bRuns ? QLocalization::Format("squadrons_ladder_timer_active",
                                              TimeUtility::GetToFutureFormattedDifference(season->activeRange->toDate))
                      : QLocalization::Get("squadrons_ladder_season_ended"));
    const int32_t seconds = GamePlayFab::Get<PTD_SquadronWarsConfig>()->displayedLadderRefreshTime;
    UIBinder::Bind(m_StillChanges, SquadronWarsUtility::IsLadderMoving()
                                       ? QLocalization::Format(
                                             "squadrons_ladder_still_changes",
                                             AppUtils::FormatPrettyTime(seconds, AppUtils::PrettyTimeFormat::One_Major))
                                       : "");
    UIBinder::BindActive(m_WarButton, SquadronWarsUtility::GetRunningWar() != nullptr);
}
void UIContent_Squadrons_Ladder::OnUpdate() {
    SquadronPage::OnUpdate();
    if (currentTargetState() != TargetState::Visible || Clock::realtime() < m_NextTime) return;
    m_NextTime = Clock::realtime() + 1;
    // Just the times and the war button are renewed each second; the list and the rewards wait for
    // Refresh.
    ShowTimes();
}
void UIContent_Squadrons_Ladder::Refresh() {
    // Without a ladder an empty one is used, so old rows and rewards are cleared rather than left
    // standing.
    const SquadronWarSeasonLadder ladder = info().seasonLadder.value_or(SquadronWarSeasonLadder());
    const auto season = SquadronWarsUtility::GetSeason();
    ShowDivisions(season.get(), ladder.divisionId);
    ShowRewards(season.get(), ladder);
    ShowTimes();
    if (!m_List) return;
    // The callback carries its own copy of the entries, since the local ladder is gone once
    // Refresh returns. Row 0 gets place 1.
    m_List->Fill<UIElement_Squadrons_LadderEntry>(
        int(ladder.entries.size()), [entries = ladder.entries](UIElement_Squadrons_LadderEntry& row, int i) {
            const SquadronWarSeasonLadderEntry& entry = entries[size_t(i)];
            row.SetData(entry, i + 1, entry.basicInfo.id == SquadronsUtility::GetMySquadronId());
        });
}

} // namespace game

template struct engine::Class<game::UIElement_SquadronWar_Target>;
template struct engine::Class<game::UIElement_SquadronWar_Front>;
template struct engine::Class<game::UIContent_SquadronWar>;
template struct engine::Class<game::UIElement_Squadrons_LadderEntry>;
template struct engine::Class<game::UIContent_Squadrons_Ladder>;
