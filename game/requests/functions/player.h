// Functions of the backend for the player as a whole: who he is, what he starts with, and how he leaves.
#pragma once

#include "game/requests/function_key.h"

namespace game::PlayFabHandlers {

namespace Main {
inline constexpr CloudScriptFunctionKey GetRefreshedPatchedTitleData{"GetRefreshedPatchedTitleData"};
inline constexpr CloudScriptFunctionKey GetPatchedTitleData{"GetPatchedTitleData"};
inline constexpr CloudScriptFunctionKey SynchUser{"SynchUser"};
inline constexpr CloudScriptFunctionKey InitPlayer{"InitPlayer"};
inline constexpr CloudScriptFunctionKey StartDeletePlayer{"StartDeletePlayer", "ERR_START_DELETE"};
inline constexpr CloudScriptFunctionKey StopDeletePlayer{"CancelDeletePlayer", "ERR_STOP_DELETE"};
inline constexpr CloudScriptFunctionKey NotifyAccountLink{"AccountLinking.notifyLinked", "ERR_NOTIFY_LINK"};
inline constexpr CloudScriptFunctionKey NotifyAccountUnlink{"AccountLinking.notifyUnlinked", "ERR_NOTIFY_UNLINK"};
inline constexpr CloudScriptFunctionKey MakeDeviceCode{"AccountLinking.makeDeviceCode", "ERR_DEVICE_CODE"};
inline constexpr CloudScriptFunctionKey UnlinkOtherDevices{"AccountLinking.unlinkOtherDevices", "ERR_UNLINK_DEVICE"};
} // namespace Main

namespace BeNotifications {
inline constexpr CloudScriptFunctionKey ForceProcess{"Handlers.forceProcessNotifications", "ERR_NOTIFICATIONS"};
} // namespace BeNotifications

} // namespace game::PlayFabHandlers
