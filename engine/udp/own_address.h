// This function answers under which address other machines of the same network reach this one: "192.168.0.7". Empty
// without a network.
#pragma once

#include <string>

namespace engine {

std::string OwnAddress();

} // namespace engine
