/*
 * Finds out which bundles an aircraft still lacks and fetches them one after another.
 * FetchAircraft lists the bundles of the model and its paints, drops those that are not missing,
 * and waits for Fetch with each of the rest. Fetch returns only after a success; after a failure
 * it asks the player and tries again.
 */
#include "game/menu/hangar/aircraft_download.h"

#include "game/app/common_popups.h"
#include "game/app/game_ui.h"
#include "game/common/asset_refs.h"
#include "game/economy/hangar/paints.h"

#include <vector>

namespace game {

using framework::AssetBundleManager;

struct AircraftBundle {
    std::string name, errorCode;
    // A bundle that is not here but does not exist for the manager either is not missing: waiting
    // for it would only bring one retry after another.
    bool IsMissing() const {
        return !framework::AssetUtility::IsHere(name) && AssetBundleManager::DoesAssetBundleExistMain(name);
    }
};
struct AircraftDownload { // ends with the routine that waits for it
    framework::AssetBundleRequestHandle request;
    ~AircraftDownload() { request.Cancel(); }
};

static Routine Fetch(AircraftBundle i_Bundle) {
    for (;;) {
        engine::Answer<bool> answer;
        {
            // Both live only to the end of this block, so the indicator is released and the
            // request cancelled before the popup opens. They go in the same way when the routine
            // is destroyed while it waits.
            const auto sign = UIGameUtility::KeepActivityIndicator();
            const AircraftDownload download{AssetBundleManager::LoadAssetBundleMain(
                i_Bundle.name, [answer] { answer(true); },
                [answer](framework::BundleRequestError, const std::string&) { answer(false); })};
            co_await answer;
        }
        if (answer.value()) co_return;
        engine::Answer<bool> again;
        CommonPopups::ShowErrorPopupRetryQuit("ERR_DOWNLOAD", i_Bundle.errorCode, "", [again] { again(true); });
        co_await again;
    }
}

Routine FetchAircraft(std::string i_AircraftId) {
    if (i_AircraftId.empty()) co_return;
    constexpr const char* c_PaintError = "AircraftSkinDownloadError";
    std::vector<AircraftBundle> missing{
        {AssetRefUtility::GetHangarAircraftPrefabRef(i_AircraftId).bundle, "AircraftPrefabDownloadError"},
        {AssetRefUtility::GetSkinAircraftRef(i_AircraftId).bundle, c_PaintError}, // has its pictures, too
        {AssetRefUtility::GetSkinAircraftRef(i_AircraftId, SkinsUtility::GetEquipped(i_AircraftId)).bundle,
         c_PaintError}};
    std::erase_if(missing, [](const AircraftBundle& i_Bundle) { return !i_Bundle.IsMissing(); });
    for (const AircraftBundle& bundle : missing) co_await Fetch(bundle);
}

} // namespace game
