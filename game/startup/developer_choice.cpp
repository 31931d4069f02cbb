/*
 * Keeps a developer's choice of title data, function revision and call parameters in the
 * preferences, and carries it over to the running game. The setters write first and then call
 * Apply, which reads everything back from the preferences, so a start and a change take the same
 * path. The list of environments comes from the repository or, failing that, from the host, and
 * reaches the caller through a callback.
 */
#include "game/startup/developer_choice.h"

#include "engine/files/preferences.h"
#include "engine/text/plain_name.h"
#include "engine/text/text.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/coroutine_jobs.h"
#include "framework/runtime/repository_files.h"
#include "framework/runtime/static_configuration.h"
#include "game/player/application_context.h"
#include "game/startup/data_behaviors.h"
#include "game/titledata/datasets.h"

#include <algorithm>

namespace game {

static constexpr const char *c_Environment = "prod_dbg_last_v_env_name", *c_Revision = "prod_dbg_last_cs_rev_number",
                            *c_Parameters = "prod_dbg_custom_cloud_script_parameters";

static void Keep(const char* i_Key, const std::string& i_Text) {
    // An empty text removes the entry, so "nothing chosen" has a single form on the disk.
    if (i_Text.empty())
        Preferences::Delete(i_Key);
    else
        Preferences::SetText(i_Key, i_Text);
    Preferences::Save();
}

bool DeveloperChoice::SetEnvironment(const std::string& i_Name, int i_Revision) {
    const std::string name(Trim(i_Name));
    if (!IsPlainName(name)) return false; // it becomes part of an address
    Keep(c_Environment, name);
    // Without a revision an earlier one is deleted. Otherwise it would go on to count for the new
    // environment.
    Keep(c_Revision, i_Revision > 0 ? std::to_string(i_Revision) : "");
    Apply();
    return true;
}
std::string DeveloperChoice::GetEnvironment() {
    return Preferences::GetText(c_Environment);
}
int DeveloperChoice::GetRevision() {
    int32_t revision = 0;
    // Text that is no number and negative numbers both give 0: "-3" is read as -3 and raised to 0.
    return ReadNumber(Preferences::GetText(c_Revision), revision) ? std::max(revision, 0) : 0;
}

void DeveloperChoice::SetParameters(const std::string& i_Text) {
    Keep(c_Parameters, i_Text);
    Apply();
}
std::string DeveloperChoice::GetParameters() {
    return Preferences::GetText(c_Parameters);
}

void DeveloperChoice::Apply() {
    // Set before the test for the manager, so the environment counts even where there is none yet.
    ApplicationContext::datasetsMain()->virtualEnvironment = GetEnvironment();
    auto* manager = ZoGamePlayFabManager::instance();
    if (!manager) return;
    // LoadPlayFabConfig leaves a revision other than 0 alone when the program runs with
    // --developer; with 0 it puts the host's in place of the live one set here.
    if (const int revision = GetRevision())
        manager->SetCloudScriptRevision(ZoCloudScriptRevision::Specific, revision);
    else
        manager->SetCloudScriptRevision(ZoCloudScriptRevision::Live, 0);
    for (const std::string& parameter : Split(GetParameters(), ';', true)) {
        // The first sign divides, so "a=b=c" gives the key "a" and the value "b=c". Pieces without
        // a sign, a key or a value are passed over.
        const size_t sign = parameter.find('=');
        if (sign == std::string::npos) continue;
        const std::string key(Trim(parameter.substr(0, sign))), value(Trim(parameter.substr(sign + 1)));
        if (!key.empty() && !value.empty()) manager->SetSharedPersistentParameter(key, value, true);
    }
}

static Routine Download(std::function<void(BackEndConfig)> i_OnConfig) {
    std::string text, error;
    co_await LoadHostFile("BackEndConfig", RemoteStaticConf::VirtualEnvsFolder() + "BackEndConfig", text, error);
    // The callback is called after a failure too, with an empty configuration, so whoever waits
    // for the list gets an answer.
    i_OnConfig(error.empty() ? BackEndConfig::Read(text) : BackEndConfig());
}
void DeveloperChoice::FetchConfig(std::function<void(BackEndConfig)> i_OnConfig) {
    RepositoryFiles::Fetch(RepositoryFiles::c_Backend, "ConfigFiles/BackEndConfig",
                           [i_OnConfig](const std::optional<std::string>& i_Text) {
                               if (i_Text) return i_OnConfig(BackEndConfig::Read(*i_Text));
                               CoroutineJob::Start(Download(i_OnConfig)); // from beside the title data
                           });
}

} // namespace game
