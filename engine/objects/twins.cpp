#include "engine/objects/twins.h"

#include "engine/objects/asset.h"

#include <filesystem>
#include <fstream>
#include <sstream>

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

static void AddTwinsOf(const std::string& i_File, std::map<std::string, Twin>& o_Twins) {
    const std::string text = ReadXmlFile(i_File).value_or("");
    const std::string attribute = "template=\"";
    const size_t begin = text.find(attribute);
    if (begin == text.npos) return;
    const std::string original = text.substr(begin + attribute.size(), text.find('"', begin + attribute.size()) - begin -
                                                                           attribute.size());
    const size_t place = original.find(c_Id);
    if (place == original.npos) return;
    std::error_code error;
    for (const auto& folder : fs::directory_iterator(fs::path(Assets::root()) / original.substr(0, place), error)) {
        const std::string id = folder.path().filename();
        if (fs::exists(fs::path(Assets::root()) / (WithId(original, id) + ".xml"), error))
            o_Twins[WithId(i_File, id)] = {i_File, id};
    }
}

const std::map<std::string, Twin>& AllTwins() {
    static std::string s_Root;
    static std::map<std::string, Twin> s_Twins;
    if (s_Root == Assets::root()) return s_Twins;
    s_Root = Assets::root();
    s_Twins.clear();
    std::error_code error;
    for (const auto& file : fs::recursive_directory_iterator(fs::path(s_Root) / "packs", error))
        if (file.path().extension() == ".xml" && file.path().stem().string().find(c_Id) != std::string::npos)
            AddTwinsOf(fs::relative(file.path(), s_Root).replace_extension().generic_string(), s_Twins);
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
