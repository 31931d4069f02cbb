// Sets of bonuses that a featured mode or a chest brings: each a kind, whose text the player reads, and how much of it.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct PTD_Bonus {
    struct Bonus {
        std::string type, value; // "Experience", "50%"
        void Visit(Fields& v);
    };
    std::string id;
    std::vector<Bonus> bonuses;
    void Visit(Fields& v);
};
struct PTD_Bonuses final : TitleList<PTD_Bonus> {
    static constexpr const char* c_Key = "Bonuses";
};

namespace BonusesUtility {
std::string GetText(const std::string& i_SetId);                // a line for each
float GetPart(const PTD_Bonus* i_Set, std::string_view i_Type); // "25%" is 0.25; none: 0
} // namespace BonusesUtility

} // namespace game
