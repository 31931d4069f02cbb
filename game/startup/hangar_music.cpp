/*
 * Finds the music for the present game time and program version, has it fetched while the game
 * starts, and later takes the clip from the dispatcher's cache.
 */
#include "game/startup/hangar_music.h"

#include "engine/services/device.h"
#include "framework/runtime/static_configuration.h"
#include "framework/runtime/url_dispatcher.h"
#include "game/common/documents.h"
#include "game/common/game_time.h"
#include "game/titledata/hangar/hangar.h"

namespace game {

static std::string AddressOfToday() {
    const auto entry =
        GamePlayFab::Get<PTD_HangarMusic>()->GetEntryByDateTime(GameTime::utcNowMain(), Device::applicationVersion());
    return entry && !entry->audioClip.empty() ? RemoteStaticConf::BuildPath(entry->audioClip) : "";
}

Ref<AudioClip> GetHangarMusic() {
    // Looked up anew at each call, so after a change of day this may be another address than the
    // one fetched at the start.
    const std::string address = AddressOfToday();
    return address.empty() ? nullptr : UrlDispatcher::instance()->GetCachedAudioClip(address, AudioType::OggVorbis);
}

Routine IbHangarMusic::Run() {
    const std::string address = AddressOfToday();
    engine::Answer<bool> answered;
    if (address.empty())
        answered(true);
    else
        UrlDispatcher::AudioClipCallMain(
            address, AudioType::OggVorbis, [answered](Ref<AudioClip>) { answered(true); },
            [answered](const std::string&) { answered(false); }, "hangar_music");
    // No address, a clip and a failure each give an answer, so the start doesn't wait here
    // forever. The step completes without an error in all three cases.
    co_await answered;
    Complete();
}

} // namespace game
