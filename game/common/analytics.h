// GA tells what players do, in words that can be counted: "MAINMENU:Battle:12". Who hears them is the service
// Analytics.
//
//   GA::NewDesignEventMain({"PLANESLOT", "Buy", std::to_string(slot), std::to_string(level)});
#pragma once

#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace game {

struct GA {
    static void SetExternalUserIdMain(const std::string& i_Id);
    static void NewDesignEventMain(const std::vector<std::string>& i_Parts);      // empty parts are left out
    static std::string BuildDesignEvent(const std::vector<std::string>& i_Parts); // at most 5 parts of 64 characters
};

} // namespace game
