/*
 * Leaves one scar each time the effect is enabled, at the first update. Light, foam and holes are
 * placed directly; the other kinds look for a surface with a ray straight down and leave nothing
 * where there is none above the sea.
 */
#include "game/visuals/effects/leaves_scar.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

#include <algorithm>

namespace game {

void LeavesScar::Visit(Fields& v) {
    v("kind", m_Kind);
    v("radius", m_Radius);
}
static int LayerOf(const RayHit& i_Hit) {
    return i_Hit.collider->object().layer();
}
void LeavesScar::OnUpdate() {
    if (std::exchange(m_bLeft, true)) return;
    const Vector3 place = transform().position();
    const float radius = m_Radius * transform().scale().x;
    if (m_Kind == ScarKind::Light) return Scars::Add(m_Kind, place, radius);
    // Foam lies on the sea, at height 0, however high the burst was.
    if (m_Kind == ScarKind::Foam) return Scars::Add(m_Kind, {place.x, 0, place.z}, radius);
    constexpr uint32_t c_Units = 1u << LayerUnits, c_Solid = c_Units | 1u << LayerGround | 1u << LayerProps;
    if (m_Kind == ScarKind::Hole) { // in a wall or a hull as well, where it was hit
        Collider* hit = nullptr;
        const bool bUnit = Physics::OverlapSphere(place, 0.2f, std::span(&hit, 1), c_Units) > 0;
        Scars::Add(m_Kind, place, radius, bUnit ? &hit->object() : nullptr);
        return;
    }
    // What stands on land is burnt with the ground around it, and gone some time; a ship takes her marks along.
    const float above = 1 + radius * 0.2f, below = std::max(3.f, radius * 0.6f);
    RayHit hits[8];
    const size_t count = size_t(
        Physics::Raycast(place + Vector3::Up() * above, -Vector3::Up(), above + below, std::span(hits), c_Solid));
    const RayHit* found = nullptr;
    // A hit on a unit is kept only until one on ground or props turns up. Points at or below sea
    // level do not count.
    for (const RayHit& hit : std::span(hits).first(count))
        if (hit.point.y > 0 && (!found || LayerOf(*found) == LayerUnits)) found = &hit;
    if (!found) return;
    const bool bEarth = LayerOf(*found) == LayerGround;
    // Only the ground takes the kind that was set. Elsewhere it becomes a burn of 0.7 times the
    // radius, so 10 gives 7.
    Scars::Add(bEarth ? m_Kind : ScarKind::Burn, found->point, bEarth ? radius : radius * 0.7f,
               LayerOf(*found) == LayerUnits ? &found->collider->object() : nullptr, found->normal);
}

} // namespace game

template struct engine::Class<game::LeavesScar>;
