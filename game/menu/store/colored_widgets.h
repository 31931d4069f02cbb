// Widgets that take the colours of a set named by the backend (colors_sets.h): each under the id of its entry.
//
//   <ColoredWidgets><groups><g id="back" widgets="Back, Glow"/><g id="text" widgets="Label"/></groups></ColoredWidgets>
#pragma once

#include "engine/ui/visual.h"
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
    struct Group {
        std::string id;
        std::vector<Ref<Visual>> widgets;
        std::vector<Color> authored; // of these widgets
        void Visit(Fields& v);
    };
    std::vector<Group> m_Groups;
};

} // namespace game
