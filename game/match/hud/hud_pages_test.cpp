/*
 * Checks the pages over a match in two ways. Many tests call one function with plain numbers,
 * often from a table of cases close to the limit at which the answer turns, and need no open page.
 * Others put whole pages into a small match: HudWorld builds them, Open hands them the mode and
 * the aircraft to follow, Tick lets them read the world, Close ends them. Such a test changes
 * damage, teams or objects and looks at the pages after the next tick.
 */
#include "engine/render/camera.h"
#include "engine/render/render_texture.h"
#include "engine/ui/controls.h"
#include "engine/ui/stage.h"
#include "framework/ui/screens/dialog.h"
#include "framework/ui/screens/page_manager.h"
#include "game/common/game_options.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/teams.h"
#include "game/match/hud/around_flight.h"
#include "game/match/hud/device_look.h"
#include "game/match/hud/event_messages.h"
#include "game/match/hud/kill_feed.h"
#include "game/match/hud/match_top.h"
#include "game/match/hud/objectives_page.h"
#include "game/match/hud/pause_pages.h"
#include "game/match/hud/pilot_alarms.h"
#include "game/match/hud/predictions.h"
#include "game/match/hud/radar.h"
#include "game/match/hud/show_down.h"
#include "game/match/hud/sign_cover.h"
#include "game/match/hud/threats.h"
#include "game/match/hud/unit_markers.h"
#include "game/match/hud/warnings.h"
#include "game/match/rules/match_world.h"

