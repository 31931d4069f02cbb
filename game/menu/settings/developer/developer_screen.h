// On this screen developers change the running game, with client --developer: the player's state, the time, who flies
// in the next match, and what the backend answers. Its rows are rows of the settings, on tabs of its own, and features
// add theirs in the same way. What stands on a row is its name: developers read English.
//
//   static const SettingsRow s_Stars("developer_player",
//                                    {.name = "Stars", .selected = [] { return std::string("+ 100"); }, .choose = &AddStars});
#pragma once

#include "game/menu/settings/settings_screen.h"
#include "game/requests/function_key.h"

namespace game {

class UIContent_Developer : public UIContent_Settings {
public:
    static void Open(); // over the page that is there
    void ContentDidLoad() override { UIContent_Screen::ContentDidLoad(); }
};

// The page with what can be chosen before the game begins: client --developer --choose.
class UIContent_DeveloperChoice : public UIContent_Developer {};

namespace DeveloperPages {
bool IsActive();               // the game was started for a developer
Setting AtHome(Setting i_Row); // what a host would refuse
// Something out of a list, done as soon as it is chosen. The list begins with an entry that has no id.
Setting Choice(std::string_view i_Name, std::vector<ButtonDropdownEntry> (*i_Entries)(),
               void (*i_Choose)(const std::string& i_Id));
// Asks the backend with all popups. Its answer names the documents that have changed, and the game takes them before anybody
// hears of it.
void Ask(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters = Json::Object(),
         std::function<void(const Json& i_Result)> i_OnDone = {});
} // namespace DeveloperPages

} // namespace game
