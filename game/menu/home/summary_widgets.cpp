/*
 * Fills a row of aircraft slots and remembers which one is looked at. A click travels from the
 * button through the slot's own event to the row, which moves the highlight and then tells its
 * listeners. Slot i stands for aircraft i, so a new SetData replaces both lists together.
 */
#include "game/menu/home/summary_widgets.h"

#include "engine/render/texture.h"

#include "engine/objects/fields.h"
#include "game/common/aircraft_picture.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/meta/match/summary.h"

namespace game {

void UIElement_Summary_Hangar_Slot::Visit(Fields& v) {
    v("button", m_Button);
    v("picture", m_Picture);
    v("destroyed", m_Destroyed);
    v("switch", m_Switch);
}
void UIElement_Summary_Hangar_Slot::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClickEvent.Raise(); });
}
void UIElement_Summary_Hangar_Slot::SetData(const std::string& i_AircraftId, bool i_bDestroyed) {
    if (m_Picture) {
        m_Picture->SetTexture(AircraftPicture::Load(i_AircraftId, AircraftSkins::Equipped(i_AircraftId)).get());
        m_Picture->SetColor(i_bDestroyed ? Color(0.35f, 0.35f, 0.35f, 0.8f) : Color(1, 1, 1));
    }
    BindActive(m_Destroyed.get(), i_bDestroyed);
}
void UIElement_Summary_Hangar_Slot::SetSelected(bool i_bSelected) {
    Bind(m_Switch, "default", i_bSelected ? "selected" : "default");
}

void UIElement_Summary_HangarSlots::Visit(Fields& v) {
    v("slot", m_Template);
    v("table", m_Table);
}
// Null while there are no aircraft, since index 0 is then out of range. The pointer leads into
// m_Aircrafts and holds until the next SetData.
const AircraftResults* UIElement_Summary_HangarSlots::selected() const {
    return m_Selected < m_Aircrafts.size() ? &m_Aircrafts[m_Selected] : nullptr;
}
void UIElement_Summary_HangarSlots::Select(size_t i_Index) {
    m_Selected = i_Index;
    for (size_t i = 0; i < m_Slots.size(); ++i) m_Slots[i]->SetSelected(i == i_Index);
}
void UIElement_Summary_HangarSlots::SetData(std::vector<AircraftResults> i_Aircrafts) {
    m_Aircrafts = std::move(i_Aircrafts);
    // Listening ends before the old slots are destroyed, as its callbacks carry indices into the
    // old list.
    m_WhileFilled.Stop();
    for (const auto& slot : m_Slots) Destroy(&slot->object());
    m_Slots.clear();
    for (size_t i = 0; i < m_Aircrafts.size() && m_Template && m_Table; ++i) {
        SceneObject* made = CopyBelow(m_Template->object(), &m_Table->transform());
        made->SetActive(true);
        auto& slot = m_Slots.emplace_back(made->GetComponent<UIElement_Summary_Hangar_Slot>());
        slot->SetData(m_Aircrafts[i].aircraftId, m_Aircrafts[i].bDestroyed);
        m_WhileFilled.To(slot->onClickEvent(), [this, i] {
            Select(i);
            m_OnSelectedEvent.Raise();
        });
    }
    // The search runs on the stored list because the index is the pointer's distance from its
    // start: the third aircraft gives 2. Select raises no event, so this first choice is silent.
    const AircraftResults* best = SummaryUtility::FindBestAircraft(m_Aircrafts);
    Select(best ? size_t(best - m_Aircrafts.data()) : 0);
    Reposition(m_Table);
}

// The height grows with the rows up to a limit: 5 rows of 40 with 30 around them make 230, which
// an i_Most of 200 cuts to 200.
void FitToRows(Frame* io_Panel, const ListView& i_Rows, int i_Around, int i_Most) {
    if (!io_Panel) return;
    io_Panel->SetHeight(std::min(i_Most, i_Around + int(i_Rows.rowHeight * float(i_Rows.count()))));
    UpdateHierarchyAnchors(&io_Panel->transform(), false);
}

} // namespace game

template struct engine::Class<game::UIElement_Summary_Hangar_Slot>;
template struct engine::Class<game::UIElement_Summary_HangarSlots>;
