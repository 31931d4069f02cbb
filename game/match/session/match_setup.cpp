/*
 * Turns the chosen mode and tier into a map with its variant, condition and rules, and creates the
 * object that runs the mode from the finished config. MatchPreSetup_ChooseMap writes its result
 * into the command, and MatchPreSetup_SpawnMatchController reads mode, map, tier and variant from
 * there, so it has to come later. The remaining functions supply standard aircraft for people
 * without a hangar and describe a participant for the backend.
 */
#include "game/match/session/match_setup.h"

#include "engine/random/random.h"
#include "framework/runtime/game_modules.h"
#include "game/app/match_modules.h"
#include "game/common/game_definitions.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/rules/game_mode_maps_utility.h"
#include "game/match/rules/parameter_fields.h"
#include "game/match/session/game_fsm_master.h"
#include "game/records/mode_assets.h"
#include "game/titledata/match/game_modes.h"
#include "game/titledata/match/maps.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

const GameModeDataAsset* GetModeAsset(const std::string& i_GameModeId) {
    auto mode = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(i_GameModeId);
    return GameDataManager::Get<GameModeDataAsset>(GameData::AssetType::GAME_MODES, mode ? mode->assetKey : "");
}

// Later choices override earlier ones: the default map, a random available one, the offline
// module's, and last i_Wanted. Only the final choice is checked here, so an invalid i_Wanted leads
// to the default map and not back to the random one.
void MatchPreSetup_ChooseMap(NC_MatchConfig& io_Command, int i_Tier, const std::optional<OfflineMatchMap>& i_Wanted) {
    OfflineMatchMap choice{.mapId = GameFsmMaster::s_DefaultMap, .mapTier = i_Tier};
    const AvailableMaps available = GameModeMapsUtility::GetAvailableMapsFor(io_Command.m_GameModeId, i_Tier);
    if (!available.maps.empty()) {
        const auto& map = available.maps[size_t(Random::Shared().Range(0, int(available.maps.size())))];
        choice = {.mapId = map->mapId, .mapTier = map->mapTier, .mapVariant = map->mapVariant};
    }
    const auto* wanted = ZoGameModulesManager::GetModuleMain<OfflineMatchMapModule>();
    if (Network::bOfflineMode() && wanted && wanted->IsValidConfig()) choice = *wanted;
    if (i_Wanted) choice = *i_Wanted;
    if (!choice.IsValidConfig()) {
        Log::Warning("[GameFsmMaster] Fallback on default map, tier and variant: selected was ({}, {}, {})",
                     choice.mapId, choice.mapTier, choice.mapVariant);
        // The tier asked for is given up as well and becomes 0; only the condition is kept.
        choice = {.mapId = GameFsmMaster::s_DefaultMap, .mapTier = 0, .mapCondition = choice.mapCondition};
    }
    io_Command.m_MapId = choice.mapId;
    io_Command.SetMapTier(choice.mapTier);
    io_Command.SetMapVariant(choice.mapVariant);
    const auto land = GamePlayFab::Get<PTD_Maps>()->GetEntryById(choice.mapId);
    const int conditions = land ? int(land->conditions.size()) : 0;
    // A condition that came with the choice stays. Otherwise one of the map's own is drawn, and a
    // map that is unknown or lists none gets "default".
    if (choice.mapCondition.empty() && conditions)
        choice.mapCondition = land->conditions[size_t(Random::Shared().Range(0, conditions))];
    io_Command.m_MapCondition = choice.mapCondition.empty() ? "default" : choice.mapCondition;
    // The rules are looked up by the tier and variant as the command returns them, so both must
    // have been set above.
    if (const auto rules = GameModeMapsUtility::GetGameModeMap(io_Command.m_GameModeId, choice.mapId,
                                                               io_Command.mapTier(), io_Command.mapVariant()))
        WriteRules(io_Command, *rules);
}
SceneObject* MatchPreSetup_SpawnMatchController(const NC_MatchConfig& i_Command) {
    const auto* asset = GetModeAsset(i_Command.m_GameModeId);
    // The values in the last list travel with the object; their order and types have to match what
    // the receiving side reads.
    return Network::InstantiateObjectWithTag(
        "game_mode", asset ? asset->gameModePrefab() : "", {}, {},
        {i_Command.m_GameModeId, i_Command.m_MapId, int32_t(i_Command.mapTier()), int32_t(i_Command.mapVariant())});
}

Json DescribeParticipant(const CompetitorDescriptor& i_Person) {
    Json participant = Json::Object({{"playerId", i_Person.playerId}});
    // Every kind gets an entry, also one that is switched off, under its stored name with "Data"
    // behind it.
    for (const ConsumableKind& kind : ConsumableKind::All())
        participant.Set(std::string(kind.stored) + "Data",
                        Json::Object({{"active", i_Person.data.consumables[kind.type]}}));
    return participant;
}
// Copies the parts, guns and armaments of the standard spawn data into the form a hangar holds, so
// a guest's aircraft can be treated like an owned one.
InGameAircraft MakeStandardAircraft(const std::string& i_AircraftId) {
    const auto data = Aircraft::StandardSpawnData(i_AircraftId);
    InGameAircraft aircraft;
    aircraft.aircraftId = data->aircraftId;
    aircraft.skinId = PUD_AircraftsSkins::c_DefaultSkin;
    aircraft.availability = 1;
    aircraft.engine = {data->engineId, data->engineLevel};
    aircraft.fuselage = {data->fuselageId, data->fuselageLevel};
    aircraft.armor = {data->armorId, data->armorLevel};
    for (const auto& gun : data->guns) aircraft.guns.push_back({gun.gunId, gun.socketId, gun.level});
    for (const auto& armament : data->armaments)
        aircraft.armaments.push_back({armament.armamentId, armament.armamentSocketId, armament.level});
    return aircraft;
}
// A mode not named here gets the last pair, so the list is never empty.
std::vector<std::string> SuggestHangar(const std::string& i_GameModeId) {
    if (i_GameModeId == "gm_dogfight" || i_GameModeId == "gm_totaldefense") return {"i16t24", "fumk2"};
    if (i_GameModeId == "gm_annihilation") return {"fumk2", "ju87d1"};
    return {"i16t24", "ju87d1"};
}

} // namespace game
