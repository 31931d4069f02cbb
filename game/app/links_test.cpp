/*
 * Checks how the text of a link is split, and which reward and campaigns come back when several
 * links were received.
 */
#include "game/app/links.h"

#include "engine/objects/loop.h"

#include <gtest/gtest.h>

using namespace game;

TEST(DeepLinks, AreReadPieceByPiece) {
    // Among the cases: a later reward replaces the former, a ninth campaign is dropped, and so is
    // a piece of 65 characters, one more than the limit, while the piece after it still counts.
    const struct {
        std::string link, reward;
        std::vector<std::string> campaigns;
    } c_Cases[] = {{"reward|bonus7|campaigns|spring|promo", "bonus7", {"spring", "promo"}},
                   {"reward|A|reward|B", "B", {}},
                   {"X|reward|A", "A", {}},
                   {"campaigns||C1", "", {"C1"}},
                   {"campaigns|reward", "", {}},
                   {"campaigns|1|2|3|4|5|6|7|8|9", "", {"1", "2", "3", "4", "5", "6", "7", "8"}},
                   {"campaigns|" + std::string(65, 'x') + "|y", "", {"y"}}};
    for (const auto& one : c_Cases) {
        const DeepLink link = DeepLink::Parse(one.link);
        EXPECT_EQ(link.reward, one.reward) << one.link;
        EXPECT_EQ(link.campaigns, one.campaigns) << one.link;
    }
}

TEST(DeepLinks, GiveRewardsInTheirOrderAndTheNewestCampaigns) {
    TestWorld world;
    // "nothing" stands in no section, so its link is empty and never gets into the list.
    for (const char* link : {"reward|first|campaigns|old", "nothing", "campaigns|new", "reward|second"})
        DeepLinks::Receive(link);
    EXPECT_EQ(DeepLinks::Campaigns(), std::vector<std::string>{"new"});
    EXPECT_EQ(DeepLinks::NextReward(), "first");
    // Blanks only "first"; the search then passes over that link and "campaigns|new" and reaches
    // "second".
    DeepLinks::RemoveReward();
    EXPECT_EQ(DeepLinks::NextReward(), "second");
    DeepLinks::RemoveReward();
    EXPECT_EQ(DeepLinks::NextReward(), "");
}
