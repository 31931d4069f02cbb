// These documents describe what else can be had: packs of consumables, currencies of their own, and how random cards
// and blueprints are drawn.
#pragma once

#include "engine/text/enum.h"
#include "game/records/consumables.h"
#include "game/titledata/entry.h"

namespace game {

// A pack of consumables.
struct PTD_ConsumablesStoreEntry {
    std::string id;
    bool bVisible = false;
    bool bAvailableWithAds = false; // is read, and moves nothing
    int32_t priceVcp = 0;
    ForEachConsumable<int32_t> counts;
    void Visit(Fields& v);
};
struct PTD_ConsumablesStore final : TitleList<PTD_ConsumablesStoreEntry> {
    static constexpr const char* c_Key = "ConsumablesStore";
};

struct PTD_CustomCurrency {
    std::string id, assetKey; // the id in lower case
    void Visit(Fields& v);
};
struct PTD_CustomCurrencies final : TitleList<PTD_CustomCurrency> {
    static constexpr const char* c_Key = "CustomCurrencies";
};

enum class DropMode : int32_t { None, Random, AircraftPack, HighestTier, Premium };
ENUM_NAMES(DropMode)
struct Drop {
    std::string id, translationKey, aircraftPackId;
    DropMode mode = DropMode::None;
    const std::string& GetTranslationKey() const { return translationKey.empty() ? id : translationKey; }
    void Visit(Fields& v);
};
struct PTD_Drops final : TitleList<Drop> {
    static constexpr const char* c_Key = "Drops";
};

// The aircraft that a drop of the mode AircraftPack chooses from.
struct AircraftPack {
    std::string id;
    std::vector<std::string> aircraftIds;
    void Parse(const Json& i_Json);
};
struct PTD_AircraftPacks final : TitleList<AircraftPack> {
    static constexpr const char* c_Key = "AircraftPacks";
};

// Tables as they were before there were drops of all kinds. Rewards may still name them.
struct OldDrop {
    struct Candidate {
        std::string aircraftId;
        int32_t weight = 0;
        float minShare = 0; // 0 to 1
        bool operator==(const Candidate&) const = default;
    };
    std::string id, translationKey;
    std::string randomMode; // is read, and moves nothing
    std::vector<Candidate> candidates;
    int32_t minPerPlane = 0; // as randomMode
    bool IsKept() const { return !id.empty(); }
    void Parse(const Json& i_Json);
};
struct PTD_CardsDrops final : TitleList<OldDrop> {
    static constexpr const char* c_Key = "CardsDrops";
};
struct PTD_BlueprintsDrops final : TitleList<OldDrop> {
    static constexpr const char* c_Key = "BlueprintsDrops";
};

} // namespace game
