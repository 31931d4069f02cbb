/*
 * Turns authored XML into silent object trees and settings. ReadXml parses a text and stamps its
 * elements with file and line; TemplateReader::Expand merges an element with the templates it
 * stands on into one tree. Build makes objects and components from that tree and reads their plain
 * fields, and PointReferences walks the same fields again to set the references once all objects
 * exist. Mistakes in the content are gathered with their place and not thrown one by one:
 * templates and settings then throw them joined, while a scene logs them and shows what it can.
 */
#include "engine/objects/template.h"

#include "engine/json/json.h"
#include "engine/objects/constants.h"
#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/twins.h"
#include "engine/objects/world.h"
#include "engine/text/errors.h"
#include "engine/text/log.h"

#include <fmt/format.h>
#include <pugixml.hpp>

#include <algorithm>
#include <charconv>
#include <cstring>
#include <map>
#include <set>
#include <sstream>

namespace engine {

namespace {

constexpr const char* c_At = "_at"; // every element remembers where it was written, across templates

struct Source {
    pugi::xml_document document;
    std::string error;
};

bool IsTrue(std::string_view i_Text) {
    return i_Text == "true" || i_Text == "1";
}

void MarkLines(pugi::xml_node i_Node, const std::string& i_File, const std::vector<ptrdiff_t>& i_LineStarts) {
    for (pugi::xml_node child : i_Node.children()) {
        if (child.type() != pugi::node_element) continue;
        auto line = std::upper_bound(i_LineStarts.begin(), i_LineStarts.end(), child.offset_debug());
        std::string at = fmt::format("{}:{}", i_File, line - i_LineStarts.begin());
        // Constants are filled in before any merging, so the later steps see plain values and an
        // error still names the line where the constant was used.
        for (pugi::xml_attribute attribute : child.attributes())
            if (std::strchr(attribute.value(), '$')) try {
                    attribute = ExpandConstants(attribute.value()).c_str();
                } catch (const FormatError& error) {
                    throw FormatError(at + ": " + error.what());
                }
        // Added after the loop over the attributes, so the mark itself is not searched for
        // constants. Its leading underscore keeps it out of the checks for unknown names.
        child.append_attribute(c_At) = at.c_str();
        MarkLines(child, i_File, i_LineStarts);
    }
}

void ReadXml(std::string_view i_Text, const std::string& i_File, pugi::xml_document& o_Document) {
    std::vector<ptrdiff_t> lineStarts{0};
    for (size_t i = 0; i < i_Text.size(); ++i)
        if (i_Text[i] == '\n') lineStarts.push_back(ptrdiff_t(i) + 1);
    // The document keeps its own copy of the text, so i_Text need not live longer than this call.
    pugi::xml_parse_result result = o_Document.load_buffer(i_Text.data(), i_Text.size());
    if (!result) {
        auto line = std::upper_bound(lineStarts.begin(), lineStarts.end(), result.offset) - lineStarts.begin();
        throw FormatError(fmt::format("{}:{}: {}", i_File, line, result.description()));
    }
    MarkLines(o_Document, i_File, lineStarts);
}

std::string ReadFile(const std::string& i_Path) {
    auto text = ReadAuthored(i_Path);
    if (!text) throw FormatError(fmt::format("{}.xml: there is no such file", i_Path));
    return *text;
}

} // namespace

// Fields of a component, taken from the attributes and children of its element.
class XmlFields : public Fields {
public:
    // The list belongs to the caller and must outlive this object.
    XmlFields(std::vector<std::string>& o_Errors) : m_Errors(o_Errors) {}

    // First all plain fields are read; once every object exists, the same walk points the references.
    void Read(pugi::xml_node i_Node, Component* i_Owner, bool i_bReferences, auto i_Visit) {
        m_Node = i_Node;
        m_Owner = i_Owner;
        m_bReferences = i_bReferences;
        m_Known.clear();
        i_Visit(*this);
        // Comes after the visit, because the visit is what fills m_Known, and in the first walk
        // only, or an unknown name would be told twice.
        if (!i_bReferences) Complain(i_Node, {"enabled", "remove"});
    }
    // False in the reference walk, in which no plain value is written.
    bool IsReading() const override { return !m_bReferences; }

