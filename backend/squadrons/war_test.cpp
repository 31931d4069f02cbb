// Wars between squadrons, from their beginning to the end of a season.
#include "backend/squadrons/war.h"
#include "backend/many_players.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/results/squadrons/squadron_results.h"

namespace backend {

// Sends requests to one backend under a clock that only the tests move. Squadrons are founded
// before the war begins, and Go(2) leads into it, so the first look at the war finds them all and
// pairs them.
class WarsOfSquadrons : public ManyPlayers {
protected:
    WarsOfSquadrons() { now = DateTime(2027, 3, 1, 12, 0, 0, 0, DateTime::Kind::Utc); } // a day before the next war
    void Found(const Someone& i_Who, const char* i_Name) {
        Ask(i_Who, "CreateSquadron", SquadronConfig{.name = i_Name, .countryCode = "DE"}.ToParameters());
    }
    // The refresh has to come first, as it is what begins, updates or ends the record; the data
    // read afterwards show its result. Of several wars the last in the list is returned.
    PUD_MilestoneEvent WarOf(const Someone& i_Who) { // as his game has it after looking
        Ask(i_Who, "Activities.refresh");
        PUD_MilestoneEvents events;
        events.Parse(
            Json::Parse(Send(i_Who, "GetUserData", Json::Object())["Data"]["MilestoneEvents"]["Value"].AsText()));
        PUD_MilestoneEvent last;
        for (const auto& event : events)
            if (event->type == MilestoneEventType::SquadronWar) last = *event;
        return last;
    }
    const MilestoneEvent::SquadronWar& rules() {
        return *backend.content().Get<PTD_MilestoneEvent>(PTD_MilestoneEvent::KeyOf("war")).squadronWar;
    }
    int32_t Mine(const Someone& i_Who) {
        return Ask(i_Who, "GetCurrentFullSquadronInfo")["extraResult"]["CurrentSquadron"]["squadronId"].AsInt();
    }
    void Go(double i_Days) { now = now.AddSeconds(i_Days * 86400); }
    // The squadron is founded before the two days pass, so that it is there when the war is
    // paired. Without a season at that time value() throws and the test fails here.
    Occasion FoundInSeason(const Someone& i_Who) { // while a war is on
        Found(i_Who, "Red Kites");
        Go(2);
        return backend.content().calendar().At("war_season", now).value();
    }
};

TEST_F(WarsOfSquadrons, TwoOfPeopleFightEachOther) {
    const Someone anna = Login("anna"), ben = Login("ben");
    // Neither has fought before, so both have strength 0 and count as alike: 0 * 2 <= 0 * 3. They
    // are therefore paired with each other and not with pilots.
    Found(anna, "Red Kites");
    Found(ben, "Terns");
    Go(2);
    for (int match = 0; match < 6; ++match) Fly(anna, true);
    Fly(ben, false);
    const PUD_MilestoneEvent mine = WarOf(anna), his = WarOf(ben);
    ASSERT_TRUE(mine.squadronWar.opponentSquadron);
    EXPECT_EQ(mine.squadronWar.opponentSquadron->name, "Terns");
    EXPECT_EQ(mine.currentPoints, 6 * 15);
    // Each side reckons the war from its own row, so what one calls its own must be what the other
    // sees as the opponent's.
    EXPECT_EQ(mine.squadronWar.mySquadron->points, his.squadronWar.opponentSquadron->points);
    EXPECT_EQ(mine.squadronWar.opponentSquadron->points, his.squadronWar.mySquadron->points);
    // The targets of the two sides mirror each other: the first of one is the last of the other,
    // and what both need for it adds up to the whole score.
    for (size_t i = 0; i < 3; ++i)
        EXPECT_EQ(mine.squadronWar.targets[i].minPointsToCapture + his.squadronWar.targets[2 - i].minPointsToCapture,
                  SquadronWarsUtility::ComputeScore(mine.squadronWar, rules()).total);
    const auto heroes = CloudScriptResult::Build<GetSquadronWarLeaderboardResult>(
        Ask(anna, "MilestoneEvents.getHeroRanking", Json::Object({{"eventId", mine.id}})));
    ASSERT_TRUE(heroes && heroes->myPlayerEntry);
    EXPECT_EQ(heroes->myPlayerEntry->leaderboardEntry.score, 90);

    // Half an hour after the end is still within c_LastReports; at exactly 3600 seconds the war
    // may be settled.
    now = mine.endDate.AddSeconds(1800);
    EXPECT_FALSE(WarOf(anna).bEnded) << "the last matches may still be paid";
    now = mine.endDate.AddSeconds(3600);
    const PUD_MilestoneEvent over = WarOf(anna);
    EXPECT_TRUE(over.bEnded);
    const Json last = Ask(anna, "MilestoneEvents.getHeroRanking", Json::Object({{"eventId", mine.id}}))["heroRanking"];
    const int place = last["myPlayerEntry"]["leaderboardEntry"]["place"].AsInt();
    EXPECT_EQ(over.finalLeaderboardPlace, place) << "as the page lists them";
    // Places count from 1 and entries from 0.
    EXPECT_EQ(last["entries"][size_t(place - 1)]["leaderboardEntry"]["playerInfo"]["playerId"].AsInt64(), anna.userId);
    EXPECT_FALSE(over.granted.empty());
    EXPECT_TRUE(WarOf(ben).granted.empty()) << "a share asks for 50 points";
    // Looking again must neither pay again nor change anything in the record.
    EXPECT_EQ(WarOf(anna), over) << "once";
    Go(30);
    EXPECT_TRUE(Ask(anna, "MilestoneEvents.getHeroRanking", Json::Object({{"eventId", mine.id}})).Has("refused"));
}

TEST_F(WarsOfSquadrons, GoOnWhenTheClockWasAhead) {
    const DateTime right = now;
    // She founds her squadron a year ahead, so her joining is dated after the end of the war she
    // then fights in. Only the exception for a wrong clock in SquadronOf lets her count.
    Go(365);
    const Someone anna = Login("anna");
    Found(anna, "Red Kites");
    now = right;
    Go(2);
    for (int match = 0; match < 6; ++match) Fly(anna, true);
    EXPECT_EQ(WarOf(anna).currentPoints, 90) << "she belongs to them already";
    const DateTime later = now;
    Go(61); // a Monday, between two wars
    // Her 90 points are above the 50 that a share asks for, so this early end really pays.
    const PUD_MilestoneEvent ended = WarOf(anna);
    EXPECT_TRUE(ended.bEnded);
    EXPECT_FALSE(ended.granted.empty());
    now = later;
    // The match falls into the war that has been settled already and opens it again: 90 + 15 = 105
    // points, under the same id.
    Fly(anna, true);
    const PUD_MilestoneEvent again = WarOf(anna);
    EXPECT_EQ(again.id, ended.id);
    EXPECT_FALSE(again.bEnded);
    EXPECT_EQ(again.currentPoints, 105);
    now = again.endDate.AddSeconds(3600);
    // The inventory is taken before the second end, which must leave it unchanged, because the
    // record still holds what was granted the first time.
    const Json before = Send(anna, "GetUserInventory", Json::Object());
    EXPECT_TRUE(WarOf(anna).bEnded);
    EXPECT_EQ(Send(anna, "GetUserInventory", Json::Object()), before) << "it was paid";
}

TEST_F(WarsOfSquadrons, WhoWasAheadBeforeHeFoughtIsPaidAtTheRightEnd) {
    const Someone anna = Login("anna");
    const Occasion season = FoundInSeason(anna);
    const Json which = Json::Object({{"seasonId", season.id}});
    Ask(anna, "WarSeasonsUser.startSeason", which);
    ASSERT_FALSE(WarOf(anna).bEnded);
    const DateTime right = now;
    // Here the war ends too early with no match flown, so nothing is granted. That must not count
    // as paid when the right end comes.
    Go(61);
    EXPECT_TRUE(WarOf(anna).bEnded);
    EXPECT_FALSE(Ask(anna, "WarSeasonsUser.endSeason", which).Has("refused"));
    now = right;
    // Eight matches at 15 points make 120, well above the least for a share.
    for (int match = 0; match < 8; ++match) Fly(anna, true);
    Ask(anna, "WarSeasonsUser.startSeason", which);
    const PUD_MilestoneEvent war = WarOf(anna);
    EXPECT_FALSE(war.bEnded);
    EXPECT_EQ(war.currentPoints, 8 * 15);
    now = war.endDate.AddSeconds(7200);
    EXPECT_FALSE(WarOf(anna).granted.empty());
    now = season.end.AddSeconds(7200);
    // In the first round the season pays. Then the clock goes back, the season is begun once more
    // and ended again, and the second end must bring nothing.
    for (const bool bFirst : {true, false}) {
        const auto end =
            CloudScriptResult::Build<EndSquadronWarSeasonResult>(Ask(anna, "WarSeasonsUser.endSeason", which));
        ASSERT_TRUE(end && end->outcome);
        EXPECT_EQ(end->outcome->grantedRewards.empty(), !bFirst);
        now = right;
        Ask(anna, "WarSeasonsUser.startSeason", which);
        now = season.end.AddSeconds(7200);
    }
}

TEST_F(WarsOfSquadrons, ASeasonMovesTheSquadronOnce) {
    const Someone anna = Login("anna");
    const Occasion season = FoundInSeason(anna);
    const Json which = Json::Object({{"seasonId", season.id}});
    EXPECT_EQ(Ask(anna, "WarSeasonsUser.startSeason", which)["seasonDivision"].AsText(), "field");
    for (int match = 0; match < 8; ++match) Fly(anna, true);
    EXPECT_TRUE(Ask(anna, "WarSeasonsUser.endSeason", which).Has("refused")) << "it still runs";
    now = season.end.AddSeconds(7200);
    // The squadron has to stand in its new division already when someone merely looks at it; the
    // end asked for afterwards must name the same one and not move it again.
    const Json next = Ask(anna, "GetCurrentFullSquadronInfo")["FullSquadronInfo"]; // before anybody asked for the end
    const auto end = CloudScriptResult::Build<EndSquadronWarSeasonResult>(Ask(anna, "WarSeasonsUser.endSeason", which));
    ASSERT_TRUE(end && end->outcome);
    EXPECT_GE(end->outcome->squadronPlace, 1);
    EXPECT_LE(end->outcome->squadronPlace, 10);
    EXPECT_EQ(end->outcome->previousDivisionId, "field");
    EXPECT_EQ(next["warLadder"]["divisionId"].AsText(""), end->outcome->currentDivisionId);
    EXPECT_FALSE(end->outcome->grantedRewards.empty());
    EXPECT_TRUE(Ask(anna, "WarSeasonsUser.endSeason", which).Has("refused")) << "once";
}

TEST_F(WarsOfSquadrons, WhoHasHardlyFoughtReadsWhyASeasonBringsHimNothing) {
    const Someone anna = Login("anna");
    const Occasion season = FoundInSeason(anna);
    const Json which = Json::Object({{"seasonId", season.id}});
    Ask(anna, "WarSeasonsUser.startSeason", which);
    Fly(anna, true);
    const Json info = Ask(anna, "GetCurrentFullSquadronInfo")["FullSquadronInfo"];
    EXPECT_EQ(info["warLadder"]["ownPoints"].AsInt(), 15);
    // A war is on at this time, so the next one is that which has yet to begin.
    EXPECT_GT(info["nextWarMs"].AsInt64(), now.unixMilliseconds());
    now = season.end.AddSeconds(7200);
    const auto end = CloudScriptResult::Build<EndSquadronWarSeasonResult>(Ask(anna, "WarSeasonsUser.endSeason", which));
    ASSERT_TRUE(end && end->outcome);
    EXPECT_TRUE(end->outcome->grantedRewards.empty());
    // 50 points are asked for and one match brought 15, which leaves 35.
    EXPECT_EQ(end->outcome->missingPoints, 35);
}

TEST_F(WarsOfSquadrons, WhoHasLeftHisSquadronGetsWhatHeHelpedToWin) {
    const Someone anna = Login("anna"), ben = Login("ben");
    Found(anna, "Red Kites");
    // Ben joins before the war begins and flies all the matches himself; Anna has no points of her
    // own.
    Ask(ben, "JoinSquadron", Json::Object({{"squadronId", Mine(anna)}}));
    Go(2);
    const auto season = backend.content().calendar().At("war_season", now);
    const Json which = Json::Object({{"seasonId", season->id}});
    Ask(ben, "WarSeasonsUser.startSeason", which);
    for (int match = 0; match < 8; ++match) Fly(ben, true);
    now = season->end.AddSeconds(7200);
    // He leaves when the season is over but before he has asked for its end, so his reward must
    // follow from his contributions and not from his membership.
    Ask(ben, "LeaveSquadron");
    const auto end = CloudScriptResult::Build<EndSquadronWarSeasonResult>(Ask(ben, "WarSeasonsUser.endSeason", which));
    ASSERT_TRUE(end && end->outcome);
    EXPECT_FALSE(end->outcome->grantedRewards.empty());
}

// Of many wars a player at home wins the more the more he flies.
TEST(SquadronWarsAlone, AreWonByWhoFlies) {
    const std::pair<int, double> expected[] = {{0, 0.25}, {5, 0.5}, {10, 0.75}, {20, 0.9}}; // matches, share of wars
    for (const auto& [matches, share] : expected) {
        int won = 0;
        // The middles of a thousand equal parts, 0.0005 to 0.9995, stand for a thousand draws.
        // With 5 matches he has 62.5 points, which is more than the lead for every draw below 0.5:
        // 500 wars won. With none he wins where the lead is negative, in 250.
        for (int war = 0; war < 1000; ++war) won += SquadronWars::LeadOfPilots((war + 0.5) / 1000) < matches * 12.5;
        EXPECT_NEAR(won / 1000., share, 0.02) << matches;
    }
}

} // namespace backend
