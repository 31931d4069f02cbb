// The player's balances, items, and what can be bought. The game's own code asks ZoGamePlayFabEconomy (function_queue.h) for
// balances. They are a copy: whoever spends changes it at once, and the backend's own function makes the change real.
#pragma once

#include "engine/text/date_time.h"
#include "framework/backend/client.h"
#include "framework/core/containers.h"

#include <optional>
#include <vector>

namespace framework {

// Build gives Item, Bundle or Container, and does not give None.
enum class ZoPlayFabCatalogItemType : int32_t { None = 0, Item = 1, Bundle = 2, Container = 3 };

// An entry of the catalogue. What a bundle grants when bought, or a container when opened, stands in its contents.
struct ZoPlayFabCatalogBaseItem {
    // keyItemId is filled for containers only. Build leaves it empty for plain items and bundles.
    std::string itemId, description, customData, keyItemId;
    ZoPlayFabCatalogItemType itemType = ZoPlayFabCatalogItemType::Item;
    // Both lists hold ids, not entries. An item id can be looked up with
    // ZoPlayFabCatalog::GetBaseItem.
    std::vector<std::string> items, resultTables;
    // Kept as a list in the order of the document, so the same code may stand in it twice.
    std::vector<std::pair<std::string, uint32_t>> virtualCurrencies;
    bool isBundle() const { return itemType == ZoPlayFabCatalogItemType::Bundle; }
    bool isContainer() const { return itemType == ZoPlayFabCatalogItemType::Container; }
    uint32_t GetVirtualCurrency(const std::string& i_Currency) const;
    static ZoPlayFabCatalogBaseItem Build(const Json& i_CatalogItem);
};
// The entries of one catalogue version, in the order they were added. Add does not look for
// duplicates, and the search by id goes through the entries one by one.
class ZoPlayFabCatalog {
public:
    int count() const { return int(m_Contents.size()); }
    int CountOf(ZoPlayFabCatalogItemType i_Type) const;
    void Add(ZoPlayFabCatalogBaseItem i_Item) { m_Contents.push_back(std::move(i_Item)); }
    // Any index is allowed: outside 0 to count() - 1 the answer is null. With three entries, 2
    // gives the last one, while 3 and -1 give null.
    const ZoPlayFabCatalogBaseItem* GetBaseItem(int i_Index) const {
        return i_Index < 0 || i_Index >= count() ? nullptr : &m_Contents[size_t(i_Index)];
    }
    const ZoPlayFabCatalogBaseItem* GetBaseItem(const std::string& i_BaseItemId) const; // the first of them
    void Clear() { m_Contents.clear(); }

private:
    std::vector<ZoPlayFabCatalogBaseItem> m_Contents;
};

// One item the player owns. itemId names the kind, itemInstanceId this single piece, so several
// items may share an itemId.
struct ZoPlayFabItem {
    std::string itemId, itemInstanceId, displayName;
    Json customData;
    DateTime purchaseDate;
    std::optional<int32_t> remainingUses; // none: it lasts
    bool isConsumable() const { return remainingUses.has_value(); }
    static ZoPlayFabItem Build(const Json& i_ItemInstance);
};
struct ZoPlayFabStoreItem {
    std::string itemId;
    Json customData;
    // An item made without Build has position 0 and sorts among the first. Build sets none when
    // the document has no number.
    std::optional<uint32_t> displayPosition = 0;
    // Both maps go from currency code to price.
    std::map<std::string, uint32_t> realCurrencyPrices, virtualCurrencyPrices;
    static ZoPlayFabStoreItem Build(const Json& i_StoreItem);
};
// A store's items as offered. After filling items by hand call ForceReOrder, as RefreshStore does,
// because nothing sorts them on reading.
struct ZoPlayFabStore {
    std::string id;
    std::vector<ZoPlayFabStoreItem> items;
    void ForceReOrder(); // by display position; those without one last
    const ZoPlayFabStoreItem* GetItem(const std::string& i_ItemId) const;
};

// The local copy of one player's balances and items. It sends nothing itself: the economy fills it
// from answers, and listeners learn of balance changes through its event. Changes to items raise
// no event.
class ZoPlayFabInventory {
public:
    bool HasCurrency(const std::string& i_Code) const { return m_VirtualCurrencies.ContainsKey(i_Code); }
    // Use HasCurrency to tell an unknown currency from a balance of 0.
    int32_t GetCurrency(const std::string& i_Code) const { return m_VirtualCurrencies.GetValue(i_Code); }
    std::vector<std::string> GetCurrencyCodes() const { return m_VirtualCurrencies.keys(); }
    void SetLocalCurrency(const std::string& i_Code, int32_t i_Value);    // never below 0; tells every time
    void ChangeLocalCurrency(const std::string& i_Code, int32_t i_Delta); // of a known currency only
    // Raises no event for the balances it drops, so a listener hears nothing until they are set
    // again.
    void Clear() {
        m_VirtualCurrencies.Clear();
        m_Items.clear();
    }
    // Adds a new entry even if one with the same id is there; use counts are not merged. Growing
    // the list can invalidate pointers from GetItem.
    void AddItem(ZoPlayFabItem i_Item) { m_Items.push_back(std::move(i_Item)); }
    const ZoPlayFabItem* GetItem(const std::string& i_ItemId) const;
    // Does nothing for an unknown item or one that lasts. An item whose uses reach 0 is removed.
    void Consume(const std::string& i_ItemId, int32_t i_ConsumeCount);
    int itemCount() const { return int(m_Items.size()); }
    int virtualCurrencyCount() const { return m_VirtualCurrencies.count(); }
    // Gives out the event's port instead of the event itself, so raising stays with
    // SetLocalCurrency.
    auto& onCurrencyChangedEvent() { return m_OnCurrencyChangedEvent.port(); }

private:
    ZoDictionaryList<std::string, int32_t> m_VirtualCurrencies;
    std::vector<ZoPlayFabItem> m_Items;
    Event<const std::string&, int32_t, int32_t> m_OnCurrencyChangedEvent; // code, before, now
};

// The one place the game asks for purchases, balances, catalogues and stores. Call Initialize
// first: before it CanSpend is false, local balance writes do nothing, and the purchase, consume,
// add and subtract calls fail. The refresh methods and UnlockContainerItem do not check this, but
// the balances they bring are still dropped while it is missing.
class ZoPlayFabEconomy : public ZoSingleton<ZoPlayFabEconomy> {
public:
    using OnItems = std::function<void(const std::vector<ZoPlayFabItem>&)>;
    using OnStore = std::function<void(const ZoPlayFabStore*)>;
    void Initialize() { m_Initialized = true; }
    // Catalogues, stores and the initialized state are kept.
    void Restart() { m_Inventory.Clear(); } // the next player begins without this one's balances
    bool initialized() const { return m_Initialized; }

