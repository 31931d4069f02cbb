/*
 * Turns the JSON array of a document into records and stores them as a list, as groups or as
 * levels. ParseValue lets the subclass read element by element and then hands over all that
 * succeeded in one call of Take, which the levels need in order to sort. An element that raises is
 * logged and skipped.
 */
#include "game/titledata/entry.h"

#include "engine/services/device.h"
#include "framework/backend/document_values.h"
#include "framework/runtime/application.h"

#include <map>

namespace game {

// The lower version comes first; AppVersionWindow swaps the arguments to test its upper bound.
bool IsAppVersionAtLeast(std::string_view i_MinAppVersion, std::string_view i_AppVersion) {
    return i_MinAppVersion.empty() || ZoApplicationFunctionLibrary::VersionCheck(i_MinAppVersion, i_AppVersion);
}
std::string RunningAppVersion() {
    return Device::applicationVersion();
}

void RecordsDocument::ParseValue(const Json& i_Value) {
    Clear();
    std::vector<Element> elements;
    for (const Json& json : i_Value.elements()) {
        if (!json.IsObject()) continue;
        try {
            Element element = Read(json);
            if (element.record) elements.push_back(std::move(element));
        } catch (const std::exception& error) {
            Log::Error("An element of a document was left out: {} ({})", error.what(), json.Write().substr(0, 200));
        }
    }
    Take(std::move(elements));
}
void TitleListDocument::Take(std::vector<Element> i_Elements) {
    for (Element& element : i_Elements) m_List.Add(std::move(element.id), std::move(element.record));
}
void GroupedDocument::Take(std::vector<Element> i_Elements) {
    for (Element& element : i_Elements) m_Groups.Add(element.id, std::move(element.record));
}
// Items keep the order in which their ids first appear; the map, which sorts by id, just remembers
// their places.
void LevelsDocument::Take(std::vector<Element> i_Elements) {
    std::vector<std::vector<Element>> items;
    std::map<std::string, size_t> places;
    for (Element& element : i_Elements) {
        size_t place = places.try_emplace(element.id, items.size()).first->second;
        if (place == items.size()) items.emplace_back();
        items[place].push_back(std::move(element));
    }
    for (std::vector<Element>& levels : items) {
        // The first element speaks for all: Read sets the pointer for every record of a type or
        // for none.
        if (levels.front().level) {
            for (size_t i = 0; i + 1 < levels.size(); ++i) // the order of equal levels is part of the format
                for (size_t j = i + 1; j < levels.size(); ++j)
                    if (*levels[j].level < *levels[i].level) std::swap(levels[i], levels[j]);
            // Writes into the records themselves: 2, 5, 5 become 1, 2, 3.
            for (size_t i = 0; i < levels.size(); ++i) *levels[i].level = int32_t(i + 1);
        }
        GroupedDocument::Take(std::move(levels));
    }
}
// Rows without an id may have been gathered, yet an empty id finds none.
const AnyRecord& LevelsDocument::At(const std::string& i_Id, int i_Level) const {
    static const AnyRecord s_None;
    const auto& levels = m_Groups.Get(i_Id);
    return i_Level < 1 || i_Level > int(levels.size()) || i_Id.empty() ? s_None : levels[size_t(i_Level - 1)];
}

const Json& SettingsDocument::SettingsIn(const Json& i_Value, bool i_bFirstOfArray) {
    static const Json s_None;
    // The wrong shape gives null, so the settings keep their defaults.
    if (i_Value.IsArray() != i_bFirstOfArray) return s_None;
    return i_Value.IsArray() ? i_Value[0] : i_Value;
}

} // namespace game
