// The badge of a squadron: a sign on a plate in two colours. Its id says both: "star_blue".
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_SquadronBadge : public UIElementBase {
public:
    void Set(const std::string& i_BadgeId); // one that is not known shows as the first of all
    void Visit(Fields& v) override;

private:
    Ref<AtlasImage> m_Sign;
    Ref<UISwitch> m_Colours;
};

} // namespace game
