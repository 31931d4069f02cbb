// The way that an aircraft takes in the picture of a hint: dots along a bend.
//
//   <HintPath from="-120 -60" over="0 80" to="120 -60"/>
#pragma once

#include "engine/ui/image.h"
#include "game/common/namespace.h"

namespace game {

class HintPath : public AtlasImage {
public:
    void Fill(Geometry& o_Geometry) override;
    void Visit(Fields& v) override;

private:
    Vector2 m_From, m_Over, m_To; // from the widget's middle; the way bends towards the second one
    float m_Step = 16, m_DotSize = 6;
};

} // namespace game
