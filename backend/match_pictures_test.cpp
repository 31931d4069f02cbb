// Draws every state of a match into out/gallery/match, with ten aircraft in it, and says how much of the picture the display
// covers. Look at each for one second, look away: where is the nearest enemy, where do I aim, who shoots at me, am I hurt, who
// leads?
#include "backend/gallery.h"
#include "backend/whole_match.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/render/camera_effects.h"
#include "engine/render/drawn_tests.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "engine/ui/stage.h"
#include "framework/ui/screens/page_manager.h"
#include "game/common/game_options.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/armaments/bomb.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/combat/places/unit.h"
#include "game/match/hud/input_flight.h"
#include "game/match/hud/kill_feed.h"
#include "game/match/hud/move_arrows.h"
#include "game/match/hud/objectives_page.h"
#include "game/match/hud/pause_pages.h"
#include "game/match/hud/predictions.h"
#include "game/match/hud/take_off.h"
#include "game/match/hud/unit_markers.h"
#include "game/match/hud/waves_page.h"
#include "game/match/session/loading_screen.h"
#include "game/match/session/show_down.h"
#include "game/startup/hint_viewer.h"
#include "game/startup/loading_pages.h"
#include "game/titledata/client_settings.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

using backend::WholeMatch;

namespace backend {
namespace {

// Flies whole matches, puts the aircraft where a picture needs them, and saves the display at
// several screen sizes and for keys, pad and fingers. A test usually starts a match, lets all fly,
// arranges them with Quiet, Fight or Arrange, adds damage, and calls Save. Save also measures how
// much the display covers and checks that texts can be read and don't overlap. Window size, input
// device and the cameras of the stages are global and stay as the last call left them, so a test
// that presses something after a picture for fingers has to set the device back.
struct Screen {
    int width, height;
};
// All are 900 high, so the width alone changes the layout: 16:9, 4:3 and 20:9.
constexpr Screen c_Wide{1600, 900}, c_Old{1200, 900}, c_Phone{2000, 900};

// Holds plain pointers into the running scene, so a list of these is good until the match runs on.
struct Letters { // of one label, in units of its stage
    const TextLabel* label;
    const ZoNGUIPage* page;
    Rect box;
};

class MatchPictures : public testing::Test {
protected:
    static void SetUpTestSuite() { DrawnTests::OpenWindow(); }
    void SetUp() override {
#ifdef __SANITIZE_ADDRESS__
        GTEST_SKIP() << "the same matches run in other tests, and pictures would take half an hour";
#endif
        // A machine that can't draw skips these tests and doesn't fail them.
        if (!Window::IsOpen()) GTEST_SKIP() << "nothing here can draw";
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
        GTEST_SKIP() << "it would draw for half an hour";
#endif
    }
    void TearDown() override {
        // The device outlives the test, and many tests end with a picture for fingers.
        Input::SetDevice(InputDevice::Keys);
    }

