/*
 * Turns rewards into the texts and ranges that widgets show. A Reward becomes a UIReward with its
 * amount grown by Shops and, if Surplus says that the player gets something else, with that in its
 * place. Add then merges equal entries, and GetNameAndAmount joins the number from CountPieces
 * with the name from GetName. GetTooltip runs a chest's lines through the same path, so chest
 * contents and single rewards read alike. Names come from title data and translations, with a
 * general text or an empty string where a specific one is not found.
 */
#include "game/meta/store/reward_display.h"

#include "framework/runtime/localization.h"
#include "framework/runtime/static_configuration.h"
#include "game/common/formats.h"
#include "game/common/sentences.h"
#include "game/economy/hangar/paints.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/store/shops.h"
#include "game/economy/store/surplus.h"
#include "game/meta/events/battle_pass.h"
#include "game/meta/store/consumables.h"
#include "game/meta/store/vip.h"
#include "game/titledata/store/chests.h"
#include "game/titledata/store/goods.h"

namespace game {

using Type = Reward::Type;

// A plain reward has one amount, so least and greatest start equal. The amount has to be grown
// before AsGiven, which works out the replacement from it. Source and customData come through the
// replacement unchanged.
UIReward::UIReward(const Reward& i_Reward)
    : type(i_Reward.type), id(i_Reward.id), source(i_Reward.source), customData(i_Reward.customData) {
    minAmount = maxAmount = Shops::Grown(i_Reward).amount;
    *this = RewardDisplay::AsGiven(*this);
}
UIReward RewardDisplay::AsGiven(UIReward i_Reward) {
    const Reward least = Surplus::InsteadOf({i_Reward.id, i_Reward.type, i_Reward.minAmount});
    // The type alone tells whether there is a replacement; with the same type the reward goes back
    // as it came.
    if (least.type == i_Reward.type) return i_Reward;
    // The greatest amount is asked for while type and id are still the old ones, because Surplus
    // needs the original reward. If one piece were worth 100 silver, 2 to 5 pieces would become
    // 200 to 500 silver.
    i_Reward.maxAmount = Surplus::InsteadOf({i_Reward.id, i_Reward.type, i_Reward.maxAmount}).amount;
    i_Reward.minAmount = least.amount;
    i_Reward.type = least.type;
    i_Reward.id = least.id;
    return i_Reward;
}

// Type and id decide what is the same: 100 to 200 silver and another 50 silver become one entry of
// 150 to 250. The entry keeps its place and the source and customData of the first; those of later
// ones are dropped.
void RewardDisplay::Add(const UIReward& i_Reward, std::vector<UIReward>& io_Shown) {
    for (UIReward& shown : io_Shown) {
        if (shown.type != i_Reward.type || shown.id != i_Reward.id) continue;
        shown.minAmount += i_Reward.minAmount;
        shown.maxAmount += i_Reward.maxAmount;
        return;
    }
    io_Shown.push_back(i_Reward);
}

static bool IsFixedCurrency(const std::string& i_Id) {
    return Currency::InReward(i_Id).kind() != Currency::Custom;
}
// An empty translation counts as a missing one, so a key without text still shows the general
// wording.
static std::string TextOr(const std::string& i_Key, const char* i_Otherwise) {
    std::string text;
    return QLocalization::TryGet(i_Key, text) && !text.empty() ? text : QLocalization::Get(i_Otherwise);
}
static std::shared_ptr<const Drop> FindDrop(const std::string& i_Id) {
    const PTD_Drops& drops = *GamePlayFab::Get<PTD_Drops>();
    return drops.GetEntryByIndex(drops.FindEntryIndexById(i_Id));
}
static std::string DropKey(const std::string& i_Id) {
    const auto drop = FindDrop(i_Id);
    return drop ? ToLower(drop->GetTranslationKey()) : "";
}
// Looks in PTD_Drops first and in the given table only if that has no key. The inner call without
// a template argument means the plain overload above, since OldTable cannot be deduced from an id;
// so this does not call itself.
template <class OldTable>
static std::string DropKey(const std::string& i_Id) {
    if (const std::string key = DropKey(i_Id); !key.empty()) return key;
    auto old = GamePlayFab::Get<OldTable>()->GetEntryById(i_Id);
    return old ? ToLower(old->translationKey) : "";
}
static std::string CustomCurrencyAsset(const std::string& i_Id) {
    auto currency = GamePlayFab::Get<PTD_CustomCurrencies>()->GetEntryById(i_Id);
    return currency ? currency->assetKey : "";
}
// What follows the first dot is cut off: "abc.x" asks for "abc_name_short". Without a dot, find
// gives npos and substr keeps the whole id.
static std::string AircraftName(const std::string& i_Id) {
    return QLocalization::Get(i_Id.substr(0, i_Id.find('.')) + "_name_short");
}
static std::string NameOfPaint(const std::string& i_Id) { // "*.arctic" is for any aircraft
    const auto [aircraft, skin] = SkinsUtility::Parse(i_Id);
    const std::string name = QLocalization::Get("paint_" + skin + "_name");
    return aircraft == SkinsUtility::c_AnyAircraft
               ? name
               : QLocalization::Format("name_and_value", AircraftName(aircraft), name);
}

// Ids go into translation keys in lower case, while the title data is searched with the id as it
// was written. Where an empty id would leave a hole in the key, as in "consumable__name", the name
// is empty instead.
std::string RewardDisplay::GetName(const UIReward& i_Reward) {
    const std::string& id = i_Reward.id;
    const std::string lower = ToLower(id);
    switch (i_Reward.type) {
        case Type::Currency:
            if (IsFixedCurrency(lower)) return QLocalization::Get("reward_currency_" + lower + "_name");
            // A custom currency is named by its asset key, not by its id. One that the title data
            // does not have gets no name.
            return CustomCurrencyAsset(id).empty()
                       ? ""
                       : QLocalization::Get("custom_currency_" + CustomCurrencyAsset(id) + "_name");
        case Type::Vip: {
            const auto vip = GamePlayFab::Get<PTD_VIPs>()->GetEntryById(id);
            // An id that is not found counts as one day, which also picks the singular key.
            const int days = vip ? VipUtility::GetVipDurationInDays(*vip) : 1;
            return QLocalization::Format(days == 1 ? "vip_day" : "vip_days", days);
        }
        case Type::Consumable:
            return id.empty() ? "" : QLocalization::Get("consumable_" + lower + "_name");
        case Type::AircraftToken:
            return QLocalization::Get("aircraft_tokens");
        case Type::RandomAircraftCards:
            // With an unknown drop the key ends after the underscore, and TextOr falls back to the
            // general name when that has no text. The other random types below do the same.
            return TextOr("aircraft_cards_" + DropKey<PTD_CardsDrops>(id), "aircraft_cards");
        case Type::SpecificAircraftCard:
            return QLocalization::Format("aircraft_cards_of", AircraftName(id));
        case Type::RandomAircraftBlueprints:
            return TextOr("blueprints_" + DropKey<PTD_BlueprintsDrops>(id), "blueprints");
        case Type::SpecificAircraftBlueprint:
            return QLocalization::Format("blueprints_of", AircraftName(id));
        case Type::SpecificSkillToken:
            return QLocalization::Format("skill_tokens_of_tier", AircraftTierUtility::GetTierRomanNumber(
                                                                     SkillTokensUtility::TierFromString(id)));
        case Type::RandomSkillTokens:
            return TextOr("skill_tokens_" + DropKey(id), "skill_tokens");
        case Type::Chest: {
            auto chest = GamePlayFab::Get<PTD_RewardChests>()->GetEntryById(id);
            return chest ? QLocalization::Get("reward_chest_" + ToLower(chest->translationKey) + "_name") : "";
        }
        case Type::AircraftSkin:
            return NameOfPaint(id);
        case Type::Dummy:
            return id.empty() ? "" : TextOr("reward_dummy_" + lower + "_name", "reward_random_name");
        case Type::Random:
            return id.empty() ? "" : TextOr("reward_random_" + lower + "_name", "reward_random_name");
        case Type::Avatar:
            return id.empty() ? "" : TextOr("reward_avatar_" + lower + "_name", "reward_avatar_name");
        case Type::PremiumBattlePass:
        case Type::ExtendedPremiumBattlePass:
            return QLocalization::Format("battle_pass_store_" + ToLower(NameOf(i_Reward.type)) + "_name",
                                         BattlePassUtility::GetStepsAhead());
        default:
            return "";
    }
}

// Just random cards and random blueprints are looked up; every other type, and a drop that is not
// found, gives None.
DropMode RewardDisplay::GetDropMode(const UIReward& i_Reward) {
    const bool bDrawn = i_Reward.type == Type::RandomAircraftCards || i_Reward.type == Type::RandomAircraftBlueprints;
    const auto drop = bDrawn ? FindDrop(i_Reward.id) : nullptr;
    return drop ? drop->mode : DropMode::None;
}
std::string RewardDisplay::GetDropModeName(DropMode i_Mode) {
    const bool bAny = i_Mode == DropMode::None || i_Mode == DropMode::Random;
    return bAny ? "" : QLocalization::Get("drop_" + ToLower(NameOf(i_Mode)));
}

std::string RewardDisplay::GetTooltip(const UIReward& i_Reward) {
    const std::string& id = i_Reward.id;
    switch (i_Reward.type) {
        case Type::Currency:
            if (!IsFixedCurrency(id))
                return TextOr("custom_currency_" + CustomCurrencyAsset(id) + "_tooltip", "custom_currency_tooltip");
            return QLocalization::Get(Currency::InReward(id) == Currency::Gold     ? "tooltip_currency_hard"
                                      : Currency::InReward(id) == Currency::Silver ? "tooltip_currency_soft"
                                                                                   : "tooltip_currency_conversion");
        // Multiplied in 64 bits, so a large pack times a large amount does not overflow. With an
        // amount of 3, a pack of 2 of one kind and 0 of another gives a single line, "6 x" and the
        // name. An unknown pack gives an empty tooltip.
        case Type::Consumable: {
            const auto pack = GamePlayFab::Get<PTD_ConsumablesStore>()->GetEntryById(id);
            std::vector<std::string> lines;
            for (const ConsumableKind& kind : ConsumableKind::All())
                if (const int64_t count = pack ? int64_t(pack->counts[kind.type]) * i_Reward.minAmount : 0; count > 0)
                    lines.push_back(std::to_string(count) + " x " + ConsumablesUtility::GetName(kind));
            return Join(lines, "\n");
        }
        case Type::AircraftToken:
            return QLocalization::Get("tooltip_tokens");
        case Type::RandomAircraftCards:
            return TextOr("tooltip_parts_random_" + DropKey<PTD_CardsDrops>(id), "tooltip_parts");
        case Type::SpecificAircraftCard:
            return QLocalization::Get("tooltip_parts");
        case Type::RandomAircraftBlueprints:
            return TextOr("tooltip_blueprints_random_" + DropKey<PTD_BlueprintsDrops>(id), "tooltip_blueprints");
        case Type::SpecificAircraftBlueprint:
            return QLocalization::Get("tooltip_blueprints");
        case Type::SpecificSkillToken:
            return QLocalization::Get("tooltip_skill_tokens");
        case Type::RandomSkillTokens:
            return TextOr("tooltip_skill_tokens_random_" + DropKey(id), "tooltip_skill_tokens");
        case Type::Chest: {
            auto chest = GamePlayFab::Get<PTD_RewardChests>()->GetEntryById(id);
            std::vector<UIReward> contents;
            // The conditional yields a vector of its own, which the loop keeps alive until it
            // ends. For an unknown chest it is empty, and so is the tooltip.
            for (const PTD_RewardChest::Line& line : chest ? chest->rewards : std::vector<PTD_RewardChest::Line>()) {
                UIReward inside{line.type, line.id, line.minAmount, line.maxAmount};
                // Silver in the chest is grown before AsGiven, so silver that only comes as a
                // replacement is not grown here. Add follows last, when both have the same type
                // and id and can be summed into one line.
                if (line.type == Type::Currency && Currency::InReward(line.id) == Currency::Silver)
                    for (int32_t* amount : {&inside.minAmount, &inside.maxAmount}) *amount = Shops::Grown(*amount);
                Add(AsGiven(inside), contents);
            }
            std::vector<std::string> lines;
            // A chest inside a chest takes one line with its name: this asks for name and amount,
            // not for a tooltip, so nothing is unpacked further.
            for (const UIReward& inside : contents) lines.push_back(GetNameAndAmount(inside));
            return Join(lines, "\n");
        }
        case Type::AircraftSkin:
            return id.empty() ? "" : QLocalization::Format("tooltip_aircraftskin", GetName(i_Reward));
        case Type::Avatar:
            return id.empty() ? "" : QLocalization::Format("tooltip_avatar", GetName(i_Reward));
        case Type::Dummy:
        case Type::Random: {
            std::string text;
            const char* key = i_Reward.type == Type::Dummy ? "tooltip_dummy_" : "tooltip_random_";
            // The name stands in when the id is empty or has no tooltip of its own.
            return !id.empty() && QLocalization::TryGet(key + ToLower(id), text) ? text : GetName(i_Reward);
        }
        default:
            return GetName(i_Reward);
    }
}

// A pack of 3 and 2 holds 5 pieces, so 2 to 4 packs count as 10 to 20. Other types, and packs that
// are not found, count one piece for each. The product is made in 64 bits and held at INT32_MAX,
// so it cannot wrap to a negative number.
std::pair<int32_t, int32_t> RewardDisplay::CountPieces(const UIReward& i_Reward) {
    int64_t each = 1;
    if (const auto pack = i_Reward.type == Type::Consumable
                              ? GamePlayFab::Get<PTD_ConsumablesStore>()->GetEntryById(i_Reward.id)
                              : nullptr) {
        each = 0;
        for (const ConsumableKind& kind : ConsumableKind::All()) each += pack->counts[kind.type];
    }
    auto times = [each](int32_t i_Amount) { return int32_t(std::min<int64_t>(i_Amount * each, INT32_MAX)); };
    return {times(i_Reward.minAmount), times(i_Reward.maxAmount)};
}
std::string RewardDisplay::GetNameAndAmount(const UIReward& i_Reward) {
    if (i_Reward.type == Type::Vip) return GetName(i_Reward); // which has the number of days
    const auto [least, most] = CountPieces(i_Reward);
    return QLocalization::Format("reward_counted",
                                 least == most ? AppUtils::PrintAmount(least) : PrettifyAmount(least, most),
                                 WithLargeInitial(GetName(i_Reward)));
}

// All rewards are merged before the first text is made, so two lots of silver give one line with
// the sum. Lines stand in the order in which each kind first appeared.
std::vector<std::string> RewardDisplay::GetNamesAndAmounts(const std::vector<Reward>& i_Rewards) {
    std::vector<UIReward> shown;
    for (const Reward& reward : i_Rewards) Add(UIReward(reward), shown);
    std::vector<std::string> texts;
    for (const UIReward& reward : shown) texts.push_back(GetNameAndAmount(reward));
    return texts;
}

// The plus stands before the first number alone: 300 and 600 as a bonus give "+300 - 600". Equal
// amounts give one number.
std::string RewardDisplay::PrettifyAmount(int32_t i_Min, int32_t i_Max, bool i_bIsBonus) {
    std::string text = (i_bIsBonus ? "+" : "") + AppUtils::PrettyPrintValue(i_Min);
    return i_Min == i_Max ? text : text + " - " + AppUtils::PrettyPrintValue(i_Max);
}

std::string RewardDisplay::GetRemotePicture(const UIReward& i_Reward) {
    return i_Reward.type == Type::Dummy    ? RemoteStaticConf::GetRewardDummyImagePath(i_Reward.id)
           : i_Reward.type == Type::Random ? RemoteStaticConf::GetRewardRandomImagePath(i_Reward.id)
                                           : "";
}

} // namespace game
