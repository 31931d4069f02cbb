/*
 * Builds one line that identifies the running program and its data. BuildVersionLabel joins the
 * pieces from the other functions with " | "; most of what can be missing has a substitute text,
 * while an empty environment is left out together with its brackets.
 */
#include "game/app/version.h"

#include "engine/files/files.h"
#include "engine/services/device.h"
#include "engine/text/text.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/static_configuration.h"
#include "game/common/documents.h"
#include "game/player/application_context.h"
#include "game/titledata/datasets.h"
#include "game/titledata/server_settings.h"

#include <filesystem>

namespace game {

// The commit and its day, which the build wrote beside the program.
static std::string BuildCode() {
    std::error_code none;
    // The link leads to the running program, so its folder is found whatever the working directory
    // is. With the error code a failure gives an empty path instead of an exception.
    const auto program = std::filesystem::read_symlink("/proc/self/exe", none);
    std::string code;
    Files::Read(program.parent_path() / "build_code.txt", code);
    code = std::string(Trim(code));
    // A text that is empty or held only blanks counts as an own build.
    return code.empty() ? "own build" : code;
}
std::string VersionUtility::GetTDVersion() {
    const auto& server = *GamePlayFab::Get<PTD_ServerConfigs>();
    // A Version of 0 means that there is no title data yet; 12 and 3 give "12.3".
    return server.Version ? Format("{0}.{1}", server.Version, server.VersionMinor) : "N.D.";
}
std::string VersionUtility::GetCloudScriptRevision() {
    switch (ZoGamePlayFabManager::cloudScriptRevisionMain()) {
        case ZoCloudScriptRevision::Live:
            return "CS-LIVE";
        case ZoCloudScriptRevision::Latest:
            return "CS-LATEST";
        // A fixed revision shows its number: 42 gives "CS-42".
        default:
            return "CS-" + std::to_string(ZoGamePlayFabManager::cloudScriptSpecificRevisionMain());
    }
}
std::string VersionUtility::GetBundlesVersion() {
    return "AB-" + std::to_string(RemoteStaticConf::BundlesVersion);
}
std::string VersionUtility::GetPlayerId() {
    std::string id = PlayFabClient::IsClientLoggedIn() ? ZoPlayFabManager::currentUserPlayFabIdMain() : "";
    return id.empty() ? "NOT_LOGGED_IN" : id;
}
std::string VersionUtility::BuildVersionLabel(bool i_bIncludePlayerId) {
    const std::string environment = ApplicationContext::datasetsMain()->virtualEnvironment;
    std::string label = "v" + std::string(Device::applicationVersion()) + " | " + BuildCode() + " | RELEASE";
    if (!environment.empty()) label += " (" + environment + ")";
    label += " | " + GetTDVersion() + " | " + GetCloudScriptRevision() + " | " + GetBundlesVersion();
    // The player's id comes last and only on request, so the rest reads the same with or without
    // it.
    return i_bIncludePlayerId ? label + " | " + GetPlayerId() : label;
}

} // namespace game
