// Consumables make an aircraft better for one match. The player owns some of each kind and switches on what the next match
// uses up; what was switched on stays chosen for the match after it, as long as some are left.
//
//   for (const ConsumableKind& kind : ConsumableKind::All())
//       if (ConsumablesUtility::IsActive(kind)) Show(ConsumablesUtility::GetActiveInfo(kind));
#pragma once

#include "game/app/match_modules.h"
#include "game/economy/player_state.h"
#include "game/player/owned_aircraft.h"
#include "game/titledata/store/goods.h"
#include "game/userdata/store/currencies.h"

namespace game {

namespace ConsumablesUtility {

bool AreAccessible();
int GetCount(const ConsumableKind& i_Kind);
// Of the changes that it brings to an aircraft: 0.15 is 15 %. Emergency power and the evasive roll are the aircraft's own.
float GetModifiersAvg(const ConsumableKind& i_Kind);

// In the player's language.
std::string GetName(const ConsumableKind& i_Kind);
std::string GetInfo(const ConsumableKind& i_Kind);
std::string GetActiveInfo(const ConsumableKind& i_Kind);

// Emergency power wants an engine that has it, the evasive roll a fuselage.
bool CanAircraftActivate(const ConsumableKind& i_Kind, const data::Aircraft& i_Aircraft);
bool CanBeActivatedWithCurrentHangar(const ConsumableKind& i_Kind); // by any aircraft in a slot

// What the next match uses. Both leave the choice in the preferences, so that it outlives the game.
bool IsActive(const ConsumableKind& i_Kind);
void SetActive(const ConsumableKind& i_Kind, bool i_bActive);
void ActivateOnceHeld(const ConsumableKind& i_Kind); // who buys some wants to use them
void SetupConsumablesModule(); // what was chosen and still can be; when the menu is entered, and when something changed
ActiveConsumables GetActiveConsumables();

// A pack in the store is shown as the kind of which it holds most; none for an empty one.
const ConsumableKind* GetDominantKind(const PTD_ConsumablesStoreEntry& i_Pack);
std::string SignOfPack(const std::string& i_Id); // for an icon

// A match has begun: one of each active kind is used up.
void Consume(const ActiveConsumables& i_Active, PlayerState& io_Player);
inline auto& onConsumablesChangedEvent() {
    return GamePlayFab::Get<PUD_Consumables>()->onChangedEvent();
}

} // namespace ConsumablesUtility

} // namespace game
