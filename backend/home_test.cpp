// Rules of the menu around a match, with a player of the shipped backend.
#include "backend/gallery.h"
#include "backend/simulated_player.h"
#include "engine/files/preferences.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/text/log.h"
#include "engine/ui/pointer.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/game_time.h"
#include "game/menu/home/scoreboard_screen.h"
#include "game/menu/squadrons/formation_screen.h"
#include "game/meta/match/summary.h"
#include "game/meta/store/consumables.h"
#include "game/records/player_name.h"
#include "game/titledata/profile/progress.h"
#include "game/userdata/hangar/slots.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// Checks rules of the menu before and after a match, mostly by calling the utilities directly and
// comparing their answers. The consumables test follows one choice through changes of stock and
// hangar, the summary tests feed made-up results into the texts, and the formation test clicks
// through a real screen. Steps within a test build on each other, since the user data they change
// stays changed. The fixture's backend does not allow developers, so the test about them makes its
// own.
class HomeRules : public testing::Test {
protected:
    HomeRules() {
        Preferences::DeleteAll(); // what an interrupted run has left
        player.Login("device");
    }
    ~HomeRules() override { Preferences::DeleteAll(); }
    LogCapture silence;
    SimulatedPlayer player{std::make_shared<EmbeddedBackend>(":memory:", "content/documents")};
};

// Expects the type to be among all kinds, since the search does not provide for a miss.
static const ConsumableKind& Kind(ConsumableType i_Type) {
    const auto all = ConsumableKind::All();
    return *std::find_if(all.begin(), all.end(), [=](const ConsumableKind& kind) { return kind.type == i_Type; });
}
TEST_F(HomeRules, AConsumableStaysChosenAsLongAsThereIsOneAndTheHangarCanUseIt) {
    const ConsumableKind& shield = Kind(ConsumableType::Shield);
    // The setup decides anew what is active, from the stored choice and from what the player has,
    // so asking after it shows what a player would find on coming back.
    auto isOnAtTheNextVisit = [&] {
        ConsumablesUtility::SetupConsumablesModule();
        return ConsumablesUtility::IsActive(shield);
    };
    ConsumablesUtility::SetActive(shield, true);
    EXPECT_FALSE(isOnAtTheNextVisit()) << "they open after the first battle";
    // Nobody chooses the shield again between the two checks: the choice made too early was kept
    // and takes effect once a battle has been flown.
    player.Fly(true);
    EXPECT_TRUE(isOnAtTheNextVisit());

    // The first battle leaves three shields, which go down to 2, 1 and 0. The choice holds through
    // the first two and falls away only with the last.
    for (int left : {2, 1, 0}) {
        GamePlayFab::Get<PUD_Consumables>()->Change(
            [](Consumables& o_Held) { --o_Held[ConsumableType::Shield].count; });
        EXPECT_EQ(ConsumablesUtility::GetCount(shield), left);
        EXPECT_EQ(isOnAtTheNextVisit(), left > 0);
    }
    ConsumablesUtility::SetActive(shield, false); // as the hangar does when there is none left
    // Asked for while the count is still zero, so the next visit shows it off. It turns on only
    // once a shield has arrived, without another choice.
    ConsumablesUtility::ActivateOnceHeld(shield); // the market sells some
    EXPECT_FALSE(isOnAtTheNextVisit());
    GamePlayFab::Get<PUD_Consumables>()->Change([](Consumables& o_Held) { ++o_Held[ConsumableType::Shield].count; });
    EXPECT_TRUE(isOnAtTheNextVisit());

    const ConsumableKind& turbo = Kind(ConsumableType::Turbo);
    ConsumablesUtility::SetActive(turbo, true);
    // The inner parentheses make both calls one argument of the macro, and the comma makes sure
    // that the setup runs before the question.
    EXPECT_TRUE((ConsumablesUtility::SetupConsumablesModule(), ConsumablesUtility::IsActive(turbo)));
    // Only the hangar is emptied here, so it is the lack of an aircraft that switches the turbo
    // off.
    GamePlayFab::Get<PUD_Hangar>()->Clear();
    EXPECT_FALSE((ConsumablesUtility::SetupConsumablesModule(), ConsumablesUtility::IsActive(turbo)));
}

