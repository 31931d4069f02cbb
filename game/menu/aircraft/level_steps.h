// The levels of an item as numbered steps: those that it has, and those that would be bought. A click on a later one picks it.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_LevelSteps : public UIElementBase {
public:
    struct Data {
        int before = 0; // levels of the marks before: the first step counts on from there
        int count = 1;
        int reached = 0, target = 0;
        bool bLocked = false; // the player does not own it, so no level can be picked
    };
    void SetData(const Data& i_Data);
    EventPort<int>& onStepSelectedEvent() { return m_OnStepSelectedEvent.port(); } // the level, from 1
    void Visit(Fields& v) override;

private:
    void MakeStep();
    Ref<SceneObject> m_StepTemplate;
    Ref<FlowTable> m_Table;
    std::vector<Ref<SceneObject>> m_Steps;
    Listening m_WhileThere;
    Event<int> m_OnStepSelectedEvent;
};

} // namespace game
