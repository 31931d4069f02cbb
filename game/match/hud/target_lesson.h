// Says to a beginner, at the mark of a target itself, what to do about it: a frame that catches the eye, and a few words.
//
//   marker->Teach(bReached ? TargetLesson::Aim : TargetLesson::Approach);
#pragma once

#include "engine/ui/label.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

enum class TargetLesson : int32_t { None, Approach, Aim, Cool, Fire, Bomb };

// Several targets that are as easy to reach would pass a lesson to and fro: it stays with its own until another is clearly
// easier.
template <class T>
T* TargetToTeach(T* i_Taught, T* i_Easiest) {
    constexpr float c_Clearly = 1.4f;
    return i_Taught && i_Easiest && i_Taught->effort() < c_Clearly * i_Easiest->effort() ? i_Taught : i_Easiest;
}

class UIElement_TargetLesson : public Component, protected UIBinder {
public:
    // Another lesson than the one that is read has to hold for a moment: at the edge of the guns' reach it would flicker.
    void Show(TargetLesson i_Lesson);
    TargetLesson shown() const { return m_Shown; }
    void Hide();                       // at once: it is about another target now
    void KeepWordsOff(float i_Target); // which is so much higher than the lesson, or lower
    void Visit(Fields& v) override;

private:
    TargetLesson m_Shown = TargetLesson::None;
    float m_WordsPlace = 54;              // units below the lesson
    float m_Patience = 0.3f, m_Other = 0; // s
    Ref<Visual> m_Frame;
    Ref<TextLabel> m_Words;
    Color m_Color{1, 1, 1}, m_AttackColor{1, 0, 0}, m_WaitColor{1, 0.9f, 0};
};

} // namespace game
