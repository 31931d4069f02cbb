/*
 * Turns matches into points for a squadron's chest and pays each player once for what the chest
 * brings. Points come in through the task book and are kept by Contributions in the contribution
 * table, where the claimed flag is set too. Basic and the squadron's page read them back, add them
 * up to a level and work out this player's state. Claim pays only in the state Claimable; what is
 * left open is settled by the activity at the end, through the same Grant.
 */
#include "backend/squadrons/chest.h"

#include "backend/activities/activity_kinds.h"
#include "backend/rewards/draw.h"
#include "backend/rewards/untold_rewards.h"
#include "backend/squadrons/show.h"
#include "backend/tasks/tasks.h"

#include <algorithm>

namespace backend {

using namespace game;
using Contributions::Share;

std::optional<Occasion> SquadronChest::Latest(Call& call) {
    constexpr double c_Week = 7 * 86400;
    const auto chests = call.content.calendar().Between("chest", call.now.AddSeconds(-c_Week), call.now);
    return chests.empty() ? std::nullopt : std::optional(chests.back());
}
static PTD_SquadronsChests::Record Definition(const Occasion& i_Chest, Call& call) {
    return call.content.Get<PTD_SquadronsChests>().GetChestById(i_Chest.id);
}

// While the chest is being filled it cannot be claimed. Afterwards the player needs his own points
// up to the threshold, a level that the squadron as a whole has reached, and a row not yet
// claimed. With a threshold of 10, 12 points at level 1 are claimable, 12 at level 0 are not.
static SquadronChestState StateOf(const Occasion& i_Chest, const PTD_SquadronsChest& i_Definition, int32_t i_Level,
                                  const Share* i_Mine, Call& call) {
    using State = SquadronChestState;
    const bool bElsewhere = i_Mine && i_Mine->points < 0;
    if (i_Chest.IsAt(call.now)) return bElsewhere ? State::ActiveContributionLocked : State::Active;
    const bool bTaken = call.player.database()
                            .Int("SELECT claimed FROM contribution WHERE occasion = ? AND player = ?", i_Chest.id,
                                 Squadrons::PlayerId(call))
                            .value_or(0) != 0;
    const bool bEarned = i_Mine && i_Mine->points >= i_Definition.minPointsThreshold && i_Level > 0;
    return bEarned && !bTaken ? State::Claimable : State::Unclaimable;
}
static SquadronChestBasicInfo Describe(const Occasion& i_Chest, const PTD_SquadronsChest& i_Definition,
                                       const std::vector<Share>& i_Shares, Call& call) {
    SquadronChestBasicInfo info{.id = i_Chest.id, .points = Contributions::Sum(i_Shares)};
    info.level = i_Definition.LevelAt(info.points);
    const int64_t me = Squadrons::PlayerId(call);
    const auto mine = std::find_if(i_Shares.begin(), i_Shares.end(), [me](const Share& s) { return s.player == me; });
    info.state = StateOf(i_Chest, i_Definition, info.level, mine == i_Shares.end() ? nullptr : &*mine, call);
    constexpr double c_Week = 7 * 86400;
    // After the end the countdown runs to the next beginning, a week after this one's. A chest
    // that began six days ago and is over has one day left, 86,400,000 ms.
    const DateTime next = i_Chest.IsAt(call.now) ? i_Chest.end : i_Chest.begin.AddSeconds(c_Week);
    info.timeToNextStateMs = int32_t(std::clamp((next - call.now).totalMilliseconds(), 0., 2e9));
    return info;
}
SquadronChestBasicInfo SquadronChest::Basic(const Squadron& i_Squadron, Call& call) {
    const auto chest = Latest(call);
    const auto definition = chest ? Definition(*chest, call) : nullptr;
    // Without a chest or its definition the answer is an empty info. Claim counts on that state
    // not being Claimable, since it then takes the definition as given.
    return definition ? Describe(*chest, *definition, Contributions::Of(i_Squadron, *chest, call), call)
                      : SquadronChestBasicInfo();
}
static const Show::Part s_Chest([](const Squadron& i_Squadron, SquadronInfo& io_Info, Call& call) {
    const auto chest = SquadronChest::Latest(call);
    const auto definition = chest ? Definition(*chest, call) : nullptr;
    if (!definition) return;
    const std::vector<Share> shares = Contributions::Of(i_Squadron, *chest, call);
    SquadronChestInfo& info = io_Info.chestInfo.emplace();
    info.basicInfo = Describe(*chest, *definition, shares, call);
    for (const Share& share : shares) {
        const Member* member = i_Squadron.Find(share.player);
        if (!member && share.points <= 0) continue; // he has gone and left nothing
        info.contributors.push_back(
            {share.points, {Show::Player(share.player, call), member ? member->role : SquadronRole::None}});
    }
});

static const TaskBook s_Book("squadron_chest", [](const Deeds& i_Deeds, Call& call) {
    if (!i_Deeds.bMatch || !i_Deeds.bForTables) return;
    // Asked for the time of the match, not for now, so that one reported late still counts for the
    // chest it was flown in.
    const auto chest = call.content.calendar().At("chest", i_Deeds.when);
    const auto definition = chest ? Definition(*chest, call) : nullptr;
    if (!definition) return;
    int64_t points = 0;
    // Only whole completions count: 7 done of a task of 3 with 5 points gives 2 times 5, 10
    // points. The max keeps a task of 0 from dividing by zero.
    for (const PlayerTask& activity : definition->activities)
        points += i_Deeds.AmountFor(activity) / std::max(activity.progressToComplete, 1) * activity.pointsPerCompletion;
    constexpr int64_t c_MostOfMatch = 60; // nobody fills it alone, whatever his game reports
    // Cut to 60 first, then narrowed, so that a huge sum cannot overflow.
    Contributions::Add(*chest, int32_t(std::min(points, c_MostOfMatch)), i_Deeds.when, call);
});

// i_Points is what the squadron gathered, not this player's share, which decides only whether he
// gets anything. A sum without a level gives no rewards but is still marked as claimed.
static Json Grant(const PTD_SquadronsChest& i_Definition, int32_t i_Points, const std::string& i_Chest, Call& call) {
    const PTD_SquadronsChest::Level* level = i_Definition.GetLevel(i_Definition.LevelAt(i_Points));
    std::vector<Reward> rewards = level ? level->rewards : std::vector<Reward>();
    for (Reward& reward : rewards)
        reward.source = {Reward::SourceType::SquadronChest, Json::Object({{"squadronChest", i_Chest}})};
    call.player.database().Run("UPDATE contribution SET claimed = 1 WHERE occasion = ? AND player = ?", i_Chest,
                               Squadrons::PlayerId(call));
    return GrantAll(rewards, call);
}
Json SquadronChest::Claim(const Squadron& i_Squadron, Call& call) {
    const SquadronChestBasicInfo info = Basic(i_Squadron, call);
    if (info.state != SquadronChestState::Claimable)
        throw RuleBroken("The chest is not to be claimed now", BrokenRules::SquadronChestNotClaimable);
    const auto definition = call.content.Get<PTD_SquadronsChests>().GetChestById(info.id);
    return Grant(*definition, info.points, info.id, call);
}

static void GrantForgotten(Call& call) {
    struct Open {
        std::string chest;
        int32_t squadron;
        int64_t points;
    };
    // Read completely first, because the loop below writes to the same table.
    std::vector<Open> open;
    Database& database = call.player.database();
    const int64_t me = Squadrons::PlayerId(call);
    database.Each(
        "SELECT occasion, squadron, points FROM contribution WHERE player = ? AND claimed = 0 AND occasion GLOB "
        "'chest_*' ORDER BY occasion",
        [&](const Database::Row& i_Row) {
            open.push_back({i_Row.Text(0), int32_t(i_Row.Int(1)), i_Row.Int(2)});
        },
        me);
    const auto latest = SquadronChest::Latest(call);
    const auto member = Squadrons::MemberOf(database, call.player.id());
    for (const Open& one : open) {
        const auto chest = call.content.calendar().Find("chest", one.chest);
        const auto definition = chest ? Definition(*chest, call) : nullptr;
        if (!definition || call.now < chest->end) continue;
        // The last one he takes himself, as long as he is where it lies.
        if (latest && latest->id == one.chest && member && member->squadron == one.squadron) continue;
        // For a squadron that is no longer found, one with the id alone is enough: the rows
        // written for it are looked up by that id.
        const auto squadron = Squadrons::Find(database, one.squadron).value_or(Squadron{.id = one.squadron});
        // Closed without rewards, so that it is not looked at again at the next login.
        if (one.points < definition->minPointsThreshold) {
            database.Run("UPDATE contribution SET claimed = 1 WHERE occasion = ? AND player = ?", one.chest, me);
            continue;
        }
        UntoldRewards::Add(Grant(*definition, Contributions::Sum(squadron, *chest, call), one.chest, call),
                           call.player);
    }
}
static const ActivityKind s_Forgotten("squadron_chest", [](ActivityNews&, Call& call) { GrantForgotten(call); });

} // namespace backend
