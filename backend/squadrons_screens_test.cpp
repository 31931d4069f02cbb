// Squadrons as a player at home lives through them: in the running menu, with a clock that jumps.
#include "backend/simulated_game.h"
#include "framework/runtime/localization.h"
#include "game/economy/features.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/events/gift_calendar.h"
#include "game/menu/events/season_end_screen.h"
#include "game/menu/home/new_feature_card.h"
#include "game/menu/squadrons/chat_screen.h"
#include "game/menu/squadrons/edit_screen.h"
#include "game/menu/squadrons/info_screen.h"
#include "game/menu/squadrons/main_menu_squadrons.h"
#include "game/menu/squadrons/search_screen.h"
#include "game/menu/squadrons/squadron_poll.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/menu/squadrons/talk.h"
#include "game/menu/squadrons/war_end_popup.h"
#include "game/menu/squadrons/war_season_popup.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/meta/squadrons/squadrons.h"

namespace backend {
namespace {

using namespace framework;
using namespace game;

// Runs the real menu against a server in the same process. The time stands still until a test sets
// now. It begins on the day to which the tests of the wars go forward, so a war and a season are
// already on.
struct SquadronScreens : SimulatedGame {
    DateTime now = DateTime(2027, 3, 3, 12);
    SquadronScreens() : SimulatedGame("Client_Menu", true) {
        server->AllowDevelopers();
        SetClock([this] { return now; });
        Preferences::SetInt("first_battle_already_done", 1);
        // The start must reach the menu without a popup in the way, or the first popup a test
        // answers would be the wrong one.
        EXPECT_FALSE(RunToPopup());
        KnowAllFeatures();
        Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 5}}));
    }
    bool IsThere() override { return UIManager::GetVisibleContentMain<UIContent>(false) && Menu().bRunning(); }
    static Menu_MainMenu& Menu() { return *FindComponent<Menu_MainMenu>(); }
    template <class T>
    T* Await(int i_Frames = 100) {
        // Goes on frame by frame until the screen shows or the patience is used up. The result is
        // null in the latter case, so callers have to check it before they press anything.
        for (Patience patience(i_Frames); !UIManager::GetVisibleContentMain<T>(true) && patience.IsLeft();)
            world.Run(1);
        return UIManager::GetVisibleContentMain<T>(true);
    }
    static void Type(UIContent& i_Screen, const char* i_Field, const std::string& i_Text) {
        for (TextField* field : i_Screen.GetComponentsInChildren<TextField>(false))
            if (field->name() == i_Field) return field->SetText(i_Text);
        // Fails the test but does not stop it, so a missing field is reported by its name and the
        // steps after it still run.
        ADD_FAILURE() << "the screen has no field " << i_Field;
    }
    // An ASSERT in here leaves only this function and not the test. Callers therefore ask
    // HasFatalFailure before they go on.
    void Found(const std::string& i_Name, bool i_bFirstVisit = true) {
        Menu().Open<MainMenu_Squadrons>();
        auto* search = Await<UIContent_Squadrons_Search>();
        ASSERT_TRUE(search);
        // The explanation comes only with the first visit. On later ones the popup is not even
        // waited for, because the condition is settled before AnswerPopup is called.
        EXPECT_TRUE(!i_bFirstVisit || AnswerPopup()) << "what a squadron is";
        EXPECT_GT(search->GetComponentsInChildren<UIElement_SquadronEntry>(false).size(), 3u);
        Press(*search, "Create");
        auto* form = Await<UIContent_Squadrons_Create>();
        ASSERT_TRUE(form);
        Type(*form, "Name", i_Name);
        Press(*form, "Confirm");
        ASSERT_TRUE(Await<UIContent_Squadrons_Chat>());
    }
    // Tells whether a popup came while it was waiting. So it serves both ways: to answer one that
    // must come, and, where false is expected, to show that none comes.
    bool AnswerPopup(const char* i_Button = "Positive") { // "Yes", or "OK"
        for (Patience patience(60); !VisiblePopup() && patience.IsLeft();) world.Run(1);
        Popup* popup = VisiblePopup();
        if (popup) Press(*popup, i_Button);
        // Waits until the popup has gone, so that what the test does next meets the screen behind
        // it.
        for (int i = 0; i < 60 && VisiblePopup(); ++i) world.Run(1);
        return popup != nullptr;
    }
    void Leave() {
        Menu().GetFeature<MainMenu_Squadrons>().OpenTab(SquadronPage::Tab::Info);
        world.Run(5);
        auto* info = UIManager::GetVisibleContentMain<UIContent_Squadrons_Info>(true);
        ASSERT_TRUE(info);
        Press(*info, "Leave");
        // The question whether he really wants to leave is answered with another button than most
        // popups, hence the name given here.
        EXPECT_TRUE(AnswerPopup("PositiveAlt"));
        EXPECT_TRUE(Await<UIContent_Squadrons_Search>());
    }
    // Asks at once instead of waiting for the next turn, and leaves a few frames for the answer to
    // arrive and be shown.
    void Poll() {
        SquadronPoll::AskNow();
        world.Run(5);
    }
};

