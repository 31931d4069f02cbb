/*
 * Fills list documents from JSON elements and writes record lists back as an array; both parsers
 * clear first, so a parse replaces what was held.
 */
#include "game/userdata/entry.h"

namespace game {

void UserListDocument::ParseValue(const Json& i_Value) {
    Clear();
    for (const Json& element : i_Value.elements())
        if (element.IsObject()) Read(element);
}
Json UserListDocument::ToJson() const {
    Json array = Json::Array();
    for (const AnyRecord& record : m_List.all()) array.Append(Write(record));
    return array;
}

void UserTexts::ParseValue(const Json& i_Value) {
    Clear();
    for (const Json& element : i_Value.elements()) Add(element.AsText());
}

} // namespace game
