/*
 * Decides when a page over a match is shown and keeps the references it works with. Visit reads
 * the sets of states and camera styles from the page's fields, and IsSeen weighs them against the
 * match's state, the open menu and the style of the reference camera. The setters all pass through
 * Set, which tells the page of a real change.
 */
#include "game/match/rules/match_page.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "game/player/user.h"

#include <algorithm>

namespace game {

std::string ToText(const GameStates& i_States) {
    std::vector<std::string> names;
    for (const EnumName& state : EnumNames(GameState())) {
        if (i_States.Contains(GameState(state.value))) names.emplace_back(state.name);
    }
    return Join(names, " ");
}
bool FromText(std::string_view i_Text, GameStates& o_States) {
    o_States = {};
    for (const std::string& name : Split(i_Text, ' ', true)) {
        GameState state{};
        if (!FromName(name, state)) return false;
        // The state's number is the place of its bit, so a state numbered 3 adds 8, and a name
        // given twice changes nothing. An unknown name ends the reading and leaves the states
        // before it in the set.
        o_States.bits |= 1u << int(state);
    }
    return true;
}

bool FromText(std::string_view i_Text, CameraNames& o_Names) {
    o_Names = {std::string(i_Text), {}};
    for (const std::string& name : Split(i_Text, ' ', true)) o_Names.names.emplace_back(name);
    return true;
}

void MatchPage::Visit(Fields& v) {
    ZoNGUIPage::Visit(v);
    v("seenIn", m_SeenIn);
    v("menu", m_bMenu);
    v("onlyInCameras", m_OnlyInCameras);
    v("notInCameras", m_NotInCameras);
}
bool MatchPage::IsSeen(GameState i_State, bool i_bInPause) const {
    // While nobody flies whom one could watch, the pages that tell of an aircraft have nothing to tell.
    const bool bOfAircraft =
        !m_bMenu && m_SeenIn.Contains(GameState::Fly) && !m_SeenIn.Contains(GameState::WaitingForAircraft);
    // A page for "Fly Spectator" is hidden here from a spectator without a reference aircraft; if
    // it lists WaitingForAircraft too, or belongs to the menu, it goes on to the test below.
    if (i_State == GameState::Spectator && !m_ReferenceGo && bOfAircraft) return false;
    return m_SeenIn.Contains(i_State) && m_bMenu == i_bInPause && IsSeenInCamera();
}
bool MatchPage::IsForChoosing() const {
    // The whole set is compared, so a page seen in AircraftSelection and in Fly as well does not
    // count.
    return m_bMenu || m_SeenIn.bits == 1u << int(GameState::AircraftSelection);
}
bool MatchPage::IsSeenInCamera() const {
    // Without a camera there is no style to compare: a page bound to certain styles stays hidden,
    // one that only excludes some is shown.
    if (!m_ReferenceCamera) return m_OnlyInCameras.names.empty();
    const ZoName style = m_ReferenceCamera->currentCameraStyleId();
    return (m_OnlyInCameras.names.empty() || m_OnlyInCameras.Contains(style)) && !m_NotInCameras.Contains(style);
}

template <class T>
void MatchPage::Set(Ref<T>& o_Reference, T* i_Value) {
    if (o_Reference.get() == i_Value) return;
    // Stored before the call, so that an override of OnReferencesChanged already reads the new
    // value.
    o_Reference = i_Value;
    OnReferencesChanged();
}
void MatchPage::SetGameMode(GameMode* i_GameMode) {
    Set(m_GameMode, i_GameMode);
}
void MatchPage::SetReferenceGo(SceneObject* i_Aircraft) {
    Set(m_ReferenceGo, i_Aircraft);
}
void MatchPage::SetReferenceTeam(Team* i_Team) {
    Set(m_ReferenceTeam, i_Team);
}
void MatchPage::SetReferenceCamera(VehicleCameraComponent* i_Camera) {
    Set(m_ReferenceCamera, i_Camera);
}
int MatchPage::playedBattles() {
    const auto* statistics = ZoGamePlayFabManager::statisticsMain();
    return statistics ? statistics->TotPlayedBattles() : 0;
}
bool MatchPage::IsOwnAircraft() const {
    if (!m_GameMode) return true; // a free flight has one aircraft
    const GameModeClient* match = client();
    return match && match->view().aircraft.get() == m_ReferenceGo.get();
}

} // namespace game

template struct engine::Class<game::MatchPage>;