TEST_F(HomeRules, APackShowsWhatItHoldsMostOf) {
    PTD_ConsumablesStoreEntry pack;
    // An empty pack has no dominant kind, and callers get null.
    EXPECT_EQ(ConsumablesUtility::GetDominantKind(pack), nullptr);
    pack.counts[ConsumableType::Wep] = 1;
    // Turbo and Ammo tie at 3 against one Wep, and the tie goes to Turbo.
    pack.counts[ConsumableType::Turbo] = pack.counts[ConsumableType::Ammo] = 3;
    EXPECT_EQ(ConsumablesUtility::GetDominantKind(pack)->type, ConsumableType::Turbo);
}

TEST_F(HomeRules, TheSummaryTellsWhatItsModeCounts) {
    GameModeResults results;
    results.gameModeId = "gm_koth";
    results.playedTime = 192.9f;
    results.gameDuration = 300;
    results.endGameReason = "Score";
    CombatCounts counts{.damageDealt = 12.5f, .groundTargetsDestroyed = 2, .controlPointsConquered = 3};
    // Parts of a second are dropped, not rounded: 192.9 becomes 192, which is 3 minutes and 12
    // seconds.
    EXPECT_EQ(SummaryUtility::BuildDurationString(results), "03:12/05:00");
    EXPECT_EQ(SummaryUtility::GetDamageDealt(counts), 12);
    // The same counts give a different number in each mode: the 3 conquered points for gm_koth,
    // the 2 ground targets for gm_annihilation, and 0 for gm_dogfight, which uses neither.
    EXPECT_EQ(SummaryUtility::GetDestroyedTargets("gm_koth", counts), 3);
    EXPECT_EQ(SummaryUtility::GetDestroyedTargets("gm_annihilation", counts), 2);
    EXPECT_EQ(SummaryUtility::GetDestroyedTargets("gm_dogfight", counts), 0);
    results.endGameReason = "TimeExpired"; // a frame more or less is not told
    // The played time is still 192.9 here; when time has expired, the full duration is shown on
    // both sides.
    EXPECT_EQ(SummaryUtility::BuildDurationString(results), "05:00/05:00");
    results.gameModeId = "gm_totaldefense";
    EXPECT_EQ(SummaryUtility::BuildDurationString(results), "");

    results.numControlPoints = 3;
    using Board = UIElement_Summary_Objectives;
    // Even scores share the bar in halves, and even a lead of a million stops exactly at 1 or 0.
    EXPECT_EQ(Board::ScoreShare(results, 40, 40), 0.5f);
    EXPECT_EQ(Board::ScoreShare(results, 1e6f, 0), 1);
    EXPECT_EQ(Board::ScoreShare(results, 0, 1e6f), 0);
}

