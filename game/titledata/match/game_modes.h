// These documents say which modes there are to play, which one comes first, and when each is open to whom.
#pragma once

#include "game/records/ranges.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_GameMode : AppVersionWindow {
    std::string id;       // "gm_dogfight"
    std::string assetKey; // of its GameModeDataAsset: "GM_DOGFIGHT"
    std::string thumb, icon;
    int32_t minTier = 0, difficulty = 0;
    int32_t teamSize = 0; // 0: as the gameplay settings say
    bool bForceOffline = false;
    std::string mapsTableName, rewardTableName; // documents
    std::string analyticsRoot;
    bool IsKept() const { return !id.empty() && CheckAppVersion(RunningAppVersion()); }
    void Visit(Fields& v);
};
struct PTD_GameModes final : TitleList<PTD_GameMode> {
    static constexpr const char* c_Key = "GameModes";
};

struct PTD_GameModesConfigEntry {
    std::string applicationVersion, defaultGameModeId;
    const std::string& GetIdentifier() const { return applicationVersion; }
    void Visit(Fields& v);
};
struct PTD_GameModesConfig final : TitleList<PTD_GameModesConfigEntry> {
    static constexpr const char* c_Key = "GameModesConfig";
    // The latest that is not newer than the version; the first one when all are.
    Record GetBestEntryByApplicationVersion(std::string_view i_Version) const;
};

// When a mode is open. Without dates it never is.
struct PTD_GameModeVisibility {
    std::string id, gameModeId;
    TierRange tierRange;
    DateTime startDate, endDate;
    void Visit(Fields& v);
};
struct PTD_GameModeVisibilities final : TitleList<PTD_GameModeVisibility> {
    static constexpr const char* c_Key = "GameModeVisibilities";
    void DelayAll(int64_t i_Seconds); // players are days apart, and each has his own calendar
};

// A mode that is promoted for a while. Without dates it never is.
struct PTD_FeaturedGameMode {
    std::string id, gameModeId;
    TierRange tierRange; // of the player's highest unlocked tier
    DateTime startDate, endDate;
    std::string bonusId; // what playing it brings besides
    void Visit(Fields& v);
};
struct PTD_FeaturedGameModes final : TitleList<PTD_FeaturedGameMode> {
    static constexpr const char* c_Key = "FeaturedGameModes";
    void DelayAll(int64_t i_Seconds);
};
// Which mode is selected before the player selects one.
struct FeaturedGameModesConfig {
    std::string defaultFeaturedMode;
    int32_t minTier = 0;
    void Visit(Fields& v);
};
struct PTD_FeaturedGameModesConfig final : TitleSettings<FeaturedGameModesConfig> {
    static constexpr const char* c_Key = "FeaturedGameModesConfig";
};

} // namespace game
