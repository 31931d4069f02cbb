// The screens about aircraft, as the player uses them: what they offer, what it costs, and what comes of it.
#include "backend/simulated_player.h"
#include "engine/files/preferences.h"
#include "engine/text/log.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/click_hint.h"
#include "game/menu/aircraft/equipment_screen.h"
#include "game/menu/aircraft/item_stats.h"
#include "game/menu/aircraft/skill_tree_screen.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/home/main_menu_screen.h"
#include "game/player/novelties.h"
#include "game/requests/execution_layer.h"
#include "game/userdata/hangar/aircraft.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// Runs the hangar's screens against a backend of their own: a simulated player logs in, the tests
// press buttons by name or label, let time run, and then compare what the screen says with what
// the player owns. The fixture is built anew for each test, but preferences outlive it and are
// wiped on both sides. Several tests change the player's data behind the screen's back, on the
// client or on the backend, to see whether the screens and the marks for new things follow.
class HangarScreens : public testing::Test {
protected:
    HangarScreens() {
        Preferences::DeleteAll();
        player.Login("device");
        UIManager::InitializeMain(&settings);
        QLocalization::InitializeMain();
        CloudScriptExecutionLayer::InitializeMain();
    }
    ~HangarScreens() override { Preferences::DeleteAll(); }

    UIContent_AircraftEquipment& OpenEngines() {
        auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_AircraftEquipment>();
        screen->SetData("fumk2", ItemLines::Of("fumk2").front());
        screen->ShowImmediate();
        player.Run(1);
        return *screen;
    }
    // Takes the first button whose object name or visible text fits, which is how "3" finds a
    // level and "Buy" the purchase. A missing button fails the test but does not stop it.
    static void Press(UIContent& i_Screen, const std::string& i_Button) {
        for (PushButton* button : i_Screen.GetComponentsInChildren<PushButton>(false)) {
            const auto* label = button->GetComponentInChildren<TextLabel>();
            if (button->name() == i_Button || (label && label->text() == i_Button)) return button->OnClick();
        }
        ADD_FAILURE() << "the screen has no button " << i_Button;
    }
    // A missing label reads as empty text, so a comparison with real words fails instead of
    // crashing.
    static std::string Text(UIContent& i_Screen, const char* i_Label) {
        for (TextLabel* label : i_Screen.GetComponentsInChildren<TextLabel>(false))
            if (label->name() == i_Label) return label->text();
        return "";
    }
    static int EngineLevel() { return LivePlayer().Depot("fumk2").engines.front().level; }

