/*
 * Keeps a player's VIP days as timed entries among his active modifiers, marked by their source,
 * and grants or sells more of them. Buy takes the gold and hands over to Grant, which first
 * repairs the entries through SetRight, then prolongs those that run or begins them anew. Each
 * entry carries a second period, otherStart to otherEnd, so that days written under a wrong clock
 * are not lost.
 */
#include "game/meta/store/vip.h"

#include "game/common/game_time.h"
#include "game/common/wrong_clock.h"
#include "game/economy/features.h"
#include "game/economy/store/price_utility.h"

#include <cmath>

namespace game {

static constexpr const char* c_Source = "VIP";

DateTime VipUtility::Now() {
    return GameTime::utcNowMain();
}
bool VipUtility::AreVipsAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::Vip, p);
}
int64_t VipUtility::GetActiveVipDuration(PlayerState& p, DateTime i_Now) {
    TimeSpan left{};
    for (const auto& active : p.Get<PUD_ActiveModifiers>())
        if (active->source == c_Source && active->IsActive(i_Now))
            left.ticks = std::max(left.ticks, (active->end - i_Now).ticks);
    return std::llrint(double(left.ticks) / TimeSpan::c_PerSecond);
}
bool VipUtility::IsVipActive(PlayerState& p, DateTime i_Now) {
    return AreVipsAccessible(p) && GetActiveVipDuration(p, i_Now) > 0;
}
// The division drops what is left of a day: 604800 seconds are 7 days, 100000 are 1.
int VipUtility::GetVipDurationInDays(const PTD_VIP& i_Vip) {
    return int(std::llrint(double(i_Vip.duration)) / 86400);
}
std::vector<PTD_VIPs::Record> VipUtility::GetOnSale(PlayerState& p) {
    std::vector<PTD_VIPs::Record> onSale;
    for (const auto& vip : p.Title<PTD_VIPs>())
        if (vip->bVisibleInStore && vip->vcpCost > 0) onSale.push_back(vip);
    return onSale;
}

static void SetRight(PUD_ActiveModifier& io_Active, DateTime i_Now) {
    const bool bOtherRuns = io_Active.otherStart <= i_Now && i_Now < io_Active.otherEnd;
    // The period keeps its length but begins now, behind what is left of the other one. With 7
    // days here and 2 left there, the end is 9 days from now.
    if (WrongClock::Wrote(io_Active.start, i_Now)) {
        const DateTime start = io_Active.start, end = io_Active.end;
        io_Active.start = i_Now;
        io_Active.end = (bOtherRuns ? io_Active.otherEnd : i_Now) + (end - start);
        io_Active.otherStart = start; // should this clock be the wrong one
        io_Active.otherEnd = end;
    } else if (bOtherRuns && io_Active.end < io_Active.otherEnd) {
        io_Active.end = io_Active.otherEnd;
    } else if (io_Active.end <= i_Now && i_Now < io_Active.otherStart) { // used up
        // The second period still lies ahead. Left in place, it would give days again that were
        // used already.
        io_Active.otherStart = io_Active.otherEnd = {};
    }
}
void VipUtility::SetRight(PlayerState& p, DateTime i_Now) {
    std::vector<std::string> ids;
    for (const auto& active : p.Get<PUD_ActiveModifiers>())
        if (active->source == c_Source) ids.push_back(active->id);
    // The ids were gathered first, so that Change does not work on the list while a loop runs over
    // it.
    for (const std::string& id : ids)
        p.Get<PUD_ActiveModifiers>().Change(id, [&](PUD_ActiveModifier& o_Active) { game::SetRight(o_Active, i_Now); });
}
void VipUtility::Grant(const std::string& i_VipId, PlayerState& p, DateTime i_Now, int i_Times) {
    const auto vip = p.Title<PTD_VIPs>().GetEntryById(i_VipId);
    if (!vip || i_Times < 1) return;
    const TimeSpan length = TimeSpan::FromSeconds(std::llrint(double(vip->duration)) * i_Times);
    SetRight(p, i_Now);
    PUD_ActiveModifiers running;
    for (const auto& active : p.Get<PUD_ActiveModifiers>())
        if (active->end > i_Now) running.Add(*active); // what is over goes
    for (const std::string& modifier : p.Title<PTD_VIPData>().modifierIds) {
        // An entry that is over did not get into running, so its dates come from the player's own
        // list and become the second period of the new one.
        const auto before = p.Get<PUD_ActiveModifiers>().GetById("vip_" + modifier);
        running.Change("vip_" + modifier, [&](PUD_ActiveModifier& o_Active) {
            const bool bProlonged = o_Active.end > i_Now;
            if (!bProlonged) o_Active.start = i_Now;
            if (!bProlonged && before) {
                o_Active.otherStart = before->start;
                o_Active.otherEnd = before->end;
            }
            // A second period that lies ahead grows too, so that the new days also count there.
            if (bProlonged && o_Active.otherStart > i_Now) o_Active.otherEnd = o_Active.otherEnd + length;
            // With 3 days left, 7 more make 10; without any, the 7 count from now.
            o_Active.end = (bProlonged ? o_Active.end : i_Now) + length;
            o_Active.source = c_Source;
            o_Active.modifierId = modifier;
        });
    }
    p.Get<PUD_ActiveModifiers>().CopyFrom(running);
}
void VipUtility::Buy(const std::string& i_VipId, PlayerState& p, DateTime i_Now) {
    Expect(AreVipsAccessible(p), "VIP days are not open yet");
    // Grant passes over an unknown id in silence, so the sale is checked here, before the gold is
    // taken.
    for (const auto& vip : GetOnSale(p))
        if (vip->id == i_VipId) {
            PriceUtility::Pay({Currency::Gold, vip->vcpCost}, p);
            return Grant(i_VipId, p, i_Now);
        }
    throw RuleBroken(i_VipId + " is not on sale", BrokenRules::NotInDateRange);
}

} // namespace game
