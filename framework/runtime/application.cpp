/*
 * Stops the time scale while the application is paused and tells listeners how long that lasted,
 * and compares version numbers. Initialize must come before the first pause report, since reports
 * are ignored until then. Time stands still before the pause events are raised and runs again
 * before the unpause events, so listeners find the new state in place.
 */
#include "framework/runtime/application.h"

#include "engine/text/text.h"

#include <algorithm>

namespace framework {

void ZoApplicationPauseManager::Initialize() {
    if (std::exchange(m_Initialized, true)) return;
    ZoTimeScaleManager::RegisterProviderMain(this);
}

// Drops the listeners alone; a running pause and the total of paused time stay as they are.
void ZoApplicationPauseManager::Restart() {
    m_OnApplicationPrePausedEvent.Clear();
    m_OnApplicationPausedEvent.Clear();
    m_OnApplicationPostPausedEvent.Clear();
    m_OnApplicationPreUnpausedEvent.Clear();
    m_OnApplicationUnpausedEvent.Clear();
    m_OnApplicationPostUnpausedEvent.Clear();
}

// A repeated report is ignored; a second pause would otherwise store the scale of 0 as the one to
// return to.
void ZoApplicationPauseManager::OnAppPaused(bool i_bPaused) {
    if (!m_Initialized || i_bPaused == m_IsApplicationPaused) return;
    m_IsApplicationPaused = i_bPaused;
    if (i_bPaused) {
        // Counts from the last frame if one is known, so the time between it and this report
        // belongs to the pause.
        m_PausedAt = m_LastFrame.value_or(s_Now());
        m_ScaleBefore = timeScale();
        SetTimeScale(0);
        m_OnApplicationPrePausedEvent.Raise();
        m_OnApplicationPausedEvent.Raise();
        m_OnApplicationPostPausedEvent.Raise();
        return;
    }
    double length = std::max(0.0, s_Now() - m_PausedAt); // a match adds it to its clock: never below 0
    m_TotalPausedTime += length;
    SetTimeScale(m_ScaleBefore); // the others' factors are theirs
    m_OnApplicationPreUnpausedEvent.Raise(float(length), length);
    m_OnApplicationUnpausedEvent.Raise(float(length), length);
    m_OnApplicationPostUnpausedEvent.Raise(float(length), length);
}

void ZoApplicationPauseManager::OnDestroyed() {
    ZoTimeScaleManager::UnregisterProviderMain(this);
    ZoSingleton::OnDestroyed();
}

void ZoApplicationFunctionLibrary::QuitAsap() {
    Loop::RequestQuit();
}
void ZoApplicationFunctionLibrary::BackgroundOrQuitAsap() {
    Loop::RequestQuit(); // a desktop has no background of its own
}

bool ZoApplicationFunctionLibrary::VersionCheck(std::string_view i_ReferenceVersion, std::string_view i_Value) {
    if (i_ReferenceVersion.empty()) return true;
    if (i_Value.empty()) return false;
    auto reference = Split(i_ReferenceVersion, '.'), value = Split(i_Value, '.');
    auto part = [](const std::vector<std::string>& parts, size_t i) {
        if (i >= parts.size() || parts[i].empty()) return -1;
        int32_t number = 0;
        return ReadNumber(parts[i], number, true) ? number : 0;
    };
    for (size_t i = 0; i < std::max(reference.size(), value.size()); ++i)
        if (int a = part(reference, i), b = part(value, i); a != b) return b > a;
    return true;
}

} // namespace framework

template struct engine::Class<framework::ZoApplicationPauseManager>;
