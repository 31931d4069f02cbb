// Content by name: a pack (or a bundle that can be downloaded) and an asset in it. Data and peers may name any; what does
// not ship with the game is absent, and a name is never joined to a path.
//
//   Ref<Template> body = AssetUtility::GetAsset<Template>(AssetRef{"aircrafts/fumk2/arf_fumk2_main", "p_AircraftBase_fumk2"});
//
// A pack is a folder below content/packs.
#pragma once

#include "engine/objects/asset.h"
#include "framework/core/namespace.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {
class Fields;
class Json;
} // namespace engine

namespace framework {

struct AssetRef {
    std::string bundle, asset;

    static AssetRef Build(std::string_view i_String, char i_Separator); // the text form again
    static AssetRef Build(const std::vector<std::string>& i_Pieces);    // fewer than two: none
    static AssetRef Build(const Json& i_JsonObject);
    bool IsNull() const { return bundle.empty() && asset.empty(); }
    std::string ToString() const { return "|" + bundle + "|" + asset + "|"; }
    void Visit(Fields& v);
    bool operator==(const AssetRef&) const = default;
};

namespace AssetUtility {

bool DoesBundleExist(const std::string& i_Bundle);
std::string FindPath(const AssetRef& i_Ref); // inside content/; empty when it does not ship with the game

template <class T>
Ref<T> GetAsset(const AssetRef& i_Ref) {
    std::string path = FindPath(i_Ref);
    return path.empty() ? Ref<T>() : Assets::Load<T>(path);
}
// Exactly one of the two is called, inside this call.
template <class T>
void GetOrLoadAsset(const AssetRef& i_Ref, const std::function<void(Ref<T>)>& i_OnComplete,
                    const std::function<void()>& i_OnFail) {
    if (Ref<T> asset = GetAsset<T>(i_Ref)) return i_OnComplete ? i_OnComplete(asset) : void();
    if (i_OnFail) i_OnFail();
}

} // namespace AssetUtility

} // namespace framework
