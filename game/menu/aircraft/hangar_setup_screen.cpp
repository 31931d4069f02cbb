/*
 * Lets the player edit a plan of aircraft slot by slot, with the owned aircraft listed in the
 * order that the tab decides. Changes to the plan or to the selected slot end in UpdateUI, which
 * draws slots, button and lines anew from m_Plan, m_SelectedSlot and m_Purpose. The plan is this
 * object's own copy: confirming only raises an event, and planned() gives the result. Purpose and
 * plan have to be set before the content appears, since neither setter redraws.
 */
#include "game/menu/aircraft/hangar_setup_screen.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/formats.h"
#include "game/economy/hangar/power_score.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/aircraft/aircraft_lines.h"
#include "game/menu/aircraft/aircraft_slots.h"
#include "game/meta/hangar/tech_tree.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/userdata/match/results.h"

namespace game {

void UIContent_AircraftSelection::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("lines", m_Lines);
    v("tabs", m_Tabs);
    v("powerTab", m_PowerTab);
    v("slots", m_SlotList);
    v("confirmButton", m_ConfirmButton);
    v("about", m_About);
}

// Slot 7 for a plan of 5 becomes 4. For an empty plan the upper bound is held at 0, because
// std::clamp needs its bounds in order; slot 0 is then selected though there is no such place, so
// later uses compare with the size again.
void UIContent_AircraftSelection::SetPlan(std::vector<std::string> i_AircraftIds, int i_SelectedSlot) {
    m_Plan = std::move(i_AircraftIds);
    m_SelectedSlot = std::clamp(i_SelectedSlot, 0, std::max(0, int(m_Plan.size()) - 1));
    m_bChanged = false;
}

