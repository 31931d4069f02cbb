/*
 * Reads dates in one of three patterns, picked by the length of the text alone, and writes them
 * with milliseconds.
 */
#include "game/records/stored_forms.h"

namespace game {

DateTime ReadBackendDate(std::string_view i_Text) {
    size_t length = i_Text.size(); // one-digit hours are a character shorter
    // "05/03/2024 14:30:15" has 19 characters, and ".250" makes it 23.
    const char* pattern = length == 18 || length == 19   ? "dd/MM/yyyy H:mm:ss"
                          : length == 22 || length == 23 ? "dd/MM/yyyy H:mm:ss.fff"
                                                         : "dd/MM/yyyy H:mm";
    DateTime date;
    return DateTime::Parse(i_Text, pattern, date) ? date : DateTime::Min();
}
std::string WriteBackendDate(DateTime i_Date) {
    return i_Date.Format("dd/MM/yyyy H:mm:ss.fff");
}

} // namespace game
