// What else the home screen leads to: the event behind its card, and the news that a network signs nobody in any more.
#include "backend/simulated_game.h"
#include "framework/runtime/coroutine_jobs.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/unasked.h"
#include "game/menu/events/milestone_event_screen.h"
#include "game/menu/home/events_preview.h"
#include "game/menu/home/main_menu_screen.h"
#include "game/menu/settings/account_links.h"
#include "game/player/activities.h"
#include "game/requests/request_builder.h"
#include "game/startup/login_network.h"
#include "game/startup/scripted_sign_in.h"

namespace backend {
namespace {

using namespace framework;
using namespace game;

// Runs the simulated game into its menu with a scripted sign-in and a fixed clock, then follows
// two ways on from the home screen. The constructor must reach the menu without a popup before a
// test begins. Nothing happens between steps of the world, so each test starts something, runs the
// world until it is done or a limit is reached, and only then looks at the screen.
struct HomeCards : SimulatedGame {
    HomeCards() : SimulatedGame("Client_Menu", true) {
        ScriptedSignIn::Use();
        server->AllowDevelopers();
        // Answers with the token itself, so no real network is asked.
        server->SetSignInNetworks([](const std::string& i_Token) { return i_Token; });
        SetClock([] { return DateTime(2027, 3, 13, 12); });
        Preferences::SetInt("first_battle_already_done", 1);
        EXPECT_FALSE(RunToPopup());
        KnowAllFeatures();
    }
    // The menu counts as reached only when some content is visible and the menu's own component
    // exists.
    bool IsThere() override {
        return UIManager::GetVisibleContentMain<UIContent>(false) && FindComponent<Menu_MainMenu>();
    }
};

TEST_F(HomeCards, ACardLeadsToItsEvent) {
    auto ask = [&](const char* i_Function, const Json& i_Parameters) {
        const RequestPtr request = RequestBuilderHelper::BuildSilentRequest<ActivitiesRefreshResult>(
            i_Function, i_Parameters, [](IRequest& i_Request) {
                if (const auto result = ResponseUtils::GetResult<ActivitiesRefreshResult>(i_Request))
                    ApplicationContext::userMain()->activities().Take(*result);
            });
        request->Execute();
        for (int i = 0; i < 50 && request->bIsRunning(); ++i) world.Run(1);
    };
    // The level comes first, so that the refresh already answers for a player of level 12.
    ask("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 12}}));
    ask("Activities.refresh", Json::Object());
    UIElement_EventPreview* card = nullptr;
    // The card may come some time after the home screen, so both are looked up anew at each step,
    // for at most 600 steps of 0.05, which is 30 in all.
    for (int i = 0; i < 600 && !card; ++i) {
        world.Run(1, 0.05);
        auto* home = UIManager::GetVisibleContentMain<UIContent_MainMenu>(true);
        card = home ? home->GetComponentInChildren<UIElement_EventPreview>() : nullptr;
    }
    ASSERT_TRUE(card);
    card->GetComponent<PushButton>()->OnClick();
    world.Run(5);
    EXPECT_TRUE(UIManager::GetVisibleContentMain<UIContent_MilestoneEvent>(true));
}

TEST_F(HomeCards, WhomANetworkNoLongerSignsInIsToldOnce) {
    const LoginNetwork& network = LoginNetwork::c_Apple;
    ScriptedSignIn::SetNext(0);
    auto linking = CoroutineJob::Start(AccountLinks::Link(network));
    for (int i = 0; i < 200 && linking->Running(); ++i) world.Run(1);
    ASSERT_TRUE(network.IsLinked());
    ScriptedSignIn::Revoke(network.network);
    const OpensByItself* next = OpensByItself::Next();
    ASSERT_TRUE(next && next->options().what == Unasked::SignInRevoked);
    // Showing the news is a job that waits for the player: it may end only after the popup's
    // button has been pressed.
    auto telling = CoroutineJob::Start(next->options().show(*FindComponent<Menu_MainMenu>()));
    for (Patience patience(50); !VisiblePopup() && patience.IsLeft();) world.Run(1);
    Popup* popup = VisiblePopup();
    ASSERT_TRUE(popup);
    Press(*popup, "Positive");
    for (int i = 0; i < 100 && telling->Running(); ++i) world.Run(1);
    EXPECT_FALSE(telling->Running());
    // Something else may be next in line, or nothing; only this news must not come a second time.
    next = OpensByItself::Next();
    EXPECT_FALSE(next && next->options().what == Unasked::SignInRevoked);
}

} // namespace
} // namespace backend
