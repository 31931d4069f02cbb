#include "engine/objects/class.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

using namespace engine;

// A linker that drops an object file drops its classes without a word, and content that names them fails much later.
TEST(Classes, EveryOneThatASourceFileRegistersIsThere) {
    static const std::regex c_Registration(R"(^template struct engine::Class<([\w:]+)>;)");
    std::set<std::string> missing;
    int count = 0;
    for (const char* room : {"engine", "framework", "game", "backend"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(room)) {
            std::string path = file.path().string();
            if (!path.ends_with(".cpp") || path.ends_with("_test.cpp")) continue;
            std::ifstream in(path);
            std::smatch match;
            for (std::string line; std::getline(in, line);)
                if (std::regex_search(line, match, c_Registration) && ++count && !Classes::Find(match[1].str())) missing.insert(match[1].str());
        }
    EXPECT_GT(count, 30);
    EXPECT_TRUE(missing.empty()) << *missing.begin() << " and " << missing.size() - 1 << " more";
}
