// Letters to players. There is one way in, for rules of the game, for squadrons, and for whoever runs the host; the player's game
// hears of a letter with its next call. Letters stay 30 days, those with rewards that nobody took 90, and the newest 50 of
// either kind in any case.
//
//   Letters::Post(database, account, {.type = InboxMessage::Type::SquadronPromotion, ...}, call.now);
#pragma once

#include "backend/player/function.h"
#include "game/userdata/profile/inbox.h"

namespace backend::Letters {

// Into what a call holds of the player, or beside it into the file.
void Post(game::Inbox& io_Inbox, game::InboxMessage i_Letter, DateTime i_Now);
void Post(Database& io_Database, const std::string& i_Account, const game::InboxMessage& i_Letter, DateTime i_Now);
void DropOld(game::Inbox& io_Inbox, DateTime i_Now);

// Those that the game writes: for a level, a tier, a season, and after a month away. Each comes once.
void WriteDue(Call& call);
void NoteReturn(DateTime i_LastLogin, Call& call);

// From a terminal beside the running host: a name or "all", the words, and rewards such as "vcp:50". False: something was wrong, and
// the text says what.
bool Write(Database& io_Database, const Content& i_Content, const std::vector<std::string>& i_Words, DateTime i_Now,
           std::string& o_Text);
bool Refund(Database& io_Database, const std::vector<std::string>& i_Words,
            std::string& o_Text); // NAME CURRENCY AMOUNT
bool TakePaint(Database& io_Database, const std::vector<std::string>& i_Words,
               std::string& o_Text); // NAME AIRCRAFT.PAINT

} // namespace backend::Letters
