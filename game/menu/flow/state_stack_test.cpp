/*
 * Leads one stack of chars through a chain of steps, each building on the one before; the 0
 * expected from an empty stack or a failed search is the default value of char.
 */
#include "game/menu/flow/state_stack.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(StateStack, LeadsBackToTheNearestOfSeveralPlaces) {
    StateStack<char> stack;
    EXPECT_EQ(stack.Pop(), 0);
    for (char state : {'A', 'B', 'C', 'B'}) stack.Push(state, false);
    EXPECT_EQ(stack.PopUntil({'X'}), 0);
    EXPECT_EQ(stack.PopUntil({'B'}), 'B');
    EXPECT_EQ(stack.top(), 'C');
    // The stack goes from A B C to B C A.
    stack.Push('A', true);
    EXPECT_EQ(stack.count(), 3); // it has left its first place
    EXPECT_EQ(stack.prev(), 'C');
    EXPECT_EQ(stack.PopUntil({'B', 'C'}), 'C');
    EXPECT_EQ(stack.count(), 1);
}

} // namespace
} // namespace game
