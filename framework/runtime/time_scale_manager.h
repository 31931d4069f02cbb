// The game's speed is the product of what its providers say: a pause says 0, a slow connection 0.8.
#pragma once

#include "framework/runtime/singleton.h"

namespace framework {

class IZoTimeScaleProvider {
public:
    virtual ~IZoTimeScaleProvider(); // one that goes without a word takes its factor along
    float timeScale() const { return m_TimeScale; }
    auto& onTimeScaleChangedEvent() { return m_OnTimeScaleChangedEvent.port(); }

protected:
    void SetTimeScale(float i_Scale) { // tells only of a real change
        if (i_Scale == m_TimeScale) return;
        m_TimeScale = i_Scale;
        m_OnTimeScaleChangedEvent.Raise(this);
    }

private:
    float m_TimeScale = 1;
    Event<IZoTimeScaleProvider*> m_OnTimeScaleChangedEvent;
};

class ZoTimeScaleManager : public ZoSingleton<ZoTimeScaleManager> {
public:
    void Initialize();
    void Uninitialize();
    void RegisterProvider(IZoTimeScaleProvider* i_Provider);
    void UnregisterProvider(IZoTimeScaleProvider* i_Provider);
    void UpdateTimeScale();
    bool bInitialized() const { return m_bInitialized; }
    int providerCount() const { return m_bInitialized ? int(m_Providers.size()) : 0; }

    static constexpr Main<&ZoTimeScaleManager::Initialize> InitializeMain{};
    static constexpr Main<&ZoTimeScaleManager::RegisterProvider> RegisterProviderMain{};
    static constexpr Main<&ZoTimeScaleManager::UnregisterProvider> UnregisterProviderMain{};

private:
    friend class IZoTimeScaleProvider;
    void OnTimeScaleChangedEvent(IZoTimeScaleProvider*) { UpdateTimeScale(); }
    std::vector<IZoTimeScaleProvider*> m_Providers;
    bool m_bInitialized = false;
};

} // namespace framework
