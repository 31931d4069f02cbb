#include "game/requests/equipment_calls.h"

#include "game/app/common_popups.h"
#include "game/player/notifications.h"
#include "game/requests/functions.h"

namespace game {

static Json ParametersOf(const ItemsPlayfabAPI::ItemAPI& i_Item) {
    Json parameters = Json::Object({{"aircraftId", i_Item.aircraftID},
                                    {"type", ItemTypeMethods::GetValue(i_Item.type)},
                                    {"itemId", i_Item.itemID}});
    if (!i_Item.socketID.empty()) parameters.Set("socketId", i_Item.socketID);
    return parameters;
}

void ItemsPlayfabAPI::BuyItem(const ItemAPI& i_Item, OnScriptSuccess i_OnSuccess, OnScriptFailure i_OnFailure) {
    CloudScriptExecutionLayer::ExecuteCloudScriptMain(PlayFabHandlers::Main::BuyItem, ParametersOf(i_Item),
                                                      std::move(i_OnSuccess), std::move(i_OnFailure));
}
void ItemsPlayfabAPI::PromoteItem(const ItemAPI& i_Item, OnScriptSuccess i_OnSuccess, OnScriptFailure i_OnFailure) {
    CloudScriptExecutionLayer::ExecuteCloudScriptMain(PlayFabHandlers::Main::PromoteItem, ParametersOf(i_Item),
                                                      std::move(i_OnSuccess), std::move(i_OnFailure));
}
void ItemsPlayfabAPI::Upgrade(const ItemAPI& i_Item, int32_t i_TargetLevel, OnScriptSuccess i_OnSuccess,
                              OnScriptFailure i_OnFailure) {
    Json parameters = ParametersOf(i_Item);
    parameters.Set("targetLevel", i_TargetLevel);
    CloudScriptExecutionLayer::ExecuteCloudScriptMain(PlayFabHandlers::Main::UpgradeItem, parameters,
                                                      std::move(i_OnSuccess), std::move(i_OnFailure));
}
static constexpr int c_MostWaiting = 30; // changes of equipment
void ItemsPlayfabAPI::EquipItem(std::function<void()> i_OnSuccess) {
    if (BeNotificationUtility::GetNumEquipChanges() >= c_MostWaiting)
        UserPlayfabAPI::UpdateUserDataChanges(std::move(i_OnSuccess));
    else if (i_OnSuccess)
        i_OnSuccess();
}

void HangarAircraftsPlayfabAPI::BuyHangarSlot(int32_t i_SlotId, bool i_bIsVCConvAllowed, OnScriptSuccess i_OnSuccess,
                                              OnScriptFailure i_OnFailure) {
    CloudScriptExecutionLayer::ExecuteCloudScriptMain(
        PlayFabHandlers::Main::BuySlot, Json::Object({{"slotId", i_SlotId}, {"isVCConvAllowed", i_bIsVCConvAllowed}}),
        std::move(i_OnSuccess), std::move(i_OnFailure));
}

void UserPlayfabAPI::UpdateUserDataChanges(std::function<void()> i_OnSuccess) {
    constexpr const CloudScriptFunctionKey& c_Function = PlayFabHandlers::BeNotifications::ForceProcess;
    CloudScriptExecutionLayer::ExecuteCloudScriptMain(
        c_Function, {},
        [i_OnSuccess](const Json&) {
            if (i_OnSuccess) i_OnSuccess();
        },
        [i_OnSuccess](const CloudScriptError&) {
            CommonPopups::ShowErrorPopupRetryQuit(c_Function.errorCategory, "GENERIC", "",
                                                  [i_OnSuccess] { UpdateUserDataChanges(i_OnSuccess); });
        },
        true, true);
}

} // namespace game
