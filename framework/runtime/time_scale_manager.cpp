#include "framework/runtime/time_scale_manager.h"

#include <algorithm>

namespace framework {

void ZoTimeScaleManager::Initialize() {
    if (m_bInitialized) return;
    Clock::timeScale = 1;
    m_Providers.clear();
    m_bInitialized = true;
}
void ZoTimeScaleManager::Uninitialize() {
    if (!m_bInitialized) return;
    m_Providers.clear();
    Clock::timeScale = 1;
    m_bInitialized = false;
}

void ZoTimeScaleManager::RegisterProvider(IZoTimeScaleProvider* i_Provider) {
    if (!i_Provider || !m_bInitialized) return;
    i_Provider->onTimeScaleChangedEvent().Subscribe(this, &ZoTimeScaleManager::OnTimeScaleChangedEvent);
    auto* tracked = dynamic_cast<Tracked*>(i_Provider);
    m_Providers.push_back({i_Provider, tracked, tracked != nullptr});
    UpdateTimeScale();
}
void ZoTimeScaleManager::UnregisterProvider(IZoTimeScaleProvider* i_Provider) {
    auto it = std::find_if(m_Providers.begin(), m_Providers.end(), [&](const Entry& e) { return e.provider == i_Provider; });
    if (!i_Provider || !m_bInitialized || it == m_Providers.end()) return;
    m_Providers.erase(it);
    i_Provider->onTimeScaleChangedEvent().Unsubscribe(this, &ZoTimeScaleManager::OnTimeScaleChangedEvent);
    UpdateTimeScale();
}

void ZoTimeScaleManager::UpdateTimeScale() {
    std::erase_if(m_Providers, [](const Entry& e) { return e.bTracked && !e.life; });
    float scale = 1;
    for (const Entry& entry : m_Providers) scale *= entry.provider->timeScale();
    Clock::timeScale = scale;
}

} // namespace framework

template struct engine::Class<framework::ZoTimeScaleManager>;
