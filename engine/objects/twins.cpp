#include "engine/objects/twins.h"

#include "engine/objects/asset.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <vector>

namespace engine {

namespace fs = std::filesystem;

static constexpr std::string_view c_Id = "$id";

static std::optional<std::string> ReadXmlFile(const std::string& i_Path) {
    std::ifstream file(Assets::root() + "/" + i_Path + ".xml", std::ios::binary);
    if (!file) return std::nullopt;
    std::stringstream text;
    text << file.rdbuf();
    return text.str();
}
static std::string WithId(std::string i_Text, const std::string& i_Id) {
    for (size_t at = 0; (at = i_Text.find(c_Id, at)) != i_Text.npos; at += i_Id.size())
        i_Text.replace(at, c_Id.size(), i_Id);
    return i_Text;
}

// What a file builds on: the first path in it that has the id.
static std::string OriginalOf(const std::string& i_File) {
    const std::string text = ReadXmlFile(i_File).value_or("");
    const size_t id = text.find(c_Id, text.find('<', text.find("-->") == text.npos ? 0 : text.find("-->")));
    if (id == text.npos) return {};
    const size_t begin = text.rfind('"', id) + 1;
    return text.substr(begin, text.find('"', id) - begin);
}
static std::vector<std::string> IdsOf(const std::string& i_File, const std::vector<std::string>& i_Files) {
    const std::string original = OriginalOf(i_File);
    if (original != i_File && std::find(i_Files.begin(), i_Files.end(), original) != i_Files.end())
        return IdsOf(original, i_Files); // it builds on twins
    std::vector<std::string> ids;
    const size_t place = original.find(c_Id);
    if (place == original.npos) return ids;
    std::error_code error;
    for (const auto& folder : fs::directory_iterator(fs::path(Assets::root()) / original.substr(0, place), error)) {
        const std::string id = folder.path().filename();
        const fs::path own = fs::path(Assets::root()) / WithId(original, id);
        if (fs::exists(own.string() + ".xml", error) || fs::exists(own.string() + ".png", error)) ids.push_back(id);
    }
    return ids;
}

const std::map<std::string, Twin>& AllTwins() {
    static std::string s_Root;
    static std::map<std::string, Twin> s_Twins;
    if (s_Root == Assets::root()) return s_Twins;
    s_Root = Assets::root();
    s_Twins.clear();
    std::vector<std::string> files;
    std::error_code error;
    for (const auto& file : fs::recursive_directory_iterator(fs::path(s_Root) / "packs", error))
        if (file.path().extension() == ".xml" && file.path().string().find(c_Id) != std::string::npos)
            files.push_back(fs::relative(file.path(), s_Root).replace_extension().generic_string());
    for (const std::string& file : files)
        for (const std::string& id : IdsOf(file, files)) s_Twins[WithId(file, id)] = {file, id};
    return s_Twins;
}

std::optional<std::string> ReadAuthored(const std::string& i_Path) {
    if (auto text = ReadXmlFile(i_Path)) return text;
    const auto twin = AllTwins().find(i_Path);
    if (twin == AllTwins().end()) return std::nullopt;
    auto text = ReadXmlFile(twin->second.file);
    return text ? WithId(*text, twin->second.id) : text;
}

} // namespace engine
