// Looking around with a finger, for those who want the view to stay where they have turned it: a double tap leads it ahead again.
// Or, with bySides, one looks to that side of the aircraft on whose side of the screen the finger comes down, and ahead again as
// soon as it is lifted.
#pragma once

#include "game/match/cameras/look_behaviors.h"

namespace game {

struct HeldLookCameraBehaviorData : SwipeCameraBehaviorData {
    bool bBySides = false;
    float lateralSize = 0.3f,
          lowerSize = 0.5f; // parts of where a swipe may begin: left and right, and below, which is behind
    void Visit(Fields& v) override;
};

class HeldLookCameraBehavior : public SwipeCameraBehavior {
protected:
    Quaternion StepFrame(int i_Frame, const Quaternion& i_Rotation, float i_DeltaTime) override;

private:
    bool HasDoubleTap(int i_Frame) const;
    Quaternion LookFrom(Vector2 i_Place) const;
};

} // namespace game
