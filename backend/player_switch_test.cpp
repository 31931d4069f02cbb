// Players who take turns on one machine of a host, through the whole login.
#include "game/startup/player_switch.h"
#include "backend/simulated_game.h"
#include "engine/services/host_players.h"
#include "engine/ui/controls.h"
#include "framework/runtime/localization.h"
#include "game/common/documents.h"
#include "game/player/notifications.h"
#include "game/startup/enter_code_popup.h"
#include "game/startup/login_behaviors.h"
#include "game/userdata/profile/player.h"

namespace backend {
namespace {

using namespace framework;
using namespace game;
using Fault = FaultyTransport::Fault;

// HostPlayers is reached through static calls, so what one test sets there could outlast the
// fixture; constructor and destructor therefore frame each test with a Use of their own.
struct PlayersOfAMachine : SimulatedGame {
    PlayersOfAMachine() : SimulatedGame("gallery", true) { HostPlayers::Use("http://host/"); }
    ~PlayersOfAMachine() override { HostPlayers::Use(""); }

    struct Machine { // another one
        std::string ticket, account;
    };
    // Speaks to the server itself and not through line, where the tests set their faults. The
    // callback fills a local by reference, so the answer has to arrive before Send returns; an
    // error is dropped and shows only in what the answer lacks.
    Json Send(const char* i_Call, const std::string& i_Ticket, const Json& i_Request) {
        Json answer;
        server->Send(i_Call, i_Ticket, i_Request, [&](const Json& i_Result, PlayFabErrorPtr) { answer = i_Result; });
        return answer;
    }
    // With CreateAccount a device id seen for the first time gets an account, and the same id
    // later leads back to it with a new ticket.
    Machine Start(const char* i_Device) {
        const Json login = Send("LoginWithAndroidDeviceID", "",
                                Json::Object({{"AndroidDeviceId", i_Device}, {"CreateAccount", true}}));
        return {login["SessionTicket"].AsText(), login["PlayFabId"].AsText()};
    }
    // Functions that are called for their effect alone, such as unlinkOtherDevices, go through
    // here too, and their callers ignore the text.
    std::string Ask(const Machine& i_Machine, const char* i_Function) {
        return Send("ExecuteCloudScript", i_Machine.ticket,
                    Json::Object({{"FunctionName", i_Function}}))["FunctionResult"]["resultObj"]["code"]
            .AsText();
    }
    // Stops early once the game is there, because then no question will come. The failure is
    // recorded here, and Answer accepts the null.
    UIContent_Popup_EnterDeviceCode* RunToQuestion() {
        for (int i = 0; i < 4000; ++i) {
            world.Run(1);
            if (auto* popup = UIManager::GetVisibleContentMain<UIContent_Popup_EnterDeviceCode>(false)) return popup;
            if (IsThere()) break;
        }
        ADD_FAILURE() << "nobody asks for a code";
        return nullptr;
    }
    // An empty code means Cancel. Waits until the popup has closed, so that the next steps do not
    // meet it again.
    void Answer(UIContent_Popup_EnterDeviceCode* i_Popup, const std::string& i_Code) {
        if (!i_Popup) return;
        i_Popup->GetComponentsInChildren<TextField>(false)[0]->SetText(i_Code);
        Press(*i_Popup, i_Code.empty() ? "Cancel" : "Take");
        for (int i = 0; i < 100 && i_Popup->object().activeSelf(); ++i) world.Run(1);
    }
    std::string Restart() { // and who plays then
        ApplicationUtils::RestartApp();
        world.Run(2);
        return WhoPlays();
    }
    // Waits for the running game to go first; otherwise WhoPlays could still read the player who
    // is being left.
    std::string GoOnAs(const std::string& i_Id) {
        PlayerSwitch::GoOnAs(i_Id);
        for (int i = 0; i < 100 && IsThere(); ++i) world.Run(1);
        return WhoPlays();
    }
    // Also checks that the login needs no popup, so whoever expects one must call RunToPopup
    // himself.
    std::string WhoPlays() {
        EXPECT_FALSE(RunToPopup());
        return ApplicationContext::userMain()->playerPlayFabId();
    }
};

TEST_F(PlayersOfAMachine, ACodeBringsAPlayerAlongBeforeThereIsAnAccount) {
    const Machine desk = Start("desk");
    IbLoginDeviceCode::s_Code = "AAAA-BBBB-CCCC"; // mistyped
    line->Break("LoginWithDeviceCode", Fault::NoLine);
    Popup* popup = RunToPopup();
    ASSERT_TRUE(popup);
    Press(*popup, "Positive");
    auto* question = RunToQuestion();
    ASSERT_TRUE(question);
    EXPECT_EQ(question->GetComponentsInChildren<TextField>(false)[0]->text(), "AAAA-BBBB-CCCC") << "he mends a letter";
    // The second fault differs from the first: this time the server has done its part and only the
    // answer is missing, so the retry must reach desk's account although the code cannot be
    // redeemed twice.
    line->Break("LoginWithDeviceCode", Fault::AnswerLost); // the code is used up
    Answer(question, Ask(desk, "AccountLinking.makeDeviceCode"));
    popup = RunToPopup();
    ASSERT_TRUE(popup);
    Press(*popup, "Positive");
    EXPECT_FALSE(RunToPopup());
    EXPECT_EQ(ApplicationContext::userMain()->playerPlayFabId(), desk.account);
    EXPECT_EQ(Restart(), desk.account);
    HostPlayers::Use("http://host/"); // the process has ended
    EXPECT_EQ(Restart(), desk.account);
}

TEST_F(PlayersOfAMachine, WhoPlayedBeforeIsNeverLost) {
    EXPECT_FALSE(RunToPopup());
    const std::string own = ApplicationContext::userMain()->playerPlayFabId();
    const Machine desk = Start("desk");
    // Set before the restart, so the login finds the code waiting and no question appears.
    IbLoginDeviceCode::s_Code = Ask(desk, "AccountLinking.makeDeviceCode");
    EXPECT_EQ(Restart(), desk.account);
    // Whoever plays stands at 0 and the one before him at 1. After each switch the two change
    // places, which is why index 1 is read anew below.
    const std::string former = HostPlayers::All()[1].id;
    EXPECT_FALSE(HostPlayers::All()[1].name.empty());
    // Made while desk's player is active and followed at once by the switch: it must be stored for
    // him and must not reach the other profile, as the next checks show.
    BeNotificationUtility::ProfileVisibilityChanged(true); // his choice of a moment ago goes first
    EXPECT_EQ(GoOnAs(former), own);
    EXPECT_FALSE(GamePlayFab::Get<PUD_Profile>()->bIsPublic);
    EXPECT_EQ(GoOnAs(HostPlayers::All()[1].id), desk.account);
    EXPECT_TRUE(GamePlayFab::Get<PUD_Profile>()->bIsPublic);
    EXPECT_EQ(ApplicationContext::userMain()->beNotifications().count(), 0);

    Ask(Start("desk"), "AccountLinking.unlinkOtherDevices"); // this machine is thrown out
    EXPECT_EQ(Restart(), own) << "and its own player goes on";
    EXPECT_EQ(HostPlayers::All().size(), 2u);
}

TEST_F(PlayersOfAMachine, WhoIsThrownOutFromHisOnlyMachineIsAskedForACode) {
    EXPECT_FALSE(RunToPopup());
    // The id in the list is also the device id of the login, so Start can act as this very machine
    // and get a code for its account.
    const std::string own = ApplicationContext::userMain()->playerPlayFabId(), here = HostPlayers::All()[0].id;
    const Machine machine = Start(here.c_str());
    const Json laptop =
        Send("LoginWithDeviceCode", "",
             Json::Object({{"AndroidDeviceId", "laptop"}, {"Code", Ask(machine, "AccountLinking.makeDeviceCode")}}));
    const Machine thief{laptop["SessionTicket"].AsText(), laptop["PlayFabId"].AsText()};
    ASSERT_EQ(thief.account, own);
    Ask(thief, "AccountLinking.unlinkOtherDevices");
    ApplicationUtils::RestartApp();
    world.Run(2);
    Answer(RunToQuestion(), Ask(thief, "AccountLinking.makeDeviceCode"));
    EXPECT_FALSE(RunToPopup());
    EXPECT_EQ(ApplicationContext::userMain()->playerPlayFabId(), own);

    Ask(thief, "AccountLinking.unlinkOtherDevices");
    // Without CreateAccount this login gets a ticket only if the laptop is still linked to an
    // account.
    Ask({Send("LoginWithAndroidDeviceID", "", Json::Object({{"AndroidDeviceId", "laptop"}}))["SessionTicket"].AsText(),
         ""},
        "AccountLinking.unlinkOtherDevices");
    ApplicationUtils::RestartApp();
    world.Run(2);
    Answer(RunToQuestion(), "");
    EXPECT_FALSE(RunToPopup());
    EXPECT_NE(ApplicationContext::userMain()->playerPlayFabId(), own) << "without one he begins anew";
}

} // namespace
} // namespace backend
