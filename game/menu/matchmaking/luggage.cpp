/*
 * Gathers the player's active consumables and server latencies as Json, asking their sources anew
 * at each call.
 */
#include "game/menu/matchmaking/luggage.h"

#include "engine/json/json_fields.h"
#include "game/menu/matchmaking/latency.h"
#include "game/meta/store/consumables.h"

namespace game {

Json Luggage::Consumables() {
    return ToJson(ConsumablesUtility::GetActiveConsumables());
}
Json Luggage::Latencies() {
    return GameLiftAdvancedPing::GetLatenciesMain();
}

} // namespace game
