/*
 * Checks which addresses share a count, when the counts start anew and how much a wide range gets,
 * with the time passed in as plain seconds.
 */
#include "backend/storage/hourly_limit.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

constexpr int c_Most = 3, c_Hour = 3600;

TEST(HourlyLimit, ShutsOutAHouseholdAndNotTheNextOne) {
    struct Case {
        const char *busy, *other;
        bool bOne;
    };
    // 100 and 1ff agree in their first 56 bits and are one household, 200 is another.
    for (const auto& [busy, other, bOne] :
         {Case{"2001:db8:5:100::1", "2001:db8:5:1ff::9", true}, Case{"2001:db8:5:100::1", "2001:db8:5:200::1", false},
          Case{"203.0.113.7", "203.0.113.7", true}, Case{"203.0.113.7", "203.0.113.8", false}}) {
        HourlyLimit limit(c_Most);
        for (int i = 0; i < c_Most; ++i) {
            EXPECT_FALSE(limit.IsReached(busy, 0));
            limit.Count(busy);
        }
        // 3599 / 3600 is still hour 0; 3600 gives hour 1, which clears the counts.
        EXPECT_EQ(limit.IsReached(other, c_Hour - 1), bOne) << busy << " and " << other;
        EXPECT_FALSE(limit.IsReached(busy, c_Hour));
    }
}
TEST(HourlyLimit, WhoeverOwnsAllHouseholdsOfARangeGainsLittle) {
    HourlyLimit limit(c_Most);
    int done = 0;
    for (int i = 0; i < 256 * c_Most; ++i) {
        // 100 different households could do 300 together, but the range stops them at 3 * 8 = 24.
        const std::string address = "2001:db8:5:" + std::to_string(i % 100) + "00::1";
        if (limit.IsReached(address, 0)) continue;
        limit.Count(address);
        ++done;
    }
    EXPECT_EQ(done, c_Most * HourlyLimit::c_Neighbours);
    EXPECT_FALSE(limit.IsReached("2001:db8:6::1", 0));
}

} // namespace
} // namespace backend
