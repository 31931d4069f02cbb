/*
 * Plays small matches in a MatchWorld and checks what they leave behind: refused requests, lives,
 * bots in a player's place, statistics and results. Whatever a test changes in the config it
 * changes before Start; launching, destroying and running come after it. The refusals are heard as
 * network commands, everything else is read from the player, the aircraft or the mode. The last
 * two tests need no match and fill GameModeResults by hand.
 */
#include "engine/text/log.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/rules/match_world.h"
#include "game/records/spawn_data.h"

namespace game {
namespace {

struct Fight : MatchWorld { // to the last aircraft
    explicit Fight(Options i_Options) : MatchWorld("Dogfight", i_Options) {
        config->SetParameter("gm-dogfight_killsToWin", 1.f);
    }
};
// Listens from its construction on, so it has to exist before the first request whose refusal
// matters.
struct Refusals : Tracked {
    std::vector<std::string> reasons;
    Refusals() {
        Network::SubscribeForCommand(NetworkCommandCallback(this, &Refusals::Hear),
                                     NetworkCommandId::AIRCRAFT_REQUEST_REJECT);
    }
    void Hear(const NetworkCommandPtr& i_Command, int, bool) {
        reasons.push_back(NameOf(dynamic_cast<const NC_AircraftRequestReject&>(*i_Command).m_Reason));
    }
    // "none" says only that no refusal was heard. It does not prove that an aircraft was launched.
    std::string Last() { return reasons.empty() ? "none" : reasons.back(); }
};

TEST(AircraftRequests, EachRefusalSaysWhy) {
    Fight world({.teamSize = 2, .slots = 2});
    // Slot 1 gets an id for which no aircraft will be found. Its life stays, so the request passes
    // the check of the slot and fails later.
    world.config->m_TeamDescriptors[0].competitors[0].data.hangar.aircrafts[1].aircraftId = "kite";
    world.Start();
    Refusals refusals;
    auto ask = [&](int i_Slot) {
        // Without this a refusal of the request before would be taken for the answer to this one.
        refusals.reasons.clear();
        world.Launch(0, i_Slot);
        return refusals.Last();
    };
    // Slot -1 is not refused, yet no aircraft comes of it: otherwise ask(0) below would hear
    // AircraftAlreadyPresent.
    EXPECT_EQ(ask(-1), "none");
    // With two slots the indices are 0 and 1, so 2 is the first beyond the end.
    EXPECT_EQ(ask(2), "SelectedSlotNotAvailable");
    EXPECT_EQ(ask(1), "AircraftNotFound");
    EXPECT_EQ(ask(0), "none");
    EXPECT_TRUE(world.player(0).currentAircraft());
    EXPECT_EQ(ask(0), "AircraftAlreadyPresent");
    world.Destroy(0);
    EXPECT_EQ(ask(0), "SelectedSlotNotAvailable"); // its only life
    // A reference to the competitor's live data. The player keeps its own list of slots, so
    // shortening the hangar leaves slot 1 with a life but without an aircraft to describe it.
    InGameHangar& hangar = world.player(0).competitor().data.hangar;
    hangar.aircrafts.resize(1);
    EXPECT_EQ(ask(1), "SelectedSlotInvalidData");
    hangar.aircrafts.clear();
    EXPECT_EQ(ask(1), "HangarNotPresent");
}

TEST(AircraftRequests, AnAircraftThatVanishesCostsItsLifeAndNotTheMatch) {
    Fight world({.lives = 2});
    world.Start();
    // The object goes without the player being told, unlike with Destroy. The player still holds
    // the slot index, and the mode has to notice the loss while the world runs.
    Network::DestroyObject(world.Launch(0));
    world.Run(2);
    EXPECT_FALSE(world.player(0).HasAircraft());
    EXPECT_EQ(world.player(0).CalculateNumAircrafts(), 1);
    EXPECT_TRUE(world.Launch(0));
}

TEST(AircraftRequests, WhoTakesNoneGetsOne) {
    Fight world({});
    world.config->SetParameter("gm-match_maxInHangarTime", 7.f); // 5 s of it are the death camera's
    world.Start();
    // 7 - 5 = 2: the first wait has no death before it, so the camera's share is left out.
    EXPECT_NEAR(world.player(0).timeWithoutAircraft, 2, 0.1f);
    world.Run(90);
    EXPECT_FALSE(world.player(0).HasAircraft());
    // The 2 s run out between Run(90) and these further 20.
    world.Run(20);
    EXPECT_TRUE(world.player(0).HasAircraft());
    // With an aircraft in the air the count stands at the full 7 again, since the next wait will
    // begin with a death.
    EXPECT_EQ(world.player(0).timeWithoutAircraft, 7);
}

TEST(AircraftRequests, PartsWithoutFiguresStillFly) {
    Fight world({});
    InGameAircraft& aircraft = world.config->m_TeamDescriptors[0].competitors[0].data.hangar.aircrafts[0];
    // Meant as a level for which there are no figures, for engine and armour at once.
    aircraft.engine.level = aircraft.armor.level = 9;
    world.Start();
    ASSERT_TRUE(world.Launch(0));
    world.Run(100);
    ASSERT_TRUE(world.player(0).currentAircraft());
    EXPECT_TRUE(EntityHealth::IsAlive(world.player(0).currentAircraftGo()));
    // Being there and alive is not enough: the speed shows that the physics got usable values in
    // place of the missing ones.
    EXPECT_GT(world.player(0).currentAircraft()->aircraftPhysics()->aircraftState().kinematics.speed, 30);
}

// A bot flies for a person who has not come yet. When he does, he watches it fall and takes the next one himself.
TEST(Players, OneWhoComesLateFindsABotInHisPlace) {
    Fight world({.lives = 2});
    auto& person = world.config->m_TeamDescriptors[0].competitors[0];
    // This must be set before Start: it is how the config says that nobody is connected for this
    // competitor.
    person.networkClientId = Network::INVALID_CLIENT_ID;
    world.Start();
    SceneObject* aircraft = world.Launch(0);
    EXPECT_EQ(aircraft->GetComponent<AircraftAI>()->aiMode(), AiMode::TeamAgent);
    world.master().NotifyPlayerConnectionState("", true, 0);
    // Takes the first of the two lives, the bot's. With a single life there would be no second
    // launch to look at.
    world.Destroy(0);
    // The component is on a person's aircraft, too; it is only switched off.
    EXPECT_EQ(world.Launch(0)->GetComponent<AircraftAI>()->aiMode(), AiMode::Disabled);
}

// Who plays alone is a client, too, and decides all the same. A guest does not.
TEST(Players, OnlyTheDecidingSideMakesATeamsBotOfAnAircraft) {
    Fight world({});
    world.Start();
    SceneObject* aircraft = world.Launch(0);
    const std::vector<Boxed> mode = {int32_t(AiMode::TeamAgent)};
    // The order matters: false must leave the aircraft as it is, while true makes it a team's bot
    // and nothing here turns it back.
    for (bool bIsLocal : {false, true}) {
        // Handed straight to the object, past the network, so that the test can choose which side
        // the event seems to come from.
        aircraft->GetComponent<NetworkObject>()->EventReceived(
            {NetworkObjectEventId::AI_STATE_CHANGED, mode, bIsLocal, 0});
        EXPECT_EQ(aircraft->GetComponent<AircraftAI>()->aiMode() == AiMode::TeamAgent, bIsLocal);
    }
}

TEST(Players, OneWhoLeavesWithAircraftHasLeft) {
    Fight world({});
    world.Start();
    auto hasLeft = [&](bool i_bConnected) {
        world.master().NotifyPlayerConnectionState("", i_bConnected);
        return world.player(0).bHasLeftGame;
    };
    // He goes with a life unused, which counts as leaving; coming back takes it back.
    EXPECT_TRUE(hasLeft(false));
    EXPECT_FALSE(hasLeft(true));
    world.Launch(0);
    world.Destroy(0);
    EXPECT_FALSE(hasLeft(false)); // there was nothing left for him to do
}

TEST(Statistics, HealthThatIsTakenCounts) {
    Fight world({.teamSize = 2});
    world.Start();
    // Two a side, in the order of the teams: 0 and 2 are enemies.
    for (int i : {0, 2}) world.Launch(i);
    auto* victim = world.player(2).currentAircraftGo()->GetComponent<EntityHealth>();
    const float health = victim->totalHealth();
    // A quarter of the health goes by a hit, the rest by Destroy, both on player 0's account. The
    // sum must be the whole health: 1/4 + 3/4, with nothing counted twice.
    victim->AddDamage(EntityHealthDamageSource::Of(world.player(0).currentAircraftGo()),
                      EntityHealthUtils::BuildDamage("", health / 4, DamageType::Bullet));
    world.Destroy(2, 0);
    const PlayerStats& stats = *world.mode->statistics().GetPlayer("");
    EXPECT_NEAR(stats.counts.damageDealt, health, 1);
    // He has flown one aircraft only, so its counts are his totals.
    EXPECT_EQ(stats.counts, stats.aircrafts[0].counts);
    EXPECT_EQ(stats.counts.destroyedAircraftIds, std::vector<std::string>{"fumk2"});
    // Two checks in one number: 1 * 10 + 0 means one entity and no unit.
    EXPECT_EQ(stats.counts.destroyedEntities * 10 + stats.counts.destroyedUnits, 10);
}

TEST(MatchResults, TwoAircraftOfOneKindAreAddedUp) {
    Fight world({.slots = 2});
    world.config->m_TeamDescriptors[0].competitors[0].data.hangar.aircrafts[1].aircraftId = "fumk2";
    world.Start();
    world.Launch(0);
    // The argument is the player, not the slot: 1 is the enemy, who is then shot down by player 0.
    world.Launch(1);
    world.Destroy(1, 0);
    world.Run(50);
    world.Destroy(0);
    const PlayerResults& player = *world.mode->results().GetPlayer("");
    // Two slots with the same id make one entry.
    ASSERT_EQ(player.aircrafts.size(), 1u);
    EXPECT_EQ(player.aircrafts[0].counts.destroyedAircrafts, 1);
    EXPECT_GT(player.aircrafts[0].flightTime, 0.9f);
    EXPECT_FALSE(player.aircrafts[0].bDestroyed); // one is left
}

TEST(MatchResults, ReadWhatTheyWrite) {
    GameModeResults results;
    results.gameModeId = "gm_dogfight";
    results.endGameReason = "TimeExpired";
    results.numKillsToWin = 6;
    results.numGroundTargets = 3; // of another mode
    // Only the keys named here are written for the mode, so the ground targets above must not turn
    // up in the JSON.
    results.modeKeys = {{"nKTW"}, {"rMS", "s"}, {"s"}};
    TeamResults& team = results.GetOrAddTeam("west");
    team.score = 12;
    PlayerResults& player = team.GetOrAddPlayer("me");
    player.aircraftIds = {"a", "b"};
    player.selectedAircraftIndices = {0, 2};
    player.counts.destroyedAircrafts = 2;
    player.GetOrAddAircraft("a").bDestroyed = true;
    const Json json = results.ToJson();
    const Json& data = json["t"][0]["p"][0]["d"];
    // The lists are joined with bars: "|a|b|", then "|0|2|", then a lone "|" for the empty one.
    EXPECT_EQ(data["hid"].AsText() + data["hidx"].AsText() + data["aml"].AsText(), "|a|b||0|2||");
    EXPECT_FALSE(json.Has("nTGT") || data.Has("gt") || json["t"][0].Has("gmTD"));
    // What was not written comes back as 0, so the original has to be brought to the same value
    // before the two are compared.
    results.numGroundTargets = 0;
    EXPECT_EQ(FromJson<GameModeResults>(json), results);
}

TEST(MatchResults, TheBestComeFirst) {
    GameModeResults results;
    TeamResults& team = results.GetOrAddTeam("west");
    auto add = [&](const char* i_Id, float i_Damage, int i_Kills, int i_Left) {
        PlayerResults& player = team.GetOrAddPlayer(i_Id);
        player.counts.damageDealt = i_Damage;
        player.counts.destroyedAircrafts = i_Kills;
        player.hangarSize = 4;
        player.remainingAircrafts = i_Left;
    };
    // Equal with the next in damage and kills. What is left decides: 1 of 4 comes after 3 of 4.
    add("careless", 10.4f, 1, 1);
    add("careful", 10.4f, 1, 3);
    // 10.1 and 10.4 count as the same damage here, so the two kills put this one ahead of those
    // with one.
    add("killer", 10.1f, 2, 0);
    add("hitter", 12, 0, 0);
    results.SortPlayers();
    std::string order;
    for (const PlayerResults& player : team.players) order += player.playerId + " ";
    EXPECT_EQ(order, "hitter killer careful careless ");
}

} // namespace
} // namespace game
