/*
 * Ties the stored keys of paints to their fields and looks up one paint of an aircraft.
 */
#include "game/titledata/hangar/paints.h"

namespace game {

void PTD_AircraftsSkin::Skin::Visit(Fields& v) {
    v("id", id);
    v("visible", bVisible);
    v("source", source);
    v("price", price);
}
void PTD_AircraftsSkin::Visit(Fields& v) {
    v("id", aircraftId);
    v("skins", skins);
}
// Null if there is none. The pointer leads into skins and ends with that vector's contents.
const PTD_AircraftsSkin::Skin* PTD_AircraftsSkin::GetSkinById(std::string_view i_Id) const {
    for (const Skin& skin : skins)
        if (skin.id == i_Id) return &skin;
    return nullptr;
}

} // namespace game

template struct framework::Document<game::PTD_AircraftsSkins>;
