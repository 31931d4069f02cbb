// One of the team's pilots, as the team's mind sees it: it has an aircraft while a bot flies for the team. Orders go into the variables of the tree that
// flies its aircraft now; the bot itself keeps none, so a new aircraft begins without orders.
#pragma once

#include "engine/behaviour/tree.h"
#include "game/match/ai/tasks/aircraft_action.h"
#include "game/match/rules/player_instance.h"

namespace game {

class Aircraft;
class SquadAi;

class BotAi {
public:
    explicit BotAi(PlayerInstance& i_PlayerInstance) : m_PlayerInstance(&i_PlayerInstance) {}
    PlayerInstance* playerInstance() const { return m_PlayerInstance.get(); }
    Aircraft* aircraft() const; // none while it waits for the next one, or a person flies
    SquadAi* squad() const { return m_Squad; }
    void SetSquad(SquadAi* i_Squad) { m_Squad = i_Squad; } // by the squad itself

    AircraftAction GetSelectedAction() const { return AircraftAction(Get<int32_t>(AiVariable::SelectedAction)); }
    void SetSelectedAction(AircraftAction i_Action) { Set(AiVariable::SelectedAction, int32_t(i_Action)); }
    bool IsDoing(AircraftAction i_Action) const { return GetSelectedAction() == i_Action; }
    Transform* GetAttackTarget() const { return Get<Ref<Transform>>(AiVariable::AttackTarget).get(); }
    Transform* GetAssaultTarget() const { return Get<Ref<Transform>>(AiVariable::AssaultTarget).get(); }
    Vector3 GetMoveTarget() const { return Get<Vector3>(AiVariable::MoveTarget); }
    Vector3 GetDefendTarget() const { return Get<Vector3>(AiVariable::DefendTarget); }
    void SetAttackTarget(Transform* i_Target) { Set(AiVariable::AttackTarget, Ref<Transform>(i_Target)); }
    void SetAssaultTarget(Transform* i_Target) { Set(AiVariable::AssaultTarget, Ref<Transform>(i_Target)); }
    void SetMoveTarget(const Vector3& i_Target) { Set(AiVariable::MoveTarget, i_Target); }
    void SetDefendTarget(const Vector3& i_Target) { Set(AiVariable::DefendTarget, i_Target); }
    void ResetSelectedAction(); // no orders, and the tree begins anew

private:
    BehaviorTree* behaviorTree() const; // of its aircraft's current mode
    template <class T>
    T Get(const char* i_Name) const {
        BehaviorTree* tree = behaviorTree();
        return tree ? tree->GetVariable<T>(i_Name) : T();
    }
    template <class T>
    void Set(const char* i_Name, const T& i_Value) {
        if (BehaviorTree* tree = behaviorTree()) tree->SetVariable<T>(i_Name, i_Value);
    }
    Ref<PlayerInstance> m_PlayerInstance;
    SquadAi* m_Squad = nullptr;
};

} // namespace game
