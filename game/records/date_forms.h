// These forms say how documents store dates and spans of time: the third word in a list of fields, as in
// stored_forms.h.
#pragma once

#include "game/records/stored_forms.h"

namespace game {

// A date as text. None is an empty text.
struct UtcDate {
    DateTime In(const std::string& i_Text) const { return ReadBackendDate(i_Text).As(DateTime::Kind::Utc); }
    std::string Out(DateTime i_Date) const { return i_Date.IsMin() ? "" : WriteBackendDate(i_Date); }
};
// A span of time as text, "1d 2h", which the game holds in seconds.
struct TimeSpanText {
    int32_t In(const std::string& i_Text) const {
        return ZoPlayFabUtils::ReadTimeSpan(Json::Object({{"span", i_Text}}), "span");
    }
    std::string Out(int32_t i_Seconds) const { return std::to_string(i_Seconds) + "s"; }
};

} // namespace game
