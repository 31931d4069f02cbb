// On this screen the player chooses the kind of his next battle. A choice leads back to the hangar.
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_GameModeSign;

// One of the kinds of battle.
class UIElement_GameMode : public UIElementBase {
public:
    void SetGameModeId(const std::string& i_Id);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Name, m_Description, m_Difficulty;
    Ref<TextLabel> m_Note; // what is special about it today, or what opens it
    Ref<UIElement_GameModeSign> m_Sign;
    Ref<SceneObject> m_EventMark;     // it brings points for the event that runs
    Ref<UISwitchController> m_Switch; // layer "default": "normal", "selected", "locked"
};

class UIContent_GameModeSelection : public UIContent_Screen {
public:
    EventPort<>& onChosenEvent() { return m_OnChosenEvent.port(); }
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void ShowModes();
    void Choose(int i_Index);
    Ref<ListView> m_Modes;
    std::vector<std::string> m_Ids;
    double m_NextRefresh = 0;
    Event<> m_OnChosenEvent;
};

} // namespace game
