/*
 * Finds the folder where the player's desktop keeps pictures and copies a finished picture there
 * under a name made from the current time.
 */
#include "game/menu/profile/picture_folder.h"

#include "engine/files/files.h"
#include "engine/text/date_time.h"
#include "engine/text/text.h"
#include "game/common/namespace.h"

#include <cstdlib>

namespace game {

// Desktops say it in a file of theirs, as a place below the home folder or as a whole path.
std::string PictureFolder::Get() {
    const char *home = std::getenv("HOME"), *settings = std::getenv("XDG_CONFIG_HOME");
    // Without a home folder there is no desktop setting to look up, so the game's own data folder
    // serves.
    if (!home) return Files::Join(Files::persistentData(), "pictures");
    constexpr std::string_view c_Key = "XDG_PICTURES_DIR=\"", c_Home = "$HOME/";
    std::string text;
    Files::Read(Files::Join(settings ? settings : Files::Join(home, ".config"), "user-dirs.dirs"), text);
    for (const std::string& line : Split(text, '\n')) {
        if (!line.starts_with(c_Key) || !line.ends_with('"')) continue;
        // Cuts off the key and the closing quote: XDG_PICTURES_DIR="$HOME/Bilder" leaves
        // $HOME/Bilder, which becomes Bilder below the home folder. Any other relative value is
        // passed over, and Pictures remains.
        const std::string told = line.substr(c_Key.size(), line.size() - c_Key.size() - 1);
        if (told.starts_with(c_Home)) return Files::Join(home, told.substr(c_Home.size()));
        if (told.starts_with('/')) return told;
    }
    return Files::Join(home, "Pictures");
}
bool PictureFolder::Take(const std::string& i_Path) {
    std::string bytes;
    // Exact to the second, so two pictures within one second would share a name.
    const std::string name = "profile-" + DateTime::Now().Format("yyyyMMdd-HHmmss") + ".png";
    return Files::Read(i_Path, bytes) && Files::Write(Files::Join(Get(), name), bytes);
}

} // namespace game
