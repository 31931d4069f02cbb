// Home: the sign that shows what VIP days bring, where a host wants it. What stands on it is the home button "vip" of the market.
#pragma once

#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class HomeButton;

class UIElement_VipPreview : public UIElementBase {
public:
    void Refresh(); // also whether it is there
    EventPort<const HomeButton&>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Ref<TextLabel> m_Title, m_Benefits;
    Ref<UIElement_DynamicSprite> m_Picture;
    std::string m_AssetKey; // whose picture is shown
    Ref<ZoNGUIButtonHandle> m_Button;
    Listening m_WhileEnabled;
    Event<const HomeButton&> m_OnSelectedEvent;
};

} // namespace game
