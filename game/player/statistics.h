// These classes know how far the player has come: experience and level, matches and wins, what the last matches were
// like.
#pragma once

#include "game/userdata/entry.h"
#include "game/userdata/match/results.h"

#include <optional>

namespace game::data {

class Statistics : public Tracked {
public:
    int32_t Exp() const { return Get("Exp"); }
    int32_t MaxDamage() const { return Get("MaxDamage"); }
    int32_t MaxKill() const { return Get("MaxKill"); }
    int32_t MaxVictory() const { return Get("MaxVictory"); }
    int32_t CurrentVictory() const { return Get("CurrentVictory"); }
    int32_t TotalWonMatches() const { return Get("TotalWonMatches"); }
    int32_t TotPlayedBattles() const { return Get("TotPlayedBattles"); }
    int32_t Level() const; // 1 without a table of levels

    // Experience counts up on the screen from where it was when the player last looked.
    int32_t PreviousExp() const { return m_PreviousExp; }
    int32_t GetPreviousLevel() const;
    bool IsLevelUp() const { return GetPreviousLevel() < Level(); }
    bool IsExpIncreased() const { return Exp() > m_PreviousExp; }
    void AlignPreviousExp();

    // What matches paid is the player's already. It waits here to be shown, and news of a higher level wait with it.
    void PushPendingRedeem(const PUD_Redeem& i_Redeem) { m_PendingRedeems.push_back(i_Redeem); }
    const std::vector<PUD_Redeem>& pendingRedeems() const { return m_PendingRedeems; }
    void UpdateUserStatsWithRewards(); // all of it has been shown
    // That of one match alone, known by when it began; none: it does not wait.
    std::optional<PUD_Redeem> TakePendingRedeem(int64_t i_MatchStart);
    void TellGrowth(); // after each answer of the backend: raises the events below when there is reason to

    void Restart();
    auto& onExpIncreasedEvent() { return m_OnExpIncreasedEvent.port(); }
    auto& onLevelUpEvent() { return m_OnLevelUpEvent.port(); }
    auto& onPostLevelUpEvent() { return m_OnPostLevelUpEvent.port(); } // level before, level now
    auto& onExpAligned() { return m_OnExpAligned.port(); }

private:
    static int32_t Get(const char* i_Name);
    int32_t m_PreviousExp = 0, m_ToldExp = 0;
    std::vector<PUD_Redeem> m_PendingRedeems;
    Event<> m_OnExpIncreasedEvent, m_OnLevelUpEvent, m_OnExpAligned;
    Event<int32_t, int32_t> m_OnPostLevelUpEvent;
};

// Of the last hundred matches, rounded, halves to the even neighbour.
namespace Profile {
int GetFightStatsCount();
int GetAverageDamageCaused();
int GetAverageKill();
int GetWinnigRate(); // percent
int GetNumberOfWonMatches();
} // namespace Profile

} // namespace game::data

namespace game::ResultsUtility {
// Seconds until the oldest match that has not been paid can be collected; -1 when there is none.
int64_t NeedToCollect();
std::shared_ptr<const PUD_Redeem> GetLatestRedeem();
// A match of a host (its expected end in the user's forcedCollectTimestamps) is asked for until it is paid, for at most five
// minutes: its server may report later than the player thought.
void ForgetForcedCollects(const std::vector<PUD_Redeem>& i_Collected, int64_t i_Now);
} // namespace game::ResultsUtility
