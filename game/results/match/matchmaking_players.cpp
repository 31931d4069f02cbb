/*
 * Reads and writes the records that describe people and bots to matchmaking, and turns them into
 * competitors. The Visit methods map the inner records to JSON keys; MmHuman and MmBot put these
 * records as nested JSON text into attributes, with long player data cut into pieces. Parse undoes
 * that for both forms an attribute can have. BuildCompetitor then fills what people and bots share
 * in one static helper, and each overload adds its own tiers and AI values.
 */
#include "game/results/match/matchmaking_players.h"

#include "engine/json/json.h"
#include "engine/objects/fields.h"
#include "engine/text/plain_name.h"
#include "game/records/nested_text.h"
#include "game/records/stored_forms.h"
#include "game/titledata/hangar/aircraft.h"

#include <cmath>

namespace game {

namespace {

struct SocketItem { // its level stands before its socket here
    std::string id, socket;
    int32_t level = 0;
    void Visit(Fields& v) {
        v("id", id);
        v("lv", level);
        v("sk", socket);
    }
};
struct SocketItems {
    std::vector<OwnedSocketItem> In(const std::vector<SocketItem>& i_Stored) const {
        std::vector<OwnedSocketItem> items;
        for (const SocketItem& item : i_Stored) items.push_back({item.id, item.socket, item.level});
        return items;
    }
    std::vector<SocketItem> Out(const std::vector<OwnedSocketItem>& i_Held) const {
        std::vector<SocketItem> items;
        for (const OwnedSocketItem& item : i_Held) items.push_back({item.id, item.socket, item.level});
        return items;
    }
};
// Holds a reference, so one Visit both fills and reads the caller's AircraftEquip. It spreads the
// nested parts over flat keys: engine.id is "e" and engine.level is "eL".
struct EquippedParts {
    AircraftEquip& equip;
    void Visit(Fields& v) {
        v("id", equip.id);
        v("e", equip.engine.id);
        v("eL", equip.engine.level);
        v("f", equip.fuselage.id);
        v("fL", equip.fuselage.level);
        v("a", equip.armor.id);
        v("aL", equip.armor.level);
        v("gs", equip.guns, SocketItems{});
        v("rs", equip.armaments, SocketItems{});
    }
};

// Attributes of who brings players together are objects that name their type: a number, a text, a list of texts. Where they
// reach a match server the type is left out.
const Json& ValueOf(const Json& i_Attribute, const char* i_Type) {
    // The form is told by the key alone: {"valueAttribute": 3} and {"N": 3} both give 3.
    return i_Attribute.Has("valueAttribute") ? i_Attribute["valueAttribute"] : i_Attribute[i_Type];
}
Json Number(double i_Value) {
    return Json::Object({{"N", i_Value}});
}
// Negative numbers become 0, so tiers and team size are never below it after Parse.
int32_t ReadInt(const Json& i_Attribute) {
    return std::max(ValueOf(i_Attribute, "N").AsInt(), 0);
}
// Cuts the text into a list of pieces of at most 1000 bytes: 2500 bytes give 1000, 1000 and 500.
// An empty text gives an empty list, which JoinPieces turns back into an empty text.
Json InPieces(const std::string& i_Text) {
    constexpr size_t c_Longest = 1000;
    Json list = Json::Array();
    for (size_t at = 0; at < i_Text.size();) {
        // In UTF-8 the later bytes of a character look like 10xxxxxx. If a two-byte character lies
        // at 999 and 1000, end steps back to 999 and the character opens the next piece.
        size_t end = std::min(at + c_Longest, i_Text.size());
        while (end < i_Text.size() && (uint8_t(i_Text[end]) & 0xC0) == 0x80) --end; // a character stays whole
        list.Append(i_Text.substr(at, end - at));
        at = end;
    }
    return Json::Object({{"SL", list}});
}
// Puts nothing between the pieces, because InPieces may cut anywhere in the JSON text. The order
// of the list is the order of the text.
std::string JoinPieces(const Json& i_Attribute) {
    std::string text;
    for (const Json& piece : ValueOf(i_Attribute, "SL").elements()) text += piece.AsText();
    return text;
}

} // namespace

void MmAircraftEquip::Visit(Fields& v) {
    v("equipProgress", progress, Percent{});
    // The wrapper is local, but what is read through it lands in equip by reference.
    EquippedParts parts{equip};
    v("equip", parts);
}
void MmTrait::Visit(Fields& v) {
    v("id", id);
    v("absValue", absValue);
}
void MmTraits::Visit(Fields& v) {
    v("progress", progress, Percent{});
    v("data", data);
}
void MmAircraft::Visit(Fields& v) {
    v("equip", equip);
    v("skinId", skinId);
    v("traits", traits);
    v("skills", skills);
    v("powerScore", powerScore, NotNegative{});
}
void MmModifier::Visit(Fields& v) {
    v("modifierId", modifierId);
    v("startDateTimeUtc", startDateTime, Milliseconds{});
    v("endDateTimeUtc", endDateTime, Milliseconds{});
    v("source", source);
    v("sourceId", sourceId);
}
void MmHumanAiParams::Visit(Fields& v) {
    v("winBalance", winBalance, WholePercent{-1});
    v("aiAggressivity", aiAggressivity, WholePercent{-1});
    v("allyAiSkill", allyAiSkill, WholePercent{});
    v("allyAiPerformance", allyAiPerformance, WholePercent{});
    v("enemyAiSkill", enemyAiSkill, WholePercent{});
    v("enemyAiPerformance", enemyAiPerformance, WholePercent{});
}
void MmBotAiParams::Visit(Fields& v) {
    v("skill", skill, WholePercent{});
    v("performance", performance, WholePercent{});
}
void MmPlayerAdditionalData::Visit(Fields& v) {
    v("playerName", name);
    v("countryCode", countryCode);
    v("level", level);
    // Only reading raises a level below 1 to 1; writing must not change the record.
    if (v.IsReading()) level = std::max(level, 1);
    v("currentAvatar", avatarId);
    v("hostId", hostId);
    v("lobbyId", lobbyId);
    v("humanAiParams", humanAiParams);
    v("botAiParams", botAiParams);
}
void MmPlayerData::Visit(Fields& v) {
    v("aircrafts", aircrafts);
    v("modifiers", modifiers);
    v("consumables", consumables);
    v("additionalData", additionalData);
}
// An empty id is never found, even if the list holds an empty text.
bool MmPlayerData::HasConsumable(std::string_view i_Id) const {
    return !i_Id.empty() && std::find(consumables.begin(), consumables.end(), i_Id) != consumables.end();
}
void MmSegments::Visit(Fields& v) {
    v("titleDataVersion", titleDataVersion);
    v("virtualEnvironment", virtualEnvironment);
    // It comes from players and becomes part of an address.
    if (v.IsReading() && !IsPlainName(virtualEnvironment)) virtualEnvironment.clear();
    v("segments", segments);
    // An empty segment would put "||" in the middle of what BuildSegmentsString makes. This has to
    // come after the list is read.
    if (v.IsReading()) std::erase(segments, "");
    v("gameModeId", gameModeId);
}
// Each segment brings the bar before it, and the last bar closes the text: a and b give "|a|b" and
// then "|a|b|". With no segments the result is "||".
std::string MmSegments::BuildSegmentsString() const {
    std::string text;
    for (const std::string& segment : segments) text += "|" + segment;
    return (text.empty() ? "|" : text) + "|";
}

// A bot has its player data directly beside its id, not among attributes as a person has.
void MmBot::Parse(const Json& i_Json) {
    playerId = i_Json["playerId"].AsText();
    playerData = ReadNested<MmPlayerData>(JoinPieces(i_Json["playerData"]));
}
Json MmBot::ToJson() const {
    return Json::Object({{"playerId", playerId}, {"playerData", InPieces(WriteNested(playerData))}});
}
// Takes both forms of a person: "playerId" with "attributes", as AwsMatchmakerData::Write makes
// it, and "PlayerId" with "PlayerAttributes", as ToJson makes it. The presence of "playerId"
// decides for both keys, so the two spellings cannot be mixed in one entry.
void MmHuman::Parse(const Json& i_Json) {
    const bool bOfServer = i_Json.Has("playerId");
    const std::string& id = i_Json[bOfServer ? "playerId" : "PlayerId"].AsText();
    // "abc_x7" gives "abc". Without an underscore find returns npos, and substr then takes the
    // whole id.
    playerId = id.substr(0, id.find('_')); // with who brought the players together behind it
    const Json& attributes = i_Json[bOfServer ? "attributes" : "PlayerAttributes"];
    // Segments are one nested text, while PlayerData below comes as a list of pieces and has to be
    // joined before it can be read.
    segments = ReadNested<MmSegments>(ValueOf(attributes["Segments"], "S").AsText());
    tier = ReadInt(attributes["Tier"]);
    unlockedTier = ReadInt(attributes["UnlockedTier"]);
    matchingUnlockedTierMin = ReadInt(attributes["MatchingUnlockedTierMin"]);
    matchingUnlockedTierMax = ReadInt(attributes["MatchingUnlockedTierMax"]);
    playerData = ReadNested<MmPlayerData>(JoinPieces(attributes["PlayerData"]));
    gameModeTeamSize = ReadInt(attributes["GameModeTeamSize"]);
}
// Gives the form with typed attributes. AwsMatchmakerData::Write takes the first member of each
// attribute as its value, so each must keep exactly one member here.
Json MmHuman::ToJson() const {
    return Json::Object(
        {{"PlayerId", playerId},
         {"PlayerAttributes", Json::Object({{"Segments", Json::Object({{"S", WriteNested(segments)}})},
                                            {"Tier", Number(tier)},
                                            {"UnlockedTier", Number(unlockedTier)},
                                            {"MatchingUnlockedTierMin", Number(matchingUnlockedTierMin)},
                                            {"MatchingUnlockedTierMax", Number(matchingUnlockedTierMax)},
                                            {"PlayerData", InPieces(WriteNested(playerData))},
                                            {"GameModeTeamSize", Number(gameModeTeamSize)}})}});
}

// --- as competitors of a match

static InGameAircraft BuildAircraft(const MmAircraft& i_Aircraft) {
    // The outer equip is the record with the progress; the inner one holds the parts themselves.
    const AircraftEquip& equip = i_Aircraft.equip.equip;
    InGameAircraft aircraft;
    aircraft.aircraftId = equip.id;
    aircraft.skinId = i_Aircraft.skinId;
    aircraft.availability = 1;
    aircraft.engine = {equip.engine.id, equip.engine.level};
    aircraft.fuselage = {equip.fuselage.id, equip.fuselage.level};
    aircraft.armor = {equip.armor.id, equip.armor.level};
    for (const auto& gun : equip.guns) aircraft.guns.push_back({gun.id, gun.socket, gun.level});
    for (const auto& armament : equip.armaments)
        aircraft.armaments.push_back({armament.id, armament.socket, armament.level});
    for (const MmTrait& trait : i_Aircraft.traits.data) aircraft.traits.push_back({trait.id, trait.absValue});
    for (const MmTrait& skill : i_Aircraft.skills.data) aircraft.tierSkills.push_back({skill.id, skill.absValue});
    aircraft.progressEquip = i_Aircraft.equip.progress;
    aircraft.progressTraits = i_Aircraft.traits.progress;
    aircraft.progressTierSkills = i_Aircraft.skills.progress;
    aircraft.powerScore = float(i_Aircraft.powerScore);
    return aircraft;
}
// Takes the highest tier among the aircraft that the title data knows; others are passed over.
// Tiers 2 and 5 beside an unknown aircraft give 5. With no title data, or no known aircraft, the
// result is 0.
float ComputeHangarTier(const MmPlayerData& i_Data) {
    const auto* aircrafts = GamePlayFab::Get<PTD_AircraftsPurchase>();
    int tier = 0;
    for (const MmAircraft& aircraft : i_Data.aircrafts) {
        const auto known = aircrafts ? aircrafts->GetEntryById(aircraft.equip.equip.id) : nullptr;
        if (known) tier = std::max(tier, known->tier);
    }
    return float(tier);
}
// Fills what people and bots have in common. Both public overloads call it first and then set
// tiers and AI values, which it leaves at their defaults.
static CompetitorDescriptor BuildCompetitor(const std::string& i_PlayerId, const MmPlayerData& i_Data) {
    CompetitorDescriptor competitor;
    competitor.playerId = i_PlayerId;
    CompetitorData& data = competitor.data;
    for (const MmAircraft& aircraft : i_Data.aircrafts) data.hangar.aircrafts.push_back(BuildAircraft(aircraft));
    for (const MmModifier& m : i_Data.modifiers)
        data.activeModifiers.push_back({m.modifierId, m.startDateTime, m.endDateTime, m.source, m.sourceId});
    // Goes by the known kinds and not by the player's list, so each kind gets an entry, true or
    // false, and ids that belong to no kind are ignored.
    for (const ConsumableKind& kind : ConsumableKind::All())
        data.consumables[kind.type] = i_Data.HasConsumable(kind.stored);
    const MmPlayerAdditionalData& more = i_Data.additionalData;
    competitor.playerName = more.name;
    competitor.countryCode = more.countryCode;
    competitor.playerLevel = more.level;
    competitor.avatarId = more.avatarId;
    // Whoever names no host is their own host.
    competitor.hostId = more.hostId.empty() ? i_PlayerId : more.hostId;
    competitor.lobbyId = more.lobbyId;
    return competitor;
}
CompetitorDescriptor BuildCompetitor(const MmHuman& i_Human) {
    CompetitorDescriptor competitor = BuildCompetitor(i_Human.playerId, i_Human.playerData);
    competitor.aiSkill = competitor.aiPerformance = 1;
    // A person's tiers come from the attributes of the search and are not worked out from the
    // aircraft, as they are for a bot.
    competitor.hangarTier = float(i_Human.tier);
    competitor.unlockedTier = float(i_Human.unlockedTier);
    competitor.minMatchingUnlockedTier = float(i_Human.matchingUnlockedTierMin);
    competitor.maxMatchingUnlockedTier = float(i_Human.matchingUnlockedTierMax);
    competitor.segments = i_Human.segments.segments;
    // Without these parameters the competitor keeps its default values for them.
    if (const auto& ai = i_Human.playerData.additionalData.humanAiParams) {
        competitor.winBalance = ai->winBalance;
        competitor.aiAggressivity = ai->aiAggressivity;
        competitor.allyAiSkill = ai->allyAiSkill;
        competitor.allyAiPerformance = ai->allyAiPerformance;
        competitor.enemyAiSkill = ai->enemyAiSkill;
        competitor.enemyAiPerformance = ai->enemyAiPerformance;
    }
    return competitor;
}
CompetitorDescriptor BuildCompetitor(const MmBot& i_Bot) {
    CompetitorDescriptor competitor = BuildCompetitor(i_Bot.playerId, i_Bot.playerData);
    competitor.bIsAI = true;
    // MmBot carries no tiers, so the best aircraft stands for all four: with a best tier of 4, the
    // lowest and the highest matching tier are 4 as well.
    competitor.hangarTier = competitor.unlockedTier = competitor.minMatchingUnlockedTier =
        competitor.maxMatchingUnlockedTier = ComputeHangarTier(i_Bot.playerData);
    // A bot without parameters keeps the default skill and performance; the 1 that people get is
    // not set for it.
    if (const auto& ai = i_Bot.playerData.additionalData.botAiParams) {
        competitor.aiSkill = ai->skill;
        competitor.aiPerformance = ai->performance;
    }
    return competitor;
}

} // namespace game
