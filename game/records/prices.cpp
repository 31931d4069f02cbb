/*
 * Translates prices between the stored type, id and amount and the game's Currency, and keeps the
 * list of reported balances. Stored and Price::ToJson are two halves of one mapping: a new stored
 * type needs a case in both.
 */
#include "game/records/prices.h"

#include "engine/json/json_fields.h"
#include "game/records/stored_forms.h"

namespace game {

// NameOf writes these names into the JSON, so renaming one changes the stored form.
enum class StoredType : int32_t { None, Currency, Fame, SkillToken };
ENUM_NAMES(StoredType)

static Currency Stored(StoredType i_Type, const std::string& i_Id) {
    int32_t tier = -1;
    switch (i_Type) {
        case StoredType::Currency:
            return Currency::InPrice(i_Id);
        case StoredType::Fame:
            return Currency::Fame;
        case StoredType::SkillToken:
            // For skill tokens the id is the tier as a number: "3" gives the tokens of tier 3, and
            // an id that is no number gives no currency.
            return ReadNumber(i_Id, tier) ? Currency::SkillTokensOf(tier) : Currency::None;
        default:
            return Currency::None;
    }
}
void Price::Parse(const Json& i_Json) {
    currency = Stored(BackendEnum<StoredType>{}.In(i_Json["type"].AsText()), i_Json["id"].AsText());
    amount = i_Json["amount"].AsInt();
}
Json Price::ToJson() const {
    // The special currencies come first, since whatever is left counts as an ordinary Currency.
    const StoredType type = currency == Currency::None                 ? StoredType::None
                            : currency == Currency::Fame               ? StoredType::Fame
                            : currency.kind() == Currency::SkillTokens ? StoredType::SkillToken
                                                                       : StoredType::Currency;
    return Json::Object({{"type", NameOf(type)}, {"id", currency.priceId()}, {"amount", amount}});
}

void ReportedBalance::Visit(Fields& v) {
    v("id", id, LowerCase{});
    v("amount", amount);
}

void Currencies::Parse(const Json& i_Array) {
    Clear();
    for (const Json& element : i_Array.elements())
        if (element.IsObject()) Add(FromJson<ReportedBalance>(element));
}
Json Currencies::ToJson() const {
    return engine::ToJson(m_Currencies);
}
const ReportedBalance* Currencies::GetCurrencyById(std::string_view i_Id) const {
    // The comparison is exact, and of two balances with one id the first is found.
    for (const ReportedBalance& currency : m_Currencies)
        if (!i_Id.empty() && currency.id == i_Id) return &currency;
    return nullptr;
}

} // namespace game
