/*
 * Ties the authored fields of the mode and team assets to their keys, and resolves the class of a
 * mode's maps document.
 */
#include "game/records/mode_assets.h"

#include "game/records/stored_forms.h"

namespace game {

const ClassInfo* GameModeDataAsset::mapsTableType() const {
    const ClassInfo* type = m_MapsTableType.type();
    // An abstract class cannot be instantiated, so it counts as no class.
    return type && !type->IsAbstract() ? type : nullptr;
}
void GameModeDataAsset::Visit(Fields& v) {
    v("prefab", m_GameModePrefab);
    v("startDelay", m_StartDelay, NotNegative{});
    v("minTeams", m_MinTeams);
    v("mapsTable", m_MapsTableType);
}
void TeamInfoDataAsset::Visit(Fields& v) {
    v("color", m_MainColor);
    v("secondaryColors", m_SecondaryColors);
}

} // namespace game

template struct engine::Class<game::GameModeDataAsset>;
template struct engine::Class<game::TeamInfoDataAsset>;
