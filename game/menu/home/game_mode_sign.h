// The sign of a game mode: its own picture and icon where its entry names them, else the sign of its family.
#pragma once

#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_GameModeSign : public UIElementBase {
public:
    void Show(const std::string& i_GameModeId);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Kind;               // layer "default": "dogfight", "koth" ...
    Ref<UIElement_DynamicSprite> m_Thumb, m_Icon; // the template may have only one of them
    std::string m_ShownThumb, m_ShownIcon;
};

} // namespace game
