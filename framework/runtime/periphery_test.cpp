/*
 * Tests the smaller services around the game, one after the other: jobs, delayed instantiation,
 * addresses and downloads, the picture cache, text tables, settings files, shell commands, events,
 * state machines, the debug display and the game settings. Those that need frames build a
 * TestWorld, start something and run a few frames before they look at the result. Callbacks write
 * into local variables, so the order in which things were told can be compared as one text. Global
 * overrides such as the clock and the web route are taken back at the end of their tests.
 */
#include "engine/files/files.h"
#include "engine/render/texture.h"
#include "engine/web/web.h"
#include "framework/runtime/async_instantiator.h"
#include "framework/runtime/command.h"
#include "framework/runtime/coroutine_jobs.h"
#include "framework/runtime/debug_gui.h"
#include "framework/runtime/game_settings.h"
#include "framework/runtime/ini.h"
#include "framework/runtime/messenger.h"
#include "framework/runtime/static_configuration.h"
#include "framework/runtime/text_tables.h"
#include "framework/runtime/transition_fsm.h"
#include "framework/runtime/url_dispatcher.h"

#include <gtest/gtest.h>

namespace framework {
namespace {

// Counts first and compares afterwards: with a count of 3 it waits at 1 and at 2 and ends at 3, so
// it needs two waits. The counter belongs to the caller and must outlive the routine.
Routine Steps(int* io_Steps, int i_Count) {
    while (++*io_Steps < i_Count) co_await NextFrame{};
}

TEST(CoroutineJobs, TellWhatBecomesOfThem) {
    TestWorld world;
    int steps = 0;
    std::string told;
    auto job = CoroutineJob::Create(Steps(&steps, 3));
    job->OnJobStarted.Subscribe([&] { told += "started "; });
    job->OnJobEnded.Subscribe([&] { told += "ended "; });
    job->OnJobCompleted.Subscribe([&] { told += "completed "; });
    job->OnJobKilled.Subscribe([&] { told += "killed "; });
    auto* runner = CoroutineJobManager::Instance().GetDefaultPersistentRunner();
    job->Start(runner);
    EXPECT_EQ(steps, 0); // the first step comes a frame later
    EXPECT_EQ(runner->runningJobs(), 1);
    // A paused job still counts as running for its runner, but takes no step in the three frames
    // that follow.
    job->Pause();
    world.Run(3);
    EXPECT_EQ(steps, 0);
    job->Unpause();
    world.Run(6);
    // On a normal finish the end is told before the completion.
    EXPECT_EQ(told, "started ended completed ");
    EXPECT_EQ(runner->runningJobs(), 0);

    told.clear();
    // The assignment yields the variable itself, so this resets the counter and passes its address
    // at once.
    auto other = CoroutineJob::Start(Steps(&(steps = 0), 100), runner);
    other->OnJobEnded.Subscribe([&] { told += "ended "; });
    other->OnJobKilled.Subscribe([&] { told += "killed "; });
    world.Run(2);
    other->Kill();
    world.Run(2);
    // A killed job tells of the kill first and of the end after it, the other way round than with
    // a completion, and says nothing more in later frames.
    EXPECT_EQ(told, "killed ended ");
}
TEST(CoroutineJobs, KilledAndStartedAnewItRunsOnce) {
    TestWorld world;
    LogCapture log;
    std::string told;
    int steps = 0;
    auto job = CoroutineJob::Create(Steps(&steps, 100));
    job->OnJobStarted.Subscribe([&] { told += "started "; });
    job->OnJobEnded.Subscribe([&] { told += "ended "; });
    job->OnJobCompleted.Subscribe([&] { told += "completed "; });
    auto* runner = CoroutineJobManager::Instance().GetDefaultPersistentRunner();
    job->Start(runner);
    world.Run(3);
    job->Kill();
    job->Start(runner);
    // No frame has run since the kill, so both the end and the new start are told within the calls
    // themselves. A kill is no completion, which is why that word is absent.
    EXPECT_EQ(told, "started ended started ");
    const int before = steps;
    world.Run(10);
    // One routine takes at most one step a frame. If the killed one were still going beside the
    // new one, ten frames could add 20.
    EXPECT_LE(steps, before + 10);
    EXPECT_EQ(runner->runningJobs(), 1);

    auto failing = CoroutineJob::Start(
        []() -> Routine {
            co_await NextFrame{};
            // An error in a routine ends its own job and goes to the log; it does not leave
            // world.Run, and the job started earlier keeps running.
            throw std::runtime_error("no more");
        }(),
        runner);
    world.Run(3);
    EXPECT_FALSE(failing->Running());
    EXPECT_EQ(runner->runningJobs(), 1);
    EXPECT_TRUE(log.Contains("no more"));
}

TEST(CoroutineJobs, ARunnerThatWentWithItsSceneIsMadeAnew) {
    TestWorld world;
    auto& manager = CoroutineJobManager::Instance();
    auto* runner = manager.GetDefaultVolatileRunner();
    Destroy(&runner->object());
    world.Run();
    // Asking whether the runner exists must not create it, so this comes before the getter, which
    // does.
    EXPECT_FALSE(manager.RunnerExists("default_volatile"));
    EXPECT_NE(manager.GetDefaultVolatileRunner(), nullptr);
}

TEST(AsyncInstantiator, AnswersLaterAndOnce) {
    TestWorld world;
    auto* self = QAsyncObjectInstantiator::instance();
    SceneObject* original = SceneObject::Make("Thing");
    int made = 0, cancelled = 0;
    // A request without an original gets no number: the first real one below still receives 0. If
    // the callback is called at all, it is with null.
    EXPECT_EQ(self->Make(nullptr, [&](SceneObject* o) { EXPECT_EQ(o, nullptr); }), -1);
    EXPECT_EQ(self->Make(original, [&](SceneObject* o) { made += o != nullptr; }), 0);
    int second = self->Make(original, [&](SceneObject*) { ++cancelled; });
    self->CancelRequest(second);
    // Nothing is handed over within Make itself, so the caller can store the number or cancel
    // before any answer comes.
    EXPECT_EQ(made, 0);
    world.Run(4);
    EXPECT_EQ(made, 1);
    // A cancelled request stays silent; it does not answer with null.
    EXPECT_EQ(cancelled, 0);
    EXPECT_EQ(self->requestCount(), 0);
}

TEST(StaticConfiguration, Addresses) {
    // Fixes the clock, because the current day is part of each address and the expected texts
    // would differ from day to day.
    Clock::utcTicksOverride = [] { return DateTime(2026, 12, 18).ticks(); };
    using namespace RemoteStaticConf;
    std::string base = StorageBaseURL(), tail = "?bn=1.0.0&date=20261218";
    EXPECT_EQ(GetTitleDataFileUrl(12, 3), base + "TitleData" + tail + "&tdversion=12.3");
    // With an environment the version moves from the query into the file name, so tdversion is
    // gone.
    EXPECT_EQ(GetTitleDataFileUrl(12, 3, "dev", "1.2"), base + "VirtualEnvs/dev/TitleData.1.2" + tail);
    EXPECT_EQ(BuildPath("/etc/passwd"), base + "etc/passwd" + tail); // stays below the base
    EXPECT_EQ(GetRemoteAssetUrl("a", ""), "");
    Clock::utcTicksOverride = nullptr;
}

TEST(Downloads, ComeFromALocalFolder) {
    TestWorld world;
    std::string folder = Files::Join(Files::cache(), "route_test"), text, error;
    Files::Write(Files::Join(folder, "news/today.txt"), "hello");
    // Requests that begin with this prefix are answered from the folder. The query is no part of
    // the file name: today.txt?x=1 reads today.txt.
    Web::Route("https://test.invalid/", folder);
    int64_t code = 0;
    DownloadHelper::DownloadTextDataFile(
        "https://test.invalid/news/today.txt?x=1", [&](const std::string& t) { text = t; }, nullptr);
    LogCapture log;
    // A path that climbs out of the folder is answered like a missing file, with 404 and an error
    // text. The code starts at 0, so the check also shows that the callback ran.
    DownloadHelper::DownloadTextDataFile("https://test.invalid/../secret", nullptr,
                                         [&](int64_t c, const std::string& e) {
                                             code = c;
                                             error = e;
                                         });
    world.Run(5);
    EXPECT_EQ(text, "hello");
    EXPECT_EQ(code, 404);
    EXPECT_FALSE(error.empty());

    // A picture that is none calls back with none, and is not kept.
    auto* dispatcher = ZoURLDispatcher::instance();
    int answers = 0;
    auto ask = [&] {
        // Only an empty texture raises the count. The file holds plain text, so no picture can
        // come of it.
        dispatcher->TextureCall(
            "https://test.invalid/news/today.txt", [&](Ref<Texture> t) { answers += !t; }, nullptr, "a");
    };
    ask();
    ask();
    // Both requests carry the same id and one cancel takes back one of them, which leaves a single
    // answer.
    dispatcher->CancelCall("a", false);
    world.Run(5);
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(dispatcher->pendingCallCount(), 0);
    Web::Route("https://test.invalid/", "");
    Files::DeleteTree(folder);
}

TEST(UrlCache, KeepsWhatIsOldButStillShown) {
    // Static, since a class inside a function cannot use the function's ordinary local variables.
    static int s_Gone = 0;
    struct Picture : Tracked {
        ~Picture() override { ++s_Gone; }
    };
    ZoCache<Picture> cache;
    for (const char* url : {"shown", "forgotten"})
        cache.AddCachedElement({DateTime(2026, 12, 18), url, {}, std::make_unique<Picture>()});
    Ref<Picture> shown = cache.GetCachedElement("shown");
    // Both pictures are older than the limit and leave the count, but only the one without a
    // reference is destroyed. The other must live on while something shows it.
    cache.ClearBefore(DateTime(2026, 12, 19));
    EXPECT_EQ(cache.cachedElementCount(), 0);
    EXPECT_TRUE(shown && s_Gone == 1);
    shown = nullptr;
    // The cache still owns the picture it spared, and frees it on the first clearing after the
    // last reference is gone.
    cache.ClearBefore(DateTime(2026, 12, 19));
    EXPECT_EQ(s_Gone, 2);
}

TEST(Csv, QuotesCommentsAndLanguages) {
    // Five lines follow the header, counting the blank ones, but only hello and bye make rows: a
    // line without a tag is skipped. The quotes protect the comma, and the backslash before "you"
    // is dropped.
    auto rows = ZoCSVReader::Read("TAG,en,#note,it\nhello,\"Hello, \\you\",x,Ciao\r\n\n,skipped\nbye,Bye");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0]["en"], "Hello, you");
    // A line that is too short leaves the missing language out instead of storing an empty text.
    EXPECT_EQ(rows[1].count("it"), 0u);
    // Sorted by name, "en" would stand at place 1; finding "it" there shows that the header's
    // order is kept.
    EXPECT_EQ(ZoCSVReader::Read("TAG,it,en\nx,1,2")[0].at(1).first, "it") << "languages keep their order";
}

