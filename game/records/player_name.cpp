/*
 * Strips typed names to the permitted characters; IsGood accepts only what Clean would leave
 * unchanged.
 */
#include "game/records/player_name.h"

#include "engine/text/characters.h"
#include "engine/text/regex.h"
#include "game/records/typed_text.h"

namespace game {

std::string PlayerNameRule::Clean(const std::string& i_Typed) {
    if (!CanBeTyped(i_Typed)) return "";
    static const Regex s_Others(std::string("[^\\p{L}\\d_-]|[") + c_Unseen + "]");
    // Cut last, so that removed characters do not use up the length.
    return CutUtf16(s_Others.Replace(i_Typed, ""), c_MaxLength);
}
bool PlayerNameRule::IsGood(const std::string& i_Name) {
    // Refuses "guest12" and "guest-a1f", but not "guesta1".
    static const Regex s_Nameless("^guest([_-]*[0-9]*|[_-]+[0-9a-f]+)$", true);
    return Utf16Length(i_Name) >= c_MinLength && Clean(i_Name) == i_Name && !s_Nameless.IsMatch(i_Name);
}

} // namespace game
