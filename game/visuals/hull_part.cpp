/*
 * Names the fields of hull parts for a visitor and prepares their values for drawing. SolidColor
 * makes an authored colour linear, and Refine puts more sections between the authored ones. The
 * names given to the visitor drop the b of flags, so bMirror goes by mirror.
 */
#include "game/visuals/hull_part.h"

#include <algorithm>
#include <cmath>

namespace game {

void HullSection::Visit(Fields& v) {
    v("z", z);
    v("width", width);
    v("height", height);
    v("y", y);
    v("round", round);
}
void HullPart::Visit(Fields& v) {
    v("name", name);
    v("sections", sections);
    v("x", x);
    v("mirror", bMirror);
    v("glass", bGlass);
    v("painted", bPainted);
    v("color", color);
    v("frames", frames);
    v("rails", rails);
    v("railsTo", railsTo);
    v("repeat", repeat);
    v("step", step);
    v("group", group);
    v("openBehind", openBehind);
    v("mouth", bMouth);
    v("cylinders", cylinders);
    v("along", along);
    v("top", top);
}
void SocketPoint::Visit(Fields& v) {
    v("name", name);
    v("position", position);
    v("rotation", rotation);
}

// Raises each channel to 2.2, so 0.5 becomes about 0.22. Alpha is 0 here, where c_Painted has 255.
Color32 SolidColor(const Color& c) {
    auto part = [](float f) { return std::pow(f, 2.2f); };
    return Color(part(c.r), part(c.g), part(c.b), 0);
}
// For n sections this gives (n - 1) * i_Steps + 1: three at four steps make nine. An empty list
// stays empty, and a single section comes back unchanged.
std::vector<HullSection> Refine(const std::vector<HullSection>& i_Sections, int i_Steps) {
    std::vector<HullSection> out;
    int count = int(i_Sections.size());
    for (int i = 0; i + 1 < count; ++i) {
        // At the ends the missing neighbour is the end section itself, which makes the tangent
        // there zero.
        const HullSection &a = i_Sections[size_t(std::max(0, i - 1))], &b = i_Sections[size_t(i)],
                          &c = i_Sections[size_t(i + 1)], &d = i_Sections[size_t(std::min(count - 1, i + 2))];
        for (int k = 0; k < i_Steps; ++k) {
            float t = float(k) / float(i_Steps);
            // Tangents by distance, so that close sections do not make the next ones swing.
            auto blend = [&](float HullSection::*f) {
                // The tests against equal z keep this from dividing by zero.
                float h = c.z - b.z, mb = a.z != c.z ? (c.*f - a.*f) / (c.z - a.z) * h : 0,
                      mc = d.z != b.z ? (d.*f - b.*f) / (d.z - b.z) * h : 0;
                // A tangent is dropped where the values turn or stay level, so widths of 1, 2, 2
                // do not swell beyond 2.
                if ((c.*f - b.*f) * (b.*f - a.*f) <= 0) mb = 0;
                if ((d.*f - c.*f) * (c.*f - b.*f) <= 0) mc = 0;
                float t2 = t * t, t3 = t2 * t;
                return (2 * t3 - 3 * t2 + 1) * (b.*f) + (t3 - 2 * t2 + t) * mb + (3 * t2 - 2 * t3) * (c.*f) +
                       (t3 - t2) * mc;
            };
            out.push_back({b.z + (c.z - b.z) * t, blend(&HullSection::width), blend(&HullSection::height),
                           blend(&HullSection::y), blend(&HullSection::round)});
        }
    }
    // Each pair adds its start but not its end.
    if (count) out.push_back(i_Sections.back());
    return out;
}

} // namespace game
