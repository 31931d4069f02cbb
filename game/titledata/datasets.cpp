/*
 * Brings in the title data, from the cache file or by download, and joins its tables into
 * catalogues in which items are looked up by type, id and level. Both ways in keep one order: the
 * game modes, the tables that these name, then the whole document. InitData needs the server
 * config beforehand, as it takes the wanted version from there. InitLocalData can run once the
 * data is in the store, and its catalogues serve the lookups until Restart drops them.
 */
#include "game/titledata/datasets.h"

#include "engine/files/files.h"
#include "engine/text/base64.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/static_configuration.h"
#include "game/common/game_data.h"
#include "game/common/game_definitions.h"
#include "game/records/mode_assets.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/game_modes.h"
#include "game/titledata/server_settings.h"

namespace game {

// Both are defined here, where the item types are complete, because destroying what a unique_ptr
// owns requires the full type.
Datasets::Datasets() = default;
Datasets::~Datasets() = default;

std::string Datasets::CachePath() {
    return Files::Join(Files::persistentData(), "LocalTitleDataCache_Encrypted");
}

static std::pair<int, int> CurrentVersion() {
    const PTD_ServerConfig& config = *GamePlayFab::Get<PTD_ServerConfigs>();
    return {config.Version, config.VersionMinor};
}
// Some documents name others, so they are read first.
static void ParseFirst(const Json& i_All, std::initializer_list<const char*> i_Keys) {
    // Keys without any text are left out, so the store gets no empty documents from here.
    std::vector<ZoPlayFabEntry> first;
    for (const char* key : i_Keys)
        if (!i_All[key].AsText().empty()) first.push_back({key, i_All[key]});
    if (auto* store = CurrentTitleData()) store->ParseTitleData(first);
}

// A host may add a mode that has maps of its own. Its asset says how such a document is read.
static void AddTablesOfModes() {
    // Walks the modes in the store, so GameModes must have been parsed before. A mode whose asset
    // is not found adds no table.
    for (const auto& mode : *GamePlayFab::Get<PTD_GameModes>()) {
        const auto* asset = GameDataManager::Get<GameModeDataAsset>(GameData::AssetType::GAME_MODES, mode->assetKey);
        if (asset) ZoGamePlayFabTitleDataHandle::AddEntry(mode->mapsTableName, asset->mapsTableType());
    }
}
// With a usable cache i_OnFinished runs before this returns; otherwise it is left to the download.
// Either callback may be empty.
void Datasets::InitData(Finished i_OnFinished, Finished i_OnFailure) {
    auto [version, minor] = CurrentVersion();
    if (LoadCached(version, minor)) return i_OnFinished ? i_OnFinished() : void();
    DownloadTitleData(version, minor, ZoGamePlayFabManager::GetSharedParameterMain("titleDataSuffix").AsText(),
                      std::move(i_OnFinished), std::move(i_OnFailure));
}
bool Datasets::LoadCached(int i_Version, int i_MinorVersion) {
    std::string stored, text;
    // The download writes this file only when no virtual environment is set, so with one set its
    // content would be the wrong data and is not even read.
    if (!virtualEnvironment.empty() || !Files::Read(CachePath(), stored)) return false;
    if (!FromBase64(stored, text)) {
        Log::Warning("Unable to decode, file will be skipped. {}", CachePath());
        return false;
    }
    Json all;
    if (!Json::TryParse(text, all) || all["ServerConfigs"].AsText().empty()) return false;
    PTD_ServerConfigs cached; // an old one must not become the version that the next try asks for
    cached.Parse(all["ServerConfigs"]);
    // Both numbers must be equal, not merely high enough: if 5.2 is wanted, a cache of 5.3 is
    // refused just like one of 5.1, and InitData downloads instead. The store is checked here as
    // well, before anything is parsed into it.
    if (cached.Version != i_Version || cached.VersionMinor != i_MinorVersion || !CurrentTitleData()) return false;
    ParseFirst(all, {"GameModes"});
    AddTablesOfModes();
    // The game modes go in once more with all the rest. If the store reports failure, InitData
    // goes on to the download.
    return CurrentTitleData()->LoadDataFrom(all);
}

void Datasets::DownloadTitleData(int i_Version, int i_MinorVersion, const std::string& i_Suffix, Finished i_OnFinished,
                                 Finished i_OnFailure) {
    // Copies the arguments, since it may run after this call has returned and is needed again for
    // a retry. The object itself is held by a bare pointer and has to outlive the download.
    // i_OnFailure runs on each failed try, before the question whether to repeat it, so it can be
    // called several times before i_OnFinished.
    auto failed = [=, this](int64_t i_Code, const std::string& i_Error) {
        if (i_OnFailure) i_OnFailure();
        if (m_AskToRetry)
            m_AskToRetry(i_Code, i_Error, [=, this] {
                DownloadTitleData(i_Version, i_MinorVersion, i_Suffix, i_OnFinished, i_OnFailure);
            });
    };
    // Built anew for each try: a virtual environment set in the meantime counts, while version and
    // suffix stay those of the first try.
    std::string url = RemoteStaticConf::GetTitleDataFileUrl(i_Version, i_MinorVersion, virtualEnvironment, i_Suffix);
    DownloadHelper::DownloadTextDataFile(
        url,
        [=, this](const std::string& i_Text) {
            Json all;
            // An object without members, {}, fails like broken text; otherwise it would be loaded
            // and cached as title data.
            if (i_Text.empty() || !Json::TryParse(i_Text, all) || all.members().empty()) {
                Log::Warning("[Datasets] The title data cannot be read: {}", i_Text.substr(0, 200));
                return failed(0, "unreadable title data");
            }
            ProcessTitleData(all);
            // A failed write is only logged, as the data has been processed by then and
            // i_OnFinished can still run.
            if (virtualEnvironment.empty() && !Files::Write(CachePath(), ToBase64(all.Write())))
                Log::Error("[Datasets] Cannot write the title data to {}", CachePath());
            if (i_OnFinished) i_OnFinished();
        },
        failed);
}
void Datasets::ProcessTitleData(const Json& i_All) {
    ParseFirst(i_All, {"GameModes"});
    AddTablesOfModes();
    if (auto* store = CurrentTitleData()) store->LoadDataFrom(i_All);
}

// Builds one catalogue from three tables, which must be loaded already because they are
// dereferenced at once. A call names only the tables; the catalogue's type follows from the
// pointer passed in. The new catalogue is complete before the old one is destroyed.
template <class Purchase, class Match, class Info, class Items>
static void JoinItems(std::unique_ptr<Items>& o_Items) {
    o_Items =
        std::make_unique<Items>(*GamePlayFab::Get<Purchase>(), *GamePlayFab::Get<Match>(), *GamePlayFab::Get<Info>());
}
// Looks at all items under an id, not just one of them, and stops at the first that costs tokens.
template <class Items>
static bool CostTokens(const Items& i_Items) {
    return std::ranges::any_of(i_Items.GetIdList(), [&](const std::string& i_Id) {
        return std::ranges::any_of(i_Items.GetItemsByID(i_Id), [](const auto& i_Item) { return i_Item->Tokens > 0; });
    });
}
void Datasets::InitLocalData() {
    JoinItems<PTD_EnginesPurchase, PTD_EnginesMatch, EXT_Engines>(m_Engines);
    JoinItems<PTD_FuselagesPurchase, PTD_FuselagesMatch, EXT_Fuselages>(m_Fuselages);
    JoinItems<PTD_ArmorsPurchase, PTD_ArmorsMatch, EXT_Armors>(m_Armors);
    JoinItems<PTD_GunsPurchase, PTD_GunsMatch, EXT_Guns>(m_Guns);
    m_Armaments.reset(); // it holds on to the two that follow
    JoinItems<PTD_BombsPurchase, PTD_BombsMatch, EXT_Bombs>(m_Bombs);
    JoinItems<PTD_RocketsPurchase, PTD_RocketsMatch, EXT_Rockets>(m_Rockets);
    m_Armaments = std::make_unique<ArmamentsItemData>(*m_Bombs, *m_Rockets);
    m_Aircrafts = std::make_unique<PTD_Aircrafts>(*GamePlayFab::Get<PTD_AircraftsPurchase>(),
                                                  *GamePlayFab::Get<PTD_AircraftsMatch>());
    // Worked out once and kept, so that later questions need no search. Bombs and rockets are
    // covered by the armaments.
    m_bCostsTokens = CostTokens(*m_Engines) || CostTokens(*m_Fuselages) || CostTokens(*m_Armors) ||
                     CostTokens(*m_Guns) || CostTokens(*m_Armaments);
}
void Datasets::Restart() {
    m_Engines.reset();
    m_Fuselages.reset();
    m_Armors.reset();
    m_Guns.reset();
    // Goes before the bombs and rockets, which it still refers to.
    m_Armaments.reset();
    m_Bombs.reset();
    m_Rockets.reset();
    m_Aircrafts.reset();
}

// Picks the catalogue for a type and passes it to i_Ask, which has to be generic because each
// catalogue is a type of its own. For another type, or while the catalogue is null, i_Ask is not
// called; callers therefore set their result beforehand, as GetAdjustedItemLevel does with its 0.
template <class F>
static void AskCatalogue(const Datasets& i_Data, ItemData::ItemType i_Type, F i_Ask) {
    auto ask = [&](const auto* i_Catalogue) {
        if (i_Catalogue) i_Ask(*i_Catalogue);
    };
    switch (i_Type) {
        case ItemData::ItemType::ENGINE:
            return ask(i_Data.GetEngines());
        case ItemData::ItemType::FUSELAGE:
            return ask(i_Data.GetFuselages());
        case ItemData::ItemType::ARMOR:
            return ask(i_Data.GetArmors());
        case ItemData::ItemType::GUN:
            return ask(i_Data.GetGuns());
        case ItemData::ItemType::BOMB:
            return ask(i_Data.GetBombs());
        case ItemData::ItemType::ROCKET:
            return ask(i_Data.GetRockets());
        default:
            return;
    }
}
// Puts a check of the item before AskCatalogue: for null or an empty id nothing is asked, so i_Ask
// may use i_Item freely.
template <class F>
void Datasets::InCatalogueOf(const ItemData* i_Item, F i_Ask) const {
    if (i_Item && !i_Item->itemId.empty()) AskCatalogue(*this, i_Item->itemType, i_Ask);
}

Datasets::Item Datasets::GetItem(ItemData::ItemType i_Type, const std::string& i_Id, int i_Level) const {
    Item item;
    if (!i_Id.empty()) AskCatalogue(*this, i_Type, [&](const auto& c) { item = c.GetItemByIdAndLevel(i_Id, i_Level); });
    return item;
}
// Only type and id are taken from i_Item, not its level: an engine of level 3 asked for with 5
// gives the entry of level 5.
Datasets::Item Datasets::GetItemDataByLevel(const ItemData* i_Item, int i_Level) const {
    return i_Item ? GetItem(i_Item->itemType, i_Item->itemId, i_Level) : nullptr;
}
void Datasets::GetItemMarkInfo(const ItemData* i_Item, int& o_MarkIndex, int& o_MaxMarkIndex) const {
    // Set first, so that the caller gets 0 and 0 when no catalogue is asked.
    o_MarkIndex = o_MaxMarkIndex = 0;
    InCatalogueOf(i_Item, [&](const auto& c) { c.GetItemMarksInfo(i_Item->itemId, o_MarkIndex, o_MaxMarkIndex); });
}
int Datasets::GetAdjustedItemLevel(const ItemData* i_Item) const {
    int level = 0;
    InCatalogueOf(i_Item, [&](const auto& c) { level = c.GetAdjustedItemLevel(i_Item); });
    return level;
}

// Maps the id of each socket to the first-level items that fit it. Sockets without an id or
// without items are left out, so callers must expect missing keys; if two sockets share an id, the
// later one's list stays.
template <class List, class Sockets, class Catalogue>
static std::map<std::string, List> SupportedItems(const std::string& i_AircraftId, const Sockets& i_Sockets,
                                                  const Catalogue* i_Catalogue) {
    std::map<std::string, List> items;
    if (i_AircraftId.empty() || !i_Catalogue) return items;
    for (const auto& socket : i_Sockets.GetSocketsByAircraft(i_AircraftId))
        if (!socket->id.empty() && !socket->supportedItems().empty())
            items[socket->id] = i_Catalogue->GetFirstLevelList(socket->supportedItems());
    return items;
}
std::map<std::string, GunsItemData::List> Datasets::GetSupportedGunsByAircraft(const std::string& i_AircraftId) const {
    return SupportedItems<GunsItemData::List>(i_AircraftId, *GamePlayFab::Get<PTD_GunSockets>(), GetGuns());
}
// Uses the joined catalogue, so a socket's list may name bombs as well as rockets.
std::map<std::string, ArmamentsItemData::List> Datasets::GetSupportedArmamentsByAircraft(
    const std::string& i_AircraftId) const {
    return SupportedItems<ArmamentsItemData::List>(i_AircraftId, *GamePlayFab::Get<PTD_ArmamentSockets>(),
                                                   GetArmaments());
}

} // namespace game
