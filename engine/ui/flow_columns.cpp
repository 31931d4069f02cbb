/*
 * Works out where the cells of a table stand when they run downwards in columns, and asks the
 * table to lay itself out again at most once a frame. Place only fills in places and returns the
 * whole size; it moves no object. After the table has repositioned, KeepWithinPane brings it back
 * into its pane if that is wanted.
 */
#include "engine/ui/flow_columns.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/scroll.h"

#include <algorithm>

namespace engine {

void FlowTableHint::Visit(Fields& v) {
    v("startNewColumn", bStartNewColumn);
    v("startNewRow", bStartNewRow);
    v("ignoreWidth", bIgnoreWidth);
}
void FlowColumns::Visit(Fields& v) {
    v("maxHeight", maxHeight);
    v("spacing", spacing);
    v("keepWithinPane", bKeepWithinPane);
}

Vector2 FlowColumns::Place(const FlowTable& i_Table, std::vector<Cell>& io_Cells) const {
    const Vector2 padding = i_Table.padding;
    const float align = PivotOffset(i_Table.cellAlignment).x;
    Vector2 at, size; // the next cell of this column, and all that is placed already
    float top = 0;    // of this row of columns
    size_t first = 0; // cell of this column
    // Closes the column of cells from first up to i_End. The x of a cell has to wait until now,
    // because alignment needs the final width: in a column of 100, a cell of 60 with align 0.5
    // moves by 20.
    auto endColumn = [&](size_t i_End) {
        float width = 0;
        for (size_t i = first; i < i_End; ++i) {
            const auto* hint = io_Cells[i].object->GetComponent<FlowTableHint>();
            // The first cell counts in spite of its hint, so that a column has a width even if all
            // its cells ask to be ignored.
            if (i == first || !hint || !hint->bIgnoreWidth) width = std::max(width, io_Cells[i].bounds.size().x);
        }
        for (size_t i = first; i < i_End; ++i)
            io_Cells[i].place.x = at.x + padding.x + (width - io_Cells[i].bounds.size().x) * align;
        size = {std::max(size.x, at.x + width + 2 * padding.x), std::max(size.y, at.y)};
        at = {at.x + width + 2 * padding.x + spacing.x, top};
        first = i_End;
    };
    for (size_t i = 0; i < io_Cells.size(); ++i) {
        const auto* hint = io_Cells[i].object->GetComponent<FlowTableHint>();
        const float height = io_Cells[i].bounds.size().y + 2 * padding.y;
        if (i > first) {
            // With maxHeight 100, spacing 10 and cells 40 high, the second ends at 90 and the
            // third would end at 140, so it opens a column. A cell higher than the limit is still
            // placed.
            const bool bTooHigh = maxHeight > 0 && at.y + spacing.y + height - top > float(maxHeight);
            const bool bNewRow = hint && hint->bStartNewRow;
            if (bTooHigh || bNewRow || (hint && hint->bStartNewColumn)) endColumn(i);
            // Needs endColumn first, which brings size up to date: the new row starts below the
            // lowest column so far.
            if (bNewRow) at = {0, top = size.y + spacing.y};
        }
        // Asked again because endColumn may have made this cell the first of its column, which
        // gets no spacing above.
        if (i > first) at.y += spacing.y;
        io_Cells[i].place.y = at.y + padding.y;
        at.y += height;
    }
    if (!io_Cells.empty()) endColumn(io_Cells.size());
    return size;
}

void FlowColumns::OnEnabled() {
    m_bReposition = true; // cells may have come and gone while nobody saw them
    if (auto* table = GetComponent<FlowTable>())
        m_WhileEnabled.To(table->onReposition(), this, &FlowColumns::KeepWithinPane);
}
void FlowColumns::OnLateUpdate() {
    // The flag is cleared before the work, so a request made during Reposition is kept for the
    // next frame.
    if (!std::exchange(m_bReposition, false)) return;
    if (auto* table = GetComponent<FlowTable>()) table->Reposition();
}
void FlowColumns::KeepWithinPane() {
    Pane* pane = bKeepWithinPane ? GetComponentInParent<Pane>() : nullptr;
    if (!pane) return;
    pane->KeepInside(transform());
    // After the move, so that the bars show the new position.
    if (auto* area = pane->GetComponent<ScrollArea>()) area->UpdateScrollbars();
}

} // namespace engine

template struct engine::Class<engine::FlowTableHint>;
template struct engine::Class<engine::FlowColumns>;
