/*
 * Checks, unpacks, merges and grants rewards. CanBeGiven asks whether the thing named exists at
 * all, IsGrantable whether this player would gain from it, and GrantRewardToUser writes it into
 * his balances and documents. Chests have to go through Explode first, since granting passes them
 * over. The remaining functions compare rewards and read the marks in their source and customData,
 * which tell a bonus or a conversion from a plain reward.
 */
#include "game/economy/store/rewards.h"

#include "game/economy/features.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/paints.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/store/price_utility.h"
#include "game/titledata/profile/progress.h"
#include "game/titledata/store/chests.h"
#include "game/titledata/store/goods.h"
#include "game/titledata/store/vips.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/profile/player.h"

#include <set>

namespace game {

using Type = Reward::Type;

// Adds what the pack holds times the number of packs: 4 packs with 3 pieces of a kind add 12 of
// it. An unknown pack or an amount below 1 changes nothing. The product is made in 64 bits and the
// new count is held between 0 and INT32_MAX.
static void GrantConsumables(const Reward& i_Reward, PlayerState& p) {
    const PTD_ConsumablesStore& store = p.Title<PTD_ConsumablesStore>();
    auto pack = store.GetEntryByIndex(store.FindEntryIndexById(i_Reward.id));
    if (!pack || i_Reward.amount < 1) return;
    p.Get<PUD_Consumables>().Change([&](Consumables& o_Held) {
        for (const ConsumableKind& kind : ConsumableKind::All()) {
            int32_t& count = o_Held[kind.type].count;
            const int64_t more = int64_t(pack->counts[kind.type]) * i_Reward.amount;
            count = int32_t(std::clamp<int64_t>(count + more, 0, INT32_MAX));
        }
    });
}

void RewardUtility::GrantRewardToUser(const Reward& i_Reward, PlayerState& p) {
    // This binds the fields of Reward by position, so it has to follow when a field is added there
    // or moved.
    const auto& [type, id, amount, source, customData, bGrows] = i_Reward;
    if (id.empty() && type != Type::AircraftToken) return; // those are for any aircraft
    switch (type) {
        case Type::Currency:
            // A negative amount takes no more than the player has: -80 with a balance of 50
            // becomes -50. What has no balance code is treated as a custom currency and goes by
            // its id.
            if (const Currency::Kind kind = i_Reward.currency().kind(); Currency::BalanceCode(kind))
                return p.ChangeBalance(kind, std::max<int64_t>(amount, -int64_t(p.Balance(kind))));
            return p.Get<PUD_CustomCurrencies>().ChangeAmount(id, amount);
        case Type::Consumable:
            return GrantConsumables(i_Reward, p);
        case Type::AircraftToken:
            if (amount > 0) AircraftCurrencyUtility::AddTokens(amount, p);
            return;
        case Type::SpecificAircraftCard:
            if (amount > 0) AircraftCurrencyUtility::AddCards(id, amount, p);
            return;
        case Type::SpecificAircraftBlueprint:
            if (amount > 0) AircraftCurrencyUtility::AddBlueprints(id, amount, p);
            return;
        case Type::AircraftSkin: {
            const auto [aircraft, skin] = SkinsUtility::Parse(id);
            // A skin for any aircraft names no owner to add it to, so nothing is granted until one
            // aircraft has been chosen.
            if (aircraft != SkinsUtility::c_AnyAircraft) p.Get<PUD_AircraftsSkins>().AddAircraftSkin(aircraft, skin);
            return;
        }
        case Type::SpecificSkillToken:
            return SkillTokensUtility::ChangeAmount(SkillTokensUtility::TierFromReward(i_Reward), amount, p);
        case Type::Avatar:
            if (p.Title<PTD_Avatars>().GetEntryById(id))
                p.Get<PUD_Avatars>().Change([&](OwnedAvatars& o_Avatars) { o_Avatars.Unlock(id); });
            return;
        // Vip and both battle passes end here as well, so calling this function for them changes
        // nothing.
        default:
            return;
    }
}

static bool IsPaint(const std::string& i_Id, PlayerState& p) {
    const auto [aircraft, skin] = SkinsUtility::Parse(i_Id);
    if (aircraft != SkinsUtility::c_AnyAircraft) return SkinsUtility::Find(aircraft, skin, p) != nullptr;
    // A skin for any aircraft exists as soon as one aircraft has it.
    for (const auto& each : p.Title<PTD_AircraftsSkins>())
        if (each->GetSkinById(skin)) return true;
    return false;
}
bool RewardUtility::CanBeGiven(const Reward& i_Reward, PlayerState& p) {
    const std::string& id = i_Reward.id;
    if (i_Reward.amount < 1) return false;
    switch (i_Reward.type) {
        case Type::Currency:
            return PriceUtility::IsKnown(i_Reward.currency(), p);
        case Type::Vip:
            return p.Title<PTD_VIPs>().GetEntryById(id) != nullptr;
        case Type::Consumable:
            return p.Title<PTD_ConsumablesStore>().GetEntryById(id) != nullptr;
        case Type::Chest:
            return p.Title<PTD_RewardChests>().GetEntryById(id) != nullptr;
        case Type::SpecificAircraftCard:
        case Type::SpecificAircraftBlueprint:
            return p.Title<PTD_AircraftsPurchase>().GetEntryById(id) != nullptr;
        case Type::AircraftSkin:
            return IsPaint(id, p);
        case Type::Avatar:
            return p.Title<PTD_Avatars>().GetEntryById(id) != nullptr;
        case Type::SpecificSkillToken:
            return SkillTokensUtility::TierFromReward(i_Reward) >= 0;
        case Type::AircraftToken:
        case Type::RandomAircraftCards: // their ids name a drop, or nothing: then they are for any aircraft
        case Type::RandomAircraftBlueprints:
        case Type::RandomSkillTokens:
        case Type::PremiumBattlePass:
        case Type::ExtendedPremiumBattlePass:
            return true;
        // These are listed instead of using a default, so that a compiler can warn when a new type
        // has no case here.
        case Type::None:
        case Type::Dummy:
        case Type::Random:
            return false;
    }
    return false;
}

// Looks at the player where CanBeGiven looks at the title data, and does not test the amount.
// Paints and avatars he owns already are refused. Types without a case count as grantable, even
// None, so callers have to sort that out themselves, as the limited shops do.
bool RewardUtility::IsGrantable(const Reward& i_Reward, PlayerState& p) {
    const std::string& id = i_Reward.id;
    switch (i_Reward.type) {
        case Type::Currency:
            return !id.empty();
        case Type::Vip:
            return FeaturesFlagsUtility::IsEnabled(Feature::Vip, p) && p.Title<PTD_VIPs>().FindEntryIndexById(id) >= 0;
        case Type::Consumable:
            return p.Title<PTD_ConsumablesStore>().FindEntryIndexById(id) >= 0;
        case Type::SpecificAircraftCard:
            return AircraftTierUtility::GetAircraftTier(id, p) >= 0;
        // Blueprints need the aircraft's tier to be unlocked, while for cards it is enough that
        // the aircraft has a tier.
        case Type::SpecificAircraftBlueprint:
            return AircraftTierUtility::GetAircraftTier(id, p) >= 0 &&
                   AircraftTierUtility::IsTierUnlocked(AircraftTierUtility::GetAircraftTier(id, p), p);
        case Type::AircraftSkin: {
            const auto [aircraft, skin] = SkinsUtility::Parse(id);
            return SkinsUtility::Find(aircraft, skin, p) && !SkinsUtility::IsSkinOwned(aircraft, skin, p);
        }
        case Type::SpecificSkillToken:
            return SkillTokensUtility::TierFromReward(i_Reward) >= 0;
        case Type::Avatar:
            return !id.empty() && !p.Get<PUD_Avatars>().IsUnlocked(id);
        default:
            return true;
    }
}

static int32_t Times(int32_t a, int32_t b) {
    return int32_t(std::clamp<int64_t>(int64_t(a) * b, INT32_MIN, INT32_MAX));
}
// Opens chests depth first and appends what it finds. io_Open holds the ids of the chests on the
// way down to this one, which is what stops a chest that contains itself from recursing forever.
static void Unfold(const Reward& i_Reward, std::vector<Reward>& o_Rewards, std::set<std::string>& io_Open,
                   PlayerState& p) {
    if (i_Reward.type == Type::None) return;
    if (i_Reward.type != Type::Chest) {
        o_Rewards.push_back(i_Reward);
        return;
    }
    auto chest = p.Title<PTD_RewardChests>().GetEntryById(i_Reward.id);
    // The insert fails when this chest is already open further up. An unknown chest adds nothing.
    if (!chest || !io_Open.insert(i_Reward.id).second) return;
    // An amount of 0 or less still opens one chest.
    const int32_t chests = std::max(i_Reward.amount, 1);
    // Amounts multiply on the way down: 3 chests that each hold 2 smaller ones open 6 of those,
    // and a line of 50 in them gives 300. The new Reward gets only id, type and amount, so source
    // and customData of the chest are not handed on.
    for (const PTD_RewardChest::Line& line : chest->rewards)
        Unfold(Reward(line.id, line.type, Times(line.minAmount, chests)), o_Rewards, io_Open, p);
    // Closed again, so that the same chest may appear once more beside this one and be counted
    // there too.
    io_Open.erase(i_Reward.id);
}
// Appends to o_Rewards without clearing it, so several rewards can be gathered in one list.
void RewardUtility::Explode(const Reward& i_Reward, std::vector<Reward>& o_Rewards, PlayerState& p) {
    std::set<std::string> open;
    Unfold(i_Reward, o_Rewards, open, p);
}

// Text that is no valid JSON counts as not having the flag.
static bool HasFlag(const std::string& i_CustomData, const char* i_Flag) {
    Json data;
    return Json::TryParse(i_CustomData, data) && data[i_Flag].AsBool();
}
// The source is asked before customData, and isVip before isSkill, so a reward with several marks
// gets the first that fits.
RewardUtility::Bonus RewardUtility::BonusOf(const Reward& i_Reward) {
    if (IsFrom(i_Reward, Reward::SourceType::ChestAdsBonus)) return Bonus::Film;
    if (i_Reward.customData.empty()) return Bonus::None;
    return HasFlag(i_Reward.customData, "isVip")     ? Bonus::Vip
           : HasFlag(i_Reward.customData, "isSkill") ? Bonus::Skill
                                                     : Bonus::None;
}
bool RewardUtility::AreRewardsCompatible(const Reward& a, const Reward& b) {
    // Rewards without an id never match, not even each other, so tokens for any aircraft stay
    // separate lines. Silver that still has to grow must not be added to silver that has grown,
    // hence bGrows.
    return a.type == b.type && !a.id.empty() && a.id == b.id && a.bGrows == b.bGrows;
}
// Keeps the order in which kinds first appear: silver 100, a card, silver 50 becomes silver 150, a
// card. The first of a kind also lends its source and customData to the sum, which stops at
// INT32_MAX.
void RewardUtility::MergeRewards(std::vector<Reward>& io_Rewards) {
    std::vector<Reward> merged;
    for (const Reward& reward : io_Rewards) {
        auto same = std::find_if(merged.begin(), merged.end(), [&](const Reward& i_Other) {
            return AreRewardsCompatible(i_Other, reward) && BonusOf(i_Other) == BonusOf(reward);
        });
        if (same == merged.end())
            merged.push_back(reward);
        else
            same->amount = int32_t(std::min<int64_t>(int64_t(same->amount) + reward.amount, INT32_MAX));
    }
    io_Rewards = std::move(merged);
}
bool RewardUtility::ComesBefore(const Reward& a, const Reward& b) {
    // The negated amount puts 500 before 100. It is widened first, as INT32_MIN has no positive
    // counterpart in 32 bits. Equal rewards give false both ways, which std::sort requires.
    return std::tuple(int(a.type), std::string_view(a.id), -int64_t(a.amount)) <
           std::tuple(int(b.type), std::string_view(b.id), -int64_t(b.amount));
}

bool RewardUtility::IsConverted(const Reward& i_Reward) {
    return HasFlag(i_Reward.customData, "converted");
}

} // namespace game
