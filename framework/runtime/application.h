// The application going to the background and coming back, and small helpers around the application.
#pragma once

#include "framework/runtime/time_scale_manager.h"

#include <optional>
#include <string_view>

namespace framework {

// Turns the system's notices into ordered events, measures how long a pause lasted, and stops the game's time meanwhile.
// Initialise the time-scale manager first: it ignores providers that come too early.
class ZoApplicationPauseManager : public ZoSingleton<ZoApplicationPauseManager>, public IZoTimeScaleProvider {
public:
    void Initialize();
    void Restart(); // drops every subscriber of the pause events
    bool initialized() const { return m_Initialized; }
    bool isApplicationPaused() const { return m_IsApplicationPaused; }
    float totalPausedTime() const { return float(m_TotalPausedTime); }
    double totalPausedTimeAsDouble() const { return m_TotalPausedTime; }

    EventPort<>& onApplicationPrePausedEvent() { return m_OnApplicationPrePausedEvent.port(); }
    EventPort<>& onApplicationPausedEvent() { return m_OnApplicationPausedEvent.port(); }
    EventPort<>& onApplicationPostPausedEvent() { return m_OnApplicationPostPausedEvent.port(); }
    EventPort<float, double>& onApplicationPreUnpausedEvent() { return m_OnApplicationPreUnpausedEvent.port(); }
    EventPort<float, double>& onApplicationUnpausedEvent() { return m_OnApplicationUnpausedEvent.port(); }
    EventPort<float, double>& onApplicationPostUnpausedEvent() { return m_OnApplicationPostUnpausedEvent.port(); }

    static constexpr Main<&ZoApplicationPauseManager::Initialize> InitializeMain{};

    static inline double (*s_Now)() = &Clock::suspendedAware; // tests bring their own

protected:
    void OnUpdate() override { m_LastFrame = s_Now(); }
    void OnAppPaused(bool i_bPaused) override;
    void OnDestroyed() override;

private:
    std::optional<double> m_LastFrame; // a machine that falls asleep says so only when it has woken up
    bool m_Initialized = false, m_IsApplicationPaused = false;
    double m_PausedAt = 0, m_TotalPausedTime = 0;
    float m_ScaleBefore = 1; // our own factor before the pause
    Event<> m_OnApplicationPrePausedEvent, m_OnApplicationPausedEvent, m_OnApplicationPostPausedEvent;
    Event<float, double> m_OnApplicationPreUnpausedEvent, m_OnApplicationUnpausedEvent,
        m_OnApplicationPostUnpausedEvent;
};

namespace ZoApplicationFunctionLibrary {
void QuitAsap();
void BackgroundOrQuitAsap();
// Is the value at least the reference? Parts compare as numbers; a missing one is below 0, an unreadable one is 0.
bool VersionCheck(std::string_view i_ReferenceVersion, std::string_view i_Value);
} // namespace ZoApplicationFunctionLibrary

} // namespace framework
