// A settings page fills a tab of the settings in place of rows. A tab with neither is hidden.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class SettingsPage : public UIElementBase {
public:
    virtual bool HasContent() const = 0;
    virtual bool HasNews() const { return false; } // something waits there that the player has not seen
};

} // namespace game
