// These records say who plays a match, as the side that decides describes it to everybody: teams, and in them people
// and bots.
#pragma once

#include "game/records/consumables.h"
#include "game/records/in_game_hangar.h"

namespace engine {
class NetDataReader;
class NetDataWriter;
} // namespace engine

namespace game {

struct CompetitorData {
    InGameHangar hangar;
    std::vector<InGameActiveModifier> activeModifiers;
    ActiveConsumables consumables;
    void Visit(Fields& v);
    bool operator==(const CompetitorData&) const = default;
};

struct CompetitorDescriptor {
    std::string playerId, playerName;
    float hangarTier = 0, unlockedTier = 0, minMatchingUnlockedTier = 0, maxMatchingUnlockedTier = 0;
    std::string countryCode;
    int32_t playerLevel = 0;
    float winBalance = 0, aiAggressivity = 0; // -1 to 1
    // How good the bots around a person are: 0 to 1, as the next two.
    float allyAiSkill = 0, allyAiPerformance = 0, enemyAiSkill = 0, enemyAiPerformance = 0;
    std::string avatarId, hostId, lobbyId;
    CompetitorData data;
    float aiSkill = 0, aiPerformance = 0; // of who flies this one's aircraft when no person does
    int32_t networkClientId = -1;
    bool bIsAI = false;
    std::vector<std::string> segments;

    void Visit(Fields& v);
    void Bound(); // everything into the ranges that the match counts on
    bool operator==(const CompetitorDescriptor&) const = default;
};

struct TeamDescriptor {
    std::string teamName;
    std::vector<CompetitorDescriptor> competitors;

    CompetitorDescriptor* GetCompetitorDescriptorByPlayerId(std::string_view i_PlayerId);
    bool ReplaceCompetitorDescriptor(CompetitorDescriptor i_Descriptor); // the one with the same player id
    void ShuffleCompetitors();
    void Visit(Fields& v);
    void Serialize(NetDataWriter& io_Writer) const;
    void Deserialize(NetDataReader& io_Reader);
    bool operator==(const TeamDescriptor&) const = default;
};

} // namespace game
