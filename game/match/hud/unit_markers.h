// These markers show whom one can shoot at on the ground and on the sea, while they are in view: a pulsing sign, and
// for those that the guns reach what they are and how far away.
#pragma once

#include "engine/math/curve.h"
#include "game/match/hud/hud_page.h"
#include "game/match/hud/target_lesson.h"

namespace game {

class UIElement_UnitMarker : public Component, protected UIBinder {
public:
    void Show(const ScreenPlace& i_Place, const std::string& i_UnitId, float i_Distance, const Color& i_Color,
              float i_Pulse);
    void PlaceWords(bool i_bInReach, WordSpace& io_Space);
    void Teach(TargetLesson i_Lesson) { // None: it is about another one
        if (!m_Lesson) return;
        i_Lesson == TargetLesson::None ? m_Lesson->Hide() : m_Lesson->Show(i_Lesson);
    }
    bool bHasWords() const { return m_bWords; }
    float distance() const { return m_DistanceNow; }
    float effort() const { return m_DistanceNow; }
    void Visit(Fields& v) override;

private:
    float m_ReferenceDistance = 3000;
    Ref<Visual> m_Root, m_Icon;
    Curve m_Alpha = Curve::Linear(0.5f, 1, 1, 0.1f), m_Scale = Curve::Linear(0, 1, 1, 0.5f);
    Ref<TextLabel> m_UnitName, m_Distance;
    Ref<UIElement_TargetLesson> m_Lesson;
    float m_NameVisibilityThreshold = 0.4f; // of the reference distance
    Color m_PulseColor{1, 0.8f, 0};
    std::string m_ShownId;
    int m_ShownDistance = -1;
    float m_DistanceNow = 0;
    bool m_bWords = false;
};

class UIPage_UnitMarkers : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override { m_Markers.Make(m_Template, m_MaxUnitMarkers); }
    void OnOpen() override { UpdateUnitMarkers(); }
    void OnLateTick() override { UpdateUnitMarkers(); }

private:
    void UpdateUnitMarkers();
    void Teach(); // about the nearest one, in the first battles
    Ref<UIElement_UnitMarker> m_Template;
    int32_t m_MaxUnitMarkers = 32, m_LessonBattles = 0;
    float m_VisibilityRangeFactor = 1, m_VisibilityRangeOffset = 0; // of the guns' reach; m
    float m_PulseTime = 1 / 3.f, m_Pulse = 0;                       // s
    WidgetSet<UIElement_UnitMarker> m_Markers;
    Ref<UIElement_UnitMarker> m_Taught;
    WordSpace m_Words;
    std::vector<UIElement_UnitMarker*> m_InOrder;
};

} // namespace game
