// Skill trees: what the aircraft of a tier can learn. A skill opens when those before it are unlocked, costs tokens of the tier,
// and gets better with each lucky draw.
#pragma once

#include "game/titledata/hangar/traits.h"

namespace game {

struct PTD_SkillTree {
    struct Node { // a skill
        std::string id;
        std::vector<std::string> parentNodes;
        std::vector<int> parents, children; // places in the tree; what no skill is called is left out
        std::vector<Effect> effects;
        float minValue = 0, maxValue = 0, step = 0; // in percent
        ValueLadder ladder;
        std::string aircraftId;                // for this one alone
        std::vector<std::string> aircraftTags; // without aircraft it counts for these classes, without either for all
        int32_t priceAmount = 0;               // tokens of the tier
        std::string assetKey, translationKey;
        struct Cell {
            int32_t rowIndex = 0, columnIndex = 0;
            void Visit(Fields& v);
        } coordinates;
        const std::string& GetAssetKey() const { return assetKey.empty() ? id : assetKey; }
        const std::string& GetTranslationKey() const { return translationKey.empty() ? id : translationKey; }
        void Parse(const Json& i_Json);
    };
    struct RerollPriceEntry { // a draw, or several at once
        int32_t quantity = 0, discount = 0;
        Price price, alternativePrice; // of one draw
        void Visit(Fields& v);
    };
    std::string id;
    std::vector<Node> nodes;
    std::vector<RerollPriceEntry> rerollPrices;

    const Node* GetNodeById(std::string_view i_SkillId) const; // of two with one id the first
    bool IsKept() const { return !id.empty(); }
    void Parse(const Json& i_Json);
};
struct PTD_SkillTrees final : TitleList<PTD_SkillTree> {
    static constexpr const char* c_Key = "SkillTrees";
};

} // namespace game
