/*
 * Reads and writes rewards and where they came from. Parse accepts long and short keys, but ToJson
 * writes only the long ones. Currency ids are kept in lower case by both the constructor and
 * Parse, so rewards from either compare alike.
 */
#include "game/records/reward.h"

#include "game/records/stored_forms.h"

namespace game {

void Reward::Source::Parse(const Json& i_Json) {
    *this = {};
    FromExactName(i_Json["type"].AsText(), type);
    if (i_Json["customData"].IsObject()) customData = i_Json["customData"];
}
Json Reward::Source::ToJson() const {
    Json json = Json::Object({{"type", NameOf(type)}});
    if (!customData.IsNull()) json.Set("customData", customData.Clone());
    return json;
}
std::string Reward::Source::ToString() const {
    return NameOf(type) + (customData.IsNull() ? "" : " (" + customData.Write() + ")");
}

Reward::Reward(std::string i_Id, Type i_Type, int32_t i_Amount)
    : type(i_Type), id(i_Type == Type::Currency ? ToLower(i_Id) : std::move(i_Id)), amount(i_Amount) {}

Reward::Reward(const Currency& i_Currency, int32_t i_Amount)
    : type(i_Currency.kind() == Currency::SkillTokens ? Type::SpecificSkillToken : Type::Currency),
      id(i_Currency.rewardId()),
      amount(i_Amount) {}
Currency Reward::currency() const {
    return type == Type::Currency ? Currency::InReward(id) : Currency::None;
}

void Reward::Parse(const Json& i_Json) {
    *this = {};
    // Writes into the type as it tests it. The short key is tried only when the long one is
    // missing, unknown or None.
    auto typeAt = [&](const char* i_Key) {
        return i_Json[i_Key].IsText() && FromExactName(i_Json[i_Key].AsText(), type) && type != Type::None;
    };
    if (!typeAt("type") && !typeAt("t")) type = Type::None;
    id = i_Json["id"].AsText();
    if (type == Type::Currency) id = ToLower(id);
    amount = i_Json["amount"].AsInt();
    // The short key also replaces an amount of 0 or less: "amount" 0 with "a" 5 gives 5.
    if (amount < 1) amount = i_Json["a"].AsInt();
    source.Parse(i_Json["source"]);
    // currency() looks at type and id, so both must be set by now. Only silver can grow.
    bGrows = i_Json["grows"].AsBool() && currency() == Currency::Silver;
    const Json& custom = i_Json[i_Json.Has("customData") ? "customData" : "d"];
    if (custom.IsObject()) customData = custom.Write();
}
Json Reward::ToJson() const {
    Json json = Json::Object({{"type", NameOf(type)}, {"id", id}, {"amount", amount}});
    if (source != Source{}) json.Set("source", source.ToJson());
    Json custom; // as an object, which is what readers take
    // Custom data that does not parse as JSON is left out.
    if (!customData.empty() && Json::TryParse(customData, custom)) json.Set("customData", std::move(custom));
    if (bGrows) json.Set("grows", true);
    return json;
}

} // namespace game
