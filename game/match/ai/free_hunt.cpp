/*
 * On the master, hands targets to bots in TeamAgent mode that lack one, once every c_Interval
 * fixed steps. A first pass over the aircraft sorts these bots: a living target under attack goes
 * into m_Hunted, and a bot with nothing to do goes into the idle list. A second pass gives each
 * idle bot the nearest opponent and adds that choice to m_Hunted, so that the bots after it see
 * it. Orders travel through two variables of the bot's own behaviour tree, which Order writes and
 * TargetOf reads back.
 */
#include "game/match/ai/free_hunt.h"

#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft_manager.h"

#include <algorithm>

template struct engine::Class<game::FreeHunt>;

namespace game {

static BehaviorTree* TreeOf(const AircraftAI& i_Bot) {
    return i_Bot.aiModeEntry() ? i_Bot.aiModeEntry()->behaviorTree() : nullptr;
}
Aircraft* FreeHunt::TargetOf(const AircraftAI& i_Bot) {
    BehaviorTree* tree = TreeOf(i_Bot);
    Transform* target = tree ? tree->GetVariable<Ref<Transform>>(AiVariable::AttackTarget).get() : nullptr;
    return target ? target->GetComponent<Aircraft>() : nullptr;
}
void FreeHunt::Order(const AircraftAI& i_Bot, AircraftAction i_Action, Aircraft* i_Target) {
    BehaviorTree* tree = TreeOf(i_Bot);
    if (!tree) return;
    tree->SetVariable(AiVariable::AttackTarget, Ref<Transform>(i_Target ? &i_Target->transform() : nullptr));
    tree->SetVariable(AiVariable::SelectedAction, int32_t(i_Action));
}

void FreeHunt::OnFixedTick() {
    if (!Network::bIsMaster() || ++m_Steps % c_Interval != 0) return;
    std::vector<Aircraft*> idle;
    m_Hunted.clear();
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        Aircraft* aircraft = AircraftManager::GetAircraftMain(i);
        AircraftAI* bot = AircraftAIUtils::IsAlive(aircraft) ? aircraft->aircraftAI() : nullptr;
        if (!bot || bot->aiMode() != AiMode::TeamAgent || !TreeOf(*bot)) continue;
        auto action = AircraftAction(TreeOf(*bot)->GetVariable<int32_t>(AiVariable::SelectedAction));
        const Aircraft* target = TargetOf(*bot);
        // An Attack whose target is dead or gone counts as idle. A bot with some other action
        // enters neither list, so Order does not overwrite what it is doing.
        if (action == AircraftAction::Attack && AircraftAIUtils::IsAlive(target))
            m_Hunted.push_back(target);
        else if (action == AircraftAction::Attack || action == AircraftAction::None)
            idle.push_back(aircraft);
    }
    for (Aircraft* hunter : idle) {
        Aircraft* prey = nullptr;
        float best = std::numeric_limits<float>::max();
        for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
            Aircraft* other = AircraftManager::GetAircraftMain(i);
            if (!AircraftAIUtils::IsAlive(other) || !AircraftAIUtils::AreOpponents(&other->object(), &hunter->object()))
                continue;
            float distance = Distance(other->transform().position(), hunter->transform().position());
            // An enemy stands in m_Hunted once for each hunter. With enemies at 500 and 3000 and
            // two bots on the first, that one weighs 1000500 and the third bot takes the second.
            if (std::ranges::count(m_Hunted, other) >= 2) distance += 1e6f; // only when there is no other
            if (distance >= best) continue;
            best = distance;
            prey = other;
        }
        // Without prey this clears the target and sets None, so the bot is idle again in the next
        // round.
        Order(*hunter->aircraftAI(), prey ? AircraftAction::Attack : AircraftAction::None, prey);
        if (prey) m_Hunted.push_back(prey);
    }
}

} // namespace game
