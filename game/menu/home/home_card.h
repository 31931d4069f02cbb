// Home: a card with a picture that leads where a home button leads. What stands on it and whether it is there, its kind decides.
#pragma once

#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class HomeButton;

class UIElement_HomeCard : public UIElementBase {
public:
    virtual void Refresh() = 0; // also whether it is there
    EventPort<const HomeButton&>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    explicit UIElement_HomeCard(const char* i_HomeButton) : m_HomeButton(i_HomeButton) {}
    const HomeButton* OpenButton() const;                                       // none: nothing leads there now
    void ShowPicture(const std::string& i_Key, const DynamicSprite& i_Picture); // a new key: a new picture
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    const char* m_HomeButton;
    Ref<UIElement_DynamicSprite> m_Picture;
    std::string m_PictureKey;
    Ref<ZoNGUIButtonHandle> m_Button;
    Listening m_WhileEnabled;
    Event<const HomeButton&> m_OnSelectedEvent;
};

} // namespace game