    // Climbs to the nearest element with a mark. Marks are merged like other attributes, with the
    // deriving file last, so a changed object names the place that changed it and not the one in
    // its base.
    static std::string Where(pugi::xml_node i_Node) {
        for (pugi::xml_node node = i_Node; node; node = node.parent())
            if (auto at = node.attribute(c_At)) return at.value();
        return "?";
    }

protected:
    // Notes the key as a known field even when the element lacks it; Complain depends on that, and
    // it is why m_Known is mutable. Without a key the question is about a list element, which is
    // there by itself.
    bool Has(const char* i_Key) const override {
        if (i_Key) m_Known.push_back(i_Key);
        return !i_Key || m_Node.attribute(i_Key) || m_Node.child(i_Key);
    }
    // Text is asked before the walk is checked, so the first walk learns the key even though it
    // sets nothing. An empty text leaves the reference as it was.
    void Object(const char* i_Key, Slot i_Slot) override {
        std::string text;
        if (!Text(i_Key, text) || !m_bReferences || text.empty()) return;
        if (i_Slot.bAsset) {
            Asset* asset = Assets::Load(*i_Slot.type, text);
            if (asset)
                i_Slot.point(i_Slot.ref, asset);
            else
                Error(i_Key, fmt::format("there is no asset '{}'", text));
            return;
        }
        SceneObject* target = nullptr;
        // "@" and a path mean the root of another template, not an object of this tree. Other
        // texts are looked up from the owner's place in the hierarchy.
        if (text[0] == '@') {
            Ref<Template> other = Assets::Load<Template>(text.substr(1));
            target = other ? &other->root() : nullptr;
        } else if (m_Owner)
            target = Follow(m_Owner->object(), text);
        if (!target)
            Error(i_Key, fmt::format("there is no object '{}'{}", text, text[0] == '@' ? "" : Suggest(text)));
        else if (!i_Slot.set(i_Slot.ref, *target))
            Error(i_Key, fmt::format("'{}' has no component that fits this field", text));
    }
    void Value(const char* i_Key, bool& o_Value) override {
        std::string text;
        if (!Text(i_Key, text) || m_bReferences) return;
        if (text != "true" && text != "false" && text != "1" && text != "0")
            Error(i_Key, "'" + text + "' is neither true nor false");
        o_Value = IsTrue(text);
    }
    // The whole text must be one number: "7x", " 7" and a value too large for T are errors, and
    // the field then keeps what it had.
    template <class T>
    void Number(const char* i_Key, T& o_Value) {
        std::string text;
        if (!Text(i_Key, text) || m_bReferences) return;
        T value{};
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        if (error != std::errc() || end != text.data() + text.size())
            Error(i_Key, "'" + text + "' is no number that fits");
        else
            o_Value = value;
    }
    void Value(const char* i_Key, int32_t& o_Value) override { Number(i_Key, o_Value); }
    void Value(const char* i_Key, int64_t& o_Value) override { Number(i_Key, o_Value); }
    void Value(const char* i_Key, float& o_Value) override { Number(i_Key, o_Value); }
    void Value(const char* i_Key, double& o_Value) override { Number(i_Key, o_Value); }
    void Value(const char* i_Key, std::string& o_Value) override {
        std::string text;
        if (Text(i_Key, text) && !m_bReferences) o_Value = text;
    }
    void Enum(const char* i_Key, EnumRef& o_Value) override {
        std::string text;
        if (Text(i_Key, text) && !m_bReferences && !o_Value.find(text, o_Value.value))
            Error(i_Key, "'" + text + "' is not among the names of this field");
    }
    void Text(const char* i_Key, TextRef i_Value) override {
        std::string text;
        if (Text(i_Key, text) && !m_bReferences && !i_Value.read(text, i_Value.value))
            Error(i_Key, "'" + text + "' cannot be read as this field's value");
    }
    // A list is written either as one attribute with commas, others="A, B", or as an element with
    // one child element per entry. If neither is there, the list keeps its contents.
    void List(const char* i_Key, ListRef i_List) override {
        Has(i_Key);
        auto visit = [&](size_t i) { i_List.visit(i_List.list, i, *this); };
        if (pugi::xml_attribute attribute = i_Key ? m_Node.attribute(i_Key) : pugi::xml_attribute()) {
            // Cleared in the first walk only. The second must find the entries that the first one
            // made, since it points the references inside them: "A, B" makes two empty entries
            // first and fills them later.
            if (!m_bReferences) i_List.clear(i_List.list);
            size_t index = 0;
            std::stringstream items{std::string(attribute.value())};
            for (std::string item; std::getline(items, item, ',');) {
                size_t from = item.find_first_not_of(" \n\t"), to = item.find_last_not_of(" \n\t");
                // An item of blanks becomes an empty text but still takes its place, so "1,,2" has
                // three entries. An empty attribute has none and leaves the list empty.
                m_Item = from == item.npos ? "" : item.substr(from, to - from + 1);
                m_bItem = true;
                visit(index++);
            }
            m_bItem = false;
            return;
        }
        // A list without a key lies inside another list, and the element already entered is the
        // list itself.
        pugi::xml_node list = i_Key ? m_Node.child(i_Key) : m_Node;
        if (!list) return;
        if (!m_bReferences) i_List.clear(i_List.list);
        size_t index = 0;
        for (pugi::xml_node item : list.children())
            if (item.type() == pugi::node_element) Inside(item, [&] { visit(index++); });
    }
    void Own(const char* i_Key, void* i_Value, void (*i_Parse)(void*, const Json&),
             void (*)(const void*, Json&)) override;
    void Record(const char* i_Key, void* i_Record, void (*i_Visit)(void*, Fields&)) override {
        Has(i_Key);
        if (!i_Key) // an element of a list: its element is entered already
            i_Visit(i_Record, *this);
        else if (pugi::xml_node node = m_Node.child(i_Key))
            Inside(node, [&] { i_Visit(i_Record, *this); });
    }

private:
    // Enters a nested element with a fresh set of known names, so its fields are checked on their
    // own and do not mix with those of the element around it. "value" is allowed because list
    // elements may carry their content there.
    void Inside(pugi::xml_node i_Node, auto i_Run) {
        auto node = std::exchange(m_Node, i_Node);
        auto known = std::exchange(m_Known, {});
        i_Run();
        if (!m_bReferences) Complain(i_Node, {"value"});
        m_Node = node;
        m_Known = std::move(known);
    }
    // Looks in a fixed order: the current item of a comma list, then an attribute, then the text
    // of an element. False means that nothing was written, and the callers then leave the field at
    // its default.
    bool Text(const char* i_Key, std::string& o_Text) {
        Has(i_Key);
        if (!i_Key && m_bItem) {
            o_Text = m_Item;
            return true;
        }
        if (auto attribute = m_Node.attribute(i_Key ? i_Key : "value")) {
            o_Text = attribute.value();
            return true;
        }
        pugi::xml_node node = i_Key ? m_Node.child(i_Key) : m_Node;
        // A child that holds elements is a record or a list and has no text of its own to offer.
        if (!node || (i_Key && node.first_child().type() == pugi::node_element)) return false;
        o_Text = node.text().get();
        return true;
    }
    // Leading ".." steps climb one parent each. The rest is searched below the object reached,
    // then compared with that object's own name, and then the same is done from its parent up to
    // the root. A near object therefore wins over a distant one of the same name.
    static SceneObject* Follow(SceneObject& i_From, std::string_view i_Path) {
        SceneObject* from = &i_From;
        while (from && (i_Path == ".." || i_Path.starts_with("../"))) {
            from = from->parent();
            // "../" has three characters but a last ".." only two, so the cut is limited to what
            // is left.
            i_Path.remove_prefix(std::min<size_t>(3, i_Path.size()));
            if (i_Path.empty()) return from;
        }
        if (i_Path == ".") return from;
        for (; from; from = from->parent()) {
            if (SceneObject* found = Below(*from, i_Path)) return found;
            if (from->name() == i_Path) return from;
        }
        return nullptr;
    }
    static SceneObject* Below(SceneObject& i_From, std::string_view i_Path) { // nearest level first
        if (SceneObject* found = i_From.Find(i_Path)) return found;
        for (SceneObject* child : i_From.children())
            if (SceneObject* found = Below(*child, i_Path)) return found;
        return nullptr;
    }
    std::string Suggest(const std::string& i_Name) {
        std::vector<std::string> names;
        auto collect = [&](auto& self, const SceneObject& o) -> void {
            names.push_back(o.name());
            for (SceneObject* child : o.children()) self(self, *child);
        };
        collect(collect, m_Owner->object().top());
        return fmt::format(" (nearest: '{}')", NearestName(i_Name, names));
    }
    // Reports attributes and child elements that no visit asked for. Names with a leading
    // underscore are the reader's own marks and pass, as do those in i_Allowed, which are handled
    // elsewhere.
    void Complain(pugi::xml_node i_Node, std::initializer_list<const char*> i_Allowed) {
        auto check = [&](const char* name) {
            if (name[0] == '_' || std::find_if(i_Allowed.begin(), i_Allowed.end(),
                                               [&](const char* a) { return !strcmp(a, name); }) != i_Allowed.end())
                return;
            if (std::find(m_Known.begin(), m_Known.end(), name) == m_Known.end())
                m_Errors.push_back(
                    fmt::format("{}: <{}> has no field '{}'{}", Where(i_Node), i_Node.name(), name,
                                m_Known.empty() ? "" : fmt::format(" (nearest: '{}')", NearestName(name, m_Known))));
        };
        for (pugi::xml_attribute attribute : i_Node.attributes()) check(attribute.name());
        // Child elements are checked only if the visit asked for some key at all.
        for (pugi::xml_node child : i_Node.children())
            if (child.type() == pugi::node_element && !m_Known.empty()) check(child.name());
    }
    void Error(const char* i_Key, const std::string& i_Text) {
        m_Errors.push_back(fmt::format("{}: {}: {}", Where(m_Node), i_Key ? i_Key : m_Node.name(), i_Text));
    }

