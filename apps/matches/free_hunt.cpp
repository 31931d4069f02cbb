/*
 * Hands out targets to bots in rounds, by writing into the variables of their behavior trees. A
 * round first notes who is hunted and who is idle, then gives each idle bot the nearest prey, or a
 * ground unit. Order writes what TargetOf and the next round read back, so the trees are the only
 * memory between rounds.
 */
#include "apps/matches/free_hunt.h"

#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/ground_attack_utils.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/places/unit.h"

#include <algorithm>

namespace game {

static constexpr float c_FarAway = 1e6f; // beyond any map

static BehaviorTree* TreeOf(const AircraftAI& i_Bot) {
    return i_Bot.aiModeEntry() ? i_Bot.aiModeEntry()->behaviorTree() : nullptr;
}
// Null without a tree, without a target, or if the target is no aircraft; also for a ground
// attack, since Order clears AttackTarget then.
Aircraft* FreeHunt::TargetOf(const AircraftAI& i_Bot) {
    BehaviorTree* tree = TreeOf(i_Bot);
    Transform* target = tree ? tree->GetVariable<Ref<Transform>>(AiVariable::AttackTarget).get() : nullptr;
    return target ? target->GetComponent<Aircraft>() : nullptr;
}
// Sets one target and clears the other, so no old one stays behind. With None and no target both
// are cleared.
void FreeHunt::Order(const AircraftAI& i_Bot, AircraftAction i_Action, Transform* i_Target) {
    BehaviorTree* tree = TreeOf(i_Bot);
    if (!tree) return;
    bool bGround = i_Action == AircraftAction::Assault;
    tree->SetVariable(AiVariable::AttackTarget, Ref<Transform>(bGround ? nullptr : i_Target));
    tree->SetVariable(AiVariable::AssaultTarget, Ref<Transform>(bGround ? i_Target : nullptr));
    tree->SetVariable(AiVariable::SelectedAction, int32_t(i_Action));
}

void FreeHunt::OnFixedTick() {
    if (!Network::bIsMaster() || ++m_Steps % c_Interval != 0) return;
    std::vector<Aircraft*> idle;
    m_Hunted.clear();
    // All aircraft are looked at before any order is given; otherwise a bot early in the list
    // would not know of hunters further back.
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        Aircraft* aircraft = AircraftManager::GetAircraftMain(i);
        AircraftAI* bot = AircraftAIUtils::IsAlive(aircraft) ? aircraft->GetComponent<AircraftAI>() : nullptr;
        BehaviorTree* tree = bot && bot->aiMode() == AiMode::TeamAgent ? TreeOf(*bot) : nullptr;
        if (!tree) continue;
        auto action = AircraftAction(tree->GetVariable<int32_t>(AiVariable::SelectedAction));
        bool bGround = action == AircraftAction::Assault;
        Transform* target =
            tree->GetVariable<Ref<Transform>>(bGround ? AiVariable::AssaultTarget : AiVariable::AttackTarget).get();
        bool bBusy = target && AircraftAIUtils::IsAlive(&target->object());
        if (action == AircraftAction::Attack && bBusy) m_Hunted.push_back(target);
        // An action other than these three belongs to somebody else and stays, target or not. A
        // bot left with None is idle again in the next round.
        if (!bBusy && (bGround || action == AircraftAction::Attack || action == AircraftAction::None))
            idle.push_back(aircraft);
    }
    for (Aircraft* hunter : idle) {
        Unit* unit = nullptr;
        Transform* prey = AircraftAIUtils::IsBomber(hunter) ? nullptr : FindPrey(*hunter);
        if (prey) {
            // Noted at once, so that the next idle bot of this round already counts this hunter.
            m_Hunted.push_back(prey);
            Order(*hunter->GetComponent<AircraftAI>(), AircraftAction::Attack, prey);
        } else if (AircraftAIUtils::FindNearestUnit(hunter, 0, c_FarAway, unit))
            Order(*hunter->GetComponent<AircraftAI>(), AircraftAction::Assault, &unit->transform());
        else
            Order(*hunter->GetComponent<AircraftAI>(), AircraftAction::None);
    }
}
Transform* FreeHunt::FindPrey(const Aircraft& i_Hunter) {
    Transform* prey = nullptr;
    float best = std::numeric_limits<float>::max();
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        Aircraft* other = AircraftManager::GetAircraftMain(i);
        if (!AircraftAIUtils::IsAlive(other) || !AircraftAIUtils::AreOpponents(other, &i_Hunter)) continue;
        float distance = Distance(other->transform().position(), i_Hunter.transform().position());
        // The surcharge puts a prey with two hunters behind the free ones: at 800 it counts as
        // 1000800 and loses to one at 5000. Among such prey the nearest still wins.
        if (std::ranges::count(m_Hunted, &other->transform()) >= 2) distance += c_FarAway; // when there is no other
        if (distance >= best) continue;
        best = distance;
        prey = &other->transform();
    }
    return prey;
}

} // namespace game
