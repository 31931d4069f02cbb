/*
 * Sends matchmaker records through their text and JSON forms and checks what comes out at the far
 * end. MakePilot fills the one player that three of the tests use; the remaining test reads
 * literals written by hand, so that the format itself is pinned down and not merely that writer
 * and reader agree. The tests of bots and teams go on to build the descriptors that the game plays
 * with.
 */
#include "game/records/nested_text.h"
#include "engine/json/json.h"
#include "game/results/match/matchmaker_data.h"

#include <gtest/gtest.h>

using namespace game;

// Two guns of one type make the order and the length of an inner list visible. Only botAiParams is
// set, so the pilot carries one optional that is there and one, humanAiParams, that is not.
static MmPlayerData MakePilot() {
    MmPlayerData pilot;
    MmAircraft& aircraft = pilot.aircrafts.emplace_back();
    aircraft.equip.progress = 0.5f;
    aircraft.equip.equip = {.id = "fumk2",
                            .engine = {"engine", 2},
                            .fuselage = {"fuselage", 3},
                            .armor = {"armor", 4},
                            .guns = {{"gun", "g1", 5}, {"gun", "g2", 6}}};
    aircraft.skinId = "default";
    aircraft.traits = {0.25f, {{"speed", 1.5f}}};
    aircraft.powerScore = 12.5;
    pilot.consumables = {"wep"};
    pilot.additionalData.name = "Anna";
    pilot.additionalData.level = 7;
    pilot.additionalData.botAiParams = MmBotAiParams{0.4f, 0.6f};
    return pilot;
}

TEST(NestedText, BringsAPlayerAcross) {
    const MmPlayerData pilot = MakePilot();
    MmBot bot;
    // The bot is filled from JSON alone, so each value checked below has made the whole way.
    bot.Parse(MmBot{"bot_1", pilot}.ToJson());
    const CompetitorDescriptor competitor = BuildCompetitor(bot);
    EXPECT_EQ(competitor.playerId, "bot_1");
    EXPECT_EQ(competitor.playerName, "Anna");
    EXPECT_EQ(competitor.playerLevel, 7);
    EXPECT_FLOAT_EQ(competitor.aiSkill, 0.4f);
    EXPECT_TRUE(competitor.data.consumables[ConsumableType::Wep]);
    EXPECT_FALSE(competitor.data.consumables[ConsumableType::Ammo]);
    ASSERT_EQ(competitor.data.hangar.aircrafts.size(), 1u);
    const InGameAircraft& aircraft = competitor.data.hangar.aircrafts[0];
    EXPECT_EQ(aircraft.aircraftId, "fumk2");
    EXPECT_EQ(aircraft.armor, (InGameAircraft::Part{"armor", 4}));
    EXPECT_EQ(aircraft.guns, (std::vector<InGameAircraft::Gun>{{"gun", "g1", 5}, {"gun", "g2", 6}}));
    EXPECT_EQ(aircraft.traits, (std::vector<InGameAircraft::Trait>{{"speed", 1.5f}}));
    EXPECT_FLOAT_EQ(aircraft.progressEquip, 0.5f);
    EXPECT_FALSE(bot.playerData.additionalData.humanAiParams);
}
TEST(NestedText, ANameOfSeparatorsMovesNothing) {
    MmPlayerData pilot = MakePilot();
    pilot.additionalData.name = "a§b$c~d¿e¡f|g¥h¤i\uFFFD";
    const auto read = ReadNested<MmPlayerData>(WriteNested(pilot));
    // Nine separating signs become nine dashes, one for one. Were a sign to stay, the text would
    // split there and later fields would move, which the level and the bot's parameters would
    // show.
    EXPECT_EQ(read.additionalData.name, "a-b-c-d-e-f-g-h-i-");
    EXPECT_EQ(read.additionalData.level, 7);
    ASSERT_TRUE(read.additionalData.botAiParams);
    EXPECT_FLOAT_EQ(read.additionalData.botAiParams->performance, 0.6f);
}
TEST(NestedText, ReadsWhatOthersWrote) {
    // § parts the fields and $ the elements of a list one level down: 12, live, the list of s1 and
    // s2, then m1.
    const auto segments = ReadNested<MmSegments>("12§live§s1$s2§m1");
    EXPECT_EQ(segments.titleDataVersion, 12);
    EXPECT_EQ(segments.virtualEnvironment, "live");
    EXPECT_EQ(segments.gameModeId, "m1");
    EXPECT_EQ(segments.BuildSegmentsString(), "|s1|s2|");
    EXPECT_EQ(MmSegments().BuildSegmentsString(), "||");
    EXPECT_TRUE(ReadNested<MmPlayerData>("\uFFFD").aircrafts.empty());
    // A list of one needs its closing $, as "wep$" has; the bare "wep" below is read as an empty
    // list.
    EXPECT_EQ(ReadNested<MmPlayerData>("\uFFFD§\uFFFD§wep$").consumables, std::vector<std::string>{"wep"});
    EXPECT_TRUE(ReadNested<MmPlayerData>("\uFFFD§\uFFFD§wep").consumables.empty());
}

TEST(NestedText, AServerLearnsWhoMeetsWhom) {
    MmHuman anna{.playerId = "A1", .segments = {.virtualEnvironment = "../x", .gameModeId = "gm_koth"}};
    anna.playerData = MakePilot();
    anna.tier = 2;
    // A1 stands in Fleet_2 and again in Fleet_3, and Fleet_1 is empty but must still count as a
    // team.
    AwsMatchmakerData sent{"m1", {{"Fleet_1", {}}, {"Fleet_2", {anna, anna}}, {"Fleet_3", {anna}}}};
    sent.teams[1].players[1].playerId = "B2_0"; // with a number of whoever brought them together

    const auto data = AwsMatchmakerData::Build(sent.Write());
    EXPECT_EQ(data.matchId, "m1");
    ASSERT_EQ(data.teams.size(), 3u);
    // A1 counts once and Fleet_2 keeps both its players; the second is found as B2, without the
    // "_0".
    EXPECT_EQ(data.AllPlayerCount(), 2) << "nobody plays on two sides";
    EXPECT_TRUE(data.HasPlayer("B2"));
    EXPECT_FALSE(data.HasPlayer(""));
    ASSERT_TRUE(data.GetSegments());
    EXPECT_EQ(data.GetSegments()->gameModeId, "gm_koth");
    EXPECT_EQ(data.GetSegments()->virtualEnvironment, "") << "it would become part of an address";
    const TeamDescriptor team = BuildTeam(data.teams[1]);
    ASSERT_EQ(team.competitors.size(), 2u);
    EXPECT_EQ(team.competitors[0].playerName, "Anna");
    EXPECT_EQ(team.competitors[0].hangarTier, 2);
    EXPECT_TRUE(team.competitors[0].data.consumables[ConsumableType::Wep]);
    // Text that is no JSON gives empty data instead of an exception.
    EXPECT_TRUE(AwsMatchmakerData::Build("no json").teams.empty());
}
