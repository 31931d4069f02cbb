// The plans as they ship, in situations that are written down, and what the mind makes of them.
#include "engine/files/files.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/combat/places/unit_group_spawner.h"
#include "game/match/rules/match_world.h"
#include "game/match/team/match_team_ai.h"
#include "game/titledata/match/ai_settings.h"
#include "game/titledata/match/units.h"

namespace game {
namespace {

// A failed read is reported through EXPECT_TRUE, which does not stop the caller: the text goes on
// to the parser as Read left it. The path is relative, so the tests have to run from the directory
// that holds "content".
Json ReadDocument(const std::string& i_Name) {
    std::string text;
    EXPECT_TRUE(Files::Read("content/documents/match/" + i_Name + ".json", text)) << i_Name;
    return Json::Parse(text);
}

// The mode is the first half of the document's name: "Koth" reads
// content/documents/match/KothTeamPlan.json. Nothing is cached, so each call reads and parses the
// document anew.
StrategyTreeConfig ReadPlan(const char* i_Mode) {
    return FromJson<StrategyTreeConfig>(ReadDocument(std::string(i_Mode) + "TeamPlan"));
}

// A running match in which machines fly for both teams and one mind, given the plan under test,
// leads the first. The match itself is set up as "Dogfight" whichever plan is passed, so points
// and ground targets exist just as far as a test adds them. Players are numbered own team first:
// with four of ours, player 4 is the first enemy.
struct PlanWorld : MatchWorld {
    std::unique_ptr<Template> objectives =
        ReadTemplate("<object name='Objectives'><ControlPointManager/><GroundTargetManager/></object>", "test");
    // It works on the mode that the base class holds. Members of a derived class are destroyed
    // before its base, so the mind is gone before the mode is.
    std::unique_ptr<MatchTeamAi> mind; // of the first team
    // Shared by points and ground targets: it gives the next id and letter, and once raised, the
    // unit group's id and its place.
    int groupCount = 0;

