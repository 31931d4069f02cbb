/*
 * Leads a match through its stages: configuration, start, physics steps, and an end or an abort.
 * The stored start and end commands are themselves the marks of the stage, which most entry points
 * check first. Configure builds map, rules, players and counting over several frames; afterwards
 * instantiated aircraft are handed to their player instances and taken from them when they are
 * lost. The clock runs locally and is corrected by the state that arrives from the network, while
 * SyncAll carries the full picture to a machine that joins late.
 */
#include "game/match/rules/game_mode.h"

#include "engine/objects/scenes.h"
#include "engine/udp/wire_fields.h"
#include "framework/runtime/localization.h"
#include "game/common/asset_refs.h"
#include "game/match/aircraft/aircraft_animator.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/places/altimetry.h"
#include "game/match/combat/places/map_render.h"
#include "game/match/combat/places/objectives.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/resyncable_fields.h"
#include "game/match/rules/aircraft_launch.h"
#include "game/match/rules/game_mode_client.h"
#include "game/match/rules/game_mode_master.h"
#include "game/match/rules/parameter_fields.h"
#include "game/records/spawn_data.h"
#include "game/startup/map_picture.h"
#include "game/titledata/match/maps.h"

#include <algorithm>
#include <cmath>

namespace game {

GameModeMaster* GameMode::master() const {
    return GetComponent<GameModeMaster>();
}
GameModeClient* GameMode::client() const {
    return GetComponent<GameModeClient>();
}

void GameMode::OnCreated() {
    // Kept from creation, because the steps and callbacks below open a Turn on this machine before
    // they use the static Network calls.
    m_Machine = &NetworkMachine::Current();
}
void GameMode::NetworkAwake(const NetworkValues& i_Params) {
    // A parameter that is not there leaves the member as it was, so a shorter list is valid.
    auto take = [&](size_t i_Index, auto& o_Value) {
        if (i_Index < i_Params.size()) o_Value = i_Params[i_Index].GetIf(o_Value);
    };
    take(0, m_GameModeId);
    take(1, m_MapId);
    take(2, m_MapTier);
    constexpr int32_t c_Highest = 100; // what a tier lacks is looked for in all the ones below it
    m_MapTier = std::clamp(m_MapTier, 0, c_Highest);
    take(3, m_MapVariant);
}
void GameMode::OnEnabled() {
    NetworkMachine::Turn turn(*m_Machine);
    ZoPhysicsManager::RegisterObjectMain(this);
    Network::SubscribeForCommand(NetworkCommandCallback(this, &GameMode::OnMatchEnd), NetworkCommandId::MATCH_END);
    // Four events lead to one handler, as an aircraft can be created on either side. TakeAircraft
    // ignores one that its player already flies.
    Network::on_Server_ObjectInstantiatedEvent().Subscribe(this, &GameMode::OnObjectInstantiated);
    Network::on_Client_ObjectInstantiatedEvent().Subscribe(this, &GameMode::OnObjectInstantiated);
    Network::on_Client_MyObjectInstantiatedByServerEvent().Subscribe(this, &GameMode::OnObjectInstantiated);
    Network::on_Client_NonMineObjectInstantiatedByServerEvent().Subscribe(this, &GameMode::OnObjectInstantiated);
}
void GameMode::OnDisabled() {
    NetworkMachine::Turn turn(*m_Machine);
    ZoPhysicsManager::UnregisterObjectMain(this);
    Network::UnsubscribeFromCommand(NetworkCommandCallback(this, &GameMode::OnMatchEnd), NetworkCommandId::MATCH_END);
    Network::on_Server_ObjectInstantiatedEvent().Unsubscribe(this, &GameMode::OnObjectInstantiated);
    Network::on_Client_ObjectInstantiatedEvent().Unsubscribe(this, &GameMode::OnObjectInstantiated);
    Network::on_Client_MyObjectInstantiatedByServerEvent().Unsubscribe(this, &GameMode::OnObjectInstantiated);
    Network::on_Client_NonMineObjectInstantiatedByServerEvent().Unsubscribe(this, &GameMode::OnObjectInstantiated);
    // A match that is left before its end would otherwise stay subscribed to aircraft and units.
    // After an end or an abort this does nothing more.
    m_Combat.Stop();
}

// --- configuration ---

void GameMode::Config(ConfigPtr i_Command) {
    // Both flags are needed: configuring takes several frames, and a second command may come
    // during them or after.
    if (m_bConfigInProgress || m_bConfigCompleted) return;
    m_MatchConfigCmd = i_Command;
    m_bConfigInProgress = true;
    StartRoutine(Configure(std::move(i_Command)));
}
// Takes the pointer by value, since the routine outlives the call and config refers into the
// command across each wait. For the same reason the empty replacement is static.
Routine GameMode::Configure(ConfigPtr i_Command) {
    static const NC_MatchConfig s_Nothing;
    const NC_MatchConfig& config = i_Command ? *i_Command : s_Nothing;
    Log::Info("[GameMode] GameSeed: {}", config.m_GameSeed);
    MapPicture::Show(config.m_MapId);
    co_await LoadMap(config.m_MapId);
    co_await NextFrame{};
    MapRenderUtility::ApplyCondition(config.m_MapId, config.m_MapCondition);
    // The altimetry has to read the map before its sea level can be handed on to aircraft and
    // objectives.
    AltimetryManager::TakeFromMapMain();
    AircraftManager::SetSeaLevelMain(AltimetryManager::envSeaLevelMain());
    ObjectiveManager::SetSeaLevelMain(AltimetryManager::envSeaLevelMain());
    // Has to come before CreatePlayers, which computes the first waiting time from these rules.
    ReadRules(config, m_MatchRules);
    CreatePlayers(config);
    co_await NextFrame{}; // each of these costs some time, and a loading screen moves meanwhile
    // Needs the teams that CreatePlayers has just filled in.
    if (const TeamManager* teams = TeamManager::instance()) m_Statistics.Setup(*teams);
    m_Combat.Start();
    m_Statistics.Start(m_Combat);
    {
        // The block ends the Turn before the next wait, so that it isn't held while other code
        // runs between the frames.
        NetworkMachine::Turn turn(*m_Machine);
        constexpr float c_Day = 86400;
        // The mode names the length and this keeps it between nothing and a day: 90000 s become
        // 86400.
        m_GameDuration = Clamp(ReadConfig(config), 0, c_Day);
    }
    co_await NextFrame{};
    NetworkMachine::Turn turn(*m_Machine);
    for (const auto& player : m_Players) {
        for (const InGameAircraft& aircraft : player->hangar().aircrafts)
            Network::Pool(BuildAircraftPrefabName(aircraft.aircraftId));
    }
    // Set last: whoever sees the configuration completed finds players, rules and duration in
    // place.
    m_bConfigInProgress = false;
    m_bConfigCompleted = true;
}
// An unknown map or a missing scene ends the routine without loading, and Configure goes on all
// the same.
Routine GameMode::LoadMap(std::string i_MapId) {
    auto map = GamePlayFab::Get<PTD_Maps>()->GetEntryById(i_MapId);
    if (!map || !Scenes::Exists(map->sceneName())) co_return;
    auto load = Scenes::Load(map->sceneName(), true);
    while (!load->bDone) co_await NextFrame{};
    Scenes::SetActive(map->sceneName());
}
void GameMode::CreatePlayers(const NC_MatchConfig& i_Command) {
    auto* teams = TeamManager::instance();
    if (!teams) return;
    teams->Clear();
    for (const TeamDescriptor& team : i_Command.m_TeamDescriptors) teams->AddTeam(Team::Build(team));
    for (int i = 0; i < teams->teamCount(); ++i) {
        Team& team = *teams->GetTeamByIndex(i);
        for (int c = 0; c < team.competitorCount(); ++c) {
            PlayerInstance& player = AddPlayerInstance(*team.GetCompetitorByIndex(c));
            // No wreck is watched before the first flight, so that time is taken off: of 30 s with
            // a death camera of 5 s, 25 remain. A limit of 0 stays 0 instead of turning negative.
            player.timeWithoutAircraft = std::max(maxInHangarTime() - deathCameraTime(), 0.f);
        }
    }
}
PlayerInstance& GameMode::AddPlayerInstance(Competitor& i_Competitor) {
    // Each instance lies in its own allocation, so references to it survive when the vector grows
    // for a wave.
    return *m_Players.emplace_back(std::make_unique<PlayerInstance>(i_Competitor));
}
Routine GameMode::Prepare() {
    co_return;
}

// Compares the aircraft a competitor has with those left to his instance: two players with 4 each,
// of which 3 and 1 are left, have lost 4 together.
int GameMode::ComputeLostAircrafts(const Team& i_Team) const {
    int lost = 0;
    for (const auto& player : m_Players) {
        if (player->team() == &i_Team)
            lost += player->competitor().CalculateNumAircrafts() - player->CalculateNumAircrafts();
    }
    return lost;
}
// A team with pilots drops out when all their hangars are empty; one without pilots counts with an
// empty name. If one of two manned teams is out, count is 1 and lastTeamName is the other, which
// makes it the winner's name.
GameMode::Fleets GameMode::CountFleets() const {
    Fleets fleets;
    const TeamManager* teams = TeamManager::instance();
    for (int i = 0; teams && i < teams->teamCount(); ++i) {
        const Team& team = *teams->GetTeamByIndex(i);
        const bool bHasAircraft = std::any_of(m_Players.begin(), m_Players.end(), [&](const auto& player) {
            return player->team() == &team && !player->bIsHangarEmpty();
        });
        if (!bHasAircraft && team.competitorCount() > 0) continue;
        ++fleets.count;
        fleets.lastTeamName = bHasAircraft ? team.teamName() : "";
    }
    return fleets;
}

// --- from start to end ---

void GameMode::StartGame(StartPtr i_Command, bool i_bSynchronised) {
    if (!i_Command || bGameStarted() || bGameEnded()) return;
    m_MatchStartCmd = std::move(i_Command);
    // The mode prepares itself before the event, so that subscribers find its counts ready.
    OnStarted(i_bSynchronised);
    m_OnGameStartedEvent.Raise();
}
bool GameMode::IsGameReallyStarted(float i_Tolerance) const {
    if (!m_MatchStartCmd) return false;
    NetworkMachine::Turn turn(*m_Machine);
    // The start lies in the future when it is announced, and the time since then is negative until
    // it comes. With a tolerance of 5, the answer is still false 3 s after the start.
    return Network::GetTimeFrom(m_MatchStartCmd->m_StartTime) >= i_Tolerance;
}
void GameMode::OnMatchEnd(const NetworkCommandPtr& i_Command, int, bool) {
    auto command = std::dynamic_pointer_cast<const NC_MatchEnd>(i_Command);
    if (!command || !bGameStarted() || bGameEnded() || bGameAborted()) return;
    // From here on bGameEnded() holds, and a repeated command is dropped by the check above.
    m_MatchEndCmd = command;
    Log::Info("{}", command->ToString());
    // Counting has to stop before the results are made, and these have to exist before subscribers
    // of the end ask for them.
    m_Combat.Stop();
    results(); // now: what falls while the end is being read does not count
    m_OnGameEndedEvent.Raise(end());
}
// Leaves the end command empty and raises no event, so bGameEnded() stays false and code that
// cares must ask bGameAborted() as well.
void GameMode::AbortGame() {
    if (!bGameStarted() || bGameEnded()) return;
    m_bGameAborted = true;
    m_Combat.Stop();
}
GameEnd GameMode::end() const {
    if (!m_MatchEndCmd) return {};
    return {m_MatchEndCmd->m_WinnerTeamName, m_MatchEndCmd->GetParameter<int32_t>(endReasonKey())};
}
// For the mode key "gm-dogfight" this gives "gm-dogfight_endGameReason". Whoever writes the end
// command has to use the same key, or the reason is not found.
std::string GameMode::endReasonKey() const {
    return std::string(modeKey()) + "_endGameReason";
}
bool GameMode::IsWinning(const Team& i_Team) const {
    return WinnerAtTimeExpired() == i_Team.teamName();
}
// With the key "hud_endbattle_{0}_dogfight_", a victory and a reason named Supremacy, the
// description is looked up as "hud_endbattle_victory_dogfight_supremacy". Only the reason's name
// is put into lower case.
EndText GameMode::MakeEndText(const std::string& i_Key, const GameEnd& i_End, bool i_bWon) const {
    const std::string outcome = i_bWon ? "victory" : "defeat";
    return {QLocalization::Get("hud_endbattle_" + outcome),
            QLocalization::Get(SafeFormat(i_Key, outcome) + ToLower(NameOfEnd(i_End.reason)))};
}

// --- players and their aircraft ---

template <class F>
static PlayerInstance* FindPlayer(const std::vector<std::unique_ptr<PlayerInstance>>& i_Players, F i_Is) {
    auto found = std::find_if(i_Players.begin(), i_Players.end(), [&](const auto& player) { return i_Is(*player); });
    return found == i_Players.end() ? nullptr : found->get();
}
PlayerInstance* GameMode::GetPlayerInstanceByPlayerId(std::string_view i_PlayerId) const {
    return FindPlayer(m_Players, [&](const PlayerInstance& p) { return p.playerId() == i_PlayerId; });
}
PlayerInstance* GameMode::GetPlayerInstanceByClientId(int i_ClientId) const {
    // Several competitors may be without a valid client, and such an id must not find the first of
    // them.
    if (!Network::IsValidClientId(i_ClientId)) return nullptr;
    return FindPlayer(m_Players, [&](const PlayerInstance& p) { return p.competitor().networkClientId == i_ClientId; });
}
PlayerInstance* GameMode::GetPlayerInstanceByCompetitor(const Competitor* i_Competitor) const {
    return FindPlayer(m_Players, [&](const PlayerInstance& p) { return &p.competitor() == i_Competitor; });
}
PlayerInstance* GameMode::GetPlayerInstanceByAircraftGo(const SceneObject* i_Aircraft) const {
    // Without this, null would match the first player who has no aircraft at the moment.
    if (!i_Aircraft) return nullptr;
    return FindPlayer(m_Players, [&](const PlayerInstance& p) { return p.currentAircraftGo() == i_Aircraft; });
}

void GameMode::OnObjectInstantiated(const std::string& i_Tag, SceneObject& i_Object) {
    if (i_Tag == c_AircraftTag || i_Tag == c_WaveAircraftTag) TakeAircraft(i_Object);
}
// Finds the player through the spawn data that travels with the object. Without such data, or with
// a player id that is unknown here, the aircraft is left alone.
void GameMode::TakeAircraft(SceneObject& i_Aircraft) {
    auto* object = i_Aircraft.GetComponent<NetworkObject>();
    auto data = object ? object->GetNetworkInstantiateParams<std::shared_ptr<AircraftSpawnData>>(0) : nullptr;
    PlayerInstance* player = data ? GetPlayerInstanceByPlayerId(data->playerId) : nullptr;
    // Also keeps an aircraft that is reported twice from being followed twice and its waiting time
    // from being reset.
    if (!player || player->currentAircraftGo() == &i_Aircraft) return;
    player->SetCurrentAircraft(i_Aircraft, data->hangarIndex);
    player->timeWithoutAircraft = maxInHangarTime(); // for the next time, with the death camera
    const Competitor& pilot = player->competitor();
    std::string name = pilot.playerName.empty() ? pilot.playerId : pilot.playerName;
    if (pilot.waveGroupIndex >= 0) name = "Wave_" + pilot.playerId; // they share their names
    i_Aircraft.SetName("Arf_" + name + "_" + data->aircraftId);
    FollowAircraft(i_Aircraft);
    m_OnAircraftTakenEvent.Raise(*player);
}
void GameMode::FollowAircraft(SceneObject& i_Aircraft) {
    if (auto* health = i_Aircraft.GetComponent<EntityHealth>())
        health->onEntityDestroyedEvent().Subscribe(this, &GameMode::OnAircraftDestroyed);
}
void GameMode::OnAircraftDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                                   const EntityDamagedEventParams&) {
    // A destroyed aircraft has nothing more to tell. If its player has already lost it, the search
    // below finds nobody, and the loss is not raised again.
    i_Health.onEntityDestroyedEvent().Unsubscribe(this, &GameMode::OnAircraftDestroyed);
    if (PlayerInstance* player = GetPlayerInstanceByAircraftGo(&i_Health.object())) LoseAircraft(*player, i_Source);
}
void GameMode::LoseAircraft(PlayerInstance& io_Player, const EntityHealthDamageSource& i_Source) {
    // Comes before the event, so that its subscribers already see the player without this
    // aircraft.
    io_Player.LoseCurrentAircraft();
    m_OnAircraftLostEvent.Raise(io_Player, i_Source);
}

