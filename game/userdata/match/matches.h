// The matches that the backend knows the results of and has not yet paid.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct PUD_Match {
    std::string GUID;
    bool bIsOnline = false;
    int32_t matchStartTS = 0, matchEndTS = 0, matchCreatedTS = 0; // s since 1970
    const std::string& GetIdentifier() const { return GUID; }
    void Visit(Fields& v);
    bool operator==(const PUD_Match&) const = default;
};
struct PUD_Matches final : UserList<PUD_Match> {
    static constexpr const char* c_Key = "Matches";
};

} // namespace game
