// The way from nobody to the menu over a line that breaks at every step of it.
#include "backend/simulated_game.h"
#include "engine/web/web.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/static_configuration.h"
#include "game/requests/execution_layer.h"
#include "game/requests/functions/player.h"
#include "game/titledata/datasets.h"
#include "game/userdata/profile/account.h"

namespace backend {
namespace {

using namespace framework;
using namespace game;
using Fault = FaultyTransport::Fault;

struct LoginChain : SimulatedGame {
    LoginChain() : SimulatedGame("gallery") {}
};

TEST_F(LoginChain, ANewPlayerIsKnownTheNextTime) {
    EXPECT_FALSE(RunToPopup());
    ASSERT_TRUE(Scenes::IsLoaded("gallery"));
    auto user = ApplicationContext::userMain();
    const std::string id = user->playerPlayFabId();
    EXPECT_FALSE(id.empty());
    EXPECT_GT(user->GetOwnedAircraftsCount(), 0);
    EXPECT_EQ(line->CountOf("LoginWithAndroidDeviceID"), 2); // nobody knew him, so an account was made

    Scenes::Load("Client_Login");
    world.Run(2);
    EXPECT_FALSE(RunToPopup());
    EXPECT_EQ(user->playerPlayFabId(), id);
    // One call more than before: this time the account is found at once, and none is made.
    EXPECT_EQ(line->CountOf("LoginWithAndroidDeviceID"), 3);
}

struct LoginStep {
    std::string name; // of a call, or the address of a download
    const char* textKey;
    // An address holds "://" and the name of a call does not, which decides how the step is broken
    // and mended.
    bool IsDownload() const { return name.find("://") != name.npos; }
};
struct LoginSteps : SimulatedGame {
    LoginSteps() : SimulatedGame("gallery", true) {}
    // A download makes no use of i_Fault, as its route just fails. That is why the test of all
    // steps skips Nonsense for downloads.
    void Break(const LoginStep& i_Step, Fault i_Fault) {
        if (!i_Step.IsDownload()) return line->Break(i_Step.name, i_Fault);
        Web::Route(i_Step.name, [](const std::string&, std::string&) { return false; });
    }
    // A broken call gets no mending here, and the tests still expect its repeat to succeed. For a
    // download the failing route is replaced before the content is served again.
    void Mend(const LoginStep& i_Step) {
        if (!i_Step.IsDownload()) return;
        Web::Route(i_Step.name, "");
        server->ServeContent();
    }
};

// Unlike the downloads in the next test, this one may fail without a popup, and the player still
// arrives. Its text key is therefore not looked at.
TEST_F(LoginSteps, AHostThatLacksTheLanguageKeepsNobodyOut) {
    Break({RemoteStaticConf::LocalizationsBaseUrl(), ""}, Fault::NoLine);
    EXPECT_FALSE(RunToPopup());
    EXPECT_TRUE(IsThere());
}

TEST_F(LoginSteps, EachSaysWhatFailedAndRepeatsOnlyThat) {
    const LoginStep steps[] = {{RemoteStaticConf::PlayFabConfigFileFullUrl(), "popup_ui_err_init_message"},
                               {RemoteStaticConf::AssetBundlesConfigFileFullUrl(), "popup_ui_err_init_message"},
                               {RemoteStaticConf::AssetBundlesBaseUrl(), "popup_ui_err_init_message"},
                               {"LoginWithAndroidDeviceID", "popup_ui_err_login_message"},
                               {"GetRefreshedPatchedTitleData", "popup_ui_err_init_message"},
                               {RemoteStaticConf::TitleDataFileFullUrl(), "popup_ui_err_td_message"},
                               {"InitPlayer", "popup_ui_err_init_message"},
                               {"GetTime", "popup_ui_err_init_message"}};
    // Four downloads with one fault and four calls with two make twelve rounds. They share one
    // game, so each round has to end mended, logged in and restarted before the next begins.
    for (const LoginStep& step : steps)
        for (Fault fault : {Fault::NoLine, Fault::Nonsense}) {
            SCOPED_TRACE(step.name + (fault == Fault::Nonsense ? " nonsense" : ""));
            if (step.IsDownload() && fault == Fault::Nonsense) continue;
            Break(step, fault);
            Popup* popup = RunToPopup();
            ASSERT_TRUE(popup);
            // The message may stand in any label of the popup, so the texts are joined before the
            // search.
            std::string seen;
            for (TextLabel* label : popup->GetComponentsInChildren<TextLabel>(false)) seen += label->text() + "\n";
            EXPECT_NE(seen.find(QLocalization::Get(step.textKey)), seen.npos) << seen;

            Mend(step);
            // This is the index of the next call: if 7 were made so far, calls[7] is the first
            // after the button. It must be the broken one, not the first of the chain.
            const size_t before = line->calls.size();
            Press(*popup, "Positive");
            // Waits until the popup has closed, at most 100 steps, so that RunToPopup does not
            // come upon the same one again.
            for (int i = 0; i < 100 && popup->object().activeSelf(); ++i) world.Run(1);
            EXPECT_FALSE(RunToPopup());
            ASSERT_TRUE(IsThere());
            if (!step.IsDownload()) {
                EXPECT_EQ(line->calls[before].name, step.name);
            }

            Files::Delete(Datasets::CachePath()); // else the title data would not be asked for again
            ApplicationUtils::RestartApp();
            world.Run(2);
        }
}

TEST_F(LoginChain, AHostAsksOnceForEachVersionOfHisTerms) {
    // Starts the game anew on a host with terms of this version and returns the popup that comes,
    // or null. The cached title data has to go, or the changed settings would not be fetched.
    auto begin = [this](const char* i_Version) {
        Json settings = Json::Parse(server->content().texts().at("ClientSettings"));
        Json terms = Json::Parse(R"({"texts": [{"language": "German", "title": "Regeln"},
                                               {"language": "English", "title": "Rules", "text": "Be kind."}]})");
        terms.Set("version", i_Version);
        settings.Set("terms", terms);
        server->ChangeDocument("ClientSettings", settings);
        server->ServeContent();
        Files::Delete(Datasets::CachePath());
        Scenes::Load("Client_Startup");
        world.Run(2);
        return RunToPopup();
    };
    // Each version is begun twice: the first time it asks, the second time it must be silent.
    // Version 2 asks again although 1 was agreed to.
    for (const char* version : {"1", "2"}) {
        Popup* popup = begin(version);
        ASSERT_TRUE(popup) << version;
        // The German entry has a title but no text. The complete English one is what must be
        // shown.
        EXPECT_EQ(popup->GetComponentInChildren<TextLabel>(false)->text(), "Rules");
        Press(*popup, "Positive");
        for (int i = 0; i < 100 && popup->object().activeSelf(); ++i) world.Run(1);
        EXPECT_FALSE(RunToPopup());
        EXPECT_TRUE(IsThere());
        EXPECT_FALSE(begin(version)) << "he has agreed to " << version;
    }
}
TEST_F(LoginChain, TheGameCanBeginAnew) {
    EXPECT_FALSE(RunToPopup());
    auto user = ApplicationContext::userMain();
    const std::string id = user->playerPlayFabId();
    // The same account has to come back after each restart, and the count of restarts has to
    // survive them.
    for (int i = 1; i <= 5; ++i) {
        ApplicationUtils::RestartApp();
        world.Run(2);
        EXPECT_TRUE(user->playerPlayFabId().empty()); // nothing of the last player is left
        EXPECT_FALSE(RunToPopup());
        ASSERT_TRUE(Scenes::IsLoaded("gallery")) << "restart " << i;
        EXPECT_EQ(user->playerPlayFabId(), id);
        EXPECT_EQ(user->numRestarts(), i);
    }
    EXPECT_LT(Clock::time, 10); // the backend's limit of calls holds nobody up
}