TEST_F(HomeRules, TheSummarySaysWhatHasDecided) {
    QLocalization::InitializeMain();
    // Each row ends on time, and the text names what decided. In gm_dogfight that is kills and, if
    // those are even, damage. In the third row three aircraft are lost without an enemy kill, so
    // they are told as crashes. The gm_koth modes go by score: in the last row the own side has a
    // kill more, and still the coin toss decides.
    struct {
        const char* mode;
        int ownKills, ownLosses, enemyKills, enemyLosses;
        float ownScore, enemyScore;
        const char* text;
    } ends[] = {{"gm_dogfight", 2, 1, 1, 2, 0, 0, "Time's up, and you have more kills"},
                {"gm_dogfight", 1, 1, 1, 1, 0, 0, "Kills were even, and you did more damage"},
                {"gm_dogfight", 0, 3, 0, 0, 0, 0, "Crashes don't count. Kills were even, and you did more damage"},
                {"gm_koth", 1, 0, 0, 1, 310, 290, "Time's up, and you held the points longer"},
                {"gm_koth_ace", 1, 0, 0, 1, 300, 300, "Scores were even, and you won the coin toss"}};
    for (const auto& end : ends) {
        GameModeResults match;
        match.gameModeId = end.mode;
        match.endGameReason = "TimeExpired";
        auto fill = [&](const char* i_Team, float i_Score, int i_Kills, int i_Losses) {
            TeamResults& team = match.GetOrAddTeam(i_Team);
            team.score = i_Score;
            // This is the player in the results and hides the fixture's player of the same name.
            PlayerResults& player = team.GetOrAddPlayer(i_Team);
            player.counts.destroyedAircrafts = i_Kills;
            // Losses go in as the size of the hangar; nothing else about lost aircraft is filled
            // in.
            player.hangarSize = i_Losses;
        };
        fill("own", end.ownScore, end.ownKills, end.ownLosses);
        fill("enemy", end.enemyScore, end.enemyKills, end.enemyLosses);
        EXPECT_EQ(SummaryUtility::BuildEndGameReasonString(match, true), end.text);
    }
}

TEST_F(HomeRules, DevelopersGetWhatTheyAskForAndPlayersDoNot) {
    auto backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer tester(backend);
    tester.Login("tester");
    const Json silver = Json::Object({{"currencyId", "vcs"}, {"amount", 500}}),
               level = Json::Object({{"targetLevel", 3}});
    // The call is answered but without currencies, and the balance loaded afterwards is still the
    // 1000 he began with.
    EXPECT_TRUE(tester.Ask("Currencies.Debug.add", silver).resObject["currencies"].IsNull());
    tester.Load();
    EXPECT_EQ(LivePlayer().Balance(Currency::Silver), 1000);
    backend->AllowDevelopers();
    tester.Ask("Currencies.Debug.add", silver);
    EXPECT_EQ(tester.Ask("PlayerLevel.Debug.levelUpTo", level).resObject["newExp"].AsInt(),
              GamePlayFab::Get<PTD_Levels>()->GetByIdAndLevel("player", 3)->exp);
    const Json cards = Json::Object({{"type", "SpecificAircraftCard"}, {"id", "fumk2"}, {"amount", 30}});
    tester.Ask("Rewards.Debug.debugGrantRewards", Json::Object({{"rewards", Json::Array({cards})}}));
    // Loads again before comparing, so that the numbers are the backend's: 1000 and the 500 now
    // granted make 1500, and the 30 cards come on top of 20 he already had.
    tester.Load();
    EXPECT_EQ(LivePlayer().Balance(Currency::Silver), 1500);
    EXPECT_EQ(AircraftCurrencyUtility::GetAircraftCards("fumk2"), 50);
}

