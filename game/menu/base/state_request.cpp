/*
 * Cancels the request under way, emptying m_Request first so that a Send during the cancelling
 * keeps its own.
 */
#include "game/menu/base/state_request.h"

namespace game {

void StateRequest::Cancel() {
    if (const RequestPtr request = std::exchange(m_Request, nullptr)) request->Cancel();
}

} // namespace game

template struct engine::Class<game::StateRequest>;
