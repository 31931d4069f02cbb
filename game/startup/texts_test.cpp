// What the code and the templates ask for by name is said in every language.
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/text/regex.h"
#include "engine/text/text.h"
#include "framework/core/dictionary_reader.h"

#include <gtest/gtest.h>

#include <set>

using namespace engine;

// Puts the first group of each match through i_KeyOf and adds it in lower case, so "ERR_TD"
// becomes "popup_ui_err_td_message". Tests are left out, as the names in them need no text.
static void Collect(const std::string& i_Folder, std::string_view i_Ending, const char* i_Pattern,
                    const std::function<std::string(const std::string&)>& i_KeyOf, std::set<std::string>& o_Keys) {
    const Regex pattern(i_Pattern);
    for (const std::string& path : Files::ListTree(i_Folder)) {
        std::string text;
        if (!path.ends_with(i_Ending) || path.ends_with("_test.cpp") || !Files::Read(Files::Join(i_Folder, path), text))
            continue;
        for (const auto& match : pattern.FindAll(text)) o_Keys.insert(ToLower(i_KeyOf(std::string(match.groups[1]))));
    }
}

TEST(Texts, EverythingThatIsAskedForIsThere) {
    std::set<std::string> keys;
    auto same = [](const std::string& i_Key) { return i_Key; };
    auto error = [](const std::string& i_Category) { return "popup_ui_" + i_Category + "_message"; };
    Collect("game", ".h", R"re("(ERR_[A-Za-z_]+)")re", error, keys);
    for (const char* room : {"game", "framework"}) {
        Collect(room, ".cpp", R"re("(ERR_[A-Za-z_]+)")re", error, keys);
        // Only a literal that is the whole first argument matches, since a comma or bracket must
        // follow it; keys put together at run time are not checked.
        Collect(room, ".cpp", R"re(QLocalization::(?:Get|Format)\("([a-z0-9_]+)"[,)])re", same, keys);
    }
    Collect(Assets::root(), ".xml", R"re(<UILocalizedLabel\w* [^>]*key="([^"]+)")re", same, keys);
    // A wrong folder or pattern would find nothing, and the loops below would then pass without
    // checking a key.
    ASSERT_GT(keys.size(), 100u);
    for (const std::string& language : Assets::List("Localization", ".txt")) {
        std::string bytes;
        ASSERT_TRUE(Files::Read(Assets::root() + "/" + language + ".txt", bytes));
        const auto texts = framework::QDictionaryByteReader(bytes).ReadDictionary();
        for (const std::string& key : keys) EXPECT_TRUE(texts.contains(key)) << language << " lacks " << key;

        std::set<std::string> said; // of two texts with one key the first is never seen
        // The raw lines are read again because the dictionary holds one text per key and cannot
        // show a repeated one.
        for (const std::string& line : Split(bytes, '\n')) {
            const std::string key = line.substr(0, line.find('='));
            // Without an equals sign find gives npos, the key is the whole line, and the equal
            // sizes skip it. "ok=Yes" gives a key of 2 out of 6 characters and counts.
            if (key.size() < line.size() && !line.starts_with("//")) {
                EXPECT_TRUE(said.insert(key).second) << language << " says twice " << key;
            }
        }
    }
}
