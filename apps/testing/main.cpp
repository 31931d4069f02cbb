// The entry of every test program. What tests keep lies in a folder of their own: a player's game is none of their business.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

int main(int argc, char** argv) {
    std::string folder = (std::filesystem::temp_directory_path() / "airgame_tests_XXXXXX").string();
    if (!mkdtemp(folder.data())) return 1;
    setenv("XDG_DATA_HOME", folder.c_str(), 1);
    setenv("XDG_CACHE_HOME", folder.c_str(), 1);
    setenv("XDG_CONFIG_HOME", folder.c_str(), 1);
    std::ofstream(folder + "/user-dirs.dirs") << "XDG_PICTURES_DIR=\"" << folder << "\"\n"; // a profile can be saved
    testing::InitGoogleTest(&argc, argv);
    const int result = RUN_ALL_TESTS();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
    return result;
}
