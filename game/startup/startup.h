// What a program does before it can log in: a row of steps, each of which starts a service. A step is a component on a child of
// the object that carries Startup, and templates put the steps together (content/startup):
//
//   <object name="Startup" template="startup/client"><Startup sceneToLoad="Client_Login"/>
//     <object name="Mine"><SbMine/></object>                                  runs after those of the template
//   </object>
//
//   class SbMine : public StartupFunction { void Run() override { Mine::InitializeMain(); } };
//
// Steps on one object run by their priority, smaller ones first.
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "engine/objects/routine.h"
#include "game/common/game_definitions.h"

#include <string>
#include <vector>

namespace game {

class StartupBehavior : public Component {
public:
    virtual bool bWaitForCompletedEvent() const = 0;
    void Execute() { OnExecute(); }
    int32_t groupPriority() const { return m_GroupPriority; }
    void SetGroupPriority(int32_t i_Priority) { m_GroupPriority = i_Priority; }
    bool bSkipFrameAfterExecution() const { return m_SkipFrameAfterExecution; }
    EventPort<bool>& onCompletedEvent() { return m_OnCompletedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    virtual void OnExecute() = 0;
    void RaiseCompletedEvent(bool i_bForward = true) { m_OnCompletedEvent.Raise(i_bForward); } // false: one step back

private:
    int32_t m_GroupPriority = 0;
    bool m_SkipFrameAfterExecution = false;
    Event<bool> m_OnCompletedEvent;
};

// A step that is done when Run returns.
class StartupFunction : public StartupBehavior {
public:
    bool bWaitForCompletedEvent() const final { return false; }

protected:
    void OnExecute() final { Run(); }
    virtual void Run() = 0;
};

// A step that is done when its routine calls RoutineCompleted.
class StartupRoutine : public StartupBehavior {
public:
    bool bWaitForCompletedEvent() const final { return m_bWaitForComplete; }
    void Visit(Fields& v) override;

protected:
    void OnExecute() final { BeginRoutine(); }
    void OnDisabled() override { m_Routine.Stop(); }
    void BeginRoutine();
    void RoutineCompleted() { RaiseCompletedEvent(true); }
    virtual engine::Routine Routine() = 0;

private:
    engine::Routine Guard();
    bool m_bWaitForComplete = true;
    RoutineHandle m_Routine;
};

class Startup : public Component {
public:
    void BeginStartupRoutine(); // starting does it; tools and tests that load no scene call it
    void EndStartupRoutine() { m_StartupRoutine.Stop(); }
    bool bCompleted() const { return m_bCompleted; }
    void SetSceneToLoad(std::string i_Scene) { m_SceneToLoad = std::move(i_Scene); } // empty: none
    void Visit(Fields& v) override;

protected:
    void OnStart() override { BeginStartupRoutine(); }
    void OnDisabled() override { EndStartupRoutine(); }

private:
    std::vector<Ref<StartupBehavior>> CollectSteps() const;
    Routine StartupRoutine();
    void OnStartupCompleted();
    std::string m_SceneToLoad = GameSceneUtility::GetSceneName(GameScene::Client_Game);
    RoutineHandle m_StartupRoutine;
    bool m_bCompleted = false;
};

} // namespace game
