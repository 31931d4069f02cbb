// A price sign shows a price on any button: the sign of what one pays with, and how much of it.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/common/namespace.h"
#include "game/records/prices.h"

namespace game::PriceSign {

// Silver looks like silver, and gold like gold, unless another colour of the look is asked for: "$bronze".
void Put(AtlasImage* o_Sign, const std::string& i_Icon, const std::string& i_Color = "");
void Show(const Price& i_Price, TextLabel* o_Amount, AtlasImage* o_Sign);

} // namespace game::PriceSign
