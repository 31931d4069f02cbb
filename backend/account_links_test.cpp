// The account page's questions about networks, with all that a sign-in can answer.
#include "game/menu/settings/account_links.h"
#include "backend/simulated_game.h"
#include "framework/runtime/coroutine_jobs.h"
#include "game/startup/login_network.h"
#include "game/startup/scripted_sign_in.h"

namespace backend {
namespace {

using namespace framework;
using namespace game;
using Fault = FaultyTransport::Fault;

// Runs the account page's routines inside a simulated game. The sign-in follows a script, and the
// server takes a token as it comes for the identity behind it, so the script decides who signs in.
struct AccountPage : SimulatedGame {
    AccountPage() : SimulatedGame("gallery", true) {
        ScriptedSignIn::Use();
        server->SetSignInNetworks([](const std::string& i_Token) { return i_Token; });
    }
    Popup* Go(Routine i_Routine) { // until it has ended, or somebody is asked
        job = CoroutineJob::Start(std::move(i_Routine));
        return GoOn();
    }
    // Gives back the popup that is waiting for an answer. Null comes once the job has been over
    // for 20 steps, or after 400 steps in any case.
    Popup* GoOn() {
        for (int i = 0, rest = 20; i < 400 && rest; ++i) { // its last popup comes after its end
            if (Popup* popup = VisiblePopup()) return popup;
            if (!job->Running()) --rest;
            world.Run(1);
        }
        return nullptr;
    }
    // A missing popup is noted as a failure and passed on as null, so chained calls go on without
    // a crash. The pressed popup has to be gone before GoOn looks, or it would be taken for the
    // next question.
    Popup* Choose(Popup* i_Popup, const char* i_Button) {
        if (!i_Popup) {
            ADD_FAILURE() << "nobody is asked for " << i_Button;
            return nullptr;
        }
        Press(*i_Popup, i_Button);
        for (int i = 0; i < 100 && i_Popup->object().activeSelf(); ++i) world.Run(1);
        return GoOn();
    }
    const LoginNetwork& network = LoginNetwork::c_Facebook;
    CoroutineJob::Ptr job;
};

TEST_F(AccountPage, ANetworkIsLinkedAndUnlinkedWithAQuestionForEachTrouble) {
    EXPECT_FALSE(RunToPopup());
    const std::string own = ApplicationContext::userMain()->playerPlayFabId();

    line->Break("AccountLinking.notifyLinked", Fault::NoLine); // signed in
    Popup* popup = Go(AccountLinks::Link(network));
    EXPECT_FALSE(Choose(popup, "Positive"));
    EXPECT_TRUE(network.IsLinked() && network.isWanted());
    // One call that found no line, and one after the player chose to try again.
    EXPECT_EQ(line->CountOf("AccountLinking.notifyLinked"), 2);

    EXPECT_FALSE(Choose(Go(AccountLinks::Unlink(network)), "Positive")); // the loud one keeps it
    EXPECT_TRUE(network.IsLinked());
    // The question comes after the request was sent, and trying again has to end unlinked all the
    // same.
    line->Break("UnlinkFacebookAccount", Fault::AnswerLost);
    popup = Choose(Go(AccountLinks::Unlink(network)), "PositiveAlt");
    EXPECT_FALSE(Choose(popup, "Positive"));
    EXPECT_FALSE(network.IsLinked() || network.isWanted());

    // The scripted sign-in is at its second answer, a cancel. No link request goes out, so the
    // count stays at the one from before.
    EXPECT_FALSE(Go(AccountLinks::Link(network))) << "who cancelled is asked nothing";
    EXPECT_EQ(line->CountOf("LinkFacebookAccount"), 1);

    popup = Go(AccountLinks::Link(network)); // failed
    popup = Choose(popup, "Positive");       // and then as somebody with an account
    // The network belongs to another account, and he declines to change to it: nothing is linked
    // and the server is not notified again.
    EXPECT_FALSE(Choose(popup, "Negative"));
    EXPECT_FALSE(network.IsLinked() || network.isWanted());
    EXPECT_EQ(line->CountOf("AccountLinking.notifyLinked"), 2);

    // The same answers once more: signed in, cancelled, failed, and somebody with an account. The
    // unlinking between them makes room for the next link.
    EXPECT_FALSE(Go(AccountLinks::Link(network))); // the script begins anew
    EXPECT_FALSE(Choose(Go(AccountLinks::Unlink(network)), "PositiveAlt"));
    EXPECT_FALSE(Go(AccountLinks::Link(network)));
    popup = Choose(Go(AccountLinks::Link(network)), "Positive");
    Choose(popup, "Positive"); // this time he wants that account
    // Changing the account starts the game again, so it is run until the player is there before
    // his id is compared with the old one.
    EXPECT_FALSE(RunToPopup());
    ASSERT_TRUE(IsThere());
    EXPECT_NE(ApplicationContext::userMain()->playerPlayFabId(), own);
    EXPECT_TRUE(network.IsLinked());
}

// The link request meets an expired session. After the one popup the game is run as at a start,
// and it has to arrive without further questions and with the network still unlinked.
TEST_F(AccountPage, ASessionThatIsOverLeadsToANewLogin) {
    EXPECT_FALSE(RunToPopup());
    line->Break("LinkFacebookAccount", Fault::SessionExpired);
    Popup* popup = Go(AccountLinks::Link(network));
    ASSERT_TRUE(popup);
    Press(*popup, "Positive");
    world.Run(20);
    EXPECT_FALSE(RunToPopup());
    EXPECT_TRUE(IsThere());
    EXPECT_FALSE(network.IsLinked());
}

} // namespace
} // namespace backend
