// These rows choose what counts from the next login on. The page with these rows alone is seen before the game begins,
// when a developer wants it.
#include "framework/backend/client.h"
#include "game/app/common_popups.h"
#include "game/menu/settings/developer/change_value_popup.h"
#include "game/menu/settings/developer/developer_screen.h"
#include "game/startup/developer_choice.h"
#include "game/startup/restarter.h"

#include <optional>

namespace game::StartRows {

// Lets a developer pick the title data and the extra parameters of calls, both of which are kept
// by DeveloperChoice. Environments offers the choices, partly from a configuration that arrives
// later, and ChooseEnvironment reads their ids back. An id is a plain folder name unless it is
// c_Other, which opens a popup for typing, or starts with c_Known, which marks a known
// configuration. Folder names consist of letters, digits, - and _, so neither mark can be mistaken
// for one. A new environment leads to AskToRestart, new parameters do not.
static constexpr const char *c_Tab = "developer_start", *c_Other = "?", *c_Known = "=";
using Popup = UIContent_Popup_DebugChangeValue;

// The page is refreshed first, since before the login nothing else happens here. Answering NO
// keeps the choice for the next start.
static void AskToRestart() {
    SettingsRow::TellChanged();
    if (!PlayFabClient::IsClientLoggedIn()) return; // it has not begun yet
    CommonPopups::ShowPopup("RESTART", "The choice counts from the next start of the game on. Restart it now?", "YES",
                            "NO", [] { ApplicationUtils::RestartApp(); }, {});
}

// Returns at once, with an empty configuration until the answer arrives. The static is filled
// before the fetch begins, so calls made meanwhile, as when the page is drawn again, do not fetch
// a second time. The answer replaces the contents, so pointers into the configuration must not be
// kept for later.
static const BackEndConfig& GetConfig() {
    static std::optional<BackEndConfig> s_Config;
    if (!s_Config) {
        s_Config.emplace();
        DeveloperChoice::FetchConfig([](BackEndConfig i_Config) {
            s_Config = std::move(i_Config);
            if (!s_Config->knownConfigurations.empty()) SettingsRow::TellChanged();
        });
    }
    return *s_Config;
}

static std::vector<ButtonDropdownEntry> Environments() {
    std::vector<ButtonDropdownEntry> entries{{"", "As they ship", {}}};
    for (const auto& known : GetConfig().knownConfigurations)
        if (!known.id.empty()) entries.push_back({c_Known + known.id, known.id, {}});
    // The row shows GetEnvironment as selected, which is a bare name, so the list needs an entry
    // with just that id, even if a known configuration leads to the same folder.
    const std::string now = DeveloperChoice::GetEnvironment();
    if (!now.empty()) entries.push_back({now, "VirtualEnvs/" + now, {}});
    entries.push_back({c_Other, "Others ...", {}});
    return entries;
}
// A refused name opens the popup again with the rule as its hint, until a name is accepted or the
// developer gives up.
static void AskForEnvironment(const std::string& i_Hint) {
    Popup::Ask(
        "Title data", DeveloperChoice::GetEnvironment(),
        [](const std::string& i_Name) {
            if (DeveloperChoice::SetEnvironment(i_Name)) return AskToRestart();
            AskForEnvironment("A name has letters, digits, - and _");
        },
        i_Hint);
}
static void ChooseEnvironment(const std::string& i_Id) {
    if (i_Id == c_Other) return AskForEnvironment("The name of a folder in VirtualEnvs");
    // For "=beta" the mark is cut off and "beta" looked up, which supplies the folder and the name
    // of a revision. An id without the mark is used as the folder itself. Where no named revision
    // is found, 0 is passed.
    const auto* known = i_Id.starts_with(c_Known) ? GetConfig().GetKnownConfigurationById(i_Id.substr(1)) : nullptr;
    const auto* revision = known ? GetConfig().GetNamedRevisionByName(known->namedRevision) : nullptr;
    if (DeveloperChoice::SetEnvironment(known ? known->virtualEnvironment : i_Id, revision ? revision->revision : 0))
        AskToRestart();
}
static const SettingsRow s_Environment(c_Tab,
                                       {.name = "Title data",
                                        .entries = &Environments,
                                        .selected = &DeveloperChoice::GetEnvironment,
                                        .choose = &ChooseEnvironment},
                                       0);

// The text is stored as typed, and only the page is refreshed, with no question about a restart.
static void AskForParameters(const std::string&) {
    Popup::Ask(
        "Parameters", DeveloperChoice::GetParameters(),
        [](const std::string& i_Text) {
            DeveloperChoice::SetParameters(i_Text);
            SettingsRow::TellChanged();
        },
        "With each call, such as: appVersion=0.0.1; a=b");
}
static const SettingsRow s_Parameters(c_Tab,
                                      {.name = "With each call goes",
                                       .selected =
                                           [] {
                                               const std::string text = DeveloperChoice::GetParameters();
                                               return text.empty() ? "nothing else" : text;
                                           },
                                       .choose = &AskForParameters},
                                      1);

} // namespace game::StartRows