TEST_F(SquadronScreens, FromTheSearchToTheTalkAndOutAgain) {
    const int gold = LivePlayer().Balance(Currency::Gold);
    // Two blanks and a pair of brackets: the name that comes back has one blank and no brackets.
    Found("Red  [Kites]");
    if (HasFatalFailure()) return;
    EXPECT_EQ(LivePlayer().Balance(Currency::Gold), gold - 50);
    const SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    EXPECT_EQ(squadron.info().basicInfo->name, "Red Kites");
    EXPECT_EQ(squadron.myRole(), SquadronRole::Leader);

    auto* chat = Await<UIContent_Squadrons_Chat>();
    // Counted anew with each call, since the rows change with every message.
    auto rows = [chat] { return chat->GetComponentsInChildren<UIElement_Squadrons_ChatMessage>(false).size(); };
    Poll();
    EXPECT_EQ(rows(), 1u) << "who has founded it";
    // What looks like a colour or a placeholder must come through as plain text. Unlike in the
    // name the brackets stay; only the line break becomes a blank.
    Type(*chat, "Input", "[FF0000] {0}\nhello");
    Press(*chat, "Send");
    world.Run(5);
    EXPECT_EQ(rows(), 2u);
    EXPECT_EQ(squadron.chat().messages.back().message, "[FF0000] {0} hello");
    line->Break("SendCurrentSquadronChatMessage", FaultyTransport::Fault::NoLine, 50);
    Type(*chat, "Input", "lost");
    Press(*chat, "Send");
    // The text returns to the field only after the sending has failed, which takes an unknown
    // number of frames; 200 are the most it may take.
    for (int i = 0; i < 200 && chat->GetComponentsInChildren<TextField>(false)[0]->text().empty(); ++i) world.Run(1);
    EXPECT_EQ(chat->GetComponentsInChildren<TextField>(false)[0]->text(), "lost") << "it is given back";

    // He has written one line himself, so more than five rows after eight days can only come from
    // others and from what has happened in the squadron.
    now = now.AddSeconds(8 * 86400); // somebody has lived here meanwhile
    Poll();
    EXPECT_GT(rows(), 5u);
    for (const SquadronChatMessage& message : squadron.chat().messages) {
        std::string text;
        // Lines of pilots travel as keys and not as sentences. A key without a text would be shown
        // to the player as it stands, so each one found in the talk is looked up.
        EXPECT_TRUE(!message.message.starts_with("squadrons_pilot_") || QLocalization::TryGet(message.message, text))
            << message.message;
    }

    // Who leaves knows that he is out, and is led to the others.
    Leave();
    // Who has left by his own will must not be told afterwards that he was thrown out.
    Poll();
    EXPECT_FALSE(AnswerPopup());
}

TEST_F(SquadronScreens, AreFoundByCountryAndByName) {
    Menu().Open<MainMenu_Squadrons>();
    auto* search = Await<UIContent_Squadrons_Search>();
    ASSERT_TRUE(search && AnswerPopup());
    struct : Tracked {
        // Keeps the last question until another is asked. A button that asks nothing would thus
        // return the old one, and the comparison would show it.
        std::string asked; // last
    } ears;
    search->onSearchEvent().Subscribe(&ears, [&](const UIContent_Squadrons_Search::Question& i_Question) {
        const Json asked = i_Question.ToParameters();
        // Filter, country and name in one string. Without a name it ends in a blank, as in the
        // expectations below.
        ears.asked = asked["filter"].AsText() + " " + asked["countryCode"].AsText() + " " + asked["text"].AsText();
    });
    auto choose = [&](const char* i_Country) {
        search->GetComponentInChildren<UIElement_Button_Dropdown>(true)->SetSelectedOption(i_Country);
        world.Run(10);
        return ears.asked;
    };
    auto press = [&](const char* i_Button) {
        Press(*search, i_Button);
        world.Run(10);
        return ears.asked;
    };
    press("Best");
    // Choosing a country among the best turns the filter into that of the best there.
    EXPECT_EQ(choose("DE"), "BEST_LOCAL DE ");
    press("Best");
    // The dropdown stands on this country already, yet choosing it again must ask again, since the
    // button has led back to the best of all.
    EXPECT_EQ(choose("DE"), "BEST_LOCAL DE ") << "also the second time";

    Type(*search, "Name", "Red");
    EXPECT_EQ(press("Find"), "RECOMMENDED DE Red");
    EXPECT_EQ(press("Recommended"), "RECOMMENDED DE ") << "the tab of what was found leads away from it";
    EXPECT_EQ(choose("FR"), "RECOMMENDED FR ") << "the name is forgotten";
}