TEST(Ini, KeepsLinesAndComments) {
    struct Case {
        const char *section, *key, *value, *expected;
    };
    const std::string text = "[A]\n; note\nx=1\n\n[B]\ny=2\n";
    // The three cases are a known key, changed in place; a new key, put after the last one of its
    // section and before the blank line; and a new section, added at the end behind a blank line.
    for (const Case& c : {Case{"A", "x", "9", "[A]\n; note\nx=9\n\n[B]\ny=2\n"},
                          Case{"A", "z", "5", "[A]\n; note\nx=1\nz=5\n\n[B]\ny=2\n"},
                          Case{"C", "w", "1", "[A]\n; note\nx=1\n\n[B]\ny=2\n\n[C]\nw=1\n"}}) {
        ZoIniParser parser;
        parser.Initialize(text, true);
        parser.WriteValue(c.section, c.key, c.value);
        EXPECT_EQ(parser.iniString(), c.expected);
    }
    ZoIniParser parser;
    // The second [A] is ignored as a whole, so y does not exist and x keeps its first value.
    parser.OpenFromString("[A]\nx = 1\n[A]\ny=2\nx=3\n[N]\na=12.0\nb=1,000\nc=(5)\nd=12.5\ne=TRUE\nf=yes");
    EXPECT_EQ(parser.ReadValue("A", "x", ""), "1");
    EXPECT_FALSE(parser.IsKeyExists("A", "y"));
    // Read as whole numbers, 12.0 gives 12, 1,000 gives 1000 and (5) gives -5 as in bookkeeping.
    // 12.5 is not whole, so the default 7 comes back.
    for (auto [key, want] : {std::pair{"a", 12}, {"b", 1000}, {"c", -5}, {"d", 7}})
        EXPECT_EQ(parser.ReadIntValue("N", key, 7), want) << key;
    EXPECT_TRUE(parser.ReadBoolValue("N", "e", false));
    // Unlike TRUE in any case of letters, "yes" is no word for true here.
    EXPECT_FALSE(parser.ReadBoolValue("N", "f", false));
    // Written as it is, this value would open a section of its own in the file, so line breaks are
    // refused.
    EXPECT_THROW(parser.WriteValue("A", "x", "1\n[B]\ny=0"), ArgumentError);
    LogCapture silent;
    parser.Open("/"); // there, and not to be read
    EXPECT_TRUE(parser.error());
    parser.OpenFromString("[N]\na=1");
    parser.SectionDelete("N");
    parser.Close();
    std::string persistent = Files::persistentData(), resource = "[A]\nq=1\n";
    parser.OpenResource("settings.ini", &resource);
    // The content comes from the given text, yet the name points into the persistent folder.
    EXPECT_EQ(parser.FileName(), Files::Join(persistent, "settings.ini"));
}

