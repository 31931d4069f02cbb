// This page shows where to shoot so that it hits: a ring ahead of each enemy in reach. Its parts turn red, one for each
// gun that reaches so far, and a dot in it says that the guns point there.
#pragma once

#include "engine/ui/basic_sprite.h"
#include "game/match/hud/hud_page.h"
#include "game/match/hud/target_lesson.h"

namespace game {

class Guns;

class UIElement_ObjectivePrediction : public Component, protected UIBinder {
public:
    void SetNumGuns(int i_Count); // the ring has as many parts
    void SetPartColor(int i_Gun, const Color& i_Color);
    void SetPositions(const Vector3& i_Aircraft, const Vector3& i_Predicted);
    void SetDistance(float i_Distance);
    float effort() const { return m_Effort; } // to get the sight on it
    void SetAwayFromSight(float i_Units) {
        constexpr float c_Least = 60, c_FromAfar = 1000; // a turn is sooner made than a way
        m_Effort = std::max(i_Units, c_Least) + (bReached ? 0 : c_FromAfar);
    }
    void SetLocked(bool i_bLocked) { BindActive(m_Locked, bLocked = i_bLocked); }
    void Teach(TargetLesson i_Lesson);
    void StopTeaching() {
        if (m_Lesson) m_Lesson->Hide();
    }
    void Visit(Fields& v) override;
    bool bReached = false, bLocked = false; // by the guns; by the sight
    Vector3 offset;                         // from the aircraft to where it will be, as it is shown
    bool bHasOffset = false;

protected:
    void OnDisabled() override { bHasOffset = false; }

private:
    Ref<Visual> m_Root;
    Ref<Transform> m_Line; // from the aircraft to the ring
    Ref<SceneObject> m_Locked;
    Ref<UIElement_TargetLesson> m_Lesson;
    Vector3 m_ToAircraft;
    float m_Effort = 0;
    std::vector<Ref<UIBasicSprite>> m_Parts;
    Vector2 m_DistanceRange{1500, 3000}, m_AlphaRange{1, 0.1f};
    Vector2 m_SizeDistances{300, 1000}, m_SizeRange{1, 0.5f}; // smaller than the box that it leads
    float m_Size = 1;
    int m_NumGuns = 0;
};

class UIPage_ObjectivePredictions : public HudPage {
public:
    // Two points of a page lie together; how near they must be depends on the distance.
    static bool ComputeLockedFlag(float i_Distance, const Vector3& a, const Vector3& b, Vector2 i_Distances,
                                  Vector2 i_Thresholds);
    void Visit(Fields& v) override;

protected:
    void OnAwakeCallback() override;
    void OnOpen() override { UpdatePredictions(); }
    void OnLateTick() override { UpdatePredictions(); }

private:
    void UpdatePredictions();
    void Teach(const Guns& i_Guns); // about the enemy that is the easiest to aim at, in the first battles
    void Predict(Aircraft& i_Aircraft, const ScreenPlace& i_Aim);
    Ref<UIElement_ObjectivePrediction> m_Template;
    int32_t m_MaxObjectives = 32, m_LessonBattles = 0;
    float m_VisiblePredictionDistanceFactor = 1.5f, m_FallbackPredictionTime = 4, m_PredictionReconciliationTime = 1;
    Vector2 m_LockedThresholdInputRange{200, 800}, m_LockedThresholdOutputRange{10, 10}; // m, units
    Color m_ReachedColor{1, 0, 0};
    WidgetSet<UIElement_ObjectivePrediction> m_Markers;
    Ref<UIElement_ObjectivePrediction> m_Taught;
};

} // namespace game
