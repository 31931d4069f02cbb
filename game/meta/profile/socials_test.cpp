/*
 * Checks that a page brings its reward once and that waiting rewards count as news before anybody
 * looked, on a test world with three pages of which one can be shown.
 */
#include "game/meta/profile/socials.h"

#include "engine/objects/loop.h"
#include "game/common/documents.h"
#include "game/startup/services.h"
#include "game/userdata/profile/socials.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(Socials, BringTheirRewardOnceAndAreNewUntilSomebodyLooked) {
    TestWorld world;
    StartServices(Program::Client);
    // A claim left in the document would make the first one below come back empty.
    GamePlayFab::Get<PUD_Socials>()->Clear();
    GamePlayFab::Get<PTD_Socials>()->Parse(R"([
        {"id":"talk","enabled":true,"url":"https://a.invalid","rewards":[{"type":"Currency","id":"vcs","amount":5}]},
        {"id":"off","enabled":false,"url":"https://a.invalid","rewards":[{"type":"Currency","id":"vcs","amount":5}]},
        {"id":"nowhere","enabled":true}])");
    // "off" is disabled and "nowhere" has no address, so only "talk" is left.
    ASSERT_EQ(SocialsUtility::GetShown().size(), 1u);
    const PTD_Social& talk = *SocialsUtility::GetShown()[0];
    EXPECT_TRUE(SocialsUtility::HasNews());
    EXPECT_TRUE(SocialsUtility::HasRewardsToClaim(talk));

    EXPECT_EQ(SocialsUtility::Claim("talk", LivePlayer()).size(), 1u);
    EXPECT_TRUE(SocialsUtility::Claim("talk", LivePlayer()).empty());
    // Claiming from a page that is turned off is an error, while a repeated claim is merely empty.
    EXPECT_THROW(SocialsUtility::Claim("off", LivePlayer()), RuleBroken);
    EXPECT_FALSE(SocialsUtility::HasRewardsToClaim(talk));
}

} // namespace
} // namespace game