TEST(Cmd, QuotesLimitsAndEnvironment) {
    // The shell sees printf with two arguments and repeats the format for each, hence two lines.
    // The inner quotes must arrive as part of the text.
    EXPECT_EQ(ZoCmd::Execute("printf '%s\\n' \"a \\\"b\\\"\" 'c'"), "a \"b\"\nc\n");
    EXPECT_EQ(ZoCmd::Execute({"echo $HOME", {{"HOME", "/there"}}}, 0), "/there\n");
    LogCapture log;
    // The sleep outlasts the limit of 1. What was printed until then is still returned, and one
    // warning tells of the cut.
    EXPECT_EQ(ZoCmd::Execute({"echo first; sleep 30", {}}, 1.f), "first\n");
    EXPECT_EQ(log.Count(LogType::Warning), 1);
    // Arguments reach the program as they are: the space does not split the second one, and $HOME
    // is not replaced, unlike in a command line.
    EXPECT_EQ(ZoCmd::ExecuteCustomScript("printf", {"<%s>", "a \"b\"", "$HOME"}, 0), "<a \"b\"><$HOME>");
    EXPECT_THROW(ZoCmd::ExecuteCustomScript("no-such-program", {}, 0), std::runtime_error);
}

TEST(Messenger, OneSignatureForEachEvent) {
    int sum = 0;
    // Kept in a variable because removal compares callbacks and needs the same one again.
    Callback<int> add([&](int i) { sum += i; });
    ZoMessenger::AddListener("score", add);
    EXPECT_THROW(ZoMessenger::AddListener("score", Callback<>([] {})), ZoMessenger::ListenerException);
    ZoMessenger::Broadcast("score", 4);
    EXPECT_THROW(ZoMessenger::Broadcast("score"), ZoMessenger::BroadcastException);
    ZoMessenger::RemoveListener("score", add);
    // The first removal emptied the list and with it the event, so the second fails for an unknown
    // name, not for a wrong type.
    EXPECT_THROW(ZoMessenger::RemoveListener("score", add), ZoMessenger::ListenerException);
    // Only the call with 4 reached the listener; the one without arguments threw before calling
    // anything.
    EXPECT_EQ(sum, 4);
}

