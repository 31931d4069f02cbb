/*
 * Holds the rules for battle chests in their slots: how long they wait, what opening them early
 * costs and what shortens the wait. A slot stores the end of its wait in Unix seconds and the
 * scale with which it began; SecondsLeft makes the remaining time of these, and claims, prices and
 * vouchers rest on it. StartUnlock writes both, UseFilm and UseVouchers bring the end nearer, and
 * TakeChest charges for the rest and empties the slot. These four check first and change the slot
 * afterwards.
 */
#include "game/meta/store/chests.h"

#include "engine/ui/icons.h"
#include "framework/runtime/localization.h"
#include "game/common/game_time.h"
#include "game/common/wrong_clock.h"
#include "game/economy/features.h"
#include "game/economy/store/ads_utility.h"
#include "game/meta/match/active_modifiers.h"
#include "game/userdata/store/currencies.h"

#include <cmath>

namespace game {

DateTime ChestsUtility::Now() {
    return GameTime::utcNowMain();
}

bool ChestsUtility::AreChestsAccessible(PlayerState& p) {
    const ChestsConfig& config = p.Title<PTD_ChestsConfig>();
    const FeatureUserState progress = FeaturesFlagsUtility::ComputeUserState(p);
    return config.bIsEnabled && progress.level >= config.minLevel && progress.numWonBattles >= config.minWonMatches;
}
bool ChestsUtility::HasChests() {
    const Chests& chests = *GamePlayFab::Get<PUD_Chests>();
    return AreChestsAccessible() && std::any_of(chests.slots.begin(), chests.slots.end(),
                                                [](const PUD_ChestsSlot& i_Slot) { return !i_Slot.chestId.empty(); });
}

int ChestsUtility::CountSlots(PlayerState& p) {
    constexpr int c_Room = 4; // on the home screen
    return std::clamp(p.Title<PTD_ChestsConfig>().numSlotsAvailable, 0, c_Room);
}

static int Scaled(int i_Seconds, float i_Scale) {
    // The length at the start and the one reckoned later for the price both come from here, so
    // they are rounded alike.
    return int(std::nearbyint(float(i_Seconds) * i_Scale));
}
// Below 0: it is over.
static float SecondsLeft(const PUD_ChestsSlot& i_Slot, PlayerState& p, DateTime i_Now) {
    const auto chest = p.Title<PTD_Chests>().GetChestById(i_Slot.chestId);
    const int length = chest ? Scaled(chest->unlockTime, i_Slot.timeScale > 0 ? i_Slot.timeScale : 1) : 0;
    // The start is not stored; it is the end less the scaled length. A chest without a document
    // has no known length, so its start is not checked.
    if (chest && WrongClock::Wrote(DateTime::Epoch() + TimeSpan::FromSeconds(i_Slot.endTimestamp - length), i_Now))
        return -1;
    // Subtracted as doubles: a Unix time of today has steps of 128 seconds in a float, and the
    // rest of a wait would be lost in them.
    return float(double(i_Slot.endTimestamp) - double(i_Now.unixMilliseconds()) / 1000);
}
bool ChestsUtility::TryGetUnlockingSlot(int& o_Slot, PlayerState& p, DateTime i_Now) {
    o_Slot = 0;
    // A wait that has run out keeps its flag but no longer counts as unlocking, so the next chest
    // may start before this one is taken.
    for (const PUD_ChestsSlot& slot : p.Get<PUD_Chests>().slots)
        if (slot.bIsUnlockStarted && SecondsLeft(slot, p, i_Now) > 0) {
            o_Slot = slot.slot;
            return true;
        }
    return false;
}
bool ChestsUtility::IsSlotClaimable(int i_Slot, PlayerState& p, DateTime i_Now) {
    const PUD_ChestsSlot* slot = GetPlayerChestsSlotById(i_Slot, p);
    // A slot whose end is 0 has no wait; without this test it would seem to have ended long ago.
    return slot && slot->endTimestamp > 0 && SecondsLeft(*slot, p, i_Now) < 0;
}
bool ChestsUtility::TryGetFirstClaimableSlot(int& o_Slot) {
    const int count = int(GamePlayFab::Get<PUD_Chests>()->slots.size());
    // Slots are numbered from 1, and 0 stands for none.
    for (o_Slot = 1; o_Slot <= count; ++o_Slot)
        if (IsSlotClaimable(o_Slot)) return true;
    o_Slot = 0;
    return false;
}
bool ChestsUtility::TryGetFirstUnlockableSlot(int& o_Slot) {
    const int count = int(GamePlayFab::Get<PUD_Chests>()->slots.size());
    if (!TryGetUnlockingSlot(o_Slot))
        for (o_Slot = 1; o_Slot <= count; ++o_Slot)
            if (const auto* slot = GetPlayerChestsSlotById(o_Slot);
                slot && !slot->chestId.empty() && !IsSlotClaimable(o_Slot))
                return true;
    // Also clears the number of the slot that is unlocking, which TryGetUnlockingSlot has left in
    // it.
    o_Slot = 0;
    return false;
}

std::shared_ptr<const PTD_Chest> ChestsUtility::GetChestBySlot(int i_Slot, PlayerState& p) {
    const PUD_ChestsSlot* slot = GetPlayerChestsSlotById(i_Slot, p);
    return slot && !slot->chestId.empty() ? p.Title<PTD_Chests>().GetChestById(slot->chestId) : nullptr;
}
std::string ChestsUtility::SignFor(const std::string& i_AssetKey) {
    float distance = 0;
    return engine::IconDistance(i_AssetKey, 0, 0, distance) ? "icon " + i_AssetKey : "icon chest";
}
std::string ChestsUtility::GetChestSign(const std::string& i_ChestId) {
    const auto chest = GamePlayFab::Get<PTD_Chests>()->GetChestById(i_ChestId);
    return SignFor(chest ? chest->assetKey : "");
}
std::string ChestsUtility::GetChestLocalizedName(const std::string& i_ChestId) {
    auto chest = GamePlayFab::Get<PTD_Chests>()->GetChestById(i_ChestId);
    return QLocalization::Get("chests_battle_chest_" + (chest ? chest->translationKey : ""));
}

// The part of the wait that is left to whoever begins it now, in whole percent, as it is stored.
static float TimeScaleNow(PlayerState& p, DateTime i_Now) {
    const float less = ActiveModifiersUtility::ComputeTotal(TargetProperty::ChestsTime, p, i_Now).value;
    // A total of 0.333 leaves 66.7 percent, which becomes 0.67. GetChestUnlockTime and StartUnlock
    // both use the rounded value, so the stored scale gives back the same length.
    return std::nearbyint((1 - less) * 100) / 100;
}
int ChestsUtility::GetChestUnlockTime(const std::string& i_ChestId, PlayerState& p, DateTime i_Now) {
    auto chest = p.Title<PTD_Chests>().GetChestById(i_ChestId);
    return chest ? Scaled(chest->unlockTime, TimeScaleNow(p, i_Now)) : 0;
}
float ChestsUtility::GetChestUnlockRemainingTimeBySlot(int i_Slot, PlayerState& p, DateTime i_Now) {
    const PUD_ChestsSlot* slot = GetPlayerChestsSlotById(i_Slot, p);
    return slot ? std::max(SecondsLeft(*slot, p, i_Now), 0.f) : 0;
}
int ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(int i_Slot, PlayerState& p, DateTime i_Now) {
    auto chest = GetChestBySlot(i_Slot, p);
    const int full = chest ? chest->openNowVcpCost : 0;
    int unlocking = 0;
    if (!TryGetUnlockingSlot(unlocking, p, i_Now) || unlocking != i_Slot) return full;
    // The wait is as long as it was when it began: who becomes a VIP meanwhile pays no more for the rest of it.
    const float scale = GetPlayerChestsSlotById(i_Slot, p)->timeScale;
    const int length = scale > 0 ? Scaled(chest->unlockTime, scale) : GetChestUnlockTime(chest->id, p, i_Now);
    const float secondsPerUnit = full > 0 ? float(length) / float(full) : 0;
    if (secondsPerUnit <= 0) return 1;
    // A chest of 10800 seconds and 36 gold costs one gold for each 300 seconds: with 3100 left,
    // 10.33 becomes 11. With a scale of 0.5 each gold stands for 150 seconds, so the price still
    // begins at 36.
    const float price = std::ceil(GetChestUnlockRemainingTimeBySlot(i_Slot, p, i_Now) / secondsPerUnit);
    return std::clamp(int(price), 1, std::max(full, 1));
}
int ChestsUtility::GetSpeedUp(int i_Slot, PlayerState& p, DateTime i_Now) {
    const PUD_ChestsSlot* slot = GetPlayerChestsSlotById(i_Slot, p);
    if (!slot || slot->chestId.empty()) return 0;
    const bool bStored = slot->bIsUnlockStarted && slot->timeScale > 0;
    // A scale of 0.85 gives 15 percent. Modifiers that lengthen the wait show as 0.
    return std::max(int(std::lround(100 * (1 - (bStored ? slot->timeScale : TimeScaleNow(p, i_Now))))), 0);
}
int ChestsUtility::GetVoucherToTime(PlayerState& p) {
    return p.Title<PTD_ChestsConfig>().voucherToTimeSeconds;
}
int ChestsUtility::GetMaxUsableVouchers(int i_Slot, PlayerState& p, DateTime i_Now) {
    const int seconds = GetVoucherToTime(p);
    if (seconds < 1) return 0;
    // Rounded up, so the last voucher may reach past the end: 4000 seconds left at 1800 each allow
    // 3, if the player has as many.
    return std::min(int(std::ceil(GetChestUnlockRemainingTimeBySlot(i_Slot, p, i_Now) / float(seconds))),
                    p.Get<PUD_CustomCurrencies>().GetAmount(c_VoucherCurrency));
}

void ChestsUtility::StartUnlock(int i_Slot, PlayerState& p, DateTime i_Now) {
    auto chest = GetChestBySlot(i_Slot, p);
    int unlocking = 0;
    Expect(chest != nullptr, "There is no chest in this slot");
    Expect(!TryGetUnlockingSlot(unlocking, p, i_Now), "Another chest is being unlocked");
    // The flag stays when the wait has run out. So this stops a finished chest from being started
    // again, which the check above lets through.
    Expect(!GetPlayerChestsSlotById(i_Slot, p)->bIsUnlockStarted, "This chest is unlocked");
    const int seconds = GetChestUnlockTime(chest->id, p, i_Now);
    p.Get<PUD_Chests>().Change([&](Chests& o_Chests) {
        PUD_ChestsSlot& slot = *o_Chests.GetSlotById(i_Slot);
        slot.bIsUnlockStarted = true;
        // The scale is already in both ends. Films and vouchers move only endTimestamp afterwards.
        slot.endTimestamp = slot.endTimestampUnscaled = i_Now.unixSeconds() + seconds;
        slot.timeScale = TimeScaleNow(p, i_Now);
    });
}
int ChestsUtility::GetFilmTime(int i_Slot, PlayerState& p, DateTime i_Now) {
    int unlocking = 0;
    const auto chest = GetChestBySlot(i_Slot, p);
    // A film counts only for the chest that is being unlocked at this moment, and only if its
    // document allows ads.
    const bool bMay = chest && chest->bUseAds && TryGetUnlockingSlot(unlocking, p, i_Now) && unlocking == i_Slot;
    return bMay ? p.Title<PTD_ChestsConfig>().adsToTime : 0;
}
void ChestsUtility::UseFilm(int i_Slot, PlayerState& p, DateTime i_Now) {
    const int seconds = GetFilmTime(i_Slot, p, i_Now);
    Expect(seconds > 0, "No film shortens this wait");
    AdsUtility::CountWatch(AdsPlacementType::Chests, p, i_Now);
    p.Get<PUD_Chests>().Change([&](Chests& o_Chests) { o_Chests.GetSlotById(i_Slot)->endTimestamp -= seconds; });
}
void ChestsUtility::UseVouchers(int i_Slot, int i_Amount, PlayerState& p, DateTime i_Now) {
    int unlocking = 0;
    Expect(TryGetUnlockingSlot(unlocking, p, i_Now) && unlocking == i_Slot, "This chest is not being unlocked");
    // The upper limit includes what the player owns. The lower one matters as well: a negative
    // amount would add vouchers and lengthen the wait.
    Expect(i_Amount >= 1 && i_Amount <= GetMaxUsableVouchers(i_Slot, p, i_Now), "So many vouchers are of no use");
    p.Get<PUD_CustomCurrencies>().ChangeAmount(c_VoucherCurrency, -i_Amount);
    p.Get<PUD_Chests>().Change([&](Chests& o_Chests) {
        o_Chests.GetSlotById(i_Slot)->endTimestamp -= int64_t(i_Amount) * GetVoucherToTime(p);
    });
}
PUD_ChestsSlot ChestsUtility::TakeChest(int i_Slot, bool i_bOpenNow, int i_EstimatedPrice, PlayerState& p,
                                        DateTime i_Now) {
    Expect(GetChestBySlot(i_Slot, p) != nullptr, "There is no chest in this slot");
    // The game charges what it showed when the player pressed, so a wait that ended on the way here costs that, too.
    const DateTime pressed = i_bOpenNow ? i_Now.AddSeconds(-30) : i_Now;
    // Free if the wait was already over 30 seconds ago or, without i_bOpenNow, if it is over now.
    if (!IsSlotClaimable(i_Slot, p, pressed)) {
        Expect(i_bOpenNow, "This chest is still locked");
        // When the wait ended within these 30 seconds, nothing is unlocking any more and the cost
        // function would give the full price; so the least is set to 1.
        const int least = IsSlotClaimable(i_Slot, p, i_Now) ? 1 : GetChestCurrentOpenNowVcpCostBySlot(i_Slot, p, i_Now);
        // With 300 seconds for each gold and 2990 left, the least is 10; 30 seconds earlier 3020
        // were left, which makes 11, and both are accepted. If the wait has not begun, least and
        // most are both the full price.
        const int most = std::max(GetChestCurrentOpenNowVcpCostBySlot(i_Slot, p, pressed), least);
        Expect(i_EstimatedPrice >= least && i_EstimatedPrice <= most, "The price is another one");
        p.ChangeBalance(Currency::Gold, -i_EstimatedPrice);
    }
    // A copy, taken before Empty clears the slot.
    const PUD_ChestsSlot taken = *GetPlayerChestsSlotById(i_Slot, p);
    p.Get<PUD_Chests>().Change([&](Chests& o_Chests) { o_Chests.GetSlotById(i_Slot)->Empty(); });
    return taken;
}

} // namespace game
