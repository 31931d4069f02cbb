/*
 * Serves a running match step by step, on top of the GameMode component of the same object. Wishes
 * for aircraft come from network events, from bots and from hangar time that has run out, and all
 * go into one queue. PreparePhysics empties it before the physics step, and PostPhysicsStep lets
 * the bots order, looks for silent owners and strayed aircraft, and asks last whether the match is
 * over. Both do nothing unless the mode says that the game is running. The end goes out as a
 * network command, so the mode may not count as ended at once when it is triggered.
 */
#include "game/match/rules/game_mode_master.h"

#include "game/common/game_time.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/aircraft/machine_pilot.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object_manager.h"
#include "game/match/network/network_snapshot.h"
#include "game/match/rules/aircraft_launch.h"
#include "game/match/rules/game_mode_maps_utility.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/match/maps.h"
#include "game/titledata/match/match_rules.h"

namespace game {

// Looked up anew at each call. A missing mode throws here, so the callers use the reference
// without a check.
GameMode& GameModeMaster::mode() const {
    GameMode* mode = GetComponent<GameMode>();
    if (!mode) throw MissingReference();
    return *mode;
}
void GameModeMaster::OnEnabled() {
    // The pair of method and event id must be the same in OnDisabled, or the registration would
    // stay. Without a NetworkObject no requests come by event, but RequestAircraft can still be
    // called directly.
    if (auto* network = GetComponent<NetworkObject>())
        network->RegisterOnEvent(this, &GameModeMaster::OnAircraftRequest, NetworkObjectEventId::AIRCRAFT_REQUEST);
}
void GameModeMaster::OnDisabled() {
    if (auto* network = GetComponent<NetworkObject>())
        network->UnregisterFromEvent(this, &GameModeMaster::OnAircraftRequest, NetworkObjectEventId::AIRCRAFT_REQUEST);
}

// --- before the match ---

void GameModeMaster::Config(GameMode::ConfigPtr i_Command) {
    mode().Config(std::move(i_Command));
}
bool GameModeMaster::bConfigCompleted() const {
    return mode().bConfigCompleted();
}
void GameModeMaster::Setup() {
    // Setup runs over several frames, so one flag covers the time while it runs and the other the
    // time after. A second call in either state changes nothing.
    if (m_bSetupInProgress || m_bSetupCompleted) return;
    m_bSetupInProgress = true;
    StartRoutine(RunSetup());
}
Routine GameModeMaster::RunSetup() {
    ArrangeSpawnPoints();
    co_await NextFrame{};
    co_await mode().Prepare();
    // Reached only when the mode has finished Prepare, so whoever polls bSetupCompleted does not
    // go on to StartGame too early.
    m_bSetupInProgress = false;
    m_bSetupCompleted = true;
}
void GameModeMaster::ArrangeSpawnPoints() const {
    auto map =
        GameModeMapsUtility::GetGameModeMap(mode().gameModeId(), mode().mapId(), mode().mapTier(), mode().mapVariant());
    AircraftSpawnPoints* points = MapReferences::aircraftSpawnPointsMain();
    if (!map || !points) return;
    // The team number is also the index into the teams of the map, so both must be in the same
    // order.
    for (int team = 0; team < int(std::size(map->teams)); ++team) {
        auto layout = GamePlayFab::Get<PTD_SpawnPointsLayouts>()->GetEntryById(map->teams[team].layout);
        points->Arrange(team, map->teams[team].root, MapReferences::mapCenterMain(), layout.get());
    }
}
void GameModeMaster::StartGame(GameMode::StartPtr i_Command) {
    if (m_bGameStarted || mode().bGameEnded()) return;
    m_bGameStarted = true;
    mode().StartGame(std::move(i_Command));
    // The list is made from the players that the mode has once StartGame returns. Each bot gets an
    // AircraftOrder of its own, which PostPhysicsStep moves on.
    m_Bots.clear();
    for (const auto& player : mode().players()) {
        if (player->competitor().bIsAI) m_Bots.emplace_back(player.get(), AircraftOrder(*player, mode()));
    }
}

// --- who comes and goes ---

void GameModeMaster::NotifyPlayerConnectionState(const std::string& i_PlayerId, bool i_bConnected, int i_ClientId) {
    PlayerInstance* player = mode().GetPlayerInstanceByPlayerId(i_PlayerId);
    if (!player || mode().bGameEnded()) return;
    // Only who still had something to fly counts as having left: a player who disconnects with an
    // empty hangar keeps false. A connection sets it back to false in any case.
    player->bHasLeftGame = !i_bConnected && !player->bIsHangarEmpty();
    // A call without a client id, which is the default, leaves the known id as it was.
    if (i_bConnected && Network::IsValidClientId(i_ClientId)) player->competitor().networkClientId = i_ClientId;
}
void GameModeMaster::NotifyPlayerAway(const std::string& i_PlayerId, bool i_bAway) {
    PlayerInstance* player = mode().GetPlayerInstanceByPlayerId(i_PlayerId);
    // Repeating the same state stops here, so it cannot set the silence back again and again.
    if (!player || player->bIsAway == i_bAway) return;
    player->bIsAway = i_bAway;
    player->silence = {};
    if (SceneObject* aircraft = player->currentAircraftGo()) ChoosePilot(*player, *aircraft);
}
// The network object and the machine pilot are told together, from one answer, so that they agree
// on who flies. Call it whenever something changes that answer, and for each new aircraft.
void GameModeMaster::ChoosePilot(const PlayerInstance& i_Player, SceneObject& i_Aircraft) const {
    const bool bBot = i_Player.IsFlownByBot();
    if (auto* object = i_Aircraft.GetComponent<NetworkObject>()) object->SetOwnerAway(bBot);
    if (auto* ai = i_Aircraft.GetComponent<MachinePilot>()) ai->SetAiMode(bBot ? AiMode::TeamAgent : AiMode::Disabled);
}
void GameModeMaster::FullSync_Extract(NC_FullSync& io_Command) const {
    // Everything that was instantiated for the match, but for the wrecks; the mode's own object has its place.
    for (int i = 0; i < NetworkObject::networkObjectCount(); ++i) {
        NetworkObject* object = NetworkObject::Get(i);
        if (!object || object == GetComponent<NetworkObject>() || object->object().IsBeingDestroyed()) continue;
        if (!object->bIsRuntimeInstantiated()) continue;
        if (object->GetComponent<Aircraft>() && !EntityHealth::IsAlive(&object->object())) continue;
        io_Command.m_CustomGameSnapshots.push_back(object->CreateSnapshot());
    }
    mode().ExtractSync(io_Command.m_CustomGameData);
}

// --- aircraft ---

void GameModeMaster::OnAircraftRequest(const NetworkObjectEvent& i_Event) {
    // The event carries the client id first and the index of the aircraft second. A missing index
    // becomes -1, which ProcessAircraftRequest drops without an answer.
    const int client = i_Event.Get<int32_t>(0, Network::INVALID_CLIENT_ID);
    // A remote sender can ask only for his own client id, while a local event may name another.
    if (!i_Event.bIsLocal && client != i_Event.sender) return; // for somebody else
    if (PlayerInstance* player = mode().GetPlayerInstanceByClientId(client))
        RequestAircraft(*player, i_Event.Get<int32_t>(1, -1));
}
void GameModeMaster::RequestAircraft(PlayerInstance& i_Player, int i_AircraftIndex) {
    m_AircraftRequests.push_back({&i_Player, i_AircraftIndex});
}
void GameModeMaster::Refuse(const PlayerInstance& i_Player, int i_AircraftIndex, const std::string& i_AircraftId,
                            Reason i_Reason) {
    // A player without a valid client id, such as a bot, has nobody to tell, so his refusal passes
    // silently.
    const int client = i_Player.competitor().networkClientId;
    if (Network::IsValidClientId(client))
        Network::SendCommandTo(client,
                               std::make_shared<NC_AircraftRequestReject>(i_AircraftIndex, i_AircraftId, i_Reason));
}
// The checks are made when the request is served, not when it is queued, because the state may
// have changed in between. If one player has two requests waiting, the first gives him an aircraft
// and the second ends with AircraftAlreadyPresent. The refusals carry an aircraft id only from the
// point where the slot has led to one.
void GameModeMaster::ProcessAircraftRequest(PlayerInstance& i_Player, int i_Index) {
    if (i_Index < 0) return;
    const Competitor& competitor = i_Player.competitor();
    if (i_Player.HasAircraft()) return Refuse(i_Player, i_Index, "", Reason::AircraftAlreadyPresent);
    if (!i_Player.IsSlotFree(i_Index)) return Refuse(i_Player, i_Index, "", Reason::SelectedSlotNotAvailable);
    if (i_Player.hangar().aircrafts.empty()) return Refuse(i_Player, i_Index, "", Reason::HangarNotPresent);
    const InGameAircraft* aircraft = i_Player.hangar().GetAircraftByIndex(i_Index);
    if (!aircraft) return Refuse(i_Player, i_Index, "", Reason::SelectedSlotInvalidData);
    const std::string& id = aircraft->aircraftId;
    // The aircraft must be known to both tables; an entry in one of them is not enough.
    if (!GamePlayFab::Get<PTD_AircraftsMatch>()->GetEntryById(id) ||
        !GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(id))
        return Refuse(i_Player, i_Index, id, Reason::AircraftNotFound);

    // The order matters: the place is computed from the spawn data, and the same data then goes
    // along with the new object.
    auto data = BuildAircraftSpawnData(competitor, i_Index);
    const AircraftLaunchPlace place = ComputeLaunchPlace(competitor, *data);
    const std::string prefab = BuildAircraftPrefabName(id);
    // Its player instance has it when this returns: see GameMode::TakeAircraft.
    const bool bHasClient = Network::IsValidClientId(competitor.networkClientId);
    SceneObject* made = bHasClient ? Network::InstantiateObjectFor(competitor.networkClientId, GameMode::c_AircraftTag,
                                                                   prefab, place.position, place.rotation, {data})
                                   : Network::InstantiateObjectWithTag(GameMode::c_AircraftTag, prefab, place.position,
                                                                       place.rotation, {data});
    if (!made) return Refuse(i_Player, i_Index, id, Reason::AircraftInstantiationError);
    i_Player.silence = {}; // he has a moment to take the stick
    // A player who is away may get an aircraft too, so who flies it is decided at once and not at
    // the next change.
    ChoosePilot(i_Player, *made);
}

void GameModeMaster::LaunchWhoWaitsTooLong() {
    // A limit of zero or less switches the forced launch off.
    if (mode().maxInHangarTime() <= 0) return;
    for (const auto& player : mode().players()) {
        if (player->HasAircraft() || player->timeWithoutAircraft > 0) continue;
        // A negative slot means that he has none left to launch from, and he is passed over.
        const int slot = player->ComputeRandomAvailableSlotIndex();
        if (slot >= 0) RequestAircraft(*player, slot);
    }
}

void GameModeMaster::ReplaceWhoIsSilent(float i_DeltaTime) {
    const auto* objects = NetworkMachine::Current().objectManager.get();
    if (!Network::bIsServer() || !objects) return; // who plays alone stands still together with his match
    for (const auto& player : mode().players()) {
        SceneObject* aircraft = player->currentAircraftGo();
        if (!aircraft || player->competitor().bIsAI) continue;
        PlayerInstance::Silence& silence = player->silence;
        const bool bWasSilent = silence.bTooLong();
        const float lastWord = objects->WhenOwnerSpoke(NetworkObject::GetId(aircraft));
        // The exchange stores the new time and compares the old one with it. If the owner last
        // spoke at 12.5 and that stays so, each step of 0.02 adds 0.02 to the silence; as soon as
        // it reads 12.6, the silence is 0 again.
        silence.time = std::exchange(silence.lastWord, lastWord) == lastWord ? silence.time + i_DeltaTime : 0;
        // Only the crossing of the limit matters, in either direction: once when a bot takes over,
        // once when the owner is heard again.
        if (silence.bTooLong() != bWasSilent) ChoosePilot(*player, *aircraft);
    }
}

void GameModeMaster::PreparePhysics() {
    if (!mode().IsGameRunning()) return;
    // Comes before the queue is emptied, so a forced launch is served in this same step. A request
    // that the player made himself stands ahead of it and wins.
    LaunchWhoWaitsTooLong();
    // The entry is removed only after it was served, because the loop body holds a reference to
    // it. Requests made while the game is not running stay in the queue.
    for (; !m_AircraftRequests.empty(); m_AircraftRequests.pop_front()) {
        const AircraftRequest& request = m_AircraftRequests.front();
        if (request.player) ProcessAircraftRequest(*request.player, request.aircraftIndex);
    }
}
void GameModeMaster::PostPhysicsStep(float i_DeltaTime) {
    if (!mode().IsGameRunning()) return;
    for (auto& [player, order] : m_Bots) {
        // The order moves on only while the bot has no aircraft. A negative slot means that it
        // asks for nothing in this step.
        if (!player || player->HasAircraft()) continue;
        const int slot = order.Step(*player, i_DeltaTime);
        if (slot >= 0) RequestAircraft(*player, slot);
    }
    ReplaceWhoIsSilent(i_DeltaTime);
    CheckCombatArea();
    CheckEnd();
}

// --- the rules ---

// Far below the middle of the map there is nothing: only the sky has a limit.
void GameModeMaster::CheckCombatArea() {
    const auto* settings = GamePlayFab::Get<PTD_GameplaySettings>();
    if (!settings) return;
    constexpr float c_Limit = 1.15f; // long after the player was warned and flown back
    const Vector3 center = MapReferences::mapCenterMain();
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        Aircraft* aircraft = AircraftManager::GetAircraftMain(i);
        if (!aircraft) continue;
        const Vector3 way = aircraft->transform().position() - center;
        // The area is an upright cylinder around the middle of the map. With a horizontal limit of
        // 1000, an aircraft is lost beyond 1150; the height is compared with its sign, so one
        // below the middle passes that test.
        if (way.y <= settings->maxDistanceFromCombatY * c_Limit &&
            way.xz().magnitude() <= settings->maxDistanceFromCombatXZ * c_Limit)
            continue;
        auto* health = aircraft->GetComponent<EntityHealth>();
        if (!health)
            Network::DestroyObject(&aircraft->object());
        else if (health->bIsAlive())
            health->AddDamage(
                EntityHealthUtils::BuildDamage("", 2 * health->totalHealth(), DamageType::Generic, {}, Vector3::Up()));
    }
}
void GameModeMaster::CheckEnd() {
    if (m_bGameEndTriggered) return;
    std::optional<GameEnd> end = mode().CheckEnd();
    // The mode's own end comes first; the clock is asked only when the mode sees none.
    if (!end && mode().remainingGameTime() <= 0) {
        end = GameEnd{mode().WinnerAtTimeExpired(), GameMode::c_TimeExpired};
        const TeamManager* teams = TeamManager::instance();
        // A match that runs out of time must name a winner, so the first team stands in when the
        // mode gives an empty name.
        if (end->winnerTeamName.empty() && teams && teams->teamCount() > 0) {
            Log::Error("[MatchControllerMaster] Cannot find a winner team.");
            end->winnerTeamName = teams->GetTeamByIndex(0)->teamName();
        }
    }
    if (end) TriggerEndGame(*end);
}
void GameModeMaster::TriggerEndGame(const GameEnd& i_End) {
    if (!mode().bGameStarted() || mode().bGameEnded()) return;
    // The flag bridges the time between sending the command and the moment when the mode counts as
    // ended. It is set after the check above, so a call before the start does not use up the only
    // end.
    if (std::exchange(m_bGameEndTriggered, true))
        return Log::Warning("[GameModeMaster] TriggerEndGame called twice. Skipped this.");
    auto command = std::make_shared<NC_MatchEnd>();
    command->m_WinnerTeamName = i_End.winnerTeamName;
    command->SetParameter(mode().endReasonKey(), i_End.reason);
    // Two clocks: the server time is what the played time is computed from, and the other is the
    // calendar time in Unix seconds.
    command->m_EndTime = Network::serverTime();
    command->m_PlayFabEndTime = GameTime::utcNowMain().unixSeconds();
    Network::SendCommand(command, true);
}

} // namespace game

template struct engine::Class<game::GameModeMaster>;
