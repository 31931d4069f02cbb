// The picture that a player has chosen for himself, wherever he is named.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_Avatar : public UIElementBase {
public:
    void Set(const std::string& i_AvatarId); // one that is not known shows as that of all who chose none
    void Visit(Fields& v) override;

private:
    Ref<UISwitch> m_Pictures; // a state for each avatar, and "default"
};

} // namespace game
