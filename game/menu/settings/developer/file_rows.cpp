// These rows show what the game has put away on this machine, by folder, with the room that is left there; and how far
// away hosts are.
#include "engine/files/files.h"
#include "game/app/game_gc.h"
#include "game/menu/matchmaking/latency.h"
#include "game/menu/settings/developer/developer_screen.h"

#include <filesystem>

namespace game::FileRows {

// The rows here use the numbers 0 to 7 on this tab, and graphics_data.cpp adds one with 8 under
// the same name.
static constexpr const char* c_Tab = "developer_files";

// The folder is a template argument so that each row gets a plain function without captures. It is
// a reference to a pointer because a string literal can't be such an argument; the constants below
// can, as they are static.
template <const char* const& Folder>
static std::string Describe() {
    const std::string folder = Files::Join(Files::persistentData(), Folder);
    uintmax_t occupied = 0;
    const std::vector<std::string> files = Files::ListTree(folder);
    std::error_code none;
    // A file may vanish between the listing and this question. The error code keeps that from
    // throwing, and its size is left out, though it still counts as a file: of three with one
    // gone, the row says "3 files" with the size of two. Each call sets the code anew, so one
    // failure doesn't spoil the next.
    for (const std::string& file : files)
        if (const auto size = std::filesystem::file_size(Files::Join(folder, file), none); !none) occupied += size;
    return std::to_string(files.size()) + " files, " + GameGC::PrettyBytes(int64_t(occupied));
}
static constexpr const char *c_Bundles = "assetbundles", *c_Logs = "logs", *c_Pictures = "pictures", *c_All = "";
template <const char* const& Folder>
static constexpr Setting FolderRow(const char* i_Name) {
    return {.name = i_Name, .selected = &Describe<Folder>};
}
static const SettingsRow s_Bundles(c_Tab, FolderRow<c_Bundles>("Bundles"), 0),
    s_Logs(c_Tab, FolderRow<c_Logs>("Logs"), 1), s_Pictures(c_Tab, FolderRow<c_Pictures>("Pictures"), 2),
    s_All(c_Tab, FolderRow<c_All>("All of the player"), 3);

static const SettingsRow s_Room(c_Tab,
                                {.name = "Room left",
                                 .selected =
                                     [] {
                                         std::error_code none;
                                         const auto space = std::filesystem::space(Files::persistentData(), none);
                                         // What is available to this process, which can be less
                                         // than all that is free on the disk. If the system can't
                                         // tell, the row shows a question mark.
                                         return none ? std::string("?") : GameGC::PrettyBytes(int64_t(space.available));
                                     }},
                                4);
static const SettingsRow s_Path(c_Tab, {.name = "Where", .selected = [] { return Files::persistentData(); }}, 5);

static const SettingsRow s_Memory(
    c_Tab, {.name = "Memory", .selected = [] { return GameGC::PrettyBytes(GameGC::GetAllocatedBytes()); }}, 7);

// The best of the places where matches run; at home there is none.
static std::string DescribePing() {
    const GameLiftServerPing* ping = GameLiftAdvancedPing::GetBestPingMain();
    // No ping at all and a value below 1 are treated alike, before anything is read from it.
    if (!ping || ping->value() < 1) return "Invalid ping";
    // The bounds belong to the better side: 60 is still good, 61 to 120 is normal, and bad begins
    // at 121.
    const char* quality = ping->value() > 120 ? "bad" : ping->value() > 60 ? "normal" : "good";
    return ping->locationId + ": " + std::to_string(ping->value()) + "ms, " + quality;
}
static const SettingsRow s_Ping(c_Tab, {.name = "Ping", .selected = &DescribePing}, 6);

} // namespace game::FileRows
