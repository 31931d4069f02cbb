/*
 * Opens the developer pages and gives their rows common helpers. One switch on the command line
 * decides whether the entry in the ordinary settings is shown; rows are built with AtHome or
 * Choice and reach the backend through Ask, which has the rows told once an answer is in.
 */
#include "game/menu/settings/developer/developer_screen.h"

#include "engine/services/device.h"
#include "framework/backend/hosted_backend.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/requests/request_builder.h"

namespace game {

bool DeveloperPages::IsActive() {
    return Device::HasCommandLine("--developer");
}
Setting DeveloperPages::AtHome(Setting i_Row) {
    // A row with a condition of its own keeps just that one, and has to test for a host itself if
    // it must not appear there.
    if (!i_Row.isShown) i_Row.isShown = [] { return !IsAtHost(); };
    return i_Row;
}
Setting DeveloperPages::Choice(std::string_view i_Name, std::vector<ButtonDropdownEntry> (*i_Entries)(),
                               void (*i_Choose)(const std::string&)) {
    // The selected id is empty at all times, so the list returns to its first entry after each
    // choice: it starts an action and holds no state.
    return AtHome({.name = i_Name, .entries = i_Entries, .selected = [] { return std::string(); }, .choose = i_Choose});
}
void DeveloperPages::Ask(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters,
                         std::function<void(const Json&)> i_OnDone) {
    ExecuteAndKeep(RequestBuilderHelper::BuildStandardRequest<CloudScriptResult>(
        i_Function, i_Parameters, [i_OnDone](IRequest& i_Request) {
            // i_OnDone runs only for a good result, but the rows are told either way, and after
            // it, so that they show what it has changed.
            const bool bGood = ResponseUtils::GetResult<CloudScriptResult>(i_Request) != nullptr;
            if (bGood && i_OnDone) i_OnDone(i_Request.GetResponse().cloudScriptResult);
            SettingsRow::TellChanged();
        }));
}

void UIContent_Developer::Open() {
    if (auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Developer>()) screen->ShowImmediate();
}
static const SettingsRow s_Pages("game", {.name = "Developer pages",
                                          .selected = [] { return std::string("Open"); },
                                          .choose = [](const std::string&) { UIContent_Developer::Open(); },
                                          .isShown = &DeveloperPages::IsActive});

} // namespace game

template struct engine::Class<game::UIContent_Developer>;
template struct engine::Class<game::UIContent_DeveloperChoice>;
