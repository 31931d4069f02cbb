// Functions of the backend for letters, profiles and talks with the host.
#pragma once

#include "game/requests/function_key.h"

namespace game::PlayFabHandlers {

namespace Main {
inline constexpr CloudScriptFunctionKey GetInboxMessages{"Inbox.getMessages"};
inline constexpr CloudScriptFunctionKey ClaimInboxRewardMessage{"Inbox.claimRewardMessage"};
// The prefix before the dot belongs to the string: it goes out as one name,
// RetentionCalendar.claimStepReward.
inline constexpr CloudScriptFunctionKey RetentionCalendarClaimStepReward{"RetentionCalendar.claimStepReward",
                                                                         "ERR_CLAIM_STEP_REWARD"};
inline constexpr CloudScriptFunctionKey RateUsGrantReward{"RateUsGrantReward", "ERR_RATEUS_GRANT"};
inline constexpr CloudScriptFunctionKey ProcessFerrowActions{"FerrowActions.process", "ERR_FERROW"};
inline constexpr CloudScriptFunctionKey DeepLinksGrantReward{"DeepLinks.grantReward", "ERR_DL"};
inline constexpr CloudScriptFunctionKey ClaimSocialRewards{"Socials.claimSocialRewards"};
inline constexpr CloudScriptFunctionKey ChooseCountry{"Account.chooseCountry"};
// The constant shares only its sense with the string, Support.ask; look for both when tracing a
// call.
inline constexpr CloudScriptFunctionKey AskHost{"Support.ask", "ERR_SUPPORT"};
// Calls the same function as Profile::GetPublicProfile below. Only the error code differs, so a
// change of the string has to be made in both places.
inline constexpr CloudScriptFunctionKey GetProfile{"PublicPlayerProfile.getPublicProfile", "ERR_PUBLIC_PROFILE"};
} // namespace Main

namespace Profile {
// The twin of Main::GetProfile, with ERR_PROFILE instead of ERR_PUBLIC_PROFILE.
inline constexpr CloudScriptFunctionKey GetPublicProfile{"PublicPlayerProfile.getPublicProfile", "ERR_PROFILE"};
} // namespace Profile

namespace VipChat {
inline constexpr CloudScriptFunctionKey Accept{"VipChat.accept", "ERR_VIP_CHAT_ACCEPT"};
// Reading has no error code of its own, unlike accepting and sending around it.
inline constexpr CloudScriptFunctionKey GetMessages{"VipChat.getMessages"};
inline constexpr CloudScriptFunctionKey SendMessage{"VipChat.sendMessage", "ERR_VIP_CHAT_SEND_MESSAGE"};
} // namespace VipChat

} // namespace game::PlayFabHandlers
