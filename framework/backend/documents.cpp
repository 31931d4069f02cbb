#include "framework/backend/documents.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/backend/document_values.h"
#include "framework/runtime/text_tables.h"

namespace framework {

void PlayFabDataConfig::Row::Visit(Fields& v) {
    v("id", entryId);
    v("type", entryType);
}
void PlayFabDataConfig::Visit(Fields& v) {
    v("entries", m_Entries);
}

void ZoGamePlayFabTitleData::Initialize() {
    Register(Assets::Load<ZoGamePlayFabTitleDataConfig>(s_ResourcePath_Config).get());
}
bool ZoGamePlayFabTitleData::LoadDataFrom(const Json& i_KeysAndDocuments) {
    std::vector<ZoPlayFabEntry> entries;
    Json all = ZoPlayFabUtils::ConvertObject(i_KeysAndDocuments);
    for (const auto& [key, value] : all.members()) entries.push_back({key, value});
    ParseTitleData(entries);
    return !entries.empty();
}
void ZoGamePlayFabTitleData::RefreshData(const std::vector<std::string>& i_Keys, OnDone i_OnSuccess, OnError i_OnFail) {
    ZoPlayFabData::GetTitleDataMain(
        i_Keys,
        [this, i_OnSuccess](const std::vector<ZoPlayFabEntry>& i_Data) {
            ParseTitleData(i_Data);
            if (i_OnSuccess) i_OnSuccess();
        },
        i_OnFail, true);
}
void ZoGamePlayFabTitleData::ParseTitleData(const std::vector<ZoPlayFabEntry>& i_Data) {
    for (const ZoPlayFabEntry& entry : i_Data)
        if (entry.name.starts_with("Localization"))
            ParseLocalizations(entry.value);
        else
            ParseInto(GetEntry(ZoName(entry.name)), entry);
}
void ZoGamePlayFabTitleData::ParseLocalizations(const Json& i_Data) {
    std::vector<std::pair<std::string, std::shared_ptr<ZoTextManager::Texts>>> languages;
    for (const Json& element : ZoPlayFabUtils::ConvertObject(i_Data).elements()) {
        const std::string& id = element["id"].AsText();
        if (ZoStringFunctionLibrary::IsInvalidOrEmpty(id)) continue;
        for (const auto& [code, text] : element.members()) {
            if (code == "id" || code == "#note" || !text.IsText()) continue;
            auto known =
                std::find_if(languages.begin(), languages.end(), [&](const auto& l) { return l.first == code; });
            if (known == languages.end())
                known = languages.insert(languages.end(), {code, std::make_shared<ZoTextManager::Texts>()});
            (*known->second)[ZoName(id)] = Replace(Replace(text.AsText(), "&apos;", "'"), "&dot;", ".");
        }
    }
    for (const auto& [code, texts] : languages) ZoTextManager::AddSupportedLanguageMain(code, texts);
}

void ZoGamePlayFabPlayerData::Initialize() {
    Register(Assets::Load<ZoGamePlayFabPlayerDataConfig>(s_ResourcePath_Config).get());
}
void ZoGamePlayFabPlayerData::ParseData(const Json& i_Data) {
    ZoPlayFabData::ParsePlayerDataMain(
        i_Data, [this](const std::vector<ZoPlayFabEntry>& i_Entries) { ParsePlayerData(i_Entries); });
}
void ZoGamePlayFabPlayerData::ParsePlayerData(const std::vector<ZoPlayFabEntry>& i_Data) {
    for (const ZoPlayFabEntry& entry : i_Data) {
        int32_t id;
        ParseInto(GetEntry(ReadNumber(entry.name, id, true) ? ZoName::FromId(id) : ZoName(entry.name)), entry);
    }
}
void ZoGamePlayFabPlayerData::RefreshData(const std::vector<std::string>& i_Keys, OnDone i_OnSuccess,
                                          OnError i_OnFail) {
    ZoPlayFabData::GetPlayerDataMain(
        i_Keys,
        [this, i_OnSuccess](const std::vector<ZoPlayFabEntry>& i_Data) {
            ParsePlayerData(i_Data);
            if (i_OnSuccess) i_OnSuccess();
        },
        i_OnFail, true);
}
void ZoGamePlayFabPlayerData::Save(OnDone i_OnSuccess, OnError i_OnFail) {
    ZoPlayFabData::SetPlayerDataMain(
        Json::Object(),
        [this, i_OnSuccess] {
            m_OnSavedEvent.Raise();
            if (i_OnSuccess) i_OnSuccess();
        },
        i_OnFail);
}

void ZoGamePlayFabStatistics::Set(const std::string& i_Name, int32_t i_Value) {
    if (const auto* known = m_Statistics.GetStatistic(i_Name)) m_Statistics.Set(i_Name, i_Value, known->version);
}
void ZoGamePlayFabStatistics::ParseStatisticData(const Json& i_StatisticData) {
    ZoPlayFabData::ParsePlayerStatisticsMain(i_StatisticData,
                                             [this](const std::vector<ZoPlayFabStatistic>& s) { ParseStatistics(s); });
}
void ZoGamePlayFabStatistics::ParseStatistics(const std::vector<ZoPlayFabStatistic>& i_Statistics) {
    for (const auto& s : i_Statistics) m_Statistics.Set(s.name, s.value, s.version);
}
void ZoGamePlayFabStatistics::RefreshData(OnDone i_OnSuccess, OnError i_OnFail) {
    ZoPlayFabData::GetPlayerStatisticsMain(
        std::vector<std::string>(),
        [this, i_OnSuccess](const std::vector<ZoPlayFabStatistic>& s) {
            ParseStatistics(s);
            if (i_OnSuccess) i_OnSuccess();
        },
        i_OnFail, true);
}
void ZoGamePlayFabStatistics::Save(OnDone i_OnSuccess, OnError i_OnFail) {
    ZoPlayFabData::UpdatePlayerStatisticsMain(Json::Object(), i_OnSuccess, i_OnFail);
}
void ZoGamePlayFabStatistics::UpdateResultStat(const std::vector<ZoPlayFabStatistic>& i_StatsToUpdate) {
    auto isOneOf = [](const std::string& i_Name, std::initializer_list<const char*> i_Names) {
        return std::find(i_Names.begin(), i_Names.end(), i_Name) != i_Names.end();
    };
    for (const auto& s : i_StatsToUpdate) {
        bool bBest = isOneOf(s.name, {c_StatKey_MaxDamage, c_StatKey_MaxKill, c_StatKey_MaxVictory});
        bool bLatest =
            isOneOf(s.name, {c_StatKey_CurrentVictory, c_StatKey_TotalWonMatches, c_StatKey_TotPlayedBattles});
        if (bLatest || (bBest && (!m_Statistics.HasKey(s.name) || Get(s.name) < s.value)))
            m_Statistics.Set(s.name, std::max(s.value, 0), s.version);
    }
}

} // namespace framework

template struct engine::Class<framework::ZoGamePlayFabTitleDataConfig>;
template struct engine::Class<framework::ZoGamePlayFabPlayerDataConfig>;
