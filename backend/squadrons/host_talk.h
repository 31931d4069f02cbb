// The talk of a player with whoever runs the host. The host opens it for him, the player accepts, and then both write. At home nobody
// would answer, so nobody opens one there.
#pragma once

#include "backend/storage/database.h"
#include "engine/json/json.h"
#include "engine/text/date_time.h"

namespace backend::HostTalk {
using engine::DateTime;
using engine::Json;

constexpr int c_LongestMessage = 500; // UTF-16 units

Json Messages(Database& io_Database, const std::string& i_Account); // as the game reads them
void Write(Database& io_Database, const std::string& i_Account, const std::string& i_Text, bool i_bHost,
           DateTime i_Now);

// From a terminal beside the running host: without a name all talks, with one its messages, and with words an answer, which opens the
// talk when it has to. False: there is no such player.
bool Run(Database& io_Database, const std::vector<std::string>& i_Words, DateTime i_Now, std::string& o_Text);

bool Close(Database& io_Database, const std::vector<std::string>& i_Words,
           std::string& o_Text); // NAME; forgets its words

} // namespace backend::HostTalk
