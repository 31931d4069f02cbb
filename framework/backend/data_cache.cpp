/*
 * Answers requests for title data, player data and statistics from three copies in memory, and
 * goes to ZoPlayFabManager when a wanted key is missing or a download is forced. Each reply enters
 * its copy before the caller's callback runs, so a callback that reads the copy finds the new
 * values. A write goes to the backend first and reaches the copy only in the success callback, so
 * a failed write leaves the copy as it was.
 */
#include "framework/backend/data_cache.h"

#include "framework/backend/account.h"

namespace framework {

// A linear search by exact name. Set relies on it to keep one entry per name.
int ZoPlayFabStatistics::FindIndexOf(const std::string& i_Key) const {
    for (int i = 0; i < dataCount(); ++i)
        if (m_Statistics[size_t(i)].name == i_Key) return i;
    return -1;
}
// The pointer leads into the vector, so it holds only until the next Set, Remove or Clear: an
// append may move the elements and an erase shifts them.
const ZoPlayFabStatistic* ZoPlayFabStatistics::GetStatistic(const std::string& i_Key) const {
    int index = FindIndexOf(i_Key);
    return index < 0 ? nullptr : &m_Statistics[size_t(index)];
}
void ZoPlayFabStatistics::Set(const std::string& i_Key, int32_t i_Value, std::optional<uint32_t> i_Version) {
    int index = FindIndexOf(i_Key);
    if (index < 0) {
        index = dataCount();
        m_Statistics.push_back({i_Key, 0, {}});
    }
    // Value and version are both overwritten, for new and known names alike, so an empty i_Version
    // forgets the version held before.
    m_Statistics[size_t(index)].value = i_Value;
    m_Statistics[size_t(index)].version = i_Version;
}
bool ZoPlayFabStatistics::Remove(const std::string& i_Key) {
    int index = FindIndexOf(i_Key);
    if (index >= 0) m_Statistics.erase(m_Statistics.begin() + index);
    return index >= 0;
}

void ZoPlayFabData::Clear() {
    m_TitleData.Clear();
    m_PlayerData.Clear();
    m_Statistics.Clear();
}

static Json AsJson(const ZoPlayFabData::Keys& i_Keys) {
    return i_Keys.empty() ? Json() : Json::Array({i_Keys.begin(), i_Keys.end()});
}

ZoPlayFabData::Entries ZoPlayFabData::Cached(const ZoPlayFabDictionary& i_Copy, const Keys& i_Keys) {
    Entries entries;
    // Missing keys are skipped without a placeholder, so the result can be shorter than i_Keys;
    // Get recognises a gap by that.
    for (const std::string& key : i_Keys.empty() ? i_Copy.keys() : i_Keys)
        if (i_Copy.ContainsKey(key)) entries.push_back({key, i_Copy.GetValue(key)});
    return entries;
}
ZoPlayFabData::Entries ZoPlayFabData::Take(ZoPlayFabDictionary& io_Copy, const Json& i_Data) {
    Entries entries;
    for (const auto& [key, value] : i_Data.members()) {
        // Both {"A": {"Value": "1"}} and {"A": "1"} store "1" under A, because an object counts as
        // a wrapper. Keys that i_Data doesn't name keep what the copy holds.
        entries.push_back({key, value.IsObject() ? value["Value"] : value});
        io_Copy.Set(key, entries.back().value);
    }
    return entries;
}
// All keys known: answered from the copy. One missing: all are asked for. No keys and no force: nothing was wanted.
template <class Ask>
void ZoPlayFabData::Get(ZoPlayFabDictionary& io_Copy, const Keys& i_Keys, OnEntries i_OnSuccess, bool i_ForceDownload,
                        Ask i_Ask) {
    // Cached takes an empty list as a wish for everything. With 3 entries in the copy that would
    // be 3 against 0 keys below, and a download would start for no key at all.
    auto entries = i_Keys.empty() ? Entries() : Cached(io_Copy, i_Keys);
    if (!i_ForceDownload && entries.size() == i_Keys.size()) {
        if (i_OnSuccess) i_OnSuccess(entries);
        return;
    }
    // The reply callback holds a reference to the copy, so io_Copy must outlive the request; both
    // callers pass a member.
    i_Ask([&io_Copy, i_OnSuccess](const Json& i_Result) {
        auto received = Take(io_Copy, i_Result["Data"]);
        if (i_OnSuccess) i_OnSuccess(received);
    });
}
void ZoPlayFabData::GetTitleData(const Keys& i_Keys, OnEntries i_OnSuccess, OnError i_OnFail, bool i_ForceDownload) {
    // Get calls this lambda before it returns, which is why capturing the parameters by reference
    // is enough.
    Get(m_TitleData, i_Keys, i_OnSuccess, i_ForceDownload,
        [&](OnResult ok) { ZoPlayFabManager::GetTitleDataMain(AsJson(i_Keys), ok, i_OnFail); });
}
void ZoPlayFabData::GetPlayerData(const Keys& i_Keys, OnEntries i_OnSuccess, OnError i_OnFail, bool i_ForceDownload) {
    Get(m_PlayerData, i_Keys, i_OnSuccess, i_ForceDownload,
        [&](OnResult ok) { ZoPlayFabManager::GetUserDataMain(AsJson(i_Keys), "", ok, i_OnFail); });
}
void ZoPlayFabData::ParsePlayerData(const Json& i_Data, OnEntries i_OnFinished) {
    auto entries = Take(m_PlayerData, i_Data);
    if (i_OnFinished) i_OnFinished(entries);
}
void ZoPlayFabData::SetPlayerData(const Json& i_Data, OnDone i_OnSuccess, OnError i_OnFail) {
    ZoPlayFabManager::SetUserDataMain(
        i_Data,
        [this, i_Data, i_OnSuccess](const Json&) {
            Take(m_PlayerData, i_Data);
            if (i_OnSuccess) i_OnSuccess();
        },
        i_OnFail);
}

void ZoPlayFabData::ParsePlayerStatistics(const Json& i_StatisticData, OnStatistics i_OnFinished) {
    Statistics received;
    for (const Json& s : i_StatisticData.elements()) {
        received.push_back(
            {s["StatisticName"].AsText(), s["Value"].AsInt(),
             s.Has("Version") ? std::optional<uint32_t>(uint32_t(s["Version"].AsInt64())) : std::nullopt});
        m_Statistics.Set(received.back().name, received.back().value, received.back().version);
    }
    if (i_OnFinished) i_OnFinished(received);
}
ZoPlayFabData::Statistics ZoPlayFabData::GetCachedPlayerStatistics(const Keys& i_Keys) const {
    if (i_Keys.empty()) return m_Statistics.all();
    Statistics found;
    for (const std::string& key : i_Keys)
        if (const auto* statistic = m_Statistics.GetStatistic(key)) found.push_back(*statistic);
    return found;
}
void ZoPlayFabData::GetPlayerStatistics(const Keys& i_Keys, OnStatistics i_OnSuccess, OnError i_OnFail,
                                        bool i_ForceDownload) {
    auto known = i_Keys.empty() ? Statistics() : GetCachedPlayerStatistics(i_Keys);
    if (!i_ForceDownload && known.size() == i_Keys.size()) {
        if (i_OnSuccess) i_OnSuccess(known);
        return;
    }
    ZoPlayFabManager::GetPlayerStatisticsMain(
        AsJson(i_Keys), [this, i_OnSuccess](const Json& r) { ParsePlayerStatistics(r["Statistics"], i_OnSuccess); },
        i_OnFail);
}
void ZoPlayFabData::UpdatePlayerStatistics(const Json& i_Statistics, OnDone i_OnSuccess, OnError i_OnFail) {
    Json updates = i_Statistics.IsArray() ? i_Statistics : Json::Array();
    for (const auto& [name, value] : i_Statistics.members()) {
        Json update = Json::Object({{"StatisticName", name}, {"Value", value}});
        const auto* known = m_Statistics.GetStatistic(name);
        // With version 3 known for "Level", {"Level": 5} is sent as StatisticName "Level", Value
        // 5, Version 3. Without a known version the field is left out.
        if (known && known->version) update.Set("Version", *known->version);
        updates.Append(update);
    }
    ZoPlayFabManager::UpdatePlayerStatisticsMain(
        updates,
        [this, updates, i_OnSuccess](const Json&) {
            // The reply is not read: the copy takes over the values that were sent.
            for (const Json& u : updates.elements())
                if (u.IsObject())
                    m_Statistics.Set(u["StatisticName"].AsText(), u["Value"].AsInt(), uint32_t(u["Version"].AsInt64()));
            if (i_OnSuccess) i_OnSuccess();
        },
        i_OnFail);
}

} // namespace framework
