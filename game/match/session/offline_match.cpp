#include "game/match/session/offline_match.h"

#include "engine/objects/fields.h"
#include "engine/objects/scenes.h"
#include "engine/random/random.h"
#include "engine/services/device.h"
#include "framework/backend/account.h"
#include "framework/runtime/object_pool.h"
#include "game/common/game_definitions.h"
#include "game/common/mode_assets.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/rules/game_mode_client.h"
#include "game/match/rules/game_mode_maps_utility.h"
#include "game/match/rules/game_mode_master.h"
#include "game/match/rules/parameter_fields.h"
#include "game/match/session/match_modules.h"
#include "game/player/player_documents.h"
#include "game/player/user.h"
#include "game/startup/loading_pages.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/match/game_modes.h"
#include "game/titledata/match/maps.h"

namespace game {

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

// Somebody has to do the work on the ground; where there is none, a fight of bombers would never end.
static std::vector<std::string> SuggestHangar(const std::string& i_GameModeId) {
    if (i_GameModeId == "gm_dogfight" || i_GameModeId == "gm_totaldefense") return {"i16t24", "fumk2"};
    if (i_GameModeId == "gm_annihilation") return {"fumk2", "ju87d1"};
    return {"i16t24", "ju87d1"};
}
static CompetitorDescriptor EnlistPilot(const OfflineMatchSettings& i_Settings, int i_Team, int i_Place) {
    CompetitorDescriptor pilot;
    pilot.bIsAI = !i_Settings.bWithPlayer || i_Team > 0 || i_Place > 0;
    pilot.aiSkill = pilot.aiPerformance = i_Settings.skill[i_Team];
    pilot.data.bWepActive = pilot.data.bEvasiveManeuverActive = true;
    if (pilot.bIsAI) {
        pilot.playerId = SafeFormat("bot_{0}_{1}", i_Team + 1, i_Place + 1);
        pilot.playerName = SafeFormat("Pilot {0}", i_Team * i_Settings.teamSize + i_Place + 1);
    } else {
        pilot.playerId = ZoPlayFabManager::currentUserPlayFabIdMain();
        pilot.data.hangar = BringOwnHangar();
    }
    auto& aircrafts = pilot.data.hangar.aircrafts;
    const auto hangar = i_Settings.hangar.empty() ? SuggestHangar(i_Settings.gameModeId) : i_Settings.hangar;
    while (aircrafts.size() < hangar.size())
        aircrafts.push_back(BringAircraft(*Aircraft::StandardSpawnData(hangar[aircrafts.size()])));
    return pilot;
}
static const GameModeDataAsset* GetModeAsset(const std::string& i_GameModeId) {
    auto mode = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(i_GameModeId);
    return GameDataManager::Get<GameModeDataAsset>(GameData::AssetType::GAME_MODES, mode ? mode->assetKey : "");
}

std::shared_ptr<NC_MatchConfig> MatchPreSetup_GenerateMatchConfig(const OfflineMatchSettings& i_Settings) {
    auto command = std::make_shared<NC_MatchConfig>();
    command->m_GameModeId = i_Settings.gameModeId;
    command->m_GameSeed = Random::Shared().Range(0, INT32_MAX);
    const auto available = GameModeMapsUtility::GetAvailableMapsFor(i_Settings.gameModeId, 0);
    if (!available.maps.empty()) {
        const PTD_GameModeMap& map = *available.maps[size_t(Random::Shared().Range(0, int(available.maps.size())))];
        command->m_MapId = map.mapId;
        command->SetMapTier(map.mapTier);
        command->SetMapVariant(map.mapVariant);
        WriteRules(*command, map);
        const auto land = GamePlayFab::Get<PTD_Maps>()->GetEntryById(map.mapId);
        if (const int conditions = land ? int(land->conditions.size()) : 0)
            command->m_MapCondition = land->conditions[size_t(Random::Shared().Range(0, conditions))];
    }
    const auto* asset = GetModeAsset(i_Settings.gameModeId);
    for (int t = 0; t < (asset && asset->IsPve() ? 1 : 2); ++t) {
        TeamDescriptor& team = command->m_TeamDescriptors.emplace_back();
        team.teamName = "Fleet_" + std::to_string(t + 1);
        for (int i = 0; i < i_Settings.teamSize; ++i) team.competitors.push_back(EnlistPilot(i_Settings, t, i));
    }
    return command;
}
SceneObject* MatchPreSetup_SpawnMatchController(const NC_MatchConfig& i_Command) {
    const auto* asset = GetModeAsset(i_Command.m_GameModeId);
    return Network::InstantiateObjectWithTag(
        "game_mode", asset ? asset->gameModePrefab() : "", {}, {},
        {i_Command.m_GameModeId, i_Command.m_MapId, int32_t(i_Command.mapTier()), int32_t(i_Command.mapVariant())});
}

void OfflineMatch::Visit(Fields& v) {
    v("mode", m_Settings.gameModeId);
    v("teamSize", m_Settings.teamSize);
    v("hangar", m_Settings.hangar);
}
void OfflineMatch::OnStart() {
    const std::string wanted = Device::CommandLineValue("--mode");
    const auto* chosen = ZoGameModulesManager::GetModuleMain<OfflineMatchGameModeModule>(); // in the menu
    if (!wanted.empty())
        m_Settings.gameModeId = wanted;
    else if (chosen && chosen->IsValidConfig())
        m_Settings.gameModeId = chosen->gameModeId;
    StartRoutine(Run());
}
Routine OfflineMatch::Run() {
    while (!GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById("fumk2") ||
           ZoPlayFabManager::currentUserPlayFabIdMain().empty())
        co_await NextFrame{}; // the player is on his way
    if (auto* pools = GetComponent<ZoObjectPoolController>()) pools->LoadAll();

    auto config = MatchPreSetup_GenerateMatchConfig(m_Settings);
    SceneObject* object = MatchPreSetup_SpawnMatchController(*config);
    auto* master = object ? object->GetComponent<GameModeMaster>() : nullptr;
    auto* client = object ? object->GetComponent<GameModeClient>() : nullptr;
    if (!master || !client) {
        Log::Error("There is no game mode '{}'.", m_Settings.gameModeId);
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
    LoadingPages::CloseAll();
    client->onLeaveRequestedEvent().Subscribe(this, &OfflineMatch::OnLeaveRequested);
    while (!client->bGameEndCompleted() && !m_bLeave) co_await NextFrame{};
    Log::Info("GameModeResults: {}", master->mode().results().ToJson().Write());
    // Who came from the menu goes back there.
    Scenes::Load(Device::HasCommandLine("--mode") ? "match" : GameSceneUtility::GetSceneName(GameScene::Client_Menu));
}

} // namespace game

template struct engine::Class<game::OfflineMatch>;
