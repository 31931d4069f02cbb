/*
 * Decides whether gift codes are shown to the running version of the game. Parse reads the rows,
 * and AreVisibleFor asks them from the last to the first.
 */
#include "game/titledata/store/gift_codes.h"

#include "engine/text/characters.h"
#include "framework/runtime/application.h"

namespace game {

void GiftCodesVersion::Parse(const Json& i_Json) {
    clientVersion = i_Json["clientVersion"].AsText();
    // The Linux key goes first even where it says false.
    const Json& visible = i_Json[i_Json.Has("visibleLinux") ? "visibleLinux" : "visibleAndroid"];
    // Takes a JSON true as well as the text, in capitals or not.
    bVisible = visible.AsBool() || ToLower(visible.AsText()) == "true";
}

bool PTD_GiftCodesConfig::AreVisibleFor(std::string_view i_ClientVersion) const {
    if (i_ClientVersion.empty()) return false;
    // Starts at the end because later rows overrule earlier ones; when none fits, the codes stay
    // hidden.
    for (int i = entriesCount() - 1; i >= 0; --i) {
        const Record row = GetEntryByIndex(i);
        if (framework::ZoApplicationFunctionLibrary::VersionCheck(row->clientVersion, i_ClientVersion))
            return row->bVisible;
    }
    return false;
}

bool GiftCodesUtility::AreGiftCodesActiveForCurrentClientVersion() {
    return GamePlayFab::Get<PTD_GiftCodesConfig>()->AreVisibleFor(RunningAppVersion());
}

} // namespace game
