// The line that this machine really has. Programs that play with others ask for it; everywhere else Web keeps to its usual answers,
// which send nothing.
#pragma once

#include "engine/web/web.h"

#include <string_view>

namespace engine {

void UseRealLine(); // from now on, for Web::reachability and Web::echo

// The system's own tables, /proc/net/route and /proc/net/ipv6_route: where what is meant for the outside leaves the machine.
Web::Reachability ReachabilityFrom(std::string_view i_Routes, std::string_view i_Ipv6Routes);

// Somebody who refuses has answered too. Nobody within five seconds: done, with -1 ms.
std::shared_ptr<Web::Echo> AskForEcho(const std::string& i_NumericAddress, int i_Port = 443);

} // namespace engine
