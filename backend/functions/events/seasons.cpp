// The game asks for a season to begin and to end when its time has come; the road's rewards are claimed one by one.
#include "backend/standings/seasons.h"

#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/meta/events/leagues.h"
#include "game/userdata/store/fame.h"

namespace backend {

using namespace game;

// All seasons are sent, not only the one that changed.
static void TellSeasons(Call& call) {
    call.result.Set("LeagueSeasons", call.state.Get<PUD_LeaguesSeasons>().ToJson());
}
static const Function s_Start("StartLeagueSeason", [](Call& call) {
    Seasons::Start(call.parameters["seasonId"].AsText(), call);
    TellSeasons(call);
});
static const Function s_End("EndLeagueSeason", [](Call& call) {
    // The end of a season pays out, so fame and trophies are sent along with it as side effects,
    // read after End has done its work.
    call.result.Set("GrantedRewards", Seasons::End(call.parameters["seasonId"].AsText(), call));
    TellSeasons(call);
    call.extra.Set("Fame", call.state.Get<PUD_Fame>().ToJson());
    call.extra.Set("Trophies", call.state.Get<PUD_Trophies>().ToJson());
});

// --- the road

static const PTD_LeaguesReward& FindReward(const PTD_LeaguesRewardLine* i_Line, const std::string& i_Id,
                                           bool i_bSeasonal) {
    // No line, no such id and an entry without a reward are all refused alike. So is a reward of
    // the other sort: neither of the two claims below can be used to take what belongs to the
    // other.
    const PTD_LeaguesReward* reward = i_Line ? i_Line->GetRewardById(i_Id) : nullptr;
    if (!reward || !reward->reward || reward->bSeasonal != i_bSeasonal)
        throw RuleBroken("There is no such reward: '" + i_Id + "'");
    return *reward;
}
static Json Grant(const PTD_LeaguesReward& i_Reward, const PUD_LeaguesSeason* i_Season, Call& call) {
    // The season is null for rewards that come once. This check is what stops a second claim, so
    // the callers must mark the reward as claimed after Grant and in the same call.
    Expect(LeaguesUtility::GetRewardState(i_Reward, i_Season, call.state) == LeaguesUtility::RewardState::Reached,
           "This reward is not to be claimed now");
    // A copy, because the title data is shared and must not be changed; only the copy is told
    // where it comes from.
    Reward reward = *i_Reward.reward;
    reward.source.type = Reward::SourceType::Leagues;
    return GrantAll({reward}, call);
}

static const Function s_ClaimOnce("ClaimAccountTrophiesReward", [](Call& call) {
    const std::string& id = call.parameters["rewardId"].AsText();
    const PTD_LeaguesRewardLine* line = nullptr; // all seasons share those that come once
    // The first line that knows the id is taken. If none does, the line stays null and FindReward
    // refuses it.
    for (const auto& any : call.content.Get<PTD_LeaguesRewardLines>())
        if (!line && any->GetRewardById(id)) line = any.get();
    call.result.Set("GrantedRewards", Grant(FindReward(line, id, false), nullptr, call));
    auto& claimed = call.state.Get<PUD_TrophiesRewards>();
    claimed.Change(id, [](PUD_ClaimedReward& o_Reward) { o_Reward.bClaimed = true; });
    call.result.Set("AccountTrophiesRewards", claimed.ToJson());
});

static const Function s_ClaimSeasonal("ClaimLeagueAccountTrophiesReward", [](Call& call) {
    const std::string &seasonId = call.parameters["seasonId"].AsText(), &id = call.parameters["rewardId"].AsText();
    auto& records = call.state.Get<PUD_LeaguesSeasons>();
    const auto season = records.GetById(seasonId);
    // Tested before anything is looked up, so season can be used below without asking again.
    Expect(season && !season->bEnded, "The season " + seasonId + " is not open");
    const PTD_LeaguesReward& reward = FindReward(LeaguesUtility::GetRewardsLine(seasonId, call.state), id, true);
    call.result.Set("GrantedRewards", Grant(reward, season.get(), call));
    // The claim is kept in the record of this season, while those that come once are marked in
    // PUD_TrophiesRewards, outside of any season.
    records.Change(seasonId, [&](PUD_LeaguesSeason& o_Season) { o_Season.rewards.push_back({id, true}); });
    TellSeasons(call);
});

} // namespace backend
