/*
 * Lists the pages that can be opened, tells whether rewards wait on them, and grants the rewards
 * of a page once. The ids of rewarded pages lie in the player's document, which IsRewarded
 * searches both for the display and for Claim. That somebody looked is a single flag in the
 * account preferences.
 */
#include "game/meta/profile/socials.h"

#include "game/common/documents.h"
#include "game/player/account_preferences.h"
#include "game/userdata/profile/socials.h"

namespace game {

static constexpr const char* c_Seen = "socials_seen";

static bool IsRewarded(const std::string& i_Id, const PUD_Socials& i_Had) {
    return std::ranges::find(i_Had.rewarded, i_Id, &RewardedSocials::Social::id) != i_Had.rewarded.end();
}
std::vector<std::shared_ptr<const PTD_Social>> SocialsUtility::GetShown() {
    std::vector<std::shared_ptr<const PTD_Social>> shown;
    for (const auto& social : *GamePlayFab::Get<PTD_Socials>())
        if (social->bEnabled && !social->id.empty() && !social->url.empty()) shown.push_back(social);
    return shown;
}
bool SocialsUtility::HasRewardsToClaim(const PTD_Social& i_Social) {
    return !i_Social.rewards.empty() && !IsRewarded(i_Social.id, *GamePlayFab::Get<PUD_Socials>());
}
bool SocialsUtility::HasNews() {
    const auto shown = GetShown();
    // The flag stands for all pages together, so once it is set, a page added later does not count
    // as news.
    return !AccountPreferences::Has(c_Seen) &&
           std::ranges::any_of(shown, [](const auto& social) { return HasRewardsToClaim(*social); });
}
void SocialsUtility::MarkSeen() {
    AccountPreferences::SetInt(c_Seen, 1);
}

std::vector<Reward> SocialsUtility::Claim(const std::string& i_Id, PlayerState& io_State) {
    const auto social = io_State.Title<PTD_Socials>().GetEntryById(i_Id);
    Expect(social && social->bEnabled && !i_Id.empty(), "There is no such page");
    auto& had = io_State.Get<PUD_Socials>();
    if (IsRewarded(i_Id, had)) return {}; // he is on his way there all the same
    // The id is noted before the rewards go back, so that a second claim finds it and gets an
    // empty list instead of an error.
    had.Change([&](RewardedSocials& o_Had) { o_Had.rewarded.push_back({i_Id}); });
    return social->rewards;
}

} // namespace game