namespace game {
namespace {

// The view runs from 0 to 1 with its middle at 0.5, so 0.75 gives (0.75 - 0.5) * 1920 = 480. What
// lies outside is pulled along the line to the middle until it meets the edge: 1.5 ends at 960.
// Exactly on the edge, at 1, is already outside. A thing straight behind has no direction, and
// goes to the lower edge.
TEST(ScreenPlace, WhatIsNotSeenLiesAtTheEdgeTowardsIt) {
    const Vector2 window(1920, 1080);
    struct {
        Vector3 seen, place;
        bool bInside;
    } cases[] = {
        {{0.75f, 0.5f, 10}, {480, 0, 0}, true},    {{1.5f, 0.5f, 10}, {960, 0, 0}, false},
        {{1, 0.5f, 10}, {960, 0, 0}, false},       {{0.5f, -3, 10}, {0, -540, 0}, false},
        {{0.75f, 0.5f, -10}, {-960, 0, 0}, false}, // behind, mirrored
        {{0.5f, 0.5f, -10}, {0, -540, 0}, false},
    };
    for (const auto& c : cases) {
        const ScreenPlace place = PlaceOnScreen(c.seen, window);
        EXPECT_EQ(place.bInside, c.bInside) << c.seen.x;
        EXPECT_NEAR(place.place.x, c.place.x, 0.1f) << c.seen.x;
        EXPECT_NEAR(place.place.y, c.place.y, 0.1f) << c.seen.x;
    }
}

// Grown by the margin of 26, the clock reaches from x -416 to 416 and down to y 334. A sign at x
// 500 is outside of that and stays; one at (200, 424) has to leave.
TEST(SignCover, WhatWouldLieUnderItMovesTowardsTheMiddle) {
    const Rect clock{-390, 360, 780, 90}, radar{-760, -410, 250, 250};
    EXPECT_EQ(SignCover::MoveOut(clock, {500, 420}, 26), Vector2(500, 420)) << "beside it";
    const Vector2 below = SignCover::MoveOut(clock, {200, 424}, 26);
    EXPECT_NEAR(below.y, 334, 0.1f);
    // It moves along its line to the middle, to about (157.5, 334), and so keeps its direction.
    EXPECT_NEAR(below.x / below.y, 200.f / 424, 1e-3f);
    const Vector2 out = SignCover::MoveOut(radar, {-770, -300}, 26);
    // The radar grown by 26 on each side measures 302; 301.9 leaves out the far rim, where a sign
    // may end.
    EXPECT_FALSE((Rect{-786, -436, 301.9f, 301.9f}.Contains(out)));
}
TEST(PilotAlarms, WhoPullsOutInTimeHearsNoMore) {
    const Vector3 dive{90, -90, 0}; // over the sea: there is no land in this test
    EXPECT_TRUE(UIPage_PilotAlarms::IsGroundAhead({0, 250, 0}, dive, {}, 3.5f));
    EXPECT_FALSE(UIPage_PilotAlarms::IsGroundAhead({0, 250, 0}, dive, {0, 45, 0}, 3.5f));
    EXPECT_FALSE(UIPage_PilotAlarms::IsGroundAhead({0, 40, 0}, {130, -3, 0}, {}, 3.5f)) << "low is no danger";
}
// It takes three things at once: a place behind, a nose towards the prey, and a distance within
// 450. Each failing case breaks just one of them.
TEST(PilotAlarms, OnlyWhoSitsBehindAndAimsIsOnTheTail) {
    TestWorld world;
    SceneObject *prey = SceneObject::Make("Prey"), *hunter = SceneObject::Make("Hunter");
    auto isOnTail = [&](const Vector3& i_Place, float i_Heading) {
        hunter->transform().SetPose(i_Place, Quaternion::Euler(0, i_Heading, 0));
        return UIPage_PilotAlarms::IsOnTail(prey->transform(), hunter->transform(), 450);
    };
    EXPECT_TRUE(isOnTail({20, 10, -250}, 0));
    EXPECT_FALSE(isOnTail({20, 10, -250}, 40)) << "he only crosses";
    EXPECT_FALSE(isOnTail({0, 0, 250}, 180)) << "he comes from ahead, and is seen";
    EXPECT_FALSE(isOnTail({0, 0, -600}, 0)) << "he is too far away";
}

// A range of 3500 is drawn on a radius of 100, so 1750 lands at 50. Past the range the spot stays
// on the rim, and beyond grows to 1 at 1.5 times the range: 4375 is 1.25 times, half of that way,
// hence 0.5.
TEST(Radar, TurnsWithTheAircraftAndKeepsTheFarAtItsRim) {
    struct {
        Vector2 offset;
        float heading;
        Vector2 place;
        float beyond;
    } cases[] = {
        {{0, 1750}, 0, {0, 50}, 0},   {{1750, 0}, 270, {0, 50}, 0}, // it flies to the east, and so has it ahead
        {{0, 1750}, 90, {50, 0}, 0},  {{0, 4375}, 0, {0, 100}, 0.5f},
        {{0, 90000}, 0, {0, 100}, 1}, {{0, 0}, 45, {0, 0}, 0},
    };
    for (const auto& c : cases) {
        const UIPage_Radar::Spot spot = UIPage_Radar::Place(c.offset, c.heading, 3500, 1.5f, 100);
        EXPECT_NEAR(spot.place.x, c.place.x, 0.01f) << c.heading;
        EXPECT_NEAR(spot.place.y, c.place.y, 0.01f) << c.heading;
        EXPECT_NEAR(spot.beyond, c.beyond, 0.01f);
    }
    TestWorld world;
    SceneObject* plane = SceneObject::Make("Plane");
    // This turns the plane's nose to +x, the east. Headings count the other way round, 360 - 90 =
    // 270, as Place expects in the table above.
    plane->transform().SetLocalRotation(Quaternion::Euler(0, 90, 0));
    EXPECT_NEAR(UIPage_Radar::HeadingOf(plane), 270, 0.01f);
}

// The smaller way wins. Turning round has its price, but a limited one: 400 behind counts for more
// than 900 ahead and for less than 2500 ahead.
TEST(Objectives, WhoIsAheadIsChasedBeforeWhoIsBehind) {
    TestWorld world;
    const Transform& own = SceneObject::Make("Own")->transform(); // it looks along +z
    auto way = [&](const Vector3& i_Enemy) { return UIPage_Objectives::WayTo(own, i_Enemy); };
    EXPECT_LT(way({0, 0, 900}), way({0, 0, -400}));
    EXPECT_LT(way({0, 0, -400}), way({0, 0, 2500}));
}

// The allowed miss falls from 40 at a distance of 200 to 10 at 800, so halfway, at 500, it is 25.
// Nearer or farther it is held at 40 or 10.
TEST(Leads, HowNearTheSightMustBeGoesByTheDistance) {
    auto locked = [](float i_Distance, float i_Off) {
        return UIPage_ObjectivePredictions::ComputeLockedFlag(i_Distance, {}, {i_Off, 0, 0}, {200, 800}, {40, 10});
    };
    EXPECT_TRUE(locked(500, 24.9f));
    EXPECT_FALSE(locked(500, 25.1f));
    EXPECT_TRUE(locked(50, 39));
    EXPECT_FALSE(locked(5000, 11));
}

// Height takes no part: 100 upwards leaves the angle at 90. Straight behind may be 180 or -180, so
// only the size is compared.
TEST(Threats, TheirAngleGrowsToTheRight) {
    auto angle = [](Vector3 i_Ahead, Vector3 i_Offset) {
        return UIPage_ThreatMarkers::AngleTo(i_Ahead, i_Offset) * c_RadToDeg;
    };
    EXPECT_NEAR(angle({0, 0, 1}, {5, 100, 0}), 90, 0.01f);
    EXPECT_NEAR(angle({1, 0, 0}, {0, 0, 5}), -90, 0.01f);
    EXPECT_NEAR(std::fabs(angle({0, 0, 1}, {0, 0, -5})), 180, 0.01f);
}

// The first number is the time left, the second the length of the match. A warning starts when its
// time is reached, at 120 and not at 121, and needs a match that was longer than that.
TEST(MatchTop, PointsAndTimeWarnWhenTheyMust) {
    using Warning = UIPage_Timer::Warning;
    EXPECT_EQ(UIPage_Timer::WarningAt(121, 300), Warning::None);
    EXPECT_EQ(UIPage_Timer::WarningAt(120, 300), Warning::TwoMinutes);
    EXPECT_EQ(UIPage_Timer::WarningAt(110, 120), Warning::None); // it was never longer
    EXPECT_EQ(UIPage_Timer::WarningAt(60, 300), Warning::OneMinute);
    EXPECT_EQ(UIPage_Timer::WarningAt(10, 300), Warning::TenSeconds);
    EXPECT_EQ(UIPage_Timer::WarningAt(0, 0), Warning::None); // it is not set up yet, and all warnings are to come
    // The gap between the two numbers decides: 2 blinks normally, 1 fast, and 4 not at all.
    EXPECT_EQ(UIPage_Objectives_Strip::BlinkOf(3, 1), BlinkMode::Normal);
    EXPECT_EQ(UIPage_Objectives_Strip::BlinkOf(3, 2), BlinkMode::HighSpeed);
    EXPECT_EQ(UIPage_Objectives_Strip::BlinkOf(5, 1), BlinkMode::None);
}

// Times add up from row to row. The loss comes at 1 s and replaces the lesser message; it is still
// read at 3.5 s and gone at 4.1 s, so it lasts between 2.5 and 3.1 s. What was offered at 2 s does
// not come up afterwards.
TEST(EventMessages, TheMoreImportantOneIsRead) {
    struct Step {
        float time; // s that pass before
        std::string_view key;
        std::string read; // afterwards, in the large line
    };
    const Step script[] = {
        {0, "hud_message_objective_almost_lost", "hud_message_objective_almost_lost"},
        {1, "hud_message_objective_lost", "hud_message_objective_lost"},
        {1, "hud_message_objective_almost_conquered", "hud_message_objective_lost"}, // dropped for good
        {1.5f, "", "hud_message_objective_lost"},
        {0.6f, "", ""},
        {0, "hud_message_wave_incoming", "hud_message_wave_incoming"},
        {0, "a_mode_of_its_own", "a_mode_of_its_own"},
    };
    EventMessageSlots slots;
    for (const Step& step : script) {
        slots.Step(step.time);
        if (!step.key.empty()) slots.Offer(EventMessageSlots::Find(step.key), std::string(step.key));
        EXPECT_EQ(slots.slot(false).text, step.read) << step.key;
    }
    slots.Offer(EventMessageSlots::Find("gun"), "Aircraft hit");
    EXPECT_EQ(slots.slot(true).text, "Aircraft hit");
    EXPECT_EQ(slots.slot(false).text, "a_mode_of_its_own");
}
// The side is the one that lost aircraft. Of 7, 4 is the first count past half and 6 leaves one to
// go. The same count is good news or bad, depending on whose loss it is.
TEST(EventMessages, ALostAircraftIsToldWhenItMeansSomething) {
    auto message = [](Side i_Side, int i_Lost) { return UIPage_EventMessage::KillMessage(i_Side, i_Lost, 7); };
    EXPECT_EQ(message(Side::Enemy, 3), "");
    EXPECT_EQ(message(Side::Enemy, 4), "hud_message_dogfight_half_kills_reached");
    EXPECT_EQ(message(Side::Own, 4), "hud_message_dogfight_half_kills_reached_opponents");
    EXPECT_EQ(message(Side::Enemy, 6), "hud_message_dogfight_almost_win");
    EXPECT_EQ(message(Side::Own, 6), "hud_message_dogfight_almost_lost");
}

// The counts may hold one gun twice, so their sum does not tell whether all are blocked. bAny
// does: with it set, some gun can still fire.
TEST(Warnings, GunsWarnOnlyWhenNoneCanFire) {
    using Readiness = Guns::Readiness;
    auto warning = [](Readiness i_Guns) { return UIPage_Warnings::GunWarning(i_Guns); };
    EXPECT_EQ(warning({.inRange = 2, .reloading = 1, .coolingDown = 1, .bAny = true}),
              FlightWarning::None); // one gun, twice
    // Here both guns have to wait, and the shorter wait is named: reloading takes 2, cooling 5.
    EXPECT_EQ(warning({.inRange = 2, .reloading = 1, .coolingDown = 1, .minReloadTime = 2, .minCooldownTime = 5}),
              FlightWarning::GunReload);
    EXPECT_EQ(warning({.inRange = 1, .coolingDown = 1, .minCooldownTime = 5}), FlightWarning::GunOverheat);
    EXPECT_EQ(warning({}), FlightWarning::None);
}
// The limits are 6300 sideways and 4500 in height. Beyond the first one the direction of flight
// decides, and only outwards warns.
TEST(Warnings, WhoTurnsBackIsNotWarned) {
    const UIPage_Warnings::Bounds bounds{6300, 4500};
    EXPECT_EQ(UIPage_Warnings::PlaceWarning({6400, 0, 0}, {1, 0, 0}, bounds), FlightWarning::OutOfBounds);
    EXPECT_EQ(UIPage_Warnings::PlaceWarning({6400, 0, 0}, {-1, 0, 0}, bounds), FlightWarning::None);
    EXPECT_EQ(UIPage_Warnings::PlaceWarning({0, 4600, 0}, {-1, 0, 0}, bounds), FlightWarning::TooHigh);
}

// All pages of a match, with whatever is there for them to read.
struct HudWorld : MatchWorld {
    SceneObject* hud;
    // Collected with true, so pages that start hidden are in it too. The pointers lead into hud
    // and hold only while it lives.
    std::vector<MatchPage*> pages;
    HudWorld() : MatchWorld("Dogfight", {.teamSize = 2, .lives = 3}) {
        GameOptions::InitializeMain();
        hud = Instantiate("ui/match/common");
        for (MatchPage* page : hud->GetComponentsInChildren<MatchPage>(true)) {
            page->PostCreated();
            pages.push_back(page);
        }
    }
    // Mode and aircraft go in before the page opens, so that it finds them while opening. Either
    // may be null.
    void Open(SceneObject* i_Aircraft) {
        for (MatchPage* page : pages) {
            page->SetGameMode(mode);
            page->SetReferenceGo(i_Aircraft);
            page->OpenImmediate();
        }
    }
    // A page has both its Tick and its LateTick before the next page's turn. The world runs last,
    // so the pages see its changes one Tick later.
    void Tick() {
        for (MatchPage* page : pages) {
            page->Tick();
            page->LateTick();
        }
        Run();
    }
    void Close() {
        for (MatchPage* page : pages) page->CloseImmediate();
    }
};

// Open passes on the world's mode, so that is taken out first, and the pages get neither mode nor
// aircraft. It is back in place before the world is torn down.
TEST(HudPages, AnEmptyMatchHarmsNone) {
    HudWorld world;
    GameMode* mode = std::exchange(world.mode, nullptr);
    world.Open(nullptr);
    for (int i = 0; i < 3; ++i) world.Tick();
    world.Close();
    world.mode = mode;
}
TEST(HudPages, AFightThatLosesItsMembersGoesOn) {
    HudWorld world;
    SceneObject* lens = SceneObject::Make("Lens");
    lens->SetTag("MainCamera");
    lens->AddComponent<Camera>()->farPlane = 20000;
    world.Start();
    // Players are numbered team by team: with two in each, 0 and 1 fly together, and 2 and 3
    // against them.
    SceneObject* own = world.Launch(0);
    SceneObject* enemy = world.Launch(2);
    ASSERT_TRUE(own && enemy);
    world.Open(own);
    world.Tick();
    auto* feed = world.hud->GetComponentInChildren<UIPage_GameLog>(true);
    auto* threats = world.hud->GetComponentInChildren<UIPage_ThreatMarkers>(true);

    // Ids must differ: 950 stays clear of 900 + i as long as c_NumMakers is below 49.
    auto shooter = [](int i_Id) {
        SceneObject* made = SceneObject::Make("Shooter");
        made->AddComponent<NetworkObject>()->SetNetworkObjectId(i_Id);
        return made;
    };
    // i_Part is a share of the full health: 0.25 wounds, 2 kills at once, and the many hits of
    // 0.01 leave the followed aircraft alive. The tick lets the pages notice each hit before the
    // next.
    auto hitBy = [&](EntityHealth& i_Health, SceneObject* i_Shooter, float i_Part) {
        i_Health.AddDamage(EntityHealthDamageSource::Of(i_Shooter),
                           EntityHealthUtils::BuildDamage("", i_Health.totalHealth() * i_Part, DamageType::Bullet));
        world.Tick();
    };
    auto* health = own->GetComponent<EntityHealth>();
    hitBy(*health, enemy, 0.25f);
    EXPECT_EQ(threats->shownCount(), 1);
    SceneObject* gun = shooter(950); // of no place that is fought about
    gun->AddComponent<Unit>();
    feed->CloseImmediate(); // the menu hides it
    hitBy(*world.Launch(1)->GetComponent<EntityHealth>(), gun, 2);
    feed->OpenImmediate();
    EXPECT_EQ(feed->lineCount(), 1) << "who fell meanwhile is listed, too";
    // The line must carry a mark that is really seen, though the gun belongs to no place.
    bool bMark = false;
    for (auto* pin : feed->GetComponentsInChildren<UIElement_ObjectiveBase>())
        bMark |= pin->object().activeInHierarchy();
    EXPECT_TRUE(bMark) << "it says from where he was shot down";
    Destroy(enemy);
    // More shooters than there are arcs, and all of them gone: each fades, and is free again.
    for (int i = 0; i < UIPage_ThreatMarkers::c_NumMakers + 2; ++i) {
        SceneObject* gone = shooter(900 + i);
        hitBy(*health, gone, 0.01f);
        Destroy(gone);
    }
    // There were two shooters more than arcs; the count stops at the number of arcs.
    EXPECT_EQ(threats->shownCount(), UIPage_ThreatMarkers::c_NumMakers);
    for (int i = 0; i < 400; ++i) world.Tick();
    EXPECT_EQ(threats->shownCount(), 0);
    EXPECT_EQ(feed->lineCount(), 0);
    // The pages still follow this aircraft, and have to get through two ticks and a Close without
    // it.
    Destroy(own);
    world.Tick();
    world.Tick();
    world.Close();
}
TEST(HudPages, OnTheGroundAllButOnesOwnAreMarked) { // who holds a place for nobody has to be shot at, too
    HudWorld world;
    RenderTexture picture(1600, 900);
    SceneObject* lens = SceneObject::Make("Lens");
    lens->SetTag("MainCamera");
    lens->AddComponent<Camera>()->target = &picture;
    world.Start();
    SceneObject* own = world.Launch(0);
    ASSERT_TRUE(own);
    const std::string team = own->GetComponent<TeamComponent>()->teamName();
    SceneObject* made = SceneObject::Make("Unit");
    made->transform().SetLocalPosition({0, 0, 500});
    auto* member = made->AddComponent<TeamComponent>();
    made->AddComponent<Unit>();
    world.Open(own);
    // Held by nobody, by the own team, by another: 1, 0 and 1 markers. The unit stays the same, so
    // its marker has to go and come back, each time within one tick.
    for (const std::string& holder : {std::string(), team, std::string("Somebody")}) {
        member->SetTeam(holder);
        world.Tick();
        EXPECT_EQ(world.hud->GetComponentsInChildren<UIElement_UnitMarker>().size(), holder == team ? 0u : 1u)
            << holder;
    }
    world.Close();
}
TEST(HudPages, WhoWatchesAnEnemySeesWhoIsAgainstHim) {
    struct Page : HudPage {
        using HudPage::IsAgainstFollowed;
    };
    HudWorld world;
    world.Start();
    SceneObject *own = world.Launch(0), *enemy = world.Launch(2), *wingman = world.Launch(3);
    ASSERT_TRUE(own && enemy && wingman);
    auto* page = SceneObject::Make("Page")->AddComponent<Page>();
    page->SetGameMode(world.mode);
    // The player's team stays the same in both rounds, and only the followed aircraft changes.
    // When that is the enemy, the own aircraft is against him and his wingman, number 3, is not.
    page->SetReferenceTeam(world.player(0).team());
    for (SceneObject* followed : {own, enemy}) {
        page->SetReferenceGo(followed);
        EXPECT_EQ(page->IsAgainstFollowed(*own), followed == enemy);
        EXPECT_EQ(page->IsAgainstFollowed(*wingman), followed == own);
    }
}
TEST(HudPages, WhoWatchesNobodySeesNoInstruments) {
    HudWorld world;
    world.Start();
    SceneObject* aircraft = world.Launch(0);
    for (SceneObject* followed : {aircraft, static_cast<SceneObject*>(nullptr)}) {
        // The pointer only tells the lambda which page is meant and is not read, so null will do.
        auto isSeen = [&]<class Page>(Page*) {
            auto* page = world.hud->GetComponentInChildren<Page>(true);
            page->SetReferenceGo(followed);
            return page->IsSeen(GameState::Spectator, false);
        };
        EXPECT_EQ(isSeen(static_cast<UIPage_Radar*>(nullptr)), followed != nullptr);
        EXPECT_TRUE(isSeen(static_cast<UIPage_Spectator*>(nullptr))) << "he may leave";
        EXPECT_TRUE(isSeen(static_cast<UIPage_TeamScores*>(nullptr)));
        EXPECT_TRUE(isSeen(static_cast<UIPage_InGamePause*>(nullptr))) << "Escape opens the menu all the same";
    }
}
// The first click falls beside the buttons, the second on Stay a few frames later, and neither may
// close the dialog. After 30 more frames the same button answers.
TEST(MatchDialog, TheSecondOfTwoQuickClicksAnswersNothing) {
    TestWorld world;
    auto* dialogs = Instantiate("ui/match/dialog")->GetComponent<UIDialogManager>();
    world.Run(2);
    int answers = 0;
    UIDialogConfig leave{.title = "?", .bUseLocalizations = false};
    leave.AddOption("Stay", UIGameDialogOptionStyles::Cancel, true, [&] { ++answers; });
    dialogs->RequestDialog(leave);
    auto click = [&](const char* i_Part) {
        world.Run();
        dialogs->object().Find(i_Part)->GetComponent<PushButton>()->OnClick();
        world.Run(2);
    };
    // The button's object carries the number and text of its option, so another text than Stay
    // needs another path.
    const char *beside = "Dialog/Root/Background", *stay = "Dialog/Root/Body/Buttons/Grid/Option_0 (Stay)";
    click(beside);
    click(stay);
    EXPECT_TRUE(dialogs->IsDialogOpened());
    EXPECT_EQ(answers, 0);
    world.Run(30);
    click(stay);
    EXPECT_FALSE(dialogs->IsDialogOpened());
    EXPECT_EQ(answers, 1);
}
TEST(Threats, AShotIsSeenForItsWholeTime) { // also while he who fired goes on aiming
    TestWorld world;
    auto* marker = Instantiate("ui/match/threats")->GetComponentInChildren<UIElement_ThreatMarker>(true);
    const Visual* arc = marker->object().Find("Turned/Arc/Fill")->GetComponent<Visual>();
    marker->Clear();
    // Each tenth repeats the calls for one who goes on aiming; they must not cut the highlight
    // short.
    auto run = [&](int i_Tenths) {
        for (int i = 0; i < i_Tenths; ++i) {
            marker->SetVisible(true);
            marker->SetThreatType(UIElement_ThreatMarker::ThreatType::Aircraft);
            marker->Step(0.1f);
        }
        return arc->color();
    };
    const Color calm = run(10);
    marker->Highlight("Somebody");
    const Color firing = run(15);
    EXPECT_NE(firing, calm);
    // This is 1.8 s after the shot, with the colour unchanged since 1.5 s; at 4.8 s it has to be
    // calm again.
    EXPECT_EQ(run(3), firing);
    EXPECT_EQ(run(30), calm);
}
// The first slot takes up to five, the second what is left: 7 becomes 5 and 2.
TEST(MatchTop, FiveVictoriesMakeABundle) {
    const char* expected[][2] = {{"", ""}, {"icon tally1", ""}, {"icon tally5", ""}, {"icon tally5", "icon tally2"}};
    const int counts[] = {0, 1, 5, 7};
    for (int i = 0; i < 4; ++i)
        for (int slot : {0, 1})
            EXPECT_EQ(UIPage_KillCounters::ShapeOf(counts[i], slot), expected[i][slot]) << counts[i];
}
// Row i is shifted by (4 / 2 - i) * 35, from 70 down to -35, and the other side by the same with
// its sign turned. In row 2 that is 0 against -0, which compare as equal.
TEST(ShowDown, TheColumnsLeanAgainstEachOther) {
    const float own[] = {70, 35, 0, -35};
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(UIPage_TeamsShowDown::OffsetOf(i, 4, true, 35), own[i]);
        EXPECT_EQ(UIPage_TeamsShowDown::OffsetOf(i, 4, false, 35), -own[i]);
    }
}

TEST(DeviceLook, KeysAreNamedForWhatThePlayerHolds) {
    TestWorld world;
    EXPECT_EQ(KeyName::Of("Gameplay/WEP", -1, InputDevice::Keys), "E");
    EXPECT_EQ(KeyName::Of("Gameplay/Roll", -1, InputDevice::Pad), "B");
    EXPECT_EQ(KeyName::Of("Gameplay/Roll", -1, InputDevice::Finger), "");
}

} // namespace
} // namespace game
