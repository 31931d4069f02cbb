// One of the team's pilots that no person flies, as the team's mind sees it. Orders go into the variables of the tree that
// flies its aircraft now; the bot itself keeps none, so a new aircraft begins without orders.
#pragma once

#include "engine/behaviour/tree.h"
#include "game/match/ai/tasks/aircraft_action.h"

namespace game {

class Aircraft;
class MatchPlayerInstance;
class SquadAi;

class BotAi : public Tracked {
public:
    explicit BotAi(MatchPlayerInstance* i_PlayerInstance) : m_PlayerInstance(i_PlayerInstance) {}
    MatchPlayerInstance* playerInstance() const { return m_PlayerInstance; }
    Aircraft* aircraft() const; // none while it waits for the next one
    SquadAi* squad() const { return m_Squad; }
    void SetSquad(SquadAi* i_Squad) { m_Squad = i_Squad; }

    int GetSelectedAction() const { return GetValueFromBT<int32_t>(AiVariable::SelectedAction, -1); }
    void SetSelectedAction(AircraftAction i_Action) { SetValueOnBT(AiVariable::SelectedAction, int32_t(i_Action)); }
    bool IsDoing(AircraftAction i_Action) const { return GetSelectedAction() == int(i_Action); }
    bool bIsActive() const { return !IsDoing(AircraftAction::None); }
    Transform* GetAttackTarget() const { return GetValueFromBT<Ref<Transform>>(AiVariable::AttackTarget).get(); }
    Transform* GetAssaultTarget() const { return GetValueFromBT<Ref<Transform>>(AiVariable::AssaultTarget).get(); }
    Vector3 GetMoveTarget() const { return GetValueFromBT<Vector3>(AiVariable::MoveTarget); }
    Vector3 GetDefendTarget() const { return GetValueFromBT<Vector3>(AiVariable::DefendTarget); }
    void SetAttackTarget(Transform* i_Target) { SetValueOnBT(AiVariable::AttackTarget, Ref<Transform>(i_Target)); }
    void SetAssaultTarget(Transform* i_Target) { SetValueOnBT(AiVariable::AssaultTarget, Ref<Transform>(i_Target)); }
    void SetMoveTarget(const Vector3& i_Target) { SetValueOnBT(AiVariable::MoveTarget, i_Target); }
    void SetDefendTarget(const Vector3& i_Target) { SetValueOnBT(AiVariable::DefendTarget, i_Target); }
    void ResetSelectedAction(); // no orders, and the tree begins anew
    void Restart();

    template <class T>
    T GetValueFromBT(const char* i_Name, T i_Default = {}) const {
        BehaviorTree* tree = behaviorTree();
        return tree ? tree->GetVariable<T>(i_Name, i_Default) : i_Default;
    }
    template <class T>
    void SetValueOnBT(const char* i_Name, const T& i_Value) {
        if (BehaviorTree* tree = behaviorTree()) tree->SetVariable<T>(i_Name, i_Value);
    }

private:
    BehaviorTree* behaviorTree() const; // of its current aircraft's current mode
    MatchPlayerInstance* m_PlayerInstance;
    SquadAi* m_Squad = nullptr;
};

} // namespace game
