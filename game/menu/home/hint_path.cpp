/*
 * Lays copies of one image along a bent line, as a single mesh. The base class fills a dot as
 * large as the widget; Fill then shrinks and shifts that dot for each point of a cubic bezier
 * curve. The points, the step and the dot size come from the fields.
 */
#include "game/menu/home/hint_path.h"

#include "engine/objects/fields.h"
#include "framework/core/cubic_bezier.h"

namespace game {

void HintPath::Visit(Fields& v) {
    AtlasImage::Visit(v);
    v("from", m_From);
    v("over", m_Over);
    v("to", m_To);
    v("step", m_Step);
    v("dot", m_DotSize);
}
void HintPath::Fill(Geometry& o_Geometry) {
    Geometry dot; // as large as the widget; each dot is a smaller copy
    AtlasImage::Fill(dot);
    const Vector2 size{float(width()), float(height())};
    CubicBezier way;
    // Two thirds is the ratio that turns the middle point of a quadratic curve into the handles of
    // a cubic one. From (-120, -60) over (0, 80), start is (80, 93.3).
    const Vector2 start = (m_Over - m_From) * (2.f / 3), end = (m_To - m_Over) * (2.f / 3);
    CubicBezierFunctionLibrary::BuildFromPointsAndTangents(m_From, start, m_To, end, way);
    // At least two dots, or the division by count - 1 below would be by zero. The step is only a
    // guide: a length of 300 with a step of 16 gives 18 dots, 300 / 17 = 17.6 apart, so that both
    // ends get one.
    const int count = std::max(2, int(way.length() / std::max(m_Step, 1.f)));
    for (int i = 0; i < count; ++i) {
        // Goes by length and not by the curve's own parameter, which would crowd the dots where
        // the curve runs slowly.
        const Vector3 at = way.GetValue(way.GetPartAtLength(way.length() * float(i) / float(count - 1)));
        for (size_t k = 0; k < dot.verts.size(); ++k) {
            const Vector3& corner = dot.verts[k];
            o_Geometry.verts.emplace_back(at.x + corner.x / size.x * m_DotSize, at.y + corner.y / size.y * m_DotSize,
                                          0.f);
            o_Geometry.uvs.push_back(dot.uvs[k]);
            o_Geometry.cols.push_back(dot.cols[k]);
        }
    }
}

} // namespace game

template struct engine::Class<game::HintPath>;
