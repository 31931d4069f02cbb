// Products of the platform's store: buying one, and having the backend pay what was bought.
#pragma once

#include "game/menu/base/purchase.h"

namespace game::StorePurchases {

void Buy(const PurchasePage& i_Page, const std::string& i_ProductId);
void PayWhatIsOpen(); // the game may have ended between buying and being paid

} // namespace game::StorePurchases
