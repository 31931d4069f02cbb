// The player's figures, as the backend keeps them: experience, matches won, best results.
#pragma once

#include "framework/backend/data_cache.h"

namespace framework {

// Keeps the player's figures by name, each with the version it came with. They are filled from the
// backend's data, adjusted one by one or after a match, and read through Get, on which the named
// getters rest. Nothing is stored outside m_Statistics, so a change shows in the next read.
class ZoGamePlayFabStatistics {
public:
    // Figures are matched by this exact text, so it has to agree with the names in the backend's
    // data.
    static constexpr const char *c_StatKey_Exp = "Exp", *c_StatKey_MaxDamage = "MaxDamage",
                                *c_StatKey_MaxKill = "MaxKill", *c_StatKey_MaxVictory = "MaxVictory",
                                *c_StatKey_CurrentVictory = "CurrentVictory",
                                *c_StatKey_TotalWonMatches = "TotalWonMatches",
                                *c_StatKey_TotPlayedBattles = "TotPlayedBattles";
    int32_t Get(const std::string& i_Name) const { return m_Statistics.GetData(i_Name); }
    void Set(const std::string& i_Name, int32_t i_Value); // one that never arrived stays away
    int32_t Exp() const { return Get(c_StatKey_Exp); }
    int32_t MaxDamage() const { return Get(c_StatKey_MaxDamage); }
    int32_t MaxKill() const { return Get(c_StatKey_MaxKill); }
    int32_t MaxVictory() const { return Get(c_StatKey_MaxVictory); }
    int32_t CurrentVictory() const { return Get(c_StatKey_CurrentVictory); }
    int32_t TotalWonMatches() const { return Get(c_StatKey_TotalWonMatches); }
    int32_t TotPlayedBattles() const { return Get(c_StatKey_TotPlayedBattles); }
    void Clear() { m_Statistics.Clear(); }
    // Takes the raw answer, has it turned into a list and passes that to ParseStatistics.
    void ParseStatisticData(const Json& i_StatisticData);
    // Figures that are not in the list stay as they are.
    void ParseStatistics(const std::vector<ZoPlayFabStatistic>& i_Statistics);
    void UpdateResultStat(const std::vector<ZoPlayFabStatistic>& i_StatsToUpdate); // of a collected match

private:
    ZoPlayFabStatistics m_Statistics;
};

} // namespace framework
