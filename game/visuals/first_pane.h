// The first scene's hand-rest: what the widget toolkit can do, around an aircraft.
#pragma once

#include "engine/ui/controls.h"
#include "engine/ui/scroll.h"
#include "game/common/namespace.h"

namespace game {

class FirstPane : public Component {
public:
    Ref<PushButton> button;
    Ref<SlideBar> slider;
    Ref<TextLabel> status;
    Ref<ListView> list;
    Ref<Visual> fading;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    Routine FadeHint();
    int m_Waves = 0;
};

} // namespace game
