// Periods and ranges, both ends included.
#pragma once

#include "engine/text/date_time.h"
#include "game/common/namespace.h"

namespace engine {
class Fields;
class Json;
} // namespace engine

namespace game {

// A period between two dates as they are written, without a zone.
class DateRange {
public:
    DateTime fromDate, toDate;

    static DateRange Always() { return {DateTime::Min(), DateTime::Max()}; }
    DateRange() = default;
    DateRange(DateTime i_From, DateTime i_To) : fromDate(i_From), toDate(i_To) {}
    void Parse(const Json& i_Json); // null is always; an object without "to" is never
    Json ToJson() const;
    bool IsCompatibleWith(DateTime i_DateTime) const { return fromDate <= i_DateTime && i_DateTime <= toDate; }
    TimeSpan ComputeToDateDifference(DateTime i_DateTime) const {
        return toDate > i_DateTime ? toDate - i_DateTime : TimeSpan{};
    }
    void Delay(int64_t i_Seconds); // an open end stays open
    bool operator==(const DateRange&) const = default;
};

struct IntRange {
    int32_t from = 0, to = 0;
    bool IsCompatibleWith(int32_t i_Value) const { return from <= i_Value && i_Value <= to; }
    void Visit(Fields& v);
    bool operator==(const IntRange&) const = default;
};
struct TierRange : IntRange {};
struct PlacementRange : IntRange {};

} // namespace game