struct Always : ZoFSMTransition {
    using ZoFSMTransition::ZoFSMTransition;
    bool OnEvaluate(float) override { return true; }
};
TEST(FlatFsm, TheLastTransitionThatFiresWins) {
    ZoFSM fsm("f");
    for (const char* id : {"a", "b", "c"}) fsm.AddState(std::make_shared<ZoFSMState>(id));
    fsm.SetState("missing");
    // An unknown id is no error and leaves the machine without a current state.
    EXPECT_EQ(fsm.currentState(), nullptr);
    fsm.SetState("a");
    // Both transitions fire in the same update. Were the first to win, the machine would stop at
    // b.
    for (const char* target : {"b", "c"}) fsm.currentState()->AddTransition(std::make_shared<Always>("t", target));
    fsm.Update(0.1f);
    EXPECT_EQ(fsm.currentState()->id(), "c");
}

TEST(DebugGUI, FitsTheScreen) { // 1920 x 1080 without a window
    TestWorld world;
    GuiSkin mine;
    ZoDebugGUI::InitializeMain(&mine);
    EXPECT_FALSE(ZoDebugGUI::ButtonMain("Full tank"));
    EXPECT_EQ(DebugGui::skin().button.fontSize, 22);
    EXPECT_EQ(mine.button.fontSize, 16) << "the template stays as it was";
    Rect area = ZoDebugGUI::ComputeArea();
    // The right and lower edges meet those of the screen, so the area sits in the lower right
    // corner whatever its size.
    EXPECT_FLOAT_EQ(area.x + area.width, 1920);
    EXPECT_FLOAT_EQ(area.y + area.height, 1080);
}

TEST(GameSettings, BooleansAreTexts) {
    TestWorld world;
    auto* settings = ZoGameSettings::instance();
    settings->SetInt("k", 3);
    // A value set before Initialize is dropped, so reading gives 0 and not 3.
    EXPECT_EQ(settings->GetInt("k"), 0); // before Initialize
    settings->Initialize();
    settings->SetBool("k", true);
    EXPECT_EQ(settings->GetString("k"), "ON");
    settings->SetString("k", "true");
    // Only the game's own words count as booleans: SetBool writes "ON", and "true" is just a text.
    EXPECT_FALSE(settings->GetBool("k"));
    EXPECT_FALSE(settings->HasBoolKey("k"));
    // The check for an integer accepts the key although its value is a text.
    EXPECT_TRUE(settings->HasIntKey("k"));
    settings->Delete("k");
}

} // namespace
} // namespace framework
