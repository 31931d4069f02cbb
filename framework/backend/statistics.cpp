/*
 * Takes the player's figures over from the backend and changes them here. Whole sets come in
 * through ParseStatistics and overwrite by name; the figures of a finished match go through
 * UpdateResultStat, which decides by name whether a value may replace the one held.
 */
#include "framework/backend/statistics.h"

#include "framework/backend/data_version.h"

#include <algorithm>

namespace framework {

void ZoGamePlayFabStatistics::Set(const std::string& i_Name, int32_t i_Value) {
    // The version last received is kept, as only the value changes here.
    if (const auto* known = m_Statistics.GetStatistic(i_Name)) m_Statistics.Set(i_Name, i_Value, known->version);
    DataVersion::Move();
}
void ZoGamePlayFabStatistics::ParseStatisticData(const Json& i_StatisticData) {
    ZoPlayFabData::ParsePlayerStatisticsMain(i_StatisticData,
                                             [this](const std::vector<ZoPlayFabStatistic>& s) { ParseStatistics(s); });
}
void ZoGamePlayFabStatistics::ParseStatistics(const std::vector<ZoPlayFabStatistic>& i_Statistics) {
    for (const auto& s : i_Statistics) m_Statistics.Set(s.name, s.value, s.version);
    DataVersion::Move();
}
void ZoGamePlayFabStatistics::UpdateResultStat(const std::vector<ZoPlayFabStatistic>& i_StatsToUpdate) {
    auto isOneOf = [](const std::string& i_Name, std::initializer_list<const char*> i_Names) {
        return std::find(i_Names.begin(), i_Names.end(), i_Name) != i_Names.end();
    };
    for (const auto& s : i_StatsToUpdate) {
        bool bBest = isOneOf(s.name, {c_StatKey_MaxDamage, c_StatKey_MaxKill, c_StatKey_MaxVictory});
        bool bLatest =
            isOneOf(s.name, {c_StatKey_CurrentVictory, c_StatKey_TotalWonMatches, c_StatKey_TotPlayedBattles});
        // Latest figures always replace, best ones only when higher: with MaxKill at 12, a 9 is
        // dropped and a 15 taken. A best not held yet is taken as it comes, other names are passed
        // over, and negative values are stored as 0.
        if (bLatest || (bBest && (!m_Statistics.HasKey(s.name) || Get(s.name) < s.value)))
            m_Statistics.Set(s.name, std::max(s.value, 0), s.version);
    }
}

} // namespace framework