    std::vector<std::string>& m_Errors;
    pugi::xml_node m_Node;
    // Null for settings, which belong to no object.
    Component* m_Owner = nullptr;
    std::string m_Item;
    bool m_bItem = false, m_bReferences = false;
    mutable std::vector<std::string> m_Known;
};

void XmlFields::Own(const char* i_Key, void* i_Value, void (*i_Parse)(void*, const Json&),
                    void (*)(const void*, Json&)) {
    std::string text; // records with rules of their own are authored as JSON text
    if (!Text(i_Key, text) || m_bReferences) return;
    Json json;
    std::string error;
    if (Json::TryParse(text, json, &error))
        i_Parse(i_Value, json);
    else
        Error(i_Key, "not a JSON text: " + error);
}

// Used in a fixed order: Expand into a document, Build from it, then PointReferences. The document
// must live until the last step, because m_Bound keeps nodes of it.
class TemplateReader {
public:
    std::vector<std::string> errors;

    // One element tree with everything that its templates bring.
    static void Expand(pugi::xml_node i_Node, pugi::xml_node o_Target, int i_Depth,
                       std::vector<std::string>& o_Errors) {
        if (auto base = i_Node.attribute("template")) {
            // Two templates that name each other would recurse without end; here they stop at
            // depth 17. An honest chain of that length is refused too.
            if (i_Depth > 16) {
                o_Errors.push_back(XmlFields::Where(i_Node) + ": templates stand on each other in a circle");
                return;
            }
            std::string path = base.value();
            // A template that cannot be read has already put its error on the list. The element's
            // own content is still merged, so its mistakes come out in the same run.
            if (const pugi::xml_document* document = Document(path, o_Errors, XmlFields::Where(i_Node)))
                Expand(document->document_element(), o_Target, i_Depth + 1, o_Errors);
        }
        for (pugi::xml_attribute attribute : i_Node.attributes()) {
            // The base is merged by now, and Build would report the attribute as unknown.
            if (!strcmp(attribute.name(), "template")) continue;
            auto own = o_Target.attribute(attribute.name());
            (own ? own : o_Target.append_attribute(attribute.name())) = attribute.value();
        }
        for (pugi::xml_node child : i_Node.children()) {
            if (child.type() != pugi::node_element) continue;
            bool bObject = !strcmp(child.name(), "object");
            std::string_view name = child.attribute("name").value();
            pugi::xml_node holder = o_Target;
            // A name with slashes reaches into what the template brought: for "Wing/Gun" the
            // holder becomes the object Wing and the name that remains is "Gun". A missing step
            // leaves the holder empty, which is reported below.
            for (size_t slash; bObject && holder && (slash = name.find('/')) != name.npos;
                 name.remove_prefix(slash + 1))
                holder = ObjectIn(holder, name.substr(0, slash));
            if (!holder) {
                o_Errors.push_back(fmt::format("{}: the template has no object '{}'", XmlFields::Where(child),
                                               child.attribute("name").value()));
                continue;
            }
            // Objects are matched by their name, components by their class. With two Gun elements
            // in one file and none in its base, the second finds the first, sees its own round and
            // file on it and counts as new. One that a base brought has a higher round and is
            // changed in place.
            pugi::xml_node own = bObject ? ObjectIn(holder, name) : holder.child(child.name());
            // Two elements of one name in the same file are two components, or two children.
            if (own && own.attribute("_round").as_int() == i_Depth && own.attribute("_from").value() == FileOf(i_Node))
                own = {};
            // Takes away what a base brought. Where there is no match nothing happens, and the
            // element itself does not reach the result either way.
            if (IsTrue(child.attribute("remove").value())) {
                if (own) holder.remove_child(own);
                continue;
            }
            bool bNew = !own;
            if (bNew && bObject && i_Node.attribute("template") &&
                !child.attribute("template")) { // meant to change one that lies deeper?
                // Only objects of a higher round count, that is those which came from a template.
                // The message tells the writer that a path is needed, as the plain name adds a new
                // object at this level.
                pugi::xml_node deeper = holder.find_node([&](pugi::xml_node n) {
                    return !strcmp(n.name(), "object") && name == n.attribute("name").value() &&
                           n.attribute("_round").as_int() > i_Depth;
                });
                if (deeper)
                    o_Errors.push_back(fmt::format("{}: '{}' lies deeper in the template, below '{}'",
                                                   XmlFields::Where(child), name,
                                                   deeper.parent().attribute("name").value()));
            }
            if (bNew) own = holder.append_child(child.name());
            if (bObject) {
                // The depth stays the same for a child of the same file; a template named by the
                // child itself is then one deeper.
                Expand(child, own, i_Depth, o_Errors);
                // Expand has copied the name as it was written, path included, but "Wing/Gun"
                // makes an object that is called "Gun".
                own.attribute("name") = std::string(name).c_str();
            } else
                Overlay(child, own);
            if (bNew) {
                // Marks are set by the round that adds an element. One from a base keeps the
                // base's marks when it is changed here, so it is still told apart from the
                // additions of this file.
                own.remove_attribute("_round");
                own.remove_attribute("_from");
                own.append_attribute("_round") = i_Depth;
                own.append_attribute("_from") = FileOf(i_Node).c_str();
            }
        }
    }

