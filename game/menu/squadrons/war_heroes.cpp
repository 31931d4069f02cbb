/*
 * Shows the ranking of a war as a table that can be narrowed to one squadron. SetWar supplies the
 * names and the points needed for a share, BeginVisit empties the table and waits, and SetRanking
 * or TellFailure ends the waiting. Refresh filters m_Entries into m_Shown, and the list's row
 * numbers are indices into m_Shown, for drawing as well as for clicks.
 */
#include "game/menu/squadrons/war_heroes.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/opens_profiles.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"

namespace game {

using Entry = SquadronWarLeaderboardEntry;

void UIElement_SquadronWar_Leaderboard::Visit(Fields& v) {
    v("sides", m_Sides);
    v("own", m_Own);
    v("opponent", m_Opponent);
    v("list", m_List);
    v("answer", m_Answer);
}
void UIElement_SquadronWar_Leaderboard::OnEnabled() {
    m_WhileEnabled.To(m_Sides, &UIElement_Tabs::onSelectedEvent, [this](int) {
        Refresh();
        // Another side has another number of rows, so the list goes back to its top; an empty list
        // has no row 0 to show.
        if (m_List && m_List->count()) m_List->Show(0);
    });
    m_WhileEnabled.To(m_List, &ListView::onRowClick, this, &UIElement_SquadronWar_Leaderboard::OpenProfile);
}
// Does not redraw the table. Call it before SetRanking, whose rows are described with the points
// and the end noted here.
void UIElement_SquadronWar_Leaderboard::SetWar(const PUD_MilestoneEvent& i_War) {
    const auto* segment = MilestoneEventsUtility::GetSegment(i_War);
    // Without a segment the need is 0, and then nobody with 0 points or more is marked as lacking
    // a share.
    m_PointsForShare = segment ? segment->minLeaderboardPoints : 0;
    m_bOver = i_War.endDate <= GameTime::utcNowMain();
    const SquadronWarProgress& war = i_War.squadronWar;
    Bind(m_Own, war.mySquadron ? war.mySquadron->name : "");
    Bind(m_Opponent, war.opponentSquadron ? war.opponentSquadron->name : "");
}
void UIElement_SquadronWar_Leaderboard::BeginVisit() {
    m_bKnown = false;
    m_Entries.clear();
    if (m_Sides) m_Sides->Select(int(Side::Both));
    Refresh();
    m_Answer->Wait();
}
void UIElement_SquadronWar_Leaderboard::TellFailure() {
    // Once a ranking has come, a later failure changes nothing, and the player keeps the table he
    // has.
    if (!m_bKnown) m_Answer->OfferRetry();
}
void UIElement_SquadronWar_Leaderboard::SetRanking(std::vector<Entry> i_Entries) {
    m_bKnown = true;
    m_Answer->Show();
    m_Entries = std::move(i_Entries);
    Refresh();
}

static bool IsOurs(const Entry& i_Entry) {
    return i_Entry.squadronId == SquadronsUtility::GetMySquadronId();
}
// The first reason that applies wins. Somebody who cannot take part is described by that state;
// with both sides shown, the others get their squadron; with one side shown, those short of a
// share are marked. If 100 points are needed, 80 gives a remark that depends on whether the war is
// over, and 100 gives none.
std::string UIElement_SquadronWar_Leaderboard::Describe(const Entry& i_Entry, Side i_Shown) const {
    if (i_Entry.playerState != Entry::State::CanParticipate)
        return QLocalization::Get("squadron_war_state_" + ToLower(engine::NameOf(i_Entry.playerState)));
    if (i_Shown == Side::Both) return QLocalization::Get(IsOurs(i_Entry) ? "squadron_war_ours" : "squadron_war_theirs");
    const bool bShares = i_Entry.leaderboardEntry.score >= m_PointsForShare;
    return bShares ? "" : QLocalization::Get(m_bOver ? "squadron_war_no_share" : "squadrons_chest_member_missing");
}
void UIElement_SquadronWar_Leaderboard::Refresh() {
    const Side side = m_Sides ? Side(m_Sides->selected()) : Side::Both;
    m_Shown = m_Entries;
    // On the opponent's tab the right side of the comparison is false, so our entries, being true,
    // differ and are removed. On our own tab it is the other way round.
    std::erase_if(
        m_Shown, [side](const Entry& i_Entry) { return side != Side::Both && IsOurs(i_Entry) != (side == Side::Own); });
    if (!m_List) return;
    // The callback reads m_Shown by index, so each change of m_Shown must be followed by a new
    // Fill, as it is here.
    m_List->Fill<UIElement_SquadronPerson>(int(m_Shown.size()), [this, side](UIElement_SquadronPerson& row, int i) {
        const Entry& entry = m_Shown[size_t(i)];
        const LeaderboardEntry& own = entry.leaderboardEntry;
        // Those without points get 0 in place of their rank.
        row.SetData({.place = own.score > 0 ? own.place : 0,
                     .player = own.player,
                     .detail = Describe(entry, side),
                     .value = AppUtils::PrintAmount(own.score),
                     .end = "points",
                     .bHighlighted = own.player.playerId == ApplicationContext::userMain()->userId()});
    });
}
void UIElement_SquadronWar_Leaderboard::OpenProfile(int i_Row) {
    // A negative row turns into a huge number in this conversion, so one comparison covers both
    // ends.
    if (size_t(i_Row) >= m_Shown.size()) return;
    const PlayerInfo player = m_Shown[size_t(i_Row)].leaderboardEntry.player;
    // The click brings an index and not the widget, so the row that shows this player is looked up
    // to be passed along with the profile. If none shows him, nothing opens.
    for (auto* row : m_List->GetComponentsInChildren<UIElement_SquadronPerson>(false))
        if (row->player() == player) return OpensProfiles::Of(player, ProfileSource::Leaderboard_SquadronWar, row);
}

} // namespace game

template struct engine::Class<game::UIElement_SquadronWar_Leaderboard>;