    static std::vector<uint8_t> Draw() {
        Picture::Draw();
        return Window::ReadPicture();
    }
    // Turns off the cameras of the stages and not the pages, so the display keeps its state and
    // looks the same when it is shown again. Stages without a camera are passed over.
    static void ShowWidgets(bool i_bShow) {
        for (Stage* stage : FindComponents<Stage>())
            if (stage->camera()) stage->camera()->SetEnabled(i_bShow);
    }
    // The share of pixels that the display changes by more than 2 %.
    static float Share() {
        // Nothing runs between the two drawings, so they differ by the display alone. The one with
        // the display comes second, because Save writes its picture right after this and needs the
        // widgets on.
        ShowWidgets(false);
        const std::vector<uint8_t> without = Draw();
        ShowWidgets(true);
        const std::vector<uint8_t> with = Draw();
        size_t changed = 0;
        // Three bytes are one pixel, and it counts once, by the channel that changes most.
        for (size_t i = 0; i + 2 < with.size(); i += 3) {
            int most = 0;
            for (size_t k = i; k < i + 3; ++k) most = std::max(most, std::abs(int(with[k]) - int(without[k])));
            // 5 of 255 is just under 2 %, so a change of 6 in one channel is enough.
            changed += most > 5;
        }
        // Pixels against bytes, hence the 3: 100 changed pixels of 1000 give 300 / 3000 = 0.1. The
        // max keeps an empty picture from dividing by zero.
        return float(changed) * 3 / float(std::max<size_t>(with.size(), 1));
    }
    // Takes two opposite corners of the label into units of the stage, scales the printed size to
    // match, and shares out the room left over by the pivot. In a room 100 wide, a text of 40 with
    // its pivot at 0.5 begins 30 from the left.
    static Rect BoxOf(const TextLabel& i_Label) { // of the letters, not of the room that they have
        const auto corners = i_Label.worldCorners();
        const Vector3 low = i_Label.stage()->transform().InverseTransformPoint(corners[0]),
                      high = i_Label.stage()->transform().InverseTransformPoint(corners[2]);
        // Units of the stage for one unit of the label. The max guards against a label without
        // width.
        const float scale = (high.x - low.x) / std::max(float(i_Label.width()), 1.f);
        const Vector2 size = i_Label.printedSize() * scale, pivot = PivotOffset(i_Label.pivot());
        return {low.x + (high.x - low.x - size.x) * pivot.x, low.y + (high.y - low.y - size.y) * pivot.y, size.x,
                size.y};
    }
    static std::vector<Letters> FindLetters() {
        std::vector<Letters> all;
        for (TextLabel* label : FindComponents<TextLabel>()) {
            // What nobody can read needs no room: empty, nearly transparent or hidden labels are
            // left out. So are labels outside a page, by the check below.
            if (label->text().empty() || label->finalAlpha() < 0.1f || !label->IsVisible()) continue;
            const auto* page = label->GetComponentInParent<ZoNGUIPage>();
            if (page) all.push_back({label, page, BoxOf(*label)});
        }
        return all;
    }
    // Pages whose texts follow things in the world. They may cross other texts, so ExpectOrder
    // leaves them out on both sides of a comparison.
    static bool IsMarker(const ZoNGUIPage* i_Page) {
        return dynamic_cast<const UIPage_Objectives*>(i_Page) || dynamic_cast<const UIPage_UnitMarkers*>(i_Page) ||
               dynamic_cast<const UIPage_ObjectivePredictions*>(i_Page);
    }
    // Compares the letters of different pages with each other, each pair once. Labels of the same
    // page are left to that page. With i_bFlying off, the middle of the screen may be used, as
    // menus do.
    static void ExpectOrder(const char* i_Name, bool i_bFlying) {
        const std::vector<Letters> letters = FindLetters();
        EXPECT_FALSE(letters.empty()) << i_Name;
        for (size_t i = 0; i < letters.size(); ++i) {
            const Letters& a = letters[i];
            if (IsMarker(a.page)) continue;
            // Around the sight there are hits, and nothing else that has to be read.
            const Vector2 middle = a.box.center();
            // Distances are measured from the middle of the stage. A label centred at (90, 70) is
            // about 114 away and fails, while one at (100, 80) is about 128 away and passes.
            EXPECT_TRUE(!i_bFlying || middle.magnitude() > 120) << i_Name << ": " << a.label->text();
            // A long text may be made smaller to fit, but not below 0.6 of its size.
            EXPECT_GE(a.label->shrunk(), 0.6f) << i_Name << ": " << a.label->text();
            for (size_t k = i + 1; k < letters.size(); ++k) {
                const Letters& b = letters[k];
                if (b.page == a.page || IsMarker(b.page)) continue;
                EXPECT_FALSE(a.box.Overlaps(b.box)) << i_Name << ": " << a.label->text() << " / " << b.label->text();
            }
        }
    }
    // The size and the device are set first, then three very short steps let the pages adapt while
    // the aircraft hardly move. Measuring comes before saving, as it leaves a picture with the
    // display behind. The share is returned for tests that set a limit to it. The device stays as
    // given here.
    static float Save(WholeMatch& io_Match, const std::string& i_Name, const Screen& i_Screen,
                      InputDevice i_Device = InputDevice::Keys, bool i_bFlying = true) {
        Window::SetSize(i_Screen.width, i_Screen.height);
        Input::SetDevice(i_Device);
        io_Match.Run(3, 0.002);
        const float share = Share();
        DrawnTests::Save(fmt::format("out/gallery/match/{}.png", i_Name));
        fmt::print("{:28} {:4.1f} % of the picture\n", i_Name, share * 100);
        ExpectOrder(i_Name.c_str(), i_bFlying);
        return share;
    }

