/*
 * Turns XML text into a tree of XmlNode values that own their strings, so the pugixml document can
 * go when Parse returns. ReadNode copies depth first, and the searches walk the copy. The pointers
 * they answer lead into that tree and last only while it lives unchanged.
 */
#include "engine/text/xml.h"

#include "engine/text/errors.h"

#include <fmt/format.h>
#include <pugixml.hpp>

#include <algorithm>

namespace engine {

// Pieces of text become children without a name, which keeps their place among the elements:
// a<b/>c gives three children.
static void ReadNode(pugi::xml_node i_Node, XmlNode& o_Node, int i_Depth) {
    // The document is depth 0, so 200 nested elements pass and the 201st throws.
    if (i_Depth > 200)
        throw FormatError("XML: elements stand too deep in each other"); // the tree is walked recursively
    o_Node.name = i_Node.name();
    for (pugi::xml_attribute attribute : i_Node.attributes())
        o_Node.attributes.emplace_back(attribute.name(), attribute.value());
    for (pugi::xml_node child : i_Node.children()) {
        XmlNode& copy = o_Node.children.emplace_back();
        if (child.type() == pugi::node_element)
            ReadNode(child, copy, i_Depth + 1);
        else
            copy.text = child.value();
    }
}

XmlNode XmlNode::Parse(std::string_view i_Text) {
    XmlNode root;
    if (i_Text.empty()) return root;
    pugi::xml_document document;
    if (pugi::xml_parse_result result = document.load_buffer(i_Text.data(), i_Text.size()); !result) {
        size_t place = std::min(size_t(std::max<ptrdiff_t>(result.offset, 0)), i_Text.size());
        throw FormatError(fmt::format("XML line {}: {}",
                                      std::count(i_Text.begin(), i_Text.begin() + ptrdiff_t(place), '\n') + 1,
                                      result.description()));
    }
    ReadNode(document, root, 0);
    return root;
}

// An empty name finds nothing; otherwise it would match the pieces of text.
const XmlNode* XmlNode::Find(std::string_view i_Name) const {
    for (const XmlNode& child : children)
        if (!i_Name.empty() && child.name == i_Name) return &child;
    return nullptr;
}
// An element is added before those inside it, which gives document order.
static void Collect(const XmlNode& i_Node, std::string_view i_Name, std::vector<const XmlNode*>& io_Found) {
    for (const XmlNode& child : i_Node.children) {
        if (!i_Name.empty() && child.name == i_Name) io_Found.push_back(&child);
        Collect(child, i_Name, io_Found);
    }
}
std::vector<const XmlNode*> XmlNode::FindAll(std::string_view i_Name) const {
    std::vector<const XmlNode*> found;
    Collect(*this, i_Name, found);
    return found;
}
const std::string* XmlNode::Attribute(std::string_view i_Name) const {
    for (const auto& [key, value] : attributes)
        if (key == i_Name) return &value;
    return nullptr;
}
// An attribute that is present but empty answers the empty text, not the default.
std::string XmlNode::AttributeText(std::string_view i_Name, std::string_view i_Default) const {
    const std::string* found = Attribute(i_Name);
    return found ? *found : std::string(i_Default);
}
std::string XmlNode::InnerText() const {
    std::string all = text;
    for (const XmlNode& child : children) all += child.InnerText();
    return all;
}

} // namespace engine
