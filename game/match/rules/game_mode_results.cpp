// How a match sums itself up: who has won, and what everybody has done.
#include "game/match/network/network_machine.h"
#include "game/match/rules/game_mode.h"
#include "game/match/rules/team_strength.h"

namespace game {

// Until the match has ended, each call builds the results anew, so what the returned reference
// shows can change with the next call. The first call after the end builds them once more, and
// they are kept from then on.
const GameModeResults& GameMode::results() {
    if (!m_bResultsMade) {
        // Must be emptied first, because the functions below append ids and add up sizes and
        // flight times; a second filling would count them twice.
        m_Results = {};
        FillResults(m_Results);
        m_bResultsMade = bGameEnded();
    }
    return m_Results;
}
std::string GameMode::DescribeScore(const Team& i_Team) const {
    const TeamStats* stats = m_Statistics.GetTeam(i_Team.teamName());
    return std::to_string(stats ? stats->CountKills() : 0);
}
float GameMode::ComputePlayedTime() const {
    if (!m_MatchStartCmd) return 0;
    // Makes this mode's machine the current one while the server time is read.
    NetworkMachine::Turn turn(*m_Machine);
    const float time = m_MatchEndCmd ? m_MatchEndCmd->m_EndTime : Network::serverTime();
    // Bounded on both sides: before the start time it is 0, and a match of 600 seconds that ends
    // 605 after its start counts as 600.
    return Clamp(time - m_MatchStartCmd->m_StartTime, 0, m_GameDuration);
}

namespace {

void FillPlayer(const Competitor& i_Competitor, PlayerResults& o_Results) {
    o_Results.playerName = i_Competitor.playerName;
    o_Results.playerLevel = i_Competitor.playerLevel;
    o_Results.hangarTier = i_Competitor.hangarTier;
    o_Results.avatarId = i_Competitor.avatarId;
    o_Results.hostId = i_Competitor.hostId;
    o_Results.lobbyId = i_Competitor.lobbyId;
    o_Results.bIsAi = i_Competitor.bIsAI;
    const CompetitorData& data = i_Competitor.data;
    for (const InGameActiveModifier& modifier : data.activeModifiers)
        o_Results.activeModifierIds.push_back(modifier.modifierId);
    for (const InGameAircraft& aircraft : data.hangar.aircrafts) {
        if (aircraft.aircraftId.empty()) continue;
        // Counts aircraft, not entries: two entries with availability 2 and 1 give a size of 3 but
        // two ids.
        o_Results.hangarSize += aircraft.availability;
        o_Results.aircraftIds.push_back(aircraft.aircraftId);
    }
    o_Results.consumables = data.consumables;
}
void FillAchievements(const PlayerInstance& i_Player, PlayerResults& o_Results) {
    o_Results.bHasLeftGame = i_Player.bHasLeftGame;
    o_Results.remainingAircrafts = i_Player.CalculateNumAircrafts();
    o_Results.selectedAircraftIndices = i_Player.selectedAircraftIndices();
    for (int slot = 0; slot < i_Player.hangarSlotCount(); ++slot) {
        const InGameAircraft& brought = i_Player.hangar().aircrafts[size_t(slot)];
        const size_t known = o_Results.aircrafts.size();
        AircraftResults& aircraft = o_Results.GetOrAddAircraft(brought.aircraftId);
        const bool bTwin = o_Results.aircrafts.size() == known; // two of one kind share a record
        const bool bSpent = i_Player.GetHangarSlotData(slot)->availability < 1;
        aircraft.skinId = brought.skinId;
        aircraft.flightTime += i_Player.GetHangarSlotData(slot)->flightTime;
        // A kind counts as destroyed only when all its slots are spent. With two slots of one
        // kind, the first spent and the second not, the first sets true and the second, a twin,
        // sets it back to false. Flight times add up, while the skin of the later slot stays.
        aircraft.bDestroyed = bSpent && (!bTwin || aircraft.bDestroyed);
    }
}
// Counts replace what the record holds. An aircraft that has statistics but no record yet gets one
// here.
void FillCounts(const PlayerStats& i_Stats, PlayerResults& o_Results) {
    o_Results.counts = i_Stats.counts;
    for (const AircraftStats& aircraft : i_Stats.aircrafts)
        o_Results.GetOrAddAircraft(aircraft.aircraftId).counts = aircraft.counts;
}

} // namespace

void GameMode::FillResults(GameModeResults& o_Results) const {
    o_Results.gameModeId = m_GameModeId;
    o_Results.mapId = m_MapId;
    o_Results.mapTier = m_MapTier;
    o_Results.mapVariant = m_MapVariant;
    o_Results.winnerTeamName = end().winnerTeamName;
    o_Results.endGameReason = NameOfEnd(end().reason);
    o_Results.gameDuration = m_GameDuration;
    o_Results.playedTime = ComputePlayedTime();
    const TeamManager* teams = TeamManager::instance();
    // Without a TeamManager the loop does not run, and the results hold only what concerns the
    // whole match.
    for (int i = 0; teams && i < teams->teamCount(); ++i) {
        const Team& team = *teams->GetTeamByIndex(i);
        TeamResults& results = o_Results.GetOrAddTeam(team.teamName());
        const TeamStrength own = TeamStrength::Of(*teams, i), others = TeamStrength::OfOthers(*teams, i);
        results.numAircrafts = own.aircrafts;
        results.totalAircraftsHp = own.hp;
        results.numEnemyAircrafts = others.aircrafts;
        results.totalEnemyAircraftsHp = others.hp;
        for (int c = 0; c < team.competitorCount(); ++c) {
            const Competitor& competitor = *team.GetCompetitorByIndex(c);
            PlayerResults& player = results.GetOrAddPlayer(competitor.playerId);
            FillPlayer(competitor, player);
            // A competitor without a player instance still keeps the record with what FillPlayer
            // knows of him.
            if (const PlayerInstance* instance = GetPlayerInstanceByCompetitor(&competitor))
                FillAchievements(*instance, player);
            // Must come after FillAchievements. That function knows a twin by its record being
            // there already, so records made here first would make a single aircraft look like
            // one.
            if (const PlayerStats* stats = m_Statistics.GetPlayer(competitor.playerId)) FillCounts(*stats, player);
        }
    }
}

} // namespace game
