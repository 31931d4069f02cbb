/*
 * Lists the player's aircraft beside the leaderboard of the selected one. ContentWillAppear builds
 * and sorts m_Aircrafts, whose order the rows and their click indices share. Select changes title,
 * mastery and list at once but only sets a time for the table; OnUpdate asks the server when that
 * time has come.
 */
#include "game/menu/events/aircraft_board.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/events/leaderboard.h"
#include "game/menu/events/mastery_road.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/requests/functions/events.h"
#include "game/results/events/league_results.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/match/results.h"
#include "game/visuals/widgets/notification_counter.h"

#include <map>

namespace game {

void UIElement_Leagues_AircraftEntry::Visit(Fields& v) {
    v("switch", m_Switch);
    v("tier", m_Tier);
    v("name", m_Name);
    v("trophies", m_Trophies);
    v("picture", m_Picture);
    v("badge", m_Badge);
}
void UIElement_Leagues_AircraftEntry::SetData(const Data& i_Data) {
    Bind(m_Switch, "background", i_Data.bSelected ? "default_selected" : "default");
    Bind(m_Tier, AircraftTierUtility::GetTierRomanNumber(AircraftTierUtility::GetAircraftTier(i_Data.aircraftId)));
    Bind(m_Name, AircraftTexts::ShortName(i_Data.aircraftId));
    Bind(m_Trophies, AppUtils::PrintAmount(i_Data.trophies));
    if (m_Picture) m_Picture->LoadSprite(AircraftSkins::Thumbnail(i_Data.aircraftId));
    if (m_Badge) m_Badge->SetCounters(0, i_Data.toTake);
}

void UIContent_Leagues_Leaderboards_Aircrafts::Visit(Fields& v) {
    UIContent_Leagues_Board::Visit(v);
    v("list", m_List);
    v("mastery", m_Mastery);
}

// Reads the hangar anew on each appearance, but keeps the aircraft selected before if it is still
// owned.
void UIContent_Leagues_Leaderboards_Aircrafts::ContentWillAppear() {
    UIContent_Leagues_Board::ContentWillAppear();
    m_Aircrafts.clear();
    const Trophies& trophies = *GamePlayFab::Get<PUD_Trophies>();
    for (const data::Aircraft* aircraft : ApplicationContext::userMain()->hangar().GetOwnedAircrafts()) {
        const PUD_AircraftTrophies* won = trophies.GetAircraftTrophiesByAircraftId(aircraft->GetAircraftId());
        // An aircraft without a trophy record is listed with 0 rather than left out.
        m_Aircrafts.emplace_back(aircraft->GetAircraftId(), won ? won->value : 0);
    }
    // Worked out once before sorting, as the comparison runs many times and must get the same
    // answer each time. Every id is in the map by then, so the lookups below add nothing.
    std::map<std::string, bool> waits;
    for (const auto& [id, trophies] : m_Aircrafts) waits[id] = MasteriesUtility::CountClaimable(id) > 0;
    std::stable_sort(m_Aircrafts.begin(), m_Aircrafts.end(), [&waits](const auto& a, const auto& b) {
        // Aircraft with something to claim come first, then those with more trophies. A with 500
        // and nothing to claim, B with 200 and C with 300, both claimable, give C, B, A. Equal
        // ones keep the hangar's order.
        return std::pair(waits[a.first], a.second) > std::pair(waits[b.first], b.second);
    });
    const auto selected = std::find_if(m_Aircrafts.begin(), m_Aircrafts.end(),
                                       [this](const auto& aircraft) { return aircraft.first == m_SelectedAircraftId; });
    const int index = selected == m_Aircrafts.end() ? 0 : int(selected - m_Aircrafts.begin());
    // Index 0 is no valid entry without aircraft, so this must come before the access below.
    if (m_Aircrafts.empty()) return;
    Select(m_Aircrafts[size_t(index)].first);
    if (m_List) m_List->Show(index);
    // Select has just set a delay. Asking here clears it, so the first table comes without the
    // wait.
    AskForTable();
}
void UIContent_Leagues_Leaderboards_Aircrafts::ContentDidAppear() {
    UIContent_Leagues_Board::ContentDidAppear();
    if (m_List)
        m_WhileShown.To(m_List->onRowClick(), [this](int i_Index) { Select(m_Aircrafts[size_t(i_Index)].first); });
    // Refills the rows without sorting again: badges change, but no row moves away under the
    // player's finger and the indices stay valid.
    m_WhileShown.To(GamePlayFab::Get<PUD_AircraftMasteries>()->onChangedEvent(),
                    [this](const auto&...) { FillList(); });
}
void UIContent_Leagues_Leaderboards_Aircrafts::ContentDidDisappear() {
    // Drops a request still waiting for its time, so that a closed board does not ask.
    m_AskAt = 0;
    UIContent_Leagues_Board::ContentDidDisappear();
}

// Each selection moves the time on, so quick clicks cost one request. Three clicks 0.1 s apart ask
// once, 0.3 s after the last, and for the last aircraft.
void UIContent_Leagues_Leaderboards_Aircrafts::Select(const std::string& i_AircraftId) {
    constexpr double c_Patience = 0.3; // s
    m_SelectedAircraftId = i_AircraftId;
    m_AskAt = Clock::realtime() + c_Patience;
    UIBinder::Bind(m_Title, QLocalization::Format("leagues_aircrafts_leaderboard_title",
                                                  AircraftTexts::ShortName(m_SelectedAircraftId)));
    if (m_Mastery) m_Mastery->SetAircraft(i_AircraftId);
    // Needed on each selection, as the highlighted row depends on m_SelectedAircraftId.
    FillList();
}
void UIContent_Leagues_Leaderboards_Aircrafts::FillList() {
    if (!m_List) return;
    m_List->Fill<UIElement_Leagues_AircraftEntry>(
        int(m_Aircrafts.size()), [this](UIElement_Leagues_AircraftEntry& row, int i) {
            const auto& [id, trophies] = m_Aircrafts[size_t(i)];
            row.SetData({id, trophies, MasteriesUtility::CountClaimable(id), id == m_SelectedAircraftId});
        });
}
void UIContent_Leagues_Leaderboards_Aircrafts::OnUpdate() {
    UIContent_Leagues_Board::OnUpdate();
    // A time of 0 means that nothing is pending.
    if (m_AskAt > 0 && Clock::realtime() >= m_AskAt) AskForTable();
}
void UIContent_Leagues_Leaderboards_Aircrafts::AskForTable() {
    // Cleared before the check for a leaderboard, or OnUpdate would come back here every frame
    // when there is none.
    m_AskAt = 0;
    if (!m_Leaderboard) return;
    m_Leaderboard->SetEmptyText(QLocalization::Format("leagues_aircrafts_leaderboard_empty_text",
                                                      AircraftTexts::ShortName(m_SelectedAircraftId)));
    // Uses the aircraft selected at this moment, not the one whose click started the delay.
    m_Leaderboard->Ask<GetAircraftMasteryLeaderboardResult>(
        PlayFabHandlers::Main::AircraftMasteryGetLeaderboard,
        Json::Object({{"aircraftId", m_SelectedAircraftId}, {"placeRange", PlaceRange()}}));
}

} // namespace game

template struct engine::Class<game::UIElement_Leagues_AircraftEntry>;
template struct engine::Class<game::UIContent_Leagues_Leaderboards_Aircrafts>;
