/*
 * Finds authored assets in two steps: the kind selects a table in the main table, and the id
 * selects a row in that one. The manager loads the main table when it is created and holds it
 * until Uninitialize. Without a main table lookups give null.
 */
#include "game/common/game_data.h"

#include <algorithm>

namespace game {

GameDataAsset* GameDataTable::GetDataAsset(ZoName i_AssetId) const {
    // Searching from the back lets the last of several rows with one id win.
    auto row = std::find_if(rows.rbegin(), rows.rend(), [&](const Row& r) { return r.assetId == i_AssetId; });
    return row != rows.rend() ? row->asset.get() : otherwise.get();
}
GameDataTable* GameDataMainTable::GetDataTable(ZoName i_AssetTypeId) const {
    auto row = std::find_if(rows.rbegin(), rows.rend(), [&](const Row& r) { return r.assetTypeId == i_AssetTypeId; });
    return row != rows.rend() ? row->table.get() : nullptr;
}

void GameDataManager::OnCreated() {
    Initialize(Assets::Load<GameDataMainTable>("GameData/Game.DataMainTable").get());
}
void GameDataManager::Initialize(GameDataMainTable* i_MainTable) {
    // A later call changes nothing while a table is held; after Uninitialize, or a null, the next
    // one counts.
    if (!m_MainTable) m_MainTable = i_MainTable;
}
GameDataAsset* GameDataManager::GetDataAsset(ZoName i_AssetTypeId, ZoName i_AssetId) const {
    GameDataTable* table = GetDataTable(i_AssetTypeId);
    // An unknown kind gives null, while an unknown id in a known kind gives that table's fallback.
    return table ? table->GetDataAsset(i_AssetId) : nullptr;
}

} // namespace game

template struct engine::Class<game::GameDataAsset>;
template struct engine::Class<game::GameDataTable>;
template struct engine::Class<game::GameDataMainTable>;
template struct engine::Class<game::GameDataManager>;
