// The options that a player can change in the middle of a match. Each is stored at once, and felt at once: whoever shows
// them walks the table, and tells here what was changed.
//
//   for (const MatchOption& option : MatchOptions::All()) ShowRow(option.name, option.Get());
//   MatchOptions::Change(*client, "VolumeMusic", 0.4f);
#pragma once

#include "game/common/namespace.h"

#include <span>
#include <string_view>

namespace game {

class GameModeClient;

struct MatchOption {
    std::string_view name;
    int choices; // 2: off or on, 3: the number of a method, 0: an amount
    float (*Read)(const GameModeClient* i_Client);
    void (*Set)(float);                                     // into the store; none: it is gone with the match
    void (*Apply)(GameModeClient& i_Client, float i_Value); // to the running match; none: it is read where it is used
    float low = 0, high = 1;                                // of an amount
    float Get(const GameModeClient* i_Client = nullptr) const { return Read(i_Client); }
};

namespace MatchOptions {
std::span<const MatchOption> All();
std::span<const MatchOption>
Tuning(); // for developers: of the aircraft that the player flies, and of all who fly by themselves
std::span<const MatchOption> NextMatch(); // for developers: how well others fly in the next matches at home
const MatchOption* Find(std::string_view i_Name);
bool IsOffered(std::string_view i_Name); // false: what the player chose would not stand
bool Change(GameModeClient& i_Client, std::string_view i_Name, float i_Value); // false: there is no such option
} // namespace MatchOptions

} // namespace game
