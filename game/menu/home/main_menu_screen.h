// What lies over the hangar: the button into battle, and one for each feature.
#pragma once

#include "framework/ui/handles.h"
#include "framework/ui/ui_content.h"
#include "game/common/namespace.h"

namespace game {

class UIContent_MainMenu : public UIContent {
public:
    EventPort<>& onBattleSelectedEvent() { return m_OnBattleSelectedEvent.port(); }
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

private:
    void OnBattle() { m_OnBattleSelectedEvent.Raise(); }
    Ref<ZoNGUIButtonHandle> m_BattleButton;
    Event<> m_OnBattleSelectedEvent;
};

} // namespace game
