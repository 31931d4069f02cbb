/*
 * Searches the .cpp files of four source folders for lines that register a class, and checks that
 * the program knows each by its full name and that the simple name leads to the same class. The
 * folders are relative, so it has to run in the directory that holds them.
 */
#include "engine/objects/class.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>

using namespace engine;

// A linker that drops an object file drops its classes without a word, and content that names them fails much later.
TEST(Classes, EveryOneThatASourceFileRegistersIsThere) {
    const std::string c_Line = "template struct engine::Class<";
    std::set<std::string> missing;
    int count = 0;
    for (const char* room : {"engine", "framework", "game", "backend"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(room)) {
            std::string path = file.path().string();
            if (!path.ends_with(".cpp") || path.ends_with("_test.cpp")) continue;
            std::ifstream in(path);
            for (std::string line; std::getline(in, line);)
                if (line.starts_with(c_Line)) {
                    std::string name = line.substr(c_Line.size(), line.find('>') - c_Line.size());
                    ++count;
                    if (!Classes::Find(name)) missing.insert(name);
                    const std::string simple = name.substr(name.rfind(':') + 1);
                    EXPECT_EQ(Classes::Find(name), Classes::Find(simple))
                        << "<" << simple << "> in a template may mean " << name << " or another class";
                }
        }
    // Without this the test would pass when the search found no registrations at all.
    EXPECT_GT(count, 30);
    // The message is only built on failure, when the set has a first element.
    EXPECT_TRUE(missing.empty()) << *missing.begin() << " and " << missing.size() - 1 << " more";
}
