#include "game/menu/aircraft/item_widgets.h"

#include "engine/objects/fields.h"
#include "engine/text/player_culture.h"

#include <cmath>

namespace game {

void UIElement_ItemCard::Visit(Fields& v) {
    v("title", m_Title);
    v("line", m_Line);
    v("icon", m_Icon);
    v("marks", m_Marks);
    v("allMarks", m_AllMarks);
    v("switch", m_Switch);
    v("fitted", m_Fitted);
    v("tip", m_Tip);
    v("traitButton", m_TraitButton);
    v("traitIcon", m_TraitIcon);
    v("traitTip", m_TraitTip);
}
void UIElement_ItemCard::OnEnabled() {
    m_WhileEnabled.To(m_TraitButton, &ZoNGUIButtonHandle::onClickEvent,
                      [this] { m_OnTraitSelectedEvent.Raise(std::string(m_TraitId)); });
}
static std::string Strokes(int i_MarkIndex, int i_MaxMarkIndex) {
    std::string strokes;
    for (int i = 0; i <= i_MarkIndex && i_MaxMarkIndex > 0; ++i) strokes += "I ";
    return strokes;
}
void UIElement_ItemCard::SetData(const Data& i_Data) {
    Bind(m_Title, i_Data.title);
    Bind(m_Line, i_Data.line);
    if (m_Icon) m_Icon->SetShape("icon " + i_Data.icon);
    Bind(m_Marks, Strokes(i_Data.markIndex, i_Data.maxMarkIndex));
    Bind(m_AllMarks, Strokes(i_Data.maxMarkIndex, i_Data.maxMarkIndex));
    Bind(m_Switch, "default", i_Data.state);
    Bind(m_Switch, "status", i_Data.status);
    BindActive(m_Fitted, i_Data.bFitted);
    if (m_Tip) m_Tip->SetText(i_Data.tip);
    m_TraitId = i_Data.traitId;
    BindActive(m_TraitButton, !m_TraitId.empty());
    if (m_TraitIcon && !m_TraitId.empty()) m_TraitIcon->SetShape("icon " + i_Data.traitIcon);
    if (m_TraitTip) m_TraitTip->SetText(i_Data.traitTip);
}

void UIElement_ItemStat::Visit(Fields& v) {
    v("label", m_Label);
    v("value", m_Value);
    v("gain", m_Gain);
    v("bar", m_Bar);
    v("gainBar", m_GainBar);
    v("switch", m_Switch);
}
// The white bar is what stays in both cases; the coloured one behind it is what would be gained, or lost.
void UIElement_ItemStat::SetData(const ItemStat& i_Now, const ItemStat* i_Then) {
    const float change = i_Then ? i_Then->value - i_Now.value : 0;
    const bool bChanges = std::abs(change) >= 0.05f;
    if (m_Label) { // a gain needs room
        m_Label->rightAnchor.absolute = bChanges ? -210 : -130;
        m_Label->UpdateAnchors();
    }
    Bind(m_Label, i_Now.label);
    Bind(m_Value, i_Now.text);
    Bind(m_Switch, "default", (change > 0) != i_Now.bLessIsMore ? "better" : "worse");
    Bind(m_Gain, bChanges ? PlayerCulture::Current().Format("{0}{1:0.#}", change > 0 ? "+" : "", change) : "");
    Bind(m_Bar, bChanges ? std::min(i_Now.part, i_Then->part) : i_Now.part);
    Bind(m_GainBar, bChanges ? std::max(i_Now.part, i_Then->part) : 0);
}

void FitPanelToRows(const Ref<Box>& i_Panel, const Ref<ListView>& i_Rows) {
    const Box* room = i_Panel ? i_Panel->above() : nullptr;
    const Box* view = i_Rows ? i_Rows->GetComponent<Box>() : nullptr;
    if (!room || !view) return;
    // Rows are never less than nothing high, so a panel that was too low for all around them tells too little at first.
    for (int round = 0; round < 2; ++round) {
        const float now = i_Panel->size().y;
        const float needed = now - view->size().y + float(i_Rows->count()) * i_Rows->rowHeight;
        const int change = int(std::min(needed, room->size().y) - now);
        if (i_Panel->topAnchor.relative == 0)
            i_Panel->topAnchor.absolute += change;
        else
            i_Panel->bottomAnchor.absolute -= change;
        UpdateHierarchyAnchors(&i_Panel->transform(), false);
    }
}

} // namespace game

template struct engine::Class<game::UIElement_ItemCard>;
template struct engine::Class<game::UIElement_ItemStat>;
