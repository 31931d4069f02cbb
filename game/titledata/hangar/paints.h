// The paints of each aircraft: what they cost, and where those come from that are not for sale.
#pragma once

#include "game/records/prices.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_AircraftsSkin {
    struct Skin {
        std::string id, source;
        bool bVisible = false;      // also for who lacks it
        std::optional<Price> price; // of nothing: it is free
        void Visit(Fields& v);
    };
    std::string aircraftId;
    std::vector<Skin> skins;
    const Skin* GetSkinById(std::string_view i_Id) const;
    bool IsKept() const { return !aircraftId.empty(); }
    void Visit(Fields& v);
};
struct PTD_AircraftsSkins final : TitleList<PTD_AircraftsSkin> {
    static constexpr const char* c_Key = "AircraftsSkins";
};

} // namespace game
