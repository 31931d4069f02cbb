// Buying the next place in the hangar: asked with its price, paid in the backend, and changed here by the same rule.
#pragma once

#include "game/common/namespace.h"
#include "game/records/prices.h"

#include <functional>
#include <optional>
#include <string>

namespace engine {
class SceneObject;
}

namespace game::SlotPurchase {

struct Offer { // of a slot that is not the player's yet
    Price price;
    std::string condition; // what the player must do before; empty: it can be bought
};
std::optional<Offer> Next(int i_SlotIndex); // none but for the next slot, and not before it may be seen

// Says at the widget what is missing, or asks.
void Ask(int i_SlotIndex, SceneObject* i_Widget, std::function<void()> i_OnBought);

std::string InWords(const Price& i_Price); // "2,000 silver"

} // namespace game::SlotPurchase
