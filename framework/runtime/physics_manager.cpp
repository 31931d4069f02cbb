/*
 * Takes the physics steps over from the engine and runs them in substeps of fixed length, calling
 * registered objects around each. Frame or fixed time flows into an accumulator, Step turns it
 * into whole substeps, and RunBatch carries them out; what is left over waits for the next call
 * and drives the interpolation of what is drawn. Initialize must come first, as without it no time
 * is gathered and no step is run. Objects join at the start of a batch, and leave by having their
 * slot set to null.
 */
#include "framework/runtime/physics_manager.h"

#include "engine/objects/fields.h"
#include "engine/physics/physics.h"

#include <algorithm>

namespace framework {

void ZoPhysicsManagerSettings::Visit(Fields& v) {
    v("runInFixed", m_bRunInFixed);
    v("maxSubstepsForCycle", m_MaxPhysicsSubstepForCycle);
}

void ZoPhysicsManager::Initialize() {
    if (m_bInitialized) return;
    // From here on only this class steps the physics. Uninitialize must hand that back, or the
    // world would stand still.
    Physics::SetAutomatic(false);
    if (auto settings = Assets::Load<ZoPhysicsManagerSettings>("Physics/ZoPhysicsManagerSettings")) {
        m_bRunInFixed = settings->m_bRunInFixed;
        SetMaxPhysicsSubstepForCycle(settings->m_MaxPhysicsSubstepForCycle);
    }
    m_PhysicsFrame = 0;
    m_bSimulate = m_bInitialized = true;
}
void ZoPhysicsManager::Uninitialize() {
    if (!m_bInitialized) return;
    m_bSimulate = m_bInitialized = false;
    m_PhysicsFrame = 0;
    Physics::SetAutomatic(true);
}
IZoPhysicsObject::~IZoPhysicsObject() {
    // An object may have been registered several times, and each call clears one slot, so it
    // repeats until none is left. A slot that remained would point to a dead object.
    if (auto* manager = ZoPhysicsManager::existing())
        while (manager->UnregisterObject(this)) {
        }
}

void ZoPhysicsManager::OnCreated() {
    Loop::On(FrameSlot::Simulation, this, &ZoPhysicsManager::OnSimulation);
}
void ZoPhysicsManager::OnDestroyed() {
    Uninitialize();
    ZoSingleton::OnDestroyed();
}

void ZoPhysicsManager::RegisterObject(IZoPhysicsObject* i_Object) {
    // Waits in a list of its own until the next batch, so registering from within a phase does not
    // disturb the loop over the active objects.
    if (i_Object) m_NewPhysicsObjects.push_back(i_Object);
}
bool ZoPhysicsManager::UnregisterObject(IZoPhysicsObject* i_Object) {
    for (auto* list : {&m_PhysicsObjects, &m_NewPhysicsObjects})
        if (auto it = std::find(list->begin(), list->end(), i_Object); i_Object && it != list->end()) {
            *it = nullptr;
            return true;
        }
    return false;
}

void ZoPhysicsManager::AddSimulationTime(float i_Time) {
    if (m_bInitialized) m_AccumulatedTime += i_Time;
}
void ZoPhysicsManager::SingleStep() {
    if (m_bSimulate) return;
    // Step consumes this flag and then runs one substep, although no time is added.
    m_bSimulateStep = true;
    Step(0);
}

void ZoPhysicsManager::OnFixedTick() {
    if (m_bSimulate && m_bRunInFixed) Step(Clock::fixedDeltaTime);
}
void ZoPhysicsManager::OnSimulation() { // once a frame, when pages and updates have given their input
    if (!m_bSimulate) return;
    if (!m_bRunInFixed) Step(Clock::deltaTime);
    // What is drawn lies as far between the last two steps as the frame lies after the last one: steps and frames never fit.
    float behind = m_bRunInFixed ? float(Clock::time - Clock::fixedTime) : m_AccumulatedTime;
    // With a step of 0.02 and 0.005 left over the drawing stands a quarter of the way. The lower
    // bound prevents a division by zero.
    Physics::SetInterpolation(behind / std::max(stepTime(), 0.001f));
}

void ZoPhysicsManager::Step(float i_Time) {
    if (!m_bInitialized) return;
    m_AccumulatedTime += i_Time;
    int steps = 1;
    // The exchange stands first so that the flag is cleared in either case. A single step skips
    // this block and leaves the gathered time as it is.
    if (!std::exchange(m_bSimulateStep, false) || m_bSimulate) {
        float dt = stepTime();
        // With 0.05 gathered and a step of 0.02 this gives 2, and 0.01 stays for later.
        steps = dt > 0 ? int(std::floor(m_AccumulatedTime / dt)) : 0;
        if (steps < 1) return;
        m_AccumulatedTime = std::max(0.f, m_AccumulatedTime - dt * float(steps));
    }
    int cap = m_MaxPhysicsSubstepForCycle;
    for (int remaining = steps; remaining > 0;) {
        // Seven steps with a cap of 3 run as 3, 3 and 1. The cap splits the work and drops none of
        // it; below 1 it means one batch for all.
        int batch = cap < 1 ? remaining : std::min(remaining, cap);
        RunBatch(steps, batch);
        remaining -= batch;
    }
}

template <class F>
void ZoPhysicsManager::ForAll(F i_Phase) {
    // Goes from the back by index, since an iterator would not survive a change of the list during
    // a phase.
    for (size_t i = m_PhysicsObjects.size(); i-- > 0;)
        if (i < m_PhysicsObjects.size()) // a phase may run a single step, which sweeps the list
            if (IZoPhysicsObject* object = m_PhysicsObjects[i]) i_Phase(*object);
}

void ZoPhysicsManager::RunBatch(int i_NumSteps, int i_Batch) {
    using Object = IZoPhysicsObject;
    float total = stepTime() * float(i_Batch);
    std::erase(m_PhysicsObjects, nullptr);
    ForAll([](Object& o) { o.PreparePhysics(); });
    // Comes after the pass above, so newcomers are prepared once and not twice. The loop runs
    // until the list is empty, which also takes in objects registered by a PreparePhysics called
    // here.
    while (!m_NewPhysicsObjects.empty()) {
        Object* object = m_NewPhysicsObjects.back();
        m_NewPhysicsObjects.pop_back();
        if (!object) continue;
        m_PhysicsObjects.push_back(object);
        object->PreparePhysics();
    }
    // The count is that of the whole cycle, the time that of this batch: for seven steps of 0.02
    // with a cap of 3, the first call gets 7 and 0.06.
    ForAll([=](Object& o) { o.BeginPhysics(i_NumSteps, total); });
    for (int i = 0; i < i_Batch; ++i) {
        // Each phase finishes for all objects before the next begins, so forces and input from
        // every object are in place when the engine steps, and the last phase sees the result.
        ForAll([](Object& o) { o.PrePhysicsStep(stepTime()); });
        ForAll([](Object& o) { o.PhysicsStep(stepTime()); });
        Physics::Step(stepTime());
        ForAll([](Object& o) { o.PostPhysicsStep(stepTime()); });
        ++m_PhysicsFrame;
    }
    ForAll([=](Object& o) { o.EndPhysics(i_NumSteps, total); });
}

} // namespace framework

template struct engine::Class<framework::ZoPhysicsManagerSettings>;
template struct engine::Class<framework::ZoPhysicsManager>;
