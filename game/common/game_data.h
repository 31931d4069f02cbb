// GameDataManager finds what is authored with the game by its id: camera styles, modes, teams. A table of tables: the
// kind of thing names a table, the thing's own id a row in it.
//
//   GameDataManager::Get<CameraSetDataAsset>(GameData::AssetType::CAMERA_SETS, "fumk2")
#pragma once

#include "engine/objects/asset.h"
#include "engine/objects/fields.h"
#include "framework/core/name.h"
#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

#include <vector>

namespace game {

class GameDataAsset : public SettingsAsset {};

class GameDataTable : public SettingsAsset {
public:
    struct Row {
        ZoName assetId = ZoName::s_EmptyName;
        Ref<GameDataAsset> asset;
        void Visit(Fields& v) {
            v("id", assetId);
            v("asset", asset);
        }
    };
    std::vector<Row> rows;
    Ref<GameDataAsset> otherwise;                        // for ids without a row
    GameDataAsset* GetDataAsset(ZoName i_AssetId) const; // of rows with the same id the last counts
    void Visit(Fields& v) override {
        v("rows", rows);
        v("otherwise", otherwise);
    }
};

class GameDataMainTable : public SettingsAsset {
public:
    struct Row {
        ZoName assetTypeId = ZoName::s_EmptyName;
        Ref<GameDataTable> table;
        void Visit(Fields& v) {
            v("id", assetTypeId);
            v("table", table);
        }
    };
    std::vector<Row> rows;
    GameDataTable* GetDataTable(ZoName i_AssetTypeId) const;
    void Visit(Fields& v) override { v("rows", rows); }
};

class GameDataManager : public ZoSingleton<GameDataManager> {
public:
    void Initialize(GameDataMainTable* i_MainTable); // the first table stays
    void Uninitialize() { m_MainTable = nullptr; }
    bool bInitialized() const { return bool(m_MainTable); }
    GameDataTable* GetDataTable(ZoName i_AssetTypeId) const {
        return m_MainTable ? m_MainTable->GetDataTable(i_AssetTypeId) : nullptr;
    }
    GameDataAsset* GetDataAsset(ZoName i_AssetTypeId, ZoName i_AssetId) const;

    static constexpr Main<&GameDataManager::Initialize> InitializeMain{};
    static constexpr Main<&GameDataManager::Uninitialize> UninitializeMain{};
    static constexpr Main<&GameDataManager::bInitialized> bInitializedMain{};
    static constexpr Main<&GameDataManager::GetDataAsset> GetDataAssetMain{};
    template <class T>
    static T* Get(ZoName i_AssetTypeId, ZoName i_AssetId) {
        return dynamic_cast<T*>(GetDataAssetMain(i_AssetTypeId, i_AssetId));
    }

protected:
    void OnCreated() override;

private:
    Ref<GameDataMainTable> m_MainTable;
};

} // namespace game
