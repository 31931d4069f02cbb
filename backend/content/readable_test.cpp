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
    const std::string folder = testing::TempDir() + "/readable_" + std::to_string(getpid()), // others run beside it
        documents = folder + "/content/documents";
    void SetUp() override {
        Files::DeleteTree(folder);
        std::filesystem::create_directories(documents);
        std::filesystem::copy("content/documents", documents, std::filesystem::copy_options::recursive);
    }
    void TearDown() override { Files::DeleteTree(folder); }
    void Change(const std::string& i_File, const std::string& i_From, const std::string& i_To) {
        std::string text;
        Files::Read(documents + "/" + i_File, text);
        ASSERT_NE(text.find(i_From), text.npos);
        Files::Write(documents + "/" + i_File, text.replace(text.find(i_From), i_From.size(), i_To));
    }
    ReadableDocuments Keep() { return KeepReadable(documents, folder + "/hosting", folder + "/kept"); }
};

TEST_F(Readable, WithoutAMistakeItIsTheSame) {
    const ReadableDocuments kept = Keep();
    EXPECT_THAT(kept.mistakes, IsEmpty());
    EXPECT_EQ(Content(kept.documents).texts(), Content("content/documents").texts());
}
TEST_F(Readable, TheFirstTimeWhatCannotBeReadIsLeftOut) {
    Change("store/ChestsShop.json", "\"vcpCost\": 0,", "\"vcpCost\": 0");
    Change("tables/aircraft.txt", "mg77x8|mg127x4", "mg77x8|mg128x4");
    Change("tables/aircraft.txt", "I-16_type_24", "I-16 type 24");
    const ReadableDocuments kept = Keep();
    EXPECT_THAT(kept.mistakes, ElementsAre(HasSubstr("ChestsShop.json, line 2: a comma"),
                                           HasSubstr("tables/aircraft.txt, line 8: 18 values"),
                                           HasSubstr("tables/aircraft.txt, line 9: guns: no row has 'mg128x4'")));
    const Content content(kept.documents);
    EXPECT_FALSE(content.texts().contains("ChestsShop"));
    EXPECT_THAT(content.texts().at("Aircrafts_Purchase"), Not(HasSubstr("\"fumk2\"")));
}
// Nobody's aircraft is gone because its row has been mistyped.
TEST_F(Readable, LaterWhatCouldBeReadBeforeStays) {
    Keep();
    Change("tables/aircraft.txt", "I-16_type_24", "I-16 type 24");
    Change("new_account.json", "\"slots\": 2,", "\"slots\": 2");
    Change("tables/calendar.txt", "\nchest ", "\nchets ");
    for (int start = 0; start < 2; ++start) {
        const ReadableDocuments kept = Keep();
        EXPECT_EQ(kept.mistakes.size(), 3u);
        EXPECT_EQ(Content(kept.documents).texts(), Content("content/documents").texts());
    }
}
TEST_F(Readable, WithoutWhatNewPlayersGetNobodyIsLetIn) {
    Change("new_account.json", "\"slots\": 2,", "\"slots\": 2");
    EXPECT_THROW(Keep(), FormatError);
    EXPECT_FALSE(Files::Exists(folder + "/kept"));
}

} // namespace
} // namespace backend
