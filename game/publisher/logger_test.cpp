/*
 * Runs the logger once in a temporary folder with fifteen old logs, a foreign file and an ini,
 * then checks which files are left and what the new one says.
 */
#include "game/publisher/logger.h"

#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "framework/runtime/ini.h"

#include <gtest/gtest.h>
#include <unistd.h>
#include <filesystem>

using namespace game;

TEST(Logger, WritesLinesAsTheyComeAndKeepsTheNewestFiles) {
    const std::string folder =
        (std::filesystem::temp_directory_path() / ("logger_test_" + std::to_string(getpid()))).string();
    for (int day = 10; day < 25; ++day) Files::Write(folder + "/202601" + std::to_string(day) + "-120000_a.log", "old");
    // Ends like a log but has 23 characters instead of 21, so the clean-up must leave it.
    Files::Write(folder + "/notes_of_the_host_a.log", "his");
    Files::Write(folder + "/airgame.ini",
                 "[LoggerConfig]\nlogFileRoot=" + folder + "\nlogFileName=a.log\nlogFileSeverityInt=2\n");
    {
        TestWorld world;
        LogCapture silence;
        ZoIniParams::instance()->Initialize(folder + "/airgame.ini");
        Logger::InitializeMain();
        Log::Warning("low on fuel");
        Log::Info("tea is ready");
        Log::Error("engine out");

        const std::vector<std::string> files = Files::List(folder);
        // Days 10 to 15 go; nine old logs and the new one stay, beside the notes and the ini.
        ASSERT_EQ(files.size(), 12u); // ten of ours
        EXPECT_TRUE(files.front().starts_with("20260116"));
        std::string text;
        ASSERT_TRUE(Files::Read(Files::Join(folder, files[9]), text));
        EXPECT_EQ(text, "[Warning]-low on fuel\n\n[Error]-engine out\n");
    }
    Files::DeleteTree(folder);
}
