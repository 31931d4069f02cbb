/*
 * Turns the view by a finger's way from where it came down, and on lifting either keeps it there
 * or, by sides, snaps it ahead. It replaces the per-frame step of the swipe behaviour, whose Run
 * feeds it the buffered frames, and shares that class's finger, start rotation and realigning
 * timer. A double tap starts the timer, and while it runs no finger can turn the view.
 */
#include "game/match/cameras/held_look_behavior.h"

#include "engine/render/window.h"

namespace game {

void HeldLookCameraBehaviorData::Visit(Fields& v) {
    SwipeCameraBehaviorData::Visit(v);
    v("bySides", bBySides);
    v("lateralSize", lateralSize);
    v("lowerSize", lowerSize);
}

bool HeldLookCameraBehavior::HasDoubleTap(int i_Frame) const {
    Touch touch;
    for (int i = 0; i < m_InputHelper->GetFrameTouchCount(i_Frame); ++i)
        if (m_InputHelper->TryGetTouch(i_Frame, i, touch) && touch.phase == TouchPhase::Began && touch.tapCount > 1)
            return true;
    return false;
}
Quaternion HeldLookCameraBehavior::LookFrom(Vector2 i_Place) const {
    const auto& d = dynamic_cast<const HeldLookCameraBehaviorData&>(*data());
    auto partOf = [](float i_Pixels, int i_Size, Vector2 i_Range) {
        // The place is measured within the start range, not the whole screen: with a range of 0.5
        // to 1 on 1000 pixels, 750 gives 0.5. An empty range counts as the middle.
        const float width = (i_Range.y - i_Range.x) * float(i_Size);
        return width > c_Tiny ? Clamp01((i_Pixels - i_Range.x * float(i_Size)) / width) : 0.5f;
    };
    const float aside = partOf(i_Place.x, Window::width(), d.validStartSwipeRangeX);
    const float above = partOf(i_Place.y, Window::height(), d.validStartSwipeRangeY);
    // The sides are asked first, so with the default sizes a finger at 0.1 across and 0.1 in
    // height looks left, not behind.
    const float yaw = aside < d.lateralSize       ? -90.f
                      : aside > 1 - d.lateralSize ? 90.f
                      : above < d.lowerSize       ? 180.f
                                                  : 0.f;
    return Quaternion::AngleAxis(yaw, Vector3::Up());
}
Quaternion HeldLookCameraBehavior::StepFrame(int i_Frame, const Quaternion& i_Rotation, float i_DeltaTime) {
    const auto* held = dynamic_cast<const HeldLookCameraBehaviorData*>(data());
    const bool bBySides = held && held->bBySides;
    if (!bBySides && m_RealigningTimer <= 0 && HasDoubleTap(i_Frame)) {
        m_RealigningTimer = data()->realigningTime;
        m_RealigningStartRot = i_Rotation;
        // PickTouch takes up a new finger only in its Began phase, so the tapping finger, if it
        // stays down, does not lead the view again once the timer has run out.
        m_SwipeTouchFingerId = -1;
    }
    if (m_RealigningTimer > 0) return Realign(i_DeltaTime);
    Touch touch;
    const bool bTouched = i_Frame >= 0 && PickTouch(i_Frame, touch) && touch.phase != TouchPhase::Ended &&
                          touch.phase != TouchPhase::Canceled;
    if (!bTouched) {
        m_SwipeTouchFingerId = -1;
        return bBySides ? Quaternion() : i_Rotation;
    }
    if (m_SwipeTouchFingerId < 0) {
        m_SwipeTouchFingerId = touch.fingerId;
        m_SwipeStart = touch.position;
        // The base of the whole swipe is fixed here once. By sides, a finger at the right that
        // then moves 40 pixels back gives 90 - 40 * 0.25 = 80 degrees.
        m_Rot = bBySides ? LookFrom(touch.position) : i_Rotation;
    }
    const Vector2 way = touch.position - m_SwipeStart;
    return Turned({way.x * data()->rotationSpeed.x, way.y * data()->rotationSpeed.y});
}

} // namespace game

template struct engine::Class<game::HeldLookCameraBehaviorData>;
template struct engine::Class<game::HeldLookCameraBehavior>;