    // On success the callback gets just the items of this purchase, not the whole inventory.
    void PurchaseItem(const std::string& i_ItemId, const std::string& i_VirtualCurrency, int32_t i_Price,
                      const std::string& i_CatalogVersion, const std::string& i_StoreId, OnItems i_OnSuccess,
                      OnError i_OnFail);
    void ConsumeItem(const std::string& i_ItemId, int32_t i_ConsumeCount, OnDone i_OnSuccess, OnError i_OnFail);
    void UnlockContainerItem(const std::string& i_CatalogVersion, const std::string& i_ContainerId, OnDone i_OnSuccess,
                             OnError i_OnFail);
    // Replaces balances and items with the backend's. Each balance in the answer raises the change
    // event, even when its value is the same as before.
    void RefreshInventory(OnDone i_OnSuccess, OnError i_OnFail);
    // On success the local balance becomes the one the backend reports, not the old one plus
    // i_Amount.
    void AddCurrency(const std::string& i_CurrencyCode, int32_t i_Amount, OnDone i_OnSuccess, OnError i_OnFail);
    void SubtractCurrency(const std::string& i_CurrencyCode, int32_t i_Amount, OnDone i_OnSuccess, OnError i_OnFail);
    // The forced pair changes only the local copy, sends nothing and creates a currency that was
    // unknown. The result is held between 0 and the highest int32_t.
    void ForcedAddCurrency(const std::string& i_CurrencyCode, int32_t i_Amount);
    void ForcedSubtractCurrency(const std::string& i_CurrencyCode, int32_t i_Amount);
    bool HasCurrency(const std::string& i_CurrencyCode) const { return m_Inventory.HasCurrency(i_CurrencyCode); }
    // Having exactly enough counts: a balance of 100 can spend 100 but not 101. Nothing is
    // reserved, so the balance may change before the purchase.
    bool CanSpend(const std::string& i_CurrencyCode, int32_t i_Value) const {
        return m_Initialized && GetCurrency(i_CurrencyCode) >= i_Value;
    }
    std::vector<std::string> GetCurrencyCodes() const { return m_Inventory.GetCurrencyCodes(); }
    int32_t GetCurrency(const std::string& i_CurrencyCode) const { return m_Inventory.GetCurrency(i_CurrencyCode); }
    void SetLocalCurrency(const std::string& i_CurrencyCode, int32_t i_Value);
    void ChangeLocalCurrency(const std::string& i_CurrencyCode, int32_t i_Delta);
    // Writing through this reference bypasses the check for Initialize that the economy's own
    // methods make.
    ZoPlayFabInventory& inventory() { return m_Inventory; }
    auto& onCurrencyChangedEvent() { return m_Inventory.onCurrencyChangedEvent(); }

