// Whatever a player can be given, in one form for results, title data, user data and the game's own code.
#pragma once

#include "engine/json/json.h"
#include "engine/text/enum.h"
#include "game/common/namespace.h"
#include "game/records/currency.h"

#include <string>

namespace game {

struct Reward {
    enum class Type : int32_t {
        None,
        Currency,
        Vip,
        Consumable,
        AircraftToken,
        RandomAircraftCards,
        SpecificAircraftCard,
        RandomAircraftBlueprints,
        SpecificAircraftBlueprint,
        Chest,
        Dummy,
        AircraftSkin,
        Random,
        PremiumBattlePass,
        ExtendedPremiumBattlePass,
        Avatar,
        RandomSkillTokens,
        SpecificSkillToken,
    };
    ENUM_NAMES_FRIEND(Type)
    enum class SourceType : int32_t {
        Unknown,
        Battle,
        BattleChest,
        GiftCode,
        Leagues,
        Offers,
        Shop,
        MilestoneEvent,
        MilestoneEventLeaderboard,
        Ferrow,
        LeagueSeasonLeaderboard,
        SquadronChest,
        ChestAdsBonus,
        WheelOfFortune,
        TradeShopBattleReward,
        Socials,
    };
    ENUM_NAMES_FRIEND(SourceType)

    struct Source {
        SourceType type = SourceType::Unknown;
        Json customData; // an object, or null
        void Parse(const Json& i_Json);
        Json ToJson() const;
        std::string ToString() const;
        bool operator==(const Source& o) const {
            return type == o.type &&
                   (customData.IsNull() ? o.customData.IsNull() : customData.Write() == o.customData.Write());
        }
    };

    Type type = Type::None;
    std::string id; // what exactly: a currency, an aircraft, "aircraft.skin", a chest ...
    int32_t amount = 0;
    Source source;
    std::string customData; // the text of an object, or empty
    bool bGrows = false;    // silver that a goal promises: a multiple of it is paid, as prices rise (Shops::Grown)

    Reward() = default;
    Reward(std::string i_Id, Type i_Type, int32_t i_Amount);
    Reward(const Currency& i_Currency, int32_t i_Amount);
    Currency currency() const;      // None for what is no money
    void Parse(const Json& i_Json); // long keys or short ones
    Json ToJson() const;
    bool operator==(const Reward&) const = default;
};

} // namespace game
