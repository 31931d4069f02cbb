/*
 * Keeps the list of settings rows that features add from their own sources. Constructing a
 * SettingsRow appends to it, and Find and NamesOf read it for the screen.
 */
#include "game/menu/settings/setting.h"

#include "framework/runtime/localization.h"

#include <algorithm>

namespace game {

namespace {
struct Row {
    std::string_view tab;
    Setting setting;
    int order;
};
} // namespace

// The list is made at its first use, since rows are static objects in several sources and the
// order in which those are constructed is not fixed.
static std::vector<Row>& Rows() {
    static std::vector<Row> s_Rows;
    return s_Rows;
}

SettingsRow::SettingsRow(std::string_view i_Tab, Setting i_Setting, int i_Order) {
    Rows().push_back({i_Tab, i_Setting, i_Order});
}
// The pointer leads into the vector, so it holds only until another row is added. An unknown name
// gives null.
const Setting* SettingsRow::Find(std::string_view i_Name) {
    const auto found = std::ranges::find(Rows(), i_Name, [](const Row& i_Row) { return i_Row.setting.name; });
    return found != Rows().end() ? &found->setting : nullptr;
}
std::vector<std::string> SettingsRow::NamesOf(std::string_view i_Tab) {
    std::vector<const Row*> shown;
    for (const Row& row : Rows())
        if (row.tab == i_Tab && (!row.setting.isShown || row.setting.isShown())) shown.push_back(&row);
    // Equal places are ordered by name, so the order does not depend on who registered first.
    std::ranges::sort(shown, {}, [](const Row* i_Row) { return std::pair(i_Row->order, i_Row->setting.name); });
    std::vector<std::string> names;
    for (const Row* row : shown) names.emplace_back(row->setting.name);
    return names;
}
std::vector<ButtonDropdownEntry> SettingsRow::OffAndOn() {
    return {{"0", QLocalization::Get("settings_off"), {}}, {"1", QLocalization::Get("settings_on"), {}}};
}

static Event<> s_OnChanged;
void SettingsRow::TellChanged() {
    s_OnChanged.Raise();
}
EventPort<>& SettingsRow::onChangedEvent() {
    return s_OnChanged.port();
}

} // namespace game
