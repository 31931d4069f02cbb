// Buying the next place in the hangar: asked with its price, and paid in the backend.
#pragma once

#include "game/common/namespace.h"
#include "game/records/prices.h"

#include <optional>
#include <string>

namespace engine {
class SceneObject;
}

namespace game::SlotPurchase {

// A slot that is not the player's yet, and its price.
struct Offer {
    Price price;
    std::string condition; // what the player must do before; empty: it can be bought
};
std::optional<Offer> Next(int i_SlotIndex); // only the next slot is offered, once it may be seen

// Says at the widget what is missing, or asks. Who shows the hangar hears of the new slot.
void Ask(int i_SlotIndex, SceneObject* i_Widget);

std::string InWords(const Price& i_Price); // "2,000 silver"

} // namespace game::SlotPurchase
