/*
 * Wraps POSIX and std::filesystem calls for reading, writing and listing files, and settles where
 * the player's data and the cache live. Reading, writing and moving answer with false on failure,
 * and a failed write is logged as well. The data folder can be set from outside, which moves the
 * cache below it, too.
 */
#include "engine/files/files.h"

#include "engine/text/log.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>

namespace engine {

namespace fs = std::filesystem;

namespace {
std::string s_PersistentData;

// A variable that is set replaces the home folder and i_Below together: XDG_DATA_HOME=/data gives
// /data/airgame, while HOME=/home/player alone gives /home/player/.local/share/airgame. An empty
// variable counts as not set.
std::string Home(const char* i_Variable, const char* i_Below) {
    const char* folder = std::getenv(i_Variable);
    const char* home = std::getenv("HOME");
    std::string path = folder && *folder ? folder : std::string(home && *home ? home : "/tmp") + i_Below;
    return path + "/airgame";
}
std::string Made(std::string i_Path) {
    std::error_code error;
    // A failure is not reported here; the path is returned all the same.
    fs::create_directories(i_Path, error);
    return i_Path;
}
} // namespace

std::string Files::persistentData() {
    return Made(s_PersistentData.empty() ? Home("XDG_DATA_HOME", "/.local/share") : s_PersistentData);
}
void Files::SetPersistentData(std::string i_Folder) {
    s_PersistentData = std::move(i_Folder);
}
std::string Files::cache() {
    return Made(s_PersistentData.empty() ? Home("XDG_CACHE_HOME", "/.cache") : s_PersistentData + "/cache");
}

bool Files::Exists(const std::string& i_Path) {
    std::error_code error;
    return fs::exists(i_Path, error);
}

bool Files::Read(const std::string& i_Path, std::string& o_Text) {
    const int file = open(i_Path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat about {};
    bool bOk = file >= 0 && fstat(file, &about) == 0 && !S_ISDIR(about.st_mode);
    std::string text;
    size_t done = 0;
    for (ssize_t part = 1; bOk && part != 0;) {
        // One byte more than the size lets the end be seen without growing: 5 bytes go into a
        // buffer of 6, and the next read gives 0. A reported size of 0 starts with 1 byte, then 2,
        // 4 and so on.
        if (done == text.size())
            text.resize(std::max(done * 2, size_t(about.st_size) + 1)); // some do not tell their size
        part = read(file, text.data() + done, text.size() - done);
        if (part > 0) done += size_t(part);
        bOk = part >= 0 || errno == EINTR;
    }
    if (file >= 0) close(file);
    if (!bOk) return false;
    text.resize(done);
    o_Text = std::move(text);
    return true;
}

bool Files::Write(const std::string& i_Path, std::string_view i_Text, bool i_bSecret) {
    static std::atomic<int> s_Number = 0;
    std::error_code error;
    if (auto folder = fs::path(i_Path).parent_path(); !folder.empty()) fs::create_directories(folder, error);
    // In the same folder, since rename replaces a file in one step only within one file system.
    // Process id and counter keep two writers apart.
    std::string beside = i_Path + "." + std::to_string(getpid()) + "-" + std::to_string(++s_Number) + ".new";
    int file = open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, i_bSecret ? 0600 : 0644);
    bool bOk = file >= 0;
    for (size_t done = 0; bOk && done < i_Text.size();) {
        ssize_t written = write(file, i_Text.data() + done, i_Text.size() - done);
        if (written < 0 && errno == EINTR) continue;
        // Writing 0 bytes counts as a failure, or the loop might never end.
        bOk = written > 0;
        done += size_t(std::max<ssize_t>(written, 0));
    }
    if (file >= 0) {
        // Synced before the rename, or a crash could leave the new name on a file without its
        // content. In the next line close() stands first, so that it runs even after a failure.
        bOk = bOk && fsync(file) == 0;
        bOk = close(file) == 0 && bOk;
    }
    bOk = bOk && rename(beside.c_str(), i_Path.c_str()) == 0;
    if (!bOk) {
        Log::Error("{} could not be written: {}", i_Path, std::strerror(errno));
        unlink(beside.c_str());
    }
    return bOk;
}

bool Files::Delete(const std::string& i_Path) {
    std::error_code error;
    return fs::remove(i_Path, error);
}
bool Files::DeleteTree(const std::string& i_Path) {
    std::error_code error;
    // On an error remove_all returns the largest number there is, so the count alone would look
    // like success. When there was nothing to delete the answer is false, too.
    return fs::remove_all(i_Path, error) > 0 && !error;
}
bool Files::Move(const std::string& i_From, const std::string& i_To) {
    std::error_code error;
    fs::rename(i_From, i_To, error);
    return !error;
}
std::vector<std::string> Files::List(const std::string& i_Folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (const auto& entry : fs::directory_iterator(i_Folder, error)) names.push_back(entry.path().filename());
    std::sort(names.begin(), names.end());
    return names;
}
std::vector<std::string> Files::ListTree(const std::string& i_Folder) {
    std::vector<std::string> paths;
    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(i_Folder, error))
        if (entry.is_regular_file(error)) paths.push_back(entry.path().lexically_relative(i_Folder));
    std::sort(paths.begin(), paths.end());
    return paths;
}
std::string Files::Join(std::string_view i_Folder, std::string_view i_Name) {
    while (i_Name.starts_with('/')) i_Name.remove_prefix(1); // never leaves the folder
    std::string path = fs::path(i_Folder) / fs::path(i_Name);
    return fs::path(path).lexically_normal();
}

} // namespace engine
