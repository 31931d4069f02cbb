/*
 * Cleans what a player typed with regular expressions that are built once, on first use. Each
 * function gives an empty text for input that is too long to look at, and otherwise takes out what
 * its pattern excludes.
 */
#include "game/records/squadron_texts.h"

#include "engine/text/characters.h"
#include "engine/text/regex.h"
#include "engine/text/text.h"
#include "game/records/player_name.h"
#include "game/records/typed_text.h"

namespace game {

static std::string JoinBlanks(const std::string& i_Text) {
    static const Regex s_Blanks("\\s+");
    return s_Blanks.Replace(i_Text, " ");
}
std::string SquadronTexts::CleanName(const std::string& i_Typed) {
    if (!CanBeTyped(i_Typed)) return "";
    static const Regex s_Others(std::string("[^\\p{L}\\p{M}\\d\\s_-]|[") + PlayerNameRule::c_Unseen + "]");
    return JoinBlanks(s_Others.Replace(i_Typed, "")); // blanks around what was taken out become one, too
}
std::string SquadronTexts::CleanDescription(const std::string& i_Typed) {
    if (!CanBeTyped(i_Typed)) return "";
    static const Regex s_Others("[^\\p{L}\\p{M}\\d\\s,.!?;:_-]");
    return JoinBlanks(s_Others.Replace(i_Typed, ""));
}
std::string SquadronTexts::CleanMessage(const std::string& i_Typed) {
    if (!CanBeTyped(i_Typed)) return "";
    static const Regex s_Breaks("[\\s\\x{2028}\\x{2029}]+");
    static const Regex s_Unseen("[\\p{Cc}\\x{200E}\\x{200F}\\x{202A}-\\x{202E}\\x{2066}-\\x{2069}\\x{061C}\\x{FEFF}]");
    // s_Breaks has to run first, because a line feed is a control character too: a and b on two
    // lines become "a b", but would become "ab" if s_Unseen took the break.
    return std::string(Trim(s_Unseen.Replace(s_Breaks.Replace(i_Typed, " "), "")));
}

} // namespace game
