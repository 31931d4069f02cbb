/*
 * Maps each path that a $id file under packs stands for back to that file and the id. ReadAuthored
 * is the way in: it looks for a file first, then for the path in AllTwins, whose map comes from
 * running IdsOf over the $id files. The map is static and shared, and is rebuilt when
 * Assets::changes() has moved.
 */
#include "engine/objects/twins.h"

#include "engine/objects/asset.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace engine {

static constexpr std::string_view c_Id = "$id";

static std::optional<std::string> ReadXmlFile(const std::string& i_Path) {
    std::string text;
    return Assets::ReadFile(i_Path + ".xml", text) ? std::optional(std::move(text)) : std::nullopt;
}
static std::string WithId(std::string i_Text, const std::string& i_Id) {
    // The search goes on behind the inserted id, so an id that itself contains $id cannot make
    // this endless.
    for (size_t at = 0; (at = i_Text.find(c_Id, at)) != i_Text.npos; at += i_Id.size())
        i_Text.replace(at, c_Id.size(), i_Id);
    return i_Text;
}

// What a file builds on: the first path in it that has the id.
static std::string OriginalOf(const std::string& i_File) {
    const std::string text = ReadXmlFile(i_File).value_or("");
    // Starting at the first tag after a comment's end keeps an $id in a leading comment from
    // counting.
    const size_t id = text.find(c_Id, text.find('<', text.find("-->") == text.npos ? 0 : text.find("-->")));
    if (id == text.npos) return {};
    const size_t begin = text.rfind('"', id) + 1;
    return text.substr(begin, text.find('"', id) - begin);
}
static std::vector<std::string> IdsOf(const std::string& i_File, const std::vector<std::string>& i_Files) {
    const std::string original = OriginalOf(i_File);
    if (original != i_File && std::find(i_Files.begin(), i_Files.end(), original) != i_Files.end())
        return IdsOf(original, i_Files); // it builds on twins
    // With aircraft/$id/aircraft, place is 9 and the folder listed is aircraft. There
    // aircraft/x1/aircraft.xml yields x1, while aircraft/x1/other.xml fails the comparison with
    // own and is passed over.
    const size_t place = original.find(c_Id);
    if (place == original.npos || !place) return {};
    std::vector<std::string> ids;
    for (const std::string& file : Assets::ListFiles(original.substr(0, place - 1))) {
        const std::string id = file.substr(place, file.find_first_of("/.", place) - place), own = WithId(original, id);
        if (file == own + ".xml" || file == own + ".png" || file == own + ".jpg") ids.push_back(id);
    }
    return ids;
}

const std::map<std::string, Twin>& AllTwins() {
    static int s_Changes = -1;
    static std::map<std::string, Twin> s_Twins;
    // The exchange hands back the count of the last build, so an unchanged count returns the map
    // as it is.
    if (std::exchange(s_Changes, Assets::changes()) == Assets::changes()) return s_Twins;
    s_Twins.clear();
    std::vector<std::string> files;
    for (const std::string& file : Assets::ListFiles("packs"))
        if (file.ends_with(".xml") && file.find(c_Id) != file.npos) files.push_back(file.substr(0, file.size() - 4));
    for (const std::string& file : files)
        for (const std::string& id : IdsOf(file, files)) s_Twins[WithId(file, id)] = {file, id};
    return s_Twins;
}

std::optional<std::string> ReadAuthored(const std::string& i_Path) {
    // A file that exists under the very path wins over a twin.
    if (auto text = ReadXmlFile(i_Path)) return text;
    const auto twin = AllTwins().find(i_Path);
    if (twin == AllTwins().end()) return std::nullopt;
    auto text = ReadXmlFile(twin->second.file);
    return text ? WithId(*text, twin->second.id) : text;
}

} // namespace engine
