// An aircraft that did not ship with the game comes from a host, over a line that breaks.
#include "backend/content/bundles.h"
#include "backend/simulated_game.h"
#include "engine/render/texture.h"
#include "engine/services/device.h"
#include "engine/web/web.h"
#include "framework/backend/account.h"
#include "framework/runtime/static_configuration.h"
#include "framework/ui/screens/waiting.h"
#include "game/common/aircraft_picture.h"
#include "game/common/asset_refs.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/match/network/network_machine.h"
#include "game/match/session/game_fsm_client.h"
#include "game/menu/aircraft/aircraft_screen.h"
#include "game/menu/aircraft/hangar_setup_screen.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/main_menu.h"
#include "game/player/hangar.h"
#include "game/requests/request_builder.h"
#include "game/visuals/aircraft_shape.h"

namespace backend {
namespace {

using namespace framework;
using namespace game;

// Takes one aircraft out of a copy of the content and lets the game fetch it as bundles from a
// folder that plays the host. A route for the aircraft bundles takes its next result from the
// answers, so a test can make chosen downloads fail or arrive damaged. Derived fixtures pick the
// scene and the aircraft and say through IsThere when the game has arrived, to watch the same
// downloads from the menu and from a match. Assets, the route and the bundle manager are shared by
// all tests, so the destructor puts them back.
struct MissingAircraft : SimulatedGame {
    static constexpr const char* client = "bundles/1.0.0/v1/client";
    enum class Answer { Missing, Damaged, Good };