    // Puts the player at a fixed point and the others around him, each with a place as seen from
    // him and a heading. The first entry is aircraft 1, since 0 is the player. Aircraft that have
    // no entry fly on as they like. It is repeated in each step, or they would have left their
    // places before the camera has arrived.
    static void Arrange(WholeMatch& io_Match, std::initializer_list<std::pair<Vector3, float>> i_Places) {
        for (int step = 0; step < 20; ++step) { // the camera comes along, everybody else waits
            io_Match.PutPlayer({-900, 420, -1500}, 30);
            int i = 0;
            for (const auto& [place, heading] : i_Places) io_Match.Place(++i, place, heading);
            io_Match.Run();
        }
    }
    // The first four entries are the player's own team, numbers 1 to 4, and the last five are the
    // enemies, 5 to 9. These are 2400 or more ahead and come towards him.
    static void Quiet(WholeMatch& io_Match) { // on the way
        Arrange(io_Match, {{{-160, 10, 240}, 0},
                           {{180, 30, 420}, 5},
                           {{-500, 0, 900}, 0},
                           {{420, 60, 1200}, 0},
                           {{-300, 80, 2400}, 180},
                           {{100, 60, 2500}, 180},
                           {{350, 90, 2700}, 180},
                           {{-900, 100, 3100}, 170},
                           {{700, 60, 3300}, 180}});
    }
    // The same numbering as in Quiet, but close together: the nearest enemy ahead is at about 330,
    // and number 8 sits 230 behind the player, from where Burden lets him shoot.
    static void Fight(WholeMatch& io_Match) { // in the thick of it
        Arrange(io_Match, {{{-60, 10, 120}, 10},
                           {{150, 30, 260}, -40},
                           {{-380, -40, 700}, 30},
                           {{-900, 40, -500}, 90},
                           {{14, 22, 330}, 60},
                           {{-170, 60, 620}, 140},
                           {{260, 10, 900}, 200},
                           {{-30, 14, -230}, 0},
                           {{500, 160, 1900}, 180}});
    }
    // In Hit the one who is hurt comes first and the one who shoots second. An amount of 2 brings
    // an aircraft down, so 6 and 1 fall. The player takes 0.5 and 0.15, which hurts him and leaves
    // him flying.
    static void Burden(WholeMatch& io_Match) { // everything at once
        io_Match.Hit(6, 0, 2);
        io_Match.Hit(1, 5, 2);
        io_Match.Hit(0, 8, 0.5f);
        io_Match.Hit(0, 8, 0.15f, DamageType::Bullet, "wing_left");
        io_Match.Hit(5, 0, 0.2f);
    }
};

TEST_F(MatchPictures, Flight) {
    WholeMatch match({.battles = 1}); // the very first one has more to say
    match.Start();
    match.FlyAll();
    match.Run(200); // the first message has gone
    Quiet(match);
    match.Run(300, 0.02);
    // Arranged again, as the aircraft have flown on during the 300 steps.
    Quiet(match);
    // The limits here are shares of the picture. A display that grows past 4.7 % in quiet flight
    // fails, even if nothing overlaps.
    EXPECT_LT(Save(match, "flight_quiet", c_Wide), 0.047f);
    Fight(match);
    Burden(match);
    // Burden marks the hits, and the second Fight puts those who still fly back in place for the
    // picture.
    Fight(match);
    EXPECT_LT(Save(match, "flight_fight", c_Wide), 0.088f) << "a beginner's line about firing is in it";
    Save(match, "flight_pad_old", c_Old, InputDevice::Pad);
    Save(match, "flight_fingers", c_Wide, InputDevice::Finger);
    Save(match, "flight_fingers_phone", c_Phone, InputDevice::Finger);
    match.client().Fly_RequestZoom();
    match.Run(30);
    // The change to the cockpit took 30 steps, in which the others moved.
    Fight(match);
    Save(match, "cockpit", c_Wide);
}
TEST_F(MatchPictures, TheFirstBattleTeachesAtTheNearestTarget) {
    WholeMatch match({});
    match.Start();
    match.FlyAll();
    match.Run(200);
    // Arranges the scene and returns the words of the lessons found in it, each with a semicolon.
    // Comparing with "Aim here;" therefore also shows that one target alone has a lesson.
    auto lesson = [&](float i_Distance) {
        // The own team is put 900 behind, out of the picture. Enemy 5 is at i_Distance, 6 is 200
        // farther, and the other three are at 4000, so the nearest is never in doubt.
        Arrange(match, {{{-400, 0, -900}, 0},
                        {{-500, 0, -900}, 0},
                        {{-600, 0, -900}, 0},
                        {{-700, 0, -900}, 0},
                        {{60, 20, i_Distance}, 90},
                        {{-100, 60, i_Distance + 200}, 90},
                        {{300, 60, 4000}, 180},
                        {{400, 60, 4000}, 180},
                        {{500, 60, 4000}, 180}});
        std::string words;
        for (const auto* shown : FindComponents<UIElement_TargetLesson>())
            words += shown->GetComponentInChildren<TextLabel>()->text() + ";";
        return words;
    };
    EXPECT_EQ(lesson(300), "Aim here;");
    Save(match, "lesson_aim", c_Wide);
    Save(match, "lesson_aim_fingers", c_Phone, InputDevice::Finger);
    EXPECT_EQ(lesson(900), "Get closer;");
    Save(match, "lesson_approach", c_Wide);
    // Asked a second time to show that the advice changes back with the distance.
    EXPECT_EQ(lesson(300), "Aim here;");
    Gun::StateLogic hot;
    // Long enough that the guns are still hot after the 20 steps that the next lesson runs.
    hot.cooldownTimer = 5;
    hot.magazine = 100;
    for (const auto& mounted : match.aircraft(0)->GetComponent<Guns>()->machineGuns())
        mounted.gun->ApplyStateLogic(hot);
    EXPECT_EQ(lesson(300), "Let the guns cool;");
    Save(match, "lesson_cool", c_Wide);
}
TEST_F(MatchPictures, ArrowsTeachTheHandsUntilTheyKnow) {
    WholeMatch match({.language = SystemLanguage::Japanese});
    match.Start();
    match.FlyAll();
    auto open = [&] { // the arrows that are seen
        std::string names;
        for (const auto* arrows : FindComponents<UIElement_MoveArrows>())
            for (const auto* way : arrows->GetComponentsInChildren<AtlasImage>())
                if (way->IsVisible() && way->finalAlpha() > 0 && way->name() == "Sign")
                    names += way->transform().parent()->object().name() + " ";
        return names;
    };
    // Holds an action long enough to count as learned, lets go, and gives the arrow time to vanish
    // before open is asked.
    auto hold = [&](const char* i_Action, Vector2 i_Value) {
        Input::SetAction(i_Action, i_Value);
        match.Run(40);
        Input::SetAction(i_Action, {});
        match.Run(20);
    };
    Quiet(match);
    EXPECT_EQ(open(), "Left Right Up Down ");
    Save(match, "moves", c_Wide);
    Save(match, "moves_pad", c_Old, InputDevice::Pad);
    Save(match, "moves_fingers", c_Phone, InputDevice::Finger);
    // Draws the first picture once more and leaves the keys as the device, which the actions held
    // below need after the picture for fingers.
    Save(match, "moves", c_Wide);
    hold("Gameplay/Move", {-1, 0});
    EXPECT_EQ(open(), "Right Up Down ");
    hold("Gameplay/Move", {1, 0});
    hold("Gameplay/Move", {0, 1});
    EXPECT_EQ(open(), "Down ");
    hold("Gameplay/Move", {0, -1});
    // The arrows for the throttle come when the four directions are done, not before.
    EXPECT_EQ(open(), "Less More ");
    Quiet(match);
    Save(match, "moves_throttle", c_Wide);
    Save(match, "moves_throttle_pad", c_Old, InputDevice::Pad);
    Save(match, "moves_throttle_fingers", c_Phone, InputDevice::Finger);
    Input::SetDevice(InputDevice::Keys);
    hold("Gameplay/ThrottleDown", {1, 0});
    EXPECT_EQ(open(), "More ");
    // Seven rounds of 100 steps, and the 20 that Quiet runs each time, make 840 steps in which the
    // hint must not give up.
    for (int i = 0; i < 7; ++i) { // he is not shot down meanwhile
        Quiet(match);
        match.Run(100);
    }
    EXPECT_EQ(open(), "More ") << "nobody is left alone with a slow aircraft";
    hold("Gameplay/ThrottleUp", {1, 0});
    EXPECT_EQ(open(), "");
}
TEST_F(MatchPictures, WhoBringsBombsIsToldWhereToDropThem) {
    WholeMatch match({.mode = "gm_annihilation", .hangar = {"b25c"}});
    match.Start();
    match.FlyAll();
    const std::string own = match.aircraft(0)->GetComponent<TeamComponent>()->team()->teamName();
    const Unit* target = nullptr;
    // Looks for a living unit of another team. Units without a team are passed over, and of
    // several that fit the last one found is kept.
    for (const Unit* unit : FindComponents<Unit>()) {
        const auto* member = unit->GetComponent<TeamComponent>();
        if (unit->bIsAlive() && member && member->team() && member->team()->teamName() != own) target = unit;
    }
    ASSERT_TRUE(target);
    for (int step = 0; step < 20; ++step) {
        // 150 above the target and 550 short of it, renewed in each step so that the camera
        // catches up while the distance stays.
        match.PutPlayer(target->transform().position() + Vector3(0, 150, -550), 0);
        match.Run();
    }
    // Looks for a visual by its own name and that of its direct parent, since names such as "Edge"
    // say little by themselves.
    auto isShown = [](const char* i_Page, const std::string& i_Name) {
        for (const auto* visual : FindComponents<Visual>())
            if (visual->name() == i_Name && visual->transform().parent()->object().name() == i_Page) return true;
        return false;
    };
    Save(match, "lesson_bomb", c_Wide);
    Save(match, "lesson_bomb_fingers", c_Phone, InputDevice::Finger);
    // The last picture was for fingers, and what follows is checked as with keys.
    Input::SetDevice(InputDevice::Keys);
    EXPECT_TRUE(isShown("SightHint", "Edge")) << "a bomber's pilot looks down first";
    EXPECT_FALSE(isShown("Chip", "Glow"));
    std::string words;
    for (const auto* shown : FindComponents<UIElement_TargetLesson>())
        words += shown->GetComponentInChildren<TextLabel>()->text() + ";";
    // Searched for and not compared as a whole, as other targets may have lessons of their own
    // here.
    EXPECT_NE(words.find("Drop bombs here;"), std::string::npos) << words;
    match.client().Fly_RequestZoom();
    match.Run(30);
    // The aircraft flew on while the view changed, so it is put back before the target.
    match.PutPlayer(target->transform().position() + Vector3(0, 150, -550), 0);
    Save(match, "lesson_bomb_sight", c_Wide);
    EXPECT_FALSE(isShown("SightHint", "Edge"));
    EXPECT_TRUE(isShown("Chip", "Glow"));
    // Pressed for two steps and let go, which is one launch and enough to end the lesson.
    Input::SetAction("Gameplay/ArmamentLaunch", {1, 0});
    match.Run(2);
    Input::SetAction("Gameplay/ArmamentLaunch", {});
    match.Run(2);
    EXPECT_FALSE(isShown("Chip", "Glow")) << "he knows it now";
}
TEST_F(MatchPictures, ASwipeMovesTheStickAndItStays) {
    WholeMatch match({});
    match.Start();
    match.FlyAll();
    match.PutPlayer({-900, 1200, -1500}, 30);
    match.Run(5);
    Window::SetSize(c_Phone.width, c_Phone.height);
    Input::SetDevice(InputDevice::Finger);
    GameOptions::Set_FlightInputMethodMain(FlightInputMethod::Trackpad);
    // The pause is opened and closed so that the flight takes up the input method just set.
    match.client().Fly_RequestPause(); // as it is chosen in the menu
    match.Run(30);
    match.client().CancelPause();
    match.Run(30);
    // The finger goes down at x = 500 and moves 12 further in each step. In the last of the twelve
    // steps it is at 632, far enough to push the stick more than half way.
    Touch finger{.fingerId = 1, .position = {500, 300}, .phase = TouchPhase::Began};
    for (int i = 0; i < 12; ++i) {
        Input::SetTouches({finger});
        match.Run();
        finger.phase = TouchPhase::Moved;
        finger.position.x += 12;
    }
    const auto& stick = FindComponent<UIPage_InputAircraftPhysics>()->control();
    EXPECT_GT(stick.x, 0.5f);
    Save(match, "swipe_phone", c_Phone, InputDevice::Finger);
    // A touch ends in two parts: one step with the phase Ended, then none in the list.
    finger.phase = TouchPhase::Ended;
    Input::SetTouches({finger});
    match.Run();
    Input::SetTouches({});
    match.Run(5);
    // The finger is gone, and the stick must not have sprung back to the middle.
    EXPECT_GT(stick.x, 0.5f);
}
TEST_F(MatchPictures, FightInGerman) {
    WholeMatch match({.mode = "gm_koth", .language = SystemLanguage::German});
    match.Start();
    match.FlyAll();
    Fight(match);
    Burden(match);
    Fight(match);
    for (const auto& [name, screen] : {std::pair{"wide", c_Wide}, {"old", c_Old}, {"phone", c_Phone}})
        Save(match, std::string("koth_german_") + name, screen);
    Save(match, "koth_german_fingers", c_Phone, InputDevice::Finger);
    match.client().Fly_RequestPause();
    match.Run(30);
    // No longer flying, as the menu has its texts where the sight was.
    Save(match, "pause", c_Wide, InputDevice::Keys, false);
    auto* options = FindComponent<UIPage_InGameOptions>();
    ASSERT_TRUE(options);
    Input::SetDevice(InputDevice::Finger);
    // The second tab is opened with the fingers already set as the device.
    options->GetComponentsInChildren<UIElement_Tab>()[1]->GetComponent<PushButton>()->OnClick();
    match.Run(15);
    Save(match, "pause_fingers_phone", c_Phone, InputDevice::Finger, false);
    match.client().RequestLeave();
    match.Run(30);
    Save(match, "leave", c_Old, InputDevice::Keys, false);
}
TEST_F(MatchPictures, LongNamesLeaveTheScoresAlone) {
    WholeMatch match({.mode = "gm_koth"});
    match.Start();
    match.FlyAll();
    Fight(match);
    // Names that strain the lines in different ways: long with wide letters, in Chinese, from
    // right to left, and very short. Both colours occur, so that friend and enemy can be told
    // apart in the picture.
    const GameLog::Who own{"Messerschmitt_99", "Beaufighter", Color(0.5f, 0.77f, 1)},
        chinese{"西北风之夜的老飞行员们飞得很远呢", "Hurricane", Color(1, 0.5f, 0.4f)},
        arabic{"صقر_الصحراء_القدي", "Skyraider", Color(1, 0.5f, 0.4f)},
        wide{"WWWWWWWWWWWWWWWW", "Beaufighter", own.color}, brief{"Kit", "Fulmar", own.color};
    for (const auto& [name, screen] : {std::pair{"feed", Screen{1280, 720}}, {"feed_old", c_Old}}) {
        Window::SetSize(screen.width, screen.height);
        match.Run(3);
        auto* feed = FindComponent<UIPage_GameLog>();
        feed->AddNewLog({.killer = own, .killed = chinese});
        feed->AddNewLog({.killer = arabic, .killed = wide});
        // The player's own deed, which the feed is told to mark.
        feed->AddNewLog({.killer = brief, .killed = wide, .bOwn = true});
        // A crash has no killer, so the line has to do with one name.
        feed->AddNewLog({.kind = GameLog::Kind::AircraftCrashed, .killed = own});
        feed->AddNewLog({.killer = brief, .killed = {"Ironside", "Hurricane", chinese.color}});
        match.Run(60);
        // The 60 steps gave the lines time to appear but moved the aircraft.
        Fight(match);
        Save(match, name, screen);
    }
}
TEST_F(MatchPictures, BombSight) {
    WholeMatch match({.mode = "gm_annihilation", .hangar = {"b25c"}});
    match.Start();
    match.FlyAll();
    Fight(match);
    Save(match, "bomber", c_Wide);
    match.client().Fly_RequestZoom();
    match.Run(30);
    Save(match, "bomb_sight", c_Wide);
    Save(match, "bomb_sight_phone", c_Phone, InputDevice::Finger);
    // The picture before this left fingers as the device, so the buttons on the screen are the
    // ones being searched.
    for (const PushButton* button : FindComponents<PushButton>())
        EXPECT_NE(button->object().name(), "Fire") << "a trigger that would do nothing";

    // The bomb comes down where the mark was.
    Vector3 burst;
    // Read before the launch, as the point moves on with the aircraft.
    const Vector3 mark = match.aircraft(0)->GetComponent<Armaments>()->ComputeGenericDropPoint();
    Input::SetDevice(InputDevice::Keys);
    Input::SetAction("Gameplay/ArmamentLaunch", {1, 0});
    match.RunUntil([] { return FindComponent<Bomb>() != nullptr; }, 3);
    // Let go as soon as the first bomb is there, so that holding on doesn't drop more.
    Input::SetAction("Gameplay/ArmamentLaunch", {});
    ASSERT_TRUE(FindComponent<Bomb>());
    // The condition also takes notes: at each step it stores where the bomb was before it burst.
    // The object may be gone by the time the burst is noticed, so its last place in flight stands
    // for the burst.
    match.RunUntil([&] {
        const Bomb* bomb = FindComponent<Bomb>();
        if (bomb && !bomb->bExploded()) burst = bomb->transform().position();
        return !bomb || bomb->bExploded();
    });
    EXPECT_LT(Distance(mark, burst), 25);
}
TEST_F(MatchPictures, Waves) {
    WholeMatch match({.mode = "gm_totaldefense"});
    match.Start();
    match.FlyAll();
    // Waits for the announcement of a group, up to a limit of 60, so the picture has the warning
    // in it.
    match.RunUntil([&] { return IncomingWaves::Find(&match.mode(), 8).group != nullptr; }, 60);
    Save(match, "waves_come", c_Wide);
    // 1000 steps on, the wave is there and no longer announced.
    match.Run(50 * 20);
    Save(match, "waves", c_Wide);
}
TEST_F(MatchPictures, HotGunsWhileTheLastBulletsStrike) {
    WholeMatch match({.mode = "gm_totaldefense"});
    match.Start();
    match.FlyAll();
    match.RunUntil([&] { return IncomingWaves::Find(&match.mode(), 8).group != nullptr; }, 60);
    // Waits until the announcement has gone again, so that its words are not in the picture.
    match.RunUntil([&] { return !IncomingWaves::Find(&match.mode(), 8).group; }, 20); // "Wave 1 is coming"
    Gun::StateLogic hot;
    hot.overheat = 0.9f;
    hot.cooldownTimer = 3;
    hot.magazine = 100;
    // Sets the place and the heat together. It is called twice, because the steps between let the
    // aircraft fly on and the guns cool.
    auto burden = [&] {
        match.PutPlayer({-900, 420, -1500}, 30);
        for (const auto& mounted : match.aircraft(0)->GetComponent<Guns>()->machineGuns())
            mounted.gun->ApplyStateLogic(hot);
    };
    burden();
    match.Run(3);
    burden();
    // The player hits enemy 5. A single step follows, so the mark of the hit is still fresh in the
    // picture.
    match.Hit(5, 0, 0.1f);
    match.Run();
    Save(match, "hot_guns", c_Wide);
}
TEST_F(MatchPictures, CameraEffects) {
    WholeMatch match({});
    match.Start();
    match.FlyAll();
    // Three aircraft at 60 to 90 ahead, near enough that an outline around them covers a
    // measurable part.
    Arrange(match, {{{-14, 4, 60}, 40}, {{16, 9, 75}, 250}, {{-16, 6, 90}, 90}});
    ShowWidgets(false);
    Window::SetSize(c_Wide.width, c_Wide.height);
    // What each effect is compared with. The size was set before it, and the match doesn't run
    // again, so later differences come from the effects.
    const std::vector<uint8_t> plain = Draw();
    SceneObject& camera = Camera::main()->object();
    // The first number is the share of bytes that differ by more than 5. The second compares
    // neighbouring pixels, channel by channel, and divides by the same sum for the plain picture:
    // 1 is as sharp as before, and less is softer.
    auto change = [&](const char* i_Name) { // part of the bytes that differ, and how sharp the picture is
        const std::vector<uint8_t> now = Draw();
        DrawnTests::Save(fmt::format("out/gallery/match/{}.png", i_Name));
        double other = 0, edges = 0, edgesBefore = 0;
        // Starts at 3, as each byte is compared with the one three before it, the same channel of
        // the pixel to the left.
        for (size_t i = 3; i < now.size(); ++i) {
            other += std::abs(int(now[i]) - int(plain[i])) > 5;
            edges += std::abs(int(now[i]) - int(now[i - 3]));
            edgesBefore += std::abs(int(plain[i]) - int(plain[i - 3]));
        }
        return std::pair(other / double(now.size()), edges / edgesBefore);
    };
    auto* outline = camera.AddComponent<OutlineEffect>();
    outline->lineColor = {1, 0.6f, 0.1f, 1};
    outline->lineThickness = 2;
    EXPECT_LT(change("outlines").first, 0.0001) << "nobody is outlined";
    // Aircraft 1 and 2 are marked, part by part, and the third stays as it is.
    for (int i : {1, 2})
        for (auto* renderer : match.aircraft(i)->GetComponentsInChildren<MeshRenderer>())
            renderer->object().AddComponent<Outlined>();
    const auto [lines, sharp] = change("outlines");
    // The lower limit shows that lines are drawn at all, the upper one that they are lines and not
    // filled shapes.
    EXPECT_GT(lines, 0.0005);
    EXPECT_LT(lines, 0.02);
    // Removed first, so that the blur is measured without the outlines.
    Destroy(outline);
    camera.AddComponent<BlurEffect>();
    EXPECT_LT(change("blur").second, 0.5);
}
TEST_F(MatchPictures, OnTheWay) {
    WholeMatch match({.mode = "gm_koth", .battles = 5});
    // The match is not started in this test: the pages from before the flight are made and opened
    // by hand. The true includes hidden children, as the page is not open yet.
    auto* loading = Instantiate("startup/loading_pages")->GetComponentInChildren<UIPage_LoadingGame>(true);
    loading->PostCreated();
    loading->OpenImmediate();
    LoadingScreen::Prepare(true, "gm_koth");
    // Stops the progress at 0.4, so the picture has a bar that is partly full.
    LoadingScreen::Tell("loading_authenticating", 0.4f);
    loading->GetComponentInChildren<UIElement_HintViewer>(true)->SelectHintByCircularIndex(2); // it has a picture
    Save(match, "loading", c_Wide, InputDevice::Keys, false);
    Save(match, "loading_old", c_Old, InputDevice::Keys, false);
    Save(match, "loading_phone", c_Phone, InputDevice::Finger, false);
    // Takes its names and aircraft from the match's configuration, which is there without a start.
    ShowDown::Show(match.config());
    match.Run(80);
    Save(match, "show_down", c_Wide, InputDevice::Keys, false);
    Save(match, "show_down_old", c_Old, InputDevice::Keys, false);
    ShowDown::Hide();
    loading->CloseImmediate();
}
TEST_F(MatchPictures, WhoHoldsAllPointsWinsSoon) {
    WholeMatch match({.mode = "gm_koth", .language = SystemLanguage::German});
    match.Start();
    match.FlyAll();
    for (int player : {0, 5}) {
        // The event is fired directly with the team's name and 60 seconds, so nobody has to
        // capture the points. Player 0 stands for the own team and 5 for the enemy.
        match.mode().GetComponent<NetworkObject>()->FireEvent(NetworkObjectEventId::KOTH_WIN_TIMER_STARTED,
                                                              {match.player(player).team()->teamName(), 60.f});
        Quiet(match);
        Save(match, player == 0 ? "koth_own_victory" : "koth_enemy_victory", c_Wide);
        Save(match, player == 0 ? "koth_own_victory_old" : "koth_enemy_victory_old", c_Old);
    }
}
TEST_F(MatchPictures, ALargeTeamInTheLastMinute) {
    auto prepare = [](const Content&) {
        auto config =
            MatchPreSetup_GenerateMatchConfig({.gameModeId = "gm_dogfight", .teamSize = 16, .hangar = {"fumk2"}});
        // With 50 seconds in all, the match is in its last minute from the start.
        config->SetParameter("gm-dogfight_gameDuration", 50.f);
        return config;
    };
    WholeMatch match({.battles = 5, .prepare = prepare});
    ShowDown::Show(match.config());
    match.Run(80);
    Save(match, "show_down_large", c_Wide, InputDevice::Keys, false);
    ShowDown::Hide();
    match.Start();
    match.FlyAll();
    match.Run(200);
    // Two teams of 16 make 32 aircraft, and after 200 steps none may have fallen, for instance by
    // meeting another at the start.
    for (int i = 0; i < 32; ++i) EXPECT_TRUE(match.aircraft(i)) << i << " fell where he began";
    // The numbers 0 to 15 are the own team here, so 17 is an enemy whom the player hurts, and who
    // brings him down later.
    match.Hit(17, 0, 0.3f);
    match.Run();
    Save(match, "last_minute_damage", c_Wide);
    match.Hit(0, 17, 2);
    match.RunUntil([&] { return match.client().gameState() == GameState::Spectator; }, 20);
    match.Run(20);
    Save(match, "last_minute_watching", c_Wide, InputDevice::Keys, false);
}
TEST_F(MatchPictures, TargetsInABetterStateLeadInTheLastMinute) {
    auto prepare = [](const Content&) {
        auto config = MatchPreSetup_GenerateMatchConfig({.gameModeId = "gm_annihilation", .hangar = {"fumk2"}});
        config->SetParameter("gm-annihilation_gameDuration", 50.f);
        return config;
    };
    WholeMatch match({.language = SystemLanguage::German, .battles = 5, .prepare = prepare});
    match.Start();
    match.FlyAll();
    match.Run(200); // the first message has gone
    // The damage adds up over the rounds: first the enemy's targets lose 10, then the own ones 40,
    // so the lead passes from one side to the other.
    for (int wounded : {5, 0}) {
        const Team* team = match.player(wounded).team();
        for (Unit* unit : FindComponents<Unit>()) {
            const auto* member = unit->GetComponent<TeamComponent>();
            // The attacker is 5 - wounded, which gives 0 for 5 and 5 for 0, so the damage comes
            // from the other team each time.
            if (member && member->team() == team)
                unit->entityHealth()->AddDamage(
                    EntityHealthDamageSource::Of(match.aircraft(5 - wounded)),
                    EntityHealthUtils::BuildDamage("", wounded == 5 ? 10.f : 40.f, DamageType::Bullet));
        }
        Quiet(match);
        Save(match, wounded == 5 ? "targets_own_lead" : "targets_enemy_lead", c_Wide);
        Save(match, wounded == 5 ? "targets_own_lead_old" : "targets_enemy_lead_old", c_Old);
    }
}
TEST_F(MatchPictures, AHostMayShowTraitsAlone) {
    auto prepare = [](const Content&) {
        auto config = MatchPreSetup_GenerateMatchConfig({.gameModeId = "gm_dogfight", .hangar = {"fumk2", "i16t24"}});
        // The first competitor of the first team is the player, and his aircraft get a score and
        // traits chosen by the test.
        for (InGameAircraft& aircraft : config->m_TeamDescriptors[0].competitors[0].data.hangar.aircrafts) {
            aircraft.powerScore = 110;
            aircraft.traits = {{"guns", 3}, {"cool", 15}};
        }
        return config;
    };
    WholeMatch match({.prepare = prepare});
    ZoGamePlayFabManager::statisticsMain()->ParseStatistics(
        {{.name = "TotPlayedBattles", .value = 100}, {.name = "Exp", .value = 1000000}});
    // Switched off before the match starts, so that the hangar and the take-off are both drawn
    // with traits but without the comparison of power.
    GamePlayFab::Get<PTD_ClientSettings>()->gameSettings.bUsePowerFeaturing = false;
    match.Start();
    // All but the hangar's picture has to wait for FlyAll, since that page is shown before the
    // take-off.
    match.Run(60);
    Save(match, "hangar_power", c_Wide, InputDevice::Keys, false);
    match.FlyAll();
    match.Run(20);
    Save(match, "take_off_traits", c_Wide);
}
TEST_F(MatchPictures, AroundTheFlight) {
    WholeMatch match({.mode = "gm_dogfight", .language = SystemLanguage::German, .battles = 5});
    match.Start();
    match.Run(60);
    Save(match, "hangar", c_Wide, InputDevice::Keys, false);
    Save(match, "hangar_phone", c_Phone, InputDevice::Finger, false);
    match.FlyAll();
    match.Run(20);
    Save(match, "take_off", c_Wide);
    const SceneObject* power = FindComponent<UIPage_AircraftPowerFeaturing>()->object().Find("Root/Content");
    // Shown first, so that the check after the pause has something that could wrongly come back.
    EXPECT_TRUE(power->activeSelf());
    match.client().Fly_RequestPause(); // a page that closed meanwhile is not there again afterwards, empty
    match.Run(30);
    match.client().CancelPause();
    match.Run(30);
    EXPECT_FALSE(power->activeSelf());
    Fight(match);
    match.Hit(0, 8, 2);
    match.Run(30);
    Save(match, "death", c_Wide, InputDevice::Keys, false);
    // The picture of the death is taken, and the match is run until this state has passed, before
    // another aircraft is asked for.
    match.RunUntil([&] { return match.client().gameState() != GameState::AircraftDestroyed; }, 20);
    // The second aircraft of the hangar, as the index counts from 0.
    match.master().RequestAircraft(match.player(0), 1);
    match.RunUntil([&] { return match.client().gameState() == GameState::Fly; }, 20);
    // An attacker of -1 stands for nobody, since the water takes this aircraft. After this loss
    // the player watches.
    match.Hit(0, -1, 2, DamageType::Water);
    match.RunUntil([&] { return match.client().gameState() == GameState::Spectator; }, 20);
    match.Run(20);
    Save(match, "watching", c_Wide, InputDevice::Keys, false);
    // Aircraft 1 of the own team brings down the five enemies, which lets the match come to its
    // end without the player.
    for (int enemy = 5; enemy < 10; ++enemy) match.Hit(enemy, 1, 2);
    match.RunUntil([&] { return match.client().gameState() == GameState::End; }, 400);
    match.Run(60);
    Save(match, "results", c_Wide, InputDevice::Keys, false);
    Save(match, "results_old", c_Old, InputDevice::Keys, false);
}

} // namespace
} // namespace backend