TEST_F(SquadronScreens, WhoIsLetInWhileHeLooksIsLedToTheTalk) {
    Menu().Open<MainMenu_Squadrons>();
    ASSERT_TRUE(Await<UIContent_Squadrons_Search>());
    world.Run(5);
    // He is looking at the page of some squadron when he is let in, so it is the poll, and nothing
    // he presses, that has to lead him away from there.
    Menu().GetFeature<MainMenu_Squadrons>().OpenOther({});
    ASSERT_TRUE(Await<UIContent_Squadrons_Info>());
    Database database(Files::Join(folder, "player.db"));
    // Written straight into the player's database, past the running game, which learns of it only
    // by asking. The parameter ?1 is used for both times.
    database.Run("INSERT INTO squadron (id, name, founded, stepped) VALUES (7, 'Owls', ?1, ?1)", now.unixSeconds());
    // The select makes a member of each account in the database, with its publisher as the player,
    // so the test need not know his ids.
    database.Run(
        "INSERT INTO member (player, account, squadron, role, joined) "
        "SELECT publisher, id, 7, ?, ? FROM account",
        int(SquadronRole::Pilot), now.unixSeconds());
    Poll();
    EXPECT_TRUE(Await<UIContent_Squadrons_Chat>());
}

TEST_F(SquadronScreens, WhoWasThrownOutReadsItOnce) {
    Found("Owls");
    if (HasFatalFailure()) return;
    Poll();
    SquadronsUtility::RememberSquadron();
    const Json mine = Json::Object({{"playerId", ApplicationContext::userMain()->userId()}});
    Database database(Files::Join(folder, "player.db")); // whoever did it: he is out
    // The row disappears without a request from him, as it would if somebody else had thrown him
    // out.
    database.Run("DELETE FROM member WHERE player = ?", mine["playerId"].AsInt64());
    // Two polls in a row find him outside, but there must be one popup. After it has been answered
    // a third poll must stay silent.
    Poll();
    Poll();
    EXPECT_TRUE(AnswerPopup());
    EXPECT_TRUE(Await<UIContent_Squadrons_Search>());
    Poll();
    EXPECT_FALSE(AnswerPopup());
}

TEST_F(SquadronScreens, AWarIsThatOfTheSquadronHeIsIn) {
    for (const char* name : {"Red Kites", "Owls"}) {
        // The names are compared as strings, since comparing two char pointers would compare
        // addresses. Only the first round is a first visit.
        Found(name, name == std::string("Red Kites"));
        if (HasFatalFailure()) return;
        const auto mine = [] {
            // Empty when no war runs for him, which is also what has to be the case after he has
            // left.
            const auto war = SquadronWarsUtility::GetRunningWar();
            return war ? war->squadronWar.mySquadron->name : std::string();
        };
        // No poll is forced here: the screen has to fetch the war by itself within 200 frames or 8
        // seconds. In the second round the war of the squadron he has left must give way to that
        // of the new one.
        for (Patience patience(200, 8); mine() != name && patience.IsLeft();) world.Run(1);
        EXPECT_EQ(mine(), name) << "the talk asks for it by itself";
        Leave();
        EXPECT_EQ(mine(), "");
    }
}

