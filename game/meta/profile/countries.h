// These functions name the country that somebody comes from, as profiles and lists show it.
#pragma once

#include "engine/ui/image.h"
#include "game/common/namespace.h"

namespace game::CountryUtility { // by the code of two letters
std::string GetCountryName(const std::string& i_Code);
Ref<Sprite> GetCountryFlagSprite(const std::string& i_Code); // a plain flag for a country without one of its own
} // namespace game::CountryUtility
