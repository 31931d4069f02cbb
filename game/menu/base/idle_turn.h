// A sign that turns a little now and then, so that the eye finds it: it rests, gets going while a light in it comes up, turns, and
// comes to rest again.
#pragma once

#include "engine/ui/visual.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_IdleTurn : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnDisabled() override;
    void OnUpdate() override;

private:
    enum Phase { Pause, Faster, Steady, Slower, Count };
    void Light(float i_Alpha);
    Phase m_Phase = Pause;
    float m_Timer = 0; // s in this phase
    Ref<Visual> m_Sign, m_Light;
};

} // namespace game
