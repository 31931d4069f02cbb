/*
 * Fills a popup with aircraft, one place in a table for each id it is given. SetAircraft sees to
 * the places, hands each its id and fits the table at the end, when it is known which places are
 * in use; a place then looks up picture, name and tier from the id alone.
 */
#include "game/menu/squadrons/lobby_hangar_popup.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "engine/ui/image.h"
#include "framework/ui/widgets/provide.h"
#include "game/common/aircraft_picture.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/reward_cards.h"

namespace game {

void UIElement_LobbyAircraft::Visit(Fields& v) {
    v("picture", m_Picture);
    v("name", m_Name);
    v("tier", m_Tier);
}
void UIElement_LobbyAircraft::SetData(const std::string& i_AircraftId) {
    if (m_Picture)
        m_Picture->SetTexture(AircraftPicture::Load(i_AircraftId, AircraftSkins::Equipped(i_AircraftId)).get());
    Bind(m_Name, AircraftTexts::Name(i_AircraftId));
    Bind(m_Tier, AircraftTierUtility::GetTierRomanNumber(AircraftTierUtility::GetAircraftTier(i_AircraftId)));
}

void UIContent_Popup_SquadronLobby_ReadjustHangar::Visit(Fields& v) {
    UIContent_Popup_Message::Visit(v);
    v("table", m_Table);
    v("aircraft", m_Places);
}
void UIContent_Popup_SquadronLobby_ReadjustHangar::SetAircraft(const std::vector<std::string>& i_Aircraft) {
    if (!m_Table) return;
    Provide(m_Places, i_Aircraft.size());
    // Runs over the places and not over the ids, so that places beyond the list are hidden: with
    // five places and three ids, places 3 and 4 go inactive.
    for (size_t i = 0; i < m_Places.size(); ++i) {
        UIBinder::BindActive(m_Places[i], i < i_Aircraft.size());
        if (i < i_Aircraft.size()) m_Places[i]->SetData(i_Aircraft[i]);
    }
    FitIntoPlace(*m_Table);
}

} // namespace game

template struct engine::Class<game::UIElement_LobbyAircraft>;
template struct engine::Class<game::UIContent_Popup_SquadronLobby_ReadjustHangar>;
