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
        const std::string& i_SetId); // what a set does not name, or an unknown set, leaves the colours as they are
    void Visit(Fields& v) override;

private:
    struct Group {
        std::string id;
        std::vector<Ref<Visual>> widgets;
        void Visit(Fields& v);
    };
    std::vector<Group> m_Groups;
};

} // namespace game
