// A broken rule says why the backend refuses something, by the name that travels. These are the rules that many
// features share; one that belongs to a feature stands in the header of that feature, like this:
//
//   namespace BrokenRules {
//   inline constexpr const char* WheelEventInactive = "WheelEventInactiveException";
//   }
//
//   throw RuleBroken("The wheel is closed", BrokenRules::WheelEventInactive);             // in the rule
//   if (exception->type == BrokenRules::WheelEventInactive) ...                           // in a screen that needs to know
//
// The player reads the text "refused_" + name, or the one for all.
#pragma once

#include "game/common/namespace.h"

namespace game::BrokenRules {

inline constexpr const char *Unknown = "Unknown", *MultipleDevicesDetected = "MultipleDevicesDetectedException",
                            *TierConstraintNotSatisfied = "TierConstraintNotSatisfiedException",
                            *LimitExceeded = "LimitExceedException", *NotInDateRange = "NotInDateRangeException",
                            *ExpectedValuesNotMatch = "ExpectedValuesNotMatchException";

} // namespace game::BrokenRules
