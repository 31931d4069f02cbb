/*
 * Reads traits, their effects, the medal bounds and the lines that give traits to aircraft.
 * Effects are parsed here for skill trees as well. Most records are read by hand from the JSON,
 * since their values lie deeper than their fields or need working out, such as the ladder and the
 * price of an offer.
 */
#include "game/titledata/hangar/traits.h"

#include "game/records/stored_forms.h"

namespace game {

static TargetProperty PropertyIn(const Json& i_Name) {
    TargetProperty property = TargetProperty::None;
    FromExactName(i_Name.AsText(), property);
    return property;
}

void Effect::Property::Range::Visit(Fields& v) {
    v("from", from);
    v("to", to);
}
void Effect::Property::Parse(const Json& i_Json) {
    target = PropertyIn(i_Json["target"]);
    // Without a range of its own the property has no values, and ComputeValue gives 0.
    values.reset();
    if (i_Json["value"].IsObject()) values = FromJson<Range>(i_Json["value"]);
}
void Effect::Parse(const Json& i_Json) {
    *this = {};
    modifier = PropertyIn(i_Json["modifier"]["property"]);
    for (const Json& stored : i_Json["bonuses"].elements()) {
        if (!stored.IsObject()) continue;
        Bonus& bonus = bonuses.emplace_back();
        bonus.type = stored["type"].AsText();
        for (const Json& condition : stored["data"]["conditions"].elements())
            if (condition.IsObject())
                bonus.conditions.push_back({condition["type"].AsText(), condition["value"].AsText()});
        for (const Json& property : stored["data"]["properties"].elements())
            if (property.IsObject()) bonus.properties.emplace_back().Parse(property);
    }
}

// The conversion that Keypoint gets through Visit, for the parsers that read by hand.
static float PercentIn(const Json& i_Number) {
    return Percent{}.In(i_Number.AsDouble());
}
void PTD_AircraftTrait::Parse(const Json& i_Json) {
    *this = {};
    id = i_Json["id"].AsText();
    nameKey = i_Json["nameKey"].AsText();
    descriptionKey = i_Json["descriptionKey"].AsText();
    assetKey = i_Json["assetKey"].AsText();
    for (const Json& effect : i_Json["effects"].elements())
        if (effect.IsObject()) effects.emplace_back().Parse(effect);
    minValue = PercentIn(i_Json["values"]["min"]);
    maxValue = PercentIn(i_Json["values"]["max"]);
    step = PercentIn(i_Json["step"]);
    // Built last, from the converted bounds and step.
    ladder = ValueLadder(minValue, maxValue, step);
}

void PTD_AircraftTraitsConfig::ParseValue(const Json& i_Value) {
    const Json& medals = i_Value["medals"];
    // Three cases: a value that is no object gives 0, an object without medals gives 0.6 and 0.9,
    // and one with medals gives what it stores. The defaults in the header hold only until a value
    // is parsed.
    bronze = !i_Value.IsObject() ? 0 : medals.IsObject() ? PercentIn(medals["bronze"]["percentage"]) : 0.6f;
    silver = !i_Value.IsObject() ? 0 : medals.IsObject() ? PercentIn(medals["silver"]["percentage"]) : 0.9f;
}

void PTD_AircraftTraitsLine::Keypoint::Visit(Fields& v) {
    v("percentage", percentage, Percent{});
    v("traitId", traitId);
}
void PTD_AircraftTraitsLine::RerollPrice::Parse(const Json& i_Json) {
    quantity = i_Json["quantity"].AsInt();
    discount = i_Json["discountLabel"].AsInt();
    // Cleared first, so that an offer without a price does not keep an earlier one.
    price = {};
    if (i_Json["pricePerRoll"].IsObject()) price.Parse(i_Json["pricePerRoll"]);
    // Stored is the price of one draw, kept is that of all: 10 draws at 50 make 500. The product
    // is formed in 64 bits and then held between 0 and INT32_MAX, so it cannot wrap.
    price.amount = int32_t(std::clamp<int64_t>(int64_t(price.amount) * quantity, 0, INT32_MAX));
}
Json PTD_AircraftTraitsLine::RerollPrice::ToJson() const {
    Price one = price;
    // Undoes the multiplication in Parse: 500 for 10 draws is written as 50. A quantity of 0 would
    // divide by zero.
    if (quantity > 0) one.amount /= quantity;
    return Json::Object({{"quantity", quantity}, {"discountLabel", discount}, {"pricePerRoll", one.ToJson()}});
}
void PTD_AircraftTraitsLine::Visit(Fields& v) {
    v("id", id);
    v("keyPoints", keypoints);
    v("rerollPrices", rerollPrices);
}

} // namespace game
