/*
 * Chooses the words and the colour of a lesson and decides when another may replace it, for which
 * Show has to be called in every tick, also with an unchanged lesson.
 */
#include "game/match/hud/target_lesson.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"

namespace game {

void UIElement_TargetLesson::Visit(Fields& v) {
    v("frame", m_Frame);
    v("words", m_Words);
    v("color", m_Color);
    v("attackColor", m_AttackColor);
    v("waitColor", m_WaitColor);
}
void UIElement_TargetLesson::Hide() {
    m_Shown = TargetLesson::None;
    object().SetActive(false);
}
// With the words' place at 54, a target 40 above leaves them at -54. One at -50 pushes them below
// itself, to -104, and one at -200 lets them move above, to 54.
void UIElement_TargetLesson::KeepWordsOff(float i_Target) {
    constexpr float c_Far = 130; // a target so far below leaves room above the lesson, also for its own words
    const float place = i_Target < -c_Far ? m_WordsPlace : std::min(i_Target, 0.f) - m_WordsPlace;
    if (m_Words) m_Words->transform().SetLocalPosition({0, place, 0});
}
void UIElement_TargetLesson::Show(TargetLesson i_Lesson) {
    m_Other = i_Lesson == m_Shown ? 0 : m_Other + Clock::deltaTime;
    const bool bReads = m_Shown != TargetLesson::None;
    // The first lesson appears at once. Later ones, None included, wait until the shown one was
    // not asked for during m_Patience: at 0.3 s and ticks of 0.125 s, the third call changes it.
    if (i_Lesson == m_Shown || (bReads && m_Other < m_Patience)) return;
    m_Shown = i_Lesson;
    object().SetActive(i_Lesson != TargetLesson::None);
    if (i_Lesson == TargetLesson::None) return;
    const auto [key, color] = [&]() -> std::pair<const char*, Color> {
        switch (i_Lesson) {
            case TargetLesson::Aim:
                return {"tutorial_shoot_aircraft", m_AttackColor};
            case TargetLesson::Cool:
                return {"tutorial_overheat_gun", m_WaitColor};
            case TargetLesson::Fire:
                return {"tutorial_shoot_unit", m_AttackColor};
            case TargetLesson::Bomb:
                return {"tutorial_bomb_unit", m_AttackColor};
            // Only Approach gets here, as None has returned above.
            default:
                return {"tutorial_reach_aircraft", m_Color};
        }
    }();
    Bind(m_Words, QLocalization::Get(key));
    Bind(m_Words, color);
    Bind(m_Frame, color);
}

} // namespace game

template struct engine::Class<game::UIElement_TargetLesson>;
