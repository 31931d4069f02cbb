// The items that aircraft carry, joined from what a level does, costs and looks like. Catalogues are made once after each
// load of title data and never change; an item that was handed out stays valid.
#pragma once

#include "engine/text/log.h"
#include "game/titledata/hangar/equipment.h"

#include <map>

namespace game {

// Joins what a level costs, does and looks like into read-only items, and files them both by id
// and by mark group. JoinedItems drives the making: it walks the ids of the purchase list, builds
// one item a level, hands the list of each id to Add and closes the last group with EndRun; after
// that callers have just const queries. Both indexes point at the same objects, which the search
// by address in GetAdjustedItemLevel needs. Queries by id go through Find, which logs a miss, and
// those by group through Run, which does not.
class ItemData {
public:
    enum class ItemType : int32_t { NONE, ENGINE, FUSELAGE, ARMOR, GUN, BOMB, ROCKET, ARMAMENT };
    std::string itemId;
    int32_t markGroup = 0, markIndex = 0;
    std::string thumbId;
    ItemType itemType = ItemType::NONE;
    int32_t Level = 1, Cards = 0, VCS = 0, VCP = 0, Tokens = 0; // the price of the step to this level
    std::string MinAppVersion;

    virtual ~ItemData() = default;
    bool CheckAppVersion(std::string_view i_AppVersion) const {
        return IsAppVersionAtLeast(MinAppVersion, i_AppVersion);
    }
    // Without an id the key is empty too, rather than a bare "_name".
    std::string GetLocalizedNameKey() const { return itemId.empty() ? "" : itemId + "_name"; }

protected:
    ItemData() = default;
    ItemData(ItemType i_Type, const ItemPurchase& i_Purchase, const ItemInfo* i_Info);
};
namespace ItemTypeMethods {
std::string GetValue(ItemData::ItemType i_Type); // "engines": how the backend's functions call the kind
}

struct EngineItemData : ItemData {
    // ItemCatalogue::Find puts this into its error line, so each type that a catalogue holds must
    // have one.
    static constexpr const char* c_Kind = "engine";
    float MaxSpeed, RateOfClimb, MaxAltitude, wepBoost, wepDuration, wepCooldown;
    int32_t HorsePower;
    bool bHasWEP;
    // JoinedItems builds every kind with these three arguments in this order. i_Info is null for a
    // level that has no matching look.
    EngineItemData(const ItemPurchase& i_Purchase, const PTD_EngineMatch& i_Match, const EXT_Engine* i_Info);
};
struct FuselageItemData : ItemData {
    static constexpr const char* c_Kind = "fuselage";
    float TurnTime, RollTime, evasiveManeuverCooldown, evasiveManeuverTurnTimeMultiplier,
        evasiveManeuverRollTimeMultiplier, minG, maxG;
    bool bHasEvasiveManeuver;
    FuselageItemData(const ItemPurchase& i_Purchase, const PTD_FuselageMatch& i_Match, const EXT_Fuselage* i_Info);
};
struct ArmorItemData : ItemData {
    static constexpr const char* c_Kind = "armor";
    int32_t Survivability;
    ArmorItemData(const ItemPurchase& i_Purchase, const PTD_ArmorMatch& i_Match, const EXT_Armor* i_Info);
};
struct GunItemData : ItemData {
    static constexpr const char* c_Kind = "gun";
    // IsNoItem asks just whether this member exists, not what it holds: setting it to false would
    // change nothing, removing it would.
    static constexpr bool c_bStarIsNone = true;
    float Damage, Range, ReloadTime, Calibre, HeatTime, Cooldown; // damage in a second of fire
    int32_t LoaderCapacity;
    GunItemData(const ItemPurchase& i_Purchase, const PTD_GunMatch& i_Match, const EXT_Gun* i_Info);
};
struct ArmamentItemData : ItemData {
    static constexpr const char* c_Kind = "armament";
    // Bombs and rockets inherit it, so "*" means no item in their catalogues as well.
    static constexpr bool c_bStarIsNone = true;
    float Damage, Cooldown, ReloadTime, Weight, MaxDamageRadius, MinDamageRadius;
    int32_t ArmamentCount;

protected:
    template <class Match>
    ArmamentItemData(ItemType i_Type, const ItemPurchase& i_Purchase, const Match& i_Match);
};
struct BombItemData : ArmamentItemData {
    static constexpr const char* c_Kind = "bomb";
    BombItemData(const ItemPurchase& i_Purchase, const PTD_BombMatch& i_Match, const EXT_Bomb*);
};
struct RocketItemData : ArmamentItemData {
    static constexpr const char* c_Kind = "rocket";
    float Radius, SpeedKmH, AccelerationTime;
    RocketItemData(const ItemPurchase& i_Purchase, const PTD_RocketMatch& i_Match, const EXT_Rocket*);
};

// Items of one kind by id, levels ascending, and by mark group: all levels of the first mark, then all of the next.
template <class T>
class ItemCatalogue {
public:
    using Item = std::shared_ptr<const T>;
    using List = std::vector<Item>;

