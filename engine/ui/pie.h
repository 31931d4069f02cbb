// A disc of equal pieces, the first one in the middle above and the others clockwise. Its rim and its lines are smooth at every size,
// also while it turns.
//
//   <Pie line="$inkDeep"/>       pie->SetPieces({red, blue, red, blue});
#pragma once

#include "engine/ui/image.h"

#include <vector>

namespace engine {

class Pie : public AtlasImage {
public:
    void SetPieces(std::vector<Color> i_Colors);
    int count() const { return int(m_Colors.size()); }
    void Highlight(int i_Piece); // the others lie in the shade; -1: none does
    void Fill(Geometry& o_Geometry) override;
    void Visit(Fields& v) override;

private:
    std::vector<Color> m_Colors;
    Color m_Line;
    int m_Highlighted = -1;
};

} // namespace engine
