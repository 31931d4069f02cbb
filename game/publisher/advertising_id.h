// The advertising id is the number under which advertisers know this machine. A desktop has none, and then nothing is
// told; who brings one is asked whether the player allows it.
#pragma once

#include "game/common/namespace.h"

#include <functional>
#include <string>

namespace game::AdvertisingId {

struct Answer {
    std::string id, error;
    bool bAllowed = false;
};
inline std::function<Answer()> source = [] { return Answer{.error = "a desktop has no such number"}; };

std::string AddressFor(const std::string& i_Url, const std::string& i_App, const std::string& i_Player,
                       const std::string& i_Id);
bool Track(const std::string& i_Player); // false: nothing was told

} // namespace game::AdvertisingId
