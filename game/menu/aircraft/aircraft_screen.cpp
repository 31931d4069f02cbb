#include "game/menu/aircraft/aircraft_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "framework/ui/ui_element.h"
#include "game/app/application_context.h"
#include "game/economy/upgrades.h"
#include "game/menu/aircraft/fitted_items.h"
#include "game/menu/aircraft/item_widgets.h"
#include "game/menu/hangar/aircraft_stage.h"
#include "game/menu/hangar/aircraft_texts.h"
#include "game/menu/home/hangar_screen.h"
#include "game/player/notifications.h"
#include "game/player/player_documents.h"

namespace game {

void UIContent_Aircraft::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("items", m_Items);
    v("stats", m_Stats);
    v("others", m_Others);
    v("line", m_Line);
    v("placeButton", m_PlaceButton);
    v("placeLabel", m_PlaceLabel);
}

void UIContent_Aircraft::SetAircraft(const std::string& i_AircraftId) {
    m_AircraftId = i_AircraftId;
    if (currentTargetState() == TargetState::Visible) UpdateUI();
}

void UIContent_Aircraft::UpdateUI() {
    AircraftStage::Show(m_AircraftId);
    SetTitle(AircraftTexts::Name(m_AircraftId));
    UIBinder::Bind(m_Line, AircraftTexts::TierAndLevel(m_AircraftId));

    m_Lines = ItemLines::Of(m_AircraftId);
    std::erase_if(m_Lines, [](const ItemLine& l) { return l.ids.empty() || (l.ids.size() == 1 && l.ids[0] == "*"); });
    std::vector<ItemStat> stats;
    for (const ItemLine& line : m_Lines) {
        const auto item = FittedItems::In(m_AircraftId, line);
        if (!item) continue;
        std::vector<ItemStat> ofItem = StatsOf(*item);
        // The whole list stands on the item's own screen. Of what shoots, what it does to others says enough here.
        const bool bArmed = line.type == ItemData::ItemType::GUN || line.type == ItemData::ItemType::ARMAMENT;
        ofItem.resize(std::min<size_t>(ofItem.size(), bArmed ? 1 : 3));
        for (ItemStat& stat : ofItem) stats.push_back(std::move(stat));
    }
    m_Items->Fill<UIElement_ItemCard>(int(m_Lines.size()), [this](UIElement_ItemCard& card, int i) {
        const ItemLine& line = m_Lines[size_t(i)];
        const auto item = FittedItems::In(m_AircraftId, line);
        UpgradesUtility::AircraftItemAction action;
        card.SetData({.title = FittedItems::PlaceName(line),
                      .line = item ? FittedItems::NameAndLevel(*item) : QLocalization::Get("equipment_nothing"),
                      .bMarked = UpgradesUtility::HasFeasibleAction(m_AircraftId, line.type, line.socketId, action)});
    });
    m_Stats->Fill<UIElement_ItemStat>(int(stats.size()),
                                      [stats](UIElement_ItemStat& row, int i) { row.SetData(stats[size_t(i)]); });

    m_Owned.clear();
    const auto* hangar = GamePlayFab::Get<PUD_Hangar>();
    for (const auto& slot : *hangar)
        if (!slot->aircraft.empty()) m_Owned.push_back(slot->aircraft);
    auto stands = [this](const std::string& i_Id) {
        return std::find(m_Owned.begin(), m_Owned.end(), i_Id) != m_Owned.end();
    };
    const auto replaced = hangar->GetSlotById(m_Slot);
    UIBinder::BindActive(m_PlaceButton, replaced && !stands(m_AircraftId));
    UIBinder::Bind(m_PlaceLabel, !replaced || replaced->aircraft.empty()
                                     ? QLocalization::Get("aircraft_place")
                                     : Format(QLocalization::Get("aircraft_place_instead"),
                                              AircraftTexts::ShortName(replaced->aircraft)));
    for (const std::string& id : AircraftTexts::InReserve()) m_Owned.push_back(id);
    for (size_t i = 0; i < m_Others.size(); ++i) {
        UIBinder::BindActive(m_Others[i], i < m_Owned.size());
        if (i >= m_Owned.size()) continue;
        m_Others[i]->Init(int(i));
        Transform& place = m_Others[i]->transform(); // in the middle, however many there are
        place.SetLocalPosition({(float(i) - float(m_Owned.size() - 1) / 2) * 254, place.localPosition().y, 0});
        m_Others[i]->SetOccupied(m_Owned[i], m_Owned[i] == m_AircraftId);
    }
}

void UIContent_Aircraft::OnPlace() {
    BeNotificationUtility::HangarChanged(m_Slot, m_AircraftId); // counts at once, and travels with the next call
    UpdateUI();
}

void UIContent_Aircraft::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    UpdateUI();
}
void UIContent_Aircraft::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_Items->onRowClick(),
                    [this](int i) { m_OnItemSelectedEvent.Raise(ItemLine(m_Lines[size_t(i)])); });
    m_WhileShown.To(m_PlaceButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_Aircraft::OnPlace);
    for (const auto& other : m_Others)
        m_WhileShown.To(other, &UIElement_Hangar_Slot::onClickEvent, [this](int i) {
            SetAircraft(std::string(m_Owned[size_t(i)]));
            m_OnAircraftSelectedEvent.Raise(m_AircraftId);
        });
}

} // namespace game

template struct engine::Class<game::UIContent_Aircraft>;
