/*
 * Turns what goes on around an aircraft into the inputs of a human player. Each frame, Fly hands
 * the aircraft to one of three ways of flying, or lets go of everything. The chaser and the clumsy
 * one steer straight for where a mark stood a moment ago; the other two let a behavior tree decide
 * and an autopilot steer. Reaction times are queues with one entry for each call, so Fly has to be
 * called once a frame.
 */
#include "apps/matches/player_model.h"

#include "engine/input/input.h"
#include "engine/objects/layers.h"
#include "engine/physics/physics.h"
#include "engine/time/clock.h"
#include "game/common/game_input.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/ground_attack_utils.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/places/map_references.h"

#include <algorithm>
#include <cmath>

using namespace engine;
using namespace game;
using Action = GameInput::Action;

namespace {

// Buttons use only the first value: 1 is pressed, 0 released.
void Push(Action i_Action, float i_X, float i_Y = 0) {
    Input::SetAction(GameInput::GetActionName(i_Action), {i_X, i_Y});
}
template <class F>
void ForEachEnemy(const Aircraft& i_Own, F i_Call) {
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        Aircraft* other = AircraftManager::GetAircraftMain(i);
        if (AircraftAIUtils::AreOpponents(other, &i_Own) && AircraftAIUtils::IsAlive(other)) i_Call(*other);
    }
}
struct Seen { // degrees beside and above the middle of the picture
    float yaw = 0, pitch = 0;
};
// Turns the direction into the aircraft's own frame, with x to the right, y up and z ahead. Yaw
// goes to 180 degrees either way for what is behind, pitch only to 90: (1, 0, 1) is 45 degrees to
// the right and level.
Seen See(const Transform& i_From, const Vector3& i_Way) {
    const Vector3 seen = i_From.rotation().inverse() * i_Way;
    return {std::atan2(seen.x, seen.z) * c_RadToDeg,
            std::atan2(seen.y, std::max(std::hypot(seen.x, seen.z), 0.01f)) * c_RadToDeg};
}
float AngleBetween(const Vector3& i_Way, const Vector3& i_Forward) { // degrees, of two unit vectors
    // Rounding can bring the product of two unit vectors just past 1, for which acos gives no
    // number.
    return std::acos(std::clamp(Dot(i_Way, i_Forward), -1.f, 1.f)) * c_RadToDeg;
}

} // namespace

void PlayerModel::Fly(Aircraft* i_Aircraft) {
    if (!AircraftAIUtils::IsAlive(i_Aircraft) || m_Kind == Kind::Off) return LetGo();
    if (m_Kind == Kind::Chaser) return ChaseMarks(*i_Aircraft);
    if (m_Kind == Kind::Clumsy) return FlyClumsily(*i_Aircraft);
    FlyKnowingly(*i_Aircraft);
}
// Looks for the first running child at the root of the tree; child 0 is Doing 1, as 0 means
// Nothing. The bound keeps the result inside arrays of c_Doings entries. Models that fly without a
// tree are at Nothing.
PlayerModel::Doing PlayerModel::doing() const {
    const auto* choice = m_Mind ? dynamic_cast<BehaviorComposite*>(m_Mind->root()) : nullptr;
    for (int i = 0; choice && i < std::min(choice->childCount(), c_Doings - 1); ++i)
        if (choice->GetChild(i)->isRunning()) return Doing(i + 1); // the branches of the tree stand in this order
    return Doing::Nothing;
}
// Releases every action that the ways of flying below push. One that is added there belongs here
// too, or it could stay pressed.
void PlayerModel::LetGo() {
    for (Action action : {Action::Move, Action::ThrottleUp, Action::ThrottleDown, Action::MachineGunFire, Action::WEP,
                          Action::Roll, Action::ArmamentLaunch})
        Push(action, 0);
}

// --- the chaser ---

