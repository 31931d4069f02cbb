// These words stand beside a button that offers a film.
#pragma once

#include "game/publisher/ads.h"

namespace game::FilmWords {

std::string HowManyAreLeft(AdsPlacementType i_Place); // "2 left today", or when there are more; empty: no limit

} // namespace game::FilmWords
