#include "game/titledata/hangar/traits.h"

#include "game/records/stored_forms.h"

#include <cmath>

namespace game {

void PTD_AircraftTrait::Range::Visit(Fields& v) {
    v("min", min, Percent{});
    v("max", max, Percent{});
}
void PTD_AircraftTrait::Visit(Fields& v) {
    v("id", id);
    v("nameKey", nameKey);
    v("descriptionKey", descriptionKey);
    v("assetKey", assetKey);
    v("values", range);
    v("step", step, Percent{});
}
std::vector<float> PTD_AircraftTrait::GetValues() const {
    constexpr float c_MostSteps = 1000;
    std::vector<float> values{range.min};
    if (step > 0 && (range.max - range.min) / step < c_MostSteps)
        for (int k = 1; values.back() < range.max - c_ValueTolerance; ++k)
            values.push_back(range.min + step * float(k)); // the step that passes the maximum stays
    if (std::abs(values.back() - range.max) <= c_ValueTolerance)
        values.back() = range.max;
    else
        values.push_back(range.max);
    return values;
}
int PTD_AircraftTrait::GetValueIndex(float i_Value, bool i_bNearestIfMissing) const {
    const std::vector<float> values = GetValues();
    auto distance = [&](size_t i) { return std::abs(values[i] - i_Value); };
    size_t nearest = 0;
    for (size_t i = 0; i < values.size(); ++i) {
        if (distance(i) <= c_ValueTolerance) return int(i);
        if (distance(i) < distance(nearest)) nearest = i;
    }
    return i_bNearestIfMissing ? int(nearest) : -1;
}

void PTD_AircraftTraitsLine::Keypoint::Visit(Fields& v) {
    v("percentage", percentage, Percent{});
    v("traitId", traitId);
}
void PTD_AircraftTraitsLine::RerollPriceEntry::Visit(Fields& v) {
    v("quantity", quantity);
    v("pricePerRoll", pricePerRoll);
    v("discountLabel", discount);
}
Price PTD_AircraftTraitsLine::RerollPriceEntry::price() const {
    return {pricePerRoll.type, pricePerRoll.id, pricePerRoll.amount * quantity};
}
void PTD_AircraftTraitsLine::Visit(Fields& v) {
    v("id", id);
    v("keyPoints", keypoints);
    v("rerollPrices", rerollPrices);
}

void AircraftTraitsConfig::Parse(const Json& i_Json) {
    const Json& medals = i_Json["medals"];
    const bool bThere = medals.IsObject();
    auto part = [&](const char* i_Medal, float i_Otherwise) {
        return bThere ? Percent{}.In(medals[i_Medal]["percentage"].AsFloat()) : i_Otherwise;
    };
    bronze = part("bronze", 0.6f);
    silver = part("silver", 0.9f);
}

} // namespace game

template struct framework::Document<game::PTD_AircraftTraits>;
template struct framework::Document<game::PTD_AircraftTraitsLines>;
template struct framework::Document<game::PTD_AircraftTraitsConfig>;
