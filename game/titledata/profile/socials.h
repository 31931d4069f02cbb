// Pages elsewhere on which people talk about the game. It ships with none; a host names his in content/documents/profile/Socials.json.
#pragma once

#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_Social {
    std::string id;
    bool bEnabled = false;
    std::vector<Reward> rewards; // once, for whoever visits it
    std::string icon, url;       // the icon: a shape, such as "icon letter"
    std::string name;            // of a host, who cannot add texts to the game
    void Visit(Fields& v);
};
struct PTD_Socials final : TitleList<PTD_Social> {
    static constexpr const char* c_Key = "Socials";
};

} // namespace game
