/*
 * Multiplies the factors of all registered providers into Clock::timeScale, anew whenever one
 * joins, leaves or reports a change; outside Initialize and Uninitialize the scale is 1 and
 * registering does nothing.
 */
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
    m_Providers.push_back(i_Provider);
    UpdateTimeScale();
}
void ZoTimeScaleManager::UnregisterProvider(IZoTimeScaleProvider* i_Provider) {
    auto it = std::find(m_Providers.begin(), m_Providers.end(), i_Provider);
    if (it == m_Providers.end()) return;
    m_Providers.erase(it);
    // Without this the provider would go on calling the manager after it has left.
    i_Provider->onTimeScaleChangedEvent().Unsubscribe(this, &ZoTimeScaleManager::OnTimeScaleChangedEvent);
    UpdateTimeScale();
}
IZoTimeScaleProvider::~IZoTimeScaleProvider() {
    auto* manager = ZoTimeScaleManager::existing();
    // Asks only for an existing manager. The provider is taken out before the product is formed,
    // so the dying object is not read.
    if (manager && std::erase(manager->m_Providers, this)) manager->UpdateTimeScale();
}

void ZoTimeScaleManager::UpdateTimeScale() {
    // Starting at 1 gives normal speed without providers. Factors 0 and 0.8 give 0; when the first
    // leaves, 0.8 remains.
    float scale = 1;
    for (const IZoTimeScaleProvider* provider : m_Providers) scale *= provider->timeScale();
    Clock::timeScale = scale;
}

} // namespace framework

template struct engine::Class<framework::ZoTimeScaleManager>;
