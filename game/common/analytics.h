// What players do, told in words that can be counted: "MAINMENU:Battle:12". Each event is logged; where a service for such
// events was handed in, it hears of them too.
//
//   GA::NewDesignEventMain({"PLANESLOT", "Buy", std::to_string(slot), std::to_string(level)});
#pragma once

#include "game/common/namespace.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

class AnalyticsService {
public:
    virtual ~AnalyticsService() = default;
    virtual void SendDesignEvent(const std::string& i_Event) = 0;
    virtual void SetExternalUserId(const std::string& i_Id) = 0;
};

struct GA {
    static void SetService(std::shared_ptr<AnalyticsService> i_Service);
    static void SetExternalUserIdMain(const std::string& i_Id);
    static void NewDesignEventMain(const std::vector<std::string>& i_Parts);      // empty parts are left out
    static std::string BuildDesignEvent(const std::vector<std::string>& i_Parts); // at most 5 parts of 64 characters
};

} // namespace game
