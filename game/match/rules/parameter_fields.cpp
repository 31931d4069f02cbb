/*
 * Carries a record's fields into a match's parameters or back, as m_bReading says. Most values go
 * straight through Pass; a list is gathered in m_List, whose elements come back through Value
 * without a key.
 */
#include "game/match/rules/parameter_fields.h"

#include "engine/text/errors.h"

namespace game {

void ParameterFields::Value(const char* i_Key, std::string& v) {
    if (i_Key)
        Pass(i_Key, v);
    else if (m_bReading)
        v = m_List[m_Next++];
    else
        m_List.push_back(v);
}
void ParameterFields::Enum(const char* i_Key, EnumRef& v) {
    auto number = int32_t(v.value);
    Pass(i_Key, number);
    v.value = number;
}
void ParameterFields::Text(const char* i_Key, TextRef v) {
    std::string text = v.write(v.value);
    Value(i_Key, text);
    // The text has to be understood in full by the field's own reader; otherwise reading the rules
    // stops with an error.
    if (m_bReading && !v.read(text, v.value)) throw FormatError("a text that says no value: " + text);
}
void ParameterFields::List(const char* i_Key, ListRef i_List) {
    m_Next = 0;
    if (m_bReading) {
        // Leaving before the clear keeps the record's own list.
        if (!m_Parameters.HasParameter(i_Key)) return;
        m_List = m_Parameters.GetParameter<std::vector<std::string>>(i_Key);
        i_List.clear(i_List.list);
        for (size_t i = 0; i < m_List.size(); ++i) i_List.visit(i_List.list, i, *this);
        return;
    }
    m_List.clear();
    for (size_t i = 0; i < i_List.size(i_List.list); ++i) i_List.visit(i_List.list, i, *this);
    m_Parameters.SetParameter(i_Key, m_List);
}
void ParameterFields::Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) {
    throw ArgumentError("a field with a document form of its own is no rule of a match");
}

} // namespace game
