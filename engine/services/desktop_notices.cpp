/*
 * Shows notices on the desktop over D-Bus. Show files the callback under a new number and queues
 * the notice in the shared Line; Talk, the loop of a detached thread, takes one notice at a time,
 * lets Bus send it, and posts the result back through Loop, so that the callback runs in the
 * game's frame. While notices are open, the thread also wakes every 200 ms to look for clicks, and
 * a click brings the window to the front. The mutex guards the queue and the end flag, while the
 * callbacks belong to the game's thread and the connection to Talk's.
 */
#include "engine/services/desktop_notices.h"

#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/render/window.h"
#include "engine/text/text.h"

#include <SDL.h>
#include <dbus/dbus.h>

#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <mutex>
#include <optional>
#include <thread>

namespace engine {

namespace {

constexpr const char *c_Name = "org.freedesktop.Notifications", *c_Path = "/org/freedesktop/Notifications";
// Holds for each question: Bus::Show asks two, so it can block for some 10 s once connected.
constexpr int c_Patience = 5000; // ms, for one answer

struct Notice {
    std::string id, title, text;
    int question = 0; // whose answer is waited for
};

class Bus { // of one thread
public:
    ~Bus() { Close(); }
    uint32_t Show(const Notice& i_Notice, uint32_t i_Former); // its number on the desktop; 0: nobody shows it
    bool TakeClick(std::map<std::string, uint32_t>& io_Open); // on one of these; those that are gone leave the list

private:
    bool Open();
    bool ReadsMarkup(); // texts count as markup there
    void Close();
    DBusMessage* Ask(DBusMessage* i_Question);
    static DBusMessage* Question(const char* i_Method) {
        return dbus_message_new_method_call(c_Name, c_Path, c_Name, i_Method);
    }
    DBusConnection* m_Connection = nullptr;
};

// Empty: there is none. The library would start one then, to which nobody listens.
std::string AddressOfBus() {
    // The variable wins over the usual socket. With a runtime folder /run/user/1000 the second way
    // gives "unix:path=/run/user/1000/bus", if that exists.
    if (const char* named = std::getenv("DBUS_SESSION_BUS_ADDRESS"); named && *named) return named;
    const char* folder = std::getenv("XDG_RUNTIME_DIR");
    const std::string usual = folder ? Files::Join(folder, "bus") : "";
    return folder && Files::Exists(usual) ? "unix:path=" + usual : "";
}
bool Bus::Open() {
    if (m_Connection && !dbus_connection_get_is_connected(m_Connection)) Close();
    if (m_Connection) return true;
    const std::string address = AddressOfBus();
    // Private, because libdbus does not allow a shared connection to be closed, as Close does.
    m_Connection = address.empty() ? nullptr : dbus_connection_open_private(address.c_str(), nullptr);
    if (!m_Connection) return false;
    // Otherwise libdbus may end the whole process when the bus goes away.
    dbus_connection_set_exit_on_disconnect(m_Connection, false);
    if (!dbus_bus_register(m_Connection, nullptr)) {
        Close();
        return false;
    }
    dbus_bus_add_match(m_Connection, Format("type='signal',interface='{0}'", c_Name).c_str(), nullptr);
    return true;
}
bool Bus::ReadsMarkup() {
    DBusMessage* answer = Ask(Question("GetCapabilities"));
    if (!answer) return false;
    char** names = nullptr;
    int count = 0;
    bool bReads = false;
    if (dbus_message_get_args(answer, nullptr, DBUS_TYPE_ARRAY, DBUS_TYPE_STRING, &names, &count, DBUS_TYPE_INVALID))
        for (int i = 0; i < count; ++i)
            if (!std::strcmp(names[i], "body-markup")) bReads = true;
    dbus_free_string_array(names);
    dbus_message_unref(answer);
    return bReads;
}
void Bus::Close() {
    if (!m_Connection) return;
    dbus_connection_close(m_Connection);
    dbus_connection_unref(std::exchange(m_Connection, nullptr));
}
// Consumes the question and leaves the answer to the caller to unref. Null stands for a timeout as
// well as for an error reply. Signals that arrive during the wait stay queued for TakeClick.
DBusMessage* Bus::Ask(DBusMessage* i_Question) {
    DBusMessage* answer = dbus_connection_send_with_reply_and_block(m_Connection, i_Question, c_Patience, nullptr);
    dbus_message_unref(i_Question);
    return answer;
}

uint32_t Bus::Show(const Notice& i_Notice, uint32_t i_Former) {
    if (!Open()) return 0;
    // Names of other players stand in some texts.
    std::string text = i_Notice.text;
    // The ampersand goes first, or those of the new entities would be escaped again: "<" would
    // become "&lt;" and then "&amp;lt;".
    if (ReadsMarkup()) text = Replace(Replace(Replace(text, "&", "&amp;"), "<", "&lt;"), ">", "&gt;");
    const char *app = "Airgame", *icon = "", *title = i_Notice.title.c_str(), *body = text.c_str();
    // libdbus takes only valid UTF-8 in strings, so other text counts as not shown.
    if (!dbus_validate_utf8(title, nullptr) || !dbus_validate_utf8(body, nullptr)) return 0;
    const char* actions[] = {"default", ""};
    const char** list = actions;
    const int32_t stays = -1; // as long as the desktop likes
    DBusMessage* question = Question("Notify");
    dbus_message_append_args(question, DBUS_TYPE_STRING, &app, DBUS_TYPE_UINT32, &i_Former, DBUS_TYPE_STRING, &icon,
                             DBUS_TYPE_STRING, &title, DBUS_TYPE_STRING, &body, DBUS_TYPE_ARRAY, DBUS_TYPE_STRING,
                             &list, 2, DBUS_TYPE_INVALID);
    // Notify expects a dictionary of hints before the timeout, even an empty one, and
    // dbus_message_append_args cannot write dictionaries. The iterator goes on behind what was
    // appended above.
    DBusMessageIter all, hints;
    dbus_message_iter_init_append(question, &all);
    dbus_message_iter_open_container(&all, DBUS_TYPE_ARRAY, "{sv}", &hints);
    dbus_message_iter_close_container(&all, &hints);
    dbus_message_iter_append_basic(&all, DBUS_TYPE_INT32, &stays);
    DBusMessage* answer = Ask(question);
    uint32_t number = 0;
    if (answer && !dbus_message_get_args(answer, nullptr, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID)) number = 0;
    if (answer) dbus_message_unref(answer);
    return number;
}
bool Bus::TakeClick(std::map<std::string, uint32_t>& io_Open) {
    if (!m_Connection || !dbus_connection_read_write(m_Connection, 0)) { // the bus has gone, and all that was on it
        io_Open.clear();
        return false;
    }
    bool bTaken = false;
    while (DBusMessage* message = dbus_connection_pop_message(m_Connection)) {
        uint32_t number = 0;
        const bool bClosed = dbus_message_is_signal(message, c_Name, "NotificationClosed");
        const bool bClicked = dbus_message_is_signal(message, c_Name, "ActionInvoked");
        if (bClosed || bClicked) dbus_message_get_args(message, nullptr, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        // Either signal ends a notice, but only a click on one of ours counts as taken. Other
        // messages leave the number at 0, which matches nothing, since Talk never stores 0.
        const size_t gone = std::erase_if(io_Open, [&](const auto& one) { return one.second == number; });
        bTaken |= bClicked && gone; // those of other programs are heard, too
        dbus_message_unref(message);
    }
    return bTaken;
}

// Has to run in the game's thread: SDL keeps the current GL window per thread, so the bus thread
// would find none.
void BringToFront() {
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    if (!window) return;
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
    SDL_RaiseWindow(window);
}

} // namespace

struct DesktopNotices::Line {
    std::mutex mutex;
    std::condition_variable wake;
    std::deque<Notice> waiting;
    bool bGone = false;
    std::map<int, std::function<void(bool)>> whoAsked; // the game's, which the thread never touches

