// InboxUtility knows what is new among the player's letters. He has seen all that came before the newest one which lay
// there when he last looked.
#pragma once

#include "game/userdata/profile/inbox.h"

namespace game {

namespace BrokenRules {
inline constexpr const char* RewardMessageExpired = "RewardMessageExpiredException";
}

namespace InboxUtility {
int GetNotificationCounter(); // letters that came since
DateTime GetLastViewDate();
void UpdateLastViewDate();
std::vector<InboxMessage> GetLetters();               // the newest first
std::string GetTitle(const InboxMessage& i_Letter);   // in the player's language
std::string GetMessage(const InboxMessage& i_Letter); // likewise, where it is no text of somebody's own
} // namespace InboxUtility

} // namespace game
