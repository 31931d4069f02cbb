/*
 * Checks preferences, files and child processes against the real disk and real programs. The tests
 * that touch files hold a PlayerFolder, which points the player's data to a temporary folder and
 * makes the preferences forget what they had loaded; at the end it removes the folder and undoes
 * the setting.
 */
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/files/process.h"
#include "engine/text/log.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace engine;

namespace {
struct PlayerFolder { // a fresh one for each test
    PlayerFolder() {
        folder = std::filesystem::temp_directory_path() / ("airgame-test-" + std::to_string(getpid()));
        // Clears what an earlier process with the same id may have left.
        Files::DeleteTree(folder);
        Files::SetPersistentData(folder);
        Preferences::Reload();
    }
    ~PlayerFolder() {
        std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
        Files::DeleteTree(folder);
        Files::SetPersistentData("");
        Preferences::Reload();
    }
    std::string folder;
};
} // namespace

TEST(Preferences, KeepTheirTypesOverARestart) {
    PlayerFolder folder;
    Preferences::SetInt("i", 3);
    // A whole number, to see that the type is stored and not guessed from the digits.
    Preferences::SetFloat("f", 2);
    Preferences::SetText("s", "\"x\"\n");
    EXPECT_TRUE(Preferences::Save());
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("i"), 3);
    EXPECT_EQ(Preferences::GetFloat("f"), 2);
    EXPECT_EQ(Preferences::GetText("s"), "\"x\"\n");
    EXPECT_EQ(Preferences::GetInt("f", 7), 7) << "another type reads as the default";
    EXPECT_TRUE(Preferences::Has("f"));
}

TEST(Preferences, DamageCostsTheOptionsAndNothingElse) {
    PlayerFolder folder;
    LogCapture log;
    Files::Write(folder.folder + "/preferences.json", "{\"volume\":{\"t\":\"f\",");
    // This first access loads the file, which breaks off in the middle, and sets it aside.
    EXPECT_EQ(Preferences::GetFloat("volume", 0.5f), 0.5f);
    EXPECT_TRUE(Files::Exists(folder.folder + "/preferences.json.damaged"));
    EXPECT_EQ(log.Count(LogType::Error), 1);
}

TEST(Files, AFailedWriteLeavesTheOldFile) {
    PlayerFolder folder;
    std::string path = folder.folder + "/a/b.txt", text;
    ASSERT_TRUE(Files::Write(path, "old"));
    LogCapture log;
    // The new text can be written beside the folder but cannot replace it, so the failure comes at
    // the last step. The 2 names listed afterwards are b.txt and taken.
    std::filesystem::create_directories(folder.folder + "/a/taken");
    EXPECT_FALSE(Files::Write(folder.folder + "/a/taken", "new")) << "a folder cannot be replaced";
    EXPECT_EQ(Files::List(folder.folder + "/a").size(), 2u) << "nothing half-written stays behind";
    ASSERT_TRUE(Files::Read(path, text));
    EXPECT_EQ(text, "old");
}

TEST(Process, TakesArgumentsAsTheyAreAndEndsInTime) {
    LogCapture log;
    auto echo = RunProcess({"printf", "%s|%s", "a \"b\"", "$HOME;ls"});
    EXPECT_EQ(echo.output, "a \"b\"|$HOME;ls");
    EXPECT_EQ(echo.exitCode, 0);
    EXPECT_EQ(RunProcess({"sh", "-c", "printf $PATH"}, {{"PATH", "/bin:/usr/bin"}}).output, "/bin:/usr/bin");
    // What was printed before the time ran out is kept.
    auto hanging = RunProcess({"sh", "-c", "printf begin; sleep 30"}, {}, 0.1);
    EXPECT_TRUE(hanging.bTimedOut);
    EXPECT_EQ(hanging.output, "begin");
}
