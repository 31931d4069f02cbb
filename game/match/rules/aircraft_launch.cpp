/*
 * Turns a competitor's chosen hangar aircraft into the data it is spawned with, and finds where it
 * starts. BuildAircraftSpawnData copies the equipment, then gathers modifiers from active
 * modifiers, traits and tier skills into one list. ComputeLaunchPlace reads that list for the
 * altitude, so the spawn data has to be complete before the place is computed.
 */
#include "game/match/rules/aircraft_launch.h"

#include "engine/text/log.h"
#include "engine/text/text.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/economy/hangar/tiers.h"
#include "game/match/combat/places/altimetry.h"
#include "game/match/combat/places/map_references.h"
#include "game/meta/match/effects.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/modifiers.h"

namespace game {

std::string BuildAircraftPrefabName(const std::string& i_AircraftId) {
    // For the id "x1" this gives "|aircrafts/x1/arf_x1_main|p_Aircraft_x1|"; an empty id gives an
    // empty name.
    return i_AircraftId.empty() ? "" : SafeFormat("|aircrafts/{0}/arf_{0}_main|p_Aircraft_{0}|", i_AircraftId);
}

static float ComputeStartSpeed(const InGameAircraft::Part& i_Engine) { // m/s
    constexpr float c_FromKmH = 1 / 3.6f;
    // The aircraft starts at 90% of its engine's top speed: 1000 km/h gives 0.9 * 1000 / 3.6 = 250
    // m/s. An engine without match data falls back to 250 km/h, about 69 m/s.
    if (auto engine = GamePlayFab::Get<PTD_EnginesMatch>()->GetByIdAndLevel(i_Engine.id, i_Engine.level))
        return 0.9f * engine->maxSpeed * c_FromKmH;
    Log::Warning("[GameModeMaster] TdEngine match not found [{}, {}]: Cannot compute start speed.", i_Engine.id,
                 i_Engine.level);
    return 250 * c_FromKmH;
}

// Guns and armaments are appended, not replaced, so o_Data should come with both lists empty.
void EquipAircraft(AircraftSpawnData& o_Data, const InGameAircraft& i_Aircraft) {
    o_Data.aircraftId = i_Aircraft.aircraftId;
    o_Data.skinId = i_Aircraft.skinId.empty() ? "default" : i_Aircraft.skinId;
    o_Data.engineId = i_Aircraft.engine.id;
    o_Data.engineLevel = i_Aircraft.engine.level;
    o_Data.fuselageId = i_Aircraft.fuselage.id;
    o_Data.fuselageLevel = i_Aircraft.fuselage.level;
    o_Data.armorId = i_Aircraft.armor.id;
    o_Data.armorLevel = i_Aircraft.armor.level;
    for (const auto& gun : i_Aircraft.guns) o_Data.guns.push_back({gun.socketId, gun.gunId, gun.level});
    for (const auto& armament : i_Aircraft.armaments)
        o_Data.armaments.push_back({armament.socketId, armament.armamentId, armament.level});
    o_Data.startSpeed = ComputeStartSpeed(i_Aircraft.engine);
}
// Values come in percent and are stored as fractions, 35 as 0.35. Whatever the title data does not
// know, or has a value of zero or less, leaves neither an entry nor modifiers. The changes are
// added behind the modifiers that are already in o_Data.
static void TakeTraits(AircraftSpawnData& o_Data, const InGameAircraft& i_Aircraft, const InGameHangar& i_Hangar) {
    constexpr float c_FromPercent = 0.01f;
    auto take = [&](const std::vector<Effect>& i_Effects, float i_Value, float i_Intensity) {
        for (const auto& change : EffectsUtility::ComputeChanges(i_Effects, i_Value, i_Intensity, i_Hangar))
            o_Data.modifiers.push_back({change.target, change.value});
    };
    for (const InGameAircraft::Trait& trait : i_Aircraft.traits) {
        auto known = GamePlayFab::Get<PTD_AircraftTraits>()->GetEntryById(trait.id);
        if (!known || trait.value <= 0) continue;
        const float value = trait.value * c_FromPercent;
        take(known->effects, value, known->ladder.IntensityOf(value));
        o_Data.traits.push_back({trait.id, value});
    }
    const int tier = AircraftTierUtility::GetAircraftTier(i_Aircraft.aircraftId);
    // An aircraft's tier may have no tree; then all its tier skills are skipped, while its traits
    // still count.
    const auto tree = SkillTreeUtility::GetTree(tier);
    for (const InGameAircraft::Trait& skill : i_Aircraft.tierSkills) {
        const PTD_SkillTree::Node* known = tree ? tree->GetNodeById(skill.id) : nullptr;
        if (!known || skill.value <= 0) continue;
        take(known->effects, skill.value * c_FromPercent, known->ladder.IntensityOf(skill.value));
        o_Data.tierSkills.push_back({tier, skill.id, skill.value * c_FromPercent});
    }
}
std::shared_ptr<AircraftSpawnData> BuildAircraftSpawnData(const Competitor& i_Competitor, int i_AircraftIndex) {
    const CompetitorData& brought = i_Competitor.data;
    // i_AircraftIndex must be a valid position in the competitor's hangar; it is also kept as
    // hangarIndex.
    const InGameAircraft& aircraft = brought.hangar.aircrafts[size_t(i_AircraftIndex)];
    auto data = std::make_shared<AircraftSpawnData>();
    data->playerId = i_Competitor.playerId;
    data->hangarIndex = i_AircraftIndex;
    EquipAircraft(*data, aircraft);
    data->teamName = i_Competitor.team() ? i_Competitor.team()->teamName() : "";
    data->entityHealthRegenMultiplier = 0;
    data->bAi = i_Competitor.bIsAI;
    data->aiSkill = i_Competitor.aiSkill;
    data->aiPerformance = i_Competitor.aiPerformance;
    if (!i_Competitor.bIsAI) { // bots bring none: their skill is set
        for (const InGameActiveModifier& active : brought.activeModifiers) {
            auto modifier = GamePlayFab::Get<PTD_Modifiers>()->GetEntryById(active.modifierId);
            // An unknown modifier or one with amount 0 is left out, so it never reaches the spawn
            // data.
            if (modifier && modifier->amount != 0)
                data->modifiers.push_back({modifier->targetProperty, modifier->amount});
        }
    }
    TakeTraits(*data, aircraft, brought.hangar);
    data->consumables = brought.consumables;
    return data;
}

// Altitude modifiers are summed, not multiplied with each other, and scale only the height above
// the sea. With the sea at 100, a spawn point at 1100 and modifiers of 0.1 and 0.1, the result is
// 100 + 1.2 * 1000 = 1300. Without such modifiers the height stays as it was.
float ComputeLaunchHeight(float i_Height, const AircraftSpawnData& i_Data) {
    float higher = 0;
    for (const auto& modifier : i_Data.modifiers) {
        if (modifier.targetProperty == TargetProperty::AirplaneSpawnAltitude) higher += modifier.modifierValue;
    }
    const float seaLevel = AltimetryManager::envSeaLevelMain();
    return seaLevel + (1 + higher) * (i_Height - seaLevel);
}
AircraftLaunchPlace ComputeLaunchPlace(const Competitor& i_Competitor, const AircraftSpawnData& i_Data) {
    const TeamManager* teams = TeamManager::instance();
    // A missing team manager or a negative team index counts as team 0, so that a launch place can
    // still be looked up.
    const int team = teams ? std::max(teams->GetTeamIndex(i_Competitor.team()), 0) : 0;
    int place = 0;
    // The place within the team comes back through the pointer; a competitor without a team keeps
    // place 0.
    if (i_Competitor.team()) i_Competitor.team()->GetCompetitorByPlayerId(i_Competitor.playerId, &place);
    AircraftLaunchPlace launch;
    if (const AircraftSpawnPoints* points = MapReferences::aircraftSpawnPointsMain())
        points->FindPlace(team, place, launch.position, launch.rotation);
    // Must follow FindPlace, since it raises the height found there; without spawn points it works
    // on the default position.
    launch.position.y = ComputeLaunchHeight(launch.position.y, i_Data);
    return launch;
}

} // namespace game
