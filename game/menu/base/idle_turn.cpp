/*
 * Runs a sign through a ten-second cycle of rest, speeding up, steady turning and slowing down,
 * where one share from 0 to 1 sets both the light's alpha and the speed. Only disabling puts the
 * sign upright; between cycles it keeps its angle.
 */
#include "game/menu/base/idle_turn.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"

namespace game {

void UIElement_IdleTurn::Visit(Fields& v) {
    v("sign", m_Sign);
    v("light", m_Light);
}
void UIElement_IdleTurn::Light(float i_Alpha) {
    if (m_Light) m_Light->SetAlpha(i_Alpha);
}
void UIElement_IdleTurn::OnDisabled() { // it begins with a whole rest, as it once stood
    m_Phase = Pause;
    m_Timer = 0;
    Light(0);
    if (m_Sign) m_Sign->transform().SetLocalRotation(Quaternion());
}
void UIElement_IdleTurn::OnUpdate() {
    constexpr float c_Seconds[] = {5, 1, 3, 1};  // of each phase
    constexpr float c_Speed = 0.25f * 57.29578f; // degrees a second
    m_Timer += Clock::unscaledDeltaTime;
    if (m_Timer > c_Seconds[m_Phase]) {
        // The excess goes into the next phase: 5.02 s of rest leave 0.02 s of Faster.
        m_Timer -= c_Seconds[m_Phase];
        m_Phase = Phase((m_Phase + 1) % Count);
    }
    // After a long frame the timer may exceed even the new phase; the limit keeps the share within
    // 0 and 1.
    const float done = std::min(m_Timer / c_Seconds[m_Phase], 1.f);
    const float share = m_Phase == Pause ? 0 : m_Phase == Faster ? done : m_Phase == Slower ? 1 - done : 1;
    Light(share);
    if (!m_Sign || share == 0) return;
    Transform& sign = m_Sign->transform();
    sign.SetLocalRotation(sign.localRotation() * Quaternion::Euler({0, 0, c_Speed * share * Clock::unscaledDeltaTime}));
}

} // namespace game

template struct engine::Class<game::UIElement_IdleTurn>;
