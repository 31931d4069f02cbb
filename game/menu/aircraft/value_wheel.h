// The values that a skill or trait can have, on a wheel, with its own in the middle. It spins from the click on, and once the draw
// is known it shows, one after the other, what was drawn. A better value stays; after any other the wheel turns back to the old one.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/records/value_ladder.h"

namespace game {

class UIElement_ValueWheel : public UIElementBase {
public:
    void Show(const ValueLadder& i_Ladder, float i_Held); // at rest, in percent; while it turns, this comes at the end
    void Spin();                                          // until one of the next two
    void StopSpinning();                                  // nothing was drawn; does nothing after Turn
    void Turn(const std::vector<float>& i_Drawn);         // and stops at each
    void Finish();                                        // at once
    bool IsTurning() const { return m_bSpins || !m_Stops.empty(); }
    EventPort<>& onFinishedEvent() { return m_OnFinishedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;
    void OnDisabled() override { Finish(); }

private:
    struct Stop {
        int place;
        int better; // than what is held then: 1, 0 the same, -1 worse
    };
    void Place(float i_Position);
    void Hold(const Stop& i_Stop);
    void Tick();
    Ref<TextLabel> m_Pattern;
    Ref<UISwitchController> m_Switch; // layer "default": "none", "better", "equal", "worse"
    int32_t m_RowHeight = 64;
    std::vector<Ref<TextLabel>> m_Rows;
    ValueLadder m_Ladder;
    int m_Held = 0, m_Next = 0; // places
    std::vector<Stop> m_Stops;  // still to come, the last one first
    float m_From = 0, m_Time = 0, m_Position = 0;
    bool m_bHolding = false, m_bSpins = false;
    int m_Heard = 0; // the value that has passed the middle last
    double m_HeardAt = 0;
    Event<> m_OnFinishedEvent;
};

} // namespace game
