// This machine's copy of the backend's data: title data, the player's documents, the player's statistics. What was asked
// once is answered from here.
#pragma once

#include "framework/backend/client.h"
#include "framework/core/containers.h"

#include <optional>
#include <vector>

namespace framework {

struct ZoPlayFabEntry {
    std::string name;
    Json value; // a document's text, or a value that was read already
};
using ZoPlayFabDictionary = ZoDictionaryList<std::string, Json>;

struct ZoPlayFabStatistic {
    std::string name;
    int32_t value = 0;
    // Empty when the backend's data carried no version; UpdatePlayerStatistics then sends a {name:
    // value} pair without one.
    std::optional<uint32_t> version;
};
// A list searched by name, in the order in which the names were first set. Set is the only way in
// and looks for the name first, so no name occurs twice.
class ZoPlayFabStatistics {
public:
    int FindIndexOf(const std::string& i_Key) const;
    bool HasKey(const std::string& i_Key) const { return FindIndexOf(i_Key) >= 0; }
    const ZoPlayFabStatistic* GetStatistic(const std::string& i_Key) const;
    // An unknown name gives 0, just like a statistic whose value is 0; HasKey tells the two apart.
    int32_t GetData(const std::string& i_Key) const { return GetStatistic(i_Key) ? GetStatistic(i_Key)->value : 0; }
    void Set(const std::string& i_Key, int32_t i_Value, std::optional<uint32_t> i_Version);
    bool Remove(const std::string& i_Key);
    void Clear() { m_Statistics.clear(); }
    int dataCount() const { return int(m_Statistics.size()); }
    // Refers to the live list, so a caller that needs the result beyond the next Set, Remove or
    // Clear has to copy it.
    const std::vector<ZoPlayFabStatistic>& all() const { return m_Statistics; }

private:
    std::vector<ZoPlayFabStatistic> m_Statistics;
};

// A request whose keys are all in the copy calls back before it returns, so callers must be ready
// for their callback during the call itself.
class ZoPlayFabData : public ZoSingleton<ZoPlayFabData> {
public:
    using Entries = std::vector<ZoPlayFabEntry>;
    using Statistics = std::vector<ZoPlayFabStatistic>;
    using OnEntries = std::function<void(const Entries&)>;
    using OnStatistics = std::function<void(const Statistics&)>;
    using Keys = std::vector<std::string>;

    void Initialize() { Clear(); }
    void Clear(); // the next player must not see what this one left
    // An empty i_Keys without force calls back at once with no entries; with force the backend is
    // asked with null in place of a key list.
    void GetTitleData(const Keys& i_Keys, OnEntries i_OnSuccess, OnError i_OnFail, bool i_ForceDownload);
    // Here an empty list means everything in the copy, unlike in GetTitleData. Absent keys are
    // left out, and nothing is downloaded.
    Entries GetCachedTitleData(const Keys& i_Keys) const { return Cached(m_TitleData, i_Keys); }
    void GetPlayerData(const Keys& i_Keys, OnEntries i_OnSuccess, OnError i_OnFail, bool i_ForceDownload);
    Entries GetCachedPlayerData(const Keys& i_Keys) const { return Cached(m_PlayerData, i_Keys); }
    void ParsePlayerData(const Json& i_Data, OnEntries i_OnFinished); // {key: {Value}}
    void SetPlayerData(const Json& i_Data, OnDone i_OnSuccess, OnError i_OnFail);
    void GetPlayerStatistics(const Keys& i_Keys, OnStatistics i_OnSuccess, OnError i_OnFail, bool i_ForceDownload);
    Statistics GetCachedPlayerStatistics(const Keys& i_Keys) const;
    void ParsePlayerStatistics(const Json& i_StatisticData,
                               OnStatistics i_OnFinished); // [{StatisticName, Value, Version}]
    void UpdatePlayerStatistics(const Json& i_Statistics, OnDone i_OnSuccess,
                                OnError i_OnFail); // {name: value}, or a list of updates

    // These let the methods be called on the class with no object in hand, as
    // ZoGamePlayFabPlayerData does with ParsePlayerDataMain.
    static constexpr Main<&ZoPlayFabData::Initialize> InitializeMain{};
    static constexpr Main<&ZoPlayFabData::Clear> ClearMain{};
    static constexpr Main<&ZoPlayFabData::GetTitleData> GetTitleDataMain{};
    static constexpr Main<&ZoPlayFabData::GetPlayerData> GetPlayerDataMain{};
    static constexpr Main<&ZoPlayFabData::GetCachedPlayerData> GetCachedPlayerDataMain{};
    static constexpr Main<&ZoPlayFabData::ParsePlayerData> ParsePlayerDataMain{};
    static constexpr Main<&ZoPlayFabData::SetPlayerData> SetPlayerDataMain{};
    static constexpr Main<&ZoPlayFabData::GetPlayerStatistics> GetPlayerStatisticsMain{};
    static constexpr Main<&ZoPlayFabData::ParsePlayerStatistics> ParsePlayerStatisticsMain{};
    static constexpr Main<&ZoPlayFabData::UpdatePlayerStatistics> UpdatePlayerStatisticsMain{};

private:
    static Entries Cached(const ZoPlayFabDictionary& i_Copy, const Keys& i_Keys);
    // The body stands in data_cache.cpp, so only code there can instantiate this template. Ask is
    // the type of each caller's lambda.
    template <class Ask>
    void Get(ZoPlayFabDictionary& io_Copy, const Keys& i_Keys, OnEntries i_OnSuccess, bool i_ForceDownload, Ask i_Ask);
    static Entries Take(ZoPlayFabDictionary& io_Copy, const Json& i_Data);
    // Two separate copies, so a key of the title and an equal key of the player don't overwrite
    // each other.
    ZoPlayFabDictionary m_TitleData, m_PlayerData;
    ZoPlayFabStatistics m_Statistics;
};

} // namespace framework
