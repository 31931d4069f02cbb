/*
 * Joins the parts of an event with colons, within fixed limits, and hands the result to the
 * Analytics service.
 */
#include "game/common/analytics.h"

#include "engine/services/services.h"
#include "engine/text/characters.h"
#include "engine/text/log.h"
#include "framework/core/strings.h"

namespace game {

void GA::SetExternalUserIdMain(const std::string& i_Id) {
    Services::Get<Analytics>().SetUser(i_Id);
}

std::string GA::BuildDesignEvent(const std::vector<std::string>& i_Parts) {
    constexpr size_t c_MaxParts = 5, c_MaxLength = 64; // more than that no service takes
    if (i_Parts.size() > c_MaxParts)
        Log::Warning("[GA] Design event with more than {} sequences. Truncated.", c_MaxParts);
    std::string event;
    // The limit counts empty parts too, though they are left out afterwards: {"A", "", "B", "C",
    // "D", "E"} gives "A:B:C:D".
    for (size_t i = 0; i < std::min(i_Parts.size(), c_MaxParts); ++i) {
        std::string part = i_Parts[i];
        // Length is counted in UTF-16 units, not in the bytes of the string.
        if (size_t length = Utf16Length(part); length > c_MaxLength) {
            Log::Warning("[GA] Design event sequence clamped. Original was: {} ({})", part, length);
            part = QStringFunctionLibrary::Truncate(part, c_MaxLength);
        }
        // The colon is added only after earlier text, so none stands in front or twice in a row.
        if (!part.empty()) event += (event.empty() ? "" : ":") + part;
    }
    return event;
}
void GA::NewDesignEventMain(const std::vector<std::string>& i_Parts) {
    const std::string event = BuildDesignEvent(i_Parts);
    // Nothing is sent if all parts were empty.
    if (!event.empty()) Services::Get<Analytics>().Event(event);
}

} // namespace game
