// Squadrons through the backend's functions, with as many people as it takes.
#include "game/titledata/squadrons/squadrons.h"
#include "backend/many_players.h"
#include "engine/random/random.h"
#include "game/results/squadrons/squadron_results.h"

#include <algorithm>
#include <set>

namespace backend {

// Lets the tests call the backend's functions as some person and get typed results back. Get is
// for calls that must succeed, RuleOf for those that must be refused.
class SquadronsOfPeople : public ManyPlayers {
protected:
    // A refusal fails the test but does not stop it: the caller goes on with an empty T.
    template <class T>
    T Get(const Someone& i_Who, const char* i_Function, const Json& i_Parameters = Json::Object()) {
        const Json answer = Ask(i_Who, i_Function, i_Parameters);
        EXPECT_FALSE(answer.Has("refused")) << i_Function << ": " << answer["refused"].AsText();
        return CloudScriptResult::Build<T>(answer).value_or(T());
    }
    std::string RuleOf(const Someone& i_Who, const char* i_Function, const Json& i_Parameters = Json::Object()) {
        return Ask(i_Who, i_Function, i_Parameters)["rule"].AsText();
    }
    // Gives an invalid SquadronInfo if nothing was founded, so IsValid tells whether it worked.
    SquadronInfo Found(const Someone& i_Who, const std::string& i_Name,
                       SquadronAccessType i_Type = SquadronAccessType::Open) {
        const SquadronConfig config{.name = i_Name, .countryCode = "DE", .type = i_Type};
        return Get<EditSquadronResult>(i_Who, "CreateSquadron", config.ToParameters())
            .squadronInfo.value_or(SquadronInfo());
    }
    static Json Into(int32_t i_Squadron) { return Json::Object({{"squadronId", i_Squadron}}); }
    static Json Whom(const Someone& i_Who) { return Json::Object({{"playerId", i_Who.userId}}); }
    // For somebody in no squadron the function must answer without a refusal, since Get counts one
    // as a failure; the result is then invalid.
    SquadronInfo Mine(const Someone& i_Who) {
        return Get<SquadronResult>(i_Who, "GetCurrentFullSquadronInfo").squadronInfo.value_or(SquadronInfo());
    }
    // The default of -1 stands for having seen nothing yet, so the chat is expected in the answer.
    GetSquadronChatResult Poll(const Someone& i_Who, int64_t i_Revision = -1) {
        return Get<GetSquadronChatResult>(i_Who, "GetCurrentSquadronChat", Json::Object({{"revision", i_Revision}}));
    }
};

// Follows a closed squadron from its founding until the last member leaves and it is gone.
TEST_F(SquadronsOfPeople, AreFoundedJoinedLedAndLeft) {
    const Someone anna = Login("anna"), ben = Login("ben"), cleo = Login("cleo");
    EXPECT_FALSE(Mine(anna).IsValid()) << "who is in none is told so";
    const SquadronInfo squadron = Found(anna, "Red Kites", SquadronAccessType::Closed);
    ASSERT_TRUE(squadron.IsValid());
    EXPECT_EQ(squadron.RoleOf(anna.userId), SquadronRole::Leader);
    // The name is a new one; it is her membership that stands in the way.
    EXPECT_EQ(RuleOf(anna, "CreateSquadron", SquadronConfig{.name = "Another"}.ToParameters()),
              BrokenRules::AlreadyInSquadron);

    // Whoever asks waits, hears of it with his next call, and is one of them then.
    const Json waiting = Ask(ben, "JoinSquadron", Into(squadron.id()));
    // In a closed squadron joining only leaves a request, so his current squadron is still -1.
    EXPECT_TRUE(waiting["FullSquadronInfo"]["closedInfo"]["requestSent"].AsBool());
    EXPECT_EQ(waiting["extraResult"]["CurrentSquadron"]["squadronId"].AsInt(), -1);
    ASSERT_EQ(Poll(anna).joinRequests->size(), 1u);
    EXPECT_FALSE(Poll(anna).joinRequests->front().playerInfo.lastActivity) << "he is no comrade yet";
    Json decision = Whom(ben);
    decision.Set("decision", "ACCEPT");
    EXPECT_TRUE(Get<HandleJoinRequestResult>(anna, "HandleCurrentSquadronJoinRequest", decision).bSucceeded);
    // The first decision used up his request. Repeating it is no broken rule, it just does not
    // succeed.
    EXPECT_FALSE(Get<HandleJoinRequestResult>(anna, "HandleCurrentSquadronJoinRequest", decision).bSucceeded);
    // A call that has nothing to do with squadrons brings him the news, too.
    EXPECT_EQ(Ask(ben, "GetDailyTasks")["extraResult"]["CurrentSquadron"]["squadronId"].AsInt(), squadron.id());

    // A promotion names the role: an old list cannot give the squadron away.
    Json promotion = Whom(ben);
    promotion.Set("role", "CoLeader");
    // Ben names himself, and Other refuses that before his own role is looked at; hence this rule
    // and not NoPermission.
    EXPECT_EQ(RuleOf(ben, "SquadronsClient.promote", promotion), BrokenRules::ExpectedValuesNotMatch);
    EXPECT_EQ(Get<SquadronResult>(anna, "SquadronsClient.promote", promotion).squadronInfo->RoleOf(ben.userId),
              SquadronRole::CoLeader);
    const SquadronInfo both = Mine(anna);
    for (const SquadronMemberInfo& member : *both.members) EXPECT_TRUE(member.player.lastActivity);
    // He is co-leader by now, so the next role would be Leader, and the request still says
    // CoLeader.
    EXPECT_EQ(RuleOf(anna, "SquadronsClient.promote", promotion), BrokenRules::ExpectedValuesNotMatch);
    // As a co-leader he may throw people out, but only plain pilots, and anna leads.
    EXPECT_EQ(RuleOf(ben, "KickCurrentSquadronMember", Whom(anna)), BrokenRules::NoPermission);
    EXPECT_EQ(RuleOf(cleo, "KickCurrentSquadronMember", Whom(anna)), BrokenRules::NotInSquadron);

    // Ben is the only one left, so GiveLead makes him leader.
    Ask(anna, "LeaveSquadron");
    EXPECT_EQ(Mine(ben).RoleOf(ben.userId), SquadronRole::Leader) << "the highest role follows";
    const SquadronChat chat = *Poll(ben).chat;
    EXPECT_EQ(chat.FindMember(anna.userId)->role, SquadronRole::None) << "who has gone is still named";
    EXPECT_FALSE(chat.FindMember(anna.userId)->player.playerName.empty());
    EXPECT_FALSE(chat.FindMember(anna.userId)->player.lastActivity) << "and where she is now is her own affair";
    // He was the last, and Remove deletes the squadron with him.
    Ask(ben, "LeaveSquadron");
    EXPECT_EQ(RuleOf(cleo, "GetFullSquadronInfo", Into(squadron.id())), BrokenRules::SquadronIsGone);
    // The counter only goes up, so the same name gets another number.
    EXPECT_NE(Found(cleo, "Red Kites").id(), squadron.id()) << "a number is never given twice";
}

// Covers what a poll leaves out, what may be said and how fast, and what a report hides from whom.
TEST_F(SquadronsOfPeople, ReadOnlyWhatIsNew) {
    const Someone anna = Login("anna"), ben = Login("ben");
    const SquadronInfo squadron = Found(anna, "Terns");
    Ask(ben, "JoinSquadron", Into(squadron.id()));
    const GetSquadronChatResult first = Poll(anna);
    ASSERT_TRUE(first.chat && first.chestInfo && first.invitations);
    // Asked with the revision she has just been given, the answer leaves the chat out.
    EXPECT_FALSE(Poll(anna, first.revision).chat) << "nothing has happened";

    auto say = [&](const Someone& i_Who, const std::string& i_Text) {
        return Ask(i_Who, "SendCurrentSquadronChatMessage", Json::Object({{"message", i_Text}}));
    };
    say(ben, "one\nand\xE2\x80\xAE two [FF0000]{0} ");
    const GetSquadronChatResult next = Poll(anna, first.revision);
    ASSERT_TRUE(next.chat);
    // The line break has become a space, the special character after "and" and the space at the
    // end are gone, while the colour tag and the braces stay as plain text.
    EXPECT_EQ(next.chat->messages.back().message, "one and two [FF0000]{0}");
    // Nothing is left of a message made of blanks, and one of 201 characters is too long.
    EXPECT_TRUE(say(ben, " \n ").Has("refused"));
    EXPECT_TRUE(say(ben, std::string(201, 'x')).Has("refused"));
    // With the first message these make five without the test moving the clock. The next one is
    // refused.
    for (int i = 0; i < 4; ++i) EXPECT_FALSE(say(ben, "quick").Has("refused"));
    EXPECT_EQ(say(ben, "too quick")["rule"].AsText(), BrokenRules::LimitExceeded);
    // His messages now lie a day in the future, and that must not keep him silent until then.
    now = now.AddSeconds(-86400);
    EXPECT_FALSE(say(ben, "The host's clock was set back").Has("refused"));
    now = now.AddSeconds(86400);
    // Measured from the quick messages, two and a half seconds are enough for him to speak again.
    now = now.AddSeconds(2.5);
    EXPECT_FALSE(say(ben, "slow").Has("refused"));

    // Who reports somebody reads nothing more of him, and nobody else notices.
    const int32_t message = next.chat->messages.back().id;
    const Json after = Ask(anna, "SquadronsClient.report", Json::Object({{"messageId", message}}));
    // All that has been said so far came from ben, so no message of a player may be left for anna.
    for (const SquadronChatMessage& m : FromJson<SquadronChat>(after["chat"]).messages)
        EXPECT_NE(m.type, SquadronChatMessageType::PlayerMessage);
    EXPECT_EQ(Poll(ben).chat->messages.back().message, "slow");
    EXPECT_TRUE(Ask(ben, "SquadronsClient.report", Json::Object({{"messageId", message}})).Has("refused")) << "his own";

    // Who comes and goes all the time pushes out nothing of what others have said.
    const Someone restless = Login("restless");
    // Sixty rounds of Join and Leave call for 120 notes, yet the four quick messages must still be
    // there.
    for (int i = 0; i < 60; ++i) {
        Ask(restless, "JoinSquadron", Into(squadron.id()));
        Ask(restless, "LeaveSquadron");
    }
    const SquadronChat talk = *Poll(ben).chat;
    EXPECT_EQ(std::count_if(talk.messages.begin(), talk.messages.end(),
                            [](const SquadronChatMessage& m) { return m.message == "quick"; }),
              4);
}

// Follows the points of a chest through a kick, a change of squadron and the end of the week.
TEST_F(SquadronsOfPeople, FillAChestAndKeepWhatTheyEarned) {
    const Someone anna = Login("anna"), ben = Login("ben");
    const SquadronInfo squadron = Found(anna, "Swifts");
    Ask(ben, "JoinSquadron", Into(squadron.id()));
    for (int i = 0; i < 7; ++i) Fly(anna, true), Fly(ben, true);
    SquadronChestInfo chest = *Mine(anna).chestInfo;
    // Seven victories at 12 points make 84: five for the match, five for winning, and the other
    // two for aircraft.
    EXPECT_EQ(chest.FindContributor(anna.userId)->points, 84)
        << "five for each match, five for a victory, and one for each aircraft";
    EXPECT_EQ(chest.basicInfo->state, SquadronChestState::Active);

    // The match is over but not collected when he is thrown out. Its 12 points still go to the
    // squadron he flew for, from 84 to 96.
    FlyUnpaid(ben, true);
    Ask(anna, "KickCurrentSquadronMember", Whom(ben));
    const Json paid = Ask(ben, "CollectBattle");
    EXPECT_EQ(Mine(anna).chestInfo->FindContributor(ben.userId)->points, 96) << "he flew it for them";
    EXPECT_EQ(paid["redeems"][0]["squadronChestPointsDelta"].AsInt(), 12) << "and is told so";
    Found(ben, "Martins");
    Fly(ben, true);
    // He flies for another squadron now, so his 96 points here stay as they are.
    EXPECT_EQ(Mine(anna).chestInfo->FindContributor(ben.userId)->points, 96);
    chest = *Mine(ben).chestInfo;
    EXPECT_EQ(chest.basicInfo->state, SquadronChestState::ActiveContributionLocked);
    EXPECT_EQ(chest.FindContributor(ben.userId)->points, -1) << "he counts from the next one on";
    // The chest is still active, and only a finished one can be claimed.
    EXPECT_TRUE(Ask(anna, "ClaimCurrentSquadronChest").Has("refused"));

    now = DateTime(2027, 3, 8, 7, 0, 0, 0, DateTime::Kind::Utc); // Monday: pilots have helped meanwhile
    const SquadronChestBasicInfo full = *Mine(anna).chestInfo->basicInfo;
    ASSERT_EQ(full.state, SquadronChestState::Claimable);
    EXPECT_GT(full.points, 140);
    EXPECT_FALSE(Get<ClaimSquadronChestResult>(anna, "ClaimCurrentSquadronChest").grantedRewards.empty());
    // A chest is paid out to her once.
    EXPECT_EQ(RuleOf(anna, "ClaimCurrentSquadronChest"), BrokenRules::SquadronChestNotClaimable);
    // His share was kept when he was thrown out, and the reward comes by itself with this call.
    // The second call must bring nothing more.
    const Json later = Ask(ben, "Activities.refresh");
    EXPECT_GT(later["extraResult"]["GrantedRewards"].size(), 0u) << "though he was thrown out";
    EXPECT_EQ(Ask(ben, "Activities.refresh")["extraResult"]["GrantedRewards"].size(), 0u);
}

// Covers how pilots fill an open squadron, talk in it, and give up their places to people.
TEST_F(SquadronsOfPeople, PilotsComeTalkAndMakeWay) {
    const Someone anna = Login("anna");
    // She flies before she founds, so the squadron starts with the trophies she already has.
    Fly(anna, true);
    const SquadronInfo founded = Found(anna, "Owls");
    const int32_t id = founded.id();
    EXPECT_GT(founded.basicInfo->trophiesAmount, 0) << "her own";
    now = now.AddSeconds(3700);
    EXPECT_EQ(Mine(anna).members->size(), 3u) << "two in the first hour";
    now = now.AddSeconds(7 * 86400);
    const SquadronInfo grown = Mine(anna);
    // Anna and eleven pilots: they stop coming well before the limit, and none of them takes the
    // lead from her.
    EXPECT_EQ(grown.members->size(), 12u);
    EXPECT_EQ(grown.RoleOf(anna.userId), SquadronRole::Leader);
    int sentences = 0;
    const GetSquadronChatResult heard = Poll(anna);
    // Anna has said nothing, so these messages are the pilots' own.
    for (const SquadronChatMessage& m : heard.chat->messages)
        sentences += m.type == SquadronChatMessageType::PlayerMessage;
    EXPECT_GT(sentences, 5);
    EXPECT_LE(sentences, 3 * 8);

    // Twelve are there and 20 may be. The first eight people take the free places, and the other
    // eleven each push out one of the eleven pilots.
    for (int i = 0; i < 19; ++i) {
        const Someone person = Login("person" + std::to_string(i));
        ASSERT_FALSE(Ask(person, "JoinSquadron", Into(id)).Has("refused")) << i;
    }
    EXPECT_EQ(Mine(anna).members->size(), 20u);
    const Someone late = Login("late");
    // All 20 are people now, so MakesWay fits nobody, and the squadron's page must say that it is
    // full.
    EXPECT_EQ(RuleOf(late, "JoinSquadron", Into(id)), BrokenRules::SquadronIsFull);
    EXPECT_TRUE(Get<SquadronResult>(late, "GetFullSquadronInfo", Into(id)).squadronInfo->bFull);
}

// Pilots join by themselves only where the squadron is open, and the time while it was closed is
// not made up for.
TEST_F(SquadronsOfPeople, PilotsStayAwayWhereOneHasToAsk) {
    const Someone anna = Login("anna");
    Found(anna, "Two Friends", SquadronAccessType::Closed);
    now = now.AddSeconds(7 * 86400);
    EXPECT_EQ(Mine(anna).members->size(), 1u);
    Ask(anna, "ChangeCurrentSquadron", SquadronConfig{.name = "Everybody", .countryCode = "DE"}.ToParameters());
    // A closed week lies behind it, and opening it must not bring in the pilots of that week at
    // once.
    EXPECT_EQ(Mine(anna).members->size(), 1u) << "nobody has come before it was open";
    now = now.AddSeconds(7 * 86400);
    // A week after opening it has as many members as one that was open from the start.
    EXPECT_EQ(Mine(anna).members->size(), 12u);
}

// Checks when a member counts as active, above all during a match, when no call may come from him
// for a while.
TEST_F(SquadronsOfPeople, WhoFliesIsHere) {
    const Someone anna = Login("anna"), ben = Login("ben");
    Ask(ben, "JoinSquadron", Into(Found(anna, "Plovers").id()));
    // Anna does the asking, so that looking does not itself count as activity of ben. If there is
    // no last activity, the epoch stands in and gives a huge number that fails the comparisons.
    auto silence = [&] { // of ben, in seconds
        const SquadronInfo squadron = Mine(anna);
        const auto is = [&](const SquadronMemberInfo& member) { return member.player.playerId == ben.userId; };
        const auto found = std::find_if(squadron.members->begin(), squadron.members->end(), is);
        return now.unixSeconds() - found->player.lastActivity.value_or(DateTime::Epoch()).unixSeconds();
    };
    now = now.AddSeconds(100);
    EXPECT_EQ(silence(), 100);
    Ask(ben, "StartBattle_Client", Json::Object({{"matchId", "long"}}));
    now = now.AddSeconds(100);
    // A hundred seconds into the match he still counts as here, though he has not called since its
    // start.
    EXPECT_EQ(silence(), 0);
    FlyUnpaid(ben, true);
    now = now.AddSeconds(30);
    EXPECT_EQ(silence(), 30) << "since its end";
    // This match is started and never ended, so after an hour he must not count as present because
    // of it.
    Ask(ben, "StartBattle_Client", Json::Object({{"matchId", "killed"}}));
    now = now.AddSeconds(3600);
    EXPECT_GE(silence(), 3600) << "no match takes so long";
}

// Here the leader is a pilot at first: he answers requests and in the end hands the lead to a
// person.
TEST_F(SquadronsOfPeople, OfPilotsAnswerAndHandOver) {
    const Someone anna = Login("anna");
    const Json search = Json::Object({{"countryCode", ""}, {"text", ""}, {"filter", "BEST_GLOBAL"}});
    int32_t open = -1, closed = -1;
    for (const SquadronBasicInfo& s : Get<SearchSquadronResult>(anna, "SearchSquadrons", search).squadrons) {
        // Anna has flown nothing, so a squadron that asks for trophies is of no use here.
        if (s.requiredTrophies > 0) continue;
        (s.type == SquadronAccessType::Open ? open : closed) = s.id;
    }
    Get<SearchSquadronResult>(anna, "SearchSquadrons", search);
    // The search need not show both kinds. Then 150 numbers are asked for one by one until the
    // loop has seen them all, and the last match of each kind is kept.
    if (closed == -1 || open == -1) {
        for (int32_t id = 1'000'000; id < 1'000'150; ++id) {
            const Json found = Ask(anna, "GetFullSquadronInfo", Into(id));
            const auto info = FromJson<SquadronInfo>(found["FullSquadronInfo"]);
            if (info.IsValid() && info.basicInfo->requiredTrophies == 0)
                (info.basicInfo->type == SquadronAccessType::Open ? open : closed) = id;
        }
    }
    ASSERT_NE(closed, -1);
    // It is closed, so this is a request. The pilot who leads it answers within the ten minutes
    // that follow.
    Ask(anna, "JoinSquadron", Into(closed));
    EXPECT_FALSE(Mine(anna).IsValid());
    now = now.AddSeconds(600);
    EXPECT_EQ(Mine(anna).id(), closed) << "its leader has answered";
    std::vector<Someone> more;
    // With anna these are 13 people. The squadron ends up at 20, so pilots have left to let them
    // in.
    for (int i = 0; i < 12; ++i)
        Ask(more.emplace_back(Login("more" + std::to_string(i))), "JoinSquadron", Into(closed));
    now = now.AddSeconds(600);
    for (const Someone& person : more) EXPECT_EQ(Mine(person).id(), closed) << "pilots make way for " << person.userId;
    EXPECT_EQ(Mine(anna).members->size(), 20u);
    // Six victories in each of two weeks. Only anna flies, so the lead is expected to go to her
    // and not to one of the twelve others.
    for (int week = 0; week < 2; ++week) {
        for (int i = 0; i < 6; ++i) Fly(anna, true);
        now = now.AddSeconds(7 * 86400);
    }
    Poll(anna);
    EXPECT_EQ(Mine(anna).RoleOf(anna.userId), SquadronRole::Leader) << "two chests were earned";
}

// Whatever people do, and however often the line makes them ask twice.
TEST_F(SquadronsOfPeople, StayInOrderWhateverTheyDo) {
    // The fixed seed gives the same choices on each run, so a failure can be repeated.
    Random random(26);
    std::vector<Someone> people;
    for (int i = 0; i < 200; ++i) {
        people.push_back(Login("p" + std::to_string(i)));
        Ask(people.back(), "Currencies.Debug.add", Json::Object({{"currencyId", "vcp"}, {"amount", 1000}}));
    }
    std::set<int32_t> squadrons;
    std::vector<std::string> accepted;
    auto pick = [&] { return people[size_t(random.Range(0, int(people.size())))]; };
    for (int call = 0; call < 3000; ++call) {
        // Both can be the same person, which also tries out the refusals for acting on oneself.
        const Someone who = pick(), other = pick();
        Json p = Whom(other);
        const char* function = "LeaveSquadron";
        // Range leaves out its upper end, so what is 0 to 19. Of 20 calls about two found, six
        // join, two accept, one throws out, three promote, one demotes, four speak, and the last
        // value leaves. While no squadron is known, the joins turn into accepting.
        const int what = random.Range(0, 20);
        const std::string text = "message " + std::to_string(call);
        if (what < 2) {
            function = "CreateSquadron";
            p = SquadronConfig{.name = "S" + std::to_string(call),
                               .type = call % 3 ? SquadronAccessType::Open : SquadronAccessType::Closed}
                    .ToParameters();
        } else if (what < 8 && !squadrons.empty()) {
            function = "JoinSquadron";
            p = Into(*std::next(squadrons.begin(), random.Range(0, int(squadrons.size()))));
        } else if (what < 10) {
            function = "HandleCurrentSquadronJoinRequest";
            p.Set("decision", "ACCEPT");
        } else if (what < 11) {
            function = "KickCurrentSquadronMember";
        } else if (what < 14) {
            function = "SquadronsClient.promote";
            // Three out of four ask for CoLeader, the fourth for Leader, so that the lead changes
            // hands as well.
            p.Set("role", random.Range(0, 4) ? "CoLeader" : "Leader");
        } else if (what < 15) {
            function = "SquadronsClient.demote";
        } else if (what < 19) {
            function = "SendCurrentSquadronChatMessage";
            p = Json::Object({{"message", text}});
        }
        p.Set("callId", "call " + std::to_string(call));
        Json answer;
        // About one call in three is sent twice with the same callId. It must take effect once,
        // and the answer that counts here is the last one.
        for (int times = random.Range(0, 3) ? 1 : 2; times > 0; --times) answer = Ask(who, function, p);
        if (const Json& info = answer["FullSquadronInfo"]; info.IsObject())
            squadrons.insert(info["basicInfo"]["squadronId"].AsInt());
        if (what >= 15 && what < 19 && !answer.Has("refused")) accepted.push_back(text);
        // Three seconds for each of 3000 calls add up to two and a half hours.
        now = now.AddSeconds(3);
        // The full check runs at each fiftieth call, from 0 to 2950, so 60 times.
        if (call % 50) continue;

        // Shared by all squadrons of one check, so that a player who turns up in a second one is
        // noticed.
        std::set<int64_t> seen;
        for (int32_t id : squadrons) {
            const auto info =
                FromJson<SquadronInfo>(Ask(people[0], "GetFullSquadronInfo", Into(id))["FullSquadronInfo"]);
            if (!info.IsValid()) continue; // the last one has left
            int leaders = 0, coleaders = 0;
            for (const SquadronMemberInfo& member : *info.members) {
                EXPECT_TRUE(seen.insert(member.player.playerId).second) << "somebody is in two";
                leaders += member.role == SquadronRole::Leader;
                coleaders += member.role == SquadronRole::CoLeader;
            }
            ASSERT_EQ(leaders, 1) << "squadron " << id << " after call " << call;
            ASSERT_LE(coleaders, 2);
            ASSERT_LE(info.members->size(), 20u);
        }
    }
    EXPECT_GT(squadrons.size(), 20u);
    EXPECT_GT(accepted.size(), 100u);
    std::map<int32_t, std::vector<std::string>> talk; // the same for all who are there, and each message once
    for (const Someone& who : people) {
        const GetSquadronChatResult poll = Poll(who);
        // Who is in no squadron at the end has no chat to compare.
        if (!poll.chat) continue;
        std::vector<std::string> messages;
        for (const SquadronChatMessage& m : poll.chat->messages)
            if (m.type == SquadronChatMessageType::PlayerMessage && m.message.starts_with("message "))
                messages.push_back(m.message);
        // A set drops duplicates, so a message written twice by a repeated call would make it
        // smaller than the list.
        EXPECT_EQ(std::set<std::string>(messages.begin(), messages.end()).size(), messages.size());
        // The first member seen of a squadron sets the list, and the others are compared with it.
        // Nobody reports anybody in this test, so they must all read the same.
        const auto first = talk.try_emplace(Mine(who).id(), messages).first;
        EXPECT_EQ(first->second, messages);
    }
}

} // namespace backend