    // Members are built in this order and destroyed in reverse: the capture is there before the
    // backend and the player make any noise, and the player needs the backend.
    LogCapture silence;
    UIManagerSettings settings;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

TEST_F(HangarScreens, SeveralLevelsAtOnceOrAWordAboutWhatIsMissing) {
    UIContent_AircraftEquipment& screen = OpenEngines();
    Press(screen, "3"); // the third of its numbered levels
    EXPECT_EQ(Text(screen, "Level"), QLocalization::Format("item_level_from_to", 1, 3));
    Press(screen, "Buy");
    player.Run(5);
    EXPECT_EQ(EngineLevel(), 3);
    // The player begins with 1000 silver; level 2 costs 120 and level 3 costs 300, so one press
    // pays for both and leaves 580.
    EXPECT_EQ(LivePlayer().Balance(Currency::Silver), 1000 - 120 - 300);

    // Levels 4 and 5 cost more than the 580 left. The purchase must fail as a whole, with no level
    // gained and no silver taken, and end in the popup.
    Press(screen, "5");
    player.Run(30);
    Press(screen, "Buy"); // 3500 silver and 23 cards
    player.Run(30);
    EXPECT_EQ(EngineLevel(), 3);
    EXPECT_EQ(LivePlayer().Balance(Currency::Silver), 580);
    EXPECT_TRUE(UIManager::GetVisibleContentMain<UIContent_Popup_NeedCurrency>(false));
}

TEST_F(HangarScreens, AHostMayAskForTokens) {
    const Json all = Json::Parse(backend->content().TitleDataFile());
    // The engine table is stored as text inside the title data, so it has to be parsed a second
    // time.
    const Json written = Json::Parse(all[PTD_EnginesPurchase::c_Key].AsText());
    Json levels = Json::Array();
    for (Json level : written.elements()) {
        // Level 2 now costs no silver and 5 tokens, while level 3 keeps its 300 silver and asks
        // for 5 tokens more.
        if (level["lv"].AsInt() == 2) level.Set("cs", 0); // tokens alone
        if (level["lv"].AsInt() > 1) level.Set("t", 5);
        levels.Append(level);
    }
    CurrentTitleData()->GetEntry(ZoName(PTD_EnginesPurchase::c_Key))->Parse(levels.Write());
    UIContent_AircraftEquipment& screen = OpenEngines();
    EXPECT_EQ(Text(screen, "Tokens"), QLocalization::Get("aircraft_tokens") + ": 0 / 5");
    auto price = [&] {
        for (PushButton* button : screen.GetComponentsInChildren<PushButton>(false))
            if (button->name() == "Buy") return button->GetComponentInChildren<TextLabel>()->text();
        return std::string();
    };
    // With no silver to pay, the button shows the tokens as its price.
    EXPECT_EQ(price(), "5");
    Press(screen, "3");
    // Two levels add up to 0 + 300 silver and 5 + 5 tokens, so the button goes back to silver and
    // the label asks for 10.
    EXPECT_EQ(price(), "300") << "silver, and the tokens besides";
    EXPECT_EQ(Text(screen, "Tokens"), QLocalization::Get("aircraft_tokens") + ": 0 / 10");
    Press(screen, "Buy");
    player.Run(30);
    // The silver would be enough, but the player has none of the 10 tokens, so not even the first
    // level is bought.
    EXPECT_EQ(EngineLevel(), 1);
    EXPECT_TRUE(UIManager::GetVisibleContentMain<UIContent_Popup_NeedCurrency>(false));
}

TEST_F(HangarScreens, ADoubleClickBuysOneLevelAndAChosenOneStaysChosen) {
    UIContent_AircraftEquipment& screen = OpenEngines();
    Press(screen, "Buy");
    player.Run(5); // at home the answer is there before the second click
    // The first purchase is already done here, so a second one would go through: level 3 and 580
    // silver instead of level 2 and 880.
    Press(screen, "Buy");
    player.Run(5);
    EXPECT_EQ(EngineLevel(), 2);
    EXPECT_EQ(LivePlayer().Balance(Currency::Silver), 1000 - 120);

    Press(screen, "4");
    // Fame has nothing to do with engines, but its arrival must not set the chosen level 4 back.
    ApplicationContext::userMain()->TakeDocuments(Json::Object({{"Fame", R"({"value":1})"}}));
    EXPECT_EQ(Text(screen, "Level"), QLocalization::Format("item_level_from_to", 2, 4));
}

TEST_F(HangarScreens, ALaterMarkGoesOnWhereTheOneBeforeItEnded) {
    const auto data = ApplicationContext::datasetsMain();
    // Goes through every aircraft in the title data; lines with a socket are skipped by the loop's
    // condition.
    for (const auto& aircraft : *GamePlayFab::Get<PTD_AircraftsPurchase>())
        for (const ItemLine& line : ItemLines::Of(aircraft->id))
            for (size_t i = 1; i < line.ids.size() && line.socketId.empty(); ++i) {
                const auto last = data->GetItem(line.type, line.ids[i - 1], 5),
                           next = data->GetItem(line.type, line.ids[i], 1);
                ASSERT_TRUE(last && next) << line.ids[i];
                // Stats are compared by position, so both marks must list them in the same order,
                // and the later one at least as many.
                const std::vector<ItemStat> before = StatsOf(*last), after = StatsOf(*next);
                for (size_t stat = 0; stat < before.size(); ++stat)
                    EXPECT_GE(after[stat].part, before[stat].part) << line.ids[i] << " " << after[stat].label;
                // The count runs on across marks: level 1 of the next follows level 5 and is shown
                // as 6.
                EXPECT_EQ(data->GetAdjustedItemLevel(next.get()), 6);
            }
}

TEST_F(HangarScreens, WhoDrawsOnWhileTheWheelTurnsBeginsWithWhatHeHasJustDrawn) {
    // Writes the skill straight into the client's copy, without asking the backend. The value goes
    // in unquoted, as a JSON number.
    auto hold = [](const std::string& i_Value) {
        const std::string skill = R"({"id":"wep","absValue":)" + i_Value + "}";
        GamePlayFab::Get<PUD_SkillTrees>()->Parse(R"([{"tier":0,"unlockedSkills":[)" + skill + "]}]");
    };
    hold("2");
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_SkillTree_Tree>();
    screen->Choose(0, "wep");
    screen->ShowImmediate();
    player.Run(2);
    // The new value is in place before the draw is shown, and the wheel must still be turning when
    // the next spin begins. Only then does the text prove that the spin starts from 3 and not from
    // 2.
    hold("3");
    screen->ShowDraw(0, "wep", {3});
    player.Run(2);
    UIElement_Drawable* skill = screen->Find("wep");
    ASSERT_TRUE(skill && skill->IsTurning());
    skill->Spin();
    const std::string about = skill->object().Find("About")->GetComponent<TextLabel>()->text();
    EXPECT_NE(about.find('3'), std::string::npos) << about;
}

TEST_F(HangarScreens, AnItemAtItsEndOpensOnItsNextMark) {
    AircraftDepot depot = LivePlayer().Depot("fumk2");
    // Depot returns a copy here, so the change counts only after Update, and it has to come before
    // the screen opens.
    depot.engines.front().level = 5;
    LivePlayer().Depot("fumk2").Update(depot);
    EXPECT_EQ(Text(OpenEngines(), "Level"), QLocalization::Format("item_level", 6));
}

TEST_F(HangarScreens, AnAircraftWonWithoutThisGameIsCelebratedAtTheNextLogin) {
    EXPECT_EQ(NewAircrafts::NextToCelebrate(), "") << "those that a new player begins with are no news";
    // This changes the backend's state alone; the client learns of the aircraft and the paint at
    // the next Load.
    backend->ChangePlayer(ZoPlayFabManager::currentUserPlayFabIdMain(), [](PlayerState& p) {
        AircraftCurrencyUtility::AddAircraft("ju87d1", p);
        p.Get<PUD_AircraftsSkins>().AddAircraftSkin("fumk2", "arctic");
    });
    ApplicationContext::userMain()->hangar().Restart(); // nobody listens
    player.Load();
    EXPECT_EQ(NewAircrafts::NextToCelebrate(), "ju87d1");
    EXPECT_TRUE(NewPaints::HasNew("fumk2"));
    // Once celebrated, the aircraft must stay quiet through another load.
    NewAircrafts::Celebrated("ju87d1");
    player.Load();
    EXPECT_EQ(NewAircrafts::NextToCelebrate(), "");

    // Without stored preferences, whatever the player owns at the next load counts as known, so
    // neither the aircraft nor the paint is announced again.
    Preferences::DeleteAll(); // he goes on at another machine
    player.Load();
    EXPECT_EQ(NewAircrafts::NextToCelebrate(), "");
    EXPECT_FALSE(NewAircrafts::IsNew("ju87d1"));
    EXPECT_FALSE(NewPaints::HasNew("fumk2"));
}

TEST_F(HangarScreens, TheArrowOfABeginnerComesBackUntilHeHasFlown) {
    auto* home = UIManager::GetOrLoadContentByTypeMain<UIContent_MainMenu>();
    // The second round shows that hiding the screen gives the arrow back without using it up.
    for (int visit = 0; visit < 2; ++visit) { // a battle that was left half-way brings him back like this
        home->ShowImmediate();
        player.Run(1);
        EXPECT_FALSE(ClickHints::IsFree());
        home->HideImmediate();
        player.Run(1);
        EXPECT_TRUE(ClickHints::IsFree());
    }
    home->ShowImmediate();
    auto& popup = *SceneObject::Make("Popup");
    // The popup takes the arrow over from the home screen; when it lets go, the arrow must return
    // there and not become free.
    ClickHints::Show(&popup, &popup.transform());
    ClickHints::Hide(&popup);
    player.Run(1);
    EXPECT_FALSE(ClickHints::IsFree()) << "another one has only borrowed it";
}

TEST_F(HangarScreens, AnAircraftNeverStandsInTwoSlots) {
    const auto slots = [] { return ApplicationContext::userMain()->hangar().GetHangarAircraftIDs(); };
    const std::vector<std::string> before = slots();
    ASSERT_GE(before.size(), 2u);
    // Putting the first slot's aircraft into the second swaps the two, so the displaced one moves
    // to the first slot.
    ApplicationContext::userMain()->hangar().ModifyHangarSlot(1, before[0]);
    EXPECT_EQ(slots()[1], before[0]);
    EXPECT_EQ(slots()[0], before[1]);
    // Sends the change and reads everything back, so the last check sees what the backend kept and
    // not the client's own copy.
    player.Do("Handlers.forceProcessNotifications");
    player.Load();
    EXPECT_EQ(slots()[1], before[0]) << "the backend has refused it";
}

} // namespace
} // namespace backend
