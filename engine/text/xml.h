// An XML text as a tree of plain values. Comments, declarations and blanks between elements are left out; entities other
// than XML's own five are not looked up anywhere. Templates and scenes have a reader of their own: engine/objects.
//
//   XmlNode document = XmlNode::Parse(text);
//   for (const XmlNode* entry : document.FindAll("entry")) Use(entry->AttributeText("id"), entry->InnerText());
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

struct XmlNode {
    std::string name; // of an element; empty for the document and for pieces of text
    std::string text; // of a piece of text
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<XmlNode> children;

    // The document, which holds the root element; nothing inside for an empty text. Throws FormatError naming the line.
    static XmlNode Parse(std::string_view i_Text);

    const XmlNode* Find(std::string_view i_Name) const;                 // the first child element of this name, or none
    std::vector<const XmlNode*> FindAll(std::string_view i_Name) const; // at any depth, in document order
    const std::string* Attribute(std::string_view i_Name) const;        // or none
    std::string AttributeText(std::string_view i_Name, std::string_view i_Default = {}) const;
    std::string InnerText() const; // all pieces of text inside, in order
};

} // namespace engine
