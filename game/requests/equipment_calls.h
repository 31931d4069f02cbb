// ItemsPlayfabAPI buys for the hangar, by requests that are under way when they are returned. What was bought is in the
// player's documents before the callback runs; a screen that listens to those needs none.
//
//   m_Request = ItemsPlayfabAPI::BuyItem({"fumk2", ItemData::ItemType::GUN, "mg77x8", "g1"});
#pragma once

#include "game/economy/hangar/item_lines.h"
#include "game/requests/request.h"

namespace game {

namespace ItemsPlayfabAPI {

using Callback = IRequest::RequestCompletedDelegate;
RequestPtr BuyItem(const ItemPlace& i_Item, Callback i_Callback = {});
RequestPtr PromoteItem(const ItemPlace& i_Item, Callback i_Callback = {}); // to its next mark
RequestPtr Upgrade(const ItemPlace& i_Item, int32_t i_TargetLevel, Callback i_Callback = {});
// Equipping costs nothing and travels with the next call. Once the change itself was queued (BeNotificationUtility): sends them
// all when too many wait.
void EquipItem();

} // namespace ItemsPlayfabAPI

namespace HangarAircraftsPlayfabAPI {
RequestPtr BuyHangarSlot(int32_t i_SlotId, bool i_bIsVCConvAllowed, IRequest::RequestCompletedDelegate i_Callback = {});
}

namespace UserPlayfabAPI {
void UpdateUserDataChanges(); // sends what waits; the player retries or quits
}

} // namespace game
