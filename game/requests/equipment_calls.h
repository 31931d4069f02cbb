// What the hangar buys. The backend decides; equipping costs nothing and travels with the next call.
//
//   ItemsPlayfabAPI::BuyItem({"fumk2", ItemData::ItemType::GUN, "mg77x8", "g1"}, [](const Json& i_Result) { ... }, {});
#pragma once

#include "game/requests/execution_layer.h"
#include "game/titledata/hangar/item_data.h"

namespace game {

namespace ItemsPlayfabAPI {

struct ItemAPI {
    std::string aircraftID;
    ItemData::ItemType type = ItemData::ItemType::NONE;
    std::string itemID, socketID; // no socket: an engine, a fuselage, an armor
};
void BuyItem(const ItemAPI& i_Item, OnScriptSuccess i_OnSuccess, OnScriptFailure i_OnFailure);
void PromoteItem(const ItemAPI& i_Item, OnScriptSuccess i_OnSuccess, OnScriptFailure i_OnFailure); // to its next mark
void Upgrade(const ItemAPI& i_Item, int32_t i_TargetLevel, OnScriptSuccess i_OnSuccess, OnScriptFailure i_OnFailure);
// Once the change itself was queued (BeNotificationUtility): sends them all when too many wait.
void EquipItem(std::function<void()> i_OnSuccess);

} // namespace ItemsPlayfabAPI

namespace HangarAircraftsPlayfabAPI {
void BuyHangarSlot(int32_t i_SlotId, bool i_bIsVCConvAllowed, OnScriptSuccess i_OnSuccess, OnScriptFailure i_OnFailure);
}

namespace UserPlayfabAPI {
void UpdateUserDataChanges(std::function<void()> i_OnSuccess); // sends what waits; the player retries or quits
}

} // namespace game
