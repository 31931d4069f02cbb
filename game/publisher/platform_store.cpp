/*
 * Holds the one store that the game asks, made at the first Get; Set destroys the old one, and
 * references to it end there.
 */
#include "game/publisher/platform_store.h"

#include "engine/services/device.h"
#include "game/publisher/scripted_store.h"

namespace game {

static std::unique_ptr<PlatformStore> s_Store;

PlatformStore& PlatformStore::Get() {
    if (!s_Store && Device::HasCommandLine("--developer")) s_Store = std::make_unique<ScriptedStore>();
    if (!s_Store) s_Store = std::make_unique<PlatformStore>();
    return *s_Store;
}
void PlatformStore::Set(std::unique_ptr<PlatformStore> i_Store) {
    s_Store = std::move(i_Store);
}

} // namespace game
