// Drives a match's simulation in whole fixed steps. Everything simulated takes part through six phases:
//
//   once a batch   PreparePhysics, BeginPhysics
//   each step      PrePhysicsStep, PhysicsStep, the physics world advances, PostPhysicsStep
//   once a batch   EndPhysics
//
// Objects are walked from the last to the first; those registered together before a batch run in their order of
// registration, and before all older ones. No step is ever dropped: after a long pause many run in one frame.
#pragma once

#include "engine/objects/asset.h"
#include "framework/runtime/singleton.h"

namespace framework {

class IZoPhysicsObject {
public:
    virtual ~IZoPhysicsObject();     // unregisters what is left
    virtual void PreparePhysics() {} // also at the moment the object is adopted
    virtual void BeginPhysics(int /*i_NumSteps*/, float /*i_TotalDeltaTime*/) {
    } // steps of the whole cycle, time of the batch
    virtual void PrePhysicsStep(float) {}
    virtual void PhysicsStep(float) {}
    virtual void PostPhysicsStep(float) {}
    virtual void EndPhysics(int, float) {}
};

class ZoPhysicsManagerSettings : public SettingsAsset {
public:
    void Visit(Fields& v) override;
    bool m_bRunInFixed = true;
    int32_t m_MaxPhysicsSubstepForCycle = 0;
};

class ZoPhysicsManager : public ZoSingleton<ZoPhysicsManager> {
public:
    void Initialize();
    void Uninitialize();
    void RegisterObject(IZoPhysicsObject* i_Object);
    bool UnregisterObject(IZoPhysicsObject* i_Object); // one of its registrations; was there one?
    void AddSimulationTime(float i_Time);
    void SingleStep();
    bool bSimulate() const { return m_bSimulate; }
    void SetSimulate(bool i_bSimulate) { m_bSimulate = i_bSimulate; }
    bool bInitialized() const { return m_bInitialized; }
    int physicsFrame() const { return m_PhysicsFrame; }
    int maxPhysicsSubstepForCycle() const { return m_MaxPhysicsSubstepForCycle; }
    void SetMaxPhysicsSubstepForCycle(int i_Steps) { m_MaxPhysicsSubstepForCycle = i_Steps > 0 ? i_Steps : 0; }
    static float stepTime() { return Clock::fixedDeltaTime; }

    static constexpr Main<&ZoPhysicsManager::Initialize> InitializeMain{};
    static constexpr Main<&ZoPhysicsManager::RegisterObject> RegisterObjectMain{};
    static constexpr Main<&ZoPhysicsManager::UnregisterObject> UnregisterObjectMain{};
    static constexpr Main<&ZoPhysicsManager::AddSimulationTime> AddSimulationTimeMain{};
    static constexpr Main<&ZoPhysicsManager::SetSimulate> SetSimulateMain{};
    static constexpr Main<&ZoPhysicsManager::physicsFrame> physicsFrameMain{};

protected:
    void OnCreated() override;
    void OnFixedTick() override;
    void OnDestroyed() override;

private:
    void OnSimulation();
    void Step(float i_Time);
    void RunBatch(int i_NumSteps, int i_Batch);
    template <class F>
    void ForAll(F i_Phase);

    bool m_bInitialized = false, m_bRunInFixed = true, m_bSimulate = false, m_bSimulateStep = false;
    int m_MaxPhysicsSubstepForCycle = 0, m_PhysicsFrame = 0;
    float m_AccumulatedTime = 0;
    std::vector<IZoPhysicsObject*> m_PhysicsObjects, m_NewPhysicsObjects; // an empty slot left during a walk
};

} // namespace framework
