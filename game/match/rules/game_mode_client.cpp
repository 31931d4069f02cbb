/*
 * Runs the match for the local player as a state machine on top of GameMode. StartGame builds
 * camera and hud and names the first state; from then on OnUpdate puts a pending state in place,
 * runs it with the wishes gathered since the last frame, and then opens or closes the pages to
 * suit. Pages and dialogs don't switch the state themselves: they leave wishes in m_View, and the
 * state's Update answers with the next state. Refusals from the master and the source of the
 * player's last loss reach m_View too, through subscriptions held from OnEnabled to OnDisabled.
 */
#include "game/match/rules/game_mode_client.h"

#include "engine/audio/audio_source.h"
#include "engine/objects/fields.h"
#include "engine/services/device.h"
#include "framework/backend/account.h"
#include "framework/ui/screens/page_manager.h"
#include "game/app/match_modules.h"
#include "game/common/asset_refs.h"
#include "game/common/game_data.h"
#include "game/common/game_definitions.h"
#include "game/common/game_options.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/network/connection_status_tracker.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_machine.h"
#include "game/match/rules/client_states.h"
#include "game/match/rules/game_mode_master.h"
#include "game/match/rules/match_page.h"

namespace game {

// Both are defined here because the unique_ptr needs the complete MatchState to delete it, and the
// header only declares that class.
GameModeClient::GameModeClient() = default;
GameModeClient::~GameModeClient() = default;

// Throws when there is no GameMode beside this component, so callers use the result unchecked.
// OnEnabled and OnDisabled look it up themselves and get by without one.
GameMode& GameModeClient::mode() const {
    GameMode* mode = GetComponent<GameMode>();
    if (!mode) throw MissingReference();
    return *mode;
}
void GameModeClient::Visit(Fields& v) {
    v("camera", m_CameraTemplate);
    v("hud", m_HudTemplate);
}

void GameModeClient::OnCreated() {
    // OnEnabled, OnDisabled and OnUpdate dereference this pointer unchecked, so it has to be set
    // before any of them runs.
    m_Machine = &NetworkMachine::Current();
}
void GameModeClient::OnEnabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Network::SubscribeForCommand(NetworkCommandCallback(this, &GameModeClient::OnRefusal),
                                 NetworkCommandId::AIRCRAFT_REQUEST_REJECT);
    if (auto* game = GetComponent<GameMode>())
        game->onAircraftLostEvent().Subscribe(this, &GameModeClient::OnAircraftLost);
    ZoTimeScaleManager::RegisterProviderMain(this);
}
// Takes back what OnEnabled registered, in reverse order and with the same object and method for
// each subscription.
void GameModeClient::OnDisabled() {
    NetworkMachine::Turn turn(*m_Machine);
    ZoTimeScaleManager::UnregisterProviderMain(this);
    if (auto* game = GetComponent<GameMode>())
        game->onAircraftLostEvent().Unsubscribe(this, &GameModeClient::OnAircraftLost);
    Network::UnsubscribeFromCommand(NetworkCommandCallback(this, &GameModeClient::OnRefusal),
                                    NetworkCommandId::AIRCRAFT_REQUEST_REJECT);
}
void GameModeClient::OnDestroyed() {
    // The state goes first: it was made from this component and m_View, so hud and camera are
    // still there while it ends.
    m_State = nullptr;
    if (m_Hud) Destroy(m_Hud);
    if (m_Camera) Destroy(&m_Camera->object());
}

// --- the session ---