// --- steps ---

void GameMode::PreparePhysics() {
    NetworkMachine::Turn turn(*m_Machine);
    // Goes by index and reads the size anew each time, because a subscriber to the loss may add a
    // player instance, which would invalidate iterators.
    for (size_t i = 0; i < m_Players.size(); ++i) { // or nobody would ever get the next one
        if (m_Players[i]->HasLostSight()) LoseAircraft(*m_Players[i], {});
    }
    if (GameModeMaster* decides = master()) decides->PreparePhysics();
}
void GameMode::PhysicsStep(float i_DeltaTime) {
    if (!bGameStarted() || bGameEnded()) return;
    for (const auto& player : m_Players) player->AddFlightTime(i_DeltaTime);
}
// Advances the clock and the waiting times while the match runs. The master gets its step in any
// case, so it also works before the start and after the end.
void GameMode::PostPhysicsStep(float i_DeltaTime) {
    NetworkMachine::Turn turn(*m_Machine);
    if (IsGameRunning()) {
        const float before = m_GameTimer.current;
        m_GameTimer.Step(i_DeltaTime);
        // If the clock stood at 61.2 and the step draws it back to 61.0, it stays at 61.2 until
        // the target has caught up.
        m_GameTimer.current = std::max(m_GameTimer.current, before); // one that is ahead waits: it never runs backwards
        m_GameTimer.ClampCurrent(0, m_GameDuration);
        for (const auto& player : m_Players) {
            if (!player->HasAircraft())
                player->timeWithoutAircraft = std::max(player->timeWithoutAircraft - i_DeltaTime, 0.f);
        }
        // True when a whole second is passed, as from 61.9 to 62.1; several steps within one
        // second count nothing.
        if (std::floor(before) != std::floor(m_GameTimer.current)) CountLowFlight(); // a second is fine enough
        Step(i_DeltaTime);
    }
    if (GameModeMaster* decides = master()) decides->PostPhysicsStep(i_DeltaTime);
}

