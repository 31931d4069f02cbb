/*
 * Builds a disc from quads that all take one point of a plain white texture, so their colours
 * alone make the picture. The setters store the colours or the highlighted piece and mark the
 * widget as changed. Fill then lays the pieces around the middle, darker towards it, and the
 * dividing lines on top. Soft edges come from corners whose alpha is zero.
 */
#include "engine/ui/pie.h"

#include "engine/objects/fields.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Pie::Visit(Fields& v) {
    AtlasImage::Visit(v);
    v("line", m_Line);
}
void Pie::SetPieces(std::vector<Color> i_Colors) {
    m_Colors = std::move(i_Colors);
    m_Highlighted = -1;
    MarkChanged();
}
// An index past the last piece matches none of them and so puts them all in the shade.
void Pie::Highlight(int i_Piece) {
    if (m_Highlighted == i_Piece) return;
    m_Highlighted = i_Piece;
    MarkChanged();
}

static Color Darker(const Color& c, float i_Part) {
    return {c.r * i_Part, c.g * i_Part, c.b * i_Part, c.a};
}
void Pie::Fill(Geometry& g) {
    const ShapeSprite& white = Atlas::Shape("white", 1);
    if (!white.bValid || m_Colors.empty()) return;
    const Vector4 uv = white.region.uv(), rect = drawingRect();
    const Vector2 inAtlas((uv.x + uv.z) / 2, (uv.y + uv.w) / 2), middle((rect.x + rect.z) / 2, (rect.y + rect.w) / 2);
    // One pixel in units: 0.5 at a pixel scale of 2. It is the width of the soft rim.
    const float radius = std::min(rect.z - rect.x, rect.w - rect.y) / 2, soft = 1 / std::max(pixelScale(), 0.1f);
    auto quad = [&](const Vector2(&i_Corners)[4], const Color(&i_Colors)[4]) {
        for (int i = 0; i < 4; ++i) {
            g.verts.push_back(middle + i_Corners[i]);
            g.uvs.push_back(inAtlas);
            g.cols.push_back(i_Colors[i].WithAlpha(i_Colors[i].a * color().a));
        }
    };

    constexpr float c_Turn = 6.2831853f;
    const float piece = c_Turn / float(m_Colors.size());
    // Four pieces give 1.571 / 0.06, rounded up to 27 steps each.
    const int steps = std::max(int(std::ceil(piece / 0.06f)), 1);
    auto at = [](float i_Angle) { return Vector2(std::sin(i_Angle), std::cos(i_Angle)); }; // clockwise from above
    for (size_t i = 0; i < m_Colors.size(); ++i) {
        const bool bShade = m_Highlighted >= 0 && m_Highlighted != int(i);
        const Color outer = Darker(m_Colors[i], bShade ? 0.45f : 1), inner = Darker(outer, 0.62f);
        for (int s = 0; s < steps; ++s) {
            // Half a piece back, so that piece 0 has its middle at angle 0: of four pieces it runs
            // from -45 to 45 degrees.
            const float begin = (float(i) - 0.5f) * piece + piece * float(s) / float(steps);
            const Vector2 a = at(begin), b = at(begin + piece / float(steps));
            quad({{}, a * (radius - soft), b * (radius - soft), {}}, {inner, outer, outer, inner});
            quad({a * (radius - soft), a * radius, b * radius, b * (radius - soft)},
                 {outer, outer.WithAlpha(0), outer.WithAlpha(0), outer});
        }
    }
    const float half = 1.5f + soft;
    // A single piece has no neighbour and gets no line.
    for (size_t i = 0; i < m_Colors.size() && m_Colors.size() > 1; ++i) {
        const Vector2 out = at((float(i) + 0.5f) * piece), aside = Vector2(out.y, -out.x) * half,
                      end = out * (radius - 1);
        const Color faded = m_Line.WithAlpha(0);
        quad({aside * -1.f, end - aside, end, {}}, {faded, faded, m_Line, m_Line});
        quad({{}, end, end + aside, aside}, {m_Line, m_Line, faded, faded});
    }
}

} // namespace engine

template struct engine::Class<engine::Pie>;