    void RefreshCatalog(const std::string& i_CatalogVersion, OnDone i_OnSuccess, OnError i_OnFail);
    // Null until RefreshCatalog has succeeded once for this version.
    const ZoPlayFabCatalog* GetCatalogByCatalogVersion(const std::string& i_CatalogVersion) const;
    void RefreshStore(const std::string& i_StoreId, OnStore i_OnSuccess, OnError i_OnFail);
    // i_OnSuccess may run before this method returns, so the caller must have its own state ready.
    void GetOrDownloadStore(const std::string& i_StoreId, OnStore i_OnSuccess, OnError i_OnFail);
    const ZoPlayFabStore* GetStore(const std::string& i_StoreId) const;

    // Each constant takes its method as a template argument and bears its name with Main added, so
    // a renamed method must be changed here too. The catalogue and store methods have none.
    static constexpr Main<&ZoPlayFabEconomy::Initialize> InitializeMain{};
    static constexpr Main<&ZoPlayFabEconomy::Restart> RestartMain{};
    static constexpr Main<&ZoPlayFabEconomy::initialized> initializedMain{};
    static constexpr Main<&ZoPlayFabEconomy::PurchaseItem> PurchaseItemMain{};
    static constexpr Main<&ZoPlayFabEconomy::ConsumeItem> ConsumeItemMain{};
    static constexpr Main<&ZoPlayFabEconomy::UnlockContainerItem> UnlockContainerItemMain{};
    static constexpr Main<&ZoPlayFabEconomy::AddCurrency> AddCurrencyMain{};
    static constexpr Main<&ZoPlayFabEconomy::SubtractCurrency> SubtractCurrencyMain{};
    static constexpr Main<&ZoPlayFabEconomy::RefreshInventory> RefreshInventoryMain{};
    static constexpr Main<&ZoPlayFabEconomy::ForcedAddCurrency> ForcedAddCurrencyMain{};
    static constexpr Main<&ZoPlayFabEconomy::ForcedSubtractCurrency> ForcedSubtractCurrencyMain{};
    static constexpr Main<&ZoPlayFabEconomy::CanSpend> CanSpendMain{};
    static constexpr Main<&ZoPlayFabEconomy::GetCurrency> GetCurrencyMain{};
    static constexpr Main<&ZoPlayFabEconomy::SetLocalCurrency> SetLocalCurrencyMain{};
    static constexpr Main<&ZoPlayFabEconomy::ChangeLocalCurrency> ChangeLocalCurrencyMain{};

private:
    bool m_Initialized = false;
    ZoPlayFabInventory m_Inventory;
    // Entries are added on a successful answer and are not removed, so pointers to a catalogue or
    // a store last as long as the economy.
    std::map<std::string, ZoPlayFabCatalog> m_Catalogs;
    std::map<std::string, ZoPlayFabStore> m_Stores;
};

} // namespace framework
