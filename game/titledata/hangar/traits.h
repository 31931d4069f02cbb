// Traits: what an aircraft can learn on its way to the last upgrade. A line names the traits of an aircraft, each with the
// part of the upgrades at which it opens; the value that a player then gets stands somewhere on the trait's ladder.
#pragma once

#include "game/records/prices.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_AircraftTrait {
    static constexpr float c_ValueTolerance = 0.000005f;
    std::string id, nameKey, descriptionKey, assetKey;
    struct Range {
        float min = 0, max = 0;
        void Visit(Fields& v);
    } range;
    float step = 0;

    // From the least to the most. A step that leads nowhere, or would take thousands of them, leaves only these two.
    std::vector<float> GetValues() const;
    int GetValueIndex(float i_Value, bool i_bNearestIfMissing = false) const; // -1: not on the ladder
    void Visit(Fields& v);
};
struct PTD_AircraftTraits final : TitleList<PTD_AircraftTrait> {
    static constexpr const char* c_Key = "AircraftTraits";
};

struct PTD_AircraftTraitsLine {
    struct Keypoint {
        float percentage = 0;
        std::string traitId;
        void Visit(Fields& v);
    };
    struct RerollPriceEntry {
        int32_t quantity = 0, discount = 0;
        Price pricePerRoll;
        Price price() const; // of all of them
        void Visit(Fields& v);
    };
    std::string id;
    std::vector<Keypoint> keypoints;
    std::vector<RerollPriceEntry> rerollPrices;
    void Visit(Fields& v);
};
struct PTD_AircraftTraitsLines final : TitleList<PTD_AircraftTraitsLine> {
    static constexpr const char* c_Key = "AircraftTraitsLines";
};

struct AircraftTraitsConfig { // up to which part of the ladder a value earns bronze and silver; the rest is gold
    float bronze = 0.33f, silver = 0.66f;
    void Parse(const Json& i_Json);
};
struct PTD_AircraftTraitsConfig final : TitleSettings<AircraftTraitsConfig> {
    static constexpr const char* c_Key = "AircraftTraitsConfig";
};

} // namespace game
