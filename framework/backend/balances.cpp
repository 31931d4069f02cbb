/*
 * Turns the backend's Json answers into catalogues, stores, items and balances, and keeps them as
 * a local copy the game can read without waiting. The economy sends requests through
 * ZoPlayFabManager; on success its callback writes the answer into the inventory, m_Catalogs or
 * m_Stores first and calls the caller's callback last, so the caller already sees the new state.
 * New balances end in ZoPlayFabInventory::SetLocalCurrency, which stores the value, moves the data
 * version and raises the event. Until Initialize has run, balance writes through the economy are
 * dropped. The callbacks hold this, so the economy must outlive its calls.
 */
#include "framework/backend/balances.h"

#include "framework/backend/account.h"
#include "framework/backend/data_version.h"
#include "framework/backend/document_values.h"

namespace framework {

// Order and duplicates are kept, so an id listed twice in a bundle stays in it twice.
static std::vector<std::string> Texts(const Json& i_Array) {
    std::vector<std::string> texts;
    for (const Json& text : i_Array.elements()) texts.push_back(text.AsText());
    return texts;
}

// The first pair with this code wins. A result of 0 can also mean that the entry does not hold the
// currency at all.
uint32_t ZoPlayFabCatalogBaseItem::GetVirtualCurrency(const std::string& i_Currency) const {
    for (const auto& [code, amount] : virtualCurrencies)
        if (code == i_Currency) return amount;
    return 0;
}
ZoPlayFabCatalogBaseItem ZoPlayFabCatalogBaseItem::Build(const Json& j) {
    // The values fill the struct by position, so a field added or moved in
    // ZoPlayFabCatalogBaseItem must be added or moved here too.
    ZoPlayFabCatalogBaseItem item{j["ItemId"].AsText(),
                                  j["Description"].AsText(),
                                  j["CustomData"].AsText(),
                                  {},
                                  ZoPlayFabCatalogItemType::Item,
                                  {},
                                  {},
                                  {}};
    const Json &bundle = j["Bundle"], &container = j["Container"];
    // Stays null for a plain item, which then gets no currencies. Otherwise it points into j,
    // which outlives this call.
    const Json* money = nullptr;
    // An entry with both objects counts as a bundle, and its container is not read.
    if (bundle.IsObject()) {
        item.itemType = ZoPlayFabCatalogItemType::Bundle;
        item.items = Texts(bundle["BundledItems"]);
        item.resultTables = Texts(bundle["BundledResultTables"]);
        money = &bundle["BundledVirtualCurrencies"];
    } else if (container.IsObject()) {
        item.itemType = ZoPlayFabCatalogItemType::Container;
        item.items = Texts(container["ItemContents"]);
        item.resultTables = Texts(container["ResultTableContents"]);
        item.keyItemId = container["KeyItemId"].AsText();
        money = &container["VirtualCurrencyContents"];
    }
    // Amounts are read with 64 bits before the cast, so 3000000000, too large for int32_t, still
    // arrives unchanged.
    if (money)
        for (const auto& [code, amount] : money->members())
            item.virtualCurrencies.emplace_back(code, uint32_t(amount.AsInt64()));
    return item;
}
int ZoPlayFabCatalog::CountOf(ZoPlayFabCatalogItemType i_Type) const {
    return int(
        std::count_if(m_Contents.begin(), m_Contents.end(), [&](const auto& i) { return i.itemType == i_Type; }));
}
// The pointer leads into m_Contents, so a later Add or Clear can leave it dangling. Look the entry
// up again after a refresh.
const ZoPlayFabCatalogBaseItem* ZoPlayFabCatalog::GetBaseItem(const std::string& i_BaseItemId) const {
    for (const auto& item : m_Contents)
        if (item.itemId == i_BaseItemId) return &item;
    return nullptr;
}

ZoPlayFabItem ZoPlayFabItem::Build(const Json& j) {
    ZoPlayFabItem item{j["ItemId"].AsText(),
                       j["ItemInstanceId"].AsText(),
                       j["DisplayName"].AsText(),
                       j["CustomData"],
                       ZoPlayFabUtils::ReadDate(j, "PurchaseDate", true),
                       {}};
    // Without a number here remainingUses stays empty, which is not the same as 0: the item is
    // then not consumable, and Consume leaves it alone.
    if (j["RemainingUses"].IsNumber()) item.remainingUses = j["RemainingUses"].AsInt();
    return item;
}
ZoPlayFabStoreItem ZoPlayFabStoreItem::Build(const Json& j) {
    // The first empty value sets displayPosition to none in place of the member's default 0, so an
    // item without a number sorts last, not first.
    ZoPlayFabStoreItem item{j["ItemId"].AsText(), j["CustomData"], {}, {}, {}};
    if (j["DisplayPosition"].IsNumber()) item.displayPosition = uint32_t(j["DisplayPosition"].AsInt64());
    // A code that appears twice keeps its last price.
    for (const auto& [code, price] : j["RealCurrencyPrices"].members())
        item.realCurrencyPrices[code] = uint32_t(price.AsInt64());
    for (const auto& [code, price] : j["VirtualCurrencyPrices"].members())
        item.virtualCurrencyPrices[code] = uint32_t(price.AsInt64());
    return item;
}
void ZoPlayFabStore::ForceReOrder() {
    // An exchange sort: each pass brings the lowest remaining position to i. Positions none, 2, 1
    // become 2, none, 1, then 1, none, 2, and the next pass gives 1, 2, none. Writing i + 1 <
    // size() keeps an empty list from wrapping below zero. Items with equal positions may change
    // their order.
    for (size_t i = 0; i + 1 < items.size(); ++i)
        for (size_t j = i + 1; j < items.size(); ++j)
            if (items[j].displayPosition &&
                (!items[i].displayPosition || *items[j].displayPosition < *items[i].displayPosition))
                std::swap(items[i], items[j]);
}
const ZoPlayFabStoreItem* ZoPlayFabStore::GetItem(const std::string& i_ItemId) const {
    for (const auto& item : items)
        if (item.itemId == i_ItemId) return &item;
    return nullptr;
}

void ZoPlayFabInventory::SetLocalCurrency(const std::string& i_Code, int32_t i_Value) {
    // The old value must be read before Set overwrites it. With a balance of 40 and a value of -5
    // the event carries 40 and 0.
    int32_t before = GetCurrency(i_Code), now = std::max(i_Value, 0);
    m_VirtualCurrencies.Set(i_Code, now);
    // The value is stored and the version moved before the event goes out, so a listener that
    // reads the balance finds the new one.
    DataVersion::Move();
    m_OnCurrencyChangedEvent.Raise(i_Code, before, now);
}
// Adds with 64 bits and then clamps, so a balance neither wraps nor falls below zero: 2147483000 +
// 1000 gives 2147483647, and 50 + -80 gives 0.
static int32_t Sum(int64_t a, int64_t b) {
    return int32_t(std::clamp<int64_t>(a + b, 0, INT32_MAX));
}
// A change to an unknown currency is dropped without an event, because there is no balance to
// start from.
void ZoPlayFabInventory::ChangeLocalCurrency(const std::string& i_Code, int32_t i_Delta) {
    if (HasCurrency(i_Code)) SetLocalCurrency(i_Code, Sum(GetCurrency(i_Code), i_Delta));
}
const ZoPlayFabItem* ZoPlayFabInventory::GetItem(const std::string& i_ItemId) const {
    for (const auto& item : m_Items)
        if (item.itemId == i_ItemId) return &item;
    return nullptr;
}
void ZoPlayFabInventory::Consume(const std::string& i_ItemId, int32_t i_ConsumeCount) {
    // Only the first item with this id is looked at. If that one has no use count, nothing
    // happens, even if a later one has.
    auto item = std::find_if(m_Items.begin(), m_Items.end(), [&](const auto& i) { return i.itemId == i_ItemId; });
    if (item == m_Items.end() || !item->isConsumable()) return;
    // Using 5 of 3 remaining gives 0, not -2, and the item is then removed. The removal
    // invalidates pointers that GetItem gave out before.
    item->remainingUses = std::max(*item->remainingUses - i_ConsumeCount, 0);
    if (item->remainingUses == 0) m_Items.erase(item);
}

void ZoPlayFabEconomy::PurchaseItem(const std::string& i_ItemId, const std::string& i_VirtualCurrency, int32_t i_Price,
                                    const std::string& i_CatalogVersion, const std::string& i_StoreId,
                                    OnItems i_OnSuccess, OnError i_OnFail) {
    // No request is sent in this case, and the failure is reported before this method returns.
    if (!m_Initialized) return i_OnFail.CallWithoutError();
    ZoPlayFabManager::PurchaseItemMain(
        i_ItemId, i_VirtualCurrency, i_Price, i_CatalogVersion, i_StoreId,
        [this, i_OnSuccess](const Json& i_Result) {
            // The bought items go both into the inventory and into this list, which the caller
            // gets as its own answer. The price is not taken from the local balance here.
            std::vector<ZoPlayFabItem> bought;
            for (const Json& item : i_Result["Items"].elements())
                if (item.IsObject()) {
                    bought.push_back(ZoPlayFabItem::Build(item));
                    m_Inventory.AddItem(bought.back());
                }
            if (i_OnSuccess) i_OnSuccess(bought);
        },
        i_OnFail);
}
void ZoPlayFabEconomy::ConsumeItem(const std::string& i_ItemId, int32_t i_ConsumeCount, OnDone i_OnSuccess,
                                   OnError i_OnFail) {
    if (!m_Initialized) return i_OnFail.CallWithoutError();
    ZoPlayFabManager::ConsumeItemMain(
        i_ItemId, i_ConsumeCount,
        [=, this](const Json&) {
            // The local count falls only once the backend has agreed, so a failed call leaves the
            // item as it was.
            m_Inventory.Consume(i_ItemId, i_ConsumeCount);
            if (i_OnSuccess) i_OnSuccess();
        },
        i_OnFail);
}
void ZoPlayFabEconomy::UnlockContainerItem(const std::string& i_CatalogVersion, const std::string& i_ContainerId,
                                           OnDone i_OnSuccess, OnError i_OnFail) {
    ZoPlayFabManager::UnlockContainerItemMain(
        i_CatalogVersion, i_ContainerId,
        [this, i_OnSuccess](const Json& i_Result) {
            for (const Json& item : i_Result["GrantedItems"].elements())
                if (item.IsObject()) m_Inventory.AddItem(ZoPlayFabItem::Build(item));
            // These amounts are added to the balances, unlike those in RefreshInventory, which
            // replace them. A granted currency that the inventory does not know yet is skipped by
            // ChangeLocalCurrency.
            for (const auto& [code, amount] : i_Result["VirtualCurrency"].members())
                ChangeLocalCurrency(code, amount.AsInt());
            if (i_OnSuccess) i_OnSuccess();
        },
        i_OnFail);
}
void ZoPlayFabEconomy::RefreshInventory(OnDone i_OnSuccess, OnError i_OnFail) {
    ZoPlayFabManager::GetUserInventoryMain(
        [this, i_OnSuccess](const Json& i_Result) {
            // Cleared only when the answer is there, so a failed refresh keeps the old copy.
            // Without it AddItem would list every item a second time.
            m_Inventory.Clear();
            for (const auto& [code, amount] : i_Result["VirtualCurrency"].members())
                SetLocalCurrency(code, amount.AsInt());
            for (const Json& item : i_Result["Inventory"].elements())
                if (item.IsObject()) m_Inventory.AddItem(ZoPlayFabItem::Build(item));
            if (i_OnSuccess) i_OnSuccess();
        },
        i_OnFail);
}
void ZoPlayFabEconomy::AddCurrency(const std::string& i_CurrencyCode, int32_t i_Amount, OnDone i_OnSuccess,
                                   OnError i_OnFail) {
    if (!m_Initialized) return i_OnFail.CallWithoutError();
    // Shared by both paths below. A Json that is null means nothing was sent, so the balance stays
    // and only success is reported.
    OnResult took = [=, this](const Json& i_Result) {
        if (!i_Result.IsNull()) SetLocalCurrency(i_CurrencyCode, i_Result["Balance"].AsInt());
        if (i_OnSuccess) i_OnSuccess();
    };
    // A negative amount is not sent and succeeds at once, inside this call. An amount of 0 does go
    // to the backend.
    i_Amount < 0 ? took(Json())
                 : ZoPlayFabManager::AddUserVirtualCurrencyMain(i_CurrencyCode, i_Amount, took, i_OnFail);
}
void ZoPlayFabEconomy::SubtractCurrency(const std::string& i_CurrencyCode, int32_t i_Amount, OnDone i_OnSuccess,
                                        OnError i_OnFail) {
    if (!m_Initialized) return i_OnFail.CallWithoutError();
    OnResult took = [=, this](const Json& i_Result) {
        // The backend's balance replaces the local one, so a spend already made locally is not
        // subtracted twice.
        if (!i_Result.IsNull()) SetLocalCurrency(i_CurrencyCode, i_Result["Balance"].AsInt());
        if (i_OnSuccess) i_OnSuccess();
    };
    i_Amount < 0 ? took(Json())
                 : ZoPlayFabManager::SubtractUserVirtualCurrencyMain(i_CurrencyCode, i_Amount, took, i_OnFail);
}
void ZoPlayFabEconomy::ForcedAddCurrency(const std::string& c, int32_t i_Amount) {
    SetLocalCurrency(c, Sum(GetCurrency(c), i_Amount));
}
// The amount is widened before the sign is turned, since the lowest int32_t has no positive
// counterpart in 32 bits.
void ZoPlayFabEconomy::ForcedSubtractCurrency(const std::string& c, int32_t i_Amount) {
    SetLocalCurrency(c, Sum(GetCurrency(c), -int64_t(i_Amount)));
}
void ZoPlayFabEconomy::SetLocalCurrency(const std::string& i_CurrencyCode, int32_t i_Value) {
    if (m_Initialized) m_Inventory.SetLocalCurrency(i_CurrencyCode, i_Value);
}
void ZoPlayFabEconomy::ChangeLocalCurrency(const std::string& i_CurrencyCode, int32_t i_Delta) {
    if (m_Initialized) m_Inventory.ChangeLocalCurrency(i_CurrencyCode, i_Delta);
}

void ZoPlayFabEconomy::RefreshCatalog(const std::string& i_CatalogVersion, OnDone i_OnSuccess, OnError i_OnFail) {
    ZoPlayFabManager::GetCatalogItemsMain(
        i_CatalogVersion,
        [=, this](const Json& i_Result) {
            // The version was copied into the callback, because the caller's string may be gone
            // when the answer comes. A version's first answer creates its catalogue, even if the
            // answer lists no entries.
            ZoPlayFabCatalog& catalog = m_Catalogs[i_CatalogVersion];
            catalog.Clear();
            for (const Json& item : i_Result["Catalog"].elements())
                if (item.IsObject()) catalog.Add(ZoPlayFabCatalogBaseItem::Build(item));
            if (i_OnSuccess) i_OnSuccess();
        },
        i_OnFail);
}
const ZoPlayFabCatalog* ZoPlayFabEconomy::GetCatalogByCatalogVersion(const std::string& i_CatalogVersion) const {
    auto found = m_Catalogs.find(i_CatalogVersion);
    return found == m_Catalogs.end() ? nullptr : &found->second;
}
void ZoPlayFabEconomy::RefreshStore(const std::string& i_StoreId, OnStore i_OnSuccess, OnError i_OnFail) {
    ZoPlayFabManager::GetStoreItemsMain(
        "", i_StoreId,
        [=, this](const Json& i_Result) {
            ZoPlayFabStore& store = m_Stores[i_StoreId];
            // Starts from an empty list, so a second refresh replaces the items instead of
            // appending to them.
            store = {i_StoreId, {}};
            for (const Json& item : i_Result["Store"].elements())
                if (item.IsObject()) store.items.push_back(ZoPlayFabStoreItem::Build(item));
            store.ForceReOrder();
            // The pointer stays valid after the callback, since a std::map does not move its
            // values, but the next refresh of this store changes what it shows.
            if (i_OnSuccess) i_OnSuccess(&store);
        },
        i_OnFail);
}
void ZoPlayFabEconomy::GetOrDownloadStore(const std::string& i_StoreId, OnStore i_OnSuccess, OnError i_OnFail) {
    const ZoPlayFabStore* known = GetStore(i_StoreId);
    // Only a store never loaded is downloaded. A known one is handed over inside this call,
    // however old it is.
    if (!known) return RefreshStore(i_StoreId, std::move(i_OnSuccess), std::move(i_OnFail));
    if (i_OnSuccess) i_OnSuccess(known);
}
const ZoPlayFabStore* ZoPlayFabEconomy::GetStore(const std::string& i_StoreId) const {
    auto found = m_Stores.find(i_StoreId);
    return found == m_Stores.end() ? nullptr : &found->second;
}

} // namespace framework
