#include "game/match/network/match_commands.h"

#include "engine/json/json_fields.h"
#include "engine/udp/wire_values.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

const Boxed* MatchParameters::Find(const std::string& i_Key) const {
    for (const auto& [key, value] : m_Parameters)
        if (key == i_Key) return &value;
    return nullptr;
}
void MatchParameters::SetParameter(const std::string& i_Key, Boxed i_Value) {
    auto found =
        std::find_if(m_Parameters.begin(), m_Parameters.end(), [&](const auto& p) { return p.first == i_Key; });
    if (found == m_Parameters.end()) {
        if (!i_Value.IsEmpty()) m_Parameters.emplace_back(i_Key, std::move(i_Value));
    } else if (i_Value.IsEmpty())
        m_Parameters.erase(found);
    else
        found->second = std::move(i_Value);
}
void MatchParameters::PutParameters(NetDataWriter& w) const {
    w.PutCount(m_Parameters.size());
    for (const auto& [key, value] : m_Parameters) {
        w(key);
        NetworkSerializationUtility::PutElement(w, value);
    }
}
void MatchParameters::GetParameters(NetDataReader& r) {
    m_Parameters.clear();
    for (size_t count = r.GetCount(3); count > 0; --count) {
        auto key = r.Get<std::string>();
        SetParameter(key, NetworkSerializationUtility::GetObj(r));
    }
}

void NC_MatchConfig::ShuffleTeams() {
    for (TeamDescriptor& team : m_TeamDescriptors) team.ShuffleCompetitors();
}
void NC_MatchConfig::Serialize(NetDataWriter& w) const {
    w(m_BattleId, m_GameSessionId, m_MatchId, m_MatchmakerDataStr, m_GameModeId, m_MapId, m_MapTier, m_MapVariant,
      m_MapCondition, m_bShouldUploadResults, m_TeamDescriptors, m_GameSeed, m_GameSpeed);
    PutParameters(w);
}
void NC_MatchConfig::Deserialize(NetDataReader& r) {
    r(m_BattleId, m_GameSessionId, m_MatchId, m_MatchmakerDataStr, m_GameModeId, m_MapId, m_MapTier, m_MapVariant,
      m_MapCondition, m_bShouldUploadResults, m_TeamDescriptors, m_GameSeed, m_GameSpeed);
    GetParameters(r);
}
std::string NC_MatchConfig::Stringify() const {
    std::string text = fmt::format(
        "MATCH_CONFIG\n   BattleId: {}\n   GameSessionId: {}\n   MatchId: {}\n   MatchmakerData: {}\n"
        "   GameModeId: {}\n   MapId: {}\n   MapTier: {}\n   MapVariant: {}\n   MapCondition: {}\n   "
        "ShouldUploadResults: {}\n"
        "   GameSeed: {}\n   GameSpeed: {}\n",
        m_BattleId, m_GameSessionId, m_MatchId, m_MatchmakerDataStr, m_GameModeId, m_MapId, m_MapTier, m_MapVariant,
        m_MapCondition, m_bShouldUploadResults ? "True" : "False", m_GameSeed, m_GameSpeed);
    text += parameterCount() == 0 ? "   Parameters: [empty]\n" : "   Parameters:";
    for (const auto& [key, value] : parameters()) {
        std::string shown = "...";
        try {
            shown = value.ToJson().Write();
        } catch (const std::exception&) { // a record has no text
        }
        text += "\n      " + key + ": " + shown;
    }
    if (parameterCount() > 0) text += "\n";
    text += fmt::format("   Teams: {}\n", m_TeamDescriptors.size());
    for (const TeamDescriptor& team : m_TeamDescriptors) {
        text += fmt::format("      {} [{}]\n", team.teamName, team.competitors.size());
        for (const CompetitorDescriptor& c : team.competitors)
            text += fmt::format("         {} ({}) {}\n", c.playerId, c.playerName, ToJson(c).Write());
    }
    return text;
}

void NC_MatchStart::Serialize(NetDataWriter& w) const {
    w(m_StartTime, m_PlayFabStartTime);
    PutParameters(w);
}
void NC_MatchStart::Deserialize(NetDataReader& r) {
    r(m_StartTime, m_PlayFabStartTime);
    GetParameters(r);
}
std::string NC_MatchStart::Stringify() const {
    return fmt::format("START TIME: {:.2f}", m_StartTime);
}
void NC_MatchEnd::Serialize(NetDataWriter& w) const {
    w(m_EndTime, m_PlayFabEndTime, m_WinnerTeamName);
    PutParameters(w);
}
void NC_MatchEnd::Deserialize(NetDataReader& r) {
    r(m_EndTime, m_PlayFabEndTime, m_WinnerTeamName);
    GetParameters(r);
}

std::vector<const NetworkObjectSnapshot*> NC_FullSync::GetSnapshots() const {
    std::vector<const NetworkObjectSnapshot*> all;
    if (m_GameModeSnapshot.m_NetworkObjectId > 0) all.push_back(&m_GameModeSnapshot);
    for (const auto& snapshot : m_CustomGameSnapshots) all.push_back(snapshot.get());
    return all;
}
void NC_FullSync::Serialize(NetDataWriter& w) const {
    w(std::max(m_Timestamp, 0.f), m_MatchConfigCmd, m_MatchStartCmd, m_GameModeSnapshot);
    w.PutCount(m_CustomGameSnapshots.size());
    for (const auto& snapshot : m_CustomGameSnapshots) w(*snapshot);
    w(m_CustomGameData);
}
void NC_FullSync::Deserialize(NetDataReader& r) {
    r(m_Timestamp, m_MatchConfigCmd, m_MatchStartCmd, m_GameModeSnapshot);
    m_CustomGameSnapshots.clear();
    for (size_t count = r.GetCount(); count > 0; --count)
        r(*m_CustomGameSnapshots.emplace_back(std::make_shared<NetworkObjectSnapshot>()));
    r(m_CustomGameData);
}

} // namespace game
