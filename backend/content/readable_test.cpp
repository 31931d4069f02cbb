/*
 * Plays a host who edits his documents between starts of the program. Each test works on its own
 * copy of the shipped documents: Change plants a slip, and Keep is one start. The kept folder
 * stays between the calls, so a first Keep with good files is what later ones can fall back on.
 * What comes through is mostly compared by the texts of a Content made from the result.
 */
#include "backend/content/readable.h"

#include "backend/content/content.h"
#include "engine/files/files.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include <unistd.h>

namespace backend {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class Readable : public testing::Test {
protected:
    // Declared before the documents, because their path is built from it.
    const std::string folder = testing::TempDir() + "/readable_" + std::to_string(getpid()), // others run beside it
        documents = folder + "/content/documents";
    void SetUp() override {
        // A run that was broken off may have left files, and the copy below would throw on them.
        Files::DeleteTree(folder);
        std::filesystem::create_directories(documents);
        std::filesystem::copy("content/documents", documents, std::filesystem::copy_options::recursive);
    }
    void TearDown() override { Files::DeleteTree(folder); }
    void Change(const std::string& i_File, const std::string& i_From, const std::string& i_To) {
        std::string text;
        Files::Read(documents + "/" + i_File, text);
        // Without this a test would go on with undamaged files once the shipped text has changed.
        // It ends only Change; the test itself runs on but counts as failed.
        ASSERT_NE(text.find(i_From), text.npos);
        Files::Write(documents + "/" + i_File, text.replace(text.find(i_From), i_From.size(), i_To));
    }
    // Nothing puts a folder "hosting" there, so the tests are about the documents alone.
    ReadableDocuments Keep() { return KeepReadable(documents, folder + "/hosting", folder + "/kept"); }
};

TEST_F(Readable, WithoutAMistakeItIsTheSame) {
    const ReadableDocuments kept = Keep();
    EXPECT_THAT(kept.mistakes, IsEmpty());
    EXPECT_EQ(kept.goesOnWith, "");
    EXPECT_EQ(Content(kept.documents).texts(), Content("content/documents").texts());
}
TEST_F(Readable, TheFirstTimeWhatCannotBeReadIsLeftOut) {
    Change("store/ChestsShop.json", "\"vcpCost\": 0,", "\"vcpCost\": 0");
    Change("tables/aircraft.txt", "mg77x8|mg127x4", "mg77x8|mg128x4");
    // Spaces part the values of a row, so one name becomes three values and the row has two too
    // many.
    Change("tables/aircraft.txt", "I-16_type_24", "I-16 type 24");
    const ReadableDocuments kept = Keep();
    EXPECT_THAT(kept.mistakes, ElementsAre(HasSubstr("ChestsShop.json, line 2: a comma"),
                                           HasSubstr("tables/aircraft.txt, line 8: 18 values"),
                                           HasSubstr("tables/aircraft.txt, line 9: guns: no row has 'mg128x4'")));
    const Content content(kept.documents);
    // Nothing was kept before, so the broken file is missing altogether, while of the table only
    // the rows are gone.
    EXPECT_FALSE(content.texts().contains("ChestsShop"));
    EXPECT_THAT(content.texts().at("Aircrafts_Purchase"), Not(HasSubstr("\"fumk2\"")));
}
// Nobody's aircraft is gone because its row has been mistyped.
TEST_F(Readable, LaterWhatCouldBeReadBeforeStays) {
    Keep();
    Change("tables/aircraft.txt", "I-16_type_24", "I-16 type 24");
    Change("new_account.json", "\"slots\": 2,", "\"slots\": 2");
    Change("tables/calendar.txt", "\nchest ", "\nchets ");
    // The second start falls back on what the first has kept. It has to report the same three
    // mistakes and lose nothing more.
    for (int start = 0; start < 2; ++start) {
        const ReadableDocuments kept = Keep();
        EXPECT_EQ(kept.mistakes.size(), 3u);
        EXPECT_EQ(Content(kept.documents).texts(), Content("content/documents").texts());
    }
}
// A gun has another name now, and a slip keeps the new table of aircraft from being read: the old one names a gun that is gone.
TEST_F(Readable, WhatDoesNotFitToTheLastTablesMakesWayForThem) {
    Keep();
    const auto last = Content(documents).texts();
    for (const char* table : {"/tables/guns.txt", "/tables/aircraft.txt"}) {
        std::string text;
        Files::Read(documents + table, text);
        // Renamed in both tables, so the new ones fit to each other and only the slip below brings
        // the old table of aircraft back.
        Files::Write(documents + table, Replace(text, "mg77x8", "mg78x8"));
    }
    Change("tables/aircraft.txt", "I-16_type_24", "I-16 type 24");
    Change("store/SilverShop.json", "\"vcpCost\": 50", "\"vcpCost\": 55");
    for (int start = 0; start < 2; ++start) {
        const ReadableDocuments kept = Keep();
        EXPECT_THAT(kept.mistakes, ElementsAre(HasSubstr("tables/aircraft.txt, line 8: 18 values")));
        EXPECT_THAT(kept.goesOnWith, HasSubstr("all tables"));
        const Content content(kept.documents);
        EXPECT_EQ(content.texts().at("GunItems_Match"), last.at("GunItems_Match"));
        EXPECT_NE(content.texts().at("SilverShop"), last.at("SilverShop"))
            << "what is no table is as the host wants it now";
    }
    // This clash doesn't come from a changed table, so going back to the last tables doesn't help
    // and only the whole last copy is left.
    Files::Write(documents + "/Aircrafts_Info.json", "[]"); // the tables make it
    for (int start = 0; start < 2; ++start) {
        const ReadableDocuments kept = Keep();
        EXPECT_THAT(kept.goesOnWith, HasSubstr("all documents"));
        EXPECT_EQ(Content(kept.documents).texts().at("GunItems_Match"), last.at("GunItems_Match"));
    }
}
TEST_F(Readable, AProgramThatWasKilledHasLostNothing) {
    Keep();
    // Just what is on the disk when the program ends between the two moves of ReplaceLast: the
    // good copy has its other name, and a new one stands beside it. The "{}" would show if that
    // were used.
    std::filesystem::rename(folder + "/kept", folder + "/kept_old");
    Files::Write(folder + "/kept_new/documents/new_account.json", "{}");
    Change("new_account.json", "\"slots\": 2,", "\"slots\": 2");
    // The slip makes this start need the last copy, so the 2 can only come from the folder that
    // was moved back.
    EXPECT_EQ(Content(Keep().documents).newAccount()["slots"].AsInt(), 2);
    EXPECT_THAT(Files::List(folder), ElementsAre("content", "kept"));
}
TEST_F(Readable, WithoutWhatNewPlayersGetNobodyIsLetIn) {
    const std::string file = documents + "/new_account.json";
    std::string good;
    Files::Read(file, good);
    Change("new_account.json", "\"slots\": 2,", "\"slots\": 2");
    EXPECT_THROW(Keep(), FormatError);
    // A missing file is listed nowhere while copying; it shows only when the Content is made, and
    // has to end the same way.
    Files::Delete(file);
    EXPECT_THROW(Keep(), FormatError);
    // A start that failed must not leave a folder that the next one would take for the last good
    // copy.
    EXPECT_FALSE(Files::Exists(folder + "/kept"));
    Files::Write(file, good);
    Keep();
    Files::Delete(file);
    EXPECT_TRUE(Content(Keep().documents).newAccount().IsObject()) << "the last one is still there";
}
TEST_F(Readable, MarksOfEditorsAndTablesOfBeforeAreNoMistakes) {
    // Filled up with spaces to the same width, so the columns behind it stay where they are.
    Change("tables/tiers.txt", "factor battle", "factor mine  "); // there was no such column
    for (const char* name : {"store/ChestsShop.json", "tables/aircraft.txt"}) {
        std::string text;
        Files::Read(documents + "/" + name, text);
        // The three bytes of the UTF-8 mark, before a JSON file and before a table, since the two
        // are read in different ways.
        Files::Write(documents + "/" + name, "\xEF\xBB\xBF" + text);
    }
    const ReadableDocuments kept = Keep();
    EXPECT_THAT(kept.mistakes, IsEmpty());
    auto texts = Content(kept.documents).texts(), shipped = Content("content/documents").texts();
    EXPECT_THAT(texts["SilverShopConfig"], HasSubstr("\"battleFactors\":[]"));
    // These two differ because of the missing column. They are taken out on both sides, so that
    // all the others have to be equal.
    for (const char* changed : {"SilverShopConfig", "ServerConfigs"}) {
        texts.erase(changed);
        shipped.erase(changed);
    }
    EXPECT_EQ(texts, shipped);
}

} // namespace
} // namespace backend
