/*
 * Keeps teams of AI aircraft in the air. The first fixed tick on the master that finds its data
 * loaded launches one bot for each aircraft listed; later ticks look for lost bots and replace
 * them after a delay, as long as their side has reserves. Launch serves both cases, so a
 * replacement gets the same place, skill and learned upgrades as the first one. A bot's fallen
 * time carries the state of its loss from tick to tick.
 */
#include "apps/matches/skirmish.h"

#include "apps/matches/free_hunt.h"
#include "engine/objects/template.h"
#include "engine/time/clock.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/altimetry.h"
#include "game/match/rules/aircraft_launch.h"
#include "game/meta/match/effects.h"
#include "game/records/spawn_data.h"
#include "game/titledata/hangar/aircraft.h"

namespace game {

bool Skirmish::Bot::IsLost() const {
    return !AircraftAIUtils::IsAlive(aircraft.get());
}

// Adds to the spawn data what one word stands for. Upgrades overwrite levels, while skills and
// traits append modifiers, so calling it twice on the same data would stack them.
static void Learn(AircraftSpawnData& o_Data, const std::string& i_What) {
    constexpr int c_BestLevel = 5;
    auto upgrades = [&](const char* i_Part) { return i_What == "upgrades" || i_What == i_Part; };
    if (upgrades("engine")) o_Data.engineLevel = c_BestLevel;
    if (upgrades("fuselage")) o_Data.fuselageLevel = c_BestLevel;
    if (upgrades("guns"))
        for (auto& gun : o_Data.guns) gun.level = c_BestLevel;
    if (upgrades("plates")) o_Data.armorLevel = c_BestLevel;
    auto take = [&](const std::vector<Effect>& i_Effects, float i_Value) {
        for (const auto& change : EffectsUtility::ComputeChanges(i_Effects, i_Value, 1, {}))
            o_Data.modifiers.push_back({change.target, change.value});
    };
    // Skill values are divided by 100 before use: a maxValue of 15 goes in as 0.15. Trait values
    // below go in as they are.
    for (const auto* skill : SkillTreeUtility::GetSkillsFor(o_Data.aircraftId))
        if (i_What == "tree" || i_What == skill->id) take(skill->effects, skill->maxValue / 100);
    const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(o_Data.aircraftId);
    // The word and the line are tested in the loop condition, so an aircraft without a traits line
    // gets nothing.
    for (size_t i = 0; i_What == "traits" && line && i < line->keypoints.size(); ++i)
        if (const auto trait = GamePlayFab::Get<PTD_AircraftTraits>()->GetEntryById(line->keypoints[i].traitId))
            take(trait->effects, trait->maxValue);
}

void Skirmish::Launch(Bot& o_Bot) {
    const Side& side = m_Sides[o_Bot.side];
    const std::string& id = side.aircraft[size_t(o_Bot.place)];
    SceneObject* object = Instantiate("aircraft/" + id + "/aircraft");
    if (!object) return;
    // Centres the row on the start: three aircraft stand at -60, 0 and 60 m, two at -30 and 30.
    float aside = (float(o_Bot.place) - float(side.aircraft.size() - 1) / 2) * c_Gap;
    const Transform& start = side.start ? *side.start : transform();
    object->transform().SetPose(start.position() + start.right() * aside, start.rotation());
    auto data = Aircraft::StandardSpawnData(id);
    data->teamName = side.team;
    data->startSpeed = c_StartSpeed;
    data->entityHealthRegenMultiplier = 0; // as in a match
    data->bAi = data->consumables[ConsumableType::Wep] = data->consumables[ConsumableType::EvasiveManeuver] = true;
    data->aiSkill = side.skill;
    data->aiPerformance = side.performance;
    Learn(*data, side.learned);
    // The launch height is worked out from the spawn data, so this comes after Learn. Only the
    // height changes; the place in the row stays.
    Vector3 position = object->transform().position();
    position.y = ComputeLaunchHeight(position.y, *data);
    object->transform().SetPosition(position);
    // The object comes from a plain Instantiate, so its network components are woken by hand. Pose
    // and data have to be complete by now.
    for (INetworkAwake* component : object->GetComponents<INetworkAwake>()) component->NetworkAwake({Boxed(data)});
    o_Bot.aircraft = object->GetComponent<Aircraft>();
    o_Bot.ai = object->GetComponent<AircraftAI>();
    o_Bot.fallen = 0;
    if (o_Bot.aircraft) o_Bot.aircraft->aircraftPhysics()->aircraftState().SetActualThrottle(1);
    if (!o_Bot.ai) return;
    o_Bot.ai->SetAiMode(AiMode::TeamAgent);
    if (!side.bFights) FreeHunt::Order(*o_Bot.ai, AircraftAction::Patrol);
}
// Runs on each tick while a bot is lost. The event is raised only on the first of them, while
// fallen is still 0, and before the wreck is destroyed, so listeners can still look at the
// aircraft.
void Skirmish::StepLoss(Bot& io_Bot) {
    if (io_Bot.fallen == 0) m_OnLostEvent.Raise(io_Bot);
    io_Bot.fallen += Clock::fixedDeltaTime;
    int32_t& reserves = m_Sides[io_Bot.side].reserves;
    // With no reserves left the bot stays down and its wreck stays where it is. A negative number
    // passes both tests and is never counted down, so it lasts forever.
    if (io_Bot.fallen < c_FallTime || reserves == 0) return;
    if (reserves > 0) --reserves;
    if (io_Bot.aircraft) Destroy(&io_Bot.aircraft->object());
    Launch(io_Bot);
}
void Skirmish::OnFixedTick() {
    if (!Network::bIsMaster() || m_Sides.empty()) return;
    // No bots means not launched yet, which also holds after OnDisabled.
    if (m_Bots.empty()) {
        if (!GamePlayFab::Get<PTD_AircraftsPurchase>()->entriesCount()) return; // the data is still on its way
        AltimetryManager::TakeFromMapMain();
        for (size_t side = 0; side < m_Sides.size(); ++side)
            for (size_t i = 0; i < m_Sides[side].aircraft.size(); ++i)
                Launch(m_Bots.emplace_back(Bot{.side = side, .place = int(i)}));
    }
    // A replacement reuses its Bot entry, so the vector does not change size during this loop.
    for (Bot& bot : m_Bots)
        if (bot.IsLost()) StepLoss(bot);
}
void Skirmish::OnDisabled() {
    for (const Bot& bot : m_Bots)
        if (bot.aircraft) Destroy(&bot.aircraft->object());
    // Enabling it again launches full teams, but reserves already spent stay spent.
    m_Bots.clear();
}

} // namespace game