void GameModeClient::SetConnectionStatusTracker(NetworkConnectionStatusTracker* i_Tracker) {
    m_ConnectionStatusTracker = i_Tracker;
}
NetworkConnectionStatusTracker* GameModeClient::connectionStatusTracker() const {
    return m_ConnectionStatusTracker.get();
}
void GameModeClient::Config(GameMode::ConfigPtr i_Command) {
    mode().Config(std::move(i_Command));
}
bool GameModeClient::bConfigCompleted() const {
    return mode().bConfigCompleted();
}
std::vector<std::string> GameModeClient::BuildBundleList() const {
    std::vector<std::string> bundles;
    mode().Bundles(bundles);
    return bundles;
}
void GameModeClient::FullSync_Apply(const NC_FullSync& i_Command) {
    mode().ApplySync(i_Command.m_Timestamp, i_Command.m_CustomGameData);
}
void GameModeClient::StartGame(GameMode::StartPtr i_Command, bool i_bRejoiningGame) {
    // The flag is tested and set in one step, so a second call returns before it could create
    // another hud and camera.
    if (std::exchange(m_bGameStarted, true)) return;
    mode().StartGame(std::move(i_Command), i_bRejoiningGame);
    CreateUi();
    // Only the pending state is chosen here; OnUpdate makes it. Without an aircraft, an empty
    // hangar leads to Spectator, while a player who isn't found gets AircraftSelection.
    const PlayerInstance* player = referencePlayerInstance();
    const Aircraft* aircraft = player ? player->currentAircraft() : nullptr;
    if (aircraft) // his own has waited for him; that of a bot who has replaced him he watches until it falls
        m_NextGameState = aircraft->bIsMine() ? GameState::Fly : GameState::Spectator;
    else
        m_NextGameState = player && player->bIsHangarEmpty() ? GameState::Spectator : GameState::AircraftSelection;
}
void GameModeClient::AbortGame() {
    // Before the start, after the end or on a second call nothing happens, and the time scale
    // stays as it is.
    if (!m_bGameStarted || mode().bGameEnded() || mode().bGameAborted()) return;
    mode().AbortGame();
    SetTimeScale(0);
}
void GameModeClient::NotifyApplicationUnpause(float i_PausedTime) {
    if (!mode().IsGameRunning()) return;
    // The catch-up is capped just past the end of the match: with 12 s remaining, a pause of 30 s
    // adds 12.1 s, while one of 5 s is added in full.
    const float time = std::min(i_PausedTime, mode().remainingGameTime() + 0.1f);
    ZoPhysicsManager::AddSimulationTimeMain(time);
    Log::Info("{:.2f} seconds will be simulated (after {:.2f} seconds paused).", time, i_PausedTime);
}
void GameModeClient::FillResultsModule(GameResultsModule& o_Module) const {
    const auto& start = mode().matchStartCmd();
    const auto& end = mode().matchEndCmd();
    // -1 marks a start or end command that isn't there, for instance when the match was never
    // concluded.
    o_Module.playFabStartTime = start ? start->m_PlayFabStartTime : -1;
    o_Module.playFabEndTime = end ? end->m_PlayFabEndTime : -1;
    o_Module.results = mode().results();
}
bool GameModeClient::IsLocalPlayerWinning() const {
    return referenceTeam() && mode().IsWinning(*referenceTeam());
}

// --- who the player is ---

PlayerInstance* GameModeClient::referencePlayerInstance() const {
    return mode().GetPlayerInstanceByPlayerId(ZoPlayFabManager::currentUserPlayFabIdMain());
}
Team* GameModeClient::referenceTeam() const {
    const PlayerInstance* player = referencePlayerInstance();
    return player ? player->team() : nullptr;
}
float GameModeClient::GetTimeToMatchStart() const {
    const auto& start = mode().matchStartCmd();
    // The time is counted from the start, hence the minus: 5 s before it GetTimeFrom yields -5 and
    // this returns 5. Without a start command the result is 0.
    return start ? -Network::GetTimeFrom(start->m_StartTime) : 0;
}
float GameModeClient::GetTimeToLaunch() const {
    const PlayerInstance* player = referencePlayerInstance();
    return player && mode().maxInHangarTime() > 0 ? player->timeWithoutAircraft : 0;
}

