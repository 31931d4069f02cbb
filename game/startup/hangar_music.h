// Some days have music of their own in the hangar. It is fetched during the start, and when it cannot be had the usual one plays.
#pragma once

#include "engine/audio/audio_clip.h"
#include "game/startup/initialization_behavior.h"

namespace game {

Ref<AudioClip> GetHangarMusic(); // of today; none: the usual one

class IbHangarMusic : public InitializationRoutine {
protected:
    Routine Run() override;
};

} // namespace game
