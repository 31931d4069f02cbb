/*
 * Keeps sizes, fonts and grids in step with widgets that change at run time. A LayoutAdjuster
 * subscribes in Listen when it is enabled, adjusts once straight away, and afterwards adjusts
 * again whenever a watched widget is resized or a table is laid out. Since an adjustment can set
 * off the very events it listens to, QUITableChildrenSizeAdjuster guards itself with a flag. The
 * depth layers at the end stand apart: they act only when ApplyDepth is called.
 */
#include "framework/ui/widgets/layout_adjusters.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/pane.h"

#include <cmath>

namespace framework {

void LayoutAdjuster::OnEnabled() {
    Listen(m_WhileEnabled);
    // Catches up with whatever changed while nothing was listening.
    Adjust();
}
void LayoutAdjuster::AdjustWith(Listening& io_WhileEnabled, Box* i_Box) {
    // Only a Visual reports a resize. A null box or one of another kind is passed over, and then
    // changes to it do not start an adjustment.
    if (auto* widget = dynamic_cast<Visual*>(i_Box)) io_WhileEnabled.To(widget->onResized(), [this] { Adjust(); });
}

void MaxFontSizeComponent::Visit(Fields& v) {
    v("label", m_Label);
    v("container", m_Container);
    v("factor", m_Factor);
}
void MaxFontSizeComponent::Listen(Listening& io_WhileEnabled) {
    AdjustWith(io_WhileEnabled, m_Label.get());
    // One widget may serve as both; hooking it up twice would adjust twice for each resize.
    if (m_Container.get() != m_Label.get()) AdjustWith(io_WhileEnabled, m_Container.get());
}
void MaxFontSizeComponent::Adjust() {
    if (!m_Label) return;
    // Without a container the label's own height decides. A container 40 high with a factor of 0.5
    // gives font size 20.
    const float height = m_Container ? RoundHalfEven(m_Container->size().y) : float(m_Label->height());
    m_Label->SetFontSize(RoundToInt(m_Factor * height));
}

void MaxLabelSizesAutoAdjuster::Visit(Fields& v) {
    v("label", m_Label);
    v("reference", m_ReferenceContainer);
    v("height", m_bAdjustMaxHeight);
    v("width", m_bAdjustMaxWidth);
}
void MaxLabelSizesAutoAdjuster::Adjust() {
    if (!m_Label || !m_ReferenceContainer) return;
    // 0 lifts the limit, so a direction that is switched off is not left at an earlier maximum.
    m_Label->SetMaxHeight(m_bAdjustMaxHeight ? m_ReferenceContainer->height() : 0);
    m_Label->SetMaxWidth(m_bAdjustMaxWidth ? m_ReferenceContainer->width() : 0);
    UpdateHierarchyAnchors(&m_Label->transform(), false);
}

void QUITableChildrenSizeAdjuster::DynamicSizeLabel::Visit(Fields& v) {
    v("label", label);
    v("weight", relativeWidth);
}
void QUITableChildrenSizeAdjuster::Visit(Fields& v) {
    v("reference", m_ReferenceRect);
    v("table", m_Table);
    v("labels", m_DynamicSizeLabels);
    v("fixed", m_FixedSizeWidgets);
    v("automatic", m_bAutomaticRepositionOnChanges);
}
void QUITableChildrenSizeAdjuster::Listen(Listening& io_WhileEnabled) {
    io_WhileEnabled.To(m_Table, &FlowTable::onReposition, [this] { Adjust(); });
    if (!m_bAutomaticRepositionOnChanges) return;
    for (const DynamicSizeLabel& entry : m_DynamicSizeLabels)
        io_WhileEnabled.To(entry.label, &Visual::onResized, [this] {
            // Setting the maximum sizes in ShareFreeWidth may resize the labels; without the flag,
            // each would lay the table out again in the middle of the sharing.
            if (!m_bApplyingLogic && m_Table) m_Table->Reposition();
        });
}
void QUITableChildrenSizeAdjuster::Adjust() {
    if (!m_ReferenceRect || !m_Table || m_bApplyingLogic) return; // laying the table out again calls back
    m_bApplyingLogic = true;
    ShareFreeWidth();
    m_Table->Reposition();
    m_bApplyingLogic = false;
}
// Hidden widgets take up room only if the table keeps a place for them. It reads m_Table
// unchecked, so call it only after Adjust has tested that.
bool QUITableChildrenSizeAdjuster::IsCounted(const Visual* i_Widget) const {
    return i_Widget && (!m_Table->bHideInactive || i_Widget->object().activeInHierarchy());
}
void QUITableChildrenSizeAdjuster::ShareFreeWidth() {
    const Vector2 room = m_ReferenceRect->size();
    // Padding counts on both sides of each gap between cells, not at the outer edges. With 3 cells
    // and a padding of 5 that is 20; fixed widgets of 80 in a room of 300 leave 200, which two
    // visible labels weighing 1 and 3 share as 50 and 150.
    float taken = 2 * m_Table->padding.x * float(std::max(int(m_Table->Cells().size()) - 1, 0));
    for (const auto& widget : m_FixedSizeWidgets)
        if (IsCounted(widget.get())) taken += float(widget->width());
    const float free = std::floor(room.x - taken);
    float weights = 0;
    for (const DynamicSizeLabel& entry : m_DynamicSizeLabels) weights += entry.relativeWidth;
    for (const DynamicSizeLabel& entry : m_DynamicSizeLabels) {
        if (!IsCounted(entry.label.get())) continue;
        const float part = weights > 0 ? entry.relativeWidth / weights : 0;
        // A label reads 0 as "no limit": one without room keeps the least that it can have.
        entry.label->SetMaxWidth(std::max(int(std::floor(free * part)), 1));
        entry.label->SetMaxHeight(std::max(int(std::floor(room.y)), 1));
        UpdateHierarchyAnchors(&entry.label->transform(), true);
    }
}

void RepositionTableOnWidgetChange::Visit(Fields& v) {
    v("table", m_Table);
    v("widget", m_Widget);
}
void RepositionTableOnWidgetChange::OnTemplateSetup() {
    if (!m_Widget) m_Widget = GetComponent<Visual>();
}

void EnvelopContentAutoExecutor::Visit(Fields& v) {
    v("frame", m_EnvelopContent);
    v("widget", m_TriggerWidget);
    v("table", m_TriggerTable);
}
void EnvelopContentAutoExecutor::Listen(Listening& io_WhileEnabled) {
    AdjustWith(io_WhileEnabled, m_TriggerWidget.get());
    io_WhileEnabled.To(m_TriggerTable, &FlowTable::onReposition, [this] { Adjust(); });
}

void AnchorsUpdateAutoExecutor::Visit(Fields& v) {
    v("target", m_Target);
    v("widget", m_TriggerWidget);
}

void UIGridColumnCountAdjuster::Visit(Fields& v) {
    v("grid", m_Grid);
    v("reference", m_ReferenceRect);
}
void UIGridColumnCountAdjuster::OnTemplateSetup() {
    // The grid has to be settled first, because the reference is looked up on the grid's object.
    if (!m_Grid) m_Grid = GetComponent<CellGrid>();
    if (!m_ReferenceRect && m_Grid) m_ReferenceRect = m_Grid->GetComponent<Box>();
}
void UIGridColumnCountAdjuster::Adjust() {
    if (!m_Grid || !m_ReferenceRect) return;
    const bool bAcross = m_Grid->arrangement == CellGrid::Arrangement::Horizontal;
    const Vector2 room = m_ReferenceRect->size();
    const float cell = bAcross ? m_Grid->cellWidth : m_Grid->cellHeight;
    // As many whole cells as fit: 350 of room with cells of 100 gives 3. It is at least 1, also
    // for a room smaller than one cell or a cell size of 0, which must not be divided by.
    const int count = cell > 0 ? std::max(int((bAcross ? room.x : room.y) / cell), 1) : 1;
    // Lays the grid out only when the count really changes, so small resizes cost nothing.
    if (std::exchange(m_Grid->perLine, count) != count) m_Grid->Reposition();
}

void DepthLayer::Visit(Fields& v) {
    v("panes", panes);
    v("widgets", widgets);
}
void DepthLayer::ApplyDepth(int i_Value) {
    // Empty entries in either list are skipped, and all that the layer holds ends up at the same
    // depth.
    for (const auto& pane : panes)
        if (pane) pane->depth = i_Value;
    for (const auto& widget : widgets)
        if (widget) widget->SetDepth(i_Value);
}
void DepthLayers::Visit(Fields& v) {
    v("layers", layers);
}
int DepthLayers::ApplyDepth(int i_BaseValue) {
    // Layers get consecutive depths in list order: from 10, three layers get 10, 11 and 12. The
    // result, 13, is the next free depth, from which a caller can go on.
    for (DepthLayer& layer : layers) layer.ApplyDepth(i_BaseValue++);
    return i_BaseValue;
}

} // namespace framework

template struct engine::Class<framework::MaxFontSizeComponent>;
template struct engine::Class<framework::MaxLabelSizesAutoAdjuster>;
template struct engine::Class<framework::QUITableChildrenSizeAdjuster>;
template struct engine::Class<framework::RepositionTableOnWidgetChange>;
template struct engine::Class<framework::EnvelopContentAutoExecutor>;
template struct engine::Class<framework::AnchorsUpdateAutoExecutor>;
template struct engine::Class<framework::UIGridColumnCountAdjuster>;
