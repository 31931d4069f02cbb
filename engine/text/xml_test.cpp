/*
 * Checks Parse and the searches on small documents, then texts that must fail or stay unresolved.
 */
#include "engine/text/xml.h"
#include "engine/text/errors.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Xml, ReadsATree) {
    XmlNode document = XmlNode::Parse(
        "<?xml version='1.0'?><texts>\n <!-- x --><entry ID='a'><en>Fish &amp; <b>chips</b>!</en><it/></entry>"
        "<group><entry/></group></texts>");
    auto entries = document.FindAll("entry");
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[0]->AttributeText("ID"), "a");
    // Joins three pieces across two levels: the text before b, the text inside it and the
    // exclamation mark.
    EXPECT_EQ(entries[0]->Find("en")->InnerText(), "Fish & chips!");
    EXPECT_EQ(entries[0]->children[1].name, "it");
    EXPECT_EQ(entries[1]->Attribute("ID"), nullptr);
    EXPECT_TRUE(XmlNode::Parse("").children.empty());
}

TEST(Xml, RefusesWhatIsBrokenAndReadsNoOtherFile) {
    try {
        XmlNode::Parse("<a>\n<b></a>");
        FAIL();
    } catch (const FormatError& error) {
        EXPECT_TRUE(std::string(error.what()).starts_with("XML line 2")) << error.what();
    }
    std::string deep;
    // 100000 levels are far past the limit of 200, so an error must come before the recursion uses
    // up the stack.
    for (int i = 0; i < 100000; ++i) deep += "<a>";
    for (int i = 0; i < 100000; ++i) deep += "</a>";
    EXPECT_THROW(XmlNode::Parse(deep), FormatError);
    // The external entity stays as written; its file is not read.
    EXPECT_EQ(XmlNode::Parse("<!DOCTYPE a [<!ENTITY e SYSTEM '/etc/passwd'>]><a>&e;</a>").InnerText(), "&e;");
}
