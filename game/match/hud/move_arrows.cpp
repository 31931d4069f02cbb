/*
 * Adds up for each of four directions how long the hand was pushed that way, and hides its arrow
 * once the time is reached.
 */
#include "game/match/hud/move_arrows.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"

#include <algorithm>

namespace game {

void UIElement_MoveArrows::Visit(Fields& v) {
    v("left", m_Ways[0].arrow);
    v("right", m_Ways[1].arrow);
    v("up", m_Ways[2].arrow);
    v("down", m_Ways[3].arrow);
    v("time", m_Time);
    v("push", m_Push);
}
void UIElement_MoveArrows::Teach(Vector2 i_Hand) {
    for (Way& way : m_Ways) {
        // Separate pushes add up, and a diagonal (0.5, 0.5) counts for right and up alike.
        if (Dot(i_Hand, way.direction) >= m_Push) way.moved += Clock::deltaTime;
        BindActive(way.arrow, way.moved < m_Time);
    }
}
bool UIElement_MoveArrows::IsLearnt() const {
    // A way without an arrow counts as learnt.
    return std::ranges::all_of(m_Ways, [this](const Way& i_Way) { return !i_Way.arrow || i_Way.moved >= m_Time; });
}
bool UIElement_MoveArrows::HasBegun() const {
    return std::ranges::any_of(m_Ways, [this](const Way& i_Way) { return i_Way.arrow && i_Way.moved >= m_Time; });
}

} // namespace game

template struct engine::Class<game::UIElement_MoveArrows>;
