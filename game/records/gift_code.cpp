/*
 * Reduces a typed gift code to letters and digits, or to nothing when CanBeTyped refuses it.
 */
#include "game/records/gift_code.h"

#include "engine/text/regex.h"
#include "game/records/typed_text.h"

namespace game {

std::string GiftCode::Clean(const std::string& i_Typed) {
    static const Regex s_Others("[^\\p{L}\\d]");
    return CanBeTyped(i_Typed) ? s_Others.Replace(i_Typed, "") : "";
}

} // namespace game
