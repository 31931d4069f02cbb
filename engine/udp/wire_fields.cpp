/*
 * Carries out the field kinds that are more than one plain value, each in the direction that the
 * constructor chose by setting either the reader or the writer. Names are ignored: only the order
 * of the fields ties both sides together.
 */
#include "engine/udp/wire_fields.h"

#include "engine/text/errors.h"

namespace engine {

void WireFields::Enum(const char*, EnumRef& v) {
    auto number = int32_t(v.value);
    Pass(number);
    v.value = number;
}
void WireFields::Text(const char*, TextRef v) {
    std::string text = m_Reader ? std::string() : v.write(v.value);
    Pass(text);
    if (m_Reader && !v.read(text, v.value)) throw WireError("a text that says no value");
}
void WireFields::List(const char*, ListRef i_List) {
    if (m_Writer) {
        size_t count = i_List.size(i_List.list);
        m_Writer->PutCount(count);
        for (size_t i = 0; i < count; ++i) i_List.visit(i_List.list, i, *this);
        return;
    }
    NetDataReader::Nesting nesting(*m_Reader);
    size_t count = m_Reader->GetCount();
    i_List.clear(i_List.list);
    for (size_t i = 0; i < count; ++i) {
        size_t before = m_Reader->remaining();
        i_List.visit(i_List.list, i, *this);
        // GetCount only promises one byte for each element, so every visit must also use up at
        // least one: a record without fields cannot travel in a list.
        if (m_Reader->remaining() == before)
            throw WireError("a list of nothing"); // else a number alone fills the memory
    }
}
void WireFields::Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) {
    throw ArgumentError("a field with a document form of its own cannot travel");
}

} // namespace engine
