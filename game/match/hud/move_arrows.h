// Teaches hands that have never flown: an arrow for each way in which they can move a lever. It is gone as soon as they have
// moved it there for a moment.
//
//   <UIElement_MoveArrows left="Left" right="Right" up="Up" down="Down"/>        beside whatever names the keys
//
//   m_Arrows->Teach(hand);                                                       each frame, from -1 to 1 both ways
//   if (m_Arrows->IsLearnt()) ...
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

#include <array>

namespace game {

class UIElement_MoveArrows : public Component, protected UIBinder {
public:
    void SetVisible(bool i_bVisible) { object().SetActive(i_bVisible); }
    void Teach(Vector2 i_Hand);
    bool IsLearnt() const;
    bool HasBegun() const; // one way at least is known
    void Visit(Fields& v) override;

private:
    struct Way {
        Vector2 direction;
        Ref<SceneObject> arrow;
        float moved = 0; // s
    };
    std::array<Way, 4> m_Ways{{{{-1, 0}}, {{1, 0}}, {{0, 1}}, {{0, -1}}}};
    float m_Time = 0.3f, m_Push = 0.3f; // how long, and how far at least
};

} // namespace game
