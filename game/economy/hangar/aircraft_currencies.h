// Tokens, cards and blueprints of aircraft. Enough blueprints build the aircraft.
#pragma once

#include "game/economy/player_state.h"
#include "game/userdata/store/currencies.h"

namespace game {

namespace AircraftCurrencyUtility {

inline PUD_AircraftCurrencies& GetAircraftCurrencies(PlayerState& p = LivePlayer()) {
    return p.Get<PUD_AircraftCurrencies>();
}
inline int32_t GetTokens() {
    return GetAircraftCurrencies().tokens;
}
int32_t GetAircraftCards(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
// What all that is still open on it would take, by the tables of now: an update may have added levels.
int32_t GetAircraftRemainingCards(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
void CorrectRemainingCards(PlayerState& p); // the numbers that stand in the document
int32_t GetAircraftBlueprints(const std::string& i_AircraftId, PlayerState& p = LivePlayer());

void AddTokens(int32_t i_Amount, PlayerState& p);
void AddCards(const std::string& i_AircraftId, int32_t i_Amount, PlayerState& p);
// Only for an aircraft of an open tier that the player lacks and that is there by now. The last ones build it.
void AddBlueprints(const std::string& i_AircraftId, int32_t i_Amount, PlayerState& p);
bool CanUseBlueprints(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
bool CanEarnBlueprints(PlayerState& p = LivePlayer()); // is there any such aircraft?

// The aircraft itself, with its first items mounted. Cards that were won before stay.
void AddAircraft(const std::string& i_AircraftId, PlayerState& p);

} // namespace AircraftCurrencyUtility

} // namespace game
