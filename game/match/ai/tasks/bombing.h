// Level and diving attacks on a unit share these functions: how much damage it takes, how much of that is on its way,
// and which armament comes next. Whoever has launched enough goes on flying, and keeps the rest.
#pragma once

#include "game/match/ai/ground_attack_utils.h"
#include "game/match/ai/tasks/task_bases.h"

namespace game {

class Armament;

class Bombing : public Tracked {
public:
    struct Impact { // of the selected bomb, if it were dropped now
        bool bKnown = false, bHits = false;
        Vector3 point;
        float radius = 0; // within which it counts as a hit
    };

    void Begin(Armaments* i_Armaments); // hears of launches until End
    void End();
    // A new pass. The less skilled press the button too early or too late, and with all bombs of the pass.
    void Plan(const SceneObject* i_Target, float i_DamageTolerance, const AircraftAI* i_Pilot);
    float late() const { return m_Late; } // m on the ground; too early when negative
    bool HasLaunchedEnough() const { return m_PredictedDamage >= m_TargetHealth; }
    float targetHealth() const { return m_TargetHealth; }

    // How much of a launched piece's damage is relied on.
    float bombContribution = 1, rocketContribution = 0;
    int selection = -1;       // the armament to launch next; -1: none
    float selectionTimer = 0; // s until the next choice
    Impact impact;
    void AimBomb(const Vector3& i_Target, float i_Precision); // fills in the impact
    // Where to steer, so that the mark of the bombs moves onto the target and not the nose. The better he is the more he does.
    Vector3 SteerMark(const Vector3& i_Target, const AircraftAI* i_Pilot) const;

private:
    void OnArmamentLaunched(Armament& i_Armament);
    Ref<Armaments> m_Armaments;
    float m_TargetHealth = 0, m_PredictedDamage = 0, m_Late = 0, m_Distance = 0;
};

} // namespace game
