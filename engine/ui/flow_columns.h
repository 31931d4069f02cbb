// Lets a FlowTable go downwards: its cells stand below each other, and the next column begins where one would become too high.
// A cell may ask for more with a hint of its own.
//
//   <FlowTable padding="0 4"/><FlowColumns maxHeight="880" spacing="32 0"/>
#pragma once

#include "engine/ui/layout.h"

namespace engine {

// Stands on a cell of a table, and says where that cell wants to begin.
class FlowTableHint : public Component {
public:
    bool bStartNewColumn = false;
    bool bStartNewRow = false; // of columns, below all of before
    bool bIgnoreWidth = false; // its column is as wide as the others need
    void Visit(Fields& v) override;
};

// Stands on the object of a FlowTable, whose cells then run downwards.
class FlowColumns : public Component {
public:
    int32_t maxHeight = 0; // 0: no limit
    Vector2 spacing;       // between columns, and between the cells of one
    bool bKeepWithinPane = false;
    void RepositionSoon() { m_bReposition = true; } // once, at the end of the frame, however often it is asked
    void Visit(Fields& v) override;

    struct Cell {
        SceneObject* object;
        Bounds bounds; // in the table's units, from its own place
        Vector2 place; // of its top left corner, from that of the whole, downwards
    };
    Vector2 Place(const FlowTable& i_Table, std::vector<Cell>& io_Cells) const; // how large the whole is

protected:
    void OnEnabled() override;
    void OnLateUpdate() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void KeepWithinPane();
    bool m_bReposition = false;
    Listening m_WhileEnabled;
};

} // namespace engine
