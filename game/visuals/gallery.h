// The page that shows every piece of the interface. See content/scenes/gallery.xml.
#pragma once

#include "engine/objects/component.h"
#include "engine/ui/controls.h"
#include "game/common/namespace.h"

namespace game {

class GalleryState : public Component { // keeps a widget in a state that needs a hand to come about
public:
    void Visit(Fields& v) override;

protected:
    void OnStart() override { Show(); }
    void OnLateUpdate() override { Show(); }

private:
    void Show();
    PushButton::Look m_Look = PushButton::Look::Normal;
    std::string m_State;
};

class Gallery : public Component { // fills what only code can fill
public:
    static void ShowPopup();
    static void ShowTooltip();

protected:
    void OnCreated() override;
};

} // namespace game
