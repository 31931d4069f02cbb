// All of a siege happens in a network of its own, which no other program on this machine sees and which ends with it. There this
// machine has as many addresses as are needed to be a crowd.
#pragma once

#include <string>

namespace OwnNetwork {

std::string Enter();                        // first of all, before there are threads. What went wrong; empty: nothing
bool AddAddress(const std::string& i_Long); // numeric, of IPv6; those that begin with 127 are there
constexpr const char* c_Guest = "2001:db8:1::1"; // a house that only wants to play

} // namespace OwnNetwork
