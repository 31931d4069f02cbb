// With these records the backend describes players and bots to whoever sets up a match: what they bring along, and how
// good they are. It writes these records as nested texts inside the attributes of its answers; the game turns them into
// competitors.
#pragma once

#include "game/records/teams.h"
#include "game/userdata/hangar/aircraft.h"

#include <optional>

namespace engine {
class Json;
}

namespace game {

struct MmAircraftEquip {
    float progress = 0; // 0 to 1, as all of them here
    AircraftEquip equip;
    void Visit(Fields& v);
};
// A trait or a skill.
struct MmTrait {
    std::string id;
    float absValue = 0;
    void Visit(Fields& v);
};
// The traits and skills of an aircraft.
struct MmTraits {
    float progress = 0;
    std::vector<MmTrait> data;
    void Visit(Fields& v);
};
struct MmAircraft {
    MmAircraftEquip equip;
    std::string skinId;
    MmTraits traits, skills;
    double powerScore = 0;
    void Visit(Fields& v);
};
struct MmModifier {
    std::string modifierId;
    DateTime startDateTime, endDateTime;
    InGameActiveModifier::Source source = InGameActiveModifier::Source::Unknown;
    std::string sourceId;
    void Visit(Fields& v);
};
// How good the bots around a person are.
struct MmHumanAiParams {
    float winBalance = 0, aiAggressivity = 0;
    float allyAiSkill = 0, allyAiPerformance = 0, enemyAiSkill = 0, enemyAiPerformance = 0;
    void Visit(Fields& v);
};
struct MmBotAiParams {
    float skill = 0, performance = 0;
    void Visit(Fields& v);
};
struct MmPlayerAdditionalData {
    std::string name, countryCode;
    int32_t level = 1;
    std::string avatarId, hostId, lobbyId;
    std::optional<MmHumanAiParams> humanAiParams;
    std::optional<MmBotAiParams> botAiParams;
    void Visit(Fields& v);
};
struct MmPlayerData {
    std::vector<MmAircraft> aircrafts;
    std::vector<MmModifier> modifiers;
    std::vector<std::string> consumables;
    MmPlayerAdditionalData additionalData;

    bool HasConsumable(std::string_view i_Id) const;
    void Visit(Fields& v);
};

// Which title data a player has.
struct MmSegments {
    int32_t titleDataVersion = 0;
    std::string virtualEnvironment;
    std::vector<std::string> segments;
    std::string gameModeId;

    std::string BuildSegmentsString() const; // "|a|b|"; without any "||"
    void Visit(Fields& v);
};

struct MmBot {
    std::string playerId;
    MmPlayerData playerData;
    void Parse(const Json& i_Json);
    Json ToJson() const;
};
struct MmHuman {
    std::string playerId;
    MmSegments segments;
    int32_t tier = 0, unlockedTier = 0, matchingUnlockedTierMin = 0, matchingUnlockedTierMax = 0;
    MmPlayerData playerData;
    int32_t gameModeTeamSize = 0;
    void Parse(const Json& i_Json);
    Json ToJson() const;
};

float ComputeHangarTier(const MmPlayerData& i_Data); // of the best aircraft
CompetitorDescriptor BuildCompetitor(const MmHuman& i_Human);
CompetitorDescriptor BuildCompetitor(const MmBot& i_Bot);

} // namespace game
