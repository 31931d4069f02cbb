#include "game/records/gift_code.h"

#include "engine/text/regex.h"

namespace game {

std::string GiftCode::Clean(const std::string& i_Typed) {
    static const Regex s_Others("[^\\p{L}\\d]");
    return s_Others.Replace(i_Typed, "");
}

} // namespace game
