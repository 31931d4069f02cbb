/*
 * Counts how aircraft spend their time and how they are lost, and prints it as shares and
 * averages. Look takes one sample of one aircraft, Lose files one loss under its cause, Add joins
 * the counts of two objects, and Print reads the sums. Orders are kept as numbers from OrderOf,
 * which serve as indices both for the counters and for the names in Print.
 */
#include "apps/matches/conduct.h"

#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/damage/damage.h"

#include <fmt/format.h>

using namespace engine;
using namespace game;

// Without an AI, a mode entry or a tree the order is 0, "without orders". The clamp keeps whatever
// the tree holds within the arrays that it indexes.
static int OrderOf(const Aircraft& i_Aircraft) {
    const auto* ai = i_Aircraft.GetComponent<AircraftAI>();
    BehaviorTree* tree = ai && ai->aiModeEntry() ? ai->aiModeEntry()->behaviorTree() : nullptr;
    const int order = tree ? tree->GetVariable<int32_t>(AiVariable::SelectedAction) : 0;
    return std::clamp(order, 0, Conduct::c_Orders - 1);
}

void Conduct::Look(const Aircraft& i_Aircraft) {
    constexpr float c_Fight = 700, c_Far = 3000; // m
    // Stays this large when no living opponent is left, so such a sample counts as lonely. An
    // enemy at 500 m counts as fighting, one at 1500 m as neither, one at 4000 m as lonely.
    float nearest = 1e9f;
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        const Aircraft* other = AircraftManager::GetAircraftMain(i);
        if (AircraftAIUtils::AreOpponents(other, &i_Aircraft) && AircraftAIUtils::IsAlive(other))
            nearest = std::min(nearest, Distance(other->transform().position(), i_Aircraft.transform().position()));
    }
    ++samples;
    ++orders[size_t(OrderOf(i_Aircraft))];
    fighting += nearest < c_Fight;
    lonely += nearest > c_Far;
    firing += AircraftAIUtils::IsFiring(i_Aircraft.gunsComponent());
}
// Each loss raises exactly one counter. The kind of damage decides first: a crash is credited to
// nobody, whatever i_By says.
void Conduct::Lose(const Aircraft& i_Aircraft, const EntityHealthDamageSource& i_By,
                   const EntityDamagedEventParams& i_Hit) {
    const bool bCrashed = i_Hit.damageType == DamageType::Collision || i_Hit.damageType == DamageType::Water;
    const bool bStrayed = i_Hit.damageType == DamageType::Generic; // that is how the border kills
    if (bStrayed)
        ++strayed;
    else if (!bCrashed)
        ++(i_By.sourceEntityCategory == IEntity::Category::Aircraft ? byAircraft : byUnits);
    if (!bCrashed) return;
    const Vector3& at = i_Aircraft.transform().position();
    // Only the first places are kept, but crashed counts on, so the number of valid places is the
    // smaller of crashed and c_Places.
    if (crashed < c_Places) crashPlaces[size_t(crashed)] = {at.x, at.y, at.z, OrderOf(i_Aircraft)};
    ++crashed;
}
void Conduct::Add(const Conduct& i_Other) {
    samples += i_Other.samples;
    for (size_t i = 0; i < orders.size(); ++i) orders[i] += i_Other.orders[i];
    fighting += i_Other.fighting;
    firing += i_Other.firing;
    lonely += i_Other.lonely;
    byAircraft += i_Other.byAircraft;
    byUnits += i_Other.byUnits;
    strayed += i_Other.strayed;
    // Places go behind those already here, so crashed may only be raised after the loop. With 4
    // here and 5 there, two more fill slots 4 and 5, the rest are dropped, and crashed becomes 9.
    for (int i = 0; i < std::min(i_Other.crashed, c_Places); ++i)
        if (crashed + i < c_Places) crashPlaces[size_t(crashed + i)] = i_Other.crashPlaces[size_t(i)];
    crashed += i_Other.crashed;
}
void Conduct::Print(const char* i_Who, int i_Matches) const {
    constexpr std::array<const char*, c_Orders> c_Names = {"without orders", "evade", "attack", "raid",
                                                           "patrol",         "move",  "guard"};
    // Keeps share from dividing by zero. i_Matches is a divisor as well, and the caller must not
    // pass 0.
    if (samples == 0) return;
    // Shares are of samples, not of matches: 30 of 120 samples are 25 %.
    auto share = [&](int i_Count) { return 100 * float(i_Count) / float(samples); };
    auto each = [&](int i_Count) { return float(i_Count) / float(i_Matches); };
    fmt::print(
        "   {}: a match {:.1f} shot down by aircraft, {:.1f} by units, {:.2f} crashed, {:.2f} strayed; of the time",
        i_Who, each(byAircraft), each(byUnits), each(crashed), each(strayed));
    for (size_t i = 0; i < orders.size(); ++i)
        if (orders[i] > 0) fmt::print(" {:.0f} % {},", share(orders[i]), c_Names[i]);
    fmt::print(" {:.0f} % near an enemy, {:.1f} % firing, {:.0f} % with nobody within 3 km\n", share(fighting),
               share(firing), share(lonely));
    for (int i = 0; i < std::min(crashed, c_Places); ++i) {
        const Place& place = crashPlaces[size_t(i)];
        fmt::print("      crashed at {:.0f}|{:.0f}|{:.0f}: {}\n", place.x, place.height, place.z,
                   c_Names[size_t(place.order)]);
    }
}