// Relies on being called about once per second of the match: the speed in km/h divided by 3.6 is
// the way flown in that second, so 360 km/h add 100 m. The metres go to the player and the
// aircraft he flies.
void GameMode::CountLowFlight() {
    constexpr float c_Low = 100; // m over the ground or the sea
    for (const auto& player : m_Players) {
        const SceneObject* object = player->currentAircraftGo();
        const auto* aircraft = object ? object->GetComponent<Aircraft>() : nullptr;
        if (!aircraft) continue;
        const AircraftReadings now = AircraftReadings::Of(*object);
        if (now.altitude >= c_Low) continue;
        m_Statistics.Credit(aircraft->ownerPlayerId(), aircraft->entityId(),
                            [metres = now.speed / 3.6f](CombatCounts& c) { c.metresLow += metres; });
    }
}

// --- what travels ---

void GameMode::OnStateSerialize(float, bool, NetDataWriter& io_Writer) {
    WireFields fields(io_Writer);
    float time = gameTime();
    fields("gameTime", time);
    State(fields);
}
void GameMode::OnStateDeserialize(float i_PrevTime, float i_CurrentTime, bool, NetDataReader& io_Reader) {
    WireFields fields(io_Reader);
    float time = 0;
    fields("gameTime", time);
    // Read before the check below, so that the reader has moved past this state even when it is
    // dropped.
    State(fields);
    if (i_CurrentTime < i_PrevTime || !bGameStarted() || bGameEnded() || bGameAborted()) return; // read, but no news
    const float delay = Network::GetTimeFrom(i_CurrentTime);
    // A time of 60 s that was 0.2 s on its way gives a target of 60.2. Only the target is set;
    // PostPhysicsStep draws the clock towards it without a jump.
    m_GameTimer.target = time + delay;
    OnState(delay);
}

