/*
 * Tests the crash reports: what a dying process leaves in its file, and how repeated keys are
 * kept, replaced or numbered.
 */
#include "engine/services/services.h"
#include "engine/files/files.h"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

namespace engine {
namespace {

TEST(CrashReports, TellWhatHappenedBeforeAndWhere) {
    const std::string path = testing::TempDir() + "/crash_" + std::to_string(getpid()) + ".txt";
    // The process has to die for this, so a child does it and the parent reads the file after
    // waitpid.
    const pid_t child = fork();
    if (child == 0) {
        CrashReports reports;
        reports.Note("the last thing that was done");
        reports.WriteWhenDying(path);
        std::abort();
    }
    int end = 0;
    waitpid(child, &end, 0);
    EXPECT_TRUE(WIFSIGNALED(end) && WTERMSIG(end) == SIGABRT);
    std::string report;
    ASSERT_TRUE(Files::Read(path, report));
    Files::Delete(path);
    EXPECT_TRUE(report.starts_with("the last thing that was done\n"));
    EXPECT_NE(report.find("engine_tests"), std::string::npos) << report; // one of its own functions, among the system's
}

TEST(CrashReports, KeepReplaceOrAddKeys) {
    using IfThere = CrashReports::IfThere;
    CrashReports reports;
    reports.SetKey("id", "", IfThere::Replace);
    EXPECT_TRUE(reports.keys().empty());
    // The first value takes "id", the second "id#1" and the third "id#2". Keep then leaves the "a"
    // alone, and Replace turns the "b" into "e".
    for (const char* value : {"a", "b", "c"}) reports.SetKey("id", value, IfThere::AddAnother);
    reports.SetKey("id", "d", IfThere::Keep);
    reports.SetKey("id#1", "e", IfThere::Replace);
    EXPECT_EQ(reports.keys(), (std::map<std::string, std::string>{{"id", "a"}, {"id#1", "e"}, {"id#2", "c"}}));
}

} // namespace
} // namespace engine
