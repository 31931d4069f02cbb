/*
 * Opens one file again and again with different sets of step lists. An open adds what the file
 * still lacks and keeps the rows in it, while a list that falls short of the file, or is given
 * twice, is refused.
 */
#include "backend/storage/database.h"

#include <gtest/gtest.h>
#include <unistd.h>
#include <filesystem>

using namespace backend;

// Two people each add tables; a file that has been with one of them goes on with the other, and with both.
TEST(Database, AFileGetsWhatEachFeatureAddedSinceItWasOpenedLast) {
    const std::string folder =
        (std::filesystem::temp_directory_path() / ("database_test_" + std::to_string(getpid()))).string();
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    const std::string file = folder + "/player.db";

    const Schema::Steps base{Schema::c_Base, {"CREATE TABLE account (id TEXT PRIMARY KEY)"}};
    const Schema::Steps wheel{"wheel", {"CREATE TABLE wheel (account TEXT REFERENCES account, turns INTEGER)"}};
    const Schema::Steps letters{"letters", {"CREATE TABLE letter (text TEXT)"}};
    Schema::Steps laterWheel = wheel;
    laterWheel.steps.push_back("ALTER TABLE wheel ADD COLUMN won INTEGER NOT NULL DEFAULT 7");
    // The temporary closes the file at the end of the statement, so the next open finds the
    // account table but no notes on the lists.
    Database(file, {base}).Run("DROP TABLE schema_step"); // as files were before there were several lists
    {
        Database mine(file, {base, wheel});
        mine.Run("INSERT INTO account (id) VALUES ('A')");
        mine.Run("INSERT INTO wheel (account, turns) VALUES ('A', 3)");
    }
    Database(file, {base, letters}).Run("INSERT INTO letter (text) VALUES ('hello')");
    {
        Database both(file, {base, letters, laterWheel});
        // 3 turns from the insert plus 7, the default that the later ALTER gives to a row already
        // there.
        EXPECT_EQ(both.Int("SELECT turns + won FROM wheel"), 10);
        EXPECT_EQ(both.Text("SELECT text FROM letter"), "hello");
    }
    // The file has taken two wheel steps and this list knows one.
    EXPECT_THROW(Database(file, {base, wheel}), DatabaseTooNew);
    EXPECT_THROW(Database(file, {base, laterWheel, laterWheel}), std::logic_error);
    EXPECT_EQ(Database(file, {base, letters, laterWheel}).Int("PRAGMA user_version"), 1);
    std::filesystem::remove_all(folder);
}
