// Small things that this machine remembers of one player: what he has looked at, what was shown to him already. Another player on
// the same machine, or the same one at another host, has his own. Each change is on disk at once.
//
//   if (AccountPreferences::Get("calendar_shown") == today) return;
//   AccountPreferences::Set("calendar_shown", today);
//
//   AccountPreferences::Mark("seen_offers", offer.id);                  // a list of ids, of which the newest are kept
//   if (!AccountPreferences::IsMarked("seen_offers", offer.id)) ...
//
// Options of the machine, such as the volume, are Preferences (engine/files/preferences.h).
#pragma once

#include "game/common/namespace.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class AccountPreferences {
public:
    static bool Has(std::string_view i_Key);
    static std::string Get(std::string_view i_Key, std::string_view i_Default = {});
    static int64_t GetInt(std::string_view i_Key, int64_t i_Default = 0); // also of what is no number
    static void Set(std::string_view i_Key, std::string_view i_Value);
    static void SetInt(std::string_view i_Key, int64_t i_Value);
    static void Delete(std::string_view i_Key);

    static std::vector<std::string> GetMarked(std::string_view i_Key); // the oldest first
    static bool IsMarked(std::string_view i_Key, std::string_view i_Id);
    static void Mark(std::string_view i_Key, std::string_view i_Id);

    // At the login: what older versions kept for the whole machine becomes this player's, if it can be his.
    static void TakeOverFromMachine();
};

} // namespace game
