#include "engine/services/services.h"
#include "engine/files/files.h"

#include <gtest/gtest.h>

#include <csignal>

namespace engine {
namespace {

TEST(CrashReports, TellWhatHappenedBeforeAndWhere) {
    const std::string path = testing::TempDir() + "/crash_" + std::to_string(getpid()) + ".txt";
    auto crash = [&] {
        CrashReports reports;
        reports.Note("the last thing that was done");
        reports.WriteWhenDying(path);
        std::abort();
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGABRT), "");
    std::string report;
    ASSERT_TRUE(Files::Read(path, report));
    Files::Delete(path);
    EXPECT_TRUE(report.starts_with("the last thing that was done\n"));
    EXPECT_NE(report.find("engine_tests"), std::string::npos) << report; // one of its own functions, among the system's
}

} // namespace
} // namespace engine
