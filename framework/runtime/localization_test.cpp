/*
 * Checks the game's own translation files against the English one, then drives the download of
 * translations through a routed fake host. The download test goes through a fixed story: English
 * arrives, German fails twice, German arrives, and at last a login page answers in place of
 * English. Each stage rests on the texts and the language the one before left behind, so the steps
 * cannot be reordered. The persistent folder, the route and the language are shared by the whole
 * process, which is why the test sets them up and ends by changing them again.
 */
#include "framework/runtime/localization.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/asset.h"
#include "engine/text/text.h"
#include "engine/web/web.h"
#include "framework/core/dictionary_reader.h"
#include "framework/runtime/static_configuration.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

using namespace framework;

static std::set<char> ValuesIn(const std::string& i_Text) { // "{0} of {1}": 0 and 1
    std::set<char> values;
    // For "{0} of {1}" the brace at 0 gives the character at 1, and the next search starts there
    // and finds the brace at 7. A brace that ends the text stops the loop and adds nothing. Being
    // a set, the result ignores order and repeats, so a translation may move its values around.
    for (size_t at = 0; (at = i_Text.find('{', at)) != i_Text.npos && ++at < i_Text.size();) values.insert(i_Text[at]);
    return values;
}

TEST(QLocalization, TheGameSaysTheSameInAllItsLanguages) {
    const auto read = [](const std::string& i_Path) {
        std::string bytes;
        EXPECT_TRUE(Files::Read(Assets::root() + "/" + i_Path + ".txt", bytes)) << i_Path;
        return QDictionaryByteReader(bytes).ReadDictionary();
    };
    const auto english = read("Localization/English");
    for (const std::string& path : Assets::List("Localization", ".txt")) {
        const auto texts = read(path);
        // Lookups ignore case, as "HELLO" finding "hello" below shows, so a key written with
        // capitals in the file would be out of reach.
        for (const auto& [key, text] : texts) EXPECT_EQ(key, ToLower(key)) << path << ": never found";
        for (const auto& [key, text] : english) {
            // Stops the test here, since at(key) in the next check would throw for a key that is
            // not there.
            ASSERT_TRUE(texts.contains(key)) << path << " lacks " << key;
            EXPECT_EQ(ValuesIn(texts.at(key)), ValuesIn(text)) << path << " shows other values in " << key;
        }
        // All English keys are known to be present by now, so an equal size also rules out extra
        // ones.
        EXPECT_EQ(texts.size(), english.size()) << path << " has more than English";
    }
}

TEST(QLocalization, ANewLanguageIsAskedForAgainAfterItFailed) {
    TestWorld world;
    std::string folder = testing::TempDir() + "/language";
    Files::SetPersistentData(folder);
    Preferences::Reload();
    std::map<std::string, std::string> remote{{"English.txt", "hello=Hello {0}\nbroken={0} of {"}};
    Web::Route(RemoteStaticConf::LocalizationsBaseUrl(), [&](const std::string& name, std::string& body) {
        auto it = remote.find(name);
        // The comma fills the body and then yields true; for a name not in the map the body stays
        // untouched and the request fails.
        return it != remote.end() && (body = it->second, true);
    });
    std::string told;
    auto download = [&] {
        told.clear();
        QLocalization::DownloadFromRemoteMain([&] { told = "good"; }, [&] { told = "failed"; });
        // The callbacks write to told while these frames run. An empty result would mean that
        // neither was called.
        world.Run(3);
        return told;
    };
    ApplicationLanguage::SetGameLanguage(SystemLanguage::English);
    EXPECT_EQ(download(), "good");
    EXPECT_EQ(QLocalization::Format("HELLO", "pilot"), "Hello pilot");
    EXPECT_EQ(QLocalization::Format("broken", 1), "{0} of {") << "a bad translation shows as it is";
    EXPECT_EQ(QLocalization::Get("No_Such_Key"), "No_Such_Key");
    ApplicationLanguage::SetGameLanguage(SystemLanguage::German);
    EXPECT_EQ(download(), "failed");
    EXPECT_EQ(QLocalization::Get("hello"), "Hello {0}");
    // A failed language must not count as loaded, or this second call would have nothing to fetch
    // and report success.
    EXPECT_EQ(download(), "failed") << "the texts are still English";
    remote["German.txt"] = "hello=Hallo {0}";
    EXPECT_EQ(download(), "good");
    EXPECT_EQ(QLocalization::Get("hello"), "Hallo {0}");
    EXPECT_EQ(QLocalization::Get("web_page_close"), "Zurück") << "the host does not know this text";
    ApplicationLanguage::SetGameLanguage(SystemLanguage::English);
    remote["English.txt"] = "<html>Log in to this network</html>";
    download();
    // A page that is no list of texts must not replace the texts, whatever the download reports;
    // that is why its answer is not checked here.
    EXPECT_EQ(QLocalization::Get("web_page_close"), "Back") << "somebody else has answered";
    ApplicationLanguage::SetGameLanguage(SystemLanguage::German);
    // Choosing the language already in use reports false, for no change.
    EXPECT_FALSE(ApplicationLanguage::SetGameLanguage(SystemLanguage::German));
    Files::DeleteTree(folder);
    Files::SetPersistentData("");
    Preferences::Reload();
    Web::Route(RemoteStaticConf::LocalizationsBaseUrl(), std::string());
}
