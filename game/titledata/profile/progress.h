// These documents say how a player gets on: levels, what each feature asks for, avatars to choose.
#pragma once

#include "game/records/feature_conditions.h"
#include "game/titledata/entry.h"

#include <optional>

namespace game {

struct PTD_Level {
    std::string id = "player"; // whose levels these are
    int32_t level = 0;         // from 1, without gaps
    int32_t exp = 0;           // with which it is reached
    void Visit(Fields& v);
};
struct PTD_Levels final : LevelLists<PTD_Level> {
    static constexpr const char* c_Key = "Levels";
    int levelCount() const { return GetMaxLevelFor("player"); }
    Record GetCurrentLevel(int32_t i_Exp) const; // none without levels
    Record GetNextLevel(int32_t i_Exp) const;    // none at the last one
    Record GetMaxLevel() const { return GetByIdAndLevel("player", levelCount()); }
    int32_t NumberFor(int32_t i_Exp) const { return levelCount() ? GetCurrentLevel(i_Exp)->level : 1; }
};

struct PTD_LevelInfo {
    int32_t level = 0;
    bool bAllowOnlineMatches = false;
    std::string GetIdentifier() const { return std::to_string(level); }
    void Visit(Fields& v);
};
struct PTD_LevelsInfo final : TitleList<PTD_LevelInfo> {
    static constexpr const char* c_Key = "LevelsInfo";
    Record GetLevelInfoByLevel(int32_t i_Level) const { return GetEntryById(std::to_string(i_Level)); }
};

struct PTD_FeatureFlags {
    std::string id; // the feature's name
    FeatureConditions visibilityConfig, accessibilityConfig;
    void Visit(Fields& v);
};
struct PTD_FeaturesFlags final : TitleList<PTD_FeatureFlags> {
    static constexpr const char* c_Key = "FeatureFlags";
    using Conditions = std::optional<FeatureConditions>; // none: as they are
    void Patch(const std::string& i_Feature, const Conditions& i_Visibility, const Conditions& i_Accessibility);
};

struct PTD_Avatar {
    std::string id, category;
    bool bVisible = false;
    bool IsKept() const { return bVisible && !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_Avatars final : TitleList<PTD_Avatar> {
    static constexpr const char* c_Key = "Avatars";
    std::vector<Record> GetAvatars(std::string_view i_Category = "") const; // of every category when empty
    std::vector<std::string> GetCategories() const;
};

} // namespace game
