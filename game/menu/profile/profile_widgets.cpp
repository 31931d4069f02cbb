/*
 * Fills the parts of a profile from one GetPublicProfileResult. UIElement_Profile hands the same
 * result to the player, the squadron, the fights and each ace, and these write it straight into
 * their widgets. What is missing becomes a look of its own, such as a free place or no squadron.
 * Only an ace sends something back: its add button raises an event with the place that SetData
 * gave it.
 */
#include "game/menu/profile/profile_widgets.h"

#include "engine/objects/fields.h"
#include "engine/ui/controls.h"
#include "framework/runtime/localization.h"
#include "game/common/asset_refs.h"
#include "game/common/formats.h"
#include "game/common/measures.h"
#include "game/economy/hangar/power_score.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/avatar.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/meta/events/trophies.h"
#include "game/meta/profile/profile.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/titledata/profile/progress.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/visuals/widgets/flag.h"

namespace game {

void UIElement_Profile_PlayerInfo::Visit(Fields& v) {
    v("avatar", m_Avatar);
    v("flag", m_Flag);
    v("name", m_Name);
    v("level", m_Level);
    v("exp", m_Exp);
    v("expBar", m_ExpBar);
    v("leagues", m_Leagues);
    v("medal", m_Medal);
    v("rank", m_Rank);
    v("trophies", m_Trophies);
    v("powerRoot", m_PowerRoot);
    v("power", m_Power);
}
void UIElement_Profile_PlayerInfo::SetData(const GetPublicProfileResult& i_Profile) {
    if (m_Avatar) m_Avatar->Set(i_Profile.playerInfo.avatarId);
    if (m_Flag) m_Flag->Set(i_Profile.playerInfo.countryCode);
    Bind(m_Name, i_Profile.playerInfo.playerName);

    const PTD_Levels& levels = *GamePlayFab::Get<PTD_Levels>();
    const auto now = levels.GetCurrentLevel(i_Profile.exp), next = levels.GetNextLevel(i_Profile.exp);
    // With levels at 1000 and 1500 and 1200 points, gained is 200 and span 500, so the bar stands
    // at 0.4. Without a next level span stays 0; the text then names the highest level and the bar
    // is full, which also avoids dividing by zero.
    const int32_t gained = now ? i_Profile.exp - now->exp : 0, span = now && next ? next->exp - now->exp : 0;
    Bind(m_Level, QLocalization::Format("player_level", levels.NumberFor(i_Profile.exp)));
    Bind(m_Exp, span > 0
                    ? QLocalization::Format("player_exp", AppUtils::PrintAmount(gained), AppUtils::PrintAmount(span))
                    : QLocalization::Get("profile_rank_max_level"));
    Bind(m_ExpBar, span > 0 ? Clamp01(float(gained) / float(span)) : 1);

    BindActive(m_Leagues, LeaguesUtility::AreLeagueAccessible());
    const auto rank = TrophiesUtility::GetLeaguesRankAt(TrophiesUtility::GetRankTrophies(i_Profile.trophies));
    // A player without a rank gets the cadet medal and an empty rank name.
    Bind(m_Medal, "default", rank ? rank->assetKey : "cadet");
    Bind(m_Rank, rank ? TrophiesUtility::GetLeaguesRankName(rank->id) : "");
    Bind(m_Trophies, AppUtils::PrintAmount(i_Profile.trophies.trophies));

    BindActive(m_PowerRoot, PowerScoreUtility::IsShown());
    // The cast cuts the fraction off and does not round: 1234.7 becomes 1234.
    Bind(m_Power, AppUtils::PrettyPrintValue(int32_t(ProfileUtility::TotalPowerScore(i_Profile))));
}

void UIElement_Profile_SquadronInfo::Visit(Fields& v) {
    v("switch", m_Switch);
    v("badge", m_Badge);
    v("name", m_Name);
    v("role", m_Role);
}
void UIElement_Profile_SquadronInfo::SetData(const GetPublicProfileResult& i_Profile) {
    // A squadron without a name counts as none.
    const bool bIn = i_Profile.squadron && !i_Profile.squadron->name.empty();
    // Locked comes before membership: while squadrons are not accessible, even a member sees the
    // locked look.
    Bind(m_Switch, "squadron", !SquadronsUtility::AreSquadronsAccessible() ? "locked" : bIn ? "default" : "noSquadron");
    if (!bIn) return;
    if (m_Badge) m_Badge->Set(i_Profile.squadron->badgeId);
    Bind(m_Name, i_Profile.squadron->name);
    const std::string division = SquadronWarsUtility::GetDivisionName(i_Profile.squadron->divisionId);
    // The division goes on a second line; without a name for it the line break is left out too, so
    // the role stands alone.
    Bind(m_Role, SquadronsUtility::GetRoleName(i_Profile.squadron->role) + (division.empty() ? "" : "\n" + division));
}

void UIElement_Profile_CombatStats::Visit(Fields& v) {
    v("title", m_LastStatsTitle);
    v("last", m_Last);
    v("best", m_Best);
    v("figures", m_Figures);
    v("nothing", m_Nothing);
}
void UIElement_Profile_CombatStats::SetData(const GetPublicProfileResult& i_Profile) {
    const ProfileUtility::RecentFights recent = ProfileUtility::Summarize(i_Profile.fightStats);
    // Pairs values with labels by position. Surplus values are dropped and surplus labels keep
    // their text, so a template with two labels shows the first two of three.
    auto fill = [](const std::vector<Ref<TextLabel>>& i_Labels, std::initializer_list<std::string> i_Values) {
        size_t i = 0;
        for (const std::string& value : i_Values)
            if (i < i_Labels.size()) Bind(i_Labels[i++], value);
    };
    // An old record is enough: with no recent fights but a best streak of 3, the figures are shown
    // and the recent ones come from an empty summary.
    const bool bAny = recent.fights > 0 || i_Profile.maxDamage > 0 || i_Profile.bestWinStreak > 0;
    BindActive(m_Figures, bAny);
    BindActive(m_Nothing, !bAny);
    Bind(m_LastStatsTitle, QLocalization::Format("player_profile_last_stats_title", recent.fights));
    fill(m_Last, {AppUtils::PrintAmount(recent.damage), AppUtils::PrintAmount(recent.kills),
                  UnitConversionUtils::WithPercentSign(recent.wonPercent)});
    fill(m_Best, {AppUtils::PrintAmount(i_Profile.maxDamage), AppUtils::PrintAmount(i_Profile.maxKills),
                  AppUtils::PrintAmount(i_Profile.bestWinStreak)});
}

void UIElement_Ace::Visit(Fields& v) {
    v("switch", m_Switch);
    v("picture", m_Picture);
    v("name", m_Name);
    v("kind", m_Kind);
    v("kills", m_Kills);
    v("winRatio", m_WinRatio);
    v("winStreak", m_WinStreak);
    v("time", m_Time);
    v("addButton", m_AddButton);
}
void UIElement_Ace::OnEnabled() {
    // The place is read at the click, not now, so a later SetData may still change it.
    m_WhileEnabled.To(m_AddButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnAddEvent.Raise(m_Place); });
}
void UIElement_Ace::SetData(const GetPublicProfileResult& i_Profile, int i_Place) {
    // Kept before the return for a free place, as that is just where the add button needs it.
    m_Place = i_Place;
    const auto& aces = i_Profile.aces.aces;
    // A place beyond the list is free, like one with an empty id: with two aces, index 2 is the
    // first free one.
    const std::string id = size_t(i_Place) < aces.size() ? aces[size_t(i_Place)].id : "";
    Bind(m_Switch, "default", id.empty() ? "free" : "occupied");
    // The button needs a listener as well as a free place, so a profile that nobody listens to
    // offers none. Whoever wants it must subscribe before the data is set.
    BindActive(m_AddButton, id.empty() && m_OnAddEvent.HasSubscribers());
    if (id.empty()) return;
    if (m_Picture) m_Picture->LoadSprite(AssetRefUtility::GetAircraftSkinThumbnailRef(id, i_Profile.SkinOf(id)));
    Bind(m_Name, AircraftTexts::ShortName(id));
    Bind(m_Kind, AircraftTexts::Kind(id));
    const PUD_AircraftStatistics* found = i_Profile.StatisticsOf(id);
    // An aircraft without statistics is shown with default ones; skipping the labels would leave
    // the figures of the ace shown here before.
    const PUD_AircraftStatistics flown = found ? *found : PUD_AircraftStatistics();
    Bind(m_Kills, AppUtils::PrintAmount(flown.kills));
    Bind(m_WinRatio, UnitConversionUtils::WithPercentSign(ProfileUtility::WonPercent(flown)));
    Bind(m_WinStreak, AppUtils::PrintAmount(flown.bestWinStreak));
    Bind(m_Time, AppUtils::FormatPrettyTime(flown.playedSeconds, AppUtils::PrettyTimeFormat::Two_Major));
}

void UIElement_Profile::Visit(Fields& v) {
    v("playerInfo", m_PlayerInfo);
    v("squadronInfo", m_SquadronInfo);
    v("combatStats", m_CombatStats);
    v("aces", m_Aces);
}
void UIElement_Profile::SetData(const GetPublicProfileResult& i_Profile) {
    if (m_PlayerInfo) m_PlayerInfo->SetData(i_Profile);
    if (m_SquadronInfo) m_SquadronInfo->SetData(i_Profile);
    if (m_CombatStats) m_CombatStats->SetData(i_Profile);
    // The index is the place, so a missing widget is skipped without moving the aces behind it.
    for (size_t i = 0; i < m_Aces.size(); ++i)
        if (m_Aces[i]) m_Aces[i]->SetData(i_Profile, int(i));
}

} // namespace game

template struct engine::Class<game::UIElement_Profile_PlayerInfo>;
template struct engine::Class<game::UIElement_Profile_SquadronInfo>;
template struct engine::Class<game::UIElement_Profile_CombatStats>;
template struct engine::Class<game::UIElement_Ace>;
template struct engine::Class<game::UIElement_Profile>;
