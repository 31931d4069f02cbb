// These documents say what squadrons are allowed, what they can look like, and what is in the chest that their people
// fill together.
#pragma once

#include "game/common/geo_map.h"
#include "game/records/player_task.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct SquadronsConfig {
    static constexpr bool c_bFirstOfArray = true;
    int32_t nameCharacterLimit = 0, descriptionCharacterLimit = 0;
    int32_t requiredTrophiesStep = 0;
    int32_t createVcpCost = 0; // gold
    int32_t membersLimit = 0;
    int32_t chatPollingIntervalMs = 0; // in the chat; on the squadron's other pages; in the rest of the menu
    int32_t chatSquadronPollingIntervalMs = 0, chatMenuPollingIntervalMs = 0;
    int32_t chatMessageMaxLength = 0;
    void Visit(Fields& v);
};
struct PTD_SquadronsConfig final : TitleSettings<SquadronsConfig> {
    static constexpr const char* c_Key = "SquadronsConfig";
};

// A country that a player or a squadron can say they are from.
struct PTD_SquadronsCountry {
    std::string code;
    std::optional<GeoMapCoord> coords; // roughly where its people live
    std::string GetIdentifier() const { return code; }
    void Visit(Fields& v);
};
struct PTD_SquadronsCountries final : TitleList<PTD_SquadronsCountry> {
    static constexpr const char* c_Key = "SquadronsCountries";
    static constexpr const char* c_AnyCountry = "Default";
};

struct PTD_SquadronsBadge {
    std::string id, assetKey;
    void Visit(Fields& v);
};
struct PTD_SquadronsBadges final : TitleList<PTD_SquadronsBadge> {
    static constexpr const char* c_Key = "SquadronsBadges";
};

struct PTD_SquadronsChest {
    struct Level {
        int32_t level = 0, requiredPoints = 0; // of the whole squadron
        std::vector<Reward> rewards;
        void Visit(Fields& v);
    };
    std::string id, image, translationKey;
    int32_t minPointsThreshold = 0; // of one's own, to get something
    std::vector<PlayerTask> activities;
    std::vector<Level> levels; // in rising order
    const Level* GetLevel(int32_t i_Level) const;
    int32_t LevelAt(int32_t i_Points) const; // 0: not even the first
    void Visit(Fields& v);
};
// A document has one chest for each theme; each week's chest is one of them.
struct PTD_SquadronsChests final : TitleList<PTD_SquadronsChest> {
    static constexpr const char* c_Key = "SquadronsChests";
    Record GetChestById(const std::string& i_Id) const; // also of a chest that was years ago
};

} // namespace game