    // Builds silent objects; references are pointed when all of them exist.
    SceneObject* Build(pugi::xml_node i_Node, SceneObject* i_Parent) {
        std::string name = i_Node.attribute("name").as_string("Object");
        SceneObject* made = World::Get().Make(name, i_Parent, true);
        made->m_bActive = i_Node.attribute("active").as_bool(true);
        made->m_Tag = i_Node.attribute("tag").value();
        if (i_Parent) made->m_Layer = i_Parent->m_Layer; // children are on the layer of their parent unless they say so
        if (auto layer = i_Node.attribute("layer")) {
            made->m_Layer = LayerByName(layer.value());
            // The object is built all the same, on layer 0, so that the rest of the tree can be
            // checked.
            if (made->m_Layer < 0) {
                Error(i_Node, fmt::format("there is no layer '{}'", layer.value()));
                made->m_Layer = 0;
            }
        }
        // "template" is not in this list because Expand has used it up; the names with an
        // underscore are the marks.
        for (pugi::xml_attribute attribute : i_Node.attributes())
            if (attribute.name()[0] != '_' &&
                !std::set<std::string_view>{"name", "active", "tag", "layer", "remove", "survives"}.contains(
                    attribute.name()))
                Error(i_Node, fmt::format("an object has no '{}'", attribute.name()));
        // Components are all added before the first one is bound. An abstract part therefore
        // reaches its components whether it is written before or after them.
        std::vector<std::pair<pugi::xml_node, Component*>> own;
        std::vector<std::pair<pugi::xml_node, const ClassInfo*>> parts; // of components that a derived template adds
        for (pugi::xml_node child : i_Node.children()) {
            if (!strcmp(child.name(), "object")) continue;
            const ClassInfo* info = Classes::Find(child.name());
            if (!info || !info->DerivesFrom(typeid(Component))) {
                Error(child, fmt::format("there is no component class '{}' (nearest: '{}')", child.name(),
                                         Classes::Nearest(child.name())));
                continue;
            }
            // No object can be made of an abstract class. Its element holds fields for those
            // components of this object that derive from it.
            if (info->IsAbstract()) {
                parts.emplace_back(child, info);
                continue;
            }
            // The transform came with the object, so its element only fills in the one that is
            // there.
            Component* component =
                *info->type == typeid(Transform) ? made->m_Transform : World::Get().Add(*made, *info);
            if (!component) continue;
            component->m_bEnabled = child.attribute("enabled").as_bool(true);
            own.emplace_back(child, component);
        }
        for (auto& [node, component] : own) { // what it says itself counts more than what its base says
            for (auto& [partNode, part] : parts)
                if (Classes::Find(typeid(*component))->DerivesFrom(*part->type)) Bind(partNode, component);
            Bind(node, component);
        }
        // The object's own components are bound before those of its children, which makes m_Bound
        // run from parent to child; the setup hooks follow that order.
        for (pugi::xml_node child : i_Node.children("object")) Build(child, made);
        return made;
    }

