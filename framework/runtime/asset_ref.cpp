/*
 * Builds references from text, pieces or JSON and looks them up in an index of what lies below
 * packs. Packs fills that index from files and twins and fills it again when Assets::changes() has
 * moved; IsHere and FindPath read it, and DoesBundleExist asks the bundle manager as well.
 */
#include "framework/runtime/asset_ref.h"

#include "engine/json/json.h"
#include "engine/objects/fields.h"
#include "engine/objects/twins.h"
#include "engine/text/text.h"

#include <map>
#include <utility>

namespace framework {

AssetRef AssetRef::Build(std::string_view i_String, char i_Separator) {
    return Build(Split(i_String, i_Separator, true));
}
// Pieces after the second are ignored.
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

// Pack, then asset.
static const std::map<std::string, std::map<std::string, std::string>>& Packs() {
    static int s_Changes = -1;
    static std::map<std::string, std::map<std::string, std::string>> s_Packs;
    // The exchange yields the count of the last fill and stores the present one, so the index is
    // rebuilt once for each change seen.
    if (std::exchange(s_Changes, Assets::changes()) == Assets::changes()) return s_Packs;
    s_Packs.clear();
    auto add = [](const std::string& i_Path) { // without its ending
        // For "packs/ui/icons/star", name is 15 and pack is 6, which gives the pack "ui/icons" and
        // the asset "star". For "packs/star" both are 6: it lies in no pack and is left out.
        const size_t name = i_Path.rfind('/') + 1, pack = std::string_view("packs/").size();
        if (name > pack) s_Packs[i_Path.substr(pack, name - 1 - pack)][i_Path.substr(name)] = i_Path;
    };
    for (const std::string& file : Assets::ListFiles("packs"))
        if (file.find("$id") == file.npos) add(file.substr(0, file.rfind('.')));
    for (const auto& [path, twin] : AllTwins()) add(path);
    return s_Packs;
}
bool IsHere(const std::string& i_Bundle) {
    return Packs().count(i_Bundle) > 0;
}
bool DoesBundleExist(const std::string& i_Bundle) {
    return IsHere(i_Bundle) || AssetBundleManager::DoesAssetBundleExistMain(i_Bundle);
}
std::string FindPath(const AssetRef& i_Ref) {
    auto pack = Packs().find(i_Ref.bundle);
    if (pack == Packs().end()) return {};
    auto asset = pack->second.find(i_Ref.asset);
    return asset == pack->second.end() ? std::string() : asset->second;
}

} // namespace AssetUtility

} // namespace framework
