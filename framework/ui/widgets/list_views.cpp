/*
 * Holds what the lists share whatever their rows are: the fields read from the template, and the
 * fitting of a spawned row to the view.
 */
#include "framework/ui/widgets/list_views.h"

namespace framework {

void UIElement_ScrollViewBase::Visit(Fields& v) {
    v("scrollView", m_ScrollView);
    v("prefab", m_Prefab);
    v("activeEntries", m_ActiveEntries);
    v("inactiveEntries", m_InactiveEntries);
    v("poolSize", m_PoolSize);
    v("anchoring", m_AnchoringType);
}
// Needs m_ScrollView, which Refresh checks before it spawns. With None both directions get null.
void UIElement_ScrollViewBase::Anchor(SceneObject& io_Row) const {
    if (Visual* widget = io_Row.GetComponent<Visual>()) {
        Transform* view = &m_ScrollView->transform();
        QNGUIUtils::AnchorHorizontally(widget, m_AnchoringType == AnchoringType::Horizontal ? view : nullptr, false);
        QNGUIUtils::AnchorVertically(widget, m_AnchoringType == AnchoringType::Vertical ? view : nullptr, false);
    }
    QNGUIUtils::InvalidateHierarchyAnchors(&io_Row.transform());
}

} // namespace framework
