// Talk keeps what is said in a squadron, and what has happened there. The newest hundred stay. The same table holds the
// talk of a player with whoever runs the host: each has a room of his own.
#pragma once

#include "backend/squadrons/squadrons.h"

namespace backend::Talk {

constexpr int c_Kept = 100;

std::string RoomOf(int32_t i_Squadron);
std::string RoomOf(const std::string& i_Account); // with the host

struct Line {
    int64_t player = 0; // who wrote, came, threw out ...
    int64_t other = 0;  // who was thrown out, or the new role
    std::string text;   // what he wrote, or the lobby to which he invites
};
void Add(const std::string& i_Room, game::SquadronChatMessageType i_Type, const Line& i_Line, Database& io_Database,
         DateTime i_Now);
// The same in a squadron, whose members hear of it with their next polls.
void Note(int32_t i_Squadron, game::SquadronChatMessageType i_Type, const Line& i_Line, Database& io_Database,
          DateTime i_Now);

// As this player sees it: without those whom he has reported.
game::SquadronChat Show(const Squadron& i_Squadron, Call& call);

} // namespace backend::Talk
