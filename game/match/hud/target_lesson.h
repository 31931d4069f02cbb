// Says to a beginner, at the mark of a target itself, what to do about it: a frame that catches the eye, and a few words.
//
//   marker->Teach(bReached ? TargetLesson::Aim : TargetLesson::Approach);
#pragma once

#include "engine/ui/label.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

enum class TargetLesson : int32_t { None, Approach, Aim, Cool, Fire, Bomb };

class UIElement_TargetLesson : public Component, protected UIBinder {
public:
    void Show(TargetLesson i_Lesson);
    void Visit(Fields& v) override;

private:
    TargetLesson m_Shown = TargetLesson::None;
    Ref<Visual> m_Frame;
    Ref<TextLabel> m_Words;
    Color m_Color{1, 1, 1}, m_AttackColor{1, 0, 0}, m_WaitColor{1, 0.9f, 0};
};

} // namespace game
