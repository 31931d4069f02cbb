#include "game/titledata/entry.h"

#include "engine/services/device.h"
#include "framework/backend/playfab_utils.h"
#include "framework/runtime/application.h"

namespace game {

bool IsAppVersionAtLeast(std::string_view i_MinAppVersion, std::string_view i_AppVersion) {
    return i_MinAppVersion.empty() || ZoApplicationFunctionLibrary::VersionCheck(i_MinAppVersion, i_AppVersion);
}
std::string RunningAppVersion() {
    return Device::applicationVersion();
}

void EachElement(const Json& i_Document, const std::function<void(const Json&)>& i_Take) {
    Json document = ZoPlayFabUtils::ConvertObject(i_Document);
    for (const Json& element : document.elements())
        if (element.IsObject()) try {
                i_Take(element);
            } catch (const std::exception& error) {
                Log::Error("An element of a document was left out: {} ({})", error.what(),
                           element.Write().substr(0, 200));
            }
}

} // namespace game
