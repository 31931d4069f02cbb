// SignCover marks what is drawn over the world and has to be read: the clock with the scores, the radar, who shot down
// whom. Signs at the edge of the screen keep out of its frame, and so do the words of those within. Behind one that
// hides, nothing is seen at all.
//
//   <object name="Disc"><Frame .../><SignCover hides="true"/>
#pragma once

#include "engine/objects/component.h"
#include "engine/ui/box.h"
#include "game/common/namespace.h"

namespace game {

class SignCover : public Component {
public:
    static const std::vector<SignCover*>& All(); // that are on
    Rect In(const Transform& i_Page) const;
    bool bHides() const { return m_bHides; }
    // The point of the way from there to the middle of the page where the frame ends, grown by a margin.
    static Vector2 MoveOut(const Rect& i_Cover, Vector2 i_Place, float i_Margin);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool m_bHides = false;
};

} // namespace game
