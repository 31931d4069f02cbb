// Says who has done something too often within an hour, by address. A household has the limit; all that share a wide range of long
// addresses have some times as much together, since nobody can tell from outside whether they are neighbours or one. So nobody
// is shut out by what goes on next door, and whoever owns a wide range gains little.
//
//   HourlyLimit m_Wrong{10};
//   if (m_Wrong.IsReached(address, seconds)) return {};
//   if (!bGood) m_Wrong.Count(address);
#pragma once

#include "backend/storage/kept.h"
#include "engine/text/household.h"

#include <cstdint>

namespace backend {

class HourlyLimit {
public:
    static constexpr int c_Neighbours = 8; // times the limit of one
    explicit HourlyLimit(int i_Most) : m_Most(i_Most) {}

    bool IsReached(const std::string& i_Address, int64_t i_Seconds) { // of any clock
        constexpr int64_t c_Hour = 3600;
        if (i_Seconds / c_Hour != m_Hour) {
            m_Hour = i_Seconds / c_Hour;
            m_Narrow.clear();
            m_Wide.clear();
        }
        return OfNarrow(i_Address) >= m_Most || OfWide(i_Address) >= m_Most * c_Neighbours;
    }
    void Count(const std::string& i_Address) {
        ++OfNarrow(i_Address);
        ++OfWide(i_Address);
    }

private:
    int& OfNarrow(const std::string& i_Address) {
        return m_Narrow[engine::HouseholdOf(i_Address, engine::c_NarrowHouseholdBytes)];
    }
    int& OfWide(const std::string& i_Address) { return m_Wide[engine::HouseholdOf(i_Address)]; }
    const int m_Most;
    int64_t m_Hour = 0;
    Kept<std::string, int, 10000> m_Narrow, m_Wide; // of this hour
};

} // namespace backend