    // Call it once the whole tree is built, as a reference may point to an object that is written
    // further down. The setup hooks have a loop of their own, so that each of them finds the
    // references of all components set.
    void PointReferences() {
        XmlFields fields(errors);
        for (auto& [node, component] : m_Bound)
            fields.Read(node, component, true, [c = component](Fields& v) { c->Visit(v); });
        const Component* last = nullptr; // one with parts was bound several times in a row
        // The entries of one component stand next to each other, so comparing with the one before
        // is enough: a component with two parts is bound three times and set up once.
        for (auto& [node, component] : m_Bound)
            if (std::exchange(last, component) != component) Setup(*component);
    }
    // An exception is logged under the object's name and the other components are still set up. It
    // does not join the errors, so the template counts as read.
    static void Setup(Component& i_Component) {
        try {
            i_Component.OnTemplateSetup();
        } catch (const std::exception& error) {
            Log::Exception(error, i_Component.name());
        }
    }

private:
    // Looks at direct children only and gives an empty node if there is none.
    static pugi::xml_node ObjectIn(pugi::xml_node i_Parent, std::string_view i_Name) {
        return i_Parent.find_child(
            [&](pugi::xml_node n) { return !strcmp(n.name(), "object") && i_Name == n.attribute("name").value(); });
    }
    // Cuts at the last colon, so "test.xml:2" gives "test.xml".
    static std::string FileOf(pugi::xml_node i_Node) {
        std::string where = XmlFields::Where(i_Node);
        return where.substr(0, where.rfind(':'));
    }
    // A field may be written as an attribute or as a child element, and the new form must drive
    // out the old. If a base says number="7" and the deriving file has a number element with 8,
    // the attribute has to go, or Text would find it first and read 7.
    static void Overlay(pugi::xml_node i_From, pugi::xml_node o_To) {
        for (pugi::xml_attribute attribute : i_From.attributes()) {
            auto own = o_To.attribute(attribute.name());
            (own ? own : o_To.append_attribute(attribute.name())) = attribute.value();
            o_To.remove_child(attribute.name());
        }
        for (pugi::xml_node child : i_From.children())
            if (child.type() == pugi::node_element) {
                o_To.remove_child(child.name());
                o_To.remove_attribute(child.name());
            }
        // Copied in a loop of its own, after the removals; in one loop a second child of the same
        // name would remove the first one just copied.
        for (pugi::xml_node child : i_From.children()) o_To.append_copy(child);
    }
    // Each template is parsed once and kept until the program ends, so the pointer stays good for
    // later expansions. A failure leaves the entry empty: the caller gets null, and the next use
    // tries the file again.
    static const pugi::xml_document* Document(const std::string& i_Path, std::vector<std::string>& o_Errors,
                                              const std::string& i_Where) {
        static std::map<std::string, std::unique_ptr<pugi::xml_document>> s_Read;
        auto& document = s_Read[i_Path];
        if (!document) try {
                auto read = std::make_unique<pugi::xml_document>();
                ReadXml(ReadFile(i_Path), i_Path + ".xml", *read);
                document = std::move(read);
            } catch (const std::exception& error) {
                o_Errors.push_back(i_Where + ": template: " + error.what());
            }
        return document.get();
    }
    // Reads the plain fields at once and keeps the pair for the reference walk. A component with
    // parts comes here several times, and later values replace earlier ones.
    void Bind(pugi::xml_node i_Node, Component* i_Component) {
        XmlFields(errors).Read(i_Node, i_Component, false, [&](Fields& v) { i_Component->Visit(v); });
        m_Bound.emplace_back(i_Node, i_Component);
    }
    void Error(pugi::xml_node i_Node, const std::string& i_Text) {
        errors.push_back(XmlFields::Where(i_Node) + ": " + i_Text);
    }

