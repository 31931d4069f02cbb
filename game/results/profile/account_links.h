// These are the answers of the functions that are about the ways into an account.
#pragma once

#include "game/records/broken_rules.h"
#include "game/results/cloudscript_result.h"

namespace game {

namespace BrokenRules {
inline constexpr const char* LinkMissing = "LinkMissingException"; // or it is still there, where it should be gone
}

struct MakeDeviceCodeResult : CloudScriptResult {
    std::string code; // as it is shown
    int32_t secondsGood = 0;
    void Visit(Fields& v) {
        v("code", code);
        v("secondsGood", secondsGood);
    }
};
struct UnlinkOtherDevicesResult : CloudScriptResult {};

} // namespace game
