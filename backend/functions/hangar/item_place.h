// The item that a call is about, as all functions of the workshop name it.
#pragma once

#include "backend/player/function.h"
#include "game/economy/hangar/workshop.h"

namespace backend {

inline game::ItemPlace ItemPlaceOf(const Json& i_Parameters) {
    using ItemType = game::ItemData::ItemType;
    game::ItemPlace place{i_Parameters["aircraftId"].AsText(), ItemType::NONE, i_Parameters["itemId"].AsText(),
                          i_Parameters["socketId"].AsText()};
    for (int type = int(ItemType::ENGINE); type <= int(ItemType::ARMAMENT); ++type)
        if (i_Parameters["type"].AsText() == game::ItemTypeMethods::GetValue(ItemType(type)))
            place.type = ItemType(type);
    game::Expect(place.type != ItemType::NONE, "There is no such kind of item");
    return place;
}

} // namespace backend
