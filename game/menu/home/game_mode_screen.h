// On this screen the player chooses the kind of his next battle. A choice leads back to the hangar.
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

// One of the kinds of battle.
class UIElement_GameMode : public UIElementBase {
public:
    void SetGameModeId(const std::string& i_Id);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Name, m_Description, m_Difficulty, m_Timer;
    Ref<SceneObject> m_EventMark;     // it brings points for the event that runs
    Ref<UISwitchController> m_Switch; // layers "default": "normal", "selected", "locked", and "kind"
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
    void Choose(int i_Index);
    Ref<ListView> m_Modes;
    std::vector<std::string> m_Ids;
    double m_NextRefresh = 0; // of the time that some of them are still there
    Event<> m_OnChosenEvent;
};

} // namespace game
