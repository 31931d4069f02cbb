#include "game/records/prices.h"

#include "engine/json/json_fields.h"
#include "game/records/stored_forms.h"

namespace game {

void Price::Parse(const Json& i_Json) {
    type = BackendEnum<Type>{}.In(i_Json["type"].AsText());
    id = i_Json["id"].AsText();
    if (type == Type::Currency && IsCustomCurrencyId(id)) id = ToLower(id);
    amount = i_Json["amount"].AsInt();
}
Json Price::ToJson() const {
    return Json::Object({{"type", NameOf(type)}, {"id", id}, {"amount", amount}});
}

void Currency::Visit(Fields& v) {
    v("id", id, LowerCase{});
    v("amount", amount);
}

void Currencies::Parse(const Json& i_Array) {
    Clear();
    for (const Json& element : i_Array.elements())
        if (element.IsObject()) Add(FromJson<Currency>(element));
}
Json Currencies::ToJson() const {
    return engine::ToJson(m_Currencies);
}
const Currency* Currencies::GetCurrencyById(std::string_view i_Id) const {
    for (const Currency& currency : m_Currencies)
        if (!i_Id.empty() && currency.id == i_Id) return &currency;
    return nullptr;
}

} // namespace game
