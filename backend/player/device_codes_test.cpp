// The ways into an account: codes for another machine, all others out again, and tokens of networks.
#include "backend/many_players.h"
#include "framework/backend/client.h"
#include "game/results/profile/account_links.h"

namespace backend {
namespace {

using framework::PlayFabErrorCode;

// Each call goes to the backend as a machine would send it, and comes back as one Answer, so that
// a test can compare session, error and text.
struct DeviceCode : ManyPlayers {
    struct Answer {
        Someone who;
        PlayFabErrorCode error = PlayFabErrorCode::Unknown;
        std::string text;
    };
    // The callback writes to a local by reference, so the backend has to answer before Send
    // returns. An error replaces the whole answer: its who is empty, and tests take an empty id
    // for a refusal.
    Answer Enter(const char* i_Call, const Json& i_Request, const std::string& i_Ticket = "") {
        Answer answer;
        backend.Send(i_Call, i_Ticket, i_Request, [&](const Json& i_Result, framework::PlayFabErrorPtr i_Error) {
            answer.who = {i_Result["SessionTicket"].AsText(), i_Result["PlayFabId"].AsText()};
            if (i_Error) answer = {{}, i_Error->Error, i_Error->ErrorMessage};
        });
        return answer;
    }
    // Without i_bCreate a machine that no account knows is refused, which lets a test see that a
    // link is gone.
    Answer Start(const char* i_Machine, bool i_bCreate = false) {
        return Enter("LoginWithAndroidDeviceID",
                     Json::Object({{"AndroidDeviceId", i_Machine}, {"CreateAccount", i_bCreate}}));
    }
    // With a ticket the sender is signed in already while he types the code.
    Answer Join(const char* i_Machine, const std::string& i_Code, const std::string& i_Ticket = "") {
        return Enter("LoginWithDeviceCode", Json::Object({{"AndroidDeviceId", i_Machine}, {"Code", i_Code}}), i_Ticket);
    }
    std::string MakeCode(const Someone& i_Who) { return Ask(i_Who, "AccountLinking.makeDeviceCode")["code"].AsText(); }
};

TEST_F(DeviceCode, OpensTheAccountOnceAndForTenMinutes) {
    const Someone anna = Start("desk", true).who;
    const std::string first = MakeCode(anna), late = MakeCode(anna);
    // Twelve letters and two hyphens, as in AAAA-BBBB-CCCC.
    EXPECT_EQ(late.size(), 14u);
    EXPECT_TRUE(Join("laptop", first).who.id.empty()) << "a new code ends the older one";
    // One second more than a code lasts.
    now = now.AddSeconds(601);
    const Answer tooLate = Join("laptop", late), wrong = Join("laptop", "AAAA-BBBB-CCCC"), none = Join("laptop", "");
    EXPECT_EQ(tooLate.error, PlayFabErrorCode::AccountNotFound);
    EXPECT_EQ(tooLate.text, wrong.text); // nothing to learn for who guesses
    EXPECT_EQ(tooLate.text, none.text);

    const std::string code = MakeCode(anna);
    // This refusal must come without using the code up, since the next line still needs it.
    EXPECT_EQ(Join("laptop", code, anna.ticket).error, PlayFabErrorCode::LinkedDeviceAlreadyClaimed)
        << "typed on the machine that shows it, it is still good for the other";
    // Blanks around it and small letters do no harm: the digest is taken of the cleaned code.
    EXPECT_EQ(Join("laptop", "  " + ToLower(code)).who.id, anna.id);
    // Use has deleted the row by now, so the code alone cannot open this. The tablet sends the
    // same one next and gets nothing.
    EXPECT_EQ(Join("laptop", code).who.id, anna.id) << "who did not hear the answer asks again";
    EXPECT_TRUE(Join("tablet", code).who.id.empty());
    EXPECT_EQ(Start("laptop").who.id, anna.id);
}

// Ten misses use up the hour of this sender; the good code after them gets the same error as a
// wrong one.
TEST_F(DeviceCode, GuessingHasAnEnd) {
    const Someone anna = Start("desk", true).who;
    for (int i = 0; i < DeviceCodes::c_WrongOnes; ++i) Join("thief", "AAAA-BBBB-CCCC");
    const std::string code = MakeCode(anna);
    EXPECT_EQ(Join("thief", code).error, PlayFabErrorCode::AccountNotFound) << "even a good one, and he cannot tell";
    now = now.AddSeconds(3600);
    // A fresh code is needed: the one from before lasted 600 s, and 3600 have gone by.
    EXPECT_EQ(Join("laptop", MakeCode(anna)).who.id, anna.id);
}

// The machine that joined last throws out the first, and with it go the session, the link and the
// open code.
TEST_F(DeviceCode, AllOtherMachinesCanBeThrownOut) {
    const Someone desk = Start("desk", true).who;
    const Someone laptop = Join("laptop", MakeCode(desk)).who;
    EXPECT_EQ(Ask(desk, "InitPlayer")["rule"].AsText(), BrokenRules::MultipleDevicesDetected);
    const std::string open = MakeCode(laptop); // one that a stranger has read
    EXPECT_FALSE(Ask(laptop, "AccountLinking.unlinkOtherDevices").Has("refused"));
    EXPECT_TRUE(Send(desk, "GetTime", Json::Object()).IsNull()) << "its session is gone, too";
    // Start does not create here, else a new account would hide that the link is gone.
    EXPECT_EQ(Start("desk").error, PlayFabErrorCode::AccountNotFound);
    EXPECT_TRUE(Join("stranger", open).who.id.empty());
    EXPECT_EQ(Start("laptop").who.id, laptop.id);
}

// Two machines hold the same letter, and its reward may be paid once, whichever of them asks and
// however often they change places.
TEST_F(DeviceCode, OneLetterIsClaimedByOneMachine) {
    const Someone desk = Start("desk", true).who;
    Ask(desk, "InitPlayer");
    const Someone laptop = Join("laptop", MakeCode(desk)).who;
    Ask(laptop, "PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 3}})); // the first letter comes
    // The id is kept, so that all three claims below name the same letter.
    const Json letter = Json::Object({{"id", Ask(laptop, "Inbox.getMessages")["messages"][0]["id"]}});
    const auto gold = [&](const Someone& i_Who) {
        return Send(i_Who, "GetUserInventory", Json::Object())["VirtualCurrency"]["CP"].AsInt();
    };
    // Read after the level-up, so that only the claim can make the difference.
    const int before = gold(laptop);
    // Refused for the machine, not for the letter: the laptop can still claim it afterwards.
    EXPECT_EQ(Ask(desk, "Inbox.claimRewardMessage", letter)["rule"].AsText(), BrokenRules::MultipleDevicesDetected);
    EXPECT_FALSE(Ask(laptop, "Inbox.claimRewardMessage", letter).Has("refused"));
    const int after = gold(laptop);
    EXPECT_GT(after, before);
    // The desk has a new session now, so this time the refusal is due to the letter, and the
    // balance stays at what the laptop left.
    const Someone again = Start("desk").who; // he goes back, and has the page of before
    EXPECT_TRUE(Ask(again, "Inbox.claimRewardMessage", letter).Has("refused"));
    EXPECT_EQ(gold(again), after);
}

// At first no network is set, and a token neither opens nor links anything, even with
// CreateAccount.
TEST_F(DeviceCode, TokenOfANetworkNeedsThatNetwork) {
    const Json token = Json::Object({{"AccessToken", "guessed"}, {"CreateAccount", true}});
    const Someone anna = Start("desk", true).who;
    EXPECT_EQ(Enter("LoginWithFacebook", token).error, PlayFabErrorCode::NotAuthorized);
    EXPECT_EQ(Enter("LinkFacebookAccount", token, anna.ticket).error, PlayFabErrorCode::NotAuthorized);

    // Two tokens stand for one person, and any other gives an empty name, so "guessed" is still
    // refused below.
    backend.SetSignInNetworks(
        [](const std::string& i_Token) { return i_Token == "good 1" || i_Token == "good 2" ? "anna" : ""; });
    EXPECT_EQ(Enter("LoginWithFacebook", token).error, PlayFabErrorCode::NotAuthorized);
    Enter("LinkFacebookAccount", Json::Object({{"AccessToken", "good 1"}}), anna.ticket);
    EXPECT_EQ(Enter("LoginWithFacebook", Json::Object({{"AccessToken", "good 2"}})).who.id, anna.id)
        << "tokens change, the person stays";
    // The account keeps its link, but nothing can check a token any more, so its only machine must
    // not be unlinked.
    backend.SetSignInNetworks({});
    EXPECT_EQ(Enter("UnlinkAndroidDeviceID", Json::Object(), anna.ticket).error, PlayFabErrorCode::InvalidParams)
        << "a network that is gone is no way in";
}

} // namespace
} // namespace backend
