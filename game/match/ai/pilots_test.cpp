/*
 * Flies aircraft through simulated seconds and judges them by the outcome: who is alive, where
 * they are, for how long they fire. The flight tests build a PilotWorld, launch aircraft into it,
 * give bots their orders through the variables of their behavior trees, and run the world until a
 * condition holds or the time is up. Aircraft in mode Disabled do only what the test does with
 * their controls. The tests at the end need no flight and check the tree files and the geometry
 * helpers.
 */
#include "engine/random/random.h"
#include "game/common/game_options.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/gunners.h"
#include "game/match/ai/height_assist.h"
#include "game/match/ai/pilot_world.h"
#include "game/match/ai/tasks/aircraft_action.h"
#include "game/match/aircraft/physics_damages.h"

namespace game {
namespace {

const Quaternion c_North = Quaternion(); // along z

TEST(Pilots, FindTheirWayFromAnyAttitude) {
    PilotWorld world;
    // A fixed seed draws the same hundred starts on every run, so a failure can be flown again.
    Random random(7);
    const std::string types[] = {"fumk2", "bf109f4", "b25c"};
    struct Flight {
        Ref<Aircraft> aircraft;
        Vector3 goal;
        std::string attitude;
    };
    std::vector<Flight> flights;
    for (int i = 0; i < 100; ++i) {
        Vector3 start = random.OnUnitSphere() * 1500;
        start.y = 800;
        Quaternion attitude = random.Rotation();
        float speed = random.Range(30.f, 120.f);
        Aircraft& aircraft = world.Launch(types[i % 3], "west", start, attitude, speed);
        // The goal lies 3000 m away, through the middle of the map: from (1500, 800, 0) it is
        // (-1500, 700, 0).
        Vector3 away = Vector3(start.x, 0, start.z).normalized() * -3000;
        Flight flight{&aircraft, Vector3(start.x + away.x, 700, start.z + away.z), ToText(attitude)};
        BehaviorTree& tree = world.TreeOf(aircraft);
        tree.SetVariable(AiVariable::SelectedAction, int32_t(AircraftAction::Move));
        tree.SetVariable(AiVariable::MoveTarget, flight.goal);
        flights.push_back(flight);
    }
    auto hasArrived = [](const Flight& i_Flight) {
        return AircraftAIUtils::ComputeDistanceOnGround(i_Flight.aircraft->transform().position(), i_Flight.goal) < 150;
    };
    for (int second = 0; second < 120 && !flights.empty(); ++second)
        for (int step = 0; step < 50; ++step) {
            world.Run();
            // Who has arrived or is lost is destroyed and leaves the list, so a loss is reported
            // once and the test can end before its 120 s. Who is still listed after that fails
            // below.
            std::erase_if(flights, [&](const Flight& i_Flight) {
                bool bLost = !AircraftAIUtils::IsAlive(i_Flight.aircraft.get());
                EXPECT_FALSE(bLost) << i_Flight.aircraft->entityId() << " " << i_Flight.attitude;
                if (!bLost && !hasArrived(i_Flight)) return false;
                Destroy(&i_Flight.aircraft->object());
                return true;
            });
        }
    for (const Flight& flight : flights)
        ADD_FAILURE() << flight.aircraft->entityId() << " " << flight.attitude << " is still on its way at "
                      << ToText(flight.aircraft->transform().position());
}

TEST(Pilots, ComeBackWithoutTailAndWings) {
    PilotWorld world;
    std::vector<Ref<Aircraft>> flights;
    for (const char* type : {"fumk2", "bf109f4", "b25c"}) {
        // They stand 0, 2000 and 4000 along x and head outwards, so they have to turn round:
        // straight on at 100 m/s, 90 s would lead from 5500 to 14500, far beyond the 7000 that
        // PilotWorld sets.
        const Vector3 start(2000 * float(flights.size()), 700, 5500);
        Aircraft& aircraft = *flights.emplace_back(&world.Launch(type, "west", start, c_North));
        aircraft.machinePilot()->SetAiPerformance(0.2f);
        auto* damages = aircraft.GetComponent<AircraftPhysicsDamages>();
        for (auto part : {AircraftPhysicsPart::Elevators, AircraftPhysicsPart::Wings}) damages->ApplyStatus(0, part, 0);
    }
    world.Seconds(90);
    for (const auto& aircraft : flights) {
        EXPECT_TRUE(AircraftAIUtils::IsAlive(aircraft.get())) << aircraft->entityId();
        EXPECT_FALSE(AircraftAIUtils::IsOutOfBounds(&aircraft->transform(), 0.9f)) << aircraft->entityId();
    }
}

TEST(Pilots, BringDownWhoHasClimbedOutOfTheBattle) {
    PilotWorld world;
    constexpr float c_Top = 5000;
    // Has to come after PilotWorld, whose constructor parses these settings.
    GamePlayFab::Get<PTD_GameplaySettings>()->maxDistanceFromCombatY = c_Top;
    std::vector<Ref<Aircraft>> flights;
    for (const char* type : {"fumk2", "bf109f4"})
        flights.emplace_back(&world.Launch(type, "west", {2000 * float(flights.size()), c_Top + 50, 1000},
                                           Quaternion::Euler(-25, 0, 0), 100, AiMode::OutOfBounds));
    // The flights share one world, so the second comes down while the first is waited for. The
    // bound is 4900: from 5050, each has to lose more than 150 m.
    for (const auto& aircraft : flights)
        EXPECT_TRUE(world.Within(60, [&] { return aircraft->transform().position().y < 0.98f * c_Top; }))
            << aircraft->entityId() << " " << aircraft->transform().position().y;
}

TEST(HeightAssist, AHardTurnOfABeginnerDoesNotEndInTheSea) {
    PilotWorld world;
    const Vector3 sticks[] = {{1, 0, -1}, {-1, 0, 1}, {0.5f, 0.2f, -0.5f}, {0, 1, 0}}; // the last dives on purpose
    std::vector<Ref<Aircraft>> helped, pulledUp, others;
    for (const Vector3& stick : sticks)
        for (auto* flights : {&helped, &pulledUp, &others}) {
            // Keeps the twelve starts at least 500 m apart: the first stick begins at 3000, 3500
            // and 4000, the dive at 0, 500 and 1000.
            const float aside = flights == &helped ? 500 : flights == &pulledUp ? 1000 : 0;
            const Vector3 start(stick.x * 3000 + aside, 400, 5500);
            Aircraft& aircraft =
                *flights->emplace_back(&world.Launch("fumk2", "west", start, c_North, 100, AiMode::Disabled));
            // Help reads the option at the moment of the call, so it is set for each aircraft
            // before, and put back to true after the loop.
            GameOptions::Set_AutoAimEnabledMain(flights != &others);
            AircraftHeightAssist::Help(&aircraft, flights == &helped ? 1 : 2);
        }
    GameOptions::Set_AutoAimEnabledMain(true);
    // The stick is written anew before every step, as if a player held it. Some of these aircraft
    // are meant to crash on the way, hence the check of each reference.
    for (int step = 0; step < 30 * 50; ++step, world.Run())
        for (size_t i = 0; i < std::size(sticks); ++i)
            for (const auto& aircraft : {helped[i], pulledUp[i], others[i]})
                if (aircraft) aircraft->aircraftPhysics()->rawActions().SetControl(sticks[i]);
    for (size_t i = 0; i < std::size(sticks); ++i) {
        // This one has to stop the test, because the position of the same aircraft is read below.
        ASSERT_TRUE(AircraftAIUtils::IsAlive(helped[i].get())) << i;
        EXPECT_TRUE(AircraftAIUtils::IsAlive(pulledUp[i].get())) << i << ": later, too, he is kept from the ground";
        EXPECT_FALSE(AircraftAIUtils::IsAlive(others[i].get())) << i << ": he wants no help";
        // TurnLevel acts only on a stick that goes more than a quarter aside: at 0.5 it takes over
        // (0.5 - 0.25) / 0.35, about 71 percent, and at 0 nothing. The dive is left to the
        // recovery alone and may lose height.
        if (sticks[i].x == 0) continue;
        EXPECT_GT(helped[i]->transform().position().y, 350) << i << ": it holds its height";
    }
}

static BehaviorTree& OrderToAttack(PilotWorld& io_World, Aircraft& io_Bot, Aircraft& i_Target) {
    BehaviorTree& tree = io_World.TreeOf(io_Bot);
    tree.SetVariable(AiVariable::SelectedAction, int32_t(AircraftAction::Attack));
    tree.SetVariable(AiVariable::AttackTarget, Ref<Transform>(&i_Target.transform()));
    return tree;
}

// Plays one hunt in stages, and each begins with the state that the last one has left: no attacker
// before the first shot, then evasion, then a turn against the hunter, then a new order in the
// midst of it.
TEST(Pilots, BreakAwayUnderFireAndComeBack) {
    PilotWorld world;
    Aircraft& prey = world.Launch("fumk2", "west", {0, 1500, 300}, c_North);
    Aircraft& hunter = world.Launch("fumk2", "east", {0, 1500, 0}, c_North, 110, AiMode::Disabled);
    prey.SetDamageScale(0);
    BehaviorTree& tree = OrderToAttack(world, prey, hunter);
    // A reference, so each check below reads the wish of the latest step.
    AircraftAutoPilotStrategy& wish = prey.GetComponent<AircraftAI>()->strategy();
    world.Run(2);
    EXPECT_FALSE(tree.GetVariable<Ref<Transform>>("Attacker"));
    hunter.gunsComponent()->rawActions().SetMachineGunsFire(true);
    EXPECT_TRUE(world.Within(0.5f, [&] { return bool(tree.GetVariable<Ref<Transform>>("Attacker")); }));
    // Passes when a roll is seen within 3 s, or when the prey has no such consumable to roll with.
    EXPECT_TRUE(world.Within(3, [&] { return prey.aircraftPhysics()->aircraftState().inputExtra.bRollActive; }) ||
                !prey.consumables()[ConsumableType::EvasiveManeuver]);
    hunter.gunsComponent()->rawActions().SetMachineGunsFire(false);
    hunter.aircraftPhysics()->rawActions().SetThrottle(0.3f);
    EXPECT_TRUE(world.Within(60, [&] { return wish.shouldFire; })) << "it turns on who hunted it";
    EXPECT_FALSE(wish.shouldEvade);

    tree.SetVariable(AiVariable::SelectedAction, int32_t(AircraftAction::Move)); // in the middle of the attack
    tree.SetVariable(AiVariable::MoveTarget, Vector3(0, 900, 5000));
    // One step must do: ActionRootSelector interrupts the attack as soon as the selected action
    // differs, and no wish to fire may be left over from it.
    world.Run();
    EXPECT_FALSE(wish.shouldFire);
    EXPECT_EQ(wish.targetPosition, Vector3(0, 900, 5000));
}

TEST(Pilots, BeginnersLetGoOfAPerson) {
    int fired[2] = {};
    for (int skill : {0, 1}) {
        PilotWorld world;
        Aircraft& person = world.Launch("fumk2", "west", {0, 1500, 300}, c_North, 110, AiMode::Disabled);
        Aircraft& bot = world.Launch("fumk2", "east", {0, 1500, 0}, c_North);
        person.aircraftPhysics()->rawActions().SetThrottle(1);
        person.SetDamageScale(0);
        OrderToAttack(world, bot, person);
        bot.machinePilot()->SetAiSkill(float(skill));
        // These are steps, not shots: 330 of 1000 is a third of the time, and if the beginner
        // fires in 100 of them, the skilled one has to fire in more than 300.
        for (int i = 0; i < 1000; ++i, world.Run())
            fired[skill] += bot.GetComponent<AircraftAI>()->strategy().shouldFire;
    }
    EXPECT_GT(fired[0], 10); // some bursts in twenty seconds, a third of the time
    EXPECT_LT(fired[0], 330);
    EXPECT_GT(fired[1], 3 * fired[0]);
}

TEST(Pilots, FireAtEachOtherForHalfOfTheTime) {
    PilotWorld world;
    Aircraft& prey = world.Launch("fumk2", "west", {0, 1500, 300}, c_North, 110, AiMode::Disabled);
    Aircraft& bot = world.Launch("fumk2", "east", {0, 1500, 0}, c_North);
    prey.aircraftPhysics()->rawActions().SetThrottle(1);
    prey.SetDamageScale(0);
    OrderToAttack(world, bot, prey);
    int fired[2] = {}; // at a person, at a bot that only flies about
    // Both rounds run in one world: the second goes on where the first has ended, under the same
    // order to attack.
    for (int atBot : {0, 1}) {
        if (atBot) prey.machinePilot()->SetAiMode(AiMode::Patrol);
        // A change of mode can set the damage scale, as AModeBelongsToWhoMaySetIt shows, so it is
        // put back to 0 before the second round.
        prey.SetDamageScale(0);
        for (int i = 0; i < 800; ++i, world.Run())
            fired[atBot] += bot.GetComponent<AircraftAI>()->strategy().shouldFire;
    }
    EXPECT_GT(fired[1], 10);
    // Of 800 steps, or 16 s, this is a little more than half.
    EXPECT_LT(fired[1], 420);
    EXPECT_GT(fired[0], fired[1]);
}

TEST(Pilots, AModeBelongsToWhoMaySetIt) {
    PilotWorld world(nullptr);
    Aircraft& aircraft = world.Launch("fumk2", "west", {0, 900, 0}, c_North, 100, AiMode::Disabled);
    AircraftAI& ai = *aircraft.GetComponent<AircraftAI>();
    // Delivers a change of mode as if i_Sender had sent it, and returns the mode in force
    // afterwards. Each call starts from what the last one has left, so the order of the three
    // checks matters.
    auto hear = [&](AiMode i_Mode, int i_Sender) {
        NetworkValues values{int32_t(i_Mode)};
        ai.On_Network_AiModeChanged({NetworkObjectEventId::AI_STATE_CHANGED, values, false, i_Sender});
        return ai.aiMode();
    };
    EXPECT_EQ(hear(AiMode::TeamAgent, 3), AiMode::Disabled) << "no player flies as a bot";
    EXPECT_EQ(hear(AiMode::OutOfBounds, 3), AiMode::OutOfBounds);
    EXPECT_EQ(hear(AiMode::TeamAgent, -1), AiMode::TeamAgent);

    // Performance 0 takes the x end of the ranges. Going to Disabled has to put all three values
    // back to 1, or whoever flies on would keep the handicaps of a bot.
    ai.SetAiPerformance(0);
    EXPECT_FLOAT_EQ(aircraft.settings().turnTimeMultiplier, ai.aiParams()->turnTimeScale.x);
    EXPECT_FLOAT_EQ(aircraft.entityHealthComponent()->damageScale(), ai.aiParams()->damageScale.x);
    EXPECT_EQ(aircraft.aircraftPhysics()->aircraftState().simulation.horizontalShiftScale, 0);
    ai.SetAiMode(AiMode::Disabled);
    EXPECT_EQ(aircraft.settings().turnTimeMultiplier, 1);
    EXPECT_EQ(aircraft.entityHealthComponent()->damageScale(), 1);
    EXPECT_EQ(aircraft.aircraftPhysics()->aircraftState().simulation.horizontalShiftScale, 1);
}

TEST(Gunners, KeepEnemiesOffTheTail) {
    PilotWorld world;
    Aircraft& bomber = world.Launch("b25c", "west", {0, 1500, 0}, c_North, 110, AiMode::Patrol);
    Aircraft& friendly = world.Launch("fumk2", "west", {20, 1510, -120}, c_North, 110, AiMode::Disabled);
    auto* gunners = bomber.GetComponent<TurretsAI>();
    world.Seconds(1);
    EXPECT_FALSE(gunners->GetTarget(0)) << "not at friends";
    // Measured from where the bomber is now, since it has flown on for a second. With 115 against
    // 110 the enemy is slightly faster and does not fall behind at once.
    Aircraft& enemy = world.Launch("fumk2", "east", bomber.transform().position() - bomber.transform().forward() * 250,
                                   bomber.transform().rotation(), 115, AiMode::Disabled);
    EXPECT_TRUE(world.Within(8, [&] { return enemy.entityHealthComponent()->currentHealthPercentage() < 1; }));
    EXPECT_EQ(gunners->GetTarget(0), &enemy.object());
    EXPECT_EQ(friendly.entityHealthComponent()->currentHealthPercentage(), 1);

    // Far more than its health, so the bomber is dead at once; two steps later its gunners must
    // have let go of both the target and the trigger.
    bomber.entityHealthComponent()->ApplyDamage(1e9f);
    world.Run(2);
    EXPECT_FALSE(gunners->GetTarget(0));
    EXPECT_FALSE(bomber.gunsComponent()->rawActions().turrets[0].bFire);
}

// Bullets that leave a fast bomber aside drift with it, and who comes from below is no safer.
TEST(Gunners, HitWhoFliesAsideAndBelow) {
    for (const Vector3& place : {Vector3(150, 20, -150), Vector3(0, -30, -200)}) {
        PilotWorld world;
        world.Launch("b25c", "west", {0, 1500, 0}, c_North, 110, AiMode::Disabled);
        Aircraft& enemy = world.Launch("fumk2", "east", Vector3(0, 1500, 0) + place, c_North, 110, AiMode::Disabled);
        // The result is not used, as the next line checks the same and names the place by its x.
        world.Within(6, [&] { return enemy.entityHealthComponent()->currentHealthPercentage() < 0.9f; });
        EXPECT_LT(enemy.entityHealthComponent()->currentHealthPercentage(), 0.9f) << place.x;
    }
}

TEST(BehaviorTrees, OneToTryAnAutopilotFliesAfterAnything) {
    PilotWorld world;
    auto text = ReadTemplate(R"(<object name="Try"><AutoPilotTest target="Prey"/>
        <BehaviorVariables><transforms><v name="Prey"/></transforms></BehaviorVariables></object>)",
                             "test.xml");
    Aircraft& aircraft = world.Launch("fumk2", "west", {0, 1500, 0}, c_North);
    Transform& prey = SceneObject::Make("Prey")->transform();
    prey.SetPosition({1500, 1700, 3000});
    BehaviorTree& tree = world.TreeOf(aircraft);
    tree.bStartWhenEnabled = true;
    tree.SetExternalBehavior(text.get());
    // Off and on again, with bStartWhenEnabled set, makes the tree start with the behavior it has
    // just been given.
    tree.SetEnabled(false);
    tree.SetEnabled(true);
    tree.SetVariable("Prey", Ref<Transform>(&prey));
    float nearest = 10000;
    auto fly = [&] {
        // Keeps the closest approach, from about 3360 m at the start, so that flying past counts
        // and a failure tells how near it came.
        nearest = std::min(nearest, Distance(aircraft.transform().position(), prey.position()));
        return nearest < 100;
    };
    EXPECT_TRUE(world.Within(60, fly)) << nearest << " m";
}

TEST(BehaviorTrees, KnowTheirVariables) {
    TestWorld world;
    int count = 0;
    for (const std::string& path : Assets::List("ai/trees", ".xml")) {
        auto* tree = SceneObject::Make(path)->AddComponent<BehaviorTree>();
        tree->SetExternalBehavior(Assets::Load<Template>(path));
        ASSERT_TRUE(tree->root()) << path;
        EXPECT_EQ(tree->UnknownVariables(), std::vector<std::string>()) << path;
        ++count;
    }
    // Without this, an empty folder would pass, for the loop would have nothing to check.
    EXPECT_GE(count, 5);
}

// --- geometry ---

struct Observer : TestWorld { // at the origin, level, looking north
    Transform& own = SceneObject::Make("Own")->transform();
};

TEST(FlightGeometry, SeesWhatIsWithinItsLimits) {
    Observer at;
    struct Case {
        Vector3 target;
        bool bTargetable, bOnGround; // by a mount that turns 90 to either side; within 45 degrees of the nose
    };
    // The two functions are meant to disagree. One takes height and a reach of 200 into account,
    // the other only the direction on the ground, up to 1000: (0, 80, 60) is too steep for the
    // mount but dead ahead on the ground, and 300 m is too far for the mount alone.
    for (const Case& c : std::vector<Case>{{{0, 0, 100}, true, true},
                                           {{100, 0, 0}, false, false}, // exactly at the limit is outside
                                           {{100, 0, 1}, true, false},
                                           {{0, 0, -100}, false, false},
                                           {{0, 80, 60}, false, true}, // too steep, 53 degrees
                                           {{0, 0, 300}, false, true}}) {
        EXPECT_EQ(AircraftAIUtils::IsTargetable(&at.own, c.target, {-90, 90}, {-45, 10}, 200), c.bTargetable)
            << ToText(c.target);
        EXPECT_EQ(AircraftAIUtils::IsInSightOnGround(&at.own, c.target, 0, 1000, 45), c.bOnGround) << ToText(c.target);
    }
}

TEST(FlightGeometry, TheShortestWayTurnsFirst) {
    struct Case {
        Vector3 target;
        float way;
    };
    // The circle has a radius of 100. Half of it is 314 m, so a target behind takes 1314 m; a
    // quarter makes 157 + 1000 = 1157 m. Height does not count: (100, 50, 0) lies above the centre
    // of the right-hand circle and gives 0.
    for (const Case& c :
         std::vector<Case>{{{0, 0, 1000}, 1000},                       // straight on
                           {{200, 0, -1000}, c_Pi * 100 + 1000},       // half a circle to the right, then back
                           {{-200, 0, -1000}, c_Pi * 100 + 1000},      // and to the left
                           {{100, 50, 0}, 0},                          // within the circle that it can fly
                           {{1100, 0, 100}, c_Pi / 2 * 100 + 1000}}) { // a quarter
        Vector3 heading;
        EXPECT_NEAR(AircraftAIUtils::ComputeDistanceToReach(Vector3(), c_North, 100, c.target, heading), c.way, 1)
            << ToText(c.target);
    }
}

} // namespace
} // namespace game
