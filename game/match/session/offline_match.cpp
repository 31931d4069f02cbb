#include "game/match/session/offline_match.h"

#include "engine/objects/fields.h"
#include "engine/objects/scenes.h"
#include "engine/random/random.h"
#include "engine/services/device.h"
#include "framework/backend/account.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/object_pool.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/common/game_definitions.h"
#include "game/common/mode_assets.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/cameras/camera_manager.h"
#include "game/match/rules/game_mode_client.h"
#include "game/match/rules/game_mode_maps_utility.h"
#include "game/match/rules/game_mode_master.h"
#include "game/match/rules/parameter_fields.h"
#include "game/player/player_documents.h"
#include "game/player/user.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/match/game_modes.h"

namespace game {

void OfflineMatch::Visit(Fields& v) {
    v("mode", m_GameModeId);
    v("teamSize", m_TeamSize);
    v("hangar", m_Hangar);
}
void OfflineMatch::OnStart() {
    const std::string wanted = Device::CommandLineValue("--mode");
    if (!wanted.empty()) m_GameModeId = wanted;
    StartRoutine(Run());
}

static InGameAircraft BringAircraft(const AircraftEquip& i_Equip) {
    InGameAircraft aircraft;
    aircraft.aircraftId = i_Equip.id;
    aircraft.availability = 1;
    aircraft.engine = {i_Equip.engine.id, i_Equip.engine.level};
    aircraft.fuselage = {i_Equip.fuselage.id, i_Equip.fuselage.level};
    aircraft.armor = {i_Equip.armor.id, i_Equip.armor.level};
    for (const auto& gun : i_Equip.guns) aircraft.guns.push_back({gun.id, gun.socket, gun.level});
    for (const auto& armament : i_Equip.armaments)
        aircraft.armaments.push_back({armament.id, armament.socket, armament.level});
    return aircraft;
}
static InGameAircraft BringAircraft(const AircraftSpawnData& i_Data) {
    InGameAircraft aircraft;
    aircraft.aircraftId = i_Data.aircraftId;
    aircraft.availability = 1;
    aircraft.engine = {i_Data.engineId, i_Data.engineLevel};
    aircraft.fuselage = {i_Data.fuselageId, i_Data.fuselageLevel};
    aircraft.armor = {i_Data.armorId, i_Data.armorLevel};
    for (const auto& gun : i_Data.guns) aircraft.guns.push_back({gun.gunId, gun.socketId, gun.level});
    for (const auto& armament : i_Data.armaments)
        aircraft.armaments.push_back({armament.armamentId, armament.armamentSocketId, armament.level});
    return aircraft;
}
static InGameHangar BringOwnHangar() {
    InGameHangar hangar;
    if (auto* slots = GamePlayFab::Get<PUD_Hangar>()) {
        for (const auto& slot : *slots) {
            const PUD_AircraftEquip* equip = slot->aircraft.empty() ? nullptr : User::GetAircraftEquip(slot->aircraft);
            if (equip) hangar.aircrafts.push_back(BringAircraft(equip->record()));
        }
    }
    return hangar;
}

std::shared_ptr<NC_MatchConfig> OfflineMatch::MatchPreSetup_GenerateMatchConfig(const std::string& i_GameModeId) const {
    auto command = std::make_shared<NC_MatchConfig>();
    command->m_GameModeId = i_GameModeId;
    command->m_GameSeed = Random::Shared().Range(0, INT32_MAX);
    const auto available = GameModeMapsUtility::GetAvailableMapsFor(i_GameModeId, 0);
    if (!available.maps.empty()) {
        const PTD_GameModeMap& map = *available.maps[size_t(Random::Shared().Range(0, int(available.maps.size())))];
        command->m_MapId = map.mapId;
        command->SetMapTier(map.mapTier);
        command->SetMapVariant(map.mapVariant);
        WriteRules(*command, map);
    }
    for (int t = 0; t < 2; ++t) {
        TeamDescriptor& team = command->m_TeamDescriptors.emplace_back();
        team.teamName = "Fleet_" + std::to_string(t + 1);
        for (int i = 0; i < m_TeamSize; ++i) {
            CompetitorDescriptor& pilot = team.competitors.emplace_back();
            pilot.bIsAI = t > 0 || i > 0;
            pilot.playerId =
                pilot.bIsAI ? SafeFormat("bot_{0}_{1}", t + 1, i + 1) : ZoPlayFabManager::currentUserPlayFabIdMain();
            pilot.playerName = pilot.bIsAI ? SafeFormat("Pilot {0}", t * m_TeamSize + i + 1) : "";
            pilot.aiSkill = pilot.aiPerformance = 0.5f;
            pilot.data.bWepActive = pilot.data.bEvasiveManeuverActive = true;
            if (!pilot.bIsAI) pilot.data.hangar = BringOwnHangar();
            for (size_t slot = 0; slot < m_Hangar.size() && pilot.data.hangar.aircrafts.size() < m_Hangar.size();
                 ++slot)
                pilot.data.hangar.aircrafts.push_back(BringAircraft(*Aircraft::StandardSpawnData(m_Hangar[slot])));
        }
    }
    return command;
}
SceneObject* OfflineMatch::MatchPreSetup_SpawnMatchController(const NC_MatchConfig& i_Command) {
    auto mode = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(i_Command.m_GameModeId);
    auto* asset = GameDataManager::Get<GameModeDataAsset>(GameData::AssetType::GAME_MODES, mode ? mode->assetKey : "");
    return Network::InstantiateObjectWithTag(
        "game_mode", asset ? asset->gameModePrefab() : "", {}, {},
        {i_Command.m_GameModeId, i_Command.m_MapId, int32_t(i_Command.mapTier()), int32_t(i_Command.mapVariant())});
}

Routine OfflineMatch::Run() {
    while (!GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById("fumk2") ||
           ZoPlayFabManager::currentUserPlayFabIdMain().empty())
        co_await NextFrame{}; // the player is on his way
    if (auto* pools = GetComponent<ZoObjectPoolController>()) pools->LoadAll();

    auto config = MatchPreSetup_GenerateMatchConfig(m_GameModeId);
    SceneObject* object = MatchPreSetup_SpawnMatchController(*config);
    auto* master = object ? object->GetComponent<GameModeMaster>() : nullptr;
    auto* client = object ? object->GetComponent<GameModeClient>() : nullptr;
    if (!master || !client) {
        Log::Error("There is no game mode '{}'.", m_GameModeId);
        co_return;
    }
    master->Config(config);
    while (!master->bConfigCompleted()) co_await NextFrame{};
    master->Setup();
    while (!master->bSetupCompleted()) co_await NextFrame{};

    auto start = std::make_shared<NC_MatchStart>();
    start->m_StartTime = Network::serverTime() + 3;
    start->m_PlayFabStartTime = DateTime::UtcNow().unixSeconds() + 3;
    master->StartGame(start);
    client->StartGame(start);
    client->onLeaveRequestedEvent().Subscribe(this, &OfflineMatch::OnLeaveRequested);
    while (!client->bGameEndCompleted() && !m_bLeave) co_await NextFrame{};
    Log::Info("GameModeResults: {}", master->mode().results().ToJson().Write());
    Scenes::Load("match");
}

} // namespace game

template struct engine::Class<game::OfflineMatch>;
