/*
 * Switches SDL's screen saver off or on: OnStart does it once by the mode, and in Custom mode
 * OnUpdate follows the time since the last input.
 */
#include "engine/services/screen_timeout.h"

#include "engine/input/last_use.h"
#include "engine/objects/fields.h"

#include <SDL.h>

namespace engine {

void SetScreenTimeout::Visit(Fields& v) {
    v("mode", m_Mode);
    v("seconds", m_CustomValue);
}
void SetScreenTimeout::KeepOn(bool i_bOn) { // without a window both do nothing
    m_bKeptOn = i_bOn;
    if (i_bOn)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}
void SetScreenTimeout::OnStart() {
    KeepOn(m_Mode != ScreenTimeout::System);
}
void SetScreenTimeout::OnUpdate() {
    if (m_Mode != ScreenTimeout::Custom) return;
    // With 60 seconds, 59 keep it on and 60 let it go dark.
    const bool bOn = SecondsSinceLastUse() < m_CustomValue;
    if (bOn != m_bKeptOn) KeepOn(bOn);
}

} // namespace engine

template struct engine::Class<engine::SetScreenTimeout>;