    // Which aircraft each team flies: "fumk2 b25c".
    PlanWorld(const std::string& i_Own, const std::string& i_Enemies, const StrategyTreeConfig& i_Plan)
        : MatchWorld("Dogfight", {.teamSize = 0}) {
        Instantiate(objectives->root());
        // The title data is replaced by small tables before Start and Launch. The ids in them have
        // to match those given to the pilots below: an aircraft, gun or bomb renamed here must be
        // renamed there too.
        GamePlayFab::Get<PTD_AircraftsPurchase>()->Parse(R"([{"id":"fumk2"},{"id":"b25c"}])");
        GamePlayFab::Get<PTD_AircraftsMatch>()->Parse(R"([{"id":"fumk2","tag":"m"},{"id":"b25c","tag":"b"}])");
        GamePlayFab::Get<PTD_GunsMatch>()->Parse(
            R"([{"id":"gun","lv":1,"nB":4,"mS":300,"mRT":1,"fR":12,"bR":800,"bS":750,"bRd":2.5,"bD":1,"pF":1}])");
        GamePlayFab::Get<PTD_BombsMatch>()->Parse(
            R"([{"id":"bomb","lv":1,"d":"bomb113","ct":4,"cld":0.5,"rT":3,"bD":700,"xDR":15,"mDR":45}])");
        GamePlayFab::Get<PTD_Units>()->Parse(R"([{"id":"truck","dataId":"truck","hp":1000}])");
        // Each point or target stands on one such group, two trucks of 1000 hp, so all of them are
        // equally strong and undamaged when a test begins.
        GamePlayFab::Get<PTD_UnitGroups>()->Parse(R"([{"id":"two","layoutId":"ring6","unitIds":"truck|truck"}])");
        // Layouts and AI settings come from the documents in content, unlike the tables above. A
        // change to those documents can therefore change the orders expected below.
        GamePlayFab::Get<PTD_UnitLayouts>()->Parse(ReadDocument("UnitLayouts"));
        GamePlayFab::Get<PTD_AISettings>()->Parse(ReadDocument("AISettings"));
        for (int team : {0, 1})
            for (const std::string& type : Split(team == 0 ? i_Own : i_Enemies, ' ')) {
                TeamDescriptor& descriptor = config->m_TeamDescriptors[size_t(team)];
                CompetitorDescriptor& pilot = descriptor.competitors.emplace_back();
                pilot.bIsAI = true;
                // The size is taken after emplace_back, so numbering starts at 1 within each team.
                // The first enemy becomes "east1", which is where "Arf_east1_fumk2" in the
                // expected orders comes from.
                pilot.playerId = descriptor.teamName + std::to_string(descriptor.competitors.size());
                InGameAircraft& aircraft = pilot.data.hangar.aircrafts.emplace_back();
                aircraft.aircraftId = type;
                // These are the lives that the alive conditions count: two pilots with three each
                // make six.
                aircraft.availability = 3;
                aircraft.armor = {"armor", 1};
                aircraft.engine = {"engine", 1};
                aircraft.guns = {{"gun", "g1", 1}};
                // A b25c is the one type here that carries a bomb; situations without it have
                // nothing but guns.
                if (type == "b25c") aircraft.armaments = {{"bomb", "a1", 1}};
            }
        Start();
        // Everyone is put into the air before the mind is made, as the tests go straight to
        // currentAircraft() and dereference it.
        for (int i = 0; i < mode->playerInstanceCount(); ++i) Launch(i);
        mind = std::make_unique<MatchTeamAi>(*mode, *TeamManager::GetTeamByNameMain("west"), i_Plan);
        // The mind gets the pilots of its own team. Enemies are left out here and turn up in its
        // orders as targets.
        for (const auto& player : mode->players())
            if (player->team() == &mind->refTeam()) mind->AddPilot(*player);
    }
    template <class Data>
    SceneObject& Make(const char* i_Prefab, Data i_Data) {
        // The unit group is spawned first, and the networked object then refers to it by id. The
        // counter is raised while the position is being worked out, so the groups get the ids 1,
        // 2, 3 and stand at x = 500, 1000, 1500. The data is taken by value, so filling in the
        // group's id leaves the caller's copy as it was.
        auto* spawner = SceneObject::Make("Spawner")->AddComponent<UnitGroupSpawner>();
        spawner->transform().SetPosition({500.f * float(++groupCount), 0, 0});
        spawner->SetUnitGroupId("two");
        spawner->SpawnUnits({.unitGroupId = groupCount});
        i_Data.referenceUnitGroupId = groupCount;
        return *Network::InstantiateObject(i_Prefab, {}, {}, {std::make_shared<Data>(i_Data)});
    }
    void AddPoint(const std::string& i_Owner) {
        ControlPointSpawnData data;
        // Id and letter are read before Make raises the counter: the first point has id 0 and is
        // called "A", while its unit group has id 1.
        data.controlPointId = groupCount;
        data.controlPointName = std::string(1, char('A' + groupCount));
        SceneObject& point = Make("|network|p_ControlPoint|", data);
        // A point is made without an owner and is then handed to a team; "-" skips that step and
        // leaves it nobody's.
        if (i_Owner != "-") point.GetComponent<ControlPoint>()->ChangeControl(i_Owner);
    }
    void AddGroundTarget(const std::string& i_Owner) {
        GroundTargetSpawnData data;
        // Letters go on from whatever was added before: after four points, A to D, the first
        // ground target is "E". The owner is part of the spawn data here, not set afterwards as
        // with a point.
        data.groundTargetId = groupCount;
        data.groundTargetName = std::string(1, char('A' + groupCount));
        data.referenceTeamName = i_Owner;
        Make("|network|p_GroundTarget|", data);
    }
    // "Conquer B: b25c fumk2"; those whom no mission asked for stand in brackets.
    std::string Describe() const {
        std::vector<std::string> all;
        // Regular squads come first and temporary ones after them, each in the mind's own order,
        // and bots in the order of their squad. The expected strings depend on that order as well
        // as on who was chosen. Without squads the result is an empty string.
        for (const auto* squads : {&mind->squads(), &mind->temporarySquads()})
            for (const auto& squad : *squads) {
                std::string bots;
                for (int i = 0; i < squad->botCount(); ++i)
                    bots += " " + squad->GetBotByIndex(i)->aircraft()->entityId();
                const std::string text = squad->mission()->GetDescription() + ":" + bots;
                all.push_back(squad->bIsTemporary() ? "(" + text + ")" : text);
            }
        return Join(all, ", ");
    }
};

// The table fills this by position, so a field put in or moved shifts the meaning of every row.
// The name becomes part of the test's name, for which GoogleTest wants unique, non-empty
// identifiers of letters, digits and underscores.
struct Situation {
    const char *name, *plan;
    const char *own, *enemies;
    const char *points, *targets; // whose they are; "-": nobody's
    const char* orders;
};
// The rows are registered under "All/TeamPlans", whereas the single tests further down belong to
// plain "TeamPlans". A filter of "TeamPlans.*" therefore leaves this table out.
class TeamPlans : public testing::TestWithParam<Situation> {};
TEST_P(TeamPlans, Are) {
    const Situation& s = GetParam();
    PlanWorld world(s.own, s.enemies, ReadPlan(s.plan));
    for (const std::string& owner : Split(s.points, ' ', true)) world.AddPoint(owner);
    for (const std::string& owner : Split(s.targets, ' ', true)) world.AddGroundTarget(owner);
    // Points and targets are in place before this one step, so the orders compared are the first
    // the mind gives, with nothing carried over from an earlier plan.
    world.mind->Step(0.02f, true);
    EXPECT_EQ(world.Describe(), s.orders);
}
// Letters count all objectives, ours included: in "west east" A is our own, so bombers are sent to
// B. In Annihilation_WeAreBehind six pilots are shared out in the order of the missions: two
// bombers to B, two fighters to the first enemy, then the bomber and the fighter that remain to C.
// In Dogfight_TwoOnEach both missions are full with two, and the fifth pilot joins the first enemy
// in brackets.
INSTANTIATE_TEST_SUITE_P(
    All, TeamPlans,
    testing::Values(Situation{"Dogfight_TwoOnEach", "Dogfight", "fumk2 fumk2 fumk2 fumk2 fumk2", "fumk2 fumk2", "", "",
                              "Destroy Arf_east1_fumk2: fumk2 fumk2, Destroy Arf_east2_fumk2: fumk2 fumk2, (Destroy "
                              "Arf_east1_fumk2: fumk2)"},
                    Situation{"Dogfight_MoreEnemies", "Dogfight", "fumk2 fumk2 fumk2", "fumk2 fumk2 fumk2", "", "",
                              "Destroy Arf_east1_fumk2: fumk2 fumk2, Destroy Arf_east2_fumk2: fumk2"},
                    Situation{"Dogfight_NobodyThere", "Dogfight", "fumk2 fumk2", "", "", "", ""},
                    Situation{"Koth_NobodyHoldsAny", "Koth", "fumk2 fumk2 fumk2 b25c", "fumk2 fumk2", "- - -", "",
                              "Conquer A: b25c fumk2 fumk2 fumk2"},
                    Situation{"Koth_WeHoldMore", "Koth", "fumk2 fumk2 fumk2 b25c", "fumk2 fumk2", "west west east", "",
                              "Defend A: fumk2, Defend B: fumk2, (Destroy Arf_east1_fumk2: fumk2), (Defend A: b25c)"},
                    Situation{"Koth_AllIsLost", "Koth", "fumk2 fumk2 fumk2 b25c", "fumk2 fumk2", "east east east", "",
                              "Conquer A: b25c fumk2 fumk2 fumk2"},
                    Situation{"Annihilation_ByTurns", "Annihilation", "fumk2 fumk2 fumk2 b25c", "fumk2 fumk2", "",
                              "west east", "Destroy B: b25c fumk2, Destroy Arf_east1_fumk2: fumk2 fumk2"},
                    Situation{"Annihilation_WeAreBehind", "Annihilation", "fumk2 fumk2 fumk2 b25c b25c b25c",
                              "fumk2 fumk2", "", "west east east",
                              "Destroy B: b25c b25c, Destroy Arf_east1_fumk2: fumk2 fumk2, Destroy C: b25c fumk2"},
                    Situation{"Annihilation_NoBombs", "Annihilation", "fumk2 fumk2 fumk2", "fumk2 fumk2", "",
                              "west east", "Destroy B: fumk2 fumk2, Destroy Arf_east1_fumk2: fumk2"},
                    Situation{"Defense_AllHunt", "TotalDefense", "fumk2 fumk2 b25c", "b25c b25c", "", "west",
                              "Destroy Arf_east1_b25c: b25c fumk2, Destroy Arf_east2_b25c: fumk2"},
                    Situation{"Defense_MoreThanEnough", "TotalDefense", "fumk2 fumk2 fumk2", "b25c", "", "west",
                              "Destroy Arf_east1_b25c: fumk2 fumk2, (Destroy Arf_east1_b25c: fumk2)"},
                    Situation{"Defense_BetweenWaves", "TotalDefense", "fumk2 fumk2 fumk2", "", "", "west", ""},
                    Situation{"Waves_EachToItsOwn", "TotalDefenseWaves", "fumk2 fumk2 b25c b25c", "fumk2", "",
                              "east east", "Destroy A: b25c b25c, Destroy Arf_east1_fumk2: fumk2 fumk2"},
                    Situation{"Waves_AllIsDestroyed", "TotalDefenseWaves", "fumk2 fumk2 b25c b25c", "fumk2", "", "",
                              "Destroy Arf_east1_fumk2: fumk2 fumk2"},
                    Situation{"Waves_OnlyBombers", "TotalDefenseWaves", "b25c b25c b25c b25c", "fumk2", "", "east",
                              "Destroy A: b25c b25c b25c, (Destroy A: b25c)"}),
    [](const auto& i_Info) { return i_Info.param.name; });

TEST(TeamPlans, GoodPilotsShootOffWhoChasesAFriend) {
    for (float skill : {0.f, 1.f}) {
        PlanWorld world("fumk2 fumk2", "fumk2 fumk2", ReadPlan("Dogfight"));
        // All look along z. The first friend is at z = 0 with the second enemy 200 behind him; the
        // other friend is 400 further back and has that enemy in front of him. The first enemy,
        // whom the squad is sent after, is 3000 ahead.
        const Vector3 places[] = {{0, 500, 0}, {300, 500, -600}, {0, 500, 3000}, {0, 500, -200}};
        for (size_t i = 0; i < 4; ++i) {
            Aircraft& aircraft = *world.mode->players()[i]->currentAircraft();
            aircraft.transform().SetPose(places[i], {});
            aircraft.machinePilot()->SetAiSkill(skill);
        }
        world.mind->Step(0.02f, true);
        // This stops the test if the squad is not the expected one, since two bots are fetched
        // from it by index below.
        ASSERT_EQ(world.Describe(), "Destroy Arf_east1_fumk2: fumk2 fumk2");
        const SquadAi& squad = *world.mind->squads().front();
        const Aircraft* enemies[] = {world.mode->players()[2]->currentAircraft(),
                                     world.mode->players()[3]->currentAircraft()};
        const Aircraft* friends[] = {world.mode->players()[0]->currentAircraft(),
                                     world.mode->players()[1]->currentAircraft()};
        for (int i : {0, 1}) {
            const BotAi& bot = *squad.GetBotByIndex(i);
            // Bots are told apart by their aircraft, so their order in the squad does not matter.
            // With skill 0 both attack enemies[0], the mission's target; with skill 1 the second
            // friend turns to enemies[1].
            const bool bHelps = bot.aircraft() == friends[1] && skill == 1; // the other one is who needs it
            EXPECT_EQ(bot.GetAttackTarget(), &enemies[bHelps]->transform());
        }
    }
}

// A missing number would be zero, and a misspelt one is a missing one.
void ExpectAllNumbers(const Json& i_Json) {
    // Arrays and objects are walked alike, down to the innermost. Children are checked before
    // their parent is judged, so they are still covered when the parent itself is passed over.
    for (const Json& element : i_Json.elements()) ExpectAllNumbers(element);
    std::string className;
    std::string keys;
    for (const auto& [key, value] : i_Json.members()) {
        ExpectAllNumbers(value);
        // The name of the class is set apart, and all other keys are joined with spaces as
        // members() yields them. The comparison is with one string, so a key that is missing,
        // misspelt, surplus or out of order fails alike.
        if (key.ends_with("ClassName"))
            className = value.AsText();
        else
            keys += (keys.empty() ? "" : " ") + key;
    }
    // Objects without a class, such as the nodes of the tree, and the generation and assignment
    // modes have no list to be held against.
    if (className.empty() || className.ends_with("Mode")) return;
    // Conditions keep their list apart from the rules of missions. A null list means an unknown
    // class, and the text put in its place matches no keys, so the failure says what is wrong.
    const char* numbers =
        className.starts_with("Condition") ? NumbersOfCondition(className) : MissionRules::NumbersOf(className);
    EXPECT_EQ(keys, numbers ? numbers : "there is no such class") << className;
}
TEST(TeamPlans, SayEverything) {
    for (const char* plan : {"Dogfight", "Koth", "Annihilation", "TotalDefense", "TotalDefenseWaves"}) {
        const Json document = ReadDocument(std::string(plan) + "TeamPlan");
        ExpectAllNumbers(document);
        // Right keys do not make a tree that can be followed, so each plan is also built into a
        // runtime.
        EXPECT_TRUE(StrategyTreeRuntime(FromJson<StrategyTreeConfig>(document)).isValid()) << plan;
    }
}
TEST(TeamPlans, ThatGoRoundInCirclesAreNotFollowed) {
    // The capture has to exist before the runtime is built, or the message logged on the way would
    // be missed.
    LogCapture log;
    // The circle runs over both kinds of branch: a leads to b when true, and b back to a when
    // false.
    const auto plan = FromJson<StrategyTreeConfig>(Json::Parse(R"({"startingNodeName":"a","branchNodes":[
        {"nodeName":"a","trueEvaluationNodeName":"b","falseEvaluationNodeName":""},
        {"nodeName":"b","trueEvaluationNodeName":"","falseEvaluationNodeName":"a"}]})"));
    EXPECT_FALSE(StrategyTreeRuntime(plan).isValid());
    EXPECT_TRUE(log.Contains("leads back"));
}
TEST(TeamPlans, MayNameAMissionByItsNumberIfThereIsOne) {
    // "9" and "-1" name no mission and yield no order, yet they do not keep the third entry from
    // being carried out. "1" turns out as the Destroy mission.
    const auto plan = FromJson<StrategyTreeConfig>(Json::Parse(R"({"startingNodeName":"a","leafNodes":[{"nodeName":"a",
        "assignmentMode":{"assignmentModeClassName":"SequenceAssignmentMode"},"operationList":[
        {"missionType":"9","generationMode":{"generationModeClassName":"OnlyOnceGenerationMode"}},
        {"missionType":"-1","generationMode":{"generationModeClassName":"OnlyOnceGenerationMode"}},
        {"missionType":"1","generationMode":{"generationModeClassName":"OnlyOnceGenerationMode"}}]}]})"));
    PlanWorld world("fumk2", "fumk2", plan);
    world.mind->Step(0.02f, true);
    EXPECT_EQ(world.Describe(), "Destroy Arf_east1_fumk2: fumk2");
}

