// Films that one may watch for a reward. A feature asks by its place; the document "Ads" says which unit shows them there, and the
// unit which limit holds. Places may share a unit, and units a limit.
#pragma once

#include "engine/text/enum.h"
#include "game/titledata/entry.h"

#include <optional>

namespace game {

// Their order is their number, which travels.
enum class AdsPlacementType : int32_t {
    BattleReward,
    Tasks,
    DailyTaskReward,
    Chests,
    ShopChests,
    BattleChestsBonuses,
    ShopChestsVip,
    BattlePassTasks,
    WheelOfFortuneSpin,
    SkillBattleRewards,
};
ENUM_NAMES(AdsPlacementType, {AdsPlacementType::BattleReward, "battleReward"}, {AdsPlacementType::Tasks, "tasks"},
           {AdsPlacementType::DailyTaskReward, "dailyTaskReward"}, {AdsPlacementType::Chests, "chests"},
           {AdsPlacementType::ShopChests, "shopChests"}, {AdsPlacementType::BattleChestsBonuses, "battleChestsBonuses"},
           {AdsPlacementType::ShopChestsVip, "shopChestsVip"}, {AdsPlacementType::BattlePassTasks, "battlePassTask"},
           {AdsPlacementType::WheelOfFortuneSpin, "wheelOfFortuneSpin"},
           {AdsPlacementType::SkillBattleRewards, "skillBattleRewards"})

struct AdsUnitsOfPlaces {
    std::map<AdsPlacementType, std::string> unitIds;
    const std::string& UnitOf(AdsPlacementType i_Place) const; // empty: no films there
    void Parse(const Json& i_Json);
};
struct PTD_Ads final : TitleSettings<AdsUnitsOfPlaces> {
    static constexpr const char* c_Key = "Ads";
};

struct PTD_AdUnit {
    std::string id, adPlacementId;
    std::string androidAdUnit, iosAdUnit; // by which those who show the films know it; without a name there are none
    const std::string& GetAdUnit() const { return androidAdUnit; }
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct AdUnitPatch { // what it does not say stays as it is
    std::string id;
    std::optional<std::string> adPlacementId, androidAdUnit, iosAdUnit;
    void Visit(Fields& v);
};
struct PTD_AdUnits final : TitleList<PTD_AdUnit> {
    static constexpr const char* c_Key = "AdUnits";
    void Patch(const AdUnitPatch& i_Patch); // a unit that is not known is a new one
};

struct PTD_AdPlacement {
    std::string id;
    int32_t rewardsLimit = 0; // films in one period; below 1: as many as one likes
    int32_t limitResetDurationInSeconds = 0;
    void Parse(const Json& i_Json);
};
struct PTD_AdPlacements final : TitleList<PTD_AdPlacement> {
    static constexpr const char* c_Key = "AdPlacements";
};

// What a film adds to the rewards of a match.
struct PTD_AdsBattleRewardsEntry {
    enum class Property : int32_t { None, VCS, VCP, EXP };
    ENUM_NAMES_FRIEND(Property)
    Property property = Property::None;
    int32_t percent = 0;
    std::string GetIdentifier() const { return NameOf(property); }
    bool HasRewards() const { return property != Property::None && percent > 0; }
    bool IsKept() const { return HasRewards(); }
    void Visit(Fields& v);
};
struct PTD_AdsBattleRewards final : TitleList<PTD_AdsBattleRewardsEntry> {
    static constexpr const char* c_Key = "AdsBattleRewards";
};

} // namespace game
