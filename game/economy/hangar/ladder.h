// The ladder makes the value of a skill or trait better, draw by draw. One in three leads on, and nothing that a draw
// shows makes it worse. The pages tell these odds from the same numbers.
//
//   const Ladder::Draws drawn = Ladder::Draw(ladder, held, 5, Random::Shared());
//   held = ladder.At(drawn.best); Pay(price * drawn.places.size());
#pragma once

#include "engine/random/random.h"
#include "game/economy/player_state.h"
#include "game/records/prices.h"
#include "game/records/value_ladder.h"

namespace game {

namespace BrokenRules {
inline constexpr const char* IllegalRerollIndex = "IllegalSkillRerollIndexException";
}

namespace Ladder {

inline constexpr float c_Better = 1 / 3.f;                  // of all draws
inline constexpr float c_TwoSteps = 0.25f, c_ToEnd = 0.05f; // of the better ones; the others lead on by one step
inline constexpr int c_SureWith = 5;                        // of so many at once one is better

int PlaceOf(const ValueLadder& i_Ladder, float i_Value); // the last one for what is better than the table gives today
inline bool IsBest(const ValueLadder& i_Ladder, float i_Value) {
    return PlaceOf(i_Ladder, i_Value) >= i_Ladder.last();
}
float ShareOf(const ValueLadder& i_Ladder, float i_Value); // of the best value, 0 to 1
float PartOf(const ValueLadder& i_Ladder, float i_Value);  // of the way from the first to the best, 0 to 1

struct Draws {
    std::vector<int> places; // that were drawn, one after the other; none after the best
    int best = 0;            // where the value stands now
};
Draws Draw(const ValueLadder& i_Ladder, float i_Held, int i_Count, Random& io_Random);

// Draws for a price each, and pays for those that were made. Returns their values. RuleBroken when the value is at its best, or
// when the player can't pay for all of them.
std::vector<float> Buy(const ValueLadder& i_Ladder, float& io_Held, int i_Count, const Price& i_PriceOfOne,
                       Price& o_Spent, PlayerState& p);
std::vector<float> DrawFree(const ValueLadder& i_Ladder, float& io_Held); // a single one

} // namespace Ladder

} // namespace game