TEST(StrategyConditions, AreAskedOfTheMatch) {
    // The plan is empty, as the conditions are asked directly. By lives we have 2 * 3 = 6 and the
    // enemy 1 * 3 = 3.
    PlanWorld world("fumk2 fumk2", "b25c", {}); // each with three lives
    // Of four points two are ours, one is the enemy's and one is nobody's; of the ground targets
    // each side has one.
    for (const char* owner : {"west", "west", "east", "-"}) world.AddPoint(owner);
    for (const char* owner : {"west", "east"}) world.AddGroundTarget(owner);
    world.mind->Step(0.02f, true);
    // The argument starts with the class name as a JSON string and may go on with further members,
    // so that the braces added here complete the object. False can mean that the condition does
    // not hold or that none could be built.
    auto holds = [&](const std::string& i_Condition) {
        const StrategyCondition condition = BuildConditionRuntime(
            FromJson<ConditionConfig>(Json::Parse("{\"conditionClassName\":" + i_Condition + "}")));
        return condition && condition(world.mind->match());
    };
    const std::string yes = R"({"conditionClassName":"ConditionNumControlPoints","value":4})";
    // There are exactly four points, so 4 > 4 is false, and ConditionNOT has something to turn
    // round.
    const std::string no = R"({"conditionClassName":"ConditionNumControlPoints","value":4,"comparator":">"})";
    // Counts given without a comparator, or with the unknown "?", equal their value here. The
    // health advantage holds although both sides have one undamaged target. ConditionOR lacks its
    // first half and still holds by its second.
    for (const std::string& condition : std::initializer_list<std::string>{
             R"("ConditionNumEnemiesAlive","comparator":"<=","value":3)", R"("ConditionNumAlliesAlive","value":6)",
             R"("ConditionNumNeutralControlPoints","value":1)", R"("ConditionNumAllyControlPoints","value":2)",
             R"("ConditionNumEnemyControlPoints","value":1,"comparator":"?")",
             R"("ConditionNumEnemyGroundTarget","value":2,"comparator":"<")",
             R"("ConditionControlPointComparator","comparator":">")", R"("ConditionGroundTargetsHealthAdvantage")",
             R"("ConditionEnemyGroundTargetsAlmostDestroyed","healthPercentage":1.01)",
             R"("ConditionNOT","condition":)" + no, R"("ConditionOR","conditionB":)" + yes,
             R"("ConditionAND","conditionA":)" + yes + R"(,"conditionB":)" + yes})
        EXPECT_TRUE(holds(condition)) << condition;
    // Two points against one are not equal, so the comparator left out fails where ">" held above.
    // An absent part does not count as fulfilled: NOT of nothing and AND with one half both fail.
    // The enemy's health is a full 1, which is below 1.01 but not below 1, so the limit itself is
    // outside.
    for (const std::string& condition : std::initializer_list<std::string>{
             R"("ConditionControlPointComparator")", R"("ConditionNOT")", R"("ConditionAND","conditionA":)" + yes,
             R"("ConditionEnemyGroundTargetsAlmostDestroyed","healthPercentage":1)", R"("ConditionIsItRaining")"})
        EXPECT_FALSE(holds(condition)) << condition;
}
TEST(MissionRules, SayWhoMayJoinAndWhoHasToLeave) {
    PlanWorld world("fumk2 b25c", "fumk2", {});
    auto place = [&](int i_Player, const Vector3& i_Place) -> Aircraft& {
        Aircraft& aircraft = *world.player(i_Player).currentAircraft();
        aircraft.transform().SetPose(i_Place, {}); // along z
        return aircraft;
    };
    Aircraft& fighter = place(0, {0, 1000, 0});
    // The enemy at z = 2000 is ahead of the fighter and behind the bomber, since both look along
    // z. The fighter is about 2020 away from him, the bomber about 6000.
    Aircraft& bomber = place(1, {0, 1000, 8000});
    const MissionTarget enemy{.aircraft = &place(2, {300, 1000, 2000})};
    struct {
        const char* rule;
        bool bFighter, bBomber;
    } cases[] = {
        {R"("FrontArchAcceptance")", true, false},
        {R"("FighterAcceptance")", true, false},
        {R"("BomberAcceptance")", false, true},
        {R"("DpsThresholdAcceptance","dpsTime":2.5,"threshold":0)", true, true},
        {R"("DpsThresholdAcceptance","dpsTime":2.5,"threshold":50)", false, false},
        {R"("TimeToEngageAircraftAcceptance","thresholdTime":30,"maxSpeedFactor":1)", true, false},
        {R"("TimeToEngageAircraftAcceptance","thresholdTime":30)", false, false}, // nobody moves
        {R"("FighterAffinity")", true, true},                                     // is none, and left out
    };
    // The rule is spliced in as the class name with any further members after it, so each case
    // tests an operation with a single acceptance. Where that one is dropped as unknown, no rule
    // is left and everybody may join, as the last case shows.
    for (const auto& c : cases) {
        const MissionRules rules(FromJson<OperationConfig>(
            Json::Parse("{\"acceptance\":[{\"acceptanceClassName\":" + std::string(c.rule) + "}]}")));
        EXPECT_EQ(rules.Accepts(enemy, fighter), c.bFighter) << c.rule;
        EXPECT_EQ(rules.Accepts(enemy, bomber), c.bBomber) << c.rule;
    }
    const MissionRules exit(FromJson<OperationConfig>(
        Json::Parse(R"({"exitCondition":[{"exitConditionClassName":"BackArchExitCondition"}]})")));
    // The enemy is behind the bomber, so it has to go, while the fighter with the enemy in front
    // may stay.
    EXPECT_FALSE(exit.MustLeave(enemy, fighter));
    EXPECT_TRUE(exit.MustLeave(enemy, bomber));
}

