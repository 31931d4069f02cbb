#include "engine/time/ahead.h"

#include <gtest/gtest.h>

#include <atomic>
#include <numeric>
#include <thread>

using namespace engine;

TEST(Ahead, IsMadeOnceWhoeverWantsItHowever) {
    std::atomic<int> made = 0;
    auto make = [&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        return std::vector<int>{++made};
    };
    std::vector<Ahead<std::vector<int>>> many(40); // more than there are threads: some are taken before their turn
    for (auto& ahead : many) ahead.Begin(make);
    int sum = 0;
    for (size_t i = many.size(); i-- > 20;) sum += many[i].Take().at(0);
    many.clear(); // what runs ends, what waits never begins
    const int after = made;
    EXPECT_GE(after, 20);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_EQ(made, after);
    EXPECT_GE(sum, 20 * 21 / 2); // twenty different numbers

    Ahead<std::vector<int>> never;
    EXPECT_FALSE(never.IsBegun());
    EXPECT_TRUE(never.Take().empty());
}
