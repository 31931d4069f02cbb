#include "game/match/combat/physics_clock.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/match/network/network.h"

template struct engine::Class<game::PhysicsHelper>;
template struct engine::Class<game::PhysicsHelperNetworkObserver>;

namespace game {

static constexpr float c_FarOff = 1; // s

void PhysicsHelperNetworkObserver::Visit(Fields& v) {
    v("recoveryTime", m_Receiver_RecoveryTime);
}
void PhysicsHelperNetworkObserver::OnCreated() {
    m_PhyHelper = GetComponent<PhysicsHelper>();
}
void PhysicsHelperNetworkObserver::OnStateSerialize(float, bool, NetDataWriter& w) {
    w(int32_t(m_PhyHelper ? m_PhyHelper->physicsFrame() : -1));
}
void PhysicsHelperNetworkObserver::OnStateDeserialize(float i_PrevTime, float i_CurrentTime, bool, NetDataReader& r) {
    int32_t frame = r.Get<int32_t>();
    if (frame > PhysicsHelper::c_LastFrame) throw WireError("a step that no match has reached");
    if (i_CurrentTime < i_PrevTime || frame < 0 || !m_PhyHelper || Network::bIsMaster()) return;
    float step = ZoPhysicsManager::stepTime(), age = Network::GetTimeFrom(i_CurrentTime);
    m_Receiver.lastReceivedTime = i_CurrentTime;
    m_Receiver.lastReceivedPhysicsFrame = frame;
    m_Receiver.estimatedPhysicsFrame = frame + (step > c_Tiny ? int(std::floor(age / step)) : 0);
    m_Receiver.estimatedFrameOffset = m_Receiver.estimatedPhysicsFrame - m_PhyHelper->physicsFrame();
    float behind = step * float(m_Receiver.estimatedFrameOffset);
    if (std::abs(behind) > c_FarOff) { // who joins late would have to fly minutes; only the count has to be the same
        m_PhyHelper->SetPhysicsFrame(m_Receiver.estimatedPhysicsFrame);
        m_Receiver.estimatedFrameOffset = 0;
        m_Receiver.estimatedAdditionalPhysicsFrameTime = 0;
        return;
    }
    // A part for each tick, so that all of it is made up for in the recovery time.
    m_Receiver.estimatedAdditionalPhysicsFrameTime =
        m_Receiver_RecoveryTime > c_Tiny ? behind * step / m_Receiver_RecoveryTime : 0;
    if (m_Receiver_RecoveryTime <= c_Tiny) ZoPhysicsManager::AddSimulationTimeMain(behind);
}
void PhysicsHelperNetworkObserver::PostPhysicsStep(float) {
    // Once a tick of the own clock: if the steps that are made up for brought more of them, somebody who joins late would
    // never get out of this frame.
    if (std::exchange(m_CorrectedTick, Clock::fixedTime) == Clock::fixedTime) return;
    if (m_Receiver.estimatedAdditionalPhysicsFrameTime != 0)
        ZoPhysicsManager::AddSimulationTimeMain(m_Receiver.estimatedAdditionalPhysicsFrameTime);
}

} // namespace game
