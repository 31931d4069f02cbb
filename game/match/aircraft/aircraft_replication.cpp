/*
 * Carries an aircraft between peers in three streams: its motion for those who watch, the pilot's
 * input for the server, and the server's settled state for the pilot. A watcher carries the motion
 * on as a target and steers the body to it. The server buffers late input and flies the frames
 * since then again. The pilot's side corrects its history with the server's frame, flies a second
 * body from there to the present, and steers the live one towards it in each step. They all build
 * on the frame count and the histories of AircraftPhysics.
 */
#include "game/match/aircraft/aircraft_replication.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/match/combat/physics_clock.h"
#include "game/match/combat/places/altimetry.h"
#include "game/match/network/network_object.h"
#include "game/titledata/client_settings.h"

template struct engine::Class<game::AircraftNetworkObserverComponent>;
template struct engine::Class<game::AircraftNetworkObserverComponentClient>;
template struct engine::Class<game::AircraftNetworkObserverComponentServer>;

namespace game {

// Frames that no honest peer is ahead by: two seconds.
static constexpr int c_FarAhead = 100;
static constexpr int c_Patience = 30; // updates, three seconds
// Seconds that a motion is carried on at most: what is older is lost, and would cost a time stamp's sender nothing.
static constexpr float c_LongestEvolution = 1;

// An aircraft can lack either component, which is why the methods below test for them. The tuning
// called last is that of the concrete observer.
void AircraftObserver::OnCreated() {
    m_NetObject = GetComponentInParent<NetworkObject>(true);
    m_Physics = GetComponentInParent<AircraftPhysics>(true);
    ApplyRemoteTuning();
}
static const auto& Tuning() {
    return GamePlayFab::Get<PTD_ClientSettings>()->networkSettings.networkingSettings;
}
// Shared by the two observers that steer towards a target.
static void Tune(Reconciliation& o_Reconciliation,
                 const ClientSettings::NetworkSettings::NetworkingSettings::Reconciliation& i_Tuning) {
    i_Tuning.bLinearReconciliationWithVelocity.ApplyTo(o_Reconciliation.bLinearWithVelocity);
    i_Tuning.linearReconciliationTime.ApplyTo(o_Reconciliation.linearTime);
    i_Tuning.linearReconciliationInterpolationFactor.ApplyTo(o_Reconciliation.linearFactor);
    i_Tuning.bAngularReconciliationWithVelocity.ApplyTo(o_Reconciliation.bAngularWithVelocity);
    i_Tuning.bAngularReconciliationUseShortestArc.ApplyTo(o_Reconciliation.bAngularUseShortestArc);
    i_Tuning.angularReconciliationTime.ApplyTo(o_Reconciliation.angularTime);
    i_Tuning.angularReconciliationInterpolationFactor.ApplyTo(o_Reconciliation.angularFactor);
}
bool AircraftObserver::IsOwnedBy(int i_ClientId) const {
    // Without a network object it is owned by no client.
    return m_NetObject && m_NetObject->IsOwnedBy(i_ClientId);
}
bool AircraftObserver::IsLost(const AircraftValues& i_State) {
    return i_State.inputExtra.damages.IsLost();
}

// The body that is flown here, at another time: its mass and shape, but that motion.
static void PlaceBody(DynamicBody& o_Body, const IRigidbody& i_Live, const BodyState& i_Then) {
    // Copy brings mass and shape along with the live motion; the motion is then replaced by the
    // earlier one.
    o_Body.Copy(i_Live);
    BodyState state = i_Live.state();
    state.position = i_Then.position;
    state.rotation = i_Then.rotation;
    state.velocity = i_Then.velocity;
    state.angularVelocity = i_Then.angularVelocity;
    // Forces now waiting on the live body belong to the present and must not push the body of
    // another time.
    state.force = state.torque = {};
    o_Body.SetState(state);
}

// --- What others see

void AircraftNetworkObserverComponent::Visit(Fields& v) {
    v("smoothReconciliation", bSmoothReconciliation);
    v("teleportDistance", teleportDistance);
    reconciliation.Visit(v);
}
void AircraftNetworkObserverComponent::ApplyRemoteTuning() {
    const auto& tuning = Tuning().aircraftNetworkObserverComponentSettings;
    tuning.bSmoothReconciliation.ApplyTo(bSmoothReconciliation);
    tuning.teleportDistance.ApplyTo(teleportDistance);
    Tune(reconciliation, tuning);
}
bool AircraftNetworkObserverComponent::ConcernsClient(int i_ClientId) const {
    // The exact opposite of the condition in AircraftNetworkObserverComponentServer, so a client
    // gets either this motion or the server's full state, never both.
    return !IsOwnedBy(i_ClientId) && !GameNetwork::bClientSimulateEverything();
}
void AircraftNetworkObserverComponent::OnStateSerialize(float, bool, NetDataWriter& w) {
    if (m_Physics)
        w(BodyMotion::Of(m_Physics->aircraftRigidBody()), m_Physics->aircraftState().simulation.actualThrottle);
}
void AircraftNetworkObserverComponent::OnStateDeserialize(float i_PrevTime, float i_CurrentTime, bool,
                                                          NetDataReader& r) {
    BodyMotion motion;
    float throttle;
    r(motion, throttle);
    // Comes after the reading, so that the reader stands behind this record even when it is
    // dropped: older than the one before, for one's own aircraft, or on the server.
    if (i_CurrentTime < i_PrevTime || !m_Physics || IsMine() || Network::bIsServer()) return;
    m_Target = AircraftKinematicState(motion);
    // The motion is as old as its journey, so it is carried on to the present: 0.08 s for one sent
    // 0.08 s ago, nothing for a time stamp in the future, one second at most. What Evolve returns
    // is added to the time of the next step.
    m_TargetEvolutionTime = m_Target.Evolve(Clamp(Network::GetTimeFrom(i_CurrentTime), 0.f, c_LongestEvolution),
                                            ZoPhysicsManager::stepTime());
    // Without smoothing the body takes the motion at once, and PhysicsStep has no target to
    // follow.
    m_bTargetValid = bSmoothReconciliation;
    if (!bSmoothReconciliation) m_Target.motion().ApplyTo(m_Physics->aircraftRigidBody());
    m_Physics->aircraftState().SetActualThrottle(throttle);
}
void AircraftNetworkObserverComponent::PhysicsStep(float i_DeltaTime) {
    if (!m_bTargetValid || !m_Physics) return;
    // The target moves on first, so the body is steered to where it should be after this step and
    // does not trail behind.
    m_TargetEvolutionTime = m_Target.Evolve(m_TargetEvolutionTime + i_DeltaTime, i_DeltaTime);
    BodyMotion applied = BodyMotion::Of(m_Physics->aircraftRigidBody());
    // A wreck, or a body further off than teleportDistance, is put on the target outright; a
    // nearer one is steered there bit by bit.
    if (IsLost(m_Physics->aircraftState()) || Distance(applied.position, m_Target.motion().position) > teleportDistance)
        applied = m_Target.motion();
    else
        reconciliation.Steer(applied, m_Target.motion());
    applied.ApplyTo(m_Physics->aircraftRigidBody());
}

// --- What the pilot does

void AircraftNetworkObserverComponentClient::Visit(Fields& v) {
    v("maximumFrameToSend", maximumFrameToSend);
}
void AircraftNetworkObserverComponentClient::ApplyRemoteTuning() {
    Tuning().aircraftNetworkObserverComponentClientSettings.maximumFrameToSend.ApplyTo(maximumFrameToSend);
}
void AircraftNetworkObserverComponentClient::OnStateSerialize(float, bool, NetDataWriter& w) {
    if (!m_Physics) return;
    AircraftPhysicsHistory& history = m_Physics->history();
    // With maximumFrameToSend set, the same number of latest frames goes out each time, so a frame
    // lost on the way comes again with the next update. Otherwise only those flown since the last
    // sending are written.
    int count =
        maximumFrameToSend >= 1 ? maximumFrameToSend : std::max(0, m_Physics->simulatedFrames() - m_LastSentFrame);
    w(int32_t(count));
    // Takes the last places of the buffer: 5 of 256 are the indices 251 to 255.
    for (int i = history.bufferSize() - count; i < history.bufferSize(); ++i) {
        const auto* entry = history.GetEntryByIndex(i);
        // A place without an entry is sent as -1, and no input follows it; the reader skips by the
        // same rule.
        w(int32_t(entry ? entry->frameIndex : -1));
        if (!entry) continue;
        w(entry->aircraftState.input.control, entry->aircraftState.input.throttle);
        m_LastSentFrame = std::max(m_LastSentFrame, int(entry->frameIndex));
    }
}
void AircraftNetworkObserverComponentClient::OnStateDeserialize(float, float, bool, NetDataReader& r) {
    if (!m_Physics) throw WireError("input for an aircraft that does not fly");
    // Input older than the window is too late: at frame 100 with a window of 10 the oldest that
    // counts is 91. A window of 0 gives 101, so only input for steps to come is taken; a negative
    // one lets everything from frame 0 count.
    const int now = m_Physics->simulatedFrames(), window = GameNetwork::rollbackWindow(),
              oldest = window >= 0 ? now - window + 1 : 0;
    struct Record {
        int32_t frame;
        AircraftValues::Input input;
    } records[256];
    // The smallest record is a lone frame number, so its size is the least that each announced
    // record must take up.
    const size_t count = r.GetCount(sizeof(int32_t));
    if (count > std::size(records)) throw WireError("more input than an aircraft remembers");
    for (size_t i = 0; i < count; ++i) { // all of it is read and looked at before any of it counts
        r(records[i].frame);
        if (records[i].frame < 0) continue;
        r(records[i].input.control, records[i].input.throttle);
        // Input may run ahead of this side, since the peers' clocks differ, but by no more than
        // c_FarAhead frames.
        if (records[i].frame > now + c_FarAhead || !records[i].input.IsPossible())
            throw WireError("input that no aircraft can have");
    }
    int earliest = -1;
    for (size_t i = 0; i < count; ++i) {
        const int frame = records[i].frame;
        // What the buffer does not take changes no flight, so it does not move the start of the
        // replay either.
        if (frame < 0 || frame < oldest || !m_Physics->remoteInputBuffer().Set(frame, records[i].input)) continue;
        earliest = earliest < 0 ? frame : std::min(earliest, frame);
        m_LastReceivedFrame = std::max(m_LastReceivedFrame, frame);
    }
    // The first frame that is remembered was not flown, so what is told of it changes nothing: the next ones may.
    const auto* first = m_Physics->history().First();
    const auto& damages = m_Physics->aircraftState().inputExtra.damages;
    const bool bLies =
        damages.bCrashed || damages.bSunk; // a flight flown again knows no ground: it would lift the wreck
    // Input for frames after now only waits in the buffer, where OnPhysicsStep will find it. A
    // replay needs the entry before its first frame: if the history begins at 40 and input for 38
    // arrives, it starts at 41.
    if (earliest >= 0 && earliest <= now && first && !bLies) FlyAgain(std::max(earliest, first->frameIndex + 1));
}
// Starts from the entry before i_FirstFrame and repeats the steps up to the present with the input
// now known. For input of frame 95 at frame 100 it takes the state of 94 and flies six steps.
void AircraftNetworkObserverComponentClient::FlyAgain(int i_FirstFrame) {
    AircraftPhysicsHistory& history = m_Physics->history();
    const auto* before = history.GetEntryByFrame(i_FirstFrame - 1);
    if (!before) return;
    AircraftRigidbody& live = m_Physics->aircraftRigidBody();
    PlaceBody(m_Body, live, before->body);
    m_State.CopyFrom(before->aircraftState);
    for (int frame = i_FirstFrame; frame <= m_Physics->simulatedFrames(); ++frame) {
        // A frame whose input is still missing flies on with the last one known, as the live step
        // does; the damage of the frame comes from what was recorded here.
        m_State.input = m_Physics->ComputeRemoteInput(frame, true);
        m_State.inputExtra = m_Physics->ComputeInputExtra(frame, false);
        m_Physics->RunSimulationStep(m_Body, m_State);
        // Written back at once, so that the next replay and the state sent to the pilot build on
        // the corrected flight.
        history.Set(frame, m_Body, m_State);
    }
    // Damage, manoeuvres and surroundings are of the present: who was shot down meanwhile stays so.
    AircraftState& state = m_Physics->aircraftState();
    m_State.inputExtra = state.inputExtra;
    m_State.settings = state.settings;
    m_State.environment = state.environment;
    state.CopyFrom(m_State);
    // The live body is moved only now, when the whole replay is done.
    m_Body.ApplyTo(live);
}

// --- What is certain

void AircraftNetworkObserverComponentServer::Visit(Fields& v) {
    v("teleportThreshold", teleportThreshold);
    v("physicsStepReconciliationTime", physicsStepReconciliationTime);
    reconciliation.Visit(v);
}
void AircraftNetworkObserverComponentServer::ApplyRemoteTuning() {
    const auto& tuning = Tuning().aircraftNetworkObserverComponentServerSettings;
    tuning.teleportThreshold.ApplyTo(teleportThreshold);
    tuning.physicsStepReconciliationTime.ApplyTo(physicsStepReconciliationTime);
    Tune(reconciliation, tuning);
}
bool AircraftNetworkObserverComponentServer::ConcernsClient(int i_ClientId) const {
    return IsOwnedBy(i_ClientId) || GameNetwork::bClientSimulateEverything();
}
void AircraftNetworkObserverComponentServer::OnEnabled() {
    // The base goes first here and last in OnDisabled, so the time scale is only offered while the
    // observer is enabled.
    AircraftObserver::OnEnabled();
    SetTimeScale(1);
    // The master sets the pace, so only the others offer a time scale with which to catch up.
    if (!Network::bIsMaster()) ZoTimeScaleManager::RegisterProviderMain(this);
}
void AircraftNetworkObserverComponentServer::OnDisabled() {
    ZoTimeScaleManager::UnregisterProviderMain(this);
    // Back to normal speed, so that a correction under way does not outlast the observer.
    SetTimeScale(1);
    AircraftObserver::OnDisabled();
}
void AircraftNetworkObserverComponentServer::OnStateSerialize(float, bool, NetDataWriter& w) {
    // Sends the newest frame that no input can change any more. At frame 100 with a window of 10
    // this is 90, while OnStateDeserialize of the client's observer still takes input from 91 on.
    // A negative window counts as 0, which gives the present frame.
    const int frame = m_Physics ? m_Physics->simulatedFrames() - std::max(GameNetwork::rollbackWindow(), 0) : -1;
    const auto* entry = m_Physics ? m_Physics->history().GetEntryByFrame(frame) : nullptr;
    w(entry != nullptr);
    if (!entry) return;
    const BodyState& body = entry->body;
    // A history holds the place of the centre of mass, the record that of the aircraft's origin.
    // Unrotated, with the centre 1.01 above the origin, a body at height 101.01 is sent as 100.
    // The receiver adds the same offset again.
    BodyMotion motion{body.position - body.rotation * m_Physics->aircraftRigidBody().centerOfMass(), body.rotation,
                      body.velocity, body.angularVelocity};
    w(int32_t(frame), AircraftNetworkState::Of(motion, entry->aircraftState));
    m_LastSentFrame = frame;
}
void AircraftNetworkObserverComponentServer::OnStateDeserialize(float, float i_CurrentTime, bool, NetDataReader& r) {
    // False means that the sender had no such frame, and nothing more follows.
    if (!r.Get<bool>()) return;
    const int frame = r.Get<int32_t>();
    if (frame < 0 || frame > PhysicsHelper::c_LastFrame) throw WireError("a frame that no aircraft has reached");
    AircraftNetworkState state;
    r(state);
    // Tested only after the whole record has been read. Who does not follow the server's frames
    // runs at normal speed.
    if (!m_Physics || Network::bIsServer() || (!IsMine() && !GameNetwork::bClientSimulateEverything()))
        return SetTimeScale(1);
    // Updates that come twice or out of order would pull the target back into the past.
    if (frame <= m_LastReceivedFrame) return;
    m_LastReceivedFrame = frame;
    const float step = ZoPhysicsManager::stepTime(), elapsed = Network::GetTimeFrom(i_CurrentTime);
    // Reckons which frame the server is at now. Frame 90, sent 0.07 s ago with steps of 0.02 s,
    // gives 90 + 3, and a window of 10 makes it 103. This comes before the lookup below, because
    // it can add entries to the history or take some away.
    MeetServerFrame(frame + (step > c_Tiny ? int(std::floor(elapsed / step)) : 0) + GameNetwork::rollbackWindow());

    auto* entry = m_Physics->history().GetEntryByFrame(frame);
    // A frame not flown here, or forgotten since, can correct only the clock.
    if (!entry) return;
    // The server's word replaces what was reckoned here for this frame; values that the record
    // lacks stay as they were.
    state.WriteTo(entry->aircraftState);
    entry->body.rotation = state.body.rotation;
    entry->body.velocity = state.body.velocity;
    entry->body.angularVelocity = state.body.angularVelocity;
    entry->body.position = state.body.position + state.body.rotation * m_Physics->aircraftRigidBody().centerOfMass();
    m_Physics->remoteInputBuffer().Set(frame, state.input);
    m_TargetFrame = frame;
    PlaceBody(m_TargetBody, m_Physics->aircraftRigidBody(), entry->body);
    m_TargetState.CopyFrom(entry->aircraftState);
    // Catches up with the present: a target of frame 90 flies 13 steps when 103 have been flown
    // here. If fewer than 90 have, the loop does nothing and the target stays ahead.
    EvolveTarget(m_Physics->simulatedFrames() - frame);
}
void AircraftNetworkObserverComponentServer::MeetServerFrame(int i_Frame) {
    // Positive when the server is ahead, so this side has to hurry.
    m_LastOffset = i_Frame - m_Physics->simulatedFrames();
    // Close together the two meet by a faster or slower game, which nobody notices; from afar, as at the start, at once.
    // What does not meet in a few seconds is held by the clock of all steps, which agrees with the server already.
    m_UpdatesApart = std::abs(m_LastOffset) > 1 ? m_UpdatesApart + 1 : 0;
    // Only up to 25 frames apart, and for no more than 30 updates in a row with more than one
    // frame between them. With steps of 0.02 s, 5 frames behind and a time of 0.5 s the scale is 1
    // + 0.02 * 5 / 0.5 = 1.2; 5 frames ahead give 0.8. The clamp keeps the game between half and
    // double speed.
    if (physicsStepReconciliationTime > c_Tiny && std::abs(m_LastOffset) <= c_FarAhead / 4 &&
        m_UpdatesApart <= c_Patience)
        return SetTimeScale(
            Clamp(1 + ZoPhysicsManager::stepTime() * float(m_LastOffset) / physicsStepReconciliationTime, 0.5f, 2));
    SetTimeScale(1);
    // Too far apart, too long apart, or no reconciliation time set: the frame count jumps to that
    // of the server.
    if (m_LastOffset != 0) m_Physics->ForcePhysicsFrame(i_Frame);
}
void AircraftNetworkObserverComponentServer::EvolveTarget(int i_NumFrames) {
    for (int i = 0; i < i_NumFrames && m_Physics; ++i) {
        const int frame = m_TargetFrame + 1;
        // For a frame that has not been recorded here yet the live input is the best there is;
        // older ones fly with the input of their own frame from the history.
        m_TargetState.input = frame > m_Physics->simulatedFrames() ? m_Physics->aircraftState().input
                                                                   : m_Physics->ComputeInput(frame, false);
        m_Physics->RunSimulationStep(m_TargetBody, m_TargetState);
        m_TargetFrame = frame;
    }
}
// A flight that is only reckoned meets no ground, and after a pause it is reckoned far ahead. Whoever were put where it leads,
// into the earth, would tell the server that he has crashed.
static bool IsBelowSurface(const Vector3& i_Place) {
    constexpr float c_Wing = 10; // m
    // Altitudes of the ground are counted from sea level, so the place is brought to the same base
    // first. With the sea at 0 and ground of 50 m, a target at 55 m is below the limit of 60.
    // Without altimetry nothing counts as below.
    return AltimetryManager::bInitializedMain() && i_Place.y - AltimetryManager::envSeaLevelMain() <
                                                       AltimetryManager::GetAltitudeMain(i_Place.x, i_Place.z) + c_Wing;
}
void AircraftNetworkObserverComponentServer::PhysicsStep(float) {
    // There is no target until the server has sent a frame. A wreck, here or in the target, is
    // left to fall as it does.
    if (m_TargetFrame < 1 || !m_Physics || IsLost(m_Physics->aircraftState()) || IsLost(m_TargetState)) return;
    AircraftRigidbody& live = m_Physics->aircraftRigidBody();
    m_TargetAppliedBody.Copy(live);
    // Begins as the live state, so whatever the correction does not touch goes back to the body
    // unchanged.
    BodyState applied = live.state();
    const BodyState& target = m_TargetBody.state();
    // Too far to be steered: motion and place are taken over whole, unless that would put the
    // aircraft into the ground.
    if (Distance(applied.position, target.position) > teleportThreshold) {
        if (IsBelowSurface(target.position)) return; // what the server says next decides
        applied.position = target.position;
        applied.rotation = target.rotation;
        applied.velocity = target.velocity;
        applied.angularVelocity = target.angularVelocity;
    } else
        reconciliation.Steer(applied, target);
    m_TargetAppliedBody.SetState(applied);
    m_TargetAppliedBody.ApplyTo(live);
}
void AircraftNetworkObserverComponentServer::PostPhysicsStep(float) {
    // The target takes one step with each live step, so that the two are compared at the same
    // frame.
    if (m_TargetFrame > 0) EvolveTarget(1); // the first frames that are heard of may not have been flown here yet
}

} // namespace game
