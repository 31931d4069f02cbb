// FrameLimit says how many frames a second the game draws: what a scene wants, and as many as there can be while
// something loads.
//
//   FrameLimit::Set(30);
//   m_Hurry = FrameLimit::Lift();      // no limit for as long as anybody keeps one
#pragma once

#include "game/common/namespace.h"

#include <memory>

namespace game {

struct FrameLimit {
    static void Set(int i_FramesPerSecond);
    [[nodiscard]] static std::shared_ptr<const void> Lift();
};

} // namespace game
