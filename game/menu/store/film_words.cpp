/*
 * Words what an ad placement still allows: nothing without a limit, the number left while there
 * are some, and the time until the reset once it is capped.
 */
#include "game/menu/store/film_words.h"

#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"

namespace game {

std::string FilmWords::HowManyAreLeft(AdsPlacementType i_Place) {
    const AdPlacementState state = Ads::GetPlacementState(i_Place);
    if (!state.IsLimited()) return "";
    if (!state.IsCapped()) return QLocalization::Format("market_left_today", state.Left());
    return QLocalization::Format(
        "market_more_in", TimeUtility::GetFormattedDifference(GameTime::utcNowMain(), state.NextResetDateTime()));
}

} // namespace game
