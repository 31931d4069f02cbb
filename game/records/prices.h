// A Price says what something costs; beside it stand the balances that the backend reports.
#pragma once

#include "game/records/currency.h"

#include <vector>

namespace engine {
class Fields;
class Json;
} // namespace engine

namespace game {

// What something costs. It is stored as a type, an id and an amount.
struct Price {
    Currency currency;
    int32_t amount = 0;

    void Parse(const Json& i_Json);
    Json ToJson() const;
    bool operator==(const Price&) const = default;
};

struct ReportedBalance {
    std::string id; // as rewards spell it
    int32_t amount = 0;
    void Visit(Fields& v);
    bool operator==(const ReportedBalance&) const = default;
};
class Currencies {
public:
    void Parse(const Json& i_Array); // elements that are no objects are left out
    Json ToJson() const;
    void Clear() { m_Currencies.clear(); }
    void Add(ReportedBalance i_Balance) { m_Currencies.push_back(std::move(i_Balance)); }
    int currencyCount() const { return int(m_Currencies.size()); }
    const ReportedBalance* GetCurrencyByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= currencyCount() ? nullptr : &m_Currencies[size_t(i_Index)];
    }
    const ReportedBalance* GetCurrencyById(std::string_view i_Id) const;
    bool operator==(const Currencies&) const = default;

private:
    std::vector<ReportedBalance> m_Currencies;
};

} // namespace game
