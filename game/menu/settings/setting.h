// A row of the settings. A feature brings its own from its own source, and names the tab on which it stands:
//
//   static const SettingsRow c_Row("account", {"notifications", SettingsRow::OffAndOn, GetChoice, Choose, IsAnyBusThere});
//
// Its label is the text "settings_<name>". Without entries it is a button: what is "selected" stands on it, and a click chooses "".
// The rows of the tab "account" stand in the order of Place.
#pragma once

#include "engine/objects/event.h"
#include "framework/ui/widgets/dropdown.h"
#include "game/common/namespace.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

struct Setting {
    std::string_view name;
    std::vector<ButtonDropdownEntry> (*entries)(); // a row without entries is a button
    std::string (*selected)();                     // the id of an entry; what stands on the button
    void (*choose)(const std::string& i_Id);
    bool (*isShown)() = nullptr;      // none: always
    std::string (*label)() = nullptr; // without a label the row shows the text of its name
    bool (*isOpen)() = nullptr;       // none: always. Else what is selected only stands there, and nobody can change it
};

class SettingsRow {
public:
    enum Place { Who = 0, Codes = 10, Machines = 20, Networks = 30, Help = 40, Reports = 50, Ends = 90 };
    SettingsRow(std::string_view i_Tab, Setting i_Setting, int i_Order = 0); // lower ones stand higher
    static const Setting* Find(std::string_view i_Name);
    static std::vector<std::string> NamesOf(std::string_view i_Tab); // those shown now
    static std::vector<ButtonDropdownEntry> OffAndOn();              // "0" and "1", drawn as a switch
    static void TellChanged();                                       // a row shows something else now, or is gone
    static EventPort<>& onChangedEvent();
};

} // namespace game
