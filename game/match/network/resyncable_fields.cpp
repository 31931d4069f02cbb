/*
 * Passes fields through one unnamed sequence of values, so writer and reader must visit the same
 * fields in the same order. Enums travel as int32, texts as strings and lists behind their count.
 */
#include "game/match/network/resyncable_fields.h"

#include "engine/text/errors.h"

namespace game {

void SyncFields::Enum(const char*, EnumRef& v) {
    auto number = int32_t(v.value);
    Pass(number);
    v.value = number;
}
void SyncFields::Text(const char*, TextRef v) {
    std::string text = m_Reader ? std::string() : v.write(v.value);
    Pass(text);
    if (m_Reader && !v.read(text, v.value)) throw WireError("a text that says no value");
}
int SyncFields::Count(int i_Count) {
    auto count = int32_t(i_Count);
    Pass(count);
    // The count itself has been consumed by now: with 3 values left, 3 passes and 4 throws, before
    // the list is touched.
    if (m_Reader && (count < 0 || count > m_Reader->paramsLeft()))
        throw WireError("a list that is longer than what is left");
    return count;
}
void SyncFields::List(const char*, ListRef i_List) {
    const int count = Count(int(i_List.size(i_List.list)));
    if (m_Reader) i_List.clear(i_List.list);
    for (int i = 0; i < count; ++i) i_List.visit(i_List.list, size_t(i), *this);
}
void SyncFields::Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) {
    throw ArgumentError("a field with a document form of its own cannot travel");
}

} // namespace game
