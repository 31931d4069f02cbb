/*
 * Turns the player's raw statistics, fights, matches and redeems into the figures the game shows.
 * Two marks of experience drive the first half: m_PreviousExp is where the player last looked,
 * m_ToldExp is how far the events have gone. Growth is told when the experience passes the second
 * mark and no redeem waits to be shown. The rest averages the list of fights and compares matches
 * with redeems, to know what is still unpaid and when to ask for it.
 */
#include "game/player/statistics.h"

#include "game/common/game_time.h"
#include "game/economy/store/rewards.h"
#include "game/player/application_context.h"
#include "game/titledata/profile/progress.h"
#include "game/userdata/match/matches.h"
#include "game/userdata/match/results.h"

#include <cmath>

namespace game::data {

int32_t Statistics::Get(const char* i_Name) {
    return LivePlayer().Statistic(i_Name);
}
int32_t Statistics::Level() const {
    return GamePlayFab::Get<PTD_Levels>()->NumberFor(Exp());
}
int32_t Statistics::GetPreviousLevel() const {
    return GamePlayFab::Get<PTD_Levels>()->NumberFor(m_PreviousExp);
}
// Moves both marks at once, so experience gained up to here raises no growth events later.
void Statistics::AlignPreviousExp() {
    m_PreviousExp = m_ToldExp = Exp();
    m_OnExpAligned.Raise();
}
void Statistics::TellGrowth() {
    // While a redeem waits, m_ToldExp stays where it is, so the whole growth is told in one go
    // after the list is empty.
    if (!m_PendingRedeems.empty() || Exp() <= m_ToldExp) return;
    // The mark moves before any event is raised, so a listener that calls TellGrowth again finds
    // nothing new. From level 3 to 5 the level events come once, the last of them with 3 and 5.
    const int32_t before = GamePlayFab::Get<PTD_Levels>()->NumberFor(std::exchange(m_ToldExp, Exp()));
    m_OnExpIncreasedEvent.Raise();
    if (Level() <= before) return;
    m_OnLevelUpEvent.Raise();
    m_OnPostLevelUpEvent.Raise(before, Level());
}

void Statistics::UpdateUserStatsWithRewards() {
    m_PendingRedeems.clear();
    TellGrowth();
}
// Does not call TellGrowth itself: after the last redeem is taken, the news waits for the next
// call. The redeem is copied first because erasing invalidates the iterator.
std::optional<PUD_Redeem> Statistics::TakePendingRedeem(int64_t i_MatchStart) {
    auto own = std::find_if(m_PendingRedeems.begin(), m_PendingRedeems.end(),
                            [&](const PUD_Redeem& redeem) { return redeem.matchStartTS == i_MatchStart; });
    if (own == m_PendingRedeems.end()) return {};
    const PUD_Redeem redeem = *own;
    m_PendingRedeems.erase(own);
    return redeem;
}

void Statistics::Restart() {
    m_PreviousExp = m_ToldExp = 0;
    m_PendingRedeems.clear();
    m_OnExpIncreasedEvent = {};
    m_OnLevelUpEvent = {};
}

static const std::vector<PUD_FightStatsItem>& Fights() {
    return GamePlayFab::Get<PUD_FightStats>()->items;
}
// Fights of 2 and 3 kills give 2.5 and so 2, those of 3 and 4 give 3.5 and so 4. Without fights
// the answer is 0, and nothing is divided by zero.
template <class F>
static int Average(F i_Value) {
    float sum = 0;
    for (const PUD_FightStatsItem& fight : Fights()) sum += float(i_Value(fight));
    return Fights().empty() ? 0 : int(std::nearbyint(sum / float(Fights().size())));
}
int Profile::GetFightStatsCount() {
    return int(Fights().size());
}
int Profile::GetAverageDamageCaused() {
    return Average([](const PUD_FightStatsItem& i_Fight) { return i_Fight.damageCaused; });
}
int Profile::GetAverageKill() {
    return Average([](const PUD_FightStatsItem& i_Fight) { return i_Fight.kills; });
}
int Profile::GetWinnigRate() {
    // A win counts 100 and a loss 0, which makes the average a percentage: two wins in three
    // fights are 66.7, so 67.
    return Average([](const PUD_FightStatsItem& i_Fight) { return i_Fight.bIsVictory ? 100 : 0; });
}
int Profile::GetNumberOfWonMatches() {
    return int(std::count_if(Fights().begin(), Fights().end(),
                             [](const PUD_FightStatsItem& i_Fight) { return i_Fight.bIsVictory; }));
}

} // namespace game::data

namespace game {

int64_t ResultsUtility::NeedToCollect() {
    const PUD_Redeems& redeems = *GamePlayFab::Get<PUD_Redeems>();
    int64_t first = INT64_MAX;
    for (const auto& match : *GamePlayFab::Get<PUD_Matches>())
        if (!redeems.GetRedeemByGUID(match->GUID)) first = std::min<int64_t>(first, match->matchEndTS);
    if (first == INT64_MAX) return -1;
    constexpr int64_t c_Longest = 3600; // s: no match lasts longer, and a later one was written down by a wrong clock
    const int64_t wait = first - GameTime::utcNowMain().unixSeconds();
    // An end 90 seconds ahead gives 95, the five being a margin after the end. One already past,
    // or more than an hour ahead, gives 0: collect now.
    return wait < 1 || wait > c_Longest ? 0 : wait + 5;
}
std::shared_ptr<const PUD_Redeem> ResultsUtility::GetLatestRedeem() {
    std::shared_ptr<const PUD_Redeem> latest;
    // Of two redeems with the same time the first stays, and one with time 0 is not chosen. Null
    // means that none was found.
    for (const auto& redeem : *GamePlayFab::Get<PUD_Redeems>())
        if (redeem->redeemTS > (latest ? latest->redeemTS : 0)) latest = redeem;
    return latest;
}
void ResultsUtility::ForgetForcedCollects(const std::vector<PUD_Redeem>& i_Collected, int64_t i_Now) {
    constexpr int64_t c_Patience = 5 * 60; // s
    std::vector<int64_t>& times = ApplicationContext::userMain()->forcedCollectTimestamps();
    for (const PUD_Redeem& redeem : i_Collected) {
        // A match may end before the player thought, while one that he left earlier still goes on: each takes the nearest.
        auto distance = [&](int64_t i_Time) { return std::abs(i_Time - redeem.matchEndTS); };
        // With times 1000 and 1400, a match from 900 to 1380 strikes out 1400, which is 20 away
        // and not 380.
        auto own = std::min_element(times.begin(), times.end(),
                                    [&](int64_t a, int64_t b) { return distance(a) < distance(b); });
        // A time before the match began belongs to another match and stays. The test against end()
        // must precede the dereference, since the list may be empty.
        if (redeem.bIsOnline && own != times.end() && *own >= redeem.matchStartTS) times.erase(own);
    }
    // A time of 1000 is kept up to 1300 and dropped at 1301, paid or not.
    std::erase_if(times, [&](int64_t i_Time) { return i_Now > i_Time + c_Patience; });
}

} // namespace game
