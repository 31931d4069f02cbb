/*
 * Turns purchases and upgrades for the hangar into backend calls. The purchases go through Ask,
 * which starts the request and wraps the caller's callback, so that the sound comes first and the
 * caller hears of success and failure alike. Changes of equipment are not sent one by one: they
 * wait for the next call, and EquipItem forces one when too many have gathered.
 */
#include "game/requests/equipment_calls.h"

#include "engine/audio/audio_clip.h"
#include "engine/objects/asset.h"
#include "framework/audio/sfx_player.h"
#include "game/common/analytics.h"
#include "game/player/application_context.h"
#include "game/player/notifications.h"
#include "game/player/statistics.h"
#include "game/requests/functions/hangar.h"
#include "game/requests/functions/player.h"
#include "game/requests/request_builder.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

using Callback = IRequest::RequestCompletedDelegate;

// No screen of rewards follows these purchases, so a sound says that they are made.
static RequestPtr Ask(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters, Callback i_Callback) {
    auto onAnswer = [callback = std::move(i_Callback)](IRequest& i_Request) {
        // Only a success has a result, so a refused purchase stays silent; the callback below runs
        // in both cases.
        if (ResponseUtils::GetResult<CloudScriptResult>(i_Request))
            ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>("sounds/ui_confirm").get(), 0.8f);
        if (callback) callback(i_Request);
    };
    return ExecuteAndKeep(
        RequestBuilderHelper::BuildStandardRequest<CloudScriptResult>(i_Function, i_Parameters, std::move(onAnswer)));
}
static Json ParametersOf(const ItemPlace& i_Item) {
    Json parameters = Json::Object({{"aircraftId", i_Item.aircraftId},
                                    {"type", ItemTypeMethods::GetValue(i_Item.type)},
                                    {"itemId", i_Item.itemId}});
    // Only items that sit in a socket have this parameter; for others it is left out rather than
    // sent empty.
    if (!i_Item.socketId.empty()) parameters.Set("socketId", i_Item.socketId);
    return parameters;
}

RequestPtr ItemsPlayfabAPI::BuyItem(const ItemPlace& i_Item, Callback i_Callback) {
    return Ask(PlayFabHandlers::Main::BuyItem, ParametersOf(i_Item), std::move(i_Callback));
}
RequestPtr ItemsPlayfabAPI::PromoteItem(const ItemPlace& i_Item, Callback i_Callback) {
    return Ask(PlayFabHandlers::Main::PromoteItem, ParametersOf(i_Item), std::move(i_Callback));
}

// As counted events name the kind of an item.
static std::string BuildItemType(const ItemPlace& i_Item) {
    switch (i_Item.type) {
        case ItemData::ItemType::ENGINE:
            return "Engine";
        case ItemData::ItemType::FUSELAGE:
            return "Fuselage";
        case ItemData::ItemType::ARMOR:
            return "Armor";
        case ItemData::ItemType::GUN:
            // Whether a gun is a turret is a matter of its socket, not of the gun itself, so the
            // aircraft's sockets are searched. A socket that the aircraft does not have gives an
            // empty name.
            for (const auto& socket : GamePlayFab::Get<PTD_GunSockets>()->GetSocketsByAircraft(i_Item.aircraftId))
                if (socket->id == i_Item.socketId) return socket->bIsTurret ? "OtherGun" : "FrontGun";
            return "";
        case ItemData::ItemType::NONE:
            return "Undefined";
        // Whatever is not named above counts as suspended, also a type that is added later.
        default:
            return "Suspended";
    }
}
RequestPtr ItemsPlayfabAPI::Upgrade(const ItemPlace& i_Item, int32_t i_TargetLevel, Callback i_Callback) {
    Json parameters = ParametersOf(i_Item);
    parameters.Set("targetLevel", i_TargetLevel);
    // Read before the call is made: by the time the callback runs, the player's documents already
    // have the new level. From level 3, a target of 4 is reported as Upgrade and a target of 6 as
    // BulkUpgrade.
    const int owned =
        ItemLines::OwnedLevel(LivePlayer().Depot(i_Item.aircraftId), i_Item.type, i_Item.itemId, i_Item.socketId);
    // i_Item is copied, because the caller's place may be gone when the answer arrives.
    auto report = [i_Item, bOneLevel = i_TargetLevel == owned + 1, i_Callback](IRequest& i_Request) {
        if (ResponseUtils::GetResult<CloudScriptResult>(i_Request))
            GA::NewDesignEventMain({"ITEMDETAIL", bOneLevel ? "Upgrade" : "BulkUpgrade",
                                    std::to_string(ApplicationContext::userMain()->statistics().Level()),
                                    BuildItemType(i_Item), i_Item.itemId});
        if (i_Callback) i_Callback(i_Request);
    };
    return Ask(PlayFabHandlers::Main::UpgradeItem, parameters, report);
}
static constexpr int c_MostWaiting = 30; // changes of equipment
void ItemsPlayfabAPI::EquipItem() {
    // 29 waiting changes stay where they are, the 30th sends them. Until then
    // CloudScriptExecutionLayer::Execute takes them along with whatever call comes next.
    if (BeNotificationUtility::GetNumEquipChanges() >= c_MostWaiting) UserPlayfabAPI::UpdateUserDataChanges();
}

RequestPtr HangarAircraftsPlayfabAPI::BuyHangarSlot(int32_t i_SlotId, bool i_bIsVCConvAllowed, Callback i_Callback) {
    return Ask(PlayFabHandlers::Main::BuySlot,
               Json::Object({{"slotId", i_SlotId}, {"isVCConvAllowed", i_bIsVCConvAllowed}}), std::move(i_Callback));
}

void UserPlayfabAPI::UpdateUserDataChanges() {
    // The call names no parameters, since the waiting entries are added when it is executed. It
    // gets RetryQuitRequestDecorator because these changes are already made in the game, which
    // cannot go on with a backend that does not know them.
    ExecuteAndKeep(LegacyRequestBuilder(PlayFabHandlers::BeNotifications::ForceProcess)
                       .WithShowIndicator(true)
                       .WithBlockingNotifications(true)
                       .WithPauseScheduler(true)
                       .Append(std::make_unique<RetryQuitRequestDecorator>())
                       .Build());
}

} // namespace game
