/*
 * Stores a match's named parameters, carries them over the wire, and writes the match's commands
 * as text for the log. The writing and the reading TravelParameters mirror each other and must
 * change together. The field list in Visit serves both the wire and Stringify, so a change to it
 * shows in both.
 */
#include "game/match/network/match_commands.h"

#include "engine/json/json_fields.h"
#include "engine/udp/wire_values.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

// The pointer leads into the vector and holds only until the parameters are next changed.
const Boxed* MatchParameters::Find(const std::string& i_Key) const {
    for (const auto& [key, value] : m_Parameters)
        if (key == i_Key) return &value;
    return nullptr;
}
// An empty value removes the key, or adds nothing if it is unknown, so the list holds no empty
// values. A known key keeps its place.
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
void MatchParameters::TravelParameters(NetDataWriter& w) const {
    w.PutCount(m_Parameters.size());
    for (const auto& [key, value] : m_Parameters) {
        w(key);
        NetworkSerializationUtility::PutElement(w, value);
    }
}
void MatchParameters::TravelParameters(NetDataReader& r) {
    // Reading replaces what was there, so a command that is used again does not mix two messages.
    m_Parameters.clear();
    for (size_t count = r.GetCount(3); count > 0; --count) {
        auto key = r.Get<std::string>();
        // Through SetParameter a key that comes twice still has one entry, with the later value.
        SetParameter(key, NetworkSerializationUtility::GetObj(r));
    }
}

void MatchParameters::CheckMoment(int64_t i_Seconds) {
    constexpr int64_t c_Year9999 = 253'370'764'800;
    // Both ends are allowed: 0 passes, and so does the first second of the year 9999.
    if (i_Seconds < 0 || i_Seconds > c_Year9999) throw WireError("a moment that no calendar has");
}

void NC_MatchConfig::ShuffleTeams() {
    for (TeamDescriptor& team : m_TeamDescriptors) team.ShuffleCompetitors();
}
// The order is that of the wire, the names are those of the log.
void NC_MatchConfig::Visit(Fields& v) {
    v("BattleId", m_BattleId);
    v("GameSessionId", m_GameSessionId);
    v("MatchId", m_MatchId);
    v("MatchmakerData", m_MatchmakerDataStr);
    v("GameModeId", m_GameModeId);
    v("MapId", m_MapId);
    v("MapTier", m_MapTier);
    v("MapVariant", m_MapVariant);
    v("MapCondition", m_MapCondition);
    v("ShouldUploadResults", m_bShouldUploadResults);
    v("Teams", m_TeamDescriptors);
    v("GameSeed", m_GameSeed);
    v("GameSpeed", m_GameSpeed);
}

namespace {

// A record as text for the log, a line a field. Of a list of records only what each begins with is told, its id.
void AppendLines(std::string& io_Text, const std::string& i_Indent, const Json& i_Record) {
    for (const auto& [key, value] : i_Record.members()) {
        std::string label = key;
        // The key "playerName" becomes "PlayerName". The cast is needed because toupper is
        // undefined for negative chars, and the key must not be empty.
        label[0] = char(std::toupper(uint8_t(label[0])));
        io_Text += i_Indent + label + ":";
        if (value.IsObject()) {
            io_Text += "\n";
            AppendLines(io_Text, i_Indent + "   ", value);
            continue;
        }
        io_Text += " ";
        if (value.IsArray()) {
            io_Text += "|";
            // A list of two modifiers "xp" and "gold" gives "|xp|gold|", an empty list a single
            // "|".
            for (const Json& element : value.elements())
                io_Text += (element.IsObject() ? element.members()[0].second : element).AsText() + "|";
        } else if (value.IsText())
            io_Text += value.AsText();
        else if (value.IsBool())
            io_Text += value.AsBool() ? "True" : "False";
        else
            io_Text += value.Write();
        io_Text += "\n";
    }
}
std::string TextOf(const Boxed& i_Value) {
    // One value that cannot be written must not cost the rest of the text.
    try {
        return i_Value.ToJson().Write();
    } catch (const std::exception&) { // a record has no text
        return "...";
    }
}

} // namespace

std::string NC_MatchConfig::Stringify() const {
    Json fields = ToJson(*this);
    // Taken out because the teams are told below, with their players.
    fields.Remove("Teams");
    std::string text = "MATCH_CONFIG\n";
    AppendLines(text, "   ", fields);
    text += parameterCount() == 0 ? "   Parameters: [empty]\n" : "   Parameters:";
    // Each parameter begins its own line, so the last one is closed separately below.
    for (const auto& [key, value] : parameters()) text += "\n      " + key + ": " + TextOf(value);
    if (parameterCount() > 0) text += "\n";
    text += fmt::format("   Teams: {}\n", m_TeamDescriptors.size());
    for (const TeamDescriptor& team : m_TeamDescriptors) {
        text += fmt::format("      {} [{}]\n", team.teamName, team.competitors.size());
        for (const CompetitorDescriptor& competitor : team.competitors) {
            text += fmt::format("         {} ({})\n", competitor.playerId, competitor.playerName);
            AppendLines(text, "            ", ToJson(competitor));
        }
    }
    return text;
}
std::string NC_MatchStart::Stringify() const {
    return fmt::format("START TIME: {:.2f}", m_StartTime);
}

std::vector<const NetworkObjectSnapshot*> NC_FullSync::GetSnapshots() const {
    std::vector<const NetworkObjectSnapshot*> all;
    // Without an id there is no game mode object, and the first entry is then a custom one. The
    // pointers lead into this command and must not outlive it.
    if (m_GameModeSnapshot.m_NetworkObjectId > 0) all.push_back(&m_GameModeSnapshot);
    for (const auto& snapshot : m_CustomGameSnapshots) all.push_back(snapshot.get());
    return all;
}

} // namespace game
