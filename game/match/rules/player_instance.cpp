/*
 * Follows one competitor through a match: the slots of his hangar, the aircraft he flies and the
 * lives he has left. SetCurrentAircraft marks a slot as active, AddFlightTime counts on it, and
 * LoseCurrentAircraft frees it and takes a life. Sync carries this state over the network.
 */
#include "game/match/rules/player_instance.h"

#include "engine/objects/fields.h"
#include "engine/random/random.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/network/network_object.h"

#include <numeric>

namespace game {

void PlayerHangarSlotData::Visit(Fields& v) {
    v("active", bIsActive);
    v("availability", availability);
    v("flightTime", flightTime);
}

PlayerInstance::PlayerInstance(Competitor& i_Competitor) : m_Competitor(&i_Competitor) {
    // One slot for each aircraft in the hangar's order, so one index serves both lists.
    for (const InGameAircraft& aircraft : hangar().aircrafts) m_Slots.push_back({false, aircraft.availability, 0});
}
void PlayerInstance::Hold(SceneObject* i_Aircraft) {
    m_CurrentAircraftGo = i_Aircraft;
    m_CurrentAircraft = i_Aircraft ? i_Aircraft->GetComponent<Aircraft>() : nullptr;
}
bool PlayerInstance::IsFlownByBot() const {
    return competitor().bIsAI || bIsAway || silence.bTooLong() ||
           !Network::IsValidClientId(competitor().networkClientId);
}
int PlayerInstance::CalculateNumAircrafts() const {
    return std::accumulate(m_Slots.begin(), m_Slots.end(), 0,
                           [](int n, const auto& slot) { return n + slot.availability; });
}
bool PlayerInstance::IsSlotFree(int i_SlotIndex) const {
    const PlayerHangarSlotData* slot = GetHangarSlotData(i_SlotIndex);
    return slot && slot->availability > 0 && !slot->bIsActive;
}
int PlayerInstance::ComputeRandomAvailableSlotIndex() const {
    // A random start, then once around: with 3 slots and a start of 2 the order is 2, 0, 1. If
    // none is free the result is -1.
    const int start = Random::Shared().Range(0, hangarSlotCount());
    for (int i = 0; i < hangarSlotCount(); ++i) {
        const int slot = (start + i) % hangarSlotCount();
        if (IsSlotFree(slot)) return slot;
    }
    return -1;
}

void PlayerInstance::SetCurrentAircraft(SceneObject& i_Aircraft, int i_SlotIndex) {
    // Setting the same aircraft again must not enter its slot a second time in the list of
    // selected ones.
    if (m_CurrentAircraftGo.get() == &i_Aircraft) return;
    Hold(&i_Aircraft);
    m_CurrentAircraftIndex = std::max(i_SlotIndex, -1);
    if (!GetHangarSlotData(i_SlotIndex)) return;
    m_Slots[size_t(i_SlotIndex)].bIsActive = true;
    m_SelectedAircraftIndices.push_back(i_SlotIndex);
}
void PlayerInstance::LoseCurrentAircraft() {
    if (GetHangarSlotData(m_CurrentAircraftIndex)) {
        PlayerHangarSlotData& slot = m_Slots[size_t(m_CurrentAircraftIndex)];
        slot.bIsActive = false;
        // The life is taken at the loss and not at the launch, so an aircraft in the air still
        // counts in CalculateNumAircrafts.
        slot.availability = std::max(slot.availability - 1, 0);
    }
    // Cleared only now, because the slot above is found by this index.
    m_CurrentAircraftIndex = -1;
    Hold(nullptr);
}
void PlayerInstance::AddFlightTime(float i_DeltaTime) {
    if (!m_CurrentAircraftGo) return;
    for (PlayerHangarSlotData& slot : m_Slots) {
        if (slot.bIsActive) slot.flightTime += i_DeltaTime;
    }
}

void PlayerInstance::Sync(Fields& v) {
    // The aircraft travels as its network id; the reading side looks up its own object for it and
    // holds that.
    int32_t aircraft = NetworkObject::GetId(m_CurrentAircraftGo.get());
    v("slot", m_CurrentAircraftIndex);
    v("aircraft", aircraft);
    // Taken before the read, which may change the length of the list.
    const size_t slotCount = m_Slots.size();
    v("slots", m_Slots);
    v("selected", m_SelectedAircraftIndices);
    v("timeWithoutAircraft", timeWithoutAircraft);
    if (!v.IsReading()) return;
    m_Slots.resize(slotCount); // both sides built them from the same hangar
    Hold(NetworkObject::FindGo(aircraft));
}

} // namespace game
