// Files of the player and of the game. A write never leaves half a file: it goes beside the old one and takes its place
// when it is safe on the disk. Names that come from data, peers or players are looked up in an index, never joined to a
// path.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Files {
public:
    // Where the player's things live; made when missing. It may change during the start, so ask each time.
    static std::string persistentData();
    static void SetPersistentData(std::string i_Folder); // empty: the usual place again
    static std::string cache();                          // may be emptied by anybody at any time

    static bool Exists(const std::string& i_Path);
    static bool Read(const std::string& i_Path, std::string& o_Text);
    static bool Write(const std::string& i_Path, std::string_view i_Text,
                      bool i_bSecret = false); // secret: for its owner only
    static bool Delete(const std::string& i_Path);
    static bool DeleteTree(const std::string& i_Path);
    static bool Move(const std::string& i_From, const std::string& i_To);
    static std::vector<std::string> List(const std::string& i_Folder);     // names, sorted
    static std::vector<std::string> ListTree(const std::string& i_Folder); // files at any depth, their paths below it
    static std::string Join(std::string_view i_Folder, std::string_view i_Name);
};

} // namespace engine
