// A piece of work on the way from the start to the menu: it hangs on a state of the login chain, is run with the others of that
// state, and completes exactly once each time it is run.
//
//   class IbSyncTime : public InitializationRoutine {
//       Routine Run() override {
//           ...
//           co_await answer;
//           Complete(answer.value() ? InitializationError() : InitializationBehaviorError{"SyncTimeFailed", why});
//       }
//   };
//
// An error says whether it can be repeated and whether the game can do without; the player is asked accordingly. What one piece
// leaves for another lies on the chain's blackboard under InitializationKeys.
#pragma once

#include "engine/json/json.h"
#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

struct InitializationBehaviorError {
    std::string message, details;
    bool bRetryable = true, bSkippable = false;
};
using InitializationError = std::optional<InitializationBehaviorError>; // empty if all went well

// What the pieces of one state complained about.
struct InitializationStateError {
    std::vector<InitializationBehaviorError> behaviorErrors;
    bool IsSkippable() const;
    bool IsRetryable() const;
};

namespace InitializationKeys {
inline const framework::ZoName PlayFabCustomId("PlayFabCustomId"), PrerequisiteBundles("PrerequisiteBundles"),
    LoginResult("LoginResult"), GetRefreshedPatchedTitleDataResult("GetRefreshedPatchedTitleDataResult"),
    InitPlayerResult("InitPlayerResult"), UiPageLoadingLogin("UiPageLoadingLogin");
}
using LoginResult = std::shared_ptr<const Json>; // as the backend answered it

class InitializationState;

class InitializationBehavior : public ZoFsmStateDecorator {
public:
    void Execute();
    void Stop(); // what comes later is ignored
    bool bExecuting() const { return m_bExecuting; }
    void SetOwnerState(InitializationState* i_State);
    EventPort<InitializationBehavior&, bool, const InitializationError&>& onCompletedEvent() {
        return m_OnCompletedEvent.port(); // the second: it had failures that it settled itself
    }

protected:
    virtual void OnExecute() = 0;
    virtual void OnStop() = 0;
    void OnStateExit() override { Stop(); }
    void Complete(const InitializationError& i_Error = {});
    void NotifyFailure() { m_bExecutionHadFailures |= m_bExecuting; }
    ZoBlackboard& OwnerBlackboard(); // the chain's; without a chain one that nobody reads

private:
    Ref<InitializationState> m_OwnerState;
    bool m_bExecuting = false, m_bExecutionHadFailures = false;
    Event<InitializationBehavior&, bool, const InitializationError&> m_OnCompletedEvent;
};

class InitializationFunction : public InitializationBehavior {
protected:
    void OnExecute() final { Complete(Run()); }
    void OnStop() final { Clear(); }
    virtual InitializationError Run() = 0;
    virtual void Clear() {}
};

class InitializationRoutine : public InitializationBehavior {
protected:
    void OnExecute() final;
    void OnStop() final;
    virtual Routine Run() = 0; // has to call Complete
    virtual void Clear() {}

private:
    Routine Guard();
    RoutineHandle m_Routine;
};

class IbShowLoading : public InitializationFunction {
protected:
    InitializationError Run() override;
};
class IbSetLoadingInfo : public InitializationFunction {
public:
    void SetKey(std::string i_Key) { m_Key = std::move(i_Key); }

protected:
    InitializationError Run() override;

private:
    std::string m_Key;
};

} // namespace game