// One list for both directions, so a change of order or content applies to writer and reader
// alike. The players' entries carry no name here and are matched by their index.
void GameMode::SyncAll(SyncFields& v) {
    m_Statistics.Visit(v);
    // When reading, this is the writer's count, which may be higher than the number of players
    // here.
    const int count = v.Count(playerInstanceCount());
    for (int i = 0; i < count; ++i) {
        if (PlayerInstance* player = GetPlayerInstanceByIndex(i)) {
            player->Sync(v);
        } else { // of nobody we know: read all the same, or everything behind it would shift
            Competitor nobody{CompetitorDescriptor()};
            PlayerInstance(nobody).Sync(v);
        }
    }
    Sync(v);
    float time = gameTime();
    v("gameTime", time);
    // Sets current as well, since a machine that has just joined has no earlier time from which to
    // glide.
    if (v.IsReading()) m_GameTimer.target = m_GameTimer.current = time;
}
void GameMode::ExtractSync(ResyncableData& o_Data) {
    ResyncableDataWriter writer(&o_Data);
    SyncFields fields(writer);
    SyncAll(fields);
}
void GameMode::ApplySync(float i_Timestamp, const ResyncableData& i_Data) {
    NetworkMachine::Turn turn(*m_Machine);
    ResyncableDataReader reader(&i_Data);
    SyncFields fields(reader);
    SyncAll(fields);
    // What was read is already old, and the lines below make up for it. Clocks that differ
    // slightly could give a negative age, which would turn times back.
    const float age = std::max(Network::GetTimeFrom(i_Timestamp), 0.f);
    // A clock read as 100 s with an age of 1.5 s goes on at 101.5, though not beyond the duration.
    m_GameTimer.target = m_GameTimer.current = Clamp(m_GameTimer.current + age, 0, m_GameDuration);
    for (const auto& player : m_Players) {
        player->timeWithoutAircraft = std::max(player->timeWithoutAircraft - age, 0.f);
        player->AddFlightTime(age); // a bot has flown on for him while he loaded
        // An aircraft restored by the sync has not come through TakeAircraft, so its destruction
        // has to be subscribed to here.
        if (player->currentAircraftGo()) FollowAircraft(*player->currentAircraftGo());
    }
    // Comes last, so that the mode finds clock and players already brought up to the present.
    OnSynchronised(age);
}

} // namespace game