TEST_F(HomeRules, WhoFlewTogetherCanTellEachOtherAFewThings) {
    // It stays open for the pictures of later tests, and never grows: as wide as the widest of them.
    if (!Window::IsOpen()) Window::Open({.title = "Formation", .width = 2000, .height = 900, .bOffscreen = true});
    Window::SetSize(1600, 900);
    QLocalization::InitializeMain();
    // Static because the UIManager is given its address and is not shut down at the end of the
    // test.
    static UIManagerSettings s_Settings;
    UIManager::InitializeMain(&s_Settings);
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_SummaryFormation>();
    ASSERT_TRUE(screen);
    struct : Tracked {
        // Each message is appended, so one that slipped through the block would make the text
        // longer than "thanks".
        std::string said;
    } ears;
    screen->onTemplateMessageSelectedEvent().Subscribe(&ears, [&](const std::string& i_Id) { ears.said += i_Id; });
    screen->SetData(
        {{{.avatarId = "gunner",
           .name = "Red-Baron",
           .countryCode = "DE",
           .role = SquadronRole::Leader,
           .aircraftId = "fumk2"},
          {.name = "Nightingale", .countryCode = "GB", .role = SquadronRole::Pilot, .aircraftId = "p51d"}}});
    screen->ShowImmediate();
    player.Run(3);
    const SceneObject *bubble = screen->object().Find("Screen/Other/Bubble"),
                      *blocked = screen->object().Find("Screen/Messages/Blocked");
    EXPECT_FALSE(bubble->activeInHierarchy());
    screen->SetMessageData(UIContent_SummaryFormation::Right,
                           {"thanks", GameTime::utcNowMain(), GameTime::utcNowMain()});
    auto click = [&](const char* i_Path) {
        screen->object().Find(i_Path)->GetComponent<PushButton>()->OnClick();
        player.Run(3);
    };
    click("Screen/Say");
    EXPECT_TRUE(bubble->activeInHierarchy());
    Gallery::Save("formation");
    // Looks the rows up anew for each click, since the list may have been filled again after the
    // messages were closed and reopened. Rows count from zero.
    auto say = [&](int i_Row) {
        const auto rows = screen->GetComponentInChildren<ListView>(true)->GetComponentsInChildren<UIElement_ListRow>();
        PointerListener::Get(rows[size_t(i_Row)]->object())->OnClick();
        player.Run(3);
    };
    say(1);
    EXPECT_FALSE(screen->object().Find("Screen/Messages")->activeInHierarchy()) << "the cards are seen again";
    // Starts the waiting time by hand, so the messages can still be opened but a choice among them
    // must not be sent.
    screen->SetInputMessagesCooldown();
    click("Screen/Say");
    EXPECT_TRUE(blocked->activeInHierarchy());
    Gallery::Save("formation_blocked");
    say(2);
    EXPECT_EQ(ears.said, "thanks") << "the second one came too soon";
    // Sixty steps of 0.1 are longer than the waiting time, after which the block has to go by
    // itself.
    player.Run(60, 0.1);
    EXPECT_FALSE(blocked->activeInHierarchy());
}

TEST(PlayerNames, KeepLettersOfAllScriptsAndFewOtherSigns) {
    // What was typed and what must be left of it. Space, exclamation mark, dot and at sign go,
    // while hyphen and underscore stay. The twenty digits are cut to sixteen. Each cleaned name
    // must also pass IsGood, so that the two rules do not contradict each other.
    const std::pair<const char*, const char*> typed[] = {{"Red Baron!", "RedBaron"},
                                                         {"J\xC3\xBCrgen-7", "J\xC3\xBCrgen-7"},
                                                         {"Kar\xE3\x85\xA4"
                                                          "la\xE1\x85\x9F",
                                                          "Karla"},
                                                         {"a.b@c_d\xF0\x9F\x98\x80", "abc_d"},
                                                         {"12345678901234567890", "1234567890123456"}};
    for (const auto& [text, name] : typed) {
        EXPECT_EQ(PlayerNameRule::Clean(text), name);
        EXPECT_TRUE(PlayerNameRule::IsGood(name));
    }
    // Two characters are too few, and spaces are refused here although Clean would take them out.
    EXPECT_FALSE(PlayerNameRule::IsGood("ab"));
    EXPECT_FALSE(PlayerNameRule::IsGood("a b c"));
    // Names like those of guests are refused in upper or lower case, with hyphen, underscore or
    // nothing after the word. A longer word that only begins the same way, like "Guestbook", is
    // allowed.
    for (const char* nameless : {"Guest-1A2B3C4D", "guest-12345678", "GUEST_77", "Guest"})
        EXPECT_FALSE(PlayerNameRule::IsGood(nameless)) << nameless;
    EXPECT_TRUE(PlayerNameRule::IsGood("Guestbook"));
}

} // namespace
} // namespace backend
