#include "engine/services/screen_timeout.h"

#include "engine/objects/fields.h"

#include <SDL.h>

namespace engine {

void SetScreenTimeout::Visit(Fields& v) {
    v("mode", m_Mode);
}
void SetScreenTimeout::OnStart() { // without a window both do nothing
    if (m_Mode == ScreenTimeout::Never)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

} // namespace engine

template struct engine::Class<engine::SetScreenTimeout>;
