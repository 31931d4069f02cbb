// Home: the card of an offer whose maker gave it a picture for this place. Where it leads is the home button "offer_preview" of the
// market.
#pragma once

#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class HomeButton;

class UIElement_OfferPreview : public UIElementBase {
public:
    void Refresh();      // also whether it is there
    bool ShowTimeLeft(); // false: its time is over
    EventPort<const HomeButton&>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Ref<TextLabel> m_Name, m_Timer;
    Ref<UIElement_DynamicSprite> m_Picture;
    std::string m_Url; // of the picture that is shown
    DateTime m_Ends;
    Ref<ZoNGUIButtonHandle> m_Button;
    Listening m_WhileEnabled;
    Event<const HomeButton&> m_OnSelectedEvent;
};

} // namespace game
