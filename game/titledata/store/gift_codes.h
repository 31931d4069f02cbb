// This document says to which versions of the game gift codes are offered, row by row from the oldest version on:
//
//   [{"clientVersion": "", "visibleLinux": "true"}, {"clientVersion": "1.5", "visibleLinux": "false"}]
//
// The codes themselves stay with the backend.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct GiftCodesVersion {
    std::string clientVersion; // the first one that it holds for; empty: all
    bool bVisible = false;     // where a row names only other systems, what holds for Android holds here
    const std::string& GetIdentifier() const { return clientVersion; }
    void Parse(const Json& i_Json);
};
struct PTD_GiftCodesConfig final : TitleList<GiftCodesVersion> {
    static constexpr const char* c_Key = "GiftCodesConfig";
    bool AreVisibleFor(std::string_view i_ClientVersion) const; // the last row that holds for it decides
};

namespace GiftCodesUtility {
bool AreGiftCodesActiveForCurrentClientVersion();
}

} // namespace game
