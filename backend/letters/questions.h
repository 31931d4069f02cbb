// Questions keeps what players ask whoever runs the host, at most five times a day. He reads it from a terminal, beside
// what they reported in their squadrons, and answers with a letter, which takes the question off his list.
#pragma once

#include "backend/player/function.h"

namespace backend::Questions {

void Ask(const std::string& i_Text, const std::string& i_Machine, Call& call); // with what he plays
std::string List(Database& io_Database);                                       // the oldest first, which wait longest
void NoteAnswer(Database& io_Database, const std::string& i_Account);

} // namespace backend::Questions