    std::vector<std::pair<pugi::xml_node, Component*>> m_Bound;
};

namespace {

std::string Joined(const std::vector<std::string>& i_Lines) {
    return fmt::format("{}", fmt::join(i_Lines, "\n"));
}

// The merged document lives only in this call, so the references are set before it returns. The
// object comes back even if errors were added; the caller decides whether to keep it.
SceneObject* BuildFrom(const pugi::xml_document& i_Document, std::vector<std::string>& o_Errors) {
    pugi::xml_document expanded;
    pugi::xml_node root = expanded.append_child(i_Document.document_element().name());
    TemplateReader reader;
    TemplateReader::Expand(i_Document.document_element(), root, 0, reader.errors);
    SceneObject* made = reader.Build(root, nullptr);
    reader.PointReferences();
    o_Errors.insert(o_Errors.end(), reader.errors.begin(), reader.errors.end());
    return made;
}

SceneObject* BuildFile(const std::string& i_Path, std::vector<std::string>& o_Errors) {
    pugi::xml_document document;
    ReadXml(ReadFile(i_Path), i_Path + ".xml", document);
    return BuildFrom(document, o_Errors);
}

const Assets::Loader<Template> s_TemplateLoader([](const std::string& path) -> Asset* {
    if (!ReadAuthored(path)) return nullptr; // probing is normal
    std::vector<std::string> errors;
    // The Template takes over the root before the errors are looked at, so the throw below also
    // removes the objects that were built.
    auto made = std::make_unique<Template>(*BuildFile(path, errors));
    if (!errors.empty()) throw FormatError(Joined(errors));
    return made.release();
});

} // namespace

Template::~Template() {
    if (m_Root) World::Get().DestroyNow(*m_Root);
}

// i_FileName is not opened; it appears in messages and tells this text's elements from those of
// its templates, which are read from the content as usual.
std::unique_ptr<Template> ReadTemplate(std::string_view i_Xml, const std::string& i_FileName) {
    pugi::xml_document document;
    ReadXml(i_Xml, i_FileName, document);
    std::vector<std::string> errors;
    auto made = std::make_unique<Template>(*BuildFrom(document, errors));
    if (!errors.empty()) throw FormatError(Joined(errors));
    return made;
}

// An absent template gives null and makes nothing.
SceneObject* Instantiate(const Ref<Template>& i_Template, SceneObject* i_Parent) {
    return i_Template ? Instantiate(i_Template->root(), i_Parent) : nullptr;
}
SceneObject* Instantiate(std::string_view i_TemplatePath, SceneObject* i_Parent) {
    return Instantiate(Assets::Load<Template>(i_TemplatePath), i_Parent);
}

// Mistakes in single fields are logged and the scene is still returned. Null is left for what
// throws, such as a missing file or broken XML, and FinishSceneLoads then marks the load as
// failed.
SceneObject* BuildScene(const std::string& i_Name) {
    try {
        std::vector<std::string> errors;
        SceneObject* made = BuildFile("scenes/" + i_Name, errors);
        for (const std::string& error : errors) Log::Error("{}", error); // what can be shown is shown
        return made;
    } catch (const std::exception& error) {
        Log::Error("The scene '{}' could not be loaded: {}", i_Name, error.what());
        return nullptr;
    }
}

// The name of the root element chooses the class. Its fields get the same two walks as a
// component's, but directly one after the other, since there is no object tree to wait for.
static std::unique_ptr<SettingsAsset> ReadSettingsFile(const std::string& i_Path, std::vector<std::string>& o_Errors) {
    pugi::xml_document document;
    ReadXml(ReadFile(i_Path), i_Path + ".xml", document);
    pugi::xml_node root = document.document_element();
    const ClassInfo* info = Classes::Find(root.name());
    // Held as a plain Tracked until the cast has shown that it is a settings class; an object of
    // another kind is freed on the early return.
    std::unique_ptr<Tracked> made(info && info->make ? info->make() : nullptr);
    auto* settings = dynamic_cast<SettingsAsset*>(made.get());
    if (!settings) {
        o_Errors.push_back(fmt::format("{}: there is no settings class '{}' (nearest: '{}')", XmlFields::Where(root),
                                       root.name(), Classes::Nearest(root.name())));
        return nullptr;
    }
    XmlFields fields(o_Errors);
    fields.Read(root, nullptr, false, [&](Fields& v) { settings->Visit(v); });
    fields.Read(root, nullptr, true, [&](Fields& v) { settings->Visit(v); });
    // Runs when values and references are set, even if errors were noted, because those are judged
    // by the caller.
    settings->OnLoaded();
    (void)made.release();
    return std::unique_ptr<SettingsAsset>(settings);
}

// A missing file gives null, while a file with mistakes throws them all in one message and frees
// the settings.
Asset* ReadSettings(const std::string& i_Path) {
    if (!ReadAuthored(i_Path)) return nullptr;
    std::vector<std::string> errors;
    auto settings = ReadSettingsFile(i_Path, errors);
    if (!errors.empty()) throw FormatError(Joined(errors));
    return settings.release();
}

// Reads the files one by one, and an exception ends only the file it came from. Objects are really
// built and then destroyed, so a World has to be there and the setup hooks run.
std::vector<std::string> CheckAllContent() {
    std::vector<std::string> errors;
    for (const std::string& path : Assets::List("", ".xml")) try {
            pugi::xml_document document;
            ReadXml(ReadFile(path), path + ".xml", document);
            std::string_view root = document.document_element().name();
            if (root == "constants") continue; // expanded in all others
            // A root element of an unknown class goes to the settings reader too, which reports it
            // with the nearest name. A known class that is no settings class is passed over.
            if (root == "object" || root == "scene")
                World::Get().DestroyNow(*BuildFrom(document, errors));
            else if (const ClassInfo* info = Classes::Find(root); !info || info->DerivesFrom(typeid(SettingsAsset)))
                ReadSettingsFile(path, errors);
        } catch (const std::exception& error) {
            errors.push_back(error.what());
        }
    // A mistake in a template turns up again in the files that build on it, with the same place in
    // its text. Sorting puts such lines side by side, and unique leaves one of them.
    std::sort(errors.begin(), errors.end());
    errors.erase(std::unique(errors.begin(), errors.end()), errors.end());
    return errors;
}

} // namespace engine
