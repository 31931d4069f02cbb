// The login: a chain of states, each of which runs its pieces of work together and goes on when all have completed. What fails
// is told in a popup, with the choices that the errors leave; Retry repeats only what failed. Then the next scene is loaded.
// The chain itself is the table in initialization_chain.cpp.
#pragma once

#include "game/startup/initialization_behavior.h"

namespace game {

class UIPage_LoadingLogin;

class InitializationState : public ZoFsmState {
public:
    template <class T>
    T* AddBehavior() {
        if (m_bActive) return nullptr;
        T* behavior = AddDecorator<T>();
        behavior->SetOwnerState(this);
        m_Behaviors.push_back({behavior});
        return behavior;
    }
    void Try(bool i_bSkipCompleted = false);
    int analyticsIndex() const { return m_AnalyticsIndex; }
    void SetAnalyticsIndex(int i_Index) { m_AnalyticsIndex = i_Index; }
    int behaviorCount() const { return int(m_Behaviors.size()); }

    bool IsCompleted() const { return m_bCompleted; } // all pieces have answered
    std::optional<InitializationStateError> error() const;
    bool HadFailures() const; // counts failures that were settled on the way, too

protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    struct Piece {
        Ref<InitializationBehavior> behavior;
        InitializationError error;
        bool bHadFailures = false, bCompleted = false;
    };
    void OnBehaviorCompletedEvent(InitializationBehavior& i_Behavior, bool i_bHadFailures,
                                  const InitializationError& i_Error);
    void LookWhetherCompleted();
    int m_AnalyticsIndex = 0;
    bool m_bActive = false, m_bRunning = false, m_bCompleted = false;
    std::vector<Piece> m_Behaviors;
};

class Initialization : public ZoFsm {
public:
    // Where it leads: programs that show something else than the menu say so before it starts.
    static inline std::string s_SceneToLoad;
    static inline double s_EndTime = 0;                 // when the last login was over, as Clock::realtime() counts
    static constexpr float c_ShareOfProgress = 1.f / 3; // of the loading page's bar; the menu fills the rest

    std::string startingStateName() const override;
    InitializationState* NewState(const std::string& i_Name);
    int stateCount() const { return int(m_States.size()); }

protected:
    void OnInitialize() override;
    void OnStartFsm() override;
    void OnStep(float i_DeltaTime) override;
    virtual void BuildStates(); // the whole chain

private:
    struct Record {
        Ref<InitializationState> state;
        std::string name;
        double seconds = 0;
        bool bHadErrors = false;
    };
    void OnStateCompleted(const InitializationState& i_State);
    void ProceedToNextState();
    void Finish();
    void UpdateLoadingProgress(int i_CompletedIndex);
    std::vector<Record> m_States;
    size_t m_Current = 0;
    bool m_bAsking = false; // a popup is open
    double m_StartTime = 0, m_StateTime = 0;
    Ref<UIPage_LoadingLogin> m_LoadingPage;
};

} // namespace game
