// Widgets that take the colours of a set named by the backend (colors_sets.h): each under the id of its entry. The face of a button
// keeps being one: it is brighter under the hand, and grey while it cannot be pressed.
//
//   <ColoredWidgets><groups><g id="back" widgets="Back, Glow"/><g id="text" widgets="Label"/></groups></ColoredWidgets>
#pragma once

#include "engine/ui/controls.h"
#include "game/common/namespace.h"

namespace game {

class ColoredWidgets : public Component {
public:
    void Apply(
        const std::string& i_SetId); // what it does not name, or all with an unknown set, looks as its template says
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    struct Authored {
        Ref<PushButton> button; // whose face this widget is
        Color normal, hover, pressed;
    };
    struct Group {
        std::string id;
        std::vector<Ref<Visual>> widgets;
        std::vector<Authored> authored; // of these widgets
        void Visit(Fields& v);
    };
    std::vector<Group> m_Groups;
};

} // namespace game
