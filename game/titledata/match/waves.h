// The waves that a team stands against: a director says when which group comes, a group which waves, a wave how many fighters,
// bombers and bosses, and with what. A tier is the match's own, moved by the wave's offset.
#pragma once

#include "game/records/consumables.h"
#include "game/records/in_game_hangar.h"
#include "game/records/ranges.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_WaveDirector {
    struct WaveGroupData {
        std::string waveGroup;
        float time = 0; // s after the group before, at the latest
        void Visit(Fields& v);
    };
    std::string id;
    std::vector<WaveGroupData> waveGroups;
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_WaveDirectors final : TitleList<PTD_WaveDirector> {
    static constexpr const char* c_Key = "WaveDirectors";
};

struct PTD_WaveGroup {
    std::string id, translationKey;
    std::vector<std::string> waves; // each at a place of its own
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_WaveGroups final : TitleList<PTD_WaveGroup> {
    static constexpr const char* c_Key = "WaveGroups";
};

struct WaveConsumables : ActiveConsumables {
    void Visit(Fields& v) { ActiveConsumables::Visit(v, &ConsumableKind::stored); }
};
struct PTD_Wave {
    template <class T>
    struct ForTiers : T {
        TierRange tierRange;
        void Visit(Fields& v) {
            v("tierRange", tierRange);
            T::Visit(v);
        }
    };
    struct Ids {
        std::vector<std::string> ids;
        void Visit(Fields& v);
    };
    std::string id, teamLayout; // a formation
    int32_t tierOffset = 0, numFighters = 0, numBombers = 0, numBosses = 0;
    std::vector<ForTiers<Ids>> bossOverrides; // instead of any bosses
    std::vector<ForTiers<WaveConsumables>> consumables;
    std::vector<ForTiers<Ids>> fighterModifiers, bomberModifiers;
    std::vector<std::string> bannedAircrafts;

    // The first that is meant for the tier; none: null.
    template <class T>
    static const T* GetByTier(const std::vector<T>& i_List, int i_Tier) {
        for (const T& item : i_List) {
            if (i_Tier >= 0 && item.tierRange.IsCompatibleWith(i_Tier)) return &item;
        }
        return nullptr;
    }
    int CalculateNumBosses(int i_Tier) const;
    bool IsAircraftBanned(std::string_view i_AircraftId) const;
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_Waves final : TitleList<PTD_Wave> {
    static constexpr const char* c_Key = "Waves";
};

struct PTD_WaveBoss {
    std::string bossId, aircraftId;
    InGameAircraft::Part engine, fuselage, armor;
    std::vector<InGameAircraft::Gun> guns;
    std::vector<InGameAircraft::Armament> armaments;
    std::vector<std::string> modifiers;
    WaveConsumables consumables;
    void Visit(Fields& v);
};
struct PTD_WaveBossTier {
    int32_t tier = 0;
    std::vector<PTD_WaveBoss> bosses;
    bool IsKept() const { return tier >= 0; }
    std::string GetIdentifier() const { return std::to_string(tier); }
    void Visit(Fields& v);
};
struct PTD_WaveBosses final : TitleList<PTD_WaveBossTier> {
    static constexpr const char* c_Key = "WaveBosses";
    Record GetTier(int i_Tier) const { return GetEntryById(std::to_string(i_Tier)); } // of two the later
};

// How good the waves fly: steps by the players' level.
struct TotalDefenseGameModeSettings {
    struct Step {
        int32_t level = 0;
        float skill = 0, performance = 0;
        void Visit(Fields& v);
    };
    bool bHealthbarOnFighters = false, bHealthbarOnBombers = false, bHealthbarOnBosses = false;
    std::vector<Step> steps; // by level
    void Visit(Fields& v);
};
struct PTD_TotalDefenseGameModeSettings final : TitleSettings<TotalDefenseGameModeSettings> {
    static constexpr const char* c_Key = "TotalDefenseGameModeSettings";
};

} // namespace game
