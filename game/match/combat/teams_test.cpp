/*
 * Follows one object that names its team before that team exists, joins when it is added, moves to
 * another and leaves when switched off, and on the way checks how Team::Build brings odd values of
 * a descriptor into range.
 */
#include "game/match/combat/teams.h"

#include <gtest/gtest.h>

namespace game {

TEST(Teams, ObjectsJoinTheirTeamWheneverItComes) {
    TestWorld world;
    auto* manager = SceneObject::Make("Teams")->AddComponent<TeamManager>();
    SceneObject* early = SceneObject::Make("Early");
    auto* member = early->AddComponent<TeamComponent>();
    // No team is called red yet, so team() stays null until AddTeam below brings one.
    member->SetTeam("red");
    EXPECT_FALSE(member->team());

    // The odd values have their expected outcome further down: skill 1.5 becomes 1, balance -5
    // becomes -1, engine level 0 becomes 1, and the empty segment is dropped.
    CompetitorDescriptor person;
    person.playerId = "p";
    person.networkClientId = 4;
    person.aiSkill = 1.5f;
    person.winBalance = -5;
    person.segments = {"a", "", "b"};
    person.data.hangar.aircrafts.resize(2);
    person.data.hangar.aircrafts[0].availability = 3;
    person.data.hangar.aircrafts[1].engine.level = 0;
    EXPECT_TRUE(manager->AddTeam(Team::Build({"red", {person}})));
    EXPECT_TRUE(manager->AddTeam(Team::Build({"blue", {person}})));
    EXPECT_FALSE(manager->AddTeam(Team::Build({"red", {}}))) << "a name is a team";
    EXPECT_EQ(member->team(), manager->GetTeamByIndex(0));
    EXPECT_EQ(manager->GetMembers("red").objects, std::vector<Ref<SceneObject>>{early});

    Competitor* found = TeamManager::GetCompetitorByNetworkClientIdMain(4);
    ASSERT_TRUE(found);
    EXPECT_EQ(manager->GetTeamIndex(found->team()), 0) << "the first of two";
    EXPECT_EQ(found->aiSkill, 1);
    EXPECT_EQ(found->winBalance, -1);
    EXPECT_EQ(found->playerLevel, 1);
    EXPECT_EQ(found->segments.size(), 2u);
    EXPECT_EQ(found->data.hangar.aircrafts[1].engine.level, 1);
    EXPECT_EQ(found->CalculateNumAircrafts(), 3);
    EXPECT_FALSE(manager->GetCompetitorByNetworkClientId(-1));

    member->SetTeam("blue");
    EXPECT_TRUE(manager->GetMembers("red").objects.empty());
    // Switching the object off takes it out of its team's members, just as a change of team does.
    early->SetActive(false);
    EXPECT_TRUE(manager->GetMembers("blue").objects.empty());
}

} // namespace game
