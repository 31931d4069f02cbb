// Content by name: a pack (or a bundle that can be downloaded) and an asset in it. Data and peers may name any; what does
// not ship with the game is absent, and a name is never joined to a path.
//
//   Ref<Template> body = AssetUtility::GetAsset<Template>(AssetRef{"aircrafts/fumk2/arf_fumk2_main", "p_AircraftBase_fumk2"});
//
// A pack is a folder below content/packs.
#pragma once

#include "framework/runtime/asset_bundles.h"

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

bool IsHere(const std::string& i_Bundle);
bool DoesBundleExist(const std::string& i_Bundle); // here, or to be had
std::string FindPath(const AssetRef& i_Ref);       // inside content/; empty when it is not here

template <class T>
Ref<T> GetAsset(const AssetRef& i_Ref) {
    std::string path = FindPath(i_Ref);
    return path.empty() ? Ref<T>() : Assets::Load<T>(path);
}
template <class T>
Ref<T> GetAsset(const std::vector<std::string>& i_Bundles, const std::string& i_Asset) { // of the first that has it
    for (const std::string& bundle : i_Bundles)
        if (Ref<T> asset = GetAsset<T>({bundle, i_Asset})) return asset;
    return {};
}
// Exactly one of the two is called: inside this call for what is here, else when its bundle has come. The request can be
// cancelled until then.
template <class T>
AssetBundleRequestHandle GetOrLoadAsset(const AssetRef& i_Ref, std::function<void(Ref<T>)> i_OnComplete,
                                        std::function<void()> i_OnFail) {
    auto answer = [i_Ref, i_OnComplete, i_OnFail] {
        if (Ref<T> asset = GetAsset<T>(i_Ref)) {
            if (i_OnComplete) i_OnComplete(asset);
        } else if (i_OnFail)
            i_OnFail();
    };
    if (FindPath(i_Ref).empty() && AssetBundleManager::DoesAssetBundleExistMain(i_Ref.bundle))
        return AssetBundleManager::LoadAssetBundleMain(i_Ref.bundle, answer,
                                                       [i_OnFail](BundleRequestError, const std::string&) {
                                                           if (i_OnFail) i_OnFail();
                                                       });
    answer();
    return {};
}

} // namespace AssetUtility

// One asset for somebody who shows it: the last one that he asked for, tried a few times, and nobody calls a viewer that is gone.
template <class T>
class SafeAssetRetriever {
public:
    ~SafeAssetRetriever() { Dispose(); }
    void RetrieveAsset(const AssetRef& i_Ref, std::function<void(Ref<T>)> i_OnSuccess, std::function<void()> i_OnFail) {
        Dispose();
        Try(i_Ref, std::move(i_OnSuccess), std::move(i_OnFail), 3);
    }
    void Dispose() { m_Request.Cancel(); }

private:
    void Try(const AssetRef& i_Ref, std::function<void(Ref<T>)> i_OnSuccess, std::function<void()> i_OnFail,
             int i_TriesLeft) {
        m_Request = AssetUtility::GetOrLoadAsset<T>(i_Ref, i_OnSuccess, [=, this] {
            if (i_TriesLeft > 0 && AssetUtility::FindPath(i_Ref).empty() && AssetUtility::DoesBundleExist(i_Ref.bundle))
                return Try(i_Ref, i_OnSuccess, i_OnFail, i_TriesLeft - 1);
            if (i_OnFail) i_OnFail();
        });
    }
    AssetBundleRequestHandle m_Request;
};

} // namespace framework
