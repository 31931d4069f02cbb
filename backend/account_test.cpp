// What becomes of a player's account, of his name and of his questions.
#include "backend/letters/letters.h"
#include "backend/letters/questions.h"
#include "backend/many_players.h"
#include "engine/files/files.h"
#include "game/meta/profile/support.h"
#include "game/results/events/league_results.h"
#include "game/results/squadrons/squadron_results.h"

namespace backend {

// Requests go through the backend as the game would send them, and time passes only when a test
// moves the clock, so weeks go by between two lines.
class PlayersAccounts : public ManyPlayers {
protected:
    // The request leaves out CreateAccount, so a deleted account shows as an empty id and is not
    // quietly made again.
    std::string IdOf(const char* i_Device) { // none: he would begin anew
        return Send({}, "LoginWithCustomID", Json::Object({{"CustomId", i_Device}}))["PlayFabId"].AsText();
    }
    void Wait(int i_Days) { now = now.AddSeconds(86400. * i_Days); }
};

// The first request is 13 days old when she takes it back; two days later, on day 15, she must
// still be there. Only the second request, left alone for 15 days, removes her. Ben logs in before
// her each time, so her going does not wait for her own login.
TEST_F(PlayersAccounts, GoWhenTheirTimeIsOverWhoeverLogsIn) {
    const Someone anna = Login("anna"), ben = Login("ben");
    // Anna founds the squadron and so leads it; Ben is the one left to follow her when her account
    // goes.
    const auto founded = CloudScriptResult::Build<EditSquadronResult>(
        Ask(anna, "CreateSquadron", SquadronConfig{.name = "Terns"}.ToParameters()));
    Ask(ben, "JoinSquadron", Json::Object({{"squadronId", founded->squadronInfo->id()}}));
    Ask(anna, "StartDeletePlayer");
    Wait(13);
    EXPECT_EQ(IdOf("ben"), ben.id);
    EXPECT_EQ(IdOf("anna"), anna.id) << "she may still think again";
    Ask(anna, "CancelDeletePlayer");
    Wait(2);
    EXPECT_EQ(IdOf("ben"), ben.id);
    EXPECT_EQ(IdOf("anna"), anna.id);
    Ask(anna, "StartDeletePlayer");
    Wait(15);
    EXPECT_EQ(IdOf("ben"), ben.id);
    EXPECT_EQ(IdOf("anna"), "");
    const auto left = CloudScriptResult::Build<SquadronResult>(Ask(ben, "GetCurrentFullSquadronInfo"))->squadronInfo;
    ASSERT_TRUE(left && left->FindMember(ben.userId));
    EXPECT_EQ(left->FindMember(ben.userId)->role, SquadronRole::Leader) << "a leader is followed by another";
    EXPECT_FALSE(left->FindMember(anna.userId));
}

// Player i flies i + 1 matches, from one to six. The table has 50 places, so 44 of them belong to
// none of these players, and a place given up has to be filled without moving the others.
TEST_F(PlayersAccounts, LeaveTheirPlaceInTheLeaguesToAPilot) {
    const Occasion season = *backend.content().calendar().At("league", now);
    std::vector<Someone> players;
    for (int i = 0; i < 6; ++i) {
        players.push_back(Login("player " + std::to_string(i)));
        Ask(players.back(), "StartLeagueSeason", Json::Object({{"seasonId", season.id}}));
        for (int flown = 0; flown <= i; ++flown) Fly(players.back(), true);
    }
    // The season is over before the table is first read, so a difference between the two readings
    // comes from the deletions and not from play.
    now = season.end;
    // An answer that cannot be read becomes an empty table, which the size check then reports.
    auto table = [&](const Someone& i_Who) {
        const auto result = CloudScriptResult::Build<GetLeaguesSeasonLeaderboardResult>(
            Ask(i_Who, "GetLeagueSeasonLeaderboard", Json::Object({{"seasonId", season.id}})));
        return result ? result->leaderboard : Leaderboard();
    };
    const Leaderboard before = table(players[0]);
    // An ASSERT, because the loop below reaches for 50 entries in both tables.
    ASSERT_EQ(before.entries.size(), 50u);
    for (int i : {3, 5}) Ask(players[size_t(i)], "StartDeletePlayer");
    Wait(15);
    const Leaderboard same = table(Login("player 0"));
    ASSERT_EQ(same.entries.size(), 50u);
    // Scores must match at all 50 places. Ids are compared except where one of the two deleted
    // players stood, since somebody else is to stand there now.
    for (size_t i = 0; i < 50; ++i) {
        EXPECT_EQ(same.entries[i].score, before.entries[i].score);
        const std::string& who = before.entries[i].player.playFabPlayerId;
        if (who != players[3].id && who != players[5].id) {
            EXPECT_EQ(same.entries[i].player.playFabPlayerId, who) << "place " << i + 1;
        }
    }
}

TEST_F(PlayersAccounts, ChooseTheirNameOnceAndTheirCountryAsOftenAsTheyLike) {
    const Someone anna = Login("anna");
    // Tells whether the server gave a result; a refused name comes back as null.
    auto choose = [&](const char* i_Name) {
        return !Send(anna, "UpdateUserTitleDisplayName", Json::Object({{"DisplayName", i_Name}})).IsNull();
    };
    EXPECT_FALSE(choose("a b"));
    EXPECT_FALSE(choose("All")) << "whoever writes letters to all would mean her";
    EXPECT_TRUE(choose("Anna7"));
    EXPECT_TRUE(choose("Anna7")) << "who did not hear the answer asks again";
    // The name is taken for good by now: the same one may be sent again, a different one may not.
    EXPECT_FALSE(choose("Anna8"));

    // Reads the country from a new login and not from the answer to the choice, so it shows what
    // was really kept.
    auto country = [&] {
        const Json login = Send({}, "LoginWithCustomID", Json::Object({{"CustomId", "anna"}}));
        return login["InfoResultPayload"]["PlayerProfile"]["Locations"][0]["CountryCode"].AsText();
    };
    for (const char* code : {"JP", "DE"}) {
        EXPECT_FALSE(Ask(anna, "Account.chooseCountry", Json::Object({{"countryCode", code}})).Has("refused"));
        EXPECT_EQ(country(), code);
    }
    // A code that is refused must also leave the earlier choice untouched.
    EXPECT_TRUE(Ask(anna, "Account.chooseCountry", Json::Object({{"countryCode", "Mars"}})).Has("refused"));
    EXPECT_EQ(country(), "DE");
}

// The host answers beside the running backend, in the same file.
TEST(Questions, WaitUntilSomebodyAnswers) {
    const std::string file = testing::TempDir() + "questions.db";
    // The file outlives a test run, and questions left from an earlier one would count against
    // today's five.
    Files::Delete(file);
    DateTime now(2027, 3, 3, 12, 0, 0, 0, DateTime::Kind::Utc);
    EmbeddedBackend backend(file, "content/documents");
    // The clock is read through a reference, so changing now moves the backend's time as well.
    backend.SetClock([&now] { return now; });
    std::string ticket;
    backend.Send("LoginWithCustomID", "", Json::Object({{"CustomId", "anna"}, {"CreateAccount", true}}),
                 [&](const Json& i_Result, const auto&) { ticket = i_Result["SessionTicket"].AsText(); });
    // Gives the type of the refusal, or an empty text when the question was taken. The response is
    // read right after Send, so the test counts on the answer arriving before Send returns.
    auto ask = [&](const std::string& i_Text) {
        CloudScriptGenericResponse response;
        const Json question = Json::Object({{"text", i_Text}});
        backend.Send("ExecuteCloudScript", ticket,
                     Json::Object({{"FunctionName", "Support.ask"}, {"FunctionParameter", question}}),
                     [&](const Json& i_Result, const auto&) {
                         CloudScriptGenericResponse::TryParse(i_Result["FunctionResult"], response);
                     });
        return response.exception ? response.exception->type : "";
    };
    // Five questions are taken and the sixth is refused; a day and a second later the next one
    // passes. The text with 1001 characters is refused by its length, as there is room for more
    // questions that day.
    for (int i = 1; i <= 5; ++i) EXPECT_EQ(ask("Where is my {0}?\n" + std::to_string(i)), "");
    EXPECT_EQ(ask("And now?"), BrokenRules::EnoughAsked);
    now = now.AddSeconds(86401);
    EXPECT_EQ(ask("And now?"), "");
    EXPECT_NE(ask(std::string(1001, 'x')), "");

    Database database(file);
    std::string list = Questions::List(database), text;
    // The list shows the newest of the five on one line: its line break has become a space, and
    // the braces stand as he wrote them.
    EXPECT_NE(list.find("asks: Where is my {0}? 5\n"), list.npos) << list;
    // The id is cut out of the list itself, from behind the first two spaces up to the next one,
    // just as the host would copy it.
    const size_t name = list.find("  ") + 2;
    const std::string anna = list.substr(name, list.find(' ', name) - name);
    // The letter goes through a second connection to the same file while the backend still has it
    // open. If it cannot be written, text says why.
    ASSERT_TRUE(Letters::Write(database, Content("content/documents"), {anna, "In", "the", "hangar."}, now, text))
        << text;
    // One letter settles all that she had asked, the later question included.
    EXPECT_EQ(Questions::List(database).find("asks"), std::string::npos);
}

} // namespace backend
