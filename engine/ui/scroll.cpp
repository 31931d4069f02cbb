/*
 * Moves contents through a clipped view, with momentum and scrollbars, and fills a long list with
 * just the rows in view. A scroll shifts the transform of the ScrollArea and the clip offset of
 * its pane by opposite amounts, so the contents travel while the view stands still. DragScroll
 * passes touches on to such an area. ListView hears of changes of the clip and gives rows that
 * have left the view to the indices that came in. Contents are measured once and kept, so whoever
 * changes them must call InvalidateBounds.
 */
#include "engine/ui/scroll.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/layout.h"

#include <algorithm>

namespace engine {

void ScrollArea::Visit(Fields& v) {
    v("movement", movement);
    v("contentPivot", contentPivot);
    v("restrict", bRestrict);
    v("noDragWhenFits", bNoDragWhenFits);
    v("momentum", momentumAmount);
    v("wheelStep", wheelStep);
    v("horizontalBar", horizontalBar);
    v("verticalBar", verticalBar);
}

void ScrollArea::FindPane() {
    // Once the pane is known the rest is skipped, so FollowView is subscribed a single time.
    if (m_Pane) return;
    m_Pane = GetComponent<Pane>();
    if (!m_Pane) return;
    m_Corner = Corner();
    m_Pane->onClipMoved().Subscribe(this, &ScrollArea::FollowView);
}
Vector2 ScrollArea::Corner() const {
    // The point of the region that the contents hold on to: for a pivot offset of (0, 1) and a
    // region of 300 by 300 around (0, 0) it is (-150, 150).
    Vector2 part = PivotOffset(contentPivot) - Vector2(0.5f, 0.5f);
    return m_Pane->clipCenter() + part * m_Pane->clipSize();
}
void ScrollArea::FollowView(Pane&) {
    Vector2 corner = Corner(), move = corner - m_Corner;
    // Stored before the move: MoveRelative changes the clip offset, which raises onClipMoved and
    // leads back here, and then the difference must be zero.
    m_Corner = corner;
    MoveRelative(move);
    if (move == Vector2()) UpdateScrollbars(); // it may see more, or less
}
void ScrollArea::OnEnabled() {
    FindPane();
    for (auto* bar : {horizontalBar.get(), verticalBar.get()})
        if (bar)
            bar->onChange.Set(Callback<>(this, [this, bar] {
                // The flag is up while UpdateScrollbars sets the bars itself; without it the
                // contents would be moved by their own echo.
                if (m_bFromBar || !m_Pane) return;
                Vector4 clip = m_Pane->finalClipRegion();
                const Bounds& b = bounds();
                // What does not fit in the view: 600 for contents of 1000 and a view of 400. A
                // vertical bar at 0.5 then brings the point 300 below the top of the contents to
                // the top of the view.
                float length = bar == verticalBar ? b.size().y - clip.w : b.size().x - clip.z;
                if (length <= 0) return;
                if (bar == verticalBar)
                    MoveRelative({0, (clip.y + clip.w / 2) - (b.max().y - bar->value() * length)});
                else
                    MoveRelative({(clip.x - clip.z / 2) - (b.min().x + bar->value() * length), 0});
            }));
}
void ScrollArea::OnStart() {
    ResetPosition();
}

const Bounds& ScrollArea::bounds() const {
    // Measured in the area's own space, so scrolling leaves the result valid.
    if (!std::exchange(m_bMeasured, true)) m_Bounds = WidgetBounds(transform(), transform(), false, true, false);
    return m_Bounds;
}
bool ScrollArea::FitsHorizontally() const {
    // Half a unit of excess is let through: 300.4 still fits in 300.
    return !m_Pane || bounds().size().x <= m_Pane->clipSize().x + 0.5f;
}
bool ScrollArea::FitsVertically() const {
    return !m_Pane || bounds().size().y <= m_Pane->clipSize().y + 0.5f;
}

void ScrollArea::MoveRelative(const Vector2& i_Move) {
    if (!m_Pane || i_Move == Vector2()) return;
    transform().SetLocalPosition(transform().localPosition() + Vector3(i_Move));
    // The region lies in the space of the transform that has just moved, so it has to go back by
    // as much to stay in its place.
    m_Pane->SetClipOffset(m_Pane->clipOffset() - i_Move);
    UpdateScrollbars();
}

// Gives the move that would bring the contents back into the view without its soft edges. m_Pane
// must be set; the callers check it.
Vector2 ScrollArea::Outside() const {
    Vector4 clip = m_Pane->finalClipRegion();
    Vector2 lo(clip.x - clip.z / 2 + m_Pane->clipSoftness.x, clip.y - clip.w / 2 + m_Pane->clipSoftness.y);
    Vector2 hi(clip.x + clip.z / 2 - m_Pane->clipSoftness.x, clip.y + clip.w / 2 - m_Pane->clipSoftness.y);
    Vector3 from = bounds().min(), to = bounds().max();
    Vector2 pivot = PivotOffset(contentPivot), move;
    // Contents from 20 to 500 in a view from 0 to 300 leave a gap at the low side and give -20;
    // from -50 to 500 they cover it and give 0. Contents from 0 to 100 fit, and an offset of 1
    // sends them up by 200.
    auto axis = [](float a, float b, float low, float high, float offset) {
        if (b - a <= high - low) return (low + (high - low - (b - a)) * offset) - a; // it fits: to its side
        return a > low ? low - a : b < high ? high - b : 0.f;
    };
    if (canMoveHorizontally()) move.x = axis(from.x, to.x, lo.x, hi.x, pivot.x);
    if (canMoveVertically()) move.y = axis(from.y, to.y, lo.y, hi.y, pivot.y);
    return move;
}

void ScrollArea::ResetPosition() {
    FindPane();
    if (!m_Pane) return;
    momentum = {};
    InvalidateBounds();
    // Takes back all scrolling: the clip offset becomes zero and the transform moves along.
    MoveRelative(m_Pane->clipOffset());
    Vector4 clip = m_Pane->finalClipRegion();
    Vector2 pivot = PivotOffset(contentPivot), soft = m_Pane->clipSoftness;
    Vector3 from = bounds().min(), to = bounds().max();
    float x = clip.x - clip.z / 2 + soft.x + (clip.z - 2 * soft.x - (to.x - from.x)) * pivot.x - from.x;
    // With a view from 0 to 400, contents from -1000 to 0, no softness and a pivot of 1, this is
    // 400 - 1000 + 1000 = 400: their top meets the top of the view.
    float y = clip.y - clip.w / 2 + soft.y + (clip.w - 2 * soft.y - (to.y - from.y)) * pivot.y - from.y;
    MoveRelative({x, y});
    // MoveRelative does nothing for a zero move, but the bars must still learn the new measure.
    UpdateScrollbars();
}

bool ScrollArea::RestrictWithinBounds(bool i_bAtOnce, bool i_bHorizontal, bool i_bVertical) {
    if (!m_Pane) return false;
    Vector2 move = Outside();
    if (!i_bHorizontal) move.x = 0;
    if (!i_bVertical) move.y = 0;
    if (move.magnitude() < 0.1f) return false;
    // When not at once, the part depends on the time passed: at 60 frames a second it is 1 -
    // exp(-13 / 60), about a fifth of what is left in each frame.
    if (i_bAtOnce) {
        MoveRelative(move);
        momentum = {};
    } else
        MoveRelative(move * (1 - std::exp(-13 * Clock::unscaledDeltaTime)));
    return true;
}

void ScrollArea::UpdateScrollbars() {
    if (!m_Pane || (!horizontalBar && !verticalBar)) return;
    m_bFromBar = true;
    Vector4 clip = m_Pane->finalClipRegion();
    const Bounds& b = bounds();
    // With 150 units before the view, 400 in it and 1000 in all, the bar stands at 150 / 600 =
    // 0.25 and has a size of 0.4.
    auto set = [](ScrollBar* bar, float before, float view, float all) {
        if (!bar) return;
        float rest = all - view;
        bar->Set(rest > 0 ? before / rest : 0);
        bar->SetBarSize(all > 0 ? view / all : 1);
        bar->SetHidden(rest < 1); // nothing to scroll
    };
    set(horizontalBar.get(), clip.x - clip.z / 2 - b.min().x, clip.z, b.size().x);
    set(verticalBar.get(), b.max().y - (clip.y + clip.w / 2), clip.w, b.size().y);
    m_bFromBar = false;
}

void ScrollArea::OnPress(bool i_bDown) {
    m_bPressed = i_bDown;
    // Has OnLateUpdate look after the edges, though not before the release, as it rests while
    // m_bPressed is set.
    m_bLoose = true;
    if (i_bDown) momentum = {};
}
void ScrollArea::OnDrag(Vector2 i_Delta) {
    if (!m_Pane) return;
    if (!shouldMoveHorizontally()) i_Delta.x = 0;
    if (!shouldMoveVertically()) i_Delta.y = 0;
    Vector2 outside = Outside(); // beyond the edge it follows half as far
    // Outside points back into the view, so opposite signs mean a drag further out.
    if (outside.x * i_Delta.x < 0) i_Delta.x *= 0.5f;
    if (outside.y * i_Delta.y < 0) i_Delta.y *= 0.5f;
    // The lower limit keeps a frame that took no time from dividing by zero.
    float dt = std::max(Clock::unscaledDeltaTime, 0.001f);
    momentum = Lerp(momentum, i_Delta / dt, 0.5f);
    MoveRelative(i_Delta);
}
void ScrollArea::OnScroll(float i_Notches) {
    m_bLoose = true;
    // The wheel adds speed, not distance: with the decay of 4.2 a second in OnLateUpdate, a notch
    // carries roughly 8 / 4.2 = 1.9 wheel steps. Sideways movement gets it only when there is
    // nothing to scroll vertically.
    if (canMoveVertically() && !FitsVertically())
        momentum.y -= i_Notches * wheelStep * 8;
    else if (canMoveHorizontally() && !FitsHorizontally())
        momentum.x += i_Notches * wheelStep * 8;
}
void ScrollArea::OnLateUpdate() {
    if (m_bPressed || !m_Pane) return;
    if (momentum.magnitude() > 3) {
        MoveRelative(momentum * Clock::unscaledDeltaTime);
        bool bOut = Outside().magnitude() > 1;
        // Beyond an edge the speed dies sooner: after a tenth of a second a sixth of it is left,
        // against two thirds inside.
        momentum *= std::exp(-(bOut ? 18.f : 4.2f) * Clock::unscaledDeltaTime);
    } else
        momentum = {};
    if (m_bLoose && bRestrict) m_bLoose = RestrictWithinBounds(false) || momentum != Vector2();
}

// --- drag ---

void DragScroll::Visit(Fields& v) {
    v("area", area);
}
ScrollArea* DragScroll::Find() {
    // Pointer tells only the touched object of presses and drags, so a row needs this to reach the
    // area above it. The area is kept once found.
    if (!area) area = GetComponentInParent<ScrollArea>(true);
    return area.get();
}
void DragScroll::OnPress(bool i_bDown) {
    if (ScrollArea* found = Find()) found->OnPress(i_bDown);
}
void DragScroll::OnDrag(Vector2 i_Delta) {
    if (ScrollArea* found = Find()) found->OnDrag(i_Delta);
}
void DragScroll::OnDragStart() {
    if (ScrollArea* found = Find()) found->OnDragStart();
}
void DragScroll::OnDragEnd() {
    if (ScrollArea* found = Find()) found->OnDragEnd();
}

// --- list ---

void ListView::Visit(Fields& v) {
    v("row", row);
    v("holder", holder);
    v("rowHeight", rowHeight);
    v("count", m_Count);
}

void ListView::SetCount(int i_Count) {
    m_Count = std::max(0, i_Count);
    Refresh();
}
void ListView::Connect() {
    if (m_Area) return;
    if (!holder) holder = &transform();
    m_Area = holder->GetComponentInParent<ScrollArea>(true);
    if (auto* pane = m_Area ? m_Area->GetComponent<Pane>() : nullptr)
        pane->onClipMoved().Subscribe(Callback<Pane&>(this, [this](Pane&) { Arrange(); }));
    // An empty frame as tall as the whole list, so that the area also measures the rows that have
    // no object.
    auto* extent = SceneObject::Make("Extent", &holder->object())->AddComponent<Frame>();
    extent->SetPivot(Pivot::TopLeft);
    m_Extent = extent;
}
void ListView::Refresh() {
    Connect();
    for (Row& r : m_Rows) r.index = -1;
    // With the indices at -1 and no width, FitRows and Arrange start over, and the rows in view
    // are filled again even when the count is the same.
    m_Width = 0;
    Arrange();
}
void ListView::Show(int i_Index) {
    if (!m_Area || !m_Area->pane()) return;
    Vector4 clip = m_Area->pane()->finalClipRegion();
    float y = holder->localPosition().y - float(i_Index) * rowHeight;
    // With the holder and the top of the view both at 0, row 10 of 50 units each has its top at
    // -500, so the contents go up by 500. Near the end of the list the area then pulls them back.
    m_Area->MoveRelative({0, clip.y + clip.w / 2 - y});
    m_Area->RestrictWithinBounds(true);
}
void ListView::Reveal(int i_Index) {
    if (!m_Area || !m_Area->pane() || i_Index < 0 || i_Index >= m_Count) return;
    const Vector4 clip = m_Area->pane()->finalClipRegion();
    const float viewTop = clip.y + clip.w / 2, rowTop = holder->localPosition().y - float(i_Index) * rowHeight;
    // How far the row sticks out on either side. In a view from 0 down to -200, row 4 of 50 units
    // each ends at -250, so below is 50 and the contents go up by that much.
    const float above = rowTop - viewTop, below = viewTop - clip.w - (rowTop - rowHeight);
    if (above <= 0 && below <= 0) return;
    m_Area->MoveRelative({0, above > 0 ? -above : below});
    m_Area->RestrictWithinBounds(true);
}

void ListView::Place(const Row& i_Row) {
    Transform& place = i_Row.object->transform();
    auto* box = place.GetComponent<Visual>();
    Vector2 pivot = box ? PivotOffset(box->pivot()) : Vector2(0, 1);
    if (box && box->width() != int(m_Width)) {
        box->SetWidth(int(m_Width));
        UpdateHierarchyAnchors(&place, false);
    }
    // Row 2 of 50 units each, 50 high and with its pivot in the middle, lies at 100 + 25 = 125
    // below the holder.
    float down = float(i_Row.index) * rowHeight + (box ? (1 - pivot.y) * float(box->height()) : 0);
    place.SetLocalPosition({m_Left + pivot.x * m_Width, -down, 0});
}
void ListView::Fill(Row& io_Row, int i_Index) {
    io_Row.index = i_Index;
    io_Row.object->SetActive(true);
    Place(io_Row);
    // This has to stay last: the callback may make the list of rows grow, and io_Row would then
    // refer to old memory.
    if (onFill) onFill(*io_Row.object, i_Index);
}
// The view may have been placed anew, and the list may have another length.
void ListView::FitRows() {
    Vector4 clip = m_Area->pane()->finalClipRegion();
    float left = clip.x - clip.z / 2 - holder->localPosition().x;
    int height = std::max(2, int(rowHeight * float(m_Count)));
    if (left == m_Left && clip.z == m_Width && height == m_Extent->height()) return;
    // These are stored before the area is touched: RestrictWithinBounds may lead back here through
    // onClipMoved and Arrange, and the comparison above then ends the circle.
    m_Left = left;
    m_Width = clip.z;
    m_Extent->transform().SetLocalPosition({left, 0, 0});
    m_Extent->SetSize(int(m_Width), height);
    for (const Row& r : m_Rows)
        if (r.object && r.index >= 0) Place(r);
    m_Area->InvalidateBounds();
    m_Area->RestrictWithinBounds(true);
    m_Area->UpdateScrollbars();
}

void ListView::Arrange() {
    if (!row || !m_Area || !m_Area->pane()) return;
    FitRows();
    Vector4 clip = m_Area->pane()->finalClipRegion();
    float top = holder->localPosition().y - (clip.y + clip.w / 2); // how far the list's head lies above the view
    // With the head 120 above a view of 200 and rows of 50, first is 2 and last is 320 / 50,
    // rounded down to 6. An empty list has a last of -1, and nothing is shown.
    int first = std::max(0, int(std::floor(top / rowHeight)));
    int last = std::min(m_Count - 1, int(std::floor((top + clip.w) / rowHeight)));
    std::vector<bool> shown(size_t(std::max(0, last - first + 1)));
    std::vector<size_t> idle; // a row that is filled may add others to the list of rows: no pointers
    // Rows already in view keep their index and are not filled again. Those at -1 count as idle,
    // since first is at least 0.
    for (size_t i = 0; i < m_Rows.size(); ++i)
        if (int index = m_Rows[i].index; index >= first && index <= last)
            shown[size_t(index - first)] = true;
        else
            idle.push_back(i);
    for (int index = first; index <= last; ++index) {
        if (shown[size_t(index - first)]) continue;
        if (idle.empty()) {
            m_Rows.push_back({CopyBelow(*row, holder.get()), -1});
            idle.push_back(m_Rows.size() - 1);
            SceneObject* made = m_Rows.back().object.get();
            if (made->GetComponent<TouchArea>())
                PointerListener::Get(*made)->onClick().Subscribe(Callback<SceneObject&>(this, [this](SceneObject& o) {
                    // The index is looked up at the click, because the same object shows different
                    // rows in the course of scrolling.
                    for (const Row& r : m_Rows)
                        if (r.object == &o) return m_OnRowClick.Raise(r.index);
                }));
        }
        size_t next = idle.back();
        idle.pop_back();
        Fill(m_Rows[next], index);
    }
    bool bShorter = false;
    // Spare rows are hidden and kept for later use, not destroyed.
    for (size_t i : idle) {
        bShorter |= m_Rows[i].object->activeSelf();
        m_Rows[i].index = -1;
        m_Rows[i].object->SetActive(false);
    }
    if (!bShorter) return;
    m_Area->InvalidateBounds(); // they were still there when the contents were measured
    m_Area->UpdateScrollbars();
}

} // namespace engine

template struct engine::Class<engine::ScrollArea>;
template struct engine::Class<engine::DragScroll>;
template struct engine::Class<engine::ListView>;