    const std::vector<std::string>& GetIdList() const { return m_ById.keys(); }
    // An unknown id is logged and gives an empty list, so callers can loop over the result without
    // a check.
    const List& GetItemsByID(const std::string& i_Id) const { return Find(i_Id); }
    // Searches by the stored level and not by position, because levels that need a newer app may
    // have been left out. For kinds with c_bStarIsNone, "*" and "" give null before Find could log
    // them as errors.
    Item GetItemByIdAndLevel(const std::string& i_Id, int i_Level) const {
        if (IsNoItem(i_Id)) return nullptr;
        for (const Item& item : Find(i_Id))
            if (item->Level == i_Level) return item;
        return nullptr;
    }
    // -1 means an unknown id. A known one has at least one item, since Add turns empty lists away.
    int GetMinLevelValue(const std::string& i_Id) const { return Find(i_Id).empty() ? -1 : Find(i_Id).front()->Level; }
    int GetMaxLevelValue(const std::string& i_Id) const { return Find(i_Id).empty() ? -1 : Find(i_Id).back()->Level; }
    List GetFirstLevelList() const { return GetFirstLevelList(GetIdList()); }
    List GetFirstLevelList(const std::vector<std::string>& i_Ids) const { // unknown ones are passed over
        List first;
        // Asks ContainsKey first, so that an unknown id is skipped without the error that Find
        // would log.
        for (const std::string& id : i_Ids)
            if (m_ById.ContainsKey(id)) first.push_back(m_ById.GetValue(id)->front());
        return first;
    }
    // Both results are set to 0 first and stay so when the id is empty or has no item of level 1.
    void GetItemMarksInfo(const std::string& i_Id, int& o_MarkIndex, int& o_MaxMarkIndex) const {
        o_MarkIndex = o_MaxMarkIndex = 0;
        Item first = i_Id.empty() ? nullptr : GetItemByIdAndLevel(i_Id, 1);
        if (!first) return;
        o_MarkIndex = first->markIndex;
        // The run is in ascending order of marks, so its last item carries the highest index.
        if (const List& run = Run(first->markGroup); !run.empty()) o_MaxMarkIndex = run.back()->markIndex;
    }
    List GetFirstLevelItemsByMarkGroup(int i_MarkGroup) const {
        List first;
        // All levels of an id stand side by side in a run, so comparing with the last one taken is
        // enough to get each id once.
        for (const Item& item : Run(i_MarkGroup))
            if (!item->itemId.empty() && (first.empty() || first.back()->itemId != item->itemId)) first.push_back(item);
        return first;
    }
    // The place in the run, counted from 1: if the first mark has 5 levels, level 2 of the next
    // stands at index 6 and gives 7. Addresses are compared, so an equal copy of an item gives 0,
    // as null does.
    int GetAdjustedItemLevel(const ItemData* i_Item) const { // counted on over the marks of its group
        const List& run = i_Item ? Run(i_Item->markGroup) : Run(-1);
        for (size_t i = 0; i < run.size(); ++i)
            if (run[i].get() == i_Item) return int(i + 1);
        return 0;
    }

protected:
    // Takes all levels of one id. Ids of one mark group must be added one after the other, in the
    // order of their marks, because a run is filed as soon as the group changes.
    void Add(const std::string& i_Id, List i_Items) {
        // The list by id gets copies of the pointers, and the loop below moves the originals into
        // the run. An id that is refused returns here, before it can touch the runs.
        if (i_Items.empty() || !m_ById.Add(i_Id, std::make_shared<List>(i_Items))) return;
        for (Item& item : i_Items) {
            // m_bRun is false until the first item; without it, a first group other than 0 would
            // file an empty run under 0.
            if (m_bRun && item->markGroup != m_CurrentGroup) {
                m_ByMarkGroup[m_CurrentGroup] = std::move(m_Current);
                // A list that was moved from has no promised content, so it is emptied before the
                // next run begins.
                m_Current.clear();
            }
            m_CurrentGroup = item->markGroup;
            m_bRun = true;
            m_Current.push_back(std::move(item));
        }
    }
    // Must follow the last Add: no change of group comes after it to file the final run.
    void EndRun() {
        if (!m_Current.empty()) m_ByMarkGroup[m_CurrentGroup] = std::move(m_Current);
    }

private:
    static bool IsNoItem([[maybe_unused]] const std::string& i_Id) {
        if constexpr (requires { T::c_bStarIsNone; })
            return i_Id == "*" || i_Id.empty();
        else
            return false;
    }
    // The returned reference outlives the local pointer because the dictionary owns the list too;
    // s_None is static for the same reason.
    const List& Find(const std::string& i_Id) const {
        static const List s_None;
        if (auto found = m_ById.GetValue(i_Id)) return *found;
        Log::Error("Can't find any {} item with id {}", T::c_Kind, i_Id);
        return s_None;
    }
    const List& Run(int i_MarkGroup) const {
        static const List s_None;
        auto found = m_ByMarkGroup.find(i_MarkGroup);
        return found == m_ByMarkGroup.end() ? s_None : found->second;
    }
    ZoDictionaryList<std::string, std::shared_ptr<List>> m_ById;
    std::map<int, List> m_ByMarkGroup;
    List m_Current; // while the catalogue is made
    int m_CurrentGroup = 0;
    bool m_bRun = false;
};

template <class T, class Purchase, class Match, class Info>
class JoinedItems : public ItemCatalogue<T> {
public:
    JoinedItems(const LevelLists<Purchase>& i_Purchase, const LevelLists<Match>& i_Match,
                const LevelLists<Info>& i_Info) {
        // The order of ids in the purchase list becomes the order of the catalogue, and with it
        // that of the marks in each run.
        for (const std::string& id : i_Purchase.GetIdList()) {
            const auto levels = i_Purchase.GetItemsByID(id);
            const auto infos = i_Info.GetItemsByID(id);
            typename ItemCatalogue<T>::List items;
            for (size_t i = 0; i < levels.size() && !id.empty(); ++i) {
                // The match data is asked for by position, from 1, and the first gap ends the id:
                // with 3 levels for sale and match data for 1 and 2, the third is dropped.
                auto match = i_Match.GetByIdAndLevel(id, int(i + 1));
                if (!match) break;
                // A look counts only if it stands at the same position and names the same level;
                // otherwise the item is made without one.
                const Info* info = i < infos.size() && infos[i]->level == levels[i]->level ? infos[i].get() : nullptr;
                // A level that the running app may not have is passed over, but the later ones are
                // still tried.
                if (levels[i]->CheckAppVersion(RunningAppVersion()))
                    items.push_back(std::make_shared<const T>(*levels[i], *match, info));
            }
            this->Add(id, std::move(items));
        }
        this->EndRun();
    }
};
using EnginesItemData = JoinedItems<EngineItemData, PTD_EnginePurchase, PTD_EngineMatch, EXT_Engine>;
using FuselagesItemData = JoinedItems<FuselageItemData, PTD_FuselagePurchase, PTD_FuselageMatch, EXT_Fuselage>;
using ArmorsItemData = JoinedItems<ArmorItemData, PTD_ArmorPurchase, PTD_ArmorMatch, EXT_Armor>;
using GunsItemData = JoinedItems<GunItemData, PTD_GunPurchase, PTD_GunMatch, EXT_Gun>;
using BombsItemData = JoinedItems<BombItemData, PTD_BombPurchase, PTD_BombMatch, EXT_Bomb>;
using RocketsItemData = JoinedItems<RocketItemData, PTD_RocketPurchase, PTD_RocketMatch, EXT_Rocket>;

// Bombs and rockets together; a bomb wins where both have an id. Their marks are numbered apart, so each kind answers for
// its own.
class ArmamentsItemData : public ItemCatalogue<ArmamentItemData> {
public:
    ArmamentsItemData(const BombsItemData& i_Bombs, const RocketsItemData& i_Rockets); // they live as long as this
    // Hides the base's method without being virtual, so a call through a reference to the base
    // gets the base's answer instead.
    void GetItemMarksInfo(const std::string& i_Id, int& o_MarkIndex, int& o_MaxMarkIndex) const;

private:
    const BombsItemData& m_Bombs;
    const RocketsItemData& m_Rockets;
};

} // namespace game
