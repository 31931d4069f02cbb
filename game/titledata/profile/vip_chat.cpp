/*
 * Ties the chat's settings to their stored names; a new setting needs a line here to be filled.
 */
#include "game/titledata/profile/vip_chat.h"

namespace game {

void VipChatConfig::Visit(Fields& v) {
    v("agentAvatarId", agentAvatarId);
    v("pollingIntervalMs", pollingIntervalMs);
    v("messageInputMaxLength", messageInputMaxLength);
    v("displayedMessageMaxLength", displayedMessageMaxLength);
    v("termsAndConditionsUrl", termsAndConditionsUrl);
}

} // namespace game
