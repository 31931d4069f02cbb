/*
 * Measures what is seen below an object and arranges children by their order, sizes or anchors.
 * WidgetBounds is the measure behind the table and the fit; the grid does without it and either
 * moves its cells or ties them to parts of its frame. Settings are plain fields, so a change to
 * one shows only after the next Reposition or Execute. The table raises its event once its cells
 * stand, and a fit whose root is that table runs again on it. Cells are counted from the top down
 * but pivots and anchors from the bottom up, hence the many "1 -" terms.
 */
#include "engine/ui/layout.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/flow_columns.h"
#include "engine/ui/image.h"
#include "engine/ui/pane.h"

#include <algorithm>

namespace engine {

Bounds WidgetBounds(const Transform& i_Frame, const Transform& i_Content, bool i_bInactiveToo, bool i_bChildren,
                    bool i_bBoundlessToo) {
    Bounds bounds;
    bool bAny = false;
    // The first corner replaces the default bounds and later ones extend it, so that nothing but
    // real corners counts.
    auto add = [&](const Box& box) {
        for (const Vector3& corner : box.worldCorners()) {
            Vector3 p = i_Frame.InverseTransformPoint(corner);
            if (std::exchange(bAny, true))
                bounds.Encapsulate(p);
            else
                bounds = {p, {}};
        }
    };
    // An object adds its own visual, then those of its children. A pane that clips adds its own
    // box in place of its contents, which are cut at its edge, and a disabled pane leaves out all
    // below it. Neither holds for the root, so the full contents of a clipping pane are measured
    // by passing the pane itself.
    auto visit = [&](auto& self, const SceneObject& object, bool bRoot, bool bChildren) -> void {
        if (object.IsBeingDestroyed() || (!i_bInactiveToo && !object.activeInHierarchy())) return;
        if (auto* pane = object.GetComponent<Pane>(); pane && !bRoot) {
            if (!pane->enabled()) return;
            if (pane->bClip) return add(*pane);
        }
        if (auto* visual = object.GetComponent<Visual>();
            visual && visual->enabled() && visual->bSelectable && (i_bBoundlessToo || !visual->bBoundless)) {
            add(*visual);
            // Only a root with a visual that counts stops here; one without is still measured by
            // all that lies below it.
            if (!bChildren) return;
        }
        for (const SceneObject* child : object.children()) self(self, *child, false, true);
    };
    visit(visit, i_Content.object(), true, i_bChildren);
    // Where nothing is seen, the box has no size and lies at the content's position.
    return bAny ? bounds : Bounds{i_Frame.InverseTransformPoint(i_Content.position()), {}};
}

static void KeepListening(EventPort<>& io_Port, const Callback<>& i_Callback) { // once, however often it is said
    io_Port.Unsubscribe(i_Callback);
    io_Port.Subscribe(i_Callback);
}

// --- grid ---

void CellGrid::Visit(Fields& v) {
    v("arrangement", arrangement);
    v("perLine", perLine);
    v("cellWidth", cellWidth);
    v("cellHeight", cellHeight);
    v("pivot", pivot);
    v("hideInactive", bHideInactive);
    v("fill", bFill);
    v("margins", margins);
    v("spacing", spacing);
    v("lineSpacing", lineSpacing);
    v("equalDistances", bEqualDistances);
    v("shortLinesStretch", bShortLinesStretch);
}
// Asks for activeSelf, not activeInHierarchy: cells of a grid that is itself hidden still count
// and can be laid out before it is shown.
static std::vector<SceneObject*> CellsOf(const SceneObject& i_Object, bool i_bHideInactive) {
    std::vector<SceneObject*> cells;
    for (SceneObject* child : i_Object.children())
        if (!child->IsBeingDestroyed() && (!i_bHideInactive || child->activeSelf())) cells.push_back(child);
    return cells;
}
// An index outside the list, a negative one too, gives null.
static SceneObject* At(const std::vector<SceneObject*>& i_Cells, int i_Index) {
    return i_Index >= 0 && i_Index < int(i_Cells.size()) ? i_Cells[size_t(i_Index)] : nullptr;
}
std::vector<SceneObject*> CellGrid::Cells() const {
    return CellsOf(object(), bHideInactive);
}
SceneObject* CellGrid::GetChild(int i_Index) const {
    return At(Cells(), i_Index);
}
int CellGrid::count() const {
    return int(Cells().size());
}

// The four sides are parts of the parent, 0..1 from its bottom left, without a fixed distance. The
// cell thereby follows the size of the frame with no new Reposition. A cell without a box gets a
// Frame to hold the anchors.
static void TieToFrame(SceneObject& i_Cell, float i_Left, float i_Bottom, float i_Right, float i_Top) {
    Box* box = i_Cell.GetComponent<Box>();
    if (!box) box = i_Cell.AddComponent<Frame>();
    auto tie = [](Anchor& o_Anchor, float i_Relative) {
        o_Anchor.target = nullptr; // the parent
        o_Anchor.relative = i_Relative;
        o_Anchor.absolute = 0;
        o_Anchor.bSet = true;
    };
    tie(box->leftAnchor, i_Left);
    tie(box->bottomAnchor, i_Bottom);
    tie(box->rightAnchor, i_Right);
    tie(box->topAnchor, i_Top);
    UpdateHierarchyAnchors(&i_Cell.transform(), true);
}

// Needs at least one cell, since it divides by the cells of a line and by the number of lines;
// Reposition sees to that.
void CellGrid::FillFrame(const std::vector<SceneObject*>& i_Cells) {
    const bool bAcross = arrangement == Arrangement::Horizontal;
    Vector4 margin = margins;
    float lineGap = lineSpacing;
    const Box* frame = GetComponent<Box>();
    if (auto* visual = GetComponent<Visual>(); visual && bEqualDistances) // another shape, other parts
        KeepListening(visual->onResized(), Callback<>(this, &CellGrid::Reposition));
    // Turns parts of one side into parts of the other so that both are as many units long. In a
    // horizontal grid of 400 x 200 the ratio is 2: a spacing of 0.05 is 20 units along, and the
    // gap between lines becomes 0.1, again 20 units. lineSpacing and the margins across the lines
    // are then not used. A frame without a size is left out, as it has no ratio.
    if (const Vector2 size = frame ? frame->size() : Vector2(); bEqualDistances && size.x > 0 && size.y > 0) {
        const float ratio = bAcross ? size.x / size.y : size.y / size.x;
        if (bAcross) {
            margin.y = Clamp01(margin.x * ratio);
            margin.w = Clamp01(margin.z * ratio);
        } else {
            margin.x = Clamp01(margin.y * ratio);
            margin.z = Clamp01(margin.w * ratio);
        }
        lineGap = Clamp01(spacing * ratio);
    }

    const int all = int(i_Cells.size());
    // No longer than the cells there are: 2 cells with perLine 5 share the whole length. The
    // division below rounds up, so 7 cells at 3 a line make 3 lines.
    const int line = perLine > 0 ? std::min(perLine, all) : all;
    const int lines = (all + line - 1) / line;
    const float alongStart = bAcross ? margin.x : margin.w;
    const float acrossStart = bAcross ? margin.w : margin.x;
    const float alongMargins = bAcross ? margin.x + margin.z : margin.y + margin.w;
    const float acrossMargins = bAcross ? margin.y + margin.w : margin.x + margin.z;
    // What gaps and margins leave is shared out: 3 lines with gaps of 0.05 and margins of 0.1 on
    // both sides get (1 - 0.1 - 0.2) / 3, about 0.23 each. Gaps that take up more than the frame
    // give a thickness of 0, not a negative one.
    const float thickness = Clamp01(1 - lineGap * float(lines - 1) - acrossMargins) / float(lines);
    for (int i = 0; i < all; ++i) {
        const int row = i / line;
        // With 7 cells at 3 a line, the last line has min(3, 7 - 6) = 1 cell, which stretches over
        // the full length; without stretching it is as long as the others.
        const int inThisLine = bShortLinesStretch ? std::min(line, all - row * line) : line;
        const float length = Clamp01(1 - spacing * float(inThisLine - 1) - alongMargins) / float(inThisLine);
        const float along = alongStart + float(i % line) * (length + spacing);
        const float across = acrossStart + float(row) * (thickness + lineGap);
        if (bAcross)
            TieToFrame(*i_Cells[size_t(i)], along, 1 - (across + thickness), along + length, 1 - across);
        else
            TieToFrame(*i_Cells[size_t(i)], across, 1 - (along + length), across + thickness, 1 - along);
    }
}

void CellGrid::Reposition() {
    auto cells = Cells();
    if (bFill && !cells.empty()) return FillFrame(cells);
    const int count = int(cells.size());
    // At least 1, so that an empty grid does not divide by 0.
    const int line = perLine > 0 ? perLine : std::max(count, 1);
    const int longest = std::min(count, line), lines = (count + line - 1) / line;
    const bool bLinesGoRight = arrangement == Arrangement::Horizontal;
    const int columns = bLinesGoRight ? longest : lines, rows = bLinesGoRight ? lines : longest;
    const float fromLeft = PivotOffset(pivot).x, fromTop = 1 - PivotOffset(pivot).y; // parts of the whole
    // Distance from the pivot to the middle of the first cell: with 3 columns of 200 and a centred
    // pivot it is -200, and the cells stand at -200, 0 and 200.
    const float left = -float(columns - 1) * cellWidth * fromLeft;
    const float top = float(rows - 1) * cellHeight * fromTop;
    for (int i = 0; i < count; ++i) {
        // With 5 cells at 3 a line, the second line misses 1, so a centred pivot moves it by half
        // a cell.
        const int missing = longest - std::min(line, count - i / line * line); // a short line stands where the pivot is
        const float along = float(i % line) + float(missing) * (bLinesGoRight ? fromLeft : fromTop);
        const float across = float(i / line);
        const float column = bLinesGoRight ? along : across, row = bLinesGoRight ? across : along;
        Transform& cell = cells[size_t(i)]->transform();
        cell.SetLocalPosition({left + column * cellWidth, top - row * cellHeight, cell.localPosition().z});
    }
}

// --- table ---

void FlowTable::Visit(Fields& v) {
    v("columns", columns);
    v("padding", padding);
    v("pivot", pivot);
    v("cellAlignment", cellAlignment);
    v("hideInactive", bHideInactive);
}
std::vector<SceneObject*> FlowTable::Cells() const {
    return CellsOf(object(), bHideInactive);
}
SceneObject* FlowTable::GetChild(int i_Index) const {
    return At(Cells(), i_Index);
}
// Each column is as wide as its widest cell and each row as high as its highest, padding included.
// The places are top left corners of the cells' bounds, counted right and down from the table's
// top left; the result is the size of the whole.
static Vector2 PlaceInRows(const FlowTable& i_Table, std::vector<FlowColumns::Cell>& io_Cells) {
    const Vector2 padding = i_Table.padding, align = PivotOffset(i_Table.cellAlignment);
    const size_t perRow = i_Table.columns > 0 ? size_t(i_Table.columns) : std::max<size_t>(io_Cells.size(), 1);
    std::vector<float> widths(std::min(perRow, io_Cells.size())), heights((io_Cells.size() + perRow - 1) / perRow);
    for (size_t i = 0; i < io_Cells.size(); ++i) {
        float &width = widths[i % perRow], &height = heights[i / perRow];
        width = std::max(width, io_Cells[i].bounds.size().x + 2 * padding.x);
        height = std::max(height, io_Cells[i].bounds.size().y + 2 * padding.y);
    }
    float missing = 0; // in the last row, which stands where the pivot is
    // 5 cells in 3 columns start at (4 % 3) + 1 = 2, so only the last column is missing. Without
    // cells the subtraction wraps round, but there are no widths to run over.
    for (size_t i = (io_Cells.size() - 1) % perRow + 1; i < widths.size(); ++i) missing += widths[i];
    Vector2 at, size;
    for (size_t i = 0; i < io_Cells.size(); ++i) {
        const size_t column = i % perRow, row = i / perRow;
        // size.y is by now the lower edge of the rows already placed, which is where the new row
        // begins.
        if (column == 0) at = {row + 1 == heights.size() ? missing * PivotOffset(i_Table.pivot).x : 0, size.y};
        const Vector2 room = Vector2(widths[column], heights[row]) - padding * 2 - io_Cells[i].bounds.size().xy();
        io_Cells[i].place = at + padding + Vector2(room.x * align.x, room.y * (1 - align.y));
        at.x += widths[column];
        size = {std::max(size.x, at.x), at.y + heights[row]};
    }
    return size;
}
void FlowTable::Reposition() {
    std::vector<FlowColumns::Cell> cells;
    for (SceneObject* child : Cells()) {
        // Measured in the child's own space, so its present place has no influence; its scale then
        // turns the measures into the table's. All cells are measured before one is moved, as
        // widths and heights depend on all of them.
        Bounds bounds = WidgetBounds(child->transform(), child->transform(), !bHideInactive);
        Vector3 scale = child->transform().localScale();
        bounds.center = bounds.center * scale;
        bounds.extents = bounds.extents * scale;
        cells.push_back({child, bounds, {}});
    }
    const auto* downwards = GetComponent<FlowColumns>();
    const Vector2 size = downwards ? downwards->Place(*this, cells) : PlaceInRows(*this, cells);
    const Vector2 offset = PivotOffset(pivot);
    for (const FlowColumns::Cell& cell : cells) {
        // Moves the bounds, not the child's origin, to the place: a child reaching from -50 to 50
        // that belongs at 10 gets x = 60 with a left pivot. Rounding keeps it on whole units.
        const float x = cell.place.x - size.x * offset.x - cell.bounds.min().x;
        const float y = size.y * (1 - offset.y) - cell.place.y - cell.bounds.max().y;
        Transform& place = cell.object->transform();
        place.SetLocalPosition({std::round(x), std::round(y), place.localPosition().z});
    }
    // Last, so that listeners measure the cells where they now stand.
    m_OnReposition.Raise();
}

// --- rectangle between two points ---

void AnchorRect::Visit(Fields& v) {
    Visual::Visit(v);
    // Copies, since the two points live in the anchors; they go back there only when fields are
    // read in.
    Vector2 min = anchorMin(), max = anchorMax();
    v("anchorMin", min);
    v("anchorMax", max);
    v("sizeDelta", m_SizeDelta);
    if (!v.IsReading()) return;
    leftAnchor.relative = min.x;
    bottomAnchor.relative = min.y;
    rightAnchor.relative = max.x;
    topAnchor.relative = max.y;
}
void AnchorRect::OnEnabled() {
    SetSizeDelta(m_SizeDelta);
    Visual::OnEnabled();
}
// The size is shared between opposite sides by the pivot: 100 wide gives -50 and 50 when centred,
// 0 and 100 when the pivot is on the left. Where both points are the same this is the whole width,
// otherwise it is added to the distance between them.
void AnchorRect::SetSizeDelta(const Vector2& i_Delta) {
    m_SizeDelta = i_Delta;
    Vector2 before = PivotOffset(pivot());
    auto hold = [](Anchor& a, float f) {
        a.absolute = int32_t(std::lround(f));
        a.bSet = true;
    };
    hold(leftAnchor, -i_Delta.x * before.x);
    hold(rightAnchor, i_Delta.x * (1 - before.x));
    hold(bottomAnchor, -i_Delta.y * before.y);
    hold(topAnchor, i_Delta.y * (1 - before.y));
    UpdateAnchors();
}
Rect AnchorRect::rect() const {
    auto corners = localCorners();
    return {corners[0].x, corners[0].y, float(width()), float(height())};
}

// --- fit ---

void FitToContent::Visit(Fields& v) {
    v("root", root);
    v("padding", padding);
}
void FitToContent::Execute() {
    auto* visual = GetComponent<Visual>();
    Transform* parent = transform().parent();
    if (!visual || !root || !parent) return;
    if (auto* table = root->object().GetComponent<FlowTable>())
        KeepListening(table->onReposition(), Callback<>(this, &FitToContent::Execute));
    // In the parent's space, as the visual's rectangle is set there. A box from 0 to 100 with 10
    // left and 20 right becomes one from -10 that is 130 wide.
    Bounds bounds = WidgetBounds(*parent, *root);
    Vector3 lo = bounds.min(), hi = bounds.max();
    visual->SetRect(lo.x - padding.x, lo.y - padding.y, hi.x - lo.x + padding.x + padding.z,
                    hi.y - lo.y + padding.y + padding.w);
    // Children may be tied to the visual's sides, which have just moved.
    for (SceneObject* child : object().children()) UpdateHierarchyAnchors(&child->transform(), false);
}

} // namespace engine

template struct engine::Class<engine::CellGrid>;
template struct engine::Class<engine::FlowTable>;
template struct engine::Class<engine::AnchorRect>;
template struct engine::Class<engine::FitToContent>;