// Each tier of the tree gets a line, in the tree's order, even if nothing of it is owned.
static void AddByTier(const std::vector<std::string>& i_Owned, AircraftLines& io_Lines) {
    for (const TechTreeTier& tier : TechTreeUtility::GetTechTree()) {
        std::vector<std::string> ids;
        for (const std::string& id : i_Owned)
            if (AircraftTierUtility::GetAircraftTier(id) == tier.id) ids.push_back(id);
        io_Lines.Add({TechTreeUtility::GetLongTierString(tier.id)}, ids);
    }
}
// An aircraft without a record counts as 0, so it still appears in the ranking.
static double TrophiesOf(const std::string& i_AircraftId) {
    const PUD_AircraftTrophies* won = GamePlayFab::Get<PUD_Trophies>()->GetAircraftTrophiesByAircraftId(i_AircraftId);
    return won ? won->value : 0;
}
static double PowerOf(const std::string& i_AircraftId) {
    return PowerScoreUtility::GetPowerScore(i_AircraftId);
}
static void AddBestFirst(double (*i_Worth)(const std::string& i_AircraftId), const char* i_Title, const char* i_About,
                         const std::vector<std::string>& i_Owned, AircraftLines& io_Lines) {
    std::vector<std::pair<double, std::string>> ranked;
    for (const std::string& id : i_Owned) ranked.emplace_back(i_Worth(id), id);
    // Stable, so aircraft of equal worth keep the order in which the hangar gave them.
    std::stable_sort(ranked.begin(), ranked.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    std::vector<std::string> ids, worths;
    for (const auto& [worth, id] : ranked) {
        ids.push_back(id);
        // Fractions are cut off for the caption alone. The ranking compared the full doubles, so
        // 10.9 stands before 10.2 though both are printed as 10.
        worths.push_back(QLocalization::Get(i_Title) + " " + AppUtils::PrettyPrintValue(int32_t(worth)));
    }
    io_Lines.Add({QLocalization::Get(i_Title), QLocalization::Get(i_About)}, ids, worths);
}

void UIContent_AircraftSelection::UpdateUI() {
    if (m_SlotList) {
        m_SlotList->SetSlots(m_Plan, m_Purpose == Purpose::Hangar);
        m_SlotList->SelectSlot(m_SelectedSlot);
    }
    if (m_ConfirmButton) m_ConfirmButton->SetIsEnabled(m_bChanged);
    if (!m_Lines) return;
    std::vector<std::string> owned;
    for (const data::Aircraft* aircraft : ApplicationContext::userMain()->hangar().GetOwnedAircrafts())
        owned.push_back(aircraft->GetAircraftId());
    AircraftLines lines(*m_Lines);
    // Without tabs the order is by tier, as for tab 0.
    switch (m_Tabs ? m_Tabs->selected() : 0) {
        case 1:
            AddBestFirst(&TrophiesOf, "reward_trophies", "hangar_setup_by_trophies", owned, lines);
            break;
        case 2:
            AddBestFirst(&PowerOf, "power_score_title", "hangar_setup_by_power", owned, lines);
            break;
        default:
            AddByTier(owned, lines);
    }
    // A negative index becomes a huge size_t, so the one comparison with the size rejects it too.
    // An empty place has no aircraft to look for, and its line is -1.
    const size_t slot = size_t(m_SelectedSlot);
    m_SelectedLine = slot < m_Plan.size() && !m_Plan[slot].empty() ? lines.Find(m_Plan[slot]) : -1;
    using Place = UIElement_TechTree_Aircraft::Place;
    lines.Show({m_Plan, m_Purpose == Purpose::Hangar ? Place::Hangar : Place::Aces},
               [this](const std::string& i_Id) { PlaceAircraft(i_Id); });
}

// UpdateUI must come first, as it fills the list and finds m_SelectedLine. Choosing a slot or
// placing an aircraft calls UpdateUI alone and so asks for no scrolling.
void UIContent_AircraftSelection::BeginAtTop() {
    UpdateUI();
    if (!m_Lines) return;
    m_Lines->Show(0);
    m_Lines->Reveal(m_SelectedLine);
}

void UIContent_AircraftSelection::SelectSlot(int i_SlotIndex) {
    m_SelectedSlot = i_SlotIndex;
    UpdateUI();
}
// With {A, B, C} and slot 0 selected, picking C gives {C, B, A}, and picking D gives {D, B, C}.
// With {A, empty, C} and slot 1 selected, picking C does nothing.
void UIContent_AircraftSelection::PlaceAircraft(const std::string& i_AircraftId) {
    if (i_AircraftId.empty() || m_SelectedSlot < 0 || m_SelectedSlot >= int(m_Plan.size())) return;
    std::string& here = m_Plan[size_t(m_SelectedSlot)];
    const auto there = std::find(m_Plan.begin(), m_Plan.end(), i_AircraftId);
    if (here == i_AircraftId && m_Purpose == Purpose::Aces) {
        here.clear();
        m_bChanged = true;
        return UpdateUI();
    }
    if (here == i_AircraftId || (here.empty() && there != m_Plan.end())) return; // no place is left empty for another
    // The displaced aircraft goes where the new one comes from, so neither is doubled. This has to
    // precede the assignment below, which overwrites the old id.
    if (there != m_Plan.end()) *there = here;
    here = i_AircraftId;
    // Records that something was done, not that the plan differs: swapping two aircraft and
    // swapping them back leaves the button enabled until SetPlan.
    m_bChanged = true;
    UpdateUI();
}

void UIContent_AircraftSelection::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    // The tab is set before BeginAtTop, because UpdateUI reads it to choose the order.
    if (m_Tabs) m_Tabs->Select(0);
    UIBinder::BindActive(m_PowerTab, PowerScoreUtility::IsShown());
    const bool bHangar = m_Purpose == Purpose::Hangar;
    SetTitle(QLocalization::Get(bHangar ? "footer_hangar_setup" : "profile_choose_aces"));
    UIBinder::Bind(m_About, QLocalization::Get(bHangar ? "hangar_setup_description" : "profile_choose_aces_about"));
    BeginAtTop();
}
void UIContent_AircraftSelection::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_Tabs, &UIElement_Tabs::onSelectedEvent, [this](int) { BeginAtTop(); });
    m_WhileShown.To(m_SlotList, &UIElement_Aircraft_SlotList::onSlotSelectedEvent, this,
                    &UIContent_AircraftSelection::SelectSlot);
    m_WhileShown.To(m_ConfirmButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnConfirmSelectedEvent.Raise(); });
    m_WhileShown.To(ApplicationContext::userMain()->hangar().onHangarSlotUnlockedEvent(), [this](int i_SlotIndex) {
        // Slot index 4 makes a plan of five places, the added ones empty. Without this the new
        // slot would lie beyond the plan and PlaceAircraft would ignore the clicks.
        m_Plan.resize(size_t(i_SlotIndex) + 1); // it was bought from here
        SelectSlot(i_SlotIndex);
    });
}
void UIContent_AircraftSelection::OnScreenResolutionChanged() {
    UIContent_Screen::OnScreenResolutionChanged();
    // A hidden screen can wait, since ContentWillAppear draws it again.
    if (currentTargetState() == TargetState::Visible) UpdateUI();
}

} // namespace game

template struct engine::Class<game::UIContent_AircraftSelection>;
