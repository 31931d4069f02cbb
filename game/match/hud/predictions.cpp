/*
 * Rebuilds the aim markers on opening and at each late tick. Predict claims a marker for an
 * aircraft that is not on the own side and passes its tests of range and screen, then fills it.
 * After that Teach compares the shown markers and leaves a lesson on one of them at most. Ranges
 * to the aircraft are measured in the world, but the lock and the effort are measured on the page.
 * A marker keeps its smoothed offset between frames until it is disabled.
 */
#include "game/match/hud/predictions.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/core/value_remapper.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/hud/gun_widgets.h"
#include "game/titledata/match/match_rules.h"

#include <algorithm>

namespace game {

void UIElement_ObjectivePrediction::Visit(Fields& v) {
    v("root", m_Root);
    v("line", m_Line);
    v("locked", m_Locked);
    v("parts", m_Parts);
    v("lesson", m_Lesson);
    v("distances", m_DistanceRange);
    v("alphas", m_AlphaRange);
    v("sizeDistances", m_SizeDistances);
    v("sizes", m_SizeRange);
}
void UIElement_ObjectivePrediction::SetNumGuns(int i_Count) {
    // The same count again leaves the parts as they are. Otherwise at least one part is shown, and
    // no more than there are: four guns on four parts give quarters turned by 0, 90, 180 and 270
    // degrees.
    if (std::exchange(m_NumGuns, i_Count) == i_Count) return;
    const int shown = std::min(std::max(i_Count, 1), int(m_Parts.size()));
    for (int i = 0; i < int(m_Parts.size()); ++i) {
        UIBasicSprite* part = m_Parts[size_t(i)].get();
        BindActive(part, i < shown);
        if (!part) continue;
        part->SetFillAmount(1.f / float(shown));
        part->transform().SetLocalRotation(Quaternion::Euler(0, 0, 360.f * float(i) / float(shown)));
    }
}
void UIElement_ObjectivePrediction::SetPartColor(int i_Gun, const Color& i_Color) {
    if (i_Gun >= int(m_Parts.size()) || !m_Parts[size_t(i_Gun)]) return;
    // The part keeps its own alpha, so a new color does not undo its fading.
    Bind(m_Parts[size_t(i_Gun)], i_Color.WithAlpha(m_Parts[size_t(i_Gun)]->color().a));
}
void UIElement_ObjectivePrediction::SetPositions(const Vector3& i_Aircraft, const Vector3& i_Predicted) {
    transform().SetLocalPosition(i_Predicted);
    m_ToAircraft = i_Aircraft - i_Predicted;
    if (!m_Line) return;
    // The division undoes the scale of the ring, so SetDistance has to come first. At a size of
    // 0.5 an aircraft 100 units away is 200 away here, and the line gets 186.
    const Vector3 back = (i_Aircraft - i_Predicted) / m_Size;
    m_Line->SetLocalRotation(Quaternion::Euler(0, 0, std::atan2(back.y, back.x) * c_RadToDeg));
    if (auto* line = m_Line->object().GetComponent<Visual>()) {
        const int length = std::max(int(back.magnitude()) - 14, 0); // it begins at the ring's edge
        BindActive(line, length > 4);
        line->SetWidth(std::max(length, 2));
    }
    // Without a distance there is no direction to normalize, so the line then rests in the middle.
    m_Line->SetLocalPosition(back.magnitude() > 0 ? back.normalized() * 14.f : Vector3());
}
void UIElement_ObjectivePrediction::SetDistance(float i_Distance) {
    if (!m_Root) return;
    // SetPositions divides by this size, hence the floor of 0.1.
    m_Size = std::max(ValueRemapper{m_SizeDistances, m_SizeRange}.Evaluate(i_Distance), 0.1f);
    m_Root->transform().SetLocalScale({m_Size, m_Size, 1});
    m_Root->SetAlpha(ValueRemapper{m_DistanceRange, m_AlphaRange}.Evaluate(i_Distance));
}
void UIElement_ObjectivePrediction::Teach(TargetLesson i_Lesson) {
    if (!m_Lesson) return;
    m_Lesson->Show(i_Lesson);
    // One flies towards the aircraft, but shoots at the ring.
    const bool bAtAircraft = m_Lesson->shown() == TargetLesson::Approach;
    // The marker itself stands at the ring, so zero means the ring, and m_ToAircraft, left by the
    // last SetPositions, means the aircraft.
    m_Lesson->transform().SetLocalPosition(bAtAircraft ? m_ToAircraft : Vector3());
    m_Lesson->KeepWordsOff(bAtAircraft ? 0 : m_ToAircraft.y);
}

// The two ranges for the lock are not among these fields: they keep their defaults unless
// OnAwakeCallback takes them from the game rules.
void UIPage_ObjectivePredictions::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("marker", m_Template);
    v("count", m_MaxObjectives);
    v("lessonBattles", m_LessonBattles);
    v("reachFactor", m_VisiblePredictionDistanceFactor);
    v("fallbackTime", m_FallbackPredictionTime);
    v("smoothing", m_PredictionReconciliationTime);
    v("reachedColor", m_ReachedColor);
}
void UIPage_ObjectivePredictions::OnAwakeCallback() {
    m_Markers.Make(m_Template, m_MaxObjectives);
    const PTD_GameplaySettings& rules = *GamePlayFab::Get<PTD_GameplaySettings>();
    if (rules.ui_TargetLockedMaxWorldDistance <= 0) return; // there is no backend: a gallery
    m_LockedThresholdInputRange = {rules.ui_TargetLockedMinWorldDistance, rules.ui_TargetLockedMaxWorldDistance};
    m_LockedThresholdOutputRange = {rules.ui_TargetLockedThresholdAtMinDistance,
                                    rules.ui_TargetLockedThresholdAtMaxDistance};
}
bool UIPage_ObjectivePredictions::ComputeLockedFlag(float i_Distance, const Vector3& a, const Vector3& b,
                                                    Vector2 i_Distances, Vector2 i_Thresholds) {
    // Squares are compared, which saves a root. With a threshold of 10, points apart by (6, 7)
    // give 85 < 100 and are locked; (8, 6) gives just 100 and is not.
    const float threshold = ValueRemapper{i_Distances, i_Thresholds}.Evaluate(i_Distance);
    return (a - b).sqrMagnitude() < threshold * threshold;
}
void UIPage_ObjectivePredictions::UpdatePredictions() {
    // Begin and End enclose the frame even without guns or a camera; then no marker is claimed in
    // between.
    m_Markers.Begin();
    const Guns* guns = referenceGo() ? referenceGo()->GetComponent<Guns>() : nullptr;
    if (guns && camera() && !guns->machineGuns().empty()) {
        const ScreenPlace aim = PlaceOnScreen(guns->convergencePosition());
        ForEachAircraft([&](Aircraft& i_Aircraft) {
            if (SideOf(i_Aircraft.object()) != Side::Own) Predict(i_Aircraft, aim);
        });
        // This has to wait until each enemy went through Predict, as it needs their efforts and
        // locks of this frame.
        Teach(*guns);
    }
    m_Markers.End();
}
void UIPage_ObjectivePredictions::Teach(const Guns& i_Guns) {
    UIElement_ObjectivePrediction *easiest = nullptr, *taught = nullptr;
    bool bAims = false; // at any of them; the line above the sight tells him to fire
    m_Markers.ForShown([&](UIElement_ObjectivePrediction& i_Marker) {
        if (!easiest || i_Marker.effort() < easiest->effort()) easiest = &i_Marker;
        // The marker taught last time counts only if it is still shown; otherwise TargetToTeach
        // gets null for it.
        if (&i_Marker == m_Taught.get()) taught = &i_Marker;
        bAims |= i_Marker.bLocked;
    });
    const bool bTeaches =
        client() && IsOwnAircraft() && !client()->view().bOutOfBounds && playedBattles() < m_LessonBattles;
    m_Taught = bTeaches ? TargetToTeach(taught, easiest) : nullptr;
    const bool bHot = AreAllHot(i_Guns);
    m_Markers.ForShown([&](UIElement_ObjectivePrediction& i_Marker) {
        if (&i_Marker != m_Taught.get()) return i_Marker.StopTeaching();
        // The first that applies wins: hot guns come before everything, and a lock on any enemy,
        // not just the taught one, silences the advice on aiming.
        i_Marker.Teach(bHot                ? TargetLesson::Cool
                       : bAims             ? TargetLesson::None
                       : i_Marker.bReached ? TargetLesson::Aim
                                           : TargetLesson::Approach);
    });
}
void UIPage_ObjectivePredictions::Predict(Aircraft& i_Aircraft, const ScreenPlace& i_Aim) {
    const Guns& guns = *referenceGo()->GetComponent<Guns>();
    const Vector3 place = i_Aircraft.transform().position();
    float reach = 0;
    // The gun that reaches farthest decides. With 1000 m and a factor of 1.5 the reach is 1500 m,
    // and an aircraft beyond 3000 m is dropped before anything is predicted.
    for (const auto& mounted : guns.machineGuns())
        if (mounted.gun) reach = std::max(reach, mounted.gun->ComputeRange());
    reach *= m_VisiblePredictionDistanceFactor;
    if (DistanceTo(place) > 2 * reach) return; // however it flies, no prediction brings it near
    const ScreenPlace seen = PlaceOnScreen(place);
    if (!seen.bInside) return;
    const Vector3 ahead = PlaceToAimAt(*referenceGo(), i_Aircraft.object(), m_FallbackPredictionTime);
    const float distance = DistanceTo(ahead);
    // It is enough if either the aircraft or the point ahead of it is within reach, so one that is
    // just flying in gets its marker early.
    if (std::min(distance, DistanceTo(place)) > reach) return;

    UIElement_ObjectivePrediction* marker = m_Markers.Show(&i_Aircraft);
    if (!marker) return;
    const float part =
        m_PredictionReconciliationTime > 0 ? Clamp01(Clock::deltaTime / m_PredictionReconciliationTime) : 1;
    // The offset is smoothed, not the place, so the ring follows the aircraft itself without
    // delay. From 100 towards 200, a frame of 0.02 s with a time of 1 s leads to 102. A new marker
    // takes the whole offset at once.
    marker->offset = marker->bHasOffset ? marker->offset + (ahead - place - marker->offset) * part : ahead - place;
    marker->bHasOffset = true;
    const ScreenPlace aimed = PlaceOnScreen(place + marker->offset);
    if (!aimed.bInside) {
        marker->SetDistance(1e9f);
        marker->object().SetActive(false); // and it begins anew when it comes back
        return;
    }
    // The look depends on the way to the aircraft, while the guns below are measured against the
    // point ahead.
    marker->SetDistance(DistanceTo(place));
    marker->SetPositions(seen.place, aimed.place);
    marker->SetNumGuns(int(guns.machineGuns().size()));
    bool bReached = false;
    // Gun and part share their index. If the point is 800 m away, a gun reaching 900 m colors its
    // part and one reaching 700 m leaves it white.
    for (size_t i = 0; i < guns.machineGuns().size(); ++i) {
        const Gun* gun = guns.machineGuns()[i].gun.get();
        const bool bReaches = gun && distance < gun->ComputeRange();
        marker->SetPartColor(int(i), bReaches ? m_ReachedColor : Color(1, 1, 1));
        bReached |= bReaches;
    }
    // SetAwayFromSight reads this flag, so it must be set before: 30 units off and reached costs
    // 60, 200 units off and not reached costs 1200.
    marker->bReached = bReached;
    marker->SetAwayFromSight((i_Aim.place - aimed.place).magnitude());
    marker->SetLocked(bReached && ComputeLockedFlag(distance, i_Aim.place, aimed.place, m_LockedThresholdInputRange,
                                                    m_LockedThresholdOutputRange));
}

} // namespace game

template struct engine::Class<game::UIElement_ObjectivePrediction>;
template struct engine::Class<game::UIPage_ObjectivePredictions>;