void PlayerModel::ChaseMarks(const Aircraft& i_Own) {
    constexpr float c_KeepsTo = 3;  // s to one mark, then he takes the one in the middle of the picture
    constexpr size_t c_Late = 15;   // frames: 0.3 s
    constexpr float c_Picture = 35; // degrees: beyond that a mark stands at the picture's edge
    const Transform& place = i_Own.transform();
    m_UntilNextLook -= Clock::deltaTime;
    if (m_UntilNextLook <= 0 || !m_Prey || !AircraftAIUtils::IsAlive(m_Prey.get())) {
        m_UntilNextLook = c_KeepsTo;
        m_Prey = nullptr;
        float best = 1e9f;
        ForEachEnemy(i_Own, [&](Aircraft& i_Enemy) {
            const Vector3 way = i_Enemy.transform().position() - place.position();
            const float angle = AngleBetween(way.normalized(), place.forward());
            // Inside the picture all angles count alike, and the nearest wins. Outside, angle is
            // weighed against distance: 20 degrees at 1000 m makes 35 + 20 = 55, and loses to 50
            // degrees at 200 m with 50 + 4 = 54.
            const float worth = std::max(angle, c_Picture) + way.magnitude() / 50; // a near one is drawn larger
            if (worth >= best) return;
            best = worth;
            m_Prey = &i_Enemy;
        });
    }
    if (!m_Prey) return LetGo();
    // Once the queue is full, its front is 14 frames old. It is not emptied when the prey changes,
    // so he still turns after the old mark for that long.
    m_Seen.push_back(m_Prey->transform().position());
    if (m_Seen.size() > c_Late) m_Seen.erase(m_Seen.begin());
    const auto [yaw, pitch] = See(place, (m_Seen.front() - place.position()).normalized());
    const bool bInPicture = std::abs(yaw) < c_Picture;
    // Full stick from 20 degrees to the side or 15 up or down. For a mark beyond the picture's
    // edge he only turns.
    Push(Action::Move, std::clamp(yaw / 20, -1.f, 1.f), bInPicture ? std::clamp(pitch / 15, -1.f, 1.f) : 0);
    Push(Action::ThrottleUp, 0);
    Push(Action::MachineGunFire, 1);
}

// --- the clumsy one ---

Aircraft* PlayerModel::ChooseNearest(const Aircraft& i_Own) {
    Aircraft* nearest = nullptr;
    float best = 1e9f;
    ForEachEnemy(i_Own, [&](Aircraft& i_Enemy) {
        const float distance = Distance(i_Enemy.transform().position(), i_Own.transform().position());
        if (distance >= best) return;
        best = distance;
        nearest = &i_Enemy;
    });
    return nearest;
}
// Steers like the chaser, but for the nearest enemy, with an unsteady hand, an eye on the ground
// and a trigger that he pulls only when it looks right.
void PlayerModel::FlyClumsily(Aircraft& i_Own) {
    constexpr float c_LooksAnewAfter = 4;   // s
    constexpr size_t c_Late = 20;           // frames: 0.4 s
    constexpr float c_SeesGroundFrom = 350; // m
    const Transform& place = i_Own.transform();
    m_UntilNextLook -= Clock::deltaTime;
    if (m_UntilNextLook <= 0 || !m_Prey || !AircraftAIUtils::IsAlive(m_Prey.get())) {
        m_UntilNextLook = c_LooksAnewAfter;
        m_Prey = ChooseNearest(i_Own);
    }
    m_Seen.push_back(m_Prey ? m_Prey->transform().position()
                            : MapReferences::mapCenterMain() + Vector3(0, 500, 0)); // nobody left: to the middle
    if (m_Seen.size() > c_Late) m_Seen.erase(m_Seen.begin());
    const Vector3 goal = m_Seen.front();

    // The stick goes where the marker stands on the screen, and a little aside.
    const Vector3 way = (goal - place.position()).normalized();
    const auto [yaw, pitch] = See(place, way);
    m_Flown += Clock::deltaTime;
    // Two slow waves of different pace, up to 4 and 3 degrees, so that the error wanders. The seed
    // shifts them, and thus the same seed gives the same wobble.
    const float aside = 4 * std::sin(m_Flown * 0.9f + m_Seed);
    const float above = 3 * std::sin(m_Flown * 1.3f + 2 * m_Seed);
    float x = std::clamp((yaw + aside) / 20, -1.f, 1.f);
    float y = std::clamp((pitch + above) / 15, -1.f, 1.f);
    if (std::abs(yaw) > 60) y = 0.4f; // he turns, and pulls a little

    RayHit hit;
    // Ground ahead overrules the chase: the stick worked out above is replaced altogether.
    if (Physics::SphereCast(place.position(), 5, place.forward(), c_SeesGroundFrom, std::span(&hit, 1),
                            LayerMask({"Ground", "Sea", "Props"}), true)) {
        // Where the sky is, as seen from the cockpit. In level flight it is (0, 1, 0): no roll and
        // a full pull. Banked, he rolls towards it. Upside down he pushes a little, since pulling
        // would lead into the ground.
        const Vector3 up = place.rotation().inverse() * Vector3::Up();
        x = std::clamp(3 * up.x, -1.f, 1.f);
        y = up.y > 0 ? 1 : -0.3f;
    }
    Push(Action::Move, x, y);
    Push(Action::ThrottleUp, 0);

    const bool bAboutRight =
        m_Prey && AngleBetween(way, place.forward()) < 10 && Distance(goal, place.position()) < 700;
    // The trigger stays down for half a second after the aim was last about right.
    m_TriggerHeld = bAboutRight ? 0.5f : m_TriggerHeld - Clock::deltaTime;
    Push(Action::MachineGunFire, m_TriggerHeld > 0);
}

// --- those who know what to do ---

