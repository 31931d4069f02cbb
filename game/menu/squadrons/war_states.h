// The war's page in the menu. While it is shown the backend is asked again and again how the front stands.
#pragma once

#include "game/menu/squadrons/squadrons_states.h"

namespace game {

class Squadrons_War : public SquadronsState {
protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;
    void OnStepState(float i_DeltaTime) override;

private:
    void Ask();
    void LookAt(int32_t i_Squadron);
    Ref<StateRequest> m_Ranking;
    double m_NextAsk = 0;
};

} // namespace game
