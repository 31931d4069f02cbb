/*
 * Draws a burst of shapes whose paths are worked out from the time since Play, not stepped from
 * frame to frame. Play rolls the fixed values of each spark, OnUpdate moves the one shared time
 * on, and Fill computes place, turn, size and fade from both.
 */
#include "engine/ui/sparks.h"

#include "engine/objects/fields.h"
#include "engine/random/random.h"
#include "engine/time/clock.h"
#include "engine/ui/atlas.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Sparks::Visit(Fields& v) {
    AtlasImage::Visit(v);
    v("count", m_Count);
    v("size", m_Size);
    v("speed", m_Speed);
    v("gravity", m_Gravity);
    v("lifetime", m_Lifetime);
}

void Sparks::Play() {
    Random& random = Random::Shared();
    m_Sparks.clear();
    for (int i = 0; i < m_Count; ++i) {
        const float angle = random.Range(0.f, 6.2831853f), speed = random.Range(m_Speed.x, m_Speed.y);
        m_Sparks.push_back({{std::cos(angle) * speed, std::sin(angle) * speed},
                            m_Size * random.Range(0.5f, 1.f),
                            m_Lifetime * random.Range(0.6f, 1.f),
                            random.Range(-6.f, 6.f)});
    }
    m_Time = 0;
    m_bPlaying = !m_Sparks.empty();
    MarkChanged();
}
void Sparks::StopAndClear() {
    m_Sparks.clear();
    m_bPlaying = false;
    MarkChanged();
}
void Sparks::OnUpdate() {
    if (!m_bPlaying) return;
    m_Time += Clock::unscaledDeltaTime;
    // Each spark got 0.6 to 1 of this lifetime, so all have faded by now.
    if (m_Time >= m_Lifetime) return StopAndClear();
    MarkChanged();
}

void Sparks::Fill(Geometry& g) {
    if (!m_bPlaying) return;
    // One sprite, asked for at the full size, serves all sparks, since none is drawn larger than
    // that.
    const ShapeSprite& sprite = Atlas::Shape(shape(), m_Size * pixelScale());
    if (!sprite.bValid) return;
    const Vector4 uv = sprite.region.uv(), rect = drawingRect();
    const Vector2 middle((rect.x + rect.z) / 2, (rect.y + rect.w) / 2);
    for (const Spark& spark : m_Sparks) {
        const float age = m_Time / spark.lifetime;
        if (age >= 1) continue;
        // Speed falls evenly to nothing over a spark's life: 600 units a second with a lifetime of
        // 1 s end 300 units out, gravity aside.
        const float slowed = m_Time * (1 - age * 0.5f); // the air holds it back
        const Vector2 at = middle + spark.velocity * slowed - Vector2(0, m_Gravity * m_Time * m_Time / 2);
        const float half = spark.size / 2 * (1 - age * age);
        const size_t first = g.verts.size();
        // Laid around the origin first, so that the loop below turns the new corners about the
        // spark's own middle.
        g.Quad(-half, -half, half, half, uv.x, uv.y, uv.z, uv.w, color().WithAlpha(color().a * (1 - age)));
        const float c = std::cos(spark.turn * m_Time), s = std::sin(spark.turn * m_Time);
        for (size_t i = first; i < g.verts.size(); ++i) {
            const Vector3 corner = g.verts[i];
            g.verts[i] = {at.x + corner.x * c - corner.y * s, at.y + corner.x * s + corner.y * c, 0};
        }
    }
}

} // namespace engine

template struct engine::Class<engine::Sparks>;
