// Home: what lies over the hangar. One button leads into battle; the features bring theirs (home_button.h). It changes nothing
// itself; who shows it hears what the player picked.
#pragma once

#include "engine/ui/layout.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/hover_tip.h"
#include "game/common/namespace.h"
#include "game/titledata/events/activities.h"

namespace game {

class HomeButton;
class UIElement_ConsumablesBar;
class UIElement_EventsPreview;
class UIElement_GameModeSign;
class UIElement_HomeButtons;
class UIElement_OfferPreview;
class UIElement_VipPreview;

class UIContent_MainMenu : public UIContent {
public:
    EventPort<>& onBattleSelectedEvent() { return m_OnBattleSelectedEvent.port(); }
    EventPort<>& onGameModeSelectedEvent() { return m_OnGameModeSelectedEvent.port(); }
    EventPort<const HomeButton&>& onFeatureSelectedEvent() { return m_OnFeatureSelectedEvent.port(); }
    EventPort<ActivityType, const std::string&>& onPreviewSelectedEvent() { return m_OnPreviewSelectedEvent.port(); }

    void Refresh();
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    bool ContentBackNavigation() override; // asks whether to leave the game
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void ShowGameMode();
    void ShowCards();
    void PointAtNewGameMode();
    void PointAtBattle();
    Ref<ZoNGUIButtonHandle> m_BattleButton, m_GameModeButton;
    Ref<TextLabel> m_GameModeLabel;
    Ref<UIElement_GameModeSign> m_GameModeSign;
    Ref<SceneObject> m_GameModeBonus; // The star shows that the mode pays more today; the tip says what.
    Ref<HoverTip> m_GameModeTip;
    std::vector<Ref<UIElement_HomeButtons>> m_Features; // each column has its own
    Ref<UIElement_ConsumablesBar> m_Consumables;
    Ref<UIElement_EventsPreview> m_Events;
    Ref<UIElement_OfferPreview> m_Offer;
    Ref<UIElement_VipPreview> m_Vip;
    Ref<FlowTable> m_Cards;     // what runs, and what is offered
    Ref<FlowTable> m_Way;       // into battle, with what is chosen for it
    double m_NextGameMode = -1; // when its time left is shown anew; negative: it has none
    double m_NextCards = 0;     // when their times are shown anew
    uint64_t m_SeenVersion = 0;
    Event<> m_OnBattleSelectedEvent, m_OnGameModeSelectedEvent;
    Event<const HomeButton&> m_OnFeatureSelectedEvent;
    Event<ActivityType, const std::string&> m_OnPreviewSelectedEvent;
};

} // namespace game
