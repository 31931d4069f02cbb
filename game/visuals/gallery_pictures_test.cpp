// Draws every piece of the interface into out/gallery: look there after a change.
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/scenes.h"
#include "engine/render/drawn_tests.h"
#include "engine/ui/label.h"
#include "framework/runtime/localization.h"
#include "game/visuals/gallery.h"

#include <gtest/gtest.h>

using namespace game;

namespace {
// One picture to draw: its name serves as the test's name and as the file name. Without a function
// to open, the gallery scene is drawn by itself.
struct Screen {
    const char* name;
    SystemLanguage language;
    int width, height;
    void (*open)(); // what stands over it
};
// The window is opened once for the whole suite and shared by its tests, so each test has to set
// the size it needs.
class GalleryPicture : public testing::TestWithParam<Screen> {
protected:
    static void SetUpTestSuite() { DrawnTests::OpenWindow(); }
};
// Gives each test a data folder of its own, so preferences left on the machine cannot change a
// picture.
struct GalleryWorld : TestWorld { // with the texts of a language
    std::string folder = testing::TempDir() + "/gallery";
    explicit GalleryWorld(SystemLanguage i_Language) {
        // The order counts: preferences are read again only once the folder is set, and the
        // language is chosen before the texts are loaded.
        Files::SetPersistentData(folder);
        Preferences::Reload();
        ApplicationLanguage::SetGameLanguage(i_Language);
        QLocalization::InitializeMain();
    }
    ~GalleryWorld() {
        // Undoes the constructor. The reload comes last, so preferences held in memory do not
        // carry over into the next test.
        Files::DeleteTree(folder);
        Files::SetPersistentData("");
        Preferences::Reload();
    }
    void Save(const std::string& i_Name) {
        Picture::Draw();
        DrawnTests::Save("out/gallery/" + i_Name + ".png");
    }
};
void ExpectReadable() { // what is too long shrinks, but never so far that nobody reads it
    // A label shrunk to 0.5 fails and is reported by its text. The expectation does not stop the
    // loop, so one run names all the labels that are too small.
    for (TextLabel* label : FindComponents<TextLabel>()) EXPECT_GE(label->shrunk(), 0.6f) << label->text();
}
} // namespace

TEST_P(GalleryPicture, IsReadable) {
    const Screen& screen = GetParam();
    // A machine without a display skips the test instead of failing it.
    if (!Window::IsOpen()) GTEST_SKIP() << "nothing here can draw";
    // The size is set before the scene loads, so the layout starts out with the right proportions.
    Window::SetSize(screen.width, screen.height);
    GalleryWorld world(screen.language);
    Scenes::Load("gallery");
    // The scene runs before anything is opened over it, and again afterwards, so that both have
    // had updates when the picture is taken.
    world.Run();
    if (screen.open) screen.open();
    world.Run(6, 0.2);
    world.Save(screen.name);
    ExpectReadable();
}
// Shares the fixture with the test above but has no parameter, so GetParam must not be called
// here.
TEST_F(GalleryPicture, EachFeatureHasAPage) {
    if (!Window::IsOpen()) GTEST_SKIP() << "nothing here can draw";
    constexpr int c_Width = 1600;
    // The second value is a folder below out/gallery. English has none and lies at the top.
    const std::pair<SystemLanguage, const char*> languages[] = {{SystemLanguage::English, ""},
                                                                {SystemLanguage::German, "german"},
                                                                {SystemLanguage::Russian, "russian"},
                                                                {SystemLanguage::Japanese, "japanese"},
                                                                {SystemLanguage::Turkish, "turkish"},
                                                                {SystemLanguage::Polish, "polish"},
                                                                {SystemLanguage::Korean, "korean"},
                                                                {SystemLanguage::Chinese, "chinese"},
                                                                {SystemLanguage::Indonesian, "indonesian"}};
    const std::vector<std::string> features = Gallery::Features();
    // If the listing came back empty, the loops below would draw nothing and still pass; one
    // feature that is known to exist guards against that.
    EXPECT_NE(std::find(features.begin(), features.end(), "lists"), features.end());
    for (const auto& [language, folder] : languages)
        for (const std::string& feature : features) {
            SCOPED_TRACE(feature + " " + folder);
            // The page before may have left the window much higher, so each starts from the same
            // size.
            Window::SetSize(c_Width, 900);
            GalleryWorld world(language);
            // From units of a page 1920 wide to pixels at 1600: 1200 units give 1000. The
            // multiplication comes first, since 1600 / 1920 alone would be 0 in whole numbers.
            int height = Gallery::ShowFeature(feature) * c_Width / 1920;
            // The height is known only once the page is built, hence the second sizing. Short
            // pages keep 900, and whatever lies beyond 4000 pixels is left out of the picture.
            Window::SetSize(c_Width, std::clamp(height, 900, 4000));
            world.Run(3, 0.2);
            // Gives "lists" for English and "german/lists" for German.
            world.Save(std::string(folder) + (*folder ? "/" : "") + feature);
            ExpectReadable();
        }
}

// The names become part of the test names, where the test library accepts only letters, digits and
// underscores and wants each one to be unique. A second row with the same name would also be saved
// to the same file.
INSTANTIATE_TEST_SUITE_P(, GalleryPicture,
                         testing::Values(Screen{"wide", SystemLanguage::English, 1600, 900, nullptr},
                                         Screen{"wide_german", SystemLanguage::German, 1600, 900, nullptr},
                                         Screen{"wide_russian", SystemLanguage::Russian, 1600, 900, nullptr},
                                         Screen{"wide_japanese", SystemLanguage::Japanese, 1600, 900, nullptr},
                                         Screen{"wide_turkish", SystemLanguage::Turkish, 1600, 900, nullptr},
                                         Screen{"wide_polish", SystemLanguage::Polish, 1600, 900, nullptr},
                                         Screen{"wide_korean", SystemLanguage::Korean, 1600, 900, nullptr},
                                         Screen{"wide_chinese", SystemLanguage::Chinese, 1600, 900, nullptr},
                                         Screen{"wide_french", SystemLanguage::French, 1600, 900, nullptr},
                                         Screen{"wide_spanish", SystemLanguage::Spanish, 1600, 900, nullptr},
                                         Screen{"wide_italian", SystemLanguage::Italian, 1600, 900, nullptr},
                                         Screen{"wide_portuguese", SystemLanguage::Portuguese, 1600, 900, nullptr},
                                         Screen{"wide_indonesian", SystemLanguage::Indonesian, 1600, 900, nullptr},
                                         Screen{"square_german", SystemLanguage::German, 1200, 900, nullptr},
                                         Screen{"phone", SystemLanguage::English, 2000, 900, Gallery::ShowTooltip},
                                         Screen{"screen", SystemLanguage::English, 1600, 900, Gallery::ShowScreen},
                                         Screen{"click_hints", SystemLanguage::English, 1600, 900, Gallery::ShowHints},
                                         Screen{"popup_german", SystemLanguage::German, 1600, 900, Gallery::ShowPopup},
                                         Screen{"web_page", SystemLanguage::English, 1600, 900, Gallery::ShowWebPage},
                                         Screen{"web_page_german", SystemLanguage::German, 1200, 900,
                                                Gallery::ShowWebPage}),
                         [](const auto& i_Info) { return std::string(i_Info.param.name); });
