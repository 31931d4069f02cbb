// The title data of the running game: it is taken from this machine when that is the current one, else downloaded, and then
// the items that the documents describe are joined into catalogues.
#pragma once

#include "game/records/prices.h"
#include "game/titledata/hangar/item_data.h"

#include <functional>
#include <map>

namespace game {

class PTD_Aircrafts;

class Datasets {
public:
    using Finished = std::function<void()>;
    // What the player is asked when a download failed: the answer is a call of i_Retry, or none.
    using AskToRetry = std::function<void(int64_t i_Code, const std::string& i_Error, Finished i_Retry)>;

    Datasets();
    ~Datasets();
    void InitData(Finished i_OnFinished, Finished i_OnFailure);
    // The failure is told at each attempt, before the player is asked.
    void DownloadTitleData(int i_Version, int i_MinorVersion, const std::string& i_Suffix, Finished i_OnFinished,
                           Finished i_OnFailure);
    void InitLocalData(); // after each load: joins the catalogues
    void Restart();       // drops them
    void SetAskToRetry(AskToRetry i_Ask) { m_AskToRetry = std::move(i_Ask); }
    std::string virtualEnvironment;         // a developer's own title data; never kept on the machine
    std::vector<std::string> onlinePatches; // that the players of one match must share
    static std::string CachePath();

    const EnginesItemData* GetEngines() const { return m_Engines.get(); }
    const FuselagesItemData* GetFuselages() const { return m_Fuselages.get(); }
    const ArmorsItemData* GetArmors() const { return m_Armors.get(); }
    const GunsItemData* GetGuns() const { return m_Guns.get(); }
    const BombsItemData* GetBombs() const { return m_Bombs.get(); }
    const RocketsItemData* GetRockets() const { return m_Rockets.get(); }
    const ArmamentsItemData* GetArmaments() const { return m_Armaments.get(); }
    const PTD_Aircrafts* GetAircrafts() const { return m_Aircrafts.get(); }
    bool CostsTokens() const { return m_bCostsTokens; } // any item at all

    using Item = std::shared_ptr<const ItemData>;
    Item GetItem(ItemData::ItemType i_Type, const std::string& i_Id, int i_Level) const; // engine to rocket
    Item GetItemDataByLevel(const ItemData* i_Item, int i_Level) const;
    // Of the marks that belong together: which one this is, and the last of them.
    void GetItemMarkInfo(const ItemData* i_Item, int& o_MarkIndex, int& o_MaxMarkIndex) const;
    int GetAdjustedItemLevel(const ItemData* i_Item) const; // counted on over the marks; 0 for no item
    // By socket, the first level of what each takes.
    std::map<std::string, GunsItemData::List> GetSupportedGunsByAircraft(const std::string& i_AircraftId) const;
    std::map<std::string, ArmamentsItemData::List> GetSupportedArmamentsByAircraft(
        const std::string& i_AircraftId) const;

private:
    template <class F>
    void InCatalogueOf(const ItemData* i_Item, F i_Ask) const; // not at all for what belongs to none
    bool LoadCached(int i_Version, int i_MinorVersion);
    void ProcessTitleData(const Json& i_KeysAndDocuments);
    std::unique_ptr<EnginesItemData> m_Engines;
    std::unique_ptr<FuselagesItemData> m_Fuselages;
    std::unique_ptr<ArmorsItemData> m_Armors;
    std::unique_ptr<GunsItemData> m_Guns;
    std::unique_ptr<BombsItemData> m_Bombs;
    std::unique_ptr<RocketsItemData> m_Rockets;
    std::unique_ptr<ArmamentsItemData> m_Armaments;
    std::unique_ptr<PTD_Aircrafts> m_Aircrafts;
    bool m_bCostsTokens = false;
    AskToRetry m_AskToRetry;
};

} // namespace game
