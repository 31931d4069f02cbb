// Home: what lies over the hangar. One button leads into battle, the others to the features that there are. It changes nothing
// itself; who shows it hears what the player picked.
#pragma once

#include "engine/ui/layout.h"
#include "framework/ui/handles.h"
#include "framework/ui/ui_content.h"
#include "game/common/namespace.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

class UIElement_ConsumablesBar;

class UIContent_MainMenu : public UIContent {
public:
    EventPort<>& onBattleSelectedEvent() { return m_OnBattleSelectedEvent.port(); }
    EventPort<>& onGameModeSelectedEvent() { return m_OnGameModeSelectedEvent.port(); }
    EventPort<>& onTechTreeSelectedEvent() { return m_OnTechTreeSelectedEvent.port(); }

    void Refresh();
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    bool ContentBackNavigation() override; // asks whether to leave the game
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void ShowTechTree();
    void ShowGameMode();
    void OnTechTreeClick();
    Ref<ZoNGUIButtonHandle> m_BattleButton, m_GameModeButton, m_TechTreeButton;
    Ref<TextLabel> m_GameModeLabel, m_TechTreeAircraftsCount;
    Ref<SceneObject> m_TechTreeLock;
    Ref<UIElement_NotificationCounter> m_TechTreeNew;
    Ref<UIElement_ConsumablesBar> m_Consumables;
    Ref<FlowTable> m_Way;       // into battle, with what is chosen for it
    double m_NextGameMode = -1; // when its time left is shown anew; negative: it has none
    Event<> m_OnBattleSelectedEvent, m_OnGameModeSelectedEvent, m_OnTechTreeSelectedEvent;
};

} // namespace game
