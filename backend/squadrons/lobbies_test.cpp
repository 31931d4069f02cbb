// Two of a squadron on their way into one match.
#include "backend/squadrons/lobbies.h"
#include "backend/many_players.h"
#include "backend/matchmaking/matchmaking.h"
#include "game/results/squadrons/lobby_results.h"
#include "game/titledata/server_settings.h"

namespace backend {

// A squadron of three for the lobby tests: anna founds it and hosts, ben and cleo join, and
// stranger is logged in but stays outside. Helpers send PlayWithSquadron calls and return the raw
// answer, so a test can look either at "lobbyInfo" or at the "rule" that was broken.
class LobbiesOfTwo : public ManyPlayers {
protected:
    // Members are built before this body runs, so the four are logged in and the matchmaking
    // exists when it begins. The feature is switched on before anybody asks for a lobby.
    LobbiesOfTwo() {
        backend.ChangeDocument("PlayWithSquadronConfig", Json::Object({{"enabled", true}}));
        backend.SetMatchmaking(&matchmaking);
        const SquadronConfig config{.name = "Red Kites", .countryCode = "DE"};
        const int32_t squadron =
            Ask(anna, "CreateSquadron", config.ToParameters())["FullSquadronInfo"]["basicInfo"]["id"].AsInt(1);
        for (const Someone* other : {&ben, &cleo})
            Ask(*other, "JoinSquadron", Json::Object({{"squadronId", squadron}}));
    }
    // Adds the id of the current lobby unless the caller names one. That holds for createLobby
    // too, which gets the empty id at first and the previous lobby's id later.
    Json Lobby(const Someone& i_Who, const std::string& i_Function, Json i_Parameters = Json::Object()) {
        if (!i_Parameters.Has("lobbyId")) i_Parameters.Set("lobbyId", lobby);
        return Ask(i_Who, ("PlayWithSquadron." + i_Function).c_str(), i_Parameters);
    }
    // Keeps the new id for the helpers. The assertion leaves just this function, so a test goes on
    // after a failed Open, though it is marked as failed.
    void Open() {
        lobby = Lobby(anna, "createLobby",
                      Json::Object({{"gameModeId", "gm_dogfight"}, {"tdVersion", version}}))["lobbyInfo"]["id"]
                    .AsText();
        ASSERT_FALSE(lobby.empty());
    }
    Json Invite(const Someone& i_Who) {
        return Lobby(anna, "sendInvitation", Json::Object({{"invitedPlayerId", i_Who.userId}}));
    }
    Json Accept(const Someone& i_Who, Json i_Data = Json::Object()) {
        return Lobby(i_Who, "answerInvitation", Json::Object({{"answer", "Accept"}, {"data", i_Data}}));
    }
    // Invitations come with the squadron's chat, so somebody who is in no lobby yet can read them.
    Json Invitations(const Someone& i_Who) {
        return Ask(i_Who, "GetCurrentSquadronChat", Json::Object({{"revision", -1}}))["invitations"];
    }
    Matchmaking matchmaking{backend.content()};
    const int version = backend.content().Get<PTD_ServerConfigs>().Version;
    const Someone anna = Login("anna"), ben = Login("ben"), cleo = Login("cleo"), stranger = Login("stranger");
    std::string lobby;
};

TEST_F(LobbiesOfTwo, WhoeverIsInvitedLearnsWhichOtherRulesTheHostTriesOut) {
    Json experiments = Json::Array();
    for (const char* flag : {"fragment-online", "market"})
        experiments.Append(Json::Object({{"name", flag}, {"share", 1}, {"flags", Json::Array({flag})}}));
    // Experiments are set before the lobby opens, as what is compared below is what the host plays
    // with. Content is handed out as const, hence the cast.
    const_cast<Content&>(backend.content()).SetExperiments(experiments);
    Open();
    Invite(ben);
    const Json shared = Invitations(ben)[0]["hostOnlinePatchIds"];
    // Two flags go in and one comes out: "market" is left out of the invitation. The size is
    // asserted first because the next line reads the first entry.
    ASSERT_EQ(shared.size(), 1u) << "other prices do not matter in a match";
    EXPECT_EQ(shared[0].AsText(), "fragment-online");
}

TEST_F(LobbiesOfTwo, InviteComeAndStartOneSearch) {
    Open();
    // Refusals first: ben has no invitation yet, and stranger cannot get one as he is no member.
    EXPECT_EQ(Accept(ben)["rule"].AsText(), BrokenRules::MissingInvitation);
    EXPECT_EQ(Invite(stranger)["rule"].AsText(), BrokenRules::PlayerNotInSquadron);
    Invite(ben);
    // Two are invited to one free seat. Both invitations are valid until ben takes the seat; then
    // cleo is told that the lobby is full.
    Invite(cleo);
    ASSERT_EQ(Invitations(ben).size(), 1u);
    EXPECT_EQ(Invitations(ben)[0]["tdVersion"].AsInt(), version) << "whoever plays with other data cannot come";

    // He says himself what he flies. What he does not own he cannot bring.
    EXPECT_TRUE(Accept(ben, Json::Object({{"hangarOverride", Json::Array({"p51d"})}})).Has("lobbyInfo"));
    EXPECT_EQ(Accept(cleo)["rule"].AsText(), BrokenRules::FullLobby);
    const Json start = Json::Object({{"lobbyId", lobby}, {"pvp", true}});
    // The same request is sent three times by the host. It fails while ben has not said Ready,
    // then gives a ticket, and then gives that ticket again instead of a second search.
    EXPECT_EQ(Ask(anna, "AwsStartMatchmaking", start)["rule"].AsText(), BrokenRules::LobbyNotReady);
    Lobby(ben, "setPlayerStatus", Json::Object({{"status", "Ready"}}));
    EXPECT_TRUE(Ask(ben, "AwsStartMatchmaking", start).Has("refused")) << "the host does it";
    const std::string ticket = Ask(anna, "AwsStartMatchmaking", start)["ticketId"].AsText();
    ASSERT_FALSE(ticket.empty());
    EXPECT_EQ(Ask(anna, "AwsStartMatchmaking", start)["ticketId"].AsText(), ticket) << "the first answer was lost";
    const Json seen = Lobby(ben, "getLobby")["lobbyInfo"];
    EXPECT_EQ(seen["ticketId"].AsText(), ticket);
    EXPECT_EQ(seen["secondPlayer"]["status"].AsText(), "NotReady") << "after the match he is asked anew";

    const Json which = Json::Object({{"lobbyId", lobby}, {"ticketId", ticket}});
    // Starting is for the host alone, but the guest may stop the search. The host then reads
    // CANCELLED, and the lobby no longer holds the ticket.
    EXPECT_TRUE(Ask(ben, "AwsStopMatchmaking", which)["success"].AsBool());
    EXPECT_EQ(Ask(anna, "AwsDescribeMatchmaking", which)["mmStatus"].AsText(), "CANCELLED");
    EXPECT_EQ(Lobby(anna, "getLobby")["lobbyInfo"]["ticketId"].AsText(), "");
}

TEST_F(LobbiesOfTwo, AfterAMatchEachSeesWhoWaitsForTheNextOne) {
    Open();
    Invite(ben);
    Accept(ben);
    Lobby(ben, "setPlayerStatus", Json::Object({{"status", "Ready"}}));
    const std::string ticket =
        Ask(anna, "AwsStartMatchmaking", Json::Object({{"lobbyId", lobby}, {"pvp", true}}))["ticketId"].AsText();
    // Asks without "inLobby", so that looking does not itself count as coming back. Ben does the
    // asking for both seats.
    auto isAway = [&](const char* i_Seat) { return Lobby(ben, "getLobby")["lobbyInfo"][i_Seat]["away"].AsBool(); };
    const Json back = Json::Object({{"inLobby", true}});
    // Sent while the search still runs, so it does not bring ben back. Once the search has been
    // stopped the same message from anna does count, while ben stays away until he sends it again.
    Lobby(ben, "getLobby", back);
    EXPECT_TRUE(isAway("secondPlayer")) << "this question came too late to say anything";
    Ask(anna, "AwsStopMatchmaking", Json::Object({{"lobbyId", lobby}, {"ticketId", ticket}}));
    EXPECT_TRUE(isAway("host")) << "she still looks at the results";
    EXPECT_EQ(Lobby(ben, "getLobby")["lobbyInfo"]["host"]["status"].AsText(), "NotReady");
    Lobby(anna, "getLobby", back);
    EXPECT_FALSE(isAway("host"));
    EXPECT_TRUE(isAway("secondPlayer"));
}

TEST_F(LobbiesOfTwo, AHostMayKeepThoseApartWhoLiveTooFarAway) {
    // A limit of 0 is no limit, as the first row shows: AU and US may meet. The server limit is
    // tested on the host when he opens and on the comrade when he is invited; the player limit is
    // between the two. With 500 km between players, DE and FI are too far apart although the
    // server limit is off.
    const struct {
        const char* name;
        double server, player; // km
        const char *host, *comrade;
        bool bOpens, bComes;
    } cases[] = {
        {"no limits", 0, 0, "AU", "US", true, true},
        {"far from the machine", 3000, 0, "AU", "DE", false, false},
        {"the comrade is far from it", 3000, 0, "DE", "AU", true, false},
        {"far from each other", 0, 500, "DE", "FI", true, false},
        {"neighbours", 3000, 1000, "DE", "PL", true, true},
        {"nobody knows where he lives", 3000, 1000, "DE", "", true, true},
    };
    // Moves the one server location, or leaves it without coordinates when it is given none.
    auto stand = [this](Json i_Coordinates) {
        Json location = Json::Object({{"id", "host"}, {"enabled", true}});
        if (i_Coordinates.IsObject()) location.Set("coords", i_Coordinates);
        backend.ChangeDocument("AwsGameLiftSetup", Json::Object({{"locations", Json::Array({location})}}));
    };
    auto live = [this](const Someone& i_Who, const char* i_Country) {
        if (*i_Country) Ask(i_Who, "Account.chooseCountry", Json::Object({{"countryCode", i_Country}}));
    };
    for (const auto& c : cases) {
        stand(Json::Object({{"lat", 50}, {"lng", 8}}));
        backend.ChangeDocument("PlayWithSquadronConfig", Json::Object({{"enabled", true},
                                                                       {"serverDistanceKmThreshold", c.server},
                                                                       {"playerDistanceKmThreshold", c.player}}));
        // Ben's country changes from row to row and would still be set in the last one, so that
        // row needs somebody else.
        const Someone& comrade = *c.comrade ? ben : cleo; // she has never said it
        live(anna, c.host);
        live(comrade, c.comrade);
        const Json opened = Lobby(anna, "createLobby", Json::Object({{"gameModeId", "gm_dogfight"}}));
        EXPECT_EQ(opened.Has("lobbyInfo"), c.bOpens) << c.name;
        // Without a lobby there is nothing to invite to.
        if (!c.bOpens) continue;
        lobby = opened["lobbyInfo"]["id"].AsText();
        EXPECT_EQ(Invite(comrade).Has("lobbyInfo"), c.bComes) << c.name;
        // Inviting all obeys the same limits, and a second invitation to the same lobby does not
        // add to the first. Ben's invitation from the first row must also be gone by the third,
        // which expects none: a new lobby replaces the host's old one.
        Lobby(anna, "inviteAll", Json::Object({{"invitedPlayerIds", Json::Array({comrade.userId})}}));
        EXPECT_EQ(Invitations(comrade).size(), c.bComes ? 1u : 0u) << c.name;
    }
    // The last row's limit of 3000 km still holds and AU was refused under it in the second row.
    // Without coordinates there is no distance to measure, so the lobby opens.
    stand({}); // a machine that may stand next door
    live(anna, "AU");
    Open();
}

TEST_F(LobbiesOfTwo, AGuestWhoIsGoneMakesRoom) {
    Open();
    Invite(ben);
    Accept(ben);
    // Three rounds last longer than the patience in total, but no single silence does.
    for (int i = 0; i < 3; ++i) { // as long as he asks he is there
        now = now.AddSeconds(Lobbies::c_Patience - 10);
        Lobby(ben, "getLobby");
        EXPECT_TRUE(Lobby(anna, "getLobby")["lobbyInfo"].Has("secondPlayer"));
    }
    // Ben has now been silent for 60 s when anna asks. After the next step his silence is
    // c_Patience + 30 and hers c_Patience - 30, so the guest goes and the lobby stays.
    now = now.AddSeconds(60);
    Lobby(anna, "getLobby");
    now = now.AddSeconds(Lobbies::c_Patience - 30);
    EXPECT_FALSE(Lobby(anna, "getLobby")["lobbyInfo"].Has("secondPlayer"));
    EXPECT_TRUE(Lobby(ben, "getLobby")["wasAbsent"].AsBool()) << "he reads why his place is gone";

    Invite(ben);
    Accept(ben);
    Lobby(anna, "kickFromLobby", Json::Object({{"playerIdToKick", ben.userId}}));
    EXPECT_FALSE(Lobby(ben, "getLobby").Has("wasAbsent")) << "this time the host wanted it";

    Invite(ben);
    Accept(ben);
    // No time passes here: the login itself frees the seat at once. When the host logs in again,
    // the whole lobby goes.
    Login("ben"); // his game was killed, and the new one knows of no lobby
    EXPECT_FALSE(Lobby(anna, "getLobby")["lobbyInfo"].Has("secondPlayer"));
    Login("anna");
    EXPECT_EQ(Lobby(ben, "getLobby")["rule"].AsText(), BrokenRules::DeletedLobby);
}

TEST_F(LobbiesOfTwo, EndWithTheirHost) {
    Open();
    Invite(ben);
    Invite(cleo);
    Accept(ben);
    Lobby(anna, "kickFromLobby", Json::Object({{"playerIdToKick", ben.userId}}));
    // A guest who was kicked may still read the lobby, being a member of the squadron, but may not
    // set a status in it.
    EXPECT_FALSE(Lobby(ben, "getLobby")["lobbyInfo"].Has("secondPlayer")) << "he sees that he is out";
    EXPECT_EQ(Lobby(ben, "setPlayerStatus")["rule"].AsText(), BrokenRules::NotInLobby);
    EXPECT_EQ(Lobby(stranger, "getLobby")["rule"].AsText(), BrokenRules::NotInSquadron);

    now = now.AddSeconds(Lobbies::c_Patience - 10); // he is still there as long as he asks
    Lobby(anna, "getLobby");
    // Anna last asked c_Patience - 10 ago, so cleo's invitation stands. Another 60 s make it
    // c_Patience + 50, and lobby and invitation end together. Cleo's own questions do not prolong
    // it.
    now = now.AddSeconds(Lobbies::c_Patience - 10);
    EXPECT_EQ(Invitations(cleo).size(), 1u);
    now = now.AddSeconds(60);
    EXPECT_EQ(Lobby(cleo, "getLobby")["rule"].AsText(), BrokenRules::DeletedLobby);
    EXPECT_EQ(Invitations(cleo).size(), 0u);

    Open();
    Invite(ben);
    Accept(ben);
    // A host who leaves the squadron ends the lobby at once, without any waiting.
    Ask(anna, "LeaveSquadron");
    EXPECT_EQ(Lobby(ben, "getLobby")["rule"].AsText(), BrokenRules::DeletedLobby);
}

} // namespace backend