void PlayerModel::TakeSeat(Aircraft& i_Own) {
    m_Seat = &i_Own;
    GameBehaviorManager::MakeOnce();
    m_Mind = i_Own.object().AddComponent<BehaviorTree>();
    m_MindTemplate = Assets::Load<Template>("ai/trees/demo");
    m_Mind->SetExternalBehavior(m_MindTemplate);
    GameBehaviorManager::EnableBehaviorMain(m_Mind.get());
    m_Tuning = Assets::Load<AircraftAutoPilotParams>("ai/autopilot");
    const float skill = bIsGood() ? 0.9f : 0.45f;
    m_Pilot.SetAiSkill(skill);
    // By this one the mind reckons how far ahead of an enemy to aim. Where it differs, the hands bring the nose beside him.
    if (AircraftAI* ai = i_Own.GetComponent<AircraftAI>()) ai->SetAiSkill(skill);
    m_Pilot.Init(&i_Own.object(), m_Tuning);
}
// He sees the enemy a moment late, and reckons on from there by the way that he has come.
void PlayerModel::SeeLate(AircraftAutoPilotInput& io_Wish) {
    if (io_Wish.targetType != AircraftAutoPilotTargetType::Dynamic) return m_Marks.clear();
    constexpr float c_Jump = 40;            // m in a frame: it is another enemy
    constexpr size_t c_Observed = 10;       // frames from which he takes the way
    const size_t late = bIsGood() ? 6 : 12; // frames: 0.12 and 0.24 s
    if (!m_Marks.empty() && Distance(m_Marks.back(), io_Wish.targetPosition) > c_Jump) m_Marks.clear();
    m_Marks.push_back(io_Wish.targetPosition);
    if (m_Marks.size() > late + c_Observed) m_Marks.erase(m_Marks.begin());
    // Until enough marks are gathered, the target stays as it is.
    if (m_Marks.size() < late + c_Observed) return;
    // With a delay of 12 the queue holds 22 marks, and this one is 12 frames old. At 1 m a frame
    // it stands at 9 and the front at 0, which gives 9 + 9 * 12 / 9 = 21, the true place. He errs
    // only when the enemy changes his way.
    const Vector3& last = m_Marks[c_Observed - 1];
    io_Wish.targetPosition = last + (last - m_Marks.front()) * (float(late) / float(c_Observed - 1));
}
// Looks at all enemies, not just the one he is after, so he also fires at those who cross his
// nose.
bool PlayerModel::IsSomebodyAhead(const Aircraft& i_Own) const {
    constexpr float c_Near = 600; // m
    bool bAhead = false;
    ForEachEnemy(i_Own, [&](const Aircraft& i_Enemy) {
        const Vector3 way = i_Enemy.transform().position() - i_Own.transform().position();
        bAhead |= way.magnitude() < c_Near &&
                  AngleBetween(way.normalized(), i_Own.transform().forward()) < (bIsGood() ? 8 : 6);
    });
    return bAhead;
}
// The order matters: the tree learns of the bombs before its tick, and its strategy is read after
// that. SeeLate works on a copy, so the delay does not get back into the strategy.
void PlayerModel::FlyKnowingly(Aircraft& i_Own) {
    AircraftAI* ai = i_Own.GetComponent<AircraftAI>();
    if (!ai || ai->aiMode() != AiMode::Disabled) return; // the game is bringing him back
    if (m_Seat.get() != &i_Own) TakeSeat(i_Own);
    float bombs = 0;
    AircraftAIUtils::ComputeTotalBombDamage(i_Own.armamentsComponent(), 5, bombs);
    m_Mind->SetVariable<bool>("HasBombs", bombs > 0);
    GameBehaviorManager::TickMain(m_Mind.get());
    AircraftAutoPilotInput wish;
    wish.CopyFrom(ai->strategy());
    SeeLate(wish);
    AircraftAutoPilotOutput told;
    m_Pilot.Run(Clock::deltaTime, wish, told);

    // Stick and trigger pass through this queue, whose front is one frame old for the good one and
    // two for the average. Throttle and armaments are not delayed.
    m_Hands.push_back({told.axes.x, -told.axes.y, told.fire || IsSomebodyAhead(i_Own)});
    const size_t late = bIsGood() ? 2 : 3; // frames
    if (m_Hands.size() > late) m_Hands.erase(m_Hands.begin());
    const Hands& hands = m_Hands.front();
    Push(Action::Move, hands.x, hands.y);
    Push(Action::MachineGunFire, hands.bFires);
    // The levers only say more or less, so the wanted throttle is compared with the actual one;
    // within 0.05 both are released, which keeps them from alternating.
    const float lever = told.throttle() - i_Own.aircraftPhysics()->aircraftState().simulation.actualThrottle;
    Push(Action::ThrottleUp, lever > 0.05f);
    Push(Action::ThrottleDown, lever < -0.05f);
    if (Armaments* arms = i_Own.armamentsComponent(); arms && told.armamentIndex >= 0)
        arms->SelectArmamentIndex(told.armamentIndex);
    Push(Action::ArmamentLaunch, told.armamentIndex >= 0);
}
