/*
 * A few times a second this measures how far its object moved over the ground and eases that into
 * a smoothed speed. The foam is made once the speed first passes 0.3 m/s; after that only its
 * strength and whether it is enabled follow the speed.
 */
#include "game/visuals/effects/wake.h"

#include "engine/objects/scene_object.h"
#include "engine/render/decal.h"
#include "engine/render/land.h"
#include "engine/render/scars.h"
#include "engine/time/clock.h"

#include <algorithm>

namespace game {

void Wake::OnLateUpdate() {
    constexpr float c_Pause = 0.25f, c_Fast = 9; // s; m/s
    m_Waited += Clock::deltaTime;
    if (m_Waited < c_Pause || !Picture::bSeen) return;
    const Vector3 place = transform().position(), moved = place - std::exchange(m_Last, place);
    // The first sample has no earlier place to compare with, so it counts as 0.
    const float speed = std::exchange(m_bStarted, true) ? Vector2(moved.x, moved.z).magnitude() / m_Waited : 0;
    m_Waited = 0;
    // A sample of 36 m/s or more counts as 0, and each sample closes a fifth of the gap: from rest
    // at a steady 5 m/s, 1.0 and then 1.8.
    m_Speed = Lerp(m_Speed, speed < 4 * c_Fast ? speed : 0, 0.2f); // whatever jumps has not sailed
    if (!m_Foam && m_Speed > 0.3f) Make();
    if (!m_Foam) return;
    m_Foam->look.z = std::min(m_Speed / c_Fast, 1.f);
    m_Foam->SetEnabled(m_Speed > 0.2f);
}
void Wake::Make() {
    const LandShape* land = Land::Current() ? Land::Current()->shape.get() : nullptr;
    const Vector3 place = transform().position();
    if (!land || land->Height(place.x, place.z) > -0.5f) return SetEnabled(false); // it drives
    Bounds hull;
    for (auto* renderer : object().GetComponentsInChildren<MeshRenderer>()) {
        const Bounds part = renderer->localBounds();
        hull.extents = {std::max(hull.extents.x, part.extents.x), 0, std::max(hull.extents.z, part.extents.z)};
    }
    m_Foam = Scars::AddWake(object(), hull.extents.x, hull.extents.z);
}

} // namespace game

template struct engine::Class<game::Wake>;
