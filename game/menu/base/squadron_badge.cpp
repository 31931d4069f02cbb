/*
 * Turns the id of a badge into a sign and a plate colour. An unknown id takes the first entry, and
 * with no entry at all "star_blue" is used.
 */
#include "game/menu/base/squadron_badge.h"

#include "engine/objects/fields.h"
#include "game/titledata/squadrons/squadrons.h"

namespace game {

void UIElement_SquadronBadge::Visit(Fields& v) {
    v("sign", m_Sign);
    v("colours", m_Colours);
}
void UIElement_SquadronBadge::Set(const std::string& i_BadgeId) {
    const auto* badges = GamePlayFab::Get<PTD_SquadronsBadges>();
    const auto found = badges->GetEntryById(i_BadgeId);
    const auto badge = found ? found : badges->GetEntryByIndex(0);
    const std::string look = badge ? badge->assetKey : "star_blue";
    // "star_blue" gives the shape "icon star" and the state "blue". Without an underscore the
    // whole text names the sign, and the plate keeps its colour.
    const size_t colour = look.find('_');
    if (m_Sign) m_Sign->SetShape("icon " + look.substr(0, colour));
    if (m_Colours && colour != std::string::npos) m_Colours->SetState(look.substr(colour + 1));
}

} // namespace game

template struct engine::Class<game::UIElement_SquadronBadge>;
