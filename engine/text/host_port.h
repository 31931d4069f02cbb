// How people and URLs write where a machine is: "friend.example:80", "192.168.0.7", "[2001:db8::7]:80", and without a port also
// "2001:db8::7".
#pragma once

#include <string>
#include <string_view>
#include <utility>

namespace engine {

std::pair<std::string, std::string> SplitHostAndPort(std::string_view i_Text); // without brackets; "": it names no port
std::string HostInUrl(const std::string& i_Host);                              // with brackets where it needs them

} // namespace engine
