// A player takes his account along to another machine by a code: good for ten minutes and once, and kept as a digest only.
// Whoever guesses is answered no more after some wrong ones, and cannot tell: every code that opens nothing gets one answer. There
// is no limit for all together: nobody guesses so many letters, and a few strangers would keep everybody on his old machine.
//
//   const std::string code = DeviceCodes::Make(database, account, now);     // shown on the one machine
//   const auto account = codes.Use(database, code, address, now);           // typed on the other
#pragma once

#include "backend/storage/database.h"
#include "backend/storage/hourly_limit.h"
#include "engine/text/date_time.h"

#include <optional>
#include <string>

namespace backend {
using namespace engine;

class DeviceCodes {
public:
    static constexpr int c_SecondsGood = 600;
    static constexpr int c_WrongOnes = 10; // within an hour

    static std::string Make(Database& io_Database, const std::string& i_Account, DateTime i_Now); // the older one ends
    std::optional<std::string> Use(Database& io_Database, const std::string& i_Code, const std::string& i_Sender,
                                   DateTime i_Now);

private:
    HourlyLimit m_Wrong{c_WrongOnes};
};

} // namespace backend