TEST(MatchTeamAi, WhatStaysIsLeftAloneAndWhatIsOverFreesItsBots) {
    PlanWorld world("fumk2 fumk2 fumk2 fumk2", "fumk2 fumk2", ReadPlan("Dogfight"));
    world.mind->Step(0.02f, true);
    // Four against two gives two squads of two. The first goes after player 4 and the second after
    // player 5, so one mission can end while the other goes on.
    const SquadAi* first = world.mind->squads()[0].get();
    const SquadAi* second = world.mind->squads()[1].get();
    BotAi& staying = *second->GetBotByIndex(0);
    BotAi& freed = *first->GetBotByIndex(0);
    const Vector3 mark(1, 2, 3); // an order that begins anew forgets it
    staying.SetMoveTarget(mark);
    // The world runs between the steps, so the plan is made ten times over in a match that moves.
    // If any of these gave the order anew, the mark would be lost.
    for (int i = 0; i < 10; ++i, world.Run()) world.mind->Step(0.02f, true);
    EXPECT_EQ(staying.squad(), second);
    EXPECT_EQ(staying.GetMoveTarget(), mark);
    EXPECT_EQ(freed.GetAttackTarget(), &world.player(4).currentAircraftGo()->transform());

    world.Destroy(4);
    world.mind->Step(0.02f, true);
    // From here on the first squad's mission is over. The pointer to it is not used again, and the
    // one to the second is merely compared.
    EXPECT_EQ(world.mind->missions().size(), 1u);
    EXPECT_EQ(staying.squad(), second);
    EXPECT_EQ(staying.GetMoveTarget(), mark);
    // Stops the test when there is no squad, which the next line would dereference.
    ASSERT_TRUE(freed.squad()); // it keeps the others company
    EXPECT_TRUE(freed.squad()->bIsTemporary());
    EXPECT_EQ(freed.GetAttackTarget(), &world.player(5).currentAircraftGo()->transform());

    world.mind->Step(0.02f, false); // the match is over
    EXPECT_TRUE(world.mind->squads().empty() && world.mind->temporarySquads().empty());
    // The bots outlive their squads. Ending the match clears both lists and also takes the last
    // action from the bot.
    EXPECT_EQ(staying.GetSelectedAction(), AircraftAction::None);
}
TEST(MatchTeamAi, OrdersWhoeverFliesAsABotNow) {
    PlanWorld world("fumk2 fumk2", "fumk2", ReadPlan("Dogfight"));
    MachinePilot& comesAndGoes = *world.player(0).currentAircraft()->machinePilot();
    auto ordersWhile = [&](AiMode i_Mode) {
        // The pilot was handed to the mind when the world was made and is not added or removed
        // here. Whether he gets orders follows from his mode, looked at again after the world has
        // run and the mind has stepped.
        comesAndGoes.SetAiMode(i_Mode);
        world.Run();
        world.mind->Step(0.02f, true);
        return world.Describe();
    };
    EXPECT_EQ(ordersWhile(AiMode::Disabled), "Destroy Arf_east1_fumk2: fumk2");
    EXPECT_EQ(ordersWhile(AiMode::TeamAgent), "Destroy Arf_east1_fumk2: fumk2 fumk2"); // he has left
    EXPECT_EQ(ordersWhile(AiMode::Disabled), "Destroy Arf_east1_fumk2: fumk2");        // and is back
}
TEST(MatchTeamAi, WhoCrowdsTheStrongestBreaksAway) {
    PlanWorld world("fumk2 fumk2", "fumk2", ReadPlan("Dogfight"));
    auto place = [&](int i_Player, float i_Z) {
        world.player(i_Player).currentAircraftGo()->transform().SetPosition({0, 1000, i_Z});
    };
    place(0, 0);
    // Our two are 30 apart and the enemy is 2000 ahead. The world does not run in this test, so
    // the distances stay the same throughout and time passes for the mind alone.
    place(1, 30);
    place(2, 2000);
    auto step = [&](float i_Seconds) {
        // Seconds become steps of 0.02: 95, then 15, then 150. They add up over the calls, so the
        // three checks look at 1.9, 2.2 and 5.2 seconds.
        for (int i = 0; i < int(i_Seconds * 50); ++i) world.mind->Step(0.02f, true);
        const SquadAi& squad = *world.mind->squads()[0];
        return std::pair(squad.GetBotByIndex(0)->GetSelectedAction(), squad.GetBotByIndex(1)->GetSelectedAction());
    };
    EXPECT_EQ(step(1.9f), std::pair(AircraftAction::Attack, AircraftAction::Attack));
    // The second bot breaks off somewhere between 1.9 and 2.2 seconds while the first keeps
    // attacking; by 5.2 it is attacking again.
    EXPECT_EQ(step(0.3f), std::pair(AircraftAction::Attack, AircraftAction::Move));
    EXPECT_EQ(step(3), std::pair(AircraftAction::Attack, AircraftAction::Attack));
}
TEST(MatchTeamAi, FleesAwayFromAllEnemiesToTheBorderAndAlongIt) {
    PlanWorld world("fumk2", "fumk2 b25c", FromJson<StrategyTreeConfig>(Json::Parse(R"({"startingNodeName":"run",
        "leafNodes":[{"nodeName":"run","assignmentMode":{"assignmentModeClassName":"SequenceAssignmentMode"},"operationList":[
            {"missionType":"Flee","generationMode":{"generationModeClassName":"OnlyOnceGenerationMode"}}]}]})")));
    // Both enemies are at x = 0 and ours at x = 500, so away from them is straight along x.
    for (int i : {0, 1, 2}) world.player(i).currentAircraftGo()->transform().SetPosition({i == 0 ? 500.f : 0, 1000, 0});
    world.mind->Step(0.02f, true);
    const BotAi& bot = *world.mind->squads()[0]->GetBotByIndex(0);
    EXPECT_EQ(bot.GetSelectedAction(), AircraftAction::Move);
    const Vector3 border = bot.GetMoveTarget();
    EXPECT_NEAR(border.x, 8000, 1);
    EXPECT_NEAR(border.z, 0, 1);
    world.player(0).currentAircraftGo()->transform().SetPosition(border);
    world.mind->Step(0.02f, true);
    // From the border the next goal lies an eighth of a turn on: 8000 / sqrt(2) is about 5657 for
    // both x and z, again 8000 from the middle. Left and right are equally good here, hence the
    // absolute value of z.
    EXPECT_NEAR(bot.GetMoveTarget().x, 8000 / std::sqrt(2), 1);
    EXPECT_NEAR(std::abs(bot.GetMoveTarget().z), 8000 / std::sqrt(2), 1);
}

} // namespace
} // namespace game
