// The player's hangar: which slots are open, which aircraft stands in each, and which ones wait. It reads the player's
// documents and tells what happens to them.
//
//   data::Hangar& hangar = ApplicationContext::userMain()->hangar();
//   hangar.onHangarSlotAssignedEvent().Subscribe(this, &HangarSlot::OnAssigned);
//   hangar.ModifyHangarSlot(1, "spmk5b");          // counts at once, and the backend hears of it
#pragma once

#include "game/player/owned_aircraft.h"
#include "game/records/prices.h"
#include "game/userdata/hangar/slots.h"

#include <map>
#include <optional>

namespace game::data {

class Hangar : public Tracked {
public:
    static constexpr int MAX_HANGAR_SLOT_NUMBER = 5;
    struct Slot {
        int id = 0;
        std::string aircraftId;       // empty: free
        Aircraft* aircraft = nullptr; // null in a free slot
        bool IsFree() const { return aircraftId.empty(); }
    };
    void CacheData(); // at the login: listens to the player's documents
    void Restart();

    int slotCount() const { return GamePlayFab::Get<PUD_Hangar>()->count(); }
    std::optional<Slot> GetHangarSlotData(int i_SlotId) const;                   // none when it is not open
    std::vector<std::string> GetHangarAircraftIDs() const;                       // slot by slot, empty for a free one
    std::optional<int> GetSlotIdByAircraft(std::string_view i_AircraftId) const; // the first free one for no aircraft

    // None for one that the player lacks. An aircraft stays the same object until the next login.
    Aircraft* GetAircraftById(const std::string& i_AircraftId) const;
    std::vector<Aircraft*> GetActiveAircrafts() const;   // in slots
    std::vector<Aircraft*> GetInactiveAircrafts() const; // in no slot, in the order of the catalogue
    std::vector<Aircraft*> GetOwnedAircrafts() const;    // the active ones first
    struct GunChoice {
        Aircraft* aircraft = nullptr; // null if the player can pay for nothing
        std::string socketId, gunId;
    };
    GunChoice FindGunToBuy() const; // the first one on those in slots that is better than what is mounted
    GunChoice FindGunToUpgrade() const;

    void ModifyHangarSlot(int i_SlotId, const std::string& i_AircraftId);

    // The slot's id, or the aircraft's.
    auto& onHangarSlotUnlockedEvent() { return m_OnHangarSlotUnlockedEvent.port(); }
    auto& onHangarSlotAssignedEvent() { return m_OnHangarSlotAssignedEvent.port(); }
    auto& onInactiveAircraftAddedEvent() { return m_OnInactiveAircraftAddedEvent.port(); }

private:
    template <class F>
    GunChoice FindGun(F i_GunsOf) const;
    mutable std::map<std::string, std::unique_ptr<Aircraft>> m_Aircrafts; // made when first asked for
    Listening m_WhileLoggedIn;
    Event<int> m_OnHangarSlotUnlockedEvent, m_OnHangarSlotAssignedEvent;
    Event<const std::string&> m_OnInactiveAircraftAddedEvent;
};

} // namespace game::data
