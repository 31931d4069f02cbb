/*
 * Turns one JSON text into two lists of records and finds a record in them by name or id. Read
 * returns an empty config when the text is no JSON object. The two getters share one linear search
 * and return pointers into the vectors, so these hold only while the config lives and its lists
 * stay unchanged.
 */
#include "game/titledata/backend_config.h"

#include "engine/json/json_fields.h"

#include <algorithm>

namespace game {

void BackEndConfig::NamedRevision::Visit(Fields& v) {
    v("name", name);
    v("revision", revision);
    // Negative numbers end up as 0, the live revision: -3 gives 0, while 7 stays 7.
    revision = std::max(revision, 0);
}
void BackEndConfig::KnownConfiguration::Visit(Fields& v) {
    v("id", id);
    v("virtualEnvironment", virtualEnvironment);
    v("namedRevision", namedRevision);
}

template <class T>
static void ReadList(const Json& i_List, std::vector<T>& o_Records) {
    // Elements that are no objects are skipped; the others keep their order, on which FindFirst
    // relies.
    for (const Json& element : i_List.elements())
        if (element.IsObject()) o_Records.push_back(FromJson<T>(element));
}
BackEndConfig BackEndConfig::Read(const std::string& i_Text) {
    BackEndConfig config;
    Json json;
    if (!Json::TryParse(i_Text, json) || !json.IsObject()) return config;
    ReadList(json["cloudScript"]["namedRevisions"], config.namedRevisions);
    ReadList(json["configurations"]["knownConfigurations"], config.knownConfigurations);
    return config;
}

template <class T>
static const T* FindFirst(const std::vector<T>& i_Records, std::string T::*i_Name, std::string_view i_Wanted) {
    const auto found = std::ranges::find(i_Records, i_Wanted, i_Name);
    return i_Wanted.empty() || found == i_Records.end() ? nullptr : &*found;
}
const BackEndConfig::NamedRevision* BackEndConfig::GetNamedRevisionByName(std::string_view i_Name) const {
    return FindFirst(namedRevisions, &NamedRevision::name, i_Name);
}
const BackEndConfig::KnownConfiguration* BackEndConfig::GetKnownConfigurationById(std::string_view i_Id) const {
    return FindFirst(knownConfigurations, &KnownConfiguration::id, i_Id);
}

} // namespace game
