/*
 * Brings the asset bundles to the device in steps of the startup. The configuration gives the
 * bundles version, which decides whether the cache is kept and where downloads come from. Another
 * step puts a list of needed bundles on the blackboard, from which a later one reads it. The
 * shared loader fetches bundles one by one, while its subclasses say which: those of the list, or
 * those of the aircraft in the hangar. The routines report through Complete, where an empty error
 * means success.
 */
#include "game/startup/bundle_behaviors.h"

#include "engine/files/preferences.h"
#include "engine/objects/routine.h"
#include "engine/objects/template.h"
#include "engine/services/device.h"
#include "engine/text/text.h"
#include "framework/backend/function_queue.h"
#include "framework/core/tags.h"
#include "framework/runtime/application.h"
#include "framework/runtime/asset_ref.h"
#include "framework/runtime/static_configuration.h"
#include "game/common/asset_refs.h"
#include "game/startup/loading_pages.h"
#include "game/startup/playfab_config.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

namespace game {

using Names = std::vector<std::string>;

// Keeps the order of first mention, and leaves out empty names and repeats, such as a bundle
// shared by two aircraft.
static void AddOnce(Names& o_Names, const std::string& i_Name) {
    if (!i_Name.empty() && std::find(o_Names.begin(), o_Names.end(), i_Name) == o_Names.end())
        o_Names.push_back(i_Name);
}

// Other bundles than last time, or an older game: what is kept is not to be trusted.
static void ValidateBundleCache(int i_Version) {
    namespace Key = RemoteStaticConf::PlayerPrefsKey::BundleConfig;
    // The defaults are the present values, so a first start finds no difference from last time.
    const std::string app = Device::applicationVersion(), lastApp = Preferences::GetText(Key::APP_VERSION, app);
    const int last = Preferences::GetInt(Key::BUNDLES_VERSION, i_Version);
    // If 41 was kept and 42 comes, the cache goes. This happens before the new numbers are saved,
    // so a start that breaks off in between clears again next time.
    if (last != i_Version || !ZoApplicationFunctionLibrary::VersionCheck(lastApp, app))
        AssetBundleManager::ClearCacheMain();
    // The check for the key matters on a first start: nothing differs, yet the numbers must be
    // written once.
    if (Preferences::Has(Key::BUNDLES_VERSION) && last == i_Version && lastApp == app) return;
    Preferences::SetInt(Key::BUNDLES_VERSION, i_Version);
    Preferences::SetText(Key::APP_VERSION, app);
    Preferences::Save();
}

Routine LoadBundlesConfig(std::string& o_Error) {
    std::string text;
    co_await LoadHostFile("BundlesConfig", RemoteStaticConf::GetAssetBundlesConfigFileUrl(), text, o_Error);
    // After a failed download the version, the cache and the download address stay as they were.
    if (!o_Error.empty()) co_return;
    const auto config = AssetBundlesConfig::Read(text);
    // If the configuration has no entry for this version of the game, BundlesVersion keeps the
    // value it had.
    if (const auto* entry = config.GetVersionConfigByAppVersion(Device::applicationVersion()))
        RemoteStaticConf::BundlesVersion = entry->bundlesVersion;
    // The version must be settled before this, for the cache is judged by it.
    ValidateBundleCache(RemoteStaticConf::BundlesVersion);
    ZoGamePlayFabManager::SetSharedParameterMain("abVersion", RemoteStaticConf::BundlesVersion, true);
    if (auto* bundles = AssetBundleManager::instance())
        bundles->SetBaseDownloadUrl(RemoteStaticConf::AssetBundlesBaseUrl());
}
Routine IbBundlesConfig::Run() {
    std::string error;
    co_await LoadBundlesConfig(error);
    Complete(error.empty() ? InitializationError() : InitializationBehaviorError{"DownloadBundlesConfig", error});
}

Routine IbPrerequisitesFile::Run() {
    std::string text, error;
    co_await LoadHostFile("The list of bundles", RemoteStaticConf::AssetBundlesPrerequisites(), text, error);
    auto names = std::make_shared<Names>();
    for (std::string& line : Split(text, '\n')) {
        // Lines may end in "\r\n"; a "\r" left over would become part of the bundle's name. Empty
        // lines, such as the one after the last break, are skipped.
        std::erase(line, '\r');
        if (!line.empty()) names->push_back(line);
    }
    // The list is stored even if the download failed. The conversion to a pointer to const gives
    // the type that GetBundles asks for.
    OwnerBlackboard().SetObject(InitializationKeys::PrerequisiteBundles, std::shared_ptr<const Names>(names));
    Complete(error.empty() ? InitializationError() : InitializationBehaviorError{"DownloadPrerequisitesFile", error});
}

Routine IbBundlesManifest::Run() {
    engine::Answer<InitializationError> answer;
    AssetBundleManager::LoadManifestMain(
        [answer] { answer({}); },
        [answer](BundleRequestError i_Error, const std::string& i_Why) {
            Log::Warning("The list of bundles could not be downloaded: {}", i_Why);
            answer(InitializationBehaviorError{"LoadManifestFailed", std::string(NameOf(i_Error)) + ". " + i_Why});
        });
    // One of the two handlers gives the answer, and the routine sleeps until then.
    co_await answer;
    Complete(answer.value());
}

Routine IbBundles::Run() {
    const Names bundles = GetBundles();
    Ref<UIPage_LoadingLogin> page =
        ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingLogin>(framework::ZoName(LoadingPages::c_Login));
    for (size_t i = 0; i < bundles.size(); ++i) {
        // Bundles already here are passed over but still counted: if the first two of five are
        // here, the page starts with (3/5).
        if (AssetUtility::IsHere(bundles[i])) continue;
        engine::Answer<std::string> failure; // empty: none
        AssetBundleManager::LoadAssetBundleMain(
            bundles[i], [failure] { failure(""); },
            [failure](BundleRequestError, const std::string& i_Why) { failure(i_Why.empty() ? "?" : i_Why); },
            AssetBundleManager::Haste::Wanted);
        if (page) page->AppendInfo(" (" + std::to_string(i + 1) + "/" + std::to_string(bundles.size()) + ")");
        // The next bundle is not asked for until this one is settled.
        co_await failure;
        if (failure.value().empty()) continue;
        Log::Warning("The bundle {} could not be had: {}", bundles[i], failure.value());
        Complete(InitializationBehaviorError{"BundleDownloadFailed", "Failed to download '" + bundles[i] + "'."});
        // The first failure ends the step: later bundles are not tried, and the Complete below
        // must not follow this one.
        co_return;
    }
    Complete();
}
Names IbBundlesPrerequisites::GetBundles() {
    auto names = OwnerBlackboard().Get<std::shared_ptr<const Names>>(InitializationKeys::PrerequisiteBundles);
    // With no list on the blackboard there is nothing to load, and the step succeeds at once.
    return names ? *names : Names();
}
std::string EquippedSkin(const std::string& i_AircraftId) {
    const auto skins = GamePlayFab::Get<PUD_AircraftsSkins>()->GetById(i_AircraftId);
    // Empty also when there is no record of skins for the aircraft; AddBundlesOfAircraft then adds
    // no skin bundle.
    return skins ? skins->equipped : "";
}
void AddBundlesOfAircraft(Names& o_Names, const std::string& i_AircraftId, const std::string& i_SkinId) {
    // The look without a named skin is added even if another skin is worn.
    AddOnce(o_Names, AssetRefUtility::GetSkinAircraftRef(i_AircraftId).bundle);
    if (!i_SkinId.empty()) AddOnce(o_Names, AssetRefUtility::GetSkinAircraftRef(i_AircraftId, i_SkinId).bundle);
    AddOnce(o_Names, AssetRefUtility::GetHangarAircraftPrefabRef(i_AircraftId).bundle);
    AddOnce(o_Names, AssetRefUtility::GetHUDAircraftRef(i_AircraftId).bundle);
}
Names IbBundlesHangar::GetBundles() {
    Names names;
    // Empty slots are skipped, since there is no aircraft to look up.
    for (const auto& slot : *GamePlayFab::Get<PUD_Hangar>())
        if (!slot->aircraft.empty()) AddBundlesOfAircraft(names, slot->aircraft, EquippedSkin(slot->aircraft));
    return names;
}
InitializationError IbHangarModels::Run() {
    // These prefabs lie in bundles that IbBundlesHangar collects. What GetAsset returns is
    // dropped, so a missing model does not fail the step.
    for (const auto& slot : *GamePlayFab::Get<PUD_Hangar>())
        AssetUtility::GetAsset<Template>(AssetRefUtility::GetHangarAircraftPrefabRef(slot->aircraft));
    return {};
}

} // namespace game
