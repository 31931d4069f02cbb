/*
 * Packs records into a single text and unpacks them again, with a separator of its own for each
 * depth of nesting. The number 5 followed by the list 1, 2 becomes "5§1$2": the outer level joins
 * with "§", the list inside with "$". Field names are ignored and values are matched by place
 * alone, so reader and writer must visit the same fields in the same order. A nested list or
 * record gets an inner writer or reader one level deeper, and its whole text is one piece of the
 * outer level.
 */
#include "game/records/nested_text.h"

#include "engine/text/errors.h"
#include "engine/text/text.h"

namespace game {

static constexpr std::string_view c_Separators[] = {"§", "$", "~", "¿", "¡", "|", "¥", "¤"}, c_Nothing = "\uFFFD";

// Depths 0 to 7 have a separator. Any other gets an empty one, which text() refuses once there are
// two pieces to join.
static std::string_view SeparatorOf(int i_Depth) {
    return i_Depth < 0 || i_Depth >= int(std::size(c_Separators)) ? std::string_view() : c_Separators[i_Depth];
}

// --- writing

static std::string WithoutSeparators(std::string i_Text) {
    // The search goes on from the place of the replacement, which is fine because "-" contains
    // none of the forbidden texts. The change is lasting: "5$ off" is read back as "5- off".
    auto replace = [&i_Text](std::string_view i_Forbidden) {
        for (size_t at = 0; (at = i_Text.find(i_Forbidden, at)) != std::string::npos;)
            i_Text.replace(at, i_Forbidden.size(), "-");
    };
    for (std::string_view separator : c_Separators) replace(separator);
    replace(c_Nothing);
    return i_Text;
}
void NestedWriter::Put(std::string i_Piece) {
    // The reader skips empty pieces, so an empty value needs a placeholder, or all values after it
    // would move up one place.
    m_Pieces.push_back(i_Piece.empty() ? std::string(c_Nothing) : std::move(i_Piece));
}
std::string NestedWriter::text() const {
    const std::string_view separator = SeparatorOf(m_Depth);
    if (separator.empty() && m_Pieces.size() > 1) throw ArgumentError("a record is nested too deeply for a text");
    std::string text;
    for (size_t i = 0; i < m_Pieces.size(); ++i) {
        if (i) text += separator;
        text += m_Pieces[i];
    }
    // At depth 1 a list holding just 7 becomes "7$".
    if (m_Pieces.size() == 1) text += separator; // else it would be read as a text instead of a list of one
    return text;
}
bool NestedWriter::HasOptional(const char*, bool i_bHeld) {
    // An absent value still takes up its place, which Has on the reading side then steps over.
    if (!i_bHeld) Put({});
    return i_bHeld;
}
void NestedWriter::Value(const char*, bool& v) {
    Put(v ? "true" : "false");
}
void NestedWriter::Value(const char*, int32_t& v) {
    Put(FormatValue(v).text);
}
void NestedWriter::Value(const char*, int64_t& v) {
    Put(FormatValue(v).text);
}
void NestedWriter::Value(const char*, float& v) {
    Put(FormatValue(v).text);
}
void NestedWriter::Value(const char*, double& v) {
    Put(FormatValue(v).text);
}
void NestedWriter::Value(const char*, std::string& v) {
    Put(WithoutSeparators(v));
}
void NestedWriter::Enum(const char*, EnumRef& v) {
    Put(v.name(v.value));
}
void NestedWriter::Text(const char*, TextRef v) {
    Put(WithoutSeparators(v.write(v.value)));
}
void NestedWriter::List(const char*, ListRef i_List) {
    NestedWriter inner(m_Depth + 1);
    for (size_t i = 0; i < i_List.size(i_List.list); ++i) i_List.visit(i_List.list, i, inner);
    Put(inner.text());
}
void NestedWriter::Record(const char*, void* i_Record, void (*i_Visit)(void*, Fields&)) {
    NestedWriter inner(m_Depth + 1);
    i_Visit(i_Record, inner);
    Put(inner.text());
}
void NestedWriter::Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) {
    throw ArgumentError("a field with a document form of its own has no nested text");
}

// --- reading

NestedReader::NestedReader(std::string_view i_Text, int i_Depth) : m_Depth(i_Depth) {
    const std::string_view separator = SeparatorOf(i_Depth);
    if (separator.empty() || i_Text.find(separator) == std::string_view::npos) return; // nothing in here has parts
    while (!i_Text.empty()) {
        const size_t end = std::min(i_Text.find(separator), i_Text.size());
        // Separators at the start, at the end or in a row yield no pieces: "§a§§b" gives "a" and
        // "b".
        if (end) m_Pieces.push_back(i_Text.substr(0, end));
        // The last piece may have no separator after it, so the step is limited to what is left.
        i_Text.remove_prefix(std::min(end + separator.size(), i_Text.size()));
    }
}
std::string_view NestedReader::Take() {
    // The place moves on even past the end, so a text with too few pieces leaves the remaining
    // fields empty or 0.
    const size_t place = m_Next++;
    return place >= m_Pieces.size() || m_Pieces[place] == c_Nothing ? std::string_view() : m_Pieces[place];
}
// Moves on only when the value is absent. A present one stays in place for the Value or Record
// call that follows.
bool NestedReader::Has(const char*) const {
    if (m_Next < m_Pieces.size() && m_Pieces[m_Next] != c_Nothing) return true;
    ++m_Next;
    return false;
}
template <class T>
void NestedReader::TakeNumber(T& o_Value) {
    o_Value = 0;
    ReadNumber(Take(), o_Value, true);
}
void NestedReader::Value(const char*, bool& v) {
    v = EqualsIgnoringCase(Take(), "true");
}
void NestedReader::Value(const char*, int32_t& v) {
    TakeNumber(v);
}
void NestedReader::Value(const char*, int64_t& v) {
    TakeNumber(v);
}
void NestedReader::Value(const char*, float& v) {
    TakeNumber(v);
}
void NestedReader::Value(const char*, double& v) {
    TakeNumber(v);
}
void NestedReader::Value(const char*, std::string& v) {
    v = Take();
}
void NestedReader::Enum(const char*, EnumRef& v) {
    const std::string_view text = Take();
    v.value = 0;
    // The name is tried first; a text that names no value is read as a number.
    if (!v.find(text, v.value)) ReadNumber(text, v.value);
}
void NestedReader::Text(const char*, TextRef v) {
    v.read(Take(), v.value);
}
void NestedReader::List(const char*, ListRef i_List) {
    NestedReader inner(Take(), m_Depth + 1);
    i_List.clear(i_List.list);
    // The count of pieces serves as the count of elements, which relies on each element taking
    // exactly one piece.
    for (size_t i = 0; i < inner.m_Pieces.size(); ++i) i_List.visit(i_List.list, i, inner);
}
void NestedReader::Record(const char*, void* i_Record, void (*i_Visit)(void*, Fields&)) {
    NestedReader inner(Take(), m_Depth + 1);
    // An absent record is visited as well, with a reader that has no pieces, so its plain fields
    // are cleared instead of keeping former values.
    i_Visit(i_Record, inner);
}
void NestedReader::Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) {
    throw ArgumentError("a field with a document form of its own has no nested text");
}

} // namespace game
