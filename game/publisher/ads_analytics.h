// Tells those who count what players do about each step of a film.
#pragma once

#include "game/publisher/ads.h"

namespace game::AdsAnalytics {

void Tell(const AdEvent& i_Event);

} // namespace game::AdsAnalytics
