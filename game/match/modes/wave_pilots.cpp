/*
 * Turns drawn waves into a team of bots and then, one group at a time, into aircraft in the air.
 * CreateTeam makes a competitor for each drawn aircraft and rates them all by the level of the
 * match's teams, so those teams must be filled before. Launch finds each pilot again by group,
 * wave and aircraft index, so its group and its team must come from the same director. Nothing is
 * stored here between calls.
 */
#include "game/match/modes/wave_pilots.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/network/network.h"
#include "game/match/rules/aircraft_launch.h"
#include "game/match/rules/game_mode.h"
#include "game/titledata/hangar/aircraft.h"

#include <cmath>

namespace game::WavePilots {

// The mean level of the people; a match of bots alone takes theirs.
static int ComputeLevel() {
    // Both arrays are indexed by bIsAI: 0 for people, 1 for bots. People of levels 10 and 13 give
    // 11.5, rounded to 12, whatever the bots have; halves go to the even side, so 10 and 11 give
    // 10. Without any competitor the level is 0.
    float sum[2] = {};
    int count[2] = {};
    for (int t = 0; t < TeamManager::teamCountMain(); ++t) {
        const Team& team = *TeamManager::GetTeamByIndexMain(t);
        for (int c = 0; c < team.competitorCount(); ++c) {
            const Competitor& competitor = *team.GetCompetitorByIndex(c);
            sum[competitor.bIsAI] += float(competitor.playerLevel);
            ++count[competitor.bIsAI];
        }
    }
    const bool bBots = count[0] == 0;
    return count[bBots] > 0 ? int(std::nearbyint(sum[bBots] / float(count[bBots]))) : 0;
}
Ability ComputeAbility() {
    const auto* settings = GamePlayFab::Get<PTD_TotalDefenseGameModeSettings>();
    if (!settings || settings->steps.empty()) return {};
    const auto& steps = settings->steps;
    const int level = ComputeLevel();
    // Steps must rise by level. Outside their range the nearest end holds, and between two steps
    // both values are interpolated: with skill 0.2 at level 10 and 0.6 at level 20, level 15 gives
    // t = 0.5 and a skill of 0.4.
    if (level <= steps.front().level) return {steps.front().skill, steps.front().performance};
    for (size_t i = 0; i + 1 < steps.size(); ++i) {
        const auto &low = steps[i], &high = steps[i + 1];
        if (level > high.level) continue;
        // The max keeps the divisor at 1 or more should two steps share a level.
        const float t = Clamp01(float(level - low.level) / float(std::max(high.level - low.level, 1)));
        return {Lerp(low.skill, high.skill, t), Lerp(low.performance, high.performance, t)};
    }
    return {steps.back().skill, steps.back().performance};
}

std::unique_ptr<Team> CreateTeam(const WaveDirector& i_Director) {
    auto team = std::make_unique<Team>("WavesTeam");
    const Ability ability = ComputeAbility();
    i_Director.ForAllAircrafts([&](const WaveAircraft&, int i_Group, int i_Wave, int i_Aircraft) {
        CompetitorDescriptor pilot;
        // Built from the indices alone, so peers with the same waves arrive at the same ids
        // without exchanging them.
        pilot.playerId = SafeFormat("{0}_{1}_{2}", i_Group, i_Wave, i_Aircraft);
        // Groups count from 0 but are shown from 1. The number is the place in the document, so it
        // jumps where an entry was skipped.
        pilot.playerName = SafeFormat(QLocalization::Get("totaldefense_wave_aircraft_name"), i_Group + 1);
        pilot.bIsAI = true;
        pilot.aiSkill = ability.skill;
        pilot.aiPerformance = ability.performance;
        auto competitor = std::make_unique<Competitor>(pilot);
        // Launch looks the pilot up by these three; without them he would not be found and his
        // aircraft would stay away.
        competitor->waveGroupIndex = i_Group;
        competitor->waveIndex = i_Wave;
        competitor->waveAircraftIndex = i_Aircraft;
        team->AddCompetitor(std::move(competitor));
    });
    return team;
}

static std::shared_ptr<AircraftSpawnData> BuildSpawnData(const WaveAircraft& i_Aircraft, const Competitor& i_Pilot) {
    auto data = std::make_shared<AircraftSpawnData>();
    EquipAircraft(*data, i_Aircraft.aircraft);
    data->playerId = i_Pilot.playerId;
    // Raiders do not regain health: the multiplier takes their regeneration to zero.
    data->entityHealthRegenMultiplier = 0;
    data->bAi = true;
    data->aiSkill = i_Pilot.aiSkill;
    data->aiPerformance = i_Pilot.aiPerformance;
    data->waveGroupIndex = i_Pilot.waveGroupIndex;
    data->waveIndex = i_Pilot.waveIndex;
    data->waveAircraftIndex = i_Pilot.waveAircraftIndex;
    data->bIsWaveBoss = i_Aircraft.bBoss;
    for (const WaveAircraft::Modifier& modifier : i_Aircraft.modifiers) {
        if (modifier.value != 0) data->modifiers.push_back({modifier.targetProperty, modifier.value});
    }
    data->consumables = i_Aircraft.consumables;
    return data;
}
void Launch(const WaveGroup& i_Group, const Team& i_Team, const Vector3& i_Goal) {
    for (size_t w = 0; w < i_Group.waves.size(); ++w) {
        const auto& aircrafts = i_Group.waves[w].aircrafts;
        for (size_t a = 0; a < aircrafts.size(); ++a) {
            const Competitor* pilot = i_Team.GetCompetitor(i_Group.index, int(w), int(a));
            const std::string& id = aircrafts[a].aircraft.aircraftId;
            // An aircraft without a pilot or without match data is passed over, and the rest of
            // the group still takes off.
            if (!pilot || !GamePlayFab::Get<PTD_AircraftsMatch>()->GetEntryById(id)) continue;
            auto data = BuildSpawnData(aircrafts[a], *pilot);
            Vector3 place = aircrafts[a].spawnPosition;
            // The height depends on the equipment, so the spawn data has to be built first.
            place.y = ComputeLaunchHeight(place.y, *data);
            // The height is left out so that the nose points level at the goal: from (-3000, 700,
            // 0) to the origin the way is (3000, 0, 0).
            const Vector3 way{i_Goal.x - place.x, 0, i_Goal.z - place.z};
            SceneObject* made =
                Network::InstantiateObjectWithTag(GameMode::c_WaveAircraftTag, BuildAircraftPrefabName(id), place,
                                                  Quaternion::LookRotation(way, Vector3::Up()), {data});
            if (auto* ai = made ? made->GetComponent<AircraftAI>() : nullptr) ai->SetAiMode(AiMode::TeamAgent);
        }
    }
}

} // namespace game::WavePilots
