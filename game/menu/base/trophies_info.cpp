/*
 * Shows the trophies held and, once the leagues are open, the rank and the way to the next reward.
 * Refresh draws everything, on enabling and whenever the player's documents arrive; FindWay gives
 * it the stretch to show, where a target of 0 means there is nothing ahead.
 */
#include "game/menu/base/trophies_info.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/meta/events/trophies.h"
#include "game/meta/store/reward_display.h"
#include "game/player/application_context.h"
#include "game/titledata/events/leagues.h"

namespace game {

void UIElement_TrophiesInfo::Visit(Fields& v) {
    v("icon", m_Icon);
    v("medal", m_Medal);
    v("amount", m_Amount);
    v("bar", m_Bar);
    v("tip", m_Tip);
}
void UIElement_TrophiesInfo::OnEnabled() {
    m_WhileEnabled.To(ApplicationContext::userMain()->onDocumentsTakenEvent(), this, &UIElement_TrophiesInfo::Refresh);
    Refresh();
}

struct Way { // from the last reward to the next one
    int32_t from = 0, to = 0;
    std::string reward; // in words
};
// What he has reached once stays his, also when he has lost trophies since: the way leads to what is still new.
static Way FindWay(int32_t i_Trophies) {
    const auto season = GamePlayFab::Get<PTD_LeaguesSeasons>()->GetSeasonAt(GameTime::utcNowMain());
    const std::string seasonId = season ? season->id : "";
    const auto record = GamePlayFab::Get<PUD_LeaguesSeasons>()->GetById(seasonId);
    Way way;
    // Relies on the list rising by trophies: from keeps the last station passed, and the first
    // locked one ahead ends the search. With stations at 100, 200 and 300, 150 trophies held and
    // 200 reached earlier, that station is skipped and the way runs from 100 to 300.
    for (const TrophiesReward& station : TrophiesUtility::BuildTrophiesRewardsList(seasonId)) {
        if (!station.reward) continue;
        if (station.minTrophies() <= i_Trophies) {
            way.from = station.minTrophies();
        } else if (LeaguesUtility::GetRewardState(*station.reward, record.get()) ==
                   LeaguesUtility::RewardState::Locked) {
            way.to = station.minTrophies();
            way.reward = RewardDisplay::GetNameAndAmount(UIReward(*station.reward->reward));
            break;
        }
    }
    return way;
}
void UIElement_TrophiesInfo::Refresh() {
    const bool bRanks = LeaguesUtility::AreLeagueAccessible();
    const int32_t held = GamePlayFab::Get<PUD_Trophies>()->trophies;
    const Way way = bRanks ? FindWay(held) : Way();
    const auto rank = TrophiesUtility::GetRank();
    BindActive(m_Icon, !bRanks);
    BindActive(m_Medal, bRanks);
    // Without a rank the medal keeps the state it had.
    if (rank) Bind(m_Medal, "default", rank->assetKey);
    const std::string amount = AppUtils::PrintAmount(held);
    Bind(m_Amount, way.to > held ? amount + "/" + AppUtils::PrintAmount(way.to) : amount);
    BindActive(m_Bar, way.to > held);
    // In the example of FindWay this is (150 - 100) / (300 - 100) = 0.25. The condition also keeps
    // the divisor above zero, as from is a station at or below the trophies held, or 0.
    if (way.to > held) Bind(m_Bar, float(held - way.from) / float(way.to - way.from));
    std::string tip = QLocalization::Get("tooltip_trophies");
    if (way.to > held)
        tip += "\n" + QLocalization::Format("tooltip_trophies_next", AppUtils::PrintAmount(way.to), way.reward);
    if (m_Tip) m_Tip->SetText(tip);
}

} // namespace game

template struct engine::Class<game::UIElement_TrophiesInfo>;
