// Balances are counted here as things are bought and won; with each answer the backend tells what they really are. This
// compares the two, and takes over the backend's where the settings say so.
#pragma once

#include "game/titledata/client_settings.h"

namespace game::CurrencyCheck {

struct Difference {
    std::string id;
    int32_t amount; // here, minus there
};
// Of those that differ. None: the backend has not told since the last call.
std::optional<std::vector<Difference>> Compare();
void Run(const ClientSettings::CurrenciesSettings::ResyncOptions& i_Options);

} // namespace game::CurrencyCheck
