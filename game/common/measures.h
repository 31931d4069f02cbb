// These functions write lengths, speeds and weights as the player wants to read them: metric or imperial.
//
//   UnitConversionUtils::GetSpeedKmHString(380, true, "F0");         // "380 km/h", or "205 kn"
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::UnitConversionUtils {

#define MEASURES(X) X(Length) X(NauticalLength) X(SpeedKmH) X(SpeedMS) X(Weight)

#define X(Measure)                           \
    float Get##Measure(float i_Value);       \
    std::string Get##Measure##UnitMeasure(); \
    std::string Get##Measure##String(float i_Value, bool i_bAddUnit, const std::string& i_Format = "F0");
MEASURES(X)
#undef X

std::string WithPercentSign(const std::string& i_Number); // "60%"; the Turkish write "%60"
std::string WithPercentSign(int i_Percents);

} // namespace game::UnitConversionUtils
