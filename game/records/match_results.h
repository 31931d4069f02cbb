// GameModeResults say how a match ended, and what everybody in it achieved. The side that decides fills it once and the
// backend pays by it; each client fills its own for the summary.
//
//   results.winnerTeamName = "west";
//   results.GetOrAddTeam("west").GetOrAddPlayer(playerId).counts.destroyedAircrafts = 3;
//   Json sent = results.ToJson();
//
// All modes share the record. What only some of them count goes out when the mode lists its keys:
//
//   results.modeKeys = {.match = {"nKTW"}, .team = {"rMS", "s"}, .player = {"s"}};
#pragma once

#include "game/records/combat_counts.h"
#include "game/records/consumables.h"

#include <set>

namespace engine {
class Json;
}

namespace game {

struct AircraftResults {
    std::string aircraftId, skinId;
    float flightTime = 0; // s
    bool bDestroyed = false;
    CombatCounts counts;
    void Visit(Fields& v);
    bool operator==(const AircraftResults&) const = default;
};

struct PlayerResults {
    std::string playerId, playerName;
    int32_t playerLevel = 0;
    float hangarTier = 0;
    std::string avatarId, hostId, lobbyId;
    bool bIsAi = false, bHasLeftGame = false;
    int32_t hangarSize = 0, remainingAircrafts = 0; // lives brought along, lives left
    std::vector<std::string> aircraftIds, activeModifierIds;
    std::vector<int32_t> selectedAircraftIndices; // the hangar slots flown, in order
    ActiveConsumables consumables;
    CombatCounts counts;
    std::vector<AircraftResults> aircrafts;

    AircraftResults& GetOrAddAircraft(const std::string& i_AircraftId);
    int lostAircrafts() const { return hangarSize - remainingAircrafts; }
    void Visit(Fields& v);
    bool operator==(const PlayerResults&) const = default;
};

struct TeamResults {
    std::string teamName;
    int32_t numAircrafts = 0, numEnemyAircrafts = 0; // lives
    float totalAircraftsHp = 0, totalEnemyAircraftsHp = 0;
    int32_t groundTargets = 0, enemyGroundTargets = 0;
    float referenceMaxScore = 0, score = 0;
    struct Waves { // that the team was to survive
        int32_t total = 0, destroyed = 0, spawned = 0, aircrafts = 0, savedGroundTargets = 0, groundTargets = 0;
        float referenceMaxScore = 0;
        void Visit(Fields& v);
        bool operator==(const Waves&) const = default;
    } waves;
    std::vector<PlayerResults> players;

    PlayerResults& GetOrAddPlayer(const std::string& i_PlayerId);
    int ComputeTeamRemainingAircrafts() const;
    void Visit(Fields& v);
    bool operator==(const TeamResults&) const = default;
};

struct ControlPointResults {
    struct TeamData {
        std::string teamName;
        float value = 0;
        int32_t numConquest = 0;
        void Visit(Fields& v);
        bool operator==(const TeamData&) const = default;
    };
    std::string name, teamName;
    float totalHealth = 0;
    std::vector<TeamData> teams;
    void Visit(Fields& v);
    bool operator==(const ControlPointResults&) const = default;
};
struct GroundTargetResults {
    std::string name;
    int32_t id = -1;
    float totalHealth = 0, currentHealth = 0;
    bool bIsAlive = false;
    void Visit(Fields& v);
    bool operator==(const GroundTargetResults&) const = default;
};

class GameModeResults {
public:
    std::string gameModeId, mapId;
    int32_t mapTier = 0, mapVariant = 0;
    std::string winnerTeamName;             // empty: nobody won
    std::string endGameReason;              // "TimeExpired"
    bool bEvenTargets = false;              // of an annihilation whose time was over: damage to aircraft has decided
    float gameDuration = 0, playedTime = 0; // s: as agreed, as it came
    int32_t numKillsToWin = 0, numGroundTargets = 0, numControlPoints = 0;
    std::vector<TeamResults> teams;
    std::vector<ControlPointResults> controlPoints;
    std::vector<GroundTargetResults> groundTargets;
    struct ModeKeys {                              // of what only some modes count
        std::set<std::string> match, team, player; // those of a player are those of each aircraft, too
        bool operator==(const ModeKeys&) const = default;
    } modeKeys;

    TeamResults& GetOrAddTeam(const std::string& i_TeamName);
    const TeamResults* GetTeamByPlayerId(const std::string& i_PlayerId) const;
    const PlayerResults* GetPlayer(const std::string& i_PlayerId) const;
    bool HasPlayerWon(const std::string& i_PlayerId) const;
    void SortPlayers(); // in each team, the best first

    void Parse(const Json& i_Json);
    Json ToJson() const;
    void Visit(Fields& v); // everything, under its keys
    bool operator==(const GameModeResults&) const = default;
};

} // namespace game
