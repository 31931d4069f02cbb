#include "framework/runtime/asset_ref.h"

#include "engine/json/json.h"
#include "engine/objects/fields.h"
#include "engine/objects/twins.h"
#include "engine/text/text.h"

#include <filesystem>
#include <map>

namespace framework {

AssetRef AssetRef::Build(std::string_view i_String, char i_Separator) {
    return Build(Split(i_String, i_Separator, true));
}
AssetRef AssetRef::Build(const std::vector<std::string>& i_Pieces) {
    return i_Pieces.size() < 2 ? AssetRef() : AssetRef{i_Pieces[0], i_Pieces[1]};
}
AssetRef AssetRef::Build(const Json& i_JsonObject) {
    return {i_JsonObject["bundle"].AsText(), i_JsonObject["asset"].AsText()};
}
void AssetRef::Visit(Fields& v) {
    v("bundle", bundle);
    v("asset", asset);
}

namespace AssetUtility {

// Pack, then asset: what is there when it is first asked for.
static const std::map<std::string, std::map<std::string, std::string>>& Packs() {
    static std::string s_Root;
    static std::map<std::string, std::map<std::string, std::string>> s_Packs;
    if (s_Root == Assets::root()) return s_Packs;
    s_Root = Assets::root();
    s_Packs.clear();
    const std::filesystem::path root = std::filesystem::path(s_Root) / "packs";
    std::error_code error;
    auto add = [](const std::filesystem::path& i_Inside) {
        s_Packs[i_Inside.parent_path().generic_string()][i_Inside.stem().string()] =
            "packs/" + (i_Inside.parent_path() / i_Inside.stem()).generic_string();
    };
    for (const auto& file : std::filesystem::recursive_directory_iterator(root, error))
        if (file.is_regular_file() && file.path().string().find("$id") == std::string::npos)
            add(std::filesystem::relative(file.path(), root));
    for (const auto& [path, twin] : AllTwins()) add(std::filesystem::path(path).lexically_relative("packs"));
    return s_Packs;
}
bool DoesBundleExist(const std::string& i_Bundle) {
    return Packs().count(i_Bundle) > 0;
}
std::string FindPath(const AssetRef& i_Ref) {
    auto pack = Packs().find(i_Ref.bundle);
    if (pack == Packs().end()) return {};
    auto asset = pack->second.find(i_Ref.asset);
    return asset == pack->second.end() ? std::string() : asset->second;
}

} // namespace AssetUtility

} // namespace framework
