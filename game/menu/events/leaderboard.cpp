/*
 * Fills a table of players from the answer to a backend request and links its rows to the players'
 * pages. Ask starts the request and decides whether the old rows may stay; Take turns the answer
 * into rows, an empty table or an offer to retry. Show keeps a copy in m_Leaderboard, which the
 * rows, the own row, the next-place text and the click handler read. Clearing m_Question makes the
 * next Ask begin with the waiting state.
 */
#include "game/menu/events/leaderboard.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/menu/base/avatar.h"
#include "game/menu/base/opens_profiles.h"
#include "game/menu/base/squadron_badge.h"
#include "game/menu/events/place_rewards.h"
#include "game/requests/function_key.h"
#include "game/requests/functions/events.h"
#include "game/results/extra_result.h"
#include "game/visuals/widgets/flag.h"

namespace game {

// --- a row ---

void UIElement_LeaderboardEntry::Visit(Fields& v) {
    v("switch", m_Switch);
    v("position", m_Position);
    v("avatar", m_Avatar);
    v("name", m_Name);
    v("flag", m_Flag);
    v("value", m_Value);
    v("squadronName", m_SquadronName);
    v("squadronBadge", m_SquadronBadge);
}

void UIElement_LeaderboardEntry::SetData(const LeaderboardEntry& i_Entry, LeaderboardValue i_Value,
                                         bool i_bHighlighted) {
    m_Player = i_Entry.player;
    Bind(m_Switch, "placement", PlacementStateOf(i_Entry.place));
    Bind(m_Switch, "highlight", i_bHighlighted ? "highlighted" : "default");
    Bind(m_Switch, "value", i_Value == LeaderboardValue::Trophies ? "trophies" : "points");
    // A place below 1 means no place: 0 or -1 prints as a dash.
    Bind(m_Position, i_Entry.place < 1 ? "-" : AppUtils::PrintAmount(i_Entry.place));
    Bind(m_Name, i_Entry.player.playerName);
    Bind(m_Value, AppUtils::PrintAmount(i_Entry.score));
    Bind(m_SquadronName, i_Entry.squadronInfo.IsValid() ? i_Entry.squadronInfo.name : "");
    BindActive(m_SquadronBadge, i_Entry.squadronInfo.IsValid());
    if (m_SquadronBadge) m_SquadronBadge->Set(i_Entry.squadronInfo.badgeId);
    if (m_Avatar) m_Avatar->Set(i_Entry.player.avatarId);
    if (m_Flag) m_Flag->Set(i_Entry.player.countryCode);
}

// --- the table ---

void UIElement_Leaderboard::Visit(Fields& v) {
    v("answer", m_Answer);
    v("list", m_List);
    v("own", m_PersistentLeaderboardEntry);
    v("emptyText", m_EmptyText);
    v("nextPlace", m_NextPlace);
    v("value", m_Value);
}

// The function's name and its written parameters together make the question, so the same function
// with another seasonId counts as a new one and empties the list.
void UIElement_Leaderboard::Ask(RequestPtr i_Request) {
    m_Request = std::move(i_Request);
    std::string question = m_Request->cloudScriptFunctionKey().name + m_Request->parameters().Write();
    if (question != m_Question) {
        m_Answer->Wait();
        if (m_List) m_List->SetCount(0); // the next one begins at its top
    }
    // Stored before Execute, because Take clears it on failure; stored afterwards, it could bring
    // back the question of a request that had already failed.
    m_Question = std::move(question);
    m_Request->Execute();
}
// Ask<T> passes a null i_Leaderboard only together with a null i_Result, so bCame covers both
// pointers. A null own entry wins over rows: such an answer shows the empty table.
void UIElement_Leaderboard::Take(const CloudScriptResult* i_Result, const Leaderboard* i_Leaderboard) {
    const bool bCame = i_Result && ExtraResult::AreOnlineServicesAvailable(*i_Result);
    if (bCame && i_Leaderboard->myPlayerEntry.IsNull()) return ShowEmpty(); // he has no business in there yet
    if (bCame && !i_Leaderboard->entries.empty()) return Show(*i_Leaderboard);
    // Reached on a failed answer, and also when there is an own entry but no rows. With the
    // question cleared, a later Ask waits anew.
    m_Question.clear();
    m_Answer->OfferRetry();
}

void UIElement_Leaderboard::ShowEmpty() {
    m_Question.clear();
    m_Answer->Show("empty");
}
void UIElement_Leaderboard::Show(const Leaderboard& i_Leaderboard) {
    // Copied first, since own and the row filler below refer to the member and not to the
    // parameter.
    m_Leaderboard = i_Leaderboard;
    m_Answer->Show();
    const LeaderboardEntry& own = m_Leaderboard.myPlayerEntry;
    if (m_List)
        m_List->Fill<UIElement_LeaderboardEntry>(int(m_Leaderboard.entries.size()),
                                                 [this](UIElement_LeaderboardEntry& row, int i) {
                                                     const LeaderboardEntry& entry = m_Leaderboard.entries[size_t(i)];
                                                     row.SetData(entry, m_Value, entry == m_Leaderboard.myPlayerEntry);
                                                 });
    if (m_PersistentLeaderboardEntry) m_PersistentLeaderboardEntry->SetData(own, m_Value, true);
    Bind(m_NextPlace, DescribeNextPlace(m_Leaderboard));
    m_OnShownEvent.Raise();
}

std::string UIElement_Leaderboard::DescribeNextPlace(const Leaderboard& i_Leaderboard) {
    const LeaderboardEntry& own = i_Leaderboard.myPlayerEntry;
    const LeaderboardEntry* next = nullptr; // where the table ends before one's own place, its last
    // Looks for the largest place number that is still smaller than one's own: for place 3 among
    // 1, 2, 3 that is 2, for place 140 among 1, 2 also 2. With an own place below 1 no entry
    // qualifies.
    for (const LeaderboardEntry& entry : i_Leaderboard.entries)
        if (own.place > 0 && entry.place < own.place && (!next || entry.place > next->place)) next = &entry;
    if (!next) return "";
    // One more than the gap: 70 against 40 needs 31, and 40 against 40 needs 1.
    const int missing = next->score - own.score + 1; // of equals, the earlier one is ahead
    return QLocalization::Format("leaderboard_next_place", AppUtils::PrintAmount(missing), next->place);
}

static ProfileSource SourceOf(const std::string& i_Function) {
    using namespace PlayFabHandlers::Main;
    const std::pair<const char*, ProfileSource> sources[] = {
        {GetLeagueSeasonLeaderboard.name, ProfileSource::Leaderboard_AllLeagues},
        {GetRankLeaderboard.name, ProfileSource::Leaderboard_League},
        {AircraftMasteryGetLeaderboard.name, ProfileSource::Leaderboard_Aircrafts},
        {GetMilestoneEventLeaderboard.name, ProfileSource::Leaderboard_MilestoneEvent},
        {GetSquadronWarLeaderboard.name, ProfileSource::Leaderboard_SquadronWar}};
    for (const auto& [function, source] : sources)
        if (i_Function == function) return source;
    return ProfileSource::None;
}
void UIElement_Leaderboard::OnEnabled() {
    m_WhileEnabled.To(m_List, &ListView::onRowClick, [this](int i_Index) {
        // The cast turns a negative index into a huge one, so this single test covers both ends
        // and an empty table.
        if (size_t(i_Index) >= m_Leaderboard.entries.size()) return;
        const PlayerInfo player = m_Leaderboard.entries[size_t(i_Index)].player;
        const ProfileSource source =
            m_Request ? SourceOf(m_Request->cloudScriptFunctionKey().name) : ProfileSource::None;
        // The row is found by the player it was filled with, not by i_Index; if no row holds him,
        // no page opens.
        for (auto* row : m_List->GetComponentsInChildren<UIElement_LeaderboardEntry>(false))
            if (row->player() == player) return OpensProfiles::Of(player, source, row);
    });
    m_WhileEnabled.To(m_Answer, &UIElement_AwaitedAnswer::onRetryEvent, [this] {
        if (m_Request) m_Request->Execute();
    });
}
void UIElement_Leaderboard::OnDisabled() {
    m_WhileEnabled.Stop();
    m_Request = nullptr; // its answer comes for nobody
    m_Question.clear();  // who comes back begins at its top
}

} // namespace game

// Explicit instantiations of a template from namespace engine have to stand outside namespace
// game.
template struct engine::Class<game::UIElement_LeaderboardEntry>;
template struct engine::Class<game::UIElement_Leaderboard>;