TEST_F(LoginChain, AnAccountIsDeletedWhenItsOwnerHasHadTimeToThink) {
    DateTime now = DateTime::UtcNow();
    // The server reads now by reference, so setting the variable further down moves its clock.
    server->SetClock([&now] { return now; });
    EXPECT_FALSE(RunToPopup());
    auto user = ApplicationContext::userMain();
    const std::string id = user->playerPlayFabId();
    auto startAgain = [&] {
        ApplicationUtils::RestartApp();
        world.Run(2);
        return RunToPopup();
    };
    auto wantItGone = [&] {
        CloudScriptExecutionLayer::ExecuteCloudScriptSilentMain(PlayFabHandlers::Main::StartDeletePlayer, {}, {}, {});
        world.Run(3);
    };
    wantItGone();
    // The first try to cancel is lost, so the popup has to come back, and the second press has to
    // repeat it. The start without a popup afterwards shows that the deletion is off.
    line->Break("CancelDeletePlayer", Fault::NoLine);
    Popup* popup = startAgain(); // he has thought again
    ASSERT_TRUE(popup);
    Press(*popup, "Positive");
    popup = RunToPopup(); // but nobody has heard him
    ASSERT_TRUE(popup);
    Press(*popup, "Positive");
    EXPECT_FALSE(RunToPopup());
    EXPECT_EQ(user->playerPlayFabId(), id);
    EXPECT_FALSE(startAgain());
    EXPECT_EQ(user->playerPlayFabId(), id);

    wantItGone();
    // 15 days are 1296000 seconds, by which time the wait has to be over. The same device then
    // gets a new id.
    now = now.AddSeconds(15 * 86400);
    EXPECT_FALSE(startAgain());
    EXPECT_NE(user->playerPlayFabId(), id);
    EXPECT_GT(user->GetOwnedAircraftsCount(), 0) << "and begins anew";
}

TEST_F(LoginChain, WhoseLanguageHasNoTextsPlaysInEnglish) {
    ApplicationLanguage::SetGameLanguage(SystemLanguage::Dutch);
    EXPECT_FALSE(RunToPopup());
    EXPECT_TRUE(Scenes::IsLoaded("gallery"));
    EXPECT_EQ(QLocalization::Get("popup_ui_generic_error_retry"), "Try again");
}

TEST_F(LoginChain, QuitEndsTheGame) {
    line->Break("LoginWithAndroidDeviceID", Fault::NoLine);
    Popup* popup = RunToPopup();
    ASSERT_TRUE(popup);
    Press(*popup, "Negative");
    // The press need not quit at once, so the loop gives it up to 100 steps.
    for (int i = 0; i < 100 && !Loop::IsQuitRequested(); ++i) world.Run(1);
    EXPECT_TRUE(Loop::IsQuitRequested());
}

} // namespace
} // namespace backend