void GameModeClient::AircraftSelection_SelectAircraft(int i_SlotIndex) {
    if (CanChoose(i_SlotIndex)) m_View.selectedAircraftIndex = i_SlotIndex;
}
bool GameModeClient::CanChoose(int i_SlotIndex) const {
    const PlayerInstance* player = referencePlayerInstance();
    // The slot is tested before it serves as an index below; cast to size_t, a negative one such
    // as -1 would become huge.
    if (!player || !player->IsSlotFree(i_SlotIndex)) return false;
    const std::string& id = player->hangar().aircrafts[size_t(i_SlotIndex)].aircraftId;
    return framework::AssetUtility::IsHere(AssetRefUtility::GetBaseAircraftPrefabRef(id).bundle);
}
void GameModeClient::SendAircraftRequest(int i_AircraftIndex) {
    // The old refusal is dropped before asking, so that pages don't take it for the answer to this
    // request.
    m_View.refusal = nullptr;
    // With a master in this process the request is a direct call; otherwise it travels as an event
    // with the client id and the index. With neither master nor NetworkObject it is dropped
    // silently.
    if (GameModeMaster* master = mode().master()) { // it is decided here
        if (PlayerInstance* player = referencePlayerInstance()) master->RequestAircraft(*player, i_AircraftIndex);
    } else if (auto* network = GetComponent<NetworkObject>())
        network->FireEventForMaster(NetworkObjectEventId::AIRCRAFT_REQUEST,
                                    {int32_t(Network::clientId()), int32_t(i_AircraftIndex)});
}
void GameModeClient::PlayAlarm() const {
    if (auto* alarm = GetComponent<AudioSource>()) alarm->Play();
}
void GameModeClient::OnRefusal(const NetworkCommandPtr& i_Command, int, bool) {
    // A command of another type casts to null, which leaves no refusal in the view.
    m_View.refusal = std::dynamic_pointer_cast<const NC_AircraftRequestReject>(i_Command);
}
void GameModeClient::OnAircraftLost(PlayerInstance& i_Player, const EntityHealthDamageSource& i_Source) {
    // The event reports the losses of other players as well; only the player's own may set the
    // destroyer.
    if (&i_Player == referencePlayerInstance()) m_View.destroyer = i_Source;
}

// --- what he sees ---

