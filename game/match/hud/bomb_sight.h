// The bomb sight: a mark where a bomb would fall that is released now, the horizon beside it, and a word when the mark is far
// from the middle.
#pragma once

#include "engine/ui/visual.h"
#include "game/match/hud/hud_page.h"

namespace game {

class UIPage_BombCameraLayout : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnLateTick() override { UpdateDropPoint(); }

private:
    void UpdateDropPoint();
    Ref<Transform> m_Compass, m_Bar;
    float m_BarStep = 5, m_BarStepSize = 27; // degrees; units that they are long
    Ref<Visual> m_Target;
    Ref<SceneObject> m_Alarm;
    float m_TargetSmoothing = 0; // s in which the mark comes halfway
    bool m_bFresh = true;
};

} // namespace game
