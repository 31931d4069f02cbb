/*
 * Keeps the aces as a list addressed by place, counted from 0.
 */
#include "game/userdata/profile/aces.h"

namespace game {

void PUD_Ace::Visit(Fields& v) {
    v("id", id);
}
void Aces::Visit(Fields& v) {
    v("aces", aces);
}
const PUD_Ace* PUD_Aces::GetAce(int i_Place) const {
    return i_Place < 0 || size_t(i_Place) >= aces.size() ? nullptr : &aces[size_t(i_Place)];
}
// An empty id gives -1 even if a place holds an empty one.
int PUD_Aces::FindPlace(std::string_view i_AircraftId) const {
    for (size_t place = 0; place < aces.size(); ++place)
        if (!i_AircraftId.empty() && aces[place].id == i_AircraftId) return int(place);
    return -1;
}
void PUD_Aces::SetAce(int i_Place, const std::string& i_AircraftId) {
    // GetAce checks the range, so a place outside the list changes nothing and the list never
    // grows here.
    if (GetAce(i_Place)) Change([&](Aces& o_Aces) { o_Aces.aces[size_t(i_Place)].id = i_AircraftId; });
}

} // namespace game

template struct framework::Document<game::PUD_Aces>;
