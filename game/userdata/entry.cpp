#include "game/userdata/entry.h"

namespace game {

void UserListDocument::Parse(const Json& i_Document) {
    DataVersion::Move();
    Clear();
    Json document = ZoPlayFabUtils::ConvertObject(i_Document);
    for (const Json& element : document.elements())
        if (element.IsObject()) Read(element);
}
Json UserListDocument::ToJson() const {
    Json array = Json::Array();
    for (const AnyRecord& record : m_List.all()) array.Append(Write(record));
    return array;
}

void UserTexts::Parse(const Json& i_Document) {
    DataVersion::Move();
    Clear();
    Json document = ZoPlayFabUtils::ConvertObject(i_Document);
    for (const Json& element : document.elements()) Add(element.AsText());
}

} // namespace game
