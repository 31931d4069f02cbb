// The hangar and the order of the aircraft in it: slots, tiers, rarities, categories, music.
#pragma once

#include "engine/math/shapes.h"
#include "engine/text/date_time.h"
#include "game/records/feature_conditions.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_HangarSlot {
    int32_t id = 0;
    int32_t vcs = 0, vcp = 0; // one of the two; both 0: it is there from the start
    void Visit(Fields& v);
};
struct PTD_HangarSlots final : TitleList<PTD_HangarSlot> {
    static constexpr const char* c_Key = "HangarSlots";
    Record GetHangarSlotById(int32_t i_Id) const { return GetEntryByIndex(FindEntryIndexById(std::to_string(i_Id))); }
};
struct HangarConfig {
    struct NextSlotConfig {
        FeatureConditions nextSlotVisibility, nextSlotAccessibility;
        void Visit(Fields& v);
    } nextSlotConfig;
    void Visit(Fields& v);
};
struct PTD_HangarConfig final : TitleSettings<HangarConfig> {
    static constexpr const char* c_Key = "HangarConfig";
};

struct PTD_HangarMusicEntry {
    std::string minAppVersion, audioClip;
    DateTime start, end; // both included
    std::string GetIdentifier() const { return ""; }
    void Visit(Fields& v);
};
struct PTD_HangarMusic final : TitleList<PTD_HangarMusicEntry> {
    static constexpr const char* c_Key = "HangarMusic";
    Record GetEntryByDateTime(DateTime i_When, std::string_view i_AppVersion) const; // the first that fits
};

struct PTD_AircraftTier {
    int32_t id = 0; // from 0
    // What must be done in this tier before the next one opens: parts of its aircraft and of their upgrades, and points.
    double aircraftCompletionPercentage = 0, upgradeCompletionPercentage = 0, powerScoreCompletion = 0;
    std::vector<Reward> rewards;
    std::string skillTreeId;
    void Visit(Fields& v);
};
struct PTD_AircraftTiers final : TitleList<PTD_AircraftTier> {
    static constexpr const char* c_Key = "AircraftTiers";
    Record GetAircraftTierById(int32_t i_Tier) const {
        return GetEntryByIndex(FindEntryIndexById(std::to_string(i_Tier)));
    }
};

struct PTD_AircraftRarity {
    std::string id;
    Color mainColor{0, 0, 0, 0};
    void Visit(Fields& v);
};
struct PTD_AircraftRarities final : TitleList<PTD_AircraftRarity> {
    static constexpr const char* c_Key = "AircraftRarities";
};
struct AircraftRaritiesConfig {
    bool bRaritySystemActive = false;
    void Visit(Fields& v);
};
struct PTD_AircraftRaritiesConfig final : TitleSettings<AircraftRaritiesConfig> {
    static constexpr const char* c_Key = "AircraftRaritiesConfig";
};

struct PTD_AircraftCategory {
    std::string id;
    void Visit(Fields& v);
};
struct PTD_AircraftCategories final : TitleList<PTD_AircraftCategory> {
    static constexpr const char* c_Key = "AircraftCategories";
};
struct AircraftCameraConfig {
    static constexpr bool c_bFirstOfArray = true;
    bool bUseExeperimentalCamera = false;
    void Visit(Fields& v);
};
struct PTD_AircraftCameraConfig final : TitleSettings<AircraftCameraConfig> {
    static constexpr const char* c_Key = "AircraftCameraConfig";
};

// When the way to the tech tree is seen, and when it can be taken.
struct TechTreeConfig {
    FeatureConditions iconVisibility, iconAccessibility;
    void Visit(Fields& v);
};
struct PTD_TechTreeConfig final : TitleSettings<TechTreeConfig> {
    static constexpr const char* c_Key = "TechTreeConfig";
};

struct UpgradesConfig {
    static constexpr bool c_bFirstOfArray = true;
    int32_t cardsToVcs = 0; // silver for a card that no aircraft can use any more, in the lowest tier
    void Visit(Fields& v);
};
struct PTD_UpgradesConfig final : TitleSettings<UpgradesConfig> {
    static constexpr const char* c_Key = "UpgradesConfig";
};

// How the one number for all that an aircraft can do is made up.
struct PowerScoreConfig {
    bool bEnabled = false;
    void Visit(Fields& v);
};
struct PTD_PowerScoreConfig final : TitleSettings<PowerScoreConfig> {
    static constexpr const char* c_Key = "PowerScoreConfig";
};

namespace AircraftRarityUtility {
bool IsRaritySystemActive();
std::string GetRarityName(const std::string& i_RarityId);
std::shared_ptr<const PTD_AircraftRarity> GetAircraftRarity(const std::string& i_AircraftId);
Color GetAircraftRarityColor(const std::string& i_AircraftId); // all 0 while rarities are off, or for none
} // namespace AircraftRarityUtility

} // namespace game