    explicit MissingAircraft(std::string i_Scene = "gallery", std::string i_Id = "fumk2")
        : SimulatedGame(std::move(i_Scene)), id(std::move(i_Id)) {
        host = Files::Join(folder, "host");
        // Written while the root of Assets is still the shipped content, so that the aircraft gets
        // into the bundles before it is taken away below.
        EXPECT_GT(WriteBundles(Files::Join(host, client)), 20);
        namespace fs = std::filesystem;
        const fs::path content = Files::Join(folder, "content");
        fs::create_directories(content);
        // Only the folders that lose something are copied, the others are linked. Were these two
        // linked as well, remove_all would reach through the link and delete the shipped files.
        for (const auto& entry : fs::directory_iterator(shipped))
            if (const fs::path name = entry.path().filename(); name == "aircraft" || name == "packs")
                fs::copy(entry.path(), content / name, fs::copy_options::recursive);
            else
                fs::create_symlink(fs::absolute(entry.path()), content / name);
        fs::remove_all(content / "aircraft" / id);
        fs::remove_all(content / "packs/aircrafts" / id);
        fs::remove_all(content / "packs/aircrafts/$id/arf_$id_skin_desert"); // a paint that is newer than this game
        // Unloaded before the root changes, else an asset already in memory could answer for the
        // one that is missing.
        Assets::UnloadAll();
        Assets::SetRoot(content);
        server->ServeContent(Files::Join(host, "bundles"));
        // The function holds this fixture by its pointer, so the destructor has to replace the
        // route.
        Web::Route(RemoteStaticConf::StorageBaseURL() + client + std::string("/Linux/aircrafts/"),
                   [this](const std::string& i_Name, std::string& o_Body) {
                       // Takes the answers from the front, and once they are used up each call is
                       // Good. With {Missing, Damaged} the third call is the first to succeed.
                       const Answer answer = answers.empty() ? Answer::Good : answers.front();
                       if (!answers.empty()) answers.erase(answers.begin());
                       // Failed calls count, too.
                       ++asked;
                       if (answer == Answer::Missing ||
                           !Files::Read(Files::Join(host, client + ("/Linux/aircrafts/" + i_Name)), o_Body))
                           return false;
                       // One bit in the middle is turned and the length stays, so the damage shows
                       // only to a check of the contents.
                       if (answer == Answer::Damaged) o_Body[o_Body.size() / 2] ^= 1;
                       return true;
                   });
    }
    ~MissingAircraft() override {
        Web::Route(RemoteStaticConf::StorageBaseURL() + client + std::string("/Linux/aircrafts/"), "");
        AssetBundleManager::RestartMain();
        Assets::UnloadAll();
        Assets::SetRoot(shipped);
    }
    // Initialised before the constructor's body changes the root, and so still knows the way back
    // for the destructor.
    const std::string id, shipped = Assets::root();
    std::string host;
    std::vector<Answer> answers; // to the first calls
    int asked = 0;
};

TEST_F(MissingAircraft, ArrivesWithWhatItDependsOn) {
    const AssetRef model = AssetRefUtility::GetHangarAircraftPrefabRef(id);
    // GetAsset doesn't wait for a download: what is not here yet gives null.
    EXPECT_FALSE(AssetUtility::GetAsset<Template>(model));
    answers = {Answer::Missing, Answer::Damaged};
    for (int i = 0; i < 2; ++i) { // each is told, and repeated
        Popup* popup = RunToPopup();
        ASSERT_TRUE(popup) << i;
        Press(*popup, "Positive");
        // Waits up to 100 frames until the popup is gone, else the next RunToPopup could find the
        // same one again.
        for (int frame = 0; frame < 100 && popup->object().activeSelf(); ++frame) world.Run(1);
    }
    EXPECT_FALSE(RunToPopup());
    EXPECT_TRUE(AssetUtility::GetAsset<Template>(model));
    EXPECT_TRUE(AssetUtility::GetAsset<AircraftSkin>(AssetRefUtility::GetSkinAircraftRef(id)));
    EXPECT_TRUE(Assets::Load<Texture>("aircraft/fumk2/picture"));

    // The restart must bring the aircraft back without one more call to the route, which shows
    // that the download outlives the session.
    const int before = asked;
    ApplicationUtils::RestartApp();
    world.Run(2);
    EXPECT_FALSE(RunToPopup());
    EXPECT_TRUE(AssetUtility::GetAsset<Template>(model));
    EXPECT_EQ(asked, before) << "it is kept";
}

TEST_F(MissingAircraft, WhoAsksIsAnsweredOnce) {
    EXPECT_FALSE(RunToPopup()); // those of the hangar are here now
    int good = 0, bad = 0;
    // Each request ends in one of the two counters, or in neither if it is cancelled.
    auto ask = [&](const AssetRef& i_Ref) {
        return AssetUtility::GetOrLoadAsset<AircraftSkin>(
            i_Ref, [&](Ref<AircraftSkin>) { ++good; }, [&] { ++bad; });
    };
    // Reads and clears both counters, so each check sees only what came since the last.
    auto counts = [&] { return std::pair(std::exchange(good, 0), std::exchange(bad, 0)); };
    ask(AssetRefUtility::GetSkinAircraftRef(id));
    // No frame has run since the request: what is already loaded is answered before GetOrLoadAsset
    // returns, so callers must be ready for that.
    EXPECT_EQ(counts(), std::pair(1, 0)) << "inside the call";
    ask({"nowhere", "nothing"});
    EXPECT_EQ(counts(), std::pair(0, 1));

    // This paint was taken out by the fixture and not asked for since, so it needs a download and
    // some frames.
    const AssetRef desert = AssetRefUtility::GetSkinAircraftRef(id, "desert");
    answers = {Answer::Missing};
    ask(desert);
    world.Run(5);
    // A failed download is told once, and is not repeated without being asked.
    EXPECT_EQ(counts(), std::pair(0, 1));
    // After Cancel neither callback comes, and the next request for the same paint is still
    // answered.
    ask(desert).Cancel();
    world.Run(5);
    EXPECT_EQ(counts(), std::pair(0, 0));
    ask(desert);
    world.Run(5);
    EXPECT_EQ(counts(), std::pair(1, 0));

    // With the manager cleaned up, the downloaded files deleted and the memory emptied, the paint
    // is gone again: nothing but the download had brought it.
    AssetBundleManager::instance()->Cleanup();
    Files::DeleteTree(Files::Join(folder, "assetbundles"));
    Assets::UnloadAll();
    EXPECT_FALSE(AssetUtility::GetAsset<AircraftSkin>(desert));
}

struct AircraftOfTheReserve : MissingAircraft {
    AircraftOfTheReserve() : MissingAircraft("Client_Menu", "ju87d1") {
        server->AllowDevelopers();
        Preferences::SetInt("first_battle_already_done", 1);
    }
    // Gives null while the menu exists but isn't running yet, so Plan may follow only once IsThere
    // holds.
    static Menu_MainMenu* Menu() {
        auto* menu = FindComponent<Menu_MainMenu>();
        return menu && menu->bRunning() ? menu : nullptr;
    }
    bool IsThere() override { return Menu(); }
    static std::vector<std::string> Hangar() { return ApplicationContext::userMain()->hangar().GetHangarAircraftIDs(); }
    // Returns the first popup it meets. Null means either that the condition holds or that
    // patience ran out, so callers must check the condition themselves.
    Popup* RunUntil(const std::function<bool()>& i_bDone) {
        for (Patience patience(200); !i_bDone() && patience.IsLeft();) {
            world.Run(1);
            if (Popup* popup = VisiblePopup()) return popup;
        }
        return nullptr;
    }
    // Goes the player's way through the screens: opens the aircraft in the first place, enters the
    // setup, picks the card of the missing one and confirms.
    void Plan(const std::vector<Answer>& i_Answers) { // to stand in the first place of the hangar
        // While the screens are open each download fails, else the aircraft could arrive before
        // Confirm and leave nothing to test.
        answers.assign(100, Answer::Missing);         // its card asks for a picture
        Menu()->OpenAircrafts("fumk2", 0);
        world.Run(30);
        Press(*UIManager::GetVisibleContentMain<UIContent_Aircraft>(true), "Setup");
        world.Run(30);
        auto* screen = UIManager::GetVisibleContentMain<UIContent_AircraftSelection>(true);
        ASSERT_TRUE(screen);
        // Cards are found by the name they show, then upwards from the label to its button. If
        // none matches, the check of planned() below fails.
        for (TextLabel* label : screen->GetComponentsInChildren<TextLabel>(false))
            if (label->text() == AircraftTexts::ShortName(id))
                if (auto* card = label->GetComponentInParent<PushButton>()) card->OnClick();
        EXPECT_EQ(screen->planned().at(0), id);
        world.Run(30);
        // Set just before Confirm, so that leftovers of the hundred failures don't mix with the
        // answers meant for it.
        answers = i_Answers;
        Press(*screen, "Confirm");
    }
};
TEST_F(AircraftOfTheReserve, IsHereBeforeItStandsInTheHangar) {
    ASSERT_FALSE(RunToPopup());
    // The aircraft is added to the player's state at the backend; the request and the 20 frames
    // below come before the hangar is noted for comparison.
    server->ChangePlayer(ZoPlayFabManager::currentUserPlayFabIdMain(), [this](PlayerState& p) {
        p.Get<PUD_AircraftsSkins>().AddAircraftSkin(id, "desert"); // which is newer than this game, too
        AircraftCurrencyUtility::AddAircraft(id, p);
    });
    RequestBuilderHelper::BuildSilentRequest<CloudScriptResult>("GetRefreshedPatchedTitleData", Json::Object(), {})
        ->Execute();
    world.Run(20);
    const std::vector<std::string> before = Hangar();
    auto isOver = [] { return !UIManager::GetVisibleContentMain<UIContent_AircraftSelection>(true); };

    Plan({Answer::Missing, Answer::Good, Answer::Good, Answer::Damaged}); // the paint alone is asked for again
    for (const char* code : {"AircraftPrefabDownloadError", "AircraftSkinDownloadError"}) {
        Popup* popup = RunUntil(isOver);
        ASSERT_TRUE(popup) << code;
        // As long as a download is outstanding the hangar stays as it was, even though the player
        // has confirmed.
        EXPECT_EQ(Hangar(), before);
        Press(*popup, "Positive");
        for (int frame = 0; frame < 100 && popup->object().activeSelf(); ++frame) world.Run(1);
    }
    EXPECT_FALSE(RunUntil(isOver));
    // Needed beside the line above, which would also pass if patience had run out.
    EXPECT_TRUE(isOver());
    EXPECT_EQ(Hangar().at(0), id);
    EXPECT_TRUE(AssetUtility::GetAsset<AircraftSkin>(AssetRefUtility::GetSkinAircraftRef(id, "desert")));
    EXPECT_TRUE(AircraftPicture::Load(id, "default"));
    EXPECT_FALSE(UIManager::GetVisibleContentMain<UIContent_ActivityIndicator>(true));
}

struct AircraftOfAMatch : MissingAircraft {
    AircraftOfAMatch(const char* i_Mode, const char* i_Id) : MissingAircraft("match", i_Id) {
        // The mode reaches the match by the command line, which outlives the fixture; the
        // destructor therefore sets it back to the bare client.
        const char* options[] = {"client", "--mode", i_Mode};
        Device::SetCommandLine(3, const_cast<char**>(options));
        NetworkMachine::Current().bByHand = true; // its clock moves with the frames
    }
    ~AircraftOfAMatch() override {
        const char* options[] = {"client"};
        Device::SetCommandLine(1, const_cast<char**>(options));
    }
    // No popup may also mean that the match never came, hence the second check. The model must
    // then be in memory without any further wait.
    void ExpectItThere() {
        EXPECT_FALSE(RunToPopup());
        ASSERT_TRUE(IsThere());
        EXPECT_TRUE(AssetUtility::GetAsset<Template>(AssetRefUtility::GetHangarAircraftPrefabRef(id)));
    }
    bool IsThere() override {
        const auto* session = FindComponent<GameFsmClient>();
        return session && session->fsmState() == ClientGameState::Match;
    }
};
struct OpponentsAircraft : AircraftOfAMatch {
    OpponentsAircraft() : AircraftOfAMatch("gm_koth", "ju87d1") {}
};
struct WavesAircraft : AircraftOfAMatch { // the boss of the last one, which no team has
    WavesAircraft() : AircraftOfAMatch("gm_totaldefense", "b25c") {}
};
TEST_F(OpponentsAircraft, AreHereBeforeTheMatchBegins) {
    ExpectItThere();
}
TEST_F(WavesAircraft, AreHereBeforeTheMatchBegins) {
    ExpectItThere();
}

// Its host has no bundles, or an older game can't read them.
struct NobodyHasOne : AircraftOfAMatch {
    // Runs after the base constructor has offered the host's content, and so has the last word on
    // what is served.
    NobodyHasOne() : AircraftOfAMatch("gm_koth", "fumk2") { server->ServeContent(""); }
};
TEST_F(NobodyHasOne, AndItsOwnerTakesAnother) {
    // Here the failed download must not stop the player with a popup: the match begins all the
    // same.
    EXPECT_FALSE(RunToPopup());
    ASSERT_TRUE(IsThere());
    GameModeClient* mode = FindComponent<GameFsmClient>()->gameMode();
    ASSERT_TRUE(mode && mode->referencePlayerInstance());
    const auto& aircrafts = mode->referencePlayerInstance()->hangar().aircrafts;
    // With a single aircraft there would be no other to take, and the loop would prove little.
    ASSERT_GT(aircrafts.size(), 1u);
    // Exactly the missing aircraft is barred. CanChoose takes the place in the hangar, not the id.
    for (size_t i = 0; i < aircrafts.size(); ++i)
        EXPECT_EQ(mode->CanChoose(int(i)), aircrafts[i].aircraftId != id) << aircrafts[i].aircraftId;
}

} // namespace
} // namespace backend
