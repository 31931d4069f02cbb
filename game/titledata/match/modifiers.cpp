#include "game/titledata/match/modifiers.h"

namespace game {

struct WholePercent {
    float In(int32_t i_Stored) const { return float(i_Stored) * 0.01f; }
    int32_t Out(float i_Held) const { return int32_t(std::lround(i_Held * 100)); }
};
void PTD_Modifier::Visit(Fields& v) {
    v("id", id);
    v("tP", targetProperty);
    v("a", amount, WholePercent{});
}
bool PTD_Modifier::IsKept() const {
    if (!id.empty() && targetProperty == TargetProperty::None)
        Log::Warning("[PTD_Modifiers] Modifier '{}' has an invalid target property.", id);
    return !id.empty() && targetProperty != TargetProperty::None;
}

} // namespace game

template struct framework::Document<game::PTD_Modifiers>;
