// Fame is what seasons leave behind: a currency of its own.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct Fame {
    int32_t value = 0;
    void Visit(Fields& v);
    bool operator==(const Fame&) const = default;
};
struct PUD_Fame final : UserRecord<Fame> {
    static constexpr const char* c_Key = "Fame";
};

} // namespace game
