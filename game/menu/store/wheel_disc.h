// The wheel of fortune itself: a disc with a picture on each piece, which turns and stops.
#pragma once

#include "engine/ui/pie.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/store/wheel_motion.h"
#include "game/titledata/events/wheel.h"

namespace game {

class UIElement_Reward;

class UIElement_WheelOfFortune : public UIElementBase {
public:
    void SetSlices(const std::vector<PTD_WheelRewardsEntry::Slice>& i_Slices);
    void Spin();                                   // until it is told where to stop
    void StopAt(const std::vector<int>& i_Slices); // one after the other
    void Hurry();                                  // shows the last one at once; the others count as seen
    void Reset();
    bool IsSpinning() const { return m_Motion.IsTurning(); }
    Transform* GetPictureOf(int i_Slice) const; // from where its reward flies

    EventPort<int>& onStoppedEvent() { return m_OnStoppedEvent.port(); } // at a slice
    EventPort<>& onAllStoppedEvent() { return m_OnAllStoppedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Stopped();
    void Turn();
    float PieceAngle() const { return m_Pie && m_Pie->count() ? 360.f / float(m_Pie->count()) : 360.f; }
    WheelMotion m_Motion;
    std::deque<int> m_Stops;
    int m_LastTick = 0;
    Color ColorOf(WheelRewardRarity i_Rarity) const;
    Color m_Common, m_OtherCommon, m_Rare, m_Epic, m_Jackpot; // two for the many common ones, in turn
    Ref<Pie> m_Pie;
    Ref<SceneObject> m_SlicePattern; // turned about the middle of the wheel
    std::vector<Ref<SceneObject>> m_Pictures;
    Event<int> m_OnStoppedEvent;
    Event<> m_OnAllStoppedEvent;
};

} // namespace game
