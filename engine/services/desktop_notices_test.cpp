/*
 * Tests the notices against a real dbus-daemon started for the test, with a Desktop that plays the
 * notification service, and against buses that are absent or mute. Everything but the notices' own
 * thread runs in the test's thread: the helper Show alternates between Desktop::Work, which
 * answers the calls, and Loop::Frame, which delivers the callback. The bus address travels through
 * the environment, so it has to be set before the notices first connect.
 */
#include "engine/services/desktop_notices.h"

#include "engine/objects/loop.h"

#include <dbus/dbus.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <thread>

namespace engine {
namespace {

// Runs the daemon as a child and reads its address from a pipe. The address stays empty if the
// daemon cannot be started.
class OwnBus { // with nobody on it but this test
public:
    OwnBus() {
        int pipe[2];
        if (::pipe(pipe) != 0) return;
        m_Process = fork();
        if (m_Process == 0) {
            dup2(pipe[1], STDOUT_FILENO);
            execlp("dbus-daemon", "dbus-daemon", "--session", "--nofork", "--print-address", nullptr);
            // _exit skips the exit handlers and buffers copied from the test process.
            _exit(127);
        }
        // Without this the read below would never see the end of the pipe when the child dies
        // without printing a line.
        close(pipe[1]);
        for (char c; read(pipe[0], &c, 1) == 1 && c != '\n';) address += c;
        close(pipe[0]);
    }
    ~OwnBus() {
        kill(m_Process, SIGTERM);
        waitpid(m_Process, nullptr, 0);
    }
    std::string address;

private:
    pid_t m_Process = 0;
};

class Desktop { // shows nothing, and remembers all
public:
    explicit Desktop(const std::string& i_Address)
        : m_Connection(dbus_connection_open_private(i_Address.c_str(), nullptr)) {
        dbus_bus_register(m_Connection, nullptr);
        dbus_bus_request_name(m_Connection, "org.freedesktop.Notifications", 0, nullptr);
    }
    ~Desktop() {
        dbus_connection_close(m_Connection);
        dbus_connection_unref(m_Connection);
    }
    // Waits 1 ms at most for traffic, then answers what has come. It has to be called again and
    // again, as no thread does it.
    void Work() {
        dbus_connection_read_write(m_Connection, 1);
        while (DBusMessage* message = dbus_connection_pop_message(m_Connection)) {
            if (dbus_message_has_member(message, "GetCapabilities")) {
                // "body-markup" makes Bus escape the text, which the first test checks.
                const char* all[] = {"body", "body-markup"};
                const char** list = all;
                Answer(message, DBUS_TYPE_ARRAY, DBUS_TYPE_STRING, &list, 2, DBUS_TYPE_INVALID);
            } else if (dbus_message_has_member(message, "Notify")) {
                const char *app, *icon, *title, *text;
                uint32_t former = 0;
                dbus_message_get_args(message, nullptr, DBUS_TYPE_STRING, &app, DBUS_TYPE_UINT32, &former,
                                      DBUS_TYPE_STRING, &icon, DBUS_TYPE_STRING, &title, DBUS_TYPE_STRING, &text,
                                      DBUS_TYPE_INVALID);
                // A replacement keeps its number, so a second notice with former 1 is recorded as
                // 1 again and m_Last does not move.
                const uint32_t number = former ? former : ++m_Last;
                shown.push_back(std::to_string(number) + " " + title + ": " + text);
                Answer(message, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
            }
            dbus_message_unref(message);
        }
    }
    std::vector<std::string> shown;

private:
    template <class... A>
    void Answer(DBusMessage* i_Question, int i_First, A... i_More) {
        // The first type is a parameter of its own because dbus_message_append_args wants it by
        // name, before its variable arguments.
        DBusMessage* answer = dbus_message_new_method_return(i_Question);
        dbus_message_append_args(answer, i_First, i_More...);
        dbus_connection_send(m_Connection, answer, nullptr);
        dbus_message_unref(answer);
    }
    DBusConnection* m_Connection;
    uint32_t m_Last = 0;
};

// What the player's desktop has answered after a while: '?' nothing, '+' it shows it, '-' nobody does.
std::string Show(DesktopNotices& i_Notices, Desktop* i_Desktop, const std::string& i_Text, double i_Patience = 10) {
    std::string answer = "?";
    // Each call uses the id "match", so a later notice replaces the one before. After a "?" the
    // callback still refers to answer: the notices must go before the next Loop::Frame.
    i_Notices.Show("match", "Found", i_Text, [&](bool i_bShown) { answer = i_bShown ? "+" : "-"; });
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(i_Patience);
    while (answer == "?" && std::chrono::steady_clock::now() < end) {
        if (i_Desktop) i_Desktop->Work();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Loop::Frame();
    }
    return answer;
}

struct DesktopNoticesTest : testing::Test {
    ~DesktopNoticesTest() override { unsetenv("DBUS_SESSION_BUS_ADDRESS"); }
    TestWorld world;
};

TEST_F(DesktopNoticesTest, ReachTheDesktopAndReplaceEachOther) {
    OwnBus bus;
    if (bus.address.empty()) GTEST_SKIP() << "dbus-daemon is not installed";
    setenv("DBUS_SESSION_BUS_ADDRESS", bus.address.c_str(), 1);
    DesktopNotices notices;
    // The bus is there, but no Desktop has taken the name yet: an error instead of a number
    // becomes 0, and so "-".
    EXPECT_EQ(Show(notices, nullptr, "nobody listens"), "-");
    Desktop desktop(bus.address);
    EXPECT_EQ(Show(notices, &desktop, "Bob <3 & co"), "+");
    EXPECT_EQ(Show(notices, &desktop, "again"), "+");
    EXPECT_EQ(desktop.shown, (std::vector<std::string>{"1 Found: Bob &lt;3 &amp; co", "1 Found: again"}));
}

TEST_F(DesktopNoticesTest, HoldUpNobodyWhereNoBusAnswers) {
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1);
    DesktopNotices without;
    EXPECT_EQ(Show(without, nullptr, "no bus"), "-");

    const std::string path = testing::TempDir() + "/mute_bus_" + std::to_string(getpid());
    sockaddr_un address{AF_UNIX, {}};
    path.copy(address.sun_path, sizeof address.sun_path - 1);
    const int mute = socket(AF_UNIX, SOCK_STREAM, 0);
    ASSERT_EQ(bind(mute, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    // Connections are queued but never accepted, so connecting works and the first question stays
    // unanswered.
    listen(mute, 5);
    setenv("DBUS_SESSION_BUS_ADDRESS", ("unix:path=" + path).c_str(), 1);
    const auto before = std::chrono::steady_clock::now();
    {
        // The block puts the destructor inside the measured time. If it waited for the thread, it
        // would hang before the mute bus and miss the 3 s.
        DesktopNotices notices;
        EXPECT_EQ(Show(notices, nullptr, "a mute bus", 0.2), "?");
    }
    EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(3));
    close(mute);
    // Closing a Unix socket leaves its file behind.
    unlink(path.c_str());
}

} // namespace
} // namespace engine