void GameModeClient::CreateUi() {
    if (SceneObject* camera = m_CameraTemplate ? Instantiate(m_CameraTemplate) : nullptr)
        m_Camera = camera->GetComponentInChildren<VehicleCameraComponent>(true);
    m_Hud = m_HudTemplate ? Instantiate(m_HudTemplate) : nullptr;
    // Without a hud, m_Pages stays empty and m_Dialogs null, so AskWhetherToLeave agrees at once.
    if (!m_Hud) return;
    if (Device::HasCommandLine("--developer") && GameOptions::option_GameUiModeMain() != GameUiMode::Prod)
        Instantiate("ui/match/developer", m_Hud.get());
    m_Dialogs = m_Hud->GetComponentInChildren<UIDialogManager>();
    for (MatchPage* page : m_Hud->GetComponentsInChildren<MatchPage>(true)) {
        page->PostCreated();
        page->SetGameMode(&mode());
        m_Pages.emplace_back(page);
    }
}
void GameModeClient::UpdatePages() {
    for (const auto& page : m_Pages) {
        if (!page) continue;
        // Team, camera and target are handed over before the page is opened, so that it opens with
        // those of this frame.
        page->SetReferenceTeam(referenceTeam());
        page->SetReferenceCamera(m_Camera.get());
        page->SetReferenceGo(GetAircraftTarget());
        // While bLeaving is set every page is closed, whatever IsSeen says.
        if (page->IsSeen(m_GameState, m_View.bInPause) && !m_View.bLeaving)
            ZoNGUIFunctionLibrary::OpenPage(page.get());
        else
            ZoNGUIFunctionLibrary::ClosePage(page.get());
    }
}
void GameModeClient::AskWhetherToLeave(const std::string& i_Texts) {
    if (!m_Dialogs) {
        m_View.wishes.bLeaveConfirmed = true; // nobody to ask
        return;
    }
    const char* message = Network::bOfflineMode() ? "_message_alone" : "_message"; // alone, the match ends with him
    // The keys are built from the prefix: "dialog_leave" gives "dialog_leave_title" and, offline,
    // "dialog_leave_message_alone".
    UIDialogConfig dialog{.title = i_Texts + "_title", .message = i_Texts + message};
    // An answer only sets a wish, which OnUpdate hands to the state with its next Update.
    dialog.AddOption(i_Texts + "_confirm", UIGameDialogOptionStyles::Confirm, false,
                     [this] { m_View.wishes.bLeaveConfirmed = true; });
    dialog.AddOption(i_Texts + "_cancel", UIGameDialogOptionStyles::Cancel, true,
                     [this] { m_View.wishes.bLeaveCanceled = true; });
    m_Dialogs->RequestDialog(std::move(dialog));
}
void GameModeClient::CloseCommonDialog() {
    if (m_Dialogs) m_Dialogs->Clear();
}
void GameModeClient::SetUiAlpha(float i_Alpha) {
    for (const auto& page : m_Pages) {
        // Pages for choosing are left out and keep their alpha.
        if (page && !page->IsForChoosing()) page->SetPageAlpha(Clamp01(i_Alpha));
    }
}
SceneObject* GameModeClient::GetAircraftTarget() const {
    return m_Camera ? m_Camera->targetVehicleGo() : nullptr;
}
void GameModeClient::SetCameraTarget(SceneObject* i_Aircraft, ZoName i_StyleId) {
    // The idle camera of the map is active just when no aircraft is followed.
    if (Camera* idle = MapReferences::idleCameraMain()) idle->object().SetActive(!i_Aircraft);
    if (!m_Camera) return;
    // On a map without an idle camera the vehicle camera stays on even with no target, so that one
    // of the two is active.
    m_Camera->object().SetActive(i_Aircraft || !MapReferences::idleCameraMain());
    auto highlight = [](const SceneObject* i_Object, bool i_bHighlighted) {
        auto* aircraft = i_Object ? i_Object->GetComponent<Aircraft>() : nullptr;
        if (aircraft) aircraft->SetHighlighted(i_bHighlighted);
    };
    if (m_Camera->targetVehicleGo() != i_Aircraft) {
        // The old target is read from the camera, so its highlight must go before
        // SetTargetVehicleGo replaces it.
        highlight(m_Camera->targetVehicleGo(), false);
        const auto* aircraft = i_Aircraft ? i_Aircraft->GetComponent<Aircraft>() : nullptr;
        auto* set =
            aircraft ? GameDataManager::Get<CameraSetDataAsset>(GameData::AssetType::CAMERA_SETS, aircraft->entityId())
                     : nullptr;
        // When no set is found for the aircraft, the camera keeps the styles it had.
        if (set) m_Camera->SetCameraStyles(*set);
        m_Camera->SetTargetVehicleGo(i_Aircraft);
        highlight(i_Aircraft, true);
    }
    // This runs for an unchanged target too, so a call can change just the style. The time of 0
    // asks for no transition.
    if (i_Aircraft) SelectCamera(i_StyleId, 0);
}
void GameModeClient::SelectCamera(ZoName i_StyleId, float i_TransitionTime) {
    if (!m_Camera) return;
    const bool bThere = m_Camera->HasCameraStyle(i_StyleId);
    m_Camera->SelectCameraById(bThere ? i_StyleId : GameData::AssetId::CameraSetEntryId::EXTERNAL, i_TransitionTime);
}

void GameModeClient::OnUpdate() {
    if (!m_bGameStarted || mode().bGameAborted()) return;
    NetworkMachine::Turn turn(*m_Machine);
    // None means that no change is pending, and a state that names itself again isn't rebuilt.
    const GameState next = std::exchange(m_NextGameState, GameState::None);
    if (next != GameState::None && next != m_GameState) {
        m_State = nullptr; // it ends before the next one begins
        // Set before Make, so that gameState() already names the new state while it is being
        // built.
        m_GameState = next;
        m_State = MatchState::Make(next, *this, m_View);
    }
    // The wishes are taken out before Update runs, so one set during Update survives until the
    // next frame. The returned state waits as well: if Fly returns AircraftDestroyed, UpdatePages
    // still works with Fly now, and the switch comes at the next OnUpdate.
    if (m_State) m_NextGameState = m_State->Update(Clock::deltaTime, std::exchange(m_View.wishes, {}));
    UpdatePages();
}

} // namespace game

// This stands outside namespace game because C++ allows an explicit instantiation only in a
// namespace that encloses the template.
template struct engine::Class<game::GameModeClient>;
