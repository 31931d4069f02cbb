#include "game/records/player_name.h"

#include "engine/text/characters.h"
#include "engine/text/regex.h"

namespace game {

std::string PlayerNameRule::Clean(const std::string& i_Typed) {
    static const Regex s_Others("[^\\p{L}\\d_-]");
    return CutUtf16(s_Others.Replace(i_Typed, ""), c_MaxLength);
}
bool PlayerNameRule::IsGood(const std::string& i_Name) {
    return Utf16Length(i_Name) >= c_MinLength && Clean(i_Name) == i_Name;
}

} // namespace game
