/*
 * Maps three answers to their JSON keys. Draws are stored as objects with an absValue but held as
 * bare floats, so AsDraws converts them each way as the field is visited.
 */
#include "game/results/hangar/draw_results.h"

namespace game {

namespace {
struct Drawn {
    float absValue = 0;
    void Visit(Fields& v) { v("absValue", absValue); }
};
struct AsDraws {
    std::vector<float> In(const std::vector<Drawn>& i_Stored) const {
        std::vector<float> values;
        for (const Drawn& drawn : i_Stored) values.push_back(drawn.absValue);
        return values;
    }
    // Order and count stay the same: {1.5, 3} becomes two objects, with absValue 1.5 and 3.
    std::vector<Drawn> Out(const std::vector<float>& i_Held) const {
        std::vector<Drawn> draws;
        for (float value : i_Held) draws.push_back({value});
        return draws;
    }
};
} // namespace
void DrawResult::Visit(Fields& v) {
    v("draws", values, AsDraws{});
    v("spentPrice", spentPrice);
}
void BuyAircraftSkinResult::Visit(Fields& v) {
    v("grantedReward", grantedReward);
}
void SkillBattleRewardResult::Visit(Fields& v) {
    v("grantedRewards", grantedRewards);
}

} // namespace game
