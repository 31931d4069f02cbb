/*
 * Answers questions about slots and aircraft from the player's documents, and passes their changes
 * on as events. Only the Aircraft objects are kept here, made when first asked for. A change does
 * not write to the documents directly: it goes out as a notification, which alters them, and that
 * comes back through the listeners set in CacheData.
 */
#include "game/player/hangar.h"

#include "game/common/analytics.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/equipment_utility.h"
#include "game/economy/hangar/tiers.h"
#include "game/player/application_context.h"
#include "game/player/notifications.h"
#include "game/player/novelties.h"
#include "game/player/statistics.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

namespace game::data {

void Hangar::CacheData() {
    // Dropping the old subscriptions first keeps a second login from hearing each change twice.
    m_WhileLoggedIn.Stop();
    m_WhileLoggedIn.To(GamePlayFab::Get<PUD_Hangar>()->onChangedEvent(),
                       [this](const std::string&, const PUD_Slot& i_Before, const PUD_Slot& i_After) {
                           // A newly opened slot is reported with the same record before and
                           // after, whereas an assignment shows two different ones.
                           const bool bNew = i_Before == i_After; // a slot begins free
                           const int level = ApplicationContext::userMain()->statistics().Level();
                           // Analytics hears only of slots that were free before. Replacing one
                           // aircraft by another raises the assigned event, but sends no entry.
                           if (i_Before.aircraft.empty())
                               GA::NewDesignEventMain({"PLANESLOT", bNew ? "Buy" : "Equip", std::to_string(i_After.id),
                                                       std::to_string(level)});
                           (bNew ? m_OnHangarSlotUnlockedEvent : m_OnHangarSlotAssignedEvent).Raise(i_After.id);
                       });
    m_WhileLoggedIn.To(GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->onChangedEvent(),
                       [this](const std::string& i_Id, const PUD_OwnedAircraftInfo&, const PUD_OwnedAircraftInfo&) {
                           NewAircrafts::Mark(i_Id);
                           m_OnInactiveAircraftAddedEvent.Raise(i_Id);
                       });
    m_WhileLoggedIn.To(AircraftTierUtility::onHighestUnlockedTierChangedEvent(),
                       [](const UnlockedTiers&, const UnlockedTiers& i_Now) {
                           AircraftTierUtility::PlayerPref_SetNewUnlockedTier(i_Now.highestUnlockedTier);
                       });
}
void Hangar::Restart() {
    m_WhileLoggedIn.Stop();
    // This destroys the Aircraft objects, so pointers that GetAircraftById gave out must not be
    // used after a restart.
    m_Aircrafts.clear();
    m_OnHangarSlotUnlockedEvent = {};
    m_OnHangarSlotAssignedEvent = {};
    m_OnInactiveAircraftAddedEvent = {};
}

Aircraft* Hangar::GetAircraftById(const std::string& i_AircraftId) const {
    PUD_AircraftDepot* depot = User::GetAircraftDepot(i_AircraftId);
    PUD_AircraftEquip* equip = User::GetAircraftEquip(i_AircraftId);
    // The documents are checked on each call, before the kept object is looked up. An aircraft
    // whose records are no longer valid is therefore null even if it was made earlier.
    if (!depot || !equip || !depot->IsValid() || !equip->IsValid()) return nullptr;
    std::unique_ptr<Aircraft>& aircraft = m_Aircrafts[i_AircraftId];
    if (!aircraft) aircraft = std::make_unique<Aircraft>(*depot, *equip);
    return aircraft.get();
}

std::optional<Hangar::Slot> Hangar::GetHangarSlotData(int i_SlotId) const {
    auto slot = GamePlayFab::Get<PUD_Hangar>()->GetSlotById(i_SlotId);
    if (!slot) return {};
    return Slot{slot->id, slot->aircraft, GetAircraftById(slot->aircraft)};
}
std::vector<std::string> Hangar::GetHangarAircraftIDs() const {
    std::vector<std::string> ids;
    for (const auto& slot : *GamePlayFab::Get<PUD_Hangar>()) ids.push_back(slot->aircraft);
    return ids;
}
std::optional<int> Hangar::GetSlotIdByAircraft(std::string_view i_AircraftId) const {
    for (const auto& slot : *GamePlayFab::Get<PUD_Hangar>())
        if (slot->aircraft == i_AircraftId) return slot->id;
    return {};
}

std::vector<Aircraft*> Hangar::GetActiveAircrafts() const {
    std::vector<Aircraft*> active;
    for (const std::string& id : GetHangarAircraftIDs())
        if (Aircraft* aircraft = GetAircraftById(id)) active.push_back(aircraft);
    return active;
}
std::vector<Aircraft*> Hangar::GetInactiveAircrafts() const {
    std::vector<Aircraft*> inactive;
    // The walk goes over the purchase catalogue and not over what is owned. GetAircraftById then
    // sorts out the aircraft that the player lacks, and one that the catalogue does not list will
    // not appear.
    for (const auto& known : *GamePlayFab::Get<PTD_AircraftsPurchase>())
        if (!GetSlotIdByAircraft(known->id))
            if (Aircraft* aircraft = GetAircraftById(known->id)) inactive.push_back(aircraft);
    return inactive;
}
std::vector<Aircraft*> Hangar::GetOwnedAircrafts() const {
    std::vector<Aircraft*> owned = GetActiveAircrafts();
    const std::vector<Aircraft*> inactive = GetInactiveAircrafts();
    owned.insert(owned.end(), inactive.begin(), inactive.end());
    return owned;
}

// Tries the aircraft in slot order and stops at the first for which i_GunsOf finds something,
// taking the first gun of the first socket. i_GunsOf must not return a socket with an empty list,
// because front() is read without a check.
template <class F>
Hangar::GunChoice Hangar::FindGun(F i_GunsOf) const {
    const auto datasets = ApplicationContext::datasetsMain();
    PlayerState& player = LivePlayer();
    for (Aircraft* aircraft : GetActiveAircrafts()) {
        // The purse is made anew for each aircraft, since cards belong to one aircraft while
        // silver, gold and tokens serve them all.
        const EquipmentUtility::Purse purse{player.Balance(Currency::Silver), player.Balance(Currency::Gold),
                                            AircraftCurrencyUtility::GetAircraftCards(aircraft->GetAircraftId()),
                                            AircraftCurrencyUtility::GetTokens()};
        const EquipmentUtility::GunsBySocket guns = i_GunsOf(*datasets, aircraft->depot(), purse);
        if (!guns.empty()) return {aircraft, guns.begin()->first, guns.begin()->second.front()->itemId};
    }
    return {};
}
Hangar::GunChoice Hangar::FindGunToBuy() const {
    return FindGun(
        [this](const Datasets& i_Data, const AircraftDepot& i_Depot, const EquipmentUtility::Purse& i_Purse) {
            EquipmentUtility::GunsBySocket guns = EquipmentUtility::GetPurchasableGuns(i_Data, i_Depot, i_Purse);
            for (auto& [socket, list] : guns) {
                const auto mounted = GetAircraftById(i_Depot.id)->GetEquippedGun(socket);
                // A socket with nothing mounted keeps its whole list, otherwise only guns better
                // than the mounted one stay.
                std::erase_if(
                    list, [&](const auto& i_Gun) { return mounted && !EquipmentUtility::IsBetter(*i_Gun, *mounted); });
            }
            // Sockets that lost all their guns must go, or FindGun would take the aircraft for a
            // match and read from an empty list.
            std::erase_if(guns, [](const auto& i_Socket) { return i_Socket.second.empty(); });
            return guns;
        });
}
Hangar::GunChoice Hangar::FindGunToUpgrade() const {
    return FindGun(EquipmentUtility::GetUpgradableGuns);
}

void Hangar::ModifyHangarSlot(int i_SlotId, const std::string& i_AircraftId) {
    // The documents change within this call if the change is possible, so listeners may run before
    // it returns.
    BeNotificationUtility::HangarChanged(i_SlotId, i_AircraftId);
}

} // namespace game::data
