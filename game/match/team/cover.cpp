/*
 * Keeps a list of chases, pairs of an enemy and the friend he sits behind, with at most one helper
 * for each. Look rebuilds the list twice a second; Order then takes the bots one by one and gives
 * an attacking one the chaser as its target. Look has to run before Order in a step, as it also
 * sets whether new helpers may be found.
 */
#include "game/match/team/cover.h"

#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/machine_pilot.h"
#include "game/match/team/bot_ai.h"

#include <algorithm>

namespace game {

using namespace AircraftAIUtils;

static constexpr float c_LookInterval = 0.5f;        // s
static constexpr float c_Angle = 20, c_Range = 1.2f; // degrees and firing ranges: so the chaser sits behind him
static constexpr float c_Help = 1500, c_Aside = 100; // m from where one comes, degrees from the own nose

void Cover::Look(const StrategyTreeRuntimeInput& i_Match, float i_DeltaTime) {
    m_ToNextLook -= i_DeltaTime;
    m_bNew = m_ToNextLook <= 0;
    if (!m_bNew) return;
    m_ToNextLook = c_LookInterval;
    // The old list is kept to carry its helpers over, and swapping reuses the memory of both.
    std::swap(m_Chases, m_Before);
    m_Chases.clear();
    for (const auto& enemy : i_Match.opponentPlayers) {
        if (!IsAlive(enemy.aircraft)) continue;
        for (const auto& friendly : i_Match.players) {
            if (!IsAlive(friendly.aircraft)) continue;
            const Transform& tail = friendly.aircraft->transform();
            if (!IsBehind(&tail, enemy.aircraft->transform().position(), 0) ||
                !IsInFiringRange(enemy.aircraft->gunsComponent(), tail.position(), c_Angle, c_Range))
                continue;
            Chase& chase = m_Chases.emplace_back();
            chase.chaser = enemy.aircraft;
            chase.chased = friendly.aircraft;
            for (const Chase& before : m_Before) // who helps goes on
                if (before.chaser == chase.chaser && IsAlive(before.helper.get())) chase.helper = before.helper;
            // An enemy gets one chase at most, for the first friend he is found behind.
            break;
        }
    }
}
Cover::Chase* Cover::FindFor(const Aircraft& i_Bot) {
    Chase* nearest = nullptr;
    float best = c_Help;
    for (Chase& chase : m_Chases) {
        // A bot that helps already gets its chase back in each step, while new helpers are taken
        // just in the step of a look.
        if (chase.helper.get() == &i_Bot) return &chase;
        if (!m_bNew || chase.helper || chase.chased.get() == &i_Bot || !chase.chaser) continue;
        const Vector3& place = chase.chaser->transform().position();
        const float distance = Distance(place, i_Bot.transform().position());
        if (distance >= best || !IsInSightOnGround(&i_Bot.transform(), place, 0, c_Help, c_Aside)) continue;
        best = distance;
        nearest = &chase;
    }
    return nearest;
}
void Cover::Order(BotAi& io_Bot) {
    Aircraft* aircraft = m_Chases.empty() ? nullptr : io_Bot.aircraft();
    if (!aircraft || !io_Bot.IsDoing(AircraftAction::Attack)) return;
    Chase* chase = FindFor(*aircraft);
    if (!chase || !chase->chaser) return;
    const float skill = aircraft->machinePilot()->aiSkill();
    // Rolled at most once a look for a bot: a skill of 0.5 gives a chance of 0.25, one of 0.9
    // gives 0.81. Who helps already isn't asked again.
    if (!chase->helper && !EvaluateChance(skill * skill)) return;
    chase->helper = aircraft;
    io_Bot.SetAttackTarget(&chase->chaser->transform());
}

} // namespace game