    void Post(std::function<void()> i_Job) { // never into a game that has ended
        // The destructor sets bGone under the same lock, so nothing is posted after it. Jobs
        // posted earlier may still run; they hold the Line themselves.
        std::lock_guard lock(mutex);
        if (!bGone) Loop::Post(std::move(i_Job));
    }
};

static void Talk(const std::shared_ptr<DesktopNotices::Line>& i_Line) {
    Bus bus;
    std::map<std::string, uint32_t> open;
    while (true) {
        std::optional<Notice> next;
        {
            // The lock ends with this block: Post takes the same mutex, and the game's Show would
            // otherwise wait as long as the bus does.
            std::unique_lock lock(i_Line->mutex);
            auto isCalled = [&] { return i_Line->bGone || !i_Line->waiting.empty(); };
            if (open.empty())
                i_Line->wake.wait(lock, isCalled);
            else
                i_Line->wake.wait_for(lock, std::chrono::milliseconds(200), isCalled); // then looks for clicks
            if (i_Line->bGone) return;
            if (!i_Line->waiting.empty()) {
                next = std::move(i_Line->waiting.front());
                i_Line->waiting.pop_front();
            }
        }
        if (next) {
            const auto former = open.find(next->id);
            const uint32_t number = bus.Show(*next, former == open.end() ? 0 : former->second);
            if (number) open[next->id] = number;
            // Runs in the game's thread. extract removes the callback before it is called, so it
            // runs once at most and may itself call Show. After the destructor has cleared the map
            // it yields nothing, and nobody is called.
            i_Line->Post([i_Line, question = next->question, number] {
                if (auto asked = i_Line->whoAsked.extract(question)) asked.mapped()(number != 0);
            });
        }
        if (!open.empty() && bus.TakeClick(open)) i_Line->Post(&BringToFront);
    }
}

// Nobody waits for the thread's end: it may sit before a bus that does not answer.
DesktopNotices::DesktopNotices() : m_Line(std::make_shared<Line>()) {
    // The thread gets its own share of the Line and not this, since it may outlive the object.
    std::thread([line = m_Line] { Talk(line); }).detach();
}
DesktopNotices::~DesktopNotices() {
    m_Line->whoAsked.clear();
    std::lock_guard lock(m_Line->mutex);
    m_Line->bGone = true;
    m_Line->wake.notify_all();
}
bool DesktopNotices::IsPlayerElsewhere() {
    return Window::IsOpen() && !Window::IsOffscreen() && !SDL_GetKeyboardFocus();
}
void DesktopNotices::Show(const std::string& i_Id, const std::string& i_Title, const std::string& i_Text,
                          std::function<void(bool)> i_Done) {
    // Numbered by call and not by id: two notices with one id replace each other on the desktop,
    // yet questions 1 and 2 each get their own answer.
    m_Line->whoAsked[++m_Asked] = std::move(i_Done);
    std::lock_guard lock(m_Line->mutex);
    m_Line->waiting.push_back({i_Id, i_Title, i_Text, m_Asked});
    m_Line->wake.notify_all();
}

} // namespace engine