// What a season of wars has to say stands in the player's record: no lost answer and no killed game keeps it from him.
struct SeasonOfWars : SquadronScreens {
    // The clock is set before the restart, so that the app starts in the new time and does not
    // first see the old one.
    void Go(DateTime i_When) { // and come back, as after a night or a year
        now = i_When;
        ApplicationUtils::RestartApp();
        world.Run(2);
        EXPECT_FALSE(RunToPopup());
    }
    UIContent_Squadrons_WarSeason* AwaitNews(
        double i_Seconds = 8) { // behind whatever else there is to tell, each with a second of its own
        for (Patience patience(100, i_Seconds); patience.IsLeft();) {
            world.Run(1);
            // The news are looked for before anything else is closed, and are returned still open:
            // the caller decides whether they are read or the game is killed in front of them.
            // Null means that none came in time, which one test expects.
            if (auto* news = UIManager::GetVisibleContentMain<UIContent_Squadrons_WarSeason>(true)) return news;
            if (auto* war = UIManager::GetVisibleContentMain<UIContent_SquadronWar_End>(true)) Press(*war, "Proceed");
            if (auto* rewards = UIManager::GetVisibleContentMain<UIContent_Rewards>(true)) Press(*rewards, "Take");
            if (Popup* popup = VisiblePopup()) Press(*popup, "Positive");
            if (auto* season = UIManager::GetVisibleContentMain<UIContent_LeaguesSeasonEnd>(true))
                Press(*season, "Proceed");
            if (auto* gift = UIManager::GetVisibleContentMain<UIContent_Popup_RetentionCalendar>(true))
                gift->HideImmediate();
            if (auto* card = UIManager::GetVisibleContentMain<UIContent_NewFeature>(true)) card->HideImmediate();
        }
        return nullptr;
    }
    Occasion SeasonNow() const { return *server->content().calendar().At("war_season", now); }
    // Read from the data that the game itself holds, and so only as new as the last answer that
    // reached it.
    static std::shared_ptr<const PUD_SquadronWarSeason> Record(const Occasion& i_Season) {
        return GamePlayFab::Get<PUD_SquadronWarSeasons>()->GetById(i_Season.id);
    }
    void Begin() {
        Found("Owls");
        Menu().GetFeature<MainMenu_Squadrons>().Return();
        auto* news = AwaitNews();
        ASSERT_TRUE(news) << "a season has begun";
        EXPECT_EQ(Record(SeasonNow())->divisionId, "field");
        // The season still counts as new while its page is open; pressing Proceed is what marks it
        // as seen.
        EXPECT_TRUE(SquadronWarsUtility::IsSeasonNew());
        Press(*news, "Proceed");
        const Occasion war = *server->content().calendar().At("war", now);
        // 400 points written directly stand for 27 matches at 15 points. The player must be in his
        // squadron by then, because the row takes its id.
        Database(Files::Join(folder, "player.db"))
            .Run("INSERT INTO contribution (occasion, player, squadron, points) VALUES (?, ?, ?, 400)", war.id,
                 ApplicationContext::userMain()->userId(), SquadronsUtility::GetMySquadronId());
    }
};

TEST_F(SeasonOfWars, IsToldUntilItWasSeen) {
    Begin();
    if (HasFatalFailure()) return;
    const Occasion season = SeasonNow();
    // The request reaches the server and is carried out, but the answer is lost. The news can then
    // come only from what stands in the record.
    line->Break("WarSeasonsUser.endSeason", FaultyTransport::Fault::AnswerLost);
    // Two hours after the end of the season the hour for the last reports of its wars has passed
    // as well.
    Go(season.end.AddSeconds(7200));
    ASSERT_TRUE(AwaitNews());
    ASSERT_TRUE(Record(season)->end);
    EXPECT_FALSE(Record(season)->end->grantedRewards.empty());
    // The same time, but a fresh start: the page was open and nobody had pressed anything, so it
    // has to come again.
    Go(now); // killed while it was open
    auto* news = AwaitNews();
    ASSERT_TRUE(news) << "nobody has seen it yet";
    Press(*news, "Proceed");
    // The end of the old season comes first, then the beginning of the new one. Each is a page of
    // its own and has to be answered separately.
    news = AwaitNews();
    ASSERT_TRUE(news) << "the next one has begun";
    EXPECT_FALSE(Record(SeasonNow())->bEnded);
    Press(*news, "Proceed");
    Go(now);
    // A short wait is enough, since both have been seen and nothing more should come.
    EXPECT_FALSE(AwaitNews(1.2)) << "each is told once";
}

TEST_F(SeasonOfWars, EndsForWhoWasAwayForYears) {
    Begin();
    if (HasFatalFailure()) return;
    const Occasion season = SeasonNow();
    // More than a hundred wars have gone by without him. The season in which he had points must
    // still be settled and its reward kept for him.
    Go(now.AddSeconds(800 * 86400.));
    ASSERT_TRUE(AwaitNews());
    ASSERT_TRUE(Record(season)->end);
    EXPECT_FALSE(Record(season)->end->grantedRewards.empty());
}

} // namespace
} // namespace backend
