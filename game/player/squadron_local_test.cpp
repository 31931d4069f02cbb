#include "game/player/squadron_local.h"

#include <gtest/gtest.h>

namespace game {

static SquadronChat Say(const char* i_Text) {
    SquadronChat chat;
    chat.messages.push_back({.type = SquadronChatMessageType::PlayerMessage, .playerId = 7, .message = i_Text});
    return chat;
}

// Between two polls somebody is invited, and writes a message himself. The answer to that has the talk alone.
TEST(SquadronLocal, StillAsksForAllAfterItsOwnMessage) {
    SquadronLocal squadron;
    GetSquadronChatResult poll;
    poll.revision = 10;
    poll.chat = Say("first");
    squadron.Take(poll);
    SendSquadronMessageResult sent;
    sent.revision = 12;
    sent.chat = Say("mine");
    squadron.Take(sent);
    EXPECT_EQ(squadron.chat().messages.back().message, "mine");
    EXPECT_EQ(squadron.revision(), 10) << "the invitation came with 11";

    poll.revision = 11; // overtaken on its way: what he wrote must not vanish again
    squadron.Take(poll);
    EXPECT_EQ(squadron.chat().messages.back().message, "mine");
    EXPECT_EQ(squadron.revision(), 10);
    poll.revision = 12;
    poll.chat = Say("mine");
    squadron.Take(poll);
    EXPECT_EQ(squadron.revision(), 12);
}

} // namespace game
