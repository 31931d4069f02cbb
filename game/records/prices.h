// What things cost, and the balances that the backend reports.
//
// One currency has three spellings: "VCP" in a price, "vcp" in a reward and in a report, "CP" among the balances; VCS and
// VCC alike. Any other id is a custom currency, in lower case.
#pragma once

#include "engine/text/enum.h"
#include "game/common/namespace.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Fields;
class Json;
} // namespace engine

namespace game {

namespace PriceIds {
inline constexpr const char *VCP = "VCP", *VCS = "VCS", *VCC = "VCC";
}

struct Price {
    enum class Type : int32_t { None, Currency, Fame, SkillToken };
    ENUM_NAMES_FRIEND(Type, {Type::None, "None"}, {Type::Currency, "Currency"}, {Type::Fame, "Fame"},
                      {Type::SkillToken, "SkillToken"})

    Type type = Type::None;
    std::string id; // of the currency; the tier of a skill token
    int32_t amount = 0;

    static bool IsCustomCurrencyId(std::string_view i_Id) {
        return !i_Id.empty() && i_Id != PriceIds::VCP && i_Id != PriceIds::VCS && i_Id != PriceIds::VCC;
    }
    void Parse(const Json& i_Json);
    Json ToJson() const;
    bool operator==(const Price&) const = default;
};

struct Currency { // a balance
    std::string id;
    int32_t amount = 0;
    void Visit(Fields& v);
    bool operator==(const Currency&) const = default;
};
class Currencies {
public:
    void Parse(const Json& i_Array); // elements that are no objects are left out
    Json ToJson() const;
    void Clear() { m_Currencies.clear(); }
    void Add(Currency i_Currency) { m_Currencies.push_back(std::move(i_Currency)); }
    int currencyCount() const { return int(m_Currencies.size()); }
    const Currency* GetCurrencyByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= currencyCount() ? nullptr : &m_Currencies[size_t(i_Index)];
    }
    const Currency* GetCurrencyById(std::string_view i_Id) const;
    bool operator==(const Currencies&) const = default;

private:
    std::vector<Currency> m_Currencies;
};

} // namespace game
