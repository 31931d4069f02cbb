// Traits: what an aircraft can learn once it is upgraded far enough. Each changes properties of the aircraft by a value that
// is rolled on a ladder between two bounds; the ladder's parts are its medals.
#pragma once

#include "game/records/prices.h"
#include "game/records/value_ladder.h"
#include "game/titledata/entry.h"
#include "game/titledata/match/modifiers.h"

namespace game {

// What a trait does: changes one property, or several as long as conditions hold.
struct Effect {
    struct Property {
        TargetProperty target = TargetProperty::None;
        struct Range {
            float from = 0, to = 0;
            void Visit(Fields& v);
        };
        std::optional<Range> values;                  // none: the trait's own value counts
        float ComputeValue(float i_Intensity) const { // 0 is the least, 1 the most; beyond them it goes on
            return values ? values->from + (values->to - values->from) * i_Intensity : 0;
        }
        void Parse(const Json& i_Json);
    };
    struct Condition {
        std::string type, value; // "HangarSynergy": all aircraft brought are of one tier
    };
    struct Bonus {
        std::string type; // "Aircraft", "BattleChestImprovedReward"
        std::vector<Condition> conditions;
        std::vector<Property> properties;
    };
    TargetProperty modifier = TargetProperty::None;
    std::vector<Bonus> bonuses;
    void Parse(const Json& i_Json);
};

struct PTD_AircraftTrait {
    std::string id, nameKey, descriptionKey, assetKey;
    std::vector<Effect> effects;
    float minValue = 0, maxValue = 0, step = 0; // 0 to 1
    ValueLadder ladder;
    void Parse(const Json& i_Json);
};
struct PTD_AircraftTraits final : TitleList<PTD_AircraftTrait> {
    static constexpr const char* c_Key = "AircraftTraits";
};

// Up to which part of the ladder a value is worth which medal.
struct AircraftTraitsConfig {
    float bronze = 0.33f, silver = 0.66f; // without the document
};
struct PTD_AircraftTraitsConfig final : ZoGamePlayFabTitleDataEntry, AircraftTraitsConfig {
    static constexpr const char* c_Key = "AircraftTraitsConfig";
    void Clear() override { static_cast<AircraftTraitsConfig&>(*this) = {}; }

private:
    void ParseValue(const Json& i_Value) override;
};

// The traits of an aircraft, in order.
struct PTD_AircraftTraitsLine {
    struct Keypoint {
        float percentage = 0; // of the aircraft's upgrades
        std::string traitId;
        void Visit(Fields& v);
    };
    struct RerollPrice {
        int32_t quantity = 0, discount = 0;
        Price price; // of all draws of this offer together, while a skill tree has the price of one
        void Parse(const Json& i_Json);
        Json ToJson() const;
    };
    std::string id;
    std::vector<Keypoint> keypoints;
    std::vector<RerollPrice> rerollPrices;
    void Visit(Fields& v);
};
struct PTD_AircraftTraitsLines final : TitleList<PTD_AircraftTraitsLine> {
    static constexpr const char* c_Key = "AircraftTraitsLines";
};

} // namespace game
