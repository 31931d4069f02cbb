#include "game/menu/hangar/aircraft_download.h"

#include "engine/objects/template.h"
#include "game/app/common_popups.h"
#include "game/app/game_ui.h"
#include "game/common/asset_refs.h"
#include "game/economy/hangar/paints.h"
#include "game/visuals/aircraft_builder.h"

namespace game {

using framework::AssetBundleRequestHandle;
using framework::AssetUtility::FindPath;

struct AircraftDownload { // ends with the routine that waits for it
    AssetBundleRequestHandle request;
    ~AircraftDownload() { request.Cancel(); }
};

template <class T>
static Routine Fetch(AssetRef i_Ref, std::string i_ErrorCode) {
    while (FindPath(i_Ref).empty() && framework::AssetUtility::DoesBundleExist(i_Ref.bundle)) {
        engine::Answer<bool> answer;
        {
            const auto sign = UIGameUtility::KeepActivityIndicator();
            const AircraftDownload download{framework::AssetUtility::GetOrLoadAsset<T>(
                i_Ref, [answer](Ref<T>) { answer(true); }, [answer] { answer(false); })};
            co_await answer;
        }
        if (answer.value()) co_return;
        engine::Answer<bool> again;
        CommonPopups::ShowErrorPopupRetryQuit("ERR_DOWNLOAD", i_ErrorCode, "", [again] { again(true); });
        co_await again;
    }
}

Routine FetchAircraft(std::string i_AircraftId) {
    if (i_AircraftId.empty()) co_return;
    co_await Fetch<Template>(AssetRefUtility::GetHangarAircraftPrefabRef(i_AircraftId), "AircraftPrefabDownloadError");
    const std::string paint = SkinsUtility::GetEquipped(i_AircraftId);
    co_await Fetch<AircraftSkin>(AssetRefUtility::GetSkinAircraftRef(i_AircraftId, paint), "AircraftSkinDownloadError");
}

} // namespace game
