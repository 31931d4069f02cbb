// Accounts whose owners wanted them gone. Nobody has to come back for that: anybody's login looks for them.
#pragma once

#include "backend/player/function.h"

namespace backend::Deletions {

void CarryOutDue(Database& io_Database, DateTime i_Now);

} // namespace backend::Deletions
