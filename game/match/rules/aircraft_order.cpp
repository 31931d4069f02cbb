/*
 * Turns a bot's hangar into a queue of slots once, at construction, and afterwards hands out one
 * slot whenever a random countdown runs out. The title data supplies each aircraft's role and
 * tier, the mode supplies its rank, and the shared random generator supplies the rest. Step drives
 * it: it must be given the elapsed time regularly, and it looks up which slots are free at the
 * moment of the choice, so the queue itself is never changed.
 */
#include "game/match/rules/aircraft_order.h"

#include "engine/random/random.h"
#include "game/match/rules/game_mode.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/match/ai_settings.h"

#include <algorithm>
#include <array>

namespace game {

static constexpr int c_RoleCount = 3;

using Role = IEntityAircraft::Role;
// An aircraft without an entry in the title data gets Role::Unknown and so belongs to none of the
// three role groups.
static Role RoleOf(const InGameAircraft& i_Aircraft) {
    auto match = GamePlayFab::Get<PTD_AircraftsMatch>()->GetEntryById(i_Aircraft.aircraftId);
    return match ? IEntityAircraft::GetRole(match->tag) : Role::Unknown;
}
bool AircraftOrder::IsBomber(const InGameAircraft& i_Aircraft) {
    return RoleOf(i_Aircraft) == Role::Bomber;
}
bool AircraftOrder::IsFighter(const InGameAircraft& i_Aircraft) {
    const Role role = RoleOf(i_Aircraft);
    return role == Role::Fighter || role == Role::LightFighter;
}

// In turn: those that can do anything, bombers, fighters with something below the wings.
static bool HasRole(int i_Role, const InGameAircraft& i_Aircraft) {
    // The remainder lets the caller count on without end: 4 asks for bombers again, like 1.
    const Role role = RoleOf(i_Aircraft);
    switch (i_Role % c_RoleCount) {
        case 0:
            return role == Role::Attacker || role == Role::Multirole;
        case 1:
            return role == Role::Bomber;
        default:
            return AircraftOrder::IsFighter(i_Aircraft) && !i_Aircraft.armaments.empty();
    }
}

// Fills m_Slots by picking the best of the remaining candidates for each place, because the wanted
// role changes from place to place and a single sort could not do that.
AircraftOrder::AircraftOrder(const PlayerInstance& i_Bot, const GameMode& i_Mode) {
    Random& random = Random::Shared();
    struct Candidate {
        int slot;
        float rank; // what the mode thinks of it
        int tier;
        float chance; // drawn once: whoever compares by a new draw each time has no order
    };
    std::vector<Candidate> left;
    for (int slot = 0; slot < i_Bot.hangarSlotCount(); ++slot) {
        auto purchase =
            GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(i_Bot.hangar().aircrafts[size_t(slot)].aircraftId);
        left.push_back({slot, i_Mode.RankAircraft(i_Bot, slot), purchase ? purchase->tier : -1, random.Value()});
    }
    const int offset = random.Range(0, c_RoleCount); // 0: roles do not matter to this one
    for (int place = 0; !left.empty(); ++place) {
        // Compares rank first, then role, tier and chance. With offset 1, place 0 begins at
        // bombers: a bomber gets 0, an armed fighter -1, an attacker -2, and whatever fits no
        // group -3. Place 1 begins at the fighters.
        auto order = [&](const Candidate& c) {
            int role = 0; // how soon its role has its turn
            const InGameAircraft& aircraft = i_Bot.hangar().aircrafts[size_t(c.slot)];
            while (offset > 0 && role < c_RoleCount && !HasRole(place + offset + role, aircraft)) ++role;
            return std::tuple(c.rank, -role, c.tier, c.chance);
        };
        auto best = std::max_element(left.begin(), left.end(),
                                     [&](const Candidate& a, const Candidate& b) { return order(a) < order(b); });
        m_Slots.push_back(best->slot);
        left.erase(best);
    }
    m_Timer = ComputeDelay(i_Bot, true);
}

// Who has many aircraft left takes his time.
float AircraftOrder::ComputeDelay(const PlayerInstance& i_Bot, bool i_bFirst) {
    // Counts slots with availability left. With 5 at the start, plenty is 1 and the delay lies
    // between 0.2 and 3 s; later, with 4, plenty is 0.5 and it lies between 0.5 and 5 s.
    int left = 0;
    for (int slot = 0; slot < i_Bot.hangarSlotCount(); ++slot) left += i_Bot.GetHangarSlotData(slot)->availability > 0;
    const float plenty = Clamp01(float(left - (i_bFirst ? 1 : 2)) * 0.25f);
    return i_bFirst ? Random::Shared().Range(0.2f, Lerp(0.5f, 3, plenty))
                    : Random::Shared().Range(0.5f, Lerp(4, 6, plenty));
}
// Now and then a random slot replaces the queue, as often as the AI settings say; otherwise the
// first free one in order is taken, or -1 if none is free.
int AircraftOrder::ChooseSlot(const PlayerInstance& i_Bot) const {
    if (Random::Shared().Value() < GamePlayFab::Get<PTD_AISettings>()->common.overrideAircraftSelectionProbability)
        return i_Bot.ComputeRandomAvailableSlotIndex();
    auto found = std::find_if(m_Slots.begin(), m_Slots.end(), [&](int slot) { return i_Bot.IsSlotFree(slot); });
    return found == m_Slots.end() ? -1 : *found;
}
int AircraftOrder::Step(const PlayerInstance& i_Bot, float i_DeltaTime) {
    m_Timer = std::max(m_Timer - i_DeltaTime, 0.f);
    if (m_Timer > 0) return -1;
    m_Timer = ComputeDelay(i_Bot, false); // also when there is none: it tries again
    return ChooseSlot(i_Bot);
}

} // namespace game
