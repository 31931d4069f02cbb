// Balances come with each answer of the backend, and nothing else should change them. This finds whatever did, and takes over
// the backend's where the settings say so.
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
