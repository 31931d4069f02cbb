/*
 * Answers questions about the machine, the user's locale and the command line, mostly from Linux's
 * system files, the environment and the C library. What lasts between calls sits in function
 * statics: the arguments, ids made in this process, the last sleep total and the low memory watch.
 * The command line reads as empty until SetCommandLine has run.
 */
#include "engine/services/device.h"

#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/random/random.h"
#include "engine/services/host_players.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"

#include <sys/utsname.h>
#include <unistd.h>
#include <map>

#include <cstdlib>
#include <fstream>
#include <thread>

namespace engine {

void Device::UseIdFor(const std::string& i_Host) {
    HostPlayers::Use(i_Host);
}

std::string Device::uniqueId() {
    if (HostPlayers::IsAtHost()) return HostPlayers::All().front().id;
    static std::map<std::string, std::string> s_Unstored; // at least the same one as long as this process lives
    std::string path = Files::Join(Files::persistentData(), "device_id"), id;
    // Only 32 characters count as an id, the length SecretHex(16) has to give. A file of any other
    // length is treated like a missing one and overwritten.
    if (Files::Read(path, id) && id.size() == 32) return id;
    // Kept by path, so that after a failed write the next call returns the same id and tries to
    // store it again.
    std::string& made = s_Unstored[path];
    if (made.empty()) made = SecretHex(16);
    id = made;
    if (!Files::Write(path, id, true))
        Log::Error("The device's id could not be stored: the account will be another one next time");
    return id;
}

std::string Device::model() {
    std::string name;
    // A missing file leaves the name empty, which ends as "Desktop". The file's closing line break
    // is trimmed below.
    Files::Read("/sys/devices/virtual/dmi/id/product_name", name);
    while (!name.empty() && isspace(uint8_t(name.back()))) name.pop_back();
    return name.empty() ? "Desktop" : name;
}
std::string Device::system() {
    utsname names{};
    uname(&names);
    return std::string(names.sysname) + " " + names.release;
}

static std::string Locale() {
    // The first variable that is set and not empty wins, so LC_ALL overrides LANG.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value) return value;
    return "en_US";
}
std::string Device::NameOfLanguage(std::string_view i_Locale) {
    static const std::pair<const char*, const char*> c_Languages[] = {
        {"it", "Italian"}, {"en", "English"},    {"fr", "French"},  {"de", "German"},  {"ja", "Japanese"},
        {"ko", "Korean"},  {"pt", "Portuguese"}, {"ru", "Russian"}, {"es", "Spanish"}, {"tr", "Turkish"},
        {"zh", "Chinese"}, {"id", "Indonesian"}, {"pl", "Polish"}};
    for (auto [code, name] : c_Languages)
        if (i_Locale.starts_with(code)) return name;
    return "";
}
std::string Device::language() {
    const std::string name = NameOfLanguage(Locale());
    return name.empty() ? "English" : name;
}
std::string Device::region() {
    std::string locale = Locale();
    // "de_AT.UTF-8" gives "AT"; "C.UTF-8" has no underscore at index 2 and gives "US".
    return locale.size() >= 5 && locale[2] == '_' ? locale.substr(3, 2) : "US";
}
int Device::processorCount() {
    return int(std::max(std::thread::hardware_concurrency(), 1u));
}
bool Device::HasSlept() { // one of the two clocks stands still meanwhile
    auto seconds = [](clockid_t clock) {
        timespec now{};
        clock_gettime(clock, &now);
        return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
    };
    // CLOCK_BOOTTIME counts suspended time and CLOCK_MONOTONIC does not, so the difference is the
    // total sleep since boot. If it grows from 100 to 130 s, this call returns true and the next
    // one false. The very first call only sets the mark.
    const double slept = seconds(CLOCK_BOOTTIME) - seconds(CLOCK_MONOTONIC);
    static double s_Slept = slept;
    return slept - std::exchange(s_Slept, slept) > 0.5;
}
int Device::memoryMegabytes() {
    // Dividing first keeps the product small: 4194304 pages of 4096 bytes give 4096 * 4096 / 1024
    // = 16384.
    return int(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024);
}

static std::vector<std::string>& Arguments() {
    static std::vector<std::string> arguments;
    return arguments;
}
const std::vector<std::string>& Device::commandLine() {
    return Arguments();
}
void Device::SetCommandLine(int i_Count, char** i_Arguments) {
    // Leaves out the program's name, so i_Count must be at least 1.
    Arguments().assign(i_Arguments + 1, i_Arguments + i_Count);
}
std::string Device::CommandLineValue(std::string_view i_Name, std::string_view i_Default) {
    const auto& all = Arguments();
    // Stops before the last argument, which has no value behind it. The first match wins.
    for (size_t i = 0; i + 1 < all.size(); ++i)
        if (all[i] == i_Name) return all[i + 1];
    return std::string(i_Default);
}
bool Device::HasCommandLine(std::string_view i_Name) {
    for (const std::string& argument : Arguments())
        if (argument == i_Name) return true;
    return false;
}

// A desktop tells nobody, so somebody has to look.
static bool IsShortOfMemory() {
    std::ifstream file("/proc/meminfo");
    double total = 0, available = 0, value = 0;
    // getline takes the rest of the line, because some entries have no unit and a plain read would
    // swallow the next name.
    for (std::string name, unit; file >> name >> value && std::getline(file, unit);) {
        if (name == "MemTotal:") total = value;
        if (name == "MemAvailable:") available = value;
    }
    // Without the file both are 0, which does not count as short.
    return available < total * 0.05;
}
EventPort<>& Device::onLowMemory() {
    static Event<> s_OnLowMemory;
    // The watch is subscribed once, at the first call; until then nobody looks.
    static const bool s_bWatched = [] {
        Loop::On(FrameSlot::EndOfFrame).Subscribe([looked = 0.0, bWasShort = false]() mutable {
            constexpr double c_Pause = 10; // s
            // The second condition is for a clock that was set back: with looked at 500 and the
            // time at 0 again, the first alone would keep it silent until 510.
            if (Clock::unscaledTime - looked < c_Pause && Clock::unscaledTime > looked) return;
            looked = Clock::unscaledTime;
            const bool bShort = IsShortOfMemory();
            // Raised only on the change to short, not at each look while it lasts.
            if (bShort && !bWasShort) s_OnLowMemory.Raise();
            bWasShort = bShort;
        });
        return true;
    }();
    (void)s_bWatched;
    return s_OnLowMemory.port();
}

} // namespace engine
