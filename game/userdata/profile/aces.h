// The aircraft that the player shows on his page, place by place.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct PUD_Ace {
    std::string id; // of the aircraft; empty: a free place
    void Visit(Fields& v);
    bool operator==(const PUD_Ace&) const = default;
};
struct Aces {
    std::vector<PUD_Ace> aces;
    void Visit(Fields& v);
    bool operator==(const Aces&) const = default;
};
struct PUD_Aces final : UserRecord<Aces> {
    static constexpr const char* c_Key = "AircraftsAces";
    static constexpr size_t c_Places = 5;
    const PUD_Ace* GetAce(int i_Place) const; // none: there is no such place
    // The place of an aircraft; -1: it is none of them.
    int FindPlace(std::string_view i_AircraftId) const;
    void SetAce(int i_Place, const std::string& i_AircraftId); // a place that there is not stays so
};

} // namespace game
