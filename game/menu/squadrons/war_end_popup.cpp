/*
 * Shows the result of a finished war in a popup and lets the caller wait until the player has
 * closed it. Tell gets the popup, fills it from the war's record, plays a sound that depends on
 * whether anything was granted, and then suspends. Dismiss takes the popup away at once from
 * outside.
 */
#include "game/menu/squadrons/war_end_popup.h"

#include "engine/objects/fields.h"
#include "framework/audio/sfx_player.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/menu/squadrons/war_screen.h"
#include "game/meta/events/milestone_events.h"

namespace game {

void UIContent_SquadronWar_End::Visit(Fields& v) {
    UIContent_EventPopup::Visit(v);
    v("front", m_Front);
    v("place", m_Place);
    v("why", m_Why);
}
// Holds the war by shared pointer, so the record lives as long as the routine waits, even if the
// player's data is replaced meanwhile. Without a popup it ends at once and the caller goes on.
Routine UIContent_SquadronWar_End::Tell(std::shared_ptr<const PUD_MilestoneEvent> i_War) {
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_SquadronWar_End>();
    if (!popup) co_return;
    popup->ShowImmediate();
    popup->Fill(*i_War);
    const char* sound = i_War->granted.empty() ? "sounds/ui_open" : "sounds/ui_reward";
    ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>(sound).get(), 0.8f);
    co_await WaitFor(popup);
}
void UIContent_SquadronWar_End::Dismiss() {
    if (auto* popup = UIManager::GetContentMain<UIContent_SquadronWar_End>(true)) popup->HideImmediate();
}

static std::string WhyNothing(const PUD_MilestoneEvent& i_War) {
    const auto* segment = MilestoneEventsUtility::GetSegment(i_War);
    // With 40 points where 100 are needed, the text names both numbers. Without a segment the need
    // is 0, so a player with 0 points gets the general text.
    const int32_t needed = segment ? segment->minLeaderboardPoints : 0;
    return i_War.currentPoints < needed
               ? QLocalization::Format("squadron_war_part_missing", i_War.currentPoints, needed)
               : QLocalization::Get("squadron_war_end_nothing");
}
void UIContent_SquadronWar_End::Fill(const PUD_MilestoneEvent& i_War) {
    SetEvent(i_War.id);
    UIBinder::Bind(m_Title, SquadronWarsUtility::GetResultText(i_War));
    if (m_Front) m_Front->SetWar(i_War, false); // the title says who has won
    // A place is told when there is one and the player has scored; otherwise the label is emptied.
    const bool bPlaced = i_War.finalLeaderboardPlace > 0 && i_War.currentPoints > 0;
    UIBinder::Bind(
        m_Place, bPlaced ? QLocalization::Format("milestone_event_end_popup_place", i_War.finalLeaderboardPlace) : "");
    UIBinder::Bind(m_Why, i_War.granted.empty() ? WhyNothing(i_War) : "");
    SetRewards(i_War.granted);
}

} // namespace game

template struct engine::Class<game::UIContent_SquadronWar_End>;
